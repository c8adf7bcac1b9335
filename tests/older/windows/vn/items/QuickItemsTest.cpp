#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"
#include "older/world/Entry.h"
#include "older/world/items/KItem.h"
#include "protocol/older/PlayerItems.h"

namespace {

TEST(QuickItemsTest, DrinkTheStrongestPotionOfTheirName) {
  OlderSampleGame game;
  game.enter();
  for (const int level : {1, 3, 2})
    game.feedBytes(OlderItem{
        .id = 900u + static_cast<uint32_t>(level), .genre = ItemGenre::kMedicine, .level = level, .x = level}
                       .message());
  game.feed(QuickItemChanged{.slot = 0, .item = 901});
  ASSERT_TRUE(game.tap("quick_1"));
  const auto used = game.requests<UseItem>();
  ASSERT_EQ(used.size(), 1u);
  EXPECT_EQ(used[0].x, 3);

  for (const uint32_t item : {901u, 902u, 903u}) game.feed(ItemGone{.item = item});
  ASSERT_TRUE(game.tap("quick_1"));
  EXPECT_NE(game.screenTexts().find("Thuốc của ô này đã hết."), std::string::npos);
}

}  // namespace
