/*
 * Tests which sprites the map layer builds, keeps and removes, which cells it reports as blocked,
 * and how a surf wave moves. The fixture holds a blank map that a test edits first, since only
 * load() writes it to disk and hands it to the layer. After that lookAt() shifts the world node
 * and the app runs some frames, in which the layer catches up with the view. Results come from
 * sprite counts, load progress and tile(), which looks a sprite up by kind, cell and detail.
 */
#include "render/RenderTest.h"
#include "render/map/GraphicPacks.h"
#include "render/map/MapTileStreamer.h"
#include "render/map/SurfWaves.h"
#include "render/map/ZELMapLayer.h"
#include "sandbox/data/MapWriter.h"

namespace {

constexpr Vec2 kCenter{3200, 3200};  // cell (50, 100)

class MapLayerTest : public RenderTest {
 protected:
  MapLayerTest() {
    data.write(
        "datas/graphics.xml",
        R"(<graphics><map smterrain="terrain" alpha="alpha"><object id="1" name="mapobject"/></map></graphics>)");
    addGroup("terrain", 0, 2, 1);
    addGroup("alpha", 0, 2, 1);
    addGroup("other", 1, 1, 2);
    GrpWriter tree;  // 40 x 100 pixels, 10 from the left and 20 from the top of a canvas of 64 x 128
    tree.animation(100).frame(sample::plain(40, 100, kGreen), kDxt3, {10, 20, 64, 128});
    addGroup("mapobject", 1, tree);
    for (stMapTileTerrain& tile : map.terrainTiles) tile.image = 0;
    layer = world->add(ZELMapLayer::create(), {});
    lookAt(kCenter);
  }
  ~MapLayerTest() override { ZELMapLayer::s_smoothMode = ZELPakManager::s_lowMemoryMode = false; }

  // Map y grows downwards and node y upwards, hence the opposite signs. The point lands on (640,
  // 360), the middle of the 1280 x 720 view.
  void lookAt(Vec2 point) { world->setPosition({640 - point.x, 360 + point.y}); }
  void load() {
    data.write("data/map/test.map", mapFileBytes(map));
    layer->loadMap("test");
  }
  void plantTree(int x, int y) { map.tileItems[map.indexOf(x, y)] = {.image = 100, .packId = 1}; }
  Sprite* tile(TileKind kind, int x, int y, uint32_t detail) {
    return layer->tiles().spriteOf(tileKey(kind, map.indexOf(x, y), detail));
  }
  void setSmooth(bool on) {
    app().store.setFlag("opt_smooth", on);
    ZELMapLayer::refreshSmoothMode();
    data.app.run(0.1f);
  }

  MapFile map = MapFile::blank(200, 300);
  ZELMapLayer* layer = nullptr;
};

}  // namespace

TEST_F(MapLayerTest, RequestsTheTilesAroundTheView) {
  load();
  // With a margin of 384 the view spans 2176 to 4224 across and 2456 to 3944 down. In steps of
  // 128, with one more tile on either side, that is 19 x 14 = 266. Smooth terrain goes in steps of
  // 64: 35 x 26 = 910.
  EXPECT_EQ(layer->loadProgress().initialQueuedTotal, 266u);
  for (stMapTileSmTerrain& smooth : map.smTerrainTiles) smooth.image = 1;
  load();
  EXPECT_EQ(layer->loadProgress().initialQueuedTotal, 266u + 910);
}

TEST_F(MapLayerTest, TheMarginGrowsWhenZoomedOut) {
  // The margin is 384 / scale, held between 384 and 1152: 384 / 0.8 = 480, but 384 / 0.2 = 1920 is
  // cut.
  for (const auto& [scale, margin] : {std::pair{2.f, 384.f}, {0.8f, 480.f}, {0.5f, 768.f}, {0.2f, 1152.f}})
    EXPECT_FLOAT_EQ(MapView::at({}, scale).margin, margin) << scale;
}

TEST_F(MapLayerTest, BuildsTheScreenAtOnceAndSixteenMoreEachFrame) {
  load();
  const size_t built = layer->tiles().spriteCount();
  EXPECT_EQ(built, 13u * 7);  // corners up to 128 pixels outside the screen
  data.app.frame();
  EXPECT_EQ(layer->tiles().spriteCount(), built + 16);
  data.app.run(1);
  EXPECT_EQ(layer->loadProgress().queuedTiles, 0u);
  EXPECT_EQ(layer->loadProgress().warmTotal, 1u);
  EXPECT_EQ(layer->loadProgress().warmQueued, 0u);
}

TEST_F(MapLayerTest, RemovesWhatTheViewHasLeft) {
  plantTree(50, 100);
  load();
  // The left edge of the view is now 4700 - 640 = 4060. The tree ends at 3264, outside 4060 - 384
  // = 3676 but inside 4060 - 1536 = 2524.
  lookAt(kCenter + Vec2{1500, 0});  // beyond the margin, within the cull distance of 1536
  data.app.run(1);
  EXPECT_TRUE(tile(TileKind::Object, 50, 100, 1));
  lookAt(kCenter + Vec2{6000, 0});
  data.app.run(1);
  EXPECT_FALSE(tile(TileKind::Object, 50, 100, 1));
  EXPECT_LE(layer->tiles().spriteCount(), 20u * 14);
  EXPECT_FALSE(layer->isPointCovered({3230, -3200}));
}

TEST_F(MapLayerTest, AnObjectStandsOnItsCellAndCoversItsVisiblePart) {
  plantTree(50, 100);
  load();
  data.app.run(0.2f);
  const Sprite* tree = tile(TileKind::Object, 50, 100, 1);
  ASSERT_TRUE(tree);
  // The box is the whole canvas, standing on the lower edge of its cell, 101 x 32 = 3232. The
  // visible part ends at 3200 + 10 + 40 = 3250 on the right and at -3232 + 128 - 20 = -3124 on
  // top.
  EXPECT_EQ(tree->box(), (Rect{3200, -3232, 64, 128}));
  EXPECT_EQ(tree->globalZ(), -1'994'718);
  EXPECT_TRUE(layer->isPointCovered({3250, -3124}));  // the upper right corner
  EXPECT_FALSE(layer->isPointCovered({3251, -3124}));
  EXPECT_FALSE(layer->isPointCovered({3205, -3200}));
  EXPECT_NE(layer->debugDescribeSpritesAt({3230, -3200}).find("OBJECT tile=(50,100)"), std::string::npos);
}

TEST_F(MapLayerTest, DrawsAnEffectOnlyOnTheTerrainGridAndWithItsMask) {
  // Column 51 lies between two columns of the terrain grid, so it loses its effect but keeps its
  // object. Mask 900 must not pass as its low byte, 132. Pack 2 is not in graphics.xml.
  map.other2Tiles = {{.x = 50, .y = 100, .effect = 1, .mask = 1},
                     {.x = 51, .y = 100, .packId = 1, .image = 100, .effect = 1, .mask = 1},
                     {.x = 52, .y = 100, .effect = 1, .mask = 900},
                     {.x = 53, .y = 100, .packId = 2, .image = 100}};
  load();
  EXPECT_TRUE(tile(TileKind::TerrainEffect, 50, 100, 0x101));
  EXPECT_FALSE(tile(TileKind::TerrainEffect, 51, 100, 0x101));
  EXPECT_TRUE(tile(TileKind::OtherObject, 51, 100, 1));
  EXPECT_FALSE(tile(TileKind::TerrainEffect, 52, 100, 0x100 | (900 & 0xFF)));
  EXPECT_FALSE(tile(TileKind::OtherObject, 53, 100, 2));
}

TEST_F(MapLayerTest, SmoothModeRemovesWavesAndLeavingItRebuildsObjects) {
  plantTree(50, 100);
  map.addinData = {{.x = 50, .y = 100, .surfType = 0},
                   {.x = 50, .y = 100, .surfType = 2},
                   {.x = 5, .y = 5, .surfType = 1}};
  load();
  data.app.frame();
  EXPECT_EQ(layer->surf().waveCount(), 1u);
  // Holding a reference keeps the old sprite alive once the layer drops it, so its parent can
  // still be checked.
  const RefPtr<Sprite> tree = tile(TileKind::Object, 50, 100, 1);
  setSmooth(true);
  EXPECT_EQ(layer->surf().waveCount(), 0u);
  EXPECT_EQ(tile(TileKind::Object, 50, 100, 1), tree);
  setSmooth(false);
  EXPECT_FALSE(tree->parent());
  EXPECT_TRUE(tile(TileKind::Object, 50, 100, 1));
}

TEST_F(MapLayerTest, CountsEntitiesOnACellWithoutWrapping) {
  load();
  // Removing from a count of 0 must leave 0, and 256 entities must not bring a count of 8 bits
  // back to 0.
  layer->removeDynamicObstacle(3, 3);
  EXPECT_FALSE(layer->isMoveObstacle(3, 3));
  for (int i = 0; i < 256; ++i) layer->addDynamicObstacle(3, 3);
  EXPECT_TRUE(layer->isMoveObstacle(3, 3));
  EXPECT_TRUE(layer->isPassable(3, 3));
  load();
  EXPECT_FALSE(layer->isMoveObstacle(3, 3));
}

TEST_F(MapLayerTest, AMissingOrBrokenMapLeavesTheLayerEmpty) {
  data.write("data/map/broken.map", "XMAP");
  for (const char* name : {"missing", "broken", "../map/test"}) {
    // A good map goes in first, so that the failed load has something to clear. "../map/test"
    // leads to the very file load() has written and is refused all the same.
    load();
    ASSERT_EQ(layer->getZoneID(0, 0), 0);
    testing::internal::CaptureStderr();
    layer->loadMap(name);
    EXPECT_NE(testing::internal::GetCapturedStderr().find(std::string(": ") + name + "\n"),
              std::string::npos);
    layer->addDynamicObstacle(0, 0);
    data.app.run(0.3f);
    EXPECT_EQ(layer->tiles().spriteCount(), 0u) << name;
    EXPECT_TRUE(layer->isMoveObstacle(0, 0));
    EXPECT_EQ(layer->getZoneID(0, 0), -1);
    EXPECT_FALSE(layer->loadProgress().hasTerrain);
  }
}

TEST(SurfWave, ASlowWaveTurnsBeyond150AndFades) {
  SurfWave wave = SurfWave::launch(SurfWave::Slow);
  wave.speed = 70;
  wave.acceleration = -10;
  float farthest = 0, seconds = 0;
  for (; wave.opacity >= 0 && seconds < 60; seconds += 0.02f) {
    wave.step(0.02f);
    farthest = std::max(farthest, wave.distance);
  }
  // Braking by 10 alone, a speed of 70 would carry the wave 70 x 70 / 20 = 245 before it turned.
  EXPECT_NEAR(farthest, 160, 3);
  EXPECT_LT(wave.distance, 150);
  EXPECT_EQ(wave.opacitySpeed, -0.25f);
  EXPECT_LT(seconds, 10);
}
