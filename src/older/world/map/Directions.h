#pragma once
#include <array>

// Directions have 64 steps to a turn: 0 looks down the map, 16 left, 32 up, 48 right. The unit vector of
// direction d is (g_nCos[d], g_nSin[d]) / 1024.
inline constexpr int kDirections = 64;
extern const std::array<int, kDirections> g_nSin, g_nCos;

int g_GetNewDirIndex(int dx, int dy);  // the nearest direction; -1 for (0, 0)
constexpr int normalDirection(int direction) { return direction & (kDirections - 1); }
