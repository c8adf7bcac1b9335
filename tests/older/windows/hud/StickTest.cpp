/*
 * Holds, moves and releases the walking stick in a running game and counts the Run messages that
 * result. steer() presses and drags to the right without lifting, so each test decides what
 * happens to a stick that is still held. The tests then bring in what competes with it: windows, a
 * trade, late answers of the server, and taps on the ground.
 */
#include <gtest/gtest.h>

#include "net/CSocketClient.h"
#include "older/windows/OlderGame.h"
#include "older/windows/kit/OlderDialog.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr Vec2 kStick{200, 150};

struct StickTest : testing::Test {
  StickTest() {
    m_bIsGameSevConnecting = 1;
    game.enter({.peaceful = true});
    game.run(3);
  }
  void steer() {
    game.test.press(kStick);
    game.test.drag(kStick + Vec2{30, 0});
    game.test.drag(kStick + Vec2{60, 0});
    game.run(0.2f);
  }
  size_t runs() const {
    // ::Run needs its leading colons, because testing::Test has a member named Run that hides the
    // message type inside the fixture.
    return static_cast<size_t>(std::ranges::count_if(game.sent, [](const std::string& bytes) {
      return static_cast<ToServer>(bytes.at(0)) == ::Run::kId;
    }));
  }
  OlderSampleGame game;
};

TEST_F(StickTest, NoWindowMovesWhileItIsHeld) {
  steer();
  KgameWorld& world = OlderLayer::world();
  world.mTeamCallback(nullptr);
  game.run(0.4f);
  game.test.drag(kStick + Vec2{62, 0});
  const Node& panel = world.dialog<OlderDialog>(slot::kTeam)->panel();
  const Vec2 place = panel.position(), hold{panel.box().x + 12, panel.box().y + panel.box().height - 12};
  // The same drag with a second finger runs twice. That it moves the window after the lift proves
  // that the spot is a valid handle, so the stick alone held the window before.
  const auto drag = [&] {
    game.test.press(hold, 1);
    game.test.drag(hold + Vec2{40, 0}, 1);
    game.test.lift(1);
  };
  drag();
  EXPECT_EQ(panel.position(), place);
  game.test.lift();
  drag();
  EXPECT_EQ(panel.position(), place + Vec2(40, 0));
}

TEST_F(StickTest, BackInTheMiddleItStopsTheCharacter) {
  steer();
  game.run(1);
  const size_t steered = runs();
  EXPECT_GT(steered, 1u);
  // The finger is still down, 2 beside the middle, which must count as no direction.
  game.test.drag(kStick + Vec2{2, 0});
  game.run(1);
  EXPECT_EQ(runs(), steered);
}

TEST_F(StickTest, ATradeStopsHim) {
  steer();
  Player[1].m_MenuState.SetState(MenuState::kTrading);
  game.run(1);
  // The goal is read only after a first run, which leaves time for the last step to end.
  const int x = Player[1].npc().m_DesX;
  game.run(1);
  EXPECT_EQ(Player[1].npc().m_DesX, x);
}

TEST_F(StickTest, LateAnswersOfTheServerDoNotTurnHimBack) {
  steer();
  game.run(0.5f);
  game.test.lift();
  const auto asked = game.requests<::Run>();
  ASSERT_GT(asked.size(), 5u);
  const int x = Player[1].npc().m_DesX;
  // These echo his own earlier requests in their order, so they are old news and his goal must not
  // fall back to the left.
  for (const ::Run& run : {asked[0], asked[2]}) {
    game.feed(FigureRuns{.npc = OlderEntry::kOwnId, .x = run.x, .y = run.y});
    game.run(0.1f);
    EXPECT_GE(Player[1].npc().m_DesX, x);
  }
  // The first request again, after the third was answered, is out of order. It can't be a late
  // answer, so he has to follow it.
  game.feed(FigureRuns{.npc = OlderEntry::kOwnId, .x = asked[0].x, .y = asked[0].y});
  game.run(0.1f);
  EXPECT_EQ(Player[1].npc().m_DesX, int{asked[0].x}) << "the server sends him there";
}

TEST_F(StickTest, ATapBesideItsRingReachesTheWorld) {
  // runs() is compared with a bool, so false stands for no message and true for exactly one.
  for (const auto& [at, walks] : {std::pair{Vec2{240, 190}, false}, {Vec2{330, 260}, true}}) {
    game.sent.clear();
    game.test.tap(at);
    game.run(0.1f);
    EXPECT_EQ(runs(), walks) << at.x;
  }
}

TEST_F(StickTest, ATapRightAfterItIsNotLost) {
  steer();
  game.test.lift();
  const size_t before = runs();
  game.test.tap(Vec2{500, 300});
  EXPECT_EQ(runs(), before) << "moves are 5 ticks apart";
  game.run(1);
  EXPECT_EQ(runs(), before + 1);

  game.test.tap(Vec2{600, 300});
  game.run(0.1f);
  game.test.tap(Vec2{400, 300});
  // The tap at 400 is still waiting when the attack starts and is dropped; only the one at 600
  // adds a run.
  OlderLayer::world().mianSkillCallback(nullptr);
  game.run(0.5f);
  EXPECT_EQ(runs(), before + 2) << "who attacks meanwhile doesn't walk on";
}

}  // namespace
