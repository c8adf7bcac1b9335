#pragma once
#include "engine/scene/Sprite.h"

namespace engine {

class Gauge : public Node {  // shows a share of a sprite; at first all, from the left
 public:
  static Gauge* create(Sprite*);
  void setBar(Vec2 from, Vec2 direction);  // (0, 0) and (1, 0): grows from the left
  void setRadial(bool reversed = false);   // clockwise from the top
  // NaN counts as 0
  void setPercent(float percent) { m_percent = percent > 0 ? std::min(percent, 100.f) : 0; }
  float percent() const { return m_percent; }  // kept within 0..100; 0 shows nothing
  Size size() const override;
  void draw(Painter&, const Transform&) override;

 private:
  enum class Kind { Bar, Clockwise, Anticlockwise };
  RefPtr<Sprite> m_sprite;
  Vec2 m_from, m_direction{1, 0};
  float m_percent = 100;
  Kind m_kind = Kind::Bar;
};

}  // namespace engine
