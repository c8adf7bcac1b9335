#pragma once
#include <algorithm>
#include <cstdlib>
#include <map>
#include <string>

#include "sandbox/realm/Connection.h"
#include "sandbox/realm/StateStore.h"

namespace realm {

struct World;

struct Cell {
  int x = 0, y = 0;
  auto operator<=>(const Cell&) const = default;
};

// The number of steps between two cells, in eight directions.
inline int distance(Cell a, Cell b) { return std::max(std::abs(a.x - b.x), std::abs(a.y - b.y)); }

// What players and NPCs have in common.
class Figure {
 public:
  Figure(const Figure&) = delete;
  bool isPlayer() const { return m_isPlayer; }
  bool isAlive() const { return hp > 0; }
  bool hasState(uint16_t state) const { return states.contains(state); }

  World& world;
  const uint32_t id;  // the temporary id in messages; for a player also the character id
  std::string map;    // the file name without folder and extension
  Cell cell;
  uint8_t direction = 4;  // clockwise from north
  int hp = 0;
  std::map<uint16_t, Clock::time_point> states;  // with the time at which each ends
  mutable StateStore serviceState;

 protected:
  Figure(World& owner, uint32_t tempId, bool isPlayer) : world(owner), id(tempId), m_isPlayer(isPlayer) {}
  ~Figure() = default;

 private:
  bool m_isPlayer;
};

}  // namespace realm
