/*
 * Keeps the regions around the focus in memory. SetRegionsToLoad moves the focus, drops regions
 * more than 4 away and queues the missing ones within 3; collect later takes over what was read
 * and links it with the regions already there. As regions are kept further out than they are read,
 * a step back and forth doesn't read them again.
 */
#include <algorithm>

#include "older/world/map/ScenePlace.h"

namespace {

constexpr int kRead = 3, kKept = 4;  // regions around the focus, both ways

bool isWithin(map::Region a, map::Region b, int distance) {
  return std::abs(a.column - b.column) <= distance && std::abs(a.row - b.row) <= distance;
}

// The focus first, then ring by ring, each walked along its lower, left, upper and right side.
std::vector<map::Region> spiralAround(map::Region focus) {
  std::vector<map::Region> places{focus};
  for (int ring = 1; ring <= kRead; ++ring) {
    // Each ring starts from its lower right corner, steps before it notes a place, and so ends on
    // that corner. The rings give 8, 16 and 24 places, with the focus 49, or 7 x 7.
    map::Region at{focus.column + ring, focus.row + ring};
    for (const map::Region step : {map::Region{-1, 0}, {0, -1}, {1, 0}, {0, 1}})
      for (int i = 0; i < 2 * ring; ++i) {
        at = {at.column + step.column, at.row + step.row};
        places.push_back(at);
      }
  }
  return places;
}

}  // namespace

KScenePlaceRegionC* SceneRegions::GetLoadedRegion(map::Region place) const {
  const auto found = std::find_if(m_regions.begin(), m_regions.end(),
                                  [place](const auto& region) { return region->place() == place; });
  return found == m_regions.end() ? nullptr : found->get();
}

bool SceneRegions::isPainted(map::Region place) const {
  return std::abs(place.column - m_focus.column) <= kAside && std::abs(place.row - m_focus.row) <= kAhead;
}

void SceneRegions::SetRegionsToLoad(map::Region focus) {
  m_ahead.clear();
  if (map::isBeside(focus, m_focus)) {
    // Assumes the same step again: after going from column 4 to 5, the next would be 2 * 5 - 4 =
    // 6.
    const map::Region next{2 * focus.column - m_focus.column, 2 * focus.row - m_focus.row};
    for (int row = next.row - 1; row <= next.row + 1; ++row)
      for (int column = next.column - 1; column <= next.column + 1; ++column)
        if (!map::isBeside({column, row}, focus)) m_ahead.push_back({column, row});
  }
  m_focus = focus;
  std::erase_if(m_regions, [focus](const auto& region) { return !isWithin(region->place(), focus, kKept); });
  // The counterpart, EnterProcessArea, is called by Preprocess for the regions that are painted.
  for (const auto& region : m_regions)
    if (!isPainted(region->place())) region->LeaveProcessArea();
  std::vector<map::Region> wanted = spiralAround(focus);
  std::erase_if(wanted, [this](map::Region place) { return GetLoadedRegion(place) != nullptr; });
  m_loader.load(std::move(wanted));
}

bool SceneRegions::ARegionLoaded(map::Region place, std::unique_ptr<RegionData> data) {
  // A region read for an earlier focus may now be too far away. One that was being read when the
  // queue was replaced is queued again and arrives twice; the second copy is dropped.
  if (!isWithin(place, m_focus, kKept) || GetLoadedRegion(place)) return false;
  auto region = std::make_unique<KScenePlaceRegionC>(place, std::move(data));
  // Done before the region joins the list, so that it isn't introduced to itself.
  for (const auto& other : m_regions) KScenePlaceRegionC::introduce(*region, *other);
  m_regions.push_back(std::move(region));
  if (m_callback) m_callback(place);
  return isPainted(place);
}

bool SceneRegions::collect() {
  bool hasPainted = false;
  for (RegionLoader::Loaded& loaded : m_loader.take())
    hasPainted |= ARegionLoaded(loaded.place, std::move(loaded.data));
  return hasPainted;
}

bool SceneRegions::hasProcessArea() const {
  const auto isLoaded = [this](map::Region step) {
    return GetLoadedRegion({m_focus.column + step.column, m_focus.row + step.row}) != nullptr;
  };
  return isLoaded({}) && std::all_of(map::kNeighbors.begin(), map::kNeighbors.end(), isLoaded);
}

void SceneRegions::waitForProcessArea() {
  // Each wait starts anew, so this limits the time between two arrivals and not the whole.
  constexpr int kLongest = 30000;  // ms for a region
  while (!hasProcessArea() && m_loader.wait(kLongest)) collect();
}

void SceneRegions::PreLoadProcess() {
  constexpr size_t kMost = 1024;
  if (m_ahead.empty()) return;
  m_preLoads.clear();
  // The list is emptied as it is taken, so a step is worked off once. Regions that aren't loaded
  // yet are passed over and not waited for.
  for (const map::Region place : std::exchange(m_ahead, {}))
    if (const KScenePlaceRegionC* const region = GetLoadedRegion(place))
      for (const KBuildinObj& building : region->GetBIOSBuildinObjs())
        if (m_preLoads.size() < kMost) m_preLoads.push_back({building.image, building.frame});
}
