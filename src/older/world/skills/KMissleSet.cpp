/*
 * Hands out the slots of Missle, and runs, paints and frees those in use. A slot moves from
 * m_FreeIdx to m_UseIdx in take and back in Remove. Slot 0 is never handed out, so results below 1
 * mean failure and 0 ends a walk through the list.
 */
#include "older/world/skills/KMissleSet.h"

#include "older/world/map/KRegion.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KMissle.h"

namespace {
constexpr int kSlots = decltype(Missle)::Object::kSize;
}

KMissleSet::KMissleSet() { Init(); }
KMissleSet::~KMissleSet() = default;

void KMissleSet::Init() {
  m_FreeIdx.Init(kSlots);
  m_UseIdx.Init(kSlots);
  for (int slot = kSlots - 1; slot > 0; --slot) m_FreeIdx.Insert(slot);
}

int KMissleSet::take(int slot, int subWorld) {
  KMissle& m = Missle[slot];
  // Resets only what the cast decides. The MissleSettings stay, and m_Height below is taken from
  // them.
  static_cast<MissleCast&>(m) = {};
  m.m_RegionNode.m_index = slot;
  m.m_SlotIndex = slot;
  m.m_SubWorldIdx = subWorld;
  m.m_Status = MissleWaits;
  m.m_Height = m.m_MissleHeight;
  m.m_LastHitNpc = 0;
  m.m_OnlyShown = false;
  m_FreeIdx.Remove(slot);
  m_UseIdx.Insert(slot);
  return slot;
}

int KMissleSet::Add(int subWorld, int x, int y) {
  const int slot = FindFree();
  if (subWorld < 0 || slot < 1) return -1;
  KMissle& m = Missle[slot];
  SubWorld->Mps2Map(x, y, m.m_RegionIdx, m.m_MapX, m.m_MapY, m.m_OffX, m.m_OffY);
  // The slot hasn't been taken yet, so it simply stays free.
  if (m.m_RegionIdx < 0) return -1;
  take(slot, subWorld);
  SubWorld->region(m.m_RegionIdx).AddMissle(slot);
  return slot;
}

int KMissleSet::Add(int subWorld, int region, int cellX, int cellY, int offX, int offY) {
  const int slot = FindFree();
  if (region < 0 || slot < 1) return -1;
  KMissle& m = Missle[slot];
  m.m_RegionIdx = region;
  m.m_MapX = cellX;
  m.m_MapY = cellY;
  m.m_OffX = offX;
  m.m_OffY = offY;
  return take(slot, subWorld);
}

int KMissleSet::CreateMissile(int, int, int, int, int subWorld, int x, int y, int) {
  // Gives 0 for success, not the slot.
  return Add(subWorld, x, y) > 0 ? 0 : -1;
}

void KMissleSet::Remove(int slot) {
  // A second Remove of the same slot ends here, so it can't enter the free list twice.
  if (slot < 1 || !m_UseIdx.IsLinked(slot)) return;
  Missle[slot].Release();
  m_UseIdx.Remove(slot);
  m_FreeIdx.Insert(slot);
}

int KMissleSet::Activate() {
  // Goes by number, not along the list, so missiles may end or start meanwhile. One started in a
  // higher slot runs in this same tick, one in a lower slot in the next.
  for (int slot = 1; slot < kSlots; ++slot)
    if (m_UseIdx.IsLinked(slot)) Missle[slot].Activate();
  return 1;
}

void KMissleSet::Draw() {
  for (int slot = 1; slot < kSlots; ++slot)
    if (m_UseIdx.IsLinked(slot)) Missle[slot].Paint();
}

// Each Remove unlinks the slot just read, so asking for the first one again moves on until 0.
void KMissleSet::ClearMissles() {
  while (const int slot = m_UseIdx.GetNext(0)) Missle[slot].Remove();
}
