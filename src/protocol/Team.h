#pragma once
// The player's team. Its messages share their command with the chat.
#include "protocol/ValueMessage.h"

namespace TeamMode {
enum : uint32_t { Normal = 0, Honor = 1, None = 3 };
}

#pragma pack(push, 1)

struct TeamMemberData {
  FixedText<32> name;
  uint8_t isLeader;
  uint32_t tempId;
  uint32_t maxHp, hp, maxMp, mp;
  uint16_t face;
};

using TeamDissolved = EmptyMessage<Command::Chat, 2>;  // server → client

struct stAddTeamMemberUserCmd {  // server → client: a new member, or new data of a known one
  static constexpr MessageId kId{Command::Chat, 3};
  stNullUserCmd head;
  uint32_t teamId;
  TeamMemberData member;
};

struct RemoveTeamMemberMessage {  // both ways
  static constexpr MessageId kId{Command::Chat, 4};
  stNullUserCmd head;
  uint32_t teamId, tempId;
};

using TeamPositionsRequest = EmptyMessage<Command::Chat, 11>;
struct stReturnTeamMemberPosition {  // server → client; `count` entries follow
  static constexpr MessageId kId{Command::Chat, 11};
  struct Entry {
    FixedText<32> name;
    FixedText<128> mapName;
    int32_t x, y;
  };
  stNullUserCmd head;
  uint32_t count;
};

using stTeamMemberOfflineUserCmd = NumberMessage<Command::Chat, 14>;  // server → client: the temp id
using stExpModeTeamMemberUserCmd = ByteMessage<Command::Chat, 16>;    // both ways. 0: by level, 1: special
using stObjModeTeamMemberUserCmd = ByteMessage<Command::Chat, 17>;    // both ways. 0: free, 1: in turn
using stTeamModeUserCmd = ByteMessage<Command::Chat, 18>;             // server → client

struct stFreshTeamMemberUserCmd {  // server → client
  static constexpr MessageId kId{Command::Chat, 19};
  stNullUserCmd head;
  uint32_t tempId, maxHp, hp;
  uint16_t maxMp, mp;
};

struct TeamAnswer {  // client → server
  static constexpr MessageId kId{Command::Chat, 21};
  stNullUserCmd head;
  FixedText<32> inviter, invitee;
  uint8_t accept;
  uint32_t mode;
};

struct TeamInvitation {  // both ways; it names the other player
  static constexpr MessageId kId{Command::Chat, 22};
  stNullUserCmd head;
  FixedText<32> name;
  uint32_t mode;
};

using ChangeTeamLeaderRequest = NumberMessage<Command::Chat, 29>;  // the new leader's temp id

#pragma pack(pop)
static_assert(sizeof(stAddTeamMemberUserCmd) == 65 && sizeof(RemoveTeamMemberMessage) == 14 &&
              sizeof(stReturnTeamMemberPosition::Entry) == 168 && sizeof(stFreshTeamMemberUserCmd) == 22 &&
              sizeof(TeamAnswer) == 75 && sizeof(TeamInvitation) == 42);
