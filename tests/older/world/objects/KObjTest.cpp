/*
 * Tests things lying on the ground: how they are added, age, are found and are picked up. The
 * fixture writes a table with six kinds of things and builds a small map on it; add() then puts a
 * thing on the map by its table row and returns its slot. Picking up runs through NpcAI or the
 * player and shows in the requests sent. Most things share the world id 1000, and a slot is a
 * different number from that id.
 */
#include "older/world/objects/KObj.h"

#include "older/world/SmallMap.h"
#include "older/world/WorldTest.h"
#include "older/world/figures/KNpcAI.h"
#include "older/world/map/SampleRegions.h"
#include "older/world/objects/KObjSet.h"
#include "protocol/older/Objects.h"

namespace {

class KObjTest : public WorldTest {
 public:
  // Writes a heading row and six rows of 52 cells. Rows count from 1 behind the heading, so Item
  // is 1, Money 2, Body 3, Box 4, Boxes 5 and Doormat 6. The table has to be in the folder before
  // the map is made, which is why the map is optional and comes last.
  KObjTest() {
    std::string table;
    for (int column = 1; column <= 52; ++column)
      table += std::to_string(column) + (column < 52 ? "\t" : "\r\n");
    const auto row = [&](const std::string& kind, int life) {
      std::vector<std::string> cells(52);
      cells[0] = kind + "s";
      cells[2] = kind;
      cells[4] = "\\obj.spr";
      cells[6] = std::to_string(life);
      cells[21] = "4";
      for (const std::string& cell : cells) table += cell + "\t";
      // Turns the tab behind the last cell into the end of the row.
      table.back() = '\n';
    };
    for (const char* kind : {"Item", "Money", "Body", "Box", "Boxes", "Doormat"}) row(kind, 3);
    folder.write("settings/obj/ObjData.txt", table);
    map.emplace(folder);
  }
  // Returns the slot, or -1 if nothing was added.
  static int add(int row, const KCObjItemInfo& info = {}, int worldId = 1000) {
    return ObjSet->ClientAdd(worldId, row, 0, 0, 0, SmallMap::kX, SmallMap::kY, info);
  }
  std::optional<SmallMap> map;
};

// "Doormat" passes for a door by its first four letters, but "Boxe" is not "Box" and becomes a map
// object. GetDataIDKind takes the whole word, so it knows neither and returns -1.
TEST_F(KObjTest, FourLettersOfTheTableDecideTheKind) {
  struct {
    int row, kind, exactKind;
  } const cases[] = {{1, ObjKind::kItem, ObjKind::kItem},
                     {4, ObjKind::kBox, ObjKind::kBox},
                     {5, ObjKind::kMapObj, -1},
                     {6, ObjKind::kDoor, -1}};
  for (const auto& [row, kind, exactKind] : cases) {
    EXPECT_EQ(Object_[add(row)].m_Kind, kind) << row;
    EXPECT_EQ(ObjSet->GetDataIDKind(row), exactKind) << row;
  }
}

TEST_F(KObjTest, LootFallsLiesAndVanishes) {
  const int slot = add(1, {.colorClass = 3, .dropped = 1, .name = "Kiếm"});
  ASSERT_GT(slot, 0);
  const KObj& object = Object_[slot];
  EXPECT_EQ(object.m_DropState, DropState::Falls);
  tick(6);
  EXPECT_NE(object.m_DropState, DropState::Falls);
  EXPECT_EQ(object.m_Name, "Kiếm");
  // With the 6 ticks before, this makes 56, and the loot is still there. The next tick removes it
  // and frees the slot, whose index becomes 0.
  tick(3 + 53 - 6);
  EXPECT_EQ(ObjSet->FindID(1000), slot);
  tick();
  EXPECT_EQ(ObjSet->FindID(1000), 0);
  EXPECT_EQ(object.m_Index, 0);
}

TEST_F(KObjTest, AutomaticPlayTriesAgainLater) {
  KObj& object = Object_[add(4)];
  object.giveUp(7);
  EXPECT_TRUE(object.isGivenUpBy(7));
  // One tick leaves 1, and the second brings it to 0, when the mark is dropped.
  object.m_PickLockTime = 2;
  tick();
  EXPECT_TRUE(object.isGivenUpBy(7));
  tick();
  EXPECT_FALSE(object.isGivenUpBy(7));
}

// Things on the ground are taken from near, and only if there is room for them.
TEST_F(KObjTest, ThePlayerPicksUpWhatHeReaches) {
  KNpc& player = Npc[SmallMap::kPlayer];
  KItemList& items = Player[1].m_ItemList;
  const int slot = add(1, {.values = {0, 0, 1, 1}});
  const auto picksUpFrom = [&](int distance) {
    player.SetPos(SmallMap::kX + distance, SmallMap::kY);
    player.m_TargetObj = slot;
    NpcAI->Activate(SmallMap::kPlayer);
    return newlySent();
  };
  using Sent = std::vector<std::string>;
  // 62 is the furthest distance from which he takes it.
  EXPECT_EQ(picksUpFrom(63), Sent{});
  EXPECT_EQ(picksUpFrom(62), Sent{olderBytes(PickUpObject{.object = 1000, .place = 3})});
  // One entry over all 5 by 6 cells leaves no room in place 3, so only the companion's bag, place
  // 8, can help.
  items.m_Room[0].DirectSetPosition(9, 0, 0, 5, 6);  // the bag is full
  EXPECT_EQ(picksUpFrom(0), Sent{});
  player.m_ExItemId = 1;
  EXPECT_EQ(picksUpFrom(0), Sent{olderBytes(PickUpObject{.object = 1000, .place = 8})})
      << "the companion's bag";
  struct : GameLayer {
    bool opensCompanionBag() override { return false; }
  } withoutBag;
  setGameLayer(&withoutBag);
  EXPECT_EQ(picksUpFrom(0), Sent{}) << "the edition can't open it";
  // The replacement lives only in this test, so the shared layer must be back before it goes out
  // of scope.
  setGameLayer(&layer);
}

TEST_F(KObjTest, AutomaticPlayDoesNotInsist) {
  KNpc& player = Npc[SmallMap::kPlayer];
  player.m_AutoFight = 1;
  __open_autoact = true;
  Player[1].setUnoffered().m_nPickLimit = 1;
  const int slot = add(1, {.values = {0, 0, 1, 1}});
  // With a limit of 1, three tries send two requests, and the thing ends up marked as given up.
  for (int attempt = 0; attempt < 3; ++attempt) Player[1].PickUpObj(slot);
  EXPECT_EQ(newlySent().size(), 2u);
  EXPECT_TRUE(Object_[slot].isGivenUpBy(player.m_ID));
  // This is a global and would otherwise stay on for the tests that follow.
  __open_autoact = false;

  const AutoPickUp all{.coloredItems = 1};
  // Now the thing fits the filter, so the mark alone hides it from the search. Clearing the mark
  // below brings it back.
  Object_[slot].m_ColorClass = 1;
  EXPECT_EQ(NpcAI->GetNearestObject(SmallMap::kPlayer, &all, nullptr), 0);
  Object_[slot].m_GivenUpBy = 0;
  EXPECT_EQ(NpcAI->GetNearestObject(SmallMap::kPlayer, &all, nullptr), slot);
}

TEST_F(KObjTest, AutomaticPlayFetchesThingsAndMoneyWithinItsRadius) {
  const struct {
    int row, pickKind, home;
    size_t requests;
  } cases[] = {{1, PickKind::kColored, 90, 1}, {2, PickKind::kMoney, 90, 1}, {2, PickKind::kMoney, 110, 0}};
  for (const auto& c : cases) {
    const int slot = add(c.row, {.values = {0, 0, 1, 1}});
    // The radius of 100 counts from this home position and not from the player, who stands by the
    // thing. A home 110 away sends nothing and marks the thing as given up.
    KNpcAI::SetCurpos(SmallMap::kPlayer, SmallMap::kX + c.home, SmallMap::kY);
    Player[1].m_nTickCount = 0;  // it doesn't walk now
    NpcAI->AutoMovePickUp(SmallMap::kPlayer, slot, 0, 0, c.pickKind, 100);
    EXPECT_EQ(newlySent().size(), c.requests) << &c - cases;
    EXPECT_EQ(Object_[slot].m_GivenUpBy != 0, c.requests == 0) << &c - cases;
    Object_[slot].Remove(0);
  }
}

TEST_F(KObjTest, ThePickUpKeyTakesMoney) {
  const int slot = add(2);
  ASSERT_EQ(Object_[slot].m_Kind, ObjKind::kMoney);
  NpcAI->mainPickItem(SmallMap::kPlayer);
  EXPECT_EQ(newlySent().back(), olderBytes(PickUpObject{.object = 1000}));
}

constexpr int kWhite = 0, kBlue = 1, kNamed = 8;  // m_ColorClass

TEST_F(KObjTest, ThePickUpKeyTakesTheNearestThingThatHasRoom) {
  const auto addAt = [](int row, int x, int y, int worldId, int color = kNamed) {
    return ObjSet->ClientAdd(worldId, row, 0, 0, 0, SmallMap::kX + x, SmallMap::kY + y,
                             {.values = {0, 0, 1, 1}, .colorClass = color});
  };
  const auto takes = [] {
    Npc[SmallMap::kPlayer].m_TargetObj = 0;
    Player[1].m_nTickCount = 0;  // he doesn't walk now
    NpcAI->mainPickItem(SmallMap::kPlayer);
    // Hands out the slot chosen and clears the target, so that it can't influence the next choice.
    return std::exchange(Npc[SmallMap::kPlayer].m_TargetObj, 0);
  };
  addAt(2, 0, 300, 1000);
  const int money = addAt(2, 130, 0, 1001), thing = addAt(1, 90, 0, 1002);
  EXPECT_EQ(takes(), thing);
  // Too wide for the bag: the thing at 90 drops out and the money at 130 is next.
  Object_[thing].m_ItemWidth = 100;
  EXPECT_EQ(takes(), money);
  addAt(1, 70, 0, 1003, kWhite);
  const int blue = addAt(1, 200, 0, 1004, kBlue);
  // Color goes before distance here: blue at 200 wins over white at 70 and money at 130.
  EXPECT_EQ(takes(), blue) << "before it is taken by others";
}

TEST_F(KObjTest, AThingIsShownOnce) {
  const ObjectShown thing{.object = 1001, .kind = 4, .x = SmallMap::kX, .y = SmallMap::kY};
  feed(thing);
  const int slot = ObjSet->FindID(1001);
  feed(thing);
  // Had the second message added a twin, it would still be found after this one removal.
  feed(ObjectGone{.object = 1001});
  EXPECT_GT(slot, 0);
  EXPECT_EQ(ObjSet->FindID(1001), 0);
}

TEST_F(KObjTest, ARegionBringsItsOwnThings) {
  constexpr int32_t kBody = 3;
  // The count 1 opens a header of three numbers. The record of six behind it names table row 3 and
  // the position; the rest stays zero.
  const std::string things = stored(std::array<uint32_t, 3>{1}) +
                             stored(std::array<int32_t, 6>{kBody, 0, SmallMap::kX, SmallMap::kY});
  folder.write("maps/small/v_003/003_Region_C.dat", regionFileOf({"", "", "", things, "", ""}));
  SubWorld->region(Player[1].npc().m_RegionIdx).LoadObjectC(0, 3, 3, "\\maps\\small");
  const int slot = ObjSet->GetNextIdx(0);
  ASSERT_GT(slot, 0);
  EXPECT_EQ(Object_[slot].m_Kind, ObjKind::kBody);
}

// The table gives it 3 ticks. Loot with the same number lay for 56, so the kind matters too.
TEST_F(KObjTest, ABodyVanishesWithItsLife) {
  add(3);
  tick(2);
  EXPECT_NE(ObjSet->FindID(1000), 0);
  tick();
  EXPECT_EQ(ObjSet->FindID(1000), 0);
}

TEST_F(KObjTest, FullOrOffTheMapNothingIsAdded) {
  EXPECT_EQ(ObjSet->ClientAdd(1000, 1, 0, 0, 0, 5, 5, {}), -1);
  EXPECT_EQ(add(0), -1);
  EXPECT_EQ(add(7), -1);
  // Slots run from 1 to 255. Slot 0 isn't handed out, which lets it stand for "nothing found".
  for (int i = 1; i < 256; ++i) ASSERT_EQ(add(4), i);
  EXPECT_EQ(add(4), -1);
}

TEST_F(KObjTest, IsFoundUnderATouch) {
  // The view must be set first, since the position on the screen is worked out from it. The call
  // below overwrites x and y with that position.
  SubWorld->LookAt(SmallMap::kX, SmallMap::kY, 0);
  const int slot = add(4);
  int x = SmallMap::kX, y = SmallMap::kY;
  SubWorld->GetLocalPositionByMps(x, y, 0);
  EXPECT_EQ(ObjSet->SearchObjAt(x + 10, y, 40), slot);
  EXPECT_EQ(ObjSet->SearchObjAt(x + 50, y, 40), 0);
}

}  // namespace
