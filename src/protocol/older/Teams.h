#pragma once
// The local player's team: a captain and up to seven members.
#include "protocol/older/PlayerValues.h"

#pragma pack(push, 1)
struct TeamReceived {  // server → client
  static constexpr ToClient kId{100};
  uint8_t id;
  uint8_t open;
  uint32_t captain;     // 0: ignore the message
  uint32_t members[7];  // 0: a free place
  FixedText<64> captainName;
  FixedText<64> memberNames[7];
  uint32_t number;
  int32_t leadExperience;
  uint16_t captainLevel;
  uint16_t memberLevels[7];
};
using TeamCreated = OneValue<102>;  // its number
using TeamNotCreated = OneByte<103>;
using TeamOpened = OneByte<104>;
struct TeamApplication {  // server → client
  static constexpr ToClient kId{105};
  uint8_t id;
  uint32_t npc;
};
struct TeamMemberAdded {  // server → client
  static constexpr ToClient kId{106};
  uint8_t id;
  uint16_t level;
  uint32_t npc;
  FixedText<64> name;
};
using TeamMemberLeft = OneValue<107>;
struct TeamCaptainChanged {  // server → client
  static constexpr ToClient kId{108};
  uint8_t id;
  uint32_t captain, oldCaptain;
};
struct TeammateLevel {  // server → client
  static constexpr ToClient kId{115};
  uint8_t id;
  uint16_t level;
  uint32_t npc;
};
struct TEAM_INVITE_ADD_SYNC {  // server → client; the inviter's name follows
  static constexpr ToClient kId{141};
  uint8_t id;
  uint16_t length;
  int32_t npc;
};

// ---- client → server
using AskTeam = SendValue<83, uint32_t>;
using CreateTeam = SendBare<84>;
using OpenTeam = SendValue<85, uint8_t>;
using JoinTeam = SendValue<86, uint32_t>;  // of this captain
using AcceptApplicant = SendValue<87, uint32_t>;
using LeaveTeam = SendBare<88>;
using KickTeamMember = SendValue<89, uint32_t>;
using ChangeCaptain = SendValue<90, uint32_t>;
using DismissTeam = SendBare<91>;
using InviteToTeam = SendValue<119, uint32_t>;
struct AnswerTeamInvitation {
  static constexpr ToServer kId{121};
  uint8_t id;
  uint8_t accept;
  int32_t npc;
};
#pragma pack(pop)
static_assert(sizeof(TeamReceived) == 570 && sizeof(TeamApplication) == 5 && sizeof(TeamMemberAdded) == 71 &&
              sizeof(TeamCaptainChanged) == 9 && sizeof(TeammateLevel) == 7 &&
              sizeof(TEAM_INVITE_ADD_SYNC) == 7 && sizeof(AnswerTeamInvitation) == 6);
