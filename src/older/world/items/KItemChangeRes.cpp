#include "older/world/items/KItemChangeRes.h"

#include "older/world/items/KItem.h"
#include "older/world/items/generator/KItemGenerator.h"

namespace {

constexpr const char* kFiles[] = {"\\settings\\item\\MeleeRes.txt",       "\\settings\\item\\RangeRes.txt",
                                  "\\settings\\item\\ArmorRes.txt",       "\\settings\\item\\HelmRes.txt",
                                  "\\settings\\item\\HorseRes.txt",       "\\settings\\item\\PiFengRes.txt",
                                  "\\settings\\item\\GolditemRes.txt",    "\\settings\\item\\ChiBangRes.txt",
                                  "\\settings\\item\\PlatinaequipRes.txt"};

// Row 1 has the captions and row 2 the look of wearing nothing; then each type has ten rows, one for each
// level. Only the ranged weapons begin in row 2. Column 2 is the number of the look plus 2, but for capes and
// wings the number itself. Armor and helmets that aren't listed have look 17, which is why `absent` is 19 for
// them.
int rowOf(int particular, int level) { return level == 0 ? 2 : levelRow(particular, level, 10) + 3; }

}  // namespace

int KItemChangeRes::Init() {
  for (size_t i = 0; i < m_tables.size(); ++i) {
    if (m_tables[i].Load(kFiles[i])) continue;
    if (i == Platina) std::printf("load config(%s)error!\n", kFiles[i]);
    return 0;
  }
  return 1;
}

int KItemChangeRes::look(Table table, int row, int absent) {
  int value = absent;
  m_tables[table].GetInteger(row, 2, absent, &value);
  return value;
}

int KItemChangeRes::GetWeaponRes(int detail, int particular, int level) {
  if (level != 0 && detail == EquipKind::kRange) return look(Range, rowOf(particular, level) - 1, 2) - 2;
  return look(Melee, rowOf(particular, level), 2) - 2;
}
int KItemChangeRes::GetArmorRes(int particular, int level) {
  return look(Armor, rowOf(particular, level), 19) - 2;
}
int KItemChangeRes::GetHelmRes(int particular, int level) {
  return look(Helm, rowOf(particular, level), 19) - 2;
}
int KItemChangeRes::GetHorseRes(int particular, int level) {
  return level == 0 ? -1 : look(Horse, rowOf(particular, level), 2) - 2;
}
int KItemChangeRes::GetPifengRes(int particular, int level) {
  return look(PiFeng, rowOf(particular, level), 2);
}
int KItemChangeRes::GetChiBangRes(int particular, int level) {
  return look(ChiBang, rowOf(particular, level), 2);
}

int KItemChangeRes::lookOfId(Table table, int id) {
  for (int row = 1; row <= m_tables[table].GetHeight(); ++row) {
    int listed = 2;
    m_tables[table].GetInteger(row, 1, 2, &listed);
    if (listed == id) return look(table, row, 2) - 2;
  }
  return 0;
}
int KItemChangeRes::GetGoldItemRes(int goldId) { return lookOfId(Gold, goldId); }
int KItemChangeRes::GetPlatinaRes(int goldId) { return lookOfId(Platina, goldId); }
