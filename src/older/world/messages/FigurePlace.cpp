/*
 * Turns map units into a region slot, a cell and an offset, and moves characters from cell to
 * cell. leaveCell reads the old place from the record, so it has to run before that changes;
 * takeCell then writes the new cell but not the region, so AddRef counts in whatever region
 * m_RegionIdx names by then.
 */
#include "older/world/messages/FigurePlace.h"

#include "older/world/figures/KNpcSet.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/player/KPlayer.h"

std::optional<FigurePlace> figurePlaceAt(int x, int y) {
  FigurePlace place;
  SubWorld->Mps2Map(x, y, place.region, place.cellX, place.cellY, place.offX, place.offY);
  if (place.region < 0) return std::nullopt;
  return place;
}

void leaveCell(const KNpc& npc) {
  // The same condition as in takeCell: if the two differed, a cell's count would drift.
  if (npc.m_RegionIdx >= 0 && !npc.m_ClientOnly)
    SubWorld->region(npc.m_RegionIdx).DecRef(npc.m_MapX, npc.m_MapY, MOVE_OBJ_KIND::Npc);
}

void takeCell(KNpc& npc, const FigurePlace& place) {
  npc.m_MapX = place.cellX;
  npc.m_MapY = place.cellY;
  npc.m_OffX = place.offX;
  npc.m_OffY = place.offY;
  npc.GetMpsPos(&npc.m_HurtDesX, &npc.m_HurtDesY);  // a blow from before must not push him back there
  if (npc.m_RegionIdx >= 0 && !npc.m_ClientOnly)
    SubWorld->region(npc.m_RegionIdx).AddRef(npc.m_MapX, npc.m_MapY, MOVE_OBJ_KIND::Npc);
  // Not only in the next tick: frames and taps come before it.
  if (isOwnFigure(npc)) g_ScenePlace->FocusToPlayer();
}

KNpc* figureOf(uint32_t id) {
  const int slot = NpcSet->SearchID(id);
  return Npc->isSlot(slot) ? &Npc[slot] : nullptr;
}

// Index 0 is no figure, so two zeros don't match.
bool isOwnFigure(const KNpc& npc) { return npc.m_Index > 0 && npc.m_Index == Player[1].m_nNpcIndex; }

void stampRefresh(KNpc& npc) { npc.m_SyncSignal = static_cast<int>(SubWorld->m_dwCurrentTime); }
