/*
 * Passes the arguments of openstringBox unchanged to the base class KgameWorld.
 */
#include "legacy/vn/game/KgameWorldVN.h"

void KgameWorldVN::openstringBox(const char* title, int kind, int length, const char* first,
                                 const char* second, int flag) {
  KgameWorld::openstringBox(title, kind, length, first, second, flag);
}
