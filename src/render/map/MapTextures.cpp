/*
 * Collects the distinct images a map uses and loads them bit by bit ahead of need.
 * preloadMapTextures fills the queue, and repeated calls of warmUp empty it, pinning what they
 * load so that the textures stay in memory.
 */
#include "render/map/MapTextures.h"

#include "render/map/GraphicPacks.h"
#include "render/map/MapFile.h"
#include "res/sprites/ZELPakManager.h"

void MapTextures::pinTexture(Texture* texture) {
  if (texture) _pinnedTextures.insert(texture);
}

void MapTextures::preloadMapTextures(const MapFile& map, const GraphicPacks& packs, size_t limit) {
  _texturesPreloaded = true;
  _warmQueue.clear();
  // The keys view the pack names held by packs, so no name is copied per tile.
  std::unordered_map<std::string_view, std::unordered_set<uint32_t>> listed;
  const auto add = [&](const std::string* pack, uint32_t value) {
    // The limit is tested before the insert, and only a value new to its pack is queued.
    if (pack && !pack->empty() && _warmQueue.size() < limit && listed[*pack].insert(value).second)
      _warmQueue.push_back({*pack, value});
  };
  for (const stMapTileTerrain& tile : map.terrainTiles)
    if (tile.image != kNoImage32 && tile.image != kNoImage16) add(&packs.terrainPack, tile.image);
  for (const stMapTileSmTerrain& tile : map.smTerrainTiles)
    if (tile.image != kNoImage32) add(&packs.smTerrainPack, tile.image);
  for (const stMapTileItem& cell : map.tileItems)
    if (cell.hasObject()) add(packs.objectPack(cell.packId), cell.image);
  for (const stMapTileOther10& placed : map.other2Tiles) {
    if (placed.hasEffectImage()) add(&packs.terrainPack, placed.effect);
    if (placed.hasEffect()) add(&packs.alphaPack, placed.mask);
    if (placed.hasObject()) add(packs.objectPack(placed.packId), placed.image);
  }
  // Stays fixed while the queue shrinks, so the two counts together show the progress.
  _warmTotal = _warmQueue.size();
}

void MapTextures::warmUp(bool isHidden) {
  constexpr int64_t kPauseMs = 100, kHiddenBudgetMs = 20;
  const int64_t start = app().clock.steadyMs();
  if (_warmQueue.empty() || (!isHidden && start - _lastWarmMs < kPauseMs)) return;
  // In play the end equals the start, so loading stops once the millisecond clock has moved on.
  const int64_t end = isHidden ? start + kHiddenBudgetMs : start;
  _lastWarmMs = start;
  // Loads at least one image per run, however slow. An image that can't be had is taken off the
  // queue too and doesn't hold up the rest.
  do {
    pinTexture(ZELPakManager::getInstance()->getTexture(_warmQueue.front().location()));
    _warmQueue.pop_front();
  } while (!_warmQueue.empty() && app().clock.steadyMs() <= end);
}
