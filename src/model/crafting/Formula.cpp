/*
 * Works out what an item costs to craft, which of the player's materials can go in and how good
 * the result may be. formulaOf parses the table column, and listMaterials joins it with the
 * player's items into rows. canAddMaterial and matchesFormula test what is chosen in these rows,
 * chosenMaterials turns it into entries, and averageLevelGain condenses it into the number that
 * qualityChances takes. None of these functions changes `chosen`; that is left to the caller.
 */
#include "model/crafting/Formula.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Text.h"
#include "model/crafting/CraftGroups.h"
#include "model/crafting/CraftTexts.h"
#include "model/items/ItemUtil.h"

namespace {

constexpr int kHighestItemLevel = 255, kHighestNamedLevel = 10;
constexpr uint32_t kLastMaterialMakeKey = 29, kFirstHeavyGrade = 2;
constexpr size_t kShortNameBytes = 8, kMaxNameBytes = 191;
constexpr IdSet kBannerKinds{{ItemKind::FirstBanner, ItemKind::LastBanner}};

constexpr struct {
  IdSet productKinds;
  uint32_t id;
} kRateItems[] = {
    {IdSet{{ItemKind::ClothArmor, ItemKind::MetalArmor}}, 730},
    {IdSet{{ItemKind::Blade, ItemKind::Shield}}, 731},
    {IdSet{ItemKind::Helmet, ItemKind::Shoes} | kBannerKinds, 732},
    {IdSet{ItemKind::Belt, ItemKind::Bracer, ItemKind::Necklace, ItemKind::Ring}, 733},
};

// The cap keeps the level within the uint8_t to which chosenMaterials casts it.
int levelCeiling(const _ObjectBase& material) {
  return std::min(static_cast<int32_t>(material.composeMaxLevel), kHighestItemLevel);
}

int limited(int64_t units) { return static_cast<int>(std::min<int64_t>(units, INT32_MAX)); }

// Adds a row for each level that the bag holds, from the needed one up to the ceiling. With 5
// needed, 8 units of one level give a row with a step of 5 (or 1 with singleUnits), and 3 units of
// the next level a row with a step of 1.
void addRows(MaterialRows& rows, const MaterialNeed& need, const ItemStore& items, bool singleUnits) {
  const _ObjectBase* const material = GetObjectBase(need.id);
  if (!material) return;
  const auto add = [&](int level, int available) {
    rows.push_back({.id = need.id,
                    .name = materialName(*material, level),
                    .level = level,
                    .requiredLevel = need.level,
                    .available = available,
                    .requiredCount = need.count,
                    .step = singleUnits || available < need.count ? 1 : need.count,
                    .maximum = available > 0 ? need.count : 0});
  };
  const size_t before = rows.size();
  for (int level = need.level; level <= levelCeiling(*material); ++level)
    if (const int owned = getOwnedCountByLevel(items, need.id, level); owned > 0) add(level, owned);
  // `rows` already holds earlier materials, hence the comparison with `before`. If the bag has
  // nothing suitable, a row with 0 available shows what is lacking; a rate item is optional and
  // gets none.
  if (rows.size() == before && !isRateItem(need.id)) add(need.level, 0);
}

}  // namespace

std::optional<Formula> formulaOf(const _ObjectBase& product) {
  const std::vector<int32_t> numbers = readNumberList(product.materials.view());
  if (numbers.empty()) return {};
  Formula formula{static_cast<uint32_t>(numbers[0]), {}};
  // An incomplete group at the end is dropped: 7 numbers are the cost and two materials, 6 are the
  // cost and one.
  for (size_t i = 1; i + 2 < numbers.size(); i += 3)
    formula.materials.push_back({static_cast<uint32_t>(numbers[i]), numbers[i + 1], numbers[i + 2]});
  return formula;
}

std::optional<SkillNeed> skillNeededFor(const _ObjectBase& product) {
  const std::vector<int32_t> numbers = readNumberList(product.craftSkill.view());
  if (numbers.size() < 2 || numbers[1] < 2) return {};
  return SkillNeed{static_cast<uint32_t>(numbers[0]), static_cast<uint32_t>(numbers[1])};
}

int getOwnedCountByLevel(const ItemStore& items, uint32_t baseId, int level) {
  int64_t count = 0;
  for (const auto& [id, item] : items)
    if (item.baseId == baseId && item.upgradeLevel == level && item.location.isInBag()) count += item.count;
  return limited(count);
}

// Unlike getOwnedCountByLevel, this counts every level and every location, not just the bag.
int getOwnedCount(const ItemStore& items, uint32_t baseId) {
  int64_t count = 0;
  for (const auto& [id, item] : items)
    if (item.baseId == baseId) count += item.count;
  return limited(count);
}

bool canMakeFormula(const _ObjectBase* product, const ItemStore& items, uint32_t silver,
                    uint32_t taxPercent) {
  if (!product) return false;
  const std::optional<Formula> formula = formulaOf(*product);
  if (!formula) return true;
  // The added 0.5 makes the cast below round to the nearest: for a cost of 1234 at 10 percent,
  // 123.9 becomes 123, so 1357 silver are needed.
  const float tax = static_cast<float>(taxPercent) / 100 * static_cast<float>(formula->cost) + 0.5f;
  if (formula->cost + static_cast<uint64_t>(tax) > silver) return false;
  return std::ranges::all_of(formula->materials, [&](const MaterialNeed& need) {
    const _ObjectBase* const material = GetObjectBase(need.id);
    if (!material) return false;
    // Higher levels count as well and may be mixed: 2 units of the needed level and 3 of the next,
    // if the ceiling allows it, meet a need of 5.
    int64_t owned = 0;
    for (int level = need.level; level <= levelCeiling(*material); ++level)
      owned += getOwnedCountByLevel(items, need.id, level);
    return owned >= need.count;
  });
}

uint64_t costWithTax(uint32_t cost, uint32_t taxPercent) {
  return static_cast<uint64_t>(std::round(cost + static_cast<double>(cost) * taxPercent / 100));
}

std::string getNameAndLevel(std::string_view name, int level, uint32_t makeKey, bool hasLevels) {
  // Whatever stands before the first digit 0 is dropped together with it.
  if (const size_t zero = name.find('0'); zero != name.npos) name.remove_prefix(zero + 1);
  std::string text(name);
  // Keys above 29 show the level as it is and hide 0: level 3 reads "+3". For the others counting
  // starts at 1, so level 3 reads "Cấp 4", and levels above 10 show nothing.
  if (hasLevels && makeKey > kLastMaterialMakeKey) {
    if (level != 0) text += engine::textf("+%d", level);
  } else if (hasLevels) {
    if (name.size() < kShortNameBytes) text += ' ';
    if (level >= 0 && level <= kHighestNamedLevel) text += engine::textf(" Cấp %d", level + 1);
  }
  return std::string(engine::cutText(text, kMaxNameBytes));
}

std::string materialName(const _ObjectBase& material, int level) {
  return getNameAndLevel(material.name.view(), level, makeKeyOf(material),
                         material.starUpgradable + material.composeMaxLevel != 0);
}

uint32_t getMakeRateObject(uint32_t productKind) {
  for (const auto& rateItem : kRateItems)
    if (rateItem.productKinds.contains(productKind)) return rateItem.id;
  return 0;
}

MaterialRows listMaterials(const _ObjectBase& product, const ItemStore& items, bool singleUnits) {
  MaterialRows rows;
  const std::optional<Formula> formula = formulaOf(product);
  if (!formula) return rows;
  for (const MaterialNeed& need : formula->materials) addRows(rows, need, items, singleUnits);

  const uint32_t rateId = getMakeRateObject(product.kind);
  const _ObjectBase* const rateItem = rateId != 0 ? GetObjectBase(rateId) : nullptr;
  if (!rateItem) return rows;
  // Each item in the bag gets a row of its own. As requiredCount is 1 and canAddMaterial sums by
  // id, one unit is the limit for all these rows together.
  for (const auto& [id, item] : items)
    if (item.baseId == rateId && item.location.type == LocationType::Bag)
      rows.push_back({.id = rateId,
                      .name = materialName(*rateItem, item.upgradeLevel),
                      .level = item.upgradeLevel,
                      .available = limited(item.count),
                      .requiredCount = 1,
                      .maximum = 1,
                      .optional = true});
  return rows;
}

int getSelectedNumByObjectID(const MaterialRows& rows, uint32_t id) {
  int64_t chosen = 0;
  for (const MaterialRow& row : rows)
    if (row.id == id) chosen += row.chosen;
  return limited(chosen);
}

// Counts chosen units too, so the result stays the same when a unit moves from available to
// chosen.
int getMaterialData(const MaterialRows& rows, uint32_t id, int level) {
  int64_t units = 0;
  for (const MaterialRow& row : rows)
    if (row.id == id && (level == kAnyLevel || row.level == level))
      units += int64_t{row.available} + row.chosen;
  return limited(units);
}

// The last test covers all rows of the id: with 5 needed and 1 unit chosen from another level, a
// row with a step of 5 is refused, since 1 is more than 5 - 5.
bool canAddMaterial(const MaterialRows& rows, const MaterialRow& row) {
  return row.step > 0 && row.available >= row.step && row.chosen <= row.maximum - row.step &&
         getSelectedNumByObjectID(rows, row.id) <= row.requiredCount - row.step;
}

// Asks for exactly the needed number, not more. A rate item that the formula doesn't name isn't
// tested.
bool matchesFormula(const MaterialRows& rows, const Formula& formula) {
  return std::ranges::all_of(formula.materials, [&](const MaterialNeed& need) {
    return getSelectedNumByObjectID(rows, need.id) == need.count;
  });
}

std::vector<MaterialEntry> chosenMaterials(const MaterialRows& rows) {
  std::vector<MaterialEntry> entries;
  for (const MaterialRow& row : rows)
    if (row.chosen > 0)
      entries.push_back({row.id, static_cast<uint8_t>(row.level), static_cast<uint8_t>(row.chosen)});
  return entries;
}

double materialWeight(const _ObjectBase& material) { return material.gradeKey < kFirstHeavyGrade ? 0.5 : 5; }

double averageLevelGain(const MaterialRows& rows) {
  double gain = 0, weights = 0;
  for (const MaterialRow& row : rows) {
    const _ObjectBase* const material = row.chosen > 0 ? GetObjectBase(row.id) : nullptr;
    if (!material) continue;
    const double weight = row.chosen * materialWeight(*material);
    // The needed level itself counts as 1. Two light units at that level weigh 1 and one heavy
    // unit a level above weighs 5, so the gain is (1 * 1 + 5 * 2) / 6, about 1.83.
    gain += weight * (row.level - row.requiredLevel + 1);
    weights += weight;
  }
  return weights > 0 ? gain / weights : 0;
}

QualityChances qualityChances(uint32_t productKind, double levelGain, const Crafter& crafter) {
  if (kBannerKinds.contains(productKind)) return {.white = 100};
  const uint32_t a = crafter.attribute1, b = crafter.attribute2;
  // Integer divisions, each of which stays below 20. Attributes of 4 and 10 give 10 + 10.
  const uint32_t attributes = 20 * a / (a + 4) + 20 * b / (b + 10);
  const auto whole = [](double value) { return static_cast<float>(std::trunc(value)); };
  const float success = whole(crafter.skillLevel * 10.0 + levelGain * 100 + attributes);  // percent
  // A gain of 1 gives blue 6400, which is 64 percent, yellow 4 and divine 0.
  const float blueOdds = whole(std::pow(levelGain + 3, 3) * 100);  // these three in hundredths of a percent
  const float yellowOdds = whole(std::pow(levelGain, 7) * 4);
  const float divineOdds = whole(std::pow(levelGain, 10) * 0.01);

  const auto percent = [](float odds) { return std::min(odds / 100, 100.f); };
  // Divine needs both its own odds and yellow's. Yellow, blue and white then share in turn what is
  // left. Success scales just white, so at 50 percent half of white's share goes to none of the
  // four.
  float divine = percent(divineOdds) * percent(yellowOdds) / 100;
  float yellow = percent(yellowOdds) * (100 - divine) / 100;
  const float rest = 100 - divine - yellow;
  float blue = percent(blueOdds) * rest / 100;
  float white = (rest - blue) / 100 * std::min(success, 100.f);

  // The best quality whose odds are above 100 percent takes what is left.
  constexpr float kAboveCertain = 10'100;
  if (divineOdds >= kAboveCertain) {
    divine = 100 - blue - yellow - white;
  } else if (yellowOdds >= kAboveCertain) {
    yellow = 100 - blue - divine - white;
  } else if (blueOdds >= kAboveCertain) {
    blue = 100 - yellow - divine - white;
  } else if (success > 100) {
    white = 100 - blue - yellow - divine;
  }
  // Rounding in the float subtractions can leave a value slightly below 0.
  return {std::abs(white), std::abs(blue), std::abs(yellow), std::abs(divine)};
}
