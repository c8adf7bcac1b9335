// Buying, selling and the quick items, in the running game with the sample data.
#include <gtest/gtest.h>

#include "engine/widget/Finder.h"
#include "legacy/OlderGame.h"
#include "legacy/OlderPictures.h"
#include "legacy/ui/items/KuiItem.h"
#include "legacy/ui/shops/KuiShop.h"

namespace {

struct ShopTest : testing::Test, OlderSampleGame {
  ShopTest() {
    for (const char* panel : {"\\ui\\shop\\shopbox.spr", "\\spr\\others\\问号.spr"})
      fakeSprite(panel, {344, 500});
    enter();
  }
};

TEST_F(ShopTest, OpensBesideTheBagAndTurnsItsPages) {
  world().openNpcshop(0);
  test.frame();
  auto* const shop = world().dialog<KuiShop>(slot::kNpcShop);
  ASSERT_TRUE(shop);
  EXPECT_TRUE(world().dialog<KuiItem>(slot::kBag));
  EXPECT_TRUE(engine::findOnScreen("goods_0"));
  shop->SetPage(shop->pages());
  EXPECT_EQ(shop->page(), 0);
  world().close(slot::kNpcShop);
  EXPECT_EQ(nOpenUiState, 0);
}

}  // namespace
