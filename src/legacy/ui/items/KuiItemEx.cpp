/*
 * Shows the items a companion carries and lets the player take, drop or tidy the chosen one. The
 * grid is filled once by init and then follows the changes that KgameWorld::UpdateItemEx hands on
 * while the window is open. The three keys share chosen(), which decides whether an action may go
 * ahead and starts the pause between actions. The keys don't touch the grid themselves; they only
 * call itemAction.
 */
#include "legacy/ui/items/KuiItemEx.h"

#include <vector>

#include "core/UiSound.h"
#include "legacy/game/KgameWorld.h"
#include "legacy/ui/items/ItemActions.h"
#include "legacy/ui/items/ItemPopups.h"
#include "world/figures/KNpc.h"
#include "world/items/Places.h"
#include "world/player/KPlayer.h"
#include "world/shell/Core.h"
#include "world/shell/CoreShell.h"
#include "world/shell/Globals.h"

namespace {

constexpr int kBagRoom = 0, kCompanionRoom = 5;
constexpr int kSecondsBetweenActions = 3;

}  // namespace

void KgameWorld::mItemExCallback(Node*) {
  UiSoundPlay_Ui(2);
  if (isOpen(slot::kCompanionBag)) return close(slot::kCompanionBag);
  open(slot::kCompanionBag, KuiItemEx::create());
}
void KgameWorld::UpdateItemEx(KUiObjAtRegion* object, int placed) {
  if (auto* const bag = dialog<KuiItemEx>(slot::kCompanionBag)) bag->UpdateItem(object, placed);
}

KuiItemEx::~KuiItemEx() = default;

KuiItemEx* KuiItemEx::create() { return make<KuiItemEx>(); }

bool KuiItemEx::init() {
  const Size screen = app().screen.visibleSize();
  const auto picture = [](const char* name) {
    return "\\spr\\ui3\\older\\companion" + std::string(name) + ".spr";
  };
  if (!OlderDialog::init({.panel = picture(""),
                          .at = {screen.width / 2 - 200, screen.height / 2 + 30},
                          .modal = false,
                          .movable = true}))
    return false;
  const Size size = panel().size();
  m_list = panel().add(
      CellList::create({.columns = 5, .rows = 6, .pitch = 34, .cell = 32, .container = Container::kCompanion},
                       {size.width - 40, size.height - 170}),
      {20, 110}, 1);
  // With this anchor the position is the list's lower left corner: 110 below it and 60 above it
  // stay free for the keys and the panel's edge, since the list is 170 lower than the panel.
  m_list->setAnchor({0, 0});
  m_list->grid().tapped = [this](OlderCell& cell) { showItemPopups(*this, cell.tapped(), 0); };
  addButton(picture("_take"), {size.width / 2 - 60, 70}, [this] { quCallBackFunc(); });
  addButton(picture("_drop"), {size.width / 2, 70}, [this] { qiCallBackFunc(); });
  addButton(picture("_tidy"), {size.width / 2 + 60, 70}, [this] { zenliCallBackFunc(); });
  panel().add(Button::create("close.png", "close.png"), {size.width / 2, 30}, 1)->whenClicked([this] {
    buttonCallBackFunc();
  });
  // Must come after m_list is set, because UpdateData writes to its grid at once.
  UpdateData();
  return true;
}

void KuiItemEx::UpdateData() {
  // The first query, without a buffer, gives the number of items, and the second fills a buffer of
  // that size. A negative answer counts as no items, which empties the grid.
  std::vector<KUiObjAtPlace> items(static_cast<size_t>(std::max(0, query(Query::CompanionItems))));
  if (!items.empty()) query(Query::CompanionItems, items.data(), static_cast<int>(items.size()));
  m_list->grid().show(items);
}

void KuiItemEx::UpdateItem(const KUiObjAtRegion* object, int placed) {
  if (!object) return UpdateData();
  if (placed) {
    m_list->grid().place({*object, Container::kCompanion});
  } else {
    // Removal goes by the item's index alone; the place in the object isn't needed.
    m_list->grid().remove(object->index);
  }
}

const KUiItemdObject* KuiItemEx::chosen() {
  const OlderCell* const cell = m_list->grid().chosen();
  // An m_ExItemId of 0 means that the companion's bag isn't open. That message goes before the one
  // for a missing choice.
  const bool isOpen = Player[1].npc().m_ExItemId != 0;
  if (!cell || !isOpen) {
    ccMessageBox_new(coreText(isOpen ? "Item_Miss_Error" : "Item_Error").c_str(), "", false, 1);
    return nullptr;
  }
  const int now = query(Query::WorldSeconds);
  // Too early a press is dropped without a message. The pause is shared by the three keys: after
  // taking at 50, dropping at 52 does nothing and at 53 it works. The start value of -100 lets the
  // first press through even at clock 0.
  if (now - m_lastAction < kSecondsBetweenActions) return nullptr;
  m_lastAction = now;
  return &cell->object;
}

void KuiItemEx::quCallBackFunc() {
  if (const KUiItemdObject* const item = chosen()) itemAction::move(*item, Container::kCompanion, kBagRoom);
}
void KuiItemEx::qiCallBackFunc() {
  if (const KUiItemdObject* const item = chosen()) itemAction::throwAway(*item);
}
void KuiItemEx::zenliCallBackFunc() {
  // Source and target are both the companion's bag, so the item only changes its place there. Only
  // the chosen item moves, not the whole bag.
  if (const KUiItemdObject* const item = chosen())
    itemAction::move(*item, Container::kCompanion, kCompanionRoom);
}
