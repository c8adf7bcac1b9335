/*
 * Checks what a player can do with an item, from the keys offered to the request that goes out.
 * The tables at the start of the two parts call plain functions and need no window. The other
 * tests show a box or popup, drive it by taps and typing, and read the result from a callback or
 * from the requests the shell recorded. The popup refers to its item only by the slot in ItemSet,
 * so a test can change Item[slot] while the popup is open and see how it reacts.
 */
#include "older/windows/OlderWindowTest.h"
#include "older/windows/items/ItemActions.h"
#include "older/windows/items/ItemKeys.h"
#include "older/windows/kit/AmountBox.h"
#include "older/windows/vn/items/KuiItemdescVN.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

using enum ItemKey;
using Keys = std::vector<ItemKey>;

TEST(ItemKeys, DependOnPlaceAndOpenWindows) {
  // Each item differs in what decides its keys: the sword can wear out and so be repaired, the
  // potion can be stacked and used, the gold one can't be dropped, the locked one offers little
  // but its unlocking, and the stones are a stack that can be split.
  KItem sword, potion, letter, gold, locked, stones;
  sword.Durability = 10;
  potion.Genre = ItemGenre::kMedicine;
  potion.Stackable = potion.ItemValue[0] = 1;
  letter.Genre = ItemGenre::kQuest;
  gold.GoldId = 3;
  locked.LockState = -1;
  stones.StackCount = 10;
  // An open window replaces the usual keys of the bag with its own. If a gift and a shop are open
  // at once, the gift wins. Once the offer is locked nothing can be withdrawn, and a locked item
  // can't be offered at all.
  struct Case {
    KItem item;
    int container;
    OpenWindows open;
    Keys keys;
  } const cases[] = {
      {sword, Container::kBag, {}, {Use, Link, Repair, Price, Drop, Lock}},
      {gold, Container::kBag, {}, {Use, Link, Price, Lock}},
      {locked, Container::kBag, {}, {Use, Link, Unlock}},
      {potion, Container::kBag, {}, {Use, Link, Price, Drop, Split, Merge, Quick1, Quick2, Quick3}},
      {letter, Container::kBag, {}, {Link, Price, Drop}},
      {sword, Container::kWorn, {}, {Repair, TakeOff, Link}},
      {sword, Container::kBag, {.shop = true}, {Sell, Repair}},
      {sword, Container::kShop, {.shop = true}, {BuyFromStall}},
      {sword, Container::kBag, {.crafting = true}, {PutIntoCrafting}},
      {stones, Container::kBag, {.crafting = true}, {PutIntoCrafting, Split}},
      {sword, Container::kBag, {.gift = true, .shop = true}, {PutIntoGift}},
      {sword, Container::kBag, {.trade = true}, {Offer}},
      {locked, Container::kBag, {.trade = true}, {}},
      {sword, Container::kOwnOffer, {.trade = true}, {Withdraw}},
      {sword, Container::kOwnOffer, {.trade = true, .offerIsLocked = true}, {}},
      {sword, 7, {.trade = true}, {}},  // the partner's
      {sword, Container::kBag, {.storage = true}, {Store}},
      {sword, Container::kBox1, {.storage = true}, {TakeOut}},
      {sword, Container::kWorn, {.othersGear = true}, {}},
  };
  for (const Case& c : cases) {
    // The order of the keys counts too, as whole vectors are compared. A failure prints the index
    // of the row.
    KUiItemdObject object;
    object.container = c.container;
    EXPECT_EQ(keysOf(c.item, object, c.open), c.keys) << &c - cases;
  }
}

TEST_F(OlderWindowTest, ReturnLeavesAPriceOpenUntilItsCurrencyIsChosen) {
  fakeSprite("\\spr\\ui3\\UiGetStrings\\UiGetStringsType2.spr", {300, 200});
  std::string price;
  show(AmountBox::create({.kind = AmountBox::Kind::Price},
                         [&price](const AmountBox::Answer& answer) { price = answer->text; }));
  test.frame();
  test.type("5");
  // For a price the return key must not answer, since the currency is still missing. The "0" typed
  // afterwards shows that the field still takes input: it now reads 50.
  test.pressReturn();
  test.type("0");
  EXPECT_EQ(price, "");
  ASSERT_TRUE(find("50"));
}

// The limit of 9 counts letters, not bytes, so a Vietnamese name of 9 letters passes and one of 10
// doesn't. Too long and empty share one refusal. A null pointer means that the text is accepted.
TEST(AmountBox, AcceptsWhatItAsksFor) {
  using Kind = AmountBox::Kind;
  struct Case {
    Kind kind;
    const char *text, *refusal;
  } const cases[] = {
      {Kind::Number, "12", nullptr},
      {Kind::Number, "12a", "Input_Invalid_Number"},
      {Kind::Medicine, "1a", "Input_Invalid_Number"},
      {Kind::Text, "a b", "G_GET_STRING_INVALID_STRING"},
      {Kind::Text, "ab", nullptr},
      {Kind::Name, "a b", nullptr},
      {Kind::Name, "Đồ rẻ đẹp", nullptr},  // 9 letters
      {Kind::Name, "Đồ rẻ quá!", "G_GET_STRING_INVALID_MIN"},
      {Kind::Number, "", "G_GET_STRING_INVALID_MIN"},
      {Kind::Number, "1234567890", "G_GET_STRING_INVALID_MIN"},
  };
  for (const Case& c : cases)
    EXPECT_STREQ(AmountBox::refusalOf({.kind = c.kind, .maxLength = 9}, c.text), c.refusal) << c.text;
  // The number is 2^32 + 100, so cutting it to 32 bits would give 100. It has to stop at the
  // largest value instead.
  EXPECT_EQ(AmountBox::Entered{"4294967396"}.number(), UINT32_MAX) << "it must not become 100";
}

TEST_F(OlderWindowTest, ATypedAmountReplacesTheSuggestedOne) {
  fakeSprite("\\spr\\ui3\\UiGetStrings\\UiGetStrings.spr", {290, 190});
  for (const bool tapsField : {false, true}) {  // the box takes digits as soon as it is open
    uint32_t amount = 0;
    // The box opens with "1" in it. Typing 25 must give 25 and not 125, whether or not the field
    // was tapped first.
    show(AmountBox::create({.text = "1"},
                           [&](const AmountBox::Answer& answer) { amount = answer->number(); }));
    test.run(0.1f);
    if (tapsField) ASSERT_TRUE(tap("amount"));
    test.type("25");
    test.pressReturn();
    EXPECT_EQ(amount, 25u) << tapsField;
  }
}

TEST_F(OlderWindowTest, ASuggestedTextCanBeCorrected) {
  fakeSprite("\\spr\\ui3\\UiGetStrings\\UiGetStrings.spr", {290, 190});
  std::string text;
  show(AmountBox::create({.kind = AmountBox::Kind::Text, .text = "ab"},
                         [&](const AmountBox::Answer& answer) { text = answer->text; }));
  test.run(0.1f);
  ASSERT_TRUE(tap("amount"));  // places the cursor
  test.type("c");
  test.pressReturn();
  // Two suggested letters and the typed one make three. Had the typing replaced the text, as it
  // does with an amount, one would be left.
  EXPECT_EQ(text.size(), 3u) << text;
}

class ItemPopupTest : public OlderWindowTest {
 public:
  ItemPopupTest() {
    for (const char* key : {"use", "ad", "dinhgia", "throw", "dinh", "separate", "join"})
      fakeSprite(std::string("\\ui\\btn_equip\\") + key + ".spr", {58, 26});
    KItem item;
    item.StackCount = 20;
    // Add returns the place of the item in Item, and the tests use it both to change the item and
    // to check which one a request names.
    slot = ItemSet->Add(&item);
  }

  // Shows the popup for the stack as one lying in the bag. The callback counts each closing, so a
  // test can tell one closing from two.
  void open() {
    KUiItemdObject object;
    object.kind = UiObject::kItem;
    object.index = slot;
    object.container = Container::kBag;
    object.rect = {800, 300, 52, 52};
    show(KuiItemdescVN::create(object, [this] { ++closed; }, ItemView::Own));
  }

  int slot = 0, closed = 0;
};

TEST_F(ItemPopupTest, ProtectsTheItemAndCloses) {
  open();
  ASSERT_TRUE(tap("dinh"));
  EXPECT_EQ(shell.last<request::ProtectItem>().item, slot);
  // The item isn't locked yet, so the key must ask for protection to be switched on.
  EXPECT_TRUE(shell.last<request::ProtectItem>().on);
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(find("dinh"));
}

TEST_F(ItemPopupTest, ADoubleClickOnAKeyDoesntHitWhatLiesBehind) {
  Button* const behind = app().scenes.running()->add(Button::create(), {500, 300});
  // This button covers the place of the popup, so a click that got through would be counted.
  behind->setSize({1000, 600});
  int clicks = 0;
  behind->whenClicked([&] { ++clicks; });
  open();
  // The place is kept beforehand, because the key is gone once the popup has closed.
  const Vec2 key = engine::centerOf(*find("dinh"));
  // The first click closes the popup, and the second falls on the same place a moment later. It
  // must be swallowed, while a separate tap afterwards reaches the button.
  test.doubleClick(key);
  EXPECT_EQ(clicks, 0);
  test.tap(key);
  EXPECT_EQ(clicks, 1);
}

// Its keys would act on whatever has the place now.
TEST_F(ItemPopupTest, ClosesOnceItsItemIsAnotherOne) {
  open();
  test.frame();
  EXPECT_TRUE(find("dinh"));
  Item[slot].StackCount = 19;  // one was drunk
  test.frame();
  EXPECT_TRUE(find("dinh"));
  // A smaller stack is still the same item, but another ServerId means that another item lies in
  // the slot. The popup notices this at the next frame and closes.
  Item[slot].ServerId = 77;
  test.frame();
  EXPECT_FALSE(find("dinh"));
  EXPECT_EQ(closed, 1);
}

TEST_F(ItemPopupTest, MergesStacks) {
  // Only a stackable item gets the key for merging, so the item is changed before the popup is
  // made.
  Item[slot].Genre = ItemGenre::kMedicine;
  Item[slot].Stackable = 1;
  open();
  ASSERT_TRUE(tap("join"));
  EXPECT_EQ(shell.last<request::MergeStacks>().item, slot);
}

TEST_F(ItemPopupTest, ClosesAtATouchBeside) {
  // The second point is the middle of the item's own cell: 800 + 52 / 2 and 300 + 52 / 2. A touch
  // there closes the popup just like one far away, and neither sends a request.
  const Vec2 beside{20, 20}, again{826, 326};  // the second click of a double-click on the item
  for (const Vec2 at : {beside, again}) {
    open();
    test.tap(at);
    // The exchange sets the count back to 0, so the second round again expects exactly one
    // closing.
    EXPECT_EQ(std::exchange(closed, 0), 1);
    EXPECT_FALSE(find("dinh"));
    EXPECT_TRUE(shell.asked.empty());
  }
}

}  // namespace
