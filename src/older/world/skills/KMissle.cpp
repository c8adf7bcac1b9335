/*
 * Takes missiles out of the world, finds where they are drawn and hangs effects on them. The
 * effects wait in m_Res.m_SpecialList until Paint has m_Res.Draw show them with the body. Remove
 * is the whole way out: the region lets go of the missile, then MissleSet calls Release and frees
 * the slot. CreateMissleForShow borrows a slot from the same set for an effect without flight.
 */
#include "older/world/skills/KMissle.h"

#include <algorithm>

#include "older/world/figures/KNpc.h"
#include "older/world/map/Directions.h"
#include "older/world/map/KRegion.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KMissleSet.h"
#include "older/world/skills/KSkillSpecial.h"

KMissle::KMissle() = default;
KMissle::~KMissle() = default;

int KMissle::Init(int, int, int, int, int) { return m_Res.Init(); }

void KMissle::Release() {
  g_ScenePlace->RemoveObject(SceneObject::kMissile, m_SlotIndex, m_SceneNode);
  m_Res.Clear();
  m_LastHitNpc = m_FollowTarget = 0;
  // Last, because RemoveObject above still needs the slot number.
  m_SlotIndex = -1;
}

int KMissle::Remove() {
  if (m_SlotIndex < 0) return 0;
  // Must come before MissleSet->Remove, which resets m_SlotIndex to -1 through Release.
  if (m_SubWorldIdx >= 0 && m_RegionIdx >= 0) SubWorld->region(m_RegionIdx).RemoveMissle(m_SlotIndex);
  MissleSet->Remove(m_SlotIndex);
  return 1;
}

void KMissle::GetMpsPos(int* x, int* y) const {
  SubWorld->NewMap2Mps(m_RegionIdx, m_MapX, m_MapY, m_OffX, m_OffY, *x, *y);
}

void KMissle::GetLightInfo(KLightInfo* info) const {
  if (!info) return;
  GetMpsPos(&info->x, &info->y);
  info->z = m_Height;
  // Keeps each channel within its 8 bits, so that none spills into its neighbour: 255, 128, 0
  // gives 0xFFFF8000.
  const auto byte = [](int value) { return static_cast<uint32_t>(value) & 255; };
  info->color = 0xFF000000 | byte(m_RedLum) << 16 | byte(m_GreenLum) << 8 | byte(m_BlueLum);
  info->radius = m_LightRadius;
}

void KMissle::Paint() {
  if (m_SlotIndex < 1) return;
  int x = 0, y = 0;
  GetMpsPos(&x, &y);
  // With vertical acceleration the picture follows the current vector; a negative index becomes
  // direction 0.
  const int dir = m_Zacc ? std::max(g_GetNewDirIndex(m_DirX, m_DirY), 0) : m_Dir;
  // Passing MissleWaits leaves out the body, so only effects appear. Times count from the start of
  // flight: a life of 40, a start at 10 and an age of 25 give tick 15 of 30.
  m_Res.Draw(m_OnlyShown ? MissleWaits : m_Status, x, y, m_Height, dir, m_LifeTime - m_StartFrame,
             m_CurrentFrame - m_StartFrame);
}

int KMissle::CreateSpecialEffect(eMissleStatus state, int x, int y, int z, int npc) {
  const KMissleResEntry& look = m_Res.entry(state);
  if (look.image.empty()) return 0;
  const bool follows = Npc->isSlot(npc);
  if (follows) {  // one for each character
    for (const KNode* node = m_Res.m_SpecialList.GetHead(); node; node = node->GetNext()) {
      const KSkillSpecial& other = static_cast<const KSkillSpecialNode*>(node)->m_Special;
      // The server's id is compared, not the slot, since a slot may since hold someone else. The
      // state doesn't matter: one running effect refuses the next on that character.
      if (other.m_nNpc && other.m_dwNpcId == Npc[npc].m_ID) return 0;
    }
  }
  constexpr int kAbove = 5, kInterval = 50;
  auto* const node = new KSkillSpecialNode;
  m_Res.m_SpecialList.AddTail(node);
  KSkillSpecial& effect = node->m_Special;
  effect.m_nMissle = m_SlotIndex;
  effect.m_nState = state;
  effect.m_nX = x;
  effect.m_nY = y - kAbove;
  effect.m_nZ = z;
  if (follows) {  // it goes on at the character when the missile has ended
    effect.m_nNpc = npc;
    effect.m_dwNpcId = Npc[npc].m_ID;
    Npc[npc].m_DataRes.SetFrameSpr(look.image.c_str(), x, y - kAbove, z, kInterval);
  }
  effect.m_nStartTick = g_SubWorldSet->GetGameTime();
  // look.frames covers all directions, but only one is played: 64 frames at 2 ticks in 16
  // directions last 8 ticks.
  effect.m_nEndTick =
      effect.m_nStartTick + static_cast<uint32_t>(look.frames * look.interval / look.directions);
  // From 64 directions to those of the image: with 16, a start direction of 20 becomes 5.
  effect.m_nDir = look.directions * m_StartDir / 64;
  effect.Init();
  effect.SetFrameSpr(look.image, x, y - kAbove, z, kInterval);
  effect.m_Spr.SetCurDir(effect.m_nDir);
  return 1;
}

int KMissle::CreateMissleForShow(const char* image, const char* info, const char* sound,
                                 const TMissleForShow* show) {
  if (!image || !show || !*image) return 0;
  int x = show->x, y = show->y;
  if (show->npc > 0) Npc[show->npc].GetMpsPos(&x, &y);
  const KNpc& player = Player[1].npc();
  const int slot = MissleSet->Add(player.m_SubWorldIdx, x, y);
  // No slot was free, or the point lies off the map.
  if (slot < 1) return 0;
  KMissle& m = Missle[slot];
  m.m_OnlyShown = true;
  m.m_Dir = m.m_StartDir = player.m_Dir;
  m.m_LaunchTime = static_cast<int>(g_SubWorldSet->GetGameTime());
  m.m_Launcher = show->launcher;
  m.m_LauncherId = Npc[show->launcher].m_ID;
  m.m_LifeTime = 1;
  m.m_CurrentFrame = m.m_Height = 0;
  // Drops what the slot's last user left. LoadResource then fills entries of the missile's own, so
  // a template's states stay untouched.
  m.m_Res.Clear();
  m.m_Res.LoadResource(MissleWaits, image, sound);
  m.m_Res.ownEntry(MissleWaits).readInfo(info ? info : "");
  m.CreateSpecialEffect(MissleWaits, x, y, 0, show->npc);
  return 1;
}
