#include "older/windows/trade/KuiPlayerShop.h"

#include "core/text/Translate.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemPopups.h"
#include "older/windows/items/KuiItemdesc.h"
#include "older/windows/kit/Markup.h"
#include "older/world/items/Places.h"
#include "older/world/items/StallRequests.h"
#include "older/world/shell/CoreShell.h"

namespace {

constexpr int kPopupTag = 1001;

}  // namespace

void KgameWorld::OpenPlayerShopDialog(KUiPlayerItem* owner) {
  if (owner) open(slot::kOthersStall, KuiPlayerShop::create(*owner));
}
void KgameWorld::UpPlayerShopData() {
  if (auto* const shop = dialog<KuiPlayerShop>(slot::kOthersStall)) shop->UpdateItem();
}
void KgameWorld::ClosePlayerShop() { close(slot::kOthersStall); }

KuiPlayerShop::~KuiPlayerShop() = default;

KuiPlayerShop* KuiPlayerShop::create(const KUiPlayerItem& owner) { return make<KuiPlayerShop>(owner); }

bool KuiPlayerShop::init(const KUiPlayerItem& owner) {
  using namespace panelSize;
  if (!OlderDialog::init({.panel = "\\spr\\ui3\\UiPlayerShop\\UiPlayerShop.spr",
                          .at = {W / 2 - 270, H / 2},
                          .modal = false,
                          .movable = true}))
    return false;
  const Size size = panel().size();
  Label* const title = addText(translate(owner.name), {size.width / 2, size.height - 67}, 16);
  title->setStyle(olderText(kYellow, 16));
  title->shrinkToWidth(size.width - 40);
  m_goods = panel().add(CellGrid::create({.cell = 51, .gap = 5, .container = Container::kShop}),
                        {31, size.height - 95}, 1);
  m_goods->tapped = [this](OlderCell& cell) {
    removeChild(kPopupTag);
    KuiItemdesc* const popup = createItemPopup(
        cell.tapped(), [] {}, 1);
    if (popup) addChild(popup, 2, kPopupTag);
  };
  addButton("\\ui\\item\\btn_close_big.spr", {size.width / 2, 20}, [this] {
    // Only here: when another stall replaces this one, its goods have arrived already.
    ask(request::CloseStallView{});
    if (g_GameWorld) g_GameWorld->setPaintDinhGia(false);
    buttonCallBackFunc();
  });
  UpdateItem();
  return true;
}

void KuiPlayerShop::UpdateItem() {
  m_goods->freeAllPosition();
  for (const KUiObjAtRegion& one : ask(query::StallGoods{})) m_goods->place({one, Container::kShop});
}
