// The window manager's operations on the player's bags. The rules themselves are in model/items/.
#include <algorithm>

#include "gui/ZELGameGuiManager.h"
#include "gui/items/PlayerItems.h"
#include "gui/kit/ZELGuiNumPad.h"
#include "model/items/BagRules.h"
#include "model/items/ItemRequests.h"
#include "model/items/ItemUtil.h"

namespace {

constexpr size_t kShownNameBytes = 31;

// Shows a toast if there is none.
std::optional<BagCell> cellForSplit(const _Object& item) {
  // Searches the container the stack lies in, not the whole inventory. Missing player items are
  // treated like a full bag.
  const std::optional<BagCell> cell =
      playerItems() ? firstFreeCell(itemsWithMoves(), item.location.table) : std::nullopt;
  if (!cell) ZELGameGuiManager::showToast("Không còn ô trống để tách vật phẩm!");
  return cell;
}

// The stack may have changed while the number pad was open.
void splitCurrentStack(uint32_t thisId, uint32_t count) {
  // The item is looked up again by id, and the count is checked against its present size. If the
  // pad opened on a stack of 10 and 9 was entered, but only 6 are left, the split is refused.
  if (count == 0) return;
  const _Object* item = findItem(ownedItems(), thisId);
  if (!item)
    ZELGameGuiManager::showToast("Vật phẩm không còn trong hành trang!");
  else if (count >= item->count)
    ZELGameGuiManager::showToast("Không tách được nhiều hơn số đang có!");
  else
    ZELGameGuiManager::splitItemToFreeCell(*item, count);
}

}  // namespace

bool ZELGameGuiManager::findFreeMainBagCell(int& x, int& y) {
  if (findFreeContainerCell(0, kMainBagGrid.columns, kMainBagGrid.rows, x, y)) return true;
  showToast("Hành trang chính đã đầy!");
  return false;
}

// Drops what the vector held before. Fewer cells than asked for are no error, so callers must
// compare the result with count.
int ZELGameGuiManager::collectFreeMainBagCells(int count, std::vector<std::pair<int, int>>& cells) {
  cells.clear();
  if (playerItems())
    for (const BagCell cell : freeCells(itemsWithMoves(), 0, kMainBagGrid, count))
      cells.emplace_back(cell.x, cell.y);
  return static_cast<int>(cells.size());
}

void ZELGameGuiManager::containerGrid(uint32_t table, int& columns, int& rows) {
  const BagGrid grid = gridOfContainer(ownedItems(), table);
  columns = grid.columns;
  rows = grid.rows;
}

bool ZELGameGuiManager::findFreeContainerCell(uint32_t table, int columns, int rows, int& x, int& y) {
  // Set first, so that every failure leaves -1 in both.
  x = y = -1;
  if (!playerItems()) return false;
  // A size below 1 asks for the container's own grid. Only the local copies are overwritten.
  if (columns < 1 || rows < 1) containerGrid(table, columns, rows);
  const std::vector<BagCell> cells = freeCells(itemsWithMoves(), table, {columns, rows}, 1);
  if (cells.empty()) return false;
  x = cells.front().x;
  y = cells.front().y;
  return true;
}

// Table 0 is the main bag, so it never counts as a sub-bag, whatever it holds.
bool ZELGameGuiManager::hasItemsInSubPackage(uint64_t table) {
  return table != 0 && containerHoldsItems(ownedItems(), static_cast<uint32_t>(table));
}

bool ZELGameGuiManager::isSubPackageItem(const _Object& item, const _ObjectBase* base) {
  return isSubBagItem(item, base ? base : GetObjectBase(item.baseId));
}

// The message is written only on a refusal; otherwise the caller's text stays as it was. A null
// base is looked up from the item.
bool ZELGameGuiManager::canSellItem(const _Object& item, const _ObjectBase* base, std::string& message) {
  const char* refusal = saleRefusal(ownedItems(), item, base ? base : GetObjectBase(item.baseId));
  if (refusal) message = refusal;
  return !refusal;
}

uint32_t ZELGameGuiManager::itemMaxCount(const _Object& item) { return maxStackCount(item); }

bool ZELGameGuiManager::canStackItem(const _Object& item) { return isStackable(item); }

bool ZELGameGuiManager::canMergeInto(const _Object& source, const _Object& target) {
  return canMergeStacks(source, target);
}

// The whole plan is made from one state of the items before the first move is sent.
int ZELGameGuiManager::stackSameItems(uint32_t baseId) {
  int sent = 0;
  for (const StackMove& move : planMerges(ownedItems(), baseId))
    sent += sendMoveUnits(move.sourceId, move.count, move.to);
  return sent;
}

// Gathers each kind in the bags once, so three stacks of one kind lead to a single call. Sending
// starts only after the loop over the items has ended. The plus signs pass a copy of the value, so
// no reference is bound to the record's field.
int ZELGameGuiManager::stackAllBagItems() {
  std::vector<uint32_t> baseIds;
  for (const auto& [id, item] : ownedItems())
    if (item.location.isInBag() && std::ranges::count(baseIds, +item.baseId) == 0)
      baseIds.push_back(+item.baseId);
  int sent = 0;
  for (const uint32_t baseId : baseIds) sent += stackSameItems(baseId);
  return sent;
}

// At least one unit must stay behind: a stack of 10 allows 1 to 9. The count is tested before the
// cell is searched, as that search can show a toast.
bool ZELGameGuiManager::splitItemToFreeCell(const _Object& item, uint32_t count) {
  if (count == 0 || count >= item.count) return false;
  const std::optional<BagCell> cell = cellForSplit(item);
  return cell && sendSplitItem(item, bagLocation(item.location.type, item.location.table, *cell), count);
}

// Unlike splitItemToFreeCell(), this lets the count equal the whole stack.
bool ZELGameGuiManager::sendSplitItem(const _Object& item, const stObjectLocation& to, uint32_t count) {
  return count != 0 && count <= item.count && sendMoveUnits(item.thisId, count, to);
}

void ZELGameGuiManager::showSplitDialog(const _Object& item) {
  if (item.count <= 1 || !isStackable(item)) return showToast("Vật phẩm này không tách được!");
  // Only a check, so that the player is not asked for a number in vain. The cell is searched again
  // on confirmation, since it may be filled by then.
  if (!cellForSplit(item)) return;
  // The callback keeps just the id, because the item reference may no longer be valid when the
  // player confirms.
  ZELGuiNumPad::showNumber(
      "Tách " + std::string(cutText(plainItemName(item), kShownNameBytes)),
      textf("Đang có %u. Nhập số muốn tách ra (1 - %u).", item.count, item.count - 1),
      [thisId = item.thisId](uint32_t count) { splitCurrentStack(thisId, count); }, item.count - 1, 0, true);
}
