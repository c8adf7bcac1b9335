#include "legacy/ui/maps/KuiMaxMap.h"
#include "legacy/vn/game/KgameWorldVN.h"

void KgameWorldVN::maxmapCallBackFunc(Node* sender) { KgameWorld::maxmapCallBackFunc(sender); }
