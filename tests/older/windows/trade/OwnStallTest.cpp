// The player's own stall in the plain edition.
#include "core/Singleton.h"
#include "older/windows/OlderWindowTest.h"
#include "older/windows/items/KuiItemdesc.h"
#include "older/windows/trade/KuiSellItem.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/items/StallRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Records.h"

namespace {

// Opens the stall window over a bag of one item, whose price exists or not as the test decides.
struct OwnStallTest : OlderWindowTest {
  OwnStallTest() {
    resetSingletons();
    // The empty key is the window's own picture, 190 by 360; the others are its keys, 58 by 24.
    for (const char* key : {"", "_name", "_price", "_open", "_move", "_host", "_close"})
      fakeSprite("\\spr\\ui3\\older\\stall" + std::string(key) + ".spr",
                 *key ? Size{58, 24} : Size{190, 360});
    fakeSprite("\\spr\\Ui3\\买卖\\新奇珍阁界面\\通用的二字标签.spr", {52, 24});
    fakeSprite("\\spr\\ui3\\UiGetStrings\\UiGetStrings.spr", {290, 190});
    for (const char* key : {"xacnhan", "huybo"})
      fakeSprite("\\spr\\ui3\\UiGetStrings\\" + std::string(key) + ".spr", {112, 28});
    fakeSprite("\\spr\\others\\问号.spr", {26, 26});
    KItem item;
    item.Width = item.Height = 1;
    // The item is added once, when the lambda is made, and its slot is kept. The vector's size is
    // a bool: one item in general, but none when only priced items are wanted and hasPrice is
    // false.
    shell.answer<query::Items>([this, slot = ItemSet->Add(&item)](const query::Items& wanted) {
      std::vector<KUiObjAtPlace> bag(!wanted.onlyPriced || hasPrice);
      for (KUiObjAtPlace& one : bag) one = {UiObject::kItem, slot, 0, 0, 1, 1};
      return bag;
    });
    show(stall = KuiSellItem::create());
  }
  ~OwnStallTest() override {
    // The scene with the window goes first and a frame runs, so that no window is left using the
    // item set when the singletons are reset.
    app().scenes.replace(make<Scene>());
    test.frame();
    resetSingletons();
  }
  // Read at each query, so a test can change it while the window is open.
  bool hasPrice = false;
  KuiSellItem* stall = nullptr;
};

TEST_F(OwnStallTest, PricesAreInTheChosenMoney) {
  constexpr int kMoney = 1, kXu = 2;
  for (const auto& [kind, currency] : {std::pair{"Sell_By_Gold", kXu}, {"Sell_By_Money", kMoney}}) {
    ASSERT_TRUE(tap("Sell_Kind") && tap(kind));
    // Picks the item: the point is 13 inside a corner that lies 24 from the left and 72 below the
    // top. In a panel 360 high that is (37, 275).
    test.tap(stall->panel().toWorld({24 + 13, stall->panel().size().height - 72 - 13}));
    // The text is set to its own key before the price box opens, so the box's caption can be found
    // as "(Sell_By_Gold)".
    strCoreInfo[kind] = kind;
    stall->biaoCallBackFunc();
    EXPECT_TRUE(find("(" + std::string(kind) + ")"));
    dynamic_cast<TextField*>(find("amount"))->enterText("300");
    ASSERT_TRUE(tap("confirm"));
    EXPECT_EQ(shell.last<request::SetStallPrice>().price, 300);
    EXPECT_EQ(shell.last<request::SetStallPrice>().currency, currency) << kind;
    // The pointer moves on to the new window, which must start with the money chosen in the last
    // one.
    show(stall = KuiSellItem::create());
    test.tap(stall->panel().toWorld({24 + 13, stall->panel().size().height - 72 - 13}));
    stall->biaoCallBackFunc();
    EXPECT_TRUE(find("(" + std::string(kind) + ")")) << "a new window goes on with it";
  }
}

TEST_F(OwnStallTest, ABoxForAPriceInTheOtherMoneyCloses) {
  test.tap(stall->panel().toWorld({24 + 13, stall->panel().size().height - 72 - 13}));
  stall->biaoCallBackFunc();
  ASSERT_TRUE(find("amount"));
  // The box was opened for one kind of money; changing the kind must close it, or the amount would
  // be taken for the other.
  ASSERT_TRUE(tap("Sell_Kind") && tap("Sell_By_Gold"));
  EXPECT_FALSE(find("amount"));
}

TEST_F(OwnStallTest, AKeyUnderADescriptionIsThereForItsItem) {
  test.tap(stall->panel().toWorld({24 + 13, stall->panel().size().height - 72 - 13}));
  constexpr int kPopupTag = 1001;
  auto* const description = stall->child<KuiItemdesc>(kPopupTag);
  ASSERT_TRUE(description && find("price"));
  const Vec2 key = engine::centerOf(*find("price"));
  // The description is moved so that it covers the price key. The first press there closes it and
  // the second opens the box for the amount.
  description->setLayerPos(key - Vec2{5, 5});
  for (const bool isOpen : {false, true}) {
    test.tap(key);
    EXPECT_EQ(find("amount") != nullptr, isOpen) << "the first press only closes the description";
  }
}

TEST_F(OwnStallTest, OpensOnlyWithAPricedItem) {
  // Nothing has a price yet, so the tap must send no request.
  tap("open");
  EXPECT_EQ(shell.count<request::OpenStall>(), 0u);
  hasPrice = true;
  // The box for the name is left open on purpose, to see that the lock removes it.
  ASSERT_TRUE(tap("name") && find("amount"));
  tap("open");
  EXPECT_EQ(shell.count<request::OpenStall>(), 1u);
  test.frame();
  EXPECT_EQ(find("unlock"), nullptr) << "the server may refuse it";
  // The lock follows the character's flag, not the request: "unlock" appears only once the flag is
  // set, and goes when it is cleared.
  Player[1].npc().m_IsStall = 1;
  test.frame();
  test.frame();
  EXPECT_EQ(find("amount"), nullptr) << "the lock lies over it";
  ASSERT_TRUE(find("unlock"));
  Player[1].npc().m_IsStall = 0;  // all is sold
  test.frame();
  EXPECT_EQ(find("unlock"), nullptr);
}

}  // namespace
