/*
 * Keeps windows that clash from staying open together, and keeps the bag clear of the one that is
 * open. A table maps each opening window to a bit mask; one helper turns a mask into the windows
 * now attached, and another closes them. Leaving the map goes through the same closing helper with
 * a fixed mask. The player's own stall is handled apart from the others, because it is hidden
 * instead of closed unless it is selling.
 */
#include "gui/windows/shops/Deals.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/windows/bag/BagDocking.h"
#include "gui/windows/crafting/ZELGuiMakeTo.h"
#include "gui/windows/crafting/ZELGuiNpcMake.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "gui/windows/shops/ZELGuiNpcTrade.h"
#include "gui/windows/shops/ZELGuiSavingBoxDialog.h"
#include "gui/windows/trade/TradeParts.h"
#include "gui/windows/trade/ZELGuiOthersShopDialog.h"
#include "gui/windows/trade/ZELGuiShopDialog.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace deal {
namespace {

struct Rule {
  Kind opens;
  int closes;
};
// The table is not symmetric: a trade closes the shop, but opening a shop leaves a trade alone. A
// kind without a row, such as Talk, closes nothing.
constexpr Rule kRules[] = {
    {Shop, Shop | Crafting | Storage | UpgradeBox | OwnStall},
    {Crafting, Shop | Crafting},
    {Storage, Shop},
    {UpgradeBox, Shop | UpgradeBox},
    {Trade, Shop},
    {OwnStall, Shop},
};

constexpr int kWithOthersOfMap = Shop | Crafting | Storage | OthersStall | Talk;

// Attached is enough to count as open here, even while hidden. The Trade and OwnStall bits find
// nothing in this list.
std::vector<ZELGuiDialog*> openWindows(int kinds) {
  const ZELGameGuiManager& gui = *ZELGameGuiManager::getInstance();
  std::vector<ZELGuiDialog*> open;
  const auto add = [&](Kind kind, ZELGuiDialog* window) {
    if ((kinds & kind) && window && window->parent()) open.push_back(window);
  };
  add(Shop, gui.window<ZELGuiNpcTrade>());
  add(Crafting, gui.window<ZELGuiNpcMake>());
  add(Storage, gui.window<ZELGuiSavingBoxDialog>());
  add(OthersStall, gui.window<ZELGuiOthersShopDialog>());
  add(Talk, gui.window<ZELGuiNpcDialog>());
  for (ZELGuiMakeTo* const box : ZELGuiMakeTo::openWindows()) add(UpgradeBox, box);
  return open;
}

void close(int kinds) {
  // The list was taken before the first close, so a window that has lost its parent since then is
  // skipped.
  for (ZELGuiDialog* const window : openWindows(kinds))
    if (window->parent()) window->close();
  auto* const stall = ZELGameGuiManager::getInstance()->window<ZELGuiShopDialog>();
  if ((kinds & OwnStall) && stall && !stall->isSelling()) stall->setVisible(false);  // keeps its goods
}

}  // namespace

void closeBeside(Kind opening) {
  for (const Rule& rule : kRules)
    if (rule.opens == opening) close(rule.closes);
}

void showBagBeside() {
  auto windows = openWindows(Shop | Storage | UpgradeBox);
  // The own stall is missing from openWindows, so it is added unchecked and the loop tests it with
  // the rest.
  if (auto* const own = ZELGameGuiManager::getInstance()->window<ZELGuiShopDialog>()) windows.push_back(own);
  for (const ZELGuiDialog* const window : windows)
    if (window->parent() && window->isVisible() && window->layout())
      bag::showRightOf(trade::rightEdgeOf(*window->layout()));
}

void closeAllOfMap() {
  close(kWithOthersOfMap);
  auto* const own = ZELGameGuiManager::getInstance()->window<ZELGuiShopDialog>();
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  // One that the server has just closed keeps its goods.
  if (own && own->isSelling() && player && player->m_shopOpen) own->close();
}

}  // namespace deal
