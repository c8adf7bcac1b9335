/*
 * Builds a large map from copies of one sample field laid edge to edge. The copies leave out the
 * field's margin, and a single margin, closed to walking, surrounds them all. Ground, pieces,
 * sounds and passable cells are copied separately before layOutMap() makes the map file.
 */
#include "scene/LargeMap.h"

#include <algorithm>

#include "sandbox/data/MapLayout.h"
#include "sandbox/realm/world/Ids.h"

LargeMap makeLargeMap(int repeats) {
  constexpr char kFolder[] = BENCH_SOURCES "/../sandbox/data/maps";
  constexpr int kMargin = SampleMap::kMargin;
  const std::vector<SampleMap> maps = readSampleMaps(kFolder);
  const SampleMap& field = *std::ranges::find(maps, realm::kEastField, &SampleMap::name);
  const int width = field.width - 2 * kMargin, height = field.height - 2 * kMargin;  // of one copy

  SampleMap large{
      .name = "large", .width = repeats * width + 2 * kMargin, .height = repeats * height + 2 * kMargin};
  for (int row = 0; row < repeats; ++row) {
    // A line of ground runs through all copies side by side, so it is added once for each row of
    // copies, while pieces and sounds are added for each copy.
    for (const auto& letters : field.ground) {
      auto& line = large.ground.emplace_back();
      for (int column = 0; column < repeats; ++column)
        line.insert(line.end(), letters.begin(), letters.end());
    }
    for (int column = 0; column < repeats; ++column) {
      const auto moved = [&](SampleMap::Cell cell) {
        return SampleMap::Cell{cell.x + column * width, cell.y + row * height};
      };
      for (const auto& [kind, foot] : field.pieces) large.pieces.push_back({kind, moved(foot)});
      for (const auto& [name, cell] : field.sounds) large.sounds.push_back({name, moved(cell)});
    }
  }
  const SampleMap::Area copies{kMargin, kMargin, repeats * width, repeats * height};
  for (int y = 0; y < large.height; ++y)
    for (int x = 0; x < large.width; ++x)
      large.passable.push_back(copies.contains(x, y) && field.isPassable(kMargin + (x - kMargin) % width,
                                                                         kMargin + (y - kMargin) % height));

  // The start lies in the first copy, the goal in the last column of the second row of copies, so
  // `repeats` must be at least 2.
  const SampleMap::Cell start = field.spots.at("from-town"), end = field.spots.at("hermit");
  return {layOutMap(large, readPieceKinds(kFolder)), start, {end.x + (repeats - 1) * width, end.y + height}};
}
