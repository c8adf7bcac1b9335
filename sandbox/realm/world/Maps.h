#pragma once
// The maps of sandbox/data/maps/: their blocked cells, named spots and areas, and exits.
#include "sandbox/data/SampleMap.h"
#include "sandbox/realm/World.h"

namespace realm {

struct Map : SampleMap {
  using Cell = realm::Cell;

  bool isWalkable(Cell cell) const { return isPassable(cell.x, cell.y); }
  Cell spot(const std::string& spotName) const;  // throws if there is none
  Cell nearestWalkable(Cell) const;
  std::vector<Cell> findPath(Cell from, Cell to) const;  // without `from`; empty if there is no way
};

const std::map<std::string, Map>& mapsOf(World&);  // by name
const Map& mapOf(const Figure&);
// By its name, its display name, or "country@display name". Returns null if there is none.
const Map* findMap(World&, std::string_view name);

Cell neighbor(Cell, int direction);
uint8_t directionTo(Cell from, Cell to);

}  // namespace realm
