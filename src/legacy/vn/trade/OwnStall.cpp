// The player's own stall, which the bag opens and closes.
#include "legacy/ui/kit/AmountBox.h"
#include "legacy/vn/game/KgameWorldVN.h"
#include "legacy/vn/items/KuiItemVN.h"
#include "world/figures/KNpcSet.h"
#include "world/player/KPlayer.h"
#include "world/shell/Core.h"
#include "world/shell/CoreShell.h"
#include "world/shell/Globals.h"

namespace {

constexpr int kNameTag = 1004;
constexpr size_t kLongestName = 20;

void tell(const char* text) { ccMessageBox_new(text, "Thông báo", false, 1); }

}  // namespace

bool KuiItemVN::keepsStall() { return NpcSet->GetNPCBaiTan(Player[1].m_nNpcIndex) == 1; }

// Toggles the stall. An open one is closed with flag 0 and without a question; otherwise the bag
// must hold a priced item before the name box appears, and openStall continues from its answer.
void KuiItemVN::BayBanCallBackFunc() {
  if (keepsStall()) {
    request(Request::OpenStall, m_stallName.c_str(), 0);
    if (g_GameWorld) g_GameWorld->setPaintDinhGia(true);
    return;
  }
  constexpr int kOnlyPriced = 1;
  if (query(Query::BagItems, 0, kOnlyPriced) <= 0) return tell("Chưa định giá vật phẩm!");
  // Removes a name box that is still there, so that a second press doesn't stack another.
  removeChild(kNameTag);
  addChild(AmountBox::create({.title = coreText("InputStoreName"),
                              .kind = AmountBox::Kind::Name,
                              .most = kLongestName,
                              .text = m_stallName.empty() ? "Tạp hóa nhỏ" : m_stallName},
                             [this](const AmountBox::Answer& answer) {
                               if (answer) openStall(answer->text);
                             }),
           2, kNameTag);
}

void KuiItemVN::openStall(const std::string& name) {
  // Stored before the check, so an empty answer also clears the old name and the next box offers
  // the default again.
  m_stallName = name;
  if (name.empty()) return tell("Chưa nhập tên cửa hàng!");
  // The character sits down at the first request; the server may refuse that one.
  request(Request::OpenStall, m_stallName.c_str(), 1);
  // Only this second result decides, and the paint flag changes only after it succeeds.
  if (!request(Request::OpenStall, m_stallName.c_str(), 1)) return tell("Không thể buôn bán vật phẩm!");
  if (g_GameWorld) g_GameWorld->setPaintDinhGia(false);
}
