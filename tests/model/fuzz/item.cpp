// An item record, followed by its table row; what is missing counts as zeros.
#include <algorithm>
#include <cstring>

#include "model/items/BagRules.h"
#include "model/items/ItemPrices.h"
#include "model/items/SoulChain.h"
#include "model/items/WearRules.h"
#include "model/items/tooltips/ItemTips.h"
#include "res/tables/ZELTableManager.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t length) {
  struct {
    _Object item;
    _ObjectBase row;
  } input{};
  // Input longer than both records is cut off here, since copying more would write past the
  // struct.
  std::copy_n(bytes, std::min(length, sizeof input), reinterpret_cast<uint8_t*>(&input));
  const auto& [item, row] = input;
  // One row answers for the item's own type and for its first soul link, so both lookups lead on
  // into the rules.
  ZELTableManager::getInstance()->objects = {{+item.baseId, row}, {+item.soulChainBaseId[0], row}};
  const ItemStore items{{+item.thisId, item}};

  CToolTips tips;
  UpdateMyObjectToolTips(item, &row, tips, TipFlag::Price | TipFlag::RepairCost | TipFlag::UsageHints,
                         &items);
  UpdateObjectToolTips(&row, tips, TipFlag::Price, item.count, item.upgradeLevel);
  // The same item is handed back for any cell asked about, so the links are compared with it.
  isWholeSoulChainWorn([&](int, int) { return &input.item; }, item);
  planArrangement(items);
  wornItemWorth(&item);
  return 0;
}
