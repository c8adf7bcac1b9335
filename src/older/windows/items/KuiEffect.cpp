/*
 * Draws a colored field and, for a quality above 0, a faint frame with two streaks that run round
 * it. upItemColor() sets the quality and turns stepping on or off, step() moves m_way along the
 * edge, and draw() places both streaks from it. onEdge() turns such a distance into a point.
 */
#include "older/windows/items/KuiEffect.h"

#include <array>
#include <cmath>

namespace {

constexpr std::array<Color4B, 4> kStreaks{
    {{255, 0, 255, 255}, {255, 255, 0, 255}, {255, 255, 255, 255}, {0, 255, 0, 255}}};
constexpr uint8_t kFrameOpacity = 128;
constexpr float kStreakLength = 120;  // it fades out along this
constexpr int kPieces = 12;

// A point on the edge of a box, clockwise from its lower left corner.
Vec2 onEdge(Size box, float way) {
  // fmod() keeps the sign, so `way` must not be negative. In a box 30 wide and 20 high, 60 passes
  // the left edge (20) and the top (30) and ends 10 down the right edge, at {30, 10}.
  way = std::fmod(way, 2 * (box.width + box.height));
  if (way < box.height) return {0, way};
  way -= box.height;
  if (way < box.width) return {way, box.height};
  way -= box.width;
  if (way < box.height) return {box.width, box.height - way};
  return {box.width - (way - box.height), 0};
}

}  // namespace

bool KuiEffect::init(Size size, Color4B color, int quality) {
  if (!LayerColor::init(color, size)) return false;
  upItemColor(quality);
  return true;
}

void KuiEffect::upItemColor(int quality) {
  // Higher values count as the last color, so that draw() can take quality - 1 as an index.
  m_quality = std::clamp(quality, 0, static_cast<int>(kStreaks.size()));
  setStepping(m_quality > 0);
}

void KuiEffect::step(float dt) {
  const float lap = 2 * (size().width + size().height);
  m_way = lap > 0 ? std::fmod(m_way + dt * 60, lap) : 0;
}

void KuiEffect::draw(engine::Painter& painter, const engine::Transform& toScreen) {
  LayerColor::draw(painter, toScreen);
  if (m_quality == 0) return;
  Color4B line = kStreaks[static_cast<size_t>(m_quality) - 1];
  line.a = kFrameOpacity;
  const Size box = size();
  const Vec2 corners[] = {{0, 0}, {0, box.height}, {box.width, box.height}, {box.width, 0}, {0, 0}};
  painter.lines({.color = line, .globalZ = globalZ()}, toScreen, corners, 1);
  const float lap = 2 * (box.width + box.height);
  // The added lap keeps the tail positive: a streak reaches back half a lap at most.
  drawStreak(painter, toScreen, m_way + lap);
  drawStreak(painter, toScreen, m_way + lap * 1.5f);
}

void KuiEffect::drawStreak(engine::Painter& painter, const engine::Transform& toScreen, float head) const {
  const Size box = size();
  const float length = std::min(kStreakLength, box.width + box.height);
  for (int i = 0; i < kPieces; ++i) {
    const float from = head - length * static_cast<float>(i) / kPieces, to = from - length / kPieces;
    Color4B color = kStreaks[static_cast<size_t>(m_quality) - 1];
    // Integer steps from 255 at the head over 234 to 22 in the twelfth piece.
    color.a = static_cast<uint8_t>(255 - 255 * i / kPieces);
    const Vec2 piece[] = {onEdge(box, from), onEdge(box, to)};
    painter.lines({.color = color, .globalZ = globalZ()}, toScreen, piece, 2);
  }
}
