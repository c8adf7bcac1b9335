/*
 * Shows the items and the money that the storage holds, and opens two windows from there: one that
 * asks for an amount and one with the boxes that extend the storage. KgameWorld opens it together
 * with the bag and passes on changes to items, which the window takes only if it shows the place
 * they belong to. While the extra boxes are open the bag is put away, and closing them brings it
 * back.
 */
#include "older/windows/items/KuistoreBox.h"

#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/items/KuiItemKuo.h"
#include "older/windows/items/KuigetMoney.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"

namespace {

using namespace panelSize;
constexpr PanelPlace kPanel{W / 2 - 40, H / 2 + 45};  // the middle of its right edge, on the screen
constexpr float kGridTop = 72;
constexpr PanelArea kList{{27, 106}, W - 40, H - 179};  // above the money
constexpr PanelPlace kMoney{60, 88}, kBoxes{W / 2 + 65, 75}, kTakeMoney{W / 2 - 50, 48},
    kClose{W / 2 + 50, 48};

constexpr char kPictures[] = "\\spr\\ui3\\older\\store";

}  // namespace

void KgameWorld::openStorebox() {
  open(slot::kStorage, KuistoreBox::create());
  open(slot::kBag, KuiItem::create());
  // The storage is tied to the bag only after both have been opened; openboxCallBackFunc repeats
  // this when the bag returns.
  closeWithBag(slot::kStorage);
}
void KgameWorld::UpdateStoreBox(KUiObjAtRegion* object, int placed) {
  if (auto* const box = dialog<KuistoreBox>(slot::kStorage)) box->UpdateItem(object, placed);
}
void KgameWorld::UpdateExBox(KUiObjAtRegion* object, int placed, int container) {
  if (auto* const box = dialog<KuistoreBox>(slot::kStorage)) box->UpdateExItem(object, placed, container);
}

KuistoreBox::~KuistoreBox() = default;

KuistoreBox* KuistoreBox::create() {
  return make<KuistoreBox>(Style{.panel = kPictures + std::string(".spr"),
                                 .at = kPanel,
                                 .items = plainItemArea(kGridTop, kList),
                                 .money = kMoney,
                                 .moneySize = 12,
                                 .moneyColor = kWhite});
}

bool KuistoreBox::init(const Style& style) {
  if (!OlderDialog::init({.panel = style.panel, .at = style.at, .anchor = {1, 0.5f}, .movable = true}))
    return false;
  m_money = addText("", style.money, style.moneySize, style.moneyColor);
  // Anchored at its lower left corner, the text grows to the right as the amount gets longer.
  m_money->setAnchor({0, 0});
  addItems(style.items, Place::Storage);
  // Virtual, as is amountText, so a derived window can have other keys and another wording of the
  // amount but keep the rest of this setup.
  addKeys();
  return true;
}

void KuistoreBox::addKeys() {
  const std::string pictures = kPictures;
  addItemKeys(pictures);
  addButton(pictures + "_money.spr", kTakeMoney, [this] { getmoneyCallBackFunc(); });
  addButton(pictures + "_close.spr", kClose, [this] { buttonCallBackFunc(); });
  addButton(pictures + "_box.spr", kBoxes, [this] { openboxCallBackFunc(); });
}

std::string KuistoreBox::amountText(int money) const { return std::to_string(money); }

void KuistoreBox::update(float) {
  // The amount is read from the storage's room at each update, so no one has to report a change of
  // it.
  if (m_money && g_pCoreShell)
    m_money->setText(
        amountText(Player[1].m_ItemList.m_Room[static_cast<size_t>(infoOf(Place::Storage)->room)].m_nMoney));
}

void KuistoreBox::UpdateItem(const KUiObjAtRegion* object, int placed) {
  // The grid can show another place than the storage; changes to the storage must not end up in
  // its cells then.
  if (shownPlace() == Place::Storage) ContainerWindow::UpdateItem(object, placed);
}

void KuistoreBox::UpdateExItem(const KUiObjAtRegion* object, int placed, int container) {
  // The window of extra boxes, if open, compares the container itself. This window then does the
  // same for its own grid, since it may show one of those boxes.
  if (auto* const boxes = panel().child<KuiItemKuo>(kBoxesTag)) boxes->UpdateItem(object, placed, container);
  if (container == infoOf(shownPlace())->container) ContainerWindow::UpdateItem(object, placed);
}

void KuistoreBox::askMoney(int direction) {
  // Removes an earlier question first, so there is one at most and it has the direction asked for
  // last.
  removeChild(kMoneyTag);
  KuigetMoney* const box = KuigetMoney::create(direction);
  if (!box) return;
  const Rect own = panel().box();  // the bag would cover the box in the middle of the screen
  // Centres the question on this panel: x 100 and width 300 give 250.
  box->panel().setPosition({own.x + own.width / 2, own.y + own.height / 2});
  addChild(box, 2, kMoneyTag);
}
void KuistoreBox::getmoneyCallBackFunc() { askMoney(KuigetMoney::kWithdraw); }
void KuistoreBox::sendMoneyCallBackFunc() { askMoney(KuigetMoney::kStore); }

void KuistoreBox::openboxCallBackFunc() {
  // Another press while the boxes are open changes nothing.
  if (panel().child(kBoxesTag)) return;
  KuiItemKuo* const boxes = KuiItemKuo::create();
  if (!boxes) return;
  // As a child of the panel, the boxes move and disappear with it.
  panel().addChild(boxes, 2, kBoxesTag);
  if (!g_GameWorld) return;
  g_GameWorld->open2CloseItemPad(false);
  boxes->setcoloseButton([](Node*) {
    // Checked again because this runs later, when the world may be gone.
    if (!g_GameWorld) return;
    g_GameWorld->open2CloseItemPad(true);
    g_GameWorld->closeWithBag(slot::kStorage);
  });
}
