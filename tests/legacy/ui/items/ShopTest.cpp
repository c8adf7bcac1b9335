// Buying, in the running game with the sample data.
#include <gtest/gtest.h>

#include "engine/widget/Finder.h"
#include "legacy/OlderGame.h"
#include "legacy/OlderPictures.h"
#include "legacy/ui/items/KuiItem.h"
#include "legacy/ui/shops/KuiDynamicShop.h"
#include "legacy/ui/shops/KuiShop.h"
#include "protocol/older/PlayerItems.h"
#include "world/Recording.h"

namespace {

// How many pieces a window asks the world for when that key is tapped.
std::string asked(OlderSampleGame& game, const char* key) {
  // While it exists this recorder takes the place of the game's shell, so the wishes land in
  // world.asked and don't reach the game.
  const RecordingShell world;
  if (!game.tap(key)) game.tap(key);  // a first tap only closes the description
  std::string counts;
  // Gives "3 " for one purchase of three and an empty text when nothing was bought.
  for (const auto& wish : world.asked)
    if (wish.request == Request::Buy) counts += std::to_string(wish.value) + " ";
  // The recorder ends with this function, so the global has to point at the game's own shell
  // again.
  g_pCoreShell = &game.shell;
  return counts;
}

struct ShopTest : testing::Test, OlderSampleGame {
  ShopTest() {
    for (const char* panel : {"\\ui\\shop\\shopbox.spr", "\\spr\\others\\问号.spr"})
      fakeSprite(panel, {344, 500});
    enter({.peaceful = true});  // nobody buys at the market in a fight
  }
};

TEST_F(ShopTest, OpensBesideTheBagAndTurnsItsPages) {
  world().openNpcshop(0);
  test.frame();
  auto* const shop = world().dialog<KuiShop>(slot::kNpcShop);
  ASSERT_TRUE(shop);
  EXPECT_TRUE(world().dialog<KuiItem>(slot::kBag));
  EXPECT_TRUE(engine::findOnScreen("goods_0"));
  // Pages count from 0, so pages() is one past the last.
  shop->SetPage(shop->pages());
  EXPECT_EQ(shop->page(), 0);
  world().close(slot::kNpcShop);
  EXPECT_EQ(nOpenUiState, 0);
}

TEST_F(ShopTest, AsksForAsManyAsTyped) {
  world().openNpcshop(0);
  ASSERT_TRUE(tap("goods_0") && tap("buy"));
  ASSERT_TRUE(fill("amount", "5") && tap("confirm")) << screenTexts();
  ASSERT_EQ(requests<BuyItem>().size(), 1u);
  EXPECT_EQ(uint32_t{requests<BuyItem>()[0].count}, 5u);
  // The market uses the names "amount" and "confirm" as well, so the shop has to be gone before
  // they are looked up again.
  world().close(slot::kNpcShop);
  world().close(slot::kBag);

  world().mQizCallback(nullptr);
  ASSERT_TRUE(tap("buy_0")) << screenTexts();
  ASSERT_TRUE(fill("amount", "3"));
  // The market's purchase is checked as a wish to the shell, the shop's above as a BuyItem
  // message.
  EXPECT_EQ(asked(*this, "confirm"), "3 ");
}

struct PlainShopTest : testing::Test, OlderSampleGame {
  // The last argument makes the world. A plain KgameWorld opens shops with a count field of their
  // own, where the default world asks for the amount in a separate box.
  PlainShopTest() : OlderSampleGame(kDefaultScreen, false, [] { return make<KgameWorld>(); }) {
    enter({.peaceful = true});
  }
};

TEST_F(PlainShopTest, AsksForAsManyAsTyped) {
  world().openNpcshop(0);
  ASSERT_TRUE(tap("goods_0"));
  tap("count");  // the first tap only closes the description
  ASSERT_TRUE(fill("count", "7") && tap("buy")) << screenTexts();
  ASSERT_EQ(requests<BuyItem>().size(), 1u);
  EXPECT_EQ(uint32_t{requests<BuyItem>()[0].count}, 7u);
}

TEST_F(PlainShopTest, AnotherPageOfTheMarketForgetsWhatWasChosen) {
  world().mQizCallback(nullptr);
  ASSERT_TRUE(tap("goods_0"));
  auto* const market = world().dialog<KuiDynamicShop>(slot::kMarket);
  // Turning the page must drop the choice, so "buy" asks for nothing. After going back and
  // choosing again, the count is 1 without typing.
  market->SetPage(1);
  ASSERT_EQ(market->page(), 1);
  EXPECT_EQ(asked(*this, "buy"), "");
  ASSERT_TRUE(tap("previous") && tap("goods_0"));
  EXPECT_EQ(asked(*this, "buy"), "1 ");
}

}  // namespace
