// What the keys beside the world and taps on it ask for.
#include <gtest/gtest.h>

#include "net/CSocketClient.h"
#include "older/windows/OlderGame.h"
#include "older/windows/unused/Joystick.h"
#include "older/world/Recording.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/NpcCodes.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerMenuState.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Records.h"

namespace {

// A world with one character and one thing under each tap.
struct BusyShell : RecordingShell {
  // Finds the same character wherever the tap is, so the tests can tap at any free place and
  // expect 7.
  int FindSelectNPC(int, int, int, bool, KUiPlayerItem* found, int& kind) override {
    found->index = 7;
    kind = NpcKind::kDialog;
    return 1;
  }
  // Also finds something at each place, so one tap has both a character and a thing to choose.
  int FindSelectObject(int, int, bool, int& index, int&) override {
    index = 9;
    return 1;
  }
  // Stores and returns the number in one step. The tests read it as what is chosen now, with 0 for
  // nothing.
  int LockSomeoneAction(int npc) override { return chosen = npc; }
  int LockObjectAction(int object) override { return thing = object; }
  // Counts the calls; the new count is also the answer, so it is never 0 after a reset.
  int clientPickItem() override { return ++picked; }
  int MainAttack(int) override { return ++strokes; }
  void __opensysui(int, int) override { ++upgrades; }
  int chosen = 0, thing = 0, picked = 0, upgrades = 0, strokes = 0;
};

// The bases are built before the constructor's body runs, so the game is there when the player is
// changed. The shell is a member and goes before the game does.
struct KeysTest : testing::Test, OlderGame {
  KeysTest() {
    // Makes character 1 the player's own, which is why the test of the stall changes Npc[1].
    Player[1].m_nNpcIndex = 1;
    m_bIsGameSevConnecting = 1;
  }
  // The flag is global and would otherwise stay set for the tests that follow.
  ~KeysTest() override { m_bIsGameSevConnecting = 0; }
  BusyShell busy;
};

TEST_F(KeysTest, SwitchThePosture) {
  const std::pair<void (KgameWorld::*)(Node*), int> cases[] = {{&KgameWorld::mianRunCallback, 1},
                                                               {&KgameWorld::mianSitCallback, 2},
                                                               {&KgameWorld::mianHorseCallback, 4}};
  for (const auto& [key, posture] : cases) {
    (world().*key)(nullptr);
    EXPECT_EQ(busy.last<request::SwitchPosture>().posture, posture);
  }
}

TEST_F(KeysTest, StepThroughTheWaysToFight) {
  // The ways go round: 0, 1, 2 and back to 0. A value outside them, such as 5, also leads to 0.
  for (const auto& [now, next] : {std::pair{0, 1}, {1, 2}, {2, 0}, {5, 0}}) {
    busy.answer<query::PkMode>(now);
    world().mianPkCallback(nullptr);
    EXPECT_EQ(busy.last<request::SetPkMode>().mode, next) << now;
  }
}

TEST_F(KeysTest, DoNothingThatAStallOrAutomaticPlayForbids) {
  for (const bool sells : {false, true}) {
    busy.picked = 0;
    Npc[1].m_IsStall = sells;
    world().pickCallback(nullptr);
    // The key only leaves an order; nothing can be picked before it is carried out.
    Player[1].m_orders.carryOutNext();
    EXPECT_EQ(busy.picked, !sells);
  }
  // This key acts at once, so no order has to be carried out before the count is read.
  for (const bool isAutomatic : {false, true}) {
    busy.upgrades = 0;
    busy.answer<query::IsAutomatic>(isAutomatic);
    world().qiangItemCallback(nullptr);
    EXPECT_EQ(busy.upgrades, !isAutomatic);
  }
}

TEST_F(KeysTest, ATapChoosesWhatIsUnderIt) {
  // A tap, too, takes effect only when its order is carried out.
  const auto tap = [this] {
    test.tap(Vec2{400, 300});
    Player[1].m_orders.carryOutNext();
  };
  tap();
  EXPECT_EQ(busy.chosen, 7);
  EXPECT_EQ(busy.thing, 9);
  // Cleared so that a choice made during the trade would show as 7 again.
  busy.chosen = 0;
  Player[1].m_MenuState.SetState(MenuState::kTrading);
  // If the state weren't taken for a trade, the second tap would prove nothing.
  ASSERT_TRUE(Player[1].CheckTrading());
  tap();
  EXPECT_EQ(busy.chosen, 0) << "in a trade nothing else is chosen";
}

// Orders are carried out one at a time. The tap and the key leave two: the first chooses 7 with no
// stroke yet, the second makes the stroke.
TEST_F(KeysTest, TheAttackKeyStrikesWhomATapHasChosenDuringTheBlowBefore) {
  test.tap(Vec2{400, 300});
  world().mianSkillCallback(nullptr);
  EXPECT_EQ(busy.chosen, 0);
  Player[1].m_orders.carryOutNext();
  EXPECT_EQ(busy.chosen, 7);
  EXPECT_EQ(busy.strokes, 0);
  Player[1].m_orders.carryOutNext();
  EXPECT_EQ(busy.strokes, 1);

  // Now the other way round: a tap after the key drops the waiting stroke. Two orders are carried
  // out, so a stroke left behind the choice would be counted.
  world().mianSkillCallback(nullptr);
  test.tap(Vec2{500, 300});
  for (int i = 0; i < 2; ++i) Player[1].m_orders.carryOutNext();
  EXPECT_EQ(busy.strokes, 1) << "he has thought better of it";
}

TEST_F(KeysTest, TheJoystickLetsGoOfWhatWasChosen) {
  // Both start with something chosen, since the zeros below would otherwise hold without the
  // joystick doing anything.
  busy.chosen = 7;
  busy.thing = 9;
  world().addChild(Joystick::create({500, 300}), 50);
  test.frame();
  test.press(Vec2{500, 300});
  test.drag(Vec2{540, 300});
  EXPECT_EQ(busy.chosen, 0);
  EXPECT_EQ(busy.thing, 0);
}

}  // namespace
