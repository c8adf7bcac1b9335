/*
 * Binds each item hot key to a cell of the layout, or to a new one where the layout has none. The
 * hot keys themselves live in ZELItemShortcut; a cell only holds its slot number and looks up the
 * item when it is drawn or tapped. So refresh must be called after a change of the keys or the
 * bag, while a tap uses the current item anyway.
 */
#include "gui/hud/controls/ItemShortcutCells.h"

#include "engine/scene/Touches.h"
#include "gui/hud/HudParts.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/items/ZELItemShortcut.h"
#include "model/items/ItemUtil.h"

namespace {

constexpr Color3B kMissingItemTint{90, 90, 90};

Sprite* addReplacementCell(ZELGuiMain& hud, int slot, const std::string& name) {
  const float s = ZELGuiMain::layoutScale();
  const Vec2 at{hud.size().width / 2 + static_cast<float>(24 + 46 * slot) * s, 40 * s};
  Sprite* cell = hud.add(Sprite::create("UI/operation_2/operation2_shequn_di.png"), at, HudZ::ItemCell);
  cell->setName(name);
  cell->setScale(s);
  // Joining the group lets the cell be hidden and shown together with the laid-out ones.
  hud.group(kShortcutGroup).push_back(cell);
  return cell;
}

void drawCell(Sprite& cell, int slot) {
  cell.removeChildren();
  const Size size = cell.size();
  addLabel(cell, std::to_string(slot + 1), hudText(10, kHudGold, 1, 220), {2, size.height - 2}, {0, 1}, 3);
  const uint32_t baseId = ZELItemShortcut::getSlot(slot);
  if (baseId == 0) return;

  // Items for which needThisID holds count as 1, so they get neither a number nor the dark tint.
  const uint32_t count = ZELItemShortcut::needThisID(baseId) ? 1 : ZELItemShortcut::countInBag(baseId);
  if (Sprite* icon = cell.add(ZELItemShortcut::createIcon(baseId), centerOf(size), 1)) {
    const float side = std::max(icon->size().width, icon->size().height);
    // The icon's longer side fills the cell's width less 6: in a cell of 40, an icon of 68 is
    // halved. 32 prevents a division by zero for an icon without a size.
    icon->setScale((size.width - 6) / (side > 0 ? side : 32));
    if (count == 0) icon->setColor(kMissingItemTint);
  }
  if (count > 1)
    addLabel(cell, std::to_string(count), hudText(10, kWhite, 1, 220), {size.width - 2, 2}, {1, 0}, 3);
}

// What a fight needs quickly one after the other. A double click must not use up two of anything else.
bool isRefill(int slot) {
  const uint32_t baseId = ZELItemShortcut::getSlot(slot), kind = kindOfItem(baseId);
  return kind == ItemKind::Potion || kind == ItemKind::Food || ZELItemShortcut::needThisID(baseId);
}

}  // namespace

ItemShortcutCells::ItemShortcutCells(ZELGuiMain& hud) {
  for (int slot = 0; slot < ZELItemShortcut::kSlotCount; ++slot) {
    const std::string name = textf("ItemShortcut%d", slot + 1);
    auto* cell = hud.child<Sprite>(name);
    if (!cell) cell = addReplacementCell(hud, slot, name);
    cell->whenClicked([slot] {
      // Only a quick press count of exactly 1 is held back, and not for refills.
      if (app().touches.quickPresses() != 1 || isRefill(slot)) ZELItemShortcut::useSlot(slot);
    });
    m_cells.push_back(cell);
  }
  for (Node* node : hud.group(kShortcutGroup)) node->setVisible(false);
  refresh();
}

void ItemShortcutCells::refresh() {
  int slot = 0;
  for (Sprite* cell : m_cells) drawCell(*cell, slot++);
}
