/*
 * Starts the client on a TestApp and checks what the start leaves behind, then the switch between
 * background and foreground, and last contentScale, which needs no app. The two start tests put
 * Settings in place with setSettings before they call game.launched(), because the outcome depends
 * on the update address in them. They judge it by the return value, the boxes that TestApp has
 * collected and the state of app().
 */
#include "app/GameApplication.h"

#include <gtest/gtest.h>

#include <csignal>
#include <fstream>

#include "core/files/Paths.h"
#include "core/settings/Settings.h"
#include "engine/test/TestApp.h"
#include "older/world/shell/ClientValues.h"

namespace {

struct GameApplicationTest : testing::Test {
  // This path is a global, so without clearing it would carry over into the next test.
  ~GameApplicationTest() override { m_SDcardDirPath.clear(); }
  TestApp test{{1920, 1080}};
  // Declared after test, so the app exists before the game is built and until it is gone.
  GameApplication game;
};

// The player would be told to check the network.
TEST_F(GameApplicationTest, EndsWithAMessageWhenItHasNoUpdateAddress) {
  const std::string file = test.packagedFolder() + "client.ini";
  const struct {
    const char* text;  // null: no such file
    std::string says;
  } cases[] = {{nullptr, file},
               {"[Addresses]\nupdate =https://127.0.0.1/\n", "[Addresses] update"},  // a blank
               {"[Addresses]\nupdate=http://127.0.0.1/\n", "[Addresses] update"}};   // not safe
  for (const auto& c : cases) {
    // The file stays in the folder once written, so the case without one has to come first.
    if (c.text) std::ofstream(file) << c.text;
    setSettings(Settings(c.text ? c.text : ""));
    EXPECT_FALSE(game.launched());
    ASSERT_FALSE(test.boxes.empty());
    EXPECT_NE(test.boxes.back().find(c.says), std::string::npos) << test.boxes.back();
  }
}

TEST_F(GameApplicationTest, SetsTheDesignSizeAndOpensTheUpdateScreen) {
  setSettings(Settings("[Addresses]\nupdate=https://127.0.0.1:1/\n"));
  app().device.provide("getVersionCode", [](const std::string&) { return std::string("100"); });
  ASSERT_TRUE(game.launched());
  test.frame();
  const Size points = app().screen.visibleSize();
  // The width follows from the height and the shape of the screen: 603.2 * 1920 / 1080 = 1072.36.
  EXPECT_NEAR(points.width, 1072.36f, 0.01f);
  EXPECT_NEAR(points.height, 603.2f, 0.01f);
  const auto* const version = dynamic_cast<Label*>(app().scenes.overlay().children().at(0));
  ASSERT_TRUE(version);
  EXPECT_EQ(version->text(), "v1.0.0 (100)");
  EXPECT_NEAR(version->box().x + version->box().width, points.width - 6, 0.01f);
  EXPECT_EQ(app().files.searchPaths().front(), app().files.writableFolder());
  EXPECT_EQ(app().repairText("\xA7\xB9i Th\xD5"), "Đại Thế") << "texts of the older data";
  // By default SIGPIPE ends the process, so reaching the next line shows that the start has
  // changed that.
  EXPECT_EQ(raise(SIGPIPE), 0);  // and the process survives
}

TEST_F(GameApplicationTest, RecordsTheReturnToTheForeground) {
  g_lastForegroundMs = 0;
  bSkipBreatheOnce = false;
  game.toBackground();
  EXPECT_TRUE(bInBackground);
  EXPECT_EQ(g_lastForegroundMs, 0);
  game.toForeground();
  EXPECT_FALSE(bInBackground);
  EXPECT_TRUE(bSkipBreatheOnce);
  EXPECT_EQ(g_lastForegroundMs, app().clock.steadyMs());
}

TEST(ContentScale, FollowsTheWindowsHeight) {
  const struct Case {
    // The heights stand on both sides of the two limits: 540 still gives 1.6875 and 541 gives
    // 1.885, which holds up to 603.
    float height, scale;
  } cases[] = {{480, 1.6875f}, {540, 1.6875f}, {541, 1.885f}, {603, 1.885f}, {604, 2.175f}, {2160, 2.175f}};
  for (const Case& c : cases) EXPECT_FLOAT_EQ(contentScale(c.height), c.scale) << c.height;
}

}  // namespace
