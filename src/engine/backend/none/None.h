#pragma once
#include "engine/system/Screen.h"

namespace engine {

// A screen that shows nothing, with one pixel per point.
class NoneScreen : public Screen {
 public:
  explicit NoneScreen(Size design) : m_design(design) {}
  Size frameSize() const override { return m_design; }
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
  Size m_design;
  float m_rate = 60;
};

}  // namespace engine
