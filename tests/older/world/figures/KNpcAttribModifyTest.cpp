/*
 * Applies one magic attribute at a time to a figure and compares the figure's fields with worked
 * results. The fixture's helper turns an attribute name into its type number, hands the record to
 * the shared modifier and returns the record as the call left it, so a test can look at both the
 * figure and the record. Changes add up within a test, so the order of the calls is part of what
 * is checked. The last test works on two records alone and needs no world.
 */
#include "older/world/figures/KNpcAttribModify.h"

#include "older/world/WorldTest.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"

namespace {

class KNpcAttribModifyTest : public WorldTest {
 public:
  // An unknown name only records a failure: the call still goes ahead with the negative type. The
  // copy returned is the one ModifyAttrib had a pointer to, so it shows any cut made in the
  // record.
  KMagicAttrib apply(const char* name, int a, int b = 0, int c = 0) {
    KMagicAttrib attrib{magicAttributeOf(name), {a, b, c}};
    EXPECT_GE(attrib.Type, 0) << name;
    g_NpcAttribModify.ModifyAttrib(&npc, &attrib);
    return attrib;
  }
  KNpc& npc = Npc[1];
};

TEST_F(KNpcAttribModifyTest, ChangesTheNamedValueWithinItsLimits) {
  // Some limits replace the sum instead of stopping at the nearest bound. 50 - 60 would leave a
  // life maximum of -10 and gives 100, and -100 for cold gives -90 although -99 stays as it is.
  // The 50 of lifemax_p adds 50 to 300, not half of it, and a shield value of 250 arrives as 2.
  struct Case {
    const char* name;
    int KNpc::* field;
    int before, by, after;
  } const cases[] = {
      {"steallife_p", &KNpc::m_StealLifePercent, 3, -5, -2},
      {"adddefense_v", &KNpc::m_CurrentDefend, 10, -15, 0},
      {"adddefense_p", &KNpc::m_CurrentDefend, 10, 15, 10},  // nothing reads it
      {"lifemax_v", &KNpc::m_CurrentLifeMax, 50, -60, 100},
      {"lifemax_v", &KNpc::m_CurrentLifeMax, 100, 60, 160},  // so taking the same back doesn't undo it
      {"lifemax_p", &KNpc::m_CurrentLifeMax, 300, 50, 350},
      {"ignoredefense_p", &KNpc::m_IgnoreDefensePercent, 90, 20, 100},
      {"coldenhance_p", &KNpc::m_ColdEnhancePercent, 0, -99, -99},
      {"coldenhance_p", &KNpc::m_ColdEnhancePercent, 0, -100, -90},
      {"poisonenhance_p", &KNpc::m_PoisonEnhancePercent, 0, -150, -100},
      {"stuntimereduce_p", &KNpc::m_StunTimeReducePercent, 0, -200, -200},
      {"fatallystrikeenhance_p", &KNpc::m_DeadlyStrikePercent, 1, 2, 3},
      {"staticmagicshield_p", &KNpc::m_StaticMagicShield, 0, 250, 2},
  };
  // The start value is written for each row, so rows that share a field don't depend on one
  // another.
  for (const Case& c : cases) {
    npc.*c.field = c.before;
    apply(c.name, c.by);
    EXPECT_EQ(npc.*c.field, c.after) << c.name << " " << c.by;
  }
}

TEST_F(KNpcAttribModifyTest, SpeedChangesByWholeStepsOfTheBaseSpeed) {
  npc.m_CurrentWalkSpeed = 6;
  npc.m_CurrentRunSpeed = 10;
  // The 50 that later adds 3 to the walk and 5 to the run takes away only 1 and 0 here, so the
  // fall stops at 5 and 10.
  apply("fastwalkrun_p", -50);
  EXPECT_EQ(npc.m_CurrentWalkSpeed, 5);
  EXPECT_EQ(npc.m_CurrentRunSpeed, 10);
  apply("fastwalkrun_p", 50);
  EXPECT_EQ(npc.m_CurrentWalkSpeed, 8);
  EXPECT_EQ(npc.m_CurrentRunSpeed, 15);
  apply("fastwalkrun_p", 10);
  EXPECT_EQ(npc.m_CurrentWalkSpeed, 9) << "half a step is a whole one";
}

TEST_F(KNpcAttribModifyTest, DamageNeverBecomesNegative) {
  apply("firedamage_v", -500);
  // The result is not one fixed number, so only its range is checked. The middle value is a time,
  // which the cold damage below drops to 0 together with its damage.
  const auto& [least, time, most] = npc.m_FireMagic.Value;
  EXPECT_TRUE(least >= 10 && least <= 20) << least;
  EXPECT_TRUE(most >= least + 10 && most <= least + 20) << most;
  apply("colddamage_v", 7);
  EXPECT_EQ(npc.m_ColdMagic.Value, (std::array{7, 60, 7}));
  apply("colddamage_v", -7);
  EXPECT_EQ(npc.m_ColdMagic.Value, (std::array{0, 0, 0}));
  apply("poisondamage_v", 7);
  EXPECT_EQ(npc.m_PoisonMagic.Value, (std::array{7, 60, 10}));
}

TEST_F(KNpcAttribModifyTest, BadStatesEndEarlierAndAreNotRenewed) {
  auto& states = npc.m_NormalState;
  states[NormalState::kFreeze].Time = 50;
  // 50 - 20 leaves 30, while a state that isn't running stays at 0 and doesn't go to -20.
  apply("badstatustimereduce_v", -20);
  EXPECT_EQ(states[NormalState::kFreeze].Time, 30);
  EXPECT_EQ(states[NormalState::kStun].Time, 0);
  apply("poison2decmana_p", 5, 10);
  apply("poison2decmana_p", 9, 90);
  EXPECT_EQ(states[NormalState::kPoisonDrainsMana].Value[0], 5);
  EXPECT_EQ(states[NormalState::kPoisonDrainsMana].Time, 10);
}

TEST_F(KNpcAttribModifyTest, GearRaisesLearnedSkillsOfItsElement) {
  Player[1].m_nNpcIndex = npc.m_Index = 1;
  npc.m_Series = 2;
  auto& skills = npc.m_SkillList.m_Skills;
  skills[1] = {.nSkillId = 1, .nCurLevel = 1};  // the plain blow
  skills[2] = {.nSkillId = 20, .nCurLevel = 3};
  skills[3] = {.nSkillId = 21};
  // Skill 20 gets 2 from the general bonus and 1 from water, but nothing from fire, as the figure
  // is of series 2. Skill 21 has level 0 and gets nothing, nor does the plain blow.
  apply("allskill_v", 2);
  apply("waterskill_v", 1);
  apply("fireskill_v", 4);
  EXPECT_EQ((std::array{skills[1].nAddPoint, skills[2].nAddPoint, skills[3].nAddPoint}),
            (std::array{0, 3, 0}));
}

TEST_F(KNpcAttribModifyTest, TwoPotionsBecomeOneFlow) {
  // The flow keeps the longer time and the whole amount: 10 * 100 + 40 * 50 = 3000, spread over
  // 100, is 30. The third potion has no time and adds nothing.
  apply("lifepotion_v", 10, 100);
  apply("lifepotion_v", 40, 50);
  apply("lifepotion_v", 1000, 0);
  EXPECT_EQ(npc.m_NormalState[NormalState::kLifePotion].Value[0], 30);
  EXPECT_EQ(npc.m_NormalState[NormalState::kLifePotion].Time, 100);
}

TEST_F(KNpcAttribModifyTest, ResistancesStayBelowTheirMaximum) {
  npc.m_ResistMax = {75, 75, 60, 75, 75};
  npc.m_Resist = {5, 5, 5, 5, 5};
  // 5 + 60 is 65, which only the third element, with its maximum of 60, can't take.
  apply("allres_p", 60);
  EXPECT_EQ(npc.m_CurrentResist, (ElementValues{65, 65, 60, 65, 65}));
}

TEST_F(KNpcAttribModifyTest, ALargeExperienceBonusIsCutInTheRecordToo) {
  Player[1].m_nNpcIndex = npc.m_Index = 1;
  // With the record cut to 100 as well, taking the same record back would remove 100 and not 6000.
  const KMagicAttrib applied = apply("expenhance_p", 6000);
  EXPECT_EQ(applied.Value[0], 100);
  EXPECT_EQ(Player[1].m_nExpAddPercent, 100);
  apply("expenhance_p", -300);
  EXPECT_EQ(Player[1].m_nExpAddPercent, 0);
  Player[1].m_nLucky = 50;
  apply("lucky_v", 100);
  EXPECT_EQ(Player[1].m_nCurLucky, 100);
}

TEST_F(KNpcAttribModifyTest, AppendedSkillsHaveFivePlaces) {
  // The second 11 takes no new place, so 15 gets the fifth and last one and 16 finds none.
  for (int skill : {11, 12, 11, 13, 14, 15, 16}) apply("skill_appendskill", skill, 1);
  EXPECT_EQ(npc.m_AppendSkill[4].skill, 15);
  // A negative number removes that skill. Its place becomes 0 and 13 doesn't move up into it.
  apply("skill_appendskill", -12);
  EXPECT_EQ(npc.m_AppendSkill[1].skill, 0);
  EXPECT_FALSE(npc.m_AppendSkillFlag);
}

TEST_F(KNpcAttribModifyTest, IgnoresWhatNoHandlerKnows) {
  // Nothing is compared: the test passes if these types and the null pointers are survived.
  for (int type : {-1, 0, 311, 312, 400}) {
    KMagicAttrib attrib{type, {5, 5, 5}};
    g_NpcAttribModify.ModifyAttrib(&npc, &attrib);
  }
  g_NpcAttribModify.ModifyAttrib(nullptr, nullptr);
}

TEST(KNpcAttribModify, MixesPoisons) {
  KMagicAttrib target{63, {10, 60, 10}};
  const KMagicAttrib added{63, {20, 30, 10}};
  // The first values add up to 30, and the time is their weighted mean: (10 * 60 + 20 * 30) / 30 =
  // 40. The result replaces the target.
  KNpcAttribModify::MixPoisonDamage(&target, &added);
  EXPECT_EQ(target.Value, (std::array{30, 40, 20}));
}

}  // namespace
