/*
 * Opens the window for giving items and, with it, the bag they come from. The give window fills
 * one slot: an earlier one first gives way, is then closed, and only after that does the new one,
 * with this edition's looks, take its place.
 */
#include "older/windows/trade/KuiGive.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/windows/vn/items/KuiItemVN.h"

// The edition's window for giving items differs from the plain one by its looks only.

namespace {

KuiGive_New::Style style() {
  using namespace panelSize;
  return {.panel = "\\ui\\task\\taskbox.spr",
          .at = {W / 2, H / 2},
          .title = {W / 2, H - 53},
          .textCorner = {12, 185},
          .textWidth = 215,
          .textHeight = 100,
          .gridCorner = {11, H - 175},
          .grid = {.columns = 5, .rows = 3, .cell = 40, .gap = 4},
          .confirm = "\\ui\\task\\btn_confirm_small.spr",
          .cancel = "\\ui\\task\\btn_cancel_small.spr",
          .confirmAt = {W / 2 - 49, 21},
          .cancelAt = {W / 2 + 49, 21}};
}

}  // namespace

void KgameWorldVN::openGive(const char* text, const char* title, int kind, const char* first,
                            const char* second) {
  // Has to come before close(), because afterwards dialog() would no longer find the earlier
  // window in its slot.
  if (auto* const last = dialog<KuiGive_New>(slot::kGive)) last->giveWay();
  close(slot::kGive);
  open(slot::kGive,
       make<KuiGive_New>(
           KUiGiveInfo{.title = title, .text = text, .callbackName = first, .callbackParam = second}, kind,
           style()));
  open(slot::kBag, KuiItemVN::create());
}
