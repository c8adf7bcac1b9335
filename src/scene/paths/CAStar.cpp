/*
 * Searches a grid for a route with A*. FindPath settles the destination, then keeps taking the
 * best open node and has its neighbours added or improved, until the destination comes up or no
 * open node is left. collectPath follows the parent links back from m_closest, so a failed search
 * still gives a partial route. The nodes live in m_nodes; the index, the heap and the links only
 * point at them, so FreeNodes clears them together. m_passable must be set before FindPath, or the
 * path stays empty.
 */
#include "scene/paths/CAStar.h"

#include <cstdio>

namespace {

constexpr GridPoint kDirections[] = {{-1, -1}, {0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}};
// Only memory reserved in advance, not a limit on the search.
constexpr size_t kUsualNodeCount = 1024;

// Row in the upper half, column in the lower: (3, 2) gives 0x0000000200000003. The casts to 32
// bits keep a negative column from spilling into the row.
uint64_t keyOf(GridPoint cell) {
  return uint64_t{static_cast<uint32_t>(cell.y)} << 32 | static_cast<uint32_t>(cell.x);
}

// Compares slopes without dividing, so vertical runs need no special case. For (0,0), (1,1), (3,3)
// both sides are 2.
bool collinear(GridPoint a, GridPoint b, GridPoint c) {
  return (c.x - b.x) * (b.y - a.y) == (c.y - b.y) * (b.x - a.x);
}

}  // namespace

CAStar::CAStar() {
  m_open.reserve(kUsualNodeCount);
  m_index.reserve(kUsualNodeCount);
}

void CAStar::FindPath(int sx, int sy, int dx, int dy) {
  FreePath();
  const GridPoint start{sx, sy}, requested{dx, dy};
  m_start = start;
  m_dest = requested;
  // With gbGetNewPoint off, a blocked destination stays as it is; the search then exhausts the
  // reachable cells and ends at the closest.
  if (!m_passable || (gbGetNewPoint && !GetNewDstPoint(start, m_dest))) return;

  // The start's h is measured to the requested destination, that of all later nodes to m_dest,
  // which may have been moved.
  addNode(start, nullptr, 0, requested);
  for (NODE* best = ReturnBestNode(); best && best->cell != m_dest; best = ReturnBestNode()) {
    if (m_smoothing) {
      GenerateSuccessors2(*best);
    } else {
      GenerateSuccessors(*best);
    }
  }
  collectPath();
  FreeNodes();
}

void CAStar::FreeNodes() {
  m_closest = nullptr;
  m_open.clear();
  m_index.clear();
  m_nodes.clear();
}

void CAStar::FreePath() {
  m_path.clear();
  m_pending.clear();
}

void CAStar::PrintfPath() const {
  for (const stPointI& point : m_path) std::printf("PathNode(%d,%d)\n", point.x, point.y);
}

bool CAStar::GetNewDstPoint(GridPoint start, GridPoint& destination) const {
  if (m_passable(destination.x, destination.y)) return true;
  if (const int distance = start.manhattanTo(destination); distance > m_destSearchLimit) {
    const auto pulled = [&](int from, int to) {
      // With a limit of 40, a start at (0,0) and a destination at (60,20), the distance is 80 and
      // the cell becomes (30,10). The product is taken in 64 bits so that it can't overflow.
      return from + static_cast<int>(int64_t{m_destSearchLimit} * (to - from) / distance);
    };
    destination = {pulled(start.x, destination.x), pulled(start.y, destination.y)};
  }
  const GridPoint center = destination, side = center.directionTo(start);
  const auto take = [&](int x, int y) {
    if (!m_passable(x, y)) return false;
    destination = {x, y};
    return true;
  };
  // The sides that face the start, each from its middle outwards.
  for (int r = 1; r <= start.manhattanTo(center); ++r) {
    for (int i = 0; i <= 2 * r; ++i) {
      // Gives 0, -1, 1, -2, 2 and so on up to r on both sides.
      const int aside = i % 2 ? -(i + 1) / 2 : i / 2;
      if (side.x != 0 && take(center.x + side.x * r, center.y + aside)) return true;
      if (side.y != 0 && take(center.x + aside, center.y + side.y * r)) return true;
    }
  }
  return false;
}

// ---- The open list

CAStar::NODE* CAStar::addNode(GridPoint cell, NODE* parent, int cost, GridPoint destination) {
  // A deque keeps the addresses of its elements when it grows at the end, which all the NODE
  // pointers rely on.
  NODE& node = m_nodes.emplace_back();
  node.cell = cell;
  node.parent = parent;
  node.g = cost;
  node.h = cell.stepsTo(destination);
  node.f = node.g + node.h;
  const GridPoint line{m_dest.x - m_start.x, m_dest.y - m_start.y};
  // The size of a cross product, 0 on the line itself. From (0,0) to (10,0), the cell (4,3) gets
  // 30 and (4,0) gets 0.
  node.aside = std::abs(int64_t{line.y} * (cell.x - m_start.x) - int64_t{line.x} * (cell.y - m_start.y));
  // emplace doesn't replace an existing entry, so callers make sure with findNode that the cell is
  // new.
  m_index.emplace(keyOf(cell), &node);
  InsertToOpen(&node);
  return &node;
}

CAStar::NODE* CAStar::findNode(GridPoint cell) const {
  const auto found = m_index.find(keyOf(cell));
  return found == m_index.end() ? nullptr : found->second;
}

bool CAStar::comesBefore(const NODE& a, const NODE& b) { return a.f != b.f ? a.f < b.f : a.aside < b.aside; }

void CAStar::InsertToOpen(NODE* node) {
  size_t index = m_open.size();
  m_open.push_back(node);
  while (index > 0 && comesBefore(*node, *m_open[(index - 1) / 2])) {
    std::swap(m_open[index], m_open[(index - 1) / 2]);
    index = (index - 1) / 2;
  }
}

void CAStar::siftDown(size_t index) {
  for (size_t child = 2 * index + 1; child < m_open.size(); child = 2 * index + 1) {
    if (child + 1 < m_open.size() && comesBefore(*m_open[child + 1], *m_open[child])) ++child;
    if (comesBefore(*m_open[index], *m_open[child])) return;
    std::swap(m_open[index], m_open[child]);
    index = child;
  }
}

CAStar::NODE* CAStar::ReturnBestNode() {
  if (m_open.empty()) return nullptr;
  NODE* const best = m_open.front();
  // The last entry fills the gap at the top and is then sifted down to its place. If it was the
  // only one, the heap is simply empty afterwards.
  m_open.front() = m_open.back();
  m_open.pop_back();
  siftDown(0);
  best->closed = true;
  // On equal h the node taken first stays.
  if (!m_closest || m_closest->h > best->h) m_closest = best;
  return best;
}

// ---- Successors

void CAStar::GenerateSuccessors(NODE& node) {
  const int distance = node.cell.stepsTo(m_dest);
  if (distance >= m_step) {
    // Near the goal, a long step may lead past it. Unless one hits it, single steps are tried as well.
    const int limit = distance >= 2 * m_step ? distance : 1;
    bool progress = false;
    for (const GridPoint direction : kDirections) {
      const GridPoint next = node.cell + direction * m_step;
      // Only a new node counts as progress. With m_step 4 and distance 10, it must lie closer than
      // 10; with distance 6, the limit is 1 and only the destination itself will do.
      if (FreeTile(node.cell, next) && GenerateSucc(node, next, m_step))
        progress = progress || g_AStarFast || next.stepsTo(m_dest) < limit;
    }
    // With a step of 1 the second loop would repeat the first.
    if (progress || m_step == 1) return;
  }
  for (const GridPoint direction : kDirections) {
    const GridPoint next = node.cell + direction;
    // In fast mode a single step costs as much as a long one, which makes the search prefer long
    // ones.
    if (FreeTile(node.cell, next)) GenerateSucc(node, next, g_AStarFast ? m_step : 1);
  }
}

void CAStar::GenerateSuccessors2(NODE& node) {
  for (const GridPoint direction : kDirections) {
    const GridPoint next = node.cell + direction;
    if (m_passable(next.x, next.y)) GenerateSucc(node, next, 1);
  }
}

bool CAStar::GenerateSucc(NODE& parent, GridPoint cell, int stepCost) {
  const int cost = parent.g + stepCost;
  NODE* node = findNode(cell);
  const bool isNew = !node;
  if (isNew) {
    node = addNode(cell, &parent, cost, m_dest);
  } else if (cost < node->g) {
    node->parent = &parent;
    node->g = cost;
    node->f = node->h + cost;
    // A closed node isn't opened again; its lower cost is handed on to its descendants instead. An
    // open one moves up in the order, and as its place in the heap isn't known, the whole heap is
    // put right. Fast mode skips that.
    if (node->closed) {
      PropagateDown(*node);
    } else if (!g_AStarFast) {
      for (size_t index = m_open.size() / 2; index-- > 0;) siftDown(index);
    }
  }
  // Recorded even if the node keeps another parent, since PropagateDown compares costs before it
  // relinks.
  if (parent.childCount < parent.children.size()) parent.children[parent.childCount++] = node;
  return isNew;
}

// Hands a lower cost on to the descendants; a link costs 1 here whatever its length.
void CAStar::PropagateDown(NODE& improved) {
  m_propagateStack.assign(1, &improved);
  while (!m_propagateStack.empty()) {
    NODE& node = *m_propagateStack.back();
    m_propagateStack.pop_back();
    for (size_t i = 0; i < node.childCount; ++i) {
      NODE& child = *node.children[i];
      // Only a real gain is passed on, so costs keep falling and the loop comes to an end.
      if (node.g + 1 >= child.g) continue;
      child.parent = &node;
      child.g = node.g + 1;
      child.f = child.h + child.g;
      m_propagateStack.push_back(&child);
    }
  }
}

bool CAStar::FreeTile(GridPoint from, GridPoint to) const {
  // A segment test replaces the walk below altogether, including its check of the destination.
  if (m_segmentTest) return m_segmentTest(from, to);
  for (GridPoint cell = from; cell != to;) {
    cell = cell + cell.directionTo(to);
    // Refuses a step of 4 when the destination lies 2 cells along it, so that the search can stop
    // there with single steps.
    const bool jumpsOverDestination = cell == m_dest && cell != to;
    if (jumpsOverDestination || !m_passable(cell.x, cell.y)) return false;
  }
  return true;
}

// ---- The result

void CAStar::collectPath() {
  std::vector<stPointI> cells;
  for (const NODE* node = m_closest; node; node = node->parent) cells.push_back(node->cell);
  std::reverse(cells.begin(), cells.end());
  if (!m_smoothing || m_step == 1) {
    m_path = std::move(cells);
    return;
  }
  for (const stPointI cell : cells) InsertToPath(cell);
  EndPath();
}

// A straight run keeps every `m_step`-th point, a bend all of its points.
void CAStar::InsertToPath(stPointI point) {
  // With m_step 3, a straight run of columns 0 to 6 becomes 0, 3, 6: two points are held back and
  // dropped when the third arrives. At a bend the held points are written out first.
  if (m_path.empty()) {
    m_path.push_back(point);
  } else if (!m_pending.empty() && !collinear(m_path.back(), m_pending.back(), point)) {
    EndPath();
    m_path.push_back(point);
  } else if (!m_pending.empty() && static_cast<int>(m_pending.size()) == m_step - 1) {
    m_pending.clear();
    m_path.push_back(point);
  } else {
    m_pending.push_back(point);
  }
}

// Also called after the last cell, so that the end of the route isn't lost with the points held
// back.
void CAStar::EndPath() {
  m_path.insert(m_path.end(), m_pending.begin(), m_pending.end());
  m_pending.clear();
}
