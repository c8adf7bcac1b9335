#include "engine/backend/gl/GlGraphics.h"
#include "engine/backend/sdl/GlWindow.h"
#include "engine/base/Log.h"

namespace engine {
namespace {

struct Holder {
  std::unique_ptr<sdl::GlWindow> window;
};

struct Offscreen : private Holder, public gl::GlGraphics {  // the window comes first and goes last
  Offscreen(std::unique_ptr<sdl::GlWindow> window, Size size) : Holder{std::move(window)}, GlGraphics(size) {}
};

}  // namespace

std::unique_ptr<Graphics> makeOffscreenGraphics(Size pixels) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  auto window = std::make_unique<sdl::GlWindow>("", pixels, SDL_WINDOW_HIDDEN);
  if (*window) return std::make_unique<Offscreen>(std::move(window), pixels);
  logLine(LogLevel::Error, "engine", std::string("no way to draw off the screen: ") + SDL_GetError());
  return std::make_unique<Graphics>();
}

}  // namespace engine
