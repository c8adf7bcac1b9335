// Runs the instructions of script functions. Calls between them stay in one loop; the slow paths (tag
// methods, conversions, errors) are in Operators.cpp.
#include "lua4/Instructions.h"
#include "lua4/State.h"

namespace lua4 {
namespace {

const char* const kLoopParts[] = {"initial value", "limit", "step"};

// Gathers the arguments beyond the fixed parameters in a table with their count in `n'. With one
// parameter and the arguments 1, 2, 3, `first` points at the 2, count is 2, and the table {2, 3, n
// = 2} takes the slot of the 2. L->top must not lie below `first`, which enter ensures by filling
// up with nil.
void packSurplus(lua_State* L, Value* function, int parameters) {
  Value* first = function + 1 + parameters;
  const int count = static_cast<int>(L->top - first);
  // A collection that is due happens before the new table exists, while all arguments still lie
  // below L->top.
  collectIfDue(L);
  Table* t = newTable(L, count + 1);
  *L->top++ = Value::of(t);
  for (int i = 0; i < count; ++i) t->set(L, i + 1.0, first[i]);
  t->set(L, Value::of(newString(L, "n")), Value::of(static_cast<double>(count)));
  *first = Value::of(t);
  L->top = first + 1;
}

// Makes a frame for a script function whose arguments lie above it on the stack. Missing arguments
// become nil; surplus ones are cut off or, in a variadic function, packed into a table.
inline void enter(lua_State* L, Value* function) {
  const Prototype* p = function->function->prototype;
  // The pointer to the function stays in use afterwards and is stored in the frame, so reserving
  // must leave the stack where it is.
  if (L->limit - L->top < p->stackSize + 8) reserveStack(L, p->stackSize + 8);
  Value* end = function + 1 + p->parameters;
  while (L->top < end) *L->top++ = Value::nil();
  if (p->variadic) {
    packSurplus(L, function, p->parameters);
  } else {
    L->top = end;
  }
  Frame* frame = ++L->frame;
  frame->function = function;
  frame->pc = p->code.data();
  // -1 stands for a traced frame without a line so far, -2 for one that execute does not trace.
  // This is settled on entry, so a line hook set later leaves the frame untraced.
  frame->line = L->lineHook ? -1 : -2;
  frame->lastPc = -1;
}

// Calls the hook when the line changes or when the position has not moved forward. The second case
// reports each round of a loop written on a single line, where the jump back leads to a lower
// position on the same line.
void traceLine(lua_State* L, Frame* frame) {
  const int pc = pcOf(frame), line = lineOf(L, frame);
  if (line >= 0 && (line != frame->line || pc <= frame->lastPc)) callHook(L, "line", line);
  frame->line = line;
  frame->lastPc = pc;
}

// Converts the three loop values in place, since inRange and FORLOOP read their numbers directly.
// If several are bad, the step is reported first, then the limit.
void prepareLoop(lua_State* L, Value* loop) {
  for (const int part : {2, 1, 0})
    if (!toNumber(L, &loop[part])) failf(L, "`for' %s must be a number", kLoopParts[part]);
}

// The sign of the step decides the direction; a step of 0 is compared like a negative one. A NaN
// index or limit makes either comparison false and so ends the loop.
bool inRange(const Value* loop) {
  return loop[2].number > 0 ? loop[0].number <= loop[1].number : loop[0].number >= loop[1].number;
}

// The upvalues are copies of the topmost stack values, so a later assignment to the local variable
// does not reach the closure. The values stay on the stack for the caller to pop.
Value closure(lua_State* L, Prototype* p, int upvalues) {
  collectIfDue(L);
  Function* f = newFunction(L, upvalues);
  f->prototype = p;
  for (int i = 0; i < upvalues; ++i) f->upvalues()[i] = L->top[i - upvalues];
  return Value::of(f);
}

Table* tableBelow(lua_State* L, const Value* v) {
  if (v->type != kTable) failType(L, v, "index");
  return v->table;
}

// Stores from the last pair to the first, so among equal keys in one group the first wins: x = 1,
// x = 2 leaves 1.
void setFields(lua_State* L, Table* t, const Value* pairs, int count) {
  for (int i = count - 1; i >= 0; --i) {
    if (pairs[2 * i].isNil()) fail(L, "table index is nil");
    t->set(L, pairs[2 * i], pairs[2 * i + 1]);
  }
}

// Table::next for a loop; steps over empty slots count as work.
bool nextPair(lua_State* L, const Value* table, Value* pair) {
  if (table->type != kTable) fail(L, "`for' table must be a table");
  // The key in pair[0] is both the starting point and overwritten by the result; nil asks for the
  // first pair. Negative means an unknown key, 0 the end.
  const int found = table->table->pairAfter(pair[0], pair);
  if (found < 0) fail(L, "invalid key for `next'");
  // Charged in one sum at the end of the table: 800 slots cost 100.
  work(L, found ? 0 : table->table->slots() >> 3);
  return found;
}

// Expresses all four comparisons through lessThan: a <= b is `not b < a', and a > b is `b < a'.
// The extra `true` is passed exactly where the operands are swapped.
bool isLess(lua_State* L, const Value* a, const Value* b, Code code) {
  switch (code) {
    case JMPLT: return lessThan(L, *a, *b);
    case JMPLE: return !lessThan(L, *b, *a, true);
    case JMPGT: return lessThan(L, *b, *a, true);
    default: return !lessThan(L, *a, *b);
  }
}

// The loop keeps pc and top in local variables. They must be written back before any call that can
// fail, collect or look at the stack or the current line.
#define SAVE() (frame->pc = pc, L->top = top)
#define LEAVING() (SAVE(), callHook(L, "return", -1))
#define NUMBERS(a, b) ((a).type == kNumber && (b).type == kNumber)
// The distance counts from the following instruction, because pc has already advanced. In a
// restricted state each backward jump costs one unit, so that a loop without calls is charged too.
#define JUMP()                           \
  {                                      \
    const int distance = operandS(i);    \
    if (distance < 0 && L->restricted) { \
      SAVE();                            \
      spend(L, 1);                       \
    }                                    \
    pc += distance;                      \
  }
// The result replaces the left operand and the right one is popped. The macro ends with the break
// of its case.
#define ARITHMETIC(operation, event)                          \
  if (NUMBERS(top[-2], top[-1])) {                            \
    top[-2].number = top[-2].number operation top[-1].number; \
  } else {                                                    \
    SAVE();                                                   \
    arithmetic(L, event, top - 2, top - 1, top - 2);          \
  }                                                           \
  --top;                                                      \
  break;
// The operands are compared before they are popped; the jump comes after, so that the top which
// JUMP may save is already the lowered one.
#define COMPARE(operation)                            \
  {                                                   \
    bool jumps;                                       \
    if (NUMBERS(top[-2], top[-1])) {                  \
      jumps = operation;                              \
    } else {                                          \
      SAVE();                                         \
      jumps = isLess(L, top - 2, top - 1, codeOf(i)); \
    }                                                 \
    top -= 2;                                         \
    if (jumps) JUMP();                                \
    break;                                            \
  }

// Runs from the current frame until that frame returns. A call to a script function normally just
// adds a frame and goes on in the same loop, without recursion in C++. kTraced removes the hook
// tests from the ordinary variant at compile time.
template <bool kTraced>
void execute(lua_State* L) {
  Frame* const outermost = L->frame;
  Frame* frame;
  const Instruction* pc;
  Value *base, *top;
  Function* function;
  String* const* strings;
  const double* numbers;

  // Reloads the cached variables from L->frame. This is needed whenever a frame has been added or
  // removed, as all of them belong to one function.
  const auto resume = [&] {
    frame = L->frame;
    pc = frame->pc;
    base = frame->function + 1;
    top = L->top;
    function = frame->function->function;
    strings = function->prototype->strings.data();
    numbers = function->prototype->numbers.data();
  };
  resume();
  // Read once, so setting or clearing the call hook during this run does not change which returns
  // are reported here.
  const bool hooked = kTraced && L->callHook;

  for (;;) {
    const Instruction i = *pc++;
    if (kTraced && frame->line != -2) {
      // traceLine works out the position from the saved pc.
      SAVE();
      traceLine(L, frame);
    }
    switch (codeOf(i)) {
      case END: {
        if (hooked) LEAVING();
        // Results begin in the slot of the called function, so an empty result ends there.
        top = base - 1;
        goto leave;
      }
      case RETURN: {
        if (hooked) LEAVING();
        // Moves the results down over the function and its locals. Copying upwards from the lowest
        // is right because the target lies below the source.
        const Value* from = base + operandU(i);
        Value* to = base - 1;
        while (from < top) *to++ = *from++;
        top = to;
        goto leave;
      }
      case TAILCALL:
      case CALL: {
        // Everything between this slot and top is an argument, so the instruction needs no
        // argument count.
        Value* const called = base + operandA(i);
        SAVE();
        work(L);
        // With a call hook, or with a line hook set while the untraced variant runs, the call
        // takes the general route, since this loop would not report it.
        if (called->type == kFunction && !L->callHook && (kTraced || !L->lineHook)) {
          if (!called->function->native) {
            // The results are dealt with at `leave`, which looks at this instruction again.
            enter(L, called);
            resume();
            break;
          }
          // In CALL, B is the number of results wanted. In TAILCALL it is a slot, so all results
          // are requested.
          callNative(L, called, codeOf(i) == CALL && operandB(i) != kAllResults ? operandB(i) : LUA_MULTRET);
        } else {
          call(L, called, codeOf(i) == CALL && operandB(i) != kAllResults ? operandB(i) : LUA_MULTRET);
        }
        top = L->top;
        if (codeOf(i) == CALL) break;
        if (hooked) LEAVING();
        // A tail call passes on everything from slot B as this function's own results, just like
        // RETURN.
        const Value* from = base + operandB(i);
        Value* to = base - 1;
        while (from < top) *to++ = *from++;
        top = to;
        goto leave;
      }
      case PUSHNIL:
        for (int n = operandU(i); n > 0; --n) *top++ = Value::nil();
        break;
      case POP: top -= operandU(i); break;
      case PUSHINT: *top++ = Value::of(static_cast<double>(operandS(i))); break;
      case PUSHSTRING: *top++ = Value::of(strings[operandU(i)]); break;
      case PUSHNUM: *top++ = Value::of(numbers[operandU(i)]); break;
      case PUSHNEGNUM: *top++ = Value::of(-numbers[operandU(i)]); break;
      case PUSHUPVALUE: *top++ = function->upvalues()[operandU(i)]; break;
      case GETLOCAL: *top++ = base[operandU(i)]; break;
      case GETGLOBAL:
        // Without global events the table is read directly. An absent name must come back from
        // find as a nil value, since the result is dereferenced without a test.
        if (!L->globalEvents) {
          *top = *L->globals->find(strings[operandU(i)]);
        } else {
          SAVE();
          getGlobal(L, strings[operandU(i)], top);
        }
        ++top;
        break;
      case GETTABLE: {
        Value* t = top - 2;
        // Stays null if the direct lookup does not apply, either because of the table's tag or
        // because the key is neither a number nor a string.
        const Value* found = nullptr;
        if (t->type == kTable && t->table->tag == kTable) {
          if (top[-1].type == kNumber) {
            found = t->table->find(top[-1].number);
          } else if (top[-1].type == kString) {
            found = t->table->find(top[-1].string);
          }
        }
        // A nil is final only if plainTables is set; otherwise getTable has to decide what a
        // missing field yields.
        if (found && (!found->isNil() || L->plainTables)) {
          *t = *found;
        } else {
          SAVE();
          getTable(L, t, top[-1], t);
        }
        --top;
        break;
      }
      case GETDOTTED: {
        // As in GETTABLE, but with a constant key, so the result replaces the table and top does
        // not move.
        Value* t = top - 1;
        String* key = strings[operandU(i)];
        if (t->type == kTable && t->table->tag == kTable) {
          const Value* found = t->table->find(key);
          if (!found->isNil() || L->plainTables) {
            *t = *found;
            break;
          }
        }
        SAVE();
        getTable(L, t, Value::of(key), t);
        break;
      }
      case GETINDEXED: {
        Value* t = top - 1;
        // The key is read from its local variable and never pushed; only number keys take the
        // direct way.
        const Value& key = base[operandU(i)];
        if (t->type == kTable && t->table->tag == kTable && key.type == kNumber) {
          const Value* found = t->table->find(key.number);
          if (!found->isNil() || L->plainTables) {
            *t = *found;
            break;
          }
        }
        SAVE();
        getTable(L, t, key, t);
        break;
      }
      case PUSHSELF: {
        // Copied because the method overwrites the object's slot. The copy goes above it and
        // becomes the first argument of the call.
        const Value object = top[-1];
        SAVE();
        getTable(L, top - 1, Value::of(strings[operandU(i)]), top - 1);
        *top++ = object;
        break;
      }
      case CREATETABLE: {
        SAVE();
        collectIfDue(L);
        *top++ = Value::of(newTable(L, operandU(i)));
        break;
      }
      case SETLOCAL: base[operandU(i)] = *--top; break;
      case SETGLOBAL:
        SAVE();
        if (!L->globalEvents) {
          L->globals->set(L, Value::of(strings[operandU(i)]), top[-1]);
        } else {
          setGlobal(L, strings[operandU(i)], top[-1]);
        }
        --top;
        break;
      case SETTABLE: {
        // A is the distance from top to the table, B the number of slots to drop. With A = 3 and B
        // = 3, table, key and value all go; with B = 1 only the value does, and table and key
        // remain.
        Value* t = top - operandA(i);
        SAVE();
        if (t->type == kTable && t->table->tag == kTable && t[1].type == kNumber) {
          t->table->set(L, t[1].number, top[-1]);
        } else {
          setTable(L, t, t[1], top[-1]);
        }
        top -= operandB(i);
        break;
      }
      case SETLIST: {
        const int count = operandB(i);
        SAVE();
        // A numbers the groups of 62 items: A = 1 with 10 items fills the indices 63 to 72. The
        // table stays below them on the stack.
        tableBelow(L, top - count - 1)->setItems(L, operandA(i) * kListGroup + 1, top - count, count);
        top -= count;
        break;
      }
      case SETMAP: {
        const int count = operandU(i);
        SAVE();
        // The pairs lie as key, value, key, value above the table, so three pairs put it 7 slots
        // below top.
        setFields(L, tableBelow(L, top - 2 * count - 1), top - 2 * count, count);
        top -= 2 * count;
        break;
      }
      case ADD: ARITHMETIC(+, kAdd)
      case SUB: ARITHMETIC(-, kSub)
      case MULT: ARITHMETIC(*, kMul)
      case DIV: ARITHMETIC(/, kDiv)
      case ADDI:
        if (top[-1].type == kNumber) {
          top[-1].number += operandS(i);
        } else {
          // arithmetic takes its operands by address, so the constant needs a value of its own
          // here.
          const Value step = Value::of(static_cast<double>(operandS(i)));
          SAVE();
          arithmetic(L, kAdd, top - 1, &step, top - 1);
        }
        break;
      case POW:
        SAVE();
        // There is no short way for numbers; every power goes through arithmetic.
        arithmetic(L, kPow, top - 2, top - 1, top - 2);
        --top;
        break;
      case CONCAT:
        SAVE();
        concat(L, operandU(i));
        top = L->top;
        break;
      case MINUS:
        if (top[-1].type == kNumber) {
          top[-1].number = -top[-1].number;
        } else {
          // Negation has one operand, so nil fills the place of the second.
          const Value none = Value::nil();
          SAVE();
          arithmetic(L, kUnm, top - 1, &none, top - 1);
        }
        break;
      // Only nil counts as false, so the negation of 0 is false too.
      case NOT: top[-1] = Value::truth(top[-1].isNil()); break;
      case JMPNE:
        top -= 2;
        // The popped values are still intact above top, since nothing has been pushed in between.
        if (!equal(top[0], top[1])) JUMP();
        break;
      case JMPEQ:
        top -= 2;
        if (equal(top[0], top[1])) JUMP();
        break;
      // JMPLE and JMPGE are negated less-than tests, as in isLess, so they hold for NaN: NaN <= 1
      // jumps, NaN < 1 does not.
      case JMPLT: COMPARE(top[-2].number < top[-1].number)
      case JMPLE: COMPARE(!(top[-1].number < top[-2].number))
      case JMPGT: COMPARE(top[-1].number < top[-2].number)
      case JMPGE: COMPARE(!(top[-2].number < top[-1].number))
      case JMPT:
        if (!(--top)->isNil()) JUMP();
        break;
      case JMPF:
        if ((--top)->isNil()) JUMP();
        break;
      case JMPONT:
        // Fits `a or b': a value that is not nil stays as the result and b is jumped over, while a
        // nil is dropped to make room for b. JMPONF mirrors this for `and'.
        if (top[-1].isNil()) {
          --top;
        } else {
          JUMP();
        }
        break;
      case JMPONF:
        if (!top[-1].isNil()) {
          --top;
        } else {
          JUMP();
        }
        break;
      case JMP: JUMP(); break;
      case PUSHNILJMP:
        *top++ = Value::nil();
        // Steps over the next instruction, so code that jumps there directly can push something
        // other than this nil.
        ++pc;
        break;
      case FORPREP:
        SAVE();
        prepareLoop(L, top - 3);
        // Index, limit and step stay on the stack during the loop. If not even the first round
        // applies, they are popped here, because the jump leads past FORLOOP, which would
        // otherwise remove them.
        if (!inRange(top - 3)) {
          top -= 3;
          JUMP();
        }
        break;
      case FORLOOP: {
        Value* loop = top - 3;
        // The index is an ordinary stack slot that the body may have overwritten, so its type is
        // tested in each round.
        if (loop[0].type != kNumber) {
          SAVE();
          fail(L, "`for' index must be a number");
        }
        // For 1, 5, 2 the index takes the values 1, 3 and 5; the next value, 7, is out of range
        // and the three slots are popped.
        loop[0].number += loop[2].number;
        if (inRange(loop)) {
          JUMP();
        } else {
          top -= 3;
        }
        break;
      }
      case LFORPREP:
        SAVE();
        // A nil key asks for the first pair. Key and value then lie above the table, three slots
        // in all; an empty table is popped and the body skipped.
        top[0] = Value::nil();
        if (nextPair(L, top - 1, top)) {
          top += 2;
        } else {
          --top;
          JUMP();
        }
        break;
      case LFORLOOP:
        SAVE();
        // The search continues from the key in its slot, so a body that assigns a key unknown to
        // the table causes the error in nextPair.
        if (nextPair(L, top - 3, top - 2)) {
          JUMP();
        } else {
          top -= 3;
        }
        break;
      case CLOSURE: {
        const int upvalues = operandB(i);
        SAVE();
        // Made before the upvalues are popped, so that they are still below L->top if closure
        // collects.
        const Value made = closure(L, function->prototype->functions[operandA(i)], upvalues);
        top -= upvalues;
        *top++ = made;
        break;
      }
      default: __builtin_unreachable();
    }
    continue;

  leave:  // the results are between base - 1 and top
    L->top = top;
    // The frame is removed first, as resume reads the caller from L->frame. The local `frame`
    // still points to the finished one for the comparison with the outermost.
    --L->frame;
    if (frame == outermost) return;
    // Completes the call in the calling function. It repeats as long as the caller was itself
    // making a tail call and therefore returns at once too.
    for (;;) {
      // Computed before resume replaces base with the caller's.
      Value* const results = base - 1;
      resume();
      // The caller's saved pc is already behind its call instruction.
      const Instruction caller = pc[-1];
      if (codeOf(caller) == CALL) {
        const int wanted = operandB(caller);
        // If two results are wanted, a single one is followed by a nil and a third is cut off.
        // With kAllResults, top keeps marking their end.
        if (wanted != kAllResults) {
          Value* const end = results + wanted;
          while (top < end) *top++ = Value::nil();
          top = end;
        }
        break;
      }
      // After a TAILCALL the results are moved down once more, to the caller's own function slot,
      // and its frame is removed as well.
      const Value* from = base + operandB(caller);
      Value* to = base - 1;
      while (from < top) *to++ = *from++;
      top = to;
      L->top = top;
      --L->frame;
      if (frame == outermost) return;
    }
  }
}

}  // namespace

void enterFrame(lua_State* L, Value* function) { enter(L, function); }

void run(lua_State* L) {
  // The variant is chosen once per run; an untraced run does not switch over when a hook is set on
  // the way.
  if (L->lineHook || L->callHook) {
    execute<true>(L);
  } else {
    execute<false>(L);
  }
}

}  // namespace lua4
