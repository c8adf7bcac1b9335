// The player's own stall in the plain edition.
#include "core/Singleton.h"
#include "older/windows/OlderWindowTest.h"
#include "older/windows/trade/KuiSellItem.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Records.h"

namespace {

// A bag with one item.
struct BagShell : RecordingShell {
  int GetGameData(unsigned code, uintptr_t out, int capacity, int value) override {
    if (Query{code} != Query::BagItems) return RecordingShell::GetGameData(code, out, capacity, value);
    constexpr int kOnlyPriced = 1;
    if (!out && capacity == kOnlyPriced) return hasPrice;
    if (out) *reinterpret_cast<KUiObjAtPlace*>(out) = {UiObject::kItem, item, 0, 0, 1, 1};
    return 1;
  }
  size_t count(Request request) const {
    return static_cast<size_t>(
        std::ranges::count_if(asked, [request](const Asked& one) { return one.request == request; }));
  }
  int item = 0, hasPrice = 0;
};

struct OwnStallTest : OlderWindowTest {
  OwnStallTest() {
    resetSingletons();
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
    bag.item = ItemSet->Add(&item);
    show(stall = KuiSellItem::create());
  }
  ~OwnStallTest() override {
    app().scenes.replace(make<Scene>());
    test.frame();
    resetSingletons();
  }
  BagShell bag;
  KuiSellItem* stall = nullptr;
};

TEST_F(OwnStallTest, PricesAreInTheChosenMoney) {
  constexpr int kMoney = 1, kXu = 2;
  for (const auto& [kind, currency] : {std::pair{"Sell_By_Gold", kXu}, {"Sell_By_Money", kMoney}}) {
    ASSERT_TRUE(tap("Sell_Kind") && tap(kind));
    test.tap(stall->panel().toWorld({24 + 13, stall->panel().size().height - 72 - 13}));
    stall->biaoCallBackFunc();
    dynamic_cast<TextField*>(find("amount"))->enterText("300");
    ASSERT_TRUE(tap("confirm"));
    ASSERT_EQ(bag.asked.back().request, Request::SetStallPrice) << kind;
    EXPECT_EQ(bag.asked.back().value, 300);
    EXPECT_EQ(bag.asked.back().value2, currency) << kind;
  }
}

TEST_F(OwnStallTest, OpensOnlyWithAPricedItem) {
  tap("open");
  EXPECT_EQ(bag.count(Request::OpenStall), 0u);
  bag.hasPrice = 1;
  tap("open");
  EXPECT_EQ(bag.count(Request::OpenStall), 1u);
}

}  // namespace
