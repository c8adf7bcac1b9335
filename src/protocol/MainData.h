#pragma once
// Command 3: the player's own character data and the map it stands on.
#include "protocol/MessageId.h"

#pragma pack(push, 1)

struct t_MainUserData {
  uint32_t tempId;    // the key of the character on the map; changes with each login
  uint32_t playerId;  // the character's permanent id
  uint16_t level;
  int32_t hp, maxHp;
  uint8_t unused18[4];
  int32_t mp, maxMp;
  uint8_t unused30[16];
  uint32_t attackMin, attackMax, magicAttackMin, magicAttackMax, defence, magicDefence;
  int64_t exp, nextLevelExp;
  uint8_t unused86[6];
  uint16_t craftAttribute2, craftAttribute1;  // both enter the chances of crafting
  uint8_t unused96[4];
  uint16_t constitution, strength, agility, intelligence, spirit;
  uint16_t skillPoints;    // not spent yet
  uint16_t unspentPoints;  // attribute points
  uint32_t rankingKey;     // sent back unchanged in the request for the defenders' ranking
  uint16_t pkMode;
  uint8_t unused120[18];
  uint16_t addedPoints[5];  // spent on the five attributes, in their order
  uint8_t unused148[10];
  uint32_t silver;
  uint8_t unused162[8];
  uint32_t money20;  // gold: the amount of the money item of kind 20
  uint32_t silver2;
  uint32_t money30;  // the amount of the money item of kind 30
  uint8_t unused182[12];
  uint32_t profession;  // the school: 0 none chosen, 1 to 8, 9 any
  uint32_t vipPoints;
  uint8_t unused202[64];
  uint32_t wornTitle;  // 0: none
};
static_assert(sizeof(t_MainUserData) == 270 && offsetof(t_MainUserData, exp) == 70 &&
              offsetof(t_MainUserData, pkMode) == 118 && offsetof(t_MainUserData, profession) == 194);

struct MainUserDataMessage {  // server → client
  static constexpr MessageId kId{Command::Data, 1};
  stNullUserCmd head;
  t_MainUserData data;
};

struct MainHpMp {  // server → client
  static constexpr MessageId kId{Command::Data, 3};
  stNullUserCmd head;
  int32_t hp, mp;
};
static_assert(sizeof(MainHpMp) == 14);

struct MapEntry {  // server → client; `npcCount` MapEntryNpc follow
  static constexpr MessageId kId{Command::Data, 28};
  stNullUserCmd head;
  uint32_t width, height;  // in cells
  FixedText<128> displayName;
  FixedText<32> fileName;
  FixedText<32> secondName;  // shown when the display name is empty
  uint8_t unused206[8];
  FixedText<128> countryNames;
  uint8_t unused342[128];
  uint32_t x, y;  // the player's cell
  int16_t npcCount;
};
struct MapEntryNpc {
  uint32_t npcId;  // in the NPC table
  uint32_t x, y;
};
static_assert(sizeof(MapEntry) == 480 && sizeof(MapEntryNpc) == 12);

struct MapLoaded {  // client → server; the only message without a time stamp
  static constexpr MessageId kId{Command::Data, 29};
  struct {
    uint8_t command, parameter;
  } head;
};
static_assert(sizeof(MapLoaded) == 2);

using WorldInitialized = EmptyMessage<Command::Data, 255>;  // server → client

#pragma pack(pop)
