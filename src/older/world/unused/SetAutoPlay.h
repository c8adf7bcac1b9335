#pragma once
// Options of automatic play that no window offers, by number.
namespace request {

struct SetAutoPlay {
  int setting = 0;
  int value = 0, value2 = 0;
};
bool carryOut(const SetAutoPlay&);

}  // namespace request
