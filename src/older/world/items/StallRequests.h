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
struct OpenStall {
  std::string name;
  bool open = true;  // false: it closes
};
struct ViewStall {
  int npc = 0;
};
struct CloseStallView {
  bool ofLink = false;  // an item that was linked in the chat
};
struct BuyFromStall {
  int item = 0;  // a slot in `Item`
  uint32_t owner = 0;
};
struct AskStallCount {  // whether the goods are still there
  uint32_t owner = 0;
  bool ofLink = false;
};

}  // namespace request

namespace query {

struct MayOpenStall {  // here and now; if not, the player is told why
  using Answer = bool;
};
struct StallGoods {  // of the stall that the player looks at; `container` is the price
  using Answer = std::vector<KUiObjAtRegion>;
};

}  // namespace query
