/*
 * Draws the glow as translucent discs on a single child node of the effect; `attach` keeps the
 * lists that `updateLightVisual` reads for each redraw.
 */
#include "render/effects/EffectLight.h"

namespace {

constexpr int kCircles = 8;
constexpr float kCircleAlpha = 0.12f;

template <class Value>
Value valueAt(const std::vector<Value>& values, int frame, int frameCount) {
  if (values.empty()) return 0;
  // Four values over 8 frames: frame 5 reads index 4 * 5 / 8 = 2. The index stays inside the list
  // only while `frame` is below `frameCount`.
  return values[std::min(values.size() * frame / frameCount, EffectLight::kMaxSteps - 1)];
}

}  // namespace

void EffectLight::attach(Node& effect, std::vector<uint32_t> colors, std::vector<int32_t> radii) {
  if (!m_lightNode) m_lightNode = effect.add(make<Shapes>(), {});
  m_lightColors = std::move(colors);
  m_lightRadii = std::move(radii);
  updateLightVisual(0, 1);
}

Color4B EffectLight::circleColor(uint32_t argb) {
  const auto channel = [&](int shift) { return static_cast<float>(argb >> shift & 0xFF) / 255; };
  // An alpha byte of 0 counts as opaque, so a plain RGB value still glows.
  return Color4B::floats(channel(16), channel(8), channel(0), kCircleAlpha * (argb >> 24 ? channel(24) : 1));
}

void EffectLight::updateLightVisual(int frame, int frameCount) {
  if (frameCount < 1 || !m_lightNode) return;
  frame = std::clamp(frame, 0, frameCount - 1);
  const uint32_t color = valueAt(m_lightColors, frame, frameCount);
  const int32_t radius = valueAt(m_lightRadii, frame, frameCount);
  m_lightNode->clear();
  if (radius < 1 || color == 0) return;
  // The discs overlap: all eight cover the centre but only the largest reaches the rim, so the
  // glow fades outwards.
  for (int i = kCircles; i > 0; --i)
    m_lightNode->disc({}, static_cast<float>(radius) * static_cast<float>(i) / kCircles, circleColor(color));
}
