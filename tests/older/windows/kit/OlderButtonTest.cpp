/*
 * Tests what quick clicks on one spot do. An OlderButton takes them as one press unless
 * setRepeated has been called, and the two tests with a whole game show the use of it: there the
 * first click changes the state that a second one would meet.
 */
#include "older/windows/kit/OlderButton.h"

#include "older/windows/OlderGame.h"
#include "older/windows/OlderWindowTest.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/KItem.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

TEST_F(OlderWindowTest, ADoubleClickOnAKeyIsOnePressUnlessItIsMeantForQuickOnes) {
  for (const bool isRepeated : {false, true}) {
    OlderButton* const key = OlderButton::create();
    key->setSize({80, 20});
    key->setPosition({200, 200});
    if (isRepeated) key->setRepeated();
    int presses = 0;
    key->whenClicked([&presses] { ++presses; });
    show(key);
    test.pressQuickly({{200, 200}, {200, 200}, {200, 200}});
    EXPECT_EQ(presses, isRepeated ? 3 : 1);
    test.tap(*key);
    EXPECT_EQ(presses, isRepeated ? 4 : 2) << "after a pause";
    // The callback refers to presses, which ends with this round, so the key has to leave the
    // scene before.
    key->removeFromParent();
  }
}

TEST(OlderKeys, ADoubleClickThatClosesTheStallAsksForNoNewOne) {
  OlderSampleGame game;
  game.enter();
  game.world().mItemsCallback(nullptr);
  // A reference into the figure, so that the test can set the flag as the server's answers would.
  uint8_t& keepsStall = Player[1].npc().m_IsStall;
  keepsStall = 1;
  const Vec2 key = engine::centerOf(*game.find("stall"));
  game.test.tap(key);
  keepsStall = 0;  // the server's answer
  // Only 0.1 s passes, so the next press still belongs to the same double click although the stall
  // is closed by now.
  game.run(0.1f);
  game.test.press(key);
  game.test.lift();
  EXPECT_FALSE(game.sees("Chưa định giá")) << game.screenTexts();
}

TEST(OlderKeys, ADoubleClickThatTakesGearOffFindsNothingMissing) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter();
  // The belt starts out as worn, so that there is something to choose and take off.
  game.feedBytes(OlderItem{
      .detail = EquipKind::kBelt, .particular = 1, .place = Place::Worn, .x = static_cast<int>(Gear::Belt)}
                     .message());
  game.world().mRoleStatusCallback(nullptr);
  ASSERT_TRUE(game.tap("Label_Equipment") && game.tap("\\spr\\item\\equip\\belt2.spr")) << game.screenTexts();
  // Gives the complaint a known text, which can then be looked for on the screen.
  strCoreInfo["Item_Miss_Error"] = "choose one";
  game.test.doubleClick(engine::centerOf(*game.find("take off")));
  EXPECT_FALSE(game.sees("choose one")) << game.screenTexts();
}

}  // namespace
