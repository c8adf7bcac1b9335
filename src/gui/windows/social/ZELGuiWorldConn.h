#pragma once
// The social window: friends, family, guild and country. It is created once. Each page has its own source
// file.
#include <array>
#include <functional>
#include <string>

#include "engine/engine.h"
#include "model/social/SocialTies.h"
#include "protocol/Adoption.h"

namespace kit {
class TabRow;
class Table;
}  // namespace kit

class ZELGuiWorldConn : public Layer {
 public:
  enum class TabType { Friend, Sept, Union, Mentorship, Country };
  enum class FriendSubTab { Friends, Enemies, Blacklist, Adopt };

  static ZELGuiWorldConn* create() { return make<ZELGuiWorldConn>(); }
  bool init();
  static void toggle(TabType);  // hides the window if it shows this tab
  void show(TabType);
  void hide();
  void setActiveTab(TabType);
  void setFriendSubTab(FriendSubTab);
  void refreshCurrentTabUI();

  // ---- Queries
  static bool isMainPlayerUnionMaster() { return ties().guild.isLedBy(mainPlayerName()); }
  static bool isMainPlayerSeptMaster() { return ties().family.isLedBy(mainPlayerName()); }

  // ---- Requests that other windows send too
  static void RequestCreateUnion() { requestFounding(GroupKind::Guild); }
  static void RequestCreateSept() { requestFounding(GroupKind::Family); }
  static void sendRelationAdd(RelationType, const std::string& name);
  static void sendRelationQuestion(RelationType, const std::string& name);
  static void sendRelationRemove(RelationType, const std::string& name);

  // ---- The server's messages about guild and family (GroupMessages.cpp). They need no window.
  static void OnGroupStatusCheck(GroupKind);
  static void OnGroupCreated(GroupKind);
  static void OnGroupBaseInfo(GroupKind, GroupInfo);
  static void OnGroupAllMember(GroupKind, const std::vector<GroupMember>&);
  static void OnGroupMemberBroadcast(GroupKind, MemberChange, const GroupMember&);
  static void OnGroupNote(GroupKind, const GroupNote&);
  static void OnGroupLeft(GroupKind);
  static void OnUnionMyPower(const stReturnUnionMemberInfoCmd&);
  static void OnUnionMemberPowerRespond(const stUnionMemberPower&);
  static void OnGroupAddMemberQuestion(GroupKind, const GroupInvitation&);
  static void OnGroupJoinRequest(GroupKind, const GroupApplication&);
  static void OnGroupRankResult(GroupKind, const Message&);

  // ---- The server's other messages, which need none either
  static void OnRelationList(const stSendRelationListCmd&, const Message&);
  static void OnRelationStatus(const stRelationStatusCmd&);
  static void OnCartoonWaitingAdd(const stAddWaitingCartoonCmd&);
  static void OnCartoonWaitingRemove(const stRemoveWaitingCartoonCmd&);
  void OnCountryDataChanged() { refreshCountryUI(); }  // call it after changing `CCountry`

  // Nothing calls these.
  static void sendInviteUnion(const std::string& name) { sendInvite(GroupKind::Guild, name); }
  static void sendInviteSept(const std::string& name) { sendInvite(GroupKind::Family, name); }

 private:
  static constexpr size_t kOfficeCount = 7;

  static SocialTies& ties();  // of the player's character
  static std::string mainPlayerName();
  void buildPanel();
  // The window while it shows this tab, else null. A page is redrawn only then, and whenever it is opened.
  static ZELGuiWorldConn* showing(TabType);

  // Guild and family page
  static Group& group(GroupKind kind) { return ties().group(kind); }
  GroupKind shownKind() const { return m_activeTab == TabType::Union ? GroupKind::Guild : GroupKind::Family; }
  void buildGroupContent();
  static void refreshGroupUI(GroupKind);
  void refreshMemberList();
  void editGroupNote(GroupKind);  // does nothing for those who may not
  void showSettingsMenu();
  void showMemberMenu(GroupKind, const std::string& name, bool isSeptHead);
  static void requestFounding(GroupKind);
  static void sendInvite(GroupKind, const std::string& name);
  static bool sendNote(GroupKind, const std::string& text);

  // Friends page
  void buildFriendContent();
  static void refreshRelationList();
  void showRelationMenu(const std::string& name, RelationType);
  void addToOpenList();
  void removeFromOpenList();
  static void refreshAdoptList();
  static void showAdoptMenu(uint32_t petId);
  void requestWaitingPets();
  static void sendAdoptCartoon(uint32_t id);
  static void sendReturnCartoon(uint32_t id);

  // Country page
  static bool mainPlayerIsKing();
  static bool sendCountryNote(const std::string& text);
  void buildCountryContent();
  void buildOfficeChart();
  void enterCountryPage();
  void refreshCountryUI();

  TabType m_activeTab = TabType::Union;
  FriendSubTab m_friendSubTab = FriendSubTab::Friends;

  Panel* m_panel = nullptr;  // scaled as a whole; its children use design units
  kit::TabRow* m_tabs = nullptr;
  Label *m_titleLabel = nullptr, *m_placeholderLabel = nullptr;

  Node *m_unionSeptPage = nullptr, *m_noGroupView = nullptr, *m_groupView = nullptr;
  Label *m_noGroupLabel = nullptr, *m_groupInfoLabel = nullptr, *m_groupNoteLabel = nullptr;
  kit::Table* m_memberList = nullptr;

  Node* m_friendPage = nullptr;
  kit::TabRow* m_friendSubTabs = nullptr;
  kit::Table *m_relationList = nullptr, *m_adoptList = nullptr;
  Button *m_friendAddButton = nullptr, *m_friendDeleteButton = nullptr;

  Node* m_countryPage = nullptr;
  Label *m_countryHeadLabel = nullptr, *m_countryStarsLabel = nullptr, *m_countryShareLabel = nullptr;
  Label* m_countryNoteLabel = nullptr;
  kit::Table* m_armyList = nullptr;
  Button* m_editCountryNoteButton = nullptr;
  std::array<Label*, kOfficeCount> m_officerNameLabels{};
};
