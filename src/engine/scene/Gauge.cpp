/*
 * Draws part of a sprite according to a percentage, by handing the sprite a set of straight edges
 * that cut it. An edge is a point and a direction toward the side that stays. A bar needs four
 * edges, a radial gauge one or two per half turn.
 */
#include "engine/scene/Gauge.h"

#include <numbers>

namespace engine {

Gauge* Gauge::create(Sprite* sprite) {
  auto* gauge = make<Gauge>();
  gauge->m_sprite = sprite ? sprite : Sprite::create();
  gauge->setAnchor({0.5f, 0.5f});
  return gauge;
}

Size Gauge::size() const { return m_sprite ? m_sprite->size() : Size{}; }

void Gauge::setBar(Vec2 from, Vec2 direction) {
  m_kind = Kind::Bar;
  m_from = from;
  m_direction = direction;
}

void Gauge::setRadial(bool reversed) { m_kind = reversed ? Kind::Anticlockwise : Kind::Clockwise; }

void Gauge::draw(Painter& painter, const Transform& toScreen) {
  if (m_percent == 0) return;
  const float share = m_percent / 100;
  const Size all = size();
  const Color4B shade = this->shade();
  if (share >= 1) return m_sprite->drawInside(painter, toScreen, shade, globalZ(), {});

  if (m_kind == Kind::Bar) {
    // On each axis the visible part grows from its start toward both ends. An axis without a direction shows
    // in full.
    const auto part = [&](float from, float direction, float length) {
      // `grown` is the visible part of the axis and `first` where it begins. From 0.5 with
      // direction 1, length 200 and share 0.5, it shows 50 to 150; direction 0 gives 0 to 200.
      const float grown = 1 - std::abs(direction) * (1 - share), first = from * (1 - grown);
      return std::pair{first * length, (first + grown) * length};
    };
    const auto [left, right] = part(m_from.x, m_direction.x, all.width);
    const auto [low, high] = part(m_from.y, m_direction.y, all.height);
    return m_sprite->drawInside(
        painter, toScreen, shade, globalZ(),
        {{{left, 0}, {1, 0}}, {{right, 0}, {-1, 0}}, {{0, low}, {0, 1}}, {{0, high}, {0, -1}}});
  }

  // Each half turn is bounded by two straight edges: its start line and the moving radius.
  const Vec2 middle{all.width / 2, all.height / 2};
  const float side = m_kind == Kind::Clockwise ? 1.f : -1.f;
  const float angle = share * 2 * std::numbers::pi_v<float>;
  // Clockwise at a quarter, the angle is 90° and the direction (0, 1), which keeps the upper half;
  // together with `first`, the right half, that leaves the top right quarter.
  const Sprite::Edge hand{middle, Vec2{-std::cos(angle) * side, std::sin(angle)}};
  const Sprite::Edge first{middle, {side, 0}}, second{middle, {-side, 0}};
  if (share <= 0.5f) return m_sprite->drawInside(painter, toScreen, shade, globalZ(), {first, hand});
  // Beyond a half, the visible part can't be cut out by edges that must all hold at once, so the
  // full first half and the rest of the second are drawn separately.
  m_sprite->drawInside(painter, toScreen, shade, globalZ(), {first});
  m_sprite->drawInside(painter, toScreen, shade, globalZ(), {second, hand});
}

}  // namespace engine
