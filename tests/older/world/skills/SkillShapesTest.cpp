/*
 * Casts skills from small hand-written tables and checks where their missiles start, which way
 * they head, how long they wait, and that skills which trigger themselves come to an end. The
 * tests of placement go through cast(), which writes the tables, builds the map, casts and returns
 * positions measured from the player.
 */
#include "older/world/skills/SkillTest.h"

namespace {

class SkillShapesTest : public SkillTest {
 public:
  // Casts a skill at a point to the right of the player and returns where its missiles start, from him.
  std::vector<POINT> cast(const std::string& form, int number, int param1, int param2) {
    missiles("MoveKind\tLifeTime", {"8\t9"});
    skills("SkillStyle\tBaseSkill\tMisslesForm\tChildSkillNum\tChildSkillId\tParam1\tParam2",
           {textf("0\t1\t%s\t%d\t1\t%d\t%d", form.c_str(), number, param1, param2)});
    SmallMap map(folder);
    skill(1)->Cast(SmallMap::kPlayer, SmallMap::kX + 100, SmallMap::kY, 0, LauncherNpc);
    std::vector<POINT> places;
    for (const KMissle* missile : flying()) places.push_back(at(*missile));
    return places;
  }
};

using Places = std::vector<POINT>;

TEST_F(SkillShapesTest, AWallStandsAcrossTheWayToTheTarget) {
  // Five missiles 32 apart begin at -(5 * 32 / 2) = -80 and end at 48, so the wall is not centered
  // on the target.
  EXPECT_EQ(cast("0", 5, 32, 0), (Places{{100, -80}, {100, -48}, {100, -16}, {100, 16}, {100, 48}}));
}

TEST_F(SkillShapesTest, AWallCanStandWhereTheCasterIs) {
  EXPECT_EQ(cast("0", 2, 32, 1), (Places{{0, -32}, {0, 0}}));
}

TEST_F(SkillShapesTest, ALineGoesToTheTarget) {
  EXPECT_EQ(cast("1", 3, 20, 0), (Places{{20, 0}, {40, 0}, {60, 0}}));
}

TEST_F(SkillShapesTest, ALineCanStandSideBySide) {
  EXPECT_EQ(cast("1", 5, 4, 1), (Places{{0, 0}, {0, 10}, {0, -10}, {0, 20}, {0, -20}}));
}

TEST_F(SkillShapesTest, ACircleLeavesInAllDirections) {
  EXPECT_EQ(cast("3", 4, 0, 50), (Places{{50, 0}, {0, 50}, {-50, 0}, {0, -50}}));
}

TEST_F(SkillShapesTest, ACircleCanSurroundTheTarget) {
  // Param1 moves the center from the player to the target, 100 to the right; the radius of 50
  // stays.
  EXPECT_EQ(cast("3", 4, 1, 50), (Places{{150, 0}, {100, 50}, {50, 0}, {100, -50}}));
}

TEST_F(SkillShapesTest, AZoneCanBeADisc) { EXPECT_EQ(cast("5", 4, 1, 0).size(), 11u); }

TEST_F(SkillShapesTest, AZoneCanBeASquare) { EXPECT_EQ(cast("6", 3, 0, 0).size(), 9u); }

TEST_F(SkillShapesTest, ASpreadFansOut) {
  cast("2", 5, 4, 30);
  std::vector<int> directions;
  // The map inside cast() is gone by now, but flying() still lists the missiles.
  for (const KMissle* missile : flying()) directions.push_back(missile->m_Dir);
  EXPECT_EQ(directions, (std::vector<int>{40, 44, 48, 52, 56}));
}

TEST_F(SkillShapesTest, ASingleMissileFliesExactlyAtItsTarget) {
  missiles("MoveKind\tLifeTime\tSpeed", {"1\t9\t10"});
  skills("SkillStyle\tBaseSkill\tMisslesForm\tChildSkillNum\tChildSkillId", {"0\t1\t1\t1\t1"});
  SmallMap map(folder);
  skill(1)->Cast(SmallMap::kPlayer, SmallMap::kX + 300, SmallMap::kY + 100, 0, LauncherNpc);
  ASSERT_EQ(flying().size(), 1u);
  // The direction is a unit vector times 1024 in whole numbers: the distance of 316.2 is cut to
  // 316, which makes 972 and 324.
  EXPECT_EQ(flying()[0]->m_DirX, 300 * 1024 / 316);
  EXPECT_EQ(flying()[0]->m_DirY, 100 * 1024 / 316);
}

TEST_F(SkillShapesTest, MissilesOfOneCastCanStartOneAfterTheOther) {
  skills("MslsGenerate\tMslsGenerateData\tWaitTime\tChildSkillNum",
         {"5\t3\t10\t5", "5\t7\t10\t4", "2\t4\t1\t3", "1\t4\t1\t3", "0\t4\t1\t3"});
  // Kind 5 starts the middle missile at WaitTime and adds the data for each place away from it:
  // 10, 13, 16. Kind 2 adds it once per missile before, kind 1 once for all of them, and kind 0
  // ignores it.
  const std::vector<int> expected[] = {
      {16, 13, 10, 13, 16}, {24, 17, 10, 17}, {1, 5, 9}, {5, 5, 5}, {1, 1, 1}};
  for (int id = 1; id <= 5; ++id) {
    KSkill settings;
    // Row 1 holds the column names, so skill 1 is in row 2.
    settings.GetInfoFromTabFile(id + 1);
    std::vector<int> delays(static_cast<size_t>(settings.ChildSkillNum));
    for (size_t i = 0; i < delays.size(); ++i)
      delays[i] = settings.GetMissleGenerateTime(static_cast<int>(i));
    EXPECT_EQ(delays, expected[id - 1]) << id;
  }
}

// Each names itself as child, as start event and as the event of its missiles.
TEST_F(SkillShapesTest, SkillsThatNameThemselvesEnd) {
  missiles("MoveKind\tLifeTime\tMissleHeight", {"8\t1\t9"});
  skills(
      "SkillStyle\tBaseSkill\tMisslesForm\tChildSkillNum\tChildSkillId\tStartEvent\tStartSkillId\tVanishedEve"
      "nt\t"
      "VanishedSkillId\tEventSkillLevel\tByMissle",
      {"0\t0\t1\t20\t1\t0\t0\t0\t0\t0\t0", "0\t1\t3\t1\t1\t1\t2\t0\t0\t-1\t0",
       "0\t1\t3\t2\t1\t0\t0\t1\t3\t-1\t1"});
  SmallMap map(folder);
  const auto cast = [&](int id) {
    skill(id)->Cast(SmallMap::kPlayer, SmallMap::kX + 9, SmallMap::kY, 0, LauncherNpc);
  };
  cast(1);
  EXPECT_EQ(flying().size(), 0u);
  cast(2);
  // A cast launches one missile here, so the start event led to eight casts before it stopped.
  EXPECT_EQ(flying().size(), 8u);
  cast(3);
  // Every missile that vanishes casts the skill again. The chain must die out within these ticks,
  // along with the eight missiles from before.
  tick(40);
  EXPECT_EQ(flying().size(), 0u);
}

}  // namespace
