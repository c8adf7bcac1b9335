/*
 * Makes magic attributes from table lines, either by random draw or by a fixed position between
 * minimum and maximum. An attribute from magicattrib.txt may then pass through `reroll`, which
 * replaces its values with ones drawn from a line of GoldMagic.txt. These draws use up random
 * numbers, so their order matters.
 */
#include "older/world/items/generator/RowAttributes.h"

#include <algorithm>

#include "older/world/items/AttributeTables.h"
#include "older/world/items/Rolls.h"

namespace {

KMagicAttrib interpolated(const KMACP& range, int tenths) {
  KMagicAttrib attribute{.Type = range.type};
  for (size_t i = 0; i < range.ranges.size(); ++i) {
    const auto [min, max] = range.ranges[i];
    // Computed in 64 bits so that a wide range can't overflow. From 10 to 25 at 5 tenths gives 10
    // + 75 / 10 = 17.
    attribute.Value[i] = static_cast<int>(min + (int64_t{max} - min) * tenths / 10);
  }
  return attribute;
}

void reroll(KMagicAttrib& attribute, const KMACP& range, Reroll how, int step) {
  if (how == Reroll::Never || attribute.Value[2] < 2) return;
  const int base = how == Reroll::FromRow ? range.ranges[2].min : attribute.Value[2];
  rerollFromGold(attribute, static_cast<int>(std::min<int64_t>(int64_t{base} + step, range.ranges[2].max)));
}

}  // namespace

// Replaces the first and third values; type and second value stay. Without the table, nothing
// changes.
void rerollFromGold(KMagicAttrib& attribute, int line) {
  if (!goldMagicTable->loaded()) return;
  const KMACP range = goldMagicTable->rangeAt(line);
  attribute.Value[0] = rolled(range.ranges[0].min, range.ranges[0].max);
  attribute.Value[2] = rolled(range.ranges[2].min, range.ranges[2].max);
}

KMagicAttrib drawnAttribute(int line, Reroll how, int step) {
  const KMACP range = magicAttribTable->rangeAt(line);
  KMagicAttrib attribute = rolled(range);
  reroll(attribute, range, how, step);
  return attribute;
}

KMagicAttrib interpolatedAttribute(int line, int luck, Reroll how, int step) {
  const KMACP range = magicAttribTable->rangeAt(line);
  KMagicAttrib attribute = interpolated(range, std::clamp(luck, 0, 10));
  reroll(attribute, range, how, step);
  return attribute;
}

KMagicAttrib goldAttribute(int line) { return rolled(goldMagicTable->rangeByNumber(line)); }
KMagicAttrib namedGoldAttribute(int line) { return rolled(goldMagicTable->rangeAt(line)); }
KMagicAttrib interpolatedGoldAttribute(int line, int tenths) {
  return interpolated(goldMagicTable->rangeAt(line), tenths);
}
