// The main function of every test program: it always runs without a screen and without sound.
#include <gtest/gtest.h>

#include <cstdlib>

int main(int count, char** words) {
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  setenv("SDL_AUDIODRIVER", "dummy", 0);
  setenv("no_proxy", "127.0.0.1", 1);
  testing::InitGoogleTest(&count, words);
  return RUN_ALL_TESTS();
}
