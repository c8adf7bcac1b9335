// What the server's messages do to the player's items.
#include "older/world/items/ItemTables.h"
#include "older/world/items/OwnItemsTest.h"
#include "older/world/shell/Core.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/Scripts.h"
#include "protocol/older/Windows.h"

namespace {

// The base class is built first, so its folder exists when the tables are written there. The
// potion rows must be on disk before a test receives an item.
struct ItemMessagesTest : OwnItemsTest {
  ItemMessagesTest() {
    tables["potion"].set(2, 2, {1, 0}).set(2, 7, {1, 1});
    tables.write();
  }
  ItemTables tables{folder};
  KPlayer& player = Player[1];
};

TEST_F(ItemMessagesTest, AnItemArrivesAsTheServerDescribesIt) {
  feed(ItemReceived{.item = 900,
                    .genre = 1,
                    .level = 1,
                    .place = 3,
                    .x = 2,
                    .y = 1,
                    .stack = 7,
                    .bound = 1,
                    .values = {11, 12, 13, 14},
                    .inForce = 1,
                    .lockState = 2});
  // Place 3 of the message is the first room of the item list.
  const int slot = items().m_Room[0].FindItem(2, 1);
  ASSERT_GT(slot, 0);
  const KItem& item = Item[slot];
  EXPECT_EQ(item.StackCount, 7);
  EXPECT_EQ(item.Bound, 1);
  EXPECT_EQ(item.LockState, 2);
  // The second and third values change places on the way from the message to the item.
  EXPECT_EQ(item.ItemValue, (std::array{11, 13, 12, 14}));

  feed(ItemChanged{.item = 900, .grade = 2, .year = 2030, .month = 5, .day = 6, .hour = 7, .minute = 8});
  EXPECT_EQ(item.Grade, 2);
  // The change didn't mention the binding, so its zero replaced the 1 from before.
  EXPECT_EQ(item.Bound, 0);
  EXPECT_EQ(
      (std::array{item.ExpireYear, item.ExpireMonth, item.ExpireDay, item.ExpireHour, item.ExpireMinute}),
      (std::array{2030, 5, 6, 7, 8}));

  // Item 900 still lies in this cell.
  feed(ItemReceived{.item = 901, .genre = 1, .level = 1, .place = 3, .x = 2, .y = 1, .stack = 1});
  EXPECT_EQ(ItemSet->SearchID(901), 0) << "there is no room, and it takes no slot";

  // Without a stack in the message the item still counts as one in the text.
  feed(ItemReceived{.item = 902, .genre = 1, .level = 1, .place = 3, .x = 4, .y = 1});
  EXPECT_TRUE(client.texts.back().ends_with(" x 1")) << client.texts.back();
}

TEST_F(ItemMessagesTest, APriceInTheStallOutlastsAChangeThatDoesntTellIt) {
  const int slot = put(potion(5), 0, 0);
  Item[slot].StallPrice = 300;
  feed(ItemChanged{.item = Item[slot].ServerId, .stack = 4});
  EXPECT_EQ(Item[slot].StallPrice, 300);
  // A message that tells the currency settles the price too, which is 0 here.
  feed(ItemChanged{.item = Item[slot].ServerId, .stack = 4, .stallCurrency = 1});
  EXPECT_EQ(Item[slot].StallPrice, 0);
}

TEST_F(ItemMessagesTest, GearWearsOutAndIsRepaired) {
  const int slot = put(gear(EquipKind::kBelt), 0, 0);
  Item[slot].InForce = 0;
  // The belt starts with 50, so 2 are left and there is no warning yet. The next message takes it
  // to 1, which brings the box.
  feed(DurabilityChanged{.item = Item[slot].ServerId, .change = -48});
  EXPECT_EQ(Item[slot].Durability, 2);
  EXPECT_TRUE(layer.boxes.empty());
  feed(DurabilityChanged{.item = Item[slot].ServerId, .change = -1});
  EXPECT_EQ(layer.boxes.size(), 1u) << "the player is warned";
  EXPECT_EQ(Item[slot].InForce, 0);
  // 1 + 49 is 50 again. The item comes into force because this message says so; the two before
  // left it at 0.
  feed(DurabilityChanged{.item = Item[slot].ServerId, .change = 49, .inForce = 1});
  EXPECT_EQ(Item[slot].Durability, 50);
  EXPECT_EQ(Item[slot].InForce, 1);
}

// The message names only the bag cell the ring comes from, so the client picks the hand itself:
// Ring1 while it is free, then Ring2. The second ring can use the same cell because the first has
// left it.
TEST_F(ItemMessagesTest, ASecondRingGoesOnTheOtherHand) {
  for (const Gear place : {Gear::Ring1, Gear::Ring2}) {
    const int ring = put(gear(EquipKind::kRing), 2, 2);
    feed(ItemWorn{.item = Item[ring].ServerId,
                  .fromX = 2,
                  .fromY = 2,
                  .toX = 2,
                  .toY = 2,
                  .toPlace = 3,
                  .fromPlace = 3});
    EXPECT_EQ(items()._getEquipPlaceByItemIdx(ring), static_cast<int>(place));
  }
}

TEST_F(ItemMessagesTest, ThePlayerReadsWhatHisDeathCost) {
  strCoreInfo["MSG_DEATH_LOSE_ITEM"] = "lost %s";
  constexpr uint16_t kLost = 26;
  // The name begins behind the number and goes on for as long as the message is longer than 126 bytes.
  std::string rest(126 - sizeof(ServerText) + 5, '\0');
  // Header and rest come to 131 bytes, 5 more than 126, one for each letter of "Sword". Four
  // letters fill the parameter and the fifth opens the rest.
  ServerText text{.number = kLost};
  std::memcpy(&text.parameter, "Swor", 4);
  rest[0] = 'd';
  feed(text, rest);
  EXPECT_EQ(client.texts.back(), "lost Sword");
}

TEST_F(ItemMessagesTest, NothingIsGivenAwayDuringATrade) {
  const auto opens = [&] {
    // Notices pile up, so the old ones must go before this call's are counted.
    client.told.clear();
    feed(OpenGive{});
    return client.all<notice::GiveOpens>().size();
  };
  EXPECT_EQ(opens(), 1u);
  player.m_MenuState.m_nState = MenuState::kTrading;
  EXPECT_EQ(opens(), 0u);
}

}  // namespace
