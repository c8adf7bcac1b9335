#pragma once
#include <array>
#include <vector>

#include "older/world/items/generator/PropertyTables.h"

// All tables of item templates, and which magic attributes an item can have.
class KLibOfBPT {
 public:
  static constexpr int kKinds = 15;  // of equipment
  // Numbers of records of the magic attributes, in ascending order.
  using KBPT_ClassMAIT = std::vector<int>;
  using KBPT_ClassifiedMAT = std::vector<int>;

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

  // A record by its number, null if there is none; and how many there are.
  KBASICPROP_EQUIPMENT_GOLD* GetGoldItemRecord(int i) { return gold.GetRecord(i); }
  KBASICPROP_EQUIPMENT_PLATINA* GetPlatinaRecord(int i) { return platina.GetRecord(i); }
  int GetPlatinaNumber() const { return platina.count(); }
  KBASICPROP_MEDICINE* GetMedicineRecord(int i) { return medicine.GetRecord(i); }
  KBASICPROP_QUEST* GetQuestRecord(int i) { return quest.GetRecord(i); }
  KBASICPROP_FUSION* GetFusionRecord(int i) { return fusion.GetRecord(i); }
  KBASICPROP_TOWNPORTAL* GetTownPortalRecord(int i) { return townPortal.GetRecord(i); }
  KBASICPROP_MAGICATTRIB* GetMARecord(int i) { return magic.GetRecord(i); }
  KBASICPROP_MINE* GetMine(int i) { return i == -1 ? mine.randomRecord() : mine.GetRecord(i); }

  // Attributes for a slot class (1: slots 0, 2, 4; 0: slots 1, 3, 5) of an item of that kind, series and
  // level (1 to 10). Null: there is no such list.
  const KBPT_ClassMAIT* GetCMIT(int slotClass, int kind, int series, int level) const;

  // Nothing calls these.
  KBASICPROP_EQUIPMENT* GetMeleeWeaponRecord(int i) { return equipment[0].GetRecord(i); }
  KBASICPROP_EQUIPMENT* GetRangeWeaponRecord(int i) { return equipment[1].GetRecord(i); }
  KBASICPROP_EQUIPMENT* GetArmorRecord(int i) { return equipment[2].GetRecord(i); }
  KBASICPROP_EQUIPMENT* GetRingRecord(int i) { return equipment[3].GetRecord(i); }
  KBASICPROP_EQUIPMENT* GetAmuletRecord(int i) { return equipment[4].GetRecord(i); }
  KBASICPROP_EQUIPMENT* GetBootRecord(int i) { return equipment[5].GetRecord(i); }
  KBASICPROP_EQUIPMENT* GetBeltRecord(int i) { return equipment[6].GetRecord(i); }
  KBASICPROP_EQUIPMENT* GetHelmRecord(int i) { return equipment[7].GetRecord(i); }
  KBASICPROP_EQUIPMENT* GetCuffRecord(int i) { return equipment[8].GetRecord(i); }
  KBASICPROP_EQUIPMENT* GetPendantRecord(int i) { return equipment[9].GetRecord(i); }
  KBASICPROP_EQUIPMENT* GetHorseRecord(int i) { return equipment[10].GetRecord(i); }
  KBASICPROP_EQUIPMENT* GetMaskRecord(int i) { return equipment[11].GetRecord(i); }
  KBASICPROP_EQUIPMENT* GetPifengRecord(int i) { return equipment[12].GetRecord(i); }
  KBASICPROP_EQUIPMENT* GetYinjianRecord(int i) { return equipment[13].GetRecord(i); }
  KBASICPROP_EQUIPMENT* GetShipinRecord(int i) { return equipment[14].GetRecord(i); }
  int GetMeleeWeaponRecordNumber() const { return equipment[0].count(); }
  int GetRangeWeaponRecordNumber() const { return equipment[1].count(); }
  int GetArmorRecordNumber() const { return equipment[2].count(); }
  int GetRingRecordNumber() const { return equipment[3].count(); }
  int GetAmuletRecordNumber() const { return equipment[4].count(); }
  int GetBootRecordNumber() const { return equipment[5].count(); }
  int GetBeltRecordNumber() const { return equipment[6].count(); }
  int GetHelmRecordNumber() const { return equipment[7].count(); }
  int GetCuffRecordNumber() const { return equipment[8].count(); }
  int GetPendantRecordNumber() const { return equipment[9].count(); }
  int GetHorseRecordNumber() const { return equipment[10].count(); }
  int GetMaskRecordNumber() const { return equipment[11].count(); }
  int GetPifengRecordNumber() const { return equipment[12].count(); }
  int GetYinjianRecordNumber() const { return equipment[13].count(); }
  int GetShipinRecordNumber() const { return equipment[14].count(); }
  int GetGoldItemNumber() const { return gold.count(); }
  int GetMedicineRecordNumber() const { return medicine.count(); }
  int GetQuestRecordNumber() const { return quest.count(); }
  int GetFusionRecordNumber() const { return fusion.count(); }
  int GetTownPortalRecordNumber() const { return townPortal.count(); }
  int GetMARecordNumber() const { return magic.count(); }
  int GetMineRecordNumber() const { return mine.count(); }
  // The library holds no tables of these.
  static KBASICPROP_EQUIPMENT_UNIQUE* FindEquipmentUnique(int, int, int) { return nullptr; }
  static KBASICPROP_MEDMATERIAL* GetMedMaterial(int) { return nullptr; }
  static KBASICPROP_MEDICINE* FindMedicine(int, int) { return nullptr; }
  // The same for all series and levels. List 1 holds slot class 0.
  const KBPT_ClassifiedMAT* GetCMAT(int list, int kind) const;

 private:
  void indexAttributes();

  std::array<std::array<std::array<std::array<KBPT_ClassMAIT, 10>, 5>, kKinds>, 2> m_byLevel;
  std::array<std::array<KBPT_ClassifiedMAT, kKinds>, 2> m_byKind;
};
