/*
 * Checks what the client keeps or drops when a character enters, loses the connection or sees the
 * game scene go. The tests enter through OlderSampleGame, end the stay with enterAgain,
 * g_ReleaseCore or a new scene, and then compare globals such as Player[1] and g_ScenePlace.
 */
#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/PlayerItems.h"

namespace {

TEST(OlderEntryTest, TheTownIsShownAfterEntering) {
  OlderSampleGame game;
  game.enter({.peaceful = true});
  game.run(3);
  EXPECT_TRUE(g_ScenePlace->isPaint());
  EXPECT_EQ(m_bIsPlayerInGame, 1);
  game.shell.GotoWhere(400, 300, 0, false);
  EXPECT_FALSE(game.sees("lộ trình")) << "ways are recorded only on demand";
}

TEST(OlderEntryTest, TheQuickItemsOutlastALostConnection) {
  OlderSampleGame game;
  game.enter({.peaceful = true});
  const OlderItem item;
  game.feedBytes(item.message());
  game.feed(QuickItemChanged{.slot = 1, .item = item.id});
  ASSERT_NE(Player[1].m_nItemRef[1], 0u);
  g_ReleaseCore();
  game.enter({.peaceful = true});
  EXPECT_TRUE(game.requests<ClearQuickItem>().empty());
}

TEST(OlderEntryTest, WalkingAndWhatIsLootOutlastALostConnection) {
  OlderSampleGame game;
  // enterAgain keeps a run mode of 0 and the loot note on item 900. g_ReleaseCore drops both, so
  // he runs again and the note is gone.
  for (const bool reconnects : {true, false}) {
    game.enter();
    Player[1].m_bRunMode = 0;
    Player[1].m_itemNotes.set(900, ItemNote::Loot);
    if (reconnects)
      game.world().enterAgain();
    else
      g_ReleaseCore();
    game.enter();
    EXPECT_EQ(Player[1].m_bRunMode, !reconnects);
    EXPECT_EQ(Player[1].m_itemNotes.isLoot(900), reconnects);
  }
}

// The program can be closed at any time.
TEST(OlderEntryTest, NothingReadsTheMapOnceTheGameIsGone) {
  OlderSampleGame game;
  game.enter();
  ASSERT_NE(g_ScenePlace->GetSceneNameAndFocus().name, "");
  // g_ScenePlace is still called after this, so it has to answer with an empty name.
  app().scenes.replace(make<Scene>());
  game.run(0.1f);
  EXPECT_EQ(g_ScenePlace->GetSceneNameAndFocus().name, "");
}

}  // namespace
