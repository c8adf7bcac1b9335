/*
 * Copies a rectangle into every square it touches, so that a query has to read only the one square
 * of its point.
 */
#include "render/map/CoverIndex.h"

namespace {

// Rounds down, not towards zero: -10 belongs to bucket -1, where a plain cast would give 0.
int bucketOf(float coordinate) { return static_cast<int>(std::floor(coordinate / 256)); }

// The unsigned casts keep a negative row from spilling its sign bits over the column.
uint64_t bucketKey(int column, int row) {
  return uint64_t{static_cast<uint32_t>(column)} << 32 | static_cast<uint32_t>(row);
}

}  // namespace

void CoverIndex::add(const Rect& rect) {
  for (int column = bucketOf(rect.x); column <= bucketOf(rect.x + rect.width); ++column)
    for (int row = bucketOf(rect.y); row <= bucketOf(rect.y + rect.height); ++row)
      _coverBuckets[bucketKey(column, row)].push_back(rect);
}

bool CoverIndex::covers(Vec2 point) const {
  const auto bucket = _coverBuckets.find(bucketKey(bucketOf(point.x), bucketOf(point.y)));
  return bucket != _coverBuckets.end() && std::ranges::any_of(bucket->second, [&](const Rect& rect) {
           return point.x >= rect.x && point.x <= rect.x + rect.width && point.y >= rect.y &&
                  point.y <= rect.y + rect.height;
         });
}
