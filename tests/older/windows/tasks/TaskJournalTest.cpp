#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"
#include "older/windows/tasks/Kuitasktrace.h"

namespace {

TEST(TaskJournal, TracksTheChosenTask) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter();
  game.world().mTaskCallback(nullptr);
  ASSERT_TRUE(game.tap("Dân làng") && game.tap("Thăm thợ rèn")) << game.screenTexts();
  const auto* const tracker = game.world().dialog<Kuitasktrace>(slot::kTaskTracker);
  ASSERT_TRUE(tracker);
  ASSERT_TRUE(game.tap("track"));
  EXPECT_EQ(tracker->nTraceTaskNo, 2);
  ASSERT_TRUE(game.tap("untrack"));
  EXPECT_EQ(tracker->nTraceTaskNo, Kuitasktrace::kNone);
}

}  // namespace
