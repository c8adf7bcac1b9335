#include "older/world/player/WalkTo.h"

#include "older/world/map/FaceBook_link.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

bool walkTo(int x, int y, bool manual) {
  if (g_fp->isOnMap(x, y)) return g_fp->goTo(x, y, manual);
  showBox("not find dest pos");
  return false;
}
