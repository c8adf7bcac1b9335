#include "older/world/autoplay/AutoPlayTest.h"

#include <algorithm>

#include "older/world/items/ItemLocks.h"
#include "older/world/objects/KObj.h"
#include "older/world/shell/Ticks.h"

namespace {

TEST_F(AutoPlayTest, RemembersTheLastThingsThatItTried) {
  KBadObj bad;
  for (int i = 1; i <= 61; ++i) bad.Push(i, 1000 + i);
  bad.Push(61, 5);
  EXPECT_EQ(bad.ids.front(), 2);
  EXPECT_EQ(bad.worlds.back(), 1061);
}

TEST_F(AutoPlayTest, KeepsWhatTheRulesName) {
  constexpr int slot = 5;
  KItem& item = Item[slot];
  item.Name = "Kiếm";
  item.Price = 500;
  EXPECT_EQ(autoPlay->KeepTheItem(slot, 0), 0);
  autoOptions->set(Auto::GiuTBGiaCaoCK, true);
  EXPECT_EQ(autoPlay->KeepTheItem(slot, 0), 0) << "a price of 0 keeps nothing";
  autoOptions->set(Auto::GiuTBGiaCaoEdit, std::string("400"));
  EXPECT_EQ(autoPlay->KeepTheItem(slot, 0), 12);
  autoOptions->m_keepNames = {{.name = "Kiếm"}};
  EXPECT_EQ(autoPlay->KeepTheItem(slot, 0), 11);
  item.Grade = 3;
  EXPECT_EQ(autoPlay->KeepTheItem(slot, 0), 4);
  EXPECT_EQ(autoPlay->KeepTheItem(slot, 1), 11);  // to sell
}

TEST_F(AutoPlayTest, NeverThrowsAwayOrSellsWhatIsRare) {
  autoOptions->m_attributeFilter = {{.attribute = 85, .least = 50}};
  autoOptions->set(Auto::LocTrangBiCK, true);
  const struct {
    void (*change)(KItem&);
    int reason, whenSold;  // why it is kept; 0: it isn't
  } cases[] = {
      {[](KItem&) {}, 0, 0},
      {[](KItem& item) { item.LockState = 1; }, 2, 2},
      {[](KItem& item) { item.GoldId = 3; }, 2, 2},
      {[](KItem& item) { item.Grade = 2; }, 4, 0},
      {[](KItem& item) { item.DetailType = EquipKind::kMask; }, 9, 9},
      {[](KItem& item) { item.DetailType = EquipKind::kHorse; }, 0, 0},
      {[](KItem& item) { item.DetailType = EquipKind::kHorse, item.ParticularType = 5; }, 10, 10},
      {[](KItem& item) { item.MagicAttrib[2] = {85, {50}}; }, 14, 14},
      {[](KItem& item) { item.MagicAttrib[2] = {85, {49}}; }, 0, 0},
  };
  for (const auto& c : cases) {
    Item[5] = KItem();
    c.change(Item[5]);
    EXPECT_EQ(autoPlay->KeepTheItem(5, 0), c.reason) << &c - cases;
    EXPECT_EQ(autoPlay->KeepTheItem(5, 1), c.whenSold) << &c - cases;
  }
}

TEST_F(AutoPlayTest, PicksUpWhatThePlayerWants) {
  KObj thing;
  thing.m_WorldID = 5;
  thing.m_RegionIdx = own.m_RegionIdx;
  thing.m_MapX = own.m_MapX + 2;
  thing.m_MapY = own.m_MapY;
  thing.m_Name = "Kiếm";
  constexpr int kSword = 1, kOther = 40;  // rows of the table of objects
  const struct {
    int kind, row;
    Auto option;
    bool on, wanted;
  } cases[] = {{ObjKind::kItem, kSword, Auto::KhongNhatTBCK, false, true},
               {ObjKind::kItem, kSword, Auto::KhongNhatTBCK, true, false},
               {ObjKind::kItem, kOther, Auto::KhongNhatTBCK, true, true},
               {ObjKind::kItem, kOther, Auto::TienDacPhamCK, false, false},
               {ObjKind::kMoney, kOther, Auto::TienDacPhamCK, false, false},
               {ObjKind::kMoney, kOther, Auto::TienDacPhamCK, true, true}};
  int x = 0, y = 0;
  own.GetMpsPos(&x, &y);
  for (const auto& c : cases) {
    thing.m_Kind = c.kind;
    thing.m_DataID = c.row;
    autoOptions->set(c.option, c.on);
    EXPECT_EQ(autoPlay->CheckObj(thing, x, y) > 0, c.wanted) << &c - cases;
    autoOptions->set(Auto::TienDacPhamCK, true);
  }
  autoOptions->m_dontNeedNames = {"Kiếm"};
  thing.m_Kind = ObjKind::kItem;
  EXPECT_EQ(autoPlay->CheckObj(thing, x, y), 0);
}

// More than 50 pieces can't be used, and one kind mustn't fill them.
TEST_F(AutoPlayTest, LeavesMedicineThatItCouldNotUse) {
  ItemTables tables(folder);
  tables["potion"].set(2, 1, "Kim sang").set(2, 2, {1, 0});
  tables.write();
  autoOptions->set(Auto::TienDacPhamCK, true);
  KObj& thing = Object_[5];
  thing.m_WorldID = 77;
  thing.m_Kind = ObjKind::kItem;
  thing.m_DataID = 50;
  thing.m_Name = "Kim sang";
  thing.m_ItemWidth = thing.m_ItemHeight = 1;
  const int potion = addPotion(0, 24), other = addPotion(1, 25);
  Item[potion].Name = "Kim sang";
  Item[potion].Stackable = 1;
  const auto takes = [&] { return autoPlay->CheckObj(thing, SmallMap::kX, SmallMap::kY) > 0; };
  EXPECT_TRUE(takes());
  KInventory& bag = Player[1].m_ItemList.m_Room[0];
  while (bag.GetFreeRoomCount(1, 1) > 1) bag.HoldItem(99, 1, 1);
  EXPECT_TRUE(takes());
  const std::pair<int, int> enough[] = {{25, 0}, {24, 26}, {0, 50}};
  for (const auto& [pieces, others] : enough) {
    Item[potion].StackCount = pieces;
    Item[other].StackCount = others;
    EXPECT_FALSE(takes()) << pieces;
  }
  Item[potion].StackCount = Item[other].StackCount = 20;
  EXPECT_TRUE(takes());
  autoOptions->set(Auto::AIFullAutoCK, true);
  autoOptions->set(Auto::AIBuyGiaiDocCK, true);  // ten
  for (const char* const antidote : {"Kim sang", "Giải độc"}) {
    autoOptions->set(Auto::KindAntidote, std::string(antidote));
    EXPECT_EQ(takes(), antidote == thing.m_Name) << antidote;
  }
  Item[potion].Name = "Hồi xuân";
  Item[potion].StackCount = 25;
  Item[other].StackCount = 0;
  for (const char* const antidote : {"Kim sang", "Giải độc"}) {
    autoOptions->set(Auto::KindAntidote, std::string(antidote));
    EXPECT_EQ(takes(), antidote == thing.m_Name) << "room is kept for " << antidote;
  }
  Item[potion].Name = "Kim sang";
  Item[potion].StackCount = Item[other].StackCount = 16;
  for (const Auto amount : {Auto::AmountBlood, Auto::AmountMana, Auto::AmountAntidote})
    autoOptions->set(amount, std::string("50"));
  EXPECT_FALSE(takes());
  autoOptions->set(Auto::AIBuyLifeCK, true);
  autoOptions->set(Auto::KindBlood, std::string("Kim sang"));
  autoOptions->set(Auto::AIBuyManaCK, true);
  autoOptions->set(Auto::KindMana, std::string("Ngưng thần"));
  EXPECT_TRUE(takes()) << "it will buy 17 antidotes, as the three kinds share what he can carry";
  autoOptions->set(Auto::AIBuyLifeCK, false);
  EXPECT_FALSE(takes());
  autoOptions->set(Auto::AIFullAutoCK, false);
  EXPECT_TRUE(takes()) << "it buys nothing";
  bag.HoldItem(99, 1, 1);
  EXPECT_FALSE(takes()) << "only a free cell can be asked for";
}

TEST_F(AutoPlayTest, TwoPotionsThatLieTogetherAreTakenOneByOne) {
  constexpr char kPickUp = '\x62';
  ItemTables tables(folder);
  tables["potion"].set(2, 1, "Kim sang").set(2, 2, {1, 0});
  tables.write();
  for (const Auto option : {Auto::AutoPickUpCK, Auto::TienDacPhamCK}) autoOptions->set(option, true);
  constexpr int kForBoth = 2;
  const int carried = addPotion(kForBoth, 49);
  const int things[] = {drop(1, 500, 10), drop(1, 501, 11)};
  for (const int thing : things) {
    Object_[thing].m_Name = "Kim sang";
    Object_[thing].m_DataID = 50;
  }
  autoPlay->MHCollect();
  EXPECT_EQ(count(kPickUp), 1);
  Object_[things[0]].Remove(0);
  Item[carried].StackCount = 50;
  autoPlay->MHCollect();
  EXPECT_EQ(count(kPickUp), 1);
  Item[carried].StackCount = 49;  // he has drunk one
  autoPlay->MHCollect();
  EXPECT_EQ(count(kPickUp), 2);
}

// What it has picked up by itself, and only if the player has chosen attributes.
TEST_F(AutoPlayTest, ThrowsAwayOnlyItsOwnLoot) {
  autoOptions->set(Auto::AutoPickUpCK, true);
  writeBelts();
  receiveBelt(900, true);  // the player's
  int last = 900;          // its id
  const auto pickUp = [&](void (*change)(KItem&), float arrivesAfter = 0.1f, bool tapped = false) {
    ++last;
    const int thing = drop(1, 500 + last, last);
    if (tapped) Player[1].CheckObject(thing);
    autoPlay->MHCollect();
    test.frame(arrivesAfter);
    Object_[thing].Remove(0);
    change(Item[receiveBelt(static_cast<uint32_t>(last))]);
    for (int frame = 0; frame < 40; ++frame) autoPlay->MHCollect();
    return count(kThrow);
  };
  const auto plain = [](KItem&) {};
  for (const Auto keeps : {Auto::GiuTBGiaCaoCK, Auto::LocTrangBiCK}) {
    autoOptions->set(keeps, true);
    EXPECT_EQ(pickUp(plain), 0) << "neither a price nor an attribute is chosen";
  }
  autoOptions->m_attributeFilter = {{.attribute = 85, .least = 50}};
  EXPECT_EQ(pickUp([](KItem& item) { item.Bound = 1; }), 0);
  EXPECT_EQ(pickUp(plain, 10), 0) << "a friend has taken it and then given it to him";
  EXPECT_EQ(pickUp(plain, 0.1f, true), 0) << "the player has picked it up himself";
  test.frame(200);  // it tries some things again after three minutes
  EXPECT_EQ(pickUp(plain), 1);
  constexpr char kPickUp = '\x62';
  const int asked = count(kPickUp);
  const int lying = drop(1, 2000, last);
  for (int frame = 0; frame < 40; ++frame) autoPlay->MHCollect();
  EXPECT_EQ(count(kPickUp), asked) << "it has just thrown this away";
  Object_[lying].Remove(0);

  // The server says only in words that it won't take it.
  const int thrown = Player[1].m_ItemList.SearchID(static_cast<uint32_t>(last));
  EXPECT_EQ(Player[1].m_ItemList.getLock(thrown), ItemLock::kThrownAway);
  test.run(6);
  Player[1].Active();
  EXPECT_EQ(Player[1].m_ItemList.getLock(thrown), 0);
  EXPECT_EQ(Player[1].m_ItemList.m_bLockOperation, 0);

  // One box is enough: only good rings, or only what is dear.
  autoOptions->set(Auto::GiuTBGiaCaoEdit, std::string("400"));
  for (const Auto keeps : {Auto::GiuTBGiaCaoCK, Auto::GiuDayChuyenNgocBoiCK}) {
    for (const Auto box : {Auto::LocTrangBiCK, Auto::GiuTBGiaCaoCK}) autoOptions->set(box, box == keeps);
    autoOptions->set(keeps, true);
    Player[1].m_ItemList.UnlockOperation();
    test.frame(200);
    sent.clear();
    EXPECT_EQ(pickUp(plain), 1) << optionOf(keeps).label;
  }
}

TEST_F(AutoPlayTest, LeavesWhatThePlayerThrowsAway) {
  constexpr char kPickUp = '\x62';
  autoOptions->set(Auto::AutoPickUpCK, true);
  const int item = addItem(ItemGenre::kEquipment, EquipKind::kBelt);
  ask(request::ThrowItem{item, true});
  const int thing = drop(1, 500, item);
  for (int frame = 0; frame < 600; ++frame) autoPlay->MHCollect();
  EXPECT_EQ(count(kPickUp), 0);
  Player[1].CheckObject(thing);
  EXPECT_EQ(count(kPickUp), 1) << "he has changed his mind";
}

TEST_F(AutoPlayTest, OfTwoThingsOfOneNameOnlyTheThrownOneIsLeft) {
  const int item = addItem(ItemGenre::kEquipment, EquipKind::kBelt);
  Item[item].Name = "Đai lưng";
  ItemNotes& notes = Player[1].m_itemNotes;
  notes.throwsAway(Item[item]);
  const int loot = drop(1, 499, item + 1), thrown = drop(1, 500, item);
  for (const int thing : {loot, thrown}) notes.appears(Object_[thing]);
  EXPECT_FALSE(notes.isThrownAway(Object_[loot]));
  EXPECT_TRUE(notes.isThrownAway(Object_[thrown]));
  test.frame(601);
  notes.appears(Object_[thrown]);
  EXPECT_FALSE(notes.isThrownAway(Object_[thrown])) << "the server gives its number to something else by now";
}

// What will be sold would fill the bag, if he doesn't go to town for that.
TEST_F(AutoPlayTest, KeepsRoomForWhatThePlayerIsLookingFor) {
  writeBelts();
  for (const Auto option : {Auto::AutoPickUpCK, Auto::LocTrangBiCK, Auto::AIBanRacCK})
    autoOptions->set(option, true);
  autoOptions->m_attributeFilter = {{.attribute = 85, .least = 50}};
  const auto isThrown = [&](int id) {
    sent.clear();
    const int thing = drop(1, 500 + id, id);
    autoPlay->MHCollect();
    Object_[thing].Remove(0);
    receiveBelt(static_cast<uint32_t>(id));
    autoPlay->MHCollect();
    return count(kThrow) > 0;
  };
  EXPECT_FALSE(isThrown(900));
  KInventory& bag = Player[1].m_ItemList.m_Room[0];
  while (bag.GetFreeRoomCount(1, 1) > 2) bag.HoldItem(99, 1, 1);
  EXPECT_TRUE(isThrown(901));
}

// The fight would wait for it for ever.
TEST_F(AutoPlayTest, FightsOnWhenThereIsNothingToFetchAnyMore) {
  const int wolf = addFigure(NpcKind::kMonster, 60);
  Npc[wolf].m_Camp = Npc[wolf].m_CurrentCamp = 5;
  own.SetPos(SmallMap::kX + 200, SmallMap::kY);
  int thing = 0;
  const std::pair<const char*, std::function<void()>> ends[] = {
      {"somebody else takes it", [&] { Object_[thing].Remove(0); }},
      {"the player wants no more loot", [&] { autoOptions->set(Auto::AutoPickUpCK, false); }}};
  for (const auto& [what, end] : ends) {
    *autoPlay = {};
    autoOptions->set(Auto::AutoPickUpCK, true);
    thing = drop(1, 500, 10);
    own.m_Doing = Doing::kStand;
    autoPlay->MHCollect();
    ASSERT_EQ(autoState->m_nStatus, AutoStatus::Fetching) << what;
    end();
    autoPlay->MHCollect();
    autoPlay->MHAttack();
    EXPECT_EQ(own.m_TargetNpc, wolf) << what;
  }
}

TEST_F(AutoPlayTest, NoLootLeadsHimAwayFromAnEnemy) {
  autoOptions->set(Auto::AutoPickUpCK, true);
  drop(1, 500, 10);
  own.SetPos(SmallMap::kX + 200, SmallMap::kY);
  own.m_Doing = Doing::kStand;
  own.m_TargetNpc = autoState->m_nEnemyIdx = addFigure(NpcKind::kPlayer, 60);
  autoPlay->MHCollect();
  EXPECT_EQ(own.m_TargetNpc, autoState->m_nEnemyIdx);
  autoState->m_nEnemyIdx = 0;
  autoPlay->MHCollect();
  EXPECT_EQ(own.m_TargetNpc, 0);
}

// The bag may look as if there was room.
TEST_F(AutoPlayTest, GivesUpWhatTheServerNeverGives) {
  constexpr char kPickUp = '\x62';
  autoOptions->set(Auto::AutoPickUpCK, true);
  const int thing = drop(1, 500, 10);
  for (int frame = 0; frame < 600; ++frame) autoPlay->MHCollect();
  EXPECT_EQ(count(kPickUp), 8);
  EXPECT_TRUE(Object_[thing].isGivenUpBy(own.m_ID));
}

// It may be reserved for somebody else at first. Meanwhile, the hunt leads him away from it.
TEST_F(AutoPlayTest, SoonAsksAgainForWhatTheServerRefuses) {
  constexpr char kPickUp = '\x62';
  autoOptions->set(Auto::AutoPickUpCK, true);
  autoOptions->set(Auto::KhongBoSotCK, true);
  const int thing = drop(1, 500, 10);
  Object_[thing].m_LifeTime = 1000;
  const auto goesThere = [&] {
    sent.clear();
    for (int frame = 0; frame < 1000; ++frame) {
      own.SetPos(SmallMap::kX + std::max(520 - frame, 10), SmallMap::kY);
      autoPlay->MHCollect();
    }
    return count(kPickUp);
  };
  EXPECT_EQ(goesThere(), 8);
  for (int i = 0; i < 20 * kTicksPerSecond; ++i) Object_[thing].Activate();
  EXPECT_EQ(goesThere(), 8);
}

// It would stand there until the thing has gone.
TEST_F(AutoPlayTest, GivesUpWhatItCannotReach) {
  autoOptions->set(Auto::AutoPickUpCK, true);
  drop(1, 500, 10);
  own.SetPos(SmallMap::kX + 200, SmallMap::kY);
  const auto fetches = [&] {
    autoState->m_nStatus = AutoStatus::Free;
    own.m_Doing = Doing::kStand;
    autoPlay->MHCollect();
    return autoState->m_nStatus == AutoStatus::Fetching;
  };
  EXPECT_TRUE(fetches());
  for (int frame = 0; frame < 200; ++frame) fetches();
  EXPECT_FALSE(fetches());
}

TEST_F(AutoPlayTest, WaitsForWhatItPicksUpWithoutSittingDown) {
  autoOptions->set(Auto::AutoPickUpCK, true);
  autoOptions->set(Auto::KhongBoSotCK, true);
  const int monster = addFigure(NpcKind::kMonster, 300);
  const int thing = drop(1, 500, 10);
  own.m_Doing = Doing::kStand;
  for (int frame = 0; frame < 20; ++frame) autoPlay->MHCollect();
  ASSERT_EQ(autoState->m_nStatus, AutoStatus::Staying);
  autoPlay->MHAttack();
  EXPECT_EQ(count(kSit), 0);
  Object_[thing].Remove(0);
  autoPlay->MHCollect();
  autoPlay->MHAttack();
  EXPECT_EQ(own.m_TargetNpc, monster);
}

TEST_F(AutoPlayTest, GoesOnTowardDistantLoot) {
  autoOptions->set(Auto::AutoPickUpCK, true);
  autoOptions->set(Auto::KhongBoSotCK, true);
  const int thing = drop(1, 500, 10);
  for (int frame = 0; frame < 400; ++frame) {
    own.SetPos(SmallMap::kX + 520 - frame, SmallMap::kY);
    autoPlay->MHCollect();
  }
  EXPECT_FALSE(Object_[thing].isGivenUpBy(own.m_ID));
}

TEST_F(AutoPlayTest, WhoSteersOrSellsIsNotLedToLoot) {
  struct : RecordingLayer {
    bool isSteering() override { return steers; }
    bool steers = true;
  } stick;
  autoOptions->set(Auto::AutoPickUpCK, true);
  autoOptions->set(Auto::KhongBoSotCK, true);
  drop(1, 500, 10);
  own.SetPos(SmallMap::kX + 200, SmallMap::kY);
  autoPlay->MHCollect();
  EXPECT_EQ(count(kRun), 0);
  stick.steers = false;
  own.m_IsStall = 1;
  autoPlay->MHCollect();
  EXPECT_EQ(count(kRun), 0);
  own.m_IsStall = 0;
  autoPlay->MHCollect();
  EXPECT_EQ(count(kRun), 1);
}

TEST_F(AutoPlayTest, SellsOnlyOrdinaryLootOfTheBag) {
  const struct {
    const char* name;
    void (*change)(KItem&);
    bool sold = false;
    Place place = Place::Bag;
  } cases[] = {{"plain", [](KItem&) {}, true},
               {"stored", [](KItem&) {}, false, Place::Storage},
               {"gold", [](KItem& item) { item.GoldId = 7; }},
               {"purple", [](KItem& item) { item.Grade = 3; }},
               {"a mask", [](KItem& item) { item.DetailType = EquipKind::kMask; }},
               {"a horse", [](KItem& item) { item.DetailType = EquipKind::kHorse; }},
               {"strengthened", [](KItem& item) { item.EnhanceLevel = 1; }},
               {"fused", [](KItem& item) { item.RongCount = 1; }},
               {"in his stall", [](KItem& item) { item.StallPrice = 50'000; }},
               {"bound", [](KItem& item) { item.Bound = 1; }},
               {"for a month", [](KItem& item) { item.ExpireYear = 2026; }}};
  for (const auto& c : cases) {
    const int slot = addItem(ItemGenre::kEquipment, EquipKind::kBelt, 1, c.place);
    c.change(Item[slot]);
    Player[1].m_itemNotes.set(Item[slot].ServerId, ItemNote::Loot);
    Player[1].m_ItemList.UnlockOperation();
    EXPECT_EQ(autoPlay->SellItems(), c.sold) << c.name;
    Player[1].m_ItemList.RemoveAll();
  }
}

TEST_F(AutoPlayTest, SellsWhatItHasPickedUpOrFoundInTheBagAndThePlayerHasLeftAlone) {
  writeBelts();
  autoOptions->set(Auto::AutoPickUpCK, true);
  const auto findBelt = [&](bool isTapped = false, int number = 900, const char* name = "Đai lưng") {
    const int thing = drop(1, 500, number);
    Object_[thing].m_Name = name;
    if (isTapped) Player[1].CheckObject(thing);
    autoPlay->MHCollect();
    Object_[thing].Remove(0);
    receiveBelt(900);
  };
  const auto askInVain = [&](bool isTapped) {
    const int thing = drop(1, 501, 900);
    if (isTapped) Player[1].CheckObject(thing);
    autoPlay->MHCollect();
    Object_[thing].Remove(0);
  };
  const auto move = [&](Place from, Place to) {
    const ItemListEntry& at = *Player[1].m_ItemList.entryOf(Player[1].m_ItemList.SearchID(900));
    feed(ItemMovedByItself{.item = 900,
                           .from = {static_cast<int>(from), at.nX, at.nY},
                           .to = {static_cast<int>(to), at.nX, at.nY}});
  };
  const auto takeOff = [&] {
    ASSERT_GT(Player[1].m_ItemList.m_EquipItem[static_cast<size_t>(Gear::Belt)], 0);
    feed(ItemWorn{.item = 900, .toPlace = 3, .fromPlace = 2, .selector = 1});
  };
  const auto enterAgain = [&](int randomSeed) {
    const ItemNotes notes = Player[1].m_itemNotes;
    Player[1].m_ItemList.RemoveAll();
    Player[1].m_itemNotes = notes;
    receiveBelt(900, true, randomSeed);
  };
  const struct {
    const char* name;
    std::function<void()> get;
    bool isSold;
  } cases[] = {
      {"carried when he entered", [&] { receiveBelt(900, true); }, true},
      {"worn when he entered, and taken off",
       [&] {
         feed(ItemReceived{.item = 900,
                           .detail = EquipKind::kBelt,
                           .level = 1,
                           .place = static_cast<uint32_t>(Place::Worn),
                           .x = static_cast<uint32_t>(Gear::Belt),
                           .stack = 1,
                           .inForce = 1,
                           .quiet = 1});
         takeOff();
       },
       false},
      {"bought or given", [&] { receiveBelt(900); }, false},
      {"picked up by automatic play", [&] { findBelt(); }, true},
      {"numbered only in the bag", [&] { findBelt(false, 0); }, true},
      {"with another name on the ground", [&] { findBelt(false, 0, "Đai lưng [Lv1]"); }, true},
      {"tapped, and numbered only in the bag", [&] { findBelt(true, 0); }, false},
      {"tapped, with the number of something that automatic play has asked for in vain",
       [&] {
         askInVain(false);
         findBelt(true);
       },
       false},
      {"loot with the number of something that he has tapped in vain some time before",
       [&] {
         askInVain(true);
         test.frame(6);
         findBelt();
       },
       true},
      {"loot with the number of something that he has sold",
       [&] {
         receiveBelt(900, true, 77);
         feed(ItemGone{.item = 900});
         findBelt();
       },
       true},
      {"reported once more by the server",
       [&] {
         findBelt();
         feed(ItemChanged{.item = 900, .stack = 1});
       },
       true},
      {"moved within the bag",
       [&] {
         findBelt();
         move(Place::Bag, Place::Bag);
       },
       true},
      {"tapped by the player", [&] { findBelt(true); }, false},
      {"out of the storage",
       [&] {
         findBelt();
         move(Place::Bag, Place::Storage);
         move(Place::Storage, Place::Bag);
       },
       false},
      {"taken off",
       [&] {
         findBelt();
         feed(ItemWorn{.item = 900, .toPlace = 3, .fromPlace = 3});
         takeOff();
       },
       false},
      {"strengthened",
       [&] {
         findBelt();
         feed(ItemChanged{.item = 900, .stack = 1, .enhancement = 1});
       },
       false},
      {"lost and found by automatic play",
       [&] {
         receiveBelt(900);
         feed(ItemGone{.item = 900});
         findBelt();
       },
       false},
      {"loot that a friend has given back",
       [&] {
         findBelt();
         feed(ItemGone{.item = 900});
         receiveBelt(900);
       },
       false},
      {"loot after a lost connection",
       [&] {
         findBelt();
         enterAgain(0);
       },
       true},
      {"given before a lost connection",
       [&] {
         receiveBelt(900);
         enterAgain(0);
       },
       false},
      {"another item that has its number then",
       [&] {
         receiveBelt(900);
         enterAgain(77);
       },
       true},
  };
  for (const auto& c : cases) {
    *autoPlay = {};
    Player[1].m_itemNotes = {};
    Player[1].m_ItemList.RemoveAll();
    c.get();
    ASSERT_TRUE(isInBag(*Player[1].m_ItemList.entryOf(Player[1].m_ItemList.SearchID(900)))) << c.name;
    EXPECT_EQ(autoPlay->SellItems(), c.isSold) << c.name;
  }
}

TEST_F(AutoPlayTest, KnowsItsLootWhateverCodePageTheTablesHave) {
  const int32_t before = std::exchange(_clientlanguage, 2);  // Vietnamese data
  writeBelts("\xA7\x61i l\xADng");                           // TCVN3
  autoOptions->set(Auto::AutoPickUpCK, true);
  const int thing = drop(1, 500, 0);  // numbered only in the bag
  autoPlay->MHCollect();
  Object_[thing].Remove(0);
  receiveBelt(900);
  EXPECT_TRUE(Player[1].m_itemNotes.isLoot(900));
  _clientlanguage = before;
}

}  // namespace
