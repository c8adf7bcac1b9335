/*
 * Loads the item tables and sorts the magic attributes into lists, so that a draw needn't search
 * the whole table. The lists hold record numbers, not pointers, and are built once all tables have
 * loaded. GetCMIT and GetCMAT then hand out pointers to these lists, which belong to the library.
 */
#include "older/world/items/generator/KLibOfBPT.h"

#include <algorithm>

namespace {

constexpr int kLevels = 10;

// The kind is the index in `equipment`, which differs from the position in this list: the helmets
// load fourth but have kind 7.
struct EquipmentTable {
  const char* file;
  size_t kind;
};
constexpr EquipmentTable TABFILE_EQUIPMENT[] = {  // in the order of loading
    {"MeleeWeapon.txt", 0}, {"rangeweapon.txt", 1}, {"Armor.txt", 2},  {"Helm.txt", 7},
    {"Boot.txt", 5},        {"Belt.txt", 6},        {"Amulet.txt", 4}, {"Ring.txt", 3},
    {"Cuff.txt", 8},        {"Pendant.txt", 9},     {"Horse.txt", 10}, {"Mask.txt", 11},
    {"Pifeng.txt", 12},     {"Yinjian.txt", 13},    {"Shipin.txt", 14}};

}  // namespace

bool KLibOfBPT::Init() {
  for (const EquipmentTable& table : TABFILE_EQUIPMENT)
    if (!equipment[table.kind].Load(table.file)) return false;
  if (!gold.Load("GoldItem.txt") || !medicine.Load("potion.txt") || !quest.Load("questkey.txt") ||
      !townPortal.Load("TownPortal.txt") || !mine.Load("mine.txt") || !magic.Load("magicattrib.txt") ||
      !fusion.Load("fusion.txt") || !platina.Load("platinaequip.txt"))
    return false;
  indexAttributes();
  return true;
}

void KLibOfBPT::indexAttributes() {
  for (int i = 0; i < magic.count(); ++i) {
    const KBASICPROP_MAGICATTRIB& record = *magic.GetRecord(i);
    for (size_t kind = 0; kind < kKinds; ++kind) {
      if (record.weights[kind] < 2) continue;
      // This index ignores series and level, and takes in slot classes other than 0 and 1, which
      // the next check keeps out of m_byLevel.
      m_byKind[record.slotClass == 0 ? 1 : 0][kind].push_back(i);
      if (record.slotClass != 0 && record.slotClass != 1) continue;
      if (record.series < -1 || record.series > 4) continue;
      auto& lists = m_byLevel[static_cast<size_t>(record.slotClass)][kind];
      for (int series = 0; series < 5; ++series) {
        // A record of series -1 goes into the lists of all five series.
        if (record.series != -1 && record.series != series) continue;
        // An attribute is available from its own level upwards: level 8 enters the lists for 8, 9
        // and 10, and a level below 1 enters all ten.
        for (int level = std::max(record.level, 1); level <= kLevels; ++level)
          lists[static_cast<size_t>(series)][static_cast<size_t>(level - 1)].push_back(i);
      }
    }
  }
}

KBASICPROP_EQUIPMENT* KLibOfBPT::equipmentRecord(int kind, int index) {
  return kind >= 0 && kind < kKinds ? equipment[static_cast<size_t>(kind)].GetRecord(index) : nullptr;
}

// Levels count from 1 but the arrays from 0, so level 10 is at index 9. An empty list is returned
// as such, not as null.
const KLibOfBPT::KBPT_ClassMAIT* KLibOfBPT::GetCMIT(int slotClass, int kind, int series, int level) const {
  if (slotClass < 0 || slotClass > 1 || kind < 0 || kind >= kKinds || series < 0 || series > 4 || level < 1 ||
      level > kLevels)
    return nullptr;
  return &m_byLevel[static_cast<size_t>(slotClass)][static_cast<size_t>(kind)][static_cast<size_t>(series)]
                   [static_cast<size_t>(level - 1)];
}

const KLibOfBPT::KBPT_ClassifiedMAT* KLibOfBPT::GetCMAT(int list, int kind) const {
  return list >= 0 && list < 2 && kind >= 0 && kind < kKinds
             ? &m_byKind[static_cast<size_t>(list)][static_cast<size_t>(kind)]
             : nullptr;
}
