/*
 * Looks through the character's skills for an icon when the popup is made and lays it over the
 * popup's own pieces when that is shown.
 */
#include "older/windows/unused/uiskill.h"

#include "older/windows/kit/SprFrame.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkillManager.h"
#include "older/world/skills/SkillRequests.h"

namespace {

// Of the last skill that has one; "": none.
std::string lastSkillIcon() {
  std::string last;
  for (const KUiSkillData& skill : ask(query::Skills{})) {
    const ISkill* const known = g_SkillManager->GetSkill(skill.id, 1);
    // Skills that the manager doesn't know at level 1 are passed over.
    if (!known) continue;
    const std::string icon = sprFrame(known->getIconPath(), 0);
    if (icon.empty()) break;
    last = icon;
  }
  return last;
}

}  // namespace

bool uiskill::init(const std::string& background, bool isSprite) {
  if (!PopupLayer::init(background, isSprite)) return false;
  m_font = _language_FontPath;
  const std::string icon = lastSkillIcon();
  // Without an icon an empty sprite stands in, so `onEnter` has something to add.
  m_fight = icon.empty() ? Sprite::create() : Sprite::create(icon);
  m_fight->setAnchor({0, 0});
  return true;
}

void uiskill::onEnter() {
  PopupLayer::onEnter();
  // The base class places its pieces at orders 0 and 1, so 100 keeps the icon above them. The
  // check for a parent prevents a second adding when the popup is entered again.
  if (!m_fight->parent()) add(m_fight.get(), {size().width / 2, size().height / 2}, 100);
}
