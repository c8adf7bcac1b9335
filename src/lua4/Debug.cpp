// Information about running functions, for errors, tracebacks and the debug library. Names are derived from
// the instructions that produced a value.
#include <algorithm>
#include <cstdio>
#include <string>

#include "lua4/Instructions.h"
#include "lua4/State.h"

namespace lua4 {

// Indexed by a value's type, so the order has to match the type numbers.
const char* const kTypeNames[] = {"userdata", "nil", "number", "string", "table", "function"};
const char* const kEventNames[] = {"gettable", "settable", "index",  "getglobal", "setglobal",
                                   "add",      "sub",      "mul",    "div",       "pow",
                                   "unm",      "lt",       "concat", "gc",        "function"};

namespace {

// Counts only variables alive at pc, from 0 in declaration order: n = 1 skips the first live one.
// The range includes `from` and excludes `to`.
const LocalVariable* localAt(const Prototype& p, int pc, int n) {
  for (const LocalVariable& local : p.locals)
    if (local.from <= pc && pc < local.to && n-- == 0) return &local;
  return nullptr;
}

// The last instruction that wrote the slot on the path to `pc`, or -1.
int writerOf(const Prototype& p, int pc, int slot) {
  std::vector<int16_t> heights;
  int most, writer = -1;
  // Without known heights no instruction can be matched to a slot.
  if (!stackHeights(p, &heights, &most)) return -1;
  for (int at = 0; at < pc;) {
    const Instruction i = p.code[at];
    const int height = heights[at];
    if (codeOf(i) == JMPONT || codeOf(i) == JMPONF) {
      const int target = at + 1 + operandS(i);
      // A jump of `and` or `or` that lands at or before pc is followed as if taken. With the jump
      // at 10 and offset 4, scanning resumes at 15. If the target lies beyond pc, execution is
      // inside the skipped part, so the jump fell through.
      if (target > at && target <= pc) {
        // The kept value may come from either operand, so no single instruction can name it.
        if (height - 1 == slot) writer = -1;
        at = target;
        continue;
      }
    } else if (height != kUnreached) {
      // The heights are those before each instruction, so a plain push writes first at `height`.
      // Instructions that consume operands put their result in the lowest slot they consumed.
      int written = height;  // lowest slot that gets a new value
      switch (codeOf(i)) {
        case GETDOTTED:
        case GETINDEXED:
        case PUSHSELF:
        case ADDI:
        case MINUS:
        case NOT: written = height - 1; break;
        case GETTABLE:
        case ADD:
        case SUB:
        case MULT:
        case DIV:
        case POW: written = height - 2; break;
        case CONCAT: written = height - operandU(i); break;
        case CLOSURE: written = height - operandB(i); break;
        case CALL: written = operandA(i); break;
        default: break;
      }
      const int next = at + 1 < static_cast<int>(heights.size()) ? heights[at + 1] : kUnreached;
      // One instruction may fill several slots: PUSHNIL 3 at height 2 writes slots 2 to 4, and the
      // next height is 5.
      if (written == slot || (written < slot && slot < next)) writer = at;
    }
    ++at;
  }
  return writer;
}

// Kind and name of the value in a slot of a running script function; null when it has none.
const char* describe(lua_State* L, const Frame* frame, int slot, const char** name) {
  const Prototype& p = *frame->function->function->prototype;
  work(L, p.code.size() >> 3);
  const int pc = pcOf(frame);
  const int writer = writerOf(p, pc, slot);
  // Also covers a slot whose value came through a value-keeping jump.
  if (writer < 0) return nullptr;
  const Instruction i = p.code[writer];
  switch (codeOf(i)) {
    case GETGLOBAL: *name = p.strings[operandU(i)]->text(); return "global";
    case GETDOTTED:
    case PUSHSELF: *name = p.strings[operandU(i)]->text(); return "field";
    case GETLOCAL: {
      // The variable is looked up where it was read, because it may be out of scope at the current
      // pc.
      const LocalVariable* local = localAt(p, writer, operandU(i));
      *name = local && local->name ? local->name->text() : "(null)";
      return "local";
    }
    // Constants, arithmetic and call results have no name to report.
    default: return nullptr;
  }
}

const char* nameFromCall(lua_State* L, const Frame* frame, const char** name) {
  const Frame* caller = frame - 1;
  // The lowest frame is no real caller, a null pc marks a function without script code, and a
  // negative index means nothing has run yet.
  if (caller <= L->frames || !caller->pc || pcOf(caller) < 0) return nullptr;
  const Instruction i = caller->function->function->prototype->code[pcOf(caller)];
  // Other instructions can also start functions, for example through tag methods, and carry no
  // name for them.
  if (codeOf(i) != CALL && codeOf(i) != TAILCALL) return nullptr;
  // Slot 0 lies just above the function, hence the + 1. A mismatch means the frame was not started
  // by this instruction's operand.
  if (caller->function + 1 + operandA(i) != frame->function) return nullptr;
  return describe(L, caller, operandA(i), name);
}

// Searches the globals first and then the tag methods, so a function held in both places is
// reported as a global.
const char* nameFromHolder(lua_State* L, const Function* f, const char** name) {
  const char* found = nullptr;
  work(L, L->globals->slots() >> 3);
  L->globals->each([&](const Value& key, const Value& value) {
    // The walk visits the whole table, so `found` keeps the first match from being replaced.
    if (!found && value.type == kFunction && value.function == f && key.type == kString)
      found = key.string->text();
  });
  if (found) {
    *name = found;
    return "global";
  }
  for (const Events& events : L->tags) {
    for (int e = 0; e < kEventCount; ++e) {
      if (events[e] != f) continue;
      *name = kEventNames[e];
      return "tag-method";
    }
  }
  *name = nullptr;
  // An empty string instead of null keeps namewhat usable as text after lua_getinfo handled 'n'.
  return "";
}

const LocalVariable* localOf(lua_State* L, const lua_Debug* record, int n, Value** slot) {
  const Frame* frame = L->frames + record->_level;
  if (!frame->pc || n < 1) return nullptr;
  // Callers count from 1, localAt from 0, and the value lies at function + n.
  const LocalVariable* local = localAt(*frame->function->function->prototype, pcOf(frame), n - 1);
  *slot = frame->function + n;
  // A frame's values end where the next frame's function begins, or at the top for the running
  // frame.
  if (*slot >= (frame == L->frame ? L->top : frame[1].function)) return nullptr;
  return local && local->name ? local : nullptr;
}

}  // namespace

// Only for script functions. The saved pc points past the current instruction, so before the first
// one runs the result is -1.
int pcOf(const Frame* frame) {
  return static_cast<int>(frame->pc - frame->function->function->prototype->code.data()) - 1;
}

int lineOf(const lua_State*, const Frame* frame) {
  if (!frame->pc) return -1;
  const std::vector<int>& lines = frame->function->function->prototype->lines;
  const int pc = pcOf(frame);
  // A function that has not started yet reports its first line.
  return lines.empty() ? -1 : lines[pc < 0 ? 0 : pc];
}

void failType(lua_State* L, const Value* culprit, const char* action) {
  const char *name = nullptr, *kind = nullptr;
  const Frame* frame = L->frame;
  // Only values inside the current script frame can be traced to an instruction. Others are
  // reported by type alone.
  if (frame > L->frames && frame->pc && culprit > frame->function && culprit < L->top)
    kind = describe(L, frame, static_cast<int>(culprit - frame->function) - 1, &name);
  const char* type = kTypeNames[culprit->type];
  // Relies on failf not returning, since `kind` is null here.
  if (!kind) failf(L, "attempt to %s a %s value", action, type);
  failf(L, "attempt to %s %s `%.40s' (a %s value)", action, kind, name, type);
}

// Gives a printable name for a chunk that fits in `width` with its terminator. The width has to be
// at least 17, because the subtractions below are unsigned.
std::string chunkName(const char* source, size_t width) {
  const std::string text = source;
  if (text.starts_with('=')) return text.substr(1, width - 1);
  if (text.starts_with('@')) {
    const std::string path = text.substr(1);
    // The quotes, the word and the dots need ten characters plus the terminator. The end of a long
    // path is kept, since it holds the file name.
    const size_t space = width - 13;
    return "file `" + (path.size() > space ? "..." + path.substr(path.size() - space) : path) + "'";
  }
  const size_t space = width - 17;
  std::string line = text.substr(0, text.find('\n'));
  // Dots mark both a shortened line and a source with further lines: width 60 leaves 43 characters
  // of the first line.
  const bool cut = line.size() < text.size() || line.size() > space;
  line.resize(std::min(line.size(), space));
  return "string \"" + line + (cut ? "...\"" : "\"");
}

}  // namespace lua4

using namespace lua4;

extern "C" {

int lua_getstack(lua_State* L, int level, lua_Debug* record) {
  const ptrdiff_t running = L->frame - L->frames;
  if (level < 0 || level >= running) return 0;
  // The index is stored from the bottom, so it still names the same frame after deeper calls: with
  // 5 running, level 1 becomes 4. Index 0 is never handed out.
  record->_level = static_cast<int>(running - level);
  return 1;
}

// Fills only the fields whose letters are given. An unknown letter makes the result 0, but the
// remaining letters are still handled.
int lua_getinfo(lua_State* L, const char* what, lua_Debug* record) {
  const Frame* frame = nullptr;
  Value function;
  if (*what == '>') {
    // With '>' the function is taken off the stack and there is no frame, so no current line and
    // no name from a call are available.
    function = *--L->top;
    ++what;
    if (function.type != kFunction) fail(L, "value for `lua_getinfo' is not a function");
  } else {
    frame = L->frames + record->_level;
    function = *frame->function;
  }
  Function* f = function.function;
  const Prototype* p = f->prototype;
  int known = 1;
  for (; *what; ++what) {
    switch (*what) {
      case 'S':
        record->source = p ? p->source->text() : "=C";
        record->linedefined = p ? p->lineDefined : -1;
        record->what = !p ? "C" : p->lineDefined == 0 ? "main" : "Lua";
        std::snprintf(record->short_src, sizeof(record->short_src), "%s",
                      chunkName(record->source, sizeof(record->short_src)).c_str());
        break;
      case 'l': record->currentline = frame && p ? lineOf(L, frame) : -1; break;
      case 'u': record->nups = f->upvalueCount; break;
      case 'n':
        record->name = nullptr;
        record->namewhat = frame ? nameFromCall(L, frame, &record->name) : nullptr;
        // The calling instruction gives the better name. The search through globals and tag
        // methods is the fallback.
        if (!record->namewhat) record->namewhat = nameFromHolder(L, f, &record->name);
        break;
      case 'f':
        reserveStack(L, 1);  // the letter may be repeated
        *L->top++ = function;
        break;
      default: known = 0;
    }
  }
  return known;
}

const char* lua_getlocal(lua_State* L, const lua_Debug* record, int n) {
  Value* slot;
  const LocalVariable* local = localOf(L, record, n, &slot);
  // Nothing is pushed on failure, so the caller must not pop then.
  if (!local) return nullptr;
  *L->top++ = *slot;
  return local->name->text();
}

const char* lua_setlocal(lua_State* L, const lua_Debug* record, int n) {
  Value* slot;
  const LocalVariable* local = localOf(L, record, n, &slot);
  // The new value is popped even when there is no such variable.
  --L->top;
  if (!local) return nullptr;
  *slot = *L->top;
  return local->name->text();
}

lua_Hook lua_setcallhook(lua_State* L, lua_Hook hook) {
  // After the swap the parameter holds the previous hook, which is returned.
  std::swap(L->callHook, hook);
  return hook;
}

lua_Hook lua_setlinehook(lua_State* L, lua_Hook hook) {
  std::swap(L->lineHook, hook);
  return hook;
}

}  // extern "C"
