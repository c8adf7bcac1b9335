/*
 * Spreads slow loading over many frames and measures how far a map's loading has come. Each call
 * of warmEffectPacks opens at most one pack, first those of the terrain and then those of the
 * effects. Only when none is left to open do the bag's art and, once the map is drawn, the skill
 * icons follow.
 */
#include "scene/ResourceWarmUp.h"

#include <set>

#include "gui/windows/bag/ZELGuiItem.h"
#include "res/ResFile.h"
#include "res/archives/PakManifest.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELTableManager.h"

namespace {

constexpr const char* kEffectPacks[] = {"magic", "obj"};
constexpr int kLastPackNumber = 25;
constexpr int kSkillIconGroup = 1;
constexpr int64_t kIconBudgetMicros = 2000;
constexpr float kTileShare = 0.7f;  // of the progress bar; the rest is the preloading of textures

// An empty total counts as done. The lower bound of 0 is for a queue that has grown beyond the
// total it started with.
float doneShare(size_t left, size_t total) {
  return total == 0 ? 1 : std::max(0.f, 1 - static_cast<float>(left) / static_cast<float>(total));
}

}  // namespace

bool isMapDrawn(const ZELMapLayer::LoadProgress& map) {
  return map.hasTerrain && !map.initialBuildPending && map.queuedTiles == 0;
}

float loadingShare(const ZELMapLayer::LoadProgress& map) {
  if (!map.hasTerrain) return 0;
  // Before the first build the total is still 0, which doneShare would take for finished, so the
  // bar would start nearly full.
  const bool notBegun = map.initialQueuedTotal == 0 && map.initialBuildPending;
  const float tiles = notBegun ? 0 : doneShare(map.queuedTiles, map.initialQueuedTotal);
  // With half the tiles done and no textures to preload, this gives 0.5 * 0.7 + 1 * 0.3 = 0.65.
  return tiles * kTileShare + doneShare(map.warmQueued, map.warmTotal) * (1 - kTileShare);
}

// Queues the plain name and then the numbers 2 to 25: "magic", "magic2" and so on to "magic25",
// then the same for "obj".
ResourceWarmUp::ResourceWarmUp() {
  for (const std::string prefix : kEffectPacks) {
    m_effectPacksToWarm.push_back(prefix);
    for (int number = 2; number <= kLastPackNumber; ++number)
      m_effectPacksToWarm.push_back(prefix + std::to_string(number));
  }
}

void ResourceWarmUp::warmEffectPacks(const ZELMapLayer& map) {
  if (openTerrainPack(map) || openEffectPack()) return;
  if (!m_bagArt && m_terrainPackListTaken) m_bagArt = ZELGuiItem::panelArt();
  // An unset list hasn't been collected yet, so it counts as work left; an empty one is finished.
  const bool iconsLeft = !m_iconsToWarm || !m_iconsToWarm->empty();
  if (iconsLeft && isMapDrawn(map.loadProgress())) decodeIcons();
}

bool ResourceWarmUp::openTerrainPack(const ZELMapLayer& map) {
  if (!m_terrainPackListTaken) {
    const std::vector<std::string> names = map.getTerrainPackNames();
    m_terrainPacksToWarm.assign(names.begin(), names.end());
    // While the map names no packs, the list stays untaken and is asked for again in the next
    // call.
    m_terrainPackListTaken = !names.empty();
  }
  if (m_terrainPacksToWarm.empty()) return false;
  PreloadPack(m_terrainPacksToWarm.front(), true);
  m_terrainPacksToWarm.pop_front();
  return true;
}

bool ResourceWarmUp::openEffectPack() {
  // Names that can't be tried are passed over within the same call, so they cost no frame.
  while (!m_effectPacksToWarm.empty()) {
    const std::string name = std::move(m_effectPacksToWarm.front());
    m_effectPacksToWarm.pop_front();
    const bool unnumbered = std::ranges::count(kEffectPacks, name) > 0;  // may also be called NAME1
    if (!PakManifest::getInstance().canTryPack(name, unnumbered)) continue;
    PreloadPack(name, unnumbered);
    return true;
  }
  return false;
}

void ResourceWarmUp::decodeIcons() {
  if (!m_iconsToWarm) {
    std::set<uint32_t> icons;
    // The set removes duplicates, as several skills can share one icon.
    for (const auto& [id, skill] : ZELTableManager::getInstance()->skills) icons.insert(+skill.relatedSkill);
    m_iconsToWarm.emplace(icons.begin(), icons.end());
  }
  const int64_t deadline = app().clock.steadyMicros() + kIconBudgetMicros;
  while (!m_iconsToWarm->empty()) {
    m_icons.emplace_back(ZELPakManager::getInstance()->getTexture(
        {"icons.gl", kSkillIconGroup, static_cast<int32_t>(m_iconsToWarm->back())}));
    m_iconsToWarm->pop_back();
    // Checked after an icon is decoded, so each call gets at least one done, even if that one
    // exceeds the budget.
    if (app().clock.steadyMicros() > deadline) break;
  }
}
