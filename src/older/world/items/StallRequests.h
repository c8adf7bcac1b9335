#pragma once
// What windows ask about stalls; see shell/CoreShell.h.
#include <cstdint>
#include <string>
#include <vector>

#include "older/world/shell/Records.h"

namespace request {

struct SetStallPrice {
  int item = 0;  // a slot in `Item`
  int price = 0;
  int currency = 0;  // 2: Xu; less: money
};
void carryOut(const SetStallPrice&);
struct OpenStall {
  std::string name;
  bool open = true;  // false: it closes
};
bool carryOut(const OpenStall&);
struct ViewStall {
  int npc = 0;
};
void carryOut(const ViewStall&);
struct CloseStallView {
  bool ofLink = false;  // an item that was linked in the chat
};
void carryOut(const CloseStallView&);
struct BuyFromStall {
  int item = 0;  // a slot in `Item`
  uint32_t owner = 0;
};
bool carryOut(const BuyFromStall&);
struct AskStallCount {  // whether the goods are still there; only calls by number ask it
  uint32_t owner = 0;
  bool ofLink = false;
};
void carryOut(const AskStallCount&);

}  // namespace request

namespace query {

struct MayOpenStall {};  // here and now; if not, the player is told why
bool answer(const MayOpenStall&);
struct StallGoods {};  // of the stall that the player looks at; `container` is the price
std::vector<KUiObjAtRegion> answer(const StallGoods&);

}  // namespace query
