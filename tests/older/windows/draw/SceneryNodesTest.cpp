/*
 * Checks that scenery gets its nodes once and that later drawings reuse them. The first test draws
 * a region of three objects repeatedly through SceneryNodes while the view moves, then removes the
 * region and draws it again. The second asks the world whether a region's ground has been painted,
 * before and after painting it.
 */
#include "older/windows/unused/SceneryNodes.h"

#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/shell/Globals.h"

namespace {

TEST(SceneryNodesTest, CreatesNodesOnceAndMovesThem) {
  OlderSampleGame game;
  KBuildinObj house;
  house.image = SharedText("\\spr\\ui3\\UiMinMap\\UiMinMap.spr");
  house.corners[0] = {300, 200, 0};
  auto data = std::make_unique<RegionData>();
  data->buildings = {house, house, house};
  // Of the three objects one is drawn with the buildings and two belong to the layer above heads,
  // as the counts of nodes below show.
  data->points = 1;
  data->aboveHead = 2;
  KScenePlaceRegionC region({0, 0}, std::move(data));
  region.EnterProcessArea();

  const RefPtr<Node> ground = make<Node>(), buildings = make<Node>(), aboveHead = make<Node>();
  SceneryNodes nodes(*ground, *buildings, *aboveHead);
  float before = 0;
  for (const int view : {0, 50}) {
    SubWorld->m_nLookX = view;
    nodes.DrawPrimitives_BigMap(region);
    ASSERT_EQ(buildings->children().size(), 1u);
    ASSERT_EQ(buildings->children()[0]->children().size(), 1u);
    const float x = buildings->children()[0]->children()[0]->position().x;
    // The first round has nothing to compare with and only stores x. In the second the view is 50
    // further right, so the same node must be 50 further left.
    EXPECT_EQ(x, view == 0 ? x : before - 50);
    before = x;
  }
  // Each call adds at most one node: one after the first, both after the second, and no more after
  // that.
  for (const size_t expected : {1u, 2u, 2u}) {
    nodes.DrawAboveHead(region.GetAboveHeadLayer());
    EXPECT_EQ(aboveHead->children().size(), expected);
  }
  KRUImage tile;
  tile.szImage = house.image;
  nodes.DrawPrimitives_map({0, 0}, {&tile, 1});
  EXPECT_EQ(ground->children().size(), 1u);
  nodes.DrawPrimitives_BigMap_Tree(region);
  nodes.DrawPrimitives_BigMap_Tree(region);
  EXPECT_EQ(buildings->children().size(), 2u) << "and one for all trees";
  nodes.remove({0, 0});
  EXPECT_TRUE(ground->children().empty() && buildings->children().empty());
  nodes.DrawPrimitives_BigMap_Tree(region);
  EXPECT_EQ(buildings->children().size(), 1u) << "the player comes back";
}

TEST(RegionPicturesTest, TheGroundIsDrawnOnce) {
  OlderSampleGame game;
  auto data = std::make_unique<RegionData>();
  data->tiles = {{.image = SharedText("\\spr\\ui3\\UiMinMap\\UiMinMap.spr")}};
  KScenePlaceRegionC region({3, 4}, std::move(data));
  EXPECT_FALSE(g_GameWorld->checkAndPaint_full({3, 4}, 1));
  region.PaintGroundDirect_full({0, 0, 4000, 8000}, 1);
  EXPECT_TRUE(g_GameWorld->checkAndPaint_full({3, 4}, 1));
  // The answer depends on the map's number as well as on the region's place, so equal coordinates
  // on another map count as unpainted.
  EXPECT_FALSE(g_GameWorld->checkAndPaint_full({3, 4}, 2)) << "another map";
}

}  // namespace
