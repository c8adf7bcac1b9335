/*
 * Checks in both editions that Return and Escape close the window in front and leave the one
 * behind it. A name that is too short raises a refusal over the guild question, once for each key,
 * and then a talk is led through its two pages.
 */
#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"

namespace {

TEST(OlderMessageKeys, CloseTheRefusalAndNotTheQuestionBehindIt) {
  using Key = engine::Key;
  // The unary plus turns a lambda into a function pointer, and the cast gives both the same return
  // type, without which the list would have no common type.
  for (KgameWorld* (*const edition)() :
       {+[] { return make<KgameWorld>(); }, +[] { return static_cast<KgameWorld*>(make<KgameWorldVN>()); }}) {
    OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, edition);
    game.enter();
    const auto isOpen = [&](const DialogSlot& slot) { return game.world().isOpen(slot); };
    game.world().OpenCreatTongSheet();
    game.test.frame();
    game.test.type("ab");
    for (const Key key : {Key::Return, Key::Escape}) {
      game.test.pressReturn();
      ASSERT_TRUE(isOpen(slot::kMessageBox)) << "the name is too short";
      game.run(0.6f);
      game.test.pressKey(key);
      game.run(0.6f);
      EXPECT_FALSE(isOpen(slot::kMessageBox));
      EXPECT_TRUE(isOpen(slot::kFoundGuild));
    }
    game.test.pressKey(Key::Escape);
    EXPECT_FALSE(isOpen(slot::kFoundGuild));

    KUiInformationParam pages[] = {{.text = "1"}, {.text = "2"}};
    game.world().CreatTalkDialog(pages, 2);
    // Return leads from page 1 to page 2 and Escape closes the talk there, so it must still be
    // open when the second round begins.
    for (const Key key : {Key::Return, Key::Escape}) {
      game.run(0.6f);
      EXPECT_TRUE(isOpen(slot::kTalk));
      game.test.pressKey(key);
    }
    EXPECT_FALSE(isOpen(slot::kTalk));
  }
}

}  // namespace
