// Crafting texts of any bytes: lists name only rows of the table, and the chances stay numbers.
#include <cmath>
#include <cstdlib>

#include "model/crafting/CraftTexts.h"
#include "model/crafting/Formula.h"
#include "res/tables/ZELTableManager.h"

// Nothing is expected of the returned values beyond the checks that abort; the other calls are
// made only to see that they come back.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const std::string_view text(reinterpret_cast<const char*>(data), size);
  auto& objects = ZELTableManager::getInstance()->objects;
  for (const uint32_t id : {1u, 2u, 7u, 0x7FFFFFFFu})
    objects[id] = {.id = id, .kind = id % 5, .composeMaxLevel = id};

  for (const uint32_t id : readFormulaList(text))
    if (!objects.contains(id)) std::abort();
  if (readRateItems(text).empty() || readWheelSeconds(text) <= 0) std::abort();

  _ObjectBase product{};
  product.materials.set(text);
  // The single stack holds the largest 32-bit count and is asked for as many products, so sums and
  // products of counts meet their upper limit.
  const ItemStore items{
      {1, {.thisId = 1, .baseId = 2, .location = mainBagLocation({0, 0}), .count = UINT32_MAX}}};
  canMakeFormula(&product, items, UINT32_MAX, 100);
  // The remainder keeps the level's size below 256 before it reaches qualityChances.
  if (const auto formula = formulaOf(product))
    for (const MaterialNeed& need : formula->materials)
      if (need.count < 0 || !std::isfinite(qualityChances(0, need.level % 256, {}).divine)) std::abort();
  return 0;
}
