#include "older/windows/vn/game/KgameWorldVN.h"

// The edition shows prices while a stall is looked at.

void KgameWorldVN::OpenPlayerShopDialog(KUiPlayerItem* owner) {
  KgameWorld::OpenPlayerShopDialog(owner);
  setPaintDinhGia(isOpen(slot::kOthersStall));
}
void KgameWorldVN::ClosePlayerShop() { KgameWorld::ClosePlayerShop(); }
