#pragma once
// A convex area of up to 8 corners, such as what a ground object blocks.
#include <array>

#include "core/Rect.h"

class KPolygon {
 public:
  void Clear() { *this = {}; }
  int GetCount() const { return m_count; }
  bool GetIndexVertex(int i, POINT& out) const;
  bool AddPointToVertex(int64_t x, int64_t y);  // false if full, or if it would not stay convex
  bool AddPointToVertex(const POINT& p) { return AddPointToVertex(p.x, p.y); }
  bool RemoveIndexVertex(int i);  // never goes below three corners
  void LoopVertex(int n);         // corner i becomes the former corner i + n
  // Direction 0 is down, then clockwise in steps of 45 degrees. Returns false for an invalid direction.
  bool ShiftVertex(int direction, int64_t distance);

  bool IsPointInPolygon(int64_t x, int64_t y) const;  // includes the edges; true if there are no corners
  bool IsPointInPolygon(const POINT& p) const { return IsPointInPolygon(p.x, p.y); }
  int GetNearVertex(const POINT&) const;
  int GetLeftVertex() const;
  int GetRightVertex() const;
  void GetCenterPos(POINT& out) const;

 private:
  int m_count = 0;
  std::array<POINT, 8> m_vertices{};
};
