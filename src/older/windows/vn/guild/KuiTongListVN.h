/*
 * Declares the list of guilds, which is filled from outside through UpdateMemberList.
 */
#pragma once
#include <span>

#include "older/windows/kit/OlderDialog.h"
#include "older/world/shell/NoticeRecords.h"

class KuiTongListVN : public OlderDialog {  // all guilds, ten on a page
 public:
  static KuiTongListVN* create() { return make<KuiTongListVN>(); }
  bool init();
  void UpdateMemberList(std::span<const KTongMemberItem> guilds);

 private:
  void turn(int pages);

  WeakPtr<Node> m_rows;
  // Pages count from 1; m_count is 0 while a next page is awaited.
  int m_page = 1, m_count = 0;
};
