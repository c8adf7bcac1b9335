/*
 * Checks what automatic play does with loot: what it picks up, keeps, throws away and sells.
 * Things are dropped near the middle of the map, MHCollect asks for them, and the tests then play
 * the server by removing the thing and handing over an item. Whether an item may be thrown away or
 * sold depends on how it came to the player, which m_itemNotes remembers by the item's number.
 * Numbers can be used again, so many cases turn on when such a note begins and ends.
 */
#include "older/world/autoplay/AutoPlayTest.h"

#include <algorithm>

#include "core/text/Translate.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/objects/KObj.h"
#include "older/world/shell/Ticks.h"

namespace {

TEST_F(AutoPlayTest, RemembersTheLastThingsThatItTried) {
  KBadObj bad;
  // The list holds 60 entries, so the 61st pushes out number 1 and leaves 2 in front. Pushing 61
  // again changes nothing: a second entry would have pushed out 2, and the world stays 1061
  // instead of 5.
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
  // The price of 500 reaches the limit of 400. The rules are tried in a fixed order, and each step
  // of this test adds one that goes before the last: the name gives 11 instead of 12, and the
  // grade gives 4 instead of 11.
  EXPECT_EQ(autoPlay->KeepTheItem(slot, 0), 12);
  autoOptions->m_keepNames = {{.name = "Kiếm"}};
  EXPECT_EQ(autoPlay->KeepTheItem(slot, 0), 11);
  item.Grade = 3;
  EXPECT_EQ(autoPlay->KeepTheItem(slot, 0), 4);
  // For a sale the grade doesn't protect the item, so the rule about its name answers again.
  EXPECT_EQ(autoPlay->KeepTheItem(slot, 1), 11);  // to sell
}

// Each row changes one thing in a plain item and names the reason for keeping it, first against
// throwing away, then against selling. A grade of 2 only prevents the former. Of the horses only
// the one with the particular type 5 is kept. For attribute 85 the limit belongs to what is kept:
// 50 is, 49 isn't.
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
    // A new item for each row, so that no change of the row before is left in it.
    Item[5] = KItem();
    c.change(Item[5]);
    EXPECT_EQ(autoPlay->KeepTheItem(5, 0), c.reason) << &c - cases;
    EXPECT_EQ(autoPlay->KeepTheItem(5, 1), c.whenSold) << &c - cases;
  }
}

TEST_F(AutoPlayTest, PicksUpWhatThePlayerWants) {
  // The thing lies close by in the same region, so that only its kind, its row, its name and the
  // options decide.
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
    // Switched on again because a case may have switched it off. KhongNhatTBCK stays on from the
    // second case, which only concerns the sword's row and not row 40.
    autoOptions->set(Auto::TienDacPhamCK, true);
  }
  autoOptions->m_dontNeedNames = {"Kiếm"};
  // An item of row 40 was wanted above with the same options, so the name alone refuses it now.
  thing.m_Kind = ObjKind::kItem;
  EXPECT_EQ(autoPlay->CheckObj(thing, x, y), 0);
}

// More than 50 pieces can't be used, and one sort mustn't fill them.
TEST_F(AutoPlayTest, LeavesRoomForEachSortOfMedicine) {
  constexpr int kLife = 0, kMana = 1;
  ItemTables tables(folder);
  // A thing on the ground has only its name; this table tells which sort of medicine the name
  // stands for.
  tables["potion"].set(2, 1, "Kim sang").set(2, 2, {1, kLife}).set(3, 1, "Ngưng thần").set(3, 2, {1, kMana});
  tables.write();
  autoOptions->set(Auto::TienDacPhamCK, true);
  KObj& thing = Object_[5];
  thing.m_WorldID = 77;
  thing.m_Kind = ObjKind::kItem;
  thing.m_DataID = 50;
  thing.m_ItemWidth = thing.m_ItemHeight = 1;
  const int life = addPotion(kLife, 1), mana = addPotion(kMana, 1), expired = addPotion(kLife, 1);
  Item[expired].ExpireYear = 2000;
  // The cases follow one rule: a sort is taken while the bag holds fewer pieces of it than are
  // still free of the 50. With 16 and 16 there are 18 free, so both are taken; with 17 and 17 only
  // 16 are free, so neither is. Expired pieces use up room but don't count for their sort: 35 of
  // them leave 15 free, and life with 0 is still taken. With 8, 7 and 27 there are 8 free, enough
  // for mana only.
  const struct {
    int life, mana, expired;
    bool takesLife, takesMana;
  } cases[] = {{16, 16, 0, true, true}, {17, 17, 0, false, false}, {24, 0, 0, true, true},
               {25, 0, 0, false, true}, {49, 0, 0, false, true},   {50, 0, 0, false, false},
               {0, 0, 35, true, true},  {8, 7, 27, false, true}};
  for (const auto& c : cases) {
    Item[life].StackCount = c.life;
    Item[mana].StackCount = c.mana;
    Item[expired].StackCount = c.expired;
    for (const auto& [name, takes] : {std::pair{"Kim sang", c.takesLife}, {"Ngưng thần", c.takesMana}}) {
      thing.m_Name = name;
      EXPECT_EQ(autoPlay->CheckObj(thing, SmallMap::kX, SmallMap::kY) > 0, takes) << name << &c - cases;
    }
  }
  // By number the potion would now be welcome, with 7 of its sort and 16 pieces free. The bag is
  // then filled cell by cell until HoldItem fails, and the lack of a cell alone has to refuse it.
  Item[life].StackCount = 0;
  KInventory& bag = Player[1].m_ItemList.m_Room[0];
  while (bag.HoldItem(99, 1, 1)) continue;
  EXPECT_EQ(autoPlay->CheckObj(thing, SmallMap::kX, SmallMap::kY), 0) << "only a free cell can be asked for";
}

// Without a cell for those that he buys, he would stay in town until the morning.
TEST_F(AutoPlayTest, LeavesACellForEachSortOfMedicineThatHasRunOut) {
  constexpr int kLife = 0, kMana = 1, kAntidote = 4, kLastCells = 2;
  ItemTables tables(folder);
  tables["potion"].set(2, 1, "Kim sang").set(2, 2, {1, kLife}).set(3, 1, "Ngưng thần").set(3, 2, {1, kMana});
  tables.write();
  for (const Auto option : {Auto::TienDacPhamCK, Auto::TPFullResposCK}) autoOptions->set(option, true);
  // With an antidote and mana in the bag, life is the only one of the three sorts that has run
  // out.
  addPotion(kAntidote, 1);
  const int mana = addPotion(kMana, 1);
  addItem(ItemGenre::kTownPortal, 0);
  // Two cells stay free: one for the key below and one that is kept for life.
  KInventory& bag = Player[1].m_ItemList.m_Room[0];
  while (bag.GetFreeRoomCount(1, 1) > kLastCells) bag.HoldItem(99, 1, 1);
  KObj& thing = Object_[5];
  thing.m_WorldID = 77;
  thing.m_Kind = ObjKind::kItem;
  thing.m_DataID = 50;
  thing.m_ItemWidth = thing.m_ItemHeight = 1;
  const auto takes = [&](const char* name) {
    thing.m_Name = name;
    return autoPlay->CheckObj(thing, SmallMap::kX, SmallMap::kY) > 0;
  };
  EXPECT_TRUE(takes("Chìa khóa")) << "one cell is left for life";
  autoPlay->CheckInventory();
  EXPECT_EQ(count(kUse), 0);
  // Mana has run out now, too. Its cell is filled at once, so two are still free, but both are
  // kept for medicine: either potion may have one, the key may not.
  Player[1].m_ItemList.Remove(mana, 0, 0, false, -1);
  bag.HoldItem(99, 1, 1);
  for (const char* const potion : {"Kim sang", "Ngưng thần"}) EXPECT_TRUE(takes(potion)) << potion;
  EXPECT_FALSE(takes("Chìa khóa"));
  // Two cells are empty and still the bag counts as full, because no ordinary loot may go there.
  // Before, with one cell to spare, the same call used nothing.
  autoPlay->CheckInventory();
  EXPECT_EQ(count(kUse), 1) << "nothing else fits into the bag";
}

TEST_F(AutoPlayTest, TwoPotionsThatLieTogetherAreTakenOneByOne) {
  constexpr char kPickUp = '\x62';
  ItemTables tables(folder);
  tables["potion"].set(2, 1, "Kim sang").set(2, 2, {1, 0});
  tables.write();
  for (const Auto option : {Auto::AutoPickUpCK, Auto::TienDacPhamCK}) autoOptions->set(option, true);
  constexpr int kForBoth = 2;
  // With 49 pieces in the bag there is room for one more, yet two potions lie there. The one that
  // was asked for has to be counted before it arrives, so the first call sends a single request.
  const int carried = addPotion(kForBoth, 49);
  const int things[] = {drop(1, 500, 10), drop(1, 501, 11)};
  for (const int thing : things) {
    Object_[thing].m_Name = "Kim sang";
    Object_[thing].m_DataID = 50;
  }
  autoPlay->MHCollect();
  EXPECT_EQ(count(kPickUp), 1);
  Object_[things[0]].Remove(0);
  // The first potion has arrived and makes 50, so the second stays where it is until one has been
  // drunk.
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
  // Lets one belt go the whole way: it is dropped, asked for, arrives after the given number of
  // seconds and is changed, then automatic play has 40 calls to throw it away. Each belt gets the
  // next number. The result counts the throws since `sent` was last emptied, so the zeros below
  // also say that no earlier belt was thrown away late.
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
  // The belt arrives ten seconds after the request, too late to be taken for its answer.
  EXPECT_EQ(pickUp(plain, 10), 0) << "a friend has taken it and then given it to him";
  EXPECT_EQ(pickUp(plain, 0.1f, true), 0) << "the player has picked it up himself";
  test.frame(200);  // it tries some things again after three minutes
  EXPECT_EQ(pickUp(plain), 1);
  constexpr char kPickUp = '\x62';
  const int asked = count(kPickUp);
  // The thing has the number of the belt that was thrown away last. It has to be recognised, or
  // automatic play would pick it up and throw it away without end.
  const int lying = drop(1, 2000, last);
  Player[1].m_itemNotes.appears(Object_[lying]);
  for (int frame = 0; frame < 40; ++frame) autoPlay->MHCollect();
  EXPECT_EQ(count(kPickUp), asked) << "it has just thrown this away";
  Object_[lying].Remove(0);

  // The server says only in words that it won't take it.
  const int thrown = Player[1].m_ItemList.SearchID(static_cast<uint32_t>(last));
  // The throw locks the item until an answer comes. As none does, the lock has to end by itself,
  // and the bag has to be free for other operations again.
  EXPECT_EQ(Player[1].m_ItemList.getLock(thrown), ItemLock::kThrownAway);
  test.run(6);
  Player[1].Active();
  EXPECT_EQ(Player[1].m_ItemList.getLock(thrown), 0);
  EXPECT_EQ(Player[1].m_ItemList.m_bLockOperation, 0);

  // One box is enough: only good rings, or only what is dear.
  autoOptions->set(Auto::GiuTBGiaCaoEdit, std::string("400"));
  for (const Auto keeps : {Auto::GiuTBGiaCaoCK, Auto::GiuDayChuyenNgocBoiCK}) {
    // The boxes that the round isn't about are cleared, so that a single one decides.
    for (const Auto box : {Auto::LocTrangBiCK, Auto::GiuTBGiaCaoCK}) autoOptions->set(box, box == keeps);
    autoOptions->set(keeps, true);
    // The lock of the throw before would stop the next one, and the wait lets automatic play try
    // again what it has put off.
    Player[1].m_ItemList.UnlockOperation();
    test.frame(200);
    sent.clear();
    EXPECT_EQ(pickUp(plain), 1) << optionOf(keeps).label;
  }

  feed(ItemGone{.item = static_cast<uint32_t>(last)});
  sent.clear();
  // `pickUp` counts up first, so the new belt gets the number of the one that has just gone. The
  // note that this number was thrown away mustn't outlive the item.
  --last;
  EXPECT_EQ(pickUp(plain), 1) << "something else that gets its number";
}

TEST_F(AutoPlayTest, LeavesWhatWasThrownAwayWhateverCodePageTheTablesHave) {
  constexpr char kPickUp = '\x62';
  autoOptions->set(Auto::AutoPickUpCK, true);
  const int item = addItem(ItemGenre::kEquipment, EquipKind::kBelt);
  Item[item].Name = "\xA7\x61i l\xADng";                     // TCVN3
  // The old value is kept and put back at the end, since the language isn't part of the fixture
  // and would change how other tests read names.
  const int32_t before = std::exchange(_clientlanguage, 2);  // Vietnamese data
  ask(request::ThrowItem{item, true});
  // Drops a thing under a number of its own and gives automatic play 600 calls to ask for it. It
  // stays on the ground, so a single request means that it isn't asked for again and again.
  const auto appear = [&](int id) {
    const int thing = drop(1, id, id);
    Player[1].m_itemNotes.appears(Object_[thing]);
    for (int frame = 0; frame < 600; ++frame) autoPlay->MHCollect();
    return thing;
  };
  const int thrown = appear(500);
  EXPECT_EQ(count(kPickUp), 0);
  // The player's tap sends a request itself and uses up the memory of the throw, so the next thing
  // of that name is picked up as usual.
  Player[1].CheckObject(thrown);
  EXPECT_EQ(count(kPickUp), 1) << "he has changed his mind";
  appear(501);
  EXPECT_EQ(count(kPickUp), 2) << "something else of that name";
  _clientlanguage = before;
}

TEST_F(AutoPlayTest, ThrowsNothingAwayThatItBringsBack) {
  writeBelts();
  for (const Auto option : {Auto::AutoPickUpCK, Auto::LocTrangBiCK}) autoOptions->set(option, true);
  autoOptions->m_attributeFilter = {{.attribute = 85, .least = 50}};
  // The belt was the player's before it was lost, whether he entered with it or got it later.
  // Fetching it back mustn't turn it into loot that may be thrown away.
  for (const bool hadItAtEntry : {false, true}) {
    receiveBelt(900, hadItAtEntry);
    feed(ItemGone{.item = 900});
    const int thing = drop(1, 500, 900);
    autoPlay->MHCollect();
    Object_[thing].Remove(0);
    receiveBelt(900);
    autoPlay->MHCollect();
    EXPECT_EQ(count(kThrow), 0) << hadItAtEntry;
    // The list and the notes are emptied, or the second round would already know number 900.
    Player[1].m_ItemList.RemoveAll();
    Player[1].m_itemNotes = {};
  }
}

// The fight would wait for it for ever.
TEST_F(AutoPlayTest, FightsOnWhenThereIsNothingToFetchAnyMore) {
  const int wolf = addFigure(NpcKind::kMonster, 60);
  Npc[wolf].m_Camp = Npc[wolf].m_CurrentCamp = 5;
  // From here the thing has to be run to, which gives the status Fetching; close to it the status
  // would be Staying.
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
    // This call has to notice that the reason for fetching is gone and free the status, so that
    // MHAttack right after it can choose the wolf.
    autoPlay->MHCollect();
    autoPlay->MHAttack();
    EXPECT_EQ(own.m_TargetNpc, wolf) << what;
  }
}

// It may be reserved for somebody else at first.
TEST_F(AutoPlayTest, AsksAgainAfterSomeSeconds) {
  constexpr char kPickUp = '\x62';
  autoOptions->set(Auto::AutoPickUpCK, true);
  const int thing = drop(1, 500, 10);
  Object_[thing].m_LifeTime = 1000;
  for (int asked = 1; asked < 4; ++asked) {
    // However many calls are made, they send one request in each round. Only the ageing of the
    // thing below, by five seconds, allows the next one, so the wait doesn't depend on how often
    // MHCollect runs.
    for (int frame = 0; frame < 600; ++frame) autoPlay->MHCollect();
    EXPECT_EQ(count(kPickUp), asked);
    for (int i = 0; i < 5 * kTicksPerSecond; ++i) Object_[thing].Activate();
  }
}

// It would stand there until the thing has gone.
TEST_F(AutoPlayTest, GivesUpWhatItCannotReach) {
  autoOptions->set(Auto::AutoPickUpCK, true);
  drop(1, 500, 10);
  own.SetPos(SmallMap::kX + 200, SmallMap::kY);
  // Returns whether a single call sets out for the thing. Status and stance are put back each
  // time, so a refusal can only come from the thing having been given up.
  const auto fetches = [&] {
    autoState->m_nStatus = AutoStatus::Free;
    own.m_Doing = Doing::kStand;
    autoPlay->MHCollect();
    return autoState->m_nStatus == AutoStatus::Fetching;
  };
  EXPECT_TRUE(fetches());
  // His place never changes in these 600 calls, which is what makes the thing count as out of
  // reach.
  for (int frame = 0; frame < 600; ++frame) fetches();
  EXPECT_FALSE(fetches());
}

TEST_F(AutoPlayTest, WaitsForWhatItPicksUpWithoutSittingDown) {
  autoOptions->set(Auto::AutoPickUpCK, true);
  autoOptions->set(Auto::KhongBoSotCK, true);
  const int monster = addFigure(NpcKind::kMonster, 300);
  own.m_Doing = Doing::kStand;
  for (int frame = 0; frame < 20; ++frame) autoPlay->MHCollect();
  drop(1, 500, 10);
  autoPlay->MHCollect();
  ASSERT_EQ(autoState->m_nStatus, AutoStatus::Staying);
  // While he waits for the thing, the attack step has nothing to do, and it mustn't use the pause
  // to sit down. After one more call of MHCollect the wait is over and the monster is attacked.
  autoPlay->MHAttack();
  EXPECT_EQ(count(kSit), 0);
  autoPlay->MHCollect();
  autoPlay->MHAttack();
  EXPECT_EQ(own.m_TargetNpc, monster);
}

TEST_F(AutoPlayTest, GoesOnTowardDistantLoot) {
  autoOptions->set(Auto::AutoPickUpCK, true);
  autoOptions->set(Auto::KhongBoSotCK, true);
  const int thing = drop(1, 500, 10);
  // He comes one step nearer with each call, from 520 to 121. He never arrives, but as long as the
  // distance shrinks the thing mustn't be given up as it is for somebody who stands still.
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
  // He no longer steers, so the stall alone has to keep him where he is. The last call, with
  // neither, does send him off, which shows that the thing was worth the way all along.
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
    // Each item is noted as loot, so that only the change in its row can prevent the sale.
    Player[1].m_itemNotes.set(Item[slot].ServerId, ItemNote::Loot);
    // A lock left by the sale in an earlier row mustn't be what protects the next item.
    Player[1].m_ItemList.UnlockOperation();
    EXPECT_EQ(autoPlay->SellItems(), c.sold) << c.name;
    Player[1].m_ItemList.RemoveAll();
  }
}

TEST_F(AutoPlayTest, SellsWhatItHasPickedUpOrFoundInTheBagAndThePlayerHasLeftAlone) {
  writeBelts();
  for (const Auto option : {Auto::AutoPickUpCK, Auto::TienDacPhamCK}) autoOptions->set(option, true);
  // Automatic play finds a thing and item 900 arrives. The number on the ground may differ from
  // 900 or be 0, and a tap before the collection makes it the player's own find.
  const auto findBelt = [&](bool isTapped = false, int number = 900) {
    const int thing = drop(1, 500, number);
    if (isTapped) Player[1].CheckObject(thing);
    autoPlay->MHCollect();
    Object_[thing].Remove(0);
    receiveBelt(900);
  };
  const auto move = [&](Place from, Place to) {
    const ItemListEntry& at = *Player[1].m_ItemList.entryOf(Player[1].m_ItemList.SearchID(900));
    feed(ItemMovedByItself{.item = 900,
                           .from = {static_cast<int>(from), at.nX, at.nY},
                           .to = {static_cast<int>(to), at.nX, at.nY}});
  };
  const auto takeOff = [&] {
    // ASSERT leaves only this lambda, which has to return nothing for that. The check makes sure
    // that the belt was really worn, else taking it off would prove nothing.
    ASSERT_GT(Player[1].m_ItemList.m_EquipItem[static_cast<size_t>(Gear::Belt)], 0);
    feed(ItemWorn{.item = 900, .toPlace = 3, .fromPlace = 2, .selector = 1});
  };
  const auto enterAgain = [&] {
    // The notes are put back after the list is emptied, because they have to outlast a lost
    // connection while the items are sent anew.
    const ItemNotes notes = Player[1].m_itemNotes;
    Player[1].m_ItemList.RemoveAll();
    Player[1].m_itemNotes = notes;
    receiveBelt(900, true);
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
      {"found with the number of a potion that he has drunk",
       [&] {
         // The old note on number 900 is about a potion. It mustn't be applied to the belt that
         // gets the same number later.
         KItem potion;
         potion.Genre = ItemGenre::kMedicine;
         potion.ServerId = 900;
         Player[1].m_itemNotes.arrived(potion, false);
         findBelt();
       },
       true},
      {"given after it has asked for a potion, which joins a stack",
       [&] {
         // The potion disappears into a stack and no new item is announced for it. The belt that
         // comes next mustn't be taken for the answer to that request.
         const int potion = drop(1, 500, 901);
         Object_[potion].m_DataID = 50;
         autoPlay->MHCollect();
         Object_[potion].Remove(0);
         receiveBelt(900);
       },
       false},
      {"found some seconds after the player has tapped something",
       [&] {
         Player[1].CheckObject(drop(1, 501, 901));
         // After six seconds the tap no longer explains what arrives, so the belt counts as found
         // by automatic play.
         test.frame(6);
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
         // On its way through the storage the belt loses its mark as loot, whereas a move within
         // the bag, as above, leaves it.
         findBelt();
         move(Place::Bag, Place::Storage);
         move(Place::Storage, Place::Bag);
       },
       false},
      {"taken off",
       [&] {
         findBelt();
         // Puts the belt on from the bag; wearing it makes it the player's own, even after he
         // takes it off.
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
      {"thrown away by the player and found by automatic play",
       [&] {
         receiveBelt(900);
         ask(request::ThrowItem{Player[1].m_ItemList.SearchID(900)});
         feed(ItemGone{.item = 900});
         findBelt();
       },
       false},
      {"loot that a friend has given back",
       [&] {
         findBelt();
         // The note as loot has to end when the item goes, so that the same number coming back as
         // a gift isn't sold.
         feed(ItemGone{.item = 900});
         receiveBelt(900);
       },
       false},
      {"loot after a lost connection",
       [&] {
         findBelt();
         enterAgain();
       },
       true},
      {"given before a lost connection",
       [&] {
         // What is carried at entry may be sold, as the first case shows. So the note that the
         // belt was given has to survive the new entry and go before that rule.
         receiveBelt(900);
         enterAgain();
       },
       false},
  };
  for (const auto& c : cases) {
    *autoPlay = {};
    Player[1].m_itemNotes = {};
    Player[1].m_ItemList.RemoveAll();
    c.get();
    // If the belt weren't in the bag, each case that expects no sale would pass for the wrong
    // reason.
    ASSERT_TRUE(isInBag(*Player[1].m_ItemList.entryOf(Player[1].m_ItemList.SearchID(900)))) << c.name;
    EXPECT_EQ(autoPlay->SellItems(), c.isSold) << c.name;
  }
}

}  // namespace
