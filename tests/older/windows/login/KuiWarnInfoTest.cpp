// The message box, tested through taps. The reconnect is tested in RelinkThreads.cpp.
#include "older/windows/login/KuiWarnInfo.h"

#include <gtest/gtest.h>

#include "older/windows/login/OlderClient.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/ClientValues.h"

namespace {

// Counts how often a box reports that it closes. A test that opens several boxes has to reset the
// count itself.
struct WarnInfoTest : testing::Test, OlderClient {
  void open(int mode) {
    show(KuiWarnInfo::create("text", [this](Node*) { ++closings; }, mode));
  }
  int closings = 0;
};

TEST_F(WarnInfoTest, ClosesAtTheFirstTouchAnywhere) {
  // In the Meridian mode, too, a touch away from the button only closes the box, hence the count
  // of 0 requests at the end.
  for (const int mode : {KuiWarnInfo::ClosesOnTouch, KuiWarnInfo::Meridian}) {
    closings = 0;
    open(mode);
    // Five seconds pass first, to show that the box doesn't go by itself.
    player.run(5);
    EXPECT_TRUE(seen("text"));
    player.tap({3, 3});
    EXPECT_FALSE(seen("text"));
    EXPECT_EQ(closings, 1);
  }
  EXPECT_EQ(core.count<request::RaiseMeridian>(), 0u);
}

TEST_F(WarnInfoTest, ReturnAndEscCloseAMessageAndNoLostConnection) {
  for (const engine::Key key : {engine::Key::Return, engine::Key::Escape})
    for (const int mode : {KuiWarnInfo::ClosesOnTouch, KuiWarnInfo::Relinks}) {
      closings = 0;
      open(mode);
      player.run(0.6f);
      player.pressKey(key);
      // The comparison gives 1 or 0: a message reports one closing, while the box that reconnects
      // ignores both keys.
      EXPECT_EQ(closings, mode == KuiWarnInfo::ClosesOnTouch);
      // A box that ignored the key is still there and would get the next one.
      app().scenes.running()->removeChildren();
    }
}

TEST_F(WarnInfoTest, TheTouchThatClosesItDoesNothingElse) {
  int touches = 0;
  Node* const behind = make<Layer>();
  // The handler counts the touch and also claims it, as ++touches > 0 is true.
  behind->listen({.began = [&touches](const Touch&) { return ++touches > 0; }});
  show(behind);
  open(KuiWarnInfo::ClosesOnTouch);
  player.tap({3, 3});
  EXPECT_EQ(touches, 0);
  // The second tap proves that the layer does hear touches once the box is gone.
  player.tap({3, 3});
  EXPECT_EQ(touches, 1);
}

TEST_F(WarnInfoTest, WaitsForTheOlderGame) {
  nisgetinfo = true;
  open(KuiWarnInfo::WaitsForWorld);
  // Without a world neither a touch nor the passing of 3 s closes the box.
  player.tap({3, 3});
  player.run(3);
  enterWorld();
  // It looks at 2 s and at 4 s. The world comes at 3 s, so at 3.8 s the box still stands, and at
  // 4.2 s it has seen the world.
  player.run(0.8f);
  EXPECT_TRUE(seen("text")) << "it looks every 2 s";
  player.run(0.4f);
  EXPECT_FALSE(seen("text"));
  EXPECT_EQ(closings, 1);
  player.run(0.1f);
  EXPECT_FALSE(g_GameWorld) << "the game ends with it";
}

TEST_F(WarnInfoTest, SendsTheMeridianCommandByItsButton) {
  show(KuiWarnInfo::ccMessageBox_new("text", "title", KuiWarnInfo::Meridian, 4, 9));
  EXPECT_FALSE(seen("title"));
  press(player, "G_TEXT_MERIDIAN");
  EXPECT_FALSE(seen("text"));
  EXPECT_EQ(core.last<request::RaiseMeridian>().meridian, 4);
  EXPECT_EQ(core.last<request::RaiseMeridian>().point, 9);
  // The other edition sends the same request from a button with another label. New numbers make
  // sure that the last request isn't the earlier one.
  show(KuiWarnInfoVN::ccMessageBox_new("text", "", KuiWarnInfo::Meridian, 1, 2));
  press(player, "G_TEXT_RETRY");
  EXPECT_EQ(core.last<request::RaiseMeridian>().meridian, 1);
  EXPECT_EQ(core.last<request::RaiseMeridian>().point, 2);
  EXPECT_EQ(core.count<request::RaiseMeridian>(), 2u);
}

TEST_F(WarnInfoTest, CanBeDraggedAndClosedWhileItReconnects) {
  open(KuiWarnInfo::Relinks);
  // In this mode the box shows a text of its own and not the one passed to open.
  const Label* const text = seen("G_LOGIN_INVALID_SERVER");
  ASSERT_TRUE(text);
  player.run(0.6f);  // it opens by itself, so it takes no press at first
  const Vec2 start = text->parent()->position();
  // Takes the box at its present middle, so each drag starts where the last one ended, and returns
  // where the box comes to rest.
  const auto dragTo = [&](Vec2 to) {
    player.press(text->parent()->position());
    player.drag(to);
    player.lift();
    player.frame();
    return text->parent()->position();
  };
  EXPECT_NEAR(dragTo({400, 250}).x, 400, 0.01f);
  // A target outside the screen brings the box back to where it first stood, not to the 400 of the
  // drag before.
  EXPECT_EQ(dragTo({-5, 250}).x, start.x) << "it can't get lost";

  press(player, "G_TEXT_EXIT");
  EXPECT_EQ(closings, 0) << "there is no game to leave";
  enterWorld();
  press(player, "G_TEXT_EXIT");
  EXPECT_EQ(closings, 1);
}

}  // namespace
