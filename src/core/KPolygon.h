#pragma once
// A convex area of up to 8 corners, such as what a ground object blocks.
#include <array>

#include "core/Rect.h"

class KPolygon {
 public:
  void Clear() { *this = {}; }
  int GetCount() const { return m_count; }
  bool GetIndexVertex(int i, POINT& out) const;
  bool AddPointToVertex(int64_t x, int64_t y);  // false: full, or it would not stay convex
  bool AddPointToVertex(const POINT& p) { return AddPointToVertex(p.x, p.y); }
  bool RemoveIndexVertex(int i);                      // a triangle keeps its corners
  void LoopVertex(int n);                             // corner i becomes the former corner i + n
  bool ShiftVertex(int direction, int64_t distance);  // 0: down, then clockwise in eighths; false: another

  bool IsPointInPolygon(int64_t x, int64_t y) const;  // edges included; without corners every point
  bool IsPointInPolygon(const POINT& p) const { return IsPointInPolygon(p.x, p.y); }
  int GetNearVertex(const POINT&) const;
  int GetLeftVertex() const;
  int GetRightVertex() const;
  void GetCenterPos(POINT& out) const;

 private:
  int m_count = 0;
  std::array<POINT, 8> m_vertices{};
};
