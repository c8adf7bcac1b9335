#pragma once
#include <GLES2/gl2.h>
#include <SDL.h>

#include "support/TestGame.h"

namespace bench {

enum class Gl { Without, With };

inline void waitForScreen(Gl gl) {  // returns when the frame is on the screen
  if (gl == Gl::Without) return;
  SDL_GL_SwapWindow(SDL_GL_GetCurrentWindow());
  glFinish();
}

// A TestGame whose frames, with GL, go to a window of the client's first size.
class WindowedGame : public TestGame {
 public:
  static constexpr Size kWindow{1072, 603};

  explicit WindowedGame(Gl gl) : TestGame(kDefaultScreen, gl == Gl::With), m_gl(gl) {}
  bool isAsAsked() const { return m_gl == Gl::Without || SDL_GL_GetCurrentWindow(); }  // false: GL failed

  void frame() {
    test.frame();
    waitForScreen(m_gl);
  }

 private:
  Gl m_gl;
};

}  // namespace bench
