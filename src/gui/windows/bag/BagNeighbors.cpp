/*
 * Connects the bag windows with the other item windows. openWindowsFor takes a snapshot from which
 * an item menu is built, and the actions look for their target window again when they run, because
 * it may have closed in between. Nothing is cached here: the shop, stall and chest are found
 * through `shown`, the trade and upgrade windows through their own static lookups.
 */
#include "gui/windows/bag/BagNeighbors.h"

#include <algorithm>

#include "gui/ZELGameGuiManager.h"
#include "gui/hud/race/ZELGuiBikeDlg.h"
#include "gui/items/PlayerItems.h"
#include "gui/windows/bag/ZELGuiPackage.h"
#include "gui/windows/crafting/ZELGuiMakeTo.h"
#include "gui/windows/shops/ZELGuiNpcTrade.h"
#include "gui/windows/shops/ZELGuiSavingBoxDialog.h"
#include "gui/windows/trade/ZELGuiShopDialog.h"
#include "gui/windows/trade/ZELGuiTrade.h"

namespace bag {
namespace {

// Null unless the window is open and visible.
template <class Window>
Window* shown() {
  Window* const window = windows().window<Window>();
  // A closed window can still be registered while detached from its parent, so a pointer alone
  // does not prove that it is open.
  return window && window->parent() && window->isVisible() ? window : nullptr;
}

}  // namespace

OpenWindows openWindowsFor(const _Object& item) {
  OpenWindows open;
  open.trade = ZELGuiTrade::running() != nullptr;
  // While a trade runs the shop counts as closed, so `shop` and `shopRepairsItem` both stay false
  // even if its window is visible.
  const auto* const shop = open.trade ? nullptr : shown<ZELGuiNpcTrade>();  // the partner waits
  open.shop = shop != nullptr;
  open.shopRepairsItem = shop && shop->repairs() && shop->IsRepairObject(item.baseId);
  open.makeTo = !ZELGuiMakeTo::openWindows().empty();
  const auto* const stall = shown<ZELGuiShopDialog>();
  open.stall = stall && !stall->isSelling();
  open.storage = shown<ZELGuiSavingBoxDialog>() != nullptr;
  open.subBag = !collectOpenSubBagWindows().empty();
  return open;
}

std::vector<ZELGuiPackage*> collectOpenSubBagWindows() {
  std::vector<ZELGuiPackage*> found;
  const auto add = [&](ZELGuiPackage* window) {
    if (window && window->parent() && window->isVisible() && std::ranges::count(found, window) == 0)
      found.push_back(window);
  };
  // A sub-bag window may hang in either scene and also be registered in slot 0 or 1, and both
  // scenes may be the same node, so `add` drops duplicates as well as closed windows.
  for (Node* scene : {ZELGameGuiManager::gameScene(), static_cast<Node*>(app().scenes.running())})
    if (scene)
      for (Node* child : scene->children()) add(dynamic_cast<ZELGuiPackage*>(child));
  for (const int slot : {0, 1}) add(windows().window<ZELGuiPackage>(slot));
  return found;
}

void repairAtShop(const _Object& item) {
  if (auto* const shop = shown<ZELGuiNpcTrade>(); shop && shop->repairs()) {
    shop->RepairItem(item.thisId, item.baseId);
    return;
  }
  ZELGameGuiManager::showToast("Bạn cần đứng ở NPC sửa chữa!");
}

void handToUpgradeWindow(const _Object& item) {
  if (const auto windows = ZELGuiMakeTo::openWindows(); !windows.empty())
    windows.front()->TransferItemIn(item);
}

void offerInTrade(const _Object& item) {
  // The item may have changed or gone since its menu was opened.
  const _Object* const current = findItem(ownedItems(), item.thisId);
  if (ZELGuiTrade* const table = ZELGuiTrade::running(); table && current) table->AddTradeItem(*current);
}

void offerInStall(const _Object& item) {
  if (auto* const stall = shown<ZELGuiShopDialog>()) stall->RequestAddFromBag(item);
}

void storeInChest(const _Object& item) {
  if (auto* const storage = shown<ZELGuiSavingBoxDialog>()) storage->StoreItemFromBag(item.thisId);
}

void putIntoRacePanel(const _Object& item) {
  // Unlike the other item actions, this one opens its window itself. One toast tells that no panel
  // came, the other that the panel refused the item.
  ZELGuiBikeDlg* panel = windows().AddBike();
  if (!panel) return ZELGameGuiManager::showToast("Chưa mở được bảng đua xe đạp!");
  if (!panel->AssignItem(item)) ZELGameGuiManager::showToast("Cả hai ô đạo cụ đã có thẻ rồi!");
}

void toggleOwnStall() {
  // Hiding keeps the stall window; the next call finds it not shown and goes on to AddShop.
  if (auto* const stall = shown<ZELGuiShopDialog>()) return stall->setVisible(false);
  windows().AddShop(true);
}

void openTradeMoneyInput() {
  if (ZELGuiTrade* const table = ZELGuiTrade::running()) table->OpenMoneyInput();
}

}  // namespace bag
