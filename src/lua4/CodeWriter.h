#pragma once
#include <unordered_map>
#include <vector>

#include "lua4/Instructions.h"
#include "lua4/Lexer.h"

namespace lua4 {

using Jumps = std::vector<int>;  // instructions whose target is still to be set

// An expression whose last instruction is not emitted yet, so that the consumer can choose the best one.
struct Expression {
  enum Kind {
    kValue,       // on the stack
    kCalled,      // results of the call `info` are on the stack; their count can still be set
    kJoined,      // like kValue, produced by the CONCAT `info`, which can be extended
    kTest,        // the conditional jump `info`, taken when the expression is true; nothing on the stack
    kNothing,     // nil
    kConstant,    // `number`
    kGlobal,      // string constant `info`
    kSlot,        // local variable `info`
    kField,       // of the table on the stack, string constant `info`
    kItemBySlot,  // of the table on the stack, its key is local variable `info`
    kItem,        // table and key are on the stack
  } kind = kNothing;
  int info = 0;
  double number = 0;
  Jumps whenTrue, whenFalse;  // pending jumps from `and` and `or`

  bool jumps() const { return !whenTrue.empty() || !whenFalse.empty(); }
  bool isVariable() const { return kind >= kGlobal; }
  bool isCall() const { return kind == kCalled && !jumps(); }
};

// Writes the instructions of one function.
class CodeWriter {
 public:
  CodeWriter(lua_State*, Lexer&, Prototype*);

  Prototype* prototype() const { return m_p; }
  int height() const { return m_height; }
  void setHeight(int height);
  int stringConstant(String*);

  int write(Instruction, int change);  // `change`: its effect on the stack height
  int writeJump(Code code, int change) { return write(withS(code, 0), change); }
  int here();  // marks the current position as a jump target
  void setTarget(int jump, int target);
  void land(Jumps&);  // patches the jumps to lead here, keeping no value on the stack
  void land(Jumps&, int target);

  void load(Expression&);        // pushes its value; leaves its pending jumps unresolved
  void push(Expression&);        // pushes exactly one value
  void passIfTrue(Expression&);  // falls through when true, else jumps via whenFalse
  void passIfFalse(Expression&);
  void invert(Expression&);
  void negate(Expression&);
  void setResults(const Expression& call, int wanted);  // or kAllResults

  void startBinary(int token, Expression& left);
  void finishBinary(int token, Expression& left, Expression& right);

  void prepareStore(Expression& variable);  // puts table and key on the stack
  // Stores the top value. The variable's table and key are `below` values under it and stay on the stack.
  void store(const Expression& variable, int below);
  void storeOnly(const Expression& variable);  // for a single assignment: also pops table and key
  static int slotsOf(const Expression& variable) { return variable.kind == Expression::kItem ? 2 : 0; }

  void finish();

 private:
  int numberConstant(double);
  void pushNumber(double);
  void makePlain(int jump);
  Instruction& at(int pc) { return m_p->code[pc]; }

  lua_State* L;
  Lexer& m_lexer;
  Prototype* m_p;
  int m_height = 0;
  std::unordered_map<String*, int> m_strings;
  std::unordered_map<uint64_t, int> m_numbers;
};

}  // namespace lua4
