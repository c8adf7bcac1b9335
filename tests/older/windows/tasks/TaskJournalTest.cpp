/*
 * Drives the task journal and the small tracker window in a sample game, partly by tapping and
 * partly by calling the methods that fill their lines. A line and its place are handed over
 * separately and meet through a line number, so the tests reuse one number to see whether an old
 * place is still attached. A tap on a line that leads to another map shows as one SystemShop
 * request, and these add up over a test.
 */
#include <gtest/gtest.h>

#include "engine/widget/Finder.h"
#include "older/windows/OlderGame.h"
#include "older/windows/tasks/KuiTaskInfo.h"
#include "older/windows/tasks/Kuitasktrace.h"
#include "protocol/older/Windows.h"

namespace {

TEST(TaskJournal, TracksTheChosenTask) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter();
  game.world().mTaskCallback(nullptr);
  // The order matters: the first tap picks the group, the second a task in it. The && stops at the
  // first one that fails.
  ASSERT_TRUE(game.tap("Dân trong thành") && game.tap("Thăm thợ rèn")) << game.screenTexts();
  const auto* const tracker = game.world().dialog<Kuitasktrace>(slot::kTaskTracker);
  ASSERT_TRUE(tracker);
  ASSERT_TRUE(game.tap("track"));
  // The tracker holds the number of the followed task, here 2, and goes back to kNone when it is
  // untracked.
  EXPECT_EQ(tracker->nTraceTaskNo, 2);
  ASSERT_TRUE(game.tap("untrack"));
  EXPECT_EQ(tracker->nTraceTaskNo, Kuitasktrace::kNone);
}

TEST(TaskJournal, LinesOfATaskDontLeadToThePlacesOfAnother) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter();
  game.world().mTaskCallback(nullptr);
  ASSERT_TRUE(game.tap("Dân trong thành") && game.tap("Thăm thợ rèn")) << game.screenTexts();
  auto* const journal = game.world().dialog<KuiTaskInfo>(slot::kTasks);
  constexpr int kLine = 5, kOtherMap = 2;
  journal->addmsgBtnInfo({{1, kLine, kOtherMap, 826, 1663, 0}});
  journal->addmsgInfo("Bãi lợn", true, kLine);
  ASSERT_TRUE(game.tap("Bãi lợn")) << game.screenTexts();
  EXPECT_EQ(game.requests<SystemShop>().size(), 1u);
  ASSERT_TRUE(game.tap("Dân trong thành"));
  journal->addmsgInfo("Không nơi nào", true, kLine);
  ASSERT_TRUE(game.tap("Không nơi nào")) << game.screenTexts();
  EXPECT_EQ(game.requests<SystemShop>().size(), 1u);
}

TEST(TaskJournal, ItFollowsTheChosenTask) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter();
  game.world().mTaskCallback(nullptr);
  ASSERT_TRUE(game.tap("Dân trong thành") && game.tap("Diệt lợn rừng")) << game.screenTexts();
  ASSERT_TRUE(game.sees("Chưa nhận")) << game.screenTexts();
  constexpr int kState = 1010;  // of the first task
  // The value alone must change what the open journal says: the task isn't tapped again, only 0.1
  // s passes.
  game.feed(TaskValueChanged{.task = kState, .value = 1});
  game.run(0.1f);
  EXPECT_FALSE(game.sees("Chưa nhận")) << game.screenTexts();
}

TEST(TaskJournal, ThePressOnTheTrackersLineOutlastsAKill) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter();
  auto* const tracker = game.world().dialog<Kuitasktrace>(slot::kTaskTracker);
  tracker->setCurVisible(true);
  constexpr int kLine = 1, kOtherMap = 2;
  tracker->addmsgTraceBtnInfo({{1, kLine, kOtherMap, 826, 1663, 0}});
  tracker->addmsgIntolist("Lợn rừng 1/3", 0);
  game.run(0.1f);
  ASSERT_TRUE(game.sees("Lợn rừng 1/3")) << game.screenTexts();
  game.test.press(engine::centerOf(*engine::findOnScreen("Lợn rừng 1/3")));
  // The line is replaced while the finger is still down, as happens when a kill raises the count
  // from 1/3 to 2/3. The lift must still count as a tap on it, so one request is sent.
  tracker->addmsgIntolist("Lợn rừng 2/3", 0);
  game.run(0.1f);
  game.test.lift();
  EXPECT_EQ(game.requests<SystemShop>().size(), 1u);
  // The same text is given once more after the lift, and the line must still be there.
  tracker->addmsgIntolist("Lợn rừng 2/3", 0);
  game.run(0.1f);
  EXPECT_TRUE(game.sees("Lợn rừng 2/3")) << game.screenTexts();
}

}  // namespace
