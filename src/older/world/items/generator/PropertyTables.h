#pragma once
// Templates of all items. Each table is a text file with a record in each row, and an item is generated from
// one of these records; see KItemGenerator.h.
#include <algorithm>
#include <array>
#include <string>
#include <vector>

#include "core/Random.h"
#include "core/settings/KTabFile.h"
#include "core/text/SharedText.h"

struct KEQCP_BASIC {  // a basic attribute
  int type = 0, min = 0, max = 0;
};
struct KEQCP_REQ {  // a requirement
  int type = 0, value = 0;
};
struct KMACP {  // a magic attribute
  struct Range {
    int min = 0, max = 0;
  };
  int type = 0;
  std::array<Range, 3> ranges;
};

struct ItemCommon {  // what every record has; fields without a column stay 0
  std::string name, intro;
  SharedText image;
  int genre = 0, detail = 0, particular = 0;
  int objectKind = 0, width = 0, height = 0;
  int series = 0, price = 0, basePrice = 0, level = 0, stackable = 0;
};

struct KBASICPROP_EQUIPMENT : ItemCommon {
  int showParticular = 0;
  std::array<KEQCP_BASIC, 7> basic;
  std::array<KEQCP_REQ, 6> requirements;
  int rongMax = 0, rongLevel = 0, rongValue = 0;
};
struct KBASICPROP_EQUIPMENT_GOLD : KBASICPROP_EQUIPMENT {
  std::array<int, 6> magicRows{};  // rows of GoldMagic.txt; the line is one more
  std::array<int, 2> yinRows{};
  int goldId = 0, suitId = 0, suitFirstId = 0, suitCount = 0;
};
struct KBASICPROP_EQUIPMENT_PLATINA : KBASICPROP_EQUIPMENT_GOLD {};
struct KBASICPROP_EQUIPMENT_UNIQUE : ItemCommon {
  std::array<KEQCP_REQ, 6> requirements;
  std::array<KMACP, 6> magic;
};
struct KBASICPROP_MEDICINE : ItemCommon {
  struct Effect {
    int type = 0, value = 0, value2 = 0;
  };
  std::array<Effect, 6> effects;
  int restriction = 0;
};
struct KBASICPROP_MEDMATERIAL : ItemCommon {
  std::array<KEQCP_REQ, 3> attributes;
};
struct KBASICPROP_QUEST : ItemCommon {
  int tradeable = 0;
  std::array<int, 4> itemValues{};
};
struct KBASICPROP_TOWNPORTAL : ItemCommon {};
struct KBASICPROP_MINE : ItemCommon {
  int tradeable = 0;
  int firstValue = 0, fourthValue = 0;
};
struct KBASICPROP_FUSION : ItemCommon {
  int rongLevel = 0, attributeRow = 0;
  std::array<int, 6> numbers{};
};
struct KBASICPROP_MAGICATTRIB {  // an attribute that can be drawn
  std::string name, description;
  int slotClass = 0;  // 1: for the slots 0, 2 and 4; 0: for 1, 3 and 5
  int series = 0;     // -1: any
  int level = 0;
  KMACP range;
  std::array<int, 15> weights{};  // by equipment kind; below 2: never
};

// Reads one row. A missing text makes the whole table invalid; a missing number is -1.
class PropertyRow {
 public:
  PropertyRow(KTabFile& file, int line) : m_file(file), m_line(line) {}
  std::string text(int column);                 // of a name
  std::string text(int column, uint32_t size);  // `size`: at most 516
  int number(int column);
  bool valid() const { return m_valid; }

 private:
  KTabFile& m_file;
  int m_line;
  bool m_valid = true;
};
bool openPropertyTable(const char* name, KTabFile&);  // false also for a table without records

void read(PropertyRow&, KBASICPROP_EQUIPMENT&);
void read(PropertyRow&, KBASICPROP_EQUIPMENT_GOLD&);
void read(PropertyRow&, KBASICPROP_EQUIPMENT_PLATINA&);
void read(PropertyRow&, KBASICPROP_EQUIPMENT_UNIQUE&);
void read(PropertyRow&, KBASICPROP_MEDICINE&);
void read(PropertyRow&, KBASICPROP_MEDMATERIAL&);
void read(PropertyRow&, KBASICPROP_QUEST&);
void read(PropertyRow&, KBASICPROP_TOWNPORTAL&);
void read(PropertyRow&, KBASICPROP_MINE&);
void read(PropertyRow&, KBASICPROP_FUSION&);
void read(PropertyRow&, KBASICPROP_MAGICATTRIB&);

template <class Record>
class KBasicPropertyTable {
 public:
  bool Load(const char* name) {  // false: the file is missing or a row is invalid; the rows before it stay
    KTabFile file;
    if (!openPropertyTable(name, file)) return false;
    m_records.reserve(static_cast<size_t>(file.GetHeight() - 1));
    for (int i = 0; i < file.GetHeight() - 1; ++i)
      if (!LoadRecord(i, file)) return false;
    return true;
  }
  bool LoadRecord(int i, KTabFile& file) {  // from the i-th row below the heading
    PropertyRow row(file, i + 2);
    Record record;
    read(row, record);
    if (i < 0 || i > count() || !row.valid()) return false;
    m_records.resize(static_cast<size_t>(std::max(i + 1, count())));
    m_records[static_cast<size_t>(i)] = std::move(record);
    return true;
  }
  int count() const { return static_cast<int>(m_records.size()); }
  Record* GetRecord(int i) { return i >= 0 && i < count() ? &m_records[static_cast<size_t>(i)] : nullptr; }
  Record* randomRecord() { return GetRecord(static_cast<int>(g_Random(static_cast<uint32_t>(count())))); }

  // Nothing calls these.
  void ReleaseMemory() { m_records.clear(); }
  // The first record with these values; -1 stands for any.
  Record* FindRecord(int detail, int particular, int level) {
    for (Record& record : m_records)
      if ((detail == -1 || record.detail == detail) &&
          (particular == -1 || record.particular == particular) && (level == -1 || record.level == level))
        return &record;
    return nullptr;
  }

 private:
  std::vector<Record> m_records;
};

using KBPT_Equipment = KBasicPropertyTable<KBASICPROP_EQUIPMENT>;
using KBPT_Equipment_Gold = KBasicPropertyTable<KBASICPROP_EQUIPMENT_GOLD>;
using KBPT_Equipment_Platina = KBasicPropertyTable<KBASICPROP_EQUIPMENT_PLATINA>;
using KBPT_Equipment_Unique = KBasicPropertyTable<KBASICPROP_EQUIPMENT_UNIQUE>;  // "unique.txt"
using KBPT_Medicine = KBasicPropertyTable<KBASICPROP_MEDICINE>;
using KBPT_MedMaterial = KBasicPropertyTable<KBASICPROP_MEDMATERIAL>;  // "medmaterialbase.txt"
using KBPT_Quest = KBasicPropertyTable<KBASICPROP_QUEST>;
using KBPT_TownPortal = KBasicPropertyTable<KBASICPROP_TOWNPORTAL>;
using KBPT_Mine = KBasicPropertyTable<KBASICPROP_MINE>;
using KBPT_Fusion = KBasicPropertyTable<KBASICPROP_FUSION>;
using KBPT_MagicAttrib_TF = KBasicPropertyTable<KBASICPROP_MAGICATTRIB>;
