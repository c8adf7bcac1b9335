#pragma once
// What windows ask about the player's guild; see shell/CoreShell.h.
#include <cstdint>
#include <string>

#include "older/world/shell/Records.h"

namespace request {

struct FoundGuild {
  int camp = 0;
  std::string name;
};
struct ChangeGuildMember {
  KTongMemberRequest change;
  std::string name;  // whose; kLeave needs none
};
struct AnswerGuildApplicant {
  uint32_t npcId = 0;
  std::string name;
  bool accept = false;
};
struct AnswerGuildInvitation {
  uint32_t npcId = 0;
  std::string name;
  bool accept = false;
};

}  // namespace request
