#pragma once
#include "engine/scene/Sprite.h"

namespace engine {

class Slider : public Widget {
 public:
  static Slider* create(const std::string& bar, const std::string& fill, const std::string& thumb);
  void setPercent(int);  // kept within 0..100; silent
  int percent() const;
  void whenChanged(std::function<void(int percent)>);
};

}  // namespace engine
