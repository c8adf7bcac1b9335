#pragma once
// Keeps sprites for the tiles around the view: queues the missing ones, builds them within a time budget,
// and removes those that are far away. Lives as long as one map.
#include <deque>
#include <set>
#include <unordered_map>
#include <unordered_set>

#include "render/map/CoverIndex.h"
#include "render/map/MapTextures.h"
#include "render/map/MapTile.h"
#include "render/map/MapView.h"

class MapTileStreamer {
 public:
  using Queue = std::deque<MapTileLoadRequest>;

  // Adds its nodes to `tileRoot`. All three must outlive the streamer.
  MapTileStreamer(const MapFile&, const GraphicPacks&, Node& tileRoot);

  // ---- Choosing tiles (MapTileRequests.cpp)
  void updateView(const MapView&);
  const MapView& view() const { return _view; }
  void setViewCenter(Vec2 center) { _view.center = center; }
  // Urgent requests lie at most 128 pixels outside the screen; they are counted from the front of each queue.
  void sortLoadQueueByViewport(Vec2 center, float halfWidth, float halfHeight, size_t& terrainUrgent,
                               size_t& objectUrgent, bool resort);
  size_t queuedCount() const { return _terrainQueue.size() + _objectQueue.size(); }
  bool hasUrgentTerrain() const { return _urgentTerrainCount != 0; }

  // ---- Building. Each returns the number of requests taken. The first one is built whatever the budget; a
  // budget of 0 is no limit.
  size_t processLoadQueuePrioritized(int64_t budgetMs);  // the urgent ones, then up to 16 more of each queue
  size_t processLoadQueue(size_t terrainCount, size_t objectCount, int64_t budgetMs);
  size_t buildUrgentTiles();
  void buildTileSprite(const MapTileLoadRequest&);
  Sprite* spriteOf(TileKey) const;  // null: not built
  MapTextures& textures() { return _textures; }

  // ---- Smooth mode
  void stopAnimations();
  void removeAnimatedKinds();  // the next view update requests them again

  // ---- Covers: the visible parts of the objects' pictures, as of the last rebuild
  bool coversDirty() const { return _coversDirty; }
  void rebuildCoveredRects();
  bool isPointCovered(Vec2 nodePosition) const { return _covers.covers(nodePosition); }

  // Nothing calls these.
  void renderTiles() { updateView(_view); }
  void sortLoadQueueByDistance(Vec2 viewPoint);
  size_t spriteCount() const { return _tileSprites.size(); }
  std::string describeSpritesAt(Vec2 nodePosition) const;

 private:
  struct BuiltTile {
    MapTileLoadRequest request;
    RefPtr<Sprite> sprite;
    uint64_t seenInPass = 0;
  };
  struct Range {  // of tiles; the ends are excluded
    int firstColumn, endColumn, firstRow, endRow;
  };

  void buildOther2Index();
  Range groundRange(int tileSize, int columns, int rows) const;
  Range cellRange() const;
  void requestTerrain();
  void requestSmoothTerrain();
  void requestCellObjects();
  void requestPlacedObjects();
  void requestPlacedObject(size_t index);
  bool noteSeen(TileKey);
  void enqueue(MapTileLoadRequest);
  void dropDistantTiles();
  void reportMissing(const MapTileLoadRequest&);  // once for each image
  template <class Condition>
  void removeTiles(Condition);
  size_t processQueue(Queue&, size_t maxCount, int64_t budgetMs, int64_t startMs, size_t builtBefore);

  const MapFile& _map;
  const GraphicPacks& _packs;
  Node *_terrainNode, *_smTerrainNode, *_objectNode;
  std::unordered_map<uint64_t, std::vector<uint32_t>> _other2Index;  // placed objects by 16 x 16 cells

  MapView _view;
  uint64_t _pass = 0;  // counts the view updates
  Queue _terrainQueue, _objectQueue;
  std::unordered_set<TileKey> _queuedKeys;
  size_t _urgentTerrainCount = 0, _urgentObjectCount = 0;
  std::unordered_map<TileKey, BuiltTile> _tileSprites;
  MapTextures _textures;
  std::set<std::pair<std::string, uint32_t>> _reportedImages;  // pack and value

  CoverIndex _covers;
  bool _coversDirty = true;
};

template <class Condition>
void MapTileStreamer::removeTiles(Condition condition) {
  std::erase_if(_tileSprites, [&](const auto& entry) {
    const BuiltTile& tile = entry.second;
    if (!condition(tile)) return false;
    tile.sprite->removeFromParent();
    if (isObject(tile.request.kind())) _coversDirty = true;
    return true;
  });
}
