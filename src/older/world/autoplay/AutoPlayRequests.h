#pragma once
// What windows ask about automatic play; see shell/CoreShell.h.

namespace request {

struct SpareBosses {  // golden monsters
  bool on = false;
};
void carryOut(const SpareBosses&);
struct SwitchAutoPlay {
  bool on = false;
  int value = 0, value2 = 0;
};
void carryOut(const SwitchAutoPlay&);

}  // namespace request

namespace query {

struct IsAutomatic {     // whether the character plays by itself
  bool orPaused = true;  // also while automatic play is paused
};
bool answer(const IsAutomatic&);

}  // namespace query
