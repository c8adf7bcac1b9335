#include <gtest/gtest.h>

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
  const RecordingShell world;
  ASSERT_TRUE(game.tap("\\ui\\common\\btn_del_1.spr"));
  EXPECT_EQ(world.last<request::RemoveFriend>().name, "Mai");
}

TEST(FriendList, AnotherPageForgetsTheChoice) {
  OlderSampleGame game;
  game.enter();
  game.world().mFriendCallback(nullptr);
  AddList("friend", "Lan", 1);
  AddList("blacklist", "Lan", 1);
  ASSERT_TRUE(game.tap("Lan"));
  ASSERT_TRUE(game.tap("\\ui\\friend\\btn_soden.spr"));
  const RecordingShell world;
  ASSERT_TRUE(game.tap("\\ui\\common\\btn_del_1.spr"));
  EXPECT_EQ(world.count<request::RemoveFriend>(), 0u);
}

TEST(FriendsWindow, LeavesTheKeyOfTheInvitationsInSight) {
  OlderSampleGame game;
  game.enter();
  std::static_pointer_cast<HudVN>(game.world().m_hud)->showWaitingQuestions(1);
  game.world().mFriendCallback(nullptr);
  game.run(0.3f);
  EXPECT_TRUE(game.tap("mess")) << game.screenTexts();
}

}  // namespace
