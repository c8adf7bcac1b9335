// Trade, storage and gifts: what the player confirmed is what goes out.
#include <gtest/gtest.h>

#include "engine/widget/Finder.h"
#include "older/windows/OlderGame.h"
#include "older/windows/OlderPictures.h"
#include "older/windows/items/OlderCell.h"
#include "older/windows/trade/KuiGive.h"
#include "older/windows/trade/KuiPlayerTrade.h"
#include "older/windows/vn/items/ChestPasswords.h"
#include "older/world/Recording.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/items/StallRequests.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/Trades.h"
#include "protocol/older/Windows.h"

namespace {

// Both panels get a known size of 400 by 400, on which the position expected for a gift's cell
// depends.
struct TradeTest : testing::Test, OlderSampleGame {
  TradeTest() {
    for (const char* panel : {"\\ui\\trade\\tradebox.spr", "\\ui\\task\\taskbox.spr"})
      fakeSprite(panel, {400, 400});
    enter();
  }
  template <class Record>
  Record last() {  // the last request of that kind
    // Goes from the newest message back and tells the kind by the first byte alone, so a message
    // must not be empty. Without a match the record comes back zeroed, which looks the same as a
    // request full of zeros.
    for (auto message = sent.rbegin(); message != sent.rend(); ++message)
      if (static_cast<uint8_t>(message->front()) == static_cast<uint8_t>(Record::kId)) {
        Record record{};
        // The smaller of both sizes is copied: a shorter message leaves the rest of the record
        // zero, and a longer one can't write past its end.
        std::memcpy(&record, message->data(), std::min(sizeof record, message->size()));
        return record;
      }
    return {};
  }
};

// The typed sum is limited to the 500 the player has. 4294967297 is 2^32 + 1 and would become 1 if
// it were cut to 32 bits, but 500 must be offered. An empty field offers 0.
TEST_F(TradeTest, OffersWhatTheScreenShowsAndNeverMoreThanThePlayerHas) {
  feed(MoneyChanged{.money = 500});
  feed(TradeStateChanged{.answer = 2, .partner = OlderEntry::kOwnId});
  auto* const trade = world().dialog<KuiPlayerTrade>(slot::kTrade);
  ASSERT_TRUE(trade);
  auto* const entry = trade->panel().child<EditBox>("money");
  struct Case {
    const char* typed;
    int offered;
  } const cases[] = {{"200", 200}, {"300", 300}, {"4294967297", 500}, {"", 0}, {"999999999", 500}};
  for (const Case& c : cases) {
    entry->setText(c.typed);
    trade->okCallBackFunc_();
    EXPECT_EQ(int{last<OfferMoney>().value}, c.offered) << c.typed;
    // The limited sum is written back into the field, so after typing 999999999 the player sees
    // the 500 that went out.
    EXPECT_EQ(entry->text(), std::to_string(c.offered));
    // Plays the server's reply. With 300 already on offer the next case still expects 500, so
    // money on offer isn't taken off the limit.
    feed(MoneyChanged{.money = 500, .trade = c.offered});
  }
  feed(TradeResult{.value = 0});
  EXPECT_FALSE(world().isOpen(slot::kTrade));
}

TEST_F(TradeTest, IsConfirmedOnlyAfterBothHaveLocked) {
  feed(TradeStateChanged{.answer = 2, .partner = OlderEntry::kOwnId});
  struct Case {
    bool own, partner, canConfirm;
  } const cases[] = {{false, false, false}, {true, false, false}, {false, true, false}, {true, true, true}};
  // Each round feeds both locks anew. Confirming needs both, while the lock key looks at the
  // player's own lock alone: it asks to unlock when that is set and to lock otherwise, whatever
  // the partner did.
  for (const Case& c : cases) {
    feed(TradeLocks{.ownLock = c.own, .partnerLock = c.partner});
    auto* const confirm = dynamic_cast<Button*>(find("confirm"));
    ASSERT_TRUE(confirm) << screenTexts();
    EXPECT_EQ(confirm->isEnabled(), c.canConfirm) << c.own << c.partner;
    // A double-click must count as one wish, since a second request would at once undo the first.
    // The second that passes lets a late duplicate show up in the count.
    test.doubleClick(find("lock")->toWorld({5, 5}));
    test.run(1);
    // &c - cases is the index of the round, so the first round expects one request in all and the
    // fourth expects four.
    EXPECT_EQ(requests<DecideTrade>().size(), static_cast<size_t>(&c - cases) + 1);
    ASSERT_FALSE(requests<DecideTrade>().empty());
    EXPECT_EQ(int{requests<DecideTrade>().back().value}, c.own ? TradeAnswer::kUnlock : TradeAnswer::kLock);
  }
}

// What keeps a double-click on the lock key from counting twice must not swallow a quick tap on
// the confirm key. That is why no time passes between the two taps.
TEST_F(TradeTest, CanBeConfirmedRightAfterLocking) {
  feed(TradeStateChanged{.answer = 2, .partner = OlderEntry::kOwnId});
  feed(TradeLocks{.partnerLock = 1});
  ASSERT_TRUE(tap("lock"));
  feed(TradeLocks{.ownLock = 1, .partnerLock = 1});
  ASSERT_TRUE(tap("confirm"));
  EXPECT_EQ(int{requests<DecideTrade>().back().value}, TradeAnswer::kConfirm);
}

// Without its window nobody could end it, and who trades can't walk.
TEST_F(TradeTest, EndsWithItsWindowHoweverThatCloses) {
  const auto begin = [&] { feed(TradeStateChanged{.answer = 2, .partner = OlderEntry::kOwnId}); };
  begin();
  // The second start opens the window over the first one. The window that gives way must not
  // cancel the trade, as the trade goes on in the new one.
  begin();
  test.frame();
  EXPECT_TRUE(requests<DecideTrade>().empty()) << "it began anew";
  world().closeDialog(false);  // another window opens
  test.frame();
  ASSERT_EQ(requests<DecideTrade>().size(), 1u);
  EXPECT_EQ(int{requests<DecideTrade>().back().value}, TradeAnswer::kCancel);
  // The cancel is repeated while no result has come, so after this time there must be more than
  // one.
  test.run(4);
  EXPECT_GT(requests<DecideTrade>().size(), 1u) << "the server hasn't answered";
  feed(TradeResult{.value = 0});
  sent.clear();
  // This trade is ended by the server's result, not by the player. Since sent was cleared before,
  // a single cancel in the following seconds would fail the test.
  begin();
  feed(TradeResult{.value = 1});
  test.run(4);
  EXPECT_TRUE(requests<DecideTrade>().empty()) << "the server had ended it";
}

TEST_F(TradeTest, AGiftThatIsntConfirmedGoesBack) {
  OpenGive asked{.kind = 1};
  asked.callback.set("herbs");
  feed(asked);
  ASSERT_TRUE(world().dialog<KuiGive_New>(slot::kGive));
  // Drops what opening the window may have sent, so that the message found below comes from
  // closing it.
  sent.clear();
  world().close(slot::kGive);
  test.frame();
  // Needed because last() returns a zeroed record when it finds nothing, and 0 is just the kind
  // expected here.
  ASSERT_FALSE(sent.empty());
  EXPECT_EQ(int{last<GiveItems>().kind}, 0);
}

// A server that keeps one request at a time would take a refusal for that of the second.
TEST_F(TradeTest, AGiftThatGivesWayToAnotherIsNotRefused) {
  RecordingShell shell;
  // The second gift takes the window from the first, and that must not send a refusal. Closing the
  // second one by hand then sends exactly one.
  for (int i = 0; i < 2; ++i) world().openGive("", "", 1, "", "");
  EXPECT_EQ(shell.count<request::GiveItems>(), 0u);
  world().close(slot::kGive);
  EXPECT_EQ(shell.count<request::GiveItems>(), 1u);
}

TEST_F(TradeTest, AGiftLiesInAsManyCellsAsItNeeds) {
  feed(OpenGive{.kind = 1});
  KItem item;
  item.Width = 2;
  item.Height = 3;
  const KUiObjAtRegion object{
      .kind = UiObject::kItem, .index = ItemSet->Add(&item), .x = 1, .width = 2, .height = 3};
  auto* const give = world().dialog<KuiGive_New>(slot::kGive);
  give->UpdateGiveItem(&object, 1);
  // The item names no picture of its own, so its cell is found by the question mark shown instead.
  const Node* const cell = engine::findShown("\\spr\\others\\问号.spr");
  ASSERT_TRUE(cell);
  const Vec2 corner = give->panel().toOwn(cell->toWorld({0, 0}));
  // Positions count upwards from the lower left corner of the panel. In a panel 400 high, a lower
  // edge 302 below the top is at y = 98.
  EXPECT_EQ(corner, (Vec2{56, 400 - 302}));
  EXPECT_EQ(cell->size(), (Size{82, 126}));
}

TEST_F(TradeTest, GoodsWithAPriceAreMarkedInTheBag) {
  for (const int price : {0, 300}) {
    KItem item;
    item.Width = item.Height = 1;
    item.ServerId = static_cast<uint32_t>(price + 1);
    item.StallPrice = price;
    KUiItemdObject shown;
    shown.kind = UiObject::kItem;
    shown.index = ItemSet->Add(&item);
    OlderCell* const cell = OlderCell::create(shown, {50, 50});
    const engine::Color3B priced = itemLook::colorOf(itemLook::State::Priced).rgb();
    // Compares both ways: the item at 300 must have the colour of priced goods, and the one at 0
    // must not have it.
    EXPECT_EQ(cell->color() == priced, price > 0) << price;
  }
}

TEST_F(TradeTest, TheGoodsOfAStallGoWithItsWindow) {
  fakeSprite("\\spr\\ui3\\UiPlayerShop\\UiPlayerShop.spr", {360, 480});
  KUiPlayerItem owner{.name = "Mai"};
  const RecordingShell shell;
  const auto forgotten = [&] { return shell.count<request::CloseStallView>(); };
  // The second window takes over the same stall, so the one it replaces must not tell the server
  // that the goods are no longer looked at.
  for (int i = 0; i < 2; ++i) world().OpenPlayerShopDialog(&owner);
  test.frame();
  EXPECT_EQ(forgotten(), 0u) << "the second window shows them";
  world().ClosePlayerShop();
  test.frame();
  EXPECT_EQ(forgotten(), 1u);
  world().OpenPlayerShopDialog(&owner);
  world().closeDialog(false);  // another window opens
  test.frame();
  // The recorded requests are never cleared here, so the count is a running total: one from
  // ClosePlayerShop and one from the window that was pushed aside.
  EXPECT_EQ(forgotten(), 2u);
}

TEST_F(TradeTest, AGiftHoldsAllThatWasPutIn) {
  feed(OpenGive{.kind = 1});
  auto* const give = world().dialog<KuiGive_New>(slot::kGive);
  ASSERT_TRUE(give);
  for (const uint32_t id : {501u, 502u}) {
    KItem item;
    item.Width = item.Height = 1;
    item.ServerId = id;
    // The ids also choose the column: 501 % 5 is 1 and 502 % 5 is 2, so the two items don't lie on
    // each other. They must go out in the order they were put in.
    const KUiObjAtRegion object{.kind = UiObject::kItem,
                                .index = ItemSet->Add(&item),
                                .x = static_cast<int>(id % 5),
                                .width = 1,
                                .height = 1};
    give->UpdateGiveItem(&object, 1);
  }
  give->okCallBackFunc();
  EXPECT_EQ(uint32_t{last<GiveItems>().items[0]}, 501u);
  EXPECT_EQ(uint32_t{last<GiveItems>().items[1]}, 502u);
}

// A new code must fit a positive int, so 2147483648, one more than the largest, is refused. An
// existing code may be larger and wraps: 4294967295 becomes -1. Zero is refused only for a new
// code. Letters, spaces, an empty text and eleven digits give no code at all.
TEST(ChestPassword, IsANumberOfTenDigitsAtMostAndANewOneIsntZero) {
  struct Case {
    const char* text;
    bool isNew;
    std::optional<int> code;
  } const cases[] = {{"0042", true, 42},        {"0000", true, {}}, {"0000", false, 0},
                     {"2147483648", true, {}},  {"12a", false, {}}, {"12345678901", false, {}},
                     {"4294967295", false, -1}, {"", false, {}},    {" 1", false, {}}};
  for (const Case& c : cases) EXPECT_EQ(ChestPasswordDialog::codeOf(c.text, c.isNew), c.code) << c.text;
}

}  // namespace
