#pragma once
// Finds a way on the whole map and follows it. The global is `g_fp`. Most callers need only `goTo`.
#include <climits>
#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

#include "core/Rect.h"

// The maps don't show a way that the player has chosen on the ground, and automatic play may take another
// one.
enum class ChosenBy { Map, Ground, AutoPlay };

class FaceBook_link {
 public:
  using Cell = std::pair<int, int>;  // column, row; 32 x 32 map units

  FaceBook_link();
  FaceBook_link(const bool* blocked, int columns, int rows);  // column by column
  ~FaceBook_link();

  // Sends the local player to a position in map units. False: there is no way. He follows it while `Activate`
  // is called for each tick.
  bool goTo(int x, int y, ChosenBy = ChosenBy::Map, bool tellServer = true);
  bool isOnMap(int x, int y) const;
  bool plan(int x, int y);  // finds the way without going it; false: there is none
  bool isFollowing() const { return m_state != 0; }
  ChosenBy chosenBy() const { return m_chosenBy; }
  // What the maps show of it, in map units; empty: nothing.
  std::vector<std::pair<int, int>> wayAhead() const;

  void InitFaceBook(int columns, int rows, const tagRECT& regions);  // for the map that the scene has opened
  void setFaceBookInfo();
  void setLink(int column, int row, bool blocked);
  void reSet(bool tellPlayer);  // forgets the way
  // The way from one cell to another, both included; only the start if there is none. Call `reSet` first.
  std::vector<Cell> getFaceBook(Cell start, Cell target, int value = 0);
  std::vector<Cell> genFaceBook(Cell target);
  void setFaceBookState(int state, bool tellPlayer);  // 1 follows the way that was found
  void Activate();                                    // once for each tick

 private:
  struct Grid {
    int columns = 0, rows = 0;
    std::vector<bool> blocked;
    bool contains(Cell cell) const {
      return cell.first >= 0 && cell.first < columns && cell.second >= 0 && cell.second < rows;
    }
    size_t index(Cell cell) const {
      return static_cast<size_t>(cell.first) * static_cast<size_t>(rows) + static_cast<size_t>(cell.second);
    }
  };
  void stop();
  std::pair<int, int> positionOf(Cell) const;  // map units

  Grid m_grid;
  // By cell: the index of the cell before it, -1 for the start, -2 if not reached.
  std::vector<int32_t> m_parent;
  std::vector<Cell> m_route;
  tagRECT m_regions;
  std::pair<int, int> m_origin;  // where he is sent to in the first cell, map units
  ChosenBy m_chosenBy = ChosenBy::Map;
  int m_state = 0;  // 1: following
  int m_waypoint = 0, m_stalled = 0;
  int m_nearest = INT_MAX;  // how near he has come to that point
  int m_value = 0;
  int m_subWorld = -1;
};
