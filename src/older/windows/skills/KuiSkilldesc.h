#pragma once
#include "older/windows/kit/OlderDialog.h"
#include "older/world/skills/SkillLines.h"

// The description of a skill, beside its picture. The next touch closes it; it also reaches a key of the
// window.
class KuiSkilldesc : public OlderDialog {
 public:
  // `icon` is the picture's place on the screen. Null for an unknown skill.
  static KuiSkilldesc* create(const SkillView&, Rect icon);

  bool init(Rect icon, const std::vector<ItemLine>&, float letters = 0);
  // After a change of the skill. The keys stay, so that quick presses on one all count.
  virtual void renew(const SkillView&);

 protected:
  // Nearly opaque: the window's own texts and pictures lie below.
  static constexpr Color4B kBackground{0, 30, 19, 225};
  void touchedBeside(const Touch&) override { buttonCallBackFunc(); }
  void write(const std::vector<ItemLine>&, float letters);

 private:
  bool coversAt(Vec2) const;

  WeakPtr<Node> m_text;
};

// What the world knows about a skill of the local player.
SkillView viewOfSkill(int skill, int level, bool fromKeys);
