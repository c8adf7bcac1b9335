#pragma once
// What windows ask about guilds; see shell/CoreShell.h. A guild is named by the id of its name.
#include <array>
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

struct AskGuild {  // the answer comes later, as a notice
  enum What { Managers = 3, Members = 4, Facts = 6, Guilds = 7, SortedMembers = 8, Rights = 9 };
  enum Order { ByPoints = 0, ByLevel = 1, ByOnline = 2 };
  What what = Facts;
  uint32_t guild = 0;    // 0: his own
  int from = 0, to = 0;  // rows of a list; of Guilds, the second is their number
  int order = ByPoints;  // of SortedMembers
  std::string member;    // of Rights
};
struct ChangeGuildTitle {  // of one officer, or of all members
  int figure = 0;          // his rank, of TongFigure
  int index = 0;           // his place in it; of members, 1 for women and 0 for men
  std::string name, title;
};
struct ChangeGuildRights {
  std::string name;
  int index = 0;
  std::array<uint8_t, 10> rights{};
};
struct ChangeGuildCamp {
  int camp = 0;
};
struct ChangeGuildAnnouncement {
  std::string text;
};
struct MoveGuildMoney {
  bool takesOut = false;
  uint32_t amount = 0;
};

}  // namespace request
