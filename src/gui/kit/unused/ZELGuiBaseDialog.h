#pragma once
#include "engine/engine.h"

// A minimal dialog made in code: a background picture, a close button and a line of text at its center.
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
