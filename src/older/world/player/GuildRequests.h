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
bool carryOut(const FoundGuild&);
struct ChangeGuildMember {
  KTongMemberRequest change;
  std::string name;  // whose; kLeave needs none
};
void carryOut(const ChangeGuildMember&);
struct AnswerGuildApplicant {
  uint32_t npcId = 0;
  std::string name;
  bool accept = false;
};
void carryOut(const AnswerGuildApplicant&);
struct AnswerGuildInvitation {
  uint32_t npcId = 0;
  std::string name;
  bool accept = false;
};
void carryOut(const AnswerGuildInvitation&);

struct AskGuild {  // the answer comes later, as a notice
  enum What { Managers = 3, Members = 4, Facts = 6, Guilds = 7, SortedMembers = 8, Rights = 9 };
  enum Order { ByPoints = 0, ByLevel = 1, ByOnline = 2 };
  What what = Facts;
  uint32_t guild = 0;    // 0: his own
  int from = 0, to = 0;  // rows of a list; of Guilds, the second is their number
  int order = ByPoints;  // of SortedMembers
  std::string member;    // of Rights
};
bool carryOut(const AskGuild&);
struct ChangeGuildTitle {  // of one officer, or of all members
  int figure = 0;          // his rank, of TongFigure
  int index = 0;           // his place in it; of members, 1 for women and 0 for men
  std::string name, title;
};
bool carryOut(const ChangeGuildTitle&);
struct ChangeGuildRights {
  std::string name;
  int index = 0;
  std::array<uint8_t, 10> rights{};
};
bool carryOut(const ChangeGuildRights&);
struct ChangeGuildCamp {
  int camp = 0;
};
bool carryOut(const ChangeGuildCamp&);
struct ChangeGuildAnnouncement {
  std::string text;
};
bool carryOut(const ChangeGuildAnnouncement&);
struct MoveGuildMoney {
  bool takesOut = false;
  uint32_t amount = 0;
};
bool carryOut(const MoveGuildMoney&);

}  // namespace request
