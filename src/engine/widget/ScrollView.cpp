#include "engine/widget/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/picture/Painter.h"

namespace engine {
namespace {

constexpr float kTakeOver = 10;    // a finger that moved so far scrolls instead of pressing
constexpr float kWheelStep = 60;   // points for one notch
constexpr float kFriction = 3.5f;  // share of the speed lost in a second, as an exponent
constexpr float kSlowest = 12;     // points a second: stands
constexpr float kSpring = 10;      // how fast it comes back from beyond its end

}  // namespace

ScrollView* ScrollView::create(Size size) { return make<ScrollView>(size); }

bool ScrollView::init(Size size) {
  setAnchor({});
  m_inner = make<Node>();
  addChild(m_inner);
  setSize(size);
  toTop();
  bornTouchable();
  whenWheel([this](Vec2 at, float amount) {
    if (!holdsAt(at) || lowest() == 0) return false;
    m_speed = 0;
    setOffset(offset() + amount * kWheelStep);
    return true;
  });
  return Widget::init();
}

void ScrollView::setSize(Size size) {
  Widget::setSize(size);
  setInnerSize(m_inner->size());
}

void ScrollView::setInnerSize(Size inner) {
  const Size view = size();
  const float top = offset() + m_inner->size().height;
  m_inner->setSize({std::max(inner.width, view.width), std::max(inner.height, view.height)});
  setOffset(top - m_inner->size().height);
}

float ScrollView::lowest() const { return size().height - m_inner->size().height; }
float ScrollView::beyond(float offset) const { return offset - std::clamp(offset, lowest(), 0.f); }
float ScrollView::along(Vec2 way) const { return toOwn(way).y - toOwn({}).y; }

void ScrollView::setOffset(float offset) { m_inner->setPosition({0, std::clamp(offset, lowest(), 0.f)}); }

void ScrollView::toTop() {
  m_speed = 0;
  setOffset(lowest());
}

void ScrollView::toBottom() {
  m_speed = 0;
  setOffset(0);
}

void ScrollView::setBar(bool shown, Color4B color, float width, Vec2 fromCorner) {
  m_barColor = shown ? color : Color4B{0, 0, 0, 0};
  m_barWidth = width;
  m_barPlace = fromCorner;
}

void ScrollView::onExit() {
  m_speed = 0;
  setOffset(offset());
  Widget::onExit();
}

bool ScrollView::takesOver(const Touch& touch) {
  return isTouchable() && isEnabled() && !isPressed() && lowest() < 0 &&
         std::abs(along(touch.at - touch.start)) > kTakeOver;
}

void ScrollView::touched(TouchPhase phase, const Touch& touch) {
  if (phase == TouchPhase::Began) {
    m_speed = m_dragged = 0;
    setStepping(true);
  } else if (phase == TouchPhase::Moved) {
    float way = along(touch.at - touch.before);
    if (beyond(offset() + way) != 0) way = m_bounces ? way / 2 : way - beyond(offset() + way);
    m_inner->setPosition({0, offset() + way});
    m_dragged += way;
  }
  Widget::touched(phase, touch);
}

void ScrollView::step(float dt) {
  if (isPressed()) {
    if (dt > 0) m_speed = (m_speed + m_dragged / dt) / 2;
    m_dragged = 0;
    return;
  }
  float next = offset() + m_speed * dt;
  m_speed *= std::exp(-kFriction * dt);
  if (const float over = beyond(next); over != 0) {
    m_speed = 0;
    next = m_bounces && std::abs(over) > 0.5f ? next - over * std::min(kSpring * dt, 1.f) : next - over;
  }
  m_inner->setPosition({0, next});
  if (std::abs(m_speed) < kSlowest && beyond(next) == 0) setStepping(false);
}

void ScrollView::draw(Painter& painter, const Transform& toScreen) {
  if (m_fill.a > 0)
    painter.quad({.color = m_fill, .globalZ = globalZ()}, toScreen, {0, 0, size().width, size().height}, {});
}

void ScrollView::visit(Painter& painter, const Transform& toScreen) {
  if (!isVisible()) return;
  const Transform here = toScreen * toParent();
  painter.beginClip(here, size());
  Widget::visit(painter, toScreen);
  painter.endClip();
  const float view = size().height, whole = m_inner->size().height;
  if (m_barColor.a == 0 || whole <= view) return;
  const float track = view - 2 * m_barPlace.y, length = std::max(track * view / whole, 2 * m_barWidth);
  const float share = std::clamp(offset() / lowest(), 0.f, 1.f);  // 1: the top is seen
  const Rect place{size().width - m_barPlace.x - m_barWidth, m_barPlace.y + (track - length) * share,
                   m_barWidth, length};
  painter.quad({.color = m_barColor, .globalZ = globalZ()}, here, place, {});
}

// ---- The list

ListView* ListView::create(Size size) { return make<ListView>(size); }

void ListView::insert(int row, Node* node) {
  if (!node) return;
  m_rows.insert(m_rows.begin() + std::clamp(row, 0, rows()), node);
  inner().addChild(node);
  arrange();
}

void ListView::remove(int row) {
  if (row < 0 || row >= rows()) return;
  const RefPtr<Node> node = m_rows[row];
  m_rows.erase(m_rows.begin() + row);
  node->removeFromParent();
  arrange();
}

void ListView::clear() {
  for (const auto& node : std::exchange(m_rows, {})) node->removeFromParent();
  arrange();
}

Node* ListView::row(int row) const { return row >= 0 && row < rows() ? m_rows[row].get() : nullptr; }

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
  arrange();
}

void ListView::arrange() {
  float height = m_rows.empty() ? 0 : m_gap * static_cast<float>(rows() - 1);
  for (const auto& node : m_rows) height += node->box().height;
  setInnerSize({size().width, height});
  float top = inner().size().height;
  for (const auto& node : m_rows) {
    const Rect box = node->box();
    const float left = (size().width - box.width) * static_cast<float>(m_across) / 2;
    node->setPosition(node->position() + Vec2{left - box.x, top - box.height - box.y});
    top -= box.height + m_gap;
  }
}

}  // namespace engine
