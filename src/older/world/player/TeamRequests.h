#pragma once
// What windows ask about the player's team; see shell/CoreShell.h. People are named by their ids on the
// server.
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "older/world/player/KPlayerTeam.h"
#include "older/world/shell/Records.h"

namespace request {

struct CreateTeam {};
struct LeaveTeam {};
struct OpenTeam {  // for applicants
  bool open = true;
};
struct JoinTeamOf {
  int captain = 0;  // a slot in `Npc`
};
struct InviteToTeam {
  uint32_t npcId = 0;
  std::string name;
};
struct KickFromTeam {
  uint32_t npcId = 0;
};
struct MakeCaptain {
  uint32_t npcId = 0;
};
struct AnswerApplicant {
  uint32_t npcId = 0;
  bool accept = false;
};
struct AnswerTeamInvitation {
  uint32_t npcId = 0;
  bool accept = false;
};

}  // namespace request

namespace query {

struct Team {  // nothing: the player is in none
  using Answer = std::optional<KUiPlayerTeam>;
};
struct TeamMembers {  // the captain first
  using Answer = std::vector<KUiPlayerItem>;
};

}  // namespace query
