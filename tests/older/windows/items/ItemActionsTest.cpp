// What the keys of an item ask for, and what they refuse.
#include "older/windows/items/ItemActions.h"

#include "core/Singleton.h"
#include "older/windows/OlderGame.h"
#include "older/windows/OlderWindowTest.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/items/KuigetMoney.h"
#include "older/windows/items/MoneyText.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/items/Places.h"
#include "older/world/items/StallRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Records.h"
#include "protocol/older/PlayerItems.h"

namespace {

// Calls the item actions directly and reads the requests from the shell's record. The singletons
// are reset before and after each test, so nothing they hold passes from one test to the next, and
// the player's list starts empty for put() to fill.
struct ItemActionsTest : OlderWindowTest {
  ItemActionsTest() {
    resetSingletons();
    Player[1].m_ItemList.Init(1);
  }
  ~ItemActionsTest() override { resetSingletons(); }
  // The counter gives each item its own server id and square: the seventh gets 107 and lies in
  // column 2, row 1. The first lies in column 1, so 0,0 stays free until the list is filled
  // otherwise.
  KUiItemdObject put(const KItem& like) {  // into the bag
    KItem item = like;
    item.Width = item.Height = 1;
    item.ServerId = static_cast<uint32_t>(100 + ++count);
    KUiItemdObject object;
    object.kind = UiObject::kItem;
    object.index = ItemSet->Add(&item);
    object.x = count % 5;
    object.y = count / 5;
    Player[1].m_ItemList.Add(object.index, static_cast<int>(Place::Bag), object.x, object.y, 0, 0, 0, 1);
    return object;
  }
  // A lock value of 0 means locked only while the state is on; with the state off, the same 0
  // stops nothing.
  void lockStorage(bool on) {
    Player[1].m_nChestPwState = on;
    Player[1].m_cChestPwLock = 0;
  }
  int count = 0;
};

TEST_F(ItemActionsTest, KeepWhatIsLockedOrValuable) {
  const KItem plain;
  KItem locked, gold;
  locked.LockState = 1;
  gold.GoldId = 3;
  // Holds a reference, so the items must be declared before the table and outlive it.
  struct Case {
    const KItem& item;
    bool storageLocked, thrown, sold;
  } const cases[] = {{plain, false, true, true},
                     {plain, true, false, false},
                     {locked, false, false, true},
                     {gold, false, false, false}};  // it is only sold after a question
  for (const Case& c : cases) {
    lockStorage(c.storageLocked);
    const KUiItemdObject object = put(c.item);
    // A request leaves the list blocked until the server answers, which it never does here, so
    // each case has to free it.
    Player[1].m_ItemList.m_bLockOperation = false;
    shell.asked.clear();
    itemAction::sell(object);
    itemAction::throwAway(object);
    // One move from each container gives the fixed count of 2, also in the case with the locked
    // storage.
    for (const int from : {Container::kStorage, Container::kCompanion})
      itemAction::move(object, from, itemRoom::kBag);
    EXPECT_EQ(shell.count<request::MoveItem>(), 2u) << "the server decides what may leave the storage";
    EXPECT_EQ(shell.count<request::SellItem>(), c.sold) << &c - cases;
    EXPECT_EQ(shell.count<request::ThrowItem>(), c.thrown) << &c - cases;
  }
}

TEST_F(ItemActionsTest, OnlyPlainGearAndCheapThingsAreThrownAwayWithoutAQuestion) {
  // Each case changes one property of a plain piece of gear. Gear goes at a price of 5000 too,
  // while for kMine 100 is the last price that passes and 101 is held back. Where a question is
  // due, nothing may be sent yet.
  const struct {
    void (*change)(KItem&);
    bool isThrown;
  } cases[] = {{[](KItem& item) { item.Price = 5000; }, true},
               {[](KItem& item) { item.Grade = 2; }, false},
               {[](KItem& item) { item.LockState = ItemBinding::kForever; }, false},
               {[](KItem& item) { item.Genre = ItemGenre::kMine, item.Price = 100; }, true},
               {[](KItem& item) { item.Genre = ItemGenre::kMine, item.Price = 101; }, false},
               {[](KItem& item) { item.StackCount = 2; }, false}};
  for (const auto& c : cases) {
    KItem item;
    c.change(item);
    shell.asked.clear();
    itemAction::letGo(put(item).index);
    EXPECT_EQ(shell.count<request::ThrowItem>(), c.isThrown) << &c - cases;
  }
}

TEST_F(ItemActionsTest, ABoxTakesItemsOnceItIsOpen) {
  const KUiItemdObject object = put({});
  // A reference to the character's own field, so the loop counter is also what the client checks.
  // With 0 neither box takes the item, with 1 one of the two moves goes out. The loop ends at 2,
  // hence the reset after it.
  int& boxes = Player[1].npc().m_ExBoxId;
  for (boxes = 0; boxes < 2; ++boxes) {
    shell.asked.clear();
    for (const int room : {itemRoom::kBox1, itemRoom::kBox2}) itemAction::move(object, Container::kBag, room);
    EXPECT_EQ(shell.count<request::MoveItem>(), static_cast<size_t>(boxes));
  }
  boxes = 0;
}

TEST_F(ItemActionsTest, OnlyAFreeItemLeavesTheBagByDragging) {
  fakeSprite("\\spr\\Ui3\\道具\\道具面板3.spr", {190, 360});
  fakeSprite("\\spr\\others\\问号.spr", {26, 26});
  constexpr int kInsured = -1;
  // Being bound doesn't keep an item from being thrown away; the lock state of -1 does.
  const struct {
    int bound, lockState;
    bool isThrown;
  } cases[] = {{0, 0, true}, {1, 0, true}, {0, kInsured, false}};
  for (const auto& c : cases) {
    KItem item;
    item.Bound = c.bound;
    item.LockState = c.lockState;
    // The answer must be ready before the window is created. It lists only the item of this case,
    // at 0,0, whatever square put() gave it.
    shell.answer<query::Items>(std::vector{KUiObjAtPlace{UiObject::kItem, put(item).index, 0, 0, 1, 1}});
    Player[1].m_ItemList.m_bLockOperation = false;
    KuiItem* const window = KuiItem::create();
    show(window);
    shell.asked.clear();
    // 24 from the left and 72 from the top lead to the first square, and 13 more in each direction
    // lead well into it.
    test.press(window->panel().toWorld({24 + 13, window->panel().size().height - 72 - 13}));
    test.drag({60, 60});
    test.drag({20, 20});
    test.lift();
    EXPECT_EQ(shell.count<request::ThrowItem>(), c.isThrown) << &c - cases;
    // The old window is taken away, and a frame passes, so that the next one doesn't open on top
    // of it.
    window->removeFromParent();
    test.frame();
  }
}

TEST_F(ItemActionsTest, AskForTheTypedNumber) {
  const KUiItemdObject object = put({});
  itemAction::split(object, 5);
  EXPECT_EQ(shell.last<request::SplitStack>().count, 5);
  constexpr int kXu = 2;
  itemAction::setPrice(object, 300, kXu);
  EXPECT_EQ(shell.last<request::SetStallPrice>().price, 300);
  EXPECT_EQ(shell.last<request::SetStallPrice>().currency, kXu);
}

TEST_F(ItemActionsTest, MoneyMovesInTheDirectionOfItsBox) {
  fakeSprite("\\Spr\\Ui3\\储物箱\\取钱2.spr", {114, 80});
  for (const int direction : {KuigetMoney::kStore, KuigetMoney::kWithdraw}) {
    KuigetMoney* const box = KuigetMoney::create(direction);
    show(box);
    dynamic_cast<TextField*>(find("amount"))->enterText("70");
    // Both boxes use this same handler, so only the direction given to create() can decide which
    // way the money goes.
    box->getmoneyCallBackFunc();
    EXPECT_EQ(shell.last<request::MoveMoney>().intoStorage, direction == KuigetMoney::kStore);
    EXPECT_EQ(shell.last<request::MoveMoney>().amount, 70);
  }
}

TEST_F(ItemActionsTest, MoneyIsWrittenInTenThousands) {
  strCoreInfo = {
      {"Label_Money_1", "%d %s"}, {"Label_Money_2", "%d van %s"}, {"Label_Money_3", "%d van %d %s"}};
  // 10001 splits into 1 and 1, while 250000 leaves no rest and shows only its 25. The texts are
  // compared by their start, because the name of the currency follows.
  const std::pair<int, const char*> cases[] = {
      {0, "0 "}, {9999, "9999 "}, {10000, "1 van "}, {10001, "1 van 1 "}, {250000, "25 van "}};
  for (const auto& [amount, text] : cases) EXPECT_TRUE(moneyText(amount, 0).starts_with(text)) << amount;
  // For a currency that isn't known, even the amount is dropped.
  EXPECT_EQ(moneyText(5, 7), "0 None");
}

TEST(ItemActions, OnlyTheFreeWorldIsForThrowingAway) {
  // The plus turns each lambda into a function pointer. The second names its return type so that
  // both have the same type, which the list needs.
  for (const auto layer :
       {+[] { return make<KgameWorld>(); }, +[]() -> KgameWorld* { return make<KgameWorldVN>(); }}) {
    OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, layer);
    game.enter();
    const Node* const line = game.find("chat line");
    ASSERT_TRUE(line) << game.screenTexts();
    EXPECT_TRUE(itemAction::isWindowAt(engine::centerOf(*line)));
    EXPECT_FALSE(itemAction::isWindowAt(engine::centerOf(game.world()) + Vec2{60, 60}));
    EXPECT_TRUE(itemAction::isWindowAt({-200, 200})) << "beside the program's window";
  }
}

TEST(ItemActions, GearThatCostsMoreThanItsPriceIsSoldOnceThePlayerAgrees) {
  OlderSampleGame game;
  game.enter();
  // Gear with an added value needs consent, whether it is locked or not, while plain gear and
  // medicine are sold at once. In the asked cases no request may go out before the answer.
  const struct {
    void (*change)(KItem&);
    bool isAsked;
  } cases[] = {{[](KItem&) {}, false},
               {[](KItem& item) { item.Genre = ItemGenre::kMedicine, item.DetailType = 20; }, false},
               {[](KItem& item) { item.EnhanceLevel = 3; }, true},
               {[](KItem& item) { item.EnhanceLevel = 3, item.LockState = 1; }, true},
               {[](KItem& item) { item.RongCount = 1; }, true},
               {[](KItem& item) { item.GoldId = 3; }, true},
               {[](KItem& item) { item.Grade = 2; }, true},
               {[](KItem& item) { item.DetailType = EquipKind::kMask; }, true}};
  for (const auto& c : cases) {
    KItem gear;
    gear.Width = gear.Height = 1;
    gear.ServerId = 4321;
    gear.Name = "Đao";
    c.change(gear);
    KUiItemdObject object;
    object.index = ItemSet->Add(&gear);
    game.sent.clear();
    Player[1].m_ItemList.m_bLockOperation = false;  // by the last sale
    itemAction::sell(object);
    game.run(0.1f);
    EXPECT_EQ(game.requests<SellItem>().size(), !c.isAsked) << &c - cases;
    if (c.isAsked) {
      // The copy is added while the old one still holds its index, so it surely gets another. The
      // open question must therefore find the item by its server id, 4321, and not by the index it
      // was asked with.
      const int moved = ItemSet->Add(&gear);  // the bag is sorted meanwhile
      ItemSet->Remove(object.index);
      // Keeps the index current, so that the removal at the end of the case frees the right item.
      object.index = moved;
      ASSERT_TRUE(game.tap("agree")) << game.screenTexts();
      ASSERT_EQ(game.requests<SellItem>().size(), 1u) << &c - cases;
      EXPECT_EQ(+game.requests<SellItem>()[0].item, 4321u);
    }
    ItemSet->Remove(object.index);
    game.run(1);
  }
}

TEST(ItemActions, AStackIsThrownAwayOnceThePlayerAgrees) {
  OlderSampleGame game;
  game.enter();
  KItem stack;
  stack.Width = stack.Height = 1;
  stack.ServerId = 4321;
  stack.StackCount = 10;
  const int item = ItemSet->Add(&stack);
  Player[1].m_ItemList.Add(item, static_cast<int>(Place::Bag), 0, 0, 0, 0, 0, 1);
  // The answer holds only for the number asked about: with 30 pieces instead of 10, agreeing
  // throws nothing away, or the player would lose 20 he wasn't asked about. The record isn't
  // cleared between cases, so the one that does throw has to come last; a case after it would fail
  // the check for an empty record.
  const struct {
    const char* answer;
    int pieces;  // at the answer: automatic play may have picked up more
    size_t thrown;
  } cases[] = {{"refuse", 10, 0}, {"agree", 30, 0}, {"agree", 10, 1}};
  for (const auto& c : cases) {
    // Back to ten before each question, because the case before may have left another number.
    Item[item].StackCount = 10;
    itemAction::letGo(item);
    game.run(0.1f);
    EXPECT_TRUE(game.requests<ThrowItem>().empty());
    Item[item].StackCount = c.pieces;
    ASSERT_TRUE(game.tap(c.answer)) << game.screenTexts();
    EXPECT_EQ(game.requests<ThrowItem>().size(), c.thrown) << &c - cases;
  }
}

}  // namespace
