#pragma once
// Windows that the server opens, and what they answer.
#include "protocol/older/PlayerValues.h"

#pragma pack(push, 1)
using OpenShop = OneValue<146>;  // row of the shop table
using OpenMarket = OneValue<168>;
using OpenStorage = Bare<150>;
using OpenPasswordReset = Bare<151>;
using OpenCompound = Bare<177>;
using OpenEngraving = Bare<188>;
using OpenStones = Bare<189>;
using OpenForge = OneByte<196>;

struct OpenVipForge {  // server → client
  static constexpr ToClient kId{199};
  uint8_t id;
  uint8_t kind;
  int32_t value;
};
struct OpenTextInput {  // server → client
  static constexpr ToClient kId{152};
  uint8_t id;
  char title[64], text[64], text2[16];
  int32_t kind;
  int32_t limit;  // of characters
};
struct OpenReward {  // server → client
  static constexpr ToClient kId{153};
  uint8_t id;
  int32_t pictures[3];
  char title[256];
};
struct OpenGive {  // server → client
  static constexpr ToClient kId{184};
  uint8_t id;
  char text[256];
  uint8_t kind;
  char title[64], callback[64], callback2[64];
};
struct OpenProgress {  // server → client
  static constexpr ToClient kId{194};
  uint8_t id;
  char title[64];
  int32_t request;
  char text[16];
  int32_t seconds;
  char texts[3][32];
};

struct RankingReceived {  // server → client
  static constexpr ToClient kId{171};
  struct Entry {
    char name[20];
    int32_t value;
    uint8_t change;
  };
  uint8_t id;
  int32_t ranking;
  Entry entries[10];
  uint8_t unused[27];
};
struct RankingsListed {  // server → client; their ids follow, 4 bytes each
  static constexpr ToClient kId{172};
  uint8_t id;
  uint16_t length;
  int32_t count;
};

struct StallNamed {  // server → client
  static constexpr ToClient kId{182};
  uint8_t id;
  char name[64];
  uint32_t npc;
};
struct StallItemCount {  // server → client
  static constexpr ToClient kId{181};
  uint8_t id;
  int32_t count;
  uint32_t item;
};

// ---- client → server
struct AnswerTextInput {
  static constexpr ToServer kId{128};
  uint8_t id;
  char text[125], text2[64], text3[16];
  int32_t value;
};
using AnswerReward = SendTwo<129>;
struct AnswerProgress {
  static constexpr ToServer kId{172};
  uint8_t id;
  uint8_t request;
  char text[16], texts[3][32];
};
struct SystemShop {
  static constexpr ToServer kId{150};
  uint8_t id;
  int32_t values[5];
};
#pragma pack(pop)
static_assert(sizeof(OpenVipForge) == 6 && sizeof(OpenTextInput) == 153 && sizeof(OpenReward) == 269 &&
              sizeof(OpenGive) == 450 && sizeof(OpenProgress) == 185 && sizeof(RankingReceived) == 282 &&
              sizeof(RankingsListed) == 7 && sizeof(StallNamed) == 69 && sizeof(StallItemCount) == 9 &&
              sizeof(AnswerTextInput) == 210 && sizeof(AnswerProgress) == 114 && sizeof(SystemShop) == 21);
