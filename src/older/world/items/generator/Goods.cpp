// Medicine, quest items, minerals, fusion items and town portals.
#include <algorithm>

#include "core/Global.h"
#include "core/settings/KTabFile.h"
#include "older/world/items/KItem.h"
#include "older/world/items/generator/KItemGenerator.h"

namespace {

// Gives the row arithmetic in GetMedicineCommonAttrib its block size: the medicine table holds
// five consecutive levels for each detail.
constexpr int kMedicineLevels = 5;

// How a mineral gets its basic attributes.
enum class MineKind { None, OneValue, SevenValues };
struct MineKinds : KTabFile {
  MineKinds() { Load("\\Settings\\ItemMine.txt"); }
  MineKind of(int particular) {
    for (int line = 2; line <= GetHeight(); ++line) {
      int id = 0, kind = 0;
      GetInteger(line, "nMineItemID", 0, &id);
      GetInteger(line, "nMagciType", 0, &kind);
      if (id == particular)
        return kind == 0 ? MineKind::OneValue : kind == 1 ? MineKind::SevenValues : MineKind::None;
    }
    return MineKind::None;
  }
};
Global<MineKinds> mineKinds;

// Prices below 1 leave the item's own in place, but bound and currency are overwritten even when
// they are 0. Call it after the template has been copied, or the copy may replace the shop's
// values.
void applyTerms(const ShopTerms& terms, KItem& item) {
  if (terms.basePrice >= 1) item.BasePrice = terms.basePrice;
  if (terms.price >= 1) item.Price = terms.price;
  item.Bound = terms.bound;
  item.PriceCurrency = static_cast<uint8_t>(terms.currency);
}

// Resets only the ItemRecipe part of the item; its other fields keep their values.
void clearRecipe(KItem& item) { static_cast<ItemRecipe&>(item) = {}; }

}  // namespace

int KItemGenerator::GetMedicineCommonAttrib(int detail, int level, KItem* item) {
  const KBASICPROP_MEDICINE* record = library.GetMedicineRecord(levelRow(detail, level, kMedicineLevels));
  if (!item || !record) return 0;
  *item = *record;
  return 1;
}

// The caller must have set item->RandomSeed, because the shared random generator is restarted from
// it, even if no template is found afterwards.
int KItemGenerator::Gen_Medicine(const ItemSource& source, KItem* item, const ShopTerms* terms) {
  if (!item) return 0;
  g_RandomSeed(item->RandomSeed);
  if (!GetMedicineCommonAttrib(source.detail, source.level, item)) return 0;
  item->StackCount = source.stack;
  if (terms) {
    applyTerms(*terms, *item);
    // For medicine the selling price also replaces the base price set just before: terms with
    // basePrice 50 and price 80 leave both at 80.
    if (terms->price >= 1) item->BasePrice = terms->price;
  }
  return 1;
}

int KItemGenerator::Gen_Quest(const ItemSource& source, KItem* item, const ShopTerms* terms) {
  if (!item) return 0;
  clearRecipe(*item);
  const KBASICPROP_QUEST* record = library.GetQuestRecord(source.detail);
  if (!record) return 0;
  *item = *record;
  item->StackCount = source.stack;
  if (terms) applyTerms(*terms, *item);
  // Set after the template is copied, so that the level from the source is the one that stays.
  item->Level = source.level;
  return 1;
}

int KItemGenerator::Gen_Mine(const ItemSource& source, KItem* item, const ShopTerms* terms) {
  if (!item) return 0;
  if (terms) {
    clearRecipe(*item);
  } else {
    item->MineValue = source.mine;
  }
  // A particular of -1 picks a random record and so uses up one random number.
  const KBASICPROP_MINE* record = library.GetMine(source.particular);
  if (!record) return 0;
  *item = *record;
  item->StackCount = source.stack;
  item->Level = source.level;
  item->Series = source.series;
  if (terms) applyTerms(*terms, *item);

  std::array<KEQCP_BASIC, 7> ranges;
  // Looks up the record's particular, not the source's, which may be -1 for a random mineral.
  switch (mineKinds->of(record->particular)) {
    case MineKind::OneValue:
      item->Quality = source.luck;
      // Equal bounds pin the attribute to one value: luck 7 gives the range 7 to 7. The other six
      // ranges stay zero.
      ranges[0] = {0, source.luck, source.luck};
      break;
    case MineKind::SevenValues:
      // Shop goods skip the loop and keep seven zero ranges. Otherwise each value becomes a range
      // of its own, with negative ones raised to 0.
      for (size_t i = 0; !terms && i < ranges.size(); ++i) {
        const int value = std::max(item->MineValue[i], 0);
        ranges[i] = {0, value, value};
      }
      break;
    case MineKind::None: break;
  }
  return item->SetAttrib_Base(ranges.data());
}

int KItemGenerator::Gen_Fusion(const ItemSource& source, KItem* item) {
  if (!item) return 0;
  clearRecipe(*item);
  const KBASICPROP_FUSION* record = library.GetFusionRecord(source.particular);
  if (!record) return 0;
  *item = *record;
  item->StackCount = source.stack;
  item->Level = source.level;
  item->Series = source.series;
  return 1;
}

// Uses the first record of its table, since there is no number to choose another by.
int KItemGenerator::Gen_TownPortal(KItem* item) {
  if (!item) return 0;
  clearRecipe(*item);
  const KBASICPROP_TOWNPORTAL* record = library.GetTownPortalRecord(0);
  if (!record) return 0;
  *item = *record;
  return 1;
}
