// What may be bought, sold, repaired, split and offered, and what the server is then asked for.
#include "older/world/items/ItemLocks.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/ItemTables.h"
#include "older/world/items/KBuySell.h"
#include "older/world/items/KSellItem.h"
#include "older/world/items/OwnItemsTest.h"
#include "older/world/items/StallRequests.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/ServiceRequests.h"
#include "protocol/older/ItemViews.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/Requests.h"
#include "protocol/older/Scripts.h"

namespace {

using Sent = std::vector<std::string>;

// The map id expected in purchase messages, because the player's character stands in no map.
constexpr uint32_t kNoMap = UINT32_MAX;

// Adds to the player's items two shops and the item tables behind their goods. Tests send requests
// through of(), which makes each independent of the one before, or through ask() where the state
// between requests matters.
struct ShopRequestsTest : OwnItemsTest {
  ShopRequestsTest() {
    // The pairs {1, 0} here and {4, 0} in questkey are the genre and detail with which the goods
    // below find these records.
    tables["potion"].set(2, 2, {1, 0}).set(2, 7, {1, 1}).set(2, 13, "1");
    tables["questkey"].set(2, 2, {4, 0}).set(2, 6, {1, 1}).set(2, 21, "0");
    tables.write();
    // Genre, detail, particular, series, level, price, -, currency
    TableText goods, shops;
    // Requests count the goods of a shop from 0, so column 0 is row 2 at price 100 and column 4 is
    // row 6 at price 20.
    goods.set(2, 1, {1, 0, 0, 0, 1, 100, 0, 0})
        .set(3, 1, {1, 0, 0, 0, 1, 3, 0, 2})
        .set(4, 1, {1, 0, 0, 0, 1, 7, 0, 6})
        .set(5, 1, {1, 0, 0, 0, 1, 7, 0, 3})
        .set(6, 1, {4, 0, 0, 0, 1, 20, 0, 0})
        .set(7, 1, {0, EquipKind::kBelt, 0, 0, 1, 50, 0, 0, 0, 1});  // the last one: bound to who buys it
    // Row 2 is shop 0 with all six goods, row 3 is shop 1 with the first alone. Goods are numbered
    // from 1 here, so 1 means row 2 of the goods.
    shops.set(2, 1, {1, 2, 3, 4, 5, 6}).set(3, 1, {1});
    folder.write("settings/goods.txt", goods.text());
    folder.write("settings/buysell.txt", shops.text());
    Player[1].m_nShopState[0] = 0;
  }
  // What a window's request about an item sends. The server has answered the one before.
  template <class Record>
  Sent of(const Record& request) {
    // Without this the request could be held back because the former one is still unanswered. The
    // list is cleared after the frames, so that whatever they send isn't taken for the answer to
    // this request.
    items().UnlockOperation();
    test.frame(4);
    sent.clear();
    ask(request);
    return newlySent();
  }
  Sent buys(int column, int count) { return of(request::BuyGoods{column, count}); }
  ItemTables tables{folder};
};

TEST_F(ShopRequestsTest, BuyingTakesEnoughOfTheRightCurrency) {
  put(gear(EquipKind::kBelt), 0, 0);  // so the first free cell is (0, 1)
  // Far more than the 7 that column 3 costs, so its refusal below can't come from a lack of luck.
  Player[1].m_cFuYuan.m_nValue = 1000;
  const struct {
    // Each limit is tried from both sides where it can be: three pieces at 100 fail with 299 and
    // pass with 300, two at 3 xu fail with 5 and pass with 6. 101 pieces are refused although
    // 99'999 would pay for them, so 100 is the most for one request.
    int column, count, money, xu, points;
    bool allowed;
    uint32_t flag = 0;
  } cases[] = {
      {0, 1, 99, 900, 900, false},   {0, 1, 100, 0, 0, true},      {0, 3, 299, 900, 900, false},
      {0, 3, 300, 0, 0, true},       {0, 100, 10'000, 0, 0, true}, {0, 101, 99'999, 0, 0, false},
      {1, 2, 99'999, 5, 900, false}, {1, 2, 0, 6, 0, true},        {2, 1, 99'999, 900, 6, false},
      {2, 1, 0, 0, 7, true, 1},      {3, 1, 900, 900, 900, false},  // nothing is sold for luck
      {4, 2, 900, 0, 0, false},      {4, 1, 20, 0, 0, true},        // they don't stack
  };
  for (const auto& c : cases) {
    // The second amount lies in the storage. It is always plenty here, so the refusal with 99 in
    // the bag also shows that a shop isn't paid from the storage.
    items().SetClient(c.money, 99'999, 0);
    items().SetServer(c.xu);
    Player[1].m_cTask.SetSaveVal(TaskValue::kBattlePoints, c.points);
    const BuyItem request{.goods = static_cast<uint8_t>(c.column),
                          .place = 3,
                          .x = 0,
                          .y = 1,
                          .flag1 = c.flag,
                          .flag2 = c.flag,
                          .mapId = kNoMap,
                          .count = static_cast<uint32_t>(c.count)};
    EXPECT_EQ(buys(c.column, c.count), c.allowed ? Sent{olderBytes(request)} : Sent{}) << &c - cases;
  }
}

TEST_F(ShopRequestsTest, BuysOnlyFromTheShopThatWasMeant) {
  items().SetClient(1000, 0, 0);
  // Shop 0 is the open one, and -1 passes as well. Shop 2 is neither, so its request is dropped
  // instead of buying from whatever is open.
  for (const auto& [shop, sends] : {std::pair{0, 1u}, {-1, 1u}, {2, 0u}})
    EXPECT_EQ(of(request::BuyGoods{.shop = shop}).size(), sends) << shop;
  EXPECT_GT(shell.GetDataDynamicShop(1, nullptr, 0), 0);
  BuySell->OpenCMarket(0);  // some servers answer each tab of the market with another number
  EXPECT_EQ(of(request::BuyGoods{.shop = 1}).size(), 1u);
}

TEST_F(ShopRequestsTest, NeverBuysOtherGoodsThanThoseThatWereMeant) {
  // The lock is released first, so that the refusal below can only come from the number of the
  // goods.
  items().UnlockOperation();
  sent.clear();
  // Cut to eight bits, 256 would become 0 and buy the first goods of the shop instead.
  EXPECT_FALSE(SendClientCmdBuy(256, 3, 0, 1, 0, 0, 1, 1)) << "the request has eight bits for the goods";
  EXPECT_TRUE(newlySent().empty());
}

TEST_F(ShopRequestsTest, GoodsSayWhetherTheyAreBound) {
  // Column 5 is row 7 of the goods, which has a 1 in its tenth cell; row 2 leaves that cell empty.
  EXPECT_EQ(BuySell->GetItemidx(BuySell->GetItemIndex(0, 5))->Bound, 1);
  EXPECT_EQ(BuySell->GetItemidx(BuySell->GetItemIndex(0, 0))->Bound, 0);
}

TEST_F(ShopRequestsTest, WhoCarriesFiftyPotionsBuysNoMore) {
  items().SetClient(1000, 0, 0);
  // Potions in the quick places count together with those in the bag: 20 + 29 = 49. One more makes
  // 50 and passes silently, two make 51 and are bought with a warning.
  put(potion(20), 0, 0, static_cast<int>(Place::QuickItems));
  const int carried = put(potion(29), 0, 0);
  EXPECT_EQ(buys(0, 1).size(), 1u);
  EXPECT_TRUE(client.texts.empty());
  test.run(4);
  EXPECT_EQ(buys(0, 2).size(), 1u);
  EXPECT_EQ(client.texts.size(), 1u) << "he can't use any then";
  // Now 20 + 30 = 50 are carried already, and the request is refused instead of merely warned
  // about.
  Item[carried].StackCount = 30;
  EXPECT_EQ(buys(0, 1).size(), 0u);
}

TEST_F(ShopRequestsTest, WhoTakesTooManyPotionsOutOfTheStorageIsWarned) {
  put(potion(30), 0, 0);
  // With 30 in the bag, 20 more make 50 and bring no text, while 21 make 51 and bring one. The
  // move is sent in both cases, as the warning doesn't stop it.
  for (const int count : {20, 21}) {
    const int stored = put(potion(count), 0, 0, static_cast<int>(Place::Storage));
    client.texts.clear();
    EXPECT_EQ(
        of(request::MoveItem{{.index = stored, .container = Container::kStorage}, infoOf(Place::Bag)->room})
            .size(),
        1u);
    EXPECT_EQ(client.texts.size(), count > 20 ? 1u : 0u);
    // Frees the cell in the storage, which the next round uses again.
    items().Remove(stored, 0, 0, 0, -1);
  }
}

TEST_F(ShopRequestsTest, WhatWasBoughtCountsBeforeItComes) {
  items().SetClient(99'999, 0, 0);
  // Uses ask() and not of(), which would clear the list of sent messages; all three are counted at
  // the end.
  ask(request::BuyGoods{0, 30});
  for (const int more : {20, 1}) {
    // Checked before each further purchase, so the second round proves that 30 + 20 = 50 gave no
    // warning. The last one makes 51, though no potion has arrived yet.
    EXPECT_TRUE(client.texts.empty());
    items().UnlockOperation();  // by any message
    ask(request::BuyGoods{0, more});
  }
  EXPECT_EQ(newlySent().size(), 3u);
  EXPECT_EQ(client.texts.size(), 1u) << "51 are too many to use any";
}

// Carrying 50 potions stops a purchase in a shop but not the claim of an award. The minutes of the
// claim are kept under the number of the award, here 60 under 2.
TEST_F(ShopRequestsTest, AnAwardCanBeTakenWithAllPotionsThatHeMayCarry) {
  put(potion(50), 0, 0);
  const request::ClaimAward award{.award = 2, .minutes = 60};
  EXPECT_EQ(of(award).size(), 1u);
  EXPECT_EQ(Player[1].m_nAwardValue[2], 60);
}

TEST_F(ShopRequestsTest, AFullBagStillTakesWhatJoinsAStack) {
  items().SetClient(1000, 0, 0);
  const PlaceInfo& bag = *infoOf(Place::Bag);
  const int stack = put(potion(3), 0, 0);
  // Starts at 1 because cell 0 holds the stack. Belts fill all the others row by row, so that
  // joining the stack is the one way left.
  for (int i = 1; i < bag.width * bag.height; ++i) put(gear(EquipKind::kBelt), i % bag.width, i / bag.width);
  const KItem& goods = *BuySell->GetItemidx(BuySell->GetItemIndex(0, 0));
  // The kind is made equal first and the level later, which shows that a stack takes only goods
  // that agree in both.
  Item[stack].ParticularType = goods.ParticularType;
  EXPECT_EQ(buys(0, 2).size(), 0u) << "of another level";
  Item[stack].Level = goods.Level;
  EXPECT_EQ(buys(0, 2).size(), 1u);
  // These goods are of another genre and find no stack to join, so the full bag refuses them.
  EXPECT_EQ(buys(4, 1).size(), 0u);
}

TEST_F(ShopRequestsTest, SomeThingsCannotBeSold) {
  // For equipment it is being bound that forbids the sale. For quest things Tradeable decides: 0
  // and -1 refuse, while 1 sells even what is bound.
  const struct {
    int genre, tradeable, bound;
    bool sells;
  } cases[] = {{ItemGenre::kEquipment, 0, 0, true},
               {ItemGenre::kEquipment, 1, 1, false},
               {ItemGenre::kQuest, 0, 0, false},
               {ItemGenre::kQuest, -1, 0, false},  // the table leaves it empty
               {ItemGenre::kQuest, 1, 1, true}};
  for (const auto& c : cases) {
    const int slot = put({}, 0, 0);
    KItem& item = Item[slot];
    item.Genre = c.genre;
    item.Tradeable = c.tradeable;
    item.Bound = c.bound;
    EXPECT_EQ(of(request::SellItem{slot}),
              c.sells ? Sent{olderBytes(SellItem{.item = item.ServerId, .one = 1})} : Sent{})
        << &c - cases;
    if (c.sells) {
      // Unlike of(), ask() doesn't release the lock, so the same sale can't go out twice before
      // the server has answered.
      ask(request::SellItem{slot});
      EXPECT_TRUE(sent.empty()) << "the first request isn't answered yet";
    }
    items().RemoveAll();
  }
}

TEST_F(ShopRequestsTest, ARepairNeedsItsPriceAndPeace) {
  KItem belt = gear(EquipKind::kBelt);
  belt.Price = 1000;
  // gear() leaves a durability of 50, so against a maximum of 100 there is something to repair and
  // the price isn't zero.
  belt.BaseAttrib[0] = {Attribute::kDurability, {100}};
  const int slot = put(belt, 0, 0), price = Item[slot].GetRepairPrice();
  // Below this the next step would try with no money at all, which wouldn't show that the exact
  // price is the limit.
  ASSERT_GT(price, 1);
  // One coin short in the bag, with plenty in the storage: a repair isn't paid from there.
  items().SetClient(price - 1, 99'999, 0);
  EXPECT_EQ(of(request::RepairItem{slot}), Sent{});
  items().SetClient(price, 0, 0);
  EXPECT_EQ(of(request::RepairItem{slot}), Sent{olderBytes(RepairItem{.item = Item[slot].ServerId})});
  npc().m_FightMode = 1;
  EXPECT_EQ(of(request::RepairItem{slot}), Sent{});
  npc().m_FightMode = 0;
  Item[slot].Durability = 1;
  EXPECT_EQ(of(request::RepairItem{slot}), Sent{}) << "only the special smith can";
}

TEST_F(ShopRequestsTest, SplittingLeavesSomething) {
  const int slot = put(potion(5), 0, 0);
  // Taking 5 of 5 would leave an empty stack, so nothing is sent; 4 of 5 leaves one.
  EXPECT_EQ(of(request::SplitStack{slot, 5}), Sent{});
  EXPECT_EQ(of(request::SplitStack{slot, 4}),
            Sent{olderBytes(SplitItem{.item = Item[slot].ServerId, .count = 4})});
  // With something in the hand the same split, which has just been sent, is refused.
  put(potion(1), 0, 0, static_cast<int>(Place::Hand));
  EXPECT_EQ(of(request::SplitStack{slot, 4}), Sent{});
}

TEST_F(ShopRequestsTest, AnItemIsNamedByItsIdOnTheServer) {
  const int slot = put(potion(5), 0, 0);
  Item[slot].ServerId = 0x12345;
  // The id 0x12345 goes out with its lowest byte first, as 45 23 01 00, and not as the local slot.
  // The length is given because the text contains zero bytes, at which it would otherwise end.
  EXPECT_EQ(of(request::ProtectItem{slot}), Sent{std::string("\xBF\x09\x00\x02\x00\x45\x23\x01\x00", 9)});
  EXPECT_EQ(of(request::MergeStacks{slot}), Sent{std::string("\xBE\x45\x23\x01\x00\x03\x00\x00\x00", 9)});
}

TEST_F(ShopRequestsTest, TheSmithTakesBlueGearFromLevelThree) {
  // The first case is taken; each of the others differs from it in one value, so its refusal has
  // one cause: the level, the missing attribute or the grade.
  const struct {
    int level, attribute, grade;
    bool taken;
  } cases[] = {{3, 85, 7, true}, {2, 85, 7, false}, {3, 0, 7, false}, {3, 85, 4, false}};
  for (const auto& c : cases) {
    const int slot = put(gear(EquipKind::kBelt), 0, 0);
    Item[slot].Level = c.level;
    Item[slot].Grade = c.grade;
    Item[slot].MagicAttrib[0].Type = c.attribute;
    EXPECT_EQ(of(request::DismantleItem{slot}).size(), c.taken ? 1u : 0u) << &c - cases;
    items().RemoveAll();
  }
}

TEST_F(ShopRequestsTest, ForgingTakesMaterialAndMoney) {
  constexpr int kMaterial = 425;
  TableText costs;
  // Three pieces of material and 500 in money, the two limits that the last lines go below by one
  // each.
  costs.set(2, 4, "3|500");
  folder.write("Settings/duanzhao.txt", costs.text());
  // Starts from potion() to get a stack, then becomes material by its genre and kind.
  KItem material = potion(3);
  material.Genre = ItemGenre::kQuest;
  material.DetailType = kMaterial;
  const int slot = put(material, 4, 5);
  const auto forges = [&](int pieces, int money) {
    Item[slot].StackCount = pieces;
    items().SetClient(money, 0, 0);
    ask(request::ForgeGear{});
    return !newlySent().empty();
  };
  EXPECT_TRUE(forges(3, 500));
  EXPECT_FALSE(forges(2, 500));
  EXPECT_FALSE(forges(3, 499));
}

// ---- Stalls

TEST_F(ShopRequestsTest, OnlyFreeThingsGetAPriceInTheStall) {
  const int slot = put(gear(EquipKind::kBelt), 0, 0);
  EXPECT_EQ(of(request::SetStallPrice{slot, 70}),
            Sent{olderBytes(SetStallPrice{.item = Item[slot].ServerId, .price = 70})});
  Item[slot].Bound = 1;
  EXPECT_EQ(of(request::SetStallPrice{slot, 80}), Sent{});
  Item[slot].Bound = 0;
  // Both of these locks keep a thing out of the stall, while kForever below lets the request go
  // out.
  for (const int lock : {ItemBinding::kUntilLater, ItemBinding::kByPlayer}) {
    Item[slot].LockState = lock;
    EXPECT_EQ(of(request::SetStallPrice{slot, 80}), Sent{}) << lock;
  }
  // The refused requests for 80 haven't touched the price of 70, which the first request had
  // already noted on the item.
  EXPECT_EQ(Item[slot].StallPrice, 70);
  Item[slot].LockState = ItemBinding::kForever;
  EXPECT_EQ(of(request::SetStallPrice{slot, 80}).size(), 1u) << "the server decides";
}

TEST_F(ShopRequestsTest, AStallOpensOnFootAndInPeace) {
  // True only if the message went out and the character also dropped its target. It sits and has
  // target 5 beforehand, so that the dropping can be seen.
  const auto opens = [&](int rides, int fights) {
    npc().m_RideHorse = rides;
    npc().m_FightMode = static_cast<uint8_t>(fights);
    npc().m_Doing = Doing::kSit;
    npc().m_TargetNpc = 5;
    ask(request::OpenStall{"Lan"});
    return npc().m_TargetNpc == 0 &&
           newlySent() == Sent{olderBytes(OpenStall{.name = fixedText<64>("Lan"), .open = 1})};
  };
  EXPECT_TRUE(opens(0, 0));
  EXPECT_FALSE(opens(1, 0));
  EXPECT_FALSE(opens(0, 1));
}

struct StallTest : ShopRequestsTest {
  // A page of a stall with so many potions, from the id 71 on.
  template <class Page = StallShown>
  void showPage(int count, int price, uint8_t currency = 0, int firstId = 71) {
    std::string goods;
    for (int i = 0; i < count; ++i) {
      const OfferedItem offered{
          .m_ID = firstId + i, .Genre = 1, .Level = 1, .StackNum = 1, .uPrice = price, .Model = currency};
      goods.append(reinterpret_cast<const char*>(&offered), sizeof offered);
    }
    // Brings every page to the fixed size of its message: few records are filled up with zeros,
    // too many are cut off while count still names them all.
    goods.resize(Page::kSize - sizeof(Page));
    feed(Page{.owner = 5, .count = count}, goods);
  }
  // The request names the local item, and the message that comes of it carries the id from the
  // server, such as 71.
  Sent buysFirst() { return of(request::BuyFromStall{g_cSellItem->saleEntry(0).ItemIndex, 1}); }
};

TEST_F(StallTest, AFullPageIsFollowedByAnother) {
  // The page announces seven but has room for five, so nothing is listed until the next one brings
  // the remaining two.
  showPage(7, 50);
  EXPECT_EQ(g_cSellItem->GetCount(), 0);
  showPage(2, 50);
  EXPECT_EQ(g_cSellItem->GetCount(), 5 + 2) << "five whole records fit into a message";
}

TEST_F(StallTest, FurtherGoodsAreAddedAndNoneIsShownTwice) {
  // In the second round the first page starts the list again: the count goes from 8 back to 5 and
  // not to 13.
  for (int answers = 0; answers < 2; ++answers) {  // to a double tap
    showPage(5, 50);
    EXPECT_EQ(g_cSellItem->GetCount(), 5);
    // The ids 76 to 78 are new, so an update adds them to the five. The last update names 71 and
    // 72, which are listed already, and leaves just these two.
    showPage<StallUpdated>(3, 50, 0, 76);
    EXPECT_EQ(g_cSellItem->GetCount(), 5 + 3);
  }
  showPage<StallUpdated>(2, 50);
  EXPECT_EQ(g_cSellItem->GetCount(), 2) << "the others are sold";
}

TEST_F(StallTest, ClosesWhenItsOwnerPacksUp) {
  showPage(2, 50);
  // An update from the owner without any goods, which closes the window once instead of showing an
  // empty list.
  feed(StallUpdated{.owner = 5}, std::string(StallUpdated::kSize - sizeof(StallUpdated), '\0'));
  EXPECT_EQ(client.all<notice::StallCloses>().size(), 1u);
}

TEST_F(StallTest, IsLookedAtOnlyWhereThereIsOne) {
  KNpc& other = Npc[2];
  other.m_Index = 2;
  other.m_ID = 5;
  // The request names the character by its index 2; the message that is sent later names it by its
  // id 5.
  EXPECT_EQ(of(request::ViewStall{2}), Sent{});
  EXPECT_EQ(client.texts.size(), 1u) << "and he is told so";
  other.m_IsStall = 1;
  EXPECT_EQ(of(request::ViewStall{2}), Sent{olderBytes(AskStall{.npc = 5})});
}

TEST_F(StallTest, GearIsShownAsItWillBe) {
  const OfferedItem armor{
      .m_ID = 71, .Detail = EquipKind::kArmor, .Level = 1, .StackNum = 1, .EnChance = 3, .Point = 7};
  std::string goods(reinterpret_cast<const char*>(&armor), sizeof armor);
  goods.resize(StallShown::kSize - sizeof(StallShown));
  feed(StallShown{.owner = 5, .count = 1}, goods);
  EXPECT_EQ(Item[g_cSellItem->saleEntry(0).ItemIndex].EnhanceLevel, 3);
}

TEST_F(StallTest, EachThingIsPaidInItsCurrency) {
  // The thing costs 50. Currency 0 takes money and 2 takes xu, and 900 of one doesn't make up for
  // a missing coin of the other.
  const struct {
    uint8_t currency;
    int money, xu;
    bool allowed;
  } cases[] = {{0, 49, 900, false}, {0, 50, 0, true}, {2, 900, 49, false}, {2, 0, 50, true}};
  for (const auto& c : cases) {
    showPage(1, 50, c.currency);
    items().SetClient(c.money, 900, 0);
    items().SetServer(c.xu);
    const BuyFromStall request{.item = 71, .value = 1, .place = 3, .mapId = kNoMap, .currency = c.currency};
    EXPECT_EQ(buysFirst(), c.allowed ? Sent{olderBytes(request)} : Sent{}) << &c - cases;
  }
}

TEST_F(StallTest, WhoBuysTooManyPotionsIsWarned) {
  items().SetClient(900, 0, 0);
  const int carried = put(potion(49), 0, 0);
  showPage(1, 50);
  // With 49 carried, one more makes 50 and brings no text; with 50 it makes 51 and warns. A stall
  // still sends the request then, while a shop refuses who carries 50.
  for (const int count : {49, 50}) {
    Item[carried].StackCount = count;
    EXPECT_EQ(buysFirst().size(), 1u);
    EXPECT_EQ(client.texts.size(), count < 50 ? 0u : 1u);
  }
}

// ---- The storage

TEST_F(ShopRequestsTest, MoneyGoesBetweenBagAndStorage) {
  // 100 in the bag and 50 in the storage. Asking for 80 is cut to the 50 that are there, and both
  // amounts change at once, without an answer from the server.
  items().SetClient(100, 50, 0);
  ask(request::MoveMoney{.amount = 80});  // more than is there
  EXPECT_EQ(newlySent(), Sent{olderBytes(StoreMoney{.takesOut = 1, .amount = 50})});
  EXPECT_EQ(items().GetEquipmentMoney(), 150);
  ask(request::MoveMoney{.intoStorage = true, .amount = 70});
  EXPECT_EQ(newlySent(), Sent{olderBytes(StoreMoney{.takesOut = 0, .amount = 70})});
  EXPECT_EQ(items().GetEquipmentMoney(), 80);
  // After 70 went back, the bag has 80 and the storage 70. Paying 100 takes the 80 and 20 more
  // from the storage, which leaves 50 in all.
  EXPECT_TRUE(items().DecMoney(100));  // what isn't carried comes out of the storage
  EXPECT_EQ(items().GetMoneyAmount(), 50);
}

}  // namespace
