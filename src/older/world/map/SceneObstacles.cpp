// The obstacles of the map: exact ones around the focus, and one number a cell for the whole of it.
#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KRegion.h"
#include "older/world/map/ScenePlace.h"
#include "older/world/shell/Globals.h"

// Stores the regions row by row, the order in which GetBarrierBuf computes its index. The bounds
// must be set before, and their last row and column belong to the map.
void KScenePlaceC::Place::initMapInfo() {
  obstacles.clear();
  for (auto row = bounds.top; row <= bounds.bottom; ++row)
    for (auto column = bounds.left; column <= bounds.right; ++column)
      KRegion::LoadLittleMapData(static_cast<int>(column), static_cast<int>(row), folder.c_str(),
                                 obstacles.emplace_back().data());
  // A region whose cells are all 1 is taken for one without a file.
  const auto missing = std::ranges::count_if(obstacles, [](const auto& cells) {
    return std::ranges::all_of(cells, [](int cell) { return cell == 1; });
  });
  if (missing > 0)
    engine::logLine(
        engine::LogLevel::Error, "map",
        engine::textf("%s lacks the files of %d regions", folder.c_str(), static_cast<int>(missing)));
  g_fp->InitFaceBook(static_cast<int>(bounds.right - bounds.left + 1) * map::kColumns,
                     static_cast<int>(bounds.bottom - bounds.top + 1) * map::kRows, bounds);
}

int KScenePlaceC::GetObstacleInfo(int x, int y) const { return GetObstacleInfoMin(x, y, 0, 0); }

int KScenePlaceC::GetObstacleInfoMin(int x, int y, int offsetX, int offsetY) const {
  constexpr int kUnknown = 1;
  const KScenePlaceRegionC* const region =
      isInProcessArea(x, y) ? m_place->regions.GetLoadedRegion(map::regionAt(x, y)) : nullptr;
  return region ? region->GetObstacleInfoMin(x, y, offsetX, offsetY) : kUnknown;
}

const int* KScenePlaceC::GetBarrierBuf(int column, int row) const {
  if (!m_place || m_place->obstacles.empty()) return nullptr;
  const RECT& bounds = m_place->bounds;
  if (column < bounds.left || column > bounds.right || row < bounds.top || row > bounds.bottom)
    return nullptr;
  const auto width = bounds.right - bounds.left + 1;
  // With bounds from column 10 to 14, column 12 in the second row has the index 1 * 5 + 12 - 10 =
  // 7.
  return m_place->obstacles[static_cast<size_t>((row - bounds.top) * width + column - bounds.left)].data();
}

// A region takes two columns and two rows of these coordinates, so column 5, row 2 lies in region
// 2, 1. Negative ones are sorted out first, because -1 / 2 is 0 and would hit region 0. Outside
// the map the answer is 0, whereas GetObstacleInfoMin answers 1 for what it doesn't know.
int KScenePlaceC::GetCellObstacle(int column, int row) const {
  const int* const cells = column < 0 || row < 0 ? nullptr : GetBarrierBuf(column / 2, row / 2);
  if (!cells) return 0;
  const int cellX = column * 256 % map::kRegionWidth / map::kCell;
  const int cellY = row * 512 % map::kRegionHeight / map::kCell;
  return cells[cellY * map::kColumns + cellX] != 0;
}

// Counts cells from the upper left corner of the map; -1 means left of it or above it. The sign is
// tested before the division, which would round a small negative distance to cell 0. There is no
// upper limit here.
std::pair<int, int> KScenePlaceC::checkPos(int x, int y) const {
  const RECT bounds = regions();
  const auto cellOf = [](int64_t distance) {
    return distance < 0 ? -1 : static_cast<int>(distance / map::kCell);
  };
  return {cellOf(x - bounds.left * map::kRegionWidth), cellOf(y - bounds.top * map::kRegionHeight)};
}
