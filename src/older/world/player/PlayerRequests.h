#pragma once
// What windows ask about the player's own character and the people around him; see shell/CoreShell.h. `npc`
// is a slot in `Npc`.
#include <string>
#include <vector>

#include "older/world/player/RoleRecords.h"
#include "older/world/shell/Records.h"

namespace request {

struct MoveMoney {  // between bag and storage
  bool intoStorage = false;
  int amount = 0;
};
void carryOut(const MoveMoney&);
struct SwitchPosture {
  enum Posture { Run = 1, Sit = 2, Ride = 4 };
  int posture = Run;
};
void carryOut(const SwitchPosture&);
struct Revive {
  int kind = 1;
};
void carryOut(const Revive&);
struct SpendAttribute {
  int attribute = 0;  // a BaseAttribute
  int points = 0;
};
void carryOut(const SpendAttribute&);
struct SpendSkillPoint {
  int skill = 0;
};
bool carryOut(const SpendSkillPoint&);
struct SetPkMode {
  int mode = 0;  // a PkMode
};
void carryOut(const SetPkMode&);
struct RaiseMeridian {
  int meridian = 0, point = 0;
};
void carryOut(const RaiseMeridian&);

struct ListFriends {};  // all lists of people
void carryOut(const ListFriends&);
struct AddFriend {
  std::string name;
};
void carryOut(const AddFriend&);
struct RemoveFriend {
  std::string name;
};
void carryOut(const RemoveFriend&);
struct AnswerFriend {  // who wants to be one
  std::string name;
  bool accept = false;
};
void carryOut(const AnswerFriend&);
struct BlockPlayer {
  std::string name;
};
void carryOut(const BlockPlayer&);
struct DeclareEnmity {
  int npc = 0;
};
void carryOut(const DeclareEnmity&);
struct ViewGear {
  int npc = 0;
};
void carryOut(const ViewGear&);
struct SeeAgain {  // the server shows the character as if he had just come in sight
  int npc = 0;
};
void carryOut(const SeeAgain&);

}  // namespace request

namespace query {

struct Role {  // of the character with that id on the server; 0: the player's own
  uint32_t npcId = 0;
};
KUiRoleInfo answer(const Role&);
struct Runtime {};
KUiRuntimeInfo answer(const Runtime&);
struct Attributes {};
KUiAttributeInfo answer(const Attributes&);
struct Leadership {};
KUiLeadershipInfo answer(const Leadership&);
struct Money {};
int answer(const Money&);
struct Xu {};
int answer(const Xu&);
struct SkillPoints {};
int answer(const SkillPoints&);
struct PkMode {};
int answer(const PkMode&);

struct MeridianPoints {  // which are open
  int meridian = 0;      // 1 to 8
};
KUiMeridianInfo answer(const MeridianPoints&);
struct MeridianTexts {
  int meridian = 0;  // 0 to 7
};
KUiMeridianText answer(const MeridianTexts&);

struct IsMan {  // true also for who is out of sight
  uint32_t npcId = 0;
};
bool answer(const IsMan&);
struct PlayersAround {};
std::vector<KUiPlayerItem> answer(const PlayersAround&);
struct PlayersToInvite {};  // into the player's team
std::vector<KUiPlayerItem> answer(const PlayersToInvite&);

}  // namespace query
