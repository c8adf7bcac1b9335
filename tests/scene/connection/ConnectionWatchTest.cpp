/*
 * Feeds a ConnectionWatch with observations at chosen times and checks its verdicts. The fixture's
 * first update at 1000 is the start from which silence counts, and `seen` keeps its values from
 * one call to the next.
 */
#include "scene/connection/ConnectionWatch.h"

#include <gtest/gtest.h>

namespace {

using enum ConnectionWatch::Verdict;

struct Watch : testing::Test {
  Watch() { at(1000); }
  ConnectionWatch::Result at(int64_t ms) {
    seen.nowMs = ms;
    return watch.update(seen);
  }
  ConnectionWatch watch;
  ConnectionWatch::Observation seen;
};

// Silence since 1000 means waiting after 3000 ms and a loss after 15000, reported once. A new
// receipt at 17000 starts the count again, so the next loss comes at 32000.
TEST_F(Watch, SilenceLeadsToWaitingAndThenToOneLoss) {
  EXPECT_EQ(at(3999).verdict, Healthy);
  EXPECT_EQ(at(4000).verdict, Waiting);
  EXPECT_EQ(at(15999).verdict, Waiting);
  EXPECT_TRUE(at(16000).newlyLost);
  EXPECT_FALSE(at(16001).newlyLost);
  seen.lastReceiveMs = 17000;
  EXPECT_EQ(at(17000).verdict, Healthy);
  EXPECT_TRUE(at(32000).newlyLost);
}

TEST_F(Watch, TheTimeInTheBackgroundIsNoSilence) {
  seen.lastForegroundMs = 61000;
  const auto first = at(61000);
  EXPECT_TRUE(first.resumed);
  EXPECT_EQ(first.verdict, Healthy);
  EXPECT_FALSE(at(61016).resumed);
  // 14999 ms after the return, one short of a loss.
  EXPECT_EQ(at(75999).verdict, Waiting);
}

TEST_F(Watch, ABacklogAfterTheBackgroundCountsAsWaiting) {
  seen.queuedMessages = 51;
  EXPECT_EQ(at(1001).verdict, Healthy);
  seen.lastForegroundMs = 2000;
  EXPECT_EQ(at(2000).verdict, Waiting);
}

TEST_F(Watch, ASocketThatIsDownForTwoSecondsIsLostEvenAfterTheBackground) {
  seen.lastForegroundMs = 2000;
  seen.connected = false;
  EXPECT_EQ(at(2000).verdict, Waiting);
  EXPECT_EQ(at(3999).verdict, Waiting);
  EXPECT_TRUE(at(4000).newlyLost);
}

TEST_F(Watch, DroppedMessagesAreALossAlthoughMoreKeepComing) {
  seen = {.lastReceiveMs = 1990, .overflowed = true, .queuedMessages = 200000};
  EXPECT_TRUE(at(2000).newlyLost);
}

}  // namespace
