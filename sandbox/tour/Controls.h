#pragma once
// What is on the screen, for players that choose by themselves.
#include <map>

#include "engine/engine.h"
#include "sandbox/tour/Player.h"

namespace tour {

struct Control {
  const engine::Node* node;
  engine::Vec2 center;
  std::string label;  // its text, name or number, for reports
};

// Those of the running scene, the frontmost last. The children of `world` are no controls; may be null.
std::vector<Control> controlsOnScreen(const engine::Node* world);
std::string labelOf(const engine::Node&);
std::string textAt(engine::Vec2, const engine::Node* world);  // the frontmost text there, or nothing

// Presses all that closes a window, as long as something can be pressed.
void closeWindows(Player&);

// What a node draws, as a number, to see what changes. A new node differs from a former one at its address.
struct Look {
  engine::WeakPtr<const engine::Node> node;
  size_t drawn = 0;
  bool operator==(const Look& other) const { return node.get() == other.node.get() && drawn == other.drawn; }
};
using Looks = std::map<const engine::Node*, Look>;  // of each shown node
Looks looksOfControls(const engine::Node* world);

}  // namespace tour
