/*
 * Checks which potion a quick key drinks and what it says when none is left. The potions arrive as
 * ItemReceived bytes, QuickItemChanged ties one to a slot, and a tap on the key shows its effect
 * either in the requests sent or in the texts on screen.
 */
#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"
#include "older/world/Entry.h"
#include "older/world/items/KItem.h"
#include "older/world/player/KPlayer.h"
#include "protocol/older/PlayerItems.h"

namespace {

TEST(QuickItemsTest, DrinkTheStrongestPotionOfTheirNameThatHasNotExpired) {
  constexpr int kForBoth = 2;  // the levels of this one share their name
  OlderSampleGame game;
  game.enter();
  // Level 3 comes neither first nor last and isn't the one on the key, so taking the first, the
  // last or the assigned potion would fail. As x equals the level, the x of the request tells
  // which was drunk.
  for (const int level : {1, 3, 2, 4})
    game.feedBytes(OlderItem{.id = 900u + static_cast<uint32_t>(level),
                             .genre = ItemGenre::kMedicine,
                             .detail = kForBoth,
                             .level = level,
                             .x = level}
                       .message());
  // Without this, level 4 would be the strongest.
  Item[Player[1].m_ItemList.SearchID(904)].ExpireYear = 2000;
  game.feed(QuickItemChanged{.slot = 0, .item = 901});
  ASSERT_TRUE(game.tap("quick_1"));
  const auto used = game.requests<UseItem>();
  ASSERT_EQ(used.size(), 1u);
  EXPECT_EQ(used[0].x, 3);
}

// He presses on in a fight, and reads his friends' orders meanwhile.
TEST(QuickItemsTest, EachKeySaysOnceInAWhileThatItsPotionsHaveRunOut) {
  OlderSampleGame game;
  game.enter();
  for (const uint8_t slot : {0, 1}) {
    game.feedBytes(OlderItem{.id = 900u + slot, .genre = ItemGenre::kMedicine, .x = slot}.message());
    game.feed(QuickItemChanged{.slot = slot, .item = 900u + slot});
    game.feed(ItemGone{.item = 900u + slot});
  }
  // Each key keeps its own pause: the second press of quick_1 adds no line, quick_2 adds its
  // first, and quick_1 speaks again after 9 more seconds.
  const struct {
    const char* key;
    float after;  // seconds
    size_t lines;
  } presses[] = {{"quick_1", 0, 1}, {"quick_1", 1, 1}, {"quick_2", 1, 2}, {"quick_1", 9, 3}};
  const std::string empty = "Thuốc của ô này đã hết.";
  for (const auto& press : presses) {
    game.run(press.after);
    ASSERT_TRUE(game.tap(press.key));
    game.run(0.1f);
    const std::string shown = game.screenTexts();
    size_t lines = 0;
    for (size_t at = 0; (at = shown.find(empty, at)) != std::string::npos; ++at) ++lines;
    EXPECT_EQ(lines, press.lines) << &press - presses << shown;
  }
}

}  // namespace
