// What automatic play of the older game knows about the maps: who serves players, and places to patrol.
#include <array>

#include "sandbox/data/Makers.h"
#include "sandbox/data/MapLayout.h"
#include "sandbox/data/OlderMapPlace.h"

namespace {

constexpr int kStep = 8;  // cells between two places
constexpr size_t kMostPlaces = 128;
// In the order that the client expects; the coachmen are numbers 1 to 4.
constexpr std::array kServices{"banker", "stable-keeper", "", "", "", "grocer", "apothecary", ""};

std::string line(int a, int b) { return std::to_string(a) + "," + std::to_string(b) + "\n"; }
std::string line(SampleMap::Cell cell) {
  const OlderMapPlace place = OlderMapPlace::of(cell);
  return line(place.x, place.y);
}

// Tests nine points on the straight line, both ends included. Between places 8 cells apart each
// point is one cell further, so none is skipped: from (4, 4) to (12, 4) x takes every value from 4
// to 12.
bool isOpen(const SampleMap& map, SampleMap::Cell from, SampleMap::Cell to) {
  for (int i = 0; i <= kStep; ++i)
    if (!map.isPassable(from.x + (to.x - from.x) * i / kStep, from.y + (to.y - from.y) * i / kStep))
      return false;
  return true;
}

// Writes three blocks with an empty line between them: the cells of the services, the places, and
// the pairs of places with an open way. A pair names its places by their index in the second
// block, so both must use the same order.
std::string places(const SampleMap& map) {
  std::vector<SampleMap::Cell> nodes;
  // Places lie in the middle of squares of 8 by 8 cells. After 128 of them the rest of the map,
  // its higher rows, gets none.
  for (int y = SampleMap::kMargin + kStep / 2; y < map.height; y += kStep)
    for (int x = SampleMap::kMargin + kStep / 2; x < map.width && nodes.size() < kMostPlaces; x += kStep)
      if (map.isPassable(x, y)) nodes.push_back({x, y});
  std::string text;
  for (const char* service : kServices) {
    const auto spot = map.spots.find(service);
    // A service that the map lacks still gets a line, 0,0, so that the later ones keep their
    // position.
    text += spot == map.spots.end() ? line(0, 0) : line(spot->second);
  }
  text += "\n";
  for (const SampleMap::Cell& node : nodes) text += line(node);
  text += "\n";
  for (size_t a = 0; a < nodes.size(); ++a)
    for (size_t b = a + 1; b < nodes.size(); ++b)
      if (std::abs(nodes[a].x - nodes[b].x) <= kStep && std::abs(nodes[a].y - nodes[b].y) <= kStep &&
          isOpen(map, nodes[a], nodes[b]))
        text += line(static_cast<int>(a), static_cast<int>(b));
  return text;
}

}  // namespace

void addAutoPlayMaps(DataBundle& bundle, const std::filesystem::path& maps) {
  // Numbers the maps from 1 in the order in which they are read.
  for (int id = 1; const SampleMap& map : readSampleMaps(maps))
    bundle.add("maps/CityMaps/City" + std::to_string(id++) + ".map", places(map));
}
