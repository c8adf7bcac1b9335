/*
 * Checks the player's own items: where they lie, what they do when worn and what is asked of the
 * server. A KInventory knows which cells of a place are taken, and the item list of Player[1]
 * connects these cells with slots in the global Item array; the two must agree after a move, also
 * after one that fails. ExchangeItem and AutoMoveItem change the list at once, while wishes of the
 * player, as with UseItem or ask, are checked first and then go out as messages, which end up in
 * sent. Notices about changes end up in client.
 */
#include <climits>

#include "older/world/items/ItemLocks.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/OwnItemsTest.h"
#include "older/world/map/KSubWorldSet.h"
#include "protocol/older/PlayerItems.h"

namespace {

class ItemListTest : public OwnItemsTest {};

TEST_F(ItemListTest, FindsRoomColumnByColumn) {
  KInventory grid;
  grid.Init(5, 6);
  KInventory::Cell cell;
  ASSERT_TRUE(grid.PlaceItem(0, 0, 7, 1, 1));
  // y runs before x: 2 x 3 cells don't fit at (0, 0), and (0, 1) is found before (1, 0), which
  // would be free too.
  EXPECT_TRUE(grid.FindRoom(2, 3, &cell));
  EXPECT_EQ(std::pair(cell.x, cell.y), std::pair(0, 1));
  EXPECT_FALSE(grid.PlaceItem(0, 0, 8, 2, 1)) << "one of its cells is taken";
  EXPECT_FALSE(grid.PickUpItem(7, 0, 0, 2, 1)) << "it is smaller";
  ASSERT_TRUE(grid.PlaceItem(3, 0, 9, 2, 1));
  EXPECT_EQ(grid.FindItem(3, 0), 9);
  EXPECT_EQ(grid.FindItem(4, 0), -1) << "an item is named by its upper left cell";
  EXPECT_TRUE(grid.AddmClient(30) && grid.AddxCliet(30));
  // Both sums stand at 30, so -31 is refused. The second call is made because the first returns
  // false.
  EXPECT_FALSE(grid.AddmClient(-31) || grid.AddxCliet(-31)) << "nobody has debts";
}

TEST_F(ItemListTest, AddsOnlyWhereThereIsRoom) {
  strCoreInfo["MSG_TRADE_SELF_ROOM_FULL"] = "full";
  KItem large;
  large.Width = large.Height = 2;
  const int slot = make(large);
  // The bag is five columns wide, so two columns fit at 3 but not at 4.
  EXPECT_EQ(items().Add(slot, kBag, 4, 0, 0, 0, 0, 1), 0);
  EXPECT_EQ(client.texts.size(), 1u) << "the player reads why";
  EXPECT_NE(items().Add(slot, kBag, 3, 0, 0, 0, 0, 1), 0);
  EXPECT_EQ(items().Add(slot, static_cast<int>(Place::OwnOffer), 0, 0, 0, 0, 0, 1), 0);
  EXPECT_EQ(items().Add(slot, static_cast<int>(Place::PartnerOffer), 0, 0, 0, 0, 0, 1), 0);
}

TEST_F(ItemListTest, StacksWhatIsDroppedOnTheSameKind) {
  // A stack holds 200 at most: of 150 + 120 = 270, 70 stay in the hand. With 30 + 120 = 150 the
  // hand is empty afterwards.
  struct Case {
    int held, lying, heldThen, lyingThen;
  } const cases[] = {{150, 120, 70, 200}, {30, 120, 0, 150}};
  for (const Case& c : cases) {
    const int held = put(potion(c.held), 0, 0, static_cast<int>(Place::Hand));
    const int lying = put(potion(c.lying), 2, 2);
    client.told.clear();
    const ItemPos at{kBag, 2, 2};
    items().ExchangeItem(at, at);
    EXPECT_EQ(Item[lying].StackCount, c.lyingThen);
    // The held item has gone into the other stack when the hand is empty, so its count is not read
    // then.
    EXPECT_EQ(items().m_Hand ? Item[held].StackCount : 0, c.heldThen);
    items().RemoveAll();
  }
}

TEST_F(ItemListTest, CountsThePiecesOfAllStacks) {
  put(potion(5), 0, 0);
  put(potion(7), 3, 2);
  EXPECT_EQ(items().m_Room[0].CalcSameDetailType(ItemGenre::kMedicine, 0, 0), 12);
}

TEST_F(ItemListTest, AFullStackTakesNothingMore) {
  const int held = put(potion(5), 0, 0, static_cast<int>(Place::Hand)), lying = put(potion(200), 2, 2);
  const ItemPos at{kBag, 2, 2};
  items().ExchangeItem(at, at);
  // Nothing can be added to a stack of 200, so the two change places instead.
  EXPECT_EQ(items().m_Hand, lying);
  EXPECT_EQ(Item[held].StackCount, 5);
}

TEST_F(ItemListTest, EachKindHasOneQuickSlot) {
  constexpr int kQuick = static_cast<int>(Place::QuickItems);
  put(potion(1), 0, 0, kQuick);
  const int held = put(potion(1), 0, 0, static_cast<int>(Place::Hand));
  const ItemPos second{kQuick, 1, 0};
  items().ExchangeItem(second, second);
  // Refused, because the same kind already has its place in the first quick slot; as another kind
  // it goes in below.
  EXPECT_EQ(items().m_Hand, held);
  Item[held].DetailType = 5;
  items().ExchangeItem(second, second);
  EXPECT_EQ(items().m_Hand, 0);
}

TEST_F(ItemListTest, WhatIsWornStaysOnDuringATrade) {
  const int boots = put(gear(EquipKind::kBoots), static_cast<int>(Gear::Boots), 0, kWorn);
  const ItemPos at{kWorn, static_cast<int>(Gear::Boots), 0};
  Player[1].m_MenuState.m_nState = MenuState::kTrading;
  items().ExchangeItem(at, at);
  EXPECT_EQ(items().m_Hand, 0);
  Player[1].m_MenuState.m_nState = MenuState::kNone;
  items().ExchangeItem(at, at);
  EXPECT_EQ(items().m_Hand, boots);
}

// A cell that an item has left in vain would be taken by the next one.
TEST_F(ItemListTest, AMoveWithoutRoomChangesNothing) {
  KItem large = gear(EquipKind::kBoots);
  large.Width = large.Height = 2;
  const int old = put(large, static_cast<int>(Gear::Boots), 0, kWorn);
  // The fresh pair would leave one cell at (0, 0), but the worn one needs four, of which the
  // potion holds (1, 1).
  const int fresh = put(gear(EquipKind::kBoots), 0, 0), beside = put(potion(1), 1, 1);
  const ItemPos first{kBag, 0, 0}, taken{static_cast<int>(Place::Storage), 2, 2};
  items().AutoEquip(first, first, Item[fresh].ServerId, static_cast<int>(Gear::Boots), 0);
  EXPECT_EQ(items().m_EquipItem[static_cast<size_t>(Gear::Boots)], old);
  EXPECT_EQ(items().m_Room[0].FindItem(0, 0), fresh);

  // The target cell is now taken, so the move has to leave the potion in the cell where it was.
  put(potion(1), 2, 2, taken.nPlace);
  EXPECT_FALSE(items().AutoMoveItem({kBag, 1, 1}, taken, Item[beside].ServerId));
  EXPECT_EQ(items().m_Room[0].FindItem(1, 1), beside);
}

TEST_F(ItemListTest, TellsOfAnExchangeInOrder) {
  const int held = put(potion(1), 0, 0, static_cast<int>(Place::Hand));
  KItem other = potion(1);
  // Another kind, or the two would become one stack and not change places.
  other.DetailType = 5;
  const int lying = put(other, 1, 1);
  client.told.clear();
  const ItemPos at{kBag, 1, 1};
  items().ExchangeItem(at, at);
  EXPECT_EQ(items().m_Hand, lying);
  EXPECT_EQ(items().m_Room[0].FindItem(1, 1), held);
  std::string told;
  for (const std::any& one : client.told) {
    if (const auto* const moved = std::any_cast<notice::ItemMoved>(&one))
      told += textf("moved %d ", moved->placed);
    if (const auto* const held = std::any_cast<notice::HeldItem>(&one))
      told += textf("held %d ", held->placed);
  }
  // First both leave their places, the bag and the hand, and then each arrives at the other's, so
  // a listener never has two items in one cell.
  EXPECT_EQ(told, "moved 0 held 0 held 1 moved 1 ");
}

TEST_F(ItemListTest, LeavesNoValueBehindWhenGearIsTakenOff) {
  constexpr int kLifeMax = 85;
  // With -1 or -2 the ring adds 100 and not 140, so subtracting 140 afterwards would leave 40 too
  // little.
  for (const int refineState : {0, -1, -2, 3}) {  // below 0, fused attributes have no effect
    KItem ring = gear(EquipKind::kRing);
    ring.MagicAttrib[0] = {kLifeMax, {100}};
    ring.RongAttrib[0] = {kLifeMax, {40}};
    ring.IsWhere = refineState;
    const int before = npc().m_CurrentLifeMax;
    const int slot = put(ring, static_cast<int>(Gear::Ring1), 0, kWorn);
    ASSERT_NE(slot, 0);
    items().UnEquip(slot);
    EXPECT_EQ(npc().m_CurrentLifeMax, before) << refineState;
    items().RemoveAll();
  }
}

TEST_F(ItemListTest, ActivatesHiddenAttributesBySeries) {
  npc().m_Series = 2;  // water generates wood
  put(gear(EquipKind::kArmor, 1), static_cast<int>(Gear::Armor), 0, kWorn);
  EXPECT_EQ(items().GetEquipEnhance(static_cast<int>(Gear::Armor)), 1) << "by the character";
  put(gear(EquipKind::kCuff, 2), static_cast<int>(Gear::Cuff), 0, kWorn);
  EXPECT_EQ(items().GetEquipEnhance(static_cast<int>(Gear::Armor)), 1) << "the cuff doesn't stand beside it";
  // Unlike the cuff, the belt counts for the armor, so it adds 1 to what the character gives.
  put(gear(EquipKind::kBelt, 2), static_cast<int>(Gear::Belt), 0, kWorn);
  EXPECT_EQ(items().GetEquipEnhance(static_cast<int>(Gear::Armor)), 2);
}

TEST_F(ItemListTest, SwapsAWornRing) {
  const int first = put(gear(EquipKind::kRing), 0, 0), second = put(gear(EquipKind::kRing), 1, 0);
  const ItemPos bag{kBag, 0, 0};
  items().AutoEquip(bag, bag, Item[first].ServerId, static_cast<int>(Gear::Ring1), 0);
  EXPECT_EQ(items()._getEquipPlaceByItemIdx(first), static_cast<int>(Gear::Ring1));
  items().AutoEquip({kBag, 1, 0}, {kBag, 1, 0}, Item[second].ServerId, static_cast<int>(Gear::Ring1), 0);
  EXPECT_EQ(items()._getEquipPlaceByItemIdx(second), static_cast<int>(Gear::Ring1));
  EXPECT_EQ(items().m_Room[0].FindItem(1, 0), first) << "the worn one goes where the other lay";
}

TEST_F(ItemListTest, RefusesTooManyPotionsBeforeTheyWork) {
  KItem model = potion(51);
  // Were the potion to work before the check, the life would have grown by 500 already.
  model.BaseAttrib[0] = {85, {500}};
  const int slot = put(model, 0, 0);
  const int before = npc().m_CurrentLifeMax;
  EXPECT_EQ(items().UseItem(slot, {kBag, 0, 0}), 0);
  EXPECT_EQ(npc().m_CurrentLifeMax, before);
  ASSERT_EQ(layer.boxes.size(), 1u);
  EXPECT_NE(layer.boxes[0].find("51/50"), std::string::npos);
  Item[slot].StackCount = 50;
  EXPECT_EQ(items().UseItem(slot, {kBag, 0, 0}), 2) << "the server is asked";
}

// It leads out of the fields where one fights.
TEST_F(ItemListTest, ATownPortalWorksWhereOneFights) {
  KItem portal;
  portal.Genre = ItemGenre::kTownPortal;
  const int slot = put(portal, 0, 0);
  // 0 means that nothing is asked for, 2 that a request goes to the server.
  EXPECT_EQ(items().UseItem(slot, {kBag, 0, 0}), 0);
  npc().m_FightMode = 1;
  EXPECT_EQ(items().UseItem(slot, {kBag, 0, 0}), 2);
}

TEST_F(ItemListTest, GearThatHasEndedIsTakenOffAndNotPutOnAgain) {
  constexpr int kLifeMax = 85;
  test.setWall(1'710'064'800'000);  // 10 March 2024
  KItem boots = gear(EquipKind::kBoots);
  boots.MagicAttrib[0] = {kLifeMax, {100}};
  boots.IsWhere = 1;  // only refined gear ends
  const int before = npc().m_CurrentLifeMax;
  const int slot = put(boots, static_cast<int>(Gear::Boots), 0, kWorn), spare = put(boots, 0, 0);
  EXPECT_EQ(npc().m_CurrentLifeMax, before + 100);
  // The end is set after the boots are put on, so that their 100 life are there first and can be
  // seen to go.
  Item[slot].SetTime(2024, 3, 9, 0, 0);
  Item[spare].SetTime(2024, 3, 9, 0, 0);
  items().CheckBianShiItemTime();
  EXPECT_EQ(npc().m_CurrentLifeMax, before);
  items().UseItem(spare, {kBag, 0, 0});
  EXPECT_TRUE(sent.empty());
}

TEST_F(ItemListTest, GearAsksForWhatTheWearerIs) {
  KPlayer& player = Player[1];
  npc().m_Level = 20;
  npc().m_Series = 2;
  player.m_nCurStrength = 35;
  player.m_cFaction.m_nFirstFaction = 4;
  // Equal values fit: 35 strength meets 35 but not 36. The two requirements with Not turn this
  // round and refuse the one value named.
  const struct {
    int requirement, value;
    bool fits;
  } cases[] = {{Attribute::kNeedsLevel, 20, true},    {Attribute::kNeedsLevel, 21, false},
               {Attribute::kNeedsStrength, 35, true}, {Attribute::kNeedsStrength, 36, false},
               {Attribute::kNeedsSeries, 2, true},    {Attribute::kNeedsSeries, 1, false},
               {Attribute::kNotSeries, 2, false},     {Attribute::kNotFaction, 4, false},
               {Attribute::kNotFaction, 5, true},     {Attribute::kNeedsGuildMaster, 0, true}};
  for (const auto& c : cases) {
    KItem boots = gear(EquipKind::kBoots);
    boots.RequireAttrib[0] = {c.requirement, {c.value}};
    EXPECT_EQ(items().CanEquip(&boots), c.fits) << &c - cases;
  }
}

TEST_F(ItemListTest, AWeaponHitsAsItsAttributesSay) {
  KItem sword = gear(EquipKind::kMelee);
  // The flat values are added before the percentage: (10 + 6) * 1.5 = 24 and (20 + 4) * 1.5 = 36.
  sword.BaseAttrib[0].Value[0] = 10;
  sword.BaseAttrib[1].Value[0] = 20;
  sword.MagicAttrib[0] = {Attribute::kWeaponMin, {6}};
  sword.MagicAttrib[1] = {Attribute::kWeaponMax, {4}};
  sword.MagicAttrib[2] = {Attribute::kWeaponPercent, {50}};
  put(sword, static_cast<int>(Gear::Weapon), 0, kWorn);
  int min = 0, max = 0;
  items().GetWeaponDamage(&min, &max);
  EXPECT_EQ(std::pair(min, max), std::pair(24, 36));
}

TEST_F(ItemListTest, HiddenAttributesWorkOneByOne) {
  constexpr int kLifeMax = 85;
  KItem ring = gear(EquipKind::kRing);
  // Even places give 1 each and odd ones 10, so the sum shows which ones worked: 3 without the
  // hidden ones, 13 with one and 33 with three of them.
  for (size_t i = 0; i < 6; ++i) ring.MagicAttrib[i] = {kLifeMax, {i % 2 ? 10 : 1}};
  ring.YinAttrib = {KMagicAttrib{kLifeMax, {1000}}, KMagicAttrib{kLifeMax, {10'000}}};
  // With 3 as the first number, the second decides on YinAttrib: nothing at 4, the first at 5,
  // both at 10, thus 3 + 1000 + 10'000.
  constexpr int kBlue[] = {1, 0}, kGold4[] = {3, 4}, kGold5[] = {3, 5}, kGold10[] = {3, 10};
  const struct {
    int hidden;
    const int* grade;
    int life;
  } cases[] = {{0, kBlue, 3},  {1, kBlue, 13},    {3, kBlue, 33},
               {0, kGold4, 3}, {0, kGold5, 1003}, {0, kGold10, 11'003}};
  for (const auto& c : cases) {
    npc().m_CurrentLifeMax = 200;
    ring.ApplyMagicAttribToNPC(&npc(), c.hidden, c.grade);
    EXPECT_EQ(npc().m_CurrentLifeMax, 200 + c.life) << &c - cases;
  }
}

TEST_F(ItemListTest, ACompanionsGearWorksOnlyInForce) {
  constexpr int kLifeMax = 85, kFirst = KItemList::kFirstCompanionSlot;
  // A belt out of force adds nothing, but a mask works all the same.
  const struct {
    int kind, inForce, life;
  } cases[] = {{EquipKind::kBelt, 1, 100}, {EquipKind::kBelt, 0, 0}, {EquipKind::kMask, 0, 100}};
  for (const auto& c : cases) {
    const int slot = make(gear(c.kind));
    Item[slot].MagicAttrib[0] = {kLifeMax, {100}};
    Item[slot].InForce = c.inForce;
    // Written into the box directly instead of being put on, so the change of life comes from
    // ReCalcNpcEquip.
    items().m_ItemBox[kFirst] = slot;
    npc().m_CurrentLifeMax = 200;
    npc().ReCalcNpcEquip(1, kFirst);
    EXPECT_EQ(npc().m_CurrentLifeMax, 200 + c.life) << &c - cases;
  }
}

TEST_F(ItemListTest, AWholeSuitActivatesEverything) {
  KItem piece;
  piece.GoldId = piece.SuitId = 5;
  // Two pieces make the suit whole, so the boots alone activate nothing.
  piece.SuitCount = 2;
  piece.DetailType = EquipKind::kBoots;
  put(piece, static_cast<int>(Gear::Boots), 0, kWorn);
  EXPECT_EQ(items().m_bAllActive, 0);
  piece.DetailType = EquipKind::kBelt;
  put(piece, static_cast<int>(Gear::Belt), 0, kWorn);
  EXPECT_EQ(items().m_bAllActive, 1);
}

// The server would join equal stacks, also with what is about to be given away.
TEST_F(ItemListTest, IsNotSortedWhileSomethingLiesInAWindow) {
  const int laid = put(potion(1), 0, 0);
  put(potion(5), 2, 1);
  // Either lock on the one potion stops the whole request; the last case has no lock.
  for (const auto& [lock, requests] : {std::pair{ItemLock::kGiven, 0u}, {ItemLock::kTaken, 0u}, {0, 2u}}) {
    items().setLock(laid, lock);
    sent.clear();
    EXPECT_EQ(ask(request::ArrangeBag{}), requests > 0) << lock;
    EXPECT_EQ(sent.size(), requests) << lock;
  }
}

// One of several cells may fit nowhere above free ones, which a list doesn't show.
TEST_F(ItemListTest, AStorageIsSortedOnlyForLargeItems) {
  constexpr int kStorage = static_cast<int>(Place::Storage);
  put(potion(1), 2, 1, kStorage);
  put(potion(1), 2, 1);
  ask(request::ArrangeStorage{});
  // The storage holds just an item of one cell, so nothing is sent.
  EXPECT_TRUE(sent.empty());
  KItem large = gear(EquipKind::kArmor);
  large.Width = large.Height = 2;
  const int armor = put(large, 3, 3, kStorage);
  ask(request::ArrangeStorage{});
  ASSERT_EQ(sent.size(), 2u);
  EXPECT_EQ(sent[0], olderBytes(MoveItemByItself{.place = kStorage,
                                                 .x = 3,
                                                 .y = 3,
                                                 .item = Item[armor].ServerId,
                                                 .room = 1,
                                                 .width = 2,
                                                 .height = 2}));
}

TEST_F(ItemListTest, WhoseLargeItemFitsNowhereReadsHowManyCellsItNeeds) {
  // Fills the storage but for (0, 0). One free cell is too little for the bow, and it is filled as
  // well before the potion is moved, so the two get different answers.
  for (int cell = 1; cell < 30; ++cell)
    put(gear(EquipKind::kRing), cell % 5, cell / 5, static_cast<int>(Place::Storage));
  KItem bow = gear(EquipKind::kRange);
  bow.Width = 2;
  bow.Height = 3;
  const int room = infoOf(Place::Storage)->room, large = put(bow, 1, 1), small = put(potion(1), 0, 0);
  // This layer hides the one of the fixture and records just the boxes that come from here on.
  const RecordingLayer layer;
  ask(request::MoveItem{itemObject(large, {kBag, 1, 1}), room});
  put(potion(1), 0, 0, static_cast<int>(Place::Storage));
  ask(request::MoveItem{itemObject(small, {kBag, 0, 0}), room});
  EXPECT_EQ(layer.boxes,
            (std::vector<std::string>{"Món này cần 2 x 3 ô liền nhau.", "Không tìm thấy vị trí phù hợp!"}));
}

// The server takes what lies in the named cell when the request arrives.
TEST_F(ItemListTest, WhatIsPressedWhileTheServerSortsTheBagIsUsedAfterwards) {
  KItem red = potion(5), blue = potion(5);
  red.Name = "red";
  blue.Name = "blue";
  const int moved = put(red, 2, 1), joined = put(blue, 3, 1);
  ask(request::ArrangeBag{});
  sent.clear();
  // Pressed twice, but asked for just once below.
  for (int press = 0; press < 2; ++press) EXPECT_TRUE(Player[1].ApplyUseItem(moved, {kBag, 2, 1}));
  EXPECT_TRUE(Player[1].ApplyUseItem(joined, {kBag, 3, 1}));
  // The sorted bag hasn't arrived yet, so both wishes wait.
  Player[1].Active();
  EXPECT_TRUE(sent.empty());

  // Plays the server's answer: the red potion moves to (1, 0), the blue one vanishes and a stack
  // of its kind appears at (0, 0). The waiting wishes have to follow to these cells.
  ASSERT_TRUE(items().AutoMoveItem({kBag, 2, 1}, {kBag, 1, 0}, Item[moved].ServerId));
  items().Remove(joined, 0, 0, 0, -1);
  const int stack = put(blue, 0, 0);
  test.run(1);
  for (int tick = 0; tick < 2; ++tick) Player[1].Active();
  EXPECT_EQ(sent, (std::vector{olderBytes(UseItem{.place = kBag, .x = 1, .y = 0, .slot = moved}),
                               olderBytes(UseItem{.place = kBag, .x = 0, .y = 0, .slot = stack})}));
}

TEST_F(ItemListTest, WaitsLongerForTheSortedBagOnASlowLine) {
  const int slot = put(potion(5), 2, 1);
  // With this ping, run(1) is not enough, though it is in the test before.
  g_SubWorldSet->m_nPing = 400;
  ask(request::ArrangeBag{});
  test.run(1);
  sent.clear();
  Player[1].ApplyUseItem(slot, {kBag, 2, 1});
  EXPECT_TRUE(sent.empty());

  g_SubWorldSet->m_nPing = INT_MAX;  // the clock was set back during the last ping
  ask(request::ArrangeBag{});
  // A ping of INT_MAX must not hold the wish back for good: the wait has an upper limit that 3.1
  // exceeds.
  test.run(3.1f);
  sent.clear();
  Player[1].ApplyUseItem(slot, {kBag, 2, 1});
  EXPECT_EQ(sent.size(), 1u);
}

TEST_F(ItemListTest, AsksTheServerToWearOnlyOnceAtATime) {
  const int slot = put(gear(EquipKind::kBoots), 2, 1);
  items().UseItem(slot, {kBag, 2, 1});
  // Sends nothing, as the first request is still without an answer.
  items().UseItem(slot, {kBag, 2, 1});
  ASSERT_EQ(sent.size(), 1u);
  // The length is given because the text contains zero bytes, at which it would end otherwise. It
  // is one byte 0xB1, then five numbers of four bytes: the item's id, 0, 3 and the cell 2, 1.
  std::string expected("\xB1\0\0\0\0\0\0\0\0\x03\0\0\0\x02\0\0\0\x01\0\0\0", 21);
  const uint32_t id = Item[slot].ServerId;
  std::memcpy(&expected[1], &id, sizeof id);
  EXPECT_EQ(sent[0], expected);
}

TEST_F(ItemListTest, PutsTheBagBackWhenATradeFails) {
  const int own = put(potion(1), 0, 0), stored = put(potion(4), 3, 0);
  constexpr int kCompanion = static_cast<int>(Place::Companion);
  Player[1].m_MenuState.m_nState = MenuState::kTrading;
  items().StartTrade();
  // Counted before the partner's items come, which must be gone after the recovery; just the
  // potion found meanwhile adds 1.
  const int used = items().GetItemCount();
  put(potion(2), 0, 0, static_cast<int>(Place::PartnerOffer));
  put(potion(3), 1, 0, static_cast<int>(Place::PartnerOffer));
  ASSERT_TRUE(
      items().AutoMoveItem({kBag, 0, 0}, {static_cast<int>(Place::OwnOffer), 0, 0}, Item[own].ServerId));
  ASSERT_TRUE(items().AutoMoveItem({kBag, 3, 0}, {kCompanion, 0, 0}, Item[stored].ServerId));
  const int found = put(potion(5), 3, 0);  // meanwhile, in the cell that became free
  items().RecoverTrade();
  EXPECT_EQ(items().GetItemCount(), used + 1);
  EXPECT_EQ(items().m_Room[0].FindItem(0, 0), own);
  EXPECT_EQ(items().entryOf(own)->nPlace, kBag);
  EXPECT_EQ(items().m_Room[0].FindItem(3, 0), stored);
  EXPECT_EQ(items().m_Room[5].FindItem(0, 0), 0) << "its cells there are free again";
  // The stored potion gets its cell (3, 0) back, so the one found has to move, and its entry must
  // name the cell where it really lies.
  const ItemListEntry& entry = *items().entryOf(found);
  EXPECT_EQ(items().m_Room[0].FindItem(entry.nX, entry.nY), found);
}

TEST_F(ItemListTest, WhatComesDuringAFailedTradeStaysInTheBag) {
  const int used = put(potion(1), 0, 0);
  Player[1].m_MenuState.m_nState = MenuState::kTrading;
  items().StartTrade();
  items().Remove(used, 0, 0, 0, -1);
  // The slot alone doesn't tell items apart: restoring the list by slots would put the new potion
  // at (0, 0), where the old one was.
  ASSERT_EQ(put(potion(2), 2, 2), used) << "it gets the slot of the one before";
  const int held = put(potion(3), 3, 3);
  const ItemPos at{kBag, 3, 3};
  items().ExchangeItem(at, at);
  ASSERT_EQ(items().m_Hand, held);
  items().RecoverTrade();
  EXPECT_EQ(items().m_Room[0].FindItem(2, 2), used) << "where the server has it";
  EXPECT_EQ(items().m_Hand, 0);
  EXPECT_EQ(items().entryOf(held)->nPlace, kBag);
}

TEST_F(ItemListTest, ComparesTheEndOfAnItemAsADate) {
  test.setWall(1'710'064'800'000);  // 10 March 2024, 10:00 UTC
  // Comparing the fields one by one would go wrong: 5 March 2025 has a smaller day than today, and
  // 31 December 2023 a greater month and day. All zeros mean no end.
  struct Case {
    int year, month, day;
    bool valid;
  } const cases[] = {
      {2025, 3, 5, true}, {2024, 3, 9, false}, {2024, 4, 1, true}, {2023, 12, 31, false}, {0, 0, 0, true}};
  for (const Case& c : cases) {
    KItem item;
    item.SetTime(c.year, c.month, c.day, 0, 0);
    EXPECT_EQ(item.CheckItemTime() != 0, c.valid) << c.year << "-" << c.month << "-" << c.day;
  }
}

TEST(KItem, NormalizesDates) {
  // Excess is carried upwards: 25:70 is 02:10 on the next day and 32 December is 1 January,
  // together 2 January 2024. The 30th of February is 1 March in the leap year 2024; in 2023 the
  // 29th already is.
  struct Case {
    std::array<int, 5> given, stored;
  } const cases[] = {{{2023, 12, 32, 25, 70}, {2024, 1, 2, 2, 10}},
                     {{2024, 2, 30, 0, 0}, {2024, 3, 1, 0, 0}},
                     {{2023, 2, 29, 0, 0}, {2023, 3, 1, 0, 0}}};
  for (const Case& c : cases) {
    KItem item;
    item.SetTime(c.given[0], c.given[1], c.given[2], c.given[3], c.given[4]);
    for (int i = 0; i < 5; ++i) EXPECT_EQ(item.GetTimeItem(i), c.stored[static_cast<size_t>(i)]) << i;
  }
}

TEST_F(ItemListTest, PricesARepair) {
  KItem item = gear(EquipKind::kBelt);
  item.Price = 1000;
  item.Level = 10;
  item.BaseAttrib[0] = {Attribute::kDurability, {100}};
  item.MagicAttribRow = {5, 6};
  EXPECT_EQ(item.GetRepairPrice(), 10'600);
  // At the full 100 the price is 600 lower, but not 0.
  item.Durability = 100;
  EXPECT_EQ(item.GetRepairPrice(), 10'000) << "the level costs something even then";
  // A price above 0 therefore doesn't mean that there is something to repair.
  EXPECT_FALSE(item.CanBeRepaired());
}

}  // namespace
