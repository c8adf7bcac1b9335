/*
 * Builds a popup from a background, an icon, texts and a row of keys. init must have succeeded
 * before the other methods are used, as they measure the panel. A pressed key reports its tag to
 * the function given by setCallbackFunc and then closes the popup.
 */
#include "legacy/ui/kit/uiskill.h"

#include "legacy/ui/kit/Markup.h"
#include "legacy/ui/kit/SprFrame.h"
#include "world/shell/CoreShell.h"
#include "world/shell/Globals.h"
#include "world/skills/KSkillList.h"
#include "world/skills/KSkillManager.h"

bool uiskill::init(const std::string& background) {
  if (!OlderDialog::init({.panel = background})) return false;
  Sprite* const icon = Sprite::create();
  icon->setAnchor({0, 0});
  panel().add(icon, {panel().size().width / 2, panel().size().height / 2}, 100);
  std::array<KUiSkillData, KSkillList::kWindowSkills> skills;
  const int count = query(Query::Skills, skills.data());
  for (int i = 0; i < count; ++i) {
    const ISkill* const known = g_SkillManager->GetSkill(skills[static_cast<size_t>(i)].id, 1);
    // Unknown skills are passed over, but a missing icon picture ends the search. Each picture
    // found replaces the one before, so the last one set stays.
    if (!known) continue;
    const std::string frame = sprFrame(known->getIconPath(), 0);
    if (frame.empty()) break;
    icon->setPicture(frame);
  }
  return true;
}

void uiskill::setTitle(const std::string& text, float letters) {
  addText(text, {panel().size().width / 2, panel().size().height - 35}, letters);
}

void uiskill::setContentText(const std::string& text, float letters, float side, float top) {
  const Size size = panel().size();
  // The side margin counts twice and the top one once: a panel of 400 by 300 with side 30 and top
  // 80 leaves 340 by 220.
  addText(text, {size.width / 2, size.height / 2}, letters)
      ->setArea({size.width - 2 * side, size.height - top});
}

bool uiskill::addButton(const std::string& normal, const std::string& selected, const std::string& title,
                        int tag) {
  Button* const key = Button::create(normal, selected);
  key->setTitle(title, olderText({0, 0, 0}, 20));
  key->whenClicked([this, tag] {
    // The function is looked up at the press, so it may be set after the keys are added. It runs
    // before the popup closes.
    if (m_pressed) m_pressed(tag);
    buttonCallBackFunc();
  });
  const Vec2 middle{panel().size().width / 2, panel().size().height / 2};
  m_keys.push_back(panel().add(key, middle, 1));
  engine::lineUp(m_keys, false, 10);  // beside each other, where the first one stood
  for (Node* const each : m_keys) each->setPosition(each->position() + middle);
  return true;
}
