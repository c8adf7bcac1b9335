#pragma once
#include <optional>

#include "engine/engine.h"

// The buttons for sitting and riding, whose pictures follow what the player does.
class PostureButtons {
 public:
  explicit PostureButtons(Node& hud);
  void onSitButtonClicked();
  void refreshSitButton();
  void refreshMountButton();

 private:
  Widget* m_sitButton;  // a button or a sprite
  Button* m_mountButton;
  std::optional<bool> m_shownSeated, m_shownRiding;
  std::optional<int64_t> m_lastSitRequestMs;
};
