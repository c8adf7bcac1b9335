// A trade between two players: what may be offered when, and that a failed one costs nothing.
#include "older/world/items/ItemRequests.h"
#include "older/world/items/OwnItemsTest.h"
#include "older/world/player/TradeRequests.h"
#include "older/world/shell/Core.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/Trades.h"

namespace {

using Sent = std::vector<std::string>;

// Begins with a running trade with 300, while 1000 are carried and 200 are stored. The requests
// made up to then are dropped, so newlySent starts empty. A test that needs no trade ends this one
// first.
struct TradeTest : OwnItemsTest {
  TradeTest() {
    items().SetClient(1000, 200, 0);
    feed(TradeStateChanged{.answer = 2, .partner = 300});
    sent.clear();
  }
  KPlayer& player = Player[1];

  Sent offers(int money) {
    ask(request::OfferMoney{money});
    return newlySent();
  }
};

TEST_F(TradeTest, OnlyCarriedMoneyIsOfferedUntilTheOfferIsLocked) {
  // One more than is carried is refused although the storage holds another 200. Exactly 1000 is
  // still allowed.
  EXPECT_EQ(offers(1001), Sent{});
  EXPECT_EQ(offers(-1), Sent{});
  EXPECT_EQ(offers(1000), Sent{olderBytes(OfferMoney{.value = 1000})});
  // Once the own offer is locked, even an amount that is carried is no longer sent.
  feed(TradeLocks{.ownLock = 1});
  EXPECT_EQ(offers(10), Sent{});
}

TEST_F(TradeTest, EachButtonSaysWhatTheStateAllows) {
  const auto confirm = [] { ask(request::ConfirmTrade{}); };
  // Confirming needs both locks; one of them is not enough, whoever set it. The same button
  // withdraws once the player himself has agreed, while the partner's agreement changes nothing
  // about it.
  const struct {
    TradeLocks state;
    std::function<void()> press;
    int answer;  // -1: nothing is sent
  } cases[] = {
      {{}, [] { ask(request::LockOffer{true}); }, TradeAnswer::kLock},
      {{}, [] { ask(request::LockOffer{false}); }, TradeAnswer::kUnlock},
      {{}, confirm, -1},
      {{.ownLock = 1}, confirm, -1},
      {{.partnerLock = 1}, confirm, -1},
      {{.ownLock = 1, .partnerLock = 1}, confirm, TradeAnswer::kConfirm},
      {{.ownLock = 1, .partnerLock = 1, .partnerOk = 1}, confirm, TradeAnswer::kConfirm},
      {{.ownLock = 1, .partnerLock = 1, .ownOk = 1}, confirm, TradeAnswer::kWithdraw},
      {{}, [] { ask(request::CancelTrade{}); }, TradeAnswer::kCancel},
  };
  for (const auto& c : cases) {
    // The message replaces the whole state: a field that a case leaves out is 0, so nothing
    // remains from the case before.
    feed(c.state);
    c.press();
    const Sent expected =
        c.answer < 0 ? Sent{} : Sent{olderBytes(DecideTrade{.value = static_cast<uint8_t>(c.answer)})};
    EXPECT_EQ(newlySent(), expected) << &c - cases;
  }
}

TEST_F(TradeTest, WhoTakesMorePotionsThanHeCanUseIsWarned) {
  put(potion(40), 0, 0);
  put(potion(30), 0, 0, static_cast<int>(Place::OwnOffer));
  // With 40 in the bag and 30 on offer, taking 10 brings no warning and taking 11 does. The stack
  // is changed in place for the second round.
  const int taken = put(potion(10), 0, 0, static_cast<int>(Place::PartnerOffer));
  feed(TradeLocks{.ownLock = 1, .partnerLock = 1});
  client.texts.clear();
  for (const int count : {10, 11}) {
    Item[taken].StackCount = count;
    ask(request::ConfirmTrade{});
    // The warning does not hold up the trade: the confirmation is sent in both rounds.
    EXPECT_EQ(newlySent(), Sent{olderBytes(DecideTrade{.value = TradeAnswer::kConfirm})});
    EXPECT_EQ(client.texts.size(), count > 10 ? 1u : 0u);
  }
}

TEST_F(TradeTest, TheWindowSeesWhoHasLocked) {
  feed(TradeLocks{.ownLock = 1});
  EXPECT_EQ(player.m_Trade.m_nTradeLock, 1);
  EXPECT_EQ(player.m_Trade.m_nTradeDestLock, 0);
}

TEST_F(TradeTest, AnotherAmountNeedsAnotherAgreement) {
  // Both sides have locked and agreed. A new amount must withdraw both agreements, or a player
  // would be bound to a sum he has not seen.
  feed(TradeLocks{.ownLock = 1, .partnerLock = 1, .ownOk = 1, .partnerOk = 1});
  feed(MoneyChanged{.money = 100, .stored = 200, .trade = 150});
  EXPECT_EQ(player.m_Trade.m_nTradeState, 0);
  EXPECT_EQ(player.m_Trade.m_nTradeDestState, 0);
  EXPECT_EQ(items().GetEquipmentMoney(), 0);
  // Of the 150 on offer 100 are carried and 50 come out of the storage. That leaves 0 carried and
  // 200 - 50 = 150 in all.
  EXPECT_EQ(items().GetMoneyAmount(), 150) << "what isn't carried comes out of the storage";
}

TEST_F(TradeTest, AFailedTradeGivesEverythingBack) {
  for (const bool byState : {false, true}) {
    // The first round has ended the trade, so each round starts a new one. The offer of 700 leaves
    // 300 carried, and the failure must bring back 1000 carried and 1200 in all.
    feed(TradeStateChanged{.answer = 2, .partner = 300});
    feed(MoneyChanged{.money = 1000, .stored = 200, .trade = 700});
    EXPECT_EQ(items().GetEquipmentMoney(), 300);
    ASSERT_NE(put(potion(4), 0, 0, static_cast<int>(Place::PartnerOffer)), 0);
    if (byState) {
      // The end alone does not say how the trade went, so the client waits for a result. None
      // comes here, and after a little more than a second Active treats the trade as failed.
      feed(TradeStateChanged{.answer = 0});
      test.run(1.1f);
      player.Active();
    } else {
      feed(TradeResult{.value = 0});
    }
    EXPECT_EQ(items().GetEquipmentMoney(), 1000) << byState;
    EXPECT_EQ(items().GetMoneyAmount(), 1200) << byState;
    EXPECT_EQ(items().GetItemCount(), 0) << "the partner's things are his again";
    EXPECT_FALSE(player.CheckTrading());
  }
}

// Some servers send the end of a trade before its result.
TEST_F(TradeTest, OnlyTheResultSaysHowATradeHasEnded) {
  strCoreInfo["MSG_TRADE_SUCCESS"] = "Xong: %s";
  player.m_Trade.m_szName = "Mai";
  feed(MoneyChanged{.money = 300, .stored = 200});
  client.texts.clear();
  feed(TradeStateChanged{.answer = 0});
  // Too early to decide: the result may still follow. Taking the trade as failed here would tell
  // the player the wrong thing.
  player.Active();
  feed(TradeResult{.value = 1});
  // The result has also ended the waiting. Otherwise this later call would report a failure as
  // well, and there would be two texts.
  test.run(1.1f);
  player.Active();
  EXPECT_EQ(client.texts, std::vector<std::string>{"Xong: Mai"});
  EXPECT_EQ(items().GetEquipmentMoney(), 300);
}

TEST_F(TradeTest, ANewTradeDoesNotWaitForTheResultOfTheLastOne) {
  feed(TradeStateChanged{.answer = 0});
  // The new trade drops the wait that the end of the last one began. If it ran on, Active would
  // close the trade with 301 after a second.
  feed(TradeStateChanged{.answer = 2, .partner = 301});
  test.run(1.1f);
  player.Active();
  EXPECT_TRUE(player.CheckTrading());
  EXPECT_EQ(player.m_Trade.m_nTradeDest, 301);
}

TEST_F(TradeTest, WhatThePartnerOfferedComesFromTheServer) {
  ASSERT_NE(put(potion(4), 0, 0, static_cast<int>(Place::PartnerOffer)), 0);
  // After a success the partner's potion leaves the client's list instead of moving to the bag.
  // Keeping it would show it twice when the server sends it.
  feed(TradeResult{.value = 1});
  EXPECT_EQ(items().GetItemCount(), 0);
}

TEST_F(TradeTest, NothingIsUsedOrThrownAwayMeanwhile) {
  const int slot = put(potion(1), 0, 0);
  const request::UseItem use{{.kind = UiObject::kItem, .index = slot, .container = Container::kBag}};
  // The request is the same before and after the trade, so it is the trade alone that holds it
  // back.
  ask(use);
  put(potion(1), 0, 0, static_cast<int>(Place::Hand));
  EXPECT_EQ(player.ThrowAwayItem(), 0);
  EXPECT_EQ(newlySent(), Sent{});
  feed(TradeResult{.value = 1});
  ask(use);
  EXPECT_EQ(newlySent(), Sent{olderBytes(UseItem{.place = OwnItemsTest::kBag, .slot = slot})});
}

TEST_F(TradeTest, TheTradeKeyTakesBackOnlyAnOfferThatIsShown) {
  // Ends the trade of the fixture, because the key is tested outside a trade.
  feed(TradeResult{.value = 0});
  const struct {
    int sign;
    std::string sent;
  } cases[] = {{MenuState::kNone, olderBytes(OfferTrade{})},
               {MenuState::kTradeOpen, olderBytes(CloseTradeOffer{})},
               {MenuState::kTeamOpen, olderBytes(OfferTrade{})}};
  for (const auto& c : cases) {
    npc().SetMenuState(c.sign);
    ask(request::SwitchTradeSign{});
    EXPECT_EQ(newlySent(), Sent{c.sent}) << c.sign;
  }
}

TEST_F(TradeTest, WhoseOfferLedToATradeCanOfferAgainAtOnce) {
  feed(TradeResult{.value = 0});
  ask(request::SwitchTradeSign{});
  // The start of the trade answers the offer made before. If the client still waited for that
  // answer, the last press would send nothing.
  feed(TradeStateChanged{.answer = 2, .partner = 300});
  feed(TradeResult{.value = 0});
  newlySent();
  ask(request::SwitchTradeSign{});
  EXPECT_EQ(newlySent(), Sent{olderBytes(OfferTrade{})});
}

// ---- Throwing away

TEST_F(OwnItemsTest, LockedAndBoundItemsAreNotThrownAway) {
  const int slot = put(potion(1), 0, 0, static_cast<int>(Place::Hand));
  // The global permission lifts the ban on bound items, as the third case shows. It has no power
  // over a locked item, which stays even though it is allowed in the fourth.
  const struct {
    int bound, locked, boundAllowed;
    bool thrown;
  } cases[] = {{0, 0, 0, true}, {1, 0, 0, false}, {1, 0, 1, true}, {0, 1, 1, false}};
  for (const auto& c : cases) {
    Item[slot].Bound = c.bound;
    Item[slot].LockState = c.locked;
    _gameGlobalSet->ThrowAwayItem = c.boundAllowed;
    // Frees the item operations again, since a throw in an earlier round may still be waiting for
    // its answer. The potion stays in the hand until the server takes it, so one slot serves for
    // all cases.
    items().UnlockOperation();
    EXPECT_EQ(Player[1].ThrowAwayItem(), c.thrown) << &c - cases;
    EXPECT_EQ(newlySent(), c.thrown ? Sent{olderBytes(ThrowItem{})} : Sent{}) << &c - cases;
  }
}

}  // namespace
