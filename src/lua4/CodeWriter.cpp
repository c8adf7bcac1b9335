/*
 * Turns expressions and assignments into stack instructions for one function, delaying the last
 * instruction of each expression until its use is known. load writes that instruction, and push
 * also settles pending jumps so that exactly one value remains. A binary operator needs
 * startBinary before its right operand is written and finishBinary after it. Instructions are
 * appended through write, which keeps the code, the line table and the simulated stack height in
 * step.
 */
#include "lua4/CodeWriter.h"

#include <algorithm>
#include <bit>
#include <cmath>

namespace lua4 {
namespace {

// These two jumps leave the tested value on the stack when taken and pop it when they fall
// through, so code at their target can use the operand itself as the result.
bool keepsValue(Instruction i) { return codeOf(i) == JMPONT || codeOf(i) == JMPONF; }

Code opposite(Code code) {
  switch (code) {
    case JMPNE: return JMPEQ;
    case JMPEQ: return JMPNE;
    case JMPLT: return JMPGE;
    case JMPLE: return JMPGT;
    case JMPGT: return JMPLE;
    case JMPGE: return JMPLT;
    case JMPT: return JMPF;
    default: return JMPT;
  }
}

// The low six bits hold the code, so the operand, including a jump offset, survives the change.
void replaceCode(Instruction& i, Code code) { i = (i & ~63u) | code; }

void append(Jumps& to, const Jumps& more) { to.insert(to.end(), more.begin(), more.end()); }

Code comparison(int token) {
  switch (token) {
    case kEqual: return JMPEQ;
    case kUnequal: return JMPNE;
    case '<': return JMPLT;
    case kLessEqual: return JMPLE;
    case '>': return JMPGT;
    default: return JMPGE;
  }
}

// NaN fails the first comparison and infinity the second, so the casts to int that follow this
// test stay in range.
bool isSmall(double n) { return n == std::floor(n) && std::fabs(n) <= kBias; }

}  // namespace

CodeWriter::CodeWriter(lua_State* state, Lexer& lexer, Prototype* p) : L(state), m_lexer(lexer), m_p(p) {}

void CodeWriter::setHeight(int height) {
  m_height = height;
  if (height > kMostSlots) m_lexer.fail("function or expression too complex");
  m_p->stackSize = std::max(m_p->stackSize, height);
}

int CodeWriter::stringConstant(String* s) {
  // The current size is the index a new string will get. An existing entry keeps its old index.
  const auto [it, isNew] = m_strings.try_emplace(s, static_cast<int>(m_p->strings.size()));
  if (isNew) m_p->strings.push_back(s);
  return it->second;
}

int CodeWriter::numberConstant(double n) {
  const auto [it, isNew] =
      m_numbers.try_emplace(std::bit_cast<uint64_t>(n), static_cast<int>(m_p->numbers.size()));
  if (isNew) m_p->numbers.push_back(n);
  return it->second;
}

int CodeWriter::write(Instruction i, int change) {
  setHeight(m_height + change);
  // Capping the code length also caps every jump distance, which has to fit the signed operand.
  if (m_p->code.size() >= static_cast<size_t>(kBias)) m_lexer.fail("control structure too long");
  m_p->code.push_back(i);
  m_p->lines.push_back(m_lexer.lastLine());
  return static_cast<int>(m_p->code.size()) - 1;
}

int CodeWriter::here() { return static_cast<int>(m_p->code.size()); }

// Offsets count from the instruction after the jump: a jump at 4 to target 10 stores 5.
void CodeWriter::setTarget(int jump, int target) { at(jump) = withS(codeOf(at(jump)), target - jump - 1); }

void CodeWriter::makePlain(int jump) {
  if (codeOf(at(jump)) == JMPONT) replaceCode(at(jump), JMPT);
  if (codeOf(at(jump)) == JMPONF) replaceCode(at(jump), JMPF);
}

// Code at the target expects no operand left over, so value-keeping jumps become popping ones
// first. Clearing the list prevents a second patch.
void CodeWriter::land(Jumps& jumps, int target) {
  for (const int jump : jumps) {
    makePlain(jump);
    setTarget(jump, target);
  }
  jumps.clear();
}

void CodeWriter::land(Jumps& jumps) { land(jumps, here()); }

void CodeWriter::pushNumber(double n) {
  if (isSmall(n)) {
    write(withS(PUSHINT, static_cast<int>(n)), 1);
  } else if (n < 0) {
    // Storing the magnitude lets 2.5 and -2.5 share one constant.
    write(withU(PUSHNEGNUM, numberConstant(-n)), 1);
  } else {
    write(withU(PUSHNUM, numberConstant(n)), 1);
  }
}

void CodeWriter::setResults(const Expression& call, int wanted) {
  const Instruction i = at(call.info);
  at(call.info) = withAB(CALL, operandA(i), wanted);
  // Results replace the function and its arguments from slot A upward: A = 3 with two results
  // gives height 5. With kAllResults the number is unknown here, so none are counted.
  setHeight(operandA(i) + (wanted == kAllResults ? 0 : wanted));
}

void CodeWriter::load(Expression& e) {
  switch (e.kind) {
    case Expression::kCalled: setResults(e, 1); break;
    case Expression::kNothing: write(withU(PUSHNIL, 1), 1); break;
    case Expression::kConstant: pushNumber(e.number); break;
    case Expression::kGlobal: write(withU(GETGLOBAL, e.info), 1); break;
    case Expression::kSlot: write(withU(GETLOCAL, e.info), 1); break;
    case Expression::kField: write(withU(GETDOTTED, e.info), 0); break;
    case Expression::kItemBySlot: write(withU(GETINDEXED, e.info), 0); break;
    case Expression::kItem: write(GETTABLE, -1); break;
    // Kinds already on the stack and tests stay as they are. Keeping kJoined matters, because
    // finishBinary may still extend its CONCAT.
    default: return;
  }
  e.kind = Expression::kValue;
}

void CodeWriter::push(Expression& e) {
  load(e);
  if (e.kind == Expression::kTest && !e.jumps() && codeOf(at(e.info)) == JMPF) {
    // JMPF pops x while NOT replaces it in place, so the height has to go back up by one.
    replaceCode(at(e.info), NOT);  // `not x` as a value
    setHeight(m_height + 1);
    e.kind = Expression::kValue;
    return;
  }
  if (e.kind != Expression::kTest && !e.jumps()) return;
  const bool isValue = e.kind != Expression::kTest;
  // The test's own jump is taken when true, so it is resolved like the other true exits.
  if (!isValue) e.whenTrue.push_back(e.info);
  const auto needsValue = [this](int jump) { return !keepsValue(at(jump)); };
  const bool needsValues = std::any_of(e.whenTrue.begin(), e.whenTrue.end(), needsValue) ||
                           std::any_of(e.whenFalse.begin(), e.whenFalse.end(), needsValue);
  int no = 0, yes = 0, past = -1;
  if (needsValues) {
    // A value already on the stack has to skip the two pushes below. The -1 describes the other
    // paths, which arrive there without a value.
    if (isValue) past = writeJump(JMP, -1);
    // For `a < b` as a value, a false test falls into PUSHNILJMP, which pushes nil and skips the
    // next instruction, while a true one jumps to PUSHINT 1.
    no = write(PUSHNILJMP, 1);
    yes = write(withS(PUSHINT, 1), 0);
  }
  const int end = here();
  if (past >= 0) setTarget(past, end);
  for (const int jump : e.whenTrue) setTarget(jump, needsValue(jump) ? yes : end);
  for (const int jump : e.whenFalse) setTarget(jump, needsValue(jump) ? no : end);
  e = {Expression::kValue};
}

void CodeWriter::passIfTrue(Expression& e) {
  if (e.kind != Expression::kConstant) {  // a number is always true
    load(e);
    if (e.kind == Expression::kTest) {
      // A test jumps when true. Reversing it makes true fall through to the code that follows.
      replaceCode(at(e.info), opposite(codeOf(at(e.info))));
      e.whenFalse.push_back(e.info);
    } else {
      // In `a and b` a false a is itself the result, so the jump keeps it.
      e.whenFalse.push_back(writeJump(JMPONF, -1));
    }
  }
  land(e.whenTrue);
}

void CodeWriter::passIfFalse(Expression& e) {
  load(e);
  if (e.kind == Expression::kTest) {
    e.whenTrue.push_back(e.info);
  } else {
    e.whenTrue.push_back(writeJump(JMPONT, -1));
  }
  land(e.whenFalse);
}

void CodeWriter::invert(Expression& e) {
  load(e);
  if (e.kind == Expression::kTest) {
    replaceCode(at(e.info), opposite(codeOf(at(e.info))));
  } else {
    const int test = writeJump(JMPF, -1);
    e.kind = Expression::kTest;
    e.info = test;
  }
  // After `not` the result is 1 or nil and no longer an operand, so the jumps must drop their
  // values. True and false exits then trade places.
  for (const int jump : e.whenTrue) makePlain(jump);
  for (const int jump : e.whenFalse) makePlain(jump);
  std::swap(e.whenTrue, e.whenFalse);
}

void CodeWriter::negate(Expression& e) {
  if (e.kind == Expression::kConstant && !e.jumps()) {
    e.number = -e.number;
    return;
  }
  push(e);
  write(MINUS, 0);
  e = {Expression::kValue};
}

void CodeWriter::startBinary(int token, Expression& left) {
  if (token == kAnd) {
    passIfTrue(left);
  } else if (token == kOr) {
    passIfFalse(left);
  } else {
    push(left);
  }
}

void CodeWriter::finishBinary(int token, Expression& left, Expression& right) {
  if (token == kAnd || token == kOr) {
    // Only load is used, so a test on the right remains a jump and conditions need no intermediate
    // 1 or nil.
    load(right);
    append(right.whenTrue, left.whenTrue);
    append(right.whenFalse, left.whenFalse);
    left = std::move(right);
    return;
  }
  const bool plain = !right.jumps();
  if (plain && right.kind == Expression::kConstant && (token == '+' || token == '-') &&
      isSmall(right.number)) {
    // The constant was never written, so `x - 3` simply becomes ADDI -3 on the left value.
    write(withS(ADDI, static_cast<int>(token == '+' ? right.number : -right.number)), 0);
    left = {Expression::kValue};
    return;
  }
  if (plain && right.kind == Expression::kNothing && (token == kEqual || token == kUnequal)) {
    left = {Expression::kTest};
    // Only x is on the stack. `x == nil` holds when x is false, so JMPF is the jump taken when
    // true.
    left.info = writeJump(token == kEqual ? JMPF : JMPT, -1);
    return;
  }
  if (plain && token == kConcatSign && right.kind == Expression::kJoined) {
    Instruction& join = at(right.info);
    // For `a..(b..c)`, a lies directly under b and c, so CONCAT 2 becomes CONCAT 3 and one slot
    // less stays in use.
    join = withU(CONCAT, operandU(join) + 1);
    setHeight(m_height - 1);
    left = right;
    return;
  }
  push(right);
  left = {Expression::kValue};
  switch (token) {
    case '+': write(ADD, -1); break;
    case '-': write(SUB, -1); break;
    case '*': write(MULT, -1); break;
    case '/': write(DIV, -1); break;
    case '^': write(POW, -1); break;
    case kConcatSign:
      left.kind = Expression::kJoined;
      left.info = write(withU(CONCAT, 2), -1);
      break;
    default: left.kind = Expression::kTest; left.info = writeJump(comparison(token), -2);
  }
}

// The key is pushed before the assigned values are evaluated, so both field forms can later be
// stored like kItem.
void CodeWriter::prepareStore(Expression& variable) {
  if (variable.kind == Expression::kField) write(withU(PUSHSTRING, variable.info), 1);
  if (variable.kind == Expression::kItemBySlot) write(withU(GETLOCAL, variable.info), 1);
  if (variable.kind == Expression::kField || variable.kind == Expression::kItemBySlot)
    variable.kind = Expression::kItem;
}

void CodeWriter::store(const Expression& variable, int below) {
  switch (variable.kind) {
    case Expression::kGlobal: write(withU(SETGLOBAL, variable.info), -1); break;
    case Expression::kSlot: write(withU(SETLOCAL, variable.info), -1); break;
    // Table, key, `below` values and the new value lie in this order, which puts the table below +
    // 3 from the top. The 1 pops only the value.
    default: write(withAB(SETTABLE, below + 3, 1), -1);
  }
}

void CodeWriter::storeOnly(const Expression& variable) {
  if (variable.kind == Expression::kItem) {
    write(withAB(SETTABLE, 3, 3), -3);
  } else {
    store(variable, 0);
  }
}

void CodeWriter::finish() {
  // END goes through write so that it gets a line entry too.
  write(END, 0);
  m_p->code.shrink_to_fit();
  m_p->lines.shrink_to_fit();
  countPrototype(L, m_p);
}

}  // namespace lua4
