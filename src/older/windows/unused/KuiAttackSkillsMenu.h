#pragma once
// The current map through a window in the shape of "mask.png". A touch lets the map blink.
#include "older/windows/kit/OlderDialog.h"

class KuiAttackSkillsMenu : public OlderDialog {
 public:
  static KuiAttackSkillsMenu* create() { return make<KuiAttackSkillsMenu>(); }  // null without the mask
  bool init();
  void addDialogData() override;

 private:
  void touchedBeside(const Touch&) override;

  WeakPtr<Node> m_window;
  WeakPtr<Sprite> m_map;
};
