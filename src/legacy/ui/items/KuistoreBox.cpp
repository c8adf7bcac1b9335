/*
 * Shows one of up to four storage boxes at a time, together with the stored money. m_box selects
 * an entry of kBoxes, which ties together the query that reads a box and the container its changes
 * are reported under. UpdateData reads the whole shown box, while UpdateItem applies single
 * changes and ignores those of other boxes, which are read when showBox turns to them. The money
 * is read again with each update instead of being reported.
 */
#include "legacy/ui/items/KuistoreBox.h"

#include "legacy/game/KgameWorld.h"
#include "legacy/ui/items/ItemActions.h"
#include "legacy/ui/items/ItemPopups.h"
#include "legacy/ui/items/KuiItem.h"
#include "legacy/ui/items/KuigetMoney.h"
#include "world/figures/KNpc.h"
#include "world/items/KItem.h"
#include "world/items/Places.h"
#include "world/messages/Senders.h"
#include "world/player/KPlayer.h"
#include "world/shell/ClientValues.h"
#include "world/shell/Core.h"
#include "world/shell/CoreShell.h"
#include "world/shell/Globals.h"

namespace {

struct Box {
  Query items;
  int container;
  Place place;
};
// The index here is the box number used by m_box and showBox, so the order matters: 0 is the
// ordinary storage, and 1 to 3 are the boxes a player may have in addition.
constexpr Box kBoxes[] = {{Query::StorageItems, Container::kStorage, Place::Storage},
                          {Query::BoxItems1, Container::kBox1, Place::Box1},
                          {Query::BoxItems2, Container::kBox2, Place::Box2},
                          {Query::BoxItems3, Container::kBox3, Place::Box3}};
constexpr int kMoneyTag = 1002;
constexpr int kSecondsBetweenArranging = 3;

std::string plainKey(const char* name) { return "\\spr\\ui3\\older\\store_" + std::string(name) + ".spr"; }

}  // namespace

void KgameWorld::openStorebox() {
  open(slot::kStorage, KuistoreBox::create());
  // The bag opens along with the storage, as items are moved between the two.
  open(slot::kBag, KuiItem::create(1));
}
void KgameWorld::UpdateStoreBox(KUiObjAtRegion* object, int placed) {
  // This report carries no container and stands for box 0; changes of the further boxes come
  // through UpdateExBox.
  if (auto* const box = dialog<KuistoreBox>(slot::kStorage))
    box->UpdateItem(object, placed, Container::kStorage);
}
void KgameWorld::UpdateExBox(KUiObjAtRegion* object, int placed, int container) {
  if (auto* const box = dialog<KuistoreBox>(slot::kStorage)) box->UpdateItem(object, placed, container);
}

KuistoreBox::~KuistoreBox() = default;

KuistoreBox* KuistoreBox::create() {
  const Size screen = app().screen.visibleSize();
  return make<KuistoreBox>(Style{.panel = "\\spr\\ui3\\older\\store.spr",
                                 .at = {screen.width / 2 - 200, screen.height / 2 + 30},
                                 .list = {20, 120, 170, 220},
                                 .moneyAt = {60, 88},
                                 .grid = {.columns = 5, .rows = 12, .pitch = 34, .cell = 32}});
}

bool KuistoreBox::init(const Style& style) {
  if (!OlderDialog::init({.panel = style.panel, .at = style.at, .modal = false, .movable = true}))
    return false;
  m_money = addText("", style.moneyAt, static_cast<float>(__FontSize), kYellow);
  m_money->setAnchor({0, 0});
  m_list = panel().add(CellList::create(style.grid, {style.list.width, style.list.height}),
                       {style.list.x, style.list.y}, 1);
  m_list->setAnchor({0, 0});
  m_list->grid().tapped = [this](OlderCell& cell) { showItemPopups(*this, cell.tapped(), 0); };
  addKeys();
  UpdateData();
  return true;
}

void KuistoreBox::addKeys() {
  const Size size = panel().size();
  addButton(plainKey("money"), {size.width / 2 - 50, 48}, [this] { getmoneyCallBackFunc(); });
  addButton(plainKey("close"), {size.width / 2 + 50, 48}, [this] { buttonCallBackFunc(); });
  addButton(plainKey("tidy"), {size.width / 2, 20}, [this] { zenliCallBackFunc(); });
  addButton(plainKey("take"), {size.width / 2 + 60, 20}, [this] {
    constexpr int kBagRoom = 0;
    // The item's own container is the source, so the key works for whichever box is shown.
    // UpdateData and UpdateItem set it when they place the item.
    if (const OlderCell* const cell = m_list->grid().chosen())
      itemAction::move(cell->object, cell->object.container, kBagRoom);
  });
  addButton(plainKey("drop"), {size.width / 2 - 60, 20}, [this] { diuCallBackFunc(); });
  addButton(plainKey("box"), {size.width / 2 + 65, 75}, [this] {
    // Steps through the boxes and returns to the first when the next one is refused. A player with
    // boxes 0 and 1 sees 0, 1, 0; one with all four goes from 3 back to 0.
    if (!showBox(m_box + 1)) showBox(0);
  });
}

void KuistoreBox::diuCallBackFunc() {
  const OlderCell* const cell = m_list->grid().chosen();
  if (!cell) return ccMessageBox_new("Hãy chọn vật phẩm", "", false, 1);
  const KItem& item = Item[cell->object.index];
  // Items that expire and bound items are refused here, before anything is sent. For the others no
  // question follows: the press throws the item away.
  if (item.ExpireYear > 0 || item.Bound) return ccMessageBox_new("Không thể vứt", "", false, 1);
  // The index finds the item in the client's own table, while the call names it by its ServerId.
  Player[1].AutoAwayItem(item.ServerId, false, 0);
}

std::string KuistoreBox::amountText(int money) const { return std::to_string(money); }

void KuistoreBox::update(float) {
  // The amount is that of the ordinary storage room, whichever box is shown.
  if (m_money && g_pCoreShell)
    m_money->setText(
        amountText(Player[1].m_ItemList.m_Room[static_cast<size_t>(infoOf(Place::Storage)->room)].m_nMoney));
}

bool KuistoreBox::showBox(int number) {
  // m_ExBoxId is the highest box number the player may open: with 1, boxes 0 and 1 pass and 2 is
  // refused. A refusal leaves m_box and the grid as they were, and the check of the table's size
  // keeps kBoxes[m_box] in range.
  if (number < 0 || number >= static_cast<int>(std::size(kBoxes)) || number > Player[1].npc().m_ExBoxId)
    return false;
  m_box = number;
  UpdateData();
  return true;
}

void KuistoreBox::UpdateData() {
  if (!m_list) return;
  const Box& box = kBoxes[m_box];
  // Asks for the number first and then for the items, with negative numbers taken as an empty box.
  std::vector<KUiObjAtPlace> items(static_cast<size_t>(std::max(0, query(box.items))));
  if (!items.empty()) query(box.items, items.data(), static_cast<int>(items.size()));
  // Clearing first matters when the box changes, since the cells still hold the items of the box
  // shown before.
  m_list->grid().clear();
  for (const KUiObjAtPlace& item : items) m_list->grid().place({item, box.container});
}

void KuistoreBox::UpdateItem(const KUiObjAtRegion* object, int placed, int container) {
  if (!m_list || container != kBoxes[m_box].container) return;  // a box that isn't shown
  if (!object) return UpdateData();
  if (placed) {
    m_list->grid().place({*object, container});
  } else {
    m_list->grid().remove(object->index);
  }
}

void KuistoreBox::askMoney(int direction) {
  // Removes an earlier amount window with the same tag, so that a second press doesn't stack
  // another on top.
  removeChild(kMoneyTag);
  addChild(KuigetMoney::create(direction), 2, kMoneyTag);
}
void KuistoreBox::getmoneyCallBackFunc() { askMoney(KuigetMoney::kWithdraw); }
void KuistoreBox::sendMoneyCallBackFunc() { askMoney(KuigetMoney::kStore); }

void KuistoreBox::zenliCallBackFunc() {
  const int now = query(Query::WorldSeconds);
  // Presses within three seconds of the last accepted one are dropped silently.
  if (now - m_arranged < kSecondsBetweenArranging) return;
  m_arranged = now;
  UpdateData();
}
