#pragma once
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"

namespace engine {

class Button : public Widget {
 public:
  static Button* create(const std::string& normal = "", const std::string& pressed = "",
                        const std::string& disabled = "");
  bool setPictures(const std::string& normal, const std::string& pressed = "",
                   const std::string& disabled = "");
  void setFrames(Frame* normal, Frame* pressed = nullptr, Frame* disabled = nullptr);
  void setSlices(bool on, Rect middle = {});
  void setFlip(bool x, bool y);
  void setTitle(const std::string& text, const TextStyle&);
  Label* title() const;      // null without one; change and move it freely
  void setPressZoom(float);  // 0.05 at first, 0: none
  void setBright(bool);      // greyed or not, apart from enabled
};

void lineUp(const std::vector<Node*>&, bool down, float gap);  // a row or column centred on (0, 0)

}  // namespace engine
