/*
 * Declares a node that owns the sparks of a single burst as plain values, along with a reference
 * to the texture they are drawn with.
 */
#pragma once
#include <vector>

#include "engine/picture/Painter.h"
#include "engine/scene/Node.h"

namespace engine {

class Sparks : public Node {  // one burst, then it removes itself
 public:
  static Sparks* firework();
  bool init();
  void draw(Painter&, const Transform&) override;

 protected:
  void step(float dt) override;

 private:
  struct Spark {
    Vec2 at, way;
    float life, age = 0;
    Color3B color;
  };
  std::vector<Spark> m_sparks;
  RefPtr<Texture> m_glow;
};

}  // namespace engine
