#pragma once
// The guild's window: what it is, its members in pages of 20, its announcement, and what the player may do.
#include <vector>

#include "gui/kit/SelectableList.h"
#include "older/windows/guild/GuildWindow.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/world/player/GuildRights.h"
#include "older/world/shell/NoticeRecords.h"

class KuiTongInfoVN : public OlderDialog, public GuildWindow {
 public:
  static KuiTongInfoVN* create() { return make<KuiTongInfoVN>(); }
  bool init();
  void addDialogData() override;

  void UpdateInfo(const KClientTongInfo&) override;
  void UpdateMemberList(const KTongList&, std::span<const KTongMemberItem>, int search) override;
  void UpdateTongAnnounce(const std::string&) override;
  void UpdateMemberPower(const Rights&) override;
  void UpdatePlayerPower(const Rights&) override;
  void RefeshTongInfo() override;
  void UpdateGuildList(std::span<const KTongMemberItem>) override;

 private:
  static constexpr int kByRank = -1, kPageSize = 20;

  void addRoles();
  void addLowerKeys();
  void ClearInfo();                         // of a player without a guild
  void LoadTongFunc();                      // which buttons may be used
  const KTongMemberItem* selected() const;  // null: nobody
  void selectedMainListItemEvent(int row);
  void askNextPage();         // of the members, in the order that is shown
  void askSorted(int order);  // the first page in that one
  void openBox(Node*);        // one at a time
  void askAmount(bool takesOut);
  void OpenListCallBackFunc();  // all guilds

  // The buttons.
  void UseMasterCallback();     // hands the guild over
  void UseKickCallback();       // expels a member
  void UseChangeCallback();     // a member's rank
  void UseRenBoyCallback();     // the title of the men
  void UseRenGirlCallback();    // of the women
  void UseRenMyCallback();      // of one member
  void UseChangeCamCallback();  // the camp
  void SaveMoneyCallback();
  void GetMoneyCallback();
  void TongBetrayCallback();    // leaves the guild
  void DecentralizeCallback();  // a member's rights
  void TongDiaryCallback();     // the announcement
  void TongSearchCallback();    // the order of the list
  void OnOffCallback();         // members by whether they are online
  struct RoleButton {
    GuildRole role;
    const char* name;
    void (KuiTongInfoVN::*pressed)() = nullptr;
  };
  static const RoleButton kRoles[static_cast<size_t>(GuildRole::Count)];

  uint32_t guildId() const;

  KClientTongInfo m_guild;  // in view
  std::string m_ownGuild, m_news;
  Rights m_rights{};
  std::vector<KTongMemberItem> m_members;
  std::string m_chosen;       // a member's name, also while the list is filled anew
  int m_search = kByRank;     // the order in view
  int m_asked = kByRank;      // the one that the player has chosen last
  bool m_awaitsMore = false;  // a later page was asked for, so the next one doesn't begin the list anew
  bool m_wantsRanks = false;  // the next facts bring the list in that order
  int m_page = 0;             // the next one; 0: the managers, who come before the others by rank
  std::array<WeakPtr<Label>, 9> m_values;
  std::array<WeakPtr<Button>, static_cast<size_t>(GuildRole::Count)> m_roles;
  WeakPtr<kit::SelectableList> m_list;
  WeakPtr<Label> m_title;
  WeakPtr<RichText> m_announcement;
  WeakPtr<Node> m_box, m_guilds;
};
