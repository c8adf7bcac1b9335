/*
 * Tries to open a window in a child process that has no display to show it on, and passes if that
 * fails.
 */
#include "engine/backend/sdl/GlWindow.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <string_view>

namespace {

constexpr int kRefused = 7;

TEST(GlWindowTest, isRefusedWhereNobodyWouldSeeIt) {
  const auto openWithoutDisplay = [] {
    for (const char* name : {"DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER"}) unsetenv(name);
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    const engine::sdl::GlWindow window("", {100, 100}, SDL_WINDOW_HIDDEN);
    const char* const driver = SDL_GetCurrentVideoDriver();
    // Any driver but the offscreen one, such as a bare console's, counts as refused too.
    const bool isOnConsole = driver && std::string_view(driver) != "offscreen";
    std::_Exit(!window || isOnConsole ? kRefused : EXIT_SUCCESS);
  };
  EXPECT_EXIT(openWithoutDisplay(), testing::ExitedWithCode(kRefused), "");
}

}  // namespace
