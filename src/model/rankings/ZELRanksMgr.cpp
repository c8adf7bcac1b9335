/*
 * Inserts each row in front of the first one with fewer bricks, so rows with equal bricks stay in
 * arrival order.
 */
#include "model/rankings/ZELRanksMgr.h"

#include <algorithm>

#include "core/Singleton.h"

ZELRanksMgr* GetRanksMgr() { return &singleton<ZELRanksMgr>(); }

void ZELRanksMgr::AddLoongPearlInfo(const LoongAltarInfo& row) {
  const auto hasFewer = [&](const LoongAltarInfo& other) { return other.bricks < row.bricks; };
  loongPearlList.insert(std::ranges::find_if(loongPearlList, hasFewer), row);
}
