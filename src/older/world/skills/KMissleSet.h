#pragma once
#include "core/memory/KLinkArray.h"

// Hands out the slots of `Missle`. A slot below 1 means no missile.
class KMissleSet {
 public:
  KMissleSet();
  ~KMissleSet();
  void Init();  // all slots free
  int FindFree() const { return m_FreeIdx.GetNext(0); }

  // The slot, or -1 without a free one or off the map.
  int Add(int subWorld, int x, int y);

  void Remove(int slot);  // the caller takes it out of its region first
  int GetCount() const { return m_UseIdx.GetCount(); }

  // Nothing calls these.
  int GetNextIdx(int slot) const { return m_UseIdx.GetNext(slot); }             // 0: the end
  int Add(int subWorld, int region, int cellX, int cellY, int offX, int offY);  // not in the region's list
  int CreateMissile(int, int, int, int, int subWorld, int x, int y, int = 0);
  int Activate();
  void Draw();
  void ClearMissles();

 private:
  int take(int slot, int subWorld);

  KLinkArray m_FreeIdx, m_UseIdx;
};
