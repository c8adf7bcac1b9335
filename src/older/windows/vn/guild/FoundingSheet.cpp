#include <algorithm>

#include "older/windows/guild/KuiTongCreateSheet.h"
#include "older/windows/vn/game/KgameWorldVN.h"

void KgameWorldVN::OpenCreatTongSheet() {
  open(slot::kFoundGuild, KuiTongCreateSheet::create(
                              {.panel = "\\ui\\tong\\tongcreate\\bg.spr",
                               .scale = 2,
                               .description = {90, 56},
                               .field = {131, 112},
                               .fieldSize = {88, 20},
                               .camps = {"\\ui\\tong\\common\\bt_cam1.spr", "\\ui\\tong\\common\\bt_cam2.spr",
                                         "\\ui\\tong\\common\\bt_cam3.spr"},
                               .campsAt = {{{99, 82}, {161, 82}, {130, 82}}},
                               .confirm = "\\ui\\tong\\common\\btn_confirm.spr",
                               .cancel = "\\ui\\tong\\common\\btn_cancel.spr",
                               .confirmAt = {46, 14},
                               .cancelAt = {134, 14},
                               .codePage = "TCVN",
                               .isName =
                                   [](const std::string& typed, const std::string&) {
                                     constexpr int kLeast = 8, kMost = 16;  // letters
                                     const auto letters = std::ranges::count_if(
                                         typed, [](char byte) { return (byte & 0xC0) != 0x80; });
                                     return letters >= kLeast && letters <= kMost;
                                   },
                               .refusal = "Warning"}));
}
