#pragma once
#include <cstdint>

// One skill key as it is handed to the HUD.
struct HotkeySlot {
  uint32_t slot = 0;  // the HUD shows 0 to 6
  uint8_t type = 0;   // kShortcutSkill, or kShortcutNone for an empty key; other types get no icon
  uint32_t id = 0;
};
