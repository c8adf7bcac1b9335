#pragma once
#include <array>

#include "older/windows/skills/KuiSkilldesc.h"

// The edition's description of a skill, with keys that put it on the main attack or on a skill key, choose
// how it finds its target there, and spend a point on it.
class KuiSkilldescVN : public KuiSkilldesc {
 public:
  static KuiSkilldescVN* create(const SkillView&, Rect icon);

  bool init(const SkillView&, Rect icon);
  void renew(const SkillView&) override;

 private:
  Button* addKey(const std::string& sprite, const char* name, void (KuiSkilldescVN::*pressed)());
  void addTargetModes();
  void addGround(const Rect& place);  // behind the keys
  void keepOnScreen();
  void mainCallBackFunc();
  void extraCallBackFunc();
  void addPointCallBackFunc();
  void touchValueToggle(size_t mode);
  std::string icon() const;
  void refresh();  // after a change of its keys

  SkillView m_skill;
  float m_nextY = 0;  // of the next key, from the panel's lower edge
  std::array<WeakPtr<CheckBox>, 4> m_modes;
  int m_targetMode = 0;
};
