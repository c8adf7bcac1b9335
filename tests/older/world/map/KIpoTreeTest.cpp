/*
 * Checks the order in which a tree of buildings and moving figures is painted, from the far side
 * of the ground to the near one. Buildings enter as branches or leaf lines and figures as leaf
 * points; EnumerateObjects then visits them in painting order, which orderOf turns into a string
 * to compare. The last test covers the line geometry on its own.
 */
#include "older/world/map/KIpoTree.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

namespace {

// What is painted, in its order: buildings by their place in `records`, moving objects by their id.
std::string orderOf(const KIpoTree& tree, const std::vector<KBuildinObj>& records) {
  std::string order;
  tree.EnumerateObjects([&](const KIpotRuntimeObj& object, bool) {
    if (object.kind == KIpotRuntimeObj::Kind::Moving)
      order += static_cast<char>('0' + static_cast<const KIpotLeaf&>(object).id);
    else
      order +=
          static_cast<char>('A' + (static_cast<const KIpotBuildinObj&>(object).building - records.data()));
  });
  return order;
}

// Its line on the ground is y = slope * x + offset, so 0,100 to 400,300 gives 0.5 and 100. The
// ends must differ in x, since the slope divides by that distance.
KBuildinObj wall(int x1, int y1, int x2, int y2) {
  KBuildinObj building;
  building.cornerMode = 1;
  building.base = {x1, y1, 0};
  building.baseEnd = {x2, y2, 0};
  building.slope = static_cast<float>(y2 - y1) / static_cast<float>(x2 - x1);
  building.offset = static_cast<float>(y1) - building.slope * static_cast<float>(x1);
  return building;
}

void put(KIpotLeaf& leaf, int id, int x, int y) {
  leaf.id = id;
  leaf.point = {x, y};
}

// At x 200 the slanted wall is at y 200, between the figures at 150 and 250; the house lies level
// at 200. The leaves are added out of order on purpose, and only the order around each building is
// compared.
TEST(KIpoTreeTest, PaintsFiguresBehindAndInFrontOfWalls) {
  std::vector<KBuildinObj> records{wall(0, 100, 400, 300), wall(500, 200, 700, 200)};
  KIpotBuildinObj slanted(records[0], 0), house(records[1], 0);
  KIpotLeaf behind, before, besideHouse, inFrontOfHouse;
  put(behind, 1, 200, 150);
  put(before, 2, 200, 250);
  put(besideHouse, 3, 600, 150);
  put(inFrontOfHouse, 4, 600, 260);
  KIpoTree tree;
  tree.AddBranch(&slanted);
  tree.AddLeafLine(&house);
  for (KIpotLeaf* leaf : {&inFrontOfHouse, &before, &besideHouse, &behind}) tree.AddLeafPoint(leaf);
  const std::string order = orderOf(tree, records);
  EXPECT_LT(order.find('1'), order.find('A')) << order;
  EXPECT_LT(order.find('A'), order.find('2')) << order;
  EXPECT_LT(order.find('3'), order.find('B')) << order;
  EXPECT_LT(order.find('B'), order.find('4')) << order;
}

TEST(KIpoTreeTest, CutsABuildingThatCrossesAnothersLine) {
  std::vector<KBuildinObj> records{wall(0, 100, 400, 100), wall(100, 0, 300, 200)};
  KIpotBuildinObj first(records[0], 0), crossing(records[1], 0);
  KIpoTree tree;
  tree.AddBranch(&first);
  tree.AddBranch(&crossing);
  // The second wall meets the first at 200,100. Its far half is painted before the first wall and
  // its near half after it; the object itself keeps the far half, so its end moves to the cut.
  EXPECT_EQ(orderOf(tree, records), "BAB");
  EXPECT_EQ(crossing.end, (POINT{200, 100}));
}

TEST(KIpoTreeTest, WithoutWallsTheOrderIsThatOfTheGround) {
  std::mt19937 dice(7);
  KIpoTree tree;
  tree.SetPermanentBranchPos(-1000, 1000, -1000);
  std::vector<SceneLeaf> leaves;
  for (int round = 0; round < 2000; ++round) {
    if (leaves.size() < 40) leaves.push_back(std::make_unique<KIpotLeaf>());
    SceneLeaf& leaf = leaves[dice() % leaves.size()];
    // A leaf leaves the tree before its point changes. New leaves, which were never in it, are
    // plucked too, so that has to be harmless.
    leaf->Pluck();
    leaf->point = {static_cast<int>(dice() % 1000), static_cast<int>(dice() % 1000)};
    tree.AddLeafPoint(leaf.get());
    if (dice() % 5 == 0) leaves.erase(leaves.begin() + static_cast<int>(dice() % leaves.size()));
    if (dice() % 50 == 0) {
      tree.Fell();
      tree.StrewRtoLeafs({0, 0, 1000, 1000});
    }
    std::vector<int64_t> painted;
    tree.EnumerateObjects([&](const KIpotRuntimeObj& object, bool) { painted.push_back(object.point.y); });
    ASSERT_TRUE(std::is_sorted(painted.begin(), painted.end()));
    // Leaves are destroyed above while the tree may still hold them. Equal counts show that none
    // of those is painted any more and that no placed leaf is lost or painted twice.
    size_t placed = 0;
    for (const SceneLeaf& other : leaves) placed += other->holder != nullptr;
    ASSERT_EQ(painted.size(), placed);
  }
}

TEST(LineGeometryTest, FindsSidesAndCuts) {
  POINT cut;
  EXPECT_EQ(SM_Relation_LineLine_CheckCut({0, 0}, {100, 100}, {0, 60}, {100, 20}, cut), Side::Crossing);
  // The lines y = x and y = 60 - 0.4x meet at about 42.86, which is cut down to 42.
  EXPECT_EQ(cut, (POINT{42, 42}));
  const struct {
    POINT point;
    // A smaller y is farther away. The last point is 3 units off the line and still counts as on
    // it. Swapping the ends of the line must not swap the sides.
    Side side;
  } cases[] = {{{50, 0}, Side::Far}, {{50, 100}, Side::Near}, {{50, 50}, Side::On}, {{2, 53}, Side::On}};
  for (const auto& c : cases) {
    EXPECT_EQ(SM_Relation_PointLine(c.point, {0, 50}, {100, 50}), c.side) << c.point.x << "," << c.point.y;
    EXPECT_EQ(SM_Relation_PointLine(c.point, {100, 50}, {0, 50}), c.side) << "the other way round";
  }
}

}  // namespace
