// ZELMapLayer: loading a map, and the work of each frame.
#include "render/map/ZELMapLayer.h"

#include "render/DataText.h"
#include "render/map/GraphicPacks.h"
#include "render/map/MapTileStreamer.h"
#include "render/map/SurfWaves.h"
#include "res/ResFile.h"
#include "res/sprites/ZELPakManager.h"

namespace {

constexpr char kLogTag[] = "ZEL_TILE";
constexpr float kViewSeconds = 0.25f, kViewPixels = 32, kViewScaleStep = 0.01f;  // between two view updates
constexpr float kCoverSeconds = 0.15f;
constexpr int64_t kBudgetMs = 6, kUrgentBudgetMs = 10, kZoomedOutBudgetMs = 12, kBulkBudgetMs = 150;
constexpr size_t kPreloadLimit = 1200, kSmoothPreloadLimit = 300;
constexpr uint64_t kKeptAnimationFrames = 1500, kLowMemoryAnimationFrames = 1000;

}  // namespace

bool ZELMapLayer::s_smoothMode = false;

// Both are defined here because the header only forward-declares the types held by unique_ptr, and
// destroying them needs the complete types.
ZELMapLayer::ZELMapLayer() : _packs(std::make_unique<GraphicPacks>()), _surf(std::make_unique<SurfWaves>()) {}
ZELMapLayer::~ZELMapLayer() = default;

ZELMapLayer* ZELMapLayer::create() { return make<ZELMapLayer>(); }

bool ZELMapLayer::init() {
  if (!Layer::init()) return false;
  refreshSmoothMode();
  _smoothModeApplied = s_smoothMode;
  _statusLabel = add(Label::create("", {.size = 18}), {512, 730}, 999);
  _tileRoot = add(make<Node>(), {});
  // Builds a streamer for an empty map, so that update() and loadProgress() can use _tiles before
  // any map is loaded. It needs _tileRoot, so it comes last.
  setMap({});
  return true;
}

// Changes only the flags. A running layer notices the difference from _smoothModeApplied in its
// next update().
void ZELMapLayer::refreshSmoothMode() {
  s_smoothMode = ZELPakManager::s_lowMemoryMode = app().store.flag("opt_smooth", false);
}

void ZELMapLayer::initGraphicPacks() {
  if (!_packs->parseXml(readDataText("datas/graphics.xml")))
    logLine(LogLevel::Error, kLogTag, "missing or damaged: datas/graphics.xml");
}

std::vector<std::string> ZELMapLayer::getTerrainPackNames() const {
  std::vector<std::string> names;
  for (const std::string& name : {_packs->terrainPack, _packs->smTerrainPack, _packs->alphaPack})
    if (!name.empty() && std::ranges::find(names, name) == names.end()) names.push_back(name);
  return names;
}

// The streamer keeps references to _map and *_packs, so both are changed in place. The old nodes
// go before the new streamer adds its own, or removeChildren would take those too. The obstacle
// counts start again at zero, so entities must claim their cells anew.
void ZELMapLayer::setMap(MapFile map) {
  _map = std::move(map);
  _dynamicObstacles.assign(_map.tileItems.size(), 0);
  _routeFinder = {};
  _initialQueuedTotal = 0;
  _tileRoot->removeChildren();
  _tiles = std::make_unique<MapTileStreamer>(_map, *_packs, *_tileRoot);
  _surf->initSurfGenerators(_map.addinData, _tileRoot->add(make<Node>(), {}));
  invalidateView();
}

bool ZELMapLayer::loadMap(const std::string& name) {
  _mapName = name;
  _statusLabel->setText("Loading: " + name);
  initGraphicPacks();
  app().screen.setClearColor(Color4B::floats(0.16f, 0.14f, 0.11f));

  const auto path = MapFile::pathOf(name);
  const auto bytes = path ? readResFile(*path) : std::nullopt;
  auto map = bytes ? MapFile::parse(*bytes) : std::nullopt;
  if (!map) {
    setMap({});
    if (!bytes) _statusLabel->setText("Map not found: " + name);
    logLine(LogLevel::Error, kLogTag, (bytes ? "Not a valid map: " : "Map not found: ") + name);
    return false;
  }
  setMap(std::move(*map));
  const std::string status = textf("%s | %dx%d | ver%u", name.c_str(), _map.width, _map.height, _map.version);
  _statusLabel->setText(std::string(cutText(status, 255)));
  logContent();

  startUpdates();
  // Requests the first view now instead of in the next frame. The total is read before
  // buildUrgentTiles takes requests off the queues; if it is zero, update() fills it in once
  // something is queued.
  refreshView();
  _initialQueuedTotal = _tiles->queuedCount();
  _initialBuildPending = _initialQueuedTotal == 0;
  _tiles->buildUrgentTiles();

  ZELPakManager::getInstance()->trimAnimationCache(ZELPakManager::s_lowMemoryMode ? kLowMemoryAnimationFrames
                                                                                  : kKeptAnimationFrames);
  app().pictures.dropUnused();
  return true;
}

void ZELMapLayer::logContent() const {
  const auto count = [](const auto& tiles, uint32_t image) {
    return static_cast<size_t>(
        std::ranges::count_if(tiles, [&](const auto& tile) { return tile.image == image; }));
  };
  logLine(LogLevel::Info, kLogTag,
          textf("[EMPTY-MARKER] map=%s ver=%u terrain: 0xFFFF=%zu 0xFFFFFFFF=%zu | smTerrain: 0xFFFF=%zu "
                "0xFFFFFFFF=%zu | packs terr=%s smterr=%s alpha=%s",
                _mapName.c_str(), _map.version, count(_map.terrainTiles, kNoImage16),
                count(_map.terrainTiles, kNoImage32), count(_map.smTerrainTiles, kNoImage16),
                count(_map.smTerrainTiles, kNoImage32), _packs->terrainPack.c_str(),
                _packs->smTerrainPack.c_str(), _packs->alphaPack.c_str()));

  size_t onGrid = 0, offGrid = 0;
  for (const stMapTileOther10& placed : _map.other2Tiles)
    if (placed.hasEffect()) ++(placed.onTerrainGrid() ? onGrid : offGrid);
  logLine(LogLevel::Info, kLogTag,
          textf("[EFFECT-GRID] entry co hieu ung: dung luoi=%zu | LECH luoi=%zu (PC khong ve nhung cai lech)",
                onGrid, offGrid));
}

ZELMapLayer::LoadProgress ZELMapLayer::loadProgress() const {
  return {.hasTerrain = !_map.terrainTiles.empty(),
          .initialBuildPending = _initialBuildPending,
          .initialQueuedTotal = _initialQueuedTotal,
          .queuedTiles = _tiles->queuedCount(),
          .warmTotal = _tiles->textures().warmTotal(),
          .warmQueued = _tiles->textures().warmQueued()};
}

float ZELMapLayer::parentScale() const { return parent() && parent()->scaleX() > 0 ? parent()->scaleX() : 1; }

// Solves parent position + p * scale = middle of the screen for p, and flips y. On a 1024 x 768
// screen with the parent at (-488, 784) and scale 2 this gives (500, 200).
Vec2 ZELMapLayer::viewPoint() const {
  const Vec2 shift = parent() ? parent()->position() : Vec2{};
  const Size visible = app().screen.visibleSize();
  return Vec2{visible.width / 2 - shift.x, shift.y - visible.height / 2} / parentScale();
}

void ZELMapLayer::refreshView() {
  _viewTimer = 0;
  _viewScale = parentScale();
  _lastBuildCenter = viewPoint();
  _tiles->updateView(MapView::at(_lastBuildCenter, _viewScale));
}

void ZELMapLayer::invalidateView() { _viewTimer = kViewSeconds; }

// A smaller scale shows more of the map, so the budget grows with the visible area: 6 ms at scale
// 1 or above, 6 / 0.64 = 9 ms at 0.8, and the cap of 12 ms at 0.5, where the quotient would be 24.
// Waiting urgent terrain raises it to at least 10.
int64_t ZELMapLayer::buildBudgetMs() const {
  if (_bulkLoad) return kBulkBudgetMs;
  const float area = std::min(_viewScale * _viewScale, 1.f);
  const auto budget = static_cast<int64_t>(std::min<float>(kBudgetMs / area, kZoomedOutBudgetMs));
  return _tiles->hasUrgentTerrain() ? std::max(budget, kUrgentBudgetMs) : budget;
}

// Turning the mode on keeps the tiles and only stops their animations; turning it off removes the
// animated kinds and has them requested anew. The waves need no restart, as their sources survive
// removeWaves() and update() runs them again.
void ZELMapLayer::applySmoothModeToTiles() {
  _smoothModeApplied = s_smoothMode;
  if (s_smoothMode) {
    _tiles->stopAnimations();
    _surf->removeWaves();
  } else {
    _tiles->removeAnimatedKinds();
    invalidateView();
  }
}

void ZELMapLayer::update(float dt) {
  if (_smoothModeApplied != s_smoothMode) applySmoothModeToTiles();
  const Vec2 center = viewPoint();
  if (!s_smoothMode) _surf->updateSurf(dt, MapView::at(center, parentScale()));

  // Has to come before the queues are worked off, or the recorded total would lack the tiles built
  // in this frame.
  if (_initialBuildPending && _tiles->queuedCount() > 0) {
    _initialQueuedTotal = _tiles->queuedCount();
    _initialBuildPending = false;
  }
  _tiles->processLoadQueuePrioritized(buildBudgetMs());

  // Preloading waits until both queues are empty, so it takes no time from tiles that the view
  // needs.
  if (_tiles->queuedCount() == 0 && !_map.terrainTiles.empty()) {
    MapTextures& textures = _tiles->textures();
    if (!textures.preloaded())
      textures.preloadMapTextures(_map, *_packs, s_smoothMode ? kSmoothPreloadLimit : kPreloadLimit);
    textures.warmUp(_bulkLoad);
  }

  _viewTimer += dt;
  const Vec2 moved = center - _lastBuildCenter;
  // Below all three limits only the new centre is passed on, without requesting tiles.
  if (_viewTimer >= kViewSeconds || std::abs(moved.x) >= kViewPixels || std::abs(moved.y) >= kViewPixels ||
      std::abs(parentScale() - _viewScale) > kViewScaleStep)
    refreshView();
  else
    _tiles->setViewCenter(center);

  _coverTimer += dt;
  // The timer also runs while nothing is dirty, so the first change after a quiet spell is handled
  // at once, and a burst of changes at most every 0.15 seconds.
  if (_tiles->coversDirty() && _coverTimer >= kCoverSeconds) {
    _coverTimer = 0;
    _tiles->rebuildCoveredRects();
  }
}
