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
void carryOut(const CreateTeam&);
struct LeaveTeam {};
void carryOut(const LeaveTeam&);
struct OpenTeam {  // for applicants
  bool open = true;
};
bool carryOut(const OpenTeam&);
struct JoinTeamOf {
  int captain = 0;  // a slot in `Npc`
};
void carryOut(const JoinTeamOf&);
struct InviteToTeam {
  uint32_t npcId = 0;
  std::string name;
};
void carryOut(const InviteToTeam&);
struct KickFromTeam {
  uint32_t npcId = 0;
};
void carryOut(const KickFromTeam&);
struct MakeCaptain {
  uint32_t npcId = 0;
};
void carryOut(const MakeCaptain&);
struct AnswerApplicant {
  uint32_t npcId = 0;
  bool accept = false;
};
void carryOut(const AnswerApplicant&);
struct AnswerTeamInvitation {
  uint32_t npcId = 0;
  bool accept = false;
};
void carryOut(const AnswerTeamInvitation&);

}  // namespace request

namespace query {

struct Team {};
std::optional<KUiPlayerTeam> answer(const Team&);  // nothing: the player is in none
struct TeamMembers {};
std::vector<KUiPlayerItem> answer(const TeamMembers&);  // the captain first

}  // namespace query
