#pragma once
#include <array>

#include "older/windows/skills/KuiSkilldesc.h"

// The edition's description of a skill, with keys that put it on the main attack or on a skill key, choose
// how it finds its target there, and spend a point on it.
class KuiSkilldescVN : public KuiSkilldesc {
 public:
  static KuiSkilldescVN* create(const SkillView&, Rect beside);

  bool init(const SkillView&, Rect beside);
  void renew(const SkillView&) override;

 private:
  std::vector<ItemLine> linesOf(const SkillView& view) const override { return describeSkillVN(view); }
  float letters() const override;
  OlderButton* addKey(const std::string& sprite, const char* name, void (KuiSkilldescVN::*pressed)());
  void addTargetModes();
  void addGround(Panel*, float height);  // behind the next keys below
  void makeRoom(Rect beside);
  void mainCallBackFunc();
  void extraCallBackFunc();
  void addPointCallBackFunc();
  void touchValueToggle(size_t mode);
  std::string icon() const;
  void refresh();  // after a change of its keys

  SkillView m_skill;
  Size m_keys;  // what they cover below the text
  float m_rowHeight = 0;
  std::array<WeakPtr<CheckBox>, 4> m_modes;
  int m_targetMode = 0;
};
