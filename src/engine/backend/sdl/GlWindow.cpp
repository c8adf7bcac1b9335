/*
 * Opens a window with an OpenGL ES 2 context in steps, each of which needs the one before. A
 * failed step leaves m_context null, which operator bool reports, and the reason in
 * SDL_GetError(). The destructor takes down whatever was reached.
 */
#include "engine/backend/sdl/GlWindow.h"

#include <string_view>
#include <utility>

namespace engine::sdl {
namespace {

// If SDL can't reach a display, it takes its driver without one, and the program would run unseen.
bool isHiddenByMistake() {
  const char* const wanted = SDL_GetHint(SDL_HINT_VIDEODRIVER);
  // An empty hint counts as none. A caller that asks for "offscreen" by name, as
  // makeOffscreenGraphics() does, passes this test.
  return (!wanted || !*wanted) && std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";
}

}  // namespace

GlWindow::GlWindow(const char* title, Size size, uint32_t flags) {
  SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO)) return;
  if (isHiddenByMistake()) {
    // SDL itself has succeeded here, so the reason is set by hand for callers that log
    // SDL_GetError().
    SDL_SetError("no display can be reached");
    return;
  }
  constexpr std::pair<SDL_GLattr, int> kWanted[] = {{SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES},
                                                    {SDL_GL_CONTEXT_MAJOR_VERSION, 2},
                                                    {SDL_GL_CONTEXT_MINOR_VERSION, 0},
                                                    {SDL_GL_RED_SIZE, 8},
                                                    {SDL_GL_GREEN_SIZE, 8},
                                                    {SDL_GL_BLUE_SIZE, 8},
                                                    {SDL_GL_ALPHA_SIZE, 8},
                                                    {SDL_GL_DEPTH_SIZE, 24},
                                                    {SDL_GL_STENCIL_SIZE, 8},
                                                    {SDL_GL_MULTISAMPLEBUFFERS, 0}};
  // These have to be set after video has started and before the window is created, because SDL
  // chooses the window's pixel format from them.
  for (const auto& [attribute, value] : kWanted) SDL_GL_SetAttribute(attribute, value);
  m_window =
      SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, static_cast<int>(size.width),
                       static_cast<int>(size.height), flags | SDL_WINDOW_OPENGL);
  if (m_window) m_context = SDL_GL_CreateContext(m_window);
}

GlWindow::~GlWindow() {
  // The context goes before the window it was made for, and both before the video subsystem.
  if (m_context) SDL_GL_DeleteContext(m_context);
  if (m_window) SDL_DestroyWindow(m_window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Size GlWindow::pixels() const {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(m_window, &width, &height);
  return {static_cast<float>(width), static_cast<float>(height)};
}

}  // namespace engine::sdl
