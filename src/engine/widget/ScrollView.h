#pragma once
#include <optional>

#include "engine/scene/Label.h"

namespace engine {

// Scrolls vertically, by finger and wheel; a new one shows its top. After 10 points it takes the touch from
// the widget that is pressed in it, which gets "cancelled"; plain listeners keep theirs. It takes a touch
// that stops its inertial scrolling at once, so that no row is pressed by it.
class ScrollView : public Widget {
 public:
  static ScrollView* create(Size);
  Node& inner() { return *m_inner.get(); }  // put children here, from its lower-left corner
  void setInnerSize(Size);                  // at least the view's; its top edge stays in place
  void toTop();
  void toBottom();
  void scrollTo(const Node& inside);  // just far enough to show it; its top, if it is higher than the view
  float offset() const { return m_inner->position().y; }  // inner().y: 0 at the bottom, negative above
  void setOffset(float);
  void setBounce(bool bounce) { m_bounces = bounce; }
  void setFill(Color4B fill) { m_fill = fill; }
  void setBar(bool shown, Color4B = {}, float width = 4, Vec2 fromCorner = {});  // at the right edge

  bool init(Size);
  void removeChildren() override;  // empties the inner node and keeps it
  void setSize(Size) override;
  void draw(Painter&, const Transform& toScreen) override;
  void visit(Painter&, const Transform& toScreen) override;
  bool showsAt(Vec2 world) const override { return covers(world); }
  void onExit() override;

 protected:
  ~ScrollView() override;
  void touched(TouchPhase, const Touch&) override;
  bool takesOver(const Touch&) override;
  bool scrolls() const override { return lowest() < 0; }
  void step(float dt) override;
  virtual void innerLost(Node&) {}
  virtual void remeasure() {}     // before it is shown or scrolled to an end
  void drawOnlyChildrenInView();  // for the current offset

 private:
  class Inner;
  float lowest() const;         // offset that shows the top
  float beyond(float) const;    // how far an offset lies outside what there is to see
  float along(Vec2 way) const;  // the vertical part of a screen distance, in own points

  RefPtr<Node> m_inner;
  Size m_wanted;  // for the inner node
  Color4B m_fill{0, 0, 0, 0}, m_barColor{0, 0, 0, 0};
  float m_barWidth = 4;
  Vec2 m_barPlace;
  std::optional<int> m_stoppedBy;  // the touch that ended the inertial scrolling
  float m_speed = 0;               // points per second, while it keeps scrolling after a release
  float m_dragged = 0;             // since the last frame
  bool m_bounces = true;
};

// Rows from the top down, of any height. It may be emptied and refilled from a row's own click; a row that
// removes itself or changes its height moves the others. Rows far out of view are not drawn. After `append`,
// the earlier rows get their new positions at the next `row` or frame.
class ListView : public ScrollView {
 public:
  static ListView* create(Size);
  void append(Node* row);
  void insert(int row, Node*);
  void remove(int row);
  void clear();
  Node* row(int) const;  // null: there is none
  int rows() const { return static_cast<int>(m_rows.size()); }
  void setGap(float);
  void setAcross(Align);

  void setSize(Size) override;
  void removeChildren() override;

 protected:
  void innerLost(Node&) override;
  void remeasure() override;

 private:
  float height() const;  // of all rows and gaps
  void place(Node& row, float top) const;
  void arrange();  // sizes and places of all rows

  std::vector<Node*> m_rows;  // children of the inner node
  float m_gap = 0, m_height = 0;
  bool m_misplaced = false;  // rows were appended since the last `arrange`
  Align m_across = Align::Start;
};

}  // namespace engine
