#pragma once
#include <vector>

#include "older/windows/kit/OlderDialog.h"
#include "older/world/skills/KSkillList.h"

// A small pad of skills beside the main attack. Those of the left hand can become the main attack; the others
// are only described.
class KuiSortSkill : public OlderDialog {
 public:
  enum Side { Left = 1, Right = 2 };
  static KuiSortSkill* create(Side);  // null without a skill

  bool init(Side);

 protected:
  void touchedBeside(const Touch&) override { buttonCallBackFunc(); }

 private:
  void skillCallback(const Node& item, const KUiSkillData&);

  Side m_side = Left;
  WeakPtr<Sprite> m_mask;
  WeakPtr<Node> m_description;
};
