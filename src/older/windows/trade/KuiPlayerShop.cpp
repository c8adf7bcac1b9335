/*
 * Shows what another player's stall offers and lets one item at a time be looked at. The game
 * layer opens, refreshes and closes the window through its slot, and UpdateItem() fills the grid
 * from the goods that the world holds. Those goods are shared by successive windows, so onExit()
 * lets go of them only if no newer window took over.
 */
#include "older/windows/trade/KuiPlayerShop.h"

#include "core/text/Translate.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemPopups.h"
#include "older/windows/items/KuiItemdesc.h"
#include "older/windows/kit/Markup.h"
#include "older/world/items/Places.h"
#include "older/world/items/StallRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using namespace panelSize;

constexpr int kPopupTag = 1001;
constexpr PanelPlace kTitle{180, H - 77}, kGoods{31, H - 95}, kClose{W / 2, 20};

}  // namespace

void KgameWorld::OpenPlayerShopDialog(KUiPlayerItem* owner) {
  if (!owner) return;
  // The old window is told before the new one takes the slot; otherwise its onExit() could close
  // the view that the new window needs.
  if (auto* const last = dialog<KuiPlayerShop>(slot::kOthersStall)) last->keepGoods();
  open(slot::kOthersStall, KuiPlayerShop::create(*owner));
}
void KgameWorld::UpPlayerShopData() {
  if (auto* const shop = dialog<KuiPlayerShop>(slot::kOthersStall)) shop->UpdateItem();
}
void KgameWorld::ClosePlayerShop() {
  // The message comes before close(), while the slot still tells whether a stall was open; without
  // one the player hears nothing.
  if (isOpen(slot::kOthersStall)) tellPlayer("Sạp hàng này đã đóng.");
  close(slot::kOthersStall);
}

KuiPlayerShop::~KuiPlayerShop() = default;

void KuiPlayerShop::onExit() {
  if (!m_keepsGoods) ask(request::CloseStallView{});
  OlderDialog::onExit();
}

KuiPlayerShop* KuiPlayerShop::create(const KUiPlayerItem& owner) { return make<KuiPlayerShop>(owner); }

bool KuiPlayerShop::init(const KUiPlayerItem& owner) {
  if (!OlderDialog::init({.panel = "\\spr\\ui3\\UiPlayerShop\\UiPlayerShop.spr",
                          .at = {W / 2 - 270, H / 2},
                          .movable = true}))
    return false;
  Label* const title = addText(translate(owner.name), kTitle, 16);
  title->setStyle(olderText(kYellow, 16));
  title->setAnchor({0.5f, 0});
  title->shrinkToWidth(panel().size().width - 40);
  m_goods = panel().add(CellGrid::create({.cell = 51, .gap = 5, .container = Container::kShop}),
                        kGoods.on(panel().size()), 1);
  m_goods->tapped = [this](OlderCell& cell) {
    // Removing the last popup first keeps a single one under the tag.
    removeChild(kPopupTag);
    KuiItemdesc* const popup = createItemPopup(cell.tapped(), {}, ItemView::Own);
    if (popup) addChild(popup, 2, kPopupTag);
  };
  addButton("\\ui\\item\\btn_close_big.spr", kClose, [this] { buttonCallBackFunc(); });
  UpdateItem();
  return true;
}

void KuiPlayerShop::UpdateItem() {
  // The grid is emptied first, so goods that are gone from the new list don't stay visible.
  m_goods->freeAllPosition();
  for (const KUiObjAtRegion& one : ask(query::StallGoods{})) m_goods->place({one, Container::kShop});
}
