#pragma once
#include <functional>

#include "engine/base/Geometry.h"

namespace engine {

struct Touch {
  int id;                  // the finger; the mouse is 0
  Vec2 at, before, start;  // world points
};
enum class TouchPhase { Began, Moved, Ended, Cancelled };  // 0 to 3

// The player touches what he saw. Listeners are asked front to back as last drawn, global z included:
// children before their parent, those with z < 0 after it, of one node the newest first, the scene's own last
// of all. A node that is hidden, wasn't drawn or is off stage isn't asked; opacity doesn't matter. Every
// finger is asked for anew.
//
// A claimed touch stays with its listener, also when the node is hidden or the finger leaves it. When the
// node leaves the stage it hears no more of it; if it lives on, "cancelled" comes at the end of the frame.
struct TouchListener {
  std::function<bool(const Touch&)> began;                   // true: claimed; only then come the others
  std::function<void(const Touch&)> moved = {}, ended = {};  // ended: lifted anywhere
  std::function<void(const Touch&)> cancelled = {};  // never lifted (background, node gone): put things back
  bool swallow = true;                               // a claimed touch goes to nobody below
  bool enabled = true;
  bool whileHidden = false;  // reserved: has no effect yet
  bool first = false;        // asked before all others
};

}  // namespace engine
