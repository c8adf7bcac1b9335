/*
 * Five dialogs derive from one select dialog; apart from init, the methods they declare have empty
 * bodies, so calling them changes nothing.
 */
#pragma once
// List windows of the older interface. They add no behavior to their base.
#include "gui/popups/ZELGuiSelectDialog.h"

class ZELGuiShengxiaoDlg : public ZELGuiSelectDialog {
 public:
  void SHUAXIN() {}
};

class ZELGuiShengqiDlg : public ZELGuiSelectDialog {
 public:
  void SHUAXIN() {}
};

class ZELGuijingmaiDlg : public ZELGuiSelectDialog {
 public:
  void SHUAXIN() {}
};

class ZELGuiTouxianDlg : public ZELGuiSelectDialog {
 public:
  bool init() {
    // If the base fails to initialize, the dialog fails too and gets no label.
    if (!ZELGuiSelectDialog::init()) return false;
    addChild(Label::create("Level Up", {.size = 18, .font = "Arial"}));
    return true;
  }
  void SHUAXIN() {}
};

class ZELGuiUserInfo : public ZELGuiSelectDialog {
 public:
  void RefreshShowState() {}
  void SetHorseData(void*) {}
  void SetLevelNum(int) {}
};
