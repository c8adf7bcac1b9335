#pragma once
// Between map cells, given as whole numbers in a Vec2, and points of the entity layer.
#include <cmath>

#include "engine/base/Geometry.h"
#include "render/map/MapGeometry.h"

inline engine::Vec2 pointOfCell(engine::Vec2 cell) {
  return {cell.x * kMapCellWidth, cell.y * -kMapCellHeight};
}
inline engine::Vec2 pointOfCell(int x, int y) {
  return pointOfCell({static_cast<float>(x), static_cast<float>(y)});
}

inline engine::Vec2 cellOfPoint(engine::Vec2 point) {
  return {std::floor(point.x / kMapCellWidth + 0.5f), std::floor(0.5f - point.y / kMapCellHeight)};
}

// The number of steps between two cells; a diagonal step counts as one.
inline int stepsBetween(engine::Vec2 from, engine::Vec2 to) {
  return static_cast<int>(std::max(std::abs(to.x - from.x), std::abs(to.y - from.y)));
}
