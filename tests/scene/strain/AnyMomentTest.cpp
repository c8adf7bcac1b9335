// Every window is open while the map changes, the character dies, the connection is cut or the game ends.
#include <gtest/gtest.h>

#include <set>
#include <sstream>

#include "engine/widget/Finder.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/items/ZELOneKeyEquip.h"
#include "gui/kit/Widgets.h"
#include "protocol/Movement.h"
#include "protocol/Relive.h"
#include "scene/ZELGameScene.h"
#include "support/EveryWindow.h"
#include "support/TownGame.h"

namespace {

// Counts the node and its visible descendants. A hidden node ends the descent, so visible children
// below it do not count.
int shownNodes(const Node& node) {
  if (!node.isVisible()) return 0;
  int count = 1;
  for (const Node* child : node.children()) count += shownNodes(*child);
  return count;
}

class AnyMomentTest : public testing::Test, public TownGame {
 protected:
  // Returns whether something new is shown.
  bool open(const WindowCase& window) {
    const auto shown = [this] { return shownNodes(scene()) + shownNodes(app().scenes.overlay()); };
    // Both counts are taken without a frame in between, so a window has to add its nodes within
    // `open()` itself. One that is already open may add none, which gives false.
    const int before = shown();
    window.open();
    const bool opened = shown() > before;
    test.frame(0.5f);
    return opened;
  }

  void dieAndRelive() {
    feed(CharacterDied{.tempId = kOwnId});
    for (int i = 0; i < 3; ++i) test.frame(1);
    EXPECT_TRUE(sees("Về thành")) << screenTexts();
    feed(CharacterRelived{.tempId = kOwnId, .x = 45, .y = 54});
  }

  void loseConnection() {
    setConnected(false);
    // Waits up to 60 frames of one second each and stops as soon as the box is there, since the
    // loss is noticed only after some time.
    for (int i = 0; i < 60 && !engine::findShown("Về đăng nhập"); ++i) test.frame(1);
    EXPECT_TRUE(tap("Về đăng nhập")) << screenTexts();
    test.frame();
    EXPECT_FALSE(isPlaying());
  }

  // Fills the models through every message that the server has, whatever its layout.
  void receiveEverything(char filling) {
    constexpr size_t kLength = 2000;
    // Only the first two bytes change from message to message. All the rest keeps the filling, so
    // numbers and texts in any record are made of that one byte.
    std::string bytes(kLength, filling);
    for (int command = static_cast<int>(Command::Data); command <= static_cast<int>(Command::OfflineExp);
         ++command) {
      // These describe the world, not the character, and are kept from one login to the next.
      if (command == static_cast<int>(Command::Country) || command == static_cast<int>(Command::Ranking))
        continue;
      // An int, because a uint8_t would wrap from 255 to 0 and never end the loop.
      for (int parameter = 0; parameter <= UINT8_MAX; ++parameter) {
        bytes[0] = static_cast<char>(command);
        bytes[1] = static_cast<char>(parameter);
        deliver(bytes);
      }
      // `deliver` runs no frame, so the 256 messages of a command share this one.
      test.frame();
    }
  }

  // The lines of text on the screen while each window is the only one shown.
  std::set<std::string> textsOfEveryWindow() {
    std::set<std::string> texts;
    // What is visible at the start counts as the permanent part of the screen, so no window may be
    // open when this is called. Whatever else the scene holds after a window's turn is hidden
    // again, not removed.
    std::set<const Node*> hud;
    for (const Node* child : scene().children())
      if (child->isVisible()) hud.insert(child);
    for (const WindowCase& window : everyWindow()) {
      // The clock is set back for each window, so that texts that depend on the time come out
      // alike in the runs that are compared.
      test.setWall(kNoon);
      window.open();
      test.frame();
      std::istringstream lines(screenTexts());
      for (std::string line; std::getline(lines, line);)
        if (!line.ends_with("ms")) texts.insert(window.name + (": " + line));  // the line's delay may differ
      for (Node* child : scene().children())
        if (!hud.contains(child)) child->setVisible(false);
    }
    return texts;
  }

  static constexpr int64_t kNoon = 1'700'000'000'000;
};

TEST_F(AnyMomentTest, EveryWindowOutlastsAMapChangeDeathAndACutConnection) {
  for (const WindowCase& window : everyWindow()) {
    SCOPED_TRACE(window.name);
    // Only the first opening must show something new. After the map change and the death the
    // window may still be open, so those results are ignored.
    EXPECT_TRUE(open(window));
    changeMap("dongjiao", 30, 50);
    open(window);
    dieAndRelive();
    open(window);
    loseConnection();
    startNextGame();
  }
}

TEST_F(AnyMomentTest, ATapOnAWindowDoesNotWalkTheCharacter) {
  const auto walksAfterATap = [this] {
    // Requests from before the tap must not count as a walk.
    sent.clear();
    test.tap(kit::screenCenter() + Vec2{70, -40});
    test.frame(0.1f);
    return scene().m_goalActive || !allSent<MoveRequest>().empty();
  };
  // Without a window the same tap does walk. Otherwise the expectations below would hold even if
  // the tap reached nothing.
  ASSERT_TRUE(walksAfterATap());
  const std::set<std::string> besideThatPoint{"chat", "another's stall"};
  for (const WindowCase& window : everyWindow()) {
    if (besideThatPoint.contains(window.name)) continue;
    // A new game removes the previous window and any goal that is still active.
    startNextGame();
    open(window);
    EXPECT_FALSE(walksAfterATap()) << window.name;
  }
}

TEST_F(AnyMomentTest, WindowsOpenAgainInTheNextGameAndLeaveNothingBehind) {
  const auto objectsAfterAGame = [this] {
    openEveryWindow();
    startNextGame();
    for (int i = 0; i < 10; ++i) test.frame(1);  // toasts and the loading overlay go
    return test.liveObjects();
  };
  objectsAfterAGame();  // fills the caches
  // The second round gives the number to compare with, and the third must reach the same one. A
  // window that leaves an object behind in each game would raise it.
  const int objects = objectsAfterAGame();
  EXPECT_EQ(objectsAfterAGame(), objects);
  openEveryWindow();  // the test ends with all of them open
}

TEST_F(AnyMomentTest, NoWindowShowsAnythingOfTheFormerCharacter) {
  const std::set<std::string> fresh = textsOfEveryWindow();
  // The first filling gives small nonzero bytes, the second a printable letter that would show up
  // in names and texts. The new name differs in each round.
  for (const char filling : {'\1', 'Q'}) {
    populate();
    receiveEverything(filling);
    startNextGame(std::string("Next") + filling);
    for (const std::string& text : textsOfEveryWindow()) EXPECT_TRUE(fresh.contains(text)) << text;
  }
}

TEST_F(AnyMomentTest, AutomaticPlayEndsAndUnsavedEquipmentSetsStayWithTheirCharacter) {
  ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
  ZELOneKeyEquip& sets = *ZELOneKeyEquip::getInstance();
  autoPlay.OnBegin(true);
  sets.setSetName(0, "Đi săn");
  startNextGame();
  EXPECT_FALSE(autoPlay.isAttacking()) << "it goes on only after a reconnect";
  // The same character finds its set name again in the next game, while the other one below gets
  // the default name.
  EXPECT_EQ(sets.getSetName(0), "1.Đi săn");

  startNextGame("TiêuPhong");
  EXPECT_EQ(sets.getSetName(0), "Bộ thứ 1");
}

}  // namespace
