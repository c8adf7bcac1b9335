/*
 * Shows the storage next to the bag and lets the player turn between six pages, move money,
 * arrange the goods and manage a password. A page number becomes a Place in placeOf, and
 * curStorePage remembers which page's key looks pressed. The keys are not told of changes: update
 * compares them with the player's state on each call and enables or repaints them. The password
 * dialogs share one tag, so no second one opens over the first.
 */
#include "older/windows/vn/items/KuistoreBoxVN.h"

#include "older/windows/items/ItemActions.h"
#include "older/windows/items/KuiItemKuo.h"
#include "older/windows/items/MoneyText.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/windows/vn/items/ChestPasswords.h"
#include "older/windows/vn/items/KuiItemVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr int kPasswordTag = 1010;

using namespace panelSize;
constexpr PanelPlace kPanel{W / 2 - 40, H / 2};  // the middle of its right edge, on the screen
// The panel's squares have their gap above.
constexpr PanelArea kList{{31, 116}, W - 50, H - 167};
constexpr PanelPlace kFirstPage{W / 2 - 152, 436}, kChangePassword{W / 2 + 153, 436},
    kDeletePassword{W / 2 + 153, 378}, kArrange{W / 2 + 153, 322}, kMoney{67, 100},
    kTakeMoney{W / 2 - 100, 69}, kPutMoney{W / 2, 69}, kLock{W / 2 + 100, 69}, kClose{W / 2, 20};
// Going from 436 in steps of 57, the six page keys stand at 436, 379, 322, 265, 208 and 151.
constexpr float kPageStep = 57;

std::string picture(const std::string& name) { return "\\ui\\store\\btn_" + name + ".spr"; }

// This edition has no other window for the companion's bag, which the plain one may have filled.
bool isCompanionBag(int page) { return page == 4 && Player[1].npc().m_ExItemId; }

// Page 0 is the storage and pages 1 to 3 are boxes 0 to 2. Page 4 is the companion's bag if there
// is one, which must be tested first, as otherwise it counts as storage like page 5.
Place placeOf(int page) {
  constexpr int kLastOwnBox = 3;  // the pages behind it show the storage again
  if (isCompanionBag(page)) return Place::Companion;
  return page == 0 || page > kLastOwnBox ? Place::Storage : KuiItemKuo::box(page - 1);
}

}  // namespace

void KgameWorldVN::openStorebox() {
  open(slot::kStorage, KuistoreBoxVN::create());
  if (g_pCoreShell) g_pCoreShell->SetNpcCurPos();  // the character stops
  open(slot::kBag, KuiItemVN::create());
  closeWithBag(slot::kStorage);
}

KuistoreBoxVN::~KuistoreBoxVN() = default;

KuistoreBoxVN* KuistoreBoxVN::create() {
  return make<KuistoreBoxVN>(
      Style{.panel = "\\ui\\store\\storebox.spr",
            .at = kPanel,
            .items = {.look = {.columns = 5, .rows = 6, .cell = 50, .gap = 7, .margin = 0}, .list = kList},
            .money = kMoney,
            .moneySize = static_cast<float>(__FontSize),
            .moneyColor = kYellow});
}

void KuistoreBoxVN::addKeys() {
  const auto add = [this](const std::string& name, PanelPlace at, std::function<void()> pressed,
                          OlderButton::Frames frames = {}) {
    Button* const button = addButton(picture(name), at, std::move(pressed), frames);
    if (button) button->setName(name);
    return button;
  };
  // These two keys get a picture for the disabled state, because showPasswordKeys switches them
  // off.
  constexpr OlderButton::Frames kCanRest{.pressed = 1, .disabled = 2};
  add("get_money", kTakeMoney, [this] { getmoneyCallBackFunc(); });
  add("save_money", kPutMoney, [this] { sendMoneyCallBackFunc(); });
  add("arrange", kArrange, [this] { zenliCallBackFunc(); });
  m_change = add("change_pass", kChangePassword, [this] { ChangeLockCallBackFunc(); }, kCanRest);
  m_delete = add("del_pass", kDeletePassword, [this] { DelLockCallBackFunc(); }, kCanRest);
  m_lock = add("create_pass", kLock, [this] { Lock_Unlock_CallBackFunc(); });
  // The name stays fixed while the picture changes between creating, locking and unlocking.
  if (m_lock) m_lock->setName("password");
  addButton("\\ui\\item\\btn_close_big.spr", kClose, [this] { buttonCallBackFunc(); });
  for (int page = 0; page < 6; ++page)
    m_pages[static_cast<size_t>(page)] =
        add(std::to_string(page + 1), {kFirstPage.x, kFirstPage.y - kPageStep * static_cast<float>(page)},
            [this, page] { changeStoreCallBackFunc(page); });
  // The page keys must exist by now, as this call gives the first one its pressed look. It gets
  // through because curStorePage starts at -1, not 0.
  changeStoreCallBackFunc(0);
}

void KuistoreBoxVN::changeStoreCallBackFunc(int page) {
  // A press on the page already shown, or on one the player has not got, does nothing.
  if (page == curStorePage || !isOpen(page)) return;
  show(placeOf(page));
  const auto look = [this](int one, int frame) {
    // On the first call there is no earlier page, so -1 is passed over; so is a key that could not
    // be made.
    if (one < 0 || !m_pages[static_cast<size_t>(one)]) return;
    const std::string sprite = picture(std::to_string(one + 1));
    m_pages[static_cast<size_t>(one)]->setPictures(sprFrame(sprite, frame), sprFrame(sprite, 1));
  };
  // The old key is reset before curStorePage is overwritten. Going from page 0 to page 2, key 1
  // gets frame 0 and then key 3 gets frame 1.
  look(curStorePage, 0);
  look(curStorePage = page, 1);
}

// The list has no gaps, but between large items there may be some in which no further one fits.
void KuistoreBoxVN::arrangeList() {
  KuistoreBox::arrangeList();
  // The request names the shown place, so the other pages stay as they are. It is not sent while
  // goods are held back.
  if (!itemAction::areGoodsHeldBack()) ask(request::ArrangeStorage{shownPlace()});
}

std::string KuistoreBoxVN::amountText(int money) const { return moneyText(money, 0); }

void KuistoreBoxVN::update(float seconds) {
  KuistoreBox::update(seconds);
  showPasswordKeys();
  for (int page = 0; page < 6; ++page)
    if (Button* const key = m_pages[static_cast<size_t>(page)].get()) key->setEnabled(isOpen(page));
}

// With m_ExBoxId at 2, pages 0 to 2 are open; page 4 is open as well if there is a companion's
// bag.
bool KuistoreBoxVN::isOpen(int page) { return page <= Player[1].npc().m_ExBoxId || isCompanionBag(page); }

void KuistoreBoxVN::showPasswordKeys() {
  const bool hasPassword = Player[1].m_nChestPwState != 0, locked = itemAction::isStorageLocked();
  // A password can be changed or deleted only if there is one and the storage is unlocked.
  for (Button* button : {m_change.get(), m_delete.get()})
    if (button) button->setEnabled(hasPassword && !locked);
  const std::string shown = picture(!hasPassword ? "create_pass" : locked ? "unlock_pass" : "lock_pass");
  // update calls this again and again, so the pictures are set only when the state calls for a
  // different one.
  if (!m_lock || shown == m_lockPicture) return;
  m_lock->setPictures(sprFrame(shown, 0), sprFrame(shown, 1));
  m_lockPicture = shown;
}

void KuistoreBoxVN::openPasswordDialog(Node* dialog) {
  if (dialog && !child(kPasswordTag)) addChild(dialog, 2, kPasswordTag);
}

void KuistoreBoxVN::ChangeLockCallBackFunc() { openPasswordDialog(KuiChangeLockChestVN::create()); }
void KuistoreBoxVN::DelLockCallBackFunc() { openPasswordDialog(KuiDelLockChestVN::create()); }

void KuistoreBoxVN::Lock_Unlock_CallBackFunc() {
  // Locking opens no dialog and so would not be stopped by openPasswordDialog; this test keeps it
  // from happening behind an open one.
  if (child(kPasswordTag)) return;
  // Without a password the key asks for a new one. With one it asks for it if the storage is
  // locked, and otherwise locks at once.
  if (Player[1].m_nChestPwState == 0) {
    openPasswordDialog(KuiLockChestVN::create());
  } else if (itemAction::isStorageLocked()) {
    openPasswordDialog(KuiUnLockChestVN::create());
  } else {
    ask(request::LockStorage{});
  }
}
