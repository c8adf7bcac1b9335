// Follows every path through a function and records the stack height before each instruction. Code that could
// access anything outside its stack, constants or instructions is rejected, so verified code can run
// unchecked.
#include <algorithm>

#include "lua4/Instructions.h"
#include "lua4/State.h"

namespace lua4 {
namespace {

// Keeps a list of instructions still to follow. reach records a height and queues an instruction
// on the first arrival, and step works out what comes after it. Each instruction is thus stepped
// at most once, and the walk ends even when the code loops.
class Walk {
 public:
  Walk(const Prototype& p, std::vector<int16_t>* heights) : m_p(p), m_heights(*heights) {
    m_heights.assign(p.code.size(), kUnreached);
  }

  // Empty code returns at once and leaves *most unwritten. Otherwise *most is written even when
  // the walk fails.
  bool run(int* most) {
    if (m_p.code.empty()) return false;
    reach(0, m_p.parameters + (m_p.variadic ? 1 : 0));
    while (m_good && !m_todo.empty()) {
      const int pc = m_todo.back();
      m_todo.pop_back();
      step(pc);
    }
    *most = m_most;
    return m_good;
  }

 private:
  // A call that leaves all its results from slot n on is stored as kOpen - n.
  static constexpr int kOpen = -2;

  // Only records a failure. The caller carries on, so it must test m_good itself before it uses an
  // operand that was refused.
  void require(bool condition) { m_good &= condition; }

  // The 64-bit pc lets a jump target far outside the code arrive here without overflow and be
  // refused. So is pc == size, where execution would run off the end.
  void reach(int64_t pc, int height) {
    require(pc >= 0 && pc < static_cast<int64_t>(m_p.code.size()) && height <= kMostSlots);
    if (!m_good) return;
    // An open height counts only its fixed slots: slot 3 is stored as -5, and -2 - -5 gives 3
    // again.
    m_most = std::max(m_most, height <= kOpen ? kOpen - height : height);
    int16_t& known = m_heights[pc];
    if (known == kUnreached) {
      known = static_cast<int16_t>(height);
      m_todo.push_back(static_cast<int>(pc));
    }
    // Trivial on the first arrival. Later paths must bring the same height, and an open height,
    // being negative, never equals a fixed one.
    require(known == height);
  }

  // An ordinary instruction: pops some values and pushes some.
  void pass(int pc, int height, int taken, int given) {
    require(height >= taken);
    reach(pc + 1, height - taken + given);
  }

  void branch(int pc, Instruction i, int height, int heightWhenJumping, int heightElse) {
    require(std::min({height, heightWhenJumping, heightElse}) >= 0);
    reach(int64_t{pc} + 1 + operandS(i), heightWhenJumping);
    reach(pc + 1, heightElse);
  }

  // The function and everything above it give way to the results: a function in slot 2 with 3
  // results leaves height 5. A TAILCALL ends its path, so it reaches no instruction.
  void callFrom(int pc, Instruction i, int known) {
    const int function = operandA(i), results = operandB(i);
    require(function < known);
    if (codeOf(i) == TAILCALL) {
      require(results <= function);
    } else {
      reach(pc + 1, results == kAllResults ? kOpen - function : function + results);
    }
  }

  void step(int pc);

  const Prototype& m_p;
  std::vector<int16_t>& m_heights;
  std::vector<int> m_todo;
  int m_most = 0;
  bool m_good = true;
};

void Walk::step(int pc) {
  const Instruction i = m_p.code[pc];
  const int u = operandU(i);
  int h = m_heights[pc];
  const bool open = h <= kOpen;
  if (open) h = kOpen - h;
  const auto below = [this, u](size_t count) { require(static_cast<size_t>(u) < count); };
  switch (codeOf(i)) {
    case END: return;
    case RETURN: return require(u <= h);
    case CALL:
    case TAILCALL: return callFrom(pc, i, h);
    default: break;
  }
  // Only the codes handled above may follow a call that left all its results, since the others
  // need an exact height.
  require(!open);
  if (!m_good) return;
  switch (codeOf(i)) {
    // The sum in pass is computed even after a failed check, hence the 0 in place of a refused u.
    case PUSHNIL: require(u <= kMostSlots); return pass(pc, h, 0, m_good ? u : 0);
    case POP: return pass(pc, h, u, 0);
    case PUSHINT: return pass(pc, h, 0, 1);
    case PUSHSTRING: below(m_p.strings.size()); return pass(pc, h, 0, 1);
    case PUSHNUM:
    case PUSHNEGNUM: below(m_p.numbers.size()); return pass(pc, h, 0, 1);
    case PUSHUPVALUE: below(m_p.upvalues); return pass(pc, h, 0, 1);
    case GETLOCAL: below(h); return pass(pc, h, 0, 1);
    case GETGLOBAL: below(m_p.strings.size()); return pass(pc, h, 0, 1);
    case GETTABLE: return pass(pc, h, 2, 1);
    case GETDOTTED: below(m_p.strings.size()); return pass(pc, h, 1, 1);
    case GETINDEXED: below(h); return pass(pc, h, 1, 1);
    case PUSHSELF: below(m_p.strings.size()); return pass(pc, h, 1, 2);
    case CREATETABLE: return pass(pc, h, 0, 1);
    case SETLOCAL: below(h); return pass(pc, h, 1, 0);
    case SETGLOBAL: below(m_p.strings.size()); return pass(pc, h, 1, 0);
    case SETTABLE:
      require(operandA(i) >= 2 && operandA(i) <= h && operandB(i) <= h);
      return pass(pc, h, operandB(i), 0);
    case SETLIST: require(operandB(i) < h); return pass(pc, h, operandB(i), 0);
    // u is bounded before it is doubled. The strict comparison keeps a slot for the table beneath
    // the pairs.
    case SETMAP: require(u <= kMostSlots && 2 * u < h); return pass(pc, h, m_good ? 2 * u : 0, 0);
    case ADDI:
    case MINUS:
    case NOT: return pass(pc, h, 1, 1);
    case ADD:
    case SUB:
    case MULT:
    case DIV:
    case POW: return pass(pc, h, 2, 1);
    case CONCAT: require(u >= 2); return pass(pc, h, u, 1);
    case JMPNE:
    case JMPEQ:
    case JMPLT:
    case JMPLE:
    case JMPGT:
    case JMPGE: return branch(pc, i, h, h - 2, h - 2);
    case JMPT:
    case JMPF: return branch(pc, i, h, h - 1, h - 1);
    // The tested value stays if the jump is taken: from height 4 the target gets 4 and the next
    // instruction 3.
    case JMPONT:
    case JMPONF: return branch(pc, i, h - 1, h, h - 1);
    case JMP: return reach(int64_t{pc} + 1 + operandS(i), h);
    case PUSHNILJMP: return reach(pc + 2, h + 1);
    case FORPREP: return branch(pc, i, h, h - 3, h);
    case FORLOOP: return branch(pc, i, h, h, h - 3);
    // The loop body has two more slots, and LFORLOOP drops three when it ends. From height 5 the
    // body gets 7 and both ways out leave 4, so they can meet at one instruction.
    case LFORPREP: return branch(pc, i, h, h - 1, h + 2);
    case LFORLOOP: return branch(pc, i, h, h, h - 3);
    case CLOSURE:
      require(static_cast<size_t>(operandA(i)) < m_p.functions.size());
      // m_good guards the index checked just before. The nested function's own code isn't walked
      // here; it needs its own call of stackHeights.
      require(m_good && m_p.functions[operandA(i)]->upvalues <= operandB(i));
      return pass(pc, h, operandB(i), 1);
    default: m_good = false;
  }
}

}  // namespace

// The heights are meaningful only after true. Instructions that no path reaches then still hold
// kUnreached.
bool stackHeights(const Prototype& p, std::vector<int16_t>* heights, int* most) {
  return Walk(p, heights).run(most);
}

}  // namespace lua4
