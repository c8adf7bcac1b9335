// Buying, in the running game with the sample data.
#include <gtest/gtest.h>

#include "engine/widget/Finder.h"
#include "older/windows/OlderGame.h"
#include "older/windows/OlderPictures.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/shops/KuiDynamicShop.h"
#include "older/windows/shops/KuiShop.h"
#include "older/windows/vn/items/KuiItemdescVN.h"
#include "older/world/Recording.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/ItemTables.h"
#include "older/world/items/KBuySell.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/items/KSellItem.h"
#include "older/world/items/Loot.h"
#include "older/world/items/StallRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/PlayerItems.h"

namespace {

// How many pieces a window asks the world for when that key is tapped.
std::string asked(OlderSampleGame& game, const char* key) {
  // The recorder lives for this one call, so it holds only what this tap has asked for. Purchases
  // of 1 and then 3 pieces give "1 3 ", other kinds of request are passed over, and a tap that
  // buys nothing gives an empty string.
  const RecordingShell world;
  game.tap(key);
  std::string counts;
  for (const std::any& wish : world.asked)
    if (const auto* const bought = std::any_cast<request::BuyGoods>(&wish))
      counts += std::to_string(bought->count) + " ";
  return counts;
}

// The fixture is itself the running game, so the tests call tap, feed and world directly. The
// panel pictures are put in place before the game is entered.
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
  // Pages count from 0, so pages() is one past the last; the shop must refuse it and stay on page
  // 0.
  shop->SetPage(shop->pages());
  EXPECT_EQ(shop->page(), 0);
  world().close(slot::kNpcShop);
  EXPECT_EQ(nOpenUiState, 0);
}

TEST_F(ShopTest, OnlyTheBagCanBeUsedBesideIt) {
  // Both windows open together with the bag, but closing the bag ends them differently: the shop
  // goes with it, while the window for giving stays open.
  for (const bool gives : {false, true}) {
    if (gives) {
      world().openGive("", "", 1, "", "");
    } else {
      world().openNpcshop(0);
    }
    tap("nhanvat");
    EXPECT_FALSE(world().isOpen(slot::kCharacter)) << gives;
    EXPECT_TRUE(tap("\\ui\\common\\btn_close_3.spr")) << gives;
    EXPECT_FALSE(world().isOpen(slot::kBag)) << gives;
    EXPECT_EQ(nOpenUiState, gives ? OpenUi::kGive : OpenUi::kNone) << "a shop closes, too";
  }
  // After the last round the window for giving is open without its bag; a tap in the corner of the
  // screen must bring the bag back.
  test.tap({3, 3});
  EXPECT_TRUE(world().isOpen(slot::kBag) && world().isOpen(slot::kGive));
}

TEST_F(ShopTest, DescribesOneItemAtATime) {
  OlderItem potion{.genre = ItemGenre::kMedicine, .count = 7};
  feedBytes(potion.message());
  world().openNpcshop(0);
  ASSERT_TRUE(tap("goods_0") && sees("buy"));
  // Messages name an item by its id, the bag's cells by the index in ItemSet, so the id has to be
  // looked up before the cell can be found.
  const int item = ItemSet->SearchID(potion.id);
  const OlderCell* const cell = world().dialog<KuiItem>(slot::kBag)->grid().cellOf(item);
  ASSERT_TRUE(cell);
  test.tap(engine::centerOf(*cell));
  EXPECT_TRUE(sees("sell"));
  EXPECT_FALSE(sees("buy")) << "the bag lies above the shop";
}

TEST_F(ShopTest, QuickPressesDescribeOneItemAfterAnother) {
  // The second potion has its own id and lies in column 3, so the two don't share a cell.
  const OlderItem life{.genre = ItemGenre::kMedicine},
      mana{.id = 901, .genre = ItemGenre::kMedicine, .detail = 1, .x = 3};
  feedBytes(life.message());
  feedBytes(mana.message());
  world().openNpcshop(0);
  test.frame();
  const auto at = [&](const OlderItem& item) {
    return engine::centerOf(*world().dialog<KuiItem>(slot::kBag)->grid().cellOf(ItemSet->SearchID(item.id)));
  };
  const std::string name = Item[ItemSet->SearchID(mana.id)].Name;
  // The last press decides: life then mana leaves the name of mana on screen, the other way round
  // it must be gone. The second press has to reach its cell although the first description has
  // just opened.
  const struct {
    std::vector<Vec2> presses;
    bool isDescribed;
  } cases[] = {{{at(life), at(mana)}, true}, {{at(mana), at(life)}, false}};
  for (const auto& c : cases) {
    test.pressQuickly(c.presses);
    EXPECT_EQ(sees(name), c.isDescribed) << screenTexts();
  }
}

TEST_F(ShopTest, AsksForAsManyAsTyped) {
  strCoreInfo["Label_Money_1"] = "%d %s";
  world().openNpcshop(0);
  ASSERT_TRUE(tap("goods_0") && tap("buy"));
  EXPECT_TRUE(sees("Kim Sang dược, 20 lượng: ")) << "the box lies on the price";
  // An amount of 0 sends nothing and ends the purchase, so the goods are chosen anew before 5 is
  // typed.
  ASSERT_TRUE(fill("amount", "0") && tap("confirm"));
  EXPECT_TRUE(requests<BuyItem>().empty());
  ASSERT_TRUE(tap("goods_0") && tap("buy"));
  ASSERT_TRUE(fill("amount", "5") && tap("confirm")) << screenTexts();
  ASSERT_EQ(requests<BuyItem>().size(), 1u);
  EXPECT_EQ(uint32_t{requests<BuyItem>()[0].count}, 5u);
  // The second request is made past the window, while the first purchase is still unanswered. It
  // must not take any room, so the room for medicine is the same before and after.
  const int room = roomForMedicine();
  EXPECT_TRUE(ask(request::BuyGoods{.goods = 0, .count = 7}));
  EXPECT_EQ(roomForMedicine(), room) << "the list is locked until the first ones come";
  world().close(slot::kNpcShop);
  world().close(slot::kBag);

  // The market follows the same rule for the amount: 0 asks for nothing, 3 asks for three pieces
  // at once.
  world().mQizCallback(nullptr);
  ASSERT_TRUE(tap("buy_0")) << screenTexts();
  EXPECT_TRUE(sees("3 Xu: "));
  ASSERT_TRUE(fill("amount", "0"));
  EXPECT_EQ(asked(*this, "confirm"), "");
  ASSERT_TRUE(tap("buy_0") && fill("amount", "3"));
  EXPECT_EQ(asked(*this, "confirm"), "3 ");
}

TEST_F(ShopTest, OnlyPotionsAreLimitedByTheRoomForThem) {
  feedBytes(OlderItem{.genre = ItemGenre::kMedicine, .count = 45}.message());
  world().openNpcshop(0);
  // With 45 potions in the bag, 9 typed for another potion become 5, which makes 50 in all. The
  // goods of the second pair are no potion, so the 9 goes through.
  for (const auto& [goods, most] : {std::pair{"goods_0", 5u}, {"goods_5", 9u}}) {  // the herb
    ASSERT_TRUE(tap(goods) && tap("buy") && fill("amount", "9"));
    test.frame();
    ASSERT_TRUE(tap("confirm"));
    EXPECT_EQ(uint32_t{requests<BuyItem>().back().count}, most) << goods;
    // Ends the exchange; without it the first purchase would still be waiting and the second could
    // not be sent.
    feed(ItemExchangeFinished{});
  }
}

TEST(Goods, HiddenOnesAreSoldFromALevelOn) {
  const EmptyOlderApp client;
  // Clears what earlier tests have loaded, so that the goods are read from the table written
  // below.
  resetSingletons();
  TableText goods;  // the first one is shown, the second one hidden
  client.folder.write("settings/goods.txt", goods.set(2, 13, "1").set(3, 13, "0").text());
  Player[1].m_nNpcIndex = 1;
  // Goods 0 are offered to anybody. Goods 1 are hidden: a game master sees them at level 1, others
  // only if the kind has a level of its own. Kind 1127 is refused at 119 and offered at 120, kind
  // 1644 at 149 and 150, and kind 1 is refused even at 200.
  const struct {
    int goods, kind, level;
    bool isGameMaster, isOffered;
  } cases[] = {{0, 1, 1, false, true},       {1, 1, 200, false, false},   {1, 1, 1, true, true},
               {1, 1127, 119, false, false}, {1, 1127, 120, false, true}, {1, 1642, 120, false, true},
               {1, 1644, 149, false, false}, {1, 1644, 150, false, true}, {1, 1645, 150, false, true}};
  for (const auto& c : cases) {
    // Changes the shared item in place, which is why the singletons are reset again at the end.
    KItem& item = *BuySell->GetItemidx(c.goods);
    item.Genre = 2;
    item.DetailType = 1;
    item.ParticularType = c.kind;
    Player[1].npc().m_Level = c.level;
    Player[1].npc().m_GmMark = c.isGameMaster;
    EXPECT_EQ(isOffered(c.goods), c.isOffered) << c.kind << " at level " << c.level;
  }
  resetSingletons();
}

TEST_F(ShopTest, BuysTheTappedGoodsOfAStall) {
  KItem sword;
  sword.Width = sword.Height = 1;
  KUiItemdObject goods;
  goods.kind = UiObject::kStallGoods;
  goods.index = ItemSet->Add(&sword);
  goods.container = 500;  // here it is the price
  g_cSellItem->OwnerId = 77;
  // An empty node is enough here, as the test only needs the slot of the stall to be taken.
  world().open(slot::kOthersStall, make<Node>());
  app().scenes.running()->addChild(KuiItemdescVN::create(goods, {}, ItemView::Plain), 100);
  const RecordingShell world(true);
  ASSERT_TRUE(tap("buy")) << screenTexts();
  // One tap makes one purchase, put together from two places: the item comes from the described
  // object, the owner from g_cSellItem.
  ASSERT_EQ(world.count<request::BuyFromStall>(), 1u);
  const auto& bought = *std::any_cast<request::BuyFromStall>(&world.asked[0]);
  EXPECT_EQ(bought.item, goods.index);
  EXPECT_EQ(bought.owner, 77u);
}

// Runs the same game with a plain KgameWorld. Its shop has a field for the count beside the goods,
// where the other one opens a box to ask for the amount.
struct PlainShopTest : testing::Test, OlderSampleGame {
  PlainShopTest() : OlderSampleGame(kDefaultScreen, false, [] { return make<KgameWorld>(); }) {
    enter({.peaceful = true});
  }
};

TEST_F(PlainShopTest, AsksForAsManyAsTyped) {
  world().openNpcshop(0);
  ASSERT_TRUE(tap("goods_0"));
  ASSERT_TRUE(tap("count")) << "through the description";
  test.type("7");
  test.pressReturn();
  EXPECT_TRUE(requests<BuyItem>().empty()) << "it only ends the typing";
  ASSERT_TRUE(tap("buy")) << screenTexts();
  ASSERT_EQ(requests<BuyItem>().size(), 1u);
  EXPECT_EQ(uint32_t{requests<BuyItem>()[0].count}, 7u);
}

TEST_F(PlainShopTest, ANumberHoldsOnlyForTheGoodsThatWereBoughtWithIt) {
  world().openNpcshop(0);
  test.frame();
  // The same field is read after each step below, so it has to outlive the taps on goods and keys.
  auto* const count = dynamic_cast<TextField*>(find("count"));
  ASSERT_TRUE(count);
  ASSERT_TRUE(fill("count", "7") && tap("goods_0"));
  EXPECT_EQ(count->text(), "7") << "typed before choosing";
  ASSERT_TRUE(tap("buy"));
  ASSERT_EQ(requests<BuyItem>().size(), 1u);
  EXPECT_EQ(uint32_t{requests<BuyItem>()[0].count}, 7u);
  EXPECT_EQ(count->text(), "7") << "another press buys as many again";
  // The number is carried over from one potion to the next, but falls back to 1 as soon as goods
  // of another sort are chosen.
  ASSERT_TRUE(tap("goods_1"));
  EXPECT_EQ(count->text(), "7") << "another kind of potion";
  ASSERT_TRUE(tap("goods_5")) << "through the description of the others";
  EXPECT_EQ(count->text(), "1");
}

TEST_F(PlainShopTest, QuickPressesAtTheMarketBuyPieceAfterPiece) {
  world().mQizCallback(nullptr);
  ASSERT_TRUE(tap("goods_0"));  // its description is open
  const Node* const key = find("buy");
  ASSERT_TRUE(key);
  const Vec2 buy = engine::centerOf(*key);
  // One press fewer counts than is made: two buy one piece, five buy four. In the first round the
  // open description takes the first press.
  const struct {
    std::vector<Vec2> presses;
    size_t bought;
  } cases[] = {{{buy, buy}, 1}, {{buy, buy, buy}, 2}, {{buy, buy, buy, buy, buy}, 4}};
  for (const auto& c : cases) {
    // A new recorder in each round starts the count at zero.
    const RecordingShell world;
    test.pressQuickly(c.presses);
    EXPECT_EQ(world.count<request::BuyGoods>(), c.bought) << c.presses.size();
  }
}

TEST_F(PlainShopTest, TheMarketForgetsWhatWasChosen) {
  world().mQizCallback(nullptr);
  ASSERT_TRUE(tap("goods_0"));
  auto* const market = world().dialog<KuiDynamicShop>(slot::kMarket);
  market->SetPage(1);
  ASSERT_EQ(market->page(), 1);
  // The goods chosen on the first page must not be bought from the second one, so the key asks for
  // nothing.
  EXPECT_EQ(asked(*this, "buy"), "");
  tap("previous");  // only closes the message that nothing is chosen
  ASSERT_TRUE(tap("previous") && tap("goods_0"));
  EXPECT_EQ(asked(*this, "buy"), "1 ");
  for (int i = 0; i < 2; ++i) tap("1/2");  // beside the goods; the first tap only closes the description
  EXPECT_EQ(asked(*this, "buy"), "");
}

}  // namespace
