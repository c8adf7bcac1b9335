#pragma once
// What the server says about the team of the player's character, the requests about it, and its rows in the
// quest tracker's team tab. The character has the team itself. This is no node; the window manager keeps it.
#include <string>

#include "engine/engine.h"
#include "model/social/OwnTeam.h"

class ZELEntity;

class ZELGuiTeam : public Ref {
 public:
  static ZELGuiTeam* create() { return make<ZELGuiTeam>(); }
  static ZELGuiTeam* current();  // null outside the game
  bool init() { return true; }

  static bool IsMainPlayerTeamHead();
  static ZELEntity* FindCharacterByName(std::string_view name, uint32_t tempId);  // by name, else by id
  static void SetAutoJoinTeam(bool);

  // ---- What the server says

  void AddTeamMember(const stAddTeamMemberUserCmd&);
  void RemoveTeamMember(uint32_t tempId);
  void BreakTeam();
  void OnTeamerOffLine(const stTeamMemberOfflineUserCmd&);
  void RefreshTeamMember(const stFreshTeamMemberUserCmd&);
  void SetExpMode(const stExpModeTeamMemberUserCmd& message) { takeMode(team().expMode, message.value); }
  void SetItemMode(const stObjModeTeamMemberUserCmd& message) { takeMode(team().itemMode, message.value); }
  void SetTeamMode(const stTeamModeUserCmd& message) { takeMode(team().teamMode, message.value); }
  void SetTeamPosition(const stReturnTeamMemberPosition&, const Message&);
  void onInvitation(const TeamInvitation&);  // accepts by itself, or asks the player for a limited time

  // ---- Requests. Experience and loot are shared the new way at once; all else changes when the server
  // answers.

  static void ToAddTeamMember(const std::string& name, uint32_t mode);
  static void ToAddTeamMember(uint32_t tempId, uint32_t mode);
  void BackUpAnswerUserName(std::string_view inviter) { m_inviter = inviter; }
  void AnswerTeam(bool accept, uint32_t mode) const;
  static void LeaveTeam();  // asks first
  static void KickMember(uint32_t tempId);
  static void ChangeLeader(uint32_t tempId);
  void SetExpAssign(uint32_t mode);
  void SetPickupItemAssing(uint32_t mode);
  static void RequestTeamPosition();

  // ---- Display (TeamView.cpp)

  static ListView* getTeamListView();
  void RebuildUI();
  void UpdateUI();
  static void FrameRefreashTeamerStatus(stTeamMember&);
  static void ShowSettingsMenu();
  static void ShowMemberMenu(uint32_t tempId);

  // Nothing calls these.
  static int GetTeamMemberAmongRange(int cells);

 private:
  class MemberRow;

  static OwnTeam& team();
  static bool maySetSharing();
  void takeMode(uint32_t& mode, uint8_t value);
  static void proposeMode(uint32_t mode);
  void addHeaderRow(ListView&);
  void scheduleTick(bool on);

  std::string m_inviter;
  WeakPtr<ListView> m_list;  // the one that holds the rows
  WeakPtr<Label> m_modeLabel;
};
