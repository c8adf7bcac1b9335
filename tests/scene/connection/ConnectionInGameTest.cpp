/*
 * Runs a game scene against a simulated server and clock to check how it notices a lost
 * connection, what it tells the player and what it takes up again afterwards. Server messages go
 * in through the scene or the socket hook, while setConnected() and serverAnswersPings make the
 * line fail or recover. A reconnect is played by hand: silence, the tap on the box, a new scene,
 * then the player's data and the map, in that order.
 */
#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/hud/HudAction.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/windows/crafting/ZELGuiMakeTo.h"
#include "gui/windows/quests/ZELGuiTaskList.h"
#include "net/CGameClient.h"
#include "protocol/Combat.h"
#include "protocol/ItemKinds.h"
#include "protocol/Login.h"
#include "protocol/Time.h"
#include "protocol/Trade.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/SocketHook.h"
#include "scene/connection/ZELAutoReconnect.h"
#include "scene/connection/ZELNetPing.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

namespace {

using ConnectionInGame = GameTest;

TEST_F(ConnectionInGame, TheTimeReplyCarriesStampIdAndServerTime) {
  test.setWall(5'000'000);
  scene().processPacket(MessageBuilder(stGameTimeTimerUserCmd{.gameTime = 0x1000}).message());
  scene().processPacket(MessageBuilder(TimeRequest{}).message());
  test.setWall(5'002'500);
  scene().processPacket(MessageBuilder(TimeRequest{}).message());
  // 5'002'500 less 5'000'000 gives a stamp of 2500, sent as c4090000 with the low byte first;
  // 64000000 is the id 100. The server time is 0x1000 plus the two whole seconds passed, 0x1002.
  EXPECT_EQ(lastSentHex(), toHex(fromHex("0203 c4090000 64000000 0210000000000000")));
  test.setWall(4'999'000);  // set back
  // One second before the reference gives 0x1000 - 1, so a clock set back must not wrap round to a
  // huge time.
  EXPECT_EQ(scene().serverTimeNowSec(), 0xfffu);
}

TEST_F(ConnectionInGame, APingMeasuresItsEchoOrTimesOut) {
  ZELNetPing ping;
  ping.update(2);
  test.frame(0.08f);
  ping.onEchoReceived();
  EXPECT_EQ(ping.m_rttMs, 80);

  ping.sendPing();
  test.frame(5);
  ping.update(0);
  ping.onEchoReceived();
  EXPECT_TRUE(ping.m_timedOut) << "the late echo is ignored";
  EXPECT_EQ(ping.m_rttMs, 5000);

  // After a timeout the first echo can't be told from the late one, so it must not count as proof
  // that the server was reached. The echo of the ping a second later does, with that ping's time
  // of sending.
  ping.update(2);
  const int64_t nextSentMs = app().clock.steadyMs();
  ping.onEchoReceived();
  EXPECT_LT(ping.reachedMs(), nextSentMs) << "it may be the late one";
  test.frame(1);
  ping.sendPing();
  ping.onEchoReceived();
  EXPECT_EQ(ping.reachedMs(), nextSentMs + 1000);
}

TEST_F(ConnectionInGame, TheHookTakesWholeRefusalsAndNotesALoginElsewhere) {
  const auto& kicked = ZELAutoReconnect::getInstance()->m_kickedElsewhere;
  // The lengths are passed because the text contains zero bytes. With 6 the last byte, the reason,
  // is cut off and the hook leaves the message alone. Reasons 5 and 6 are both taken, but just 6
  // notes the login elsewhere.
  EXPECT_FALSE(socketMessageHook("\1\3\0\0\0\0\6", 6));
  EXPECT_TRUE(socketMessageHook("\1\3\0\0\0\0\5", 7));
  EXPECT_FALSE(kicked);
  EXPECT_TRUE(socketMessageHook("\1\3\0\0\0\0\6", 7));
  EXPECT_TRUE(kicked);
}

TEST_F(ConnectionInGame, SilenceShowsTheSpinnerAndThenABoxThatCannotBeLost) {
  serverAnswersPings = false;
  test.frame(3.1f);
  EXPECT_TRUE(scene().child("weak_net_spinner"));
  // Makes 15.1 seconds of silence in all, by which time the box has replaced the spinner.
  test.frame(12);
  EXPECT_FALSE(scene().child("weak_net_spinner"));
  ASSERT_TRUE(sees("Mất kết nối tới máy chủ.")) << screenTexts();

  ZELGameGuiManager::getInstance()->AddMessageBox("Thông báo khác");
  // OK closes the other box laid over the first. The box about the lost connection must still be
  // there for the next tap.
  ASSERT_TRUE(tap("OK"));
  tap("Về đăng nhập");
  test.run(0.1f);
  EXPECT_FALSE(ZELGameScene::getInstance());
}

TEST_F(ConnectionInGame, TellsWhatAReconnectHasEnded) {
  enterMap("fenghuangcheng-main", 45, 54);
  scene().startFollowEntity(&addCharacter(7, "Lan", 46, 54));
  feed(stBeginTradeUserCmd{.firstId = kOwnId, .secondId = 7});
  constexpr _Object kBox{.thisId = 9, .baseId = ItemId::MakeToBox, .count = 1};
  // Puts an item into the box with id 9, so that the reconnect has something left inside to
  // report.
  feed(stAddObjectPropertyUserCmd{
      .object = {
          .thisId = 1, .baseId = 501, .location = {LocationType::MakeToBox, kBox.thisId}, .count = 1}});
  ZELGuiMakeTo::open(kBox, 0);
  scene().m_taskList->togglePanel();
  serverAnswersPings = false;
  for (const bool isInGame : {true, false}) {  // the second time, the line breaks before the map has come
    if (!isInGame) {
      // Stands in for the reconnect under way. What was noted at the first loss must outlast this
      // second one, which comes before the new scene has a trade, a leader or a box of its own.
      ZELAutoReconnect::getInstance()->m_active = true;
      setConnected(true);
      app().scenes.replace(ZELGameScene::createScene(kOwnName));
      test.frame();
      feedOwnData();
    }
    test.frame(16);
    test.run(1);
    ASSERT_TRUE(tap("Về đăng nhập")) << screenTexts();
    test.run(0.1f);
  }
  serverAnswersPings = true;
  setConnected(true);
  enterAgain(true);
  std::string told;
  for (const ChatMessage& line : ZELGameGuiManager::getInstance()->window<ZELGuiChat>()->messages())
    told += line.text + "\n";
  EXPECT_NE(told.find("Giao dịch đã kết thúc"), told.npos) << told;
  EXPECT_NE(told.find("Đã mất dấu Lan"), told.npos) << told;
  EXPECT_NE(told.find("vẫn còn trong Nguyệt Quang Bảo Hạp"), told.npos) << told;
  EXPECT_FALSE(scene().m_taskList->panelShown) << "it was folded";
}

// The friend has another temporary id when the player is back.
struct ReconnectBesideAFriend : GameTest {
  // With two ids the friend can't be found again by id; the name "Lan" is what stays the same.
  static constexpr uint32_t kFormerId = 7, kId = 8;

  ZELEntity& meetFriend() {
    enterMap("fenghuangcheng-main", 45, 54);
    ZELGuiAutoAttack::getInstance()->OnOffAutoAttackSummon();
    return addCharacter(kFormerId, "Lan", 46, 54);
  }

  // The order counts: the reconnect is marked active before the new scene is made, and finished
  // before the player's data and the map arrive. The scene is a new one, so use the entity
  // returned here and not the one from meetFriend().
  ZELEntity& reconnect() {
    serverAnswersPings = false;
    test.frame(16);
    test.run(1);
    EXPECT_TRUE(tap("Về đăng nhập")) << screenTexts();
    test.run(0.1f);
    serverAnswersPings = true;
    setConnected(true);
    ZELAutoReconnect::getInstance()->m_active = true;
    app().scenes.replace(ZELGameScene::createScene(kOwnName));
    test.frame();
    ZELAutoReconnect::getInstance()->finish();
    feedOwnData();
    feed(MapEntry{.fileName = fixedText<32>("fenghuangcheng-main"), .x = 45, .y = 54});
    return addCharacter(kId, "Lan", 46, 54);
  }
};

TEST_F(ReconnectBesideAFriend, GoesOnFollowingAndWithTheKindOfTargetAndTheSkill) {
  constexpr uint32_t kFirePalm = 2;
  ZELEntity& companion = meetFriend();
  ZELGuiAutoAttack::getInstance()->m_autoTrainSkill = kFirePalm;
  scene().m_hud->onButtonClicked(HudAction::NextPlayerTarget);
  scene().startFollowEntity(&companion);
  reconnect();
  test.run(20);
  EXPECT_EQ(scene().m_followTargetId, kId);
  EXPECT_TRUE(player().isAutoTraining());
  EXPECT_EQ(scene().m_autoTargetMode, AutoTargetMode::Players);
  EXPECT_EQ(ZELGuiAutoAttack::getInstance()->m_autoTrainSkill, kFirePalm);
}

TEST_F(ReconnectBesideAFriend, FightsOnIfTheFriendHasFallenMeanwhile) {
  scene().selectEntityAsTarget(&meetFriend());
  ASSERT_TRUE(tap("Theo sau")) << screenTexts();
  ASSERT_FALSE(player().isAutoTraining());
  // Following had switched the automatic fight off. As a dead friend can't be followed, the fight
  // has to be taken up again, though it was off when the line broke.
  reconnect().m_dead = true;
  test.run(20);
  EXPECT_EQ(scene().m_followTargetId, 0u);
  EXPECT_TRUE(player().isAutoTraining()) << "or it would stand there all night";
}

TEST_F(ConnectionInGame, WhoFellsSeveralMonstersReadsTheSum) {
  // The two gains of 43 arrive together and are shown as one line of 86.
  for (const uint32_t gain : {43, 43}) feed(ExperienceGained{.gain = gain, .total = 1000});
  test.run(0.2f);
  EXPECT_TRUE(sees("Kinh nghiệm +86")) << screenTexts();
}

TEST_F(ConnectionInGame, ACorrectedSystemClockIsNoSilence) {
  constexpr int64_t kDayMs = 86'400'000;
  test.frame();
  // The wall clock jumps a day ahead while hardly any time passes. Silence measured by it would
  // show the spinner or the box at once.
  test.setWall(app().clock.wallMs() + kDayMs);
  test.run(0.1f);
  EXPECT_FALSE(scene().child("weak_net_spinner") || sees("Mất kết nối tới máy chủ."));
}

TEST_F(ConnectionInGame, LeavesOnceAndThenRests) {
  ZELGameScene& leaving = scene();
  leaving.returnToLoginScene(false);
  // With the line up again a second logout could be sent, so the count of one shows that the
  // repeated call does nothing.
  setConnected(true);
  leaving.returnToLoginScene(false);
  leaving.update(0.1f);
  EXPECT_EQ(allSent<LogoutRequest>().size(), 1u);
  EXPECT_FALSE(GetGameClient()->m_pfnPacketHook);
}

TEST(GameWithoutCharacter, GivesUpAfterAMinute) {
  SampleDataApp game;
  app().scenes.replace(ZELGameScene::createScene("Lan"));
  game.test.frame(0);
  for (int second = 0; second < 59; ++second) {
    // Without the echoes the silence would end the game after about 15 seconds, long before the
    // minute this test is about.
    socketMessageHook("\2\4\0\0\0\0", 6);  // the server echoes the pings
    game.test.frame(1);
  }
  EXPECT_TRUE(game.test.boxes.empty());
  game.test.frame(1);
  game.test.run(0.1f);
  ASSERT_EQ(game.test.boxes.size(), 1u);
  EXPECT_TRUE(game.test.boxes[0].starts_with("Không nhận được dữ liệu nhân vật"));
  EXPECT_FALSE(ZELGameScene::getInstance());
}

}  // namespace
