/*
 * Checks that the world starts with defaults when no data file exists, that settings and weapon
 * tables are read from the sandbox folder, and how animation frames advance with the clock.
 */
#include "older/world/WorldTest.h"
#include "older/world/shell/FrameClock.h"

namespace {

TEST_F(WorldTest, StartsWithoutAnyDataFile) {
  CoreGetShell();
  EXPECT_TRUE(layer.boxes.empty());
  EXPECT_EQ(_gameGlobalSet->attackRadius, 400);
  EXPECT_EQ(_gameGlobalSet->NpcAttackSpeed.second, 100);
}

TEST_F(WorldTest, ReadsTheGameSettings) {
  folder.write("update10/gamesetting.ini",
               "[SYSTEM]\r\nNpcAttackSpeed=120\r\n[SkillsIcon]\r\nExpSkillIdx=7\r\n");
  EXPECT_EQ(_gameGlobalSet->NpcAttackSpeed.first, 120);
  EXPECT_EQ(_gameGlobalSet->NpcAttackSpeed.second, 0) << "a pair without a comma has no second number";
  EXPECT_TRUE(lastingSkills->contains(7));
  EXPECT_FALSE(lastingSkills->contains(0));
}

TEST_F(WorldTest, ReadsTheAttackOfEachWeapon) {
  // The first column chooses the table: -1 for bare hands, 0 for melee and 1 for range. Skill 2000
  // is one too many and leaves 0.
  folder.write("settings/ClientWeaponSkill.txt",
               "kind\tweapon\tskill\r\n-1\t0\t1999\r\n0\t3\t21\r\n1\t3\t22\r\n1\t100\t23\r\n1\t4\t2000\r\n");
  EXPECT_EQ(weaponSkills->g_nHandSkill, 1999);
  EXPECT_EQ(weaponSkills->g_nMeleeWeaponSkill[3], 21);
  EXPECT_EQ(weaponSkills->g_nRangeWeaponSkill[3], 22);
  EXPECT_EQ(weaponSkills->g_nRangeWeaponSkill[4], 0) << "no skill has this number";
}

TEST_F(WorldTest, AnimationsCatchUpAndWrapAround) {
  test.setWall(1000);
  IR_UpdateTime();
  int frame = 0;
  uint32_t since = 700;
  // From 700 to 1000 three intervals of 100 have passed, so the frame moves from 0 to 3.
  IR_NextFrame(frame, 10, 100, since);
  EXPECT_EQ(frame, 3);
  since = 500;
  IR_NextFrame(frame, 4, 100, since);
  EXPECT_EQ(frame, 0);
  EXPECT_EQ(since, 1000u) << "it starts again from now";
  IR_NextFrame(frame, 1, 100, since = 0);
  EXPECT_EQ(frame, 0) << "a single frame stands still";
}

}  // namespace
