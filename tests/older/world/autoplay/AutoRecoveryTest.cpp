/*
 * Checks how automatic play keeps its player alive and supplied: how many potions it still wants,
 * which one it drinks and when, and when it uses double experience, an antidote or the scroll
 * home. The tests feed life and mana, move the clock with test.frame and count the kUse requests.
 * Some call MHRecover for a single decision, others go through update to see what stall and chosen
 * way do to it. A potion makes it wait about a second, so the clock has to move between two
 * drinks.
 */
#include "older/world/autoplay/AutoPlayTest.h"

#include "older/world/items/ItemLocks.h"
#include "older/world/map/FaceBook_link.h"

namespace {

TEST_F(AutoPlayTest, CountsPotionsByWhatTheyDo) {
  autoOptions->set(Auto::KindBlood, std::string("Kim sang dược"));
  Item[addPotion(0, 4)].Name = "Kim sang dược";
  Item[addItem(ItemGenre::kMedicine, 0, 5, Place::Storage)].Name = "Kim sang dược";  // out of reach
  const int expired = addPotion(0, 3);
  Item[expired].Name = "Kim sang dược";
  Item[expired].ExpireYear = 2000;
  // Ten are wanted and four count, which leaves six. The five in the storage and the three that
  // have expired count for nothing. Of the second sort there is none, so all ten are needed.
  EXPECT_EQ(autoPlay->NeedNum(1), 6);
  EXPECT_EQ(autoPlay->NeedNum(2), 10);
}

TEST_F(AutoPlayTest, DrinksBelowEitherLimitAndThenWaits) {
  const int red = addPotion(0, 9), blue = addPotion(1, 9);
  // Turns one call into letters, in the order of the requests. Byte 4 is the item's id, which
  // addItem makes equal to its slot; '?' would be an item that is neither pile.
  const auto drinks = [&](int life, int mana) {
    feedVitals(life, mana);
    sent.clear();
    autoPlay->MHRecover();
    std::string drunk;
    for (const std::string& bytes : sent)
      if (bytes[0] == kUse) drunk += bytes[4] == red ? 'r' : bytes[4] == blue ? 'b' : '?';
    return drunk;
  };
  EXPECT_EQ(drinks(60, 20), "");  // the limits for life are 50 and 60
  // Limits are exclusive: 60 and 20 are still enough, 59 and 19 are not. Life comes before mana.
  EXPECT_EQ(drinks(59, 19), "rb");
  test.frame(0.9f);  // the frame rate makes no difference
  EXPECT_EQ(drinks(10, 100), "");
  // Now 1.1 seconds have passed since the last drink, after 0.9 were too few.
  test.frame(0.2f);
  EXPECT_EQ(drinks(10, 100), "r");
  test.frame(2);
  autoOptions->set(Auto::Life2, std::string("120"));
  EXPECT_EQ(drinks(100, 100), "") << "it would use up all his potions";
  EXPECT_EQ(drinks(99, 100), "r");
  test.frame(2);
  // 55 lies between the first limit of 50 and the former second one of 60, so it would drink if
  // the empty text fell back to 60.
  autoOptions->set(Auto::Life2, std::string());
  EXPECT_EQ(drinks(55, 100), "") << "an empty second limit is none";

  *autoPlay = {};
  autoOptions->set(Auto::TDUseTTLCK, true);  // double experience
  own.SetToolNoStateEffect(0, 440, 1, 1000);
  EXPECT_EQ(drinks(100, 10), "") << "the frame that looks at that state does nothing else";
  EXPECT_EQ(drinks(100, 10), "b");
}

TEST_F(AutoPlayTest, DrinksTheStrongestPotionAndTheDearOnesLast) {
  constexpr int kForBoth = 2, kLevel = 80;
  // The potion for both has the highest level and yet comes last. Among the others level 3 goes
  // before level 1.
  const std::pair<int, int> kinds[] = {{0, 1}, {0, 3}, {kForBoth, 5}};  // detail and level
  std::vector<int> potions;
  for (const auto& [detail, level] : kinds) Item[potions.emplace_back(addPotion(detail, 9))].Level = level;
  own.m_Level = kLevel;
  void (*const useless[])(KItem&) = {
      [](KItem& item) { item.Restriction = 99; },  // works on another map
      [](KItem& item) { item.ExpireYear = 2000; },
      [](KItem& item) { item.RestrictionIsLevel = item.Restriction = kLevel; }};
  for (const auto& spoil : useless) spoil(Item[addPotion(0, 9)]);
  for (const int best : {potions[1], potions[0], potions[2]}) {
    feedVitals(10, 100);
    sent.clear();
    test.frame(2);
    autoPlay->MHRecover();
    ASSERT_EQ(count(kUse), 1);
    EXPECT_EQ(sent.back()[4], best);
    // Once the best is gone the next call has to find the second best. After three rounds only the
    // spoiled ones are left.
    Player[1].m_ItemList.Remove(best, 0, 0, false, -1);
  }
  sent.clear();
  test.frame(2);
  autoPlay->MHRecover();
  EXPECT_EQ(count(kUse), 0) << "he can't use what is left";
}

TEST_F(AutoPlayTest, DrinksNothingAtItsStall) {
  for (const int detail : {0, 1}) addPotion(detail, 9);
  feedVitals(10, 10);
  own.m_IsStall = 1;
  for (int frame = 0; frame < 20; ++frame) autoPlay->update();
  EXPECT_EQ(count(kUse), 0);
  own.m_IsStall = 0;
  autoPlay->update();
  EXPECT_EQ(count(kUse), 2);
}

TEST_F(AutoPlayTest, DrinksOnAWayChosenOnTheMap) {
  addPotion(0, 9);
  feedVitals(10, 100);
  addFigure(NpcKind::kMonster, 60);
  g_fp->setFaceBookState(1, false);
  // The clock stands still during these updates, so the wait after the first potion never ends and
  // there is just one request.
  for (int frame = 0; frame < 20; ++frame) autoPlay->update();
  EXPECT_EQ(count(kUse), 1);
  EXPECT_EQ(sent.size(), 1u) << "nothing else, or he would stop";
}

TEST_F(AutoPlayTest, UsesDoubleExperienceAndNoGear) {
  autoOptions->set(Auto::TDUseTTLCK, true);
  // With drinking switched off, a kUse request can only come from the item under test.
  autoOptions->set(Auto::LifeCK, false);
  autoOptions->set(Auto::ManaCK, false);
  const std::tuple<int, bool, int> cases[] = {
      {ItemGenre::kEquipment, true, 0}, {ItemGenre::kQuest, false, 0}, {ItemGenre::kQuest, true, 1}};
  // `sent` isn't cleared, so the counts add up, and earlier items stay in the bag. The equipment
  // has the same ParticularType as the quest item: the genre has to decide.
  for (const auto& [genre, inField, used] : cases) {
    Item[addItem(genre, 0)].ParticularType = 64;
    own.m_FightMode = inField;
    autoPlay->MHRecover();
    EXPECT_EQ(count(kUse), used) << genre << inField;
  }
  autoPlay->MHRecover();
  EXPECT_EQ(count(kUse), 1) << "it lasts half an hour";
  test.frame(1800);
  Player[1].m_MenuState.m_nState = MenuState::kTrading;  // refused, and tried again afterwards
  autoPlay->MHRecover();
  Player[1].m_MenuState.m_nState = MenuState::kNone;
  autoPlay->MHRecover();
  EXPECT_EQ(count(kUse), 2);
}

TEST_F(AutoPlayTest, TakesAnAntidoteOnlyAgainstPoison) {
  autoOptions->set(Auto::TDUseGiaiDocCK, true);
  addItem(ItemGenre::kTownPortal, 0);  // none is to be bought, so it stays
  Item[addPotion(4, 9)].ExpireYear = 2000;
  feedVitals(100, 100);
  const auto uses = [&](int poison) {
    own.m_NormalState[NormalState::kPoison].Time = poison;
    sent.clear();
    test.frame(1);
    autoPlay->MHRecover();
    return count(kUse);
  };
  EXPECT_EQ(uses(20), 0) << "it has expired";
  // The expired pile is still in the bag, so it has to be passed over for this one.
  addPotion(4, 9);
  EXPECT_EQ(uses(0), 0);
  EXPECT_EQ(uses(20), 1);
}

TEST_F(AutoPlayTest, LeavesADangerousFightWithItsScroll) {
  autoOptions->set(Auto::TPLifeLCK, true);  // below 30 %
  autoOptions->set(Auto::LifeCK, false);
  addItem(ItemGenre::kTownPortal, 0);
  feedVitals(30, 100);
  autoPlay->MHRecover();
  EXPECT_EQ(count(kUse), 0);
  feedVitals(29, 100);
  autoPlay->MHRecover();
  EXPECT_EQ(count(kUse), 1);
  own.m_FightMode = 0;
  EXPECT_EQ(autoPlay->UseTDP(true), 0) << "it is in the town";
}

}  // namespace
