// Opening a map, walking about in it, and what broken files do.
#include <thread>

#include "older/world/WorldTest.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/RegionData.h"
#include "older/world/map/SampleRegions.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/ServiceRequests.h"
#include "protocol/older/Figures.h"

namespace {

// A region is 512 wide and 1024 high, and the rect of the town begins at region 10,10.
constexpr int kX = 10 * 512, kY = 10 * 1024;  // the upper left corner of the map

// Provides a town of three by three regions, 10 to 12 each way, whose files all block the cell at
// column 3, row 5.
struct MapTest : WorldTest {
  MapTest() {
    folder.write("settings/MapList.ini", "[List]\n1=town\n1_name=Town\n1_MapType=City\n2=lost\n3=odd\n");
    folder.write("maps/town.wor", "[MAIN]\nrect=10,10,12,12\n");
    folder.write("maps/odd.wor", "[MAIN]\nrect=-5,99999999,2,1\n");
    for (int row = 10; row < 13; ++row)
      for (int column = 10; column < 13; ++column)
        folder.write(engine::textf("maps/town/v_%03d/%03d_Region_C.dat", row, column),
                     regionFileOf({obstacles(3, 5)}));
  }
  // The usual focus lies in the middle region: 700 / 512 and 1500 / 1024 are both 1, which makes
  // it 11,11. The map is loaded before the focus is set, and the tick lets the regions come in.
  // Running is off because the tests of ways expect Walk messages.
  void enter(int map = 1, int x = kX + 700, int y = kY + 1500) {
    SubWorld->LoadMapC(map, map::regionIdAt(x, y), false);
    g_ScenePlace->SetFocusPosition(x, y);
    Player[1].m_bRunMode = 0;
    tick();
  }
};

TEST_F(MapTest, KnowsItsObstacles) {
  enter();
  const auto scene = g_ScenePlace->GetSceneNameAndFocus();
  EXPECT_EQ(scene.name + scene.type, "TownCity");
  // This is 10 units into the blocked cell of region 11,11. One cell to the right is free, and a
  // point off the map answers 255, which is neither.
  const int x = kX + 512 + 3 * 32 + 10, y = kY + 1024 + 5 * 32 + 10;
  EXPECT_EQ(SubWorld->TestBarrier(x, y), 1);
  EXPECT_EQ(SubWorld->TestBarrier(x + 32, y), 0);
  EXPECT_EQ(SubWorld->TestBarrier(kX - 2000, y), 255);
}

TEST_F(MapTest, BlocksTheHalvesOfSlantedCells) {
  // The shape sits above the lowest four bits of a cell and the kind in them, so shape 2 of kind 1
  // is stored as 33. Each pair of cases has one point on the diagonal, which belongs to the
  // blocked half, and one just beside it: for shape 2, 16,16 is blocked and 16,17 is free.
  const struct {
    int shape, dx, dy, kind;
  } cases[] = {{2, 16, 16, 1}, {2, 16, 17, 0}, {3, 5, 5, 1},   {3, 4, 5, 0},
               {4, 5, 5, 1},   {4, 6, 5, 0},   {5, 16, 16, 1}, {5, 16, 15, 0}};
  for (const auto& c : cases) {
    folder.write("maps/town/v_011/011_Region_C.dat", regionFileOf({obstacles(3, 5, c.shape << 4 | 1)}));
    // Both the place and the world are closed, so that the file just rewritten is read and not the
    // region of the last case.
    g_ScenePlace->ClosePlace();
    SubWorld->Close();
    enter();
    EXPECT_EQ(g_ScenePlace->GetObstacleInfo(kX + 512 + 3 * 32 + c.dx, kY + 1024 + 5 * 32 + c.dy), c.kind)
        << c.shape << " " << c.dx;
  }
}

TEST_F(MapTest, ConvertsPositions) {
  enter();
  int slot = 0, cellX = 0, cellY = 0, offsetX = 0, offsetY = 0, x = 0, y = 0;
  SubWorld->Mps2Map(kX + 512 + 33, kY + 1024 + 70, slot, cellX, cellY, offsetX, offsetY);
  // Offsets within a cell are in 1024ths of a map unit: 33 is one cell and 1 unit, so 1024; 70 is
  // two cells and 6 units, so 6144.
  EXPECT_EQ((std::vector{cellX, cellY, offsetX, offsetY}), (std::vector{1, 2, 1024, 6144}));
  SubWorld->NewMap2Mps(slot, cellX, cellY, offsetX, offsetY, x, y);
  EXPECT_EQ((std::vector{x, y}), (std::vector{kX + 512 + 33, kY + 1024 + 70}));
  x = y = 1000;
  KSubWorld::GetMps(x, y, 100, 8);
  // Direction 8 goes left and down in equal parts, about 70.7 each for a distance of 100.
  EXPECT_EQ((std::vector{x, y}), (std::vector{929, 1070}));
  // The row is in the upper 16 bits: 5000 / 1024 is 4 and 1600 / 512 is 3, so 4 * 65536 + 3.
  EXPECT_EQ(map::regionIdAt(1600, 5000), 262147);
}

TEST_F(MapTest, ShowsTheSamePlaceAgainAfterAnotherMap) {
  enter();
  SubWorld->Close();
  g_ScenePlace->ClosePlace();
  // Ground that isn't loaded counts as blocked. The second visit sets the very same focus, and the
  // regions have to be read again all the same.
  EXPECT_EQ(g_ScenePlace->GetObstacleInfo(kX + 700, kY + 1500), 1) << "unknown";
  enter();
  EXPECT_EQ(g_ScenePlace->GetObstacleInfo(kX + 700, kY + 1500), 0);
}

TEST_F(MapTest, GoesOnWithoutItsFiles) {
  // Map 2 is listed but has no .wor file, map 3 has a rect that makes no sense, and map 4 isn't in
  // the list. The number is taken over in each case and the world keeps ticking.
  for (const int map : {2, 3, 4}) {
    enter(map);
    EXPECT_EQ(SubWorld->m_SubWorldID, map);
    tick(3);
  }
}

TEST_F(MapTest, TheFirstCellSaysWhichPointOfEveryCellIsWalkedTo) {
  const struct {
    int shape;
    std::pair<int, int> point;
  } cases[] = {{0, {16, 16}}, {1, {16, 16}}, {2, {16, 48}}, {4, {0, 16}}, {5, {32, 32}}, {6, {0, 0}}};
  for (const auto& c : cases) {
    // Only cell 0,0 of the first region changes, yet the point is measured in cell 1,2, where the
    // way begins. For shape 0 that is 32 + 16 and 64 + 16 from the corner. The way from column 1
    // to column 4 has four cells, its start included.
    folder.write("maps/town/v_010/010_Region_C.dat", regionFileOf({obstacles(0, 0, c.shape << 4 | 1)}));
    g_ScenePlace->OpenPlace(1);
    g_fp->getFaceBook({1, 2}, {4, 2});
    g_fp->setFaceBookState(1, false);
    ASSERT_EQ(g_fp->wayAhead().size(), 4u);
    EXPECT_EQ(g_fp->wayAhead()[0], std::pair(kX + 32 + c.point.first, kY + 64 + c.point.second)) << c.shape;
  }
}

TEST_F(MapTest, TheWindowOnTheMapsPictureKeepsItsSize) {
  // Width and height share one number, the height in the upper 16 bits. They must outlast both
  // openings. The expected corner is 32 times the first two numbers of the rect, 2 and 3.
  g_ScenePlace->SetMapParam(1, 200 | 150 << 16);  // before there is a map
  folder.write("maps/town.wor", "[MAIN]\nrect=2,3,9,12\n");
  for (int opened = 0; opened < 2; ++opened) {
    g_ScenePlace->OpenPlace(1);
    KSceneMapSizePos shown;
    g_ScenePlace->GetMapSizePosInfo(shown);
    EXPECT_EQ(std::pair(shown.left, shown.top), std::pair(64, 96));
  }
}

TEST_F(MapTest, TellsWhichRegionsHaveBeenRead) {
  std::vector<map::Region> read;
  // Set before entering, since the nine regions around the focus are read during enter and would
  // otherwise go unnoticed.
  g_ScenePlace->SetRegionLoadedCallback([&read](map::Region place) { read.push_back(place); });
  enter();
  ASSERT_GE(read.size(), 9u) << "a far jump waits for those around the focus";
  EXPECT_EQ(read[0], (map::Region{11, 11})) << "the nearest first";
}

TEST_F(MapTest, ListsThePicturesOfTheBuildingsAhead) {
  for (const int row : {10, 11, 12})
    folder.write(engine::textf("maps/town/v_%03d/013_Region_C.dat", row),
                 regionFileOf({"", "", "", "", "",
                               stored(StoredBuildings{.count = 1}) +
                                   stored(StoredBuilding{.image = {static_cast<char>('a' + row - 10)}})}));
  // The focus moves from region column 10 to 11, which gives a direction to the right. The
  // pictures are in column 13, one in each row. The five empty strings above hold the places of
  // the sections that come before the buildings.
  enter(1, kX + 100, kY + 1500);
  EXPECT_TRUE(g_ScenePlace->preLoads().empty()) << "nobody knows yet where it goes";
  g_ScenePlace->SetFocusPosition(kX + 600, kY + 1500);
  // The regions ahead are read in the background, so the test gives them time, though not without
  // limit.
  for (int i = 0; i < 2000 && g_ScenePlace->preLoads().empty(); ++i) {
    tick();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  std::string images;
  for (const auto& picture : g_ScenePlace->preLoads()) images += picture.image.text();
  EXPECT_EQ(images, "abc");
}

// The longest row divides the ground first. It counts as a whole, in whatever order its houses are stored.
TEST_F(MapTest, ALongRowOfHousesCutsTheWallThatCrossesIt) {
  struct Painter : RecordingLayer {
    void getIniDataForGame(int, const KRepresentUnit* first, DrawKind kind, bool, int, int, float) override {
      if (kind == DrawKind::ClippedImages) order += static_cast<const KRUImage*>(first)->szImage.text();
    }
    std::string order;
  } painter;
  // The row has a house from 0 to 60 and one from 240 to 300, and the wall passes y 0 at x 175, in
  // the gap between them. Only if both houses count as one line is the wall cut there, with a half
  // behind them and a half in front. The right house is stored first but must be painted second.
  constexpr int kLeft = kX + 550, kRow = kY + 1500;
  const auto building = [](char name, int x, int y, int endX, int endY) {
    StoredBuilding record{.flags = 1, .width = static_cast<int16_t>(endX - x), .height = 50, .image = {name}};
    record.corners[0] = record.base = {kLeft + x, kRow + y, 0};
    record.baseEndX = kLeft + endX;
    record.baseEndY = kRow + endY;
    record.slope = static_cast<float>(endY - y) / static_cast<float>(endX - x);
    // The line has to hold in map coordinates, so the offset is worked out from the shifted point
    // and not from x and y alone.
    record.offset = static_cast<float>(kRow + y) - record.slope * static_cast<float>(kLeft + x);
    return stored(record);
  };
  folder.write(
      "maps/town/v_011/011_Region_C.dat",
      regionFileOf({"", "", "", "", "",
                    stored(StoredBuildings{.count = 3, .branches = 3}) + building('r', 240, 0, 300, 0) +
                        building('l', 0, 0, 60, 0) + building('w', 100, -100, 250, 100)}));
  g_ScenePlace->SetRepresentAreaSize(800, 600);
  enter();
  g_ScenePlace->setIsPaint(true);
  g_ScenePlace->Paint();
  EXPECT_EQ(painter.order, "wlrw");
}

TEST_F(MapTest, FindsAWayRoundObstacles) {
  //   . . . . .
  //   . # # # .
  //   . . . . .
  bool blocked[15] = {};
  // Cells are stored column by column, three rows to each, so this blocks the middle row.
  for (const int column : {1, 2, 3}) blocked[column * 3 + 1] = true;
  FaceBook_link finder(blocked, 5, 3);
  const auto way = finder.getFaceBook({2, 0}, {2, 2});
  // The start counts as a cell and steps may be diagonal: 2,0 to 1,0 to 0,1 to 1,2 to 2,2, or the
  // same on the right.
  EXPECT_EQ(way.size(), 5u);
  EXPECT_EQ(way.back(), (FaceBook_link::Cell{2, 2}));
  EXPECT_EQ(finder.getFaceBook({2, 0}, {2, 1}).size(), 2u) << "what stands on a blocked cell can be reached";
  // A goal outside the grid leaves a way of a single cell.
  EXPECT_EQ(finder.getFaceBook({2, 0}, {9, 9}).size(), 1u);
}

TEST_F(MapTest, LeadsThePlayerRoundWhatIsBlocked) {
  enter();
  Player[1].m_nNpcIndex = Npc[1].m_Index = 1;
  Npc[1].m_PathFinder.Init(1);
  const int y = kY + 1024 + 5 * 32 + 16, left = kX + 512 + 16, right = left + 6 * 32;  // the third is blocked
  ASSERT_EQ(Npc[1].SetPos(left, y), 1);
  const auto way = g_fp->getFaceBook(g_ScenePlace->checkPos(left, y), g_ScenePlace->checkPos(right, y));
  // Six cells on plus the start, although the straight line is blocked: going round with diagonal
  // steps takes no more cells.
  EXPECT_EQ(way.size(), 7u);
  EXPECT_EQ(std::ranges::count(way, g_ScenePlace->checkPos(left + 3 * 32, y)), 0);

  Npc[1].m_TargetNpc = 5;
  ASSERT_TRUE(g_fp->goTo(right, y));
  EXPECT_EQ(Npc[1].m_TargetNpc, 0) << "else he would go back to whom he was after";
  // Forgets what was sent so far, so that only the message from Activate is compared.
  newlySent();
  g_fp->Activate();
  const auto [column, row] = way[5];  // he is sent from point to point
  EXPECT_EQ(newlySent(),
            std::vector<std::string>{olderBytes(Walk{.x = kX + column * 32 + 16, .y = kY + row * 32 + 16})});
  // Death ends the way at the next Activate.
  Npc[1].m_Doing = Doing::kDeath;
  g_fp->Activate();
  EXPECT_FALSE(g_fp->isFollowing());
}

// Else automatic play gives up a long one, and the server moves him ahead.
TEST_F(MapTest, OnAWayEachPointIsAWayOfItsOwn) {
  enter();
  Player[1].m_nNpcIndex = Npc[1].m_Index = 1;
  const int x = kX + 512 + 16, y = kY + 1024 + 16;
  ASSERT_EQ(Npc[1].SetPos(x, y), 1);
  ASSERT_TRUE(g_fp->goTo(x, y + 20 * 32));
  // Each time he has come farther, the next Activate resets the count. A second one from the same
  // place must leave the 100 alone, otherwise a character who is stuck would never be noticed by
  // it.
  for (const int cellsDone : {0, 5, 10}) {
    Npc[1].SetPos(x, y + cellsDone * 32);
    Player[1].m_nAutoMoveCount = 100;
    g_fp->Activate();
    EXPECT_EQ(Player[1].m_nAutoMoveCount, 0) << cellsDone;
    Player[1].m_nAutoMoveCount = 100;
    g_fp->Activate();
    EXPECT_EQ(Player[1].m_nAutoMoveCount, 100) << cellsDone;
  }
}

TEST_F(MapTest, ATaskLeadsToItsCell) {
  enter();
  Player[1].m_nNpcIndex = Npc[1].m_Index = 1;
  ASSERT_EQ(Npc[1].SetPos(kX + 512 + 16, kY + 1024 + 16), 1);
  // The task names a cell of the whole map: 5632 / 32 + 4 is column 180, and 11264 / 32 is row
  // 352. He is sent to the middle of it, hence the 16 in the expected message.
  ask(request::GoToTask{1, (kX + 512) / 32 + 4, (kY + 1024) / 32});
  newlySent();
  g_fp->Activate();
  EXPECT_EQ(newlySent(),
            std::vector<std::string>{olderBytes(Walk{.x = kX + 512 + 4 * 32 + 16, .y = kY + 1024 + 16})});
}

TEST_F(MapTest, GivesUpAWayOnWhichNothingMoves) {
  enter();
  Player[1].m_nNpcIndex = Npc[1].m_Index = 1;
  ASSERT_EQ(Npc[1].SetPos(kX + 512 + 16, kY + 1024 + 16), 1);
  ASSERT_TRUE(g_fp->goTo(kX + 512 + 16, kY + 1024 + 16 + 20 * 32));
  // Nothing here moves the character, so he stays at the start. The limit keeps the test from
  // hanging if the way is never given up.
  int frames = 0;
  while (g_fp->isFollowing() && frames < 2000) g_fp->Activate(), ++frames;
  EXPECT_FALSE(g_fp->isFollowing());
}

TEST_F(MapTest, JumpsEndBeforeWalls) {
  enter();
  // The player has another figure, so Npc[1] is not treated as his own.
  Player[1].m_nNpcIndex = 2;
  KNpc& wolf = Npc[1];
  wolf.m_Index = 1;
  wolf.m_CurrentJumpSpeed = 8;
  const int y = kY + 1024 + 5 * 32 + 16, left = kX + 512 + 16;  // the wall begins 80 map units away
  ASSERT_EQ(wolf.SetPos(left, y), 1);
  ASSERT_EQ(wolf.NewJump(left + 100, y), 1);
  // The jump goes in steps of 8. Nine of them make 72; the tenth would reach 80, where the blocked
  // cell begins, long before the 100 asked for.
  EXPECT_EQ(wolf.m_DesX, left + 72);
}

// Without a planned way, a character feels its way along the obstacle. It may stop, but the server repeats
// where it goes.
TEST_F(MapTest, NobodyWalksThroughAnObstacle) {
  enter();
  Player[1].m_nNpcIndex = 2;
  KNpc& wolf = Npc[1];
  wolf.m_Index = wolf.m_RegionNode.m_index = 1;
  wolf.m_PathFinder.Init(1);
  const int y = kY + 1024 + 5 * 32 + 16, left = kX + 512 + 16, right = left + 6 * 32;
  ASSERT_EQ(wolf.SetPos(left, y), 1);
  int x = left, now = y;
  // Walking on is asked for again whenever he stops. The position is checked after every step, not
  // just at the goal, and coming within 8 units of it is enough.
  for (int step = 0; step < 100 && x < right - 8; ++step) {
    if (wolf.m_Doing != Doing::kWalk) wolf.Goto(right, y);
    wolf.ProcStatus();
    wolf.GetMpsPos(&x, &now);
    ASSERT_EQ(SubWorld->TestBarrier(x, now), 0) << step;
  }
  EXPECT_GE(x, right - 8);
}

TEST_F(MapTest, WhoStandsInABlockedCellCanLeaveIt) {
  enter();
  Player[1].m_nNpcIndex = 2;
  KNpc& wolf = Npc[1];
  wolf.m_Index = wolf.m_RegionNode.m_index = 1;
  wolf.m_PathFinder.Init(1);
  const int y = kY + 1024 + 5 * 32 + 16, blocked = kX + 512 + 16 + 3 * 32;
  ASSERT_EQ(wolf.SetPos(blocked, y), 1);
  // Makes sure that he does start in a blocked cell; otherwise the loop would end at once and the
  // test would prove nothing.
  ASSERT_NE(SubWorld->TestBarrier(blocked, y), 0);
  int x = blocked, now = y;
  for (int step = 0; step < 20 && SubWorld->TestBarrier(x, now); ++step) {
    if (wolf.m_Doing != Doing::kWalk) wolf.Goto(blocked + 3 * 32, y);
    wolf.ProcStatus();
    wolf.GetMpsPos(&x, &now);
  }
  EXPECT_EQ(SubWorld->TestBarrier(x, now), 0);
}

TEST(RegionDataTest, TakesOnlyWhatFits) {
  StoredTile tile{.column = 2, .row = 4, .frame = 1, .nameLength = 5};
  StoredCover cover{.x = 1, .y = 2, .image = "b", .width = 30, .height = 20};
  const std::string tiles = stored(tile) + "a.spr", head = stored(StoredGround{1, 1, 12 + 13});
  RegionData region;
  EXPECT_TRUE(LoadGroundLayer(region, head + tiles + stored(cover)));
  ASSERT_EQ(region.tiles.size(), 1u);
  EXPECT_EQ(region.tiles[0].image.text(), "a.spr");
  ASSERT_EQ(region.covers.size(), 1u);
  EXPECT_EQ(region.covers[0].width, 30);

  LoadAboveGroundObjects(region,
                         stored(StoredBuildings{.count = 1}) + stored(StoredBuilding{.frameCount = 5}));
  ASSERT_EQ(region.buildings.size(), 1u);
  EXPECT_EQ(region.buildings[0].frameCount, 5);

  RegionData cut;
  // The header promises nine tiles and nine covers, but one tile follows. The buildings below
  // promise two and bring one. Both are refused, and no cover or building is kept.
  EXPECT_FALSE(LoadGroundLayer(cut, stored(StoredGround{9, 9, 5}) + tiles));
  EXPECT_EQ(cut.covers.size(), 0u);
  EXPECT_FALSE(LoadAboveGroundObjects(
      cut, stored(StoredBuildings{.count = 2, .points = 2}) + stored(StoredBuilding{})));
  EXPECT_EQ(cut.buildings.size(), 0u);
  LoadTrap(cut,
           stored(StoredTraps{2}) + stored(StoredTrap{14, 3, 3, 0, 7}) + stored(StoredTrap{14, 3, 2, 0, 8}));
  // A region has 16 columns of 32 cells, stored column by column. The first trap would cover
  // columns 14 to 16, one beyond the last; the second covers 14 and 15, and its 8 is what both
  // cells hold.
  EXPECT_EQ(cut.traps[14 * 32 + 3], 8u);
  EXPECT_EQ(cut.traps[15 * 32 + 3], 8u);
}

}  // namespace
