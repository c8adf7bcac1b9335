// MapTileStreamer: building the queued tiles, and what is done with their sprites.
#include "render/map/MapTileStreamer.h"

#include "render/map/ZELMapLayer.h"
#include "res/sprites/ZELPakManager.h"

namespace {

constexpr size_t kExtraTilesPerFrame = 16;

std::string describeImage(const TileImage& image) {
  const stResourceLocation location = image.location();
  const std::string texture = ZELPakManager::getInstance()->debugResolvedTextureKey(location);
  return textf("pack=%s value=%u group=%d frame=%d key=%s", image.pack.c_str(), image.value, location.group,
               location.frame, texture.empty() ? "(khong co trong cache tra cuu)" : texture.c_str());
}

std::string describeTile(const MapTileLoadRequest& request, const Sprite& sprite) {
  // Indexed by TileKind, so the names must follow the order of that enum.
  constexpr const char* kKindNames[] = {"TERRAIN", "SMTERRAIN", "OBJECT", "TERRAIN_EFFECT", "OTHER_OBJECT"};
  const Size texture = sprite.frame()->texture()->size();
  const Rect pixels = sprite.frame()->pixels();
  std::string text = textf("  %s tile=(%d,%d) %s\n", kKindNames[static_cast<size_t>(request.kind())],
                           request.column, request.row, describeImage(request.image).c_str());
  text += textf(
      "    pos=(%.0f,%.0f) content=%.0fx%.0f texture=%.0fx%.0f rect=(%.0f,%.0f %.0fx%.0f) actions=%d\n",
      sprite.position().x, sprite.position().y, sprite.size().width, sprite.size().height, texture.width,
      texture.height, pixels.x, pixels.y, pixels.width, pixels.height, sprite.runningActions());
  if (!request.mask.pack.empty()) text += "    mask " + describeImage(request.mask) + "\n";
  return text;
}

}  // namespace

MapTileStreamer::MapTileStreamer(const MapFile& map, const GraphicPacks& packs, Node& tileRoot)
    : _map(map),
      _packs(packs),
      _terrainNode(tileRoot.add(make<Node>(), {}, -2)),
      _smTerrainNode(tileRoot.add(make<Node>(), {}, -1)),
      _objectNode(tileRoot.add(make<Node>(), {}, 0)) {
  buildOther2Index();
}

// Takes requests from the front until maxCount, the end of the queue or the time budget stops it.
// The result counts requests taken, including those whose image turned out to be missing.
size_t MapTileStreamer::processQueue(Queue& queue, size_t maxCount, int64_t budgetMs, int64_t startMs,
                                     size_t builtBefore) {
  size_t built = 0;
  for (; built < maxCount && !queue.empty(); ++built) {
    // A budget of 0 means no time limit. The first tile of a whole call is built even when time is
    // up, so the queues always move on; builtBefore keeps the second queue from claiming that
    // exception again.
    if (budgetMs > 0 && builtBefore + built > 0 && app().clock.steadyMs() - startMs >= budgetMs) break;
    const MapTileLoadRequest request = std::move(queue.front());
    queue.pop_front();
    // With the key gone, a tile that fails to build can be requested again.
    _queuedKeys.erase(request.key);
    buildTileSprite(request);
  }
  return built;
}

// Urgent terrain goes first, then urgent objects, then up to 16 more of each, all against one
// start time. With 5 and 3 urgent tiles a call takes at most 40.
size_t MapTileStreamer::processLoadQueuePrioritized(int64_t budgetMs) {
  const int64_t start = app().clock.steadyMs();
  size_t built = 0;
  const auto build = [&](Queue& queue, size_t maxCount) {
    const size_t count = processQueue(queue, maxCount, budgetMs, start, built);
    built += count;
    return count;
  };
  // Only what was really taken is subtracted, so urgent tiles the budget left over stay urgent for
  // the next call. They are at the front of the queue, where the sort put them.
  _urgentTerrainCount -= build(_terrainQueue, _urgentTerrainCount);
  _urgentObjectCount -= build(_objectQueue, _urgentObjectCount);
  build(_terrainQueue, kExtraTilesPerFrame);
  build(_objectQueue, kExtraTilesPerFrame);
  return built;
}

size_t MapTileStreamer::processLoadQueue(size_t terrainCount, size_t objectCount, int64_t budgetMs) {
  const int64_t start = app().clock.steadyMs();
  // The terrain count is passed on to the object queue, so both share one budget and one
  // guaranteed tile.
  const size_t terrain = processQueue(_terrainQueue, terrainCount, budgetMs, start, 0);
  return terrain + processQueue(_objectQueue, objectCount, budgetMs, start, terrain);
}

size_t MapTileStreamer::buildUrgentTiles() {
  // Both counts are reset as they are handed over, since without a time limit no urgent tile stays
  // behind.
  return processLoadQueue(std::exchange(_urgentTerrainCount, 0), std::exchange(_urgentObjectCount, 0), 0);
}

// A tile that can't be built leaves no entry, so the next view update requests it again.
void MapTileStreamer::buildTileSprite(const MapTileLoadRequest& request) {
  const auto [sprite, mask] = createTileSprite(request, !ZELMapLayer::s_smoothMode);
  if (!sprite) return reportMissing(request);
  Node* parent = _objectNode;
  // Only terrain effects come with a mask, so they join the terrain node and lie below the smooth
  // terrain.
  if (request.kind() == TileKind::Terrain || mask) parent = _terrainNode;
  if (request.kind() == TileKind::SmoothTerrain) parent = _smTerrainNode;
  parent->addChild(sprite, request.order());
  // From here on noteSeen finds the tile as built, under the same key that was queued.
  _tileSprites[request.key] = {request, sprite};
  _textures.pinTexture(sprite->frame()->texture());
  _textures.pinTexture(mask);
  // Only objects cover points, so ground tiles don't make the rectangles stale.
  if (isObject(request.kind())) _coversDirty = true;
}

void MapTileStreamer::reportMissing(const MapTileLoadRequest& request) {
  // A missing tile is requested again on later view updates, so each image is logged just once.
  if (!_reportedImages.emplace(request.image.pack, request.image.value).second) return;
  std::string text =
      textf("no picture for a map tile: %s %u", request.image.pack.c_str(), request.image.value);
  if (!request.mask.pack.empty())
    text += textf(", mask %s %u", request.mask.pack.c_str(), request.mask.value);
  logLine(LogLevel::Error, "ZEL_TILE", text);
}

Sprite* MapTileStreamer::spriteOf(TileKey key) const {
  // Null for a tile that is still queued or couldn't be built.
  const auto tile = _tileSprites.find(key);
  return tile == _tileSprites.end() ? nullptr : tile->second.sprite.get();
}

void MapTileStreamer::stopAnimations() {
  for (const auto& [key, tile] : _tileSprites) tile.sprite->stopActions();
}

void MapTileStreamer::removeAnimatedKinds() {
  // These are the kinds createImageSprite may animate. Terrain and smooth terrain look the same in
  // both modes and can stay.
  removeTiles([](const BuiltTile& tile) {
    return isObject(tile.request.kind()) || tile.request.kind() == TileKind::TerrainEffect;
  });
}

void MapTileStreamer::rebuildCoveredRects() {
  _coversDirty = false;
  _covers.clear();
  for (const auto& [key, tile] : _tileSprites) {
    if (!isObject(kindOf(key))) continue;
    // The box includes the trimmed border, the covered rectangle only the part with pixels: a box
    // at (100, 50) with a corner of (10, 5) and 40 x 60 pixels gives (110, 55) with that size.
    const Rect box = tile.sprite->box();
    const Frame& frame = *tile.sprite->frame();
    _covers.add(
        {box.x + frame.corner().x, box.y + frame.corner().y, frame.pixels().width, frame.pixels().height});
  }
}

std::string MapTileStreamer::describeSpritesAt(Vec2 position) const {
  constexpr int kMaxEntries = 12;
  std::string text;
  int count = 0;
  for (const auto& [key, tile] : _tileSprites) {
    if (!tile.sprite->box().contains(position)) continue;
    // The thirteenth hit ends the text with a note that there are more.
    if (++count > kMaxEntries) return text + "  ... (con nua, da cat)\n";
    text += describeTile(tile.request, *tile.sprite);
  }
  return count ? text : "  (khong co sprite ban do nao phu diem nay)\n";
}
