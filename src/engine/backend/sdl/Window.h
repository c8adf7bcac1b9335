#pragma once
#include <memory>
#include <vector>

#include "engine/backend/sdl/WindowGraphics.h"
#include "engine/picture/Picture.h"
#include "engine/system/Screen.h"

namespace engine::sdl {

// The window that the player sees, and what draws in it.
class Window : public Screen {
 public:
  explicit Window(const std::string& title);
  explicit operator bool() const { return static_cast<bool>(*m_window); }
  SDL_Window* handle() const { return m_window->window(); }
  std::unique_ptr<Graphics> makeGraphics();  // once

  Size frameSize() const override { return m_pixels; }
  void setDesignSize(Size) override;
  Size visibleSize() const override;
  Rect safeArea() const override;
  void setFrameRate(float perSecond) override;
  float frameRate() const override { return m_rate; }
  float measuredFrameRate() const override { return m_measuredRate; }
  void setClearColor(Color4B) override;
  void setStatistics(bool on) override { m_statistics = on; }
  void setFullScreen(bool) override;
  void setTitle(const std::string&);
  void setIcon(const Pixels&);

  bool isFullScreen() const;
  void resized();                      // call after the window's size has changed
  Vec2 toPoints(Vec2 inWindow) const;  // from the window's coordinates, which begin at the upper left
  Vec2 toWindow(Vec2 points) const;
  void show();          // what was drawn
  void waitForFrame();  // until the next one is due
  void countFrame(float seconds, float busySeconds);
  std::string statistics() const;  // "": off

 private:
  Vec2 windowSize() const;

  std::shared_ptr<GlWindow> m_window;
  gl::GlGraphics* m_graphics = nullptr;
  Size m_pixels, m_design;  // without a design size: 603.2 high, as wide as the window
  float m_rate = 60, m_measuredRate = 60;
  float m_countedSeconds = 0, m_countedBusy = 0, m_busyShare = 0;
  int m_counted = 0;
  int64_t m_due = 0;
  bool m_statistics = false;
};

}  // namespace engine::sdl
