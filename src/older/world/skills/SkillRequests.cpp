#include "older/world/skills/SkillRequests.h"

#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Calls.h"
#include "older/world/shell/Globals.h"

namespace {

KSkillList& ownSkills() { return Player[1].npc().m_SkillList; }

std::vector<KUiSkillData> skills(const query::Skills& wanted) {
  using enum query::Skills::Which;
  const KSkillList& own = ownSkills();
  std::vector<KUiSkillData> list(KSkillList::kShortcutSkills);
  const int count = wanted.which == All          ? own.GetSkillSortList(list.data())
                    : wanted.which == ForLeftKey ? own.GetLeftSkillSortList(list.data())
                                                 : own.GetRightSkillSortList(list.data());
  list.resize(static_cast<size_t>(count));
  return list;
}
int addedLevel(const query::AddedSkillLevel& wanted) {
  return ownSkills().entry(ownSkills().FindSame(wanted.skill)).nAddPoint;
}

constexpr AskRow kRows[] = {on<skills>(), on<addedLevel>()};

}  // namespace

extern const std::span<const AskRow> kSkillRequests = kRows;
