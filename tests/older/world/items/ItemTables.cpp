/*
 * Builds small item tables in memory and writes them as text files that tests then use as game
 * settings. The constructor gives each table at least one record; a test may then change cells
 * through operator[], and write() puts the result into the folder. Cells set after write() reach
 * no file until it is called again.
 */
#include "older/world/items/ItemTables.h"

namespace {

constexpr const char* kEquipment[] = {"MeleeWeapon", "rangeweapon", "Armor",  "Helm",    "Boot",
                                      "Belt",        "Amulet",      "Ring",   "Cuff",    "Pendant",
                                      "Horse",       "Mask",        "Pifeng", "Yinjian", "Shipin"};
constexpr const char* kRangeNames[] = {
    "\xCA\xF4\xD0\xD4\xB5\xF7\xD5\xFB\xC0\xE0\xB1\xF0", "\xB2\xCE\xCA\xFD\x31\xD7\xEE\xD0\xA1\xD6\xB5",
    "\xB2\xCE\xCA\xFD\x31\xD7\xEE\xB4\xF3\xD6\xB5",     "\xB2\xCE\xCA\xFD\x32\xD7\xEE\xD0\xA1\xD6\xB5",
    "\xB2\xCE\xCA\xFD\x32\xD7\xEE\xB4\xF3\xD6\xB5",     "\xB2\xCE\xCA\xFD\x33\xD7\xEE\xD0\xA1\xD6\xB5",
    "\xB2\xCE\xCA\xFD\x33\xD7\xEE\xB4\xF3\xD6\xB5"};

void name(TableText& table, int first) {
  // Replaces seven headings of row 1, one column after the other. From 7 on that is columns 7 to
  // 13, from 5 on 5 to 11; elsewhere text() fills in "c" and the column number.
  for (const char* column : kRangeNames) table.set(1, first++, column);
}

}  // namespace

ItemTables::ItemTables(StorageFolder& folder) : m_folder(folder) {
  for (const char* file : kEquipment) {
    TableText& table = m_tables[file];
    // With ten levels the last row is 1 + 10 * 2 = 21: twenty records, named from "MeleeWeapon0"
    // to "MeleeWeapon19".
    for (int row = 2; row <= 1 + kArmorLevels * 2; ++row)
      table.set(row, 1, file + std::to_string(row - 2))
          .set(row, 5, "\\a.spr")
          .set(row, 9, "text")
          .set(row, 2, {0});
  }
  for (const char* file : {"GoldItem", "platinaequip", "potion", "mine", "fusion"})
    for (int row = 2; row <= 21; ++row)
      m_tables[file]
          .set(row, 1, file + std::to_string(row - 2))
          .set(row, 5, "\\a.spr")
          .set(row, 9, "text")
          .set(row, 14, "0");
  m_tables["questkey"].set(2, 1, "quest").set(2, 4, "\\a.spr").set(2, 8, "second").set(2, 9, "text");
  m_tables["TownPortal"].set(2, 1, "portal").set(2, 3, "\\a.spr").set(2, 8, "text");
  m_tables["magicattrib"].set(2, 1, "none").set(2, 14, "text").set(2, 4, "9");
  m_tables["GoldMagic"].set(2, 1, "none");
  name(m_tables["magicattrib"], 7);
  name(m_tables["GoldMagic"], 5);
}

void ItemTables::write() {
  for (const auto& [file, table] : m_tables)
    m_folder.write("update10/settings/item/004/" + file + ".txt", table.text());
}
