#pragma once
#include "engine/scene/Node.h"

namespace engine {

class Clip : public Node {  // shows its children inside a shape
 public:
  static Clip* create(Size);
  // The shape belongs to the clip, lies in its space and is not drawn itself. Only its pixels with an alpha
  // (0 to 1) above the limit count; with a negative limit, all do.
  static Clip* create(Node* stencil, float alphaAbove = 0);
  void visit(Painter&, const Transform& toScreen) override;
  bool showsAt(Vec2 world) const override;

 private:
  RefPtr<Node> m_stencil;
  float m_alphaAbove = 0;
  Rect m_shown;  // around the shape, as last drawn
};

}  // namespace engine
