// The rules of the older game's realm, without sockets: bots send the requests.
#include <gtest/gtest.h>

#include "core/text/Translate.h"
#include "engine/system/Folder.h"
#include "older/world/items/MagicDesc.h"
#include "protocol/older/Figures.h"
#include "protocol/older/Friends.h"
#include "protocol/older/GuildRequests.h"
#include "protocol/older/ItemViews.h"
#include "protocol/older/Login.h"
#include "protocol/older/Objects.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/Requests.h"
#include "protocol/older/Scripts.h"
#include "protocol/older/Teams.h"
#include "protocol/older/Trades.h"
#include "protocol/older/Windows.h"
#include "sandbox/data/OlderItems.h"
#include "sandbox/data/OlderLevels.h"
#include "sandbox/data/OlderShops.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderCombat.h"
#include "sandbox/realm/older/OlderExperience.h"
#include "sandbox/realm/older/OlderFriends.h"
#include "sandbox/realm/older/OlderGuilds.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderLoot.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderSigns.h"
#include "sandbox/realm/older/OlderSkills.h"
#include "sandbox/realm/older/OlderTeams.h"
#include "sandbox/realm/older/OlderTemplates.h"
#include "sandbox/realm/older/OlderText.h"
#include "sandbox/realm/older/OlderTrade.h"

namespace realm {
namespace {

constexpr auto kBag = static_cast<uint8_t>(Place::Bag);

constexpr Unsaved<std::string> kFriendLists;  // as last sent
// Bots have no socket, so observers such as this one keep what the realm sends them, separately
// for each player. The tests run the timers before they read it.
const Service kFriendObserver{
    observe<FriendMessage>([](OlderPlayer& bot, const FriendMessage& about, const Message& message) {
      // Other friend messages leave the last list as it is. The raw bytes are stored with their
      // length, because the list contains zero bytes at which a plain C string would end.
      if (about.action == FriendAction::kList)
        kFriendLists.of(bot).assign(reinterpret_cast<const char*>(message.bytes().data()), message.size());
    })};

constexpr Unsaved<uint32_t> kWhoLeft;  // the team, as the player was told last
// The realm sends many texts by number. Just the one about a departure is kept here, with its
// parameter, which a test compares with the id of the player who left.
const Service kTeamObserver{observe<ServerText>([](OlderPlayer& bot, const ServerText& text) {
  constexpr uint16_t kLeftText = 2;
  if (text.number == kLeftText) kWhoLeft.of(bot) = text.parameter;
})};

constexpr Unsaved<int32_t> kStandsAt;  // as the player was told last
const Service kPlaceObserver{
    observe<FigureStands>([](OlderPlayer& bot, const FigureStands& told) { kStandsAt.of(bot) = told.x; })};

constexpr Unsaved<int32_t> kSeesWalkTo;
const Service kWalkObserver{
    observe<FigureWalks>([](OlderPlayer& bot, const FigureWalks& told) { kSeesWalkTo.of(bot) = told.x; })};

constexpr Unsaved<uint32_t> kSeesDeathOf;
// Zero stands for nobody: the tests reset the value before they show a figure and then compare it
// with that figure's id.
const Service kDeathObserver{
    observe<FigureDies>([](OlderPlayer& bot, const FigureDies& told) { kSeesDeathOf.of(bot) = told.npc; })};

// The optional tells a player who has heard that there is no password from one who has heard
// nothing: an empty value doesn't equal false, so a check for false fails if no message came.
constexpr Unsaved<std::optional<bool>> kHasPassword;  // of the storage, as he was told last
const Service kStorageObserver{observe<StoragePassword>(
    [](OlderPlayer& bot, const StoragePassword& told) { kHasPassword.of(bot) = told.hasPassword != 0; })};

// Runs both worlds in one process without a network. Requests act at once, while the answers of
// bots and the messages to them wait for the timers, so a test decides with runTimers() or pass()
// when the other side gets its turn. What is checked between a request and the timers is the state
// before the bot has reacted.
class RealmOlderWorld : public testing::Test {
 protected:
  // The base has to know the older world before the start events run. The assignment at the end
  // yields true, which lets a member's initialiser call this. A test that waits for stamina to
  // come back lifts the freeze again.
  bool start() {
    base.older = &world;
    events::started(base);
    events::older::started(world);
    return base.isFrozen = true;
  }
  // Enters with the account's first character and a null session, which makes him a bot. The
  // account needs at least one character, as front() isn't checked. After world.leave() the old
  // reference is of no use, so tests go on with the one returned here.
  OlderPlayer& enter(const char* name) {
    Account& account = world.accounts.named(name);
    return world.enter(account, account.characters.front(), nullptr);
  }
  // Timers that end within that time act now.
  void pass(Clock::duration time) {
    // The end is fixed before the loop, so timers that are added meanwhile act as well if they
    // fall within it. The clock itself doesn't move: a timer due in 50 ms is simply called early.
    const Clock::time_point end = Clock::now() + time;
    while (!base.timers.empty() && base.timers.begin()->first <= end)
      base.timers.extract(base.timers.begin()).mapped().function();
  }
  // Finds the first item of that name, wherever it lies, worn or stored pieces included. The
  // player must own one, because the result of the search is dereferenced unchecked. With several
  // stacks of a name, use ids instead.
  static OwnedItem& itemOf(const OlderPlayer& player, const char* name) {
    return *std::ranges::find(olderBag::of(player), std::string_view(name),
                              [](const OwnedItem& item) { return item.name.view(); });
  }

  engine::Folder folder;
  // The data are found relative to the working directory, so the tests have to be started from a
  // folder that lies beside build.
  World base{Accounts(folder.path() + "accounts.xml"), "../build/data"};
  OlderWorld world{base, folder.path() + "older-accounts.xml"};
  // Must stay between the worlds and the players: members are initialised in the order of their
  // declaration, and nobody can enter before the start events have run.
  const bool hasStarted = start();
  OlderPlayer &veteran = enter("veteran"), &king = enter("king"), &beginner = enter("beginner");
};

TEST_F(RealmOlderWorld, AnOpenStallKeepsItsGoodsAndPrices) {
  OwnedItem& ore = itemOf(veteran, "attribute_ore");
  const uint32_t id = ore.id;
  const int money = king.sheet.money, owned = olderBag::countOf(king, "attribute_ore");
  // Closes the stall first, since a price isn't accepted while it is open, then sets the price and
  // opens it anew. The king isn't told of the new price unless he asks again.
  const auto open = [&](int price) {
    veteran.request(OpenStall{.open = 0});
    veteran.request(SetStallPrice{.item = id, .price = price});
    veteran.request(OpenStall{.name = fixedText<64>("Sạp"), .open = 1});
  };
  open(3000);
  king.request(AskStall{.npc = veteran.id});
  // Both requests come while the stall is open and must change nothing. The stack stays at 10,
  // where a split would have left fewer.
  veteran.request(SplitItem{.item = id, .count = 9});
  veteran.request(SetStallPrice{.item = id, .price = 9000});
  EXPECT_EQ(itemOf(veteran, "attribute_ore").count, 10);
  open(9000);
  // The king's last look at the stall showed 3000, and by now the ore costs 9000. The request
  // names just the item, so the realm itself has to remember which price he has seen.
  king.request(BuyFromStall{.item = id});
  EXPECT_EQ(king.sheet.money, money) << "he hasn't seen this price yet";
  // Now he looks at the beginner's stall, so the veteran's ore can't be bought by its id alone.
  king.request(AskStall{.npc = beginner.id});
  king.request(BuyFromStall{.item = id});
  EXPECT_EQ(olderBag::countOf(king, "attribute_ore"), owned) << "he looks at another stall";
}

TEST_F(RealmOlderWorld, WornGearWithAPriceStaysOutOfTheOpenStall) {
  // Looked up anew at each call, because the piece in the weapon slot changes during the test. For
  // worn things the slot takes the place of x, and y is 0.
  const auto worn = [this] { return olderBag::at(veteran, Place::Worn, static_cast<int>(Gear::Weapon), 0); };
  olderBag::wear(veteran, "sword", Gear::Weapon);
  olderBag::give(veteran, "staff");
  const uint32_t former = worn()->id, other = itemOf(veteran, "staff").id;
  // Putting on the staff would send the sword into the bag, and with its price it would be on sale
  // at once. While the stall has a name it is open, so the exchange is refused until the name is
  // cleared.
  worn()->price = 300;
  veteran.stall = "Sạp";
  veteran.request(WearItem{.item = other});
  EXPECT_EQ(worn()->id, former);
  veteran.stall.clear();
  veteran.request(WearItem{.item = other});
  EXPECT_EQ(worn()->id, other);
}

TEST_F(RealmOlderWorld, UnlockingATradeOpensBothLocks) {
  king.request(AskTrade{.value = veteran.id});
  base.runTimers();  // bots accept, lock and agree by themselves
  king.request(OfferMoney{.value = 5000});
  king.request(DecideTrade{.value = TradeAnswer::kLock});
  king.request(DecideTrade{.value = TradeAnswer::kUnlock});
  // The unlocking has opened the offer again, so it can be changed from 5000 to 5.
  king.request(OfferMoney{.value = 5});
  const int money = veteran.sheet.money;
  // No timers run from here on, so the bot has no chance to lock or agree anew. The king's
  // confirmation alone must not close the trade on the strength of a lock from before, or the
  // veteran's money would change.
  king.request(DecideTrade{.value = TradeAnswer::kLock});
  king.request(DecideTrade{.value = TradeAnswer::kConfirm});
  EXPECT_EQ(veteran.sheet.money, money);
}

TEST_F(RealmOlderWorld, NobodyTradesWhileHisStallIsOpen) {
  const uint32_t id = itemOf(king, "crystal").id;
  king.request(SetStallPrice{.item = id, .price = 10});
  const auto open = [&] { king.request(OpenStall{.name = fixedText<64>("Sạp"), .open = 1}); };
  // The king asks first and opens his stall before the bot has answered, so the conditions must be
  // checked again when the acceptance arrives, not just when the question is sent.
  king.request(AskTrade{.value = veteran.id});
  open();
  base.runTimers();  // the bot accepts
  EXPECT_FALSE(tradePartner(king));
  king.request(OpenStall{.open = 0});
  const uint32_t potion = itemOf(king, "potion_life").id;
  king.request(AskTrade{.value = veteran.id});
  // The second obstacle is a thing in the gift window. Once it is back in the bag, the same
  // question leads to a trade, which shows that nothing else stood in the way.
  olderBag::move(king, potion, Place::Give);
  base.runTimers();
  EXPECT_FALSE(tradePartner(king)) << "a gift lies in its window";
  olderBag::move(king, potion, Place::Bag);
  king.request(AskTrade{.value = veteran.id});
  base.runTimers();
  ASSERT_TRUE(tradePartner(king));
  // The rule holds the other way round, too: during a trade no stall opens, and its name, which
  // marks an open one, stays empty.
  open();
  EXPECT_EQ(king.stall, "");
}

// His client ignores what happens to his gear meanwhile.
TEST_F(RealmOlderWorld, WhoTradesKeepsOnWhatHeWears) {
  const uint32_t sword = itemOf(king, "gold_sword").id;
  // Copied as a value before the request, because the item's own place would change along with the
  // sword if it were put on.
  const Place before{itemOf(king, "gold_sword").place};
  king.request(AskTrade{.value = veteran.id});
  base.runTimers();  // the bot accepts
  ASSERT_TRUE(tradePartner(king));
  king.request(WearItem{.item = sword});
  EXPECT_EQ(Place{olderBag::find(king, sword)->place}, before);
}

TEST_F(RealmOlderWorld, NobodyTradesWithSomebodyOnAnotherMap) {
  // Just the map differs and the coordinates are the same, so a check of the distance between
  // coordinates wouldn't notice that he is away.
  const OlderPlace here = king.place, elsewhere{.map = here.map + 1, .x = here.x, .y = here.y};
  king.request(AskTrade{.value = veteran.id});
  // He leaves between the question and the answer, so the acceptance must look at where both stand
  // now.
  world.teleport(king, elsewhere);
  base.runTimers();  // the bot accepts
  EXPECT_FALSE(tradePartner(king));
  constexpr int kOutOfSight = 40 * OlderPlace::kCell;
  world.teleport(king, here);
  king.request(AskTrade{.value = veteran.id});
  // The same with a place on his own map, but 40 cells away.
  world.teleport(king, {.map = here.map, .x = here.x + kOutOfSight, .y = here.y});
  base.runTimers();
  EXPECT_FALSE(tradePartner(king));
  world.teleport(king, here);
  king.request(AskTrade{.value = veteran.id});
  base.runTimers();
  ASSERT_TRUE(tradePartner(king));
  // This time the trade is already open. Going away has to end it for both, so the partner's side
  // is checked here.
  world.teleport(king, elsewhere);
  EXPECT_FALSE(tradePartner(veteran));
}

TEST_F(RealmOlderWorld, ThePartnerTradesWithAFullBag) {
  OlderPlayer& partner = *world.findPlayer("TiểuMai");
  // Fills the bag: give() returns null as soon as no coat fits any more, and that ends the loop.
  while (olderBag::give(partner, "coat")) {
  }
  const uint32_t id = itemOf(king, "gold_sword").id;
  king.request(AskTrade{.value = partner.id});
  base.runTimers();  // bots accept, lock and agree by themselves
  // The bag names the place where the sword is, the room of OwnOffer the window it shall go to.
  // The realm looks for a free cell there itself.
  king.request(MoveItemByItself{.place = kBag, .item = id, .room = infoOf(Place::OwnOffer)->room});
  king.request(DecideTrade{.value = TradeAnswer::kLock});
  // The bot takes its turns in the timers, so they run after each step of the king: first it
  // answers his lock, then his confirmation. The sword leaves the king although the partner's bag
  // has no free cell.
  base.runTimers();
  king.request(DecideTrade{.value = TradeAnswer::kConfirm});
  base.runTimers();
  EXPECT_FALSE(tradePartner(king));
  EXPECT_FALSE(olderBag::find(king, id));
}

TEST_F(RealmOlderWorld, TheHealerTakesOnlyMedicineAndPaysWhatMerchantsDo) {
  // Copies, because the potion is gone after the gift and its count is still needed for the price.
  const OwnedItem sword = itemOf(veteran, "gold_sword"), potion = itemOf(veteran, "potion_life");
  const int money = veteran.sheet.money;
  GiveItems gift{.kind = 1};
  const uint32_t given[] = {sword.id, potion.id};
  // The two ids fill the first places of the request's list and the others stay zero. The sword is
  // refused without spoiling the gift of the potion.
  std::memcpy(gift.items, given, sizeof given);
  veteran.request(gift);
  EXPECT_TRUE(olderBag::find(veteran, sword.id));
  EXPECT_FALSE(olderBag::find(veteran, potion.id));
  // Multiplied before it is divided, as these are whole numbers: a stack of 10 potions brings 10 *
  // 20 / 4 = 50.
  EXPECT_EQ(veteran.sheet.money, money + potion.count * 20 / 4);
}

TEST_F(RealmOlderWorld, ACancelledTradeLeavesEachThingACellOfItsOwn) {
  OwnedItem& sword = itemOf(king, "gold_sword");
  // Cell and id are noted now, because the item's own coordinates change as soon as it lies in the
  // offer.
  const auto cell = std::pair(sword.x, sword.y);
  const uint32_t id = sword.id;
  king.request(AskTrade{.value = veteran.id});
  base.runTimers();
  king.request(MoveItemByItself{.place = kBag, .item = id, .room = infoOf(Place::OwnOffer)->room});
  ASSERT_EQ(olderBag::find(king, id)->place, static_cast<int>(Place::OwnOffer));
  while (olderBag::give(king, "coat")) {  // the first one takes the sword's cell
  }
  // Makes sure that the case arises at all: a coat lies where the sword came from, so the
  // cancelled trade has to find another cell for one of them.
  ASSERT_TRUE(olderBag::at(king, Place::Bag, cell.first, cell.second));
  king.request(DecideTrade{.value = TradeAnswer::kCancel});
  std::set<std::pair<int, int>> cells;
  for (const OwnedItem& item : olderBag::of(king))
    if (item.place == static_cast<int>(Place::Bag))
      EXPECT_TRUE(cells.emplace(item.x, item.y).second) << item.name.text();
  EXPECT_EQ(std::pair(olderBag::find(king, id)->x, olderBag::find(king, id)->y), cell);
}

TEST_F(RealmOlderWorld, WhoEntersIsToldWhetherHisStorageHasAPassword) {
  veteran.request(ResetStorageCode{.value = 1234});
  world.leave(veteran);
  OlderPlayer& again = enter("veteran");
  base.runTimers();
  // The message comes after the entry, through the timers. The king is compared with false and not
  // just with a missing value, so he must have been told as well.
  EXPECT_EQ(kHasPassword.of(again), true);
  EXPECT_EQ(kHasPassword.of(king), false);
}

TEST_F(RealmOlderWorld, GoodsInAWindowComeBackAtTheNextEntry) {
  const uint32_t id = itemOf(veteran, "crystal").id;
  // The gift window exists only while he plays. A thing left in it at the departure must not stay
  // there, where he couldn't reach it after the next entry.
  ASSERT_TRUE(olderBag::move(veteran, id, Place::Give));
  world.leave(veteran);
  OlderPlayer& again = enter("veteran");
  EXPECT_EQ(olderBag::find(again, id)->place, static_cast<int>(Place::Bag));
}

TEST_F(RealmOlderWorld, NothingIsPutOrThrownWhereItsOwnerLosesIt) {
  const uint32_t potion = itemOf(beginner, "potion_life").id;
  // The client may name a box that the beginner hasn't got yet. The potion must stay in the bag,
  // as he couldn't open the box to take it out again.
  beginner.request(MoveItemByItself{.place = kBag, .item = potion, .room = infoOf(Place::Box1)->room});
  EXPECT_EQ(olderBag::find(beginner, potion)->place, static_cast<int>(Place::Bag)) << "his boxes are closed";

  const uint32_t crystal = itemOf(veteran, "crystal").id;
  // Moved directly through the bag's own functions, so that the crystal lies in the storage before
  // there is a code.
  ASSERT_TRUE(olderBag::move(veteran, crystal, Place::Storage));
  veteran.request(ResetStorageCode{.value = 42});
  veteran.request(LockStorage{});
  // Throwing and splitting name the item by its id alone, so the realm has to check for itself
  // that the thing lies behind the lock. After the right code, 42, the same throw succeeds.
  veteran.request(ThrowItem{.named = 1, .item = crystal});
  veteran.request(SplitItem{.item = crystal, .count = 9});
  ASSERT_TRUE(olderBag::find(veteran, crystal)) << "the storage is locked";
  EXPECT_EQ(olderBag::find(veteran, crystal)->count, 10);
  veteran.request(UnlockStorage{.value = 42});
  veteran.request(ThrowItem{.named = 1, .item = crystal});
  EXPECT_FALSE(olderBag::find(veteran, crystal));
}

// Arranging the bag asks for all that was in it at that moment.
TEST_F(RealmOlderWorld, WhatHasLeftTheBagMeanwhileStaysWhereItIs) {
  const uint32_t sword = itemOf(king, "gold_sword").id, crystal = itemOf(king, "crystal").id;
  king.request(WearItem{.item = sword});
  ASSERT_TRUE(olderBag::move(king, crystal, Place::Storage));
  // Both requests claim that the thing is still in the bag. The realm must compare that with its
  // real place, or arranging the bag would undress the king and empty his storage.
  for (const uint32_t item : {sword, crystal})
    king.request(MoveItemByItself{.place = kBag, .item = item, .room = infoOf(Place::Bag)->room});
  EXPECT_EQ(olderBag::find(king, sword)->place, static_cast<int>(Place::Worn));
  EXPECT_EQ(olderBag::find(king, crystal)->place, static_cast<int>(Place::Storage));
}

TEST_F(RealmOlderWorld, InlaidLifeAndManaAreNeverHidden) {
  const uint32_t armor = itemOf(veteran, "leather").id, ore = itemOf(veteran, "attribute_ore").id;
  olderBag::give(veteran, "bluestone", {.count = 3});
  // Writes the wanted attribute onto the ore, inlays it with a bluestone into the leather armor
  // and returns a digit for each row of the armor, 1 for a row in use. The ids are looked up at
  // each call, as stones are used up.
  const auto inlay = [&](const char* attribute) {
    constexpr int kEnchase = 6;
    olderBag::find(veteran, ore)->magic[0] = g_String2MagicID(attribute);
    CompoundItems request{.kind = kEnchase};
    const uint32_t ids[] = {armor, itemOf(veteran, "bluestone").id, ore};
    std::memcpy(request.items, ids, sizeof ids);
    veteran.request(request);
    std::string used;
    for (const int row : itemOf(veteran, "leather").magic) used += row ? '1' : '0';
    return used;
  };
  EXPECT_EQ(inlay("lifemax_v"), "111010");
  // The same string as before means that mana was refused although rows were free. Fire resistance
  // then takes the fourth row, 111010 becoming 111110, so that row was free but is a hidden one.
  EXPECT_EQ(inlay("manamax_v"), "111010") << "the open ones are taken";
  EXPECT_EQ(inlay("fireres_p"), "111110");
}

TEST_F(RealmOlderWorld, LootGoesIntoTheCompanionsBagIfTheClientFindsRoomOnlyThere) {
  // Fills the bag, lays a sword at the player's feet and picks it up with the companion's bag as
  // its goal. Returns where the sword is afterwards, or None if it still isn't his.
  const auto pickUp = [](OlderPlayer& player) {
    while (olderBag::give(player, "coat")) {
    }
    // The sword is made without being added to a bag. It keeps its id on the ground, by which it
    // is found again after it was picked up.
    const OwnedItem sword = olderBag::make(player, "sword");
    const uint32_t lying = dropOlderThing(player.world, {.place = player.place, .item = sword});
    player.request(PickUpObject{.object = lying, .place = static_cast<int32_t>(Place::Companion)});
    const OwnedItem* const owned = olderBag::find(player, sword.id);
    return owned ? Place{owned->place} : Place::None;
  };
  EXPECT_EQ(pickUp(veteran), Place::Companion);
  EXPECT_EQ(pickUp(beginner), Place::None) << "his isn't open yet";
}

// The client counts "yin", the realm doesn't.
TEST_F(RealmOlderWorld, TheSecondAttributesOfGoldGearRaiseNoMaxima) {
  // This checks the data, not the rules: a fixed attribute in one of these rows would give the
  // client other maxima than the realm. Each type has to be known, since the result of the search
  // is dereferenced.
  const OlderItems items(base.data / "realm");
  for (const OlderItem& item : items.items)
    for (const OlderItem::Row& row : item.yin)
      EXPECT_FALSE(std::ranges::find(items.attributes, row.type, &OlderAttribute::type)->isFixed())
          << item.id;
}

// The client asks for both steps of a move at once, and on a slow line perhaps twice.
TEST_F(RealmOlderWorld, AMoveThatIsAskedForTwiceLeavesNothingInTheHand) {
  const OwnedItem& sword = itemOf(veteran, "sword");
  const int bag = static_cast<int>(Place::Bag);
  const ItemPlace from{bag, sword.x, sword.y}, to{bag, 4, 5};
  // The first request of a pair takes the sword into the hand, the second lays it onto 4, 5. In
  // the second round the old cell is empty and the sword lies at its goal, so it must not be
  // picked up again from there.
  for (int i = 0; i < 2; ++i) {
    veteran.request(MoveItem{.from = from, .to = to});
    veteran.request(MoveItem{.from = to, .to = to});
  }
  EXPECT_EQ(olderBag::at(veteran, Place::Bag, to.x, to.y), &sword);
}

TEST_F(RealmOlderWorld, TheWornPieceNeedsRoomOfItsSizeInTheBag) {
  olderBag::wear(beginner, "plate_armor", Gear::Armor);
  const uint32_t armor = olderBag::at(beginner, Place::Worn, static_cast<int>(Gear::Armor), 0)->id;
  while (olderBag::give(beginner, "coat")) {
  }
  // The cell must be occupied, as the result isn't checked. Any cell that a large thing covers
  // leads to it, not just its corner.
  const auto idAt = [this](int x, int y) { return olderBag::at(beginner, Place::Bag, x, y)->id; };
  const uint32_t coat = idAt(4, 5);
  // Putting on the coat frees one cell, but the armor that would come off needs a block of two by
  // two, so the exchange is refused.
  beginner.request(WearItem{.item = coat});
  EXPECT_EQ(Place{olderBag::find(beginner, armor)->place}, Place::Worn);
  // Three more cells become free. Together with the coat's own cell, 4, 5, they form the block
  // from 3, 4 to 4, 5, and the armor then answers for all four of them.
  for (const auto& [x, y] : {std::pair(3, 4), {4, 4}, {3, 5}}) olderBag::remove(beginner, idAt(x, y));
  beginner.request(WearItem{.item = coat});
  EXPECT_EQ(Place{olderBag::find(beginner, coat)->place}, Place::Worn);
  for (const auto& [x, y] : {std::pair(3, 4), {4, 4}, {3, 5}, {4, 5}}) EXPECT_EQ(idAt(x, y), armor);
}

TEST_F(RealmOlderWorld, NothingIsLaidOntoACellOfALargeThing) {
  const int bag = static_cast<int>(Place::Bag);
  const OwnedItem &sword = itemOf(king, "long_sword"), &pendant = itemOf(king, "pendant");
  // The hilt is the second cell of the sword, one below the corner by which its place is stored. A
  // comparison with corners alone would take it for free.
  const ItemPlace blade{bag, sword.x, sword.y}, hilt{bag, sword.x, sword.y + 1}, free{bag, 4, 5},
      from{bag, pendant.x, pendant.y};
  king.request(MoveItem{.from = from, .to = hilt});  // into the hand
  king.request(MoveItem{.from = hilt, .to = hilt});
  EXPECT_EQ(olderBag::at(king, Place::Bag, hilt.x, hilt.y), &sword);
  // The pendant was refused at the hilt but stayed in the hand, so it can still be laid onto a
  // free cell.
  king.request(MoveItem{.from = free, .to = free});
  EXPECT_EQ(olderBag::at(king, Place::Bag, free.x, free.y), &pendant);
  // Now the sword is in the hand and shall change places with the pendant at 4, 5, where it
  // doesn't fit. The pendant must not be taken up before the room for the sword has been checked.
  king.request(MoveItem{.from = blade, .to = free});
  king.request(MoveItem{.from = free, .to = free});
  EXPECT_EQ(Place{pendant.place}, Place::Bag) << "the sword would reach out of the bag";
}

TEST_F(RealmOlderWorld, AnEmptyQuickSlotIsFilledFromTheBag) {
  const uint32_t last = itemOf(veteran, "potion_life").id;
  ASSERT_TRUE(olderBag::move(veteran, last, Place::QuickItems));
  olderBag::give(veteran, "potion_life", {.count = 3, .level = 2});
  olderBag::give(veteran, "potion_life", {.count = 5});
  // Each round leaves one potion in the slot and drinks it. The stack of 5 has the level of the
  // one that was used up, so it follows first, and the 3 of level 2 come when nothing nearer is
  // left.
  for (const int count : {5, 3}) {  // the same level first
    olderBag::at(veteran, Place::QuickItems, 0, 0)->count = 1;
    // With full life the potion would have no use and wouldn't be drunk.
    veteran.life = 1;
    veteran.request(UseItem{.place = static_cast<uint8_t>(Place::QuickItems)});
    const OwnedItem* const next = olderBag::at(veteran, Place::QuickItems, 0, 0);
    ASSERT_TRUE(next) << count;
    EXPECT_EQ(next->count, count);
  }
  EXPECT_FALSE(olderBag::find(veteran, last));
}

TEST_F(RealmOlderWorld, AnEmptiedQuickSlotWaitsForTheNextPotions) {
  ASSERT_TRUE(olderBag::move(veteran, itemOf(veteran, "potion_life").id, Place::QuickItems));
  olderBag::at(veteran, Place::QuickItems, 0, 0)->count = 1;
  veteran.life = 1;
  veteran.request(UseItem{.place = static_cast<uint8_t>(Place::QuickItems)});
  // Lets one second of the game pass, in which an emptied slot is looked after, and tells whether
  // something lies in it then.
  const auto isFilled = [&] {
    events::older::everySecond(veteran);
    return olderBag::at(veteran, Place::QuickItems, 0, 0) != nullptr;
  };
  EXPECT_FALSE(isFilled());
  olderBag::give(veteran, "potion_life", {.count = 5});
  EXPECT_TRUE(isFilled());
  // Here the slot becomes empty by his own hand and not by drinking. Filling it again would undo
  // his move every second.
  ASSERT_TRUE(olderBag::move(veteran, itemOf(veteran, "potion_life").id, Place::Bag));
  EXPECT_FALSE(isFilled()) << "he has emptied it himself";
}

constexpr Unsaved<uint32_t> kQuickItem;  // as last sent
const Service kQuickItemObserver{observe<QuickItemChanged>(
    [](OlderPlayer& bot, const QuickItemChanged& key) { kQuickItem.of(bot) = key.item; })};

TEST_F(RealmOlderWorld, AQuickKeyOutlastsTheStackThatWasPutThere) {
  const uint32_t weak = itemOf(veteran, "potion_life").id;
  olderBag::give(veteran, "potion_life", {.level = 3});
  // The new potions have another level, so they form a stack of their own at the end of the list.
  // The next line makes sure of it.
  const uint32_t strong = olderBag::of(veteran).back().id;
  ASSERT_NE(strong, weak);
  veteran.request(SetQuickItem{.item = strong, .value = 1});
  // The key now refers to an id that no longer exists. At the next entry it has to lead to potions
  // of the same name, even of another level.
  olderBag::remove(veteran, strong);
  world.leave(veteran);
  OlderPlayer& again = enter("veteran");
  base.runTimers();
  EXPECT_EQ(kQuickItem.of(again), weak);
}

TEST_F(RealmOlderWorld, AQuickKeyTakesPotionsWithAPriceWhileTheStallIsClosed) {
  itemOf(veteran, "potion_life").price = 100;
  // Added by hand, so that the second potion is a stack of its own in the quick slot and doesn't
  // join the one in the bag.
  olderBag::of(veteran).push_back(olderBag::make(veteran, "potion_life"));
  olderBag::setPlace(olderBag::of(veteran).back(), Place::QuickItems, 0, 0);
  veteran.life = 1;
  veteran.request(UseItem{.place = static_cast<uint8_t>(Place::QuickItems)});
  // The slot was refilled from the stack that costs 100. A price keeps goods back only while the
  // stall is open.
  EXPECT_TRUE(olderBag::at(veteran, Place::QuickItems, 0, 0));
}

TEST_F(RealmOlderWorld, NumbersAtTheEndOfTheirRangeLoseNothing) {
  veteran.sheet.money = 100;
  // Room for just 5 more. Of the 100 to be stored 5 are moved, so 95 stay in the purse and nothing
  // is lost or overflows.
  veteran.sheet.storedMoney = INT32_MAX - 5;
  veteran.request(StoreMoney{.amount = 100});
  EXPECT_EQ(veteran.sheet.money, 95);
  EXPECT_EQ(veteran.sheet.storedMoney, INT32_MAX);
  // 95 and INT32_MAX together exceed the range, so the sum stops at its end.
  olderBag::earn(veteran, INT32_MAX);
  EXPECT_EQ(veteran.sheet.money, INT32_MAX);
  veteran.request(Walk{.x = INT32_MIN, .y = INT32_MAX});
  EXPECT_FALSE(veteran.isMoving());
  // Nothing is compared here: it is enough that the lowest number is handled without a crash.
  veteran.request(AskTaskValue{.task = INT32_MIN});
}

TEST_F(RealmOlderWorld, ANewThingNeverGetsANumberInUse) {
  // An id can be in use in three places: with the player himself, with one who has left, and on
  // the ground. The new number has to avoid each of them.
  const uint32_t own = itemOf(veteran, "crystal").id, away = itemOf(beginner, "potion_life").id,
                 onGround = itemOf(king, "crystal").id;
  world.leave(beginner);
  dropOwnItem(king, onGround);
  for (const uint32_t id : {own, away, onGround}) {
    // The counter holds the last number given, so the next one would be exactly the id in use.
    Saved<uint32_t>{"older-item-ids"}.of(world) = id - 1;  // as if the numbers had begun anew
    EXPECT_NE(olderBag::newId(veteran), id);
  }
}

TEST_F(RealmOlderWorld, APotionCanBeUselessForATimeAPlaceOrALevel) {
  OwnedItem potion = olderBag::make(veteran, "potion_both", {.count = 5});
  // Limits are kept by the item's id, so they can be set before the potion is in the bag.
  olderBag::limit(veteran, potion.id, {.map = kOlderField});
  ASSERT_TRUE(olderBag::add(veteran, potion));
  ASSERT_TRUE(olderBag::give(veteran, "potion_both"));
  EXPECT_EQ(olderBag::find(veteran, potion.id)->count, 5) << "they are on different stacks";
  // A split gives the part a new id. It has to inherit the limit, or splitting a stack would
  // remove it.
  veteran.request(SplitItem{.item = potion.id, .count = 1});
  const OwnedItem part = olderBag::of(veteran).back();
  const auto isRefused = [&] { return olderBag::refusalOf(veteran, part) != nullptr; };
  EXPECT_TRUE(isRefused());
  // Each case replaces the limits of the one before. A date in the past refuses, one far ahead
  // doesn't. The level is the first at which the potion is useless: his own level refuses, one
  // above it doesn't.
  const std::pair<olderBag::Limits, bool> cases[] = {{{.map = veteran.place.map}, false},
                                                     {{.year = 2000, .month = 1, .day = 1}, true},
                                                     {{.year = 9999, .month = 1, .day = 1}, false},
                                                     {{.level = veteran.level}, true},
                                                     {{.level = veteran.level + 1}, false}};
  for (const auto& [limits, refused] : cases) {
    olderBag::limit(veteran, part.id, limits);
    EXPECT_EQ(isRefused(), refused) << limits.year << limits.map << limits.level;
  }
  olderBag::limit(veteran, part.id, {.map = kOlderField});
  olderBag::remove(veteran, part.id);
  // The part is gone, so its number is free and is given out again. The limit for the field that
  // was set just before must not pass to the new owner of the number.
  Saved<uint32_t>{"older-item-ids"}.of(world) = part.id - 1;
  potion.id = olderBag::newId(veteran);
  EXPECT_EQ(potion.id, part.id);
  EXPECT_EQ(olderBag::refusalOf(veteran, potion), nullptr) << "the number belongs to another thing now";
}

TEST_F(RealmOlderWorld, AnUnknownMapIsRefusedAndLeadsToTown) {
  const OlderPlace place = veteran.place;
  for (const char* command : {"older-place", "older-switch"}) {
    // Name, map and two coordinates. No map 4 is known, so the command throws, and the player must
    // not have been moved before it does.
    Arguments words(base, veteran.name + " 4 100 100");
    EXPECT_THROW(runServiceCommand(command, words), std::runtime_error);
    EXPECT_EQ(distance(veteran.place, place), 0) << command;
  }
  // Held apart from the player, who is gone after he leaves. The sheet then gets an empty place,
  // as a stored one might name a map that doesn't exist.
  Character& character = veteran.character;
  world.leave(veteran);
  sheetOf(character).place = {};
  EXPECT_EQ(enter("veteran").place.map, kOlderTown);
}

TEST_F(RealmOlderWorld, ATasksLineLeadsToItsGoalOnAnotherMap) {
  constexpr int kToGoal = 1;
  const OlderPlace boars = olderPlaceOf(kOlderField, {50, 50});
  // Places travel in cells here and not in the units of a place, hence the divisions. The goal may
  // lie on a blocked cell, so landing within two cells of it is enough.
  veteran.request(
      SystemShop{.values = {kToGoal, boars.map, boars.x / OlderPlace::kCell, boars.y / OlderPlace::kCell}});
  EXPECT_LE(distance(veteran.place, boars), 2 * OlderMapPlace::kCell);
  // Coordinates far outside the map must still end on walkable ground.
  veteran.request(SystemShop{.values = {kToGoal, kOlderTown, INT32_MAX, INT32_MIN}});
  EXPECT_TRUE(isWalkable(base, veteran.place));

  veteran.life = 0;
  veteran.request(SystemShop{.values = {kToGoal, kOlderField}});
  EXPECT_EQ(veteran.place.map, kOlderTown) << "the dead revive first";
}

TEST_F(RealmOlderWorld, ANameThatAGuildListsIsTaken) {
  // Port 0 lets the system choose a free one. The session needs a real socket, though the test
  // hands its messages straight to handleMessage.
  const Listener listener(0);
  Session session(Socket::to(listener.port()), Stage::OlderChoosing, {});
  session.account = &world.accounts.named("an");
  FaultInjector faults;
  // The first two names are taken, so just the third creates a character. Its success shows that
  // the requests themselves are well formed.
  for (const std::string name : {"LýMinh", "Hệ thống", "MinhLý"}) {
    const std::string request = olderBytes(NewRole{}, name + '\0');
    handleMessage(base, session, Message(request.data(), request.size()), faults);
  }
  ASSERT_EQ(session.account->characters.size(), 1u);
  EXPECT_EQ(session.account->characters.front().name, "MinhLý");
}

TEST_F(RealmOlderWorld, DeletingACharacterEndsItsGameElsewhere) {
  const Listener listener(0);
  // Two sessions of the same account: one still chooses a character while the other plays it.
  Session here(Socket::to(listener.port()), Stage::OlderChoosing, {}),
      elsewhere(Socket::to(listener.port()), Stage::OlderPlaying, {});
  here.account = &veteran.account;
  elsewhere.olderPlayer = &veteran;
  veteran.session = &elsewhere;
  DeleteRole request{};
  setRawText(request.name, veteran.name);
  const std::string bytes = olderBytes(request);
  FaultInjector faults;
  handleMessage(base, here, Message(bytes.data(), bytes.size()), faults);
  // From here on the checks look at the account and the connection, not at the veteran, whose game
  // has ended with his character.
  EXPECT_TRUE(here.account->characters.empty());
  EXPECT_FALSE(elsewhere.connection.isOpen());
}

TEST_F(RealmOlderWorld, ADeletedPreparedCharacterStaysDeleted) {
  Account& account = veteran.account;
  world.leave(veteran);
  account.characters.clear();
  // Runs the start once more, as when the realm is started again. The empty account must not be
  // given its prepared character a second time.
  events::older::started(world);
  EXPECT_TRUE(account.characters.empty());
}

TEST(RealmOlderText, NamesAreReadInBothCodePages) {
  for (const std::string name :
       {"LanAnh", "LýMinh", "ÝLanPhi", "BéĐenXinh", "CổĐại", "TiểuBé", "★LanAnh★", "♥Hội Nữ♥", "LanAnhツ",
        "❤️Lan😀", "乂LanAnh乂", "龍LanAnh", "Cổđại", "Ai Đấy Hả?"}) {
    // Text that is UTF-8 already must come through unchanged, and the same name in TCVN must lead
    // back to it. Signs outside the Vietnamese alphabet have to survive as well.
    EXPECT_EQ(toUtf8(name), name);
    EXPECT_EQ(toUtf8(convertText(name, "utf-8", "TCVN")), name);
  }
}

TEST_F(RealmOlderWorld, GearRaisesLifeAsLongAsItIsWorn) {
  const int life = veteran.maxLife;
  const uint32_t sword = itemOf(veteran, "gold_sword").id;
  veteran.request(WearItem{.item = sword});
  EXPECT_EQ(veteran.maxLife, life + 160);
  world.leave(veteran);
  OlderPlayer& again = enter("veteran");
  // The bonus is worked out again at the entry: 160 once, neither lost nor added to a maximum that
  // includes it already.
  EXPECT_EQ(again.maxLife, life + 160);
  again.request(WearItem{.item = sword, .takesOff = 1});
  EXPECT_EQ(again.maxLife, life);
}

TEST_F(RealmOlderWorld, WhoLeftOnHorsebackComesBackOnIt) {
  // The same request mounts and dismounts. A horse below zero means that he is on foot, so 0 is a
  // horse, too.
  veteran.request(Ride{});
  const int horse = veteran.look.horse;
  ASSERT_GE(horse, 0);
  world.leave(veteran);
  OlderPlayer& again = enter("veteran");
  EXPECT_EQ(again.look.horse, horse);
  again.request(Ride{});
  world.leave(again);
  EXPECT_LT(enter("veteran").look.horse, 0);
}

TEST_F(RealmOlderWorld, AHiddenMaskStaysHiddenUntilItIsPutOnAgain) {
  olderBag::wear(veteran, "mask", Gear::Mask);
  // Shows the mask first, which proves that its look isn't 0 when visible. Otherwise the check
  // after the return would say nothing.
  veteran.request(HideMask{.on = 0});
  ASSERT_NE(veteran.look.mask, 0);
  veteran.request(HideMask{.on = 1});
  world.leave(veteran);
  OlderPlayer& again = enter("veteran");
  EXPECT_EQ(again.look.mask, 0);
  const uint32_t mask = itemOf(again, "mask").id;
  // Takes the mask off and puts it on again. That, and not the entry, ends the hiding.
  for (const int takesOff : {1, 0}) again.request(WearItem{.item = mask, .takesOff = takesOff});
  EXPECT_NE(again.look.mask, 0);
}

TEST_F(RealmOlderWorld, OnlyWhatHasAUseIsUsedUp) {
  // One point is lacking, so the life potion has something to heal and goes from 10 to 9. Mana is
  // full, so its potions stay at 10, and crystal and letter have no use at all.
  --veteran.life;
  for (const auto& [name, left] :
       {std::pair("crystal", 10), {"potion_life", 9}, {"potion_mana", 10}, {"letter", 1}}) {
    if (olderBag::countOf(veteran, name) == 0) olderBag::give(veteran, name);
    const OwnedItem& item = itemOf(veteran, name);
    veteran.request(UseItem{.place = static_cast<uint8_t>(item.place),
                            .x = static_cast<uint8_t>(item.x),
                            .y = static_cast<uint8_t>(item.y)});
    EXPECT_EQ(olderBag::countOf(veteran, name), left) << name;
  }
}

TEST_F(RealmOlderWorld, ModesAndCampsDecideWhoFights) {
  const OlderPlace field = olderSpot(base, kOlderField, "start");
  // Place and goal are set together, so nobody starts to walk, and the cases differ in nothing but
  // modes and camps.
  for (OlderPlayer* const player : {&veteran, &king, &beginner}) player->place = player->goal = field;
  struct Case {
    uint8_t mode, otherMode, camp, otherCamp;
    // One side in mode 2 is enough against another camp, whichever side it is, while mode 1 needs
    // both. Camp 4 fights even within itself, camp 1 doesn't, and in mode 2 camps 1 and 0 leave
    // each other alone.
    bool fight;
  } const cases[] = {{2, 0, 1, 4, true},  {0, 2, 1, 4, true}, {1, 1, 1, 4, true},  {1, 0, 1, 4, false},
                     {0, 0, 1, 4, false}, {2, 2, 4, 4, true}, {2, 2, 1, 1, false}, {2, 2, 1, 0, false}};
  for (const Case& c : cases) {
    veteran.sheet.pkMode = c.mode;
    king.sheet.pkMode = c.otherMode;
    veteran.camp = c.camp;
    king.camp = c.otherCamp;
    // The difference of the pointers is the index of the case, which tells on failure which row it
    // was.
    EXPECT_EQ(areEnemies(veteran, king), c.fight) << &c - cases;
  }
}

// For a character that somebody plays, not the realm.
struct Connected {
  explicit Connected(OlderPlayer& player) {
    session.olderPlayer = &player;
    player.session = &session;
  }
  ~Connected() {
    // If the player has left, the session no longer points to him and there is nothing to undo.
    // Otherwise his pointer is cleared, so that he doesn't keep the address of a session that is
    // about to vanish.
    if (session.olderPlayer) session.olderPlayer->session = nullptr;
  }
  // Declared before the session, which connects to its port while it is being built.
  const Listener listener{0};
  Session session{Socket::to(listener.port()), Stage::OlderPlaying, {}};
};

TEST_F(RealmOlderWorld, ATeamOutlivesItsCaptainsDeathAndDeparture) {
  const Connected line(veteran);
  OlderPlayer& partner = *world.findPlayer("TiểuMai");
  king.request(CreateTeam{});
  // Answers the king's invitation and counts his team with himself included, so 2 after the first
  // guest and 3 after the second. Repeating the answer after the kick leaves it at 2.
  const auto membersAfterAnswer = [&](OlderPlayer& guest) {
    guest.request(AnswerTeamInvitation{.accept = 1, .npc = static_cast<int32_t>(king.id)});
    return companionsOnMap(king).size();
  };
  for (const OlderPlayer* const guest : {&veteran, &beginner}) king.request(InviteToTeam{.value = guest->id});
  EXPECT_EQ(membersAfterAnswer(veteran), 2u);
  EXPECT_EQ(membersAfterAnswer(beginner), 3u);
  king.request(KickTeamMember{.value = beginner.id});
  EXPECT_EQ(membersAfterAnswer(beginner), 2u) << "the invitation is used up";
  // Plays a dead captain for one request: his wish to leave is ignored as long as his life is 0.
  const int life = std::exchange(king.life, 0);
  king.request(LeaveTeam{});
  EXPECT_EQ(king.teamRole, TeamRole::Captain) << "clients ask for it at each death";
  king.life = life;
  king.request(InviteToTeam{.value = partner.id});
  base.runTimers();  // bots accept
  king.request(LeaveTeam{});
  EXPECT_EQ(king.teamRole, TeamRole::None);
  base.runTimers();
  EXPECT_EQ(kWhoLeft.of(partner), king.id);
  // The veteran inherits the team, as he is connected and the partner is a bot. For the same
  // reason he can't hand it to her below.
  EXPECT_EQ(veteran.teamRole, TeamRole::Captain);
  EXPECT_EQ(signOf(veteran), olderSign::kTeamOpen);

  veteran.request(ChangeCaptain{.value = partner.id});
  EXPECT_EQ(veteran.teamRole, TeamRole::Captain) << "the realm's own characters lead nobody";
  // Just the bot is left. As it can't lead, the team is dissolved and its sign goes back to the
  // one for trading.
  veteran.request(LeaveTeam{});
  EXPECT_EQ(partner.teamRole, TeamRole::None);
  EXPECT_EQ(signOf(partner), olderSign::kTradeOpen);
}

TEST_F(RealmOlderWorld, FriendsWhoLoseTheLineTogetherAreStillATeam) {
  {
    const Connected first(king), second(veteran);
    king.request(CreateTeam{});
    king.request(InviteToTeam{.value = veteran.id});
    veteran.request(AnswerTeamInvitation{.accept = 1, .npc = static_cast<int32_t>(king.id)});
    ASSERT_TRUE(areTeammates(king, veteran.id));
    // The king goes first, which makes the veteran captain, and then he goes as well. The realm
    // has to keep the team although nobody of it is present.
    world.leave(king);
    world.leave(veteran);
  }
  OlderPlayer &back = enter("veteran"), &friendOfHis = enter("king");
  // They return in the other order. The veteran was captain last and keeps that role.
  EXPECT_TRUE(areTeammates(back, friendOfHis.id));
  EXPECT_EQ(back.teamRole, TeamRole::Captain);
}

TEST_F(RealmOlderWorld, ACaptainLeadsAgainAfterAShortBreak) {
  const Connected first(king), second(veteran);
  king.request(CreateTeam{});
  king.request(InviteToTeam{.value = veteran.id});
  veteran.request(AnswerTeamInvitation{.accept = 1, .npc = static_cast<int32_t>(king.id)});
  world.leave(king);
  EXPECT_EQ(veteran.teamRole, TeamRole::Captain);
  EXPECT_EQ(enter("king").teamRole, TeamRole::Captain);
  // When the king takes the lead back, the veteran must step down, or the team would have two
  // captains.
  EXPECT_EQ(veteran.teamRole, TeamRole::Member);
}

TEST_F(RealmOlderWorld, NoTeamWaitsForWhoHasBeenAwayForLong) {
  // Runs with the machine's clock but can be set forward by changing passed. So the test skips
  // minutes without waiting, and time still flows between the steps.
  struct : engine::Clock {
    int64_t steadyMicros() const override { return realm::Clock::machine.steadyMicros() + passed; }
    int64_t passed = 0;
  } clock;
  Clock::source = &clock;
  {
    const Connected first(king), second(veteran);
    king.request(CreateTeam{});
    king.request(InviteToTeam{.value = veteran.id});
    veteran.request(AnswerTeamInvitation{.accept = 1, .npc = static_cast<int32_t>(king.id)});
    world.leave(king);
    // The veteran leaves 14 minutes after the king. By then the king's place has lapsed, but the
    // veteran has only just gone and finds his team again.
    clock.passed = std::chrono::microseconds(std::chrono::minutes(14)).count();
    world.leave(veteran);
  }
  EXPECT_EQ(enter("veteran").teamRole, TeamRole::Captain) << "of the team in which he was alone";
  EXPECT_EQ(enter("king").teamRole, TeamRole::None);
  // The clock is a local variable, so the realm must stop using it before the test returns. The
  // checks above are EXPECTs, which go on after a failure and let this line run.
  Clock::source = &Clock::machine;
}

TEST_F(RealmOlderWorld, RemovingANameEndsOneRelationAtATime) {
  const auto about = [&](uint8_t action) {
    return FriendRequest{.action = action, .group = 255, .name = fixedText<64>(veteran.name)};
  };
  // One request removes one relation and the list is sent again. The king has both blocked the
  // veteran and befriended him, so the first call lifts the block and the second ends the
  // friendship, on the veteran's list too.
  const auto remove = [&] {
    king.request(EraseFriendRequest{.action = FriendAction::kErase, .name = fixedText<64>(veteran.name)});
    base.runTimers();
    return kFriendLists.of(king);
  };
  king.request(about(FriendAction::kApply));
  base.runTimers();  // bots accept
  king.request(about(FriendAction::kBlock));
  EXPECT_TRUE(hasBlocked(king, veteran));
  EXPECT_NE(remove().find(veteran.name), std::string::npos) << "still a friend";
  EXPECT_FALSE(hasBlocked(king, veteran));
  EXPECT_EQ(remove().find(veteran.name), std::string::npos);
  EXPECT_EQ(kFriendLists.of(veteran).find(king.name), std::string::npos) << "on both sides";
}

constexpr Unsaved<std::string> kLine;  // of the system, as last sent
const Service kLineObserver{
    observe<ServerText>([](OlderPlayer& bot, const ServerText& text, const Message& message) {
      kLine.of(bot) = message.text(sizeof text);
    })};

// The client takes potions of all levels for one stack, and asks.
TEST_F(RealmOlderWorld, AMerchantSaysThatAPotionFindsNoRoom) {
  while (olderBag::give(king, "coat")) {
  }
  // Enough to pay, so that the full bag is the only reason for the refusal. The same amount
  // afterwards shows that nothing was charged.
  const int xu = king.sheet.xu = 1000;
  // Goods are bought by their position on the page that was asked for last, so the page has to
  // come first.
  king.request(AskMarketPage{.second = OlderShops(base.data / "realm").numberOf("popular")});
  king.request(BuyItem{});
  base.runTimers();
  EXPECT_EQ(kLine.of(king), "Hành trang không đủ chỗ!");
  EXPECT_EQ(king.sheet.xu, xu);
}

TEST_F(RealmOlderWorld, TwoWhoAskEachOtherReadNoRefusal) {
  const Connected line(veteran);
  kLine.of(king).clear();
  king.request(AskTrade{.value = veteran.id});
  veteran.request(AskTrade{.value = king.id});
  veteran.request(AnswerTradeRequest{.accept = 1, .npc = static_cast<int32_t>(king.id)});
  // The veteran's answer has opened the trade already. The bot's own acceptance arrives after that
  // and must pass silently, without the king being told that his partner is busy.
  base.runTimers();  // the bot accepts, too
  EXPECT_EQ(tradePartner(king), &veteran);
  EXPECT_EQ(kLine.of(king), "");
}

TEST_F(RealmOlderWorld, OneGetsThePieceThatTheShopHasShown) {
  constexpr uint8_t kMask = 4;
  king.sheet.xu = 1000;
  king.request(AskMarketPage{.second = OlderShops(base.data / "realm").numberOf("popular")});
  king.request(BuyItem{.goods = kMask});
  const OwnedItem& bought = olderBag::of(king).back();
  EXPECT_EQ(bought.name.view(), "mask");
  EXPECT_EQ(bought.seed, 0) << "the client draws a shop's goods with this one";
}

TEST_F(RealmOlderWorld, StacksThatCannotBeJoinedAreExplained) {
  // Two stacks of 3 that differ in their level, so they can't become one of 6. The player is told
  // why instead of seeing nothing happen.
  for (const int level : {1, 2})
    ASSERT_TRUE(olderBag::give(beginner, "attribute_ore", {.count = 3, .level = level}));
  kLine.of(beginner).clear();
  beginner.request(MergeStacks{.item = itemOf(beginner, "attribute_ore").id});
  base.runTimers();
  EXPECT_TRUE(kLine.of(beginner).starts_with("Không có chồng")) << kLine.of(beginner);
}

TEST_F(RealmOlderWorld, EachNameStandsInOneList) {
  const auto ask = [&](uint8_t action) {
    king.request(FriendRequest{.action = action, .group = 255, .name = fixedText<64>(veteran.name)});
    for (int i = 0; i < 2; ++i) base.runTimers();  // bots accept, and he is told
  };
  // Each list in the message starts after a line break with its title, which ends with a zero
  // byte. From the name the search goes back to the last line break and cuts out the title, such
  // as friend. A second occurrence of the name fails the test.
  const auto list = [&] {  // that the name stands in
    const std::string& all = kFriendLists.of(king);
    const size_t name = all.find(veteran.name);
    if (name == std::string::npos) return std::string();
    EXPECT_EQ(all.find(veteran.name, name + 1), std::string::npos);
    const size_t header = all.rfind('\n', name) + 1;
    return all.substr(header, all.find('\0', header) - header);
  };
  // The veteran kills the king, whose life is then refilled so that he can be killed again later.
  const auto die = [&] {
    wound(king, king.life, &veteran);
    king.life = king.maxLife;
    base.runTimers();
  };
  die();
  EXPECT_EQ(list(), "killer");
  ask(FriendAction::kApply);
  EXPECT_EQ(list(), "friend");
  // A friend who kills him stays a friend and doesn't move to the killers. A block outweighs both,
  // and asking for friendship doesn't lift it.
  die();
  EXPECT_EQ(list(), "friend");
  ask(FriendAction::kBlock);
  EXPECT_EQ(list(), "blacklist");
  ask(FriendAction::kApply);
  EXPECT_TRUE(hasBlocked(king, veteran));
}

class RealmOlderGuilds : public RealmOlderWorld {
 protected:
  // The guild is put straight into the realm's list, which skips the founding and its conditions.
  // The king is its master, the veteran a director, and the 5000 are what a test takes out later.
  RealmOlderGuilds() {
    guildsOf(world).push_back({.name = "Lưu Vân",
                               .money = 5000,
                               .people = {{.name = king.name, .figure = guildFigure::kMaster},
                                          {.name = veteran.name, .figure = guildFigure::kDirector}}});
  }
  void talkToSteward(OlderPlayer& player) {
    for (const OlderNpc& npc : world.npcs)
      if (npc.info.row == olderTemplate::kGuildSteward) {
        // He is set down beside the steward with his goal there as well, so he is near enough to
        // talk and doesn't walk off.
        player.place = player.goal = npc.place;
        player.request(TalkTo{.value = npc.id});
      }
  }
  static void chooseFirst(OlderPlayer& player) { player.request(PLAYER_SELECTUI_COMMAND{.option = 0}); }
  // The second entry of the steward's next question, the one that confirms the departure.
  static void reallyLeave(OlderPlayer& player) { player.request(PLAYER_SELECTUI_COMMAND{.option = 1}); }
  void changeRank(uint8_t figure) {
    king.request(ChangeGuildRank{.newFigure = figure, .name = fixedText<64>(veteran.name)});
  }
};

constexpr Unsaved<std::string> kQuestion;  // as last sent
const Service kQuestionObserver{observe<PLAYER_SCRIPTACTION_SYNC>(
    [](OlderPlayer& bot, const PLAYER_SCRIPTACTION_SYNC& asked, const Message& message) {
      kQuestion.of(bot) = message.text(sizeof asked);
    })};

constexpr Unsaved<std::string> kFirstMember;  // of the guild's list as last sent
constexpr Unsaved<uint32_t> kFirstValue;
const Service kMemberObserver{
    observe<GuildMemberValues>([](OlderPlayer& bot, const GuildMemberValues& list, const Message& message) {
      // The members follow the header as a list of fixed size. The first is read without a check,
      // so the guild must not be empty.
      const auto members = message.list<GuildMemberValue>(sizeof list, list.count);
      kFirstMember.of(bot) = members[0].name.text();
      kFirstValue.of(bot) = members[0].value3;
    })};

TEST_F(RealmOlderGuilds, MembersAreSortedByTheirPresentLevels) {
  constexpr int kValues = 8, kLevels = 1;
  // The guild's own list was made without levels, so the order and the value have to come from the
  // players. One level more puts the veteran before the king.
  veteran.level = king.level + 1;
  king.request(AskGuild{.what = kValues, .values = {0, 0, 0, kLevels}});
  base.runTimers();
  EXPECT_EQ(kFirstMember.of(king), veteran.name);
  EXPECT_EQ(kFirstValue.of(king), static_cast<uint32_t>(veteran.level));
}

TEST_F(RealmOlderGuilds, AGuildsNameChangesNoKeysOfAQuestion) {
  // The sign separates the parts of a question. Left in the name it would add entries, so exactly
  // the two that belong to the question may remain.
  guildOf(veteran)->name = "|Lưu|Vân|";
  talkToSteward(veteran);
  chooseFirst(veteran);  // "leave the guild"
  base.runTimers();
  EXPECT_EQ(std::ranges::count(kQuestion.of(veteran), '|'), 2);
}

TEST_F(RealmOlderGuilds, LateAnswersOfTheStewardHarmNobody) {
  const Connected line(king);
  talkToSteward(veteran);
  // He is expelled while the steward's menu is still open. The answers that follow must be
  // harmless for somebody without a guild.
  king.request(KickFromGuild{.name = fixedText<64>(veteran.name)});
  ASSERT_FALSE(guildOf(veteran));
  chooseFirst(veteran);  // "leave the guild", offered while he was a member
  reallyLeave(veteran);

  guildOf(king)->people.push_back({.name = veteran.name, .figure = guildFigure::kDirector});
  talkToSteward(veteran);
  chooseFirst(veteran);
  // Between the question and its confirmation he becomes master. The rank has to be checked when
  // he confirms, not when the menu was shown.
  king.request(HandOverGuild{.name = fixedText<64>(veteran.name)});
  ASSERT_TRUE(isGuildMaster(veteran));
  reallyLeave(veteran);
  EXPECT_TRUE(isGuildMaster(veteran)) << "a guild keeps its master";
  // A master whose character is deleted can't stay, so the guild passes to the king.
  events::older::deleted(world, veteran.name);
  EXPECT_TRUE(isGuildMaster(king));
}

TEST_F(RealmOlderGuilds, ACaptainAdmitsMembersAndAnElderNeedsRights) {
  const int money = veteran.sheet.money;
  const auto takeMoney = [&] { veteran.request(TakeFromGuild{.amount = 5000}); };
  takeMoney();
  EXPECT_EQ(veteran.sheet.money, money);
  king.request(ChangeGuildRights{.name = fixedText<64>(veteran.name), .rights = {1, 1, 1, 1, 1, 1}});
  // Down and up again: the rank is the same as before, but the rights given for it are gone and
  // have to be given anew.
  changeRank(guildFigure::kManager);
  changeRank(guildFigure::kDirector);
  takeMoney();
  EXPECT_EQ(veteran.sheet.money, money) << "rights end with the rank";
  king.request(ChangeGuildRights{.name = fixedText<64>(veteran.name), .rights = {1, 1, 1, 1, 1, 1}});
  takeMoney();
  EXPECT_EQ(veteran.sheet.money, money + 5000);

  // The application names the veteran, so his rank decides whether it is accepted: a plain member
  // can't admit anybody, a manager can.
  const auto apply = [&] { beginner.request(JoinGuild{.player = static_cast<int32_t>(veteran.id)}); };
  changeRank(guildFigure::kMember);
  apply();
  EXPECT_FALSE(guildOf(beginner));
  changeRank(guildFigure::kManager);
  apply();
  EXPECT_TRUE(guildOf(beginner));
}

// The client is there before the realm's figure, and asks only once.
TEST_F(RealmOlderWorld, WhoRunsToLootGetsItOnASlowLine) {
  OlderPlace place = veteran.place;
  const int money = veteran.sheet.money;
  // Thrown 400 away it is out of reach and he gets nothing, at 130 he gets the 5. The sums count
  // from the money at the start.
  for (const auto& [away, gets] : {std::pair{400, 0}, {130, 5}}) {
    place.x = veteran.place.x + away;
    const uint32_t id =
        dropOlderThing(veteran.world, {.row = kOlderMoney, .name = "5 lượng", .place = place, .money = 5});
    veteran.request(PickUpObject{.object = id});
    EXPECT_EQ(veteran.sheet.money, money + gets);
  }
  // Too far to reach from where he stands, but the walk there comes first, and its goal counts for
  // the request that follows. With the 5 from before that makes 10.
  place.x = veteran.place.x - 250;  // after a pause, the way there and the request come together
  const uint32_t id =
      dropOlderThing(veteran.world, {.row = kOlderMoney, .name = "5 lượng", .place = place, .money = 5});
  veteran.request(Walk{.x = place.x, .y = place.y});
  veteran.request(PickUpObject{.object = id});
  EXPECT_EQ(veteran.sheet.money, money + 10);
}

TEST_F(RealmOlderWorld, LootStaysReservedOverAReconnect) {
  const uint32_t id = dropOlderThing(
      world,
      {.row = kOlderMoney, .name = "5 lượng", .place = veteran.place, .money = 5, .owner = veteran.name});
  // The king stands on the very spot, so distance can't be what keeps the money from him. The
  // owner is noted by name, which still fits after the veteran has entered anew.
  king.place = king.goal = veteran.place;
  world.leave(veteran);
  OlderPlayer& again = enter("veteran");
  for (OlderPlayer* const player : {&king, &again}) {
    const int money = player->sheet.money;
    player->request(PickUpObject{.object = id});
    EXPECT_EQ(player->sheet.money - money, player == &king ? 0 : 5);
  }
}

TEST_F(RealmOlderWorld, GiftsNeverMakePotionsUseless) {
  // He starts with 10 potions of each of the two kinds, and together they end at 50, not at 120:
  // the gift stops where more would be of no use.
  giveOrDrop(veteran, "potion_life", 100);
  EXPECT_EQ(olderBag::countOf(veteran, "potion_life") + olderBag::countOf(veteran, "potion_mana"), 50);
  const OwnedItem stack = olderBag::make(veteran, "potion_life", {.count = 9});
  const uint32_t lying = dropOlderThing(world, {.name = "9", .place = veteran.place, .item = stack});
  olderBag::take(veteran, "potion_life", 4);
  // With room for 4, the first try takes 4 of the 9 and leaves 5. The second finds no room and
  // leaves them. After 5 more were used the third takes the rest, and nothing lies there any
  // longer.
  for (const int left : {5, 5, 0}) {
    if (!left) olderBag::take(veteran, "potion_life", 5);
    veteran.request(PickUpObject{.object = lying});
    EXPECT_EQ(olderBag::usefulPieces(veteran, "potion_life"), 0);
    EXPECT_EQ(liesOnGround(world, stack.id), left > 0);
  }
  olderBag::give(veteran, "box");
  const OwnedItem& box = itemOf(veteran, "box");
  veteran.request(UseItem{.place = static_cast<uint8_t>(box.place),
                          .x = static_cast<uint8_t>(box.x),
                          .y = static_cast<uint8_t>(box.y)});
  EXPECT_EQ(olderBag::countOf(veteran, "box"), 1) << "it can be opened later";
}

// His client may show him elsewhere after a pause of the line.
TEST_F(RealmOlderWorld, WhoStandsIsToldWhere) {
  // Clears what he was told last, lets a second pass and checks whether his present place was
  // sent.
  const auto isTold = [&] {
    kStandsAt.of(veteran) = 0;
    events::older::everySecond(veteran);
    base.runTimers();
    return kStandsAt.of(veteran) == veteran.place.x;
  };
  // The first call just lets the realm note where he is. He counts as standing when a later second
  // finds him at the same place.
  isTold();
  EXPECT_TRUE(isTold());
  veteran.place.x += OlderPlace::kCell;  // on his way
  EXPECT_FALSE(isTold());
}

TEST_F(RealmOlderWorld, WhoComesIntoViewOnHisWayIsSeenWalkingOn) {
  king.request(Walk{.x = king.place.x + 100, .y = king.place.y});
  base.runTimers();
  ASSERT_TRUE(king.isMoving());
  // Cleared after the walk has begun, so that what counts is the message sent when the figure is
  // shown, not the one from the start of the walk.
  kSeesWalkTo.of(veteran) = 0;
  const int32_t goal = king.goal.x;
  showFigure(veteran, king);
  base.runTimers();
  EXPECT_EQ(kSeesWalkTo.of(veteran), goal);
}

TEST_F(RealmOlderWorld, WhoHasDiedBeforeIsSeenLying) {
  // The living king comes first and must bring no message of a death, the dead one must bring his
  // id.
  for (const bool isAlive : {true, false}) {
    if (!isAlive) king.life = 0;
    kSeesDeathOf.of(veteran) = 0;
    showFigure(veteran, king);
    base.runTimers();
    EXPECT_EQ(kSeesDeathOf.of(veteran), isAlive ? 0 : king.id);
  }
}

// On a slow line the client has sent it before it learns of the move.
TEST_F(RealmOlderWorld, AWayFromBeforeAMoveIsForgotten) {
  const OlderPlace former = veteran.place;
  world.teleport(veteran, nearestWalkable(base, olderPlaceOf(kOlderField, {29, 62})));
  // A walk carries coordinates but no map. These belong to the map he has left, so they must not
  // send him across the new one. The short step after it is accepted.
  veteran.request(Walk{.x = former.x, .y = former.y});
  EXPECT_FALSE(veteran.isMoving());
  veteran.request(Walk{.x = veteran.place.x + OlderPlace::kCell, .y = veteran.place.y});
  EXPECT_TRUE(veteran.isMoving());
}

TEST_F(RealmOlderWorld, AWayToTheRoadBehindAnExitEndsInIt) {
  world.teleport(veteran, {kOlderSouth, 55342, 105899});  // a tree stands between him and the end of the road
  const OlderPlace behind = olderPlaceOf(kOlderSouth, {85, 42});
  veteran.request(Walk{.x = behind.x, .y = behind.y});
  const Cell goal = cellOf(veteran.goal);
  // The walk asked for a place beyond the exit. Its goal must be a cell within the exit's area, or
  // he would stop short of it and stay on this map.
  EXPECT_TRUE(olderMap(base, kOlderSouth).exits.back().area.contains(goal.x, goal.y))
      << goal.x << " " << goal.y;
}

TEST_F(RealmOlderWorld, ANewLevelDoesntHalfReviveTheDead) {
  wound(veteran, veteran.life, nullptr);
  const int level = veteran.level;
  // Exactly the experience that his level needs, so he rises by one. A new level usually fills his
  // life, which mustn't happen to the dead: Revive does it.
  earnOlder(veteran, olderLevel::experience(level));  // a companion's kill
  EXPECT_EQ(veteran.level, level + 1);
  EXPECT_FALSE(veteran.isAlive());
  veteran.request(Revive{});
  EXPECT_EQ(veteran.life, veteran.maxLife);
}

constexpr Unsaved<PlayerState> kOwnState;  // as last sent
const Service kStateObserver{observe<PlayerState>([](OlderPlayer& bot, const PlayerState& state) {
  // States of other figures reach him as well and would overwrite his own.
  if (state.npc == bot.id) kOwnState.of(bot) = state;
})};

TEST_F(RealmOlderWorld, ANewLevelBringsItsRankAndFillsTheBars) {
  constexpr int kFirstWithBoxes = 80, kVitality = 2;
  // One level below the first with boxes, so the experience of a single level opens the
  // companion's bag.
  beginner.level = kFirstWithBoxes - 1;
  earnOlder(beginner, olderLevel::experience(beginner.level));
  base.runTimers();
  EXPECT_TRUE(kOwnState.of(beginner).companionBag);
  const OlderSheet& sheet = beginner.sheet;
  EXPECT_EQ(sheet.stamina, sheet.maxStamina);
  // A point of vitality raises the maximum but not the stamina itself, so a gap opens. It closes
  // within 60 seconds once the world is no longer frozen.
  beginner.request(SpendAttribute{.kind = kVitality, .points = 1});
  EXPECT_LT(sheet.stamina, sheet.maxStamina);
  base.isFrozen = false;
  for (int second = 0; second < 60; ++second) events::older::everySecond(beginner);
  EXPECT_EQ(sheet.stamina, sheet.maxStamina);
}

TEST_F(RealmOlderWorld, TheDeadDrinkNothing) {
  wound(veteran, veteran.life, nullptr);
  const OwnedItem& potion = itemOf(veteran, "potion_life");
  veteran.request(UseItem{.place = static_cast<uint8_t>(potion.place),
                          .x = static_cast<uint8_t>(potion.x),
                          .y = static_cast<uint8_t>(potion.y)});
  EXPECT_FALSE(veteran.isAlive());
  veteran.request(Revive{});
  EXPECT_TRUE(veteran.isAlive());
}

// Automatic play would find no monster at the gate.
TEST_F(RealmOlderWorld, TheGroomLeadsBackToWhereSomebodyHasFought) {
  const OlderPlace gate = olderSpot(base, kOlderField, "start"), boars = olderPlaceOf(kOlderField, {50, 50});
  // Brings him to the groom, talks to him and chooses the way back, then returns the place where
  // he ends up. Each call moves him, so a test has to set his place again afterwards.
  const auto comesBackTo = [&] {
    const auto groom = std::ranges::find(world.npcs, olderTemplate::kGroom,
                                         [](const OlderNpc& npc) { return npc.info.row; });
    bringTo(veteran, groom->place);
    constexpr int kBack = 2;
    veteran.request(TalkTo{.value = groom->id});
    veteran.request(PLAYER_SELECTUI_COMMAND{.option = kBack});
    return veteran.place;
  };
  const auto passes = [&](const OlderPlace& place) {
    bringTo(veteran, place);
    // Places are noted once a second, so just setting him down there would leave no trace.
    events::older::everySecond(veteran);
  };
  EXPECT_EQ(comesBackTo().map, kOlderTown) << "he wasn't in a field yet";
  passes(gate);
  passes(boars);
  EXPECT_LE(distance(comesBackTo(), gate), 2 * OlderPlace::kCell) << "he has killed nothing there";
  passes(boars);
  OlderNpc& boar = world.addNpc({.home = boars, .series = 1, .life = 100});
  wound(boar, boar.life, &veteran);
  // He passes the gate after the fight, yet is led to the boars: the place of a kill counts for
  // more than one he has merely crossed.
  passes(gate);
  EXPECT_LE(distance(comesBackTo(), boars), 2 * OlderPlace::kCell);
}

class RealmOlderFights : public RealmOlderWorld {
 protected:
  // Camp 4 and mode 2 make the two enemies of each other, so a test starts with a fight allowed
  // and shows what ends it.
  RealmOlderFights() {
    const OlderPlace field = olderSpot(base, kOlderField, "start");
    for (OlderPlayer* const player : {&veteran, &king}) {
      player->place = player->goal = field;
      player->camp = 4;
      player->sheet.pkMode = 2;
    }
  }
  void makeTeam() {
    veteran.request(CreateTeam{});
    veteran.request(InviteToTeam{.value = king.id});
    base.runTimers();  // bots accept
  }
};

TEST_F(RealmOlderFights, CompanionsHealEachOtherAndDontFight) {
  EXPECT_TRUE(areEnemies(veteran, king));
  makeTeam();
  EXPECT_FALSE(areEnemies(veteran, king));
  constexpr int kHeals = 93;
  veteran.life = king.life = 1;
  learnOlderSkill(veteran, kHeals, 1);
  // An x of -1 says that y holds the id of a figure and not a coordinate. He aims at himself, and
  // his companion beside him is healed along with him.
  veteran.request(UseSkill{.skill = kHeals, .x = -1, .y = static_cast<int32_t>(veteran.id)});
  EXPECT_GT(veteran.life, 1);
  EXPECT_GT(king.life, 1);
}

TEST_F(RealmOlderFights, GearAndSkillsDecideAFight) {
  constexpr int kBareHands = 1, kMelee = 2, kRanged = 53, kFire = 11, kShield = 20, kRage = 24, kVigor = 25,
                kMost = 20;
  beginner.place = beginner.goal = veteran.place;
  OlderNpc& boar = world.addNpc({.home = beginner.place, .series = 1, .life = 100'000});
  // Uses the skill on a boar with full life, waits until the blow has landed and returns the loss.
  // A skill can't be repeated at once, so each measurement takes another.
  const auto wounds = [&](int16_t skill) {  // each can be used once in a while
    boar.life = boar.maxLife;
    beginner.request(UseSkill{.skill = skill, .x = -1, .y = static_cast<int32_t>(boar.id)});
    pass(kBlowLands + 50ms);
    return boar.maxLife - boar.life;
  };
  const int bare = wounds(kBareHands);
  ASSERT_GT(bare, 0);
  olderBag::wear(beginner, "gold_sword", Gear::Weapon);
  const int armed = wounds(kMelee);
  EXPECT_GT(armed, 2 * bare);
  learnOlderSkill(beginner, kRage, kMost);
  beginner.request(ChooseAura{.skill = kRage});
  EXPECT_GT(wounds(kRanged), armed);

  beginner.sheet.energy = 10'000;
  EXPECT_GT(wounds(kFire), 10 * armed) << "spells draw on it";

  const int life = beginner.maxLife;
  learnOlderSkill(beginner, kVigor, kMost);
  EXPECT_EQ(beginner.maxLife, life + 62) << "per cent of his own 100";
  olderBag::wear(beginner, "sword", Gear::Weapon, {.blue = 1});
  EXPECT_GT(olderBonusOf(beginner, "addphysicsdamage_v"), 0);

  constexpr int kBlow = 10'000;
  const auto suffers = [&] {
    // Twice the blow, so he survives even an unweakened one and the loss isn't cut off at zero
    // life.
    beginner.life = beginner.maxLife = 2 * kBlow;
    landBlow(beginner, kBlow, boar);
    return beginner.maxLife - beginner.life;
  };
  int last = suffers();
  EXPECT_LT(last, kBlow) << "newcomers wear a coat";
  const auto expectLess = [&](const char* why) {
    const int now = suffers();
    // The exchange compares with the last loss and stores the new one in the same step. So each
    // protection is measured against all those before it, not against the bare start.
    EXPECT_LT(now, std::exchange(last, now)) << why;
  };
  olderBag::wear(beginner, "scale", Gear::Armor);
  expectLess("better armor");
  olderBag::wear(beginner, "scale", Gear::Armor, {.blue = 1});
  expectLess("its attribute");
  beginner.level = 80;
  expectLess("resistances come with the levels");
  olderBag::wear(beginner, "sachet", Gear::Pendant, {.level = 5});
  expectLess("it resists the boar's element");
  beginner.request(UseSkill{.skill = kShield, .x = -1, .y = static_cast<int32_t>(beginner.id)});
  expectLess("a skill that protects");
  sendOwnState(beginner, *findOlderSkill(world, kShield), 1000);
  // However strong the state, a quarter of the blow gets through: 2500 of 10000.
  EXPECT_EQ(suffers(), kBlow / 4) << "nobody is invulnerable";
}

TEST_F(RealmOlderFights, ABladeThatCirclesHimHitsAllWhomItTouches) {
  constexpr int kWhirl = 16;
  const auto addBoar = [&](int distance) -> OlderNpc& {
    const auto& [map, x, y] = veteran.place;
    return world.addNpc({.home = {map, x + distance, y}, .series = 1, .life = 100'000});
  };
  // One boar in front, one behind him at the same distance, and one at 170, beyond the blade.
  // Their life is large enough that none dies and the losses can be compared.
  const OlderNpc &target = addBoar(80), &behindHim = addBoar(-80), &farAway = addBoar(170);
  veteran.request(UseSkill{.skill = kWhirl, .x = -1, .y = static_cast<int32_t>(target.id)});
  pass(kBlowLands + 50ms);
  EXPECT_LT(target.life, target.maxLife);
  EXPECT_LT(behindHim.life, behindHim.maxLife);
  EXPECT_EQ(farAway.life, farAway.maxLife);
}

constexpr Unsaved<std::vector<int32_t>> kStateTimes;  // of the aura, as sent
// Collects every message instead of keeping the last, because the test is about their order.
const Service kStateTimeObserver{observe<OwnStateTime>(
    [](OlderPlayer& bot, const OwnStateTime& state) { kStateTimes.of(bot).push_back(int32_t{state.time}); })};

TEST_F(RealmOlderFights, AnAuraGoesOnWithItsNewLevel) {
  constexpr int kAura = 24, kForever = -1;
  veteran.character.skillPoints = 1;
  veteran.request(ChooseAura{.skill = kAura});
  base.runTimers();
  kStateTimes.of(veteran).clear();
  veteran.request(SpendSkill{.first = kAura});
  veteran.request(ChooseAura{});  // the client sends both when its key is pressed again
  veteran.request(ChooseAura{.skill = kAura});
  base.runTimers();
  // The first entry comes from the spent point, which renews the running aura at once. Then the
  // key ends it with 0 and starts it again.
  EXPECT_EQ(kStateTimes.of(veteran), (std::vector<int32_t>{kForever, 0, kForever}));
}

constexpr Unsaved<std::map<int32_t, int32_t>> kPermanentStates;  // level by skill, as sent
const Service kPermanentStateObserver{
    observe<OwnStateEffect>([](OlderPlayer& bot, const OwnStateEffect& state) {
      // A time of -1 marks a state without an end. Those that run out are left aside.
      if (state.time == -1) kPermanentStates.of(bot)[int32_t{state.skill}] = state.level;
    })};

// The client works out its values anew after a change of gear and a flinch, and counts only what it was told.
TEST_F(RealmOlderFights, ThePassiveSkillsAreStatesOfTheClient) {
  constexpr int kVigor = 25;
  base.runTimers();
  EXPECT_EQ(kPermanentStates.of(veteran), (std::map<int32_t, int32_t>{{kVigor, 5}}));
  veteran.request(SpendSkill{.first = kVigor});
  base.runTimers();
  EXPECT_EQ(kPermanentStates.of(veteran)[kVigor], 6);
}

TEST_F(RealmOlderFights, WhoIsBehindWithHisSkillsCatchesUp) {
  beginner.level = 39;
  // From level 39 to 40. Skills he should have had by now are made up for at this step, but skill
  // 21 isn't due yet.
  earnOlder(beginner, olderLevel::experience(beginner.level));
  EXPECT_EQ(olderSkillLevel(beginner, 19), 1) << "the eighth after the first ones";
  EXPECT_EQ(olderSkillLevel(beginner, 21), 0);
}

TEST_F(RealmOlderFights, AHorseAndASkillMakeHimFaster) {
  const auto runs = [&] { return speedOf(veteran).run; };
  ASSERT_EQ(runs(), 10);
  veteran.request(Ride{});
  EXPECT_EQ(runs(), 12);
  constexpr int kFast = 21;
  learnOlderSkill(veteran, kFast, 6);
  veteran.request(UseSkill{.skill = kFast, .x = -1, .y = static_cast<int32_t>(veteran.id)});
  // Both bonuses add up: 10 on foot, 12 on the horse, 14 with the skill. Death ends the skill but
  // not the ride, so 12 remain.
  EXPECT_EQ(runs(), 14);
  wound(veteran, veteran.life, nullptr);
  EXPECT_EQ(runs(), 12);
  veteran.request(Ride{});
  EXPECT_EQ(runs(), 10);
}

TEST_F(RealmOlderFights, WhoFightsIsMovedOrDiesNoLongerSits) {
  // An ASSERT returns from the function around it and so needs one without a result. Here it
  // leaves just the lambda.
  const auto sit = [&] {
    veteran.request(Sit{.sits = 1});
    ASSERT_EQ(veteran.doing, OlderFigure::Sits);
  };
  sit();
  constexpr int kPlainAttack = 2;
  veteran.request(UseSkill{.skill = kPlainAttack, .x = -1, .y = static_cast<int32_t>(king.id)});
  EXPECT_EQ(veteran.doing, OlderFigure::Stands);
  sit();
  world.teleport(veteran, king.place);
  EXPECT_EQ(veteran.doing, OlderFigure::Stands);
  wound(veteran, veteran.life, nullptr);
  veteran.request(Sit{.sits = 1});  // on a slow line
  EXPECT_EQ(veteran.doing, OlderFigure::Stands);
}

TEST_F(RealmOlderWorld, NobodyStandsOnAnotherOrInTheRiver) {
  EXPECT_GE(distance(veteran.place, king.place), OlderPlace::kCell);
  const SampleMap::Exit& exit = olderMap(base, kOlderTown).exits.front();
  for (OlderPlayer* const player : {&veteran, &king}) {
    // Both are set onto the same cell of the exit. A single tick must bring them to the next map
    // and place them at least a cell apart.
    player->place = player->goal = olderPlaceOf(kOlderTown, {exit.area.x, exit.area.y});
    events::older::tick(world);
    EXPECT_NE(player->place.map, kOlderTown);
  }
  EXPECT_GE(distance(veteran.place, king.place), OlderPlace::kCell);
  const OlderPlace river = olderPlaceOf(kOlderTown, {65, 50});
  ASSERT_FALSE(isWalkable(base, river));
  // He leaves the game while standing in the water, so the stored place can't be used as it is.
  // The entry has to find walkable ground for him.
  veteran.place = river;
  world.leave(veteran);
  EXPECT_TRUE(isWalkable(base, enter("veteran").place));
}

}  // namespace
}  // namespace realm
