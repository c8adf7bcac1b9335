/*
 * Watches the connection to the X server in two ways that both lead to end(): Xlib's handler for
 * I/O errors, and a detached thread that polls the connection's socket. Whichever gets there first
 * ends the process with a failure code.
 */
#include "engine/backend/sdl/LostDisplay.h"

#include <SDL_syswm.h>
#include <dlfcn.h>
#include <poll.h>

#include <cerrno>
#include <cstdlib>
#include <thread>

#include "engine/base/Log.h"

namespace engine::sdl {
namespace {

// The connection also ends when the program closes its window, and then it needs a moment for the rest.
constexpr std::chrono::seconds kPatience{10};

[[noreturn]] void end() {
  logLine(LogLevel::Error, "engine", "the display has gone");
  std::_Exit(EXIT_FAILURE);
}

}  // namespace

void endWithDisplay(SDL_Window* window) {
#ifdef SDL_VIDEO_DRIVER_X11
  SDL_SysWMinfo about;
  // SDL fills in the structure only if it finds its version there.
  SDL_VERSION(&about.version);
  if (!SDL_GetWindowWMInfo(window, &about) || about.subsystem != SDL_SYSWM_X11) return;
  endOnDisplayError();
  endOnHangUp(ConnectionNumber(about.info.x11.display), kPatience);
#endif
}

void endOnDisplayError() {
  using Handler = int (*)(void* display);
  void* const library = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);  // SDL has loaded it
  if (!library) return;
  const auto setHandler = reinterpret_cast<Handler (*)(Handler)>(dlsym(library, "XSetIOErrorHandler"));
  if (setHandler) setHandler([](void*) -> int { end(); });
}

void endOnHangUp(int connection, std::chrono::milliseconds patience) {
  std::thread([connection, patience] {
    pollfd server{connection, POLLRDHUP, 0};
    // A timeout of -1 waits without limit. A signal can interrupt poll() with EINTR, which says
    // nothing about the server, so the wait starts again.
    while (poll(&server, 1, -1) < 0 && errno == EINTR) {
    }
    std::this_thread::sleep_for(patience);
    end();
  }).detach();
}

}  // namespace engine::sdl
