#include "net/Awaited.h"

#include <gtest/gtest.h>

#include "core/Singleton.h"
#include "engine/engine.h"
#include "engine/test/TestApp.h"

namespace {

TEST(Awaited, IsOpenUntilItsAnswerIsHereOrMissing) {
  const struct {
    int pingMs;     // when the last ping that has come back was sent, after the request
    float seconds;  // since the request
    bool isOpen;
  } cases[] = {
      {-100, 14.9f, true}, {-100, 15.1f, false}, {0, 5, true}, {100, 2.9f, true}, {100, 3.1f, false}};
  for (const auto& c : cases) {
    engine::TestApp test;
    test.frame(1);
    Awaited answer;
    EXPECT_FALSE(answer.isOpen());
    answer.start();
    Awaited::reached(engine::app().clock.steadyMs() + c.pingMs);
    test.frame(c.seconds);
    EXPECT_EQ(answer.isOpen(), c.isOpen) << c.pingMs << ", " << c.seconds;
    answer.stop();
    EXPECT_FALSE(answer.isOpen());
    resetSingletons();
  }
}

}  // namespace
