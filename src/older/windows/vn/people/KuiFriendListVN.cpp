#include "older/windows/vn/people/KuiFriendListVN.h"
#include "older/windows/chat/ChatBar.h"

#include "core/UiSound.h"
#include "core/text/Translate.h"
#include "older/windows/kit/Markup.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/player/FriendStore.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/CoreShell.h"

namespace {

constexpr engine::Color3B kAway{150, 150, 150};
constexpr Size kList{124, 267}, kRow{114, 18};
constexpr int kErase = 6, kClose = 8;

constexpr struct {
  int action;  // a page, or one of the above
  const char* sprite;
  float x, down;  // down: from the panel's upper edge; 0: beside its lower one
} kKeys[] = {{KuiFriendListVN::Friends, "\\ui\\friend\\btn_haohuu.spr", 0, 37},
             {KuiFriendListVN::Killers, "\\ui\\friend\\btn_cuunhan.spr", 0, 58},
             {KuiFriendListVN::Blocked, "\\ui\\friend\\btn_soden.spr", 0, 79},
             {kErase, "\\ui\\common\\btn_del_1.spr", -35, 0},
             {kClose, "\\ui\\common\\btn_close_2.spr", 35, 0}};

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
  using namespace panelSize;
  if (!OlderDialog::init(
          {.panel = "\\ui\\friend\\friendBg.spr", .at = {W - 240, H / 2 + 20}, .modal = false}))
    return false;
  panel().setScale(1.3f);
  const Size size = panel().size();
  m_list = ListView::create(kList);
  m_list->setAcross(Align::Centre);
  panel().add(m_list.get(), {3, 27}, 1);
  for (const auto& key : kKeys) {
    Button* const button = OlderButton::create(sprFrame(key.sprite, 0), sprFrame(key.sprite, 1));
    button->setName(key.sprite);
    button->whenClicked([this, action = key.action] {
      if (action == kClose) return buttonCallBackFunc();
      if (action == kErase) {
        if (!m_chosen.empty()) ask(request::RemoveFriend{m_chosen});
        return;
      }
      showPage(action);
    });
    if (key.down > 0) m_tabs.emplace_back(key.action, button);
    panel().add(button, {size.width / 2 + key.x, key.down > 0 ? size.height - key.down : 13}, 2);
  }
  showPage(Friends);
  startUpdates();
  AskForLists();
  return true;
}

// The rows stay until the answer.
void KuiFriendListVN::AskForLists() {
  ask(request::ListFriends{});
  friendStore->m_brothers.clear();
  friendStore->m_pks.clear();
}

void KuiFriendListVN::showPage(int page) {
  m_page = page;
  for (const auto& [ofPage, tab] : m_tabs)
    tab->setPictures(sprFrame(tab->name(), ofPage == page ? 1 : 0), sprFrame(tab->name(), 1));
  LoadPage();
}

void KuiFriendListVN::update(float) {
  if (m_changes != friendStore->changes) LoadPage();
}

void KuiFriendListVN::LoadPage() {
  m_changes = friendStore->changes;
  m_list->clear();
  for (const RelationInfo& person : listOf(m_page)) AddCustomItem(person);
}

void KuiFriendListVN::AddCustomItem(const RelationInfo& person) {
  Button* const row = Button::create("ui/textbg_1.png");
  row->setSlices(true);
  row->setSize(kRow);
  const bool isChosen = person.name == m_chosen;
  row->setTitle(translate(person.name.c_str()), olderText(isChosen       ? kYellow
                                                          : person.state ? kWhite
                                                                         : kAway,
                                                          14));
  row->whenClicked([this, name = person.name] {
    m_chosen = name;
    writeTo(translate(name.c_str()));
    LoadPage();  // this row goes with it
  });
  m_list->append(row);
}

void KgameWorldVN::mFriendCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  if (child(KuiFriendListVN::kTag)) return removeChild(KuiFriendListVN::kTag);
  if (Node* const window = KuiFriendListVN::create()) addChild(window, 5, KuiFriendListVN::kTag);
}
