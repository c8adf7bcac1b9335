#pragma once
// The virtual machine's instructions. Local variables live in the stack slots that they were pushed to.
#include "lua4/Objects.h"

namespace lua4 {

enum Code : uint32_t {
  END,
  RETURN,
  CALL,
  TAILCALL,
  PUSHNIL,
  POP,
  PUSHINT,
  PUSHSTRING,
  PUSHNUM,
  PUSHNEGNUM,
  PUSHUPVALUE,
  GETLOCAL,
  GETGLOBAL,
  GETTABLE,
  GETDOTTED,
  GETINDEXED,
  PUSHSELF,
  CREATETABLE,
  SETLOCAL,
  SETGLOBAL,
  SETTABLE,
  SETLIST,
  SETMAP,
  ADD,
  ADDI,
  SUB,
  MULT,
  DIV,
  POW,
  CONCAT,
  MINUS,
  NOT,
  JMPNE,
  JMPEQ,
  JMPLT,
  JMPLE,
  JMPGT,
  JMPGE,
  JMPT,
  JMPF,
  JMPONT,
  JMPONF,
  JMP,
  PUSHNILJMP,
  FORPREP,
  FORLOOP,
  LFORPREP,
  LFORLOOP,
  CLOSURE,
  kCodeCount
};

// An instruction word has the opcode in the lowest 6 bits. Above it is one operand, U or S (signed), or two:
// A (17 bits) and B (9 bits).
constexpr int kBias = 33554431;  // also the largest S
constexpr int kMaxA = (1 << 17) - 1;
constexpr int kMaxB = (1 << 9) - 1;
constexpr uint32_t kMaxU = (1u << 26) - 1;
constexpr int kAllResults = 255;
constexpr int kListGroup = 62, kFieldGroup = 31;  // items that one SETLIST or SETMAP stores
constexpr int kMostSlots = 250;                   // of one function

constexpr Code codeOf(Instruction i) { return static_cast<Code>(i & 63); }
constexpr int operandU(Instruction i) { return static_cast<int>(i >> 6); }
constexpr int operandS(Instruction i) { return static_cast<int>(i >> 6) - kBias; }
constexpr int operandA(Instruction i) { return static_cast<int>(i >> 15); }
constexpr int operandB(Instruction i) { return static_cast<int>(i >> 6) & kMaxB; }
constexpr Instruction withU(Code code, int u) { return code | static_cast<uint32_t>(u) << 6; }
constexpr Instruction withS(Code code, int s) { return code | static_cast<uint32_t>(s + kBias) << 6; }
constexpr Instruction withAB(Code code, int a, int b) {
  return code | static_cast<uint32_t>(a) << 15 | static_cast<uint32_t>(b) << 6;
}

}  // namespace lua4
