#pragma once
// Rectangles sorted into squares of 256 pixels, to find quickly whether any of them holds a point.
#include <unordered_map>
#include <vector>

#include "engine/engine.h"

class CoverIndex {
 public:
  void clear() { _coverBuckets.clear(); }
  void add(const Rect&);
  bool covers(Vec2) const;  // all edges count as inside

 private:
  std::unordered_map<uint64_t, std::vector<Rect>> _coverBuckets;
};
