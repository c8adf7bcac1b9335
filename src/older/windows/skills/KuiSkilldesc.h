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

 protected:
  // Nearly opaque: the window's own texts and pictures lie below.
  static constexpr Color4B kBackground{0, 30, 19, 225};
  void touchedBeside(const Touch&) override { buttonCallBackFunc(); }

 private:
  bool coversAt(Vec2) const;
};

// What the world knows about a skill of the local player.
SkillView viewOfSkill(int skill, int level, bool fromKeys);
