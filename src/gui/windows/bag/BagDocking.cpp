#include "gui/windows/bag/BagDocking.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/windows/bag/ZELGuiItem.h"

namespace bag {

ZELGuiItem* showRightOf(float x) {
  constexpr float kGap = 12;
  ZELGuiItem* const window = ZELGameGuiManager::getInstance()->AddItem();
  if (!window) return nullptr;
  ZELGameGuiManager::attach(window, {.tag = ZELGameGuiManager::kBagTag});
  window->setVisible(true);
  ZELGameGuiManager::raise(window);
  if (window->ArtLeftEdgeX() < x + kGap) window->ShiftArtLeftEdgeTo(x + kGap);
  return window;
}

void hide() {
  if (auto* const window = ZELGameGuiManager::getInstance()->window<ZELGuiItem>()) window->setVisible(false);
}

}  // namespace bag
