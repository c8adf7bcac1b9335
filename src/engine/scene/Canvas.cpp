/*
 * Owns an off-screen texture and renders node trees into it, each draw with a painter of its own,
 * apart from the one that collects the frame.
 */
#include "engine/scene/Canvas.h"

#include "engine/base/App.h"
#include "engine/picture/Graphics.h"
#include "engine/scene/Node.h"

namespace engine {

Canvas* Canvas::create(Size size) {
  // Sizes below 1 become 1, and so does NaN, for which the comparison fails.
  const auto side = [](float wanted) { return wanted > 1 ? std::min(wanted, float{kMaxPictureSide}) : 1; };
  size = {side(size.width), side(size.height)};
  auto* canvas = new Canvas;
  canvas->m_texture = new Texture;
  canvas->m_texture->setImage(size, app().graphics.canvas(size));
  return canvas;
}

void Canvas::clear(Color4B color) { app().graphics.clear(*m_texture->image(), color); }

void Canvas::draw(Node& node) {
  Painter painter;
  painter.begin(m_texture->size());
  node.visit(painter, {});
  app().graphics.show(painter, *m_texture->image());
}

}  // namespace engine
