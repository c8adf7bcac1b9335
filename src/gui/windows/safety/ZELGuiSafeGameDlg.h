#pragma once
#include <array>

#include "gui/kit/ZELGuiDialog.h"

// Manages the asset protection. It only collects codes and sends requests; what it shows comes from
// ZELSafetyUser. The manager opens it only while that feature is enabled.
class ZELGuiSafeGameDlg : public ZELGuiDialog {
 public:
  static ZELGuiSafeGameDlg* create() { return make<ZELGuiSafeGameDlg>(); }
  bool init();
  void refreshState();

  void onOpenSafety();
  void onTempUnlock();
  void onChangeCode();
  void onCancelSafety();
  void onSaveDetail();

 private:
  Label* m_statusText = nullptr;
  Button* m_enableButton = nullptr;
  Button* m_tempUnlockButton = nullptr;
  Button* m_changeCodeButton = nullptr;
  Button* m_cancelButton = nullptr;
  std::array<CheckBox*, 3> m_actionBoxes{};  // box i is bit i of the protection flags
  CheckBox* m_savingBoxBox = nullptr;
};
