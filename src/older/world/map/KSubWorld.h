#pragma once
// The current map, as far as it holds characters: the region of the local player and its eight neighbors. It
// also converts between map units, cells and the screen. The global is `SubWorld`.
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>

#include "older/world/map/KRegion.h"
#include "older/world/map/MapGeometry.h"

class KSubWorld {
 public:
  KSubWorld();
  ~KSubWorld();

  // ---- The map and its regions
  // Opens the map if it is another one, and loads the region with its neighbors.
  int LoadMapC(int mapId, int regionId, bool moveView);
  void Close();
  void Activate();  // one tick
  bool isOpen() const { return m_SubWorldID >= 0; }
  int FindRegion(int regionId) const;             // its slot; -1: not loaded
  int FindFreeRegion(int column, int row) const;  // a slot that isn't needed around that region; -1: none
  KRegion& region(int slot);                      // a closed one for a slot outside 0 to 8
  const KRegion& region(int slot) const;

  // Old and new are region ids for characters and slots for others; -1: none.
  void NpcChangeRegion(int oldId, int newId, int npc, bool moveView);
  void MissleChangeRegion(int oldSlot, int newSlot, int missile);

  // ---- Positions. Screen points have their origin at the upper left, y down.
  void LookAt(int x, int y, int height);
  void GetMpsByLocalPosition(int& x, int& y, int height) const;  // screen to map
  void GetLocalPositionByMps(int& x, int& y, int height) const;  // map to screen
  void NewMap2Mps(int slot, int cellX, int cellY, int offsetX, int offsetY, int& x, int& y) const;
  // Slot -1: not loaded.
  void Mps2Map(int x, int y, int& slot, int& cellX, int& cellY, int& offsetX, int& offsetY) const;
  std::pair<int, int> getCellPos(int x, int y) const;  // within its region
  static int GetDistance(int x1, int y1, int x2, int y2);
  static void GetMps(int& x, int& y, int distance, int direction);  // moves a point in one of 64 directions

  // ---- Obstacles. 0: free; 255: the region isn't loaded.
  int GetBarrier(int x, int y) const;
  int TestBarrierMin(int slot, int cellX, int cellY, int offsetX, int offsetY, int stepX, int stepY) const;
  uint32_t GetTrap(int x, int y) const;

  int m_nIndex = -1;                   // 0 while a map is open
  int m_SubWorldID = -1;               // the map's id; -1: none
  uint32_t m_dwCurrentTime = 0;        // ticks, set by the server
  std::array<int, 2> m_nCountdowns{};  // ticks
  int m_nFocus = 0;                    // the slot of the region in the middle
  int m_nLookX = 0, m_nLookY = 0;      // the map's point at the screen's upper left corner, y in pixels
  std::string m_szMapPath;             // "maps\" and the map's folder

  static constexpr int kGuildText1 = 14, kGuildText2 = 15, kNameText = 16, kOwnerText = 17;
  std::unordered_map<int, std::string> m_MapTexts;
  struct City {  // of a map that guilds fight for; only stored
    uint8_t first = 0;
    uint32_t second = 0;
    uint8_t third = 0;
    std::array<uint8_t, 8> fourth{};
    uint32_t fifth = 0;
  } m_City;
  uint32_t m_nSync292 = 0, m_nSync296 = 0;  // of the message that opens the map; only stored
  uint8_t m_byteSync9 = 255;

  // ---- Nothing calls these
  void ObjChangeRegion(int oldSlot, int newSlot, int object);
  int AddPlayer(int slot, int player);
  int RemovePlayer(int slot, int player);
  void SetFocusPosition(int x, int y, int height);
  void Mps2MapClient(int x, int y, int& slot, int& cellX, int& cellY, int& offsetX, int& offsetY) const {
    Mps2Map(x, y, slot, cellX, cellY, offsetX, offsetY);
  }
  // A random free cell.
  void Mps2MapnRodom(int& slot, int& cellX, int& cellY, int& offsetX, int& offsetY) const;
  int TestBarrier(int x, int y) const;
  int TestBarrier(int slot, int cellX, int cellY, int offsetX, int offsetY, int stepX, int stepY) const;
  void SetTrap(int x, int y, uint32_t trap);
  // Free places for dropped objects; a point stays as it is if there is none. The models don't differ.
  // `extra` 1: not where a character stands.
  int CanPutObj(int x, int y, int model, int extra) const;
  void GetFreePos(int& x, int& y) const;
  void GetFreeObjPos(int& x, int& y) const;
  void GetFreeNewObjPos(int& x, int& y) const;
  // Sends the local player to a new object, unless he is on another way, plays automatically, trades or keeps
  // a stall.
  bool IsHave(int x, int y);

 private:
  struct Place;
  struct DropSearch {
    int rings = 32;
    int stepX = 16, stepY = 16;
    int model = 0, extra = 0;
  };
  void openMap(int mapId);
  void load(int slot, map::Region);
  void connect();  // tells the regions their neighbors
  bool step(Place&, int stepX, int stepY) const;

  std::unique_ptr<std::array<KRegion, map::kRing>> m_regions;  // null before the first map

  // Only for functions that nothing calls
  bool searchAround(int& x, int& y, const DropSearch&) const;
};
