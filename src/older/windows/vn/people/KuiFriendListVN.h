#pragma once
#include "gui/kit/HeldParts.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/world/player/FriendStore.h"

// Friends, killers and blocked players. A tap on a name begins a private line.
class KuiFriendListVN : public OlderDialog {
 public:
  enum Page { Friends = 2, Killers = 3, Blocked = 5 };
  static KuiFriendListVN* create() { return make<KuiFriendListVN>(); }
  bool init();
  void update(float) override;
  void LoadPage();

 private:
  void AskForLists();
  void AddCustomItem(const RelationInfo&);
  void showPage(int page);
  void askToErase();
  void erase();  // ends the relation with the chosen one

  WeakPtr<ListView> m_list;
  std::vector<std::pair<int, WeakPtr<Button>>> m_tabs;  // by page
  std::vector<RelationInfo> m_people;  // of the page; the store is empty until the server's answer
  std::string m_chosen;
  int m_page = Friends, m_changes = 0;
  bool m_isAnswered = false;  // the lists have come since it was opened
  kit::HeldParts m_heldRows{*this, [this] { update(0); }};
};
