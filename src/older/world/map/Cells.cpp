/*
 * Finds where a cell or an offset lies once it has left its region, and looks for characters
 * there. Offsets are carried into cells first and cells into neighboring regions after that, so
 * `carryOffset` ends in `carryCell`. Both work on a copy and write it back last, which leaves the
 * caller's place unchanged on failure.
 */
#include "older/world/map/Cells.h"

#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/KRegion.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/MapGeometry.h"
#include "older/world/shell/Globals.h"

namespace {

// Moves `cell` into 0 to `count` - 1.
bool carry(int& region, int& cell, int count, int before, int after) {
  // A region below 0 ends the loop before it could be used as a slot. With a count of 16, cell -1
  // becomes 15 in the region before, and 16 becomes 0 in the one after.
  while (region >= 0 && (cell < 0 || cell >= count)) {
    region = SubWorld->region(region).m_nConnectRegion[static_cast<size_t>(cell < 0 ? before : after)];
    cell += cell < 0 ? count : -count;
  }
  return region >= 0;
}

void carryAxis(int& cell, int& offset) {
  constexpr int kSize = map::kCell * 1024;
  while (offset < 0) {
    offset += kSize;
    --cell;
  }
  while (offset > kSize) {  // exactly at the border it stays
    offset -= kSize;
    ++cell;
  }
}

}  // namespace

bool carryCell(CellPlace& place) {
  CellPlace moved = place;
  if (!carry(moved.region, moved.x, map::kColumns, Neighbor::kLeft, Neighbor::kRight) ||
      !carry(moved.region, moved.y, map::kRows, Neighbor::kAbove, Neighbor::kBelow))
    return false;
  place = moved;
  return true;
}

bool carryOffset(CellPlace& place) {
  CellPlace moved = place;
  carryAxis(moved.x, moved.offsetX);
  carryAxis(moved.y, moved.offsetY);
  if (!carryCell(moved)) return false;
  place = moved;
  return true;
}

int targetInCell(const CellPlace& place, int launcher, int relationMask) {
  const KRegion& region = SubWorld->region(place.region);
  // Without a reference in the cell, the walk through the region's list is spared.
  if (!region.GetRef(place.x, place.y, MOVE_OBJ_KIND::Npc)) return 0;
  for (const KNode* node = region.m_NpcList.GetHead(); node; node = node->GetNext()) {
    const int slot = static_cast<const KIndexNode*>(node)->m_index;
    const KNpc& npc = Npc[slot];
    if (npc.m_MapX == place.x && npc.m_MapY == place.y && npc.m_CurrentLife > 0 &&
        NpcSet->GetRelation(launcher, slot) & relationMask)
      return slot;
  }
  return 0;
}
