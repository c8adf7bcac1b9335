#pragma once
#include "engine/scene/Widget.h"

namespace engine {

class Panel : public Widget {  // a box with children, placed by its anchor
 public:
  static Panel* create(Size = {});
  void setFill(Color4B);  // neither filled nor clipping at first
  void setClipping(bool);
};

class LayerColor : public Panel {  // filled; colour and opacity as of any node
 public:
  static LayerColor* create(Color4B, Size = {});  // {}: the visible area
};

}  // namespace engine
