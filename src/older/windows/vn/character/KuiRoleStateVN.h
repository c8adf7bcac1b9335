#pragma once
#include "older/windows/character/KuiRoleState.h"

// The character on one page. A tap on a base attribute asks how many points it shall get.
class KuiRoleStateVN : public KuiRoleState {
 public:
  static KuiRoleStateVN* create() { return make<KuiRoleStateVN>(); }
  bool init();
  void addDialogData() override;
  void BreathAttributeUpdate() override;

 private:
  void AddPointCallBack(int attribute, const char* title);
  void DoAddPointCallback(int attribute, uint32_t points);
  static void CheckBoxCallBackFunc(bool showsMask);

  WeakPtr<CheckBox> m_mask;
  bool m_isMasked = false;  // when last seen
};
