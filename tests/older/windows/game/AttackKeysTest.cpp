/*
 * Checks the eight keys for attack skills: how put fills them, how restore brings them back, and
 * which main attack and aura result. Keys are saved as they are put, so the tests create a second
 * AttackKeys and restore it to see what was kept. What comes back also depends on the skills the
 * character has learned and on a picture being found. The last test goes through fillSkillKeys
 * instead, as when skills are learned in play.
 */
#include "older/windows/game/AttackKeys.h"

#include <gtest/gtest.h>

#include "core/settings/KIniFile.h"
#include "older/windows/OlderGame.h"
#include "older/windows/OlderPictures.h"
#include "older/windows/game/FillSkillKeys.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillManager.h"

namespace {

constexpr char kIcon[] = "\\skill.spr";

struct AttackKeysTest : testing::Test, OlderGame {
  AttackKeysTest() {
    Player[1].m_nNpcIndex = 1;
    Npc[1].m_Name = "Mai";
    // Learns the skills 101 to 109, one more than there are keys, so that the ninth is refused for
    // want of room and not because it is unknown.
    for (size_t i = 1; i < 10; ++i)
      Npc[1].m_SkillList.m_Skills[i] = {.nSkillId = 100 + static_cast<int>(i), .nLevel = 1, .nCurLevel = 1};
    folder.write("settings/skills.txt", std::string(120, '\n'));  // its height is the highest id
    fakeSprite(kIcon, {36, 36});
  }
  AttackKeys& keys = *world().m_attackKeys;
  std::vector<int> skills() const {
    std::vector<int> found;
    for (const AttackKeys::Key& key : keys.keys()) found.push_back(key.skill);
    return found;
  }
};

TEST_F(AttackKeysTest, FillTheFirstFreeKeyAndAreKept) {
  for (const int skill : {101, 102, 103}) EXPECT_TRUE(keys.put(skill, 0, 0, kIcon, false));
  // The last argument makes 102 the main attack, which frees its key. So 104 goes to the second
  // key, between 101 and 103, and putting 101 again adds no second one.
  keys.put(102, 0, 0, kIcon, true);
  keys.put(104, 1, 0, kIcon, false);
  keys.put(101, 0, 0, kIcon, false);
  EXPECT_EQ(skills(), (std::vector{101, 104, 103, 0, 0, 0, 0, 0}));
  keys.put(104, 2, 0, kIcon, true);
  EXPECT_EQ(keys.modeOf(104), 2) << "another way of aiming keeps the skill";

  AttackKeys later(*world().m_hud);
  later.restore();
  for (size_t i = 0; i < AttackKeys::kCount; ++i) EXPECT_EQ(later.keys()[i].skill, keys.keys()[i].skill);
  EXPECT_EQ(later.modeOf(104), 2);

  AttackKeys::forget();
  AttackKeys none(*world().m_hud);
  none.restore();
  EXPECT_EQ(none.getIndexBySkillID(104), -1);
}

TEST_F(AttackKeysTest, AnotherCharacterOfThatNameLeavesThemAsTheyAre) {
  for (const int skill : {101, 102, 103}) keys.put(skill, 0, 0, kIcon, false);
  // Taking 101 away imitates a character who never learned it. Its key stays empty and 103 keeps
  // index 2 instead of moving up.
  const auto learned = std::exchange(Npc[1].m_SkillList.m_Skills[1], {});  // 101
  AttackKeys others(*world().m_hud);
  others.restore();
  EXPECT_EQ(others.getIndexBySkillID(101), -1);
  EXPECT_EQ(others.getIndexBySkillID(103), 2);

  Npc[1].m_SkillList.m_Skills[1] = learned;
  AttackKeys again(*world().m_hud);
  again.restore();
  // All keys are back, so restoring without 101 must not have overwritten what was saved.
  for (size_t i = 0; i < AttackKeys::kCount; ++i) EXPECT_EQ(again.keys()[i].skill, keys.keys()[i].skill);
}

TEST_F(AttackKeysTest, ASkillWithoutAPictureHasTheUsualOne) {
  keys.put(101, 0, 0, "\\missing.spr", false);
  world().setattackSprInfo(102, 0, "\\missing.spr", true);
  AttackKeys later(*world().m_hud);
  later.restore();
  // Neither the skill's own picture nor the usual one exists yet, so the key and the main attack
  // both stay empty.
  EXPECT_EQ(later.keys()[0].skill, 0);
  EXPECT_EQ(later.m_nMainSkillId, 0);
  fakeSprite(kDefaultSkillIcon, {36, 36});
  keys.put(103, 0, 0, "\\missing.spr", false);
  later.restore();
  // Index 1, not 0: skill 101 still holds the first key, although it could not be shown before.
  EXPECT_EQ(later.getIndexBySkillID(103), 1);
  EXPECT_TRUE(later.keys()[1].button);
}

TEST_F(AttackKeysTest, ASkillWhosePictureHasGotAnotherNameKeepsItsKey) {
  folder.write("settings/skills.txt", "SkillId\tSkillStyle\r\n101\t0" + std::string(120, '\n'));
  keys.put(101, 0, 0, kIcon, false);
  KIniFile saved;
  saved.Load("accinfo.ini");
  // Puts a picture that doesn't exist into the saved entry of the first key. The section's name is
  // made of the number of the character's name and the key's index.
  saved.WriteString(textf("skill_%u_0", g_FileName2Id("Mai")).c_str(), "path_p", "\\former.spr");
  saved.Save("accinfo.ini");
  ASSERT_TRUE(g_SkillManager->ordinary(101, 1));
  g_SkillManager->ordinary(101, 1)->SkillIcon = kIcon;
  AttackKeys later(*world().m_hud);
  later.restore();
  // The usual picture is missing here too, so the button can only come from the skill's present
  // icon.
  EXPECT_TRUE(later.keys()[0].button);
}

TEST_F(AttackKeysTest, UntilOneIsChosenTheMainAttackIsThatOfTheWeapon) {
  constexpr int kBareHands = 1;
  Npc[1].m_Index = 1;
  weaponSkills->g_nHandSkill = kBareHands;
  keys.restore();
  EXPECT_EQ(keys.m_nMainSkillId, kBareHands);
}

TEST_F(AttackKeysTest, HaveNoRoomForANinthSkill) {
  for (int skill = 101; skill <= 108; ++skill) EXPECT_TRUE(keys.put(skill, 0, 0, kIcon, false));
  EXPECT_FALSE(keys.put(109, 0, 0, kIcon, false));
  EXPECT_EQ(keys.getIndexBySkillID(109), -1);
}

TEST_F(AttackKeysTest, ANewAuraIsSwitchedOnOnlyIfNoneIsInForce) {
  std::string table = "SkillId\tSkillStyle\tIsAura\tLRSkill\r\n";
  for (const char* const id : {"101", "102", "103"}) table += std::string(id) + "\t0\t1\t2\r\n";
  folder.write("settings/skills.txt", table + std::string(120, '\n'));
  fakeSprite(kDefaultSkillIcon, {36, 36});
  world().m_nTongNameCountdown = 0;  // the saved keys are restored
  KSkillList& learned = Npc[1].m_SkillList;
  learned.m_Skills = {};
  // Learns one skill, fills the keys as the game does and returns the aura then in force. Skill
  // 103 goes to place 3 of the list.
  const auto learn = [&learned](int skill) {
    learned.m_Skills[static_cast<size_t>(skill - 100)] = {.nSkillId = skill, .nLevel = 1, .nCurLevel = 1};
    fillSkillKeys();
    return Npc[1].m_AuraSkillId;
  };
  EXPECT_EQ(learn(101), 101);
  EXPECT_EQ(learn(102), 101);
  world().useAura(1);
  EXPECT_EQ(Npc[1].m_AuraSkillId, 101) << "nor by automatic play";
  learned.m_Skills = {};  // the server has taken them back
  // Aura 101 is no longer learned, so it doesn't count as being in force and the new one takes
  // over.
  EXPECT_EQ(learn(103), 103);
}

}  // namespace
