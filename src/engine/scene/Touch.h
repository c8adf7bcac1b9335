#pragma once
#include <functional>

#include "engine/base/Geometry.h"

namespace engine {

class Node;

struct Touch {
  int id;                  // the finger; the mouse is 0
  Vec2 at, before, start;  // world points
};
enum class TouchPhase { Began, Moved, Ended, Cancelled };  // 0 to 3

// Touches follow what is on the screen. Listeners are asked front to back as last drawn, global z included:
// children before their parent, those with z < 0 after it, a node's newest listener first, and the scene's
// own last of all. A node that is hidden, was not drawn or is off stage is not asked; opacity does not
// matter. Each touch is dispatched separately.
// A claimed touch stays with its listener, even when the node is hidden or the touch moves off it. When the
// node leaves the stage it gets no more events; if it is still alive, "cancelled" comes at the end of the
// frame.
struct TouchListener {
  // return true to claim the touch and get the calls below
  std::function<bool(const Touch&)> began;
  std::function<void(const Touch&)> moved = {}, ended = {};  // ended: lifted anywhere
  std::function<void(const Touch&)> cancelled = {};  // ended without a release (background, node removed)
  bool swallow = true;                               // a claimed touch goes to nobody below
  bool enabled = true;
  bool first = false;  // asked before all others
  // Where it takes touches, if that isn't its own node: a part of it, or what it covers altogether. A layer's
  // listener without one counts as the ground, see `Touches`.
  const Node* area = nullptr;
};

}  // namespace engine
