/*
 * Loses the display in two ways, each in a child process that must end with code 1 and the log
 * line as its last output.
 */
#include "engine/backend/sdl/LostDisplay.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {

constexpr char kLog[] = "the display has gone\n$";  // nothing after it

// What Xlib does when it can't reach the X server.
void meetDisplayError() {
  using Handler = int (*)(void* display);
  void* const library = dlopen("libX11.so.6", RTLD_LAZY);
  const auto setHandler = reinterpret_cast<Handler (*)(Handler)>(dlsym(library, "XSetIOErrorHandler"));
  engine::sdl::endOnDisplayError();
  // XSetIOErrorHandler returns the handler it replaces, which is then called directly.
  setHandler(nullptr)(nullptr);
}

void hangUp() {
  int ends[2];
  ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM, 0, ends), 0);
  engine::sdl::endOnHangUp(ends[0], {});
  close(ends[1]);
  while (true) pause();  // as the graphics driver does
}

TEST(LostDisplayTest, endsTheProgramWithoutDestroyingStaticObjects) {
  // If static objects were destroyed, this would write after the log line, and the `$` in kLog
  // would not match.
  static const struct Object {
    ~Object() { std::fputs("destroyed\n", stderr); }
  } object;
  EXPECT_EXIT(meetDisplayError(), testing::ExitedWithCode(1), kLog);
  EXPECT_EXIT(hangUp(), testing::ExitedWithCode(1), kLog);
}

}  // namespace
