#include "older/windows/crafting/CraftingLayout.h"

namespace {

constexpr float kMaterialPitch = 28;  // of the cells of the material room
constexpr float kSmall = 26, kLarge = 54, kTall = 110;

struct Fixed {
  CraftingPage page;
  int slot;
  Rect box;
};
constexpr Fixed kFixed[] = {
    {CraftingPage::Compound, 0, {158, 66, kLarge, kLarge}},
    {CraftingPage::Compound, 1, {269, 176, kLarge, kLarge}},
    {CraftingPage::Compound, 2, {45, 176, kLarge, kLarge}},
    {CraftingPage::Distill, 0, {50, 86, kLarge, kTall}},
    {CraftingPage::Distill, 1, {136, 91, kSmall, kSmall}},
    {CraftingPage::Distill, 2, {136, 168, kSmall, kSmall}},
    {CraftingPage::Forge, 0, {103, 91, kLarge, kTall}},
    {CraftingPage::Forge, 1, {199, 56, kSmall, kSmall}},
    {CraftingPage::Enchase, 0, {50, 86, kLarge, kTall}},
    {CraftingPage::Enchase, 1, {136, 91, kSmall, kSmall}},
    {CraftingPage::Enchase, 2, {136, 168, kSmall, kSmall}},
    {CraftingPage::Atlas, 0, {236, 73, kSmall, kSmall}},  // a ring of six round the rest
    {CraftingPage::Atlas, 1, {258, 141, kSmall, kSmall}},
    {CraftingPage::Atlas, 2, {236, 209, kSmall, kSmall}},
    {CraftingPage::Atlas, 3, {0, 209, kSmall, kSmall}},
    {CraftingPage::Atlas, 4, {-22, 141, kSmall, kSmall}},
    {CraftingPage::Atlas, 5, {0, 73, kSmall, kSmall}},
    {CraftingPage::Atlas, 6, {50, 141, kSmall, kSmall}},
    {CraftingPage::Atlas, 7, {186, 141, kSmall, kSmall}},
};

}  // namespace

Rect boxOfSlot(CraftingPage page, int slot, int x, int y, int width, int height) {
  for (const Fixed& fixed : kFixed)
    if (fixed.page == page && fixed.slot == slot) return fixed.box;
  const Vec2 corner = page == CraftingPage::Atlas ? Vec2{103, 97} : Vec2{191, 87};
  return {corner.x + kMaterialPitch * static_cast<float>(x) + 1,
          corner.y + kMaterialPitch * static_cast<float>(y) + 1,
          kMaterialPitch * static_cast<float>(width) - 2, kMaterialPitch * static_cast<float>(height) - 2};
}
