#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "core/memory/KLinkArray.h"
#include "core/settings/KTabFile.h"
#include "engine/base/Geometry.h"

class KPakFile;

struct KCObjItemInfo {  // what the server says about a new object
  std::array<int, 4> values{};
  int colorClass = 0;
  int dropped = 0;  // an item that falls just now
  int playSound = 0;
  int reserved = 0;  // for the character whose id `ClientAdd` gets
  std::string name;  // "": as in the template
};

// The objects in `Object_`. Each function that adds one returns its slot, or -1.
class KObjSet {
 public:
  KObjSet();
  ~KObjSet();
  int Init();  // the constructor calls it; 0: a table is missing

  int AddData(int row, int flag, int region, int cellX, int cellY, int offX, int offY);
  int ClientAdd(int worldId, int row, int state, int dir, int frame, int x, int y, const KCObjItemInfo&,
                uint32_t lockOwner = 0);
  int ClientAddRegionObj(KPakFile*, unsigned size);  // part 3 of a region's file; 0: unreadable
  void Remove(int slot);                             // the caller takes it out of its region first

  int GetDataIDKind(int row);  // -1: none
  static int CheckClientKind(int kind);
  int FindFree() const { return m_FreeIdx.GetNext(0); }
  int FindID(int worldId) const;                                     // 0: none
  int GetNextIdx(int slot) const { return m_UseIdx.GetNext(slot); }  // 0: the end
  int SearchObjAt(int screenX, int screenY, int maxDistance) const;  // 0: none

  // Nothing calls these.
  bool ClientLoadRegionObj(const char* folder, int column, int row);
  void RemoveIfClientOnly(int slot);
  int FindName(const char* name) const;
  int GetID() { return m_IdCounter++; }
  void SetShowNameFlag(int on) { m_ShowName = on; }
  int CheckShowName() const { return m_ShowName; }
  uint32_t GetNameColor(int colorClass) const;  // red | green << 8 | blue << 16

 private:
  KTabFile m_ObjData, m_MoneyObj;
  int m_IdCounter = 1000;
  std::array<engine::Color3B, 16> m_NameColorTable{};
  int m_ShowName = 0;
  KLinkArray m_UseIdx, m_FreeIdx;
};
