// The whole login, byte by byte: the client's scenes on one side, servers on loopback on the other.
#include <gtest/gtest.h>

#include <future>

#include "Player.h"
#include "core/Singleton.h"
#include "core/StorageFolder.h"
#include "core/settings/Settings.h"
#include "login/ZELCreateRoleScene.h"
#include "login/ZELLoginScene.h"
#include "model/safety/ZELSafetyUser.h"
#include "net/Peer.h"
#include "net/Waiting.h"
#include "protocol/Login.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/ZELAutoReconnect.h"

namespace {

constexpr std::array<uint8_t, 8> kDesKey{'g', 'a', 't', 'e', 'w', 'a', 'y', '!'};

template <class Record>
std::string bytesOf(const Record& record) {
  return {reinterpret_cast<const char*>(&record), sizeof record};
}

struct LoginServers : testing::Test {
  TestApp player;
  StorageFolder folder;
  Peer loginServer, gateway;

  void SetUp() override {
    Settings keys;
    keys.connectionKey = {1, 2, 3, 4};
    keys.gatewayKey = {5, 6, 7, 8};
    setSettings(keys);
    loginServer.reads = loginServer.writes = Peer::kRc5;
    loginServer.rc5Key = keys.connectionKey;
    gateway.writes = Peer::kDes;
    gateway.rc5Key = keys.gatewayKey;
    gateway.desKey = kDesKey;
    rememberAccount({"minh", "bí mật"});
    saveServerConfig({"Kim Sơn", "", "127.0.0.1", loginServer.port()});
    app().scenes.replace(ZELLoginScene::createScene());
    player.run(0.05f);
  }
  void TearDown() override {
    GetGameClient()->StopConnections();
    GetGameClient()->setBufferEmpty();
    resetSingletons();  // such as the server that this login used
  }

  // Runs frames while the servers work.
  template <class Condition>
  bool wait(Condition condition) {
    return soon([&] {
      player.frame();
      return condition();
    });
  }
  template <class T>
  T result(std::future<T> part) {
    EXPECT_TRUE(wait([&] { return part.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }));
    return part.get();
  }

  std::vector<std::string> logIn() {  // returns the client's messages; "" where it sent none
    return result(std::async(std::launch::async, [this] {
      std::vector<std::string> heard;
      const auto hear = [&](Peer& server) {
        const auto frame = server.receive();
        heard.push_back(frame ? frame->body : "");
      };
      loginServer.accept();
      hear(loginServer);
      hear(loginServer);
      stLoginAcceptUserCmd accepted{{1, 4}, {1, 2}};
      accepted.gatewayAddress.set("127.0.0.1");
      accepted.gatewayPort = gateway.port();
      std::copy(kDesKey.begin(), kDesKey.end(), accepted.keyArea + 3);
      accepted.keyOffset = 3;
      loginServer.send(loginServer.enciphered(Peer::frame(bytesOf(accepted))));
      gateway.accept();
      gateway.reads = Peer::kRc5;
      gateway.send(gateway.enciphered(Peer::frame(std::string("\2\1speaks first", 14))));
      hear(gateway);
      hear(gateway);
      gateway.reads = Peer::kDes;
      return heard;
    }));
  }
  void sendCharacters(const char* name) {
    stCharListUserCmd list{{24, 1}};
    list.slots[1].charId = 9;
    list.slots[1].name.set(name);
    gateway.send(gateway.enciphered(Peer::frame(bytesOf(list), 0)));
  }
  template <class Kind>
  bool opens() {
    return wait([] { return dynamic_cast<Kind*>(app().scenes.running()) != nullptr; });
  }
};

TEST_F(LoginServers, LeadToTheCharacters) {
  // Text left in the form must not affect the login of the saved account.
  EXPECT_TRUE(press(player, "Tài khoản"));
  player.tap({750, 350});
  player.type("hoa");
  EXPECT_TRUE(press(player, "Quay lại"));

  EXPECT_TRUE(press(player, "Vào Game"));
  const auto heard = logIn();
  ASSERT_EQ(heard.size(), 4u);
  EXPECT_EQ(heard[0].substr(0, 12), std::string("\1\1\0\0\0\0\0\0\xCF\x07\0\0", 12));
  EXPECT_EQ(heard[1].substr(0, 10), std::string("\1\2\0\0\0\0minh", 10));
  EXPECT_EQ(heard[2].substr(8, 4), "\x01\xA2\x33\x01");
  EXPECT_EQ(heard[3].substr(0, 18), std::string("\1\5\0\0\0\0\2\0\0\0\1\0\0\0minh", 18));
  sendCharacters("Lan");
  EXPECT_TRUE(opens<ZELCreateRoleScene>());
  EXPECT_EQ(rememberedAccount().name, "minh");
  EXPECT_TRUE(player.boxes.empty());

  saveServerConfig({"Hoa Sơn", "", "127.0.0.1", 1});  // by another client
  app().scenes.replace(ZELLoginScene::createScene());
  player.run(0.05f);
  EXPECT_TRUE(seen("Kim Sơn"));
}

TEST_F(LoginServers, OnlyAnAcceptedAccountIsUsedAgain) {
  EXPECT_TRUE(press(player, "Vào Game"));
  logIn();
  sendCharacters("Lan");
  EXPECT_TRUE(opens<ZELCreateRoleScene>());
  rememberAccount({"hoa", "khác"});  // by another client in the same folder

  app().scenes.replace(ZELLoginScene::createScene());
  player.run(0.05f);
  EXPECT_TRUE(press(player, "Tài khoản"));
  player.type("x");  // the password; the name is there
  EXPECT_TRUE(press(player, "Đăng nhập"));
  EXPECT_EQ(ZELSafetyUser::getInstance()->accountName, "minh");

  app().scenes.running()->find<TextField>("Tài khoản")->setText("hoa");
  EXPECT_TRUE(press(player, "Đăng nhập"));
  EXPECT_EQ(ZELSafetyUser::getInstance()->accountName, "hoa");
  EXPECT_TRUE(press(player, "Quay lại"));
  EXPECT_TRUE(press(player, "Vào Game"));
  EXPECT_EQ(ZELSafetyUser::getInstance()->accountName, "minh") << "the password of hoa was wrong";
}

// Whatever a server did, the next login works.
TEST_F(LoginServers, MayMisbehave) {
  const std::pair<const char*, std::string> cases[] = {
      {"hangs up", ""},
      {"hangs up within a frame", loginServer.enciphered(Peer::frame(std::string(600, 1))).substr(0, 300)},
      {"sends garbage", std::string(100000, 'x')},
      {"sends the wrong cipher", Peer::frame(std::string("\1\3\0\0\0\0\4", 7))},
      {"announces more than fits", loginServer.enciphered(std::string("\xFF\xFF\xFF\0\1\4\0\0", 8))}};
  for (const auto& [what, bytes] : cases) {
    SCOPED_TRACE(what);
    EXPECT_TRUE(press(player, "Vào Game"));
    result(std::async(std::launch::async, [&, wire = bytes] {
      loginServer.accept();
      loginServer.receive();
      loginServer.send(wire);
      loginServer.hangUp();
      return true;
    }));
    player.run(1);
    EXPECT_TRUE(seen("Vào Game"));
  }
  EXPECT_TRUE(press(player, "Vào Game"));
  EXPECT_EQ(logIn().back().substr(14, 4), "minh");
  gateway.send(gateway.enciphered(Peer::frame(std::string("\1\3\0\0\0\0\x09", 7))));
  EXPECT_TRUE(wait([&] { return !player.boxes.empty(); }));
  EXPECT_EQ(player.boxes, std::vector<std::string>{"Máy chủ đã đầy, vui lòng thử lại sau!"});
  EXPECT_FALSE(gateway.receive()) << "the client hangs up";
}

// A server that is switched off never replies, so connecting takes the full 5 s.
TEST_F(LoginServers, MayBeSlowWithoutBlockingFrames) {
  const int full = socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t length = sizeof address;
  ASSERT_EQ(bind(full, reinterpret_cast<sockaddr*>(&address), length), 0);
  listen(full, 0);
  getsockname(full, reinterpret_cast<sockaddr*>(&address), &length);
  CSocket first(socket(AF_INET, SOCK_STREAM, 0));
  ASSERT_TRUE(first.Connect_("127.0.0.1", ntohs(address.sin_port)));

  saveServerConfig({"Kim Sơn", "", "127.0.0.1", ntohs(address.sin_port)});
  app().scenes.replace(ZELLoginScene::createScene());
  player.run(0.05f);
  EXPECT_TRUE(press(player, "Vào Game"));
  const auto begin = std::chrono::steady_clock::now();
  player.run(0.5f);
  EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(4));
  EXPECT_TRUE(seen("Đang kết nối tới Máy Chủ..."));

  // The player chooses another server meanwhile; the first attempt must not interfere.
  saveServerConfig({"Hoa Sơn", "", "127.0.0.1", loginServer.port()});
  app().scenes.replace(ZELLoginScene::createScene());
  player.run(0.05f);
  EXPECT_TRUE(press(player, "Vào Game"));
  player.run(0.2f);
  close(full);
  EXPECT_EQ(logIn().back().substr(14, 4), "minh");
}

TEST_F(LoginServers, AreReconnectedAfterALostConnection) {
#ifdef ZEL_WITHOUT_WINDOWS
  GTEST_SKIP() << "the game scene needs the windows";
#endif
  ZELAutoReconnect::getInstance()->rememberCharacter("Lan");
  ZELAutoReconnect::getInstance()->m_startTimes.clear();
  EXPECT_TRUE(press(player, "Vào Game"));
  logIn();
  ZELGameScene::setLoginSceneFactory([] { return ZELLoginScene::createScene(); });
  app().scenes.replace(ZELGameScene::createScene("Lan"));
  player.run(0.1f);
  gateway.send(gateway.enciphered(Peer::frame(std::string("\2\2\0\0\0\0", 6))));
  const auto answer = result(std::async(std::launch::async, [&] { return gateway.receive(); }));
  ASSERT_TRUE(answer);
  EXPECT_EQ(answer->body.substr(0, 2), "\2\3");

  gateway.hangUp();
  EXPECT_TRUE(opens<ZELLoginScene>());
  EXPECT_TRUE(seen("Đang tự động kết nối lại..."));
  logIn();
  sendCharacters("Lan");
  ASSERT_TRUE(opens<ZELGameScene>());
  EXPECT_EQ(ZELGameScene::getInstance()->m_characterName, "Lan");
  const auto choice = result(std::async(std::launch::async, [&] { return gateway.receive(); }));
  ASSERT_TRUE(choice);
  EXPECT_EQ(choice->body.substr(0, 10), std::string("\x18\3\0\0\0\0\1\0\0\0", 10));
  EXPECT_TRUE(player.boxes.empty());
}

}  // namespace
