#pragma once
// One of the nine regions around the local player: who and what stands in it. The scene's regions, which are
// drawn, are in KScenePlaceRegionC.h.
#include <array>
#include <cstdint>
#include <vector>

#include "core/memory/KNode.h"
#include "older/world/map/MapGeometry.h"

class KPakFile;

enum class MOVE_OBJ_KIND : int { Npc = 0, Object = 1 };  // what occupies a cell

class KGridData {  // how many stand in each cell of a region
 public:
  void Init(int width, int height);
  void Clear();
  bool IncData(int column, int row);  // false: outside of the region
  bool DecData(int column, int row);  // false: nothing stood there
  int GetData(int column, int row) const;

 private:
  bool has(int column, int row) const;
  size_t at(int column, int row) const {
    return static_cast<size_t>(row) * static_cast<size_t>(m_width) + static_cast<size_t>(column);
  }

  int m_width = 0, m_height = 0;
  std::vector<int> m_counts;  // row by row
};

class KRegion {
 public:
  KRegion();
  ~KRegion();
  KRegion(const KRegion&) = delete;
  KRegion& operator=(const KRegion&) = delete;

  int Init(int width, int height);  // the cells in a row and in a column
  int Load(int column, int row);    // becomes that region, empty
  void Close();                     // takes all out; missiles and objects are gone then
  // Places the characters that stand here and reads the region's objects from its file.
  int LoadObjectC(int, int column, int row, const char* folder);
  void LoadClientObj(KPakFile* file, unsigned length);

  void NewRegActivate();  // one tick of all that is in it

  // By slot of the pools `Npc`, `Object_` and `Missle`; other numbers are ignored.
  void AddNpc(int npc);
  void RemoveNpc(int npc);
  void AddObj(int object);
  void RemoveObj(int object);
  void AddMissle(int missile);
  void RemoveMissle(int missile);

  // How many characters or objects stand in a cell.
  bool AddRef(int column, int row, MOVE_OBJ_KIND);
  bool DecRef(int column, int row, MOVE_OBJ_KIND);
  int GetRef(int column, int row, MOVE_OBJ_KIND) const;

  // 4: a character is in the way, which counts only with `characters`; 0: free.
  int GetBarrierMin(int column, int row, int offsetX, int offsetY, int characters) const;
  // Obstacles and traps of the ground are the scene's.
  uint32_t GetTrap(int, int) const { return 0; }

  int SearchNpc(uint32_t id) const;          // the slot; 0: none
  KIndexNode* GetObjNode(int object) const;  // null: it isn't here

  bool isLoaded() const { return m_RegionID != -1; }
  map::Region place() const { return map::regionOfId(m_RegionID); }
  // The region's obstacles, row by row, from its file: 1 everywhere without a file. Any thread.
  static void LoadLittleMapData(int column, int row, const char* folder, int* out);

  int m_nIndex = -1;    // its slot in the sub-world
  int m_RegionID = -1;  // see map::regionId
  KList m_NpcList, m_ObjList, m_MissleList, m_PlayerList;
  // The neighbors in the order of map::kNeighbors: slots of the loaded ones and ids; -1: none
  std::array<int, 8> m_nConnectRegion, m_nConnectRegionID;
  int m_nRegionX = 0, m_nRegionY = 0;  // its upper left corner, map units
  int m_nWidth = 0, m_nHeight = 0;     // cells
  int m_nActive = 0;                   // players here and in the neighbors

  // Nothing calls these.
  int SearchNpc(const char* name) const;
  int LoadClientNpc(KPakFile*, unsigned) { return 0; }  // the server sends them
  void Paint();                                         // its characters
  int AddPlayer(int player);                            // 1 if it changed something
  int RemovePlayer(int player);
  int GetBarrierNewMin(int column, int row, int offsetX, int offsetY, int characters) const {
    return GetBarrierMin(column, row, offsetX, offsetY, characters);
  }
  int GetNewBarrier(int column, int row, int offsetX, int offsetY, int characters) const {
    return GetBarrierMin(column, row, offsetX, offsetY, characters);
  }
  int GetBarrier(int, int, int, int) const { return 0; }
  void SetTrap(int, int, uint32_t) {}
  int FindObject(int id) const;
  static void GetFliePath(const char* map, const char* path, int limit);  // logs a place in a file

 private:
  std::array<KGridData, 2> m_Grids;  // by MOVE_OBJ_KIND
};
