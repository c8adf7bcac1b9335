/*
 * Derives file paths and text keys from resource locations, and keeps decode and miss statistics
 * on a shared manager instance. Paths and keys use the effective group, so a location that relies
 * on its fallback resolves like one that names the number directly. The note methods accumulate
 * figures, and takeTopDecoders turns those kept by key into a log line and clears them.
 */
#include "res/sprites/ZELPakManager.h"

#include <algorithm>

#include "res/Names.h"
#include "res/sprites/PakFrames.h"

bool ZELPakManager::s_lowMemoryMode = false;

namespace {

ZELPakManager* instance = nullptr;

constexpr size_t kLongestPath = 127;

std::string normalized(const std::string& name) {
  const size_t start = name.starts_with("data\\") || name.starts_with("data/") ? 5 : 0;
  // Without a dot, find_last_of gives npos and the length stays huge, so substr returns the rest
  // of the name.
  return name.substr(start, name.find_last_of('.') - start);
}

}  // namespace

ZELPakManager* ZELPakManager::getInstance() {
  if (!instance) instance = new ZELPakManager;
  return instance;
}

void ZELPakManager::destroyInstance() {
  delete instance;
  instance = nullptr;
}

// ---- Locations

bool isMapResourceName(const stResourceLocation& location) {
  const std::string name = lowered(location.name);
  // Matches anywhere in the name, so "minimap" counts as well.
  for (const char* part : {"map", "terrain", "alpha"})
    if (name.find(part) != std::string::npos) return true;
  return false;
}

std::string ZELPakManager::getTexturePath(const stResourceLocation& location) {
  return textf("data\\%s\\%03d\\%05d.tga", normalized(location.name).c_str(), location.effectiveGroup(),
               location.effectiveFrame());
}

std::vector<std::string> ZELPakManager::getPossiblePaths(const stResourceLocation& location) {
  const std::string folder = "data\\" + normalized(location.name);
  const char* name = folder.c_str();
  const int group = location.effectiveGroup(), frame = location.effectiveFrame();
  // Group 7 is tried as 00007.grp, 0007.grp, 007.grp and 7.grp, then as the pack named after the
  // folder.
  std::vector<std::string> paths{textf("%s\\%05d.grp", name, group), textf("%s\\%04d.grp", name, group),
                                 textf("%s\\%03d.grp", name, group), textf("%s\\%d.grp", name, group),
                                 textf("%s.pak", name)};
  if (!isMapResourceName(location)) {
    paths.push_back(textf("%s\\%03d\\%05d.tga", name, group, frame));
    paths.push_back(textf("%s\\%04d\\%04d.tga", name, group, frame));
  }
  // The min matters: resize with a larger size would pad shorter paths with null characters.
  for (std::string& path : paths) path.resize(std::min(path.size(), kLongestPath));
  return paths;
}

std::string groupKeyOf(const stResourceLocation& location) {
  // The name goes in as given, so "data/ui" and "ui" make different keys.
  return textf("grp_%s_%d", location.name.c_str(), location.effectiveGroup());
}

std::string hitboxKeyOf(const stResourceLocation& location, int32_t frame) {
  return location.name + "_" + std::to_string(location.effectiveGroup()) + "_" + std::to_string(frame);
}

std::string sequenceName(const std::string& resource) {
  // Unlike normalized, this drops everything up to the data folder, wherever it stands:
  // "C:/data/ui/a.tga" becomes "ui/a".
  size_t at = resource.find("data\\");
  if (at == std::string::npos) at = resource.find("data/");
  const std::string name = at == std::string::npos ? resource : resource.substr(at + 5);
  return name.substr(0, name.find_last_of('.'));
}

// ---- Figures

void ZELPakManager::noteDecode(const std::string& key, uint64_t ms) {
  const std::string tag = decodeTag, tagged = tag + ":" + key;
  // Each decode counts twice, once for the tag with its key and once for the tag alone.
  for (DecodeStats* stats : {&decodeStatsByKey[tagged], &decodeStatsByTag[tag]}) {
    ++stats->count;
    stats->ms += ms;
  }
}

std::string ZELPakManager::takeTopDecoders(size_t count) {
  std::vector<std::pair<std::string, DecodeStats>> all(decodeStatsByKey.begin(), decodeStatsByKey.end());
  // Only the figures by key restart here; the totals by tag keep growing.
  decodeStatsByKey.clear();
  // partial_sort needs a middle iterator within the list.
  count = std::min(count, all.size());
  std::partial_sort(all.begin(), all.begin() + static_cast<ptrdiff_t>(count), all.end(),
                    [](const auto& a, const auto& b) { return a.second.ms > b.second.ms; });
  std::string line;
  for (size_t i = 0; i < count; ++i) {
    const auto& [key, stats] = all[i];
    const size_t colon = key.find(':'), tag = colon == std::string::npos ? 0 : colon + 1;
    const size_t slash = key.find_last_of("\\/");
    const size_t base = slash == std::string::npos || slash < tag ? tag : slash + 1;
    line += (i ? ", " : "") + key.substr(0, tag) + key.substr(base) +
            textf(" x%llu=%llums", static_cast<unsigned long long>(stats.count),
                  static_cast<unsigned long long>(stats.ms));
  }
  return line;
}

void ZELPakManager::noteAnimMiss(const std::string& key) {
  ++animMissCount;
  // These are the first three misses, not three distinct keys.
  if (animMissSamples.size() < 3) animMissSamples.push_back(key);
  ++animMissesByKey[key];
}
