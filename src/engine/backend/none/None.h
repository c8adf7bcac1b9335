#pragma once
// Stand-ins without screen, sound or net.
#include "engine/base/Log.h"
#include "engine/system/Device.h"
#include "engine/system/Screen.h"

namespace engine {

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

class NoneDevice : public Device {
 public:
  void messageBox(const std::string& text, const std::string& title) override {
    logLine(LogLevel::Error, title, text);
  }
  void messageBoxAndWait(const std::string& text, const std::string& title) override {
    messageBox(text, title);
  }
  bool openUrl(const std::string&) override { return false; }
  void keepScreenOn(bool) override {}
  std::string versionName() const override { return ""; }
};

}  // namespace engine
