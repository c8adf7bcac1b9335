/*
 * Keeps corners in order around a convex outline and answers geometric questions about them.
 * Adding a corner and testing a point use the same method: take the cross product for each
 * neighbouring pair and require that no two have opposite signs. Corner indices wrap around, so
 * the last corner is joined to the first. Slots given up by a removal or a refused corner are
 * zeroed.
 */
#include "core/KPolygon.h"

#include <algorithm>

namespace {

// Computes in 32 bits with wraparound, as the map tools do.
int32_t cross(const POINT& a, const POINT& b) {
  // Unsigned arithmetic lets an overflow wrap, where signed overflow would be undefined. The
  // callers use only the sign.
  return static_cast<int32_t>(static_cast<uint32_t>(a.x) * static_cast<uint32_t>(b.y) -
                              static_cast<uint32_t>(a.y) * static_cast<uint32_t>(b.x));
}

POINT between(const POINT& from, const POINT& to) {
  const auto difference = [](int64_t a, int64_t b) {
    return int64_t{static_cast<int32_t>(static_cast<uint32_t>(b) - static_cast<uint32_t>(a))};
  };
  return {difference(from.x, to.x), difference(from.y, to.y)};
}

// Checks that all turns have the same direction; 0 means no turn.
class Turns {
 public:
  void add(int32_t turn) {
    if (turn > 0) m_left = true;
    if (turn < 0) m_right = true;
  }
  bool oneWay() const { return !m_left || !m_right; }

 private:
  bool m_left = false, m_right = false;
};

}  // namespace

bool KPolygon::GetIndexVertex(int i, POINT& out) const {
  if (i < 0 || i >= m_count) return false;
  out = m_vertices[i];
  return true;
}

bool KPolygon::AddPointToVertex(int64_t x, int64_t y) {
  if (m_count == static_cast<int>(m_vertices.size())) return false;
  const int count = m_count + 1;
  m_vertices[m_count] = {x, y};
  Turns turns;
  // The new corner already sits in its slot beyond m_count during the test, so a refusal only has
  // to clear it. The first three corners skip the test, since the turns of a triangle can't have
  // opposite signs.
  for (int k = 0; k < count && m_count >= 3; ++k) {
    const POINT& corner = m_vertices[k];
    turns.add(cross(between(m_vertices[(k + count - 1) % count], corner),
                    between(corner, m_vertices[(k + 1) % count])));
  }
  if (!turns.oneWay()) {
    m_vertices[m_count] = {};
    return false;
  }
  m_count = count;
  return true;
}

bool KPolygon::RemoveIndexVertex(int i) {
  if (m_count <= 3 || i < 0 || i >= m_count) return false;
  std::copy(m_vertices.begin() + i + 1, m_vertices.begin() + m_count, m_vertices.begin() + i);
  m_vertices[--m_count] = {};
  return true;
}

void KPolygon::LoopVertex(int n) {
  if (m_count == 0 || n > m_count || n < -m_count) return;
  const auto first = m_vertices.begin();
  // Adding m_count keeps the rotation from being negative: with 4 corners, n = -1 rotates by 3, so
  // the former last corner comes first.
  std::rotate(first, first + (n + m_count) % m_count, first + m_count);
}

bool KPolygon::ShiftVertex(int direction, int64_t distance) {
  static constexpr POINT kSteps[] = {{0, 1}, {-1, 1}, {-1, 0}, {-1, -1}, {0, -1}, {1, -1}, {1, 0}, {1, 1}};
  if (direction < 0 || direction > 7) return false;
  for (int i = 0; i < m_count; ++i) {
    // A diagonal moves the full distance on both axes: direction 1 with distance 10 changes x by
    // -10 and y by 10.
    m_vertices[i].x += kSteps[direction].x * distance;
    m_vertices[i].y += kSteps[direction].y * distance;
  }
  return true;
}

bool KPolygon::IsPointInPolygon(int64_t x, int64_t y) const {
  Turns turns;
  for (int i = 0; i < m_count; ++i)
    turns.add(cross(between({x, y}, m_vertices[i]), between({x, y}, m_vertices[(i + 1) % m_count])));
  return turns.oneWay();
}

int KPolygon::GetNearVertex(const POINT& p) const {
  const auto distance = [&](const POINT& v) {
    const double x = static_cast<double>(v.x - p.x), y = static_cast<double>(v.y - p.y);
    return x * x + y * y;
  };
  const auto first = m_vertices.begin();
  return static_cast<int>(std::min_element(first, first + std::max(m_count, 1),
                                           [&](auto& a, auto& b) { return distance(a) < distance(b); }) -
                          first);
}

int KPolygon::GetLeftVertex() const {
  const auto first = m_vertices.begin();
  return static_cast<int>(
      std::min_element(first, first + std::max(m_count, 1), [](auto& a, auto& b) { return a.x < b.x; }) -
      first);
}

int KPolygon::GetRightVertex() const {
  const auto first = m_vertices.begin();
  return static_cast<int>(
      std::max_element(first, first + std::max(m_count, 1), [](auto& a, auto& b) { return a.x < b.x; }) -
      first);
}

void KPolygon::GetCenterPos(POINT& out) const {
  out = {};
  for (int i = 0; i < m_count; ++i) out = {out.x + m_vertices[i].x, out.y + m_vertices[i].y};
  // The division drops the fraction: x values 0, 1 and 4 give 1. Without corners the result stays
  // (0, 0).
  if (m_count > 0) out = {out.x / m_count, out.y / m_count};
}
