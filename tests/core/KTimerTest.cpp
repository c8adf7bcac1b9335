/*
 * Drives a timer with the simulated frames of a test app, so elapsed time and frame rate are
 * checked without real waiting.
 */
#include "core/KTimer.h"

#include <gtest/gtest.h>

#include "engine/test/TestApp.h"

namespace {

TEST(KTimer, CountsFromItsStart) {
  engine::TestApp app;
  KTimer timer;
  timer.Start();
  app.frame(0.999f);
  EXPECT_EQ(timer.GetElapse(), 999);
  EXPECT_FALSE(timer.Passed(1000));
  // 0.999 s + 0.0011 s is just over the 1000 ms limit. A successful Passed restarts the timer, so
  // the elapsed time is 0 afterwards.
  app.frame(0.0011f);
  EXPECT_TRUE(timer.Passed(1000));
  EXPECT_EQ(timer.GetElapse(), 0);
}

TEST(KTimer, CountsFramesPerSecond) {
  engine::TestApp app;
  KTimer timer;
  timer.Start();
  int frames = 0, calls = 0;
  while (!timer.GetFPS(frames)) {
    // Ten frames take 1.001 s. The small excess keeps rounding from leaving the tenth just short
    // of a second.
    app.frame(0.1001f);
    ++calls;
  }
  EXPECT_EQ(calls, 10);
  EXPECT_EQ(frames, 10);
}

}  // namespace
