#pragma once
#include "engine/scene/Label.h"

namespace engine {

class ScrollView : public Widget {  // vertical
 public:
  static ScrollView* create(Size);
  Node& inner() { return *m_inner.get(); }  // put children here, from its lower-left corner
  void setInnerSize(Size);                  // at least the view's; its top edge stays in place
  void toTop();
  void toBottom();
  float offset() const { return m_inner->position().y; }  // inner().y: 0 at the bottom, negative above
  void setOffset(float);
  void setBounce(bool bounce) { m_bounces = bounce; }
  void setFill(Color4B fill) { m_fill = fill; }
  void setBar(bool shown, Color4B = {}, float width = 4, Vec2 fromCorner = {});  // at the right edge

  bool init(Size);
  void setSize(Size) override;
  void draw(Painter&, const Transform& toScreen) override;
  void visit(Painter&, const Transform& toScreen) override;
  bool showsAt(Vec2 world) const override { return covers(world); }
  void onExit() override;

 protected:
  void touched(TouchPhase, const Touch&) override;
  bool takesOver(const Touch&) override;
  void step(float dt) override;

 private:
  float lowest() const;         // offset that shows the top
  float beyond(float) const;    // how far an offset lies outside what there is to see
  float along(Vec2 way) const;  // the height of a way on the screen, in own points

  RefPtr<Node> m_inner;
  Color4B m_fill{0, 0, 0, 0}, m_barColor{0, 0, 0, 0};
  float m_barWidth = 4;
  Vec2 m_barPlace;
  float m_speed = 0;    // points a second, while it rolls on
  float m_dragged = 0;  // since the last frame
  bool m_bounces = true;
};

class ListView : public ScrollView {  // rows from the top down, of any height
 public:
  static ListView* create(Size);
  void append(Node* row) { insert(rows(), row); }
  void insert(int row, Node*);
  void remove(int row);
  void clear();
  Node* row(int) const;  // null: there is none
  int rows() const { return static_cast<int>(m_rows.size()); }
  void setGap(float);
  void setAcross(Align);

  void setSize(Size) override;

 private:
  void arrange();  // sizes and places of all rows

  std::vector<RefPtr<Node>> m_rows;
  float m_gap = 0;
  Align m_across = Align::Start;
};

}  // namespace engine
