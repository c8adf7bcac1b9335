#pragma once
#include <string>

#include "engine/engine.h"

// Large, short-lived lines in the upper middle of the screen, at most three at a time.
class CenterMessages {
 public:
  explicit CenterMessages(Node& hud);
  void updateGate();  // every frame: messages are ignored for 5 s after the first call in this process
  bool isAllowed() const { return m_allowed; }
  void show(std::string text, Color3B, float seconds);

 private:
  Node* m_container;
  bool m_allowed = false;
};
