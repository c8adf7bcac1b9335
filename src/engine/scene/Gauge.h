#pragma once
#include "engine/scene/Sprite.h"

namespace engine {

class Gauge : public Node {  // shows a share of a sprite; at first all, from the left
 public:
  static Gauge* create(Sprite*);
  void setBar(Vec2 from, Vec2 direction);  // (0, 0) and (1, 0): grows from the left
  void setRadial(bool reversed = false);
  void setPercent(float);  // kept within 0..100; 0 shows nothing
  float percent() const;
};

}  // namespace engine
