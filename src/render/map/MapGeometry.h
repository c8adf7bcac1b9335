#pragma once
// The sizes of a map's grids and the drawing order that map objects, entities and effects share.
#include <algorithm>

inline constexpr int kMapCellWidth = 64, kMapCellHeight = 32;
inline constexpr int kTerrainTileSize = 128;  // 2 x 4 cells
inline constexpr int kSmoothTileSize = 64;    // 1 x 2 cells

// Global z orders of the ground layers, lowest first.
inline constexpr float kTerrainZ = -3'000'000;
inline constexpr float kTerrainEffectZ = -2'950'000;
inline constexpr float kSurfZ = -2'900'000;
inline constexpr float kGroundEffectZ = -2'880'000;
inline constexpr float kSmoothTerrainZ = -2'800'000;

// Global z order of what stands in a cell: by row, then by column. `behind` is subtracted, to order the
// things of one cell. The result is at most -16; names and chat bubbles lie above that.
inline float cellGlobalZ(int column, int row, float behind = 0) {
  const int order = std::clamp(row, 0, 2047) * 1024 + std::clamp(column, 0, 1023) - 2'097'168;
  return std::min(static_cast<float>(order) - behind, -16.f);
}
