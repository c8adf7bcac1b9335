/*
 * Chooses the equipment cell and sub-slot for an item that is put on. The place functions look at
 * what sub-slots 0 and 1 hold and return a location without moving anything. A record with base id
 * 0 counts as an empty sub-slot throughout.
 */
#include "model/items/WearRules.h"

#include "model/items/ItemUtil.h"
#include "model/items/KindSets.h"

namespace {

const _Object* occupant(const ItemStore& items, uint16_t cell, uint16_t subSlot) {
  const _Object* item = findWornItem(items, cell, subSlot);
  return item && item->baseId != 0 ? item : nullptr;
}

bool isOfKind(const _Object* item, uint32_t kind) { return item && kindOfItem(item->baseId) == kind; }

}  // namespace

int32_t wornItemWorth(const _Object* item) {
  const _ObjectBase* row = item && item->baseId != 0 ? GetObjectBase(item->baseId) : nullptr;
  if (!row) return 0;
  // One upgrade level weighs as much as 50 grade steps: 500 against 10 per step.
  return static_cast<int32_t>(row->gradeKey * 10 + row->addLife + row->addMana + row->physAttackMin +
                              row->physAttackMax + row->magicAttackMin + row->magicAttackMax +
                              row->physDefence + row->magicDefence + item->kindFlags * 1000u +
                              item->upgradeLevel * 500u);
}

uint16_t wearSlot(const _Object& item, uint32_t kind) {
  // A carried kind gets its cell only while worn, so it can still be taken out.
  if (kCarriedKinds.contains(kind) && !item.location.isWorn()) return EquipCell::None;
  return IsEquipItem(kind);
}

std::optional<stObjectLocation> placeToWear(const ItemStore& items, uint16_t cell, uint32_t kind) {
  const _Object *first = occupant(items, cell, 0), *second = occupant(items, cell, 1);
  if (!first) return wornLocation(cell, 0);
  switch (cell) {
    case EquipCell::Wrist:
    case EquipCell::Finger:
      // The bool becomes the sub-slot: the second if it is free or worth less, otherwise the
      // first, also on a tie.
      return wornLocation(cell, !second || wornItemWorth(first) > wornItemWorth(second));
    case EquipCell::MakeToBox:
      if (second) return std::nullopt;
      return wornLocation(cell, 1);
    case EquipCell::Jewelry:
      // Two jewels of other kinds leave sub-slot 0 as the one to replace.
      return wornLocation(cell, !isOfKind(first, kind) && (!second || isOfKind(second, kind)));
    case EquipCell::SubBag:
    case EquipCell::Fashion:
    case EquipCell::Fashion2: return wornLocation(cell, 1);
    default: return wornLocation(cell, 0);
  }
}

stObjectLocation placeToCarry(const ItemStore& items, uint32_t kind, uint16_t cell) {
  if (cell != EquipCell::Jewelry) return wornLocation(cell, 0);
  // The same kind is sought before a free place, so a match in sub-slot 1 wins even when sub-slot
  // 0 is empty.
  for (const uint16_t subSlot : {0, 1})
    if (isOfKind(occupant(items, cell, subSlot), kind)) return wornLocation(cell, subSlot);
  return wornLocation(cell, occupant(items, cell, 0) ? 1 : 0);
}
