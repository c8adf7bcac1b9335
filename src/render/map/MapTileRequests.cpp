// MapTileStreamer: which tiles the view needs, and in which order.
#include "render/map/GraphicPacks.h"
#include "render/map/MapFile.h"
#include "render/map/MapGeometry.h"
#include "render/map/MapTileStreamer.h"

namespace {

// Side of the square buckets that index placed objects, so a view looks through a few buckets
// instead of the whole list.
constexpr int kBucketCells = 16;
// At 32 pixels a row this is 1824 pixels.
constexpr int kTallObjectRows = 57;  // objects this far below the view may reach up into it
constexpr float kCullBeyondMargin = 512, kUrgentBeyondScreen = 128;

// The row fills the upper half and the column the lower. The column is made unsigned first so that
// its sign can't spill into the row.
uint64_t bucketKey(int column, int row) {
  return static_cast<uint64_t>(row) << 32 | static_cast<uint32_t>(column);
}

// Cuts towards zero: 200 pixels in tiles of 64 give 3, and -40 gives 0. The clamp matters because
// converting a float outside the range of int is undefined.
int tileAt(float pixels, int tileSize) {
  return static_cast<int>(std::clamp(pixels / static_cast<float>(tileSize), -1e6f, 1e6f));
}

template <class Distance>
void sortBy(MapTileStreamer::Queue& queue, Distance distance) {
  // A stable sort keeps tiles of equal distance in the order they were requested.
  std::ranges::stable_sort(queue, std::less(), distance);
}

}  // namespace

// Records outside the map get no entry and so are never requested. Indices are appended, so a
// second run would list each record twice.
void MapTileStreamer::buildOther2Index() {
  for (uint32_t i = 0; i < _map.other2Tiles.size(); ++i)
    if (const stMapTileOther10& placed = _map.other2Tiles[i]; _map.contains(placed.x, placed.y))
      _other2Index[bucketKey(placed.x / kBucketCells, placed.y / kBucketCells)].push_back(i);
}

// The order of steps matters. The pass number rises before the requests, so that noteSeen marks
// tiles with the new one; culling follows, as it relies on those marks; the urgent counts come
// last, because culling shortens the queues they refer to.
void MapTileStreamer::updateView(const MapView& view) {
  if (_map.terrainTiles.empty()) return;
  _view = view;
  ++_pass;
  const size_t before = queuedCount();
  requestTerrain();
  requestSmoothTerrain();
  requestCellObjects();
  requestPlacedObjects();
  dropDistantTiles();
  sortLoadQueueByViewport(view.center, view.halfWidth, view.halfHeight, _urgentTerrainCount,
                          _urgentObjectCount, queuedCount() != before);
}

// Protects the tile's sprite from this pass's culling. True when the tile is neither built nor queued.
bool MapTileStreamer::noteSeen(TileKey key) {
  // A built tile is marked as seen, a queued one is left alone, and only a tile that is neither
  // makes the caller enqueue it.
  const auto built = _tileSprites.find(key);
  if (built == _tileSprites.end()) return !_queuedKeys.contains(key);
  built->second.seenInPass = _pass;
  return false;
}

void MapTileStreamer::enqueue(MapTileLoadRequest request) {
  // The key set mirrors both queues. Callers ask noteSeen first; without that a tile could be
  // queued twice.
  _queuedKeys.insert(request.key);
  Queue& queue = isObject(request.kind()) ? _objectQueue : _terrainQueue;
  queue.push_back(std::move(request));
}

// Takes one tile more on each side than the view and its margin touch, within the grid. With
// 128-pixel tiles and a span from 500 to 1500, the ends fall in tiles 3 and 11, so the range is 2
// up to but not including 13.
MapTileStreamer::Range MapTileStreamer::groundRange(int tileSize, int columns, int rows) const {
  const float across = _view.halfWidth + _view.margin, down = _view.halfHeight + _view.margin;
  return {std::max(tileAt(_view.center.x - across, tileSize), 1) - 1,
          std::min(tileAt(_view.center.x + across, tileSize) + 2, columns),
          std::max(tileAt(_view.center.y - down, tileSize), 1) - 1,
          std::min(tileAt(_view.center.y + down, tileSize) + 2, rows)};
}

// Without the extra tile of groundRange: a span from 500 to 1500 gives columns 7 up to but not
// including 24.
MapTileStreamer::Range MapTileStreamer::cellRange() const {
  const float across = _view.halfWidth + _view.margin, down = _view.halfHeight + _view.margin;
  return {std::max(tileAt(_view.center.x - across, kMapCellWidth), 0),
          std::min(tileAt(_view.center.x + across, kMapCellWidth) + 1, _map.width),
          std::max(tileAt(_view.center.y - down, kMapCellHeight), 0),
          std::min(tileAt(_view.center.y + down, kMapCellHeight) + 1, _map.height)};
}

void MapTileStreamer::requestTerrain() {
  const Range range = groundRange(kTerrainTileSize, _map.terrainColumns(), _map.terrainRows());
  for (int row = range.firstRow; row < range.endRow; ++row) {
    for (int column = range.firstColumn; column < range.endColumn; ++column) {
      // The terrain grid has its own width, so indexOf, which counts in cells, doesn't fit here.
      const size_t index = static_cast<size_t>(row) * _map.terrainColumns() + column;
      const uint32_t image = _map.terrainTiles[index].image;
      const TileKey key = tileKey(TileKind::Terrain, index);
      // noteSeen comes last, so tiles without an image are never looked up.
      if (image != kNoImage32 && image != kNoImage16 && noteSeen(key))
        enqueue({key, column, row, {_packs.terrainPack, image}});
    }
  }
}

void MapTileStreamer::requestSmoothTerrain() {
  if (_packs.smTerrainPack.empty()) return;
  const Range range = groundRange(kSmoothTileSize, _map.width, _map.smoothRows());
  for (int row = range.firstRow; row < range.endRow; ++row) {
    for (int column = range.firstColumn; column < range.endColumn; ++column) {
      // indexOf fits this grid although its rows span two cells, since it is as wide as the map.
      const size_t index = _map.indexOf(column, row);
      const uint32_t image = _map.smTerrainTiles[index].image;
      const TileKey key = tileKey(TileKind::SmoothTerrain, index);
      if (image != kNoImage32 && noteSeen(key)) enqueue({key, column, row, {_packs.smTerrainPack, image}});
    }
  }
}

void MapTileStreamer::requestCellObjects() {
  const Range range = cellRange();
  // Objects stand on the bottom edge of their cell and reach upwards, so only the lower end of the
  // range is extended.
  const int endRow = std::min(range.endRow + kTallObjectRows, _map.height);
  for (int row = range.firstRow; row < endRow; ++row) {
    for (int column = range.firstColumn; column < range.endColumn; ++column) {
      const size_t index = _map.indexOf(column, row);
      const stMapTileItem& cell = _map.tileItems[index];
      const TileKey key = tileKey(TileKind::Object, index, cell.packId);
      if (!cell.hasObject() || !noteSeen(key)) continue;
      // A pack id without a pack queues nothing, and the cell is simply asked about again in the
      // next pass.
      if (const std::string* pack = _packs.objectPack(cell.packId))
        enqueue({key, column, row, {*pack, cell.image}});
    }
  }
}

void MapTileStreamer::requestPlacedObjects() {
  const Range range = cellRange();
  // The end is exclusive, hence the -1: cell rows 10 to 40 have endRow 41 and need bucket rows 0
  // to 2.
  for (int row = range.firstRow / kBucketCells; row <= (range.endRow - 1) / kBucketCells; ++row)
    for (int column = range.firstColumn / kBucketCells; column <= (range.endColumn - 1) / kBucketCells;
         ++column)
      if (const auto bucket = _other2Index.find(bucketKey(column, row)); bucket != _other2Index.end())
        for (const uint32_t index : bucket->second) requestPlacedObject(index);
}

// One record can give two tiles, an effect and an object, each with a key of its own.
void MapTileStreamer::requestPlacedObject(size_t index) {
  const stMapTileOther10& placed = _map.other2Tiles[index];
  const int x = placed.x, y = placed.y;
  const Vec2 corner{static_cast<float>(x * kMapCellWidth), static_cast<float>(-y * kMapCellHeight)};
  // Buckets at the edge of the range also hold records outside the view, so each one is tested by
  // itself.
  if (!_view.reaches(corner, _view.margin)) return;

  const size_t cell = _map.indexOf(x, y);
  if (placed.hasEffect() && placed.onTerrainGrid() && !_packs.terrainPack.empty() &&
      !_packs.alphaPack.empty()) {
    // Effect and mask tell apart several effects on one cell: effect 7405 with mask 12 gives 7405
    // * 256 + 12 = 1895692. tileKey keeps the low 24 bits, which leaves 16 for the effect and 8
    // for the mask.
    const TileKey key = tileKey(TileKind::TerrainEffect, cell, placed.effect << 8 | (placed.mask & 0xFF));
    if (noteSeen(key))
      enqueue({key, x, y, {_packs.terrainPack, placed.effect}, {_packs.alphaPack, placed.mask}});
  }
  if (const TileKey key = tileKey(TileKind::OtherObject, cell, placed.packId);
      placed.hasObject() && noteSeen(key))
    if (const std::string* pack = _packs.objectPack(placed.packId))
      enqueue({key, x, y, {*pack, placed.image}});
}

void MapTileStreamer::dropDistantTiles() {
  // Wider than the area that requests tiles, so a view moving to and fro near an edge doesn't drop
  // and rebuild the same tiles.
  const float limit = _view.margin + kCullBeyondMargin;
  removeTiles([&](const BuiltTile& tile) {
    // Built tiles seen in this pass stay whatever their distance, which covers tall objects rooted
    // far below the view.
    return tile.seenInPass != _pass && !_view.reaches(tile.sprite->position(), limit);
  });
  for (Queue* queue : {&_terrainQueue, &_objectQueue}) {
    std::erase_if(*queue, [&](const MapTileLoadRequest& request) {
      if (_view.reaches(request.corner(), limit)) return false;
      // The key must go with its request. Left behind, it would make noteSeen report the tile as
      // queued, and it would never be requested again.
      _queuedKeys.erase(request.key);
      return true;
    });
  }
}

void MapTileStreamer::sortLoadQueueByDistance(Vec2 viewPoint) {
  const auto distance = [&](const MapTileLoadRequest& request) {
    const Vec2 corner = request.corner();
    // The view's y grows downwards and node y upwards, so the corner is negated before the two are
    // compared.
    return std::abs(corner.x - viewPoint.x) + std::abs(-corner.y - viewPoint.y);
  };
  sortBy(_terrainQueue, distance);
  sortBy(_objectQueue, distance);
}

void MapTileStreamer::sortLoadQueueByViewport(Vec2 center, float halfWidth, float halfHeight,
                                              size_t& terrainUrgent, size_t& objectUrgent, bool resort) {
  // Distances are scaled so that 1 is the edge of the urgent area: with a half width of 512 the
  // divisor is 640, and a corner 320 pixels to the side is at 0.5.
  const float across = (halfWidth > 0 ? halfWidth : 1) + kUrgentBeyondScreen;
  const float down = (halfHeight > 0 ? halfHeight : 1) + kUrgentBeyondScreen;
  const auto distance = [&](const MapTileLoadRequest& request) {
    const Vec2 corner = request.corner();
    // The larger of the two makes the urgent area a rectangle like the screen.
    return std::max(std::abs(corner.x - center.x) / across, std::abs(-corner.y - center.y) / down);
  };
  const auto countUrgent = [&](Queue& queue) {
    if (resort) sortBy(queue, distance);
    // Counts the leading run of tiles up to distance 1, which relies on the queue being ordered
    // nearest first.
    const auto firstFar = std::ranges::find_if(queue, [](float d) { return d > 1; }, distance);
    return static_cast<size_t>(firstFar - queue.begin());
  };
  terrainUrgent = countUrgent(_terrainQueue);
  objectUrgent = countUrgent(_objectQueue);
}
