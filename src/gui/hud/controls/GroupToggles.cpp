/*
 * Makes each arrow a switch that turns by half a circle and shows or hides whole groups of the
 * HUD's nodes. Every click flips the toggle, copies the new state into KeptForNextEntry, which
 * lives outside this HUD, and then sets the groups' visibility.
 */
#include "gui/hud/controls/GroupToggles.h"

#include "core/Singleton.h"
#include "gui/KeptForNextEntry.h"
#include "gui/hud/HudParts.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/kit/DoubleClick.h"

GroupToggles::GroupToggles(ZELGuiMain& hud)
    : m_hud(hud),
      m_functions(attach("ShowHideGroup", &GroupToggles::toggleFunctionGroup)),
      m_top(attach("ShowHideGroup_top", &GroupToggles::toggleTopHeaderGroup)) {}

GroupToggles::Toggle GroupToggles::attach(const char* name, void (GroupToggles::*clicked)()) {
  auto* button = m_hud.child<Widget>(name);
  // Without its button the toggle stays empty, yet turn() still flips the state.
  if (!button) return {};
  button->whenClicked(kit::oncePerDoubleClick([this, clicked] { (this->*clicked)(); }));
  return {.button = button, .baseRotation = button->rotation()};
}

bool GroupToggles::Toggle::turn() {
  turned = !turned;
  // The angle is always worked out from the laid-out rotation, so repeated turns can't add up.
  if (button) button->setRotation(turned ? baseRotation + 180 : baseRotation);
  return turned;
}

void GroupToggles::showGroup(const char* label, bool shown) {
  for (Node* node : m_hud.group(label)) node->setVisible(shown);
}

void GroupToggles::toggleFunctionGroup() {
  const bool showsItems = singleton<KeptForNextEntry>().areItemKeysShown = m_functions.turn();
  showGroup(kFunctionGroup, !showsItems);
  showGroup(kShortcutGroup, showsItems);
  // The cells are redrawn as they appear, so they show current counts.
  if (showsItems) m_hud.refreshItemShortcuts();
}

void GroupToggles::toggleTopHeaderGroup() {
  const bool isFolded = singleton<KeptForNextEntry>().areTopKeysFolded = m_top.turn();
  showGroup(kTopGroup, !isFolded);
}
