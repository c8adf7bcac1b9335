/*
 * Answers what windows ask about the skills of Player[1]. Both answers go through ownSkills and
 * read the character's list at the time of the call.
 */
#include "older/world/skills/SkillRequests.h"

#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

KSkillList& ownSkills() { return Player[1].npc().m_SkillList; }

}  // namespace

std::vector<KUiSkillData> query::answer(const Skills& wanted) {
  using enum query::Skills::Which;
  const KSkillList& own = ownSkills();
  // The list functions write through a bare pointer, so the full room must exist beforehand;
  // resize then cuts it to the count returned.
  std::vector<KUiSkillData> list(KSkillList::kShortcutSkills);
  const int count = wanted.which == All          ? own.GetSkillSortList(list.data())
                    : wanted.which == ForLeftKey ? own.GetLeftSkillSortList(list.data())
                                                 : own.GetRightSkillSortList(list.data());
  list.resize(static_cast<size_t>(count));
  return list;
}
int query::answer(const AddedSkillLevel& wanted) {
  return ownSkills().entry(ownSkills().FindSame(wanted.skill)).nAddPoint;
}
