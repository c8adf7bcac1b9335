// Ordinary equipment. Each of the five generators fills the attributes of an item in another way, and each of
// its modes too: the table says how.
#include <algorithm>
#include <functional>

#include "older/world/items/KItem.h"
#include "older/world/items/generator/KItemGenerator.h"
#include "older/world/items/generator/RowAttributes.h"

namespace {

constexpr int kRandomMode = 0, kBlueMode = 7, kFusedMode = 8;  // others: purple with so many attributes

enum class Magic { None, Interpolated, Drawn };
enum class Fused { None, GoldRows, MagicRows };
enum class Quality { Kept, Limited, AsGiven };

// What one mode of one generator does. The defaults fill nothing, so the constants below name just
// what departs from that.
struct Filling {
  Magic magic = Magic::None;
  Reroll reroll = Reroll::Never;
  int firstRow = 1;  // smaller rows give empty slots
  Quality quality = Quality::Kept;
  bool setsRefineState = false;
  Fused fused = Fused::None;
  Reroll fusedReroll = Reroll::Never;
};

struct Generator {
  bool fusesRandomItems;  // in the random mode
  Filling blue, fused, purple;
};

using enum Reroll;
constexpr Filling kDrawnBlue{Magic::Drawn, FromDraw, 1, Quality::Limited, true};
constexpr Filling kDrawnPurple{Magic::Drawn, FromDraw, 1, Quality::Limited};
constexpr Filling kDrawnFusedPurple{Magic::Drawn, FromDraw, 1, Quality::Limited, false, Fused::GoldRows};
// Without `magic`, `fillMagic` isn't called at all, so the item's quality, grade and enhancement
// aren't touched by this mode either.
constexpr Filling kOnlyFused{.fused = Fused::MagicRows, .fusedReroll = FromDraw};

constexpr Generator kShop{
    .fusesRandomItems = false,
    .blue = {Magic::Interpolated, FromRow, 1, Quality::Kept, true},
    .fused = {Magic::Interpolated},
    .purple = {Magic::Interpolated},
};
constexpr Generator kServerShop{
    .fusesRandomItems = true,
    .blue = {Magic::Drawn, FromRow, 1, Quality::Kept, true},
    .fused = kOnlyFused,
    .purple = {Magic::Drawn, FromRow, 1, Quality::Kept, false, Fused::GoldRows},
};
// In the fused mode rows 1 to 10 leave their slots empty here, and the luck becomes the quality
// without limits.
constexpr Generator kOther{
    .fusesRandomItems = true,
    .blue = kDrawnBlue,
    .fused = {Magic::Drawn, FromDraw, 11, Quality::AsGiven, true},
    .purple = kDrawnPurple,
};
constexpr Generator kClient{
    .fusesRandomItems = true, .blue = kDrawnBlue, .fused = kOnlyFused, .purple = kDrawnFusedPurple};
// Differs from `kClient` in the fused mode alone, where its attributes are made with
// `Reroll::Never`.
constexpr Generator kExisting{.fusesRandomItems = true,
                              .blue = kDrawnBlue,
                              .fused = {.fused = Fused::MagicRows},
                              .purple = kDrawnFusedPurple};

// Any mode that is neither blue nor fused counts as purple. The random mode must be handled
// before, as `generate` does.
const Filling& fillingOf(const Generator& generator, int mode) {
  return mode == kBlueMode ? generator.blue : mode == kFusedMode ? generator.fused : generator.purple;
}

using Attributes = std::array<KMagicAttrib, 6>;

// One attribute for each slot below `count` whose row is `firstRow` or more.
template <class Make>
Attributes fromRows(const std::array<int, 6>& rows, int count, int firstRow, Make make) {
  // Attributes stay in the slots of their rows, with gaps between them: rows 5, 0, 7 with a count
  // of 3 fill slots 0 and 2. The slots are made in ascending order, which fixes the order of any
  // draws.
  Attributes attributes;
  for (size_t i = 0; i < rows.size() && static_cast<int>(i) < count; ++i)
    if (rows[i] >= firstRow) attributes[i] = make(rows[i]);
  return attributes;
}

void fillMagic(const Filling& how, const ItemSource& source, KItem& item) {
  // A luck of 14 gives a quality of 10 here, but 14 under `AsGiven`.
  if (how.quality == Quality::Limited) item.Quality = std::clamp(source.luck, 0, 10);
  if (how.quality == Quality::AsGiven) item.Quality = source.luck;
  // A purple mode is itself the number of slots: mode 4 uses the first four rows. The fused mode,
  // 8, exceeds the six rows, so `fromRows` stops at all six.
  const int slots = source.mode == kBlueMode ? 6 : source.mode;
  const Attributes attributes = fromRows(item.MagicAttribRow, slots, how.firstRow, [&](int row) {
    return how.magic == Magic::Drawn ? drawnAttribute(row, how.reroll, source.refineStep)
                                     : interpolatedAttribute(row, source.luck, how.reroll, source.refineStep);
  });
  item.SetAttrib_MA(attributes.data());
  item.Grade = source.mode;
  if (how.setsRefineState) item.IsWhere = source.refineStep;
  item.EnChance(source.enhance);
}

void fillFused(Fused from, Reroll reroll, int count, int step, KItem& item) {
  const Attributes attributes = fromRows(item.RongAttribRow, count, 1, [&](int row) {
    return from == Fused::GoldRows ? goldAttribute(row) : drawnAttribute(row, reroll, step);
  });
  item.SetAttrib_RON(attributes.data());
  // The count as given, even if some of its rows were empty.
  item.RongCount = count;
}

void applyTerms(const ShopTerms& terms, KItem& item) {
  // Prices below 1 leave the item's own in place, whereas `bound` is always taken over.
  if (terms.basePrice >= 1) item.BasePrice = terms.basePrice;
  if (terms.price >= 1) item.Price = terms.price;
  item.Bound = terms.bound;
}

int generate(KItemGenerator& self, const Generator& generator, const ItemSource& source, KItem* item,
             const ShopTerms* terms = nullptr) {
  if (!item) return 0;
  // Everything drawn below follows from this seed. Adding, dropping or moving a draw changes all
  // later values of an item with the same seed.
  g_RandomSeed(item->RandomSeed);
  item->MagicAttribRow = source.magic;
  item->RongAttribRow = source.rong;
  // A mask's `particular` is already its row. Other kinds have ten rows per type: `particular` 3
  // at level 4 is row 33.
  const int index =
      source.detail == EquipKind::kMask ? source.particular : levelRow(source.particular, source.level, 10);
  // On failure the item has already received its rows, so callers must go by the result.
  if (!item->SetAttrib_CBR(self.library.equipmentRecord(source.detail, index))) return 0;
  item->Series = source.series;
  if (terms) item->PriceCurrency = static_cast<uint8_t>(terms->currency);

  if (source.mode == kRandomMode) {
    Attributes attributes;
    self.Gen_MagicAttrib(source.detail, item->MagicAttribRow.data(), source.series, source.luck,
                         attributes.data());
    item->SetAttrib_MA(attributes.data());
    item->EnChance(source.enhance);
    if (generator.fusesRandomItems) {
      // A positive refine step takes the place of the count: step 3 with a count of 5 fuses up to
      // three attributes.
      const int count = source.refineStep > 0 ? source.refineStep : source.rongCount;
      fillFused(Fused::GoldRows, Reroll::Never, count, 0, *item);
      item->IsWhere = source.refineStep;
    }
  } else {
    const Filling& how = fillingOf(generator, source.mode);
    if (how.magic != Magic::None) fillMagic(how, source, *item);
    if (how.fused != Fused::None)
      fillFused(how.fused, how.fusedReroll, source.rongCount, source.refineStep, *item);
  }
  // Last, so that the merchant's terms win over whatever prices the steps above have set.
  if (terms) applyTerms(*terms, *item);
  return 1;
}

}  // namespace

// Rows count from 0 and levels from 1: type 2 at level 1 of 10 is row 20. A level above `levels`
// runs on into the next type, so level 11 of type 2 is row 30. The sum is made in 64 bits so that
// it can't overflow; what doesn't fit an int, or is negative, gives -1.
int levelRow(int type, int level, int levels) {
  const int64_t row = int64_t{type} * levels + level - 1;
  return row >= 0 && row <= INT32_MAX ? static_cast<int>(row) : -1;
}

int KItemGenerator::Gen_Equipment(const ItemSource& source, KItem* item, const ShopTerms* terms) {
  return generate(*this, kShop, source, item, terms);
}

int KItemGenerator::Gen_paiEquipment(const ItemSource& source, KItem* item, const ShopTerms* terms) {
  if (!item) return 0;
  // Has to precede `generate`, which seeds the draws from the item. The other generators rely on
  // the seed that the item already carries.
  item->RandomSeed = source.seed;
  // Stays as it is in the blue and purple modes, since `kServerShop` keeps the quality there.
  item->Quality = source.luck;
  item->GeneratorTag = 0;
  return generate(*this, kServerShop, source, item, terms);
}

int KItemGenerator::Gen_EquipmentRong(const ItemSource& source, KItem* item) {
  return generate(*this, kOther, source, item);
}
int KItemGenerator::Gen_EquipmentCilent(const ItemSource& source, KItem* item) {
  return generate(*this, kClient, source, item);
}
int KItemGenerator::Gen_ExistEquipment(const ItemSource& source, KItem* item) {
  return generate(*this, kExisting, source, item);
}

int KItemGenerator::GetEquipmentCommonAttrib(int kind, int particular, int level, int series, KItem* item) {
  if (!item || !item->SetAttrib_CBR(library.equipmentRecord(kind, levelRow(particular, level, 10)))) return 0;
  item->Series = series;
  return 1;
}
