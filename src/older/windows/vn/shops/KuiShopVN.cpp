#include "older/windows/vn/shops/KuiShopVN.h"

#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/windows/vn/items/KuiItemVN.h"

namespace {

constexpr float kLeft = 40;

}  // namespace

void KgameWorldVN::openNpcshop(int shop) {
  open(slot::kNpcShop, KuiShopVN::create(shop));
  open(slot::kBag, KuiItemVN::create(1));
}

KuiShopVN::~KuiShopVN() = default;

KuiShopVN* KuiShopVN::create(int shop) {
  return make<KuiShopVN>(shop, Style{.panel = "\\ui\\shop\\shopbox.spr",
                                     .at = {kLeft, panelSize::H / 2},
                                     .anchor = {0, 0.5f},
                                     .gridCorner = {30, 59},
                                     .grid = {.columns = 5, .rows = 6, .cell = 51, .gap = 7},
                                     .close = "\\ui\\common\\btn_close_4.spr",
                                     .previous = "\\ui\\shop\\btn_prev_page.spr",
                                     .next = "\\ui\\shop\\btn_next_page.spr"});
}
