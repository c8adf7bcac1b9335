/*
 * Decides which slot of a crafting page an item may take, and prepares the filled slots for
 * sending. Each page, and each mode of the compound page, has a table of rows tried from top to
 * bottom; placementOf stops at the first row whose test fits and answers with an empty slot or the
 * key of a reason. materialsToSend then checks that the needed slots are filled and closes the
 * gaps among the materials. Nothing is stored here: the caller keeps the state and writes the
 * chosen slot into it.
 */
#include "older/windows/crafting/CraftingRules.h"

#include <algorithm>
#include <string>

#include "core/text/Translate.h"
#include "older/world/items/KItem.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

// Recognises an item by a word in its name. Both sides go through translate3 so that they are
// compared in the same form.
bool hasName(const KItem& item, const char* key) {
  const std::string word = translate3(coreText(key).c_str());
  // An empty word would be found in every name, so it counts as no match.
  return !word.empty() && translate3(item.Name.c_str()).find(word) != std::string::npos;
}

// The classes of items. The first row of a page that fits decides.
using Test = bool (*)(const KItem&);
constexpr Test kAnything = [](const KItem&) { return true; };
constexpr Test kEquipment = [](const KItem& item) { return item.Genre == ItemGenre::kEquipment; };
constexpr Test kNoEquipment = [](const KItem& item) { return item.Genre != ItemGenre::kEquipment; };
constexpr Test kBlue = [](const KItem& item) { return kEquipment(item) && item.IsBlue() != 0; };
constexpr Test kPurple = [](const KItem& item) { return kEquipment(item) && item.IsPurple() != 0; };
template <int kind>
bool isBlueOf(const KItem& item) {
  return kBlue(item) && item.DetailType == kind;
}
constexpr Test kGoods = [](const KItem& item) {
  return item.Genre == ItemGenre::kMine || item.Genre == ItemGenre::kQuest;
};
constexpr Test kGemStone = [](const KItem& item) {
  return kGoods(item) && hasName(item, "Label_Blue_GemStone");
};
constexpr Test kStoneOrOre = [](const KItem& item) {
  return kGoods(item) && (hasName(item, "Label_Stone") || hasName(item, "Label_Ore"));
};
constexpr Test kLuckyStone = [](const KItem& item) {
  return kGoods(item) && (hasName(item, "Label_PhucDuyen") || hasName(item, "Label_Glass_Gem"));
};
constexpr Test kPlan = [](const KItem& item) { return kGoods(item) && hasName(item, "Label_DoPho"); };
// These ores are told by their numbers, 200 to 205 inclusive, and not by name as the other goods
// are.
constexpr Test kAttributeOre = [](const KItem& item) {
  return item.Genre == ItemGenre::kMine && item.ParticularType >= 200 && item.ParticularType <= 205;
};

struct Rule {
  Test fits;
  SlotRange slots;
  const char* full;  // what is said if they are taken; for a row without slots, always. Null: nothing
  const char* refusal = nullptr;  // what is said while they aren't: the item never goes there
};

// With `last` below `first`, firstEmpty finds nothing and `contains` is false for every slot, so
// such a row always answers with `full`.
constexpr SlotRange kNone{};
// Order matters: blue rings, amulets and pendants have to come before the row for other blue
// equipment. What reaches the last row is equipment that isn't blue.
constexpr Rule kRefine[] = {
    {kNoEquipment, kNone, "Compount_ItemError"},
    {isBlueOf<EquipKind::kRing>, {0, 0}, "Compount_ItemRingError"},
    {isBlueOf<EquipKind::kAmulet>, {1, 1}, "Compount_ItemNecklaceError"},
    {isBlueOf<EquipKind::kPendant>, {2, 2}, "Compount_ItemPendantError"},
    {kBlue, kNone, "Compount_ItemError"},
    {kAnything, kNone, "Compount_ItemBlueError"},
};
constexpr Rule kGemStones[] = {
    {kEquipment, kNone, "Compount_ItemBlueGemStoneNumError"},
    {kGemStone, {0, 2}, nullptr},
    {kAnything, kNone, "Compount_ItemSameBlueGemStoneError"},
};
constexpr Rule kOres[] = {
    {kAttributeOre, {0, 2}, nullptr},
    {kAnything, kNone, "Compount_ItemSameOreError"},
};
// Narrow tests stand before kGoods, which would otherwise catch gem stones and lucky stones as
// well. Other goods are refused even while a material slot is free, and told that the room is full
// once it is.
constexpr Rule kDistill[] = {
    {kBlue, {0, 0}, "Compount_ItemBlueError"},
    {kEquipment, kNone, "Compount_ItemBlueError"},
    {kGemStone, {1, 1}, "Compount_ItemBlueGemStoneNumError"},
    {kStoneOrOre, {2, 2}, "Compount_ItemStoneOrOreError"},
    {kLuckyStone, {3, 10}, "Compount_EnoughMaterial"},
    {kGoods, {3, 10}, "Compount_EnoughMaterial", "Compount_ItemMissStoneError"},
    {kAnything, kNone, "Compount_ItemUpgradeBlueError"},
};
constexpr Rule kForge[] = {
    {kBlue, {0, 0}, "Compount_ItemBlueError"},
    {kEquipment, kNone, "Compount_ItemBlueError"},
    {kGemStone, {1, 1}, "Compount_ItemBlueGemStoneNumError"},
    {kAnything, kNone, "Compount_ItemBlueOrGemStoneError"},
};
constexpr Rule kEnchase[] = {
    {kPurple, {0, 0}, "Compount_ItemBlueError"},
    {kEquipment, kNone, "Compount_ItemBlueError"},
    {kGemStone, {1, 1}, "Compount_ItemBlueGemStoneNumError"},
    {kAttributeOre, {2, 2}, "Compount_ItemOreError"},
    {kLuckyStone, {3, 10}, "Compount_EnoughMaterial"},
    {kGoods, {3, 10}, "Compount_EnoughMaterial", "Compount_ItemMissStoneError"},
    {kAnything, kNone, "Compount_ItemUpgradePurpleError"},
};
// Slots 0 to 5 take the goods that none of the rows before has claimed.
constexpr Rule kAtlas[] = {
    {kGemStone, {7, 7}, "Compount_ItemBlueGemStoneNumError"}, {kPlan, {6, 6}, "Compount_ItemDoPhoError"},
    {kLuckyStone, {8, 15}, "Compount_EnoughMaterial"},        {kGoods, {0, 5}, "Compount_EnoughMaterial"},
    {kAnything, kNone, "Compount_ItemDoPhoOrGemStoneError"},
};

std::span<const Rule> rulesOf(const CraftingState& state) {
  switch (state.page) {
    case CraftingPage::Compound:
      switch (state.mode) {
        case CompoundMode::Refine: return kRefine;
        case CompoundMode::GemStones: return kGemStones;
        case CompoundMode::Ores: return kOres;
      }
      return {};
    case CraftingPage::Distill: return kDistill;
    case CraftingPage::Forge: return kForge;
    case CraftingPage::Enchase: return kEnchase;
    case CraftingPage::Atlas: return kAtlas;
  }
  return {};
}

// Returns -1 if the range is full or empty. The range has to lie within the 16 slots, as the index
// isn't checked.
int firstEmpty(const CraftingSlots& slots, SlotRange range) {
  for (int slot = range.first; slot <= range.last; ++slot)
    if (slots[static_cast<size_t>(slot)] == 0) return slot;
  return -1;
}

// Looks at slots 0 to 5, where the atlas page puts ordinary goods. Genre, detail and particular
// type must all agree; an empty slot, holding 0, never counts as equal.
bool isSameMaterial(const KItem& item, const CraftingSlots& slots) {
  return std::any_of(slots.begin(), slots.begin() + 6, [&item](int slot) {
    const KItem& other = Item[slot];
    return slot && other.Genre == item.Genre && other.DetailType == item.DetailType &&
           other.ParticularType == item.ParticularType;
  });
}

// Slots that the operation needs: from 0 to the returned one.
int lastNeeded(CraftingPage page) {
  // Materials lie beyond these slots on each page that has them, so they are optional.
  return page == CraftingPage::Atlas ? 7 : page == CraftingPage::Forge ? 1 : 2;
}

}  // namespace

SlotRange materialSlots(CraftingPage page) {
  if (page == CraftingPage::Distill || page == CraftingPage::Enchase) return {3, 10};
  return page == CraftingPage::Atlas ? SlotRange{8, 15} : kNone;
}

// Gives the first fitting row's answer without changing the state. Each table ends with a row for
// anything, so later rows are never consulted after a refusal.
Placement placementOf(const KItem& item, const CraftingState& state) {
  for (const Rule& rule : rulesOf(state)) {
    if (!rule.fits(item)) continue;
    // Checked before looking for room, so a repeated material is named as such even when the ring
    // is full. Lucky stones have matched an earlier row and may repeat.
    if (rule.fits == kGoods && state.page == CraftingPage::Atlas && state.refusesSameMaterial &&
        isSameMaterial(item, state.slots))
      return {.refusal = "Compount_SameMaterial"};
    const int slot = firstEmpty(state.slots, rule.slots);
    if (slot >= 0 && !rule.refusal) return {.slot = slot};
    // A free slot here means that the row has a refusal; otherwise the range is full or the row
    // has no slots.
    return {.refusal = slot >= 0 ? rule.refusal : rule.full};
  }
  // Reached when there is no table for the state; the item is refused without a word.
  return {};
}

int filledSlots(const CraftingSlots& slots) {
  return static_cast<int>(std::ranges::count_if(slots, [](int item) { return item > 0; }));
}

std::optional<CraftingSlots> materialsToSend(const CraftingState& state) {
  // An empty needed slot stops the sending. On the forge page slots 0 and 1 must be filled, on the
  // atlas page 0 to 7.
  if (firstEmpty(state.slots, {0, lastNeeded(state.page)}) >= 0) return {};
  CraftingSlots items = state.slots;
  const SlotRange materials = materialSlots(state.page);
  if (materials.last >= 0) {
    const auto begin = items.begin() + materials.first;
    // std::remove shifts the items forward and leaves the tail unspecified, so it is filled with
    // zeros. Materials 40, 0, 41, 0 become 40, 41, 0, 0. Slots before the materials keep their
    // places, since their numbers carry meaning.
    std::fill(std::remove(begin, items.end(), 0), items.end(), 0);
  }
  return items;
}
