/*
 * Shows a pad of skill pictures for one hand and describes the one that is pressed. init collects
 * the skills that can be drawn before it makes the panel, because their number gives its size. A
 * press moves the mask, replaces the description and, on the left side only, sets the main attack.
 * The HUD's callback closes both pads before it opens one.
 */
#include "older/windows/skills/KuiSortSkill.h"

#include "core/UiSound.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/skills/KuiSkilldesc.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkillManager.h"
#include "older/world/skills/SkillRequests.h"

namespace {

using namespace panelSize;
constexpr PanelPlace kPad{W / 2 + 105, 100};  // on the screen
constexpr int kColumns = 3;
constexpr float kIcon = 36;

}  // namespace

KuiSortSkill* KuiSortSkill::create(Side side) { return make<KuiSortSkill>(side); }

bool KuiSortSkill::init(Side side) {
  m_side = side;
  std::vector<std::pair<KUiSkillData, std::string>> shown;  // with their pictures
  for (const KUiSkillData& skill :
       ask(query::Skills{side == Left ? query::Skills::ForLeftKey : query::Skills::ForRightKey})) {
    // Skills that the manager doesn't know or that have no picture are left out here, so they
    // leave no gaps in the pad.
    const ISkill* const known = g_SkillManager->GetSkill(skill.id, 1);
    if (!known) continue;
    std::string picture = sprFrame(known->getIconPath(), 0);
    if (!picture.empty()) shown.emplace_back(skill, std::move(picture));
  }
  if (shown.empty()) return false;
  // Rounds up: 7 skills need 3 rows.
  const size_t rows = (shown.size() + kColumns - 1) / kColumns;
  const Size pad{kColumns * kIcon, static_cast<float>(rows) * kIcon};
  if (!OlderDialog::init({.size = pad, .color = {112, 128, 144, 0}, .at = kPad, .anchor = {}})) return false;
  for (size_t i = 0; i < shown.size(); ++i) {
    const size_t column = i % kColumns, row = i / kColumns;
    // Gives the middle of a cell, with row 0 at the bottom. Skill 4 is in column 1, row 1, so its
    // middle is at 54, 54.
    const Vec2 at{(static_cast<float>(column) + 0.5f) * kIcon, (static_cast<float>(row) + 0.5f) * kIcon};
    Button* const item = panel().add(Button::create(shown[i].second), at, 1);
    item->setSize({kIcon, kIcon});
    item->setName("skill " + std::to_string(shown[i].first.id));
    // The skill is captured as a copy, because `shown` ends with init.
    item->whenClicked([this, item, skill = shown[i].first] { skillCallback(*item, skill); });
  }
  m_mask = panel().add(Sprite::create("sel_mask.png"), {}, 100);
  m_mask->setVisible(false);
  return true;
}

void KuiSortSkill::skillCallback(const Node& item, const KUiSkillData& skill) {
  if (m_description) m_description->removeFromParent();
  m_mask->setPosition(item.position());
  m_mask->setVisible(true);
  // The height is that of the pressed picture, but x is moved to half a picture left of the pad. A
  // description on the left thus leaves the whole pad free.
  Rect besidePad = getRect(&item);
  besidePad.x = panel().toWorld({}).x - besidePad.width / 2;
  m_description = add(KuiSkilldesc::create(viewOfSkill(skill.id, skill.level, true), besidePad), {}, 2);
  if (m_side == Left && g_GameWorld)
    g_GameWorld->setattackSprInfo(skill.id, static_cast<int>(skill.kind),
                                  g_SkillManager->GetSkill(skill.id, 1)->getIconPath().c_str(), true);
}

void KgameWorld::mianSortSillCallback(Node* sender) {
  UiSoundPlay_Ui(kClickSound);
  close(slot::kLeftSkills);
  close(slot::kRightSkills);
  // The sender's tag carries the side. Another tag, or no sender, opens the right pad.
  if (sender && sender->tag() == KuiSortSkill::Left) {
    open(slot::kLeftSkills, KuiSortSkill::create(KuiSortSkill::Left));
  } else {
    open(slot::kRightSkills, KuiSortSkill::create(KuiSortSkill::Right));
  }
}
