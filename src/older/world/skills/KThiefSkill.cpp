/*
 * Implements robbing, a skill with one object for all levels whose settings come from a single
 * table row. LoadSetting has to run before use. DoSkill starts the act on a character: it stores
 * the target, shows the effects and blocks further commands. OnSkill then carries it on from the
 * stored target, sets the waiting time and lets commands through again once the frame count is 0.
 */
#include "older/world/skills/KThiefSkill.h"

#include <algorithm>
#include <cstring>

#include "core/files/Paths.h"
#include "core/packs/KPakFile.h"
#include "core/settings/KTabFile.h"
#include "core/text/Strings.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KMissle.h"

namespace {

constexpr int kSmallestRadius = 30;

}  // namespace

KThiefSkill::KThiefSkill() = default;
KThiefSkill::~KThiefSkill() = default;

int KThiefSkill::LoadSetting(const char* file) {
  KTabFile table;
  if (!file || !table.Load(file)) return 0;
  const auto number = [&](const char* column, int absent) {
    int value = absent;
    table.GetInteger(2, column, absent, &value);
    return value;
  };
  // Sizes passed here must not exceed the 300 bytes of the buffer. strnlen keeps the copy within
  // the size even if the text fills it without a closing zero.
  const auto text = [&](const char* column, const char* absent, uint32_t size) {
    char value[300];
    table.GetString(2, column, absent, value, size);
    return std::string(value, strnlen(value, size));
  };
  TargetEnemy = number("TargetEnemy", 1) > 0;
  TargetAlly = number("TargetAlly", 1) > 0;
  TargetObj = number("TargetObj", 0) > 0;
  CostUsePrecent = number("CostUsePrecent", 1) > 0;
  AttackRadius = number("AttackRadius", 100);
  TimePerCast = number("TimePerCast", 100);
  SkillCostType = number("SkillCostType", 0);
  ThiefPercent = number("ThiefPercent", 30);
  Cost = number("Cost", 50);
  ThiefStyle = number("ThiefStyle", 0);
  SkillName = text("SkillName", "", 50);
  SkillIcon = text("SkillIcon", "\\spr\\skill\\icon_steal.spr", 100);
  Desc = text("Desc", "", 300);
  TargetMovie = text("TargetMovie", "", 200);
  TargetMovieInfo = text("TargetMovieInfo", "1,1,1", 20);
  SkillSound = text("SkillSound", "", 200);
  Movie = text("Movie", "", 200);
  constexpr int kNeedsFile = 5;
  // With this style Param1 names a file and only records whether it could be opened, as 1 or 0;
  // with the others it is the number itself.
  if (ThiefStyle == kNeedsFile) {
    std::string name = text("Param1", "", 200);
    g_StrLower(name.data());
    KPakFile param;
    Param1 = !name.empty() && param.Open(name.c_str());
  } else {
    Param1 = number("Param1", 0);
  }
  return 1;
}

int KThiefSkill::CanCastSkill(int npc, int& param1, int& param2) const {
  if (!NewCanCastSkill(npc, param1, param2)) return 0;
  // NewCanCastSkill has already made sure that param2 is a slot, so it must stay in front of this
  // access.
  const KNpc& target = Npc[param2];
  if (target.m_Index < 1 || Npc[npc].m_Index < 1 || target.m_Camp == 0 || target.m_Camp == 6) return 0;
  // The edge counts as within reach: with a radius of 100, a distance of 100 passes and 101 fails.
  return NpcSet->GetDistance(npc, param2) <= AttackRadius;
}

int KThiefSkill::NewCanCastSkill(int, int param1, int param2) const {
  return param1 == -1 && Npc->isSlot(param2);
}

int KThiefSkill::GetSkillCost(const KNpc* npc) const {
  if (!CostUsePrecent) return Cost;
  return !npc || npc->m_Index > 0 ? 100 : 1;
}

int KThiefSkill::ChangeAttackRadius(int change) {
  // The radius never falls below 30: 100 changed by -80 gives 30, not 20. The change holds for all
  // who use this shared object.
  return AttackRadius = std::max(AttackRadius + change, kSmallestRadius);
}

void KThiefSkill::DrawSkillIcon(int x, int y, int, int, int) {
  if (SkillIcon.empty()) return;
  m_IconImage = {};
  m_IconImage.oPosition = {x, y, 0};
  m_IconImage.szImage = SkillIcon;
}

int KThiefSkill::DoSkill(KNpc* npc, int param1, int param2) {
  if (!npc || param1 != -1 || param2 < 1) return 0;
  // OnSkill reads the target from these two fields, since it gets only the character.
  npc->m_SkillParam1 = param1;
  npc->m_SkillParam2 = param2;
  npc->m_FrameCount = npc->m_CastFrames;
  if (!Movie.empty()) npc->SetSpecialSpr(Movie.c_str());
  npc->m_Action = Motion::kStand;
  const TMissleForShow show{.npc = param2, .launcher = npc->m_Index};
  KMissle::CreateMissleForShow(TargetMovie.c_str(), TargetMovieInfo.c_str(), SkillSound.c_str(), &show);
  npc->m_CurFrame = 0;
  npc->m_Doing = Doing::kThiefSkill;
  // Commands stay blocked until OnSkill finds the frame count at 0.
  npc->m_FreeForCommand = 0;
  return 1;
}

int KThiefSkill::OnSkill(KNpc* npc) {
  if (!npc) return 0;
  npc->m_DataRes.SetBlur(0);
  const int x = npc->m_SkillParam1, y = npc->m_SkillParam2;
  // A target that has no region any more starts no waiting time.
  const bool hasTarget = x != -1 || (y > 0 && Npc[y].m_RegionIdx >= 0);
  // Only a player's character has to wait. Each such call sets the time anew, so the wait counts
  // from the last one.
  if (hasTarget && npc->m_PlayerIdx >= 0 && y >= 0 && y < Npc->kSize)
    npc->m_SkillList.SetNextCastTimeByIndex(npc->m_ActiveSkillIdx,
                                            SubWorld->m_dwCurrentTime + static_cast<uint32_t>(TimePerCast));
  if (npc->m_FrameCount == 0) npc->m_FreeForCommand = 1;
  return 1;
}
