/*
 * Places item windows and the bag side by side by comparing their edges in world coordinates.
 * Panels move only sideways, through shift, which keeps them on the screen; the bag moves by its
 * art edges instead. showBeside first moves the panel, then hands its new right edge to
 * showRightOf.
 */
#include "gui/windows/bag/BagDocking.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/bag/ZELGuiItem.h"

namespace bag {
namespace {

constexpr float kGap = 12;
constexpr float kDockedShare = 0.6f;  // of the screen; a window that ends further right was dragged there

float leftEdgeOf(const Node& panel) { return panel.toWorld({}).x; }
float rightEdgeOf(const Node& panel) { return panel.toWorld({panel.size().width, 0}).x; }

// Moves the panel sideways, but not off the screen.
void shift(Node& panel, float distance) {
  // The left limit is applied last, so a panel wider than the screen keeps its left edge visible.
  // On a screen 1000 wide, a panel from 700 to 900 asked to move by 200 moves by 100.
  distance = std::max(std::min(distance, kit::screenSize().width - rightEdgeOf(panel)), -leftEdgeOf(panel));
  panel.setPosition(panel.position() + Vec2{distance, 0});
}

}  // namespace

ZELGuiItem* showRightOf(float x) {
  ZELGuiItem* const window = ZELGameGuiManager::getInstance()->AddItem();
  if (!window) return nullptr;
  ZELGameGuiManager::attach(window, {.tag = ZELGameGuiManager::kBagTag});
  window->setVisible(true);
  ZELGameGuiManager::raise(window);
  const bool isDocked = x <= kDockedShare * kit::screenSize().width;
  // On a screen 1000 wide, a window ending at 550 counts as docked, and a bag starting at 500
  // moves to 562. One ending at 700 leaves the bag where it is.
  if (isDocked && window->ArtLeftEdgeX() < x + kGap) window->ShiftArtLeftEdgeTo(x + kGap);
  return window;
}

void showBeside(Node& panel) {
  shift(panel, kit::screenCenter().x - kGap / 2 - rightEdgeOf(panel));
  // The edge is read again, since shift may have stopped short at the screen's border.
  showRightOf(rightEdgeOf(panel));
}

void moveOffBag(Node& panel, bool toTheRight) {
  const auto* const window = ZELGameGuiManager::getInstance()->window<ZELGuiItem>();
  if (!window || !window->parent() || !window->isVisible()) return;
  const float left = window->ArtLeftEdgeX(), right = window->ArtRightEdgeX();
  // Panels that don't overlap the bag stay where they are.
  if (rightEdgeOf(panel) <= left || leftEdgeOf(panel) >= right) return;
  const bool fitsRight = right + rightEdgeOf(panel) - leftEdgeOf(panel) <= kit::screenSize().width;
  // A panel 300 wide beside a bag ending at 600 fits on a screen 1000 wide and starts at 600.
  // Otherwise it goes left, where the screen's edge may stop it while it still overlaps the bag.
  shift(panel, toTheRight && fitsRight ? right - leftEdgeOf(panel) : left - rightEdgeOf(panel));
}

void hide() {
  if (auto* const window = ZELGameGuiManager::getInstance()->window<ZELGuiItem>()) window->setVisible(false);
}

}  // namespace bag
