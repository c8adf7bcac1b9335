#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"
#include "older/world/Recording.h"
#include "older/world/player/FriendStore.h"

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
  g_pCoreShell = &game.shell;
  ASSERT_EQ(world.asked.size(), 1u);
  EXPECT_EQ(world.asked[0].request, Request::RemoveFriend);
  EXPECT_STREQ(reinterpret_cast<const char*>(world.asked[0].parameter), "Mai");
}

}  // namespace
