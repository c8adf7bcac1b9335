// The files of the older game's items: templates below "\update10\settings\item\004\", looks, texts.
#include <algorithm>
#include <set>

#include "engine/engine.h"
#include "older/world/items/KItem.h"
#include "sandbox/data/Makers.h"
#include "sandbox/data/OlderItems.h"

namespace {

// The number of rows that one item takes in its table, one for each level.
constexpr int kEquipmentLevels = 10, kMedicineLevels = 5;

// In the code page of the data: type, then minimum and maximum of the three values.
constexpr const char* kRangeColumns =
    "\xCA\xF4\xD0\xD4\xB5\xF7\xD5\xFB\xC0\xE0\xB1\xF0"
    "\t\xB2\xCE\xCA\xFD\x31\xD7\xEE\xD0\xA1\xD6\xB5\t\xB2\xCE\xCA\xFD\x31\xD7\xEE\xB4\xF3\xD6\xB5"
    "\t\xB2\xCE\xCA\xFD\x32\xD7\xEE\xD0\xA1\xD6\xB5\t\xB2\xCE\xCA\xFD\x32\xD7\xEE\xB4\xF3\xD6\xB5"
    "\t\xB2\xCE\xCA\xFD\x33\xD7\xEE\xD0\xA1\xD6\xB5\t\xB2\xCE\xCA\xFD\x33\xD7\xEE\xB4\xF3\xD6\xB5";

class Cells {  // one row; columns count from 1, and those that aren't set are empty
 public:
  // A column past the end fills the gap with empty cells. The reference holds only until a later
  // column makes the row grow, and column 0 must not be asked for.
  std::string& operator[](size_t column) {
    if (column > m_cells.size()) m_cells.resize(column);
    return m_cells[column - 1];
  }
  void put(size_t column, int value) { (*this)[column] = std::to_string(value); }
  std::string line() const {
    std::string text;
    for (const std::string& cell : m_cells) text += cell + "\t";
    // The tab behind the last cell becomes the carriage return, so "a", "b" ends as "a\tb\r\n".
    // The row needs at least one cell, since an empty text has no last character.
    text.back() = '\r';
    return text + "\n";
  }

 private:
  std::vector<std::string> m_cells;
};

std::string heading(int columns) {
  Cells cells;
  for (int i = 1; i <= columns; ++i) cells[static_cast<size_t>(i)] = "c" + std::to_string(i);
  return cells.line();
}

// Sources may use forward slashes, but paths in the packs use backslashes: "a/b" becomes
// "\spr\item\a\b.spr".
std::string picturePath(const OlderItem& item) {
  std::string path = "\\spr\\item\\" + item.picture + ".spr";
  std::ranges::replace(path, '/', '\\');
  return path;
}

std::string introOf(const OlderItem& item) { return item.intro.empty() ? " " : item.intro; }

// What most tables begin with.
Cells commonCells(const OlderItem& item, int level, int levels) {
  Cells cells;
  cells[1] = item.nameAt(level);
  cells.put(2, item.genre);
  cells.put(3, item.type);
  cells.put(4, item.subtype);
  cells[5] = picturePath(item);
  cells.put(6, item.objectRow());
  cells.put(7, item.width);
  cells.put(8, item.height);
  cells[9] = introOf(item);
  cells.put(10, 0);
  // With several levels the price grows with the level: 100 becomes 300 at level 3. Passing 1 for
  // the number of levels keeps the price as it is, even when the level itself is higher.
  cells.put(11, levels > 1 ? item.price * level : item.price);
  cells.put(12, level);
  cells.put(13, item.stackable);
  return cells;
}

void putWorn(Cells& cells, const OlderItem& item, int level) {
  // Seven groups of type, minimum and maximum fill columns 14 to 34, and unused groups are zeros.
  // Level 1 has the bare values: 10 to 20 with 5 more for each level gives 20 to 30 at level 3.
  for (size_t i = 0; i < 7; ++i) {
    const auto value = i < item.basic.size() ? item.basic[i] : OlderItem::Value{};
    cells.put(14 + 3 * i, value.type);
    cells.put(15 + 3 * i, value.min + value.more * (level - 1));
    cells.put(16 + 3 * i, value.max + value.more * (level - 1));
  }
  // Six pairs of type and value follow in columns 35 to 46. A need is a single number, so the
  // maximum isn't used.
  for (size_t i = 0; i < 6; ++i) {
    const auto value = i < item.needs.size() ? item.needs[i] : OlderItem::Value{};
    cells.put(35 + 2 * i, value.type);
    cells.put(36 + 2 * i, value.min + value.more * (level - 1));
  }
}

// The suit's number in its file, the row of its first piece and how many pieces it has.
struct Suit {
  int id = 0, first = 0, count = 0;
};

// Holds references only, so the bundle and the items have to outlive it. Most tables go through
// one template that picks an item's rows by its file name; the attribute tables, ores and looks
// have their own writers. The attribute tables must keep the line order that the item rows refer
// to.
class Tables {
 public:
  Tables(DataBundle& bundle, const OlderItems& items) : m_bundle(bundle), m_items(items) {}

  void write() {
    for (const char* file : {"MeleeWeapon", "rangeweapon", "Armor", "Helm", "Boot", "Belt", "Amulet", "Ring",
                             "Cuff", "Pendant", "Horse", "Mask", "Pifeng", "Yinjian", "Shipin"})
      table(file, 53, [](const OlderItem& item) { return equipment(item); });
    for (const char* file : {"GoldItem", "platinaequip"})
      table(file, 70, [this](const OlderItem& item) {
        // Number 0 stands for ordinary equipment, so its row is never used.
        return item.row == 1 ? gold(item) + gold(item) : gold(item);
      });
    table("potion", 33, medicine);
    table("questkey", 23, quest);
    table("TownPortal", 8, portal);
    table("mine", 24, mineral);
    table("fusion", 23, [this](const OlderItem& item) { return fusion(item); });
    attributes();
    minerals();
    looks();
  }

 private:
  template <class Rows>
  void table(const std::string& file, int columns, Rows rows) {
    // The name both picks the items and names the file, so its spelling has to match the item's
    // file exactly. Rows keep the order of the items, and so agree with the numbers counted while
    // reading them.
    std::string text = heading(columns);
    for (const OlderItem& item : m_items.items)
      if (item.file == file) text += rows(item);
    m_bundle.add("\\update10\\settings\\item\\004\\" + file + ".txt", text);
  }

  static std::string equipment(const OlderItem& item) {
    std::string text;
    // A mask has a single row; other equipment has one for each of the ten levels.
    for (int level = 1; level <= (item.detail == EquipKind::kMask ? 1 : kEquipmentLevels); ++level) {
      Cells cells = commonCells(item, level, kEquipmentLevels);
      putWorn(cells, item, level);
      // The zeros come first, because two of these columns are then overwritten.
      for (size_t column = 47; column <= 53; ++column) cells.put(column, 0);
      cells.put(49, 3);  // fused attributes that it can hold
      cells.put(53, item.particular);
      text += cells.line();
    }
    return text;
  }

  Suit suitOf(const OlderItem& item) const {
    Suit suit;
    std::set<std::string> names;
    for (const OlderItem& other : m_items.items) {
      if (other.file != item.file) continue;
      // A suit's number is its place among the different suits of the file. With suits A, A, B, A,
      // B in rows 1 to 5, B is met second, in row 3, so it gets id 2 and first row 3. The count
      // starts at 0 there because the next line adds this piece too, and it ends at 2.
      if (names.insert(other.suit).second && other.suit == item.suit)
        suit = {static_cast<int>(names.size()), other.row, 0};
      suit.count += other.suit == item.suit;
    }
    return suit;
  }

  std::string gold(const OlderItem& item) const {
    const size_t step = item.isPlatinum() ? 2 : 1;
    // Gold pieces have one row: the level is 10, but the price isn't multiplied and the worn
    // values below are those of level 1.
    Cells cells = commonCells(item, 10, 1);
    putWorn(cells, item, 1);
    for (size_t column = 47; column <= 70; ++column) cells.put(column, 0);
    for (size_t i = 0; i < item.magic.size(); ++i)
      cells.put(47 + i * step, m_items.line(item.magic[i].type, item.magic[i].level) - 1);
    const Suit suit = suitOf(item);
    // In a suit that starts in row 4, row 6 is piece 3. This needs the pieces of a suit to stand
    // next to each other in the file, or the numbers would leave gaps.
    const int place = item.row - suit.first + 1;  // its number in the suit
    // Two entries fit here; a third would be overwritten by the last cell set below.
    const size_t yin = item.isPlatinum() ? 65 : 58;
    for (size_t i = 0; i < item.yin.size(); ++i)
      cells.put(yin + i, m_items.line(item.yin[i].type, item.yin[i].level) - 1);
    if (!item.isPlatinum()) cells.put(53, item.row);
    cells.put(item.isPlatinum() ? 59 : 54, suit.id);
    cells.put(item.isPlatinum() ? 60 : 55, suit.count);
    cells.put(item.isPlatinum() ? 64 : 57, place);
    cells.put(item.isPlatinum() ? 67 : 60, 6);
    return cells.line();
  }

  static std::string medicine(const OlderItem& item) {
    std::string text;
    for (int level = 1; level <= kMedicineLevels; ++level) {
      Cells cells = commonCells(item, level, kMedicineLevels);
      // Six groups fill columns 15 to 32. Unlike worn gear, a group holds type, value and second
      // value, so the maximum is left out, and only the value grows with the level.
      for (size_t i = 0; i < 6; ++i) {
        const auto value = i < item.basic.size() ? item.basic[i] : OlderItem::Value{};
        cells.put(15 + 3 * i, value.type);
        cells.put(16 + 3 * i, value.min + value.more * (level - 1));
        cells.put(17 + 3 * i, value.second);
      }
      cells.put(33, 0);
      text += cells.line();
    }
    return text;
  }

  static std::string quest(const OlderItem& item) {
    Cells cells;
    // The right side is evaluated first, so the row already has eight cells when the first one is
    // looked up, and neither reference is lost to a resize.
    cells[1] = cells[8] = item.name;
    cells.put(2, item.genre);
    cells.put(3, item.type);
    cells[4] = picturePath(item);
    cells.put(5, 0);
    cells.put(6, item.width);
    cells.put(7, item.height);
    cells[9] = introOf(item);
    // Clears the rest of the row before the few columns that matter are set, so this loop has to
    // stay in front of them.
    for (size_t column = 10; column <= 23; ++column) cells.put(column, 0);
    cells.put(10, item.price);
    cells.put(12, 1);  // it can be used
    cells.put(13, item.stackable);
    cells.put(20, 1);
    cells.put(21, item.stackable);
    return cells.line();
  }

  static std::string portal(const OlderItem& item) {
    // This table has its own short column order, without type, subtype or level, so it can't start
    // from the common cells.
    Cells cells;
    cells[1] = item.name;
    cells.put(2, item.genre);
    cells[3] = picturePath(item);
    cells.put(4, 0);
    cells.put(5, item.width);
    cells.put(6, item.height);
    cells.put(7, item.price);
    cells[8] = introOf(item);
    return cells.line();
  }

  static std::string mineral(const OlderItem& item) {
    Cells cells = commonCells(item, 1, 1);
    cells[14] = item.name;
    // The zeros have to be written before the two cells that differ.
    for (size_t column = 15; column <= 24; ++column) cells.put(column, 0);
    cells.put(15, 1);
    cells.put(21, item.price);
    return cells.line();
  }

  std::string fusion(const OlderItem& item) const {
    Cells cells = commonCells(item, 1, 1);
    cells.put(14, item.magic.empty() ? 0 : item.magic[0].level);
    // Unlike the gold tables, this takes the line number itself, without subtracting 1: the first
    // drawn attribute at level 1 is 2. A piece without an attribute has 0 in both cells.
    cells.put(15, item.magic.empty() ? 0 : m_items.line(item.magic[0].type, item.magic[0].level));
    for (size_t column = 16; column <= 21; ++column) cells.put(column, column == 16 ? EquipKind::kArmor : -1);
    cells.put(22, 0);
    cells.put(23, item.price);
    return cells.line();
  }

  // Fills four files in one pass. Each drawn attribute adds ten rows to both the drawn and the
  // gold table, in the order of the list and behind one heading line. OlderItems::line computes
  // positions from just that, so a row added or left out here would shift the references in the
  // item tables.
  void attributes() {
    std::string drawn = "name\tspare\tspare\tclass\tseries\tlevel\t" + std::string(kRangeColumns) + "\ttext";
    std::string gold = "name\tspare\tspare\tspare\t" + std::string(kRangeColumns);
    std::string index = "MAGIC_ID\tMAGIC_TTPE\tMAGATTRLVL_START\tMAGATTRLVL_END\tDESC\tFIT_EQUIP\r\n";
    std::string texts = "[Descript]\r\n";
    // One weight column for each kind of equipment; the cells from column 15 on must follow the
    // same order.
    for (int kind = 0; kind < EquipKind::kCount; ++kind) drawn += "\tweight" + std::to_string(kind);
    drawn += "\r\n";
    gold += "\r\n";
    for (const OlderAttribute& attribute : m_items.attributes) {
      texts += attribute.name + "=" + attribute.text + "\r\n";
      // An attribute without a step still has its text written above, but gets no rows, which is
      // why it has no line number either.
      if (!attribute.step) continue;
      const std::string label = attribute.text.substr(0, attribute.text.find(':'));
      const int first = m_items.line(attribute.type, 1);
      index +=
          textf("%d\t0\t%d\t%d\t%s\t%s\r\n", attribute.type, first - 1, first + OlderAttribute::kLevels - 1,
                label.c_str(), attribute.on == "weapon" ? "Vũ khí" : "Trang bị");
      for (int level = 1; level <= OlderAttribute::kLevels; ++level) {
        const int most = attribute.step * level;
        // A level's range reaches down to the level below it, but not under 1: step 5 gives 1 to 5
        // at level 1 and 10 to 15 at level 3. A fixed attribute has one value, 15 at level 3.
        const int least = attribute.isFixed() ? most : std::max(most - attribute.step, 1);
        Cells cells;
        cells[1] = label;
        cells.put(2, 0);
        cells.put(3, 0);
        cells.put(4, attribute.slot);
        cells.put(5, -1);
        cells.put(6, level);
        putRange(cells, 7, attribute.type, least, most);
        cells[14] = label;
        for (int kind = 0; kind < EquipKind::kCount; ++kind) {
          const bool weapon = kind == EquipKind::kMelee || kind == EquipKind::kRange;
          // An attribute for weapons fits the two weapon kinds, one for other gear fits the
          // remaining kinds. A fixed one has weight 0 everywhere, yet keeps its rows so that later
          // line numbers stay right.
          const bool fits =
              !attribute.isFixed() && (attribute.on == "all" || weapon == (attribute.on == "weapon"));
          cells.put(15 + static_cast<size_t>(kind), fits ? 100 : 0);
        }
        drawn += cells.line();
        Cells rare;
        rare[1] = label;
        for (size_t column = 2; column <= 4; ++column) rare.put(column, 0);
        // Gold values begin where the drawn ones end and reach two steps further: step 5 at level
        // 3 gives 15 to 25.
        putRange(rare, 5, attribute.type, most, attribute.isFixed() ? most : most + attribute.step * 2);
        gold += rare.line();
      }
    }
    m_bundle.add("\\update10\\settings\\item\\004\\magicattrib.txt", drawn);
    m_bundle.add("\\update10\\settings\\item\\004\\GoldMagic.txt", gold);
    m_bundle.add("\\update10\\settings\\item\\004\\magicattriblevel_index.txt", index);
    m_bundle.add("\\settings\\MagicDesc_mobile.Ini", texts);
  }

  // Takes seven columns, as in the shared heading: the type, one minimum and maximum, and zeros
  // for the two other pairs.
  static void putRange(Cells& cells, size_t column, int type, int min, int max) {
    cells.put(column, type);
    cells.put(column + 1, min);
    cells.put(column + 2, max);
    for (size_t i = 3; i <= 6; ++i) cells.put(column + i, 0);
  }

  // The ores that hold an attribute.
  void minerals() {
    std::string text = "nMineItemID\tnMagciType\r\n";
    // Ores with a subtype below 200 get no row.
    for (const OlderItem& item : m_items.items)
      if (item.genre == ItemGenre::kMine && item.subtype >= 200) text += textf("%d\t0\r\n", item.subtype);
    m_bundle.add("\\Settings\\ItemMine.txt", text);
  }

  // The looks of worn gear: ten rows for each type behind the one for nothing.
  void looks() {
    // Names the output file, the item table it is made from, the look shown with nothing worn, and
    // what is added to an item's look.
    struct Look {
      const char *file, *items;
      int nothing, added;
    };
    for (const Look& look : {Look{"Melee", "MeleeWeapon", 2, 2},
                             {"Range", "rangeweapon", 0, 2},
                             {"Armor", "Armor", 2, 2},
                             {"Helm", "Helm", 2, 2},
                             {"Horse", "Horse", 2, 2},
                             {"PiFeng", "Pifeng", 0, 0},
                             {"ChiBang", "", 0, 0}}) {
      std::string text = "type\tlook\r\n";
      if (std::string_view(look.file) != "Range") text += textf("0\t%d\r\n", look.nothing);
      // The ten levels look alike, but each needs its row: where a row for nothing comes first, an
      // item stands at 10 times its particular number plus its level. The file is tested in the
      // inner condition, so other items add nothing.
      for (const OlderItem& item : m_items.items)
        for (int level = 1; item.file == look.items && level <= kEquipmentLevels; ++level)
          text += textf("%d\t%d\r\n", item.particular, item.look + look.added);
      m_bundle.add(textf("\\settings\\item\\%sRes.txt", look.file), text);
    }
    for (const char* file : {"GoldItem", "platinaequip"}) {
      std::string text = "id\tlook\r\n";
      // These rows are found by gold id and not by position, so pieces without a look can be left
      // out.
      for (const OlderItem& item : m_items.items)
        if (item.file == file && item.look) text += textf("%d\t%d\r\n", item.row, item.look + 2);
      m_bundle.add(textf("\\settings\\item\\%sRes.txt",
                         std::string_view(file) == "GoldItem" ? "Golditem" : "Platinaequip"),
                   text);
    }
  }

  DataBundle& m_bundle;
  const OlderItems& m_items;
};

}  // namespace

// The temporary items live until the end of the whole statement, so the reference kept by Tables
// stays valid while it writes.
void addOlderItems(DataBundle& bundle, const std::filesystem::path& tables) {
  Tables(bundle, OlderItems(tables)).write();
}
