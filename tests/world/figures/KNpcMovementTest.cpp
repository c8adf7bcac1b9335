/*
 * Drives one monster on a small map tick by tick through `Activate` and checks walking, jumping,
 * dying and how a position is split up. Commands only start an action; the ticks carry it out.
 */
#include "world/SmallMap.h"
#include "world/WorldTest.h"

namespace {

class KNpcMovementTest : public WorldTest {
 public:
  std::pair<int, int> placeOf(const KNpc& npc) const {
    int x = 0, y = 0;
    npc.GetMpsPos(&x, &y);
    return {x, y};
  }
  // Declared before `wolf`, because members are initialized in this order and the monster is
  // placed on the map.
  SmallMap map{folder};
  KNpc& wolf = SmallMap::place(2, NpcKind::kMonster, SmallMap::kX + 100, SmallMap::kY);
};

TEST_F(KNpcMovementTest, WalksToItsGoalAndStands) {
  wolf.SendSerCommand(NPCCMD::Walk, SmallMap::kX + 200, SmallMap::kY);
  for (int tick = 0; tick < 10; ++tick) wolf.Activate();
  const int half = placeOf(wolf).first;
  EXPECT_GT(half, SmallMap::kX + 120);
  EXPECT_LT(half, SmallMap::kX + 190);
  EXPECT_EQ(wolf.m_Dir, 48);
  for (int tick = 0; tick < 20; ++tick) wolf.Activate();
  EXPECT_NEAR(placeOf(wolf).first, SmallMap::kX + 200, 5);
  EXPECT_EQ(wolf.m_Doing, Doing::kStand);
}

TEST_F(KNpcMovementTest, AJumpRisesAndFalls) {
  wolf.m_CurrentJumpSpeed = 10;
  wolf.SendSerCommand(NPCCMD::Jump, SmallMap::kX + 200, SmallMap::kY);
  std::vector<int> heights;
  // The height is noted after each tick, including the one that lands. The limit of 20 ends the
  // loop if the jump never does.
  do {
    wolf.Activate();
    heights.push_back(wolf.m_Height);
  } while (wolf.m_Doing == Doing::kJump && heights.size() < 20);
  EXPECT_EQ(heights, (std::vector{0, 5, 8, 11, 12, 12, 11, 8, 5, 0}));
}

TEST_F(KNpcMovementTest, PlacesAreRegionCellAndOffset) {
  ASSERT_EQ(wolf.SetPos(1200, 3100), 1);
  // The region's row is in the upper 16 bits and its column in the lower. For y, 3100 = 3 * 1024 +
  // 28, which leaves cell 0 and an offset of 28, stored times 1024.
  EXPECT_EQ(wolf.m_RegionId, 3 << 16 | 2);
  EXPECT_EQ(std::pair(wolf.m_MapX, wolf.m_MapY), std::pair(5, 0));
  EXPECT_EQ(std::pair(wolf.m_OffX, wolf.m_OffY), std::pair(16 * 1024, 28 * 1024));
  EXPECT_EQ(placeOf(wolf), std::pair(1200, 3100));
  EXPECT_EQ(wolf.SetPos(50'000, 50'000), 0);  // no such region
  EXPECT_EQ(placeOf(wolf), std::pair(1200, 3100));
}

TEST_F(KNpcMovementTest, DiesWhereItStands) {
  wolf.m_DeathFrames = 6;
  wolf.ProcNetCommand(NPCCMD::Death);
  EXPECT_EQ(wolf.m_Doing, Doing::kDeath);
  for (int tick = 0; tick < 8; ++tick) wolf.Activate();
  EXPECT_NE(wolf.m_Doing, Doing::kDeath);
}

}  // namespace
