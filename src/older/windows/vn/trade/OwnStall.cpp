// The player's own stall, which the bag opens and closes.
#include "older/windows/kit/AmountBox.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/windows/vn/items/KuiItemVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/StallRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr int kPopupTag = 1001, kComparedTag = 1002, kNameTag = 1004;

// Tells the player when nothing has a price, so callers can simply stop on false.
bool hasPrices() {
  if (!ask(query::Items{.onlyPriced = true}).empty()) return true;
  showBox("Chưa định giá vật phẩm!", "Thông báo");
  return false;
}

// A reference, so assigning to it renames the stall in the world itself. The static string only
// stands in while there is no world.
std::string& stallName() {
  static std::string none;
  return g_GameWorld ? g_GameWorld->m_szStallName : none;
}

}  // namespace

bool KuiItemVN::keepsStall() { return NpcSet->GetNPCBaiTan(Player[1].m_nNpcIndex) == 1; }

void KuiItemVN::closePopups() {
  removeChild(kPopupTag);
  removeChild(kComparedTag);
}

// An earlier name box is replaced. Without an answer the old name stays and `named` isn't called;
// with one, the name is stored first, because openStall reads it from there.
void KuiItemVN::askName(const std::string& first, size_t longest, std::function<void()> named) {
  removeChild(kNameTag);
  addChild(AmountBox::create({.title = coreText("InputStoreName"),
                              .kind = AmountBox::Kind::Name,
                              .maxLength = longest,
                              .text = first},
                             [named = std::move(named)](const AmountBox::Answer& answer) {
                               if (!answer) return;
                               stallName() = answer->text;
                               named();
                             }),
           2, kNameTag);
}

// The name must be stored before this runs. If the first request is refused, it ends without a
// box.
bool KuiItemVN::openStall() {
  const std::string name = stallName();
  if (name.empty()) {
    showBox("Chưa nhập tên cửa hàng!", "Thông báo");
    return false;
  }
  if (!ask(request::OpenStall{name})) return false;
  // The character sits down at the first request; the server may refuse that one.
  if (ask(request::OpenStall{name})) return true;
  showBox("Không thể buôn bán vật phẩm!", "Thông báo");
  return false;
}

// The same request as for opening, with its second field false.
void KuiItemVN::closeStall() { ask(request::OpenStall{stallName(), false}); }

// Works as a toggle. The stall opens only from the name box's callback, so the player confirms the
// name each time.
void KuiItemVN::BayBanCallBackFunc() {
  constexpr size_t kLongest = 20;
  closePopups();
  if (keepsStall()) return closeStall();
  if (hasPrices() && ask(query::MayOpenStall{}))
    askName(stallName().empty() ? "Tạp hóa nhỏ" : stallName(), kLongest, [] { openStall(); });
}

// Only stores a name, and a longer one than above; nothing is opened.
void KuiItemVN::gaoCallBackFunc() {
  constexpr size_t kLongest = 36;
  if (!keepsStall()) askName("", kLongest, [] {});
}

void KuiItemVN::tanCallBackFunc() {
  closePopups();
  if (keepsStall()) return closeStall();
  if (!hasPrices()) return;
  // Opens without asking, so an empty name is filled from the text on his own figure. If that is
  // empty too, openStall asks for a name.
  if (stallName().empty()) stallName() = Player[1].npc().m_StrInfo[NpcText::kStall];
  openStall();
}
