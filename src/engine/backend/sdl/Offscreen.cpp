/*
 * Draws into a hidden window of SDL's "offscreen" driver; if that fails, logs SDL's reason and
 * returns a plain Graphics instead.
 */
#include "engine/backend/sdl/WindowGraphics.h"
#include "engine/base/Log.h"

namespace engine {
std::unique_ptr<Graphics> makeOffscreenGraphics(Size pixels) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  auto window = std::make_shared<sdl::GlWindow>("", pixels, SDL_WINDOW_HIDDEN);
  if (*window) return std::make_unique<sdl::WindowGraphics>(window);
  logLine(LogLevel::Error, "engine", std::string("cannot draw off screen: ") + SDL_GetError());
  return std::make_unique<Graphics>();
}

}  // namespace engine
