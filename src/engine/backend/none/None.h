/*
 * Answers the engine's questions about a display from stored values alone, so the measured frame
 * rate is simply the rate that was asked for.
 */
#pragma once
#include "engine/system/Screen.h"

namespace engine {

// A screen that shows nothing.
class NoneScreen : public Screen {
 public:
  explicit NoneScreen(Size pixels) : m_pixels(pixels), m_design(pixels) {}
  Size frameSize() const override { return m_pixels; }
  // The design size is taken over whole as the visible size and safe area, with no bars or
  // scaling; frameSize() keeps the constructor's pixels.
  void setDesignSize(Size size) override { m_design = size; }
  Size visibleSize() const override { return m_design; }
  Rect safeArea() const override { return {0, 0, m_design.width, m_design.height}; }
  void setFrameRate(float perSecond) override { m_rate = perSecond; }
  float frameRate() const override { return m_rate; }
  float measuredFrameRate() const override { return m_rate; }
  void setClearColor(Color4B) override {}
  void setStatistics(bool) override {}
  void setFullScreen(bool) override {}

 private:
  const Size m_pixels;
  Size m_design;
  float m_rate = 60;
};

}  // namespace engine
