#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "core/Global.h"

struct KUiPlayerItem;
struct TEAM_INVITE_ADD_SYNC;
class Message;

inline constexpr int kApplicationTicks = 500;  // how long an application to a team lasts

struct KUiPlayerTeam {  // for the windows
  uint8_t captain = 0;  // 1: the player is the captain
  uint8_t members = 0;  // with the captain
  uint8_t applicants = 0;
  uint8_t open = 0;
  int number = 0;
  int mostMembers = 0;  // without the captain
};

// The local player's place in a team and who applied to it.
class KPlayerTeam {
 public:
  struct Applicant {
    uint32_t id = 0;  // 0: a free entry
    int time = 0;     // ticks left
    int level = 0;
    std::string name;
  };
  enum Figure { kCaptain = 0, kMember = 1 };

  void Release();
  void ReleaseList() { m_sApplyList = {}; }
  bool isCaptain() const { return m_nFlag && m_nFigure == kCaptain; }
  bool has(uint32_t npcId) const;
  int ApplyCreate() const;
  void InviteAdd(uint32_t id) const;  // without a team, as soon as there is one
  static void forgetGuests();
  void ReceiveInvite(const TEAM_INVITE_ADD_SYNC&, const Message&) const;
  static void ReplyInvite(int inviterId, int answer);
  int GetInfo(KUiPlayerTeam* out) const;      // 0: not in a team
  std::optional<KUiPlayerTeam> info() const;  // nothing: the player is in none
  void UpdateInterface() const;
  void UpdateamUI() const;
  void DeleteOneFromApplyList(uint32_t id);

  int m_nFlag = 0;  // 1: in a team
  int m_nFigure = kCaptain;
  int m_nApplyCaptainID = 0;  // the captain to whose team the player applied; 0: none
  int m_nApplyCaptainTime = 0;
  std::array<Applicant, 7> m_sApplyList;

  // Nothing calls these.
  void SetAutoRefuseInvite(int on) { m_bAutoRefuseInviteFlag = on ? 1 : 0; }
  int GetAutoRefuseState() const { return m_bAutoRefuseInviteFlag; }

 private:
  int m_bAutoRefuseInviteFlag = 0;
};

// A team: its captain and up to seven members. `g_Team[0]` is the local player's.
class KTeam {
 public:
  struct Member {
    int id = -1;  // below 0: a free slot
    int level = 0;
    std::string name;
  };

  void Release();
  void SetIndex(int index);
  void CreateTeam(int captainId, const char* name, int level, uint32_t number);
  int AddMember(uint32_t id, int level, const char* name);  // 0: no room
  void DeleteMember(uint32_t id);                           // the captain: ends the team
  int FindFree() const;                                     // -1: none
  int FindMemberID(uint32_t id) const;                      // -1: none
  bool has(uint32_t id) const { return m_Captain.id == static_cast<int>(id) || FindMemberID(id) >= 0; }
  int SetTeamOpen();
  int SetTeamClose();
  int GetMemberInfo(KUiPlayerItem* items, int max) const;
  static int CalcCaptainPower();  // how many members the local player may lead

  int m_nIndex = 0;
  int m_bOpen = 0;  // takes applications
  Member m_Captain;
  std::array<Member, 7> m_Member;
  int m_nMemNum = 0;  // without the captain
  uint32_t m_nTeamServerID = 0xFFFFFFFF;
};
extern Global<std::array<KTeam, 2>> g_Team;
