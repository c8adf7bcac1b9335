/*
 * Turns a monster into two golden forms from a small template table and back, checking that its
 * plain values are kept meanwhile.
 */
#include "older/world/figures/KNpcGold.h"

#include "older/world/WorldTest.h"
#include "older/world/figures/KNpc.h"

namespace {

TEST_F(WorldTest, AGoldenMonsterBecomesPlainBeforeItChangesItsForm) {
  folder.write("settings/npc/NpcGoldTemplate.txt",
               "Exp\tLife\tWalkSpeed\tFireResist\tFireResistMax\r\n3\t10\t2\t40\t75\r\n5\t20\t3\t50\t80\r\n");
  KNpc& npc = Npc[5];
  npc.m_Gold.Init(5);
  npc.m_Experience = 7;
  npc.m_CurrentLifeMax = 100;
  npc.m_CurrentWalkSpeed = 6;
  // The plain values must be set before this call, which saves them for both forms and for the way
  // back.
  npc.m_Gold.SetGoldTypeAndBackData();
  const struct {
    int type, experience, life, speed, resistance;
  } cases[] = {{1, 21, 1000, 8, 40}, {2, 35, 2000, 9, 50}};
  // The second form starts from the saved values: 7 * 5 = 35 experience, not 21 * 5, and speed 6 +
  // 3 = 9.
  for (const auto& c : cases) {
    npc.m_Gold.SetGoldCurrentType(c.type);
    EXPECT_EQ(npc.m_Experience, c.experience);
    EXPECT_EQ(npc.m_CurrentLifeMax, c.life);
    EXPECT_EQ(npc.m_CurrentLife, c.life);
    EXPECT_EQ(npc.m_CurrentWalkSpeed, c.speed);
    EXPECT_EQ(npc.m_CurrentResist[static_cast<size_t>(Element::Fire)], c.resistance);
  }
  npc.m_Gold.RecoverBackData();
  EXPECT_EQ(npc.m_Experience, 7);
  EXPECT_EQ(npc.m_CurrentResist[static_cast<size_t>(Element::Fire)], 0);
  EXPECT_EQ(npc.m_Gold.GetGoldType(), 0);
}

}  // namespace
