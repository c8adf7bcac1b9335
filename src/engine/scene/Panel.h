#pragma once
#include "engine/scene/Widget.h"

namespace engine {

class Panel : public Widget {  // a box with children, placed by its anchor
 public:
  static Panel* create(Size = {});
  bool init();
  void setFill(Color4B);  // neither filled nor clipping at first
  void setClipping(bool);

  void draw(Painter&, const Transform& toScreen) override;
  void visit(Painter&, const Transform& toScreen) override;
  bool showsAt(Vec2 world) const override;

 private:
  Color4B m_fill{0, 0, 0, 0};
  bool m_clips = false;
};

class LayerColor : public Panel {  // filled; color and opacity as of any node, the anchor is its pivot alone
 public:
  static LayerColor* create(Color4B, Size = {});  // {}: the visible area
  bool init(Color4B, Size);
};

}  // namespace engine
