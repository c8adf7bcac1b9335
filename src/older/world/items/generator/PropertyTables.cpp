/*
 * Turns rows of the item tables into records, with one `read` overload for each record type.
 * KBasicPropertyTable::LoadRecord picks the overload by its record type and then asks the row
 * whether all its texts could be read. Columns are addressed by fixed numbers counted from 1, so a
 * column inserted into a table shifts everything behind it. The helpers read the groups of columns
 * that several tables share.
 */
#include "older/world/items/generator/PropertyTables.h"

#include "older/world/items/AttributeTables.h"

namespace {

// kIntroSize is also the size of the buffer in PropertyRow::text, so no larger size may be passed
// there.
constexpr uint32_t kNameSize = 128, kIntroSize = 516;

// `step` is the distance between columns: 1 for neighbours, 2 to skip every other one.
template <size_t N>
void readNumbers(PropertyRow& row, int first, int step, std::array<int, N>& out) {
  for (size_t i = 0; i < N; ++i) out[i] = row.number(first + static_cast<int>(i) * step);
}

template <size_t N>
void readRequirements(PropertyRow& row, int first, std::array<KEQCP_REQ, N>& out) {
  for (size_t i = 0; i < N; ++i) {
    const int column = first + static_cast<int>(i) * 2;
    out[i] = {row.number(column), row.number(column + 1)};
  }
}

// Takes seven columns: the type, then three pairs of minimum and maximum. From column 7, the type
// is in 7 and the pairs are in 8 and 9, 10 and 11, 12 and 13.
KMACP readRange(PropertyRow& row, int first) {
  KMACP result{.type = row.number(first)};
  for (KMACP::Range& range : result.ranges) {
    range = {row.number(first + 1), row.number(first + 2)};
    first += 2;
  }
  return result;
}

// The columns that most tables begin with.
void readCommon(PropertyRow& row, ItemCommon& out) {
  out.name = row.text(1);
  out.genre = row.number(2);
  out.detail = row.number(3);
  out.particular = row.number(4);
  out.image = row.text(5);
  out.objectKind = row.number(6);
  out.width = row.number(7);
  out.height = row.number(8);
  out.intro = row.text(9, kIntroSize);
  out.series = row.number(10);
  out.price = row.number(11);
  out.level = row.number(12);
  out.stackable = row.number(13);
}

// After the 13 common columns come seven basic attributes of three columns (14 to 34) and six
// requirements of two (35 to 46). The columns of a particular table therefore start at 47.
void readWorn(PropertyRow& row, KBASICPROP_EQUIPMENT& out) {
  readCommon(row, out);
  int column = 14;
  for (KEQCP_BASIC& basic : out.basic) {
    basic = {row.number(column), row.number(column + 1), row.number(column + 2)};
    column += 3;
  }
  readRequirements(row, column, out.requirements);
}

}  // namespace

// Two lines are the least that a table needs: the heading and one record.
bool openPropertyTable(const char* name, KTabFile& file) {
  return file.Load((kItemTables + std::string(name)).c_str()) && file.GetHeight() >= 2;
}

std::string PropertyRow::text(int column, uint32_t size) {
  char text[kIntroSize];
  // The failure is only noted, and reading goes on; LoadRecord rejects the row afterwards.
  if (!m_file.GetString(m_line, column, "", text, size)) m_valid = false;
  return text;
}
std::string PropertyRow::text(int column) { return text(column, kNameSize); }

int PropertyRow::number(int column) {
  int value = -1;
  m_file.GetInteger(m_line, column, -1, &value);
  return value;
}

void read(PropertyRow& row, KBASICPROP_EQUIPMENT& out) {
  readWorn(row, out);
  out.rongMax = row.number(49);
  out.rongLevel = row.number(50);
  out.rongValue = row.number(51);
  out.showParticular = row.number(53);
}

// The six attribute rows fill columns 47 to 52, directly before goldId.
void read(PropertyRow& row, KBASICPROP_EQUIPMENT_GOLD& out) {
  readWorn(row, out);
  readNumbers(row, 47, 1, out.magicRows);
  readNumbers(row, 58, 1, out.yinRows);
  out.goldId = row.number(53);
  out.suitId = row.number(54);
  out.suitCount = row.number(55);
  out.suitFirstId = row.number(57);
  out.rongMax = row.number(60);
  out.rongLevel = row.number(61);
  out.rongValue = row.number(62);
}

// Here the attribute rows are in every other column, 47, 49 and so on to 57, which moves the later
// fields. No column is read into goldId, so it stays 0.
void read(PropertyRow& row, KBASICPROP_EQUIPMENT_PLATINA& out) {
  readWorn(row, out);
  readNumbers(row, 47, 2, out.magicRows);
  readNumbers(row, 65, 1, out.yinRows);
  out.suitId = row.number(59);
  out.suitCount = row.number(60);
  out.suitFirstId = row.number(64);
  out.rongMax = row.number(67);
  out.rongLevel = row.number(68);
  out.rongValue = row.number(69);
}

// Has a layout of its own, without width and height. The requirements end at column 22, and the
// six magic attributes take seven columns each, from 23 to 64.
void read(PropertyRow& row, KBASICPROP_EQUIPMENT_UNIQUE& out) {
  out.name = row.text(1);
  out.genre = row.number(2);
  out.detail = row.number(3);
  out.particular = row.number(4);
  out.level = row.number(5);
  out.image = row.text(6);
  out.objectKind = row.number(7);
  out.intro = row.text(8, kIntroSize);
  out.series = row.number(9);
  out.price = row.number(10);
  readRequirements(row, 11, out.requirements);
  int column = 23;
  for (KMACP& magic : out.magic) {
    magic = readRange(row, column);
    column += 7;
  }
}

// Six effects of three columns fill 15 to 32, right up to the restriction.
void read(PropertyRow& row, KBASICPROP_MEDICINE& out) {
  readCommon(row, out);
  int column = 15;
  for (KBASICPROP_MEDICINE::Effect& effect : out.effects) {
    effect = {row.number(column), row.number(column + 1), row.number(column + 2)};
    column += 3;
  }
  out.restriction = row.number(33);
}

void read(PropertyRow& row, KBASICPROP_MEDMATERIAL& out) {
  readCommon(row, out);
  readRequirements(row, 14, out.attributes);
}

void read(PropertyRow& row, KBASICPROP_QUEST& out) {
  out.name = row.text(1);
  out.genre = row.number(2);
  out.detail = row.number(3);
  out.image = row.text(4);
  out.objectKind = row.number(5);
  out.width = row.number(6);
  out.height = row.number(7);
  // The result is dropped, but the call matters: a missing text in this column makes the row
  // invalid.
  row.text(8);
  out.intro = row.text(9, kIntroSize);
  out.price = row.number(10);
  out.basePrice = row.number(11);
  out.tradeable = row.number(13);
  // The four values come from scattered columns, and their order in the array is fixed here.
  out.itemValues = {row.number(12), row.number(16), row.number(17), row.number(19)};
  out.level = row.number(20);
  out.stackable = row.number(21);
}

// There are no columns for detail, particular, series or level, so these stay 0.
void read(PropertyRow& row, KBASICPROP_TOWNPORTAL& out) {
  out.name = row.text(1);
  out.genre = row.number(2);
  out.image = row.text(3);
  out.objectKind = row.number(4);
  out.width = row.number(5);
  out.height = row.number(6);
  out.price = row.number(7);
  out.intro = row.text(8, kIntroSize);
}

void read(PropertyRow& row, KBASICPROP_MINE& out) {
  readCommon(row, out);
  // Read only for its effect on the row's validity, as with column 8 of the quest items.
  row.text(14);
  out.tradeable = row.number(15);
  out.basePrice = row.number(21);
  out.firstValue = row.number(22);
  out.fourthValue = row.number(24);
}

// The six numbers end at column 21; column 22 is skipped.
void read(PropertyRow& row, KBASICPROP_FUSION& out) {
  readCommon(row, out);
  out.rongLevel = row.number(14);
  out.attributeRow = row.number(15);
  readNumbers(row, 16, 1, out.numbers);
  out.basePrice = row.number(23);
}

// The range takes columns 7 to 13. The 15 weights, one for each equipment kind, follow the
// description in 15 to 29.
void read(PropertyRow& row, KBASICPROP_MAGICATTRIB& out) {
  out.name = row.text(1);
  out.slotClass = row.number(4);
  out.series = row.number(5);
  out.level = row.number(6);
  out.range = readRange(row, 7);
  out.description = row.text(14, kIntroSize);
  readNumbers(row, 15, 1, out.weights);
}
