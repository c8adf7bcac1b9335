/*
 * Tests worn items against the links of a soul chain. Both public queries rely on one per-item
 * test of element, leaning and type. The whole-chain query fetches worn items through a callback
 * and stops at the first unsatisfied link, while the single-link query scans the item store.
 */
#include "model/items/SoulChain.h"

#include <algorithm>
#include <cstdlib>

#include "model/items/IdSet.h"
#include "model/items/ItemUtil.h"

namespace {

constexpr int kSearchedCells = 20, kSearchedSubSlots = 3;

enum class Balance { Even, Physical, Magic };

// Compares minimum, maximum and defence summed per side. Equal sums, two zeros included, are Even,
// which the caller accepts next to either leaning.
Balance balanceOf(const _ObjectBase& row) {
  const uint32_t physical = row.physAttackMin + row.physAttackMax + row.physDefence;
  const uint32_t magic = row.magicAttackMin + row.magicAttackMax + row.magicDefence;
  if (physical == magic) return Balance::Even;
  return physical > magic ? Balance::Physical : Balance::Magic;
}

bool satisfies(const _Object* worn, const _ObjectBase& link, uint16_t element) {
  if (!worn || worn->baseId == 0 || worn->soulElement != element) return false;
  const _ObjectBase* row = GetObjectBase(worn->baseId);
  if (!row) return false;
  const Balance own = balanceOf(*row), wanted = balanceOf(link);
  if (own != Balance::Even && wanted != Balance::Even && own != wanted) return false;
  // The 64-bit difference stays signed, so grade 3 against 4 gives -1 and passes, while 3 against
  // 5 fails.
  return worn->baseId == link.id || (row->kind == link.kind && row->seriesKey == link.seriesKey &&
                                     std::abs(int64_t{row->gradeKey} - int64_t{link.gradeKey}) <= 1);
}

bool isLinkWorn(const WornItemAt& wornItemAt, const _ObjectBase& link, uint16_t element) {
  for (int y = 0; y < kSearchedCells; ++y)
    for (int x = 0; x < kSearchedSubSlots; ++x)
      if (satisfies(wornItemAt(x, y), link, element)) return true;
  return false;
}

}  // namespace

uint16_t nextSoulElement(uint16_t element) {
  // With five elements the step of 3 runs 0, 3, 1, 4, 2 and back to 0.
  return element < _Object::kElements ? (element + 3) % _Object::kElements : 0;
}

bool isWholeSoulChainWorn(const WornItemAt& wornItemAt, const _Object& item) {
  if (!wornItemAt || item.soulChainBaseId[0] == 0) return false;
  uint16_t element = item.soulElement;
  // The first zero id ends the chain. An item of element 0 needs 3 for its first link, then 1,
  // then 4.
  for (int i = 0; i < _Object::kChainLength && item.soulChainBaseId[i] != 0; ++i) {
    element = nextSoulElement(element);
    const _ObjectBase* link = GetObjectBase(item.soulChainBaseId[i]);
    if (!link || !isLinkWorn(wornItemAt, *link, element)) return false;
  }
  return true;
}

bool isSoulLinkActive(const ItemStore& items, const _Object& item, const _ObjectBase& link) {
  constexpr IdSet kActivePlaces{LocationType::Worn, LocationType::Storage, LocationType::SubBag};
  // The item itself may be among the worn entries, but it cannot satisfy its own link, because the
  // next element always differs from its own.
  return kActivePlaces.contains(item.location.type) && std::ranges::any_of(items, [&](const auto& entry) {
           return entry.second.location.isWorn() &&
                  satisfies(&entry.second, link, nextSoulElement(item.soulElement));
         });
}
