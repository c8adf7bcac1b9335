#include "older/windows/trade/KuiPlayerTrade.h"
#include "older/windows/vn/game/KgameWorldVN.h"

// The edition's trade differs from the plain one by its looks only.

namespace {

KuiPlayerTrade::Style style() {
  using namespace panelSize;
  const CellGrid::Look bag{.columns = 5, .rows = 6, .cell = 50, .gap = 8, .margin = 0},
      offer{.columns = 6, .rows = 2, .cell = 50, .gap = 8, .margin = 0};
  // The panel's squares have their gap above, so the lists end 8 below their frames.
  return {.panel = "\\ui\\trade\\tradebox.spr",
          .at = {W / 2, H / 2 + 20},
          .name = {110, H - 57},
          .partnerMoney = {100, H - 203},
          .state = {120, H - 235},
          .entry = {125, 60},
          .money = {W / 2 + 110, 53},
          .bag = {{414, 77}, {287, H - 127}, bag},
          .offer = {{30, 75}, {345, 112}, offer},
          .partner = {{30, 279}, {345, 112}, offer},
          .lock = {"\\ui\\trade\\btn_agree_big.spr", {W / 2 - 200, 21}},
          .confirm = {"\\ui\\trade\\btn_confirm_big.spr", {W / 2 - 5, 18}},
          .cancel = {"\\ui\\trade\\btn_cancel_big.spr", {W / 2 + 190, 18}}};
}

}  // namespace

void KgameWorldVN::OpenPlayerTradeDialog(KUiPlayerItem* partner) {
  if (auto* const last = dialog<KuiPlayerTrade>(slot::kTrade)) last->giveWay();
  open(slot::kTrade, make<KuiPlayerTrade>(*partner, style()));
}
