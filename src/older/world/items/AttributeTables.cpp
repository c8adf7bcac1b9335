/*
 * Loads item tables and turns a row into a type with three value ranges. The constructor loads the
 * file and then looks up the seven named columns once, so rangeAt and rangeByNumber differ just in
 * the column list they hand to range.
 */
#include "older/world/items/AttributeTables.h"

namespace {
// In the code page of the data files: the type of an attribute, and the limits of its three values.
constexpr const char* kColumnNames[] = {
    "\xCA\xF4\xD0\xD4\xB5\xF7\xD5\xFB\xC0\xE0\xB1\xF0", "\xB2\xCE\xCA\xFD\x31\xD7\xEE\xD0\xA1\xD6\xB5",
    "\xB2\xCE\xCA\xFD\x31\xD7\xEE\xB4\xF3\xD6\xB5",     "\xB2\xCE\xCA\xFD\x32\xD7\xEE\xD0\xA1\xD6\xB5",
    "\xB2\xCE\xCA\xFD\x32\xD7\xEE\xB4\xF3\xD6\xB5",     "\xB2\xCE\xCA\xFD\x33\xD7\xEE\xD0\xA1\xD6\xB5",
    "\xB2\xCE\xCA\xFD\x33\xD7\xEE\xB4\xF3\xD6\xB5",
};
}  // namespace

Global<KTabFile> attributeLevelIndex{
    [](KTabFile& table) { table.Load((std::string(kItemTables) + "magicattriblevel_index.txt").c_str()); }};

AttributeTable::AttributeTable(const char* name) {
  m_file.Load((kItemTables + std::string(name)).c_str());
  for (size_t i = 0; i < m_named.size(); ++i) m_named[i] = m_file.FindColumn(kColumnNames[i]);
}

// The 0 passed as default is what a missing cell yields, so callers can't tell it from a stored 0.
int AttributeTable::number(int line, int column) {
  int value = 0;
  m_file.GetInteger(line, column, 0, &value);
  return value;
}

std::string AttributeTable::text(int line, int column) {
  char text[256];
  m_file.GetString(line, column, "", text, sizeof text);
  return text;
}

KMACP AttributeTable::rangeByNumber(int line) { return range(line, {5, 6, 7, 8, 9, 10, 11}); }

// columns[0] is the type, then come pairs: the value at index 2 takes columns[5] and columns[6].
KMACP AttributeTable::range(int line, const Columns& columns) {
  KMACP result{.type = number(line, columns[0])};
  for (size_t i = 0; i < result.ranges.size(); ++i)
    result.ranges[i] = {number(line, columns[2 * i + 1]), number(line, columns[2 * i + 2])};
  return result;
}
