/*
 * Loads the sample maps into a table of each world at start and answers questions about their
 * cells: where a named spot is, which passable cell is closest, which way leads from one cell to
 * another. Directions are the numbers 0 to 7, indexes into one table of steps, and neighbor,
 * directionTo and findPath all depend on its order. Lookups hand out references and pointers into
 * the loaded table, so load has to run before them.
 */
#include "sandbox/realm/world/Maps.h"

#include <deque>

#include "sandbox/realm/Service.h"

namespace realm {
namespace {

// Clockwise from north, with y growing southwards. Opposite directions lie four apart, which
// findPath uses to turn around.
constexpr Cell kSteps[] = {{0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {-1, -1}};
// Even numbers are the straight steps. Their cells enter the queue first, so they win ties between
// equally short ways.
constexpr int kStraightFirst[] = {0, 2, 4, 6, 1, 3, 5, 7};

constexpr Unsaved<std::map<std::string, Map>> kMaps;

void load(World& world) {
  for (const SampleMap& map : readSampleMaps(world.data / "realm/maps")) kMaps.of(world)[map.name] = {map};
}

const Service kMapService{when(events::started, load, start::Data)};

}  // namespace

Cell Map::spot(const std::string& spotName) const {
  const auto found = spots.find(spotName);
  if (found == spots.end()) throw std::runtime_error("The map " + name + " has no spot " + spotName);
  return {found->second.x, found->second.y};
}

Cell Map::nearestWalkable(Cell cell) const {
  // A cell outside the map is first drawn to its edge. The square around it then grows, scanned
  // from its southern row up and from west to east, which decides between equally near cells.
  cell = {std::clamp(cell.x, 0, width - 1), std::clamp(cell.y, 0, height - 1)};
  for (int radius = 0; radius < std::max(width, height); ++radius)
    for (int y = cell.y + radius; y >= cell.y - radius; --y)
      for (int x = cell.x - radius; x <= cell.x + radius; ++x)
        if (isPassable(x, y)) return {x, y};
  // Reached when the map has no passable cell at all, so the result isn't walkable in that case.
  return cell;
}

// A breadth-first search from the goal, so that each cell learns its next step.
std::vector<Cell> Map::findPath(Cell from, Cell to) const {
  if (!isWalkable(from) || !isWalkable(to)) return {};
  // For each cell the direction in which the search entered it, or -1 while it is unreached.
  std::vector<int8_t> reachedBy(passable.size(), -1);
  const auto entry = [&](Cell cell) -> int8_t& {
    return reachedBy[static_cast<size_t>(cell.y) * width + cell.x];
  };
  // Marks the goal as reached. The 0 isn't used as a direction, because the walk below stops at
  // the goal.
  entry(to) = 0;
  for (std::deque<Cell> open{to}; !open.empty() && entry(from) < 0; open.pop_front()) {
    for (const int direction : kStraightFirst) {
      const Cell next = neighbor(open.front(), direction);
      if (!isWalkable(next) || entry(next) >= 0) continue;
      entry(next) = static_cast<int8_t>(direction);
      open.push_back(next);
    }
  }
  // The search ran away from the goal, so each step is reversed: a cell entered eastwards (2) is
  // left westwards (2 + 4 = 6). The path is empty if the start was never reached or is the goal
  // itself.
  std::vector<Cell> path;
  while (from != to && entry(from) >= 0) path.push_back(from = neighbor(from, entry(from) + 4));
  return path;
}

const std::map<std::string, Map>& mapsOf(World& world) { return kMaps.of(world); }

const Map& mapOf(const Figure& figure) { return mapsOf(figure.world).at(figure.map); }

const Map* findMap(World& world, std::string_view name) {
  name.remove_prefix(name.find('@') + 1);  // nothing if there is no "@"
  const auto sameLetter = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
  for (const auto& [key, map] : mapsOf(world))
    if (key == name || std::ranges::equal(map.displayName, name, sameLetter)) return &map;
  return nullptr;
}

Cell neighbor(Cell cell, int direction) {
  return {cell.x + kSteps[direction % 8].x, cell.y + kSteps[direction % 8].y};
}

// Only the sign of each difference counts: from (5, 5) to (9, 2) the step is {1, -1}, direction 1.
// For equal cells nothing is found, and the end index 8 wraps to 0.
uint8_t directionTo(Cell from, Cell to) {
  const Cell step{std::clamp(to.x - from.x, -1, 1), std::clamp(to.y - from.y, -1, 1)};
  return static_cast<uint8_t>((std::ranges::find(kSteps, step) - kSteps) % 8);
}

}  // namespace realm
