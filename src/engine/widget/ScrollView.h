#pragma once
#include "engine/scene/Label.h"
#include "engine/scene/Panel.h"

namespace engine {

class ScrollView : public Widget {  // vertical
 public:
  static ScrollView* create(Size);
  Node& inner();            // put children here, from its lower-left corner
  void setInnerSize(Size);  // at least the view's; its top edge stays in place
  void toTop();
  void toBottom();
  float offset() const;  // inner().y: 0 at the bottom, negative above
  void setOffset(float);
  void setBounce(bool);
  void setFill(Color4B);
  void setBar(bool shown, Color4B = {}, float width = 4, Vec2 fromCorner = {});
};

class ListView : public ScrollView {  // rows from the top down, of any height
 public:
  static ListView* create(Size);
  void append(Node*);
  void insert(int row, Node*);
  void remove(int row);
  void clear();
  Node* row(int) const;
  int rows() const;
  void setGap(float);
  void setAcross(Align);
};

}  // namespace engine
