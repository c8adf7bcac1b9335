#pragma once
#include "engine/scene/Sprite.h"

namespace engine {

class CheckBox : public Widget {
 public:
  static CheckBox* create(const std::string& box, const std::string& mark);
  void setChecked(bool);  // silent, as every setter
  bool isChecked() const;
  void whenChanged(std::function<void(bool checked)>);
};

}  // namespace engine
