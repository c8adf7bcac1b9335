#pragma once
#include "engine/scene/Sprite.h"

namespace engine {

class Shapes : public Node {  // keeps what was added until clear(); cheap to redraw each frame
 public:
  void clear();
  void disc(Vec2 centre, float radius, Color4B, int segments = 32);
  void ring(Vec2 centre, float radius, float width, Color4B, int segments = 32);
  void line(Vec2 from, Vec2 to, float width, Color4B);
  void frame(Rect, float width, Color4B);
  void polygon(const std::vector<Vec2>&, Color4B fill, float borderWidth = 0, Color4B border = {});
};

class Sparks : public Node {  // one burst, then it removes itself
 public:
  static Sparks* firework();
};

}  // namespace engine
