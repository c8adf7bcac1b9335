/*
 * Gives the shared skill window its pictures and positions, and overrides two of its hooks: the
 * colour of a level, and the description opened beside a skill. The callback at the end keeps one
 * window in its slot: it raises the one that is open and creates another only when there is none.
 */
#include "older/windows/vn/skills/KuiskillVN.h"

#include "core/UiSound.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/windows/vn/skills/KuiSkilldescVN.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/skills/SkillRequests.h"

namespace {

using namespace panelSize;
constexpr PanelPlace kClose{W / 2, 17}, kName{210, 40}, kPoints{99, 47};

// Ten cells to a row, each row 48 lower: index 23 is column 3, row 2, so x = 9 + 111 = 120 and y =
// H - 75 - 96 = H - 171.
PanelPlace cellAt(int index) {
  constexpr int kColumns = 10;
  const int column = index % kColumns, row = index / kColumns;
  return {9 + 37 * static_cast<float>(column), H - 75 - 48 * static_cast<float>(row)};
}

}  // namespace

KuiskillVN* KuiskillVN::create() {
  return make<KuiskillVN>(Style{.panel = "\\ui\\skill\\skillbox.spr",
                                .closePicture = "\\ui\\item\\btn_close_big.spr",
                                .close = kClose,
                                .points = kPoints,
                                .name = kName,
                                .cell = 33,
                                .cellAt = cellAt,
                                .levelOffset = {-1, -16},
                                .centersLevel = true});
}

engine::Color3B KuiskillVN::levelColor(const KUiSkillData& skill) const {
  constexpr engine::Color3B kAdded{78, 124, 255};
  return ask(query::AddedSkillLevel{skill.id}) > 0 ? kAdded : kWhite;
}

Node* KuiskillVN::describe(const KUiSkillData& skill, Rect beside) const {
  return KuiSkilldescVN::create(viewOfSkill(skill.id, skill.level, false), beside);
}

void KgameWorldVN::mSkillsCallback(Node*) {
  UiSoundPlay_Ui(kClickSound);
  if (Node* const window = dialog(slot::kSkills)) return window->bringToFront();
  open(slot::kSkills, KuiskillVN::create());
}
