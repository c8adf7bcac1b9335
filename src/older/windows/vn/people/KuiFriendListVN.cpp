/*
 * Shows the player's friends, killers and blocked players, one page at a time, and lets one of
 * them be chosen, written to or removed. The window works on m_people, its own copy of a list in
 * friendStore, and copies again when the store's change counter differs from m_changes. A tab goes
 * through showPage, a tap on a row or a change in the store goes straight to LoadPage, and
 * LoadPage rebuilds all the rows. The chosen person is remembered by name, so the choice survives
 * a rebuild.
 */
#include "older/windows/vn/people/KuiFriendListVN.h"

#include "core/text/Translate.h"
#include "gui/kit/Widgets.h"
#include "older/windows/chat/AskPlayer.h"
#include "older/windows/chat/ChatBar.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/player/FriendStore.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr engine::Color3B kAway{150, 150, 150};
// These share one int with the pages 2, 3 and 5. They must stay above every page, because init
// takes each action below kErase for a tab.
constexpr int kErase = 6, kClose = 8;

using namespace panelSize;
constexpr PanelPlace kOnScreen{W - 240, H / 2 + 20}, kPeople{3, 27};
constexpr Size kList{124, 267}, kRow{114, 16};
constexpr uint8_t kRowOpacity = 20;

constexpr struct {
  int action;  // a page, or one of the above
  const char* sprite;
  PanelPlace at;
} kKeys[] = {{KuiFriendListVN::Friends, "\\ui\\friend\\btn_haohuu.spr", {W / 2, H - 37}},
             {KuiFriendListVN::Killers, "\\ui\\friend\\btn_cuunhan.spr", {W / 2, H - 58}},
             {KuiFriendListVN::Blocked, "\\ui\\friend\\btn_soden.spr", {W / 2, H - 79}},
             {kErase, "\\ui\\common\\btn_del_1.spr", {W / 2 - 35, 13}},
             {kClose, "\\ui\\common\\btn_close_2.spr", {W / 2 + 35, 13}}};

// Returns a reference into the store, so a caller that needs the list after the store is cleared
// must copy it. kNone is static to keep that reference valid for an unknown page.
const std::vector<RelationInfo>& listOf(int page) {
  static const std::vector<RelationInfo> kNone;
  switch (page) {
    case KuiFriendListVN::Friends: return friendStore->m_brothers;
    case KuiFriendListVN::Killers: return friendStore->m_pks;
    case KuiFriendListVN::Blocked: return friendStore->m_blackList;
    default: return kNone;
  }
}

}  // namespace

bool KuiFriendListVN::init() {
  if (!OlderDialog::init({.panel = "\\ui\\friend\\friendBg.spr", .at = kOnScreen, .modal = false}))
    return false;
  panel().setScale(1.3f);
  const Size size = panel().size();
  m_list = ListView::create(kList);
  m_list->setAcross(Align::Center);
  panel().add(m_list.get(), kPeople.on(size), 1);
  for (const auto& key : kKeys) {
    Button* const button = OlderButton::create(sprFrame(key.sprite, 0), sprFrame(key.sprite, 1));
    // The name is more than a label: showPage reads the sprite's path back from it to change the
    // tab's picture.
    button->setName(key.sprite);
    button->whenClicked([this, action = key.action] {
      if (action == kClose) return buttonCallBackFunc();
      if (action == kErase) return askToErase();
      showPage(action);
    });
    if (key.action < kErase) m_tabs.emplace_back(key.action, button);
    panel().add(button, key.at.on(size), 2);
  }
  // Must come before AskForLists, which empties two of the store's lists. Here the old friends are
  // copied into m_people first, so there is something to show while the answer is on its way.
  showPage(Friends);
  startUpdates();
  AskForLists();
  return true;
}

void KuiFriendListVN::askToErase() {
  if (m_chosen.empty()) return tellPlayer("Hãy chọn một người trước.");
  // Only ending a friendship needs a confirmation; on the other pages the relation is removed at
  // once.
  if (m_page != Friends) return erase();
  const std::string question = textf("Xóa %s khỏi danh sách hảo hữu?", translate(m_chosen.c_str()).c_str());
  // The question can outlast the window. keep holds a reference to it, so `this` is still valid
  // when the answer comes.
  askPlayer(question, "Xóa", [this, keep = RefPtr<Node>(this)] { erase(); });
}

void KuiFriendListVN::erase() {
  const std::string name = std::exchange(m_chosen, {});
  if (name.empty()) return;  // the friendship has ended while the question was open
  ask(request::RemoveFriend{name});
  stopWritingTo(translate(name.c_str()));
}

// The rows stay until the answer.
void KuiFriendListVN::AskForLists() {
  ask(request::ListFriends{});
  friendStore->m_brothers.clear();
  friendStore->m_pks.clear();
}

void KuiFriendListVN::showPage(int page) {
  m_page = page;
  m_people = listOf(page);
  m_chosen.clear();
  for (const auto& [ofPage, tab] : m_tabs)
    tab->setPictures(sprFrame(tab->name(), ofPage == page ? 1 : 0), sprFrame(tab->name(), 1));
  LoadPage();
  m_list->toTop();
}

void KuiFriendListVN::update(float) {
  // When the refresh is postponed, m_changes is left behind on purpose of the comparison: the next
  // update still sees a difference and tries again.
  if (m_changes == friendStore->changes || m_heldRows.postponeRefresh()) return;
  m_isAnswered = true;
  LoadPage();
}

void KuiFriendListVN::LoadPage() {
  // The list is copied only if the counter has moved. A tap on a row before the answer therefore
  // redraws the old copy and not the emptied store.
  if (std::exchange(m_changes, friendStore->changes) != friendStore->changes) m_people = listOf(m_page);
  if (std::ranges::find(m_people, m_chosen, &RelationInfo::name) == m_people.end())
    m_chosen.clear();  // "Xóa" would end another relation with him
  kit::refill(*m_list, [this] {
    for (const RelationInfo& person : m_people) AddCustomItem(person);
  });
  // Before the first answer an empty page stays blank, since it is not yet known whether there is
  // nobody.
  if (!m_people.empty() || !m_isAnswered) return;
  Label* const nobody = Label::create("Chưa có ai.", olderText(kAway, 14));
  nobody->setArea({kRow.width, 0}, Align::Center);
  m_list->append(nobody);
}

void KuiFriendListVN::AddCustomItem(const RelationInfo& person) {
  Button* const row = Button::create("ui/textbg_1.png", "ui/state/life_pk.png");
  row->setSlices(true);
  row->setSize(kRow);
  row->setOpacity(kRowOpacity);  // that of a title would follow, so the name is an ordinary label
  const bool isChosen = person.name == m_chosen;
  // The choice goes before the state: a chosen person is yellow even when his state is zero, which
  // would otherwise make him grey.
  const Color3B color = isChosen ? kYellow : person.state ? kWhite : kAway;
  Label* const name = Label::create(translate(person.name.c_str()), olderText(color, 14));
  name->shrinkToWidth(kRow.width - 4);
  row->add(name, {kRow.width / 2, kRow.height / 2});
  // The name is copied into the handler, because `person` belongs to m_people, which LoadPage may
  // replace. LoadPage has to stay the last call here.
  row->whenClicked([this, name = person.name] {
    m_chosen = name;
    writeTo(translate(name.c_str()));
    LoadPage();  // this row goes with it
  });
  m_heldRows.watch(*row);
  m_list->append(row);
}

void KgameWorldVN::mFriendCallback(Node*) {
  if (closeOrRaise(slot::kFriends)) return;
  open(slot::kFriends, KuiFriendListVN::create());
}
