#pragma once
#include <string>

#include "engine/engine.h"

// Announcements in large letters. Each vanishes by itself, and a fourth one pushes out the first.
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
