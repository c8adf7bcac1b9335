#pragma once
// Command 4: the ten equipment sets that a player can put on with one tap.
#include "protocol/ValueMessage.h"

inline constexpr int kOutfitCount = 10, kOutfitSlots = 23;

#pragma pack(push, 1)

struct One_Key_Equip {
  static constexpr uint32_t kUnsetSkill = 0xFFFFFFFF;  // means the same as 0
  uint32_t index;
  FixedText<256> name;                 // empty: unnamed
  uint32_t slotItemIds[kOutfitSlots];  // `_Object::thisId`; 0: empty
  uint32_t skillId;                    // used after the set is put on
};
static_assert(sizeof(One_Key_Equip) == 356);

using OutfitListRequest = NumberMessage<Command::Property, 83>;  // client → server; the character's id

struct SaveOutfitRequest {  // client → server
  static constexpr MessageId kId{Command::Property, 82};
  stNullUserCmd head;
  One_Key_Equip set;
  uint32_t playerId;
};
static_assert(sizeof(SaveOutfitRequest) == 366);

struct OutfitList {  // server → client
  static constexpr MessageId kId{Command::Property, 130};
  stNullUserCmd head;
  One_Key_Equip sets[kOutfitCount];
};
static_assert(sizeof(OutfitList) == 3566);

#pragma pack(pop)
