/*
 * Paints a region's buildings twice with a shifted view and its above-head objects three times.
 * Nodes must be reused and moved instead of being created again, and removing the region's
 * buildings must empty their parent.
 */
#include "legacy/draw/SceneryNodes.h"

#include <gtest/gtest.h>

#include "legacy/OlderGame.h"
#include "world/map/KSubWorld.h"
#include "world/shell/Globals.h"

namespace {

TEST(SceneryNodesTest, CreatesNodesOnceAndMovesThem) {
  OlderSampleGame game;
  KBuildinObj house;
  house.image = SharedText("\\spr\\ui3\\UiMinMap\\UiMinMap.spr");
  house.corners[0] = {300, 200, 0};
  auto data = std::make_unique<RegionData>();
  data->buildings = {house, house, house};
  // The three houses split into one point building and two above-head objects.
  data->points = 1;
  data->aboveHead = 2;
  KScenePlaceRegionC region({0, 0}, std::move(data));
  region.EnterProcessArea();

  const RefPtr<Node> buildings = make<Node>(), aboveHead = make<Node>();
  SceneryNodes nodes(*buildings, *aboveHead);
  float before = 0;
  for (const int view : {0, 50}) {
    SubWorld->m_nLookX = view;
    nodes.PaintBuildinObj(region);
    ASSERT_EQ(buildings->children().size(), 1u);
    ASSERT_EQ(buildings->children()[0]->children().size(), 1u);
    const float x = buildings->children()[0]->children()[0]->position().x;
    EXPECT_EQ(x, view == 0 ? x : before - 50);
    before = x;
  }
  // One call creates at most one node, so two objects need two calls and the third adds nothing.
  for (const size_t expected : {1u, 2u, 2u}) {
    nodes.PaintAboveHeadObj(region.GetAboveHeadLayer());
    EXPECT_EQ(aboveHead->children().size(), expected);
  }
  nodes.removeBuildings({0, 0});
  EXPECT_TRUE(buildings->children().empty());
}

}  // namespace
