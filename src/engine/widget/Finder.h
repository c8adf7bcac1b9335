#pragma once
// Finds nodes as a player would see them. For tests and scripted play.
#include <string>

#include "engine/base/Geometry.h"

namespace engine {

class Button;
class Node;

// The frontmost node with this text, node name or picture name, else the frontmost whose text contains it.
// Null during a fade, or if there is none that is shown, on the screen, inside its clips, and not covered by
// a panel, dimmer or large picture.
Node* findOnScreen(const std::string& what);

// The same, but the node may be covered, scrolled away or off the screen.
Node* findShown(const std::string& what);

Button* buttonAround(Node*);  // which it is, or on which it lies; null: none

bool isUncovered(const Node&);  // its middle is on the screen, and nothing at all is drawn over it

std::string textOn(const Node&);  // its own: that of a label, a rich text or a field; else empty
std::string textsOnScreen();  // all that `findOnScreen` would find, one on each line; for failure messages

Vec2 centerOf(const Node&);  // in screen points
Rect screenAreaOf(const Node&);

// Whether the last press was taken by this node's window, and not by one above or below it, or by nobody.
bool tookLastPress(const Node&);

}  // namespace engine
