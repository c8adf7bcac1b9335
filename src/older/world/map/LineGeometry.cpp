/*
 * Tells by the sign of a cross product on which side of a line a point lies, and builds the test
 * of two lines on that. Integers are 64 bits wide here, and coordinates must be small enough for a
 * product of three distances. Distances use a rough root on purpose.
 */
#include "older/world/map/LineGeometry.h"

#include <bit>
#include <cmath>
#include <cstdlib>
#include <utility>

#include "older/world/map/MapGeometry.h"

namespace {

constexpr int kNearEnd = 3;
constexpr int kOnLine = 10;  // of the cross product

POINT operator-(POINT a, POINT b) { return {a.x - b.x, a.y - b.y}; }
int64_t cross(POINT a, POINT b) { return a.x * b.y - a.y * b.x; }
bool isNear(POINT a, POINT b) { return std::abs(a.x - b.x) <= kNearEnd && std::abs(a.y - b.y) <= kNearEnd; }

// Of the middle of 128 steps between two powers of 2. Maps were made to be sorted with it.
float coarseRoot(float square) {
  // Keeps 7 bits of the fraction and sets the next one. 10000 becomes 9984 + 32 = 10016 with the
  // root 100.08, so a point 10 away from a line of length 100 gets distance 9.
  const uint32_t step = std::bit_cast<uint32_t>(square) & 0xFFFF0000;
  return std::sqrt(std::bit_cast<float>(step | 0x8000));
}

}  // namespace

Side SM_Relation_PointLine(POINT point, POINT start, POINT end) {
  if (isNear(point, start) || isNear(point, end)) return Side::On;
  // The sign has a meaning only from left to right: for (0, 0) to (100, 0), the point (50, 10)
  // gives 1000, which is `Near`. A vertical line keeps the order of its ends.
  if (end.x < start.x) std::swap(start, end);
  const int64_t turn = cross(start - point, end - point);
  if (std::abs(turn) <= kOnLine) return Side::On;
  return turn > 0 ? Side::Near : Side::Far;
}

Side SM_Relation_LineLine_CheckCut(POINT start, POINT end, POINT lineStart, POINT lineEnd, POINT& cut) {
  const Side first = SM_Relation_PointLine(start, lineStart, lineEnd);
  const Side second = SM_Relation_PointLine(end, lineStart, lineEnd);
  // An end on the line doesn't count, so the other end decides.
  if (first == second || second == Side::On) return first;
  if (first == Side::On) return second;
  const POINT along = end - start, p = lineStart - start, q = lineEnd - start;
  const int64_t divisor = cross(q - p, along);
  const int64_t share = cross(q, p);
  // Multiplies before it divides, to lose less in integers. The other line counts as endless, so
  // the cut may lie beyond its ends.
  cut =
      divisor == 0 ? start : POINT{start.x + share * along.x / divisor, start.y + share * along.y / divisor};
  return Side::Crossing;
}

int SM_Distance_PointLine(POINT point, POINT start, POINT end) {
  const POINT along = end - start;
  const int64_t square = along.x * along.x + along.y * along.y;
  if (square == 0) return 0;
  return static_cast<int>(static_cast<float>(std::abs(cross(end - point, start - point))) /
                          coarseRoot(static_cast<float>(square)));
}

bool SM_IsPointOnLine(POINT start, POINT end, POINT point) {
  if (start.x == end.x) return start.x != 0 && (start.y != end.y || point.y == start.y);
  const int64_t y = start.y + (end.y - start.y) * (point.x - start.x) / (end.x - start.x);
  return (y - point.y) * (y - point.y) < 5;
}

void SM_GetPointFromFloatSting32(const char* text, float& x, float& y, float& z) {
  for (float* const value : {&x, &y, &z}) {
    char* end = nullptr;
    *value = text ? std::strtof(text, &end) * map::kCell : 0;
    // An empty place gives 0 and reading goes on: "1,,3" becomes 32, 0, 96.
    text = end && *end == ',' ? end + 1 : nullptr;
  }
}
