/*
 * Builds region files in memory from raw records: the number of parts, a table of their offsets
 * and sizes, then their data.
 */
#pragma once
// Region files for tests.
#include <string>
#include <vector>

#include "older/world/map/RegionFormat.h"

template <class T>
std::string stored(const T& record) {
  return {reinterpret_cast<const char*>(&record), sizeof record};
}

inline std::string regionFileOf(const std::vector<std::string>& parts) {
  std::string table = stored(static_cast<uint32_t>(parts.size())), data;
  for (const std::string& part : parts) {
    // Offsets count from the end of the table: "ab" and "cde" give {0, 2} and {2, 3}.
    table += stored(StoredPart{static_cast<uint32_t>(data.size()), static_cast<uint32_t>(part.size())});
    data += part;
  }
  return table + data;
}

// All cells free, but for one, which is blocked.
inline std::string obstacles(int column, int row, int value = 0x11) {
  std::string cells(512 * 4, '\0');
  // Column 1, row 2 is cell 34, at byte 136.
  cells.replace(static_cast<size_t>(column * 32 + row) * 4, 4, stored(value));
  return cells;
}
