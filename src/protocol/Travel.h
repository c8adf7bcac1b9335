#pragma once
// Travel to another map with the help of an item.
#include "protocol/MessageId.h"

using ScrollMapName = FixedText<128>;

#pragma pack(push, 1)
// Server → client: the maps that a map scroll offers. Client → server: the chosen one, with a count of 1.
// `count` times `ScrollMapName` follow.
struct stScrollMapPropertyUserCmd {
  static constexpr MessageId kId{Command::Property, 36};
  stNullUserCmd head;
  uint32_t scrollId;
  uint32_t count;
};

// Server → client: the cities that the second kind of scroll offers. `count` times `ScrollMapName` follow.
struct stScroll2MapPropertyUserCmd {
  static constexpr MessageId kId{Command::Property, 78};
  stNullUserCmd head;
  uint32_t scrollId;
  uint8_t unused[8];
  uint32_t count;
};
static_assert(sizeof(stScroll2MapPropertyUserCmd) == 22);

struct FlyToRequest {  // client → server
  static constexpr MessageId kId{Command::Property, 78};
  stNullUserCmd head;
  uint32_t itemId;  // the instance of the bamboo dragonfly that is used up
  int32_t x, y;     // cell
  uint32_t itemCount;
  FixedText<128> sceneName;  // country or region, "@", the map's display name
};
#pragma pack(pop)
static_assert(sizeof(stScrollMapPropertyUserCmd) == 14 && sizeof(FlyToRequest) == 150);
