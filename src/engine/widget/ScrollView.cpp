/*
 * Scrolls by moving an inner node between `lowest`, where its top shows, and 0, where its bottom
 * shows. A drag moves it directly while `step` measures the speed; after the release, `step`
 * carries the motion on, slows it and springs back from overscroll. `visit` clips the content and
 * draws the bar over it. The list stacks its rows from the inner node's top downwards and catches
 * up with changed rows in `remeasure`, which runs before drawing and before jumps.
 */
#include "engine/widget/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/App.h"
#include "engine/picture/Painter.h"
#include "engine/scene/Touches.h"

namespace engine {
namespace {

constexpr float kTakeOver = 10;    // a touch that moves this far scrolls instead of pressing
constexpr float kWheelStep = 60;   // points for one notch
constexpr float kFriction = 3.5f;  // exponential decay of the speed, per second
constexpr float kSlowest = 12;     // points per second; below this it stops
constexpr float kSpring = 10;      // how fast it springs back from overscroll
constexpr float kAccents = 3;      // those of capitals may extend above the first row

}  // namespace

class ScrollView::Inner : public Node {
 public:
  using Node::setDrawnRange;
  ScrollView* view = nullptr;

 private:
  void lost(Node& child) override {
    if (view) view->innerLost(child);
  }
};

// Someone else's reference may keep the inner node alive longer, and it would then report lost
// children to a destroyed view.
ScrollView::~ScrollView() {
  if (m_inner) static_cast<Inner*>(m_inner.get())->view = nullptr;
}

ScrollView* ScrollView::create(Size size) { return make<ScrollView>(size); }

bool ScrollView::init(Size size) {
  setAnchor({});
  auto* inner = make<Inner>();
  inner->view = this;
  m_inner = inner;
  // Must precede `setSize`, which already measures the inner node.
  addChild(m_inner);
  setSize(size);
  bornTouchable();
  // Returns false in every case: it only watches, and the touch goes on to the rows or the view.
  // Slow remains of motion end without a mark; from a speed above 12, the touch's id is kept, and
  // `takesOver` then claims it without the 10 points.
  listen({.began =
              [this](const Touch& touch) {  // any touch stops the inertial scrolling
                if (isPressed() || !holdsAt(touch.at)) return false;
                m_stoppedBy.reset();
                if (std::abs(std::exchange(m_speed, 0)) <= kSlowest) return false;
                m_stoppedBy = touch.id;
                app().touches.forgetPress();  // the next one, on a row, is no second half of a double click
                return false;
              },
          .first = true});
  whenWheel([this](Vec2 at, float amount) {
    if (!isEnabled() || !scrolls() || !holdsAt(at)) return false;
    m_speed = 0;
    setOffset(offset() + amount * kWheelStep);
    return true;
  });
  return Widget::init();
}

void ScrollView::removeChildren() {
  m_inner->removeChildren();
  // The parent is checked each time, as removing one node may have removed others.
  for (Node* node : children())
    if (node != m_inner.get() && node->parent() == this) node->removeFromParent();
}

void ScrollView::drawOnlyChildrenInView() {
  // The view's range in the inner node's points: a view 200 high at offset -300 shows 300 to 500.
  static_cast<Inner*>(m_inner.get())->setDrawnRange(-offset(), size().height - offset());
}

void ScrollView::setSize(Size size) {
  // The distance from the top is what stays. With 500 points of content in a view of 200, offset
  // -250 is 50 below the top; in a view of 300 it becomes -200 + 50 = -150.
  const float belowTop = offset() - lowest();
  Widget::setSize(size);
  // The wanted size, not the present one, which may have been enlarged to fill the old view.
  setInnerSize(m_wanted);
  setOffset(lowest() + belowTop);
}

void ScrollView::setInnerSize(Size inner) {
  const Size view = size();
  const float belowTop = offset() - lowest();
  m_wanted = inner;
  // Never smaller than the view, so that `lowest` is at most 0 and the ranges given to
  // `std::clamp` are valid.
  m_inner->setSize({std::max(inner.width, view.width), std::max(inner.height, view.height)});
  setOffset(lowest() + belowTop);
}

float ScrollView::lowest() const { return size().height - m_inner->size().height; }
// Negative past the top, positive past the bottom: with a lowest offset of -300, -320 gives -20
// and 15 gives 15.
float ScrollView::beyond(float offset) const { return offset - std::clamp(offset, lowest(), 0.f); }
// The difference of two converted points drops the view's position and leaves its scale and
// rotation.
float ScrollView::along(Vec2 way) const { return toOwn(way).y - toOwn({}).y; }

// Clamped, so overscroll comes only from `touched` and `step`, which set the position themselves.
void ScrollView::setOffset(float offset) { m_inner->setPosition({0, std::clamp(offset, lowest(), 0.f)}); }

void ScrollView::toTop() {
  m_speed = 0;
  // May change the inner height, and with it `lowest`.
  remeasure();
  setOffset(lowest());
}

void ScrollView::toBottom() {
  m_speed = 0;
  remeasure();
  setOffset(0);
}

void ScrollView::scrollTo(const Node& inside) {
  remeasure();
  const Vec2 low = toOwn(inside.toWorld({})), high = toOwn(inside.toWorld({0, inside.size().height}));
  // In a view of 200, a node from -30 to 10 moves up by 30. One from -30 to 250 is too high: above
  // is 250 + 30 - 200 = 80, the offset changes by 30 - 80 = -50, and its top meets the view's.
  const float below = std::min(low.y, 0.f), above = std::max(high.y - below - size().height, 0.f);
  setOffset(offset() - below - above);
}

void ScrollView::setBar(bool shown, Color4B color, float width, Vec2 fromCorner) {
  m_barColor = shown ? color : Color4B{0, 0, 0, 0};
  m_barWidth = width;
  m_barPlace = fromCorner;
}

void ScrollView::onExit() {
  m_speed = 0;
  // Clamps the offset, so that no overscroll is left when the view is shown again.
  setOffset(offset());
  Widget::onExit();
}

bool ScrollView::takesOver(const Touch& touch) {
  return isTouchable() && isEnabled() && !isPressed() && scrolls() &&
         (m_stoppedBy == touch.id || std::abs(along(touch.at - touch.start)) > kTakeOver);
}

void ScrollView::touched(TouchPhase phase, const Touch& touch) {
  if (phase == TouchPhase::Began) {
    m_speed = m_dragged = 0;
    setStepping(true);
  } else if (phase == TouchPhase::Moved) {
    float way = along(touch.at - touch.before);
    // Past an end, the content follows at half the finger's way. Without bounce, it stops at the
    // edge: from offset -5, a way of 12 is cut to 5.
    if (beyond(offset() + way) != 0) way = m_bounces ? way / 2 : way - beyond(offset() + way);
    m_inner->setPosition({0, offset() + way});
    m_dragged += way;
  }
  Widget::touched(phase, touch);
}

void ScrollView::step(float dt) {
  if (isPressed()) {
    // Averaged with the earlier speed, which smooths uneven frames: 10 points in 0.02 seconds are
    // 500 per second, and from rest the speed becomes 250. A finger held still lets it fade.
    if (dt > 0) m_speed = (m_speed + m_dragged / dt) / 2;
    m_dragged = 0;
    return;
  }
  float next = offset() + m_speed * dt;
  // The exponential makes the decay independent of the frame rate; the speed halves in about 0.2
  // seconds.
  m_speed *= std::exp(-kFriction * dt);
  if (const float over = beyond(next); over != 0) {
    m_speed = 0;
    // Goes back by a share of the overscroll: of 20 points, 4 in a frame of 0.02 seconds. The
    // limit of 1 keeps a long frame from overshooting the edge, and the last half point is closed
    // at once.
    next = m_bounces && std::abs(over) > 0.5f ? next - over * std::min(kSpring * dt, 1.f) : next - over;
  }
  m_inner->setPosition({0, next});
  if (std::abs(m_speed) < kSlowest && beyond(next) == 0) setStepping(false);
}

void ScrollView::draw(Painter& painter, const Transform& toScreen) {
  if (m_fill.a > 0)
    painter.quad({.color = m_fill.tinted(shade()), .globalZ = globalZ()}, toScreen,
                 {0, 0, size().width, size().height}, {});
}

void ScrollView::visit(Painter& painter, const Transform& toScreen) {
  if (!isVisible()) return;
  // Before the offset and the inner height are read, since it can change both.
  remeasure();
  const Transform here = toScreen * toParent();
  // Only at the top; elsewhere, the wider clip would show a strip of the row above.
  const float accents = offset() <= lowest() ? kAccents : 0;
  painter.beginClip(here, {size().width, size().height + accents});
  Widget::visit(painter, toScreen);
  painter.endClip();
  const float view = size().height, whole = m_inner->size().height;
  // Also keeps `lowest` from being 0 in the division below.
  if (m_barColor.a == 0 || whole <= view) return;
  // The bar is to its track as the view to the content: 200 of 500 points give 80 on a track of
  // 200. It is at least twice as long as wide.
  const float track = view - 2 * m_barPlace.y, length = std::max(track * view / whole, 2 * m_barWidth);
  const float share = std::clamp(offset() / lowest(), 0.f, 1.f);  // 1: scrolled to the top
  const Rect place{size().width - m_barPlace.x - m_barWidth, m_barPlace.y + (track - length) * share,
                   m_barWidth, length};
  painter.quad({.color = m_barColor.tinted(shade()), .globalZ = globalZ()}, here, place, {});
}

// ---- The list

ListView* ListView::create(Size size) { return make<ListView>(size); }

void ListView::append(Node* node) {
  // `insert` ignores null and moves a node that is already a row to the end.
  if (!node || node->parent() == &inner()) return insert(rows(), node);
  inner().addChild(node);
  if (node->parent() != &inner()) return;  // its onEnter has removed it
  const float above = m_rows.empty() ? 0 : m_height + m_gap;
  m_rows.push_back(node);
  m_height = above + node->box().height;
  setInnerSize({size().width, m_height});
  place(*node, inner().size().height - above);
  // The inner node grows from its lower-left corner, so the earlier rows may now lie too low.
  // Leaving them until later saves an `arrange` for each appended row.
  m_misplaced = true;
}

void ListView::removeChildren() {
  // With the rows forgotten first, the removals below cause no further `arrange`.
  clear();
  ScrollView::removeChildren();
}

void ListView::insert(int row, Node* node) {
  if (!node) return;
  inner().addChild(node);
  if (node->parent() != &inner()) return;  // its onEnter has removed it
  std::erase(m_rows, node);
  // Clamped after the erasure, which may have made the list one shorter.
  m_rows.insert(m_rows.begin() + std::clamp(row, 0, rows()), node);
  arrange();
}

void ListView::remove(int row) {
  // `innerLost` then takes it out of the rows and closes the gap.
  if (Node* node = this->row(row)) node->removeFromParent();
}

void ListView::clear() {
  // The list is emptied before the loop, so `innerLost` finds nothing to erase while it runs.
  for (Node* node : std::exchange(m_rows, {}))
    if (node->parent() == &inner()) node->removeFromParent();
  arrange();
}

void ListView::innerLost(Node& node) {
  if (std::erase(m_rows, &node)) arrange();
}

Node* ListView::row(int row) const {
  // The caller may read the row's position, so pending moves are made now.
  if (m_misplaced) const_cast<ListView*>(this)->arrange();
  return row >= 0 && row < rows() ? m_rows[row] : nullptr;
}

void ListView::setGap(float gap) {
  m_gap = gap;
  arrange();
}

void ListView::setAcross(Align across) {
  m_across = across;
  arrange();
}

void ListView::setSize(Size size) {
  ScrollView::setSize(size);
  // The base class restored the inner size wanted for the old width; this sets the new one and
  // aligns the rows to it.
  arrange();
}

float ListView::height() const {
  // No gap follows the last row: three rows of 40 with a gap of 5 make 130.
  float height = m_rows.empty() ? 0 : m_gap * static_cast<float>(rows() - 1);
  for (const Node* node : m_rows) height += node->box().height;
  return height;
}

void ListView::remeasure() {
  // Boxes round slightly differently at each position.
  if (m_misplaced || std::abs(height() - m_height) > 0.1f) arrange();
  drawOnlyChildrenInView();
}

void ListView::place(Node& row, float top) const {
  const Rect box = row.box();
  const float left = (size().width - box.width) * static_cast<float>(m_across) / 2;
  // Moved by the difference between the present and the wanted box, so the row's anchor and scale
  // need no regard: with a top of 500, a box 40 high at y 100 moves up by 360.
  row.setPosition(row.position() + Vec2{left - box.x, top - box.height - box.y});
}

void ListView::arrange() {
  m_misplaced = false;
  m_height = height();
  setInnerSize({size().width, m_height});
  float top = inner().size().height;
  for (Node* node : m_rows) {
    place(*node, top);
    top -= node->box().height + m_gap;
  }
}

}  // namespace engine
