/*
 * Drives the game scene against a socket server and checks what follows a lost connection: whether
 * the login scene comes back by itself, after how long and how often. The fixture resets the
 * shared reconnect object first; a test then lets the server speak or hang up and runs the app for
 * a set time. Messages that come before the scene exists wait in a queue and reach it on entry.
 */
#include <gtest/gtest.h>

#include "core/StorageFolder.h"
#include "engine/widget/Finder.h"
#include "login/Account.h"
#include "login/Player.h"
#include "login/ZELLoginScene.h"
#include "net/GameServer.h"
#include "net/Waiting.h"
#include "older/world/shell/ClientValues.h"
#include "res/sprites/ZELPakManager.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/ZELAutoReconnect.h"

namespace {

// The lengths are given because the messages contain zero bytes, at which a plain C string would
// end.
const std::string kLoggedInElsewhere("\1\3\0\0\0\0\6", 7), kTimeRequest("\2\2\0\0\0\0", 6);

struct GameScene : testing::Test {
  GameScene() {
    saveServerConfig({"Kim Sơn", "", "127.0.0.1", 1});
    reconnect.rememberCharacter("Lan");
    // The reconnect object is a singleton, so the starts of earlier tests would count towards the
    // limit.
    reconnect.m_startTimes.clear();
    reconnect.finish();
    ZELGameScene::setLoginSceneFactory([] { return ZELLoginScene::createScene(); });
  }
  ~GameScene() override {
    reconnect.rememberCharacter("");
    ZELPakManager::destroyInstance();  // it remembers which sprites are missing here
  }
  void enter() {
    app().scenes.replace(ZELGameScene::createScene("Lan"));
    player.run(0.05f);
  }
  // Waits until the client itself has noticed the loss, so that the seconds a test runs afterwards
  // count from there.
  void cutConnection() {
    server.hangUp();
    ASSERT_TRUE(soon([] { return !GetGameClient()->m_bConnected; }));
  }
  static bool inLogin() { return dynamic_cast<ZELLoginScene*>(app().scenes.running()) != nullptr; }

  TestApp player;
  StorageFolder folder;
  GameServer server;
  ZELAutoReconnect& reconnect = *ZELAutoReconnect::getInstance();
};

TEST_F(GameScene, TellsTheTimeAlsoFromTheBackground) {
  // The server's time is 100 (0x64) here. The wall clock then moves on by 2000 ms, so the answer
  // must carry 102.
  const std::string time = std::string("\2\1\0\0\0\0\x64", 7) + std::string(15, '\0');
  ZELGameScene::pushUnhandledPacket(time.data(), time.size());
  enter();
  player.setWall(app().clock.wallMs() + 2000);
  bInBackground = true;  // no frames from here on
  server.say(kTimeRequest);
  const std::string answer = server.heard(18);
  // Reset before the first ASSERT, which would otherwise leave the flag set for later tests.
  bInBackground = false;
  ASSERT_EQ(answer.size(), 18u);
  EXPECT_EQ(answer.substr(0, 2), "\2\3");
  EXPECT_EQ(answer[10], 102);
}

TEST_F(GameScene, GetsNothingThatWasKeptDuringAFormerLogin) {
  ZELGameScene::pushUnhandledPacket(kLoggedInElsewhere.data(), kLoggedInElsewhere.size());
  gameConnection().connectToLoginServer("127.0.0.1", 1);
  ASSERT_TRUE(soon([] { return gameConnection().connected().has_value(); }));
  enter();
  EXPECT_FALSE(reconnect.m_kickedElsewhere);
}

TEST_F(GameScene, LogsOutForThePlayer) {
  enter();
  ZELGameScene::getInstance()->returnToLoginScene(false);
  player.run(0.05f);
  EXPECT_EQ(server.heard(2), "\1\x0A");
  EXPECT_TRUE(inLogin());
  EXPECT_FALSE(reconnect.m_active || ZELGameScene::getInstance() || GetGameClient()->m_pfnPacketHook);
}

TEST_F(GameScene, ReconnectsTwoSecondsAfterALoss) {
  enter();
  cutConnection();
  player.run(1.9f);
  EXPECT_FALSE(inLogin());
  player.run(0.3f);
  EXPECT_TRUE(inLogin() && reconnect.m_active);
}

// Else the two sessions would throw each other out by turns.
TEST_F(GameScene, GivesWayToALoginElsewhere) {
  server.say(kLoggedInElsewhere);
  ASSERT_TRUE(soon([] { return GetGameClient()->GetQueuedPackCount() == 1; })) << "it came before the hook";
  enter();
  cutConnection();
  player.run(5);
  EXPECT_FALSE(inLogin());
  EXPECT_TRUE(engine::findOnScreen("Tài khoản của bạn vừa được đăng nhập ở nơi khác."));
}

TEST_F(GameScene, SaysWhyTheServerRefusesTheEntryForGood) {
  server.say(std::string("\1\3\0\0\0\0\x1", 7));
  ASSERT_TRUE(soon([] { return GetGameClient()->GetQueuedPackCount() == 1; }));
  enter();
  cutConnection();
  player.run(5);
  EXPECT_FALSE(inLogin());
  EXPECT_TRUE(engine::findOnScreen("Phiên bản Client không đúng!"));
}

TEST_F(GameScene, TriesAgainWhileTheServerIsFull) {
  server.say(std::string("\1\3\0\0\0\0\x9", 7));
  ASSERT_TRUE(soon([] { return GetGameClient()->GetQueuedPackCount() == 1; }));
  enter();
  cutConnection();
  player.run(2.3f);
  EXPECT_TRUE(inLogin() && reconnect.m_active);
}

TEST_F(GameScene, ReconnectsFiveTimesInTenMinutes) {
  // The starts fall at 0, 60, 120, 180 and 240 s, and the loop ends at 300 s. At 599 s all five
  // are still within ten minutes; at 601 s the first has dropped out.
  for (int minute = 0; minute < 5; ++minute) {
    EXPECT_TRUE(reconnect.canStart());
    reconnect.start();
    player.frame(60);
  }
  player.frame(299);
  EXPECT_FALSE(reconnect.canStart());
  player.frame(2);
  EXPECT_TRUE(reconnect.canStart());
}

}  // namespace
