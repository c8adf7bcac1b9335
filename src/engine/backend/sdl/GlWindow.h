#pragma once
#include <SDL.h>

#include "engine/base/Geometry.h"

namespace engine::sdl {

// A window that OpenGL ES 2 draws in; its context is current while it lives.
class GlWindow {
 public:
  GlWindow(const char* title, Size, uint32_t flags);
  ~GlWindow();
  GlWindow(const GlWindow&) = delete;
  GlWindow& operator=(const GlWindow&) = delete;
  explicit operator bool() const { return m_context; }
  SDL_Window* window() const { return m_window; }
  Size pixels() const;

 private:
  SDL_Window* m_window = nullptr;
  SDL_GLContext m_context = nullptr;
};

}  // namespace engine::sdl
