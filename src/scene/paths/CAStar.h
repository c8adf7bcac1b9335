#pragma once
#include <array>
#include <cstdint>
#include <deque>
#include <functional>
#include <unordered_map>
#include <vector>

#include "scene/paths/GridPoint.h"

// A* on a grid that it knows only through a callback. It takes steps of `m_step` cells, and single steps near
// the destination and wherever long ones make no progress. Of equally short routes it takes the straightest.
class CAStar {
 public:
  using stPointI = GridPoint;

  CAStar();

  // Leaves the route in `m_path`, the start included. It ends at the reachable cell nearest to the
  // destination, and is empty when a blocked destination has no free cell near it.
  void FindPath(int sx, int sy, int dx, int dy);
  // Moves a blocked destination to a free cell on the side that faces the start.
  bool GetNewDstPoint(GridPoint start, GridPoint& destination) const;
  void FreeNodes();
  void FreePath();

  // Must refuse all but a bounded area, because the search has no other limit.
  std::function<bool(int x, int y)> m_passable;
  std::function<bool(GridPoint from, GridPoint to)> m_segmentTest;  // optional: judges a whole step
  int m_step = 1;
  int m_destSearchLimit = 40;  // how far from the start a replaced destination may lie (Manhattan)
  bool m_smoothing = false;    // search in single steps, then keep every `m_step`-th point of straight runs
  bool gbGetNewPoint = true;   // a blocked destination may be replaced
  bool g_AStarFast = false;    // fewer single steps, at the price of longer routes

  std::vector<stPointI> m_path;

  // Nothing calls this.
  void PrintfPath() const;

 private:
  struct NODE {
    GridPoint cell;
    int f = 0, g = 0, h = 0;
    int64_t aside = 0;  // grows with the distance from the straight line to the destination
    bool closed = false;
    NODE* parent = nullptr;
    size_t childCount = 0;
    std::array<NODE*, 16> children;  // eight long and eight single steps
  };

  NODE* addNode(GridPoint, NODE* parent, int cost, GridPoint destination);
  NODE* findNode(GridPoint) const;
  static bool comesBefore(const NODE&, const NODE&);
  void InsertToOpen(NODE*);
  NODE* ReturnBestNode();
  void siftDown(size_t index);
  void GenerateSuccessors(NODE&);
  void GenerateSuccessors2(NODE&);
  bool GenerateSucc(NODE& parent, GridPoint, int stepCost);  // true: the node is new
  void PropagateDown(NODE&);
  bool FreeTile(GridPoint from, GridPoint to) const;
  void collectPath();
  void InsertToPath(stPointI);
  void EndPath();

  std::deque<NODE> m_nodes;
  std::unordered_map<uint64_t, NODE*> m_index;  // open and closed nodes, by cell
  std::vector<NODE*> m_open;                    // a heap, the best first
  std::vector<NODE*> m_propagateStack;
  std::vector<stPointI> m_pending;  // held back by the smoothing
  GridPoint m_start, m_dest;
  NODE* m_closest = nullptr;
};
