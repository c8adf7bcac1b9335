/*
 * Opens a character's shop beside the bag and lays its goods out in pages of 30 cells, using the
 * common shop window with this edition's style.
 */
#include "older/windows/vn/shops/KuiShopVN.h"

#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/windows/vn/items/KuiItemVN.h"

namespace {

constexpr int kColumns = 5, kRows = 6, kOnPage = kColumns * kRows;

KuiShop::Style style() {
  using namespace panelSize;
  return {.panel = "\\ui\\shop\\shopbox.spr",
          .at = {40, H / 2},
          .anchor = {0, 0.5f},
          .gridCorner = {30, H - 59},
          .grid = {.cell = 51, .gap = 7},
          .close = {"\\ui\\common\\btn_close_4.spr", {W / 2, 22}},
          .previous = {"\\ui\\shop\\btn_prev_page.spr", {W / 2 - 82, 69}},
          .next = {"\\ui\\shop\\btn_next_page.spr", {W / 2 + 82, 69}}};
}

}  // namespace

void KgameWorldVN::openNpcshop(int shop) {
  open(slot::kNpcShop, KuiShopVN::create(shop));
  open(slot::kBag, KuiItemVN::create());
  // Ties the shop to the bag, so it is called once both are open.
  closeWithBag(slot::kNpcShop);
}

KuiShopVN::~KuiShopVN() = default;

KuiShopVN* KuiShopVN::create(int shop) { return make<KuiShopVN>(shop, style()); }

// A new page begins as soon as one is full.
int KuiShopVN::pages() const { return static_cast<int>(m_goods.size()) / kOnPage + 1; }

// The place follows from the position in the list alone. Number 40 goes to page 40 / 30 = 1,
// column 10 / 6 = 1 and row 40 % 6 = 4. The row needs no kOnPage, since 30 is a multiple of 6.
void KuiShopVN::arrange() {
  for (int i = 0; KUiShopPageItem & goods : m_goods) {
    goods.x = i % kOnPage / kRows;
    goods.y = i % kRows;
    goods.width = goods.height = 1;
    goods.page = i++ / kOnPage;
  }
}
