// Arbitrary bytes as a region's file, and its buildings in the painting order.
#include <cstdint>
#include <string_view>

#include "older/world/map/KScenePlaceRegionC.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const RegionParts parts({reinterpret_cast<const char*>(data), size});
  auto file = std::make_unique<RegionData>();
  LoadGroundLayer(*file, parts[RegionParts::Ground]);
  LoadAboveGroundObjects(*file, parts[RegionParts::Buildings]);
  LoadObstacle(*file, parts[RegionParts::Obstacles]);
  LoadTrap(*file, parts[RegionParts::Traps]);
  // The neighbour is empty but has to exist, so that introduce has a second region to link.
  KScenePlaceRegionC region({1, 1}, std::move(file)), beside({2, 1}, std::make_unique<RegionData>());
  KScenePlaceRegionC::introduce(region, beside);
  region.EnterProcessArea();
  KIpoTree tree;
  const auto [points, lines, branches] = region.GetBuildinObjs();
  // The tree gets addresses of the region's objects; region is declared before tree and so
  // outlives it. Branches go in first, because the leaves are sorted into the tree that they form.
  for (KIpotBuildinObj& building : branches) tree.AddBranch(&building);
  for (KIpotBuildinObj& building : lines) tree.AddLeafLine(&building);
  for (KIpotBuildinObj& building : points) tree.AddLeafPoint(&building);
  region.PaintGround({0, 0, 2000, 4000});
  return 0;
}
