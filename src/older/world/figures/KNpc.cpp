/*
 * Resets a character's record and answers small questions about it, such as who it is, where it
 * stands and which character nearby has a given server id. Slot 0 and index 0 mean none
 * throughout.
 */
#include "older/world/figures/KNpc.h"

#include "older/world/figures/KNpcSet.h"
#include "older/world/looks/KNpcResList.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/Records.h"
#include "protocol/older/Figures.h"
#include "protocol/older/SendOlder.h"

KNpc::KNpc() = default;

KNpc::~KNpc() { m_StateSkillList.Delete(); }

void KNpc::ApplySynNpcInfo(uint32_t id) { sendOlder(AskFigureInfo{.npc = id}); }

// Sets back the inherited parts only. The slot number, skill lists and graphics are members of
// KNpc itself and keep their values.
void KNpc::Init() {
  static_cast<NpcIdentity&>(*this) = {};
  static_cast<NpcAttributes&>(*this) = {};
  static_cast<NpcStates&>(*this) = {};
  static_cast<NpcMotion&>(*this) = {};
  static_cast<NpcLook&>(*this) = {};
  static_cast<NpcServerValues&>(*this) = {};
}

void KNpc::Remove() {
  // Must come before the slot number is cleared, because the graphics are removed by it.
  RemoveRes();
  Init();
  m_Index = 0;
}

void KNpc::RemoveRes() { m_DataRes.Remove(m_Index); }

int KNpc::SetPlayerIdx(int player) {
  // The kind has to be set before this call, or the record isn't accepted as the local player.
  if (player != 1 || m_Kind != NpcKind::kPlayer) return 0;
  m_PlayerIdx = 1;
  return 1;
}

// Without the first test an empty record would match while the player has no character, as both
// numbers would be 0.
bool KNpc::IsPlayer() const { return m_Index > 0 && m_Index == Player[1].m_nNpcIndex; }

void KNpc::GetMpsPos(int* x, int* y, int* subWorld) const {
  SubWorld->NewMap2Mps(m_RegionIdx, m_MapX, m_MapY, m_OffX, m_OffY, *x, *y);
  if (subWorld) *subWorld = m_SubWorldIdx;
}

int KNpc::GetSkillLevel(int skill) const { return m_SkillList.GetLevel(skill); }

int KNpc::GetSkillID(int slot) const { return m_SkillList.entry(slot).nSkillId; }

bool KNpc::IsNpcSkillExist(int skill) const { return skill > 0 && m_SkillList.FindSame(skill) > 0; }

const std::string* KNpc::GetstrInfo(int key) const {
  const auto found = m_StrInfo.find(key);
  return found == m_StrInfo.end() ? nullptr : &found->second;
}

void KNpc::ClientShowMsg(const char* text) const { notify(notice::Text{{.text = text ? text : ""}}); }

// Looks in its own region first, then in the connected ones, where a negative entry means no
// neighbor. A character farther away gives 0.
int KNpc::SearchAroundID(uint32_t id) const {
  if (m_RegionIdx < 0) return 0;
  const KRegion& here = SubWorld->region(m_RegionIdx);
  if (const int npc = here.SearchNpc(id)) return npc;
  for (int neighbor : here.m_nConnectRegion) {
    if (neighbor < 0) continue;
    if (const int npc = SubWorld->region(neighbor).SearchNpc(id)) return npc;
  }
  return 0;
}

bool KNpc::CheckMaps(const char* column, int value) { return KNpcSet::CheckThisNpc(value, column); }

bool KNpc::CheckAllItem(const char* column, int genre, int detail, int particular) {
  const int item[] = {genre, detail, particular};
  return particular != -1 && KNpcSet::CheckForBit(item, column, 3);
}
