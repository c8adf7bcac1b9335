#pragma once
#include <array>

#include "core/Global.h"
#include "core/settings/KTabFile.h"

// Numbers of the looks that worn items give their wearer.
class KItemChangeRes {
 public:
  KItemChangeRes() { Init(); }
  int Init();  // 0: a table is missing; those after it aren't read
  int GetWeaponRes(int detail, int particular, int level);
  int GetArmorRes(int particular, int level);
  int GetHelmRes(int particular, int level);
  int GetHorseRes(int particular, int level);  // -1: no horse
  int GetPifengRes(int particular, int level);
  int GetGoldItemRes(int goldId);  // 0: it looks like an ordinary item
  int GetPlatinaRes(int goldId);

  // Nothing calls this.
  int GetChiBangRes(int particular, int level);

 private:
  enum Table { Melee, Range, Armor, Helm, Horse, PiFeng, Gold, ChiBang, Platina, Tables };
  int look(Table, int row, int absent);
  int lookOfId(Table, int id);
  std::array<KTabFile, Tables> m_tables;
};
inline Global<KItemChangeRes> g_ItemChangeRes;
