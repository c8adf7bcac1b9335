// The older game's skills, missiles and things on the ground.
#include <algorithm>
#include <sstream>
#include <vector>

#include "sandbox/data/Makers.h"
#include "sandbox/data/TextTable.h"

namespace {

// A tab-separated table. The client takes the first column that begins with the name it looks for, so columns
// are sorted: "Param1" stands before "Param10".
class Sheet {
 public:
  using Row = std::map<std::string, std::string>;

  // The map gathers the columns of all rows and sorts them by name; its values are not used. A
  // column that a single row has appears in the whole table.
  void add(Row row) {
    for (const auto& [column, value] : row) m_columns[column] = true;
    m_rows.push_back(std::move(row));
  }
  size_t size() const { return m_rows.size(); }
  std::string text() const {
    std::string out;
    for (const auto& [column, used] : m_columns) out += column + "\t";
    for (const Row& row : m_rows) {
      // Each line, heading included, is left with a tab at its end. It becomes a line break when
      // the next row starts, and the last one does after the loop. This relies on there being at
      // least one column.
      out.back() = '\n';
      for (const auto& [column, used] : m_columns) {
        const auto cell = row.find(column);
        // A row without this column gets an empty cell, so that later cells stay under their
        // headings.
        out += (cell == row.end() ? "" : cell->second) + "\t";
      }
    }
    out.back() = '\n';
    return out;
  }

 private:
  std::map<std::string, bool> m_columns;
  std::vector<Row> m_rows;
};

// Empty text gives no parts, and a separator at the very end adds none: "a,b" gives two parts,
// "a," only one.
std::vector<std::string> split(const std::string& text, char separator) {
  std::vector<std::string> parts;
  std::istringstream stream(text);
  for (std::string part; std::getline(stream, part, separator);) parts.push_back(part);
  return parts;
}

using Number = std::map<std::string, std::string>;
const Number kForms{{"wall", "0"}, {"line", "1"},  {"spread", "2"}, {"circle", "3"},
                    {"zone", "5"}, {"fixed", "6"}, {"round", "7"},  {"", "4"}};
const Number kMoves{{"stay", "2"},   {"line", "1"}, {"circle", "3"},   {"spiral", "4"},
                    {"homing", "5"}, {"arc", "7"},  {"straight", "8"}, {"return", "100"}};

// The cells that a kind of skill starts with. skills() copies them and then fills in or replaces
// what the table's line says.
const std::map<std::string, Sheet::Row> kSkillKinds{
    {"attack", {{"BaseSkill", "1"}, {"TargetEnemy", "1"}, {"TargetOnly", "1"}, {"CharAnimId", "9"}}},
    {"self", {{"TargetSelf", "1"}, {"CharAnimId", "11"}}},
    {"ally", {{"TargetSelf", "1"}, {"TargetAlly", "1"}, {"CharAnimId", "11"}}},
    {"passive", {{"SkillStyle", "3"}, {"TargetSelf", "1"}, {"LRSkill", "3"}}},
    {"aura", {{"IsAura", "1"}, {"TargetSelf", "1"}, {"CharAnimId", "11"}}},
};

std::string skills(const std::filesystem::path& tables) {
  Sheet sheet;
  size_t highest = 0;
  readTable(tables / "older_skills.txt", [&](Line& line) {
    Sheet::Row row = line.choice("kind", kSkillKinds);
    row["MisslesForm"] = line.choice("form", kForms);
    const struct {
      const char *field, *column;
    } columns[] = {{"id", "SkillId"},           {"name", "SkillName"},       {"number", "ChildSkillNum"},
                   {"missile", "ChildSkillId"}, {"radius", "AttackRadius"},  {"delay", "TimePerCast"},
                   {"mana", "CostValue"},       {"description", "SkillDesc"}};
    for (const auto& [field, column] : columns) row[column] = line.text(field);
    row["TimePerCastOnHorse"] = row["TimePerCast"];
    row["ManCastSnd"] = row["FMCastSnd"] = "\\sounds\\cast.wav";
    row["SkillIcon"] = "\\spr\\Ui\\skill\\icon_" + line.text("icon") + ".spr";
    // Only fills the gap: the passive kind has already brought its style "3", which an assignment
    // would overwrite.
    row.try_emplace("SkillStyle", "0");
    int number = 0;
    for (const std::string& attribute : split(line.text("lines"), ' ')) {
      const size_t sign = attribute.find('=');
      // Each entry is split at its first "=" and numbered from 1: "a=1 b=2" gives LvlSetting1 = a,
      // LvlData1 = 1, LvlSetting2 = b and LvlData2 = 2.
      row["LvlSetting" + std::to_string(++number)] = attribute.substr(0, sign);
      row["LvlData" + std::to_string(number)] = attribute.substr(sign + 1);
    }
    if (number) row["LvlSetScript"] = "\\script\\skill\\leveldata.lua";
    // Comes after the cells above, so a column of the table that carries the client's own name
    // overrides what was derived for it.
    for (const auto& [column, value] : line.rest()) row[column] = value;
    // The highest id decides how many rows are filled in below: ids 1, 2 and 7 make three rows,
    // and four more with the id 0 bring them to seven.
    highest = std::max<size_t>(highest, line.number("id"));
    sheet.add(std::move(row));
  });
  while (sheet.size() < highest) sheet.add({{"SkillId", "0"}});  // no id may exceed the number of rows
  return sheet.text();
}

// The pictures of lasting states under the bars of life and mana.
std::string states(const std::filesystem::path& tables) {
  std::string rows;
  int count = 0;
  readTable(tables / "older_skills.txt", [&](Line& line) {
    const std::string kind = line.text("kind");
    if (kind == "self" || kind == "aura") {
      // Only skills of the two kinds that last are counted, from 0, and every key of an entry
      // repeats its number, as in Buff_0_ID and Buff_0_Name.
      const std::string row = "Buff_" + std::to_string(count++) + "_";
      rows += row + "ID=" + line.text("id") + "\r\n" + row + "Name=" + line.text("name") + "\r\n" + row +
              "Image=\\spr\\Ui\\skill\\state_" + line.text("icon") + ".spr\r\n" + row +
              "Desc=" + line.text("description") + "\r\n";
    }
    line.rest();
  });
  // The count stands before the entries but is known only after the whole table is read, so the
  // heading is put on last.
  return "[BuffList]\r\nBuffCount=" + std::to_string(count) + "\r\n" + rows;
}

std::string missiles(const std::filesystem::path& tables) {
  Sheet sheet;
  readTable(tables / "older_missiles.txt", [&](Line& line) {
    Sheet::Row row{{"MoveKind", line.choice("move", kMoves)}};
    const struct {
      const char *field, *column;
    } columns[] = {{"id", "MissleId"},   {"name", "MissleName"}, {"height", "MissleHeight"},
                   {"speed", "Speed"},   {"life", "LifeTime"},   {"hits", "CollidRange"},
                   {"size", "DmgRange"}, {"stops", "ColVanish"}};
    for (const auto& [field, column] : columns) row[column] = line.text(field);
    int state = 0;
    for (const char* field : {"start", "fly", "end", "hit"}) {
      // Counted before the check for an empty field, so each phase keeps its number: without a
      // start picture, the flying one still goes to AnimFile2.
      ++state;
      const std::string sprite = line.text(field);
      if (sprite.empty()) continue;
      const size_t comma = sprite.find(',');
      // Only the first comma separates: "bolt,8,1" gives the file bolt.spr and the info "8,1".
      row["AnimFile" + std::to_string(state)] = "\\spr\\skill\\" + sprite.substr(0, comma) + ".spr";
      row["AnimFileInfo" + std::to_string(state)] = sprite.substr(comma + 1);
    }
    for (const auto& [column, value] : line.rest()) row[column] = value;
    sheet.add(std::move(row));
  });
  return sheet.text();
}

// Its columns are found by their numbers.
std::string objects(const std::filesystem::path& tables) {
  constexpr size_t kColumns = 52;
  std::string out;
  int rows = 0;
  for (size_t column = 1; column <= kColumns; ++column)
    out += std::to_string(column) + (column < kColumns ? "\t" : "\n");
  readTable(tables / "older_objects.txt", [&](Line& line) {
    // A row number leaves room before the line. With 2 rows written and "5" wanted, two blank rows
    // of 51 tabs fill 3 and 4, and this line becomes row 5. Numbers therefore have to ascend; a
    // line without one takes the next row.
    const std::string row = line.text("row");
    while (!row.empty() && ++rows < std::stoi(row)) out.append(kColumns - 1, '\t') += '\n';
    if (row.empty()) ++rows;
    // One cell more than there are columns, so that an index is the column's number; cell 0 is
    // never written out.
    std::vector<std::string> cells(kColumns + 1);
    const auto sprite = [&](const std::string& text, size_t fileColumn, size_t framesColumn) {
      const std::vector<std::string> parts = split(text, ',');
      // A missing or empty frame count also leaves fewer than two parts and is refused here.
      if (parts.size() != 2) line.refuse("a sprite is name,frames");
      cells[fileColumn] = "\\spr\\obj\\" + parts[0] + ".spr";
      cells[framesColumn] = parts[1];
    };
    cells[1] = line.text("name");
    cells[3] = line.text("kind");
    cells[7] = line.text("life");
    cells[9] = line.text("height");
    sprite(line.text("sprite"), 5, 22);
    // The falling picture is optional; without it, columns 44 and 45 stay empty.
    if (const std::string fall = line.text("fall"); !fall.empty()) sprite(fall, 44, 45);
    for (size_t column = 1; column <= kColumns; ++column)
      out += cells[column] + (column < kColumns ? "\t" : "\n");
  });
  return out;
}

}  // namespace

void addOlderSkills(DataBundle& bundle, const std::filesystem::path& tables) {
  // Skills and states are both read from older_skills.txt, so the ids in the list of states are
  // those of the skill rows.
  bundle.add("\\settings\\Skills.txt", skills(tables));
  bundle.add("\\ui\\ui3\\UiStateSkillControl.ini", states(tables));
  bundle.add("\\settings\\Missles.txt", missiles(tables));
  bundle.add("\\settings\\obj\\ObjData.txt", objects(tables));
}
