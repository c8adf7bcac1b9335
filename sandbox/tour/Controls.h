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

// What each shown node draws, as a number, to see what changes.
using Looks = std::map<const engine::Node*, size_t>;
Looks looksOfControls(const engine::Node* world);

}  // namespace tour
