#include "gui/windows/shops/Deals.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/windows/crafting/ZELGuiMakeTo.h"
#include "gui/windows/crafting/ZELGuiNpcMake.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "gui/windows/shops/ZELGuiNpcTrade.h"
#include "gui/windows/shops/ZELGuiSavingBoxDialog.h"
#include "gui/windows/trade/ZELGuiOthersShopDialog.h"
#include "gui/windows/trade/ZELGuiShopDialog.h"

namespace deal {
namespace {

struct Rule {
  Kind opens;
  int closes;
};
constexpr Rule kRules[] = {
    {Shop, Shop | Crafting | Storage | UpgradeBox | OwnStall},
    {Crafting, Shop | Crafting},
    {Storage, Shop},
    {UpgradeBox, Shop | UpgradeBox},
    {Trade, Shop},
    {OwnStall, Shop},
};

void close(int kinds) {
  const ZELGameGuiManager& gui = *ZELGameGuiManager::getInstance();
  const auto end = [kinds](Kind kind, ZELGuiDialog* window) {
    if ((kinds & kind) && window && window->parent()) window->close();
  };
  end(Shop, gui.window<ZELGuiNpcTrade>());
  end(Crafting, gui.window<ZELGuiNpcMake>());
  end(Storage, gui.window<ZELGuiSavingBoxDialog>());
  end(OthersStall, gui.window<ZELGuiOthersShopDialog>());
  end(Talk, gui.window<ZELGuiNpcDialog>());
  for (ZELGuiMakeTo* const box : ZELGuiMakeTo::openWindows()) end(UpgradeBox, box);
  if (auto* const stall = gui.window<ZELGuiShopDialog>(); stall && !stall->isSelling()) end(OwnStall, stall);
}

}  // namespace

void closeBeside(Kind opening) {
  for (const Rule& rule : kRules)
    if (rule.opens == opening) close(rule.closes);
}

void closeAllOfMap() {
  close(Shop | Crafting | Storage | OthersStall | Talk);
  auto* const own = ZELGameGuiManager::getInstance()->window<ZELGuiShopDialog>();
  if (own && own->isSelling()) own->close();
}

}  // namespace deal
