// The item windows of the plain edition open with the sample data, and close.
#include <gtest/gtest.h>

#include "engine/widget/Finder.h"
#include "net/CSocketClient.h"
#include "older/windows/OlderGame.h"
#include "older/windows/items/ItemLook.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/items/KuiItemEx.h"
#include "older/windows/items/KuiItemdesc.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/items/KItem.h"
#include "older/world/items/MagicDesc.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Records.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/Requests.h"
#include "protocol/older/Trades.h"

namespace {

// Opens each window through the call that the game world offers for it, and checks its slot and
// the counter of open windows. The counter has to be back at 0 after each case, or the next one
// would start from a wrong number.
TEST(PlainItemWindows, OpenAndClose) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter({.peaceful = true});  // nobody buys at the market in a fight
  KUiPlayerItem partner{.name = "Mai", .id = OlderEntry::kOwnId, .index = 1};
  struct Case {
    const char* name;
    // A reference, so a case names the very slot that the world is asked about.
    const DialogSlot& slot;
    std::function<void(KgameWorld&)> open;
  } const cases[] = {
      {"storage", slot::kStorage, [](KgameWorld& world) { world.openStorebox(); }},
      {"shop", slot::kNpcShop, [](KgameWorld& world) { world.openNpcshop(0); }},
      {"market", slot::kMarket, [](KgameWorld& world) { world.mQizCallback(nullptr); }},
      {"companion bag", slot::kCompanionBag, [](KgameWorld& world) { world.mItemExCallback(nullptr); }},
      {"own stall", slot::kOwnStall, [](KgameWorld& world) { world.playerSellCallback(nullptr); }},
      {"gift", slot::kGive, [](KgameWorld& world) { world.openGive("text", "title", 1, "", ""); }},
      {"stall", slot::kOthersStall, [&](KgameWorld& world) { world.OpenPlayerShopDialog(&partner); }},
      {"trade", slot::kTrade, [&](KgameWorld& world) { world.OpenPlayerTradeDialog(&partner); }},
  };
  for (const Case& c : cases) {
    c.open(game.world());
    game.test.frame();
    EXPECT_TRUE(game.world().isOpen(c.slot)) << c.name;
    game.world().close(c.slot);
    // The bag is closed too, since a window that deals with items may have opened it and it would
    // still be counted.
    game.world().close(slot::kBag);
    game.test.frame();
    EXPECT_EQ(nOpenUiState, 0) << c.name;
  }
}

TEST(PlainItemWindows, ANumberCanBeTypedWhileTheGoodsAreDescribed) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter({.peaceful = true});
  game.world().openNpcshop(0);
  ASSERT_TRUE(game.tap("goods_0"));
  // Looked up after the goods were tapped, so the field must be there while their description is
  // open. The tap has to give it the focus, as the typed 5 must arrive in the request.
  const Node* const count = engine::findOnScreen("count");
  ASSERT_TRUE(count);
  game.test.tap(engine::centerOf(*count));
  game.test.type("5");
  ASSERT_TRUE(game.tap("buy")) << game.screenTexts();
  ASSERT_EQ(game.requests<BuyItem>().size(), 1u);
  EXPECT_EQ(uint32_t{game.requests<BuyItem>()[0].count}, 5u);
}

// The test feeds no reply after "confirm": the colour has to come from what the client itself
// notes about the price.
TEST(PlainItemWindows, AnItemIsMarkedAsSoonAsItHasAPrice) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter({.peaceful = true});
  game.feedBytes(OlderItem{}.message());
  game.world().playerSellCallback(nullptr);
  // SearchID turns the server's id of an item into its index in Item, which is what the windows
  // work with.
  const std::string picture = itemLook::pictureOf(Item[Player[1].m_ItemList.SearchID(OlderItem{}.id)]);
  ASSERT_TRUE(game.tap(picture) && game.tap("price") && game.fill("amount", "300") && game.tap("confirm"))
      << game.screenTexts();
  const Node* const cell = game.find(picture);
  ASSERT_TRUE(cell);
  EXPECT_EQ(cell->color(), itemLook::colorOf(itemLook::State::Priced).rgb());
}

TEST(PlainItemWindows, AStallKeepsItsName) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter({.peaceful = true});
  game.feedBytes(OlderItem{}.message());
  // The price is written straight into the item, because a stall without a priced item doesn't
  // open.
  Item[Player[1].m_ItemList.SearchID(OlderItem{}.id)].StallPrice = 300;
  game.world().playerSellCallback(nullptr);
  // The field is called "amount" here too, though it takes the name.
  ASSERT_TRUE(game.tap("name") && game.fill("amount", "Hang re") && game.tap("confirm"))
      << game.screenTexts();
  game.world().close(slot::kOwnStall);  // as a lost connection does
  // The name is not typed again, so the request below can only carry it if it outlived the first
  // window.
  game.world().playerSellCallback(nullptr);
  ASSERT_TRUE(game.tap("open")) << game.screenTexts();
  ASSERT_EQ(game.requests<OpenStall>().size(), 1u);
  EXPECT_EQ(game.requests<OpenStall>()[0].name.text(), "Hang re");
}

TEST(VietnameseItemWindows, AStallIsAskedForTwice) {
  OlderSampleGame game;
  game.enter({.peaceful = true});
  game.feedBytes(OlderItem{}.message());
  // Gives the stall something to sell without going through the price box.
  Item[Player[1].m_ItemList.SearchID(OlderItem{}.id)].StallPrice = 300;
  game.world().mItemsCallback(nullptr);
  ASSERT_TRUE(game.tap("stall") && game.tap("confirm")) << game.screenTexts();
  EXPECT_EQ(game.requests<OpenStall>().size(), 2u)
      << "at the first request, a server may only seat the character";
}

// Tries to offer the same item in three situations: the partner has locked the trade, the money
// was chosen after the item, and the item itself is locked. The requests are counted from the
// start of the test, so the one offer that succeeds has to come last.
TEST(PlainItemWindows, AProtectedItemIsNotTraded) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter({.peaceful = true});
  game.feedBytes(OlderItem{}.message());
  KItem& item = Item[Player[1].m_ItemList.SearchID(OlderItem{}.id)];
  // Opens the trade; the partner uses the sample character's own id.
  game.feed(TradeStateChanged{.answer = 2, .partner = OlderEntry::kOwnId});
  game.feed(TradeLocks{.partnerLock = 1});
  ASSERT_TRUE(game.tap(itemLook::pictureOf(item)) && game.tap("ui/btn/fz01.png"));
  EXPECT_TRUE(game.requests<MoveItemByItself>().empty()) << "the partner has agreed to what lies there";
  // A refusal may leave a message box, which would lie over the next taps.
  game.world().close(slot::kMessageBox);
  // Takes back the partner's lock, so the next refusal can only come from the tap on the money.
  game.feed(TradeLocks{});
  ASSERT_TRUE(game.tap(itemLook::pictureOf(item)) && game.tap("money") && game.tap("ui/btn/fz01.png"));
  EXPECT_TRUE(game.requests<MoveItemByItself>().empty()) << "who has turned to the money offers no item";
  game.world().close(slot::kMessageBox);
  // The locked state goes first and expects 0 requests, the free one then expects 1. In the other
  // order the locked pass would still find the earlier request.
  for (const int lock : {ItemBinding::kByPlayer, ItemBinding::kNone}) {
    item.LockState = lock;
    ASSERT_TRUE(game.tap(itemLook::pictureOf(item)) && game.tap("ui/btn/fz01.png")) << game.screenTexts();
    EXPECT_EQ(game.requests<MoveItemByItself>().size(), lock == ItemBinding::kNone ? 1u : 0u);
    game.world().close(slot::kMessageBox);
  }
}

TEST(PlainItemWindows, AnItemIsDraggedIntoTheCompanionsBag) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter({.peaceful = true});
  game.feedBytes(OlderItem{}.message());
  game.world().mItemExCallback(nullptr);
  game.world().mItemsCallback(nullptr);
  // The node is used in both passes. That works because the test feeds no message that the item
  // has moved, so it stays in the bag.
  const Node* const item =
      game.find(itemLook::pictureOf(Item[Player[1].m_ItemList.SearchID(OlderItem{}.id)]));
  const auto* const companion = game.world().dialog<KuiItemEx>(slot::kCompanionBag);
  ASSERT_TRUE(item && companion);
  // While m_ExItemId is 0 the companion's bag is locked: the drop sends nothing and opens a
  // message box. With 1 the same drag sends the move and opens none.
  for (const bool isUnlocked : {false, true}) {
    Player[1].npc().m_ExItemId = isUnlocked;
    game.test.press(engine::centerOf(*item));
    game.test.drag(engine::centerOf(companion->panel()));
    game.test.lift();
    EXPECT_EQ(game.requests<MoveItemByItself>().size(), isUnlocked ? 1u : 0u);
    EXPECT_EQ(game.world().isOpen(slot::kMessageBox), !isUnlocked);
    game.world().close(slot::kMessageBox);
  }
  // The target must be the companion's room, and a drop outside the bag's own window must not
  // count as throwing the item away.
  EXPECT_EQ(int{game.requests<MoveItemByItself>().back().room}, infoOf(Place::Companion)->room);
  EXPECT_TRUE(game.requests<ThrowItem>().empty());
  EXPECT_FALSE(game.world().dialog<KuiItem>(slot::kBag)->grid().chosen())
      << "the keys beside the bag act on the one that was tapped";
}

// The sell key belongs to the bag but depends on another window. It appears with the market, stays
// when the chat is opened as well, and goes when the market is closed.
TEST(PlainItemWindows, TheBagOffersWhatTheWindowBesideItTakes) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter({.peaceful = true});
  KgameWorld& world = game.world();
  world.mItemsCallback(nullptr);
  EXPECT_FALSE(game.sees("Btn_Sell"));
  world.mQizCallback(nullptr);
  EXPECT_TRUE(game.sees("Btn_Sell"));
  world.playerfunCallback(nullptr);
  EXPECT_TRUE(game.sees("Btn_Sell")) << "the chat";
  world.close(slot::kMarket);
  EXPECT_FALSE(game.sees("Btn_Sell"));
}

TEST(ItemDescriptions, LieAboveWindowsThatWereOpenedAfterTheBag) {
  // One maker for each edition. The second lambda names its return type, as it would otherwise
  // return a KgameWorldVN pointer and not fit the array.
  KgameWorld* (*const editions[])() = {[] { return make<KgameWorld>(); },
                                       []() -> KgameWorld* { return make<KgameWorldVN>(); }};
  for (const auto& edition : editions) {
    OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, edition);
    game.enter({.peaceful = true});
    game.feedBytes(OlderItem{}.message());
    game.world().mItemsCallback(nullptr);
    // The character's window is opened last, so at first it lies above both the bag and the
    // skills.
    game.world().mSkillsCallback(nullptr);
    game.world().mRoleStatusCallback(nullptr);
    KuiItem* const bag = game.world().dialog<KuiItem>(slot::kBag);
    ASSERT_TRUE(bag);
    // Later children lie above earlier ones, so a greater position means further to the front. The
    // list is stored once because the two iterators can only be compared within the same range.
    const auto isAboveCharacter = [&](const Node* window) {
      const auto windows = game.world().children();
      return std::ranges::find(windows, window) >
             std::ranges::find(windows, game.world().dialog(slot::kCharacter));
    };
    // Touching an item must raise the whole bag, or its description would open behind the
    // character's window.
    bag->onTouchItem(*bag->grid().cellOf(Player[1].m_ItemList.SearchID(OlderItem{}.id)));
    EXPECT_TRUE(isAboveCharacter(bag));
    // The window is open but covered, so the call must raise it instead of closing it.
    game.world().mSkillsCallback(nullptr);
    EXPECT_TRUE(isAboveCharacter(game.world().dialog(slot::kSkills))) << "its key brings it back";
    game.world().mTeamCallback(nullptr);
    // Covers the team's window on purpose; the second call must then bring it back just as with
    // the skills.
    game.world().dialog(slot::kCharacter)->bringToFront();
    game.world().mTeamCallback(nullptr);
    EXPECT_TRUE(isAboveCharacter(game.world().dialog(slot::kTeam)));
  }
}

TEST(ItemDescriptions, LetATouchOnAnotherItemChooseIt) {
  KgameWorld* (*const editions[])() = {[] { return make<KgameWorld>(); },
                                       []() -> KgameWorld* { return make<KgameWorldVN>(); }};
  for (const auto& edition : editions) {
    OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, edition);
    game.enter({.peaceful = true});
    // Two items with neighbouring ids; the second lies at y = 3, so that each has a cell of its
    // own.
    const OlderItem upper, lower{.id = upper.id + 1, .y = 3};
    for (const OlderItem& item : {upper, lower}) game.feedBytes(item.message());
    game.world().mItemsCallback(nullptr);
    KuiItem* const bag = game.world().dialog<KuiItem>(slot::kBag);
    ASSERT_TRUE(bag);
    // Taps the item's cell and tells whether it is now the chosen one. A frame runs first, and the
    // cell is looked up again for each touch.
    const auto touch = [&](const OlderItem& item) {
      game.test.frame();
      OlderCell* const cell = bag->grid().cellOf(Player[1].m_ItemList.SearchID(item.id));
      game.test.tap(engine::centerOf(*cell));
      return bag->grid().chosen() == cell;
    };
    EXPECT_TRUE(touch(upper));
    // The description of the upper item is open at this moment. The tap must not be used up by
    // closing it: the lower item is chosen at once and gets a description of its own.
    EXPECT_TRUE(touch(lower));
    EXPECT_TRUE(bag->child<KuiItemdesc>(1001));
    EXPECT_FALSE(touch(lower)) << "no key acts on it any more";
    EXPECT_FALSE(bag->child<KuiItemdesc>(1001)) << "the one that it describes only closes it";
  }
}

// Touching a sword in the bag also describes the one that is worn. The line of a hidden attribute
// has to change its colour there once the worn sword counts as part of a suit.
TEST(ItemDescriptions, OfTheWornPieceBesideAnotherOneTellWhatIsActive) {
  OlderSampleGame game;
  game.enter({.peaceful = true});
  // For a worn piece, x names the part of the gear; the other sword keeps the default place and
  // has only a different id.
  const OlderItem worn{.place = Place::Worn, .x = static_cast<int>(Gear::Weapon)}, other{.id = worn.id + 1};
  for (const OlderItem& sword : {worn, other}) game.feedBytes(sword.message());
  KItem& item = Item[Player[1].m_ItemList.SearchID(worn.id)];
  // All attributes are cleared first, so the only line to look for is the one set next.
  item.MagicAttrib = {};
  item.MagicAttrib[1] = {Attribute::kWeaponMin, {6}};  // hidden until something activates it
  // Asks the describing code itself for the text, so the test doesn't depend on the wording.
  const std::string text = g_MagicDesc->GetDesc_New(&item.MagicAttrib[1]);
  game.world().mItemsCallback(nullptr);
  KuiItem* const bag = game.world().dialog<KuiItem>(slot::kBag);
  ASSERT_TRUE(bag);
  // Touches the other sword on each call, as the second reading comes after the worn one has
  // changed. If the line is missing, the test is marked as failed and a default colour is
  // returned, which avoids using a null pointer.
  const auto color = [&] {
    bag->onTouchItem(*bag->grid().cellOf(Player[1].m_ItemList.SearchID(other.id)));
    const auto* const line = dynamic_cast<Label*>(game.find(text));
    EXPECT_TRUE(line) << text << " isn't among\n" << game.screenTexts();
    return line ? line->style().color : engine::Color3B{};
  };
  const engine::Color3B inactive = color();
  // Only this field changes between the two readings, so a different colour can only come from it.
  item.GoldId = 5;  // a whole suit
  EXPECT_FALSE(color() == inactive);
}

// Each edition keeps them in its own way, and a character may be played in both.
TEST(QuickItems, OfThePlainEditionGoBackIntoTheBagInTheOther) {
  // The default world is used, not the plain one. A potion that arrives on the quick bar must at
  // once lead to a single request to move it into the bag.
  OlderSampleGame game;
  game.enter();
  const OlderItem potion{.genre = ItemGenre::kMedicine, .place = Place::QuickItems, .x = 1, .count = 7};
  game.feedBytes(potion.message());
  const auto asked = game.requests<MoveItemByItself>();
  ASSERT_EQ(asked.size(), 1u);
  EXPECT_EQ(uint32_t{asked[0].item}, potion.id);
  EXPECT_EQ(int{asked[0].room}, infoOf(Place::Bag)->room);

  OlderItem loot;
  // Fills every cell of the bag, with a new id for each item. When the loops end, loot holds the
  // id of the last one, which is removed further down.
  for (loot.x = 0; loot.x < infoOf(Place::Bag)->width; ++loot.x)
    for (loot.y = 0; loot.y < infoOf(Place::Bag)->height; ++loot.y) {
      ++loot.id;
      game.feedBytes(loot.message());
    }
  // Puts the potion on a key although it still lies on the bar. Its use must name that place, not
  // the bag.
  game.feed(QuickItemChanged{.item = potion.id});
  ASSERT_TRUE(game.tap("quick_1"));
  ASSERT_EQ(game.requests<UseItem>().size(), 1u) << "until then they are used where they lie";
  EXPECT_EQ(Place{game.requests<UseItem>()[0].place}, Place::QuickItems);

  // The count is taken just before the item goes, so the check doesn't depend on what was asked
  // while the bag was being filled.
  const size_t before = game.requests<MoveItemByItself>().size();
  game.feed(ItemGone{.item = loot.id});
  EXPECT_EQ(game.requests<MoveItemByItself>().size(), before + 1) << "the full bag has room again";
}

// A key remembers the kind of potion, not just one item's id. It must survive the potion being
// laid into a window and then disappearing, without a request to clear it.
TEST(QuickItems, KeepTheirKeyWhileTheyLieInAWindow) {
  OlderSampleGame game;
  game.enter();
  const OlderItem potion{.genre = ItemGenre::kMedicine, .count = 7};
  game.feedBytes(potion.message());
  game.feed(QuickItemChanged{.item = potion.id});
  game.feed(ItemMovedByItself{
      .item = potion.id, .from = {static_cast<int>(Place::Bag)}, .to = {static_cast<int>(Place::Give)}});
  EXPECT_TRUE(game.requests<ClearQuickItem>().empty());
  game.feed(ItemGone{.item = potion.id});
  // This item has the same default id as the potion that is gone, but isn't a medicine. The key
  // must not use it just because the number matches.
  game.feedBytes(OlderItem{}.message());
  ASSERT_TRUE(game.tap("quick_1"));
  EXPECT_TRUE(game.requests<UseItem>().empty());
  // A new id, but the same kind of potion: now the key works again.
  game.feedBytes(OlderItem{.id = potion.id + 1, .genre = ItemGenre::kMedicine, .x = 1, .count = 8}.message());
  ASSERT_TRUE(game.tap("quick_1"));
  EXPECT_EQ(game.requests<UseItem>().size(), 1u) << "the next ones of that name";
  EXPECT_TRUE(game.requests<ClearQuickItem>().empty());
}

// The number on a key is the sum of the bar and the bag, 7 + 30 = 37. The 30 don't count while
// they lie in the offer, and must be back when the trade ends, without a message that moves the
// item.
TEST(QuickItems, CountWhatACancelledTradeGivesBack) {
  KgameWorld* (*const editions[])() = {[] { return make<KgameWorld>(); },
                                       []() -> KgameWorld* { return make<KgameWorldVN>(); }};
  for (const auto& edition : editions) {
    OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, edition);
    game.enter({.peaceful = true});
    const OlderItem onKey{.id = 901, .genre = ItemGenre::kMedicine, .place = Place::QuickItems, .count = 7},
        inBag{.genre = ItemGenre::kMedicine, .count = 30};
    for (const OlderItem& potion : {onKey, inBag}) game.feedBytes(potion.message());
    game.feed(QuickItemChanged{.item = onKey.id});
    game.feed(TradeStateChanged{.answer = 2, .partner = OlderEntry::kOwnId});
    game.feed(ItemMovedByItself{
        .item = inBag.id, .from = {static_cast<int>(Place::Bag)}, .to = {static_cast<int>(Place::OwnOffer)}});
    // The item has left the bag for the own offer, so the full sum must be gone.
    EXPECT_FALSE(game.sees("37"));
    // Only the result arrives; the client has to put the offered potions back by itself.
    game.feed(TradeResult{.value = 0});
    EXPECT_TRUE(game.sees("37")) << game.screenTexts();
  }
}

TEST(PlainQuickItems, CountWhatIsInTheBag) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter();
  OlderItem potion{.genre = ItemGenre::kMedicine, .count = 7};
  for (const Place place : {Place::QuickItems, Place::Bag}) {
    // Each stack needs its own id, or the second would take the place of the first. The last id
    // belongs to the bag, the one before it to the bar.
    ++potion.id;
    potion.place = place;
    game.feedBytes(potion.message());
  }
  EXPECT_TRUE(game.sees("14")) << game.screenTexts();
  // The stack on the bar drops from 7 to 6, so the sum goes from 14 to 6 + 7 = 13.
  game.feed(ItemChanged{.item = potion.id - 1, .stack = 6});  // one of those on the bar is used
  EXPECT_TRUE(game.sees("13")) << game.screenTexts();
}

TEST(PlainQuickItems, AreTakenOffOneAtATime) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter();
  // Two stacks with the ids 900 and 901 lie at x = 0 and 1, which are the keys quick_1 and
  // quick_2.
  for (const int x : {0, 1})
    game.feedBytes(OlderItem{.id = 900u + static_cast<uint32_t>(x),
                             .genre = ItemGenre::kMedicine,
                             .place = Place::QuickItems,
                             .x = x,
                             .count = 7}
                       .message());
  // The mode key changes what the next press does: quick_1 asks for its potion to be moved instead
  // of using it.
  ASSERT_TRUE(game.tap("quick_mode") && game.tap("quick_1"));
  EXPECT_EQ(game.requests<MoveItemByItself>().size(), 1u);
  // The server confirms the move of the first stack. The mode must be over by then: quick_2 adds
  // no second move but a use.
  game.feed(ItemMovedByItself{
      .item = 900, .from = {static_cast<int>(Place::QuickItems)}, .to = {static_cast<int>(Place::Bag)}});
  ASSERT_TRUE(game.tap("quick_2"));
  EXPECT_EQ(game.requests<MoveItemByItself>().size(), 1u);
  EXPECT_EQ(game.requests<UseItem>().size(), 1u) << "the next press drinks";
}

TEST(PlainQuickItems, ATapReachesTheWorldAndADragMovesThePanel) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter({.peaceful = true});
  const Node* const key = game.find("quick_fold");
  ASSERT_TRUE(key);
  const Node& panel = *key->parent();
  // The point lies 4 inside the panel's edges, clear of the keys. The corner is copied, so it
  // keeps the old position when the panel moves and can be compared with the new one.
  const Vec2 corner = panel.position(), at = corner + Vec2{4, panel.size().height - 4};
  m_bIsGameSevConnecting = 1;
  // This flag shows whether a touch got through to the world, so it is cleared before the drag.
  _clientOperation = false;
  game.test.press(at);
  game.test.drag(at - Vec2{100, 0});
  game.test.lift();
  EXPECT_EQ(panel.position().x, corner.x - 100);
  EXPECT_FALSE(_clientOperation) << "nobody walks there";
  // The panel now lies 100 further left, and so does the point. A tap there, without a drag, has
  // to pass through and set the flag.
  game.test.tap(at - Vec2{100, 0});
  EXPECT_TRUE(_clientOperation);
  // The flag is global and outlasts the test. Only EXPECTs follow where it was set, so a failed
  // check doesn't skip this line.
  m_bIsGameSevConnecting = 0;
}

}  // namespace
