#pragma once
#include "engine/scene/Sprite.h"

namespace engine {

// Draws a sprite or label that a widget keeps for its own look, outside the tree.
inline void drawPart(Widget& part, const Widget& owner, Color4B shade, Painter& painter,
                     const Transform& toScreen) {
  part.setColor(shade.rgb());
  part.setOpacity(shade.a);
  part.setGlobalZ(owner.globalZ());
  part.visit(painter, toScreen);
}

// What stands for a missing picture: a dark box with a golden edge.
inline void drawPlainBox(Painter& painter, const Transform& toScreen, Size size, Color4B shade,
                         float globalZ) {
  constexpr Color3B kEdge{204, 153, 51}, kFill{58, 44, 28};
  constexpr float kWidth = 1;
  painter.quad({.color = shade.tinted(kEdge), .globalZ = globalZ}, toScreen, {0, 0, size.width, size.height},
               {});
  painter.quad({.color = shade.tinted(kFill), .globalZ = globalZ}, toScreen,
               {kWidth, kWidth, size.width - 2 * kWidth, size.height - 2 * kWidth}, {});
}

}  // namespace engine
