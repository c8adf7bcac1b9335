// The login screen, tested through taps. LoginThreads.cpp tests it against servers.
#include <gtest/gtest.h>

#include "Player.h"
#include "core/StorageFolder.h"
#include "login/ZELLoginScene.h"
#include "model/safety/ZELSafetyUser.h"
#include "scene/connection/ZELAutoReconnect.h"

namespace {

constexpr char kServers[] =
    "<ServerList><Server Name='Kim Sơn' IP='127.0.0.1' Port='1'/><Server Name='Hoa Sơn' IP='127.0.0.1' "
    "Port='2' "
    "status='0'/></ServerList>";

struct LoginSceneTest : testing::Test {
  TestApp player;
  StorageFolder folder;
  std::string version = "?";

  void open() {
    app().device.provide("getVersionCode", [this](const std::string&) { return version; });
    app().scenes.replace(ZELLoginScene::createScene());
    player.run(0.05f);
  }
  void answer(const std::string& tag, const std::string& body, bool ok = true) {
    for (size_t i = player.requests.size(); i-- > 0;) {
      if (player.requests[i].tag != tag) continue;
      player.answer(i, {ok, ok ? 200 : 500, -1, {body.begin(), body.end()}, tag});
      player.run(0.05f);
      return;
    }
    FAIL() << "nobody asked for " << tag;
  }
  void openWithServer() {
    saveServerConfig({"Kim Sơn", "", "127.0.0.1", 1});
    open();
  }
};

TEST_F(LoginSceneTest, ChoosesAServerAtTheFirstStart) {
  open();
  EXPECT_TRUE(seen("Đang tải danh sách máy chủ..."));
  answer("fetch_server_list", "", false);
  EXPECT_TRUE(seen("Không thể tải danh sách máy chủ!"));
  EXPECT_TRUE(seen("Không có máy chủ nào!"));

  // There is nothing to choose from, so the player must be able to ask again.
  EXPECT_TRUE(press(player, "Hủy"));
  EXPECT_TRUE(seen("Chưa chọn máy chủ. Vui lòng chọn để tiếp tục."));
  EXPECT_FALSE(seen("Chọn Máy Chủ"));
  player.tap({300, 300});
  player.run(0.05f);
  answer("fetch_server_list", kServers);
  EXPECT_TRUE(seen("Đang bảo trì"));
  EXPECT_TRUE(press(player, "Xác nhận"));
  const Label* const status = seen("Vui lòng chọn máy chủ!");
  ASSERT_TRUE(status);
  EXPECT_LT(status->box().y + status->box().height, (603.2f - 502) / 2) << "below the list, not behind it";
  EXPECT_TRUE(press(player, "Kim Sơn"));
  EXPECT_TRUE(press(player, "Hoa Sơn"));
  EXPECT_TRUE(press(player, "Xác nhận"));
  EXPECT_TRUE(seen("Vào Game"));
  ServerInfo server;
  ASSERT_TRUE(loadServerConfig(server));
  EXPECT_EQ(server.name, "Hoa Sơn");

  open();
  EXPECT_TRUE(seen("Hoa Sơn"));
  EXPECT_TRUE(press(player, "Chọn Server"));
  answer("fetch_server_list", "<ServerList>");
  EXPECT_TRUE(seen("Lỗi định dạng dữ liệu máy chủ!"));
  EXPECT_TRUE(press(player, "Hủy"));
  EXPECT_TRUE(seen("Vào Game"));
}

TEST_F(LoginSceneTest, ScrollsALongList) {
  std::string list = "<ServerList>";
  for (int i = 1; i <= 21; ++i) list += textf("<Server Name='(%d)' IP='10.0.0.1'/>", i);
  open();
  answer("fetch_server_list", list + "</ServerList>");
  EXPECT_TRUE(press(player, "(2)"));
  EXPECT_FALSE(press(player, "(21)"));
  const Vec2 from = seen("(7)")->toWorld({});
  for (int i = 0; i < 4; ++i) {
    player.press(from);
    for (const float up : {0, 50, 100, 150, 200, 250}) {
      player.drag({from.x, from.y + up});
      player.frame();
    }
    player.lift();
    player.run(0.5f);
  }
  EXPECT_TRUE(press(player, "(21)"));
  EXPECT_TRUE(press(player, "Xác nhận"));
  EXPECT_TRUE(seen("(21)"));
}

TEST_F(LoginSceneTest, AsksForAccountAndPassword) {
  openWithServer();
  EXPECT_TRUE(press(player, "Vào Game"));  // no account is remembered
  EXPECT_TRUE(press(player, "Đăng nhập"));
  EXPECT_TRUE(seen("Vui lòng nhập Tài khoản!"));
  player.tap({930, 350});  // beside the field, inside its frame
  player.type("minh");
  EXPECT_TRUE(press(player, "Đăng nhập"));
  EXPECT_TRUE(seen("Vui lòng nhập Mật khẩu!"));
  player.tap({750, 310});
  player.type("bí mật");
  EXPECT_TRUE(press(player, "Quay lại"));
  EXPECT_FALSE(seen("Đăng nhập"));
  EXPECT_TRUE(press(player, "Tài khoản"));
  EXPECT_TRUE(press(player, "Đăng nhập"));
  EXPECT_TRUE(seen("Đang kết nối tới Máy Chủ..."));
}

TEST_F(LoginSceneTest, AnEmptyFormTakesTheAccountAtOnce) {
  openWithServer();
  EXPECT_TRUE(press(player, "Vào Game"));
  player.type("minh");
  EXPECT_TRUE(press(player, "Đăng nhập"));
  EXPECT_TRUE(seen("Vui lòng nhập Mật khẩu!"));
}

TEST_F(LoginSceneTest, LogsTheRememberedAccountIn) {
  rememberAccount({"minh", "bí mật"});
  openWithServer();
  EXPECT_TRUE(press(player, "Vào Game"));
  EXPECT_TRUE(seen("Đang kết nối tới Máy Chủ..."));
}

TEST_F(LoginSceneTest, TheFormBeginsWithTheKnownAccountsPassword) {
  folder.write("accinfo.ini", "[info]\r\nacc=lan\r\n");  // there was no keyring for its password
  openWithServer();
  EXPECT_TRUE(press(player, "Vào Game"));
  player.type("bí mật");
  EXPECT_TRUE(press(player, "Đăng nhập"));
  EXPECT_EQ(ZELSafetyUser::getInstance()->accountName, "lan");
}

TEST_F(LoginSceneTest, ADoubleClickOnTheRememberedAccountSelectsIt) {
  folder.write("accinfo.ini", "[info]\r\nacc=hoamai\r\n");
  openWithServer();
  ASSERT_TRUE(press(player, "Vào Game"));
  auto* const field = app().scenes.running()->find<engine::TextField>("Tài khoản");
  ASSERT_TRUE(field);
  player.doubleClick(engine::centerOf(*field));
  player.type("sen");
  EXPECT_EQ(field->text(), "sen");
}

TEST_F(LoginSceneTest, BlocksAVersionThatIsTooOld) {
  version = "105";
  rememberAccount({"minh", "bí mật"});
  openWithServer();
  EXPECT_TRUE(press(player, "Vào Game"));
  EXPECT_TRUE(seen("Đang kiểm tra phiên bản..."));
  player.run(8);
  EXPECT_FALSE(seen("Đang kiểm tra phiên bản...")) << "the check is over after 8 s";
  answer("check_forced_update", "<Update android_min='106' android_url='https://127.0.0.1/new'/>");
  EXPECT_TRUE(seen("Đã có phiên bản mới.\nVui lòng cập nhật để tiếp tục chơi."));
  EXPECT_FALSE(press(player, "Vào Game"));
  EXPECT_TRUE(press(player, "Cập nhật"));
  EXPECT_EQ(player.urls, std::vector<std::string>{"https://127.0.0.1/new"});
  player.run(30);
  EXPECT_TRUE(player.boxes.empty());
}

TEST_F(LoginSceneTest, EndsTheReconnectForThePlayer) {
  ZELAutoReconnect::getInstance()->rememberCharacter("Lan");
  ZELAutoReconnect::getInstance()->start();
  openWithServer();
  EXPECT_TRUE(seen("Đang tự động kết nối lại..."));
  EXPECT_FALSE(seen("Vào Game"));
  EXPECT_TRUE(press(player, "Hủy"));
  EXPECT_EQ(player.boxes, std::vector<std::string>{"Đã hủy tự động kết nối lại."});
  EXPECT_TRUE(seen("Vào Game"));
  EXPECT_FALSE(ZELAutoReconnect::getInstance()->m_active);

  ZELAutoReconnect::getInstance()->start();
  folder.write("accinfo.ini", "");
  open();
  EXPECT_FALSE(ZELAutoReconnect::getInstance()->m_active)
      << "without a server there is nothing to reconnect to";
}

TEST_F(LoginSceneTest, ALateServerListLeavesTheFormOpen) {
  openWithServer();
  EXPECT_TRUE(press(player, "Chọn Server"));
  EXPECT_TRUE(press(player, "Tài khoản"));
  answer("fetch_server_list", kServers);
  EXPECT_TRUE(seen("Đăng nhập"));
  EXPECT_FALSE(seen("Chọn Máy Chủ"));
}

// Neither a reply for a destroyed scene nor opening the scene twice may leak anything.
TEST_F(LoginSceneTest, LeaksNothing) {
  open();
  const int objects = player.liveObjects();
  const size_t asked = player.requests.size();
  open();
  player.answer(asked - 1, {true, 200, -1, {'<', 'a', '/', '>'}, ""});
  player.run(0.1f);
  EXPECT_EQ(player.liveObjects(), objects);
  EXPECT_TRUE(seen("Đang tải danh sách máy chủ..."));
}

}  // namespace
