#pragma once
#include <string>

#include "engine/engine.h"

// The button beside the avatar that shows whom the player may attack, and its list of modes.
class PkModeButton {
 public:
  explicit PkModeButton(Node& hud);

  const Node* button() const { return m_button; }  // null without an avatar frame
  void setText(const std::string&);
  void togglePkModeList();
  void closePkModeList();
  static void sendPkModeChange(int mode);  // unless the player is in that mode

 private:
  void buildPkModeButton(const Node& frame, float scale);

  Node& m_hud;
  Button* m_button = nullptr;
  Label* m_label = nullptr;
  Panel* m_list = nullptr;  // covers the screen
};
