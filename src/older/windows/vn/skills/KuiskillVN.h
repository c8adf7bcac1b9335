/*
 * The skill window with its own colour for levels and its own skill description.
 */
#pragma once
#include "older/windows/skills/Kuiskill.h"

class KuiskillVN : public Kuiskill {
 public:
  static KuiskillVN* create();

 protected:
  engine::Color3B levelColor(const KUiSkillData&) const override;
  Node* describe(const KUiSkillData&, Rect beside) const override;
};
