/*
 * Lays out the byte-packed messages that open windows or fill them with rankings, shop texts and
 * stall data, and then the client's replies. Messages with at most one value are aliases of shared
 * templates; the rest are structs that begin with a one-byte id. The type of kId tells the
 * direction, so a number may occur once each way: 172 is RankingsListed to the client and
 * AnswerProgress to the server.
 */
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
  FixedText<64> title;
  FixedText<64> text;
  FixedText<16> text2;
  int32_t kind;
  int32_t limit;  // of characters
};
struct OpenReward {  // server → client
  static constexpr ToClient kId{153};
  uint8_t id;
  int32_t values[3];  // the pictures, and what goes back
  FixedText<256> title;
};
struct OpenGive {  // server → client
  static constexpr ToClient kId{184};
  uint8_t id;
  FixedText<256> text;
  uint8_t kind;
  FixedText<64> title;
  FixedText<64> callback;
  FixedText<64> callback2;
};
struct OpenProgress {  // server → client
  static constexpr ToClient kId{194};
  uint8_t id;
  FixedText<64> title;
  int32_t request;
  FixedText<16> text;
  int32_t seconds;
  FixedText<32> texts[3];
};

// An Entry takes 20 + 4 + 1 = 25 bytes, so the ten take 250; with id, ranking and the unused tail
// the record is 1 + 4 + 250 + 27 = 282 bytes.
struct RankingReceived {  // server → client
  static constexpr ToClient kId{171};
  struct Entry {
    FixedText<20> name;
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

// Has to stay 4 bytes wide to match the ids behind RankingsListed, where three ids take 12 bytes.
// The size checks below don't cover it.
struct RankingId {
  int32_t value;
};

struct ShopTextChanged {  // server → client
  static constexpr ToClient kId{210};
  uint8_t id;
  uint32_t shop, column;
  FixedText<516> text;
};
struct StallNamed {  // server → client
  static constexpr ToClient kId{182};
  uint8_t id;
  FixedText<64> name;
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
  FixedText<125> text;
  FixedText<64> text2;
  FixedText<16> text3;
  int32_t value;
};
using AnswerReward = SendTwo<129>;
// The request takes one byte here and four in OpenProgress, which gives 1 + 1 + 16 + 3 * 32 = 114
// bytes.
struct AnswerProgress {
  static constexpr ToServer kId{172};
  uint8_t id;
  uint8_t request;
  FixedText<16> text;
  FixedText<32> texts[3];
};
struct SystemShop {
  static constexpr ToServer kId{150};
  uint8_t id;
  int32_t values[5];
};
#pragma pack(pop)
// A text field counts with its full capacity, however short its text.
static_assert(sizeof(OpenVipForge) == 6 && sizeof(OpenTextInput) == 153 && sizeof(OpenReward) == 269 &&
              sizeof(OpenGive) == 450 && sizeof(OpenProgress) == 185 && sizeof(RankingReceived) == 282 &&
              sizeof(RankingsListed) == 7 && sizeof(StallNamed) == 69 && sizeof(ShopTextChanged) == 525 &&
              sizeof(StallItemCount) == 9 && sizeof(AnswerTextInput) == 210 &&
              sizeof(AnswerProgress) == 114 && sizeof(SystemShop) == 21);
