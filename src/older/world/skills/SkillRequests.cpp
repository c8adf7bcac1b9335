#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Calls.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkillList.h"

namespace {

KSkillList& ownSkills() { return Player[1].npc().m_SkillList; }

int skills(KUiSkillData* out) { return ownSkills().GetSkillSortList(out); }
int leftSkills(KUiSkillData* out) { return ownSkills().GetLeftSkillSortList(out); }
int rightSkills(KUiSkillData* out) { return ownSkills().GetRightSkillSortList(out); }
int addedLevel(int skill) { return ownSkills().entry(ownSkills().FindSame(skill)).nAddPoint; }

constexpr CallRow kRows[] = {row<skills>(Query::Skills), row<leftSkills>(Query::LeftSkills),
                             row<rightSkills>(Query::RightSkills), row<addedLevel>(Query::AddedSkillLevel)};

}  // namespace

extern const std::span<const CallRow> kSkillRequests{};
extern const std::span<const CallRow> kSkillQueries = kRows;
