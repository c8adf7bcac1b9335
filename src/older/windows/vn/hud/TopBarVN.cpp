/*
 * Lays out the player's bars and the rows of states for this edition: each create_() makes its
 * control and passes a filled-in description to the build() of the base class. The portrait is
 * added after that, because it goes onto the panel.
 */
#include "older/windows/vn/hud/TopBarVN.h"

#include "older/windows/login/ClientChoices.h"
#include "older/world/shell/ClientValues.h"

namespace {

// Of the character that was chosen at the login.
bool isWoman() {
  const int chosen = m_ClientChoices.nRole;
  // The choice indexes m_RoleList, so one outside it, such as -1, counts as a man and gets the
  // AvatarNam picture.
  if (chosen < 0 || chosen >= static_cast<int>(std::size(m_RoleList))) return false;
  return m_RoleList[chosen].isWoman != 0;
}

}  // namespace

KuiTopControlVN* KuiTopControlVN::create_(int) {
  const engine::TextStyle text{.size = 12, .outline = 1, .font = _language_FontPath};
  // A copy, so that the green text keeps the size, outline and font of the bars' text.
  engine::TextStyle green = text;
  green.color = kGreen;
  KuiTopControlVN* const control = make<KuiTopControlVN>();
  control->build({.panel = "ui_vn/KuiTopControl/rolestate.png",
                  .at = {10, 5},
                  .ground = 35,
                  .bars = {{{"ui_vn/KuiTopControl/blood.png", {72, 34}, {0, 40}},
                            {"ui_vn/KuiTopControl/mana.png", {72, 18}, {0, 24}},
                            {"ui_vn/KuiTopControl/stamina.png", {72, 2}, {0, 8}},
                            {nullptr, {}, {}}}},
                  .barText = text,
                  .level = {{117, 51},
                            {.size = 16, .color = kGreen, .outline = 1, .font = "fonts/number_16_w.fnt"},
                            true},
                  .extra = {{188, 51}, green, true}});
  Sprite* const portrait =
      Sprite::create(isWoman() ? "KuiTopControl/AvatarNu.png" : "KuiTopControl/AvatarNam.png");
  // Without its picture or without a panel the portrait is left out, and the control is returned
  // all the same.
  if (portrait->frame() && control->hasPanel()) control->panel().add(portrait, {35, 37}, 1);
  return control;
}

KuiStateSkillControlVN* KuiStateSkillControlVN::create_(int) {
  KuiStateSkillControlVN* const control = make<KuiStateSkillControlVN>();
  control->build({.at = {13, 87}, .columns = 10, .showsTime = true});
  return control;
}
