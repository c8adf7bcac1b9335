#pragma once
#include "gui/ZELGameGuiManager.h"

// Null if no window of this class is open.
template <class Window>
Window* openWindow() {
  return ZELGameGuiManager::getInstance()->window<Window>();
}
