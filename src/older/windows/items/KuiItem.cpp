/*
 * Runs the window of the player's bag: a grid of items, amounts of money, and buttons that act on
 * the chosen item. init() builds the grid and then the keys; after that update() keeps amounts,
 * action keys and colors current, while UpdateItem() brings in single changes. A tap chooses an
 * item for the action keys and opens its popups; a drag ends in drop(), move() or throwAway(),
 * depending on where it is let go. Moves are requests, and m_dropped remembers the squares they
 * aim at until the item is reported there or time runs out.
 */
#include "older/windows/items/KuiItem.h"

#include <algorithm>

#include "core/UiSound.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ContainerWindow.h"
#include "older/windows/items/ItemActions.h"
#include "older/windows/items/ItemPopups.h"
#include "older/windows/items/KuiBtnControl.h"
#include "older/windows/items/KuiItemEx.h"
#include "older/windows/items/KuiItemdesc.h"
#include "older/windows/items/KuigetMoney.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/autoplay/OwnItems.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr int kSecondsBetweenArranging = 5;
constexpr int kMoneyTag = 1003;

using namespace panelSize;
constexpr PanelPlace kPanel{W / 2, H / 2 + 30};  // the middle of its left edge, on the screen
constexpr float kGridTop = 72;
constexpr PanelArea kList{{27, 143}, W - 40, H - 215};
constexpr PanelPlace kMoney{60, 128}, kXu{60, 105}, kPoints{60, 88};
constexpr PanelPlace kQuickItems{W / 2 + 56, 113}, kCompanion{40, 75}, kArrange{W / 2, 73}, kClose{W / 2, 45};
constexpr PanelArea kActions{{W - 15, H / 2 - 130}, 42, H - 200};

KuiItem::Style plainStyle() {
  return {.panel = "\\spr\\Ui3\\道具\\道具面板3.spr",
          .at = kPanel,
          .anchor = {0, 0.5f},
          .items = plainItemArea(kGridTop, kList)};
}

bool overlap(const KUiObjAtPlace& a, const KUiObjAtPlace& b) {
  // Boxes that merely touch don't overlap: with x 0 and width 2, the squares 0 and 1 are covered,
  // and a neighbor at x 2 is free to lie there.
  return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}

// Why the player's things may not be moved now; "": they may.
std::string whyItemsStay() {
  const KPlayer& player = Player[1];
  // The stall is looked at first, so its text wins if the goods are held back as well.
  if (NpcSet->GetNPCBaiTan(player.m_nNpcIndex) == 1) return "Không thể di chuyển vật phẩm khi đang bày bán!";
  return itemAction::areGoodsHeldBack() ? coreText("Chest_NotUnlockYet") : "";
}

}  // namespace

void KgameWorld::mItemsCallback(Node*) {
  // Beside the player's own stall, or if the gift window and the bag are both open, the same
  // button closes the bag.
  if (isOpen(slot::kOwnStall) || (isOpen(slot::kGive) && isOpen(slot::kBag))) return close(slot::kBag);
  UiSoundPlay_Ui(kClickSound);
  open(slot::kBag, KuiItem::create());
}

KuiItem::~KuiItem() = default;

KuiItem* KuiItem::create() { return make<KuiItem>(plainStyle()); }

bool KuiItem::init(const Style& style) {
  m_style = style;
  if (!OlderDialog::init(
          {.panel = style.panel, .at = style.at, .anchor = style.anchor, .modal = false, .movable = true}))
    return false;
  // The order matters: addDialogData() reads m_style, and addKeys() asks the finished grid whether
  // it is a list.
  addDialogData();
  addKeys();
  return true;
}

void KuiItem::addDialogData() {
  // Without the core there is no grid, which is why the other methods test m_grid before they use
  // it.
  if (!g_pCoreShell) return;
  ItemArea area = m_style.items;
  area.look.container = Container::kBag;
  m_grid = area.addTo(panel());
  m_grid->tapped = [this](OlderCell& cell) { onTouchItem(cell); };
  m_grid->moved = [this](OlderCell& cell, int column, int row) { drop(cell, column, row); };
  m_grid->droppedOutside = [this](OlderCell& cell, Vec2 at, int column, int row) {
    const auto* const companion = g_GameWorld ? g_GameWorld->dialog<KuiItemEx>(slot::kCompanionBag) : nullptr;
    // The bag's own panel goes first where the two panels overlap. An item let go over some other
    // window stays where it is; only one that hits no window is thrown away.
    if (panel().covers(at)) {
      drop(cell, column, row);
    } else if (companion && companion->panel().covers(at)) {
      move(&cell, itemRoom::kCompanion, m_toCompanion);
    } else if (!itemAction::isWindowAt(at)) {
      throwAway(cell);
    }
  };
  UpdateData();
}

void KuiItem::addKeys() {
  const Size size = panel().size();
  m_money = addAmount(kMoney, kWhite);
  m_xu = addAmount(kXu, kWhite);
  m_task = addAmount(kPoints, kWhite);
  addButton("\\spr\\Ui3\\道具\\道具－关闭.spr", kClose, [this] { buttonCallBackFunc(); });
  // Both buttons are placed at kClose; this one then moves left by its own width and a gap of 5.
  if (Button* const store =
          addButton("\\spr\\Ui3\\道具\\道具－存钱.spr", kClose, [this] { saveMoneyCallBackFunc(); }))
    store->setPosition(store->position() - Vec2{5 + store->size().width, 0});
  addButton("\\spr\\Ui3\\主界面\\图标\\zenglibtn.spr", kArrange, [this] { zhengCallBackFunc(); });
  if (OlderButton* const quick =
          addButton("\\spr\\Ui3\\主界面\\图标\\快捷栏.spr", kQuickItems, [this] { kuaiCallBackFunc(); }))
    quick->setSound(kPlacedSound);
  if (Button* const companion = addButton("\\spr\\Ui3\\买卖\\新奇珍阁界面\\通用的二字标签.spr", kCompanion,
                                          [this] { touchBtnEvent_zimudai(); })) {
    const bool isList = m_grid && m_grid->look().packed;
    companion->setSize({60, isList ? 30.f : 27.f});
    companion->setTitle(coreText("Btn_Bag"), {.size = isList ? 16.f : 14.f, .font = _language_FontPath});
    companion->title()->shrinkToWidth(50);
  }
  const Rect actions = kActions.on(size);
  m_actions = panel().add(KuiBtnControl::create({actions.width, actions.height}), {actions.x, actions.y});
}

void KuiItem::update(float) {
  // Beside a shop or another window, items are only tapped.
  if (m_grid) m_grid->setDraggable(nOpenUiState <= OpenUi::kCompanionBag);
  if (m_actions) m_actions->followWindows();
  const KPlayer& own = Player[1];
  const std::array abilities{own.npc().m_Level, own.m_nCurStrength, own.m_nCurDexterity, own.m_nCurVitality,
                             own.m_nCurEnergy};
  // These values decide what the player can wear, so a change in one of them can alter the color
  // of cells whose items haven't changed. The exchange stores the new values and compares the old
  // ones in one go.
  if (std::exchange(m_abilities, abilities) != abilities && m_grid) m_grid->refreshAll();
  showMoney();
}

Label* KuiItem::addAmount(PanelPlace at, engine::Color3B color, bool outlined) {
  Label* const label = addText("", at, static_cast<float>(__FontSize), color);
  // Anchored at its lower left corner, an amount grows to the right as it gets more digits.
  label->setAnchor({0, 0});
  if (outlined) {
    TextStyle style = label->style();
    style.outline = 2;
    label->setStyle(style);
  }
  return label;
}

void KuiItem::showMoney() {
  // The three labels are made together in addKeys(), so the first one stands for all.
  if (!m_money || !g_pCoreShell) return;
  m_money->setText(std::to_string(ask(query::Money{})));
  m_xu->setText(std::to_string(ask(query::Xu{})));
  m_task->setText(std::to_string(Player[1].m_cTask.GetSaveVal(TaskValue::kBattlePoints)));
}

void KuiItem::UpdateData() {
  if (m_grid) m_grid->show(ask(query::Items{Place::Bag}));
}

void KuiItem::UpdateItem(const KUiObjAtRegion* object, int placed) {
  if (!m_grid) return;
  if (!object) return UpdateData();
  m_grid->change(*object, placed);
  // The item has been reported in its place, so the squares that were kept for it are no longer
  // pending; the grid knows them now.
  if (placed) std::erase_if(m_dropped, [object](const Drop& drop) { return drop.to.index == object->index; });
  // An item that has left must not remain the target of the action keys.
  if (m_actions && !placed) m_actions->forget(object->index);
}

void KuiItem::UpdateItemOrDer(int item, int, bool covered) {
  // An item without a cell, or a bag without a grid, is passed over.
  if (OlderCell* const cell = m_grid ? m_grid->cellOf(item) : nullptr) cell->setCovered(covered);
}

void KuiItem::onTouchItem(OlderCell& cell) {
  const KUiItemdObject tapped = cell.tapped();
  if (m_actions) m_actions->UpItemData(&tapped);
  showItemPopups(*this, tapped, ItemView::Own);
}

void KuiItem::touchedBeside(const Touch&) {
  if (m_grid) m_grid->choose(nullptr);
  if (m_actions) m_actions->UpItemData(nullptr);
}

bool KuiItem::HasItemAtGrid(Place place, const KUiObjAtPlace& squares) {
  return findOwnItem([&](const KItem& item, const ItemListEntry& at) {
    // The item's own old squares don't count, so one that is 2 wide can be moved by a single
    // column.
    return Place{at.nPlace} == place && at.nIdx != squares.index &&
           overlap(squares, {.x = at.nX, .y = at.nY, .width = item.Width, .height = item.Height});
  });
}

void KuiItem::drop(OlderCell& cell, int column, int row) {
  if (const std::string why = whyItemsStay(); !why.empty()) return showBox(why);
  // Something already in the hand is laid down before the dragged item, so its size decides which
  // squares are needed.
  const int hand = Player[1].m_ItemList.m_Hand, item = hand ? hand : cell.object.index;  // what is laid down
  const KUiItemdObject& dragged = cell.object;
  KUiObjAtPlace to{.index = item, .width = Item[item].Width, .height = Item[item].Height};
  // Keeps the whole item on the grid: with 6 columns, an item 2 wide let go at column 5 goes to 4.
  // The inner max() holds the upper limit at 0 or more if the item is wider than the grid, as
  // clamp() needs limits in order.
  to.x = std::clamp(column, 0, std::max(m_grid->look().columns - to.width, 0));
  to.y = std::clamp(row, 0, std::max(m_grid->look().rows - to.height, 0));
  // Let go where it was, the item needs no request; one from the hand still has to be laid down.
  if (!hand && to.x == dragged.x && to.y == dragged.y) return;
  // On a square that is taken, or soon will be, it would stay in the hand, where no window shows it.
  constexpr int kSecondsToAnswer = 3;
  const int now = ask(query::WorldSeconds{});
  // A drop without an answer blocks its squares for 3 seconds: one made at 10 is given up at 13.
  // Otherwise a refused move would keep them taken for good.
  std::erase_if(m_dropped, [now](const Drop& drop) { return now - drop.at >= kSecondsToAnswer; });
  // Pending drops are compared without regard to the item, so a second drag of the same one onto
  // its awaited squares is ignored too.
  if (HasItemAtGrid(Place::Bag, to) ||
      std::ranges::any_of(m_dropped, [&to](const Drop& drop) { return overlap(drop.to, to); }))
    return;
  if (!Player[1].m_ItemList.m_bLockOperation) m_dropped.push_back({to, now});  // else nothing is sent
  ask(request::PutItem{dragged.index, to.x, to.y});
}

void KuiItem::throwAway(const OlderCell& cell) {
  if (const std::string why = whyItemsStay(); !why.empty()) return showBox(why);
  const KItem& item = Item[cell.object.index];
  // The lock is named first, so a locked gold item gives ThrowError1.
  const char* const refusal = item.LockState                      ? "ThrowError1"
                              : item.IsGold() || item.IsPlatina() ? "ThrowError2"
                                                                  : nullptr;
  if (refusal) return replaceBox(coreText(refusal));
  itemAction::letGo(cell.object.index);
}

void KuiItem::move(const OlderCell* cell, int room, PressGuard& guard) {
  // The test for a missing cell comes first, since the lines below read the cell. The companion's
  // bag also needs a nonzero m_ExItemId, which the quick items don't.
  const char* const refusal = !cell ? "Item_Miss_Error"
                              : room == itemRoom::kCompanion && !Player[1].npc().m_ExItemId ? "Item_Bag_Error"
                                                                                            : nullptr;
  if (refusal) return replaceBox(coreText(refusal));
  // The guard belongs to the destination: dragging to the companion's bag and its button share
  // m_toCompanion, so one can hold back the other.
  if (!guard.accepts(cell->object.index)) return;
  ask(request::MoveItem{cell->object.in(Container::kBag), room});
}

void KuiItem::kuaiCallBackFunc() { move(chosen(), itemRoom::kQuickItems, m_toQuickItems); }
void KuiItem::touchBtnEvent_zimudai() { move(chosen(), itemRoom::kCompanion, m_toCompanion); }

void KuiItem::chuanCallBackFunc() {
  const OlderCell* const cell = chosen();
  if (!cell) return replaceBox(coreText("Item_Miss_Error"));
  const KUiItemdObject object = cell->object;
  m_grid->choose(nullptr);
  if (Item[object.index].Genre == ItemGenre::kEquipment && ask(query::IsAutomatic{}))
    return replaceBox(coreText("Item_Auto_Error"));
  itemAction::use(object);
}

void KuiItem::zhengCallBackFunc() {
  if (m_style.items.list) {  // a list only closes its gaps
    if (m_listing.accepts()) UpdateData();
    return;
  }
  const int now = ask(query::WorldSeconds{});
  // The limit is included: after arranging at 100, a press at 105 is still refused and one at 106
  // goes through.
  if (m_arranged && now - m_arranged <= kSecondsBetweenArranging)
    return showBox("Thao tác quá nhanh, thử lại sau 5 giây!", "Warring");
  // Nothing is sent if it is refused or while an answer is awaited.
  if (ask(request::ArrangeBag{}) && !Player[1].m_ItemList.m_bLockOperation) m_arranged = now;
}

void KuiItem::saveMoneyCallBackFunc() {
  // The old money window goes first, so repeated presses don't stack several under the same tag.
  removeChild(kMoneyTag);
  addChild(KuigetMoney::create(KuigetMoney::kStore), 2, kMoneyTag);
}
