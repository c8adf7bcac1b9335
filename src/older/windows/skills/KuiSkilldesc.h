#pragma once
#include "older/windows/kit/OlderDialog.h"
#include "older/world/skills/SkillLines.h"

// The description of a skill, beside the window that shows it. The next touch closes it; it also reaches a
// key of the window, or another skill. Only the key that spends a point isn't pressed by it: otherwise,
// whoever presses that key twice would spend two points.
class KuiSkilldesc : public OlderDialog {
 public:
  // `beside` is what it doesn't cover if there is room, with the height at which it stands. Null for an
  // unknown skill.
  static KuiSkilldesc* create(const SkillView&, Rect beside);

  // Keeps room for the lines that a new skill gets with its first level.
  bool init(const SkillView&, Rect beside);
  // After a change of the skill. The keys stay, so that quick presses on one all count.
  virtual void renew(const SkillView&);

 protected:
  // Nearly opaque: the window's own texts and pictures lie below.
  static constexpr Color4B kBackground{0, 30, 19, 225};
  bool isOnPanel(Vec2) const override;
  void touchedBeside(const Touch&) override { buttonCallBackFunc(); }
  virtual std::vector<ItemLine> linesOf(const SkillView& view) const { return describeSkill(view); }
  virtual float letters() const { return 0; }  // their size; 0: the usual one

  float m_covered = 0;  // how much of the panel's lower end is below the screen or under keys

 private:
  WeakPtr<Node> m_text;
  float m_width = 0;  // longer lines wrap
};

// What the world knows about a skill of the local player.
SkillView viewOfSkill(int skill, int level, bool fromKeys);
