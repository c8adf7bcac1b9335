#pragma once
// Command 4, as far as it is about characters and targets. Items, skills, shortcuts and travel have their own
// headers.
#include "protocol/MainData.h"
#include "protocol/MapScreen.h"

#pragma pack(push, 1)

struct PickUpRequest {  // client → server
  static constexpr MessageId kId{Command::Property, 8};
  stNullUserCmd head;
  uint32_t x, y;  // the cell of the ground item
};

struct SelectTargetRequest {  // client → server
  static constexpr MessageId kId{Command::Property, 27};
  static constexpr uint32_t kNobody = 0xFFFFFFFF;
  stNullUserCmd head;
  uint8_t isCharacter;
  uint32_t tempId;
  uint8_t previousIsCharacter;
  uint32_t previousTempId;
};
static_assert(sizeof(PickUpRequest) == 14 && sizeof(SelectTargetRequest) == 16);

// Server → client: the player's own character, or one that the player looks at. `itemCount` entries follow,
// each an unused byte and an item.
struct CharacterFullData {
  static constexpr MessageId kId{Command::Property, 30};
  stNullUserCmd head;
  uint32_t tempId;
  t_MainUserData mainData;
  t_MapUserData mapData;
  uint32_t itemCount;
};
static_assert(sizeof(CharacterFullData) == 1693);

struct ReturnedStateList {  // server → client; `count` ReturnedState follow
  static constexpr MessageId kId{Command::Property, 32};
  stNullUserCmd head;
  MapEntityType type;  // an NPC or a character
  uint32_t tempId;
  uint32_t count;
};
struct ReturnedState {
  uint32_t state;
  uint16_t unused;
  uint16_t duration;
};
static_assert(sizeof(ReturnedStateList) == 15 && sizeof(ReturnedState) == 8);

// Server → client, as an EntityHpMp. The MP counts only for the player's own character.
inline constexpr MessageId kPropertyHpMp{Command::Property, 56};

struct ViewCharacterRequest {  // client → server; answered with the character's full data
  static constexpr MessageId kId{Command::Property, 29};
  stNullUserCmd head;
  uint8_t one = 1;
  uint32_t id;  // a temp id, or from a ranking the character id
};
static_assert(sizeof(ViewCharacterRequest) == 11);

#pragma pack(pop)
