/*
 * Gives a layer the size that the visible area has at init, and a centered anchor that doesn't
 * shift its place.
 */
#include "engine/scene/Layer.h"

#include "engine/base/App.h"
#include "engine/system/Screen.h"

namespace engine {

bool Layer::init() {
  setAnchorShifts(false);
  setAnchor({0.5f, 0.5f});
  setSize(app().screen.visibleSize());
  return true;
}

}  // namespace engine
