#pragma once
// The place of a moving object in the scene's painting order. Whoever is drawn owns its leaf; when that is
// destroyed it leaves the order by itself.
#include <cstdint>
#include <memory>

#include "core/Rect.h"

class KIpotBranch;
struct KIpotBuildinObj;

// What stands in the painting order: a building or a moving object.
struct KIpotRuntimeObj {
  enum class Kind : uint8_t { Building, Moving };
  explicit KIpotRuntimeObj(Kind what) : kind(what) {}

  const Kind kind;
  KIpotRuntimeObj* next = nullptr;
  KIpotRuntimeObj* before = nullptr;  // painted just before this one
  KIpotRuntimeObj* after = nullptr;   // and just after it
  POINT point;                        // map units
};

struct KIpotLeaf : KIpotRuntimeObj {
  KIpotLeaf() : KIpotRuntimeObj(Kind::Moving) {}
  ~KIpotLeaf() { Pluck(); }
  KIpotLeaf(const KIpotLeaf&) = delete;
  KIpotLeaf& operator=(const KIpotLeaf&) = delete;

  void Pluck();  // takes it out of the order

  unsigned descriptor = 0;  // what it is, see SceneObject
  int id = 0;               // its slot in the pool
  int param = 0;
  int layers = 0;                      // of SceneLayer
  KIpotRuntimeObj** holder = nullptr;  // the link that leads to this leaf; null: in no list
};
using SceneLeaf = std::unique_ptr<KIpotLeaf>;  // null: not in view

namespace SceneObject {  // descriptors
inline constexpr unsigned kObject = 3, kNpc = 6, kMissile = 9;
constexpr unsigned blur(int copy) {
  return static_cast<unsigned>(copy + 1) * 65536 + 8;
}  // copies 0 to 6 of an NPC
}  // namespace SceneObject

namespace SceneLayer {  // bits: under everything, among the buildings, over them
inline constexpr int kGround = 1, kObjects = 2, kAbove = 4;
}
