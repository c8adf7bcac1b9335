// The gathering bar, the target frame, the buff icons, the status strip and the two maps.
#include "engine/scene/Touches.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/ZELGatherProgress.h"
#include "gui/hud/ZELGuiState.h"
#include "gui/hud/ZELGuiSysStatus.h"
#include "gui/hud/ZELGuiTarget.h"
#include "gui/hud/maps/WorldMapData.h"
#include "gui/hud/maps/ZELGuiMaxMap.h"
#include "gui/hud/maps/ZELGuiMiniMap.h"
#include "protocol/Team.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

namespace {

constexpr uint32_t kBoar = 101;

struct HudPanelsTest : GameTest {
  HudPanelsTest() { enterMap("fenghuangcheng-main", 45, 54); }
  // Opens the map and lets a frame pass before it is used. After the map was closed this has to be
  // called again, as the former reference must not be used any more.
  ZELGuiMaxMap& openWorldMap() {
    ZELGuiMaxMap& map = *ZELGameGuiManager::getInstance()->AddMaxMap();
    test.frame();
    return map;
  }
};

// The resource is still at full health after 3 seconds, so the 20 percent come from time alone.
// Health 0 ends the bar at once, with the success text, and 0.4 seconds later it is hidden.
TEST_F(HudPanelsTest, GatherBarCreepsAheadOfTheResourceAndEndsWithIt) {
  ZELEntity& resource = addNpc(7, kBoar, 46, 54);
  resource.updateHP(100, 100);
  ZELGatherProgress::onGatherHit(7);
  test.run(3);
  EXPECT_TRUE(sees("Đang thu thập... 20%")) << screenTexts();
  resource.m_hp = 0;
  EXPECT_TRUE(sees("Thu thập thành công!"));
  test.run(0.4f);
  EXPECT_FALSE(ZELGatherProgress::ensure()->isVisible());
}

TEST_F(HudPanelsTest, TargetFrameWaitsForTheServersNumbers) {
  ZELEntity& boar = addNpc(7, kBoar, 46, 54);
  // A maximum set on the entity itself isn't enough to show numbers; only updateHP, which stands
  // for the server's answer, ends the loading text.
  boar.m_maxHp = 1;
  scene().m_targetFrame->setTargetEntity(&boar);
  EXPECT_TRUE(sees("Đang tải..."));
  EXPECT_FALSE(sees("Theo sau"));
  boar.updateHP(30, 40);
  EXPECT_TRUE(sees("HP:30 MP:"));
}

// State 77 has no icon and must not leave a gap. The row is held by reference and keyed by state,
// so after 3 is removed the same variable shows that 5 has moved up to the first place.
TEST_F(HudPanelsTest, StatesWithoutAnIconTakeNoPlaceInTheRow) {
  for (const uint32_t state : {3u, 5u, 77u}) player().addState(state);
  test.run(0.3f);
  const auto& row = scene().find<ZELGuiState>("ZELGuiState")->playerRow();
  ASSERT_EQ(row.size(), 2u);
  const Vec2 first = row.at(3).holder->position();
  player().removeState(3);
  test.run(0.3f);
  ASSERT_EQ(row.size(), 1u);
  EXPECT_EQ(row.at(5).holder->position(), first);
}

TEST_F(HudPanelsTest, TheTargetsRowHangsUnderItsFrameAndFollowsTheSelection) {
  ZELEntity& boar = addNpc(7, kBoar, 46, 54);
  boar.addState(1);
  const auto& row = scene().find<ZELGuiState>("ZELGuiState")->targetRow();
  scene().m_targetFrame->setTargetEntity(&boar);
  test.run(0.3f);
  ASSERT_EQ(row.size(), 1u);
  EXPECT_EQ(row.at(1).holder->position(), scene().m_targetFrame->getStateRowAnchorWorld());
  // The player has the same state as the boar, yet its selection leaves this row empty: the
  // player's own states already have a row.
  player().addState(1);
  scene().m_targetFrame->setTargetEntity(&player());
  test.run(0.3f);
  EXPECT_TRUE(row.empty());
}

// From an hour on only whole hours are shown, so 3725 seconds become 1h. Below that it is minutes
// with two digits of seconds, and under a minute the bare number.
TEST(HudStateTime, IsShortenedForLongTimes) {
  for (const auto& [seconds, text] : {std::pair{3725, "1h"}, {125, "2:05"}, {59, "59"}})
    EXPECT_EQ(ZELGuiState::formatRemain(seconds), text);
}

// Each limit belongs to the better color: 150 is still green and 151 is yellow. The text stops at
// 999, and a negative value stands for no measurement and turns it gray.
TEST_F(HudPanelsTest, PingIsColoredByItsLimits) {
  auto& strip = *scene().find<ZELGuiSysStatus>("ZELGuiSysStatus");
  const struct {
    int ms;
    const char* text;
    Color3B color;
  } cases[] = {{150, "150ms", {60, 220, 60}},
               {151, "151ms", {255, 210, 60}},
               {5000, "999ms", {240, 60, 60}},
               {-1, "---ms", {200, 200, 200}}};
  for (const auto& c : cases) {
    strip.showPing(c.ms);
    const auto& label = dynamic_cast<Label&>(*strip.children().back());
    EXPECT_EQ(label.text(), c.text);
    EXPECT_EQ(label.color(), c.color) << c.ms;
  }
}

// The script enlarges the map as many times as the button id says. One step gives 1.25; twenty
// more would give over 100, so the result of 4 is the upper limit.
TEST_F(HudPanelsTest, MiniMapScriptZoomsUpToTheLimit) {
  app().files.write(
      "layout.xml",
      engine::bytesOf("<gui><dialog><script>function OnGuiEvent(event, id)\n"
                      "for i = 1, id do this:OnLargeMiniMap() end end</script></dialog></gui>"));
  ZELGuiMiniMap& map = *scene().m_miniMap;
  map.loadFromXML(app().files.writableFolder() + "layout.xml");
  map.onButtonClicked(1);
  EXPECT_EQ(map.zoom(), 1.25f);
  map.onButtonClicked(20);
  EXPECT_EQ(map.zoom(), 4);
}

// Each press multiplies by 0.8: 80, 64, then 51.2 rounded to 51. A further step would fall to
// about 41, so the key starts over at 100.
TEST_F(HudPanelsTest, TheKeyAtTheMiniMapLeadsBackToTheNormalSizeAfterTheSmallest) {
  std::vector<float> zooms;
  for (int press = 0; press < 5; ++press) {
    ASSERT_TRUE(tap("ZoomOut"));
    zooms.push_back(std::round(scene().m_miniMap->zoom() * 100));
  }
  EXPECT_EQ(zooms, (std::vector<float>{80, 64, 51, 100, 80}));
}

TEST_F(HudPanelsTest, MiniMapMarksLieOnTheirPlaceInThePicture) {
  scene().m_mapWidthCells = 120;
  scene().m_mapHeightCells = 90;
  NpcAppears giver{};
  giver.npc.tempId = 7;
  giver.npc.npcId = kBoar;
  giver.npc.x = 55;
  giver.npc.y = 34;
  giver.npc.states.set(State::QuestMarkLast);
  feed(giver);
  test.frame();
  const Node& picture = *scene().m_miniMap->find("MiniMapPicture");
  const Node* marker = scene().m_miniMap->find("QuestMarker");
  ASSERT_TRUE(marker);
  // The marker's position is carried over into the picture's own coordinates. Across, the share of
  // the width times 120 cells must give 55; rows count from the top while y grows upwards, hence
  // the 1 minus in the check of row 34.
  const Vec2 at = picture.toOwn(marker->parent()->toWorld(marker->position()));
  EXPECT_NEAR(at.x / picture.size().width * 120, 55, 0.2);
  EXPECT_NEAR((1 - at.y / picture.size().height) * 90, 34, 0.2);
}

TEST_F(HudPanelsTest, AMapWithoutAPictureDoesNotShowTheFormerOne) {
  ZELGuiMiniMap& map = *scene().m_miniMap;
  map.setMapName("dongjiao");
  const Texture* const former = map.mapTexture();
  // Without this the last check could pass just because the first map had no picture either.
  ASSERT_TRUE(former);
  map.setMapName("unknown");
  EXPECT_NE(map.mapTexture(), former);
}

TEST_F(HudPanelsTest, WorldMapSearchBoxIsHighlightedWhileItIsEdited) {
  const ZELGuiMaxMap& map = openWorldMap();
  const Node& box = *map.child("SearchBox");
  const uint8_t plain = box.opacity();
  ASSERT_TRUE(tap("Tìm NPC..."));
  EXPECT_NE(box.opacity(), plain);
}

// Without the charm in the bag the choice is refused with a text. With it, the request names the
// item 9, the cell 258 (0x102) and 3, and the scene of the chosen map, not of the map the player
// is on.
TEST_F(HudPanelsTest, FlyingNeedsTheItemAndNamesTheDestinationsScene) {
  ZELGuiMaxMap& map = openWorldMap();
  map.selectMapChoice(2);
  map.showActionMenu({258, 3}, "");
  ASSERT_TRUE(tap("Chuồn chuồn tre"));
  EXPECT_TRUE(sees("Cần có Chuồn chuồn tre trong hành trang"));

  _Object item{};
  item.thisId = 9;
  item.baseId = ItemId::FlyingCharm2;
  item.count = 1;
  item.location.type = LocationType::Bag;
  feed(stAddObjectPropertyUserCmd{.object = item});
  map.doDragonfly();
  std::string expected =
      fromHex("044e 00000000 09000000 02010000 03000000 01000000") + "Khu trung lập@Hoàng Thành";
  // The name is filled up with zero bytes: 22 bytes of header and numbers plus a field of 128 make
  // 150.
  expected.resize(150);
  EXPECT_EQ(lastSentHex(), toHex(expected));
}

// Three requests within five seconds show that the map keeps asking while it is open, as the
// members move on.
TEST_F(HudPanelsTest, WorldMapAsksWhereTheTeamIsAgainAndAgain) {
  feed(stAddTeamMemberUserCmd{.teamId = 9, .member = {.name = fixedText<32>("Lan"), .tempId = 7}});
  openWorldMap();
  test.run(5);
  EXPECT_EQ(allSent<TeamPositionsRequest>().size(), 3u);
}

TEST_F(HudPanelsTest, WorldMapRunsToATownspersonBesideThePlayer) {
  constexpr uint32_t kElder = 5001;
  enterMap("fenghuangcheng-main", 45, 54);
  addNpc(2, kElder, 46, 54);
  // The player follows Lan when the map is opened, so running to the chosen place must also end
  // the following. The target is one cell away, where there is hardly a path to walk, and that
  // must not be reported as no path, not even the second time.
  scene().startFollowEntity(&addCharacter(3, "Lan", 60, 54));
  ZELGuiMaxMap& map = openWorldMap();
  for (int press = 0; press < 2; ++press) {
    map.showActionMenu({46, 54}, "Trưởng làng");
    ASSERT_TRUE(tap("Chạy tới"));
    EXPECT_FALSE(sees("Không tìm thấy đường")) << press;
    EXPECT_FALSE(scene().isPlayerSteering()) << "who is followed would lead away again";
  }
}

TEST_F(HudPanelsTest, WorldMapRemembersTheTownspeopleOfVisitedMaps) {
  constexpr uint32_t kElder = 5001;
  const auto visit = [&](const char* map, std::initializer_list<MapEntryNpc> npcs) {
    MessageBuilder entry(
        MapEntry{.fileName = fixedText<32>(map), .npcCount = static_cast<int16_t>(npcs.size())});
    for (const MapEntryNpc& npc : npcs) entry.add(npc);
    feed(entry);
  };
  // The entry at column 40,000 isn't kept. The next visit, written in other letter case and
  // without townspeople, counts as the same map and doesn't wipe what is known, so one entry
  // remains.
  visit("DongJiao", {{kElder, 1, 2}, {kElder, 40'000, 2}});
  visit("dongjiao", {});
  visit("dungeon", {{kElder, 1, 2}});
  EXPECT_TRUE(zelmapnpc::keptEntries("dungeon").empty()) << "it can't be chosen from elsewhere";
  EXPECT_EQ(zelmapnpc::keptEntries("dongjiao").size(), 1u);
  // Entering again shows that the list outlives the game session in which it was gathered. The
  // elder appears only when that map is chosen, not on the current one.
  enterAgain(false);
  enterMap("fenghuangcheng-main", 45, 54);
  ZELGuiMaxMap& map = openWorldMap();
  EXPECT_FALSE(sees("Trưởng làng"));
  map.selectMapChoice(3);
  EXPECT_TRUE(sees("Trưởng làng (1,2)")) << screenTexts();
}

TEST_F(HudPanelsTest, WorldMapZoomsAboutThePointerAndTellsATapFromADrag) {
  ZELGuiMaxMap& map = openWorldMap();
  const Vec2 place = map.gridToScreen({45, 54});
  // Twelve steps are more than the limit of 4 allows. The cell under the pointer has to stay there
  // at every step, and a right click is taken by the map without changing the zoom.
  for (int i = 0; i < 12; ++i) test.wheel(place, -1);
  EXPECT_EQ(map.zoom(), 4);
  EXPECT_NEAR(map.gridToScreen({45, 54}).x, place.x, 0.01);
  EXPECT_TRUE(app().touches.rightClick(place));
  EXPECT_EQ(map.zoom(), 4);

  test.press(place);
  // 13 units are too far for a tap, so no menu opens. The cell has moved with the drag and is
  // asked for again before the real tap.
  test.drag(place + Vec2{13, 0});
  test.lift();
  EXPECT_FALSE(sees("Chạy tới"));
  test.tap(map.gridToScreen({45, 54}));
  EXPECT_TRUE(sees("  (45,54)")) << screenTexts();
}

// Closing drops both the chosen map and the open action menu, so a reopened map starts from the
// map the player is on.
TEST_F(HudPanelsTest, WorldMapForgetsItsDestinationWhenReopened) {
  ZELGuiMaxMap& map = openWorldMap();
  map.selectMapChoice(2);
  EXPECT_EQ(map.buildDestSceneName(), "Khu trung lập@Hoàng Thành");
  map.showActionMenu({10, 10}, "");
  ASSERT_TRUE(tap("CloseWorldMap"));
  EXPECT_TRUE(openWorldMap().isCurrentMapSelected());
  EXPECT_FALSE(sees("Chạy tới"));
}

}  // namespace
