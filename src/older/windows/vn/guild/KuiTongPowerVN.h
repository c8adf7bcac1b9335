/*
 * A dialog for one guild member that keeps its own copies of the member and of the rights, next to
 * six switches and six thumb sprites that it holds only weakly.
 */
#pragma once
#include "older/windows/guild/GuildWindow.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/world/shell/NoticeRecords.h"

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
  int m_answersToCome = 0;  // to changes
};
