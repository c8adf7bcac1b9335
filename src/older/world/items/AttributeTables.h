#pragma once
// The tables that the attributes of items are taken from. Each is read once, at its first use; what is
// missing reads as 0.
#include <array>
#include <string>

#include "core/Global.h"
#include "core/settings/KTabFile.h"
#include "older/world/items/generator/PropertyTables.h"

class AttributeTable {
 public:
  explicit AttributeTable(const char* name);

  int height() const { return m_file.GetHeight(); }
  bool loaded() const { return m_file.GetHeight() > 0; }
  int number(int line, int column);
  std::string text(int line, int column);
  KMACP rangeAt(int line) { return range(line, m_named); }  // by the columns' names
  KMACP rangeByNumber(int line);                            // by the numbers that GoldMagic.txt uses

 private:
  using Columns = std::array<int, 7>;  // type, then minimum and maximum of each value
  KMACP range(int line, const Columns&);
  KTabFile m_file;
  Columns m_named{};
};

struct GoldMagicTable : AttributeTable {
  GoldMagicTable() : AttributeTable("GoldMagic.txt") {}
};
struct MagicAttribTable : AttributeTable {
  MagicAttribTable() : AttributeTable("magicattrib.txt") {}
};
inline Global<GoldMagicTable> goldMagicTable;
inline Global<MagicAttribTable> magicAttribTable;

// One row for each attribute: where its levels begin and end in magicattrib.txt, and what the game says of
// it.
extern Global<KTabFile> attributeLevelIndex;

inline constexpr const char* kItemTables = "\\update10\\settings\\item\\004\\";
