#pragma once
#include <array>
#include <vector>

#include "world/items/generator/PropertyTables.h"

// All tables of item templates, and which magic attributes an item can have.
class KLibOfBPT {
 public:
  static constexpr int kKinds = 15;  // of equipment
  using Indexes = std::vector<int>;  // of records of the magic attributes, in ascending order

  bool Init();  // false: a table is missing or invalid; those after it aren't read

  std::array<KBPT_Equipment, kKinds> equipment;  // by kind
  KBPT_Equipment_Gold gold;
  KBPT_Equipment_Platina platina;
  KBPT_Medicine medicine;
  KBPT_Quest quest;
  KBPT_TownPortal townPortal;
  KBPT_Mine mine;
  KBPT_Fusion fusion;
  KBPT_MagicAttrib_TF magic;

  KBASICPROP_EQUIPMENT* equipmentRecord(int kind, int index);
  KBASICPROP_MINE* GetMine(int index) { return index == -1 ? mine.randomRecord() : mine.GetRecord(index); }

  // Attributes for a slot class (1: slots 0, 2, 4; 0: slots 1, 3, 5) of an item of that kind, series and
  // level (1 to 10). Null: there is no such list.
  const Indexes* GetCMIT(int slotClass, int kind, int series, int level) const;
  const Indexes* GetCMAT(int list, int kind) const;  // whatever series and level; list 1: slot class 0

 private:
  void indexAttributes();

  std::array<std::array<std::array<std::array<Indexes, 10>, 5>, kKinds>, 2> m_byLevel;
  std::array<std::array<Indexes, kKinds>, 2> m_byKind;
};
