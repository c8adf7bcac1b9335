/*
 * Checks the character's window, from the rule for typed points to the requests it sends. Most
 * tests feed messages into the sample game or set values of the own figure, open the window by its
 * key's callback and then compare what is shown and sent. The first fixture uses the Vietnamese
 * edition, while the PlainRoleState tests build the plain one. The repair test puts a recording
 * shell in front of the windows to control the clock and to count requests.
 */
#include <gtest/gtest.h>

#include "engine/widget/Finder.h"
#include "older/windows/OlderGame.h"
#include "older/windows/character/RoleValues.h"
#include "older/windows/vn/character/KuiRoleStateVN.h"
#include "older/world/Recording.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/PlayerValues.h"

namespace {

// With 12 points to spend and 10 as the most for one value, 3 + 9 fits exactly and 3 + 9 + 1 is
// one too many. 11 would be covered by the 12 but is too much for one value. An empty field counts
// as 0, and a null result means that nothing is refused.
TEST(RoleValuesTest, PointsMustBeNumbersAndThere) {
  const auto refusal = [](std::vector<std::string> typed) { return pointsRefusal(typed, 12, 10); };
  EXPECT_EQ(refusal({"3", "", "9", "0"}), nullptr);
  EXPECT_STREQ(refusal({"3", "", "9", "1"}), "ROLE_STATE_INVALID_OVERPOINT");
  EXPECT_STREQ(refusal({"11", "", "", ""}), "ROLE_STATE_INVALID_ADDPOINT");
  EXPECT_STREQ(refusal({"-1", "", "", ""}), "Input_Invalid_Number");
}

// The second kind in its table.
OlderItem worn(int detail, Gear place) {
  // For worn gear the column says on which part of the body it sits.
  return {.detail = detail, .particular = 1, .place = Place::Worn, .x = static_cast<int>(place)};
}

struct KuiRoleStateTest : testing::Test {
  KuiRoleStateTest() { game.enter(); }
  OlderSampleGame game;
};

TEST_F(KuiRoleStateTest, SpendsPointsOnATappedValue) {
  // Set before the window opens, so that the number shown must come from the figure.
  Player[1].npc().m_CurrentMana = 7;
  OlderLayer::world().mRoleStatusCallback(nullptr);
  EXPECT_TRUE(game.sees("7/")) << "the mana that is left";
  ASSERT_TRUE(game.sees("LạcHà")) << game.screenTexts();
  // Each tap marks one value, and the second replaces the first. Only the energy is spent at the
  // end.
  for (const char* value : {"add strength", "add energy"})
    ASSERT_TRUE(game.tap(value));  // the last one counts
  ASSERT_TRUE(game.tap("confirm")) << game.screenTexts();
  ASSERT_FALSE(game.sent.empty());
  EXPECT_EQ(game.sent.back(), olderBytes(SpendAttribute{.kind = BaseAttribute::kEnergy, .points = 1}));
  OlderLayer::world().mRoleStatusCallback(nullptr);
  EXPECT_FALSE(game.sees("confirm")) << "pressed again, the key shows a new window";
  EXPECT_TRUE(game.sees("LạcHà"));
}

TEST_F(KuiRoleStateTest, TheBoxOfTheMaskFollowsIt) {
  OlderLayer::world().mRoleStatusCallback(nullptr);
  const auto* const box = dynamic_cast<engine::CheckBox*>(game.find("mask"));
  ASSERT_TRUE(box);
  KNpc& own = Player[1].npc();
  own.m_BianShen = 5;
  game.run(0.1f);
  EXPECT_TRUE(box->isChecked());
  ASSERT_TRUE(game.tap("mask"));
  // The tap has taken the mark away although the figure still wears the mask. The window must not
  // put it back from the old value while it waits for the answer.
  game.run(0.1f);
  EXPECT_FALSE(box->isChecked()) << "the answer is still to come";
  own.m_BianShen = 0;
  game.run(0.1f);
  EXPECT_FALSE(box->isChecked());
}

TEST_F(KuiRoleStateTest, MarksGearForWhichThePlayerHasBecomeTooWeak) {
  constexpr char kPicture[] = "\\spr\\item\\equip\\armor2.spr";
  game.feedBytes(worn(EquipKind::kArmor, Gear::Armor).message());
  OlderLayer::world().mRoleStatusCallback(nullptr);
  ASSERT_TRUE(game.sees(kPicture)) << game.screenTexts();
  // Searches anew at each call, so it doesn't depend on the picture's node being the same one
  // after the change.
  const auto color = [&] { return engine::findOnScreen(kPicture)->color(); };
  const engine::Color3B usable = color();
  // The armor stays on while the strength falls to 1, so only the missing strength can change its
  // color.
  game.feed(AttributeChanged{.kind = BaseAttribute::kStrength, .value = 1, .currentStrength = 1});
  game.run(0.1f);
  EXPECT_FALSE(color() == usable);
}

TEST_F(KuiRoleStateTest, OpensThePointsOfAMeridianInTheirOrder) {
  // The count of open points stands in the second byte of the value.
  game.feed(MeridiansChanged{.values = {3 << 8}});  // three points of the first one are open
  KuiRoleState* const window = KuiRoleState::create(true);
  app().scenes.running()->addChild(window, 100);
  window->showPage(KuiRoleState::kMeridians);
  ASSERT_TRUE(game.tap("Label_Meridians_1")) << game.screenTexts();
  const size_t before = game.sent.size();
  // Point 4 has to come first, so this one only brings the hint. The count taken above shows at
  // the end that nothing was sent for it.
  ASSERT_TRUE(game.tap("point 5"));
  EXPECT_TRUE(game.sees("Hãy đả thông")) << game.screenTexts();
  game.tap("Hãy đả thông");
  ASSERT_TRUE(game.tap("point 4"));
  ASSERT_TRUE(game.tap("jinmai")) << game.screenTexts();
  ASSERT_EQ(game.sent.size(), before + 1);
  EXPECT_EQ(game.sent.back(), olderBytes(RaiseMeridian{.first = 1, .second = 4}));
}

TEST(PlainRoleState, SpendsEachPointWhereItWasTyped) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter();
  game.world().mRoleStatusCallback(nullptr);
  ASSERT_TRUE(game.fill("ROLE_STATE_ENERGY", "2") && game.fill("ROLE_STATE_VITALITY", "1"));
  ASSERT_TRUE(game.tap("add points"));
  // Adds up all requests since the start of the game, so each expectation below includes what was
  // spent before it.
  const auto spent = [&game] {
    std::map<int, int> points;
    for (const SpendAttribute& one : game.requests<SpendAttribute>()) points[one.kind] += one.points;
    return points;
  };
  EXPECT_EQ(spent(), (std::map<int, int>{{BaseAttribute::kVitality, 1}, {BaseAttribute::kEnergy, 2}}));

  game.run(1);
  ASSERT_TRUE(game.tap("ROLE_STATE_STRENGTH"));
  game.test.type("1");
  game.test.pressReturn();  // only ends the typing
  // Both presses spend the 1 that still stands in the strength's field, which makes 2. Vitality
  // and energy stay at 1 and 2, because their fields were emptied after the first time.
  for (int i = 0; i < 2; ++i) game.tap("add points");
  EXPECT_EQ(spent(),
            (std::map<int, int>{
                {BaseAttribute::kStrength, 2}, {BaseAttribute::kVitality, 1}, {BaseAttribute::kEnergy, 2}}))
      << "each press spends what stands there; those typed before are gone";
  game.run(1);
  const Node* const key = game.find("add points");
  // Goes through press and lift directly so that the presses follow at once. The first and the
  // third spend one point each, which takes strength from 2 to 4.
  for (int i = 0; i < 3; ++i) {  // the second half of a double click is none, the third press is
    game.test.press(engine::centerOf(*key));
    game.test.lift();
  }
  EXPECT_EQ(spent()[BaseAttribute::kStrength], 4);
}

TEST(PlainRoleState, WhatLiesBesideTheGearIsWithinReach) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter();
  game.world().mRoleStatusCallback(nullptr);
  ASSERT_TRUE(game.tap("Label_Equipment"));
  // The same node is tapped on both pages, so it must neither be covered by the gear nor vanish
  // with it.
  const Node* const key = engine::findOnScreen("automatic");
  ASSERT_TRUE(key);
  EXPECT_TRUE(game.test.tap(*key));
  ASSERT_TRUE(game.tap("Label_Attribute"));
  EXPECT_TRUE(game.test.tap(*key));

  ASSERT_TRUE(game.tap("Label_Equipment"));
  game.world().mItemsCallback(nullptr);
  // The result of the tap is left unchecked, as the closed bag below is the proof that the
  // character's window doesn't cover its closing key.
  game.tap("\\spr\\Ui3\\道具\\道具－关闭.spr");
  game.run(0.1f);
  EXPECT_FALSE(game.world().isOpen(slot::kBag));
}

TEST(PlainRoleState, RepairsTheChosenGearAfterAPause) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter();
  constexpr char kPicture[] = "\\spr\\item\\equip\\belt2.spr", kOther[] = "\\spr\\item\\equip\\boots2.spr";
  const OlderItem belt = worn(EquipKind::kBelt, Gear::Belt);
  game.feedBytes(belt.message());
  OlderItem boots = worn(EquipKind::kBoots, Gear::Boots);
  // The items need different numbers, or the boots would take the place of the belt.
  boots.id = belt.id + 1;
  game.feedBytes(boots.message());
  game.world().mRoleStatusCallback(nullptr);
  ASSERT_TRUE(game.tap("Label_Equipment")) << game.screenTexts();
  // Created after the gear has arrived and the window is open. Messages still reach the game's own
  // world, because feed() uses that shell directly, while requests of the window now end here.
  RecordingShell world(true);
  // Clock and total of requests so far. The first repair goes out at 100, the one at 102 is too
  // early, and at 103 three seconds have passed.
  const std::pair<int, size_t> cases[] = {{100, 1}, {102, 1}, {103, 2}};
  for (const auto& [second, count] : cases) {
    world.answer<query::WorldSeconds>(second);
    ASSERT_TRUE(game.tap(kPicture));
    // An item whose durability changes is updated while it is chosen. The repair that follows
    // needs no new choice.
    game.feed(DurabilityChanged{.item = belt.id, .change = -1, .inForce = 1});  // it stays chosen
    game.tap("repair");
    ASSERT_EQ(world.count<request::RepairItem>(), count) << second;
  }
  // Requests name the item by its index in the list and not by the server's number.
  EXPECT_EQ(world.last<request::RepairItem>().item, Player[1].m_ItemList.SearchID(belt.id));
  // The clock still stands at 103, so the pause can't be one for all items.
  ASSERT_TRUE(game.tap(kOther));
  game.tap("repair");
  EXPECT_EQ(world.count<request::RepairItem>(), 3u) << "another item needn't wait";

  // Far beyond the pause, so that only the missing choice can hold the next repair back.
  world.answer<query::WorldSeconds>(200);
  ASSERT_TRUE(game.tap(kPicture));
  const Node& panel = game.world().dialog<KuiRoleState>(slot::kCharacter)->panel();
  // Near the panel's left edge at half its height, where no gear lies.
  for (int i = 0; i < 2; ++i) game.test.tap(panel.toWorld({12, panel.size().height / 2}));
  game.tap("repair");
  EXPECT_EQ(world.count<request::RepairItem>(), 3u) << "a tap beside the gear chooses nothing";
}

}  // namespace
