#pragma once
// Membership in a guild ("union") or a family ("sept"). The two have twin messages: a record without `kId`
// serves both, and `GroupMessages` gives its ids.
#include "protocol/Guilds.h"

struct GroupMessages {
  MessageId found;           // GroupSignal: asks to found one, and the server's permission to choose a name
  MessageId create;          // GroupName
  MessageId created;         // GroupSignal
  MessageId members;         // GroupMemberList
  MessageId invitation;      // GroupInvitation
  MessageId expel;           // GroupName: the member's
  MessageId leave;           // GroupSignal, both ways; the leader's disbands the group
  MessageId candidates;      // GroupCandidateList, both ways
  MessageId vote;            // GroupVote, both ways
  MessageId note;            // GroupNote, both ways
  MessageId title;           // GroupMemberTitle
  MessageId rankingRequest;  // GuildRankingRequest
  MessageId ranking;         // CountryRanking
  MessageId directory;       // GroupDirectory, both ways
  MessageId application;     // GroupApplication, both ways
};

constexpr GroupMessages groupMessages(Command command, MessageId rankingRequest, uint8_t ranking,
                                      uint8_t directory, uint8_t application) {
  return {.found = {command, 1},
          .create = {command, 2},
          .created = {command, 3},
          .members = {command, 5},
          .invitation = {command, 7},
          .expel = {command, 8},
          .leave = {command, 12},
          .candidates = {command, 13},
          .vote = {command, 14},
          .note = {command, 15},
          .title = {command, 16},
          .rankingRequest = rankingRequest,
          .ranking = {command, ranking},
          .directory = {command, directory},
          .application = {command, application}};
}
inline constexpr GroupMessages kGuildMessages =
    groupMessages(Command::Union, GuildRankingRequest::kId, 21, 24, 25);
inline constexpr GroupMessages kFamilyMessages =
    groupMessages(Command::Sept, FamilyRankingRequest::kId, 19, 20, 21);

enum class MemberChange : uint8_t { Online, Offline, Removed, Updated };

// Bit numbers in a guild member's first permission byte.
enum class GuildPower : uint8_t { Retitle = 0, Expel = 2, Ordinary = 3, Master = 4, War = 6, Notice = 7 };
constexpr uint8_t maskOf(GuildPower power) { return static_cast<uint8_t>(1 << static_cast<int>(power)); }

#pragma pack(push, 1)

struct GroupSignal {
  static constexpr size_t kMinimumSize = 2;
  stNullUserCmd head;
};

struct GroupName {  // client → server
  stNullUserCmd head;
  FixedText<32> name;
};

struct stUnionBaseInfoCmd {  // server → client
  static constexpr MessageId kId{Command::Union, 11};
  stNullUserCmd head;
  FixedText<32> unionName;  // empty: the player has no guild
  FixedText<32> masterName;
  uint16_t level;
  uint8_t unused[8];
  FixedText<255> note;
  uint32_t prosperity, activity;
};

struct stSeptBaseInfoCmd {  // server → client
  static constexpr MessageId kId{Command::Sept, 11};
  stNullUserCmd head;
  uint8_t unused[4];
  FixedText<32> septName;  // empty: the player has no family
  FixedText<32> leaderName;
  FixedText<255> note;
  uint32_t repute, level;
};

struct stUnionRember {
  FixedText<32> name, title;
  uint16_t extra;
  uint8_t online;
  uint16_t iconId;
  uint32_t contribution;
  FixedText<32> septName;
  uint8_t isSeptHead;
};

struct stSeptRember {
  FixedText<32> name;
  uint16_t extra;
  uint8_t online;
  uint16_t iconId;
  uint32_t contribution, extra2;
  FixedText<32> title;
};

struct GroupMemberList {  // server → client; `count` stUnionRember or stSeptRember follow
  stNullUserCmd head;
  uint16_t count;
};
using stAllUnionMemberCmd = GroupMemberList;
using stAllSeptMemberCmd = GroupMemberList;

struct stBroadcastMemberInfo {  // server → client
  static constexpr MessageId kId{Command::Union, 10};
  stNullUserCmd head;
  MemberChange kind;
  FixedText<32> name, title;
  uint16_t iconId, extra;
  uint32_t contribution;
  FixedText<32> septName;
  uint8_t isSeptHead;
};

struct stBroadcastSeptMemberInfo {  // server → client
  static constexpr MessageId kId{Command::Sept, 10};
  stNullUserCmd head;
  MemberChange kind;
  uint16_t iconId, extra;
  FixedText<32> name, title;
  uint32_t contribution, extra2;
};

struct stReturnUnionMemberInfoCmd {  // server → client: the player's own permissions
  static constexpr MessageId kId{Command::Union, 6};
  stNullUserCmd head;
  uint8_t unused[32];
  uint8_t power[2];
};

struct stUnionMemberPower {  // both ways: another member's permissions
  static constexpr MessageId kId{Command::Union, 18};
  enum Operation : uint8_t { Ask, Answer, Set };
  stNullUserCmd head;
  FixedText<32> memberName;
  uint8_t power[2];
  Operation op;
};

struct GroupInvitation {  // both ways; the invited player returns the record with an answer
  enum Answer : uint8_t { Question, Accepted, Declined };
  stNullUserCmd head;
  FixedText<32> name;
  uint32_t token;  // the server's
  FixedText<32> groupName;
  Answer answer;
};
using stAddMemberToUnionCmd = GroupInvitation;
using stAddMemberToSeptCmd = GroupInvitation;

struct GroupNote {
  stNullUserCmd head;
  FixedText<255> note;
};
using stNoteUnionCmd = GroupNote;
using stNoteSeptCmd = GroupNote;

struct GroupMemberTitle {  // client → server
  stNullUserCmd head;
  FixedText<32> name, title;
};

struct GroupApplication {  // to the server with the group's name, to its leader with the applicant's
  enum State : uint8_t { Asked, Refused };
  stNullUserCmd head;
  FixedText<32> name;
  State state;
};
using stRequestJoinUnionCmd = GroupApplication;
using stRequestJoinSeptCmd = GroupApplication;

struct GroupDirectory {  // `count` entries follow; the request is all zero
  struct Entry {
    FixedText<32> name, leader;
    FixedText<255> description;
  };
  stNullUserCmd head;
  uint32_t count;
  uint8_t append;  // 0: the entries replace the list
};
using stListUnionCmd = GroupDirectory;
using stListSeptCmd = GroupDirectory;

struct GroupCandidate {
  FixedText<32> name, owner;
  uint16_t votes;
  FixedText<255> text;
};
using stUnionVoteRecord = GroupCandidate;
using stSeptVoteRecord = GroupCandidate;

struct GroupCandidateList {  // `count` GroupCandidate follow; the request is all zero
  stNullUserCmd head;
  uint8_t unused[32];
  uint32_t count;
  uint8_t append;  // 0: the candidates replace the list
};

struct GroupVote {
  static constexpr uint8_t kWithdraw = 0, kSign = 1;  // client → server
  static constexpr uint8_t kAdded = 1, kRemoved = 2;  // server → client
  stNullUserCmd head;
  FixedText<32> candidate;
  uint8_t value;
};

#pragma pack(pop)

static_assert(sizeof(stUnionBaseInfoCmd) == 343 && sizeof(stSeptBaseInfoCmd) == 337);
static_assert(sizeof(stUnionRember) == 106 && sizeof(stSeptRember) == 77 && sizeof(GroupMemberList) == 8);
static_assert(sizeof(stBroadcastMemberInfo) == 112 && sizeof(stBroadcastSeptMemberInfo) == 83);
static_assert(sizeof(stReturnUnionMemberInfoCmd) == 40 && sizeof(stUnionMemberPower) == 41);
static_assert(sizeof(GroupInvitation) == 75 && sizeof(GroupNote) == 261 && sizeof(GroupMemberTitle) == 70);
static_assert(sizeof(GroupApplication) == 39 && sizeof(GroupDirectory) == 11 &&
              sizeof(GroupDirectory::Entry) == 319);
static_assert(sizeof(GroupCandidate) == 321 && sizeof(GroupCandidateList) == 43 && sizeof(GroupVote) == 39);
