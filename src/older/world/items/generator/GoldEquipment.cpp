// Gold and platinum equipment: their records name the rows of their attributes in GoldMagic.txt.
#include "older/world/items/KItem.h"
#include "older/world/items/generator/KItemGenerator.h"
#include "older/world/items/generator/RowAttributes.h"

namespace {

using Attributes = std::array<KMagicAttrib, 6>;

// The record's rows count from 0, those that `make` takes from 1: an entry of 0 asks for row 1.
// All six slots are made, in order.
template <class Make>
Attributes magicOf(const KBASICPROP_EQUIPMENT_GOLD& record, Make make) {
  Attributes attributes;
  for (size_t i = 0; i < attributes.size(); ++i) attributes[i] = make(record.magicRows[i] + 1);
  return attributes;
}

void setYin(const KBASICPROP_EQUIPMENT_GOLD& record, KItem& item) {
  // Braces evaluate from left to right, so any draws for the first attribute precede those for the
  // second.
  const std::array yin{namedGoldAttribute(record.yinRows[0] + 1), namedGoldAttribute(record.yinRows[1] + 1)};
  item.SetAttrib_Yin(yin.data());
}

void setFused(const ItemSource& source, KItem& item) {
  Attributes attributes;
  for (size_t i = 0; i < attributes.size() && static_cast<int>(i) < source.rongCount; ++i)
    if (item.RongAttribRow[i] >= 1) attributes[i] = goldAttribute(item.RongAttribRow[i]);
  item.SetAttrib_RON(attributes.data());
  // The count as given, although rows below 1 leave their slots empty and no more than six are
  // filled.
  item.RongCount = source.rongCount;
  item.EnChanceRong(source.enhance);
}

// Costs a draw only if the series isn't one of 0 to 4, so the values drawn afterwards depend on
// whether a valid one was given.
int seriesOr(int series) { return series >= 0 && series <= 4 ? series : static_cast<int>(g_Random(5)); }

void takeRows(const ItemSource& source, KItem& item) {
  // Without given rows the item's old ones are cleared, not kept.
  item.MagicAttribRow = source.hasRows ? source.magic : std::array<int, 6>{};
  item.RongAttribRow = source.hasRows ? source.rong : std::array<int, 6>{};
}

// `assign` copies the record into the item and draws its basic values.
template <class Record, class Assign>
int byIndex(Record* record, const ItemSource& source, KItem* item, Assign assign) {
  if (!item) return 0;
  g_RandomSeed(item->RandomSeed);
  if (source.hasRows) {
    item->MagicAttribRow = source.magic;
  } else {
    // Six draws from 0 to 10, made before all others. Items with given rows skip them, so the same
    // seed then leads to other values.
    for (int& row : item->MagicAttribRow) row = static_cast<int>(g_Random(11));
  }
  // Checked only after the seed and the rows are set, so a missing record still leaves these
  // changes behind.
  if (!record) return 0;
  assign(record);
  // After `assign`, whose draws for the basic values must come first.
  item->Series = seriesOr(source.series);
  item->Level = source.level;
  item->SetAttrib_MA(magicOf(*record, namedGoldAttribute).data());
  item->RongCount = source.rongCount;
  item->EnChance(source.enhance);
  setYin(*record, *item);
  return 1;
}

template <class Record, class Assign>
int byRows(Record* record, const ItemSource& source, KItem* item, Assign assign) {
  if (!item) return 0;
  g_RandomSeed(item->RandomSeed);
  takeRows(source, *item);
  if (!record) return 0;
  assign(record);
  item->Level = source.level;
  // Taken as given: unlike in `byIndex`, an invalid series isn't replaced by a draw.
  item->Series = source.series;
  item->SetAttrib_MA(magicOf(*record, goldAttribute).data());
  item->EnChance(source.enhance);
  // Comes last, because the fused attributes have an enhancement of their own, and their draws
  // follow those of the magic ones.
  setFused(source, *item);
  return 1;
}

}  // namespace

int KItemGenerator::GetGoldItemByIndex(const ItemSource& source, KItem* item) {
  return byIndex(library.GetGoldItemRecord(source.goldId), source, item,
                 [item](auto* record) { item->SetAttrib_CBR(record); });
}

int KItemGenerator::GetPlatinaByIndex(const ItemSource& source, KItem* item) {
  return byIndex(library.GetPlatinaRecord(source.goldId), source, item, [&](auto* record) {
    item->SetAttrib_BCBR(record);
    item->GoldId = source.goldId;
  });
}

int KItemGenerator::GetGoldItemByRong(const ItemSource& source, KItem* item) {
  const KBASICPROP_EQUIPMENT_GOLD* record = library.GetGoldItemRecord(source.goldId);
  if (!byRows(record, source, item, [item](auto* r) { item->SetAttrib_RCBR(r, 0); })) return 0;
  // Outside `byRows`, since platinum items get these two attributes in another way.
  setYin(*record, *item);
  return 1;
}

int KItemGenerator::GetPlatinaItemByRong(const ItemSource& source, KItem* item) {
  // With 10 records, ids from 9 upwards are refused. The null record still goes through `byRows`,
  // which seeds the draws and sets the item's rows before it returns 0.
  const bool isLast =
      source.goldId >= library.GetPlatinaNumber() - 1;  // the server never makes the last one so
  const KBASICPROP_EQUIPMENT_PLATINA* record = isLast ? nullptr : library.GetPlatinaRecord(source.goldId);
  const auto assign = [&](auto* r) {
    item->SetAttrib_BCBR(r);
    item->GoldId = source.goldId;
  };
  if (!byRows(record, source, item, assign)) return 0;
  // The item's first two magic rows decide where the values lie; `byRows` has set them, to 0 if
  // none were given.
  const std::array yin{interpolatedGoldAttribute(record->yinRows[0] + 1, item->MagicAttribRow[0]),
                       interpolatedGoldAttribute(record->yinRows[1] + 1, item->MagicAttribRow[1])};
  item->SetAttrib_Yin(yin.data());
  return 1;
}

int KItemGenerator::GetGoldItemByRandom(const ItemSource& source, KItem* item) {
  if (!item) return 0;
  g_RandomSeed(item->RandomSeed);
  takeRows(source, *item);
  const KBASICPROP_EQUIPMENT_GOLD* record = library.GetGoldItemRecord(source.goldId);
  // Without given rows the result just tells whether the record exists; the item then has cleared
  // rows and none of the record's values.
  if (!record || !source.hasRows) return record != nullptr;
  item->SetAttrib_RCBR(record, 1);
  Attributes attributes;
  Gen_MagicAttrib(source.detail, item->MagicAttribRow.data(), source.series, source.luck, attributes.data());
  item->SetAttrib_MA(attributes.data());
  item->EnChance(source.enhance);
  // Drawn after the magic attributes, which are generated with the series as it was given. Moving
  // it up would shift their draws.
  item->Series = seriesOr(source.series);
  item->Level = source.level;
  item->Grade = 8;
  setFused(source, *item);
  setYin(*record, *item);
  return 1;
}
