#pragma once
// A glow of concentric circles whose color and radius follow the frames of an effect's animation.
#include <vector>

#include "engine/engine.h"

class EffectLight {
 public:
  static constexpr size_t kMaxSteps = 32;

  // Each list is spread evenly over the animation's frames. Colors are ARGB.
  void attach(Node& effect, std::vector<uint32_t> colors, std::vector<int32_t> radii);
  void updateLightVisual(int frame, int frameCount);  // does nothing before `attach`

  static Color4B circleColor(uint32_t argb);

 private:
  Shapes* m_lightNode = nullptr;
  std::vector<uint32_t> m_lightColors;
  std::vector<int32_t> m_lightRadii;
};
