/*
 * Checks how timed states change a figure's values and what they let it do. An effect adds its
 * attributes to the current values when it is set and takes them back when it ends, be it by
 * ClearStateSkillEffect or by enough calls of ProcessState. When a skill comes again, its level
 * decides whether the new effect replaces the old one or just sets a new time. Fear and freezing
 * sit in m_NormalState instead and show in the commands that get through and in the result of
 * ProcessState.
 */
#include "older/world/SmallMap.h"
#include "older/world/WorldTest.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcAttribModify.h"
#include "older/world/shell/Core.h"

namespace {

constexpr int kSkill = 30;

class NpcStatesTest : public WorldTest {
 public:
  void affect(int level, int defence, int time = 20, int replace = 0) {
    KMagicAttrib attrib{magicAttributeOf("adddefense_v"), {defence, 0, 0}};
    npc.SetStateSkillEffect(1, kSkill, level, &attrib, 1, time, replace);
  }
  KNpc& npc = Npc[1];  // its defence is 10
};

TEST_F(NpcStatesTest, EndsTakeTheEffectBack) {
  affect(1, 5);
  EXPECT_EQ(npc.m_CurrentDefend, 15);
  npc.ClearStateSkillEffect();
  EXPECT_EQ(npc.m_CurrentDefend, 10);
  EXPECT_FALSE(npc.IsNpcStateExist(kSkill));
}

TEST_F(NpcStatesTest, TheSameLevelAgainOnlyLastsLonger) {
  affect(1, 5, 20);
  affect(1, 7, 90);
  // The 7 is ignored: with the same level, the old 5 stays and just the time is taken over.
  EXPECT_EQ(npc.m_CurrentDefend, 15);
  EXPECT_EQ(npc.GetSkillLeftTime(kSkill), 90);
}

TEST_F(NpcStatesTest, AnotherLevelReplacesTheEffectAndItsEnd) {
  affect(1, 5, 20);
  affect(2, 7, 90);
  // 10 + 7: the 5 of level 1 is taken back first, or it would be 22.
  EXPECT_EQ(npc.m_CurrentDefend, 17);
  EXPECT_EQ(npc.GetSkillLeftTime(kSkill), 90);
}

TEST_F(NpcStatesTest, AnEffectWithoutAttributesLastsAsItsLatestLevel) {
  npc.SetToolNoStateEffect(1, kSkill, 1, 20);
  npc.SetToolNoStateEffect(1, kSkill, 2, 90);
  EXPECT_EQ(npc.GetSkillLeftTime(kSkill), 90);
  npc.SetToolNoStateEffect(1, kSkill, 2, 95);
  EXPECT_EQ(npc.GetSkillLeftTime(kSkill), 95);
}

TEST_F(NpcStatesTest, SomeSkillsAndStatesWithoutTimeStay) {
  folder.write("update10/gamesetting.ini", "[SkillsIcon]\r\nExpSkillIdx=30\r\n");
  affect(1, 5);
  npc.ClearStateSkillEffect();
  EXPECT_TRUE(npc.IsNpcStateExist(kSkill));
  // A time of 0 means that the state has no end, and clearing leaves it alone too.
  npc.SetToolNoStateEffect(1, 31, 1, 0);
  npc.ClearStateSkillEffect();
  EXPECT_TRUE(npc.IsNpcStateExist(31));
}

TEST_F(NpcStatesTest, ComeAgainAfterTheValuesWereRebuilt) {
  affect(1, 5);
  // Rebuilding the values drops the 5 but keeps the state in the list, so ReCalcStateEffect can
  // add it again.
  npc.UpdataNpcCurData(0, -1);
  EXPECT_EQ(npc.m_CurrentDefend, 10);
  EXPECT_EQ(npc.m_CurrentResist[0], 50);
  npc.ReCalcStateEffect();
  EXPECT_EQ(npc.m_CurrentDefend, 15);
}

TEST_F(NpcStatesTest, RefusesWhatIsNoSkill) {
  affect(0, 5);
  KMagicAttrib attrib{};
  npc.SetStateSkillEffect(1, 2000, 1, &attrib, 1, 20);
  npc.SetStateSkillEffect(1, kSkill, 1, nullptr, 1, 20);
  EXPECT_TRUE(npc.m_StateSkillList.IsEmpty());
}

TEST_F(NpcStatesTest, TheirTimeEndsThem) {
  const SmallMap map(folder);
  const int before = npc.m_CurrentDefend;
  affect(1, 5, 3);
  // With a time of 3 the effect is still there before the fourth call, and that call ends it.
  for (int tick = 0; tick < 4; ++tick) {
    EXPECT_EQ(npc.m_CurrentDefend, before + 5) << tick;
    npc.ProcessState();
  }
  EXPECT_EQ(npc.m_CurrentDefend, before);
}

TEST_F(NpcStatesTest, WhoIsAfraidOnlyWalks) {
  npc.m_NormalState[NormalState::kFear].Time = 5;
  for (const NPCCMD command : {NPCCMD::Run, NPCCMD::Jump, NPCCMD::Skill}) {
    npc.m_Command = NPCCMD::None;
    npc.SendSerCommand(command, 1, 2, 3);
    EXPECT_EQ(npc.m_Command, NPCCMD::None) << static_cast<int>(command);
  }
  npc.SendSerCommand(NPCCMD::Walk, 1, 2);
  EXPECT_EQ(npc.m_Command, NPCCMD::Walk);
}

TEST_F(NpcStatesTest, StunHoldsEvenWhoIsFrozen) {
  const SmallMap map(folder);
  SmallMap::place(2, NpcKind::kMonster, SmallMap::kX, SmallMap::kY);
  Npc[2].m_NormalState[NormalState::kFreeze].Time = 5;
  // The parity of the world's clock decides for a frozen figure: 10 gives 0, 11 gives 1.
  SubWorld->m_dwCurrentTime = 10;
  EXPECT_EQ(Npc[2].ProcessState(), 0) << "frozen: every second tick";
  SubWorld->m_dwCurrentTime = 11;
  EXPECT_EQ(Npc[2].ProcessState(), 1);
  Npc[2].m_NormalState[NormalState::kStun].Time = 5;
  EXPECT_EQ(Npc[2].ProcessState(), 1);
}

}  // namespace
