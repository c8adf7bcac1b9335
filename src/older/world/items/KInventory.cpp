/*
 * Keeps a grid in which a cell holds the index of the item covering it, or 0 when free, along with
 * two money counters. An item fills a whole rectangle, so it appears in as many cells as its area,
 * and searches have to tell its first cell from the rest. PlaceItem goes through CheckRoom and
 * then DirectSetPosition, and PickUpItem verifies the rectangle before clearing it. The item data
 * themselves stay in the global Item array.
 */
#include "older/world/items/KInventory.h"

#include <algorithm>

#include "older/world/items/KItem.h"
#include "older/world/shell/Globals.h"

int KInventory::Init(int width, int height) {
  m_nWidth = std::max(width, 0);
  m_nHeight = std::max(height, 0);
  m_cells.assign(static_cast<size_t>(m_nWidth * m_nHeight), 0);
  return 1;
}

void KInventory::Release() {
  Init(0, 0);
  m_nMoney = m_nXu = 0;
}

void KInventory::Clear() {
  SetRoomNull();
  m_nMoney = m_nXu = 0;
}

int KInventory::SetRoomNull() {
  std::fill(m_cells.begin(), m_cells.end(), 0);
  return !m_cells.empty();
}

// The size is compared first and then subtracted, so x + width isn't formed and can't overflow.
bool KInventory::inside(int x, int y, int width, int height) const {
  return x >= 0 && y >= 0 && width >= 1 && height >= 1 && width <= m_nWidth && height <= m_nHeight &&
         x <= m_nWidth - width && y <= m_nHeight - height;
}

// Needs a rectangle inside the grid; it doesn't check that itself. With item 0 it tests for free
// room.
bool KInventory::holdsOnly(int item, int x, int y, int width, int height) const {
  for (int row = y; row < y + height; ++row)
    for (int column = x; column < x + width; ++column)
      if (at(column, row) != item) return false;
  return true;
}

void KInventory::DirectSetPosition(int item, int x, int y, int width, int height) {
  if (!inside(x, y, width, height)) return;
  for (int row = y; row < y + height; ++row) std::fill_n(m_cells.begin() + x + row * m_nWidth, width, item);
}

bool KInventory::CheckRoom(int x, int y, int width, int height) const {
  return inside(x, y, width, height) && holdsOnly(0, x, y, width, height);
}

bool KInventory::PlaceItem(int x, int y, int item, int width, int height) {
  if (item < 1 || !CheckRoom(x, y, width, height)) return false;
  DirectSetPosition(item, x, y, width, height);
  return true;
}

bool KInventory::PickUpItem(int item, int x, int y, int width, int height) {
  if (!inside(x, y, width, height) || !holdsOnly(item, x, y, width, height)) return false;
  DirectSetPosition(0, x, y, width, height);
  return true;
}

bool KInventory::HoldItem(int item, int width, int height) {
  Cell cell;
  return item > 0 && FindRoom(width, height, &cell) && PlaceItem(cell.x, cell.y, item, width, height);
}

// Gives the item just at its upper left cell. For a 2 by 2 item at (1, 1), the other three cells
// give -1, as does a cell outside; a free cell gives 0.
int KInventory::FindItem(int x, int y) const {
  if (!inside(x, y, 1, 1)) return -1;
  const int item = at(x, y);
  if (item == 0) return 0;
  const auto position = static_cast<size_t>(x + y * m_nWidth);
  const bool continues = (position > 0 && m_cells[position - 1] == item) || (y > 0 && at(x, y - 1) == item);
  return continues ? -1 : item;
}

// Goes down each column before moving right, whereas FindEmptyPlace goes along the rows.
bool KInventory::FindRoom(int width, int height, Cell* cell) const {
  if (width < 1 || height < 1 || width > m_nWidth || height > m_nHeight) return false;
  for (int x = 0; x <= m_nWidth - width; ++x)
    for (int y = 0; y <= m_nHeight - height; ++y)
      if (holdsOnly(0, x, y, width, height)) {
        *cell = {x, y};
        return true;
      }
  *cell = {};
  return false;
}

// Counts positions, which may overlap, not how many such items fit: an empty grid of 3 by 4 has 2
// * 3 = 6 positions for a 2 by 2 item.
int KInventory::GetFreeRoomCount(int width, int height) const {
  int count = 0;
  for (int x = 0; x <= m_nWidth - width; ++x)
    for (int y = 0; y <= m_nHeight - height; ++y) count += CheckRoom(x, y, width, height);
  return count;
}

bool KInventory::FindEmptyPlace(int width, int height, Cell* cell) const {
  for (int y = 0; y <= m_nHeight - height; ++y)
    for (int x = 0; x <= m_nWidth - width;) {
      if (CheckRoom(x, y, width, height)) {
        *cell = {x, y};
        return true;
      }
      const int item = inside(x, y, 1, 1) ? at(x, y) : 0;
      // Jumps past the item in the way. The minimum of 1 keeps the loop moving if its width is 0.
      x += item > 0 ? std::max(Item[item].Width, 1) : 1;
    }
  return false;
}

bool KInventory::SetEmptyPlaceItemIdx(int item, int width, int height, Cell* cell) {
  return item > 0 && FindEmptyPlace(width, height, cell) && PlaceItem(cell->x, cell->y, item, width, height);
}

bool KInventory::AddmClient(int money) {
  // A negative amount takes money out. The sum is formed in 64 bits so that an overflow is seen;
  // 100 with -150 is refused and 100 stays.
  const int64_t sum = int64_t{m_nMoney} + money;
  if (sum < 0 || sum > INT32_MAX) return false;
  m_nMoney = static_cast<int>(sum);
  return true;
}

bool KInventory::AddxCliet(int xu) {
  const int64_t sum = int64_t{m_nXu} + xu;
  if (sum < 0 || sum > INT32_MAX) return false;
  m_nXu = static_cast<int>(sum);
  return true;
}

// The start cell counts too, so pass the last item found as skip to move on. The outputs are left
// alone when 0 is returned.
int KInventory::GetNextItem(int skip, int x, int y, int* outX, int* outY) const {
  if (!inside(x, y, 1, 1)) return 0;
  for (int position = x + y * m_nWidth; position < m_nWidth * m_nHeight; ++position) {
    const int column = position % m_nWidth, row = position / m_nWidth;
    const int item = at(column, row);
    if (item <= 0 || item == skip || (row > 0 && at(column, row - 1) == item)) continue;
    *outX = column;
    *outY = row;
    return item;
  }
  return 0;
}

// Visits each item once, in row order, until `visit` returns true.
template <class Visit>
void KInventory::eachItem(Visit visit) const {
  // last skips the item's further cells in the same row, and the look at the cell above skips its
  // lower rows.
  int last = 0;
  for (int y = 0; y < m_nHeight; ++y)
    for (int x = 0; x < m_nWidth; ++x) {
      const int item = at(x, y);
      if (item <= 0 || item == last || (y > 0 && at(x, y - 1) == item)) continue;
      last = item;
      if (visit(item)) return;
    }
}

// n counts from 1. With fewer than n items the last one is returned, and 0 if there are none.
int KInventory::GetCurIndexItem(int n) const {
  int found = 0;
  eachItem([&](int item) {
    found = item;
    return --n == 0;
  });
  return found;
}

namespace {
bool isOf(const KItem& item, int genre, int detail, int particular) {
  return item.Genre == genre && item.DetailType == detail && item.ParticularType == particular;
}
}  // namespace

int KInventory::CalcSameDetailType(int genre, int detail, int particular) const {
  int pieces = 0;
  eachItem([&](int item) {
    if (isOf(Item[item], genre, detail, particular)) pieces += Item[item].StackCount;
    return false;
  });
  return pieces;
}

bool KInventory::FindSameDetailType(int genre, int detail, int particular, int* item, int* x, int* y) const {
  for (int position = 0; position < m_nWidth * m_nHeight; ++position) {
    const int found = m_cells[static_cast<size_t>(position)];
    if (found <= 0 || !isOf(Item[found], genre, detail, particular)) continue;
    *item = found;
    *x = position % m_nWidth;
    *y = position / m_nWidth;
    return true;
  }
  return false;
}

bool KInventory::CheckSameDetailType(int genre, int detail, int particular) const {
  int item = 0, x = 0, y = 0;
  return FindSameDetailType(genre, detail, particular, &item, &x, &y);
}

// For a stack of 3 that covers two cells the result is 6.
int KInventory::FindSameGenreItem(int genre) const {
  int pieces = 0;
  for (const int item : m_cells)  // an item counts once for each of its cells
    if (item > 0 && Item[item].Genre == genre) pieces += Item[item].StackCount;
  return pieces;
}
