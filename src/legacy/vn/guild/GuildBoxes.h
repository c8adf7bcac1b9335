#pragma once
// The small dialogs of the guild's window. Each sends its request and closes itself; null without its
// picture.
#include <functional>
#include <span>
#include <string>

#include "legacy/ui/guild/GuildWindow.h"
#include "legacy/ui/kit/OlderDialog.h"
#include "world/shell/NoticeRecords.h"

OlderDialog* makeCampBox();   // changes the guild's camp
OlderDialog* makeOrderBox();  // of the list of members
OlderDialog* makeRankBox(const KTongMemberItem&, const KClientTongInfo&);
OlderDialog* makeGrandOfficerBox(const KTongMemberItem&);            // the server knows no such request yet
OlderDialog* makeMemberBox(const KTongMemberItem&, bool handsOver);  // or expels
enum class GuildTitle { Men, Women, Member };
OlderDialog* makeTitleBox(GuildTitle, const KTongMemberItem&);
OlderDialog* makeAnnouncementBox();

class KuiTongPowerVN : public OlderDialog {  // a member's rights, which the guild's master switches
 public:
  static KuiTongPowerVN* create(const KTongMemberItem& member) { return make<KuiTongPowerVN>(member); }
  bool init(const KTongMemberItem&);
  void UpdateMemberPower(const GuildWindow::Rights&);

 private:
  void valueChanged(size_t right, bool on);
  void showThumb(size_t right);

  KTongMemberItem m_member;
  GuildWindow::Rights m_rights{};
  std::array<WeakPtr<CheckBox>, 6> m_switches;
  std::array<WeakPtr<Sprite>, 6> m_thumbs;
  bool m_isKnown = false;  // the server has told the rights
};

class KuiTongListVN : public OlderDialog {  // all guilds, ten on a page
 public:
  static KuiTongListVN* create() { return make<KuiTongListVN>(); }
  bool init();
  void UpdateMemberList(std::span<const KTongMemberItem> guilds);

 private:
  void turn(int pages);

  WeakPtr<Node> m_rows;
  int m_page = 1, m_count = 0;
};
