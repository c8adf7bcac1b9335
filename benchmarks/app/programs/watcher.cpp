// Loaded into a program before its own libraries, so that the program itself stays as players get it. Says
// when its first picture is complete, and minimizes it after as many pictures as MINIMISE_AFTER names.
#include <GLES2/gl2.h>
#include <SDL.h>
#include <dlfcn.h>

#include <cstdio>
#include <cstdlib>

namespace {

void say(const char* line) {
  std::puts(line);
  std::fflush(stdout);
}

}  // namespace

void SDL_GL_SwapWindow(SDL_Window* window) {
  static const auto swap = reinterpret_cast<void (*)(SDL_Window*)>(dlsym(RTLD_NEXT, "SDL_GL_SwapWindow"));
  static const char* const minimizeAfter = std::getenv("MINIMISE_AFTER");
  static int pictures = 0;
  swap(window);
  // A screen makes the swap wait for the picture. Without one, unrendered frames would pile up in the driver.
  glFinish();
  if (++pictures == 1) say("first picture");
  if (minimizeAfter && pictures == std::atoi(minimizeAfter)) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_MINIMIZED;
    SDL_PushEvent(&event);
    say("minimized");
  }
}
