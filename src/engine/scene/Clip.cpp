/*
 * Limits what its children draw to a rectangle or to the pixels of a stencil node, by putting
 * their visit between a begin and an end call on the painter.
 */
#include "engine/scene/Clip.h"

#include "engine/picture/Painter.h"

namespace engine {

Clip* Clip::create(Size size) {
  auto* clip = make<Clip>();
  clip->setSize(size);
  return clip;
}

Clip* Clip::create(Node* stencil, float alphaAbove) {
  auto* clip = make<Clip>();
  clip->m_stencil = stencil;
  clip->m_alphaAbove = alphaAbove;
  return clip;
}

void Clip::visit(Painter& painter, const Transform& toScreen) {
  if (!isVisible()) return;
  const Transform here = toScreen * toParent();
  if (m_stencil) {
    painter.beginStencil(m_alphaAbove);
    m_stencil->visit(painter, here);
    m_shown = painter.useStencil();
  } else {
    painter.beginClip(here, size());
  }
  // Gets toScreen, not `here`, because a visit applies the node's own toParent itself.
  Node::visit(painter, toScreen);
  painter.endClip();
}

// With a stencil, gaps in the shape count as shown, since only its box is tested.
bool Clip::showsAt(Vec2 world) const { return m_stencil ? m_shown.contains(world) : covers(world); }

}  // namespace engine
