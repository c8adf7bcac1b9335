#pragma once
// Things on the ground, and the doors and chests of a map.
#include "protocol/older/OlderMessage.h"

#pragma pack(push, 1)
struct ObjectShown {  // server → client; its name follows
  static constexpr ToClient kId{79};
  uint8_t id;
  uint16_t length;
  uint8_t state;
  uint32_t object;
  int32_t kind;  // row of ObjData
  int32_t x, y;  // map units
  int32_t value2, value1;
  uint8_t direction;
  uint8_t width;  // in cells of the bag
  uint16_t frame;
  uint8_t height;
  int32_t value33;
  uint8_t flags;  // 1, 2: just dropped, 4: only the player may take it
  uint8_t values38[16], values54[8];
};
struct ObjectState {  // server → client
  static constexpr ToClient kId{80};
  uint8_t id;
  uint8_t state;
  uint32_t object;
};
struct ObjectDirection {  // server → client
  static constexpr ToClient kId{81};
  uint8_t id;
  uint8_t direction;
  uint32_t object;
};
struct ObjectGone {  // server → client
  static constexpr ToClient kId{82};
  uint8_t id;
  uint32_t object;
  uint8_t sound;
};
struct ObjectTrap {  // server → client
  static constexpr ToClient kId{83};
  uint8_t id;
  uint32_t object;
  int32_t value1, value2;
};

struct ObjectAppeared {  // server → client; ObjectShown brings the object itself
  static constexpr ToClient kId{213};
  uint8_t id;
  uint8_t unused[4];
  int32_t x, y;
};

struct AskObject {  // client → server, for one that it doesn't know
  static constexpr ToServer kId{74};
  uint8_t id;
  uint32_t object;
};
struct PickUpObject {  // client → server
  static constexpr ToServer kId{98};
  uint8_t id;
  uint32_t object;
  int32_t place, x, y;  // 0 for money
};
struct ClickObject {  // client → server
  static constexpr ToServer kId{131};
  uint8_t id;
  uint32_t regionId, object;
};
#pragma pack(pop)
static_assert(sizeof(ObjectShown) == 62 && sizeof(ObjectState) == 6 && sizeof(ObjectDirection) == 6 &&
              sizeof(ObjectGone) == 6 && sizeof(ObjectTrap) == 13 && sizeof(ObjectAppeared) == 13 &&
              sizeof(AskObject) == 5 && sizeof(PickUpObject) == 17 && sizeof(ClickObject) == 9);
