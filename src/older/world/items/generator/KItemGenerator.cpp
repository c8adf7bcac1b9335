/*
 * Loads the template library and draws the random magic attributes of equipment. Gen_MagicAttrib
 * relies on the lists that the library builds at the end of a successful Init, and takes its
 * numbers from the shared random generator, so the caller has to seed that first.
 */
#include "older/world/items/generator/KItemGenerator.h"

#include <algorithm>

#include "older/world/items/AttributeTables.h"
#include "older/world/items/KItem.h"
#include "older/world/items/Rolls.h"
#include "older/world/items/generator/RowAttributes.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/PlayerTexts.h"

int KItemGenerator::Init() {
  if (library.Init()) return 1;
  showBox("m_BPTLib() error!", "KItemGenerator::Init");
  return 0;
}

// Returns 1 even if fewer slots than requested could be filled; the rest stay cleared.
int KItemGenerator::Gen_MagicAttrib(int kind, const int* levels, int series, int luck, KMagicAttrib* out) {
  if (!levels || !out) return 0;
  std::fill_n(out, 6, KMagicAttrib{});
  const int divisor = luck / 5 + 1;
  std::vector<KBASICPROP_MAGICATTRIB*> chosen, candidates;
  for (int slot = 0; slot < 6 && levels[slot] != 0; ++slot) {
    const auto* const list = library.GetCMIT(slot % 2 == 0, kind, series, levels[slot]);
    if (!list) break;
    const int draw = static_cast<int>(g_Random(100));
    // More luck lowers the bar: luck 12 gives divisor 3, so a draw of 50 becomes 16 and weights
    // from 17 pass. Luck from -9 to -5 gives divisor 0, hence the check.
    const int threshold = divisor == 0 ? 0 : draw / divisor;
    candidates.clear();
    for (const int index : *list) {
      KBASICPROP_MAGICATTRIB* record = GetMARecord(index);
      const bool isTaken = std::ranges::any_of(
          chosen, [record](const auto* other) { return other->range.type == record->range.type; });
      if (!isTaken && record->weights[static_cast<size_t>(kind)] > threshold) candidates.push_back(record);
    }
    if (candidates.empty()) break;
    KBASICPROP_MAGICATTRIB* record = candidates[g_Random(static_cast<uint32_t>(candidates.size()))];
    chosen.push_back(record);
    out[slot] = rolled(record->range);
    if (out[slot].Value[2] >= 2) rerollFromGold(out[slot], out[slot].Value[2]);
  }
  return 1;
}
