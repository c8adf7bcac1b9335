#pragma once
// The ground layer of the game scene: draws the current map and answers questions about its cells.
// Cell (x, y) has its top-left corner at node position (64 x, -32 y). The layer finds the view from its
// parent's position and scale: the parent shows node position p at parent position + p * scale.
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/engine.h"
#include "render/map/LongRouteFinder.h"
#include "render/map/MapFile.h"
#include "render/map/MapGeometry.h"

class MapTileStreamer;
class SurfWaves;
struct GraphicPacks;

class ZELMapLayer : public Layer {
 public:
  struct LoadProgress {
    bool hasTerrain = false;               // a map with a terrain grid is loaded
    bool initialBuildPending = false;      // no tile of this map has been requested yet
    size_t initialQueuedTotal = 0;         // tile requests of the first view
    size_t queuedTiles = 0;                // both queues together, now
    size_t warmTotal = 0, warmQueued = 0;  // textures to preload: at first, now
  };

  static ZELMapLayer* create();
  bool init();
  void update(float dt) override;

  // Replaces the map. A missing or broken file leaves the layer empty, with size 0.
  bool loadMap(const std::string& name);  // false: it is missing or broken
  const std::string& mapName() const { return _mapName; }
  int mapWidth() const { return _map.width; }  // in cells
  int mapHeight() const { return _map.height; }
  const MapFile& map() const { return _map; }
  const std::vector<stMapAddinData>& addinData() const { return _map.addinData; }
  std::vector<std::string> getTerrainPackNames() const;

  LoadProgress loadProgress() const;
  void setBulkLoad(bool on) { _bulkLoad = on; }  // while a loading screen hides the map: build much per frame

  // ---- Cells. Outside the map: not passable, an obstacle, type and zone -1.
  bool isPassable(int x, int y) const { return _map.isPassable(x, y); }  // entities don't count
  bool isMoveObstacle(int x, int y) const;                               // blocked, or claimed by an entity
  void addDynamicObstacle(int x, int y);
  void removeDynamicObstacle(int x, int y);
  int getTileType(int x, int y) const;
  int getZoneID(int x, int y) const;  // -1 also for a cell without zone
  bool findLongPath(int sx, int sy, int tx, int ty, std::vector<std::pair<int, int>>& path);

  bool isPointCovered(Vec2 nodePosition) const;  // by the picture of a map object

  // The "opt_smooth" setting: still pictures in place of animations, smaller caches.
  static bool s_smoothMode;
  static void refreshSmoothMode();

  MapTileStreamer& tiles() { return *_tiles; }
  SurfWaves& surf() { return *_surf; }

  // Nothing calls these. They describe what lies at a place.
  void debugDumpTile(int x, int y, int& flags, int& value, int& pack) const;
  void debugDumpTerrain(int x, int y, unsigned& terrain, unsigned& smooth, unsigned& effect,
                        unsigned& mask) const;
  std::string debugDumpOtherTilesInRange(int cx, int cy, int r) const;
  std::string debugDescribeSpritesAt(Vec2 nodePosition) const;

 protected:
  ZELMapLayer();
  ~ZELMapLayer() override;
  template <class T, class... A>
  friend T* engine::make(A&&...);

 private:
  void initGraphicPacks();
  void setMap(MapFile);
  void logContent() const;
  float parentScale() const;
  Vec2 viewPoint() const;  // the middle of the screen in map pixels, y downwards
  void refreshView();
  void invalidateView();
  void applySmoothModeToTiles();
  int64_t buildBudgetMs() const;

  std::string _mapName;
  MapFile _map;
  std::unique_ptr<GraphicPacks> _packs;
  std::unique_ptr<MapTileStreamer> _tiles;
  std::unique_ptr<SurfWaves> _surf;
  std::vector<uint8_t> _dynamicObstacles;  // entities per cell
  LongRouteFinder _routeFinder;

  Node* _tileRoot = nullptr;
  Label* _statusLabel = nullptr;

  bool _initialBuildPending = false, _bulkLoad = false, _smoothModeApplied = false;
  size_t _initialQueuedTotal = 0;
  Vec2 _lastBuildCenter;
  float _viewScale = 1, _viewTimer = 0, _coverTimer = 0;
};
