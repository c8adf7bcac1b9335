#pragma once
#include <array>

#include "engine/engine.h"

// The two slots that show the worn make-to boxes. A tap opens a menu to use the box or take it off.
class MakeToSlots {
 public:
  explicit MakeToSlots(Node& hud);
  void refreshMakeToSlots();
  void showMakeToSlotMenu(int slot);  // closes the menu if it is open
  void closeMakeToSlotMenu();

 private:
  static constexpr int kCount = 2;

  Node& m_hud;
  std::array<Sprite*, kCount> m_slots{};
  Panel* m_catcher = nullptr;  // covers the screen and holds the menu
};
