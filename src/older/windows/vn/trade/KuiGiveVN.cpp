#include "older/windows/trade/KuiGive.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/windows/vn/items/KuiItemVN.h"

// The edition's window for giving items differs from the plain one by its looks only.

void KgameWorldVN::openGive(const char* text, const char* title, int kind, const char* first,
                            const char* second) {
  using namespace panelSize;
  const KuiGive_New::Style style{.panel = "\\ui\\task\\taskbox.spr",
                                 .at = {W / 2, H / 2},
                                 .anchor = {1, 0.5f},
                                 .gridCorner = {12, 175},
                                 .grid = {.columns = 5, .rows = 3, .cell = 40, .gap = 4, .margin = 0},
                                 .text = {12, 185, 215, 100},
                                 .confirm = "\\ui\\task\\btn_confirm_small.spr",
                                 .cancel = "\\ui\\task\\btn_cancel_small.spr"};
  open(slot::kGive,
       make<KuiGive_New>(
           KUiGiveInfo{.title = title, .text = text, .callbackName = first, .callbackParam = second}, kind,
           style));
  open(slot::kBag, KuiItemVN::create(4));
}
