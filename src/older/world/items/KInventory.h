#pragma once
#include <cstddef>
#include <vector>

// A grid of cells. Each holds the slot of the item that covers it, or 0. Coordinates are cells from the upper
// left. Operations return 0 and change nothing when something doesn't fit.
class KInventory {
 public:
  struct Cell {
    int x = 0, y = 0;
  };

  int m_nMoney = 0, m_nXu = 0;
  int m_nWidth = 0, m_nHeight = 0;

  int Init(int width, int height);  // keeps the balances
  void Clear();                     // the balances too
  int SetRoomNull();                // keeps the balances

  bool PlaceItem(int x, int y, int item, int width, int height);
  bool PickUpItem(int item, int x, int y, int width, int height);
  void DirectSetPosition(int item, int x, int y, int width, int height);  // over what is there
  int FindItem(int x, int y) const;  // 0: empty; -1: outside, or not the item's upper left cell
  bool FindRoom(int width, int height, Cell*) const;  // leftmost column first, then topmost row
  bool CheckRoom(int x, int y, int width, int height) const;
  int GetFreeRoomCount(int width, int height) const;  // places where such an item fits

  bool AddmClient(int money);

  int CalcSameDetailType(int genre, int detail, int particular) const;  // pieces
  bool FindSameDetailType(int genre, int detail, int particular, int* item, int* x, int* y) const;
  bool CheckSameDetailType(int genre, int detail, int particular) const;

  // Nothing calls these.
  void Release();
  bool HoldItem(int item, int width, int height);           // wherever there is room
  bool FindEmptyPlace(int width, int height, Cell*) const;  // topmost row first
  bool SetEmptyPlaceItemIdx(int item, int width, int height, Cell*);
  bool AddxCliet(int xu);
  int GetNextItem(int skip, int x, int y, int* outX, int* outY) const;
  int GetCurIndexItem(int n) const;  // from 1
  int FindSameGenreItem(int genre) const;

 private:
  bool inside(int x, int y, int width, int height) const;
  bool holdsOnly(int item, int x, int y, int width, int height) const;
  int at(int x, int y) const { return m_cells[x + y * m_nWidth]; }
  template <class Visit>
  void eachItem(Visit visit) const;

  std::vector<int> m_cells;  // row by row
};
