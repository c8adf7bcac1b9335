#include "older/world/player/WalkTo.h"

#include "older/world/map/FaceBook_link.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"

bool walkTo(int x, int y, bool manual) {
  if (g_fp->isOnMap(x, y)) return g_fp->goTo(x, y, manual);
  ccMessageBox_new("not find dest pos", "", false, 1);
  return false;
}
