/*
 * Checks how skills are read from their table, changed by level scripts, kept in a character's
 * list and allowed or refused for a target. Tables and scripts are written to the sandbox folder
 * before a skill is asked for, since the manager builds it from them. The list cases work on the
 * character in slot 1 and also feed it a message from the server.
 */
#include "older/world/figures/KNpcAttribModify.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/skills/SkillTest.h"
#include "older/world/skills/SkillTexts.h"
#include "protocol/older/PlayerValues.h"

namespace {

// For "number" it returns a fraction; any other data comes back unchanged, so a row of the table
// can decide by itself what the script answers.
constexpr const char* kScript =
    "function GetSkillLevelData(name, data, level)\n"
    "  if data == \"number\" then return 12.7 end\n"
    "  return data\nend\n";

class KSkillTest : public SkillTest {};

TEST_F(KSkillTest, TheManagerServesWhatTheTableHas) {
  skills("SkillStyle", {"0", "5"});
  // Both calls must give the same object, not two equal ones.
  EXPECT_EQ(g_SkillManager->GetSkill(1, 1), g_SkillManager->GetSkill(1, 1));
  struct {
    // Refused are number 0, level 0, level 64, the skill with style 5, and a number beyond the
    // table.
    int id, level;
  } const none[] = {{0, 1}, {1, 0}, {1, 64}, {2, 1}, {2000, 1}};
  for (const auto& [id, level] : none)
    EXPECT_EQ(g_SkillManager->GetSkill(id, level), nullptr) << id << " " << level;
}

// As one leaves room for each school.
TEST_F(KSkillTest, NumbersMayHaveGaps) {
  folder.write("settings/Skills.txt", "SkillId\tSkillStyle\r\n1\t0\r\n900\t0\r\n0\r\n");
  EXPECT_TRUE(skill(900));
  EXPECT_FALSE(skill(899));
}

TEST_F(KSkillTest, ALevelChangesTheSettings) {
  folder.write("script/level.lua", kScript);
  skills(
      "SkillStyle\tAttackRadius\tLvlSetScript\tLvlSetting1\tLvlData1\tLvlSetting2\tLvlData2\tLvlSetting3\tLvl"
      "Data3\tLvlSe"
      "tting4\tLvlData4",
      {"0\t1000\t\\script\\level.lua\tskill_param2_v\t3,7,9\tskill_cost_v\tnumber\tlifemax_v\t100,18,0\t"
       "skill_flyevent\t1,-5,321"});
  const KSkill& s = *skill(1);
  EXPECT_EQ(s.GetAttackRadius(), 400);
  EXPECT_EQ(s.Param2, 7);
  // The 12.7 from the script loses its fraction.
  EXPECT_EQ(s.CostValue, 12);
  // Of the four settings only lifemax_v isn't a field of the skill itself, so it alone lands among
  // the extra properties.
  ASSERT_EQ(s.m_ExtraProps.size(), 1u);
  EXPECT_EQ(s.m_ExtraProps[0].Type, magicAttributeOf("lifemax_v"));
  EXPECT_EQ(s.FlySkillId, 321);
  // The time of -5 is raised to 0, while the skill number 321 is kept.
  EXPECT_EQ(s.FlyEventTime, 0);
}

// Level scripts come with updates, which may only change data.
TEST_F(KSkillTest, ALevelScriptRunsNoCommandsAndEnds) {
  const std::string harm = folder.path() + "harm";
  // The test for execute lets the script go on where the command doesn't exist. A cost of 12 then
  // shows that it ran to its end.
  const std::string command = "if execute then execute('touch " + harm + "') end\n";
  folder.write("script/command.lua", command + kScript);
  folder.write("script/endless.lua", "function GetSkillLevelData() while 1 do end end\n");
  skills(
      "SkillStyle\tLvlSetScript\tLvlSetting1\tLvlData1",
      {"0\t\\script\\command.lua\tskill_cost_v\tnumber", "0\t\\script\\endless.lua\tskill_cost_v\tnumber"});
  EXPECT_EQ(skill(1)->CostValue, 12);
  // The endless script has to be stopped from outside, and its setting keeps the value 0.
  EXPECT_EQ(skill(2)->CostValue, 0);
  folder.write("script/npclevelscript/npclevelscript.lua",
               command + "function GetNpcKeyData() return 1e30 end\n");
  folder.write("settings/npcs.txt", "Name\r\nBoar\r\n");
  // Asking for the template is what runs the script written above, whose 1e30 is far too large for
  // an int.
  NpcSet->GetTemplate(0, 1);
  EXPECT_FALSE(std::filesystem::exists(harm));
}

TEST_F(KSkillTest, TheListKeepsLevelsAndExperience) {
  skills("SkillStyle\tIsExpSkill", {"0\t0", "0\t0", "0\t1"});
  KSkillList& list = Npc[1].m_SkillList;
  list.Add(2, 7);
  EXPECT_EQ(list.GetLevel(2), 1);  // a plain attack
  list.Add(3, 7, 0, 0, 0, 55);
  // The last call wins, even with a lower level and less experience.
  list.Add(3, 4, 0, 0, 0, 20);
  EXPECT_EQ(list.GetLevel(3), 4);
  EXPECT_EQ(list.GetCurSkillExp(3), 20);
  list.Add(3, 6, 0, 0, 0, 20);
  EXPECT_EQ(list.GetCurrentLevel(3), 6);
  list.SetNextCastTime(3, 500);
  EXPECT_FALSE(list.CanCast(3, 499));
  EXPECT_TRUE(list.CanCast(3, 500));
  Player[1].m_nNpcIndex = Npc[1].m_Index = 1;
  feed(SkillLevelChanged{.skill = 3, .level = 6, .experience = 30});
  EXPECT_FALSE(list.CanCast(3, 499)) << "experience doesn't end its pause";
  list.SetSkillExp(3, 100);
  list.AddSkillExp(3, 90, 1);
  // An update of 90 doesn't lower the 100 already there.
  EXPECT_EQ(list.GetCurSkillExp(3), 100);
  KUiSkillData shown[KSkillList::kWindowSkills];
  // The plain attack, skill 2, is in the list too but isn't shown.
  ASSERT_EQ(list.GetSkillSortList(shown), 1);
  EXPECT_EQ(shown[0].id, 3);
  EXPECT_EQ(list.Add(4, 1), 0);  // no such skill
}

TEST_F(KSkillTest, ItsExperienceIsCompleteOnlyWithTheNextLevel) {
  // Percentages are cut, not rounded: 149 of 150 is 99. Two thousand million times 100 doesn't fit
  // an int, so the calculation must be wider, and a need of 0 must not be divided by.
  constexpr struct {
    int needed, has, percent;
  } kCases[] = {
      {1000, 250, 25}, {150, 149, 99}, {1999, 1998, 99}, {50, 25, 50}, {2'000'000'000, 1'999'999'999, 99},
      {0, 5, 0}};
  KSkill skill;
  for (const auto& c : kCases) {
    skill.m_nExpNeeded = c.needed;
    EXPECT_EQ(skillExperiencePercent(skill, c.has), c.percent) << c.has << " of " << c.needed;
  }
}

TEST_F(KSkillTest, ItNeedsTheRightTarget) {
  skills("SkillStyle\tTargetEnemy\tTargetSelf\tTargetOnly\tAttackRadius\tHorseLimit",
         {"0\t1\t0\t1\t100\t0", "0\t0\t1\t0\t100\t0", "0\t1\t0\t0\t100\t1"});
  SmallMap map(folder);
  SmallMap::place(2, NpcKind::kMonster, SmallMap::kX + 90, SmallMap::kY);
  SmallMap::place(3, NpcKind::kMonster, SmallMap::kX + 120, SmallMap::kY);
  // The values are copies, because CanCastSkill may write to them.
  const auto can = [&](int id, int x, int y) { return skill(id)->CanCastSkill(SmallMap::kPlayer, x, y); };
  EXPECT_TRUE(can(1, -1, 2));
  EXPECT_FALSE(can(1, -1, 3));
  EXPECT_FALSE(can(1, -1, SmallMap::kPlayer));
  // These start with other values to show that a skill for oneself replaces them with -1 and the
  // caster's own slot.
  int x = 5, y = 6;
  EXPECT_TRUE(skill(2)->CanCastSkill(SmallMap::kPlayer, x, y));
  EXPECT_EQ(x, -1);
  EXPECT_EQ(y, SmallMap::kPlayer);
  Npc[SmallMap::kPlayer].m_RideHorse = 1;
  EXPECT_FALSE(can(3, -1, 2));
  // The refusal on horseback also leaves a text at the character.
  EXPECT_FALSE(Npc[SmallMap::kPlayer].m_ChatText.empty());
}

}  // namespace
