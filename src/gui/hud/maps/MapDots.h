#pragma once
#include <vector>

#include "engine/engine.h"

// Dots with a dark rim, each one small picture: a crowd on the map costs little.
class MapDots : public Node {
 public:
  void clear() { m_dots.clear(); }
  void add(Vec2 center, float radius, Color4B color) { m_dots.push_back({center, radius, color}); }
  void draw(engine::Painter&, const engine::Transform&) override;

 private:
  struct Dot {
    Vec2 center;
    float radius;  // with the rim
    Color4B color;
  };
  std::vector<Dot> m_dots;
};
