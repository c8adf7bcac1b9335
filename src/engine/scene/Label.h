#pragma once
#include "engine/scene/Widget.h"

namespace engine {

enum class Align { Start, Centre, End };  // left or top, middle, right or bottom

struct TextStyle {
  float size = 16;
  Color3B color = {};
  float outline = 0;
  Color4B outlineColor{0, 0, 0};
  std::string font = {};  // "": app().font
  bool underline = false;
  uint8_t opacity = 255;
};

class Label : public Widget {
 public:
  static Label* create(const std::string& text, const TextStyle& = {});
  void setText(const std::string&);
  const std::string& text() const;
  bool setStyle(const TextStyle&);  // false: that font is missing, others stand in
  TextStyle style() const;
  // Its size; rows wrap at the width (0: as much as the text needs).
  void setArea(Size, Align across = Align::Start, Align down = Align::Start);
  void setShrink(bool);   // smaller letters until the text fits the area
  Size textSize() const;  // of the text itself, whatever the area
  int rows() const;
};

}  // namespace engine
