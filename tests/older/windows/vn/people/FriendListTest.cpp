/*
 * Drives the friends window through its rows, its pages and its delete key. AddList() fills the
 * lists as the server would, mFriendCallback() opens the window, and a RecordingShell then takes
 * the world's place to count the removals asked for. Erasing takes three steps: choose a row,
 * press the delete key, agree to the question.
 */
#include <gtest/gtest.h>

#include "engine/widget/Finder.h"
#include "older/windows/OlderGame.h"
#include "older/windows/vn/game/HudVN.h"
#include "older/world/Recording.h"
#include "older/world/player/FriendStore.h"
#include "older/world/player/PlayerRequests.h"

namespace {

TEST(FriendList, ErasesTheChosenFriend) {
  OlderSampleGame game;
  game.enter();
  game.world().mFriendCallback(nullptr);
  AddList("friend", "Lan", 1);
  AddList("friend", "Mai", 1);
  ASSERT_TRUE(game.tap("Mai")) << game.screenTexts();
  // Put in place after the row is chosen. It notes requests without carrying them out, so Mai
  // stays in the list.
  const RecordingShell world;
  const Vec2 key = engine::centerOf(*engine::findShown("\\ui\\common\\btn_del_1.spr"));
  // Two presses in a row may raise the question but must not agree to it.
  game.test.pressQuickly({key, key});
  game.run(0.6f);
  EXPECT_EQ(world.count<request::RemoveFriend>(), 0u);
  ASSERT_TRUE(game.sees("Xóa Mai khỏi") && game.tap("agree")) << game.screenTexts();
  EXPECT_EQ(world.last<request::RemoveFriend>().name, "Mai");
  EXPECT_EQ(game.world().getchatInputText(), "") << "the next line isn't for her alone";
}

TEST(FriendList, AFriendshipThatHasJustEndedIsntEndedAgain) {
  OlderSampleGame game;
  game.enter();
  game.world().mFriendCallback(nullptr);
  AddList("friend", "Mai", 1);
  // The same name in both lists is what makes a late removal harmful.
  AddList("blacklist", "Mai", 1);
  ASSERT_TRUE(game.tap("Mai") && game.tap("\\ui\\common\\btn_del_1.spr")) << game.screenTexts();
  // Ends the friendship behind the open question. The list is emptied directly, so the count of
  // changes has to be raised by hand for the window to notice.
  std::erase_if(friendStore->m_brothers, [](const RelationInfo&) { return true; });
  ++friendStore->changes;
  game.run(0.6f);
  const RecordingShell world;
  ASSERT_TRUE(game.tap("agree"));
  EXPECT_EQ(world.count<request::RemoveFriend>(), 0u) << "it would end that she is blocked";
  // The choice went with the row, so the key now asks for one instead of naming Mai.
  ASSERT_TRUE(game.tap("\\ui\\common\\btn_del_1.spr"));
  EXPECT_TRUE(game.sees("Hãy chọn một người")) << game.screenTexts();
  EXPECT_TRUE(game.sees("Chưa có ai"));
}

TEST(FriendList, ATapKeepsTheChosenRowInSight) {
  OlderSampleGame game;
  game.enter();
  game.world().mFriendCallback(nullptr);
  for (int i = 0; i < 40; ++i) AddList("friend", textf("Bạn%02d", i).c_str(), 1);
  game.run(0.1f);
  const Node* const first = engine::findShown("Bạn00");
  ASSERT_TRUE(first) << game.screenTexts();
  const Vec2 at = engine::centerOf(*first);
  game.test.press(at);
  // Ten small steps, 120 units in all, push the first row out of sight as a finger would.
  for (int i = 1; i <= 10; ++i) game.test.drag(at + Vec2{0, 12.f * static_cast<float>(i)});
  game.test.lift();
  game.run(2);
  ASSERT_FALSE(game.sees("Bạn00"));
  ASSERT_TRUE(game.tap("Bạn20")) << game.screenTexts();
  game.run(0.5f);
  // Had the tap sent the list back to its top, the first row would be visible again.
  EXPECT_FALSE(game.sees("Bạn00"));
  EXPECT_TRUE(game.sees("Bạn20"));
}

TEST(FriendList, AFriendCanBeChosenWhileTheListComesAnew) {
  OlderSampleGame game;
  game.enter();
  // Sends both names again, as when the server repeats its list, and gives the window time to take
  // them in.
  const auto listArrives = [&game] {
    AddList("friend", "Lan", 1);
    AddList("friend", "Mai", 1);
    game.run(0.05f);
  };
  listArrives();
  game.world().mFriendCallback(nullptr);
  ASSERT_TRUE(game.tap("Lan") && game.sees("Mai")) << game.screenTexts();
  game.run(0.5f);
  game.test.press(engine::centerOf(*engine::findShown("Mai")));
  // The list arrives between press and lift, so the finger comes up on rows that may have been
  // rebuilt. It arrives once more after the lift, and the choice of Mai must outlast both.
  listArrives();
  game.test.lift();
  game.run(0.05f);
  listArrives();
  const RecordingShell world;
  ASSERT_TRUE(game.tap("\\ui\\common\\btn_del_1.spr"));
  EXPECT_TRUE(game.sees("Xóa Mai khỏi")) << game.screenTexts();
}

TEST(FriendList, AnotherPageForgetsTheChoice) {
  OlderSampleGame game;
  game.enter();
  game.world().mFriendCallback(nullptr);
  AddList("friend", "Lan", 1);
  // Lan stands on the other page too, so a choice kept by name would still find her there.
  AddList("blacklist", "Lan", 1);
  ASSERT_TRUE(game.tap("Lan"));
  ASSERT_TRUE(game.tap("\\ui\\friend\\btn_soden.spr"));
  const RecordingShell world;
  ASSERT_TRUE(game.tap("\\ui\\common\\btn_del_1.spr"));
  EXPECT_EQ(world.count<request::RemoveFriend>(), 0u);
}

TEST(FriendsWindow, ADoubleClickOnItsKeyLeavesItOpen) {
  OlderSampleGame game;
  game.enter();
  game.run(0.5f);
  const engine::Node* const key = engine::findOnScreen("banghuu");
  ASSERT_TRUE(key) << game.screenTexts();
  // A point near the key's corner, given in the key's own coordinates.
  game.test.doubleClick(key->toWorld({5, 5}));
  game.run(0.5f);
  EXPECT_TRUE(game.world().isOpen(slot::kFriends));
  // One tap does close the window, so it stayed open above because the two clicks counted as one.
  game.test.tap(*key);
  EXPECT_FALSE(game.world().isOpen(slot::kFriends));
}

TEST(FriendsWindow, ClosesWhenTheGameIsEnteredAgain) {
  OlderSampleGame game;
  game.enter();
  game.world().mFriendCallback(nullptr);
  game.world().enterAgain();
  EXPECT_FALSE(game.world().isOpen(slot::kFriends)) << "it would stay empty";
}

TEST(FriendsWindow, LiesAboveTheKeyOfTheInvitations) {
  OlderSampleGame game;
  game.enter();
  // Brings up the key "mess", which the window must then cover so that a tap can't reach it.
  std::static_pointer_cast<HudVN>(game.world().m_hud)->showWaitingQuestions(1);
  game.world().mFriendCallback(nullptr);
  game.run(0.3f);
  EXPECT_FALSE(game.tap("mess")) << "it lies on the names";
}

}  // namespace
