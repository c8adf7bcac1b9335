/*
 * Works out what changing an owned item takes and keeps track of the player's choice of stones.
 * describeTarget condenses the item into a ModifyTarget, from which the level, price and row
 * functions read the sockets, quality flags and extra material. listStones turns these needs into
 * rows, chooseStone marks them and isModifyChoiceComplete judges them. The last two tell stones
 * from the extra material by row position alone, so they need the type and the row order that
 * listStones used.
 */
#include "model/crafting/Modify.h"

#include <algorithm>

#include "model/crafting/CraftTexts.h"
#include "model/items/ItemUtil.h"

namespace {

constexpr uint32_t kEquipMakeStone = 1317, kEquipZsMakeStone = 1376;
constexpr uint32_t kLastLevelWithoutExtra = 160;
constexpr uint32_t kSocketPrices[] = {1000, 2000, 4000, 8000, 16'000, 32'000};

bool changesMaker(int type) { return type == MakeType::ChangeMaker || type == MakeType::AddMaker; }
bool remakesGear(int type) { return isEquipMakeState(type) || isEquipZsMakeState(type); }

// `listStones` appends the extra material after the stones.
bool isExtraRow(int type, const MaterialRows& rows, size_t index) {
  // Candidates without a table row get no entry in listStones, so they must not be counted here
  // either. If four of five candidates have a row, the stones take indices 0 to 3 and the extra
  // material index 4.
  const auto stones = std::ranges::count_if(modifyStoneCandidates(type), GetObjectBase);
  return index < rows.size() && index >= static_cast<size_t>(stones);
}

}  // namespace

SocketCounts countSockets(const _Object& item) {
  SocketCounts counts;
  for (int i = 0; i < _Object::kGems; ++i) {
    if (item.gems[i] == _Object::kOpenSocket) {
      ++counts.open;
    } else if (item.gems[i] != 0) {
      ++counts.filled;
    }
  }
  return counts;
}

ModifyTarget describeTarget(int type, const _Object& item, const _ObjectBase* row) {
  ModifyTarget target{.thisId = item.thisId, .kindFlags = item.kindFlags, .sockets = countSockets(item)};
  if (!row || !isMakelvState(type)) return target;
  const std::vector<int32_t> numbers = readNumberList(row->materials.view());
  target.hasFormula = !numbers.empty();
  // The last three numbers are id, level and count: of 7 numbers, those at indices 4 to 6. The
  // test for n >= 3 keeps the unsigned subtraction from wrapping.
  if (const size_t n = numbers.size(); n >= 3 && row->reqLevel > kLastLevelWithoutExtra)
    target.extra = {static_cast<uint32_t>(numbers[n - 3]), numbers[n - 2], numbers[n - 1]};
  return target;
}

std::vector<uint32_t> modifyStoneCandidates(int type) {
  if (isHoleMakeState(type)) return {ItemId::CraftingStone};
  if (isEquipMakeState(type)) return {kEquipMakeStone};
  if (isEquipZsMakeState(type)) return {kEquipZsMakeStone};
  return {507, 517, 527, 537, 547};
}

int modifyMaterialLevelForKind(int type, uint32_t kindFlags) {
  if (remakesGear(type)) return 0;
  if (changesMaker(type)) return 4;
  return kindFlags & (ItemQuality::Holy | ItemQuality::Purple) ? 5 : 0;
}

int modifyMaterialLevelFor(int type, const ModifyTarget& target) {
  return isHoleMakeState(type) ? target.sockets.total() : modifyMaterialLevelForKind(type, target.kindFlags);
}

int modifyMaterialNeedFor(int type) {
  // ChangeMaker and AddMaker lie inside the range of the modify group, so they must be tested
  // before it, or they would need 2 stones instead of 1.
  if (isHoleMakeState(type) || changesMaker(type)) return 1;
  return isModifyGroupState(type) ? 2 : 5;
}

uint32_t modifyPriceFor(int type, const ModifyTarget& target) {
  // Two sockets, open or filled, make the price 4000. The clamp keeps the index inside the table,
  // so from five sockets on the price stays at 32,000.
  if (isHoleMakeState(type))
    return kSocketPrices[std::clamp<int>(target.sockets.total(), 0, std::size(kSocketPrices) - 1)];
  if (remakesGear(type)) return 500'000;
  return isMakelvState(type) ? 400'000 : 10'000;
}

uint8_t modifyCmdTypeFor(int type) {
  // FirstModify gives 0 and ChangeMaker 2. Types outside the group also give 0, so the result
  // alone doesn't tell them from FirstModify.
  return isModifyGroupState(type) ? static_cast<uint8_t>(type - MakeType::FirstModify) : 0;
}

bool hasEnoughModifyMaterial(int type, const _Object& item, const ItemStore& items) {
  const _ObjectBase* const row = GetObjectBase(item.baseId);
  if (!row) return false;
  const ModifyTarget target = describeTarget(type, item, row);
  if (isMakelvState(type) && !target.hasFormula) return false;
  if (target.extra.id != 0 &&
      getOwnedCountByLevel(items, target.extra.id, target.extra.level) < target.extra.count)
    return false;
  // One kind has to meet the need alone: 3 stones of one kind and 2 of another don't make 5.
  return std::ranges::any_of(modifyStoneCandidates(type), [&](uint32_t stone) {
    return getOwnedCountByLevel(items, stone, modifyMaterialLevelFor(type, target)) >=
           modifyMaterialNeedFor(type);
  });
}

MaterialRows listStones(int type, const ModifyTarget& target, const ItemStore& items) {
  MaterialRows rows;
  const auto add = [&](const MaterialNeed& need) {
    if (const _ObjectBase* const material = GetObjectBase(need.id))
      rows.push_back({.id = need.id,
                      .name = materialName(*material, need.level),
                      .level = need.level,
                      .requiredLevel = need.level,
                      .available = getOwnedCountByLevel(items, need.id, need.level),
                      .requiredCount = need.count});
  };
  for (const uint32_t stone : modifyStoneCandidates(type))
    add({stone, modifyMaterialLevelFor(type, target), modifyMaterialNeedFor(type)});
  if (target.extra.id != 0) add(target.extra);
  return rows;
}

void chooseStone(int type, MaterialRows& rows, size_t index) {
  if (index >= rows.size()) return;
  for (size_t other = 0; other < rows.size(); ++other)
    if (other != index && isExtraRow(type, rows, other) == isExtraRow(type, rows, index))
      rows[other].chosen = 0;
  // The other rows of the group are cleared by now, even if this row's stock turns out too small.
  // A row that is already chosen keeps its count.
  if (canChooseStone(rows[index])) rows[index].chosen = rows[index].requiredCount;
}

bool isModifyChoiceComplete(int type, const ModifyTarget& target, const MaterialRows& rows) {
  int stones = 0, extra = 0;
  for (size_t i = 0; i < rows.size(); ++i) (isExtraRow(type, rows, i) ? extra : stones) += rows[i].chosen;
  if (!isMakelvState(type)) return stones > 0;
  return target.hasFormula && stones == modifyMaterialNeedFor(type) &&
         (target.extra.id == 0 || extra == target.extra.count);
}
