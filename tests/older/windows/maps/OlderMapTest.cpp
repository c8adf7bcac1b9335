// The maps of the older game, over the sample town.
#include <gtest/gtest.h>

#include "engine/widget/Finder.h"
#include "older/windows/OlderGame.h"
#include "older/windows/maps/OlderMap.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/Objects.h"

namespace {

constexpr int kMarketX = 54080, kMarketY = 106880;  // map units

struct OlderMapTest : testing::Test {
  OlderMapTest() {
    game.enter({.x = 54080, .y = 105856});
    game.run(0.5f);
  }
  OlderSampleGame game;
};

// Players tap the name of an exit to go there.
TEST_F(OlderMapTest, NamesOnTheSampleMapsLieOnWays) {
  struct Start {
    uint32_t map;
    int x, y;
  };
  for (const Start& start : {Start{1, 54080, 105856}, Start{2, 52864, 106432}, Start{3, 54144, 104320}}) {
    game.enter({.map = start.map, .x = start.x, .y = start.y});
    game.run(0.5f);
    const std::string section = std::to_string(start.map);
    int x = 0, y = 0, names = 0;
    // The comma runs the lookup first and lets x alone decide whether the loop goes on. Setting x
    // back to zero after each name keeps a missing key from repeating the last point.
    while (g_MapTraffic->GetInteger2(section.c_str(), textf("%d_Point", ++names).c_str(), &x, &y), x > 0) {
      constexpr int kLeft = 51200, kTop = 102400, kAbovePoint = 2;  // where a text's middle lies
      // Turns a point of the picture into map units, 16 across and 32 down for each. For example,
      // the point 180, 110 gives 51200 + 2880 = 54080 and 102400 + 108 * 32 = 105856.
      EXPECT_TRUE(g_fp->goTo(kLeft + x * 16, kTop + (y - kAbovePoint) * 32)) << section << ": " << names;
      x = 0;
    }
    // The failed last lookup is counted too, so more than 2 means at least two names.
    EXPECT_GT(names, 2);
  }
}

TEST_F(OlderMapTest, TapsAndTypedCoordinatesNameTheSamePlaces) {
  for (const Size window : {Size{128, 128}, Size{618, 400}}) {
    auto* const map = OlderMap::create({.window = window});
    app().scenes.running()->add(map, {100, 100});
    game.run(0.1f);
    ASSERT_TRUE(map->hasPicture());
    OlderMap::Place tapped;
    map->whenTapped([&tapped](const OlderMap::Tap& tap) { tapped = tap.place; });
    int id = 0, x = 0, y = 0;
    g_ScenePlace->GetSceneFocus(id, x, y);
    // Presses where the player himself stands, so the tap has to give back his own position. It
    // may be off by one point of the picture, 16 units across or 32 down.
    const Vec2 own = map->onScreen({x, y});
    game.test.press(own);
    game.test.lift();
    EXPECT_NEAR(tapped.x, x, 16) << window.width;
    EXPECT_NEAR(tapped.y, y, 32) << window.width;
    map->removeFromParent();
  }

  // Typed coordinates send the player.
  g_GameWorld->openMaxMap();
  game.run(0.1f);
  auto* const field = dynamic_cast<engine::EditBox*>(engine::findOnScreen("place"));
  ASSERT_TRUE(field) << engine::textsOnScreen();
  // Tells whether the player set off, then stops him and closes the message box, so that each call
  // starts from the same state.
  const auto go = [&](const char* text) {
    field->setText(text);
    game.run(0.1f);
    game.test.tap(*engine::findOnScreen("go"));
    game.run(0.1f);
    const bool follows = g_fp->isFollowing();
    g_fp->reSet(false);
    g_GameWorld->close(slot::kMessageBox);
    return follows;
  };
  EXPECT_FALSE(go(""));
  // Typed coordinates are coarser than map units: 54080 / 256 and 106880 / 512 give "211/208".
  EXPECT_TRUE(go(textf("%d/%d", kMarketX / 256, kMarketY / 512).c_str()));
  field->beginEditing();
  game.test.pressReturn();
  EXPECT_TRUE(g_fp->isFollowing()) << "Return does the same";
  game.test.type("7");
  EXPECT_EQ(field->text(), "7") << "the next place replaces this one";
  g_fp->reSet(false);
  EXPECT_FALSE(go("12x"));

  // So does a tapped place, which replaces them.
  const std::string typed = field->placeholder();
  // The tapped place appears as the placeholder of the empty field. That is why an empty text now
  // sends the player off, while it did nothing before a place was chosen.
  game.test.tap(Vec2{g_GameWorld->size().width / 2, g_GameWorld->size().height / 2});
  EXPECT_NE(field->placeholder(), typed);
  EXPECT_TRUE(go(""));

  // On the way there another place is refused, and the same one only if a task leads him elsewhere by now.
  const struct {
    int y;
    bool taskLeads, refused;
  } presses[] = {{kMarketY, false, false},
                 {kMarketY, false, false},
                 {kMarketY + 512, false, true},
                 {kMarketY, true, true}};
  // The rows build on each other, as the player is not stopped between them. The first sends him
  // to 211/208, the second repeats that, and the third asks for 211/209 and is refused. In the
  // last a task has led him to 211/209, so now 211/208 is the other place.
  for (const auto& press : presses) {
    while (g_GameWorld->isOpen(slot::kMessageBox)) g_GameWorld->close(slot::kMessageBox);
    if (press.taskLeads) ASSERT_TRUE(g_fp->goTo(kMarketX, kMarketY + 512, ChosenBy::Ground));
    field->setText(textf("%d/%d", kMarketX / 256, press.y / 512));
    game.test.tap(*engine::findOnScreen("go"));
    game.run(0.1f);
    EXPECT_EQ(g_GameWorld->isOpen(slot::kMessageBox), press.refused) << &press - presses;
  }
}

// It would cover the map that he comes to.
TEST_F(OlderMapTest, TheLargeMapClosesOnTheWayToAnotherMap) {
  g_GameWorld->openMaxMap();
  ASSERT_TRUE(g_GameWorld->isOpen(slot::kWorldMap));
  game.enter({.map = 2, .x = 52864, .y = 106432});
  EXPECT_FALSE(g_GameWorld->isOpen(slot::kWorldMap));
}

// After a refusal the typed text stays and the next key is added to it, even with the message box
// open. An accepted place would be replaced instead.
TEST_F(OlderMapTest, ARefusedPlaceCanBeCorrectedAtOnce) {
  g_GameWorld->openMaxMap();
  ASSERT_TRUE(game.tap("place")) << game.screenTexts();
  game.test.type("12x");
  game.test.pressReturn();
  EXPECT_TRUE(g_GameWorld->isOpen(slot::kMessageBox));
  game.test.type("3");
  EXPECT_EQ(dynamic_cast<engine::EditBox&>(*game.find("place")).text(), "12x3");
}

TEST_F(OlderMapTest, AnOrdinaryDoubleClickIsOneButTwoDragsAreNot) {
  auto* const map = OlderMap::create({.window = {300, 300}});
  app().scenes.running()->addChild(map, 1000);
  bool isSecond = false;
  int taps = 0;
  map->whenTapped([&](const OlderMap::Tap& tap) {
    isSecond = tap.isSecond;
    ++taps;
  });
  for (const float way : {0.F, 60.F}) {
    isSecond = false;
    // The pause separates the pairs, so that the first tap of a pair is not taken as the second of
    // the one before.
    game.run(2);
    for (int i = 0; i < 2; ++i) {
      game.test.press({150, 150});
      if (way > 0) game.test.drag({150 + way, 150});
      game.test.lift();
      game.run(0.4f);
    }
    EXPECT_EQ(isSecond, way == 0) << way;
    // The counter is not reset between the rounds: the two clicks make it 2, and the two drags of
    // 60 must leave it there.
    EXPECT_EQ(taps, 2) << "who drags the map chooses no place";
  }
  game.run(2);
  // The last round left isSecond false, so only these two fingers, 40 apart, could set it.
  for (const int finger : {0, 1}) game.test.press({150 + finger * 40.F, 150}, finger);
  for (const int finger : {0, 1}) game.test.lift(finger);
  EXPECT_FALSE(isSecond) << "two fingers are no double tap";
}

TEST_F(OlderMapTest, TheSecondTapMeansTheSamePlace) {
  auto* const map = OlderMap::create({.window = {300, 200}, .isLarge = true});
  app().scenes.running()->add(map, {100, 100}, 1000);
  game.run(0.1f);
  std::vector<OlderMap::Place> places;
  map->whenTapped([&](const OlderMap::Tap& tap) {
    places.push_back(tap.place);
    // Showing the goal between the taps is the point of the test: if that moved the picture, the
    // same spot on the screen would mean another place the second time.
    map->showGoal(tap.place);
  });
  for (int i = 0; i < 2; ++i) {
    game.test.press({340, 130});
    game.test.lift();
    game.run(0.2f);
  }
  ASSERT_EQ(places.size(), 2u);
  EXPECT_EQ(places[0], places[1]);
}

TEST_F(OlderMapTest, AMissingMapAsksForAnUpdate) {
  game.enter({.map = 9, .x = 54080, .y = 105856});
  game.run(0.1f);
  EXPECT_TRUE(engine::findOnScreen("cần bản cập nhật mới")) << engine::textsOnScreen();
}

TEST_F(OlderMapTest, ANewThingOnTheGroundLeadsThePlayerThereUnlessHeSellsOrTrades) {
  // The free player comes last, because nothing stops him here once he follows a way, and the two
  // cases that expect him to stay would then fail.
  for (const auto& [sells, trades] : {std::pair{1, false}, {0, true}, {0, false}}) {
    Player[1].npc().m_IsStall = sells;
    Player[1].m_MenuState.m_nState = trades ? MenuState::kTrading : MenuState::kNone;
    game.feed(ObjectAppeared{.x = kMarketX, .y = kMarketY});
    EXPECT_EQ(g_fp->isFollowing(), !sells && !trades);
  }
}

}  // namespace
