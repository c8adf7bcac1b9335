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
struct SwitchPosture {
  enum Posture { Run = 1, Sit = 2, Ride = 4 };
  int posture = Run;
};
struct Revive {
  int kind = 1;
};
struct SpendAttribute {
  int attribute = 0;  // a BaseAttribute
  int points = 0;
};
struct SpendSkillPoint {
  int skill = 0;
};
struct SetPkMode {
  int mode = 0;  // a PkMode
};
struct RaiseMeridian {
  int meridian = 0, point = 0;
};

struct ListFriends {};  // all lists of people
struct AddFriend {
  std::string name;
};
struct RemoveFriend {
  std::string name;
};
struct AnswerFriend {  // who wants to be one
  std::string name;
  bool accept = false;
};
struct BlockPlayer {
  std::string name;
};
struct DeclareEnmity {
  int npc = 0;
};
struct ViewGear {
  int npc = 0;
};
struct SeeAgain {  // the server shows the character as if he had just come in sight
  int npc = 0;
};

}  // namespace request

namespace query {

struct Role {  // of the character with that id on the server; 0: the player's own
  using Answer = KUiRoleInfo;
  uint32_t npcId = 0;
};
struct Runtime {
  using Answer = KUiRuntimeInfo;
};
struct Attributes {
  using Answer = KUiAttributeInfo;
};
struct Hotkeys {
  using Answer = KUiHotkeyInfo;
};
struct Leadership {
  using Answer = KUiLeadershipInfo;
};
struct Money {
  using Answer = int;
};
struct Xu {
  using Answer = int;
};
struct SkillPoints {
  using Answer = int;
};
struct PkMode {
  using Answer = int;
};

struct MeridianPoints {  // which are open
  using Answer = KUiMeridianInfo;
  int meridian = 0;  // 1 to 8
};
struct MeridianTexts {
  using Answer = KUiMeridianText;
  int meridian = 0;  // 0 to 7
};

struct IsMan {  // true also for who is out of sight
  using Answer = bool;
  uint32_t npcId = 0;
};
struct PlayersAround {
  using Answer = std::vector<KUiPlayerItem>;
};
struct PlayersToInvite {  // into the player's team
  using Answer = std::vector<KUiPlayerItem>;
};

}  // namespace query
