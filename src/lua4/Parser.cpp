// A one-pass compiler from source text to instructions.
#include <cstdio>
#include <memory>
#include <optional>
#include <utility>

#include "lua4/CodeWriter.h"

namespace lua4 {
namespace {

// limit() enforces these bounds, and reaching one exactly is allowed. Parameters count as locals
// too, so a function with 100 parameters can have at most 100 other locals live at once.
constexpr int kMostLocals = 200, kMostUpvalues = 32, kMostParameters = 100, kMostTargets = 100;
constexpr int kDeepest = 300;  // nested blocks and expressions

struct Loop {
  int height;  // the stack height outside the loop
  Jumps breaks;
};

// Where the enclosing function finds the value: a stack slot of its own, or a string constant of
// its own prototype that names a global. body() pushes these in list order just before CLOSURE, so
// an index into Scope::upvalues is also the operand of PUSHUPVALUE. Reordering the list would
// break instructions already written.
struct Upvalue {
  Expression::Kind kind;
  int info;
};

// A function that is being compiled.
struct Scope {
  Scope(lua_State* L, Lexer& lexer, Prototype* p, Scope* outer) : code(L, lexer, p), outer(outer) {}

  // Searches from the newest local back, so an inner declaration hides an outer one with the same
  // name. The position found is the stack slot itself. Names are compared by address, which relies
  // on equal names being the same String object.
  int slotOf(const String* name) const {
    for (size_t i = active.size(); i-- > 0;)
      if (code.prototype()->locals[active[i]].name == name) return static_cast<int>(i);
    return -1;
  }

  CodeWriter code;
  Scope* outer;
  std::vector<int> active;  // live locals by slot, as indices into Prototype::locals
  std::vector<Upvalue> upvalues;
  // The innermost loop of this function. It starts as null for each function, so a break inside a
  // nested function can't jump out of a loop in the enclosing one. It points to a local variable
  // of the method that compiles the loop, which must put the outer loop back before it returns.
  Loop* loop = nullptr;
};

struct Operator {
  int left, right;  // priorities; a higher one binds more strongly
};

std::optional<Operator> binaryOperator(int token) {
  switch (token) {
    case kAnd:
    // Equal priorities group to the left, and these two share one level, so `a or b and c` means
    // `(a or b) and c`.
    case kOr: return Operator{1, 1};
    case kEqual:
    case kUnequal:
    case '<':
    case '>':
    case kLessEqual:
    case kGreaterEqual: return Operator{2, 2};
    // A right priority below the left one groups to the right. In a..b..c the operand after the
    // first sign is parsed with priority 3, and since 4 > 3 it takes the second sign too, which
    // gives a..(b..c).
    case kConcatSign: return Operator{4, 3};
    case '+':
    case '-': return Operator{5, 5};
    case '*':
    case '/': return Operator{6, 6};
    case '^': return Operator{9, 8};
    default: return std::nullopt;
  }
}
// Lies between `*` (6) and `^` (9), so -x^2 is -(x^2), while -x*y is (-x)*y.
constexpr int kUnaryPriority = 7;

class Parser {
 public:
  Parser(lua_State* state, const char* text, size_t size, String* source)
      : L(state), m_source(source), m_lexer(state, text, size, source) {}

  Prototype* main() {
    Prototype* p = newFunctionCode(0);
    Scope scope(L, m_lexer, p, nullptr);
    m_scope = &scope;
    chunk();
    // chunk() also stops at words such as `end` or `until`. At the outermost level these close
    // nothing, and this check rejects them.
    expect(kEndOfText);
    leaveScope();
    m_scope = nullptr;
    return p;
  }

 private:
  // Counts the active calls of chunk() and expression(). Nested blocks, functions, tables and
  // operands recurse through one of the two, so the limit keeps deeply nested source from using up
  // the native stack.
  struct Depth {
    explicit Depth(Parser& parser) : p(parser) {
      if (++p.m_depth > kDeepest) p.m_lexer.fail("function or expression too complex");
    }
    ~Depth() { --p.m_depth; }
    Parser& p;
  };

  // --- tokens
  bool is(int token) const { return m_lexer.token() == token; }
  bool skip(int token) {
    if (!is(token)) return false;
    m_lexer.take();
    return true;
  }
  void expect(int token) {
    // The end of the text has a message of its own. main() calls this without take(), as nothing
    // follows that token.
    if (token == kEndOfText && !is(token)) m_lexer.fail("<eof> expected");
    if (!is(token)) m_lexer.failExpected(token);
  }
  void take(int token) {
    expect(token);
    m_lexer.take();
  }
  // Takes a closing token. If it is missing and the opener stood on another line, the message
  // names the opener and its line; on the same line the plain message of take() is enough.
  void close(int token, int opener, int line) {
    if (!is(token) && line != m_lexer.line()) {
      char problem[80];
      std::snprintf(problem, sizeof(problem), "`%s' expected (to close `%s' at line %d)",
                    Lexer::nameOf(token).c_str(), Lexer::nameOf(opener).c_str(), line);
      m_lexer.fail(problem);
    }
    take(token);
  }
  void checkName() {
    if (!is(kName)) m_lexer.fail("<name> expected");
  }
  String* takeName() {
    checkName();
    // The text has to be read before take(), which replaces the current token.
    String* name = m_lexer.text();
    m_lexer.take();
    return name;
  }
  // A count equal to the limit passes. Callers that check before they add an element therefore
  // pass the size plus one.
  void limit(size_t count, int most, const char* what) {
    if (count <= static_cast<size_t>(most)) return;
    char problem[80];
    std::snprintf(problem, sizeof(problem), "too many %s (limit=%d)", what, most);
    m_lexer.fail(problem);
  }

  // --- functions and names
  CodeWriter& code() { return m_scope->code; }
  Prototype* newFunctionCode(int line) {
    Prototype* p = newPrototype(L);
    p->source = m_source;
    p->lineDefined = line;
    return p;
  }
  // Must run while m_scope is still the scope being closed, because endLocals() and code() reach
  // it through that pointer. body() switches back to the outer scope only afterwards.
  void leaveScope() {
    endLocals(0);
    Prototype* p = code().prototype();
    p->upvalues = static_cast<int>(m_scope->upvalues.size());
    code().finish();
    for (LocalVariable& local : p->locals)
      if (local.to < 0) local.to = static_cast<int>(p->code.size());
  }

  // Writes no instruction. The new local takes the next position in `active` as its slot, so its
  // value must already be at that stack position, put there by the preceding code or by the call.
  // The end of its range stays -1 until endLocals().
  void beginLocal(String* name) {
    limit(m_scope->active.size() + 1, kMostLocals, "local variables");
    auto& locals = code().prototype()->locals;
    m_scope->active.push_back(static_cast<int>(locals.size()));
    locals.push_back({name, code().here(), -1});
  }
  void beginLocal(const char* name) { beginLocal(newString(L, name)); }
  // Ends the newest locals until `count` remain, and records where each stops being visible. Only
  // the names go away here; block() or the loop instruction removes the values from the stack.
  void endLocals(size_t count) {
    while (m_scope->active.size() > count) {
      code().prototype()->locals[m_scope->active.back()].to = code().here();
      m_scope->active.pop_back();
    }
  }

  Expression variable();
  Expression upvalue();

  // --- statements
  bool endsBlock() const {
    switch (m_lexer.token()) {
      case kElse:
      case kElseif:
      case kEnd:
      case kUntil:
      case kEndOfText: return true;
      default: return false;
    }
  }
  void chunk();
  void block();
  bool statement();
  void whileLoop();
  void repeatLoop();
  void ifStatement();
  void forLoop();
  void forBody(Code prepare, Code next, Loop& loop);
  void functionStatement();
  void localStatement();
  void returnStatement();
  void breakStatement();
  void expressionStatement();
  void assignment(Expression& first);
  void leaveLoop(Loop& loop);

  // --- expressions
  Expression expression(int priority = 0);
  Expression simple();
  Expression prefix();
  Expression table();
  int listItems();
  int fieldItems();
  void arguments(int function);
  void body(bool method, int line);
  int expressions(Expression* last);
  void adjust(int wanted, int count, Expression& last);
  void pushed(Expression e) { code().push(e); }

  lua_State* L;
  String* m_source;
  Lexer m_lexer;
  Scope* m_scope = nullptr;
  int m_depth = 0;
};

// The name must still be the current token, so that a message shows it.
Expression Parser::variable() {
  checkName();
  String* name = m_lexer.text();
  Expression e;
  // The function's own locals come first, then those of the enclosing functions, and a name found
  // in neither is a global. A local of an enclosing function is an error, not a global: it can be
  // reached only through the `%` form, which upvalue() handles.
  e.info = m_scope->slotOf(name);
  e.kind = Expression::kSlot;
  if (e.info < 0) {
    for (const Scope* outer = m_scope->outer; outer; outer = outer->outer)
      if (outer->slotOf(name) >= 0) m_lexer.fail("cannot access a variable in outer scope");
    e.kind = Expression::kGlobal;
    // For a global, `info` is the index of its name among the constants, not a slot.
    e.info = code().stringConstant(name);
  }
  m_lexer.take();
  return e;
}

Expression Parser::upvalue() {
  constexpr const char* kTooFar = "upvalue must be global or local to immediately outer scope";
  m_lexer.take();
  checkName();
  String* name = m_lexer.text();
  // A local of the current function needs no upvalue, so `%` before its name is an error.
  if (m_scope->slotOf(name) >= 0) m_lexer.fail(kTooFar);
  Scope* outer = m_scope->outer;
  if (!outer) m_lexer.fail("cannot access upvalue in main");
  // The name is resolved as the directly enclosing function sees it, since that function pushes
  // the value when it creates the closure. If only a function further out has such a local, the
  // loop below reports an error.
  Upvalue wanted{Expression::kSlot, outer->slotOf(name)};
  if (wanted.info < 0) {
    for (const Scope* s = outer->outer; s; s = s->outer)
      if (s->slotOf(name) >= 0) m_lexer.fail(kTooFar);
    // The constant goes into the outer prototype, because the outer function's code is what reads
    // the global.
    wanted = {Expression::kGlobal, outer->code.stringConstant(name)};
  }
  m_lexer.take();
  auto& known = m_scope->upvalues;
  size_t i = 0;
  while (i < known.size() && (known[i].kind != wanted.kind || known[i].info != wanted.info)) ++i;
  // Repeated uses of one variable share an entry. If %x and %y were met first, a later %x finds
  // index 0 and only writes another PUSHUPVALUE 0.
  if (i == known.size()) {
    limit(i + 1, kMostUpvalues, "upvalues");
    known.push_back(wanted);
  }
  code().write(withU(PUSHUPVALUE, static_cast<int>(i)), 1);
  return {Expression::kValue};
}

void Parser::chunk() {
  const Depth depth(*this);
  bool last = false;
  while (!last && !endsBlock()) {
    last = statement();
    skip(';');
    // Between statements the stack holds just the live locals, one slot each. Setting the height
    // again after each statement corrects the count where control has left, as after a return, and
    // later slots depend on it.
    code().setHeight(static_cast<int>(m_scope->active.size()));
  }
}

void Parser::block() {
  const size_t outside = m_scope->active.size();
  chunk();
  // Counted before endLocals() forgets the names. A block that declared two locals on top of three
  // ends with POP 2, which leaves the three outer slots untouched.
  const int dropped = static_cast<int>(m_scope->active.size() - outside);
  endLocals(outside);
  if (dropped) code().write(withU(POP, dropped), -dropped);
}

// Returns true after a statement that must be the last of its chunk.
bool Parser::statement() {
  // Remembered before the first word is taken, so that close() can name the line of the opener.
  const int line = m_lexer.line();
  switch (m_lexer.token()) {
    case kIf: ifStatement(); return false;
    case kWhile: whileLoop(); return false;
    case kDo:
      m_lexer.take();
      block();
      close(kEnd, kDo, line);
      return false;
    case kFor: forLoop(); return false;
    case kRepeat: repeatLoop(); return false;
    case kFunctionWord: functionStatement(); return false;
    case kLocal: localStatement(); return false;
    // True makes chunk() stop, so any token after this statement other than a semicolon must be
    // one that closes the block.
    case kReturn: returnStatement(); return true;
    case kBreak: breakStatement(); return true;
    case kName:
    case '%': expressionStatement(); return false;
    default: m_lexer.fail("<statement> expected");
  }
}

void Parser::leaveLoop(Loop& loop) { code().land(loop.breaks); }

// The condition is compiled at `start`, and the jump after the body returns there to test it
// again. Jumps for a false condition and for breaks both land behind that backward jump.
void Parser::whileLoop() {
  const int line = m_lexer.line();
  m_lexer.take();
  Loop loop{code().height(), {}};
  // The previous loop is kept in `outer` and restored at the end, so that a break after an inner
  // loop belongs to the outer one again.
  Loop* outer = std::exchange(m_scope->loop, &loop);
  const int start = code().here();
  Expression condition = expression();
  code().passIfTrue(condition);
  take(kDo);
  block();
  code().setTarget(code().writeJump(JMP, 0), start);
  close(kEnd, kWhile, line);
  // Must come after the backward jump has been written; landing earlier would send a false
  // condition back into the loop.
  code().land(condition.whenFalse);
  leaveLoop(loop);
  m_scope->loop = outer;
}

// The body runs before the first test. A false condition jumps back to `start`, and a true one
// falls through to the code after the loop, where breaks land too.
void Parser::repeatLoop() {
  const int line = m_lexer.line();
  m_lexer.take();
  Loop loop{code().height(), {}};
  Loop* outer = std::exchange(m_scope->loop, &loop);
  const int start = code().here();
  block();
  close(kUntil, kRepeat, line);
  // block() has already ended and popped the body's locals, so the condition can't see them.
  Expression condition = expression();
  code().passIfTrue(condition);
  code().land(condition.whenFalse, start);
  leaveLoop(loop);
  m_scope->loop = outer;
}

// Each turn compiles one condition with its block. A false condition lands at the start of the
// next part, while the jumps collected in `done` take a finished block past all the remaining
// parts.
void Parser::ifStatement() {
  const int line = m_lexer.line();
  Jumps done;
  for (;;) {
    m_lexer.take();  // if or elseif
    Expression condition = expression();
    code().passIfTrue(condition);
    take(kThen);
    block();
    const bool more = is(kElse) || is(kElseif);
    // Written only if another part follows; the last block simply runs on to the end. It must
    // precede the landing below, or a false condition would reach this jump and skip the next
    // part.
    if (more) done.push_back(code().writeJump(JMP, 0));
    code().land(condition.whenFalse);
    if (!is(kElseif)) break;
  }
  if (skip(kElse)) block();
  close(kEnd, kIf, line);
  code().land(done);
}

void Parser::forLoop() {
  const int line = m_lexer.line();
  m_lexer.take();
  Loop loop{code().height(), {}};
  Loop* outer = std::exchange(m_scope->loop, &loop);
  const size_t outside = m_scope->active.size();
  String* name = takeName();
  if (is('=')) {
    m_lexer.take();
    // Initial value, limit and step are pushed in this order, and the three locals below name
    // exactly these slots. The locals begin only afterwards, so in `for i = i, 10` the second i is
    // an outer variable.
    pushed(expression());
    take(',');
    pushed(expression());
    if (skip(',')) {
      pushed(expression());
    } else {
      // A missing step is 1.
      code().write(withS(PUSHINT, 1), 1);
    }
    beginLocal(name);
    // The parentheses can't occur in a name, so a script can't refer to these hidden locals.
    beginLocal("(limit)");
    beginLocal("(step)");
    forBody(FORPREP, FORLOOP, loop);
  } else if (is(',')) {
    m_lexer.take();
    String* value = takeName();
    // `in` is compared as an ordinary name, which leaves it usable as a variable elsewhere.
    if (!is(kName) || std::strcmp(m_lexer.text()->text(), "in") != 0) m_lexer.fail("`in' expected");
    m_lexer.take();
    pushed(expression());
    // Reserves two slots above the table for the key and the value. No instruction here fills
    // them; that is left to the loop instructions.
    code().setHeight(code().height() + 2);
    beginLocal("(table)");
    beginLocal(name);
    beginLocal(value);
    forBody(LFORPREP, LFORLOOP, loop);
  } else {
    m_lexer.fail("`=' or `,' expected");
  }
  endLocals(outside);
  // The loop instruction drops the three values when it ends, so no POP is written and only the
  // count is set back.
  code().setHeight(loop.height);
  close(kEnd, kFor, line);
  m_scope->loop = outer;
}

// Both kinds of loop keep three values on the stack, and drop them at the end.
void Parser::forBody(Code prepare, Code next, Loop& loop) {
  // The targets depend on both positions, so they are set after the body. If `prepare` is
  // instruction 10 and `next` is 20, `next` jumps back to 11, the first instruction of the body,
  // and `prepare` jumps to 21 when there is nothing to do.
  const int start = code().writeJump(prepare, 0);
  take(kDo);
  block();
  const int end = code().writeJump(next, 0);
  code().setTarget(end, start + 1);
  code().setTarget(start, end + 1);
  // Breaks land behind `next`. They have already popped down to the height outside the loop, so
  // the three loop values are gone on that path too.
  leaveLoop(loop);
}

void Parser::functionStatement() {
  const int line = m_lexer.line();
  m_lexer.take();
  Expression target = variable();
  bool method = false;
  if (is('.') || is(':')) {
    method = is(':');
    m_lexer.take();
    // One `.` or `:` is accepted: the variable before it is pushed as the table, and the name
    // after it becomes the field to store to.
    code().push(target);
    target = {Expression::kField};
    target.info = code().stringConstant(takeName());
    // Done before the body, so that whatever the target needs on the stack lies below the closure,
    // the same order as in assignment().
    code().prepareStore(target);
  }
  body(method, line);
  code().storeOnly(target);
}

void Parser::localStatement() {
  m_lexer.take();
  std::vector<String*> names;
  do {
    names.push_back(takeName());
    limit(m_scope->active.size() + names.size(), kMostLocals, "local variables");
  } while (skip(','));
  Expression last;
  const int count = skip('=') ? expressions(&last) : 0;
  // Leaves exactly one value per name, so the locals can take over the new stack positions in
  // order.
  adjust(static_cast<int>(names.size()), count, last);
  // The names become visible only after the values are compiled, so `local x = x` reads the outer
  // x.
  for (String* name : names) beginLocal(name);
}

void Parser::returnStatement() {
  m_lexer.take();
  // The results will start at this height, so RETURN with it as operand hands back whatever lies
  // above.
  const int first = code().height();
  if (endsBlock() || is(';')) {
    code().write(withU(RETURN, first), 0);
    return;
  }
  Expression last;
  expressions(&last);
  // The CALL instruction written last is turned into a TAILCALL in place. It keeps its function
  // position, and gets the start of the results as second operand in place of the number of
  // results.
  if (last.isCall()) {
    Instruction& call = code().prototype()->code[last.info];
    call = withAB(TAILCALL, operandA(call), first);
  } else {
    code().push(last);
    code().write(withU(RETURN, first), 0);
  }
}

void Parser::breakStatement() {
  Loop* loop = m_scope->loop;
  if (!loop) m_lexer.fail("no loop to break");
  m_lexer.take();
  const int height = code().height();
  // Drops what the loop has put on the stack so far. With height 2 outside and 5 here, POP 3 runs
  // before the jump, so the code after the loop finds the stack it expects.
  if (height > loop->height) code().write(withU(POP, height - loop->height), loop->height - height);
  loop->breaks.push_back(code().writeJump(JMP, 0));
  // The POP happens only on the path that jumps away. The enclosing block still counts its locals,
  // so the height is set back for it.
  code().setHeight(height);
}

void Parser::expressionStatement() {
  Expression e = prefix();
  // A call used as a statement has its results discarded. Anything else has to be the first target
  // of an assignment.
  if (e.kind == Expression::kCalled) {
    code().setResults(e, 0);
  } else {
    assignment(e);
  }
}

void Parser::assignment(Expression& first) {
  std::vector<Expression> targets;
  targets.push_back(std::move(first));
  for (;;) {
    if (!targets.back().isVariable()) m_lexer.fail("syntax error");
    // Targets are prepared from left to right, before any value is compiled, so their tables and
    // keys lie under all the values.
    code().prepareStore(targets.back());
    if (!skip(',')) break;
    limit(targets.size() + 1, kMostTargets, "variables in a multiple assignment");
    targets.push_back(prefix());
  }
  take('=');
  Expression last;
  const int count = expressions(&last);
  adjust(static_cast<int>(targets.size()), count, last);
  // With one target there is no other value or place between its value and what it needs, so no
  // distance has to be passed.
  if (targets.size() == 1) return code().storeOnly(targets[0]);
  int places = 0;  // stack slots of the tables and keys after the current target's
  for (size_t i = targets.size(); i-- > 0;) {
    // Values are stored from the last to the first, since the last is on top. The distance counts
    // the earlier values still waiting and the places of later targets. With two targets where the
    // second keeps two slots, the second is stored at distance 1 and the first at 0 + 2.
    code().store(targets[i], static_cast<int>(i) + places);
    places += CodeWriter::slotsOf(targets[i]);
  }
  // The values are used up by now, but the tables and keys still lie on the stack and are removed
  // together.
  if (places) code().write(withU(POP, places), -places);
}

// Pushes all but the last expression and returns how many there are.
int Parser::expressions(Expression* last) {
  // The last expression stays open so that the caller can decide on it: a call there may give
  // several results.
  int count = 1;
  *last = expression();
  while (skip(',')) {
    code().push(*last);
    *last = expression();
    ++count;
  }
  return count;
}

// Makes the stack hold `wanted` values after expressions(), which has pushed all but `last`. Extra
// values are popped and missing ones become nil. A count of 0 means there was no expression, and
// `last` is then ignored.
void Parser::adjust(int wanted, int count, Expression& last) {
  const int extra = wanted - count;
  if (count > 0 && last.isCall()) {
    // A final call supplies all that is missing: for three names and one call, extra is 2 and the
    // call gives 3 results. With more expressions than names it gives none.
    code().setResults(last, extra >= 0 ? extra + 1 : 0);
    // The call has already been cut to no results, so one value fewer is left to pop. With one
    // name and three expressions, extra is -2 and POP 1 removes the second value.
    if (extra < -1) code().write(withU(POP, -extra - 1), extra + 1);
    return;
  }
  if (count > 0) code().push(last);
  if (extra > 0) code().write(withU(PUSHNIL, extra), extra);
  if (extra < 0) code().write(withU(POP, -extra), extra);
}

// Parses operators whose left priority is above `priority` and leaves weaker ones to the caller.
// In a+b*c the operand after `+` is parsed with 5, and `*` with 6 joins it; in a*b+c the operand
// after `*` stops at `+`.
Expression Parser::expression(int priority) {
  const Depth depth(*this);
  Expression left;
  if (is(kNot) || is('-')) {
    const bool isNot = is(kNot);
    m_lexer.take();
    left = expression(kUnaryPriority);
    if (isNot) {
      code().invert(left);
    } else {
      code().negate(left);
    }
  } else {
    left = simple();
  }
  for (auto found = binaryOperator(m_lexer.token()); found && found->left > priority;
       found = binaryOperator(m_lexer.token())) {
    const int token = m_lexer.token();
    m_lexer.take();
    // Called before the right operand is compiled, so that the code for the left one is already in
    // place ahead of it.
    code().startBinary(token, left);
    Expression right = expression(found->right);
    code().finishBinary(token, left, right);
  }
  return left;
}

Expression Parser::simple() {
  Expression e;
  switch (m_lexer.token()) {
    case kNumberToken:
      e.kind = Expression::kConstant;
      e.number = m_lexer.number();
      m_lexer.take();
      return e;
    case kStringToken: {
      const int constant = code().stringConstant(m_lexer.text());
      m_lexer.take();
      code().write(withU(PUSHSTRING, constant), 1);
      return {Expression::kValue};
    }
    // `e` is returned untouched: a default Expression stands for nil.
    case kNilWord: m_lexer.take(); return e;
    case '{': return table();
    case kFunctionWord: {
      const int line = m_lexer.line();
      m_lexer.take();
      body(false, line);
      return {Expression::kValue};
    }
    case '(': {
      const int line = m_lexer.line();
      m_lexer.take();
      e = expression();
      close(')', '(', line);
      return e;
    }
    case kName:
    case '%': return prefix();
    default: m_lexer.fail("<expression> expected");
  }
}

Expression Parser::prefix() {
  Expression e = is('%') ? upvalue() : variable();
  for (;;) {
    switch (m_lexer.token()) {
      case '.':
        m_lexer.take();
        code().push(e);
        e = {Expression::kField};
        e.info = code().stringConstant(takeName());
        break;
      case '[': {
        const int line = m_lexer.line();
        m_lexer.take();
        code().push(e);
        Expression key = expression();
        e = {Expression::kItem};
        // A local used as key is read straight from its slot, so only the table has to be pushed.
        // Other keys are pushed on top of the table.
        if (key.kind == Expression::kSlot) {
          e = {Expression::kItemBySlot, key.info};
        } else {
          code().push(key);
        }
        close(']', '[', line);
        break;
      }
      case ':': {
        m_lexer.take();
        code().push(e);
        code().write(withU(PUSHSELF, code().stringConstant(takeName())), 1);
        // PUSHSELF has just added one slot, so the top two are the function and the object as its
        // first argument. The function is therefore two below the height.
        const int function = code().height() - 2;
        arguments(function);
        // arguments() ends by writing the CALL, so the last instruction is the one whose results
        // may be changed later.
        e = {Expression::kCalled, code().here() - 1};
        break;
      }
      case '(':
      case '{':
      case kStringToken:
        code().push(e);
        arguments(code().height() - 1);
        e = {Expression::kCalled, code().here() - 1};
        break;
      default: return e;
    }
  }
}

void Parser::arguments(int function) {
  switch (m_lexer.token()) {
    case '(': {
      const int line = m_lexer.line();
      m_lexer.take();
      if (!is(')')) {
        Expression last;
        expressions(&last);
        // A final call is left open, so all of its results become arguments.
        if (!last.isCall()) code().push(last);
      }
      close(')', '(', line);
      break;
    }
    case '{': pushed(table()); break;
    case kStringToken: pushed(simple()); break;
    default: m_lexer.fail("function arguments expected");
  }
  code().write(withAB(CALL, function, kAllResults), 0);
  // The arguments and the function are gone after the call. Its results start at the function's
  // position, and aren't counted until their number is settled.
  code().setHeight(function);
}

// Compiles a function in a Scope of its own, then goes back to the outer one and writes the code
// that creates the closure there. A method gets `self` as its first parameter, ahead of those in
// the parentheses.
void Parser::body(bool method, int line) {
  Prototype* p = newFunctionCode(line);
  Scope scope(L, m_lexer, p, m_scope);
  Scope* outer = std::exchange(m_scope, &scope);
  take('(');
  if (method) beginLocal("self");
  if (!is(')')) {
    do {
      if (is(kDots)) {
        m_lexer.take();
        p->variadic = true;
        // Leaves the list, so nothing but `)` may follow the dots.
        break;
      }
      if (!is(kName)) m_lexer.fail("<name> or `...' expected");
      beginLocal(takeName());
      limit(scope.active.size(), kMostParameters, "parameters");
    } while (skip(','));
  }
  take(')');
  p->parameters = static_cast<int>(scope.active.size());
  // Added after the parameters have been counted, so `arg` takes the slot behind them without
  // being one of them.
  if (p->variadic) beginLocal("arg");
  // The call puts the parameters on the stack, so no instruction here pushes them and the height
  // has to be set by hand.
  scope.code.setHeight(static_cast<int>(scope.active.size()));
  chunk();
  close(kEnd, kFunctionWord, line);
  leaveScope();
  m_scope = outer;
  // m_scope is the outer function again, so these pushes go into its code, in the order that the
  // PUSHUPVALUE operands refer to.
  for (const Upvalue& u : scope.upvalues) pushed({u.kind, u.info});
  auto& functions = outer->code.prototype()->functions;
  functions.push_back(p);
  limit(functions.size(), kMaxA, "functions");
  const int upvalues = static_cast<int>(scope.upvalues.size());
  // CLOSURE replaces the pushed upvalues with one function: with three upvalues the height changes
  // by -2.
  code().write(withAB(CLOSURE, static_cast<int>(functions.size()) - 1, upvalues), 1 - upvalues);
}

// One part is a list, the other has fields, in any order.
Expression Parser::table() {
  const int line = m_lexer.line();
  take('{');
  // The number of items isn't known yet. The instruction's position is kept, and its operand is
  // filled in after both parts are compiled.
  const int create = code().write(CREATETABLE, 1);
  int count = 0;
  enum Part { kNone, kList, kFields } first = kNone, second = kNone;
  for (Part* part : {&first, &second}) {
    if (part == &second && !skip(';')) break;
    // An empty part keeps kNone, so `{}`, `{;}` and `{; 1, 2}` are all accepted.
    if (is(';') || is('}')) continue;
    *part = is('[') || (is(kName) && m_lexer.peek() == '=') ? kFields : kList;
    count += *part == kFields ? fieldItems() : listItems();
  }
  // Two lists or two sets of fields are an error, while two empty parts are not.
  if (first != kNone && first == second) m_lexer.fail("invalid constructor syntax");
  close('}', '{', line);
  code().prototype()->code[create] = withU(CREATETABLE, count);
  return {Expression::kValue};
}

int Parser::listItems() {
  int count = 0;
  do {
    // Checked at the start of each turn, which allows an empty list and a comma after the last
    // item.
    if (is(';') || is('}')) break;
    pushed(expression());
    // Full groups are stored at once, so a long list needs no more than kListGroup stack slots. If
    // the group size were 10, then 23 items would give group 0 with 10, group 1 with 10, and the
    // rest as group 2 with 3.
    if (++count % kListGroup == 0) {
      limit(count / kListGroup, kMaxA, "items in a constructor");
      code().write(withAB(SETLIST, count / kListGroup - 1, kListGroup), -kListGroup);
    }
  } while (skip(','));
  if (const int rest = count % kListGroup) code().write(withAB(SETLIST, count / kListGroup, rest), -rest);
  return count;
}

int Parser::fieldItems() {
  int count = 0;
  do {
    if (is(';') || is('}')) break;
    if (is(kName)) {
      code().write(withU(PUSHSTRING, code().stringConstant(takeName())), 1);
    } else if (skip('[')) {
      pushed(expression());
      take(']');
    } else {
      m_lexer.fail("<name> or `[' expected");
    }
    take('=');
    pushed(expression());
    // Each field has a key and a value on the stack, so storing a group frees twice as many slots
    // as it has fields.
    if (++count % kFieldGroup == 0) code().write(withU(SETMAP, kFieldGroup), -2 * kFieldGroup);
  } while (skip(','));
  if (const int rest = count % kFieldGroup) code().write(withU(SETMAP, rest), -2 * rest);
  return count;
}

}  // namespace

Prototype* parse(lua_State* L, const char* text, size_t size, String* source) {
  return Parser(L, text, size, source).main();
}

}  // namespace lua4
