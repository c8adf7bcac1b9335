#pragma once
#include "engine/engine.h"

// A background with a text and a key that closes it.
class ZELGuiBaseDialog : public Panel {
 public:
  bool init();
  void Show() { setVisible(true); }
  void Close() { setVisible(false); }

 protected:
  Label* m_centerText = nullptr;
  Button* m_closeButton = nullptr;
  Sprite* m_background = nullptr;  // null if its picture is missing
};
