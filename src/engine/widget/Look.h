#pragma once
#include "engine/scene/Sprite.h"

namespace engine {

// Draws a sprite that a widget keeps for its own look, outside the tree.
inline void drawPart(Sprite& part, const Widget& owner, Color4B shade, Painter& painter,
                     const Transform& toScreen) {
  part.setColor(shade.rgb());
  part.setOpacity(shade.a);
  part.setGlobalZ(owner.globalZ());
  part.visit(painter, toScreen);
}

}  // namespace engine
