#pragma once
// The player's team: its members and modes, the requests about it, and its rows in the quest tracker's team
// tab. It is no node; the window manager keeps it.
#include <string>
#include <vector>

#include "engine/engine.h"
#include "protocol/Team.h"

class ZELEntity;

struct stTeamMember {
  enum class State { Dead, Offline, OutOfSight, InSight };

  std::string name;
  uint32_t tempId = 0;
  uint32_t maxHp = 0, hp = 0, maxMp = 0, mp = 0;
  uint16_t face = 0;
  std::string mapName;  // these three come with the answer to `RequestTeamPosition`
  int x = -1, y = -1;
  State state = State::OutOfSight;
};

class ZELGuiTeam : public Ref {
 public:
  static ZELGuiTeam* create() { return make<ZELGuiTeam>(); }
  static ZELGuiTeam* current();  // null outside the game
  static bool isTeammate(uint32_t tempId);
  bool init() { return true; }

  // ---- State

  uint32_t teamId() const { return m_teamId; }  // 0: in no team
  uint32_t leaderId() const { return m_leaderId; }
  const std::vector<stTeamMember>& members() const { return m_members; }  // the player included
  stTeamMember* FindMember(uint32_t tempId);
  stTeamMember* FindMember(std::string_view name);
  bool IsMainPlayerTeamHead() const;
  static ZELEntity* FindCharacterByName(std::string_view name, uint32_t tempId);  // by name, else by id
  static void SetAutoJoinTeam(bool);

  // ---- What the server says

  void AddTeamMember(const stAddTeamMemberUserCmd&);
  void RemoveTeamMember(uint32_t tempId);
  void BreakTeam();
  void OnTeamerOffLine(const stTeamMemberOfflineUserCmd&);
  void RefreshTeamMember(const stFreshTeamMemberUserCmd&);
  void SetExpMode(const stExpModeTeamMemberUserCmd& message) { takeMode(m_expMode, message.value); }
  void SetItemMode(const stObjModeTeamMemberUserCmd& message) { takeMode(m_itemMode, message.value); }
  void SetTeamMode(const stTeamModeUserCmd& message) { takeMode(m_teamMode, message.value); }
  void SetTeamPosition(const stReturnTeamMemberPosition&, const Message&);
  void onInvitation(const TeamInvitation&);  // accepts by itself, or asks the player for a limited time

  // ---- Requests. The team changes only when the server answers.

  void ToAddTeamMember(const std::string& name, uint32_t mode);
  void ToAddTeamMember(uint32_t tempId, uint32_t mode);
  void BackUpAnswerUserName(std::string_view inviter) { m_inviter = inviter; }
  void AnswerTeam(bool accept, uint32_t mode) const;
  void LeaveTeam();  // asks first
  void KickMember(uint32_t tempId) const;
  void ChangeLeader(uint32_t tempId) const;
  void SetExpAssign(uint32_t mode);
  void SetPickupItemAssing(uint32_t mode);
  static void RequestTeamPosition();

  // ---- Display (TeamView.cpp)

  static ListView* getTeamListView();
  void RebuildUI();
  void UpdateUI();
  static void FrameRefreashTeamerStatus(stTeamMember&);
  void ShowSettingsMenu();
  void ShowMemberMenu(uint32_t tempId);

  // Nothing calls these.
  uint32_t teamMode() const { return m_teamMode; }
  int GetTeamMemberAmongRange(int cells) const;

 private:
  class MemberRow;
  using Members = std::vector<stTeamMember>;

  Members::iterator FindMemberIt(uint32_t tempId);
  Members::iterator FindMemberIt(std::string_view name);
  bool maySetSharing() const;
  void takeMode(uint32_t& mode, uint8_t value);
  void proposeMode(uint32_t mode);
  void addHeaderRow(ListView&);
  std::string modeText() const;
  void scheduleTick(bool on);

  Members m_members;
  uint32_t m_teamId = 0, m_leaderId = 0;
  uint32_t m_teamMode = TeamMode::None, m_expMode = 0, m_itemMode = 0;
  std::string m_inviter;
  WeakPtr<ListView> m_list;  // the one that holds the rows
  WeakPtr<Label> m_modeLabel;
};
