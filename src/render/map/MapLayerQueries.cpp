// ZELMapLayer: questions about cells and points.
#include "render/map/MapTileStreamer.h"
#include "render/map/ZELMapLayer.h"

// Cells outside the map count as obstacles. The passability test must come first, as it keeps an
// outside position from indexing _dynamicObstacles.
bool ZELMapLayer::isMoveObstacle(int x, int y) const {
  return !_map.isPassable(x, y) || _dynamicObstacles[_map.indexOf(x, y)] != 0;
}

void ZELMapLayer::addDynamicObstacle(int x, int y) {
  if (!_map.contains(x, y)) return;
  // A count rather than a flag, so a cell stays blocked until each of several obstacles is
  // removed. It stops at 255, since wrapping to 0 would free the cell.
  if (uint8_t& count = _dynamicObstacles[_map.indexOf(x, y)]; count < UINT8_MAX) ++count;
}

void ZELMapLayer::removeDynamicObstacle(int x, int y) {
  if (!_map.contains(x, y)) return;
  // A removal without a matching add leaves 0; wrapping to 255 would block the cell.
  if (uint8_t& count = _dynamicObstacles[_map.indexOf(x, y)]; count > 0) --count;
}

int ZELMapLayer::getTileType(int x, int y) const {
  const stMapTileItem* cell = _map.cell(x, y);
  return cell ? cell->groundType : -1;
}

// Gives -1 both outside the map and for a cell without a zone.
int ZELMapLayer::getZoneID(int x, int y) const {
  const stMapTileItem* cell = _map.cell(x, y);
  return cell && cell->zoneId != kNoZone ? cell->zoneId : -1;
}

bool ZELMapLayer::findLongPath(int sx, int sy, int tx, int ty, std::vector<std::pair<int, int>>& path) {
  return _routeFinder.find(_map, sx, sy, tx, ty, path);
}

bool ZELMapLayer::isPointCovered(Vec2 nodePosition) const { return _tiles->isPointCovered(nodePosition); }

void ZELMapLayer::debugDumpTile(int x, int y, int& flags, int& value, int& pack) const {
  const stMapTileItem* cell = _map.cell(x, y);
  flags = cell ? cell->flags : -1;
  value = cell ? cell->image : -1;
  pack = cell ? cell->packId : -1;
}

void ZELMapLayer::debugDumpTerrain(int x, int y, unsigned& terrain, unsigned& smooth, unsigned& effect,
                                   unsigned& mask) const {
  // These values remain for a cell outside the map; inside it, effect and mask keep them when no
  // record lies on the cell.
  terrain = smooth = effect = mask = kNoImage32;
  if (!_map.contains(x, y)) return;
  // A terrain tile spans 2 x 4 cells and a smooth tile 1 x 2, so cell (5, 9) reads terrain tile
  // (2, 2) and smooth tile (5, 4).
  terrain = _map.terrainTiles[static_cast<size_t>(y / 4) * _map.terrainColumns() + x / 2].image;
  smooth = _map.smTerrainTiles[_map.indexOf(x, y / 2)].image;
  // Several records may share a cell; the first in file order is reported.
  const auto placed = std::ranges::find_if(
      _map.other2Tiles, [&](const stMapTileOther10& record) { return record.x == x && record.y == y; });
  if (placed == _map.other2Tiles.end()) return;
  effect = placed->effect;
  mask = placed->mask;
}

std::string ZELMapLayer::debugDumpOtherTilesInRange(int cx, int cy, int r) const {
  constexpr uint32_t kWaterGroup = 74;
  int matched = 0, water = 0;
  for (const stMapTileOther10& placed : _map.other2Tiles) {
    // The range is a square: r = 2 covers 5 x 5 cells around the centre.
    if (std::abs(placed.x - cx) > r || std::abs(placed.y - cy) > r) continue;
    if (placed.effect == kNoImage16 && placed.mask == kNoImage16 && placed.image == kNoImage16) continue;
    ++matched;
    // Matches effect values 7400 to 7499.
    if (placed.effect / 100 == kWaterGroup) ++water;
  }
  return textf("[total _other2Tiles=%zu, matched=%d, water(group74)=%d]", _map.other2Tiles.size(), matched,
               water);
}

std::string ZELMapLayer::debugDescribeSpritesAt(Vec2 at) const {
  // Node y falls as rows grow, hence the minus: (130, -70) lies in cell (2, 2).
  return textf("[TILE-AT] world=(%.0f,%.0f) grid=(%d,%d) map=%s %dx%d\n", at.x, at.y,
               static_cast<int>(at.x / kMapCellWidth), static_cast<int>(-at.y / kMapCellHeight),
               _mapName.c_str(), _map.width, _map.height) +
         _tiles->describeSpritesAt(at);
}
