/*
 * Opens the sheet for founding a guild: the shared KuiTongCreateSheet gets this edition's
 * pictures, places and rule for names as one plan.
 */
#include "older/windows/guild/KuiTongCreateSheet.h"
#include "older/windows/vn/game/KgameWorldVN.h"

void KgameWorldVN::OpenCreatTongSheet() {
  using namespace panelSize;
  // The places with H are measured down from the panel's upper edge, so they follow its height.
  // The camps are ordered 1, 3, 2, as in the box that changes the camp later.
  open(slot::kFoundGuild, KuiTongCreateSheet::create(
                              {.panel = "\\ui\\tong\\tongcreate\\bg.spr",
                               .scale = 2,
                               .modal = false,
                               .description = {20, H - 102},
                               .field = {130, H - 40},
                               .fieldSize = {80, 20},
                               .letters = 9,
                               .camps = {"\\ui\\tong\\common\\bt_cam1.spr", "\\ui\\tong\\common\\bt_cam2.spr",
                                         "\\ui\\tong\\common\\bt_cam3.spr"},
                               .campOrder = {1, 3, 2},
                               .firstCamp = {82, 67},
                               .campGap = 1,
                               .confirm = "\\ui\\tong\\common\\btn_confirm.spr",
                               .cancel = "\\ui\\tong\\common\\btn_cancel.spr",
                               .confirmAt = {4, 4},
                               .codePage = "TCVN",
                               .isName =
                                   [](const std::string& typed, const std::string&) {
                                     // Both limits are included: 7 letters are refused, 8 and 16
                                     // pass, 17 are refused. The rule looks only at the typed name
                                     // and ignores the second text.
                                     constexpr size_t kLeast = 8, kMost = 16;  // letters
                                     const size_t letters = countLetters(typed);
                                     return letters >= kLeast && letters <= kMost;
                                   },
                               .refusal = "Warning"}));
}
