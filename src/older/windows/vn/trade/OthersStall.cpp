/*
 * Both calls go unchanged to the base class.
 */
#include "older/windows/vn/game/KgameWorldVN.h"

void KgameWorldVN::OpenPlayerShopDialog(KUiPlayerItem* owner) { KgameWorld::OpenPlayerShopDialog(owner); }
void KgameWorldVN::ClosePlayerShop() { KgameWorld::ClosePlayerShop(); }
