/*
 * Fixed binary layouts for the guild requests that the client sends, all under one id and told
 * apart by a kind number. Each request derives from a header template whose argument is that kind;
 * requests with the same fields share a second template and differ only in the number. olderBytes
 * fills in the header when a record is sent.
 */
#pragma once
// What the player asks about guilds: the family 254, client → server. The answers are in Guilds.h.
#include "protocol/older/OlderMessage.h"

#pragma pack(push, 1)
// With packing at 1, the fields of a derived record start right behind these 4 bytes. JoinGuild
// has 8 bytes, and olderBytes gives it a length of 7, because the id isn't counted.
template <uint8_t number>
struct GuildRequest {
  static constexpr ToServer kId{254};
  static constexpr uint8_t kKind = number;
  uint8_t id;
  uint16_t length;
  uint8_t kind = number;
};

struct FoundGuild : GuildRequest<1> {
  uint8_t camp;
  FixedText<64> name;
};
template <uint8_t number>
struct GuildPersonRequest : GuildRequest<number> {
  int32_t player;
};
using JoinGuild = GuildPersonRequest<2>;  // that of this player
using InviteToGuild = GuildPersonRequest<13>;
template <uint8_t number>
struct GuildReply : GuildRequest<number> {
  int32_t player;
  uint8_t accepts;
};
using AnswerApplicant = GuildReply<3>;
using AnswerGuildInvitation = GuildReply<18>;

// The name isn't a member: it goes to olderBytes as `rest`, and the length grows with it. The
// record alone gives 20, with 6 bytes behind it 26.
struct AskGuild : GuildRequest<4> {
  uint8_t what;  // of request::AskGuild::What; with 5 and 9 a name follows
  int32_t values[4];
};
struct ChangeGuildRank : GuildRequest<5> {
  uint32_t guild;  // the id of its name, see g_FileName2Id
  uint8_t figure, index, newFigure, newIndex;
  FixedText<64> name;
};
template <uint8_t number>
struct GuildMemberRequest : GuildRequest<number> {
  uint32_t guild;
  uint8_t figure, index;
  FixedText<64> name;
};
using KickFromGuild = GuildMemberRequest<6>;
using LeaveGuild = GuildMemberRequest<7>;
using HandOverGuild = GuildMemberRequest<8>;
struct AttackCity : GuildRequest<10> {
  uint32_t guild, target;
  int32_t npc;
};
struct ChangeGuildTitle : GuildRequest<11> {
  static constexpr uint8_t kMaster = 3, kDirector = 4, kManager = 5, kMember = 6, kCamp = 11;
  uint8_t what;
  int32_t value;  // the position's index or the camp
  FixedText<64> name;
  FixedText<64> title;
};
// The text goes out at its full 512 bytes, so the length is 515 however short the text is.
struct ChangeAnnouncement : GuildRequest<12> {
  FixedText<512> text;
};
template <uint8_t number>
struct GuildMoneyRequest : GuildRequest<number> {
  uint32_t guild, amount;
  FixedText<64> name;
};
using PayIntoGuild = GuildMoneyRequest<14>;
using TakeFromGuild = GuildMoneyRequest<15>;
using SendFromGuild = GuildMoneyRequest<16>;
struct ChangeGuildRights : GuildRequest<19> {
  uint8_t position;
  FixedText<64> name;
  uint8_t rights[10];
};
#pragma pack(pop)
static_assert(sizeof(FoundGuild) == 69 && sizeof(JoinGuild) == 8 && sizeof(AnswerApplicant) == 9 &&
              sizeof(AskGuild) == 21 && sizeof(ChangeGuildRank) == 76 && sizeof(KickFromGuild) == 74 &&
              sizeof(AttackCity) == 16 && sizeof(ChangeGuildTitle) == 137 &&
              sizeof(ChangeAnnouncement) == 516 && sizeof(PayIntoGuild) == 76 &&
              sizeof(ChangeGuildRights) == 79);
