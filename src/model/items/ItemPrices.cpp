/*
 * Works out what an item sells for and what its repair costs. Both begin with the price of an
 * undamaged unit, which grows with the number of properties and with quality, and then take a
 * share of it by durability: the part that is left for a sale, the part that is lost for a repair.
 * The functions that take only an item look up its row and pass it on. Amounts stay fractional
 * until `toMoney` cuts them in the last step.
 */
#include "model/items/ItemPrices.h"

#include <algorithm>
#include <limits>

#include "model/items/IdSet.h"
#include "model/items/ItemUtil.h"

namespace {

constexpr uint32_t kMoneyPerGold = 50;

constexpr struct {
  IdSet ids;
  float price;
} kFixedPrices[] = {
    {{655, 685}, 4000},       {{760, 761}, 200000},     {{860, 861, 952}, 30000},
    {{881, 882, 942}, 20000}, {{929, 930, 953}, 40000},
};

// `points` as a share of the row's durability.
float durabilityShare(const _Object& item, const _ObjectBase* row, int64_t points) {
  // The row's `value` is the whole if there is a row, otherwise the record's `maxDur`. Both sides
  // are rounded up to units before the division: 120 of 500 points are 3 of 10 units, so the share
  // is 0.3, not 0.24.
  const int64_t whole = durabilityUnits(row ? uint32_t{row->value} : uint32_t{item.maxDur});
  // Avoids the division by zero for things without durability.
  if (whole == 0) return 1;
  return static_cast<float>(durabilityUnits(points)) / static_cast<float>(whole);
}

float repairShare(const _Object& item, const _ObjectBase* row) {
  // A `dur` above `maxDur` counts as no damage instead of giving a negative share.
  return durabilityShare(item, row, std::max(0, item.maxDur - item.dur));
}

float undamagedPrice(const _Object& item, const _ObjectBase* row) {
  if (!row || row->price == 0) return 0;
  const float propertyShare = 0.1f * static_cast<float>(GetObjectPropertyNum(item));
  const float propertyFactor = 1 + propertyShare;
  // For a row price of 1000, three properties and Gold quality: 1000 * 0.25 * 1.3 * 1.5 = 487.5,
  // and the 1 added below makes it 488.5. A row price of 0 has returned before and doesn't get
  // that 1.
  const double value = static_cast<uint32_t>(row->price) * 0.25 * propertyFactor;
  return static_cast<float>(value * GetKindOdds(item.kindFlags)) + 1;
}

}  // namespace

uint32_t toMoney(double amount) {
  constexpr uint32_t kLargest = std::numeric_limits<uint32_t>::max();
  // Written as a negation so that NaN gives 0 too.
  if (!(amount > 0)) return 0;
  // The comparison has to come before the cast, because converting a value that doesn't fit into
  // the integer is undefined.
  return amount >= kLargest ? kLargest : static_cast<uint32_t>(amount);
}

int GetObjectPropertyNum(const _Object& item) {
  const uint32_t singles[] = {item.mp,
                              item.attackSpeed,
                              item.moveSpeed,
                              item.hitRate,
                              item.dodgeRate,
                              item.prop1183,
                              item.hpRegen,
                              item.mpRegen,
                              item.prop1189,
                              item.holyStrikeRate,
                              item.heavyHitRate,
                              item.pAtkPct,
                              item.pDefPct,
                              item.mAtkPct,
                              item.mDefPct,
                              item.prop1233,
                              item.skillSeriesBonus,
                              item.lifeStealRate,
                              item.manaStealRate,
                              item.damageToMana,
                              item.prop1306,
                              item.prop1307,
                              item.silverDropRate,
                              item.doubleExpRate,
                              item.treasureDropRate};
  int count = 0;
  for (const uint32_t value : singles) count += value != 0;
  // Resisting and inflicting the same state count as two properties.
  for (int i = 0; i < _Object::kStates; ++i) count += (item.resist[i] != 0) + (item.inflict[i] != 0);
  for (const uint8_t value : item.sockets) count += value != 0;
  return count;
}

float GetKindOdds(uint32_t qualityBits) {
  // The bits are tested from the highest factor down, so an item with both Gold and Fine gets 1.5.
  if (qualityBits & ItemQuality::Holy) return 2.0f;
  if (qualityBits & ItemQuality::Gold) return 1.5f;
  return qualityBits & ItemQuality::Fine ? 1.2f : 1.0f;
}

float GetObjectSellMoney(const _Object& item) { return undamagedPrice(item, GetObjectBase(item.baseId)); }

float GetDurRate(const _Object& item) { return durabilityShare(item, GetObjectBase(item.baseId), item.dur); }

uint32_t GetObjectSellMoneyByDur(const _Object& item) {
  return sellPriceOf(item, GetObjectBase(item.baseId));
}

uint32_t sellPriceOf(const _Object& item, const _ObjectBase* row) {
  if (!row) return 0;
  float price = undamagedPrice(item, row);
  // A fixed price replaces the computed one, so properties, quality and the row's price no longer
  // matter; durability still does. With a fixed price of 4000 and half of the units left, the
  // result is 2000.
  for (const auto& fixed : kFixedPrices)
    if (fixed.ids.contains(item.baseId)) price = fixed.price;
  // An item without durability sells at the full price. Its `dur` isn't asked, since a 0 there
  // could bring the price down to nothing.
  return toMoney(item.maxDur == 0 ? price : price * durabilityShare(item, row, item.dur));
}

float GetRepairDurRate(const _Object& item) { return repairShare(item, GetObjectBase(item.baseId)); }

uint32_t GetObjectRepairMoney(const _Object& item) { return repairPriceOf(item, GetObjectBase(item.baseId)); }

uint32_t repairPriceOf(const _Object& item, const _ObjectBase* row) {
  if (!row || row->starUpgradable == 0) return 0;
  // A completely worn item costs twice its undamaged price. The fixed sale prices play no part
  // here.
  return toMoney(2 * undamagedPrice(item, row) * repairShare(item, row));
}

// Whole division: 149 money gives 2 gold, and less than 50 gives 0.
uint32_t RepairMoney2RepairGold(uint32_t money) { return money / kMoneyPerGold; }

uint32_t GetObjectRepairByGold(const _Object& item) {
  return RepairMoney2RepairGold(GetObjectRepairMoney(item));
}
