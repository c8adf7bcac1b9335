#pragma once
// Keeps the textures of the current map in memory, and loads those not yet seen while nothing else is to do.
#include <deque>
#include <unordered_set>

#include "render/map/MapTile.h"

struct GraphicPacks;
struct MapFile;

class MapTextures {
 public:
  using WarmRequest = TileImage;

  void pinTexture(Texture*);  // null is ignored

  // Lists the map's images, at most `limit` of them, for `warmUp`.
  void preloadMapTextures(const MapFile&, const GraphicPacks&, size_t limit);
  bool preloaded() const { return _texturesPreloaded; }
  // Loads listed images: in play for about one millisecond in every 100, behind a loading screen in each
  // frame.
  void warmUp(bool isHidden);
  size_t warmTotal() const { return _warmTotal; }
  size_t warmQueued() const { return _warmQueue.size(); }

  // Nothing calls this.
  void unpinAllTextures() { _pinnedTextures.clear(); }

 private:
  std::unordered_set<RefPtr<Texture>> _pinnedTextures;
  std::deque<WarmRequest> _warmQueue;
  size_t _warmTotal = 0;
  bool _texturesPreloaded = false;
  int64_t _lastWarmMs = 0;
};
