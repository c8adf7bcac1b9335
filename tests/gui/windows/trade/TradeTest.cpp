/*
 * Plays the server's part against the trade table, the player's own stall and another player's
 * stall: messages are fed in, buttons are tapped by label, and outgoing packets are counted or
 * compared as hex. The constructor adds a partner and gives the player 20,000 silver. A trade
 * starts with begin(), which empties the sent list, so packet counts start from zero there. An own
 * stall takes priced goods first and then opens in two steps, with one OpenStallAnswer for each; a
 * stall that is selling refuses further changes by the player.
 */
#include "gui/windows/trade/ZELGuiOthersShopDialog.h"
#include "gui/windows/trade/ZELGuiShopDialog.h"
#include "gui/windows/trade/ZELGuiTrade.h"
#include "net/CGameState.h"
#include "protocol/Chat.h"
#include "protocol/MapScreen.h"
#include "protocol/Team.h"
#include "scene/ZELGameScene.h"
#include "tests/gui/windows/trade/ExchangeTest.h"

namespace {

// Appears as 07020000 in the expected packets, because numbers are sent with the low byte first.
constexpr uint32_t kPartner = 0x0207;

class TradeTest : public ExchangeTest {
 protected:
  TradeTest() {
    addCharacter(kPartner, "TiểuMai", 3, 3);
    ownSilver(20'000);
  }
  // Opens the table as the server does and drops whatever was sent before, so a test counts only
  // its own packets.
  ZELGuiTrade& begin() {
    feed(stBeginTradeUserCmd{.firstId = kOwnId, .secondId = kPartner});
    sent.clear();
    return *gui().window<ZELGuiTrade>();
  }
  static int phase() { return GetGameState().m_nTrade; }
};

TEST_F(TradeTest, RefusesAnotherPlayersRequestAndAnswersTheFirst) {
  addCharacter(5, "Mai", 4, 4);
  feed(TradeRequest{.askerId = kPartner, .askedId = kOwnId});
  feed(TradeRequest{.askerId = kPartner, .askedId = kOwnId});  // he has pressed twice
  EXPECT_TRUE(sent.empty());
  // While one question is open, a different asker is refused at once (answer byte 00), and the
  // open question still belongs to the first asker.
  feed(TradeRequest{.askerId = 5, .askedId = kOwnId});
  EXPECT_EQ(lastSentHex(), hex("1101 00000000 00 05000000 64000000"));
  ASSERT_TRUE(tap("Chấp nhận"));
  EXPECT_EQ(lastSentHex(), hex("1101 00000000 01 07020000 64000000"));
  EXPECT_EQ(allSent<TradeAnswer>().size(), 2u);
  // Accepting only sends the answer; the phase changes when the server's begin message arrives.
  EXPECT_EQ(phase(), CGameState::kNoTrade);
  feed(TradeRequest{.askerId = kPartner, .askedId = kOwnId});
  // The begin message also removes a question that is still open, since the trade it asks about is
  // already running.
  begin();  // both had asked
  EXPECT_FALSE(sees("muốn giao dịch với bạn"));
}

TEST_F(TradeTest, TheTableLiesAboveTheWindowsOfFixedBands) {
  // An opaque layer in the fixed panel band would swallow the tap if the table were placed below
  // it.
  kit::addDimmer(*scene().add(make<Layer>(), {}, zorder::kPanel), 255);
  begin();
  EXPECT_TRUE(tap("ownSilver"));
}

TEST_F(TradeTest, TheTableDoesNotCoverAnOpenQuestion) {
  gui().AddMessageBox("Vào đội?");
  begin();
  EXPECT_TRUE(tap("OK"));
}

TEST_F(TradeTest, TheQuestionComesBackAfterAnotherBoxAndEndsWithATrade) {
  feed(TradeRequest{.askerId = kPartner, .askedId = kOwnId});
  // Another box takes the question's place without counting as a refusal. Once that box is closed
  // the question returns and can still be answered.
  gui().AddMessageBox("Khác");
  EXPECT_EQ(lastSentHex(), "");
  ASSERT_TRUE(tap("OK") && tap("Từ chối"));
  EXPECT_EQ(lastSentHex(), hex("1101 00000000 00 07020000 64000000"));
  EXPECT_EQ(phase(), CGameState::kNoTrade);
}

TEST_F(TradeTest, TheQuestionWaitsBehindAnInvitationToATeamAndHasNoEnd) {
  feed(TradeRequest{.askerId = kPartner, .askedId = kOwnId});
  feed(TeamInvitation{.name = fixedText<32>("Lan")});
  EXPECT_FALSE(sees("muốn giao dịch với bạn"));
  ASSERT_TRUE(tap("Hủy"));
  // Waiting neither answers nor drops the question; it still takes the tap that follows.
  test.run(90);
  EXPECT_TRUE(allSent<TradeAnswer>().empty());
  ASSERT_TRUE(tap("Chấp nhận"));
  EXPECT_EQ(lastSentHex(), hex("1101 00000000 01 07020000 64000000"));
}

TEST_F(TradeTest, OffersAreDenseAndLimited) {
  ZELGuiTrade& table = begin();
  // Nine offers less one leave eight. Sword 10 makes nine and the fifteen after it make 24, which
  // is the limit, so sword 26 is refused.
  for (uint32_t id = 1; id <= 9; ++id) table.AddTradeItem(itemOf(id, kSword));
  table.RemoveTradeItem(3);
  EXPECT_EQ(lastSentHex(), hex("1109 00000000 64000000 03000000"));
  EXPECT_TRUE(table.AddTradeItem(itemOf(10, kSword)));
  EXPECT_EQ(toHex(sent.back().substr(0, 14)), hex("1108 00000000 64000000 0a000000"));
  // The message ends with the place of the offer. Sword 10 gets the one that follows the eight
  // remaining offers, not the gap that sword 3 left.
  EXPECT_EQ(toHex(sent.back().substr(1518)), "0001");
  for (uint32_t id = 11; id <= 25; ++id) EXPECT_TRUE(table.AddTradeItem(itemOf(id, kSword)));
  EXPECT_FALSE(table.AddTradeItem(itemOf(26, kSword)));
}

TEST_F(TradeTest, RefusesWhatCannotBeTraded) {
  ZELGuiTrade& table = begin();
  table.AddTradeItem(itemOf(1, kSword));
  _Object locked = itemOf(2, kSword);
  locked.locked = 1;
  // In turn: an item already on the table, a locked one, two base items that may not be traded, a
  // worn one, and silver. None of them sends a packet, so the first sword's offer remains the only
  // one.
  for (const _Object& item : {itemOf(1, kSword), locked, itemOf(3, kArrows), itemOf(4, kQuestItem),
                              itemOf(5, kSword, 1, wornLocation(3)), itemOf(6, ItemId::Silver)})
    EXPECT_FALSE(table.AddTradeItem(item)) << +item.thisId;
  EXPECT_EQ(sent.size(), 1u);
  // Silver is refused as an item, but the attempt opens the money prompt instead.
  EXPECT_TRUE(sees("Đang có: "));
}

TEST_F(TradeTest, SilverIsLimitedToThePurseAndCanBeWithdrawn) {
  begin().OpenMoneyInput();
  // 2 đĩnh and 1 đồng are 2 × 10,000 + 1 = 20,001, one more than the purse holds. Nothing is sent
  // and the prompt stays open for the next input.
  enterMoney({"2", "0", "1"});
  EXPECT_TRUE(sent.empty());
  enterMoney({"1", "0", "5"});
  ASSERT_TRUE(tap("ownSilver"));
  // A zero amount is sent as an offer with count 0, which takes the silver back; no withdrawal
  // message is used for it.
  enterMoney({"0", "0", "0"});
  const auto offers = allSent<TradeOffer>();
  ASSERT_EQ(offers.size(), 2u);
  EXPECT_EQ(+offers[0].item.thisId, kPurseId);
  EXPECT_EQ(+offers[0].item.count, 10'005u);
  EXPECT_EQ(+offers[1].item.count, 0u);
}

TEST_F(TradeTest, NothingChangesOnceThePartnerHasConfirmed) {
  ZELGuiTrade& table = begin();
  // A confirmation that carries the player's own number does not lock the table, so the sword can
  // still be added. The one from the partner below does lock it.
  feed(TradeConfirmed{.value = kOwnId});
  EXPECT_TRUE(table.AddTradeItem(itemOf(1, kSword)));
  table.OpenMoneyInput();
  feed(TradeConfirmed{.value = kPartner});
  enterMoney({"1", "0", "0"});
  table.RemoveTradeItem(1);
  table.AddTradeItem(itemOf(2, kSword));
  // Only the sword offered before the partner's confirmation went out; the money, the removal and
  // the second sword sent nothing.
  EXPECT_EQ(sent.size(), 1u);
  ASSERT_TRUE(tap("Xác nhận"));
  EXPECT_EQ(lastSentHex(), hex("1105 00000000 64000000"));
}

TEST_F(TradeTest, ShowsThePartnersOffer) {
  own(itemOf(7, kSword));  // some servers count each player's items from 1
  ZELGuiTrade& table = begin();
  feed(TradeOffer{.ownerId = kOwnId, .item = itemOf(7, kHat)});  // some servers write the receiver's number
  // A later silver offer replaces the earlier one, so the sum is 300 and not 800. Silver goes to
  // the money field and is not listed as an item.
  for (const uint32_t amount : {500u, 300u}) feed(TradeOffer{.item = itemOf(8, ItemId::Silver, amount)});
  EXPECT_TRUE(table.find("Nón lá"));
  EXPECT_FALSE(table.find("Bạc"));
  EXPECT_EQ(table.GetMoney(ZELGuiTrade::kPartnerMoney), 300u);
  feed(TradeWithdrawal{.ownerId = kOwnId, .itemId = 7});
  EXPECT_FALSE(table.find("Nón lá"));
}

TEST_F(TradeTest, OnlyWhatThePlayerHasSeenCanBeConfirmed) {
  // Three ways for the partner to alter the offer after the player has confirmed it: a new item,
  // another amount of silver, and a withdrawal.
  const std::function<void()> changes[] = {
      [&] { feed(TradeOffer{.ownerId = kPartner, .item = itemOf(7, kHat)}); },
      [&] { feed(TradeOffer{.ownerId = kPartner, .item = itemOf(8, ItemId::Silver, 5)}); },
      [&] { feed(TradeWithdrawal{.ownerId = kPartner, .itemId = 6}); }};
  for (const auto& change : changes) {
    begin();
    feed(TradeOffer{.ownerId = kPartner, .item = itemOf(6, kSword)});
    feed(TradeOffer{.ownerId = kPartner, .item = itemOf(8, ItemId::Silver, 3)});
    // The partner's offer has only just changed, so this tap must not confirm; the result of tap()
    // is left unchecked because only the missing packet matters. After the pause the same button
    // works.
    tap("Xác nhận");
    EXPECT_TRUE(sent.empty());
    test.run(3);
    ASSERT_TRUE(tap("Xác nhận"));
    // Repeating the same amount is no change, so the confirmation stands. A real change afterwards
    // cancels the whole trade with 1106, as the confirmed offer no longer exists.
    feed(TradeOffer{.ownerId = kPartner, .item = itemOf(8, ItemId::Silver, 3)});
    EXPECT_EQ(allSent<TradeConfirmed>().size(), 1u);
    EXPECT_EQ(phase(), CGameState::kTradeOpen) << "the same silver again";
    change();
    EXPECT_EQ(lastSentHex(), hex("1106 00000000 64000000")) << "what was confirmed has changed";
    EXPECT_EQ(phase(), CGameState::kNoTrade);
  }
}

TEST_F(TradeTest, ALostConnectionLeavesNoWindowAndNoPhase) {
  // The reference keeps the window alive after abandon() has closed it, so that its visibility can
  // still be read.
  const RefPtr<ZELGuiTrade> table = &begin();
  table->OpenMoneyInput();
  ZELGuiTrade::abandon();
  EXPECT_FALSE(table->isVisible());
  EXPECT_FALSE(sees("Đang có: "));
  EXPECT_EQ(phase(), CGameState::kNoTrade);
}

TEST_F(TradeTest, TheEndOfATradeClosesItsPromptAndHidesTheBag) {
  // Either of the two closing messages must clean up fully. The second round also shows that a new
  // trade can begin after the first has ended.
  for (const char* end : {"1106 00000000", "1107 00000000"}) {
    begin().OpenMoneyInput();
    feedBytes(fromHex(end));
    EXPECT_FALSE(sees("Đang có: ")) << end;
    EXPECT_EQ(phase(), CGameState::kNoTrade);
    const Node* const bag = scene().child("bag");
    ASSERT_TRUE(bag);
    EXPECT_FALSE(bag->isVisible());
  }
}

TEST_F(TradeTest, TheServersAnswerToItsEndLeavesTheBagThatWasOpenedSince) {
  begin();
  scene().openInventory();  // closes the bag, so that only the trade has a cross
  ASSERT_TRUE(tap("close"));
  EXPECT_FALSE(ZELGuiTrade::running());
  scene().openInventory();
  // The trade ended on the client as soon as its cross was tapped. This late answer finds no trade
  // running and must not hide the bag a second time.
  feed(TradeCancelled{});
  EXPECT_TRUE(scene().child("bag")->isVisible());
}

// ---- The own stall

TEST_F(TradeTest, APricePromptLeftOpenCannotChangeASellingStall) {
  ZELGuiShopDialog& stall = *gui().AddShop(true);
  stall.AddItem(own(itemOf(2, kHat, 1, mainBagLocation({1, 0}))), 7);
  // Leaves the sword's price prompt open while the stall starts selling. The price entered later
  // must be dropped, because the server has already received the list of goods.
  stall.RequestAddFromBag(own(itemOf(1, kSword)));
  feed(OpenStallAnswer{});
  ASSERT_TRUE(tap("Hủy"));  // the advert prompt
  enterMoney({"1", "0", "0"});
  EXPECT_FALSE(stall.IsItemIn(1));
}

TEST_F(TradeTest, StallPricesMustFitAndAreSentOnce) {
  ZELGuiShopDialog& stall = *gui().AddShop(true);
  stall.RequestAddFromBag(own(itemOf(1, kSword)));
  enterMoney({"0", "0", "0"});
  // 429,496 × 10,000 + 72 × 100 + 96 is 4,294,967,296, one more than 32 bits hold, and would wrap
  // to 0. With 95 at the end it is the largest price that fits, sent as ffffffff.
  enterMoney({"429496", "72", "96"});
  EXPECT_FALSE(stall.IsItemIn(1));
  enterMoney({"429496", "72", "95"});
  sent.clear();
  ASSERT_TRUE(tap("stallAction"));
  feed(OpenStallAnswer{});
  feed(OpenStallAnswer{});
  // The tap sends the first request. The first answer brings out the price list and the second
  // request, 1110; the second answer sends nothing more and marks the shop as open.
  ASSERT_EQ(sent.size(), 3u);
  EXPECT_EQ(toHex(sent[1]), hex("111d 00000000 0100 01000000 ffffffff 00 00"));
  EXPECT_EQ(toHex(sent[2]), hex("1110 00000000"));
  EXPECT_TRUE(player().m_shopOpen);
}

TEST_F(TradeTest, WhatChangesAfterItWasPricedLeavesTheStall) {
  ZELGuiShopDialog& stall = *gui().AddShop(true);
  // A stack that grows, an item put on and an item moved to storage all lose their place in the
  // stall, since the price was set for goods in the bag of at most that size.
  for (const _Object& changed : {itemOf(1, kHat, 50), itemOf(1, kHat, 10, wornLocation(EquipCell::Head)),
                                 itemOf(1, kHat, 10, {LocationType::Storage, 0, 0, 0})}) {
    stall.AddItem(own(itemOf(1, kHat, 10)), 5);
    own(itemOf(1, kHat, 10, mainBagLocation({4, 2})));
    EXPECT_TRUE(stall.IsItemIn(1)) << "it only lies elsewhere";
    own(itemOf(1, kHat, 9));
    EXPECT_TRUE(stall.IsItemIn(1)) << "a smaller stack keeps its price";
    own(changed);
    EXPECT_FALSE(stall.IsItemIn(1));
    EXPECT_TRUE(sees("Nón lá đã thay đổi nên không còn được bày bán."));
  }
  stall.RequestAddFromBag(own(itemOf(1, kHat, 50)));
  EXPECT_TRUE(sees("Vui lòng nhập giá Nón lá (50)")) << "the former price was that of 10";
}

TEST_F(TradeTest, AStackThatGrowsAsTheStallOpensIsNotSold) {
  ZELGuiShopDialog& stall = *gui().AddShop(true);
  stall.AddItem(own(itemOf(1, kHat, 10)), 5);
  stall.AddItem(own(itemOf(2, kSword, 1, mainBagLocation({1, 0}))), 7);
  sent.clear();
  // Passed straight to the scene so that the stack grows and the answer arrives before a frame can
  // tidy the stall. The list must be checked again as it is sent: only item 2 at price 7 may be in
  // it.
  scene().processPacket(
      MessageBuilder(stRefCountObjectPropertyUserCmd{.thisId = 1, .count = 50}).message());  // in one frame
  feed(OpenStallAnswer{});
  EXPECT_EQ(toHex(sent.at(0)), hex("111d 00000000 0100 02000000 07000000 00 00"));
  stall.finishSell();

  stall.AddItem(own(itemOf(1, kHat, 10)), 5);
  scene().processPacket(MessageBuilder(stRefCountObjectPropertyUserCmd{.thisId = 1, .count = 50}).message());
  feed(OpenStallAnswer{});
  // The grown stack was the only item on offer, so the stall gives up and sends 1111 instead of an
  // empty list.
  EXPECT_FALSE(stall.isSelling()) << "nothing is left";
  EXPECT_EQ(lastSentHex(), hex("1111 00000000"));
}

TEST_F(TradeTest, AShopHidesThePreparedStallAndKeepsItsGoods) {
  ZELGuiShopDialog& stall = *gui().AddShop(true);
  stall.AddItem(own(itemOf(1, kSword)), 5);
  // A shop and the stall being prepared are not shown together; the stall is only hidden, and its
  // prices survive.
  gui().AddNpcTrade(0);
  EXPECT_FALSE(stall.isVisible());
  EXPECT_TRUE(stall.IsItemIn(1));
}

TEST_F(TradeTest, ASellingStallKeepsItsGoodsAndAdvertises) {
  ZELGuiShopDialog& stall = *gui().AddShop(true);
  stall.AddItem(own(itemOf(1, kSword)), 5);
  feed(OpenStallAnswer{});
  EXPECT_FALSE(stall.AddItem(own(itemOf(2, kHat, 1, mainBagLocation({1, 0}))), 5));
  EXPECT_FALSE(stall.RemoveItem(1));
  ASSERT_TRUE(fill("input", "Rẻ đây"));
  ASSERT_TRUE(tap("Xác nhận"));
  // The advert repeats on a timer: one goes out within these 31 seconds and a second within the 31
  // further below.
  for (int second = 0; second < 31; ++second) test.frame(1);
  const auto adverts = allSent<ChatRequest>();
  ASSERT_EQ(adverts.size(), 1u);
  // The chat packet is found by its length of 319 bytes. The count checked just above makes sure
  // there is one, as the result of find() is used without a test for the end. The name starts at
  // byte 31 and the text at 63, so the name has 32 bytes.
  const std::string advert = *std::ranges::find(sent, 319u, &std::string::size);
  EXPECT_EQ(toHex(advert.substr(0, 26)), hex("0e01 00000000 19000000 01000000 01000000 00000000 64000000"));
  EXPECT_STREQ(&advert[31], kOwnName);
  EXPECT_STREQ(&advert[63], "Rẻ đây");
  player().RemoveItem(1);
  test.frame();
  EXPECT_FALSE(stall.IsItemIn(1));
  for (int second = 0; second < 31; ++second) test.frame(1);
  EXPECT_EQ(allSent<ChatRequest>().size(), 2u) << "the text may also say what he buys";
  stall.finishSell();
  EXPECT_EQ(lastSentHex(), hex("1111 00000000"));
}

TEST_F(TradeTest, WhatChangesInAnOpenStallStaysUntilTheServerTakesItOff) {
  ZELGuiShopDialog& stall = *gui().AddShop(true);
  stall.AddItem(own(itemOf(1, kHat, 10)), 5);
  feed(OpenStallAnswer{});
  // In a selling stall a smaller stack is no reason to take the item off; that is left to the
  // server's StallItemGone.
  own(itemOf(1, kHat, 8));
  EXPECT_TRUE(stall.IsItemIn(1));
  feed(StallItemGone{.value = 1});
  EXPECT_FALSE(stall.IsItemIn(1));
}

TEST_F(TradeTest, AStallMayOpenWithoutGoodsToCallOutWhatItsOwnerBuys) {
  gui().AddShop(true);
  // Gives the player a walk to finish, which opening the stall has to cancel.
  player().m_pathQueue = {player().position() + Vec2{5000, 0}};
  ASSERT_TRUE(tap("stallAction"));
  feed(OpenStallAnswer{});
  EXPECT_TRUE(gui().window<ZELGuiShopDialog>()->isSelling());
  EXPECT_TRUE(player().m_pathQueue.empty()) << "he stays where it is";
  ASSERT_TRUE(fill("input", "Mua nhân sâm") && tap("Xác nhận"));
  for (int second = 0; second < 31; ++second) test.frame(1);
  EXPECT_EQ(allSent<ChatRequest>().size(), 1u);
}

TEST_F(TradeTest, ARefusedStallLeavesThePlayerFreeToWalk) {
  ZELGuiShopDialog& stall = *gui().AddShop(true);
  stall.AddItem(own(itemOf(1, kSword)), 5);
  feed(OpenStallAnswer{});
  // The player is held in place from the first answer on, before the second request is granted. A
  // refusal of that second request must therefore release him again.
  EXPECT_FALSE(player().mayWalk());
  feed(OpenStallAnswer{.value = 1});  // to the second request
  EXPECT_TRUE(player().mayWalk());
}

TEST_F(TradeTest, AStallThatTheServerClosesNoLongerSells) {
  ZELGuiShopDialog& stall = *gui().AddShop(true);
  stall.AddItem(own(itemOf(1, kSword)), 5);
  feed(OpenStallAnswer{});
  ASSERT_TRUE(fill("input", "Rẻ đây") && tap("Xác nhận"));
  // The end of the stall state, sent by the server, stops both selling and adverts, but the priced
  // goods stay in the window.
  feed(StateEnds{.type = MapEntityType::Character, .tempId = kOwnId, .state = State::Stall});
  sent.clear();
  for (int second = 0; second < 31; ++second) test.frame(1);
  EXPECT_FALSE(stall.isSelling());
  EXPECT_TRUE(allSent<ChatRequest>().empty()) << "the advert";
  EXPECT_TRUE(stall.IsItemIn(1));
}

TEST_F(TradeTest, AStallThatTheServerClosesForAJourneyKeepsItsGoods) {
  ZELGuiShopDialog& stall = *gui().AddShop(true);
  stall.AddItem(own(itemOf(1, kSword)), 5);
  feed(OpenStallAnswer{});
  feed(StateEnds{.type = MapEntityType::Character, .tempId = kOwnId, .state = State::Stall});
  // The change of map comes right after the state has ended and must not empty the stall, which is
  // closed by then but still holds its goods.
  enterMap("dongjiao", 45, 50);
  test.run(2);
  EXPECT_FALSE(stall.isSelling());
  EXPECT_TRUE(stall.IsItemIn(1));
}

TEST_F(TradeTest, AStallWhoseStateIsRenewedAtTheSecondRequestGoesOnSelling) {
  ZELGuiShopDialog& stall = *gui().AddShop(true);
  stall.AddItem(own(itemOf(1, kSword)), 5);
  feed(OpenStallAnswer{});
  feed(StateEnds{.type = MapEntityType::Character, .tempId = kOwnId, .state = State::Stall});
  // The state ends and starts again within one opening, so an end on its own must not close the
  // stall at once.
  feed(StateStarts{.type = MapEntityType::Character, .tempId = kOwnId, .state = State::Stall});
  test.run(2);
  EXPECT_TRUE(stall.isSelling());
  ASSERT_TRUE(fill("input", "Rẻ đây") && tap("Xác nhận"));
  player().RemoveItem(1);  // this server takes it out of the bag while it is on sale
  sent.clear();
  for (int second = 0; second < 31; ++second) test.frame(1);
  EXPECT_EQ(allSent<ChatRequest>().size(), 1u);
}

TEST_F(TradeTest, AStallLostWithTheConnectionIsReported) {
  for (const bool isSame : {true, false}) {
    gui().AddShop(true)->AddItem(own(itemOf(1, kSword)), 5);
    feed(OpenStallAnswer{});
    enterAgain(false, isSame ? kOwnName : "Hoa");
    bool told = false;
    // The notice may come some time after the entry, so up to 20 steps of half a second are
    // allowed. Only the character who owned the stall is told; for another name all ten seconds
    // pass without it.
    for (int i = 0; i < 20 && !told; ++i) {
      test.run(0.5f);
      told = sees("Sạp hàng đã đóng vì mất kết nối");
    }
    EXPECT_EQ(told, isSame) << screenTexts();
  }
}

TEST_F(TradeTest, TheGoodsOfALostStallAreThereAgainWithTheirPrices) {
  ZELGuiShopDialog& stall = *gui().AddShop(true);
  stall.AddItem(own(itemOf(1, kSword)), 5);
  stall.AddItem(own(itemOf(2, kHat, 1, mainBagLocation({1, 0}))), 7);
  feed(OpenStallAnswer{});
  ASSERT_TRUE(fill("input", "Rẻ đây") && tap("Xác nhận"));
  enterAgain(true);
  own(itemOf(2, kHat, 1, mainBagLocation({1, 0})));  // the sword has been sold
  gui().AddShop(true);
  sent.clear();
  feed(OpenStallAnswer{});
  // Only the hat is back in the bag, so the list names item 2 at its old price of 7. The sword is
  // left out although its price had been kept too.
  EXPECT_EQ(toHex(sent.at(0)), hex("111d 00000000 0100 02000000 07000000 00 00"));
  EXPECT_TRUE(sees("Rẻ đây")) << screenTexts();
}

// ---- Another player's stall

TEST_F(TradeTest, BuysOnlyWhatTheQuestionNamed) {
  const StallItem asked{itemOf(7, kHat), 20'000, 2, 1};
  // While the question is open, the goods change in price, then in item number, then not at all.
  // Only the last round may buy; the check at the top of the loop proves that the rounds before it
  // sent nothing.
  const StallItem changes[] = {{itemOf(7, kHat), 20'001, 2, 1}, {itemOf(8, kHat), 20'000, 2, 1}, asked};
  ZELGuiShopDialog::OnOpenShop(kPartner);
  EXPECT_EQ(lastSentHex(), hex("1114 00000000 07020000"));
  sent.clear();
  for (const StallItem& change : changes) {
    EXPECT_TRUE(sent.empty());
    feed(stAddObjectSellUserCmd{.goods = asked});
    ASSERT_TRUE(tap("Nón lá") && tap("Mua")) << screenTexts();
    feed(stAddObjectSellUserCmd{.goods = change});
    ASSERT_TRUE(tap("Đồng ý"));
  }
  EXPECT_EQ(lastSentHex(), hex("1115 00000000 07020000 07000000"));
}

TEST_F(TradeTest, AStallClosesWhenItsOwnerLeavesTheGame) {
  feed(StateStarts{.type = MapEntityType::Character, .tempId = kPartner, .state = State::Stall});
  ZELGuiShopDialog::OnOpenShop(kPartner);
  ASSERT_TRUE(sees("Gian hàng của TiểuMai"));
  // With the owner gone from the scene there is nobody left to buy from, so his stall window
  // closes as well.
  scene().RemoveCharacter(kPartner);
  EXPECT_FALSE(sees("Gian hàng của TiểuMai"));
}

TEST_F(TradeTest, AStallSkipsBadGoodsAndStaysOpenWhileLoading) {
  ZELGuiShopDialog::OnOpenShop(kPartner);
  auto& stall = *gui().window<ZELGuiOthersShopDialog>();
  const StallItem hat{itemOf(7, kHat), 1, 6, 5}, outside{itemOf(8, kSword), 1, 7, 0};
  // The count promises two goods but only one follows, so the whole list is dropped, including the
  // hat that did arrive.
  feed(MessageBuilder(stAddObjectSellListUserCmd{.count = 2}).add(hat));
  EXPECT_FALSE(stall.find("Nón lá"));
  // Here the length is right and only one place is bad: column 7 lies outside the grid, while the
  // hat in column 6, row 5 is still shown.
  feed(MessageBuilder(stAddObjectSellListUserCmd{.count = 2}).add(outside).add(hat));
  EXPECT_TRUE(stall.find("Nón lá"));
  EXPECT_FALSE(stall.find("Kiếm sắt"));
  feed(StallItemGone{.value = 7});
  EXPECT_FALSE(stall.find("Nón lá")) << "somebody else has bought it";
  // Closing has no effect until StallLoaded arrives, and opening a stall is refused meanwhile; the
  // same button works afterwards.
  ASSERT_TRUE(tap("Đóng"));
  EXPECT_FALSE(ZELGuiShopDialog::OnOpenShop(kPartner));
  feed(StallLoaded{});
  ASSERT_TRUE(tap("Đóng"));
  EXPECT_FALSE(stall.isVisible());
}

}  // namespace
