#pragma once
#include <cstdint>
#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "render/map/ZELMapLayer.h"

// Opens the packs of the map and of the effects and decodes the skill icons, a little in each frame, so that
// the first fight doesn't stall.
class ResourceWarmUp {
 public:
  ResourceWarmUp();
  void warmEffectPacks(const ZELMapLayer&);  // once a frame
  bool terrainPacksOpen() const { return m_terrainPackListTaken && m_terrainPacksToWarm.empty(); }
  bool effectPacksOpen() const { return m_effectPacksToWarm.empty(); }

 private:
  bool openTerrainPack(const ZELMapLayer&);
  bool openEffectPack();
  void decodeIcons();

  std::deque<std::string> m_terrainPacksToWarm, m_effectPacksToWarm;
  bool m_terrainPackListTaken = false;
  std::optional<std::vector<uint32_t>> m_iconsToWarm;
  std::vector<RefPtr<Texture>> m_icons;  // held, or they would be dropped as unused
  // Its sheet takes longer than a frame to decode; holding it keeps the sheet over changes of map.
  std::optional<RefPtr<Frame>> m_bagArt;
};

bool isMapDrawn(const ZELMapLayer::LoadProgress&);
float loadingShare(const ZELMapLayer::LoadProgress&);  // 0 to 1, for the progress bar
