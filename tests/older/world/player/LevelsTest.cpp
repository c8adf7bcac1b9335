// What levels, attributes and rebirths give.
#include "older/world/items/OwnItemsTest.h"
#include "older/world/player/KPlayerSet.h"
#include "older/world/player/PlayerRequests.h"
#include "protocol/older/PlayerValues.h"

namespace {

struct LevelsTest : OwnItemsTest {
  LevelsTest() {
    // A row holds what that level itself needs, not a running total: at level 2 the next level
    // costs 100, at level 3 it costs 300.
    folder.write("settings/npc/player/level_exp.txt", "level\texp\r\n1\t48\r\n2\t100\r\n3\t300\r\n");
    // Of metal: life, stamina and mana a level; life and stamina a point of vitality; mana a point of energy
    folder.write(
        "settings/npc/player/level_add.txt",
        "series\ta\tb\tc\td\te\tf\tg\th\ti\tj\tk\tl\r\nmetal\t5\t2\t1\t4\t3\t2\t0\t50\t0\t0\t0\t0\r\n");
    // The experience of a row is where its level ends. With 99 the leader is at level 1, with 100
    // at level 2 and with 300 at level 3, which leads 4 members.
    folder.write("settings/npc/player/level_lead_exp.txt",
                 "level\texp\tmembers\r\n1\t100\t1\r\n2\t300\t2\r\n3\t600\t4\r\n");
  }
  KPlayer& player = Player[1];
};

TEST_F(LevelsTest, ANewLevelNeedsItsOwnExperience) {
  feed(LevelReached{.level = 2, .lifeMax = 100});
  EXPECT_EQ(player.m_nNextLevelExp, 100);
  EXPECT_EQ(player.m_nExp, 0);
  // LevelUp adds what the series gets for one level, here the 5 life of metal, so 100 becomes 105.
  // The row of level 3 then supplies the next need.
  player.LevelUp();
  EXPECT_EQ(player.m_nNextLevelExp, 300);
  EXPECT_EQ(npc().m_LifeMax, 105);
}

TEST_F(LevelsTest, AKillThatLiftsTheLevelIsToldWhole) {
  // The format lets the gain be read from the text. It is cleared again before the checks, so
  // nothing after them meets this entry.
  strCoreInfo["MSG_EXP"] = "+%d";
  feed(LevelReached{.level = 1, .lifeMax = 100});
  feed(ExperienceChanged{.value = 40});
  client.texts.clear();
  // Level 1 needs 48 and 40 are there, so 8 are missing. They are kept until the next experience
  // message brings 5, and 13 is told as one gain. The 7 after that is a total again: 7 - 5 = 2.
  feed(LevelReached{.level = 2, .lifeMax = 100});
  feed(ExperienceChanged{.value = 5});
  feed(ExperienceChanged{.value = 7});
  strCoreInfo.clear();
  EXPECT_EQ(std::ranges::count(client.texts, "+13"), 1) << "8 to the next level, and 5";
  EXPECT_EQ(std::ranges::count(client.texts, "+2"), 1);
}

TEST_F(LevelsTest, LeadershipFollowsItsExperience) {
  const KTeamLeadExp& table = PlayerSet->m_cLeadExp;
  // The level before is where the search starts and must not change the result: 99 gives level 1
  // from 0 and from 1, and a start at 5, beyond the table, still comes down to 1.
  const struct {
    uint32_t experience;
    int before, level;
    uint32_t members;
  } cases[] = {{0, 5, 1, 1},   {99, 0, 1, 1},  {99, 1, 1, 1},  {100, 1, 2, 2},
               {299, 0, 2, 2}, {299, 1, 2, 2}, {300, 1, 3, 4}, {300, 2, 3, 4}};
  for (const auto& c : cases) {
    EXPECT_EQ(table.GetLevel(c.experience, c.before), c.level) << &c - cases;
    EXPECT_EQ(table.GetMemNumFromExp(c.experience), c.members) << &c - cases;
  }
}

TEST_F(LevelsTest, FoundingAGuildTakesWhatTheFileSays) {
  folder.write("settings/npc/player/NewPlayerBaseAttribute.ini", "[metal]\r\nStrength=35\r\n");
  folder.write("settings/tong/TongSet.ini", "[TongCreate]\r\nLeadLevel=3\r\nMoney=700\r\n");
  ASSERT_TRUE(PlayerSet->Init());
  const TongCreateRules& rules = PlayerSet->m_TongCreate;
  // Lead level and money come from the file. It names no level, item or camp fee, so 60, -1 and -1
  // are what a missing key leaves.
  EXPECT_EQ((std::array{rules.level, rules.leadLevel, rules.money, rules.item, rules.campFee}),
            (std::array{60, 3, 700, -1, -1}));
}

TEST_F(LevelsTest, APointOfVitalityBringsLifeOnce) {
  npc().m_LifeMax = 200;
  player.m_nVitality = 25;
  for (int i = 0; i < 2; ++i) {  // the server may repeat it
    // The message carries the new total, not an increase. From 25 to 27 are two points of 4 life
    // each; the repetition finds 27 already there and adds nothing.
    feed(AttributeChanged{.kind = 2, .value = 27, .pointsLeft = 3});
    EXPECT_EQ(npc().m_LifeMax, 200 + 2 * 4);
  }
  EXPECT_EQ(player.m_nAttributePoint, 3);
}

TEST_F(LevelsTest, DexterityHelpsToHitAndToEvade) {
  const int rating = npc().m_CurrentAttackRating, defence = npc().m_CurrentDefend;
  // Eight points add 32 to the rating, four for a point, but just 2 to the defence, one for four
  // points.
  player.ChangeCurDexterity(8);
  EXPECT_EQ(npc().m_CurrentAttackRating, rating + 32);
  EXPECT_EQ(npc().m_CurrentDefend, defence + 2);
}

TEST_F(LevelsTest, ARebirthRaisesLifeAndResistances) {
  npc().m_LifeMax = npc().m_ManaMax = 200;
  // Life and mana both grow by 30 percent of their own maximum: 200 + 60 = 260. They are read
  // after a recalculation.
  feed(ReBornChanged{.rank = {.value = 1, .values = {5, 0, 0, 30}}});
  feed(RecomputeValues{});
  EXPECT_EQ(npc().m_CurrentLifeMax, 260);
  EXPECT_EQ(npc().m_CurrentManaMax, 260);
  EXPECT_EQ(npc().m_CurrentResistMax[0], 80);
}

TEST_F(LevelsTest, GearThatIsNotInForceCountsForNothing) {
  constexpr int kLifeMax = 85;
  npc().m_LifeMax = 200;
  KItem boots = gear(EquipKind::kBoots);
  boots.MagicAttrib[0] = {kLifeMax, {100}};
  const int slot = put(boots, static_cast<int>(Gear::Boots), 0, kWorn);
  feed(RecomputeValues{});
  EXPECT_EQ(npc().m_CurrentLifeMax, 300);
  // Changing the flag alone is not enough for the sheet; the next recalculation reads it and
  // leaves out the 100 life of the boots.
  Item[slot].InForce = 0;
  feed(RecomputeValues{});
  EXPECT_EQ(npc().m_CurrentLifeMax, 200);
}

TEST_F(LevelsTest, TwoHundredAndFiftyPointsAreSpentAtMost) {
  // The cases stand on both sides of each bound, so a shifted comparison shows up at 0 or 251.
  const std::pair<int, bool> cases[] = {{0, false}, {1, true}, {250, true}, {251, false}};
  for (const auto& [points, isSent] : cases) {
    ask(request::SpendAttribute{0, points});
    EXPECT_EQ(newlySent().size(), isSent ? 1u : 0u) << points;
  }
}

}  // namespace
