#pragma once
#include "engine/engine.h"

// Drags a panel by any point on it. The held point stays on the screen, so the panel can't be lost outside
// it.
class PanelDrag {
 public:
  bool begin(Node* panel, const Touch&);  // false: the touch isn't on the panel, or it isn't shown
  void move(const Touch&);
  void end() { m_panel = nullptr; }
  void end(Vec2 home);  // a panel that was dropped with its position outside the screen goes back there

 private:
  WeakPtr<Node> m_panel;
  Vec2 m_offset;  // from the touch to the panel's position
};
