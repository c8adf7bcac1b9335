/*
 * Checks when queued walking moves may go out. MovePace turns a walking speed into an interval and
 * a smaller minimum gap, and MovePacer hands out the steps that stepTo queued once they are due. A
 * sendsAt that returns true has taken a step, so the order of the checks matters.
 */
#include "scene/entities/MovePacer.h"

#include <gtest/gtest.h>

#include "scene/entities/Cells.h"

namespace {

// For 640 ms at level 2 the second field is about 188.7, and 64000 / 188.7, rounded up, gives the
// 340 ms expected below.
constexpr MovePace paceAt(float msPerCell, float level, bool riding = false, bool bathing = false) {
  return {msPerCell, level * 64000 / (msPerCell * 1.06f), riding, bathing};
}
constexpr MovePace kOnFoot = paceAt(640, 2);

TEST(MovePace, GivesTheWalkingTimeAndTheServersGap) {
  const struct {
    MovePace pace;
    int cells;
    uint32_t intervalMs, gapMs;
  } cases[] = {{paceAt(650, 2), 3, 1034, 927},
               {kOnFoot, 1, 340, 304},
               {paceAt(640, 3, true), 1, 227, 204},
               {paceAt(640, 1, false, true), 1, 679, 604},
               {{}, 1, 500, 0}};
  for (const auto& c : cases) {
    EXPECT_EQ(c.pace.intervalMs(c.cells), c.intervalMs);
    EXPECT_EQ(c.pace.minGapMs(c.cells), c.gapMs);
  }
}

TEST(MovePace, AllowsMoreMovesInFlightOnASlowConnection) {
  for (const auto& [roundTripMs, moves] : {std::pair{40, 3}, {150, 3}, {400, 4}, {5000, 6}})
    EXPECT_EQ(kOnFoot.maxOutstanding(roundTripMs), moves) << roundTripMs;
}

class MovePacerTest : public testing::Test {
 protected:
  void stepTo(int x) { pacer.add({pointOfCell(x, 0), 340, 304, 1, 2}); }
  bool sendsAt(uint32_t ms) { return pacer.takeDue(ms, kOnFoot, 3).has_value(); }
  MovePacer pacer;
};

TEST_F(MovePacerTest, ALateFrameDoesNotDelayTheNextMoveBeyondTheGap) {
  for (const int x : {1, 2, 3}) stepTo(x);
  EXPECT_TRUE(sendsAt(10000));
  EXPECT_FALSE(sendsAt(10339));
  // The move was due at 10340. Coming 20 ms late, it leaves the next one due at 10340 + 340 =
  // 10680, still beyond the gap of 304.
  EXPECT_TRUE(sendsAt(10360));
  EXPECT_FALSE(sendsAt(10679));
  EXPECT_TRUE(sendsAt(10680));
}

TEST_F(MovePacerTest, WaitsForAnswersUntilTheyCountAsLost) {
  for (int x = 1; x <= 5; ++x) stepTo(x);
  pacer.noteAnswer();  // unasked: neither blocks nor allows anything
  for (const uint32_t ms : {10000, 10400, 10800}) EXPECT_TRUE(sendsAt(ms));
  // Three moves are unanswered, which is the limit that sendsAt passes.
  EXPECT_FALSE(sendsAt(11200));
  pacer.noteAnswer();
  EXPECT_TRUE(sendsAt(11200));

  pacer.forgetLostAnswers(11200);
  pacer.forgetLostAnswers(13699);
  EXPECT_FALSE(sendsAt(13699));
  // 2500 ms after the last move went out at 11200.
  pacer.forgetLostAnswers(13700);
  EXPECT_TRUE(sendsAt(13700));
}

TEST_F(MovePacerTest, HoldsBackAMoveThatLooksLikeAJumpExceptAfterAReset) {
  stepTo(1);
  stepTo(4);
  EXPECT_TRUE(sendsAt(10000));
  // A step over three cells has to wait three gaps: 10000 + 3 * 304 = 10912.
  EXPECT_FALSE(sendsAt(10911));
  EXPECT_TRUE(sendsAt(10912));

  pacer.reset();
  stepTo(100);
  EXPECT_TRUE(sendsAt(11300));
}

TEST_F(MovePacerTest, GoesOnWhenTheClockIsSetBack) {
  stepTo(1);
  stepTo(2);
  EXPECT_TRUE(sendsAt(100000));
  EXPECT_TRUE(sendsAt(50000));
}

}  // namespace
