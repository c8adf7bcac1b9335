#pragma once
#include <functional>

#include "engine/base/Geometry.h"

namespace engine {

struct Touch {
  int id;
  Vec2 at, before, start;  // world points
};
enum class TouchPhase { Began, Moved, Ended, Cancelled };  // 0 to 3
struct TouchListener {
  std::function<bool(const Touch&)> began;                   // true: claimed; only then come the others
  std::function<void(const Touch&)> moved = {}, ended = {};  // ended: lifted anywhere
  std::function<void(const Touch&)> cancelled = {};  // never lifted (background, node gone): put things back
  bool swallow = true;                               // a claimed touch goes to nobody below
  bool enabled = true;
  bool whileHidden = false;  // (later)
  bool first = false;        // asked before all others
};

}  // namespace engine
