#pragma once
// Entering the world. The server sends, in this order: MapEntered, FigureShown, OwnCharacter, PlayerState,
// SkillsListed, OwnVitals, ItemReceived for each item, OwnFigureAt and EntryFinished.
#include "protocol/older/OlderMessage.h"

#pragma pack(push, 1)
struct MapEntered {  // server → client; the map that is already loaded stays as it is
  static constexpr ToClient kId{73};
  uint8_t id;
  uint32_t mapId;
  uint8_t unused1[4];
  uint8_t mapValue1;
  uint32_t tick;        // 18 a second; it never goes back
  int32_t regionId;     // where the character stands: row << 16 | column, of 512 × 1024 map units
  FixedText<256> text;  // about the map
  uint8_t cityByte1;
  uint32_t cityValue1;
  uint8_t cityByte2;
  uint8_t cityData[8];
  uint32_t cityValue2, mapValue2, mapValue3;
  uint8_t unused2[4];
};

struct OwnCharacter {  // server → client; the character's FigureShown came first. Empties the bag
  static constexpr ToClient kId{68};
  uint8_t id;
  uint32_t npc;
  uint16_t level;
  uint8_t sex;  // 1: a woman
  uint8_t unused1;
  uint8_t series;
  int32_t lifeMax, staminaMax, manaMax;
  uint8_t unused2[4];
  uint16_t attributePoints, skillPoints;
  uint16_t strength, dexterity, vitality, energy, lucky;
  int32_t experience, leadExperience;
  uint8_t unused3;
  int8_t faction, firstFaction;  // -1: none
  int32_t factionsJoined;
  uint16_t reputation, value2;
  int32_t money, storedMoney;
  uint32_t xu;
  uint8_t unused4[8];
  int32_t specialPointMax;
};

enum class TeamRole : uint8_t { None = 0, Member = 1, Captain = 3 };

struct OwnVitals {  // server → client
  static constexpr ToClient kId{70};
  uint8_t id;
  int32_t life, stamina, mana;
  TeamRole team;
  int32_t lifeMax, staminaMax, manaMax, specialPointMax;
  uint8_t value;
};

struct OwnFigureAt {  // server → client
  static constexpr ToClient kId{78};
  uint8_t id;
  uint32_t npc;
  int32_t x, y;        // map units
  int32_t offX, offY;  // in the cell, 1/1024 of a unit
  int32_t gameTime;
};

struct SkillsListed {  // server → client; LearnedSkill follow
  static constexpr ToClient kId{69};
  uint8_t id;
  uint16_t length;
};
struct LearnedSkill {
  uint16_t skill;  // 0: none
  uint8_t level;
  uint8_t value;
  int32_t experience;
};

struct EntryFinished {  // server → client
  static constexpr ToClient kId{67};
  uint8_t id;
  uint32_t result;  // 0: refused
  uint32_t key;     // `curMobileKey`
};
struct EntryAnswer {  // client → server
  static constexpr ToServer kId{67};
  uint8_t id;
  uint32_t result, key;
};
#pragma pack(pop)
static_assert(sizeof(MapEntered) == 304 && sizeof(OwnCharacter) == 83 && sizeof(OwnVitals) == 31 &&
              sizeof(OwnFigureAt) == 25 && sizeof(SkillsListed) == 3 && sizeof(LearnedSkill) == 8 &&
              sizeof(EntryFinished) == 9 && sizeof(EntryAnswer) == 9);
