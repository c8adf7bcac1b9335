/*
 * Binary layouts for what the server reports about guilds, and for one separate pair of question
 * and answer. The messages of family 254 derive from a header template whose argument is their
 * kind. Lists come as a page record with a count, and the entries lie behind it; the entry types
 * have no header of their own. GuildAnswer and GuildQuestion stand outside the family: they have
 * no length and therefore a fixed size.
 */
#pragma once
// What the server says about guilds. The player's requests are in GuildRequests.h.
#include "protocol/older/OlderMessage.h"

#pragma pack(push, 1)
struct TONG_CREATE_SYNC {  // server → client; the player has founded a guild
  static constexpr ToClient kId{173};
  uint8_t id;
  uint8_t camp;
  FixedText<64> name;
  uint8_t unused;
};

struct GuildMember {
  uint8_t figure, index;
  FixedText<64> title;
  FixedText<64> name;
};
// This has 70 bytes like GuildMemberValue, but the name comes first here and last there, so one
// can't be read as the other.
struct PlainMember {
  FixedText<64> name;
  uint8_t unused, index;
  uint8_t unused2[4];
};
struct GuildMemberValue {
  uint8_t value1, value2;
  uint32_t value3;
  FixedText<64> name;
};

// The family 254, server → client.
template <uint8_t number>
struct GuildMessage {
  static constexpr ToClient kId{254};
  static constexpr uint8_t kKind = number;
  uint8_t id;
  uint16_t length;
  uint8_t kind;
};

struct GuildNotFounded : GuildMessage<0> {
  uint8_t error;
};
struct GuildApplication : GuildMessage<1> {  // the applicant's name follows
  uint32_t npc;
};
struct GuildJoined : GuildMessage<2> {
  uint8_t camp;
  FixedText<64> name;
  FixedText<64> title;
  FixedText<64> master;
};
struct GuildInfoReceived : GuildMessage<3> {  // without an announcement it ends before that
  // The header has 4 bytes, the numbers 25 and the name 64: 93 is where `leaders` begins, so the
  // minimum leaves out the leaders as well as the announcement. With all 8 leaders and no
  // announcement there are 93 + 8 * 130 = 1133 bytes.
  static constexpr size_t kMinimumSize = 93;
  uint32_t money;
  uint8_t unused[4];
  uint8_t camp;
  uint16_t level;
  uint8_t directors, managers;
  uint32_t members;
  uint8_t values[8];
  FixedText<64> name;
  GuildMember leaders[8];  // the master first, then the directors
  FixedText<512> announcement;
};
struct TONG_SELF_INFO_SYNC : GuildMessage<4> {
  uint8_t isMember;  // 0: the player is in no guild
  uint8_t figure, camp;
  FixedText<64> name;
  FixedText<64> title;
  FixedText<64> master;
  int32_t money;
  int32_t valueB;
  uint8_t unused[72];
  int32_t valueE, valueA;
  uint32_t nameId;
};
// The first entry starts at byte 87 and each takes 130, so three managers make 477 bytes.
struct GuildManagersPage : GuildMessage<5> {  // GuildMember follow
  uint8_t unused[17];
  uint8_t value;
  uint8_t count;
  FixedText<64> name;
};
// The title stands once for the page, as PlainMember has none of its own.
struct GuildMembersPage : GuildMessage<6> {  // ordinary members; PlainMember follow
  uint8_t unused[17];
  uint8_t value;
  uint8_t count;
  FixedText<64> title;
  FixedText<64> name;
  uint8_t unused2[6];
};
struct GuildNewFigure : GuildMessage<7> {
  uint8_t unused[4];
  uint8_t value, count;
  uint8_t unused2;
  uint8_t listValue;
  uint8_t unused3;
  // Half as long as the other texts here; unused4 fills the second half of the 64 bytes and keeps
  // `name` at byte 77.
  FixedText<32> caption;
  uint8_t unused4[32];
  FixedText<64> name;
};
struct GuildOldFigure : GuildMessage<8> {
  uint8_t unused[4];
  // The order differs from GuildNewFigure, where count comes before listValue.
  uint8_t value, listValue, count;
  FixedText<64> name;
};
struct GuildNotice : GuildMessage<9> {
  uint8_t unused[4];
  uint8_t number;
};
struct GuildSystemList : GuildMessage<10> {  // entries of 70 bytes follow: a name
  uint8_t value, count;
  uint32_t listKind;
  uint8_t unused[6];
};
struct GuildInvitation : GuildMessage<13> {  // the inviter's name follows
  uint32_t npc;
};
struct GuildMemberValues : GuildMessage<14> {  // GuildMemberValue follow
  uint8_t value, count;
  uint8_t listKind;  // 0 points, 1 levels, 2 who is online
};
struct GuildAnnouncement : GuildMessage<15> {
  // The header alone, so `text` isn't part of the minimum.
  static constexpr size_t kMinimumSize = 4;
  FixedText<512> text;
};
template <uint8_t number>
struct GuildPosition : GuildMessage<number> {
  FixedText<64> name;
  uint8_t rights[10];
};
using GuildPositionChanged = GuildPosition<16>;
using GuildPositionShown = GuildPosition<17>;

// The answer to GuildQuestion; kinds 1 and 5.
struct GuildAnswer {  // server → client
  static constexpr ToClient kId{191};
  struct Info {
    FixedText<32> name;
    FixedText<32> texts[6];
    FixedText<128> longText;
    uint8_t values[8];
  };
  struct Entry {
    FixedText<64> name;
    int32_t value;
  };
  struct List {
    // As long as Info is up to its values: 32 + 6 * 32 + 128 = 352. So count starts where
    // Info::values does.
    uint8_t unused[352];
    int32_t count, value;
    Entry entries[20];
  };
  uint8_t id;
  uint8_t unused[4];
  int32_t kind;
  // List sets the size with 1720 bytes against the 360 of Info. With the 9 bytes before it the
  // record has 1729, whichever of the two is in use and whatever count says.
  union {
    Info info;
    List list;
  };
};
struct GuildQuestion {  // client → server
  static constexpr ToServer kId{169};
  uint8_t id;
  uint32_t kind;
  FixedText<32> name;
  FixedText<32> texts[5];
  // Lies where GuildAnswer::Info has its sixth text, so name to longText have the same layout in
  // both.
  uint8_t unused[32];
  FixedText<128> longText;
  uint32_t target, value;
};
#pragma pack(pop)
static_assert(sizeof(TONG_CREATE_SYNC) == 67 && sizeof(GuildMember) == 130 && sizeof(PlainMember) == 70 &&
              sizeof(GuildMemberValue) == 70 && sizeof(GuildApplication) == 8 && sizeof(GuildJoined) == 197 &&
              sizeof(GuildInfoReceived) == 1645 && sizeof(TONG_SELF_INFO_SYNC) == 291 &&
              sizeof(GuildManagersPage) == 87 && sizeof(GuildMembersPage) == 157);
static_assert(sizeof(GuildNewFigure) == 141 && sizeof(GuildOldFigure) == 75 && sizeof(GuildNotice) == 9 &&
              sizeof(GuildSystemList) == 16 && sizeof(GuildMemberValues) == 7 &&
              sizeof(GuildAnnouncement) == 516 && sizeof(GuildPositionChanged) == 78 &&
              sizeof(GuildAnswer) == 1729 && sizeof(GuildQuestion) == 365);
