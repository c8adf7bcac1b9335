#pragma once
#include <memory>

#include "engine/backend/gl/GlGraphics.h"
#include "engine/backend/sdl/GlWindow.h"

namespace engine::sdl {

struct WindowHolder {
  std::shared_ptr<GlWindow> window;
};

// Draws in a window, which must outlive it.
class WindowGraphics : private WindowHolder, public gl::GlGraphics {
 public:
  explicit WindowGraphics(const std::shared_ptr<GlWindow>& window)
      : WindowHolder{window}, GlGraphics(window->pixels()) {}
};

}  // namespace engine::sdl
