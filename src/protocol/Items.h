#pragma once
// Messages about the player's items. The client changes no item itself: it asks, and the server's answer
// changes the item store.
#include "protocol/ItemRecord.h"
#include "protocol/MessageId.h"

namespace ItemAction {
enum : uint8_t { Refresh = 0, Obtained = 3 };
}

#pragma pack(push, 1)

struct stAddObjectPropertyUserCmd {  // server → client: an item is added or replaced
  static constexpr MessageId kId{Command::Property, 1};
  stNullUserCmd head;
  uint8_t action;  // ItemAction
  _Object object;
};
static_assert(sizeof(stAddObjectPropertyUserCmd) == 1515);

struct ItemEntry {  // in ItemList and in a character's full data
  uint8_t action;   // ItemAction
  _Object object;
};
static_assert(sizeof(ItemEntry) == 1509);

struct ItemList {  // server → client; `count` ItemEntry records follow
  static constexpr MessageId kId{Command::Property, 41};
  stNullUserCmd head;
  uint16_t count;
};
static_assert(sizeof(ItemList) == 8);

struct stRemoveObjectPropertyUserCmd {  // server → client
  static constexpr MessageId kId{Command::Property, 2};
  stNullUserCmd head;
  uint32_t thisId;
};
static_assert(sizeof(stRemoveObjectPropertyUserCmd) == 10);

struct stSwapObjectPropertyUserCmd {  // both ways: move an item; one that lies at the target takes its old
                                      // place
  static constexpr MessageId kId{Command::Property, 3};
  stNullUserCmd head;
  uint32_t thisId;
  stObjectLocation to;
};
static_assert(sizeof(stSwapObjectPropertyUserCmd) == 22);

struct stSplitObjectPropertyUserCmd {  // both ways: move units to a free cell or onto another stack
  static constexpr MessageId kId{Command::Property, 4};
  stNullUserCmd head;
  uint32_t thisId;
  uint32_t newId;  // 0 in the request; in the answer the stack that receives the units
  uint32_t count;
  stObjectLocation to;
};
static_assert(sizeof(stSplitObjectPropertyUserCmd) == 30);

struct stRefCountObjectPropertyUserCmd {  // server → client
  static constexpr MessageId kId{Command::Property, 6};
  stNullUserCmd head;
  uint32_t thisId;
  uint32_t count;
};
static_assert(sizeof(stRefCountObjectPropertyUserCmd) == 14);

struct ItemDurability {  // server → client
  static constexpr MessageId kId{Command::Property, 31};
  stNullUserCmd head;
  uint32_t thisId;
  uint32_t dur;
  uint32_t maxDur;  // 0: unchanged
};
static_assert(sizeof(ItemDurability) == 18);

struct UseItemRequest {  // client → server
  static constexpr MessageId kId{Command::Property, 7};
  stNullUserCmd head;
  uint32_t thisId;
  uint32_t count = 1;
};
static_assert(sizeof(UseItemRequest) == 14);

struct BagArrangeRequest {  // client → server: new places for the items of the main bag
  static constexpr MessageId kId{Command::Property, 49};
  static constexpr uint32_t kMaxItems = 99;
  stNullUserCmd head;
  uint32_t count;
  uint32_t thisIds[kMaxItems];
  stObjectLocation places[kMaxItems];
};
static_assert(sizeof(BagArrangeRequest) == 1594);

struct ResetPointsRequest {  // client → server: reset all attribute points, or with kSkillsId all skill
                             // points
  static constexpr MessageId kId{Command::Property, 19};
  static constexpr MessageId kSkillsId{Command::Property, 20};
  stNullUserCmd head;
  uint32_t baseId;  // of the item that pays for it
};
static_assert(sizeof(ResetPointsRequest) == 10);

struct SellItemRequest {  // client → server: sell to the open NPC shop
  static constexpr MessageId kId{Command::Trade, 12};
  stNullUserCmd head;
  uint32_t thisId;
};
static_assert(sizeof(SellItemRequest) == 10);

struct FireworksRequest {  // client → server
  static constexpr MessageId kId{Command::Magic, 24};
  stNullUserCmd head;
  uint32_t thisId;
  uint32_t reserved10;
  uint8_t targetKind = 1;  // a character
  uint32_t tempId;         // of the player
  uint32_t effect;
};
static_assert(sizeof(FireworksRequest) == 23);

struct SummonTokenRequest {  // client → server; the token is destroyed by a move request that follows
  static constexpr MessageId kId{Command::MapScreen, 32};
  stNullUserCmd head;
  uint32_t playerId;
  uint32_t code = 44031;
};
static_assert(sizeof(SummonTokenRequest) == 14);

struct OpenTreasureBoxRequest {  // client → server
  static constexpr MessageId kId{Command::TreasureBox, 1};
  stNullUserCmd head;
  uint32_t baseId;
  uint32_t thisId;
  uint8_t reserved14;
};
static_assert(sizeof(OpenTreasureBoxRequest) == 15);

#pragma pack(pop)
