/*
 * Reads the sample maps from text into SampleMap values and rejects inconsistent ones. The table
 * of pieces comes first, since both the drawings and the entry files refer to it. For each map,
 * the drawing sets the ground and the size, the entries add spots, exits and more pieces, and only
 * then are the passable cells worked out from ground and pieces. The checks run last, over the
 * whole list, because an exit may lead to a map that is read later.
 */
#include "sandbox/data/SampleMap.h"

#include <algorithm>
#include <cstdio>
#include <sstream>
#include <stdexcept>

#include "sandbox/data/DataBundle.h"
#include "sandbox/data/TextTable.h"

namespace {

namespace fs = std::filesystem;
using Area = SampleMap::Area;
using Ground = SampleMap::Ground;
constexpr int kMargin = SampleMap::kMargin;

const std::map<char, Ground> kGroundLetters = {
    {'.', Ground::Grass}, {':', Ground::Earth}, {'#', Ground::Paving}, {'~', Ground::Water}};

// `letters` holds just the pieces that a drawing can name by one character; the others are placed
// by entries.
struct PieceTable {
  struct Letter {
    std::string name;
    Ground ground;
  };
  std::map<std::string, SampleMap::PieceKind> kinds;
  std::map<char, Letter> letters;
};

std::vector<Area> areasOf(Line& line, const std::string& column) {
  std::vector<Area> areas;
  std::istringstream list(line.text(column));
  for (std::string text; std::getline(list, text, ';');) {
    Area& area = areas.emplace_back();
    if (std::sscanf(text.c_str(), "%d,%d,%d,%d", &area.x, &area.y, &area.width, &area.height) != 4)
      line.refuse((column + " is not a rectangle: ").append(text));
  }
  return areas;
}

PieceTable readPieces(const fs::path& folder) {
  PieceTable table;
  readTable(folder / "pieces.txt", [&](Line& line) {
    const std::string name = line.text("name"), letter = line.text("letter");
    table.kinds[name] = {line.integer("image"), line.integer("left"), areasOf(line, "blocks"),
                         areasOf(line, "opens")};
    const auto ground = line.choice<Ground>("on", {{"", Ground::Grass}, {"~", Ground::Water}});
    if (!letter.empty()) table.letters[letter[0]] = {name, ground};
  });
  return table;
}

// One line of text covers two rows of cells and one letter one column, so the third line stands at
// y = 22 + 4 = 26. The first four characters of a line are a label and are skipped.
void readDrawing(SampleMap& map, const fs::path& path, const PieceTable& table) {
  constexpr size_t kLabelWidth = 4;
  std::istringstream file(readFile(path));
  std::string text;
  std::getline(file, text);  // the marks for x
  for (int y = kMargin; std::getline(file, text); y += 2) {
    const std::string place = path.string() + ", y " + std::to_string(y);
    std::vector<Ground>& row = map.ground.emplace_back();
    // substr throws for a start past the end, hence the min: a line shorter than its label counts
    // as empty and is refused below.
    for (const char letter : text.substr(std::min(kLabelWidth, text.size()))) {
      const int x = kMargin + static_cast<int>(row.size());
      if (const auto ground = kGroundLetters.find(letter); ground != kGroundLetters.end()) {
        row.push_back(ground->second);
      } else if (const auto piece = table.letters.find(letter); piece != table.letters.end()) {
        // Each letter adds just one ground, even under a piece, because row.size() also gives the
        // next x.
        row.push_back(piece->second.ground);
        map.pieces.push_back({table.kinds.at(piece->second.name), {x, y}});
      } else {
        throw std::runtime_error(place + ": unknown letter " + letter);
      }
    }
    if (row.empty() || row.size() != map.ground[0].size())
      throw std::runtime_error(place + ": all lines must have the same length");
  }
  if (map.ground.empty()) throw std::runtime_error(path.string() + " is empty");
  // 40 letters by 15 lines make 84 by 74 cells.
  map.width = static_cast<int>(map.ground[0].size()) + 2 * kMargin;
  map.height = 2 * static_cast<int>(map.ground.size()) + 2 * kMargin;
}

void readEntry(SampleMap& map, Line& line, const PieceTable& table) {
  const std::string kind = line.text("kind"), name = line.text("name");
  const Area area{line.integer("x"), line.integer("y"), line.integer("width"), line.integer("height")};
  const SampleMap::Cell cell{area.x, area.y};
  if (kind == "piece") {
    map.pieces.push_back({line.choice("name", table.kinds), cell});
  } else if (kind == "spot") {
    map.spots[name] = cell;
  } else if (kind == "area") {
    map.areas[name] = area;
  } else if (kind == "exit") {
    map.exits.push_back({name, area, line.text("to"), line.text("arrive")});
  } else if (kind == "zone") {
    map.zones.push_back({name, area, line.text("music")});
  } else if (kind == "sound") {
    map.sounds.push_back({name, cell});
  } else {
    line.refuse("unknown kind " + kind);
  }
}

void markPassable(SampleMap& map) {
  // Cells start out blocked and `set` ignores those outside the drawing, so the margin stays
  // blocked whatever a piece covers. A cell is open if the ground above and below is dry: y = 25
  // looks at rows 12 and 13, the second and third line, while y = 24 looks at row 12 twice.
  map.passable.assign(static_cast<size_t>(map.width) * map.height, false);
  const Area drawing{kMargin, kMargin, map.width - 2 * kMargin, map.height - 2 * kMargin};
  const auto set = [&](int x, int y, bool passable) {
    if (drawing.contains(x, y)) map.passable[static_cast<size_t>(y) * map.width + x] = passable;
  };
  // An odd row lies on the border between two letters.
  for (int y = 0; y < map.height; ++y)
    for (int x = 0; x < map.width; ++x)
      set(x, y, map.groundAt(x, y / 2) != Ground::Water && map.groundAt(x, (y + 1) / 2) != Ground::Water);
  const auto fill = [&](const std::vector<Area>& areas, SampleMap::Cell foot, bool passable) {
    for (const Area& area : areas)
      for (int y = area.y; y < area.y + area.height; ++y)
        for (int x = area.x; x < area.x + area.width; ++x) set(foot.x + x, foot.y + y, passable);
  };
  // Order matters where pieces overlap: a later one overrides an earlier one, and a piece's
  // `opens` override its own `blocks`. Opening also works on water, since the ground was handled
  // before.
  for (const SampleMap::Piece& piece : map.pieces) {
    fill(piece.kind.blocks, piece.foot, false);
    fill(piece.kind.opens, piece.foot, true);
  }
}

void check(const SampleMap& map, const std::vector<SampleMap>& all) {
  for (const auto& [name, cell] : map.spots)
    if (!map.isPassable(cell.x, cell.y)) throw std::runtime_error(map.name + ": " + name + " is blocked");
  for (const SampleMap::Exit& exit : map.exits) {
    const auto target = std::ranges::find(all, exit.toMap, &SampleMap::name);
    if (target == all.end() || !target->spots.contains(exit.toSpot))
      throw std::runtime_error(map.name + ": the exit " + exit.name + " leads nowhere");
  }
}

}  // namespace

// A row counts pairs of cell rows, so the margin takes 11 of them: row 13 is the third line.
// Clamping gives x = 5 the first letter of its line and needs a drawing that isn't empty.
Ground SampleMap::groundAt(int x, int row) const {
  const auto& letters = ground[std::clamp(row - kMargin / 2, 0, static_cast<int>(ground.size()) - 1)];
  return letters[std::clamp(x - kMargin, 0, static_cast<int>(letters.size()) - 1)];
}

bool SampleMap::isRoadBesideDrawing(int x, int y) const {
  const bool isBeside = x < kMargin || y < kMargin || x >= width - kMargin || y >= height - kMargin;
  const Ground kind = groundAt(x, y / 2);
  return isBeside && (kind == Ground::Earth || kind == Ground::Paving);
}

std::map<std::string, SampleMap::PieceKind> readPieceKinds(const fs::path& folder) {
  return readPieces(folder).kinds;
}

std::vector<SampleMap> readSampleMaps(const fs::path& folder) {
  const PieceTable table = readPieces(folder);
  std::vector<SampleMap> maps;
  readTable(folder / "maps.txt", [&](Line& line) {
    SampleMap& map = maps.emplace_back();
    map.name = line.text("name");
    map.displayName = line.text("display");
    map.picture = line.integer("picture");
    map.music = line.text("music");
    readDrawing(map, folder / (map.name + ".drawing"), table);
    readTable(folder / (map.name + ".txt"), [&](Line& entry) { readEntry(map, entry, table); });
    markPassable(map);
  });
  for (const SampleMap& map : maps) check(map, maps);
  return maps;
}
