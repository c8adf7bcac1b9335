#pragma once
// The maps: their size, blocked cells, named spots and exits.
#include <optional>

#include "sandbox/realm/World.h"

namespace realm {

struct Exit {
  Cell cell;
  std::string toMap;
  Cell arrival;
};

struct Map {
  std::string key;   // the file name without folder and extension
  std::string name;  // as the player sees it
  int width = 0, height = 0;
  std::vector<bool> blocked;  // row by row
  std::map<std::string, Cell> spots;
  std::vector<Exit> exits;

  bool isWalkable(Cell) const;
  Cell spot(const std::string& spotName) const;  // throws if there is none
  Cell nearestWalkable(Cell) const;
  std::vector<Cell> findPath(Cell from, Cell to) const;  // without `from`; empty if there is no way
};

const std::map<std::string, Map>& mapsOf(World&);
const Map& mapOf(const Figure&);
const Map* findMap(World&, std::string_view keyOrName);  // also accepts "country@name"; null if there is none

Cell neighbor(Cell, int direction);
uint8_t directionTo(Cell from, Cell to);

}  // namespace realm
