#include "older/windows/trade/KuiPlayerTrade.h"
#include "older/windows/vn/game/KgameWorldVN.h"

// The edition's trade differs from the plain one by its looks only.

namespace {

const KuiPlayerTrade::Style& style() {
  constexpr float kHeight = 467;
  using namespace panelSize;
  static const KuiPlayerTrade::Style style{.panel = "\\ui\\trade\\tradebox.spr",
                                           .at = {W / 2, H / 2 + 20},
                                           .bag = {414, 77, 287, kHeight - 119},
                                           .offer = {30, 75, 345, 120},
                                           .partner = {30, 279, 345, 120},
                                           .grid = {.cell = 50, .gap = 8, .margin = 0},
                                           .nameAt = {110, kHeight - 57},
                                           .moneyAt = {475, 53},
                                           .entryAt = {125, 60},
                                           .partnerMoneyAt = {100, kHeight - 203},
                                           .stateAt = {120, kHeight - 235},
                                           .lock = "\\ui\\trade\\btn_agree_big.spr",
                                           .confirm = "\\ui\\trade\\btn_confirm_big.spr",
                                           .cancel = "\\ui\\trade\\btn_cancel_big.spr",
                                           .lockAt = {-200, 21},
                                           .confirmAt = {-5, 18},
                                           .cancelAt = {190, 18}};
  return style;
}

}  // namespace

void KgameWorldVN::OpenPlayerTradeDialog(KUiPlayerItem* partner) {
  open(slot::kTrade, make<KuiPlayerTrade>(*partner, style()));
}
void KgameWorldVN::OnSelfChangedItem(KUiObjAtRegion* object, int placed) {
  KgameWorld::OnSelfChangedItem(object, placed);
}
void KgameWorldVN::OnTarChangedItem(KUiObjAtRegion* object, int placed) {
  KgameWorld::OnTarChangedItem(object, placed);
}
void KgameWorldVN::UpdateTradeOperData() { KgameWorld::UpdateTradeOperData(); }
void KgameWorldVN::UpdateTradeEnd() { KgameWorld::UpdateTradeEnd(); }
