/*
 * Computes the rectangle of a slot on the crafting panel. Slots with a place of their own are
 * looked up in a table by page and number; the remaining ones are taken for cells of the material
 * room, whose rectangle follows from the item's cell and its size in cells.
 */
#include "older/windows/crafting/CraftingLayout.h"

namespace {

constexpr float kMaterialPitch = 28;  // of the cells of the material room
constexpr Size kSmall{26, 26}, kLarge{54, 54}, kTall{54, 110};

using namespace panelSize;
// Compound corners are fractions of the picture's width, so boxOfSlot resolves the table with that
// width in place of the panel's. The other pages' x are plain distances and don't change with it.
constexpr PanelLength kPageWidth = W;  // of the compound page's picture, not of the panel

struct Slot {
  CraftingPage page;
  int slot;
  Size size;
  PanelPlace corner;  // the lower left one
};
constexpr Slot kSlots[] = {
    {CraftingPage::Compound, 0, kLarge, {kPageWidth / 4 + 10, H - 120}},
    {CraftingPage::Compound, 1, kLarge, {kPageWidth / 2 - 27, 70}},
    {CraftingPage::Compound, 2, kLarge, {45, 70}},
    {CraftingPage::Distill, 0, kTall, {50, H - 196}},
    {CraftingPage::Distill, 1, kSmall, {124, H - 117}},
    {CraftingPage::Distill, 2, kSmall, {124, H - 194}},
    {CraftingPage::Forge, 0, kTall, {103, H - 201}},
    {CraftingPage::Forge, 1, kSmall, {199, H - 82}},
    {CraftingPage::Enchase, 0, kTall, {50, H - 196}},
    {CraftingPage::Enchase, 1, kSmall, {124, H - 135}},
    {CraftingPage::Enchase, 2, kSmall, {124, H - 177}},
    {CraftingPage::Atlas, 0, kSmall, {188, H - 99}},  // a ring of six round the others
    {CraftingPage::Atlas, 1, kSmall, {202, H - 167}},
    {CraftingPage::Atlas, 2, kSmall, {188, H - 235}},
    {CraftingPage::Atlas, 3, kSmall, {47, H - 235}},
    {CraftingPage::Atlas, 4, kSmall, {33, H - 167}},
    {CraftingPage::Atlas, 5, kSmall, {47, H - 99}},
    {CraftingPage::Atlas, 6, kSmall, {75, H - 167}},
    {CraftingPage::Atlas, 7, kSmall, {160, H - 167}},
};
// The upper left corners of the material room.
constexpr PanelPlace kMaterials{167, H - 87}, kAtlasMaterials{103, H - 97};

}  // namespace

Rect boxOfSlot(const CraftingSizes& sizes, CraftingPage page, int slot, int x, int y, int width, int height) {
  for (const Slot& fixed : kSlots) {
    if (fixed.page != page || fixed.slot != slot) continue;
    const Vec2 corner = fixed.corner.on({sizes.compoundPage, sizes.panel.height});
    return {corner.x, corner.y, fixed.size.width, fixed.size.height};
  }
  // No fixed place: the slot number no longer matters, just the cell.
  const Vec2 room = (page == CraftingPage::Atlas ? kAtlasMaterials : kMaterials).on(sizes.panel);
  // Rows count downwards while y grows upwards, hence the item's height is subtracted too. An item
  // of 1 by 2 cells at x 1, y 0 starts 29 right of the room's corner and 55 below it, and measures
  // 26 by 54: one unit is left free on each side.
  return {room.x + kMaterialPitch * static_cast<float>(x) + 1,
          room.y - kMaterialPitch * static_cast<float>(y + height) + 1,
          kMaterialPitch * static_cast<float>(width) - 2, kMaterialPitch * static_cast<float>(height) - 2};
}
