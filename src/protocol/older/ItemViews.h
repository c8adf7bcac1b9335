#pragma once
// Items that belong to others: in their stalls, on their bodies, and those that they link in the chat.
#include "protocol/older/PlayerItems.h"
#include "protocol/older/PlayerValues.h"

#pragma pack(push, 1)
struct OfferedItem {  // the goods of a stall; the web service takes the same fields
  int32_t m_ID;       // the item's id on the server; 0: none
  uint8_t Genre;
  int32_t Detail, Particur;
  uint8_t Series, Level;
  uint8_t Place;
  int32_t btnX, btnY;  // cells of the stall
  int32_t Luck;
  int32_t MagicLevel[6], RongMagicLev[6];
  uint16_t Version;
  uint32_t RandomSeed;
  int32_t GoldId, IsBaiJin;
  uint8_t StackNum, EnChance;
  uint8_t Point;  // the grade
  int32_t Time_Year, Time_Month, Time_Day, Time_Hour, Time_Min;
  uint8_t Rongpiont;  // how many fused attributes
  int32_t IsWhere;
  uint8_t IsCanUse;
  int32_t nIdx;
  int32_t uPrice;
  uint8_t Model;  // the currency
};
template <uint8_t number>
struct StallPage {  // server → client; `count` OfferedItem follow. 7 or more: another page comes
  static constexpr ToClient kId{number};
  static constexpr size_t kSize = 773;
  uint8_t id;
  uint32_t owner;
  int32_t count;
};
using StallShown = StallPage<179>;
using StallUpdated = StallPage<180>;

struct WornItem {
  uint32_t item;  // 0: nothing is worn there
  uint8_t genre;
  int32_t detail, particular;
  uint8_t series, level;
  int32_t luck;
  int32_t magicLevels[6];
  uint16_t version;
  uint32_t randomSeed;
  int32_t goldId, platinum;
  uint8_t enhancement, grade;
  uint8_t inForce;
  uint8_t unused[3];
};
struct EquipmentShown {  // server → client; 15 WornItem follow, by place
  static constexpr ToClient kId{170};
  uint8_t id;
  uint16_t length;
  uint32_t owner;
};
struct EquipmentUpdated {  // server → client; the first 12 WornItem follow
  static constexpr ToClient kId{190};
  static constexpr size_t kSize = 773;
  uint8_t id;
  uint32_t owner;
};

struct LinkedItem {  // server → client
  static constexpr ToClient kId{187};
  uint8_t id;
  char description[186];  // as ItemReceived begins
  char introduction[516];
  char owner[32];
  int32_t restriction, restrictionIsLevel;
  int32_t inForce;
  uint8_t currency;
  uint8_t unused[12];
};

// ---- client → server
template <uint8_t number>
struct AskAbout {
  static constexpr ToServer kId{number};
  uint8_t id;
  uint32_t npc;
  uint8_t zero;
};
using AskStall = AskAbout<145>;
using AskStallUpdate = AskAbout<147>;
using AskEquipment = AskAbout<137>;
using AskEquipmentUpdate = AskAbout<168>;
#pragma pack(pop)
static_assert(sizeof(OfferedItem) == 128 && sizeof(StallShown) == 9 && sizeof(WornItem) == 63 &&
              sizeof(EquipmentShown) == 7 && sizeof(EquipmentUpdated) == 5 && sizeof(LinkedItem) == 760 &&
              sizeof(AskStall) == 6);
