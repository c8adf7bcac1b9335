#include "gui/windows/bag/BagNeighbors.h"

#include <algorithm>

#include "gui/ZELGameGuiManager.h"
#include "gui/windows/bag/ZELGuiPackage.h"

namespace bag {
namespace {

ZELGameGuiManager& gui() { return *ZELGameGuiManager::getInstance(); }

}  // namespace

OpenWindows openWindowsFor([[maybe_unused]] const _Object& item) {
  OpenWindows open;
  // TODO(shops): auto* shop = gui().window<ZELGuiNpcTrade>(); open.shop = shop && shop->parent();
  // TODO(shops): open.shopRepairsItem = open.shop && shop was opened for repair && shop->IsRepairObject(item.baseId);
  // TODO(upgrade): open.makeTo = a child of ZELGameGuiManager::gameScene() is a ZELGuiMakeTo
  // TODO(trade): open.trade = gui().window<ZELGuiTrade>() exists and a trade is in progress
  // TODO(trade): open.stall = gui().window<ZELGuiShopDialog>() has a parent, is visible and is not selling
  // TODO(storage): open.storage = gui().window<ZELGuiSavingBoxDialog>() has a parent and is visible
  open.subBag = !collectOpenSubBagWindows().empty();
  return open;
}

std::vector<ZELGuiPackage*> collectOpenSubBagWindows() {
  std::vector<ZELGuiPackage*> windows;
  const auto add = [&](ZELGuiPackage* window) {
    if (window && window->parent() && window->isVisible() && std::ranges::count(windows, window) == 0)
      windows.push_back(window);
  };
  for (Node* scene : {ZELGameGuiManager::gameScene(), static_cast<Node*>(app().scenes.running())})
    if (scene)
      for (Node* child : scene->children()) add(dynamic_cast<ZELGuiPackage*>(child));
  for (const int slot : {0, 1}) add(gui().window<ZELGuiPackage>(slot));
  return windows;
}

void repairAtShop([[maybe_unused]] const _Object& item) {
  // TODO(shops): if the shop has a parent and was opened for repair: return shop->RepairItem(item.thisId, item.baseId);
  ZELGameGuiManager::showToast("Bạn cần đứng ở NPC sửa chữa!");
}

void handToUpgradeWindow([[maybe_unused]] const _Object& item) {
  // TODO(upgrade): the first ZELGuiMakeTo among the game scene's children gets TransferItemIn(item)
}

void offerInTrade([[maybe_unused]] const _Object& item) {
  // TODO(trade): if a trade is in progress: gui().window<ZELGuiTrade>()->AddTradeItem(item);
}

void offerInStall([[maybe_unused]] const _Object& item) {
  // TODO(trade): if the own stall exists and is visible: gui().window<ZELGuiShopDialog>()->RequestAddFromBag(item);
}

void storeInChest([[maybe_unused]] const _Object& item) {
  // TODO(storage): if the chest has a parent and is visible: gui().window<ZELGuiSavingBoxDialog>()->StoreItemFromBag(item.thisId);
}

void putIntoRacePanel([[maybe_unused]] const _Object& item) {
  ZELGuiBikeDlg* panel = gui().AddBike();
  if (!panel) return ZELGameGuiManager::showToast("Chưa mở được bảng đua xe đạp!");
  // TODO(race): if (!panel->AssignItem(item)) ZELGameGuiManager::showToast("Cả hai ô đạo cụ đã có thẻ rồi!");
}

void toggleOwnStall() {
  // TODO(trade): if gui().window<ZELGuiShopDialog>() has a parent and is visible: return stall->setVisible(false);
  gui().AddShop(true);
}

void openTradeMoneyInput() {
  // TODO(trade): if a trade is in progress: gui().window<ZELGuiTrade>()->OpenMoneyInput();
}

}  // namespace bag
