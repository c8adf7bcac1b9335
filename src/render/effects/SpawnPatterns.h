#pragma once
// Where the children of a magic effect start and where they aim: rings, grids, lines, fans.
#include <string_view>
#include <vector>

#include "engine/engine.h"

// Any value not named here gives one child from the launch point to the target, or a drop from above.
enum class SpawnPattern : int32_t {
  RingAtTarget = 1,
  Grid2x2 = 4,
  Grid3x3 = 5,
  OrbitSparks = 6,
  LineOf2 = 7,
  LineOf3 = 8,
  LineOf4 = 9,
  LineOf5 = 10,
  NearbyWide = 11,
  CellAhead = 12,
  CellsAround = 13,
  ThreeCellsAhead = 14,
  AllEntities = 15,
  EntitiesAhead = 16,
  NearbyClose = 17,
  BesideLaunch = 18,
  CellToTheRight = 20,
  Grid5x5 = 21,
  Fan = 22,
  Direct = 23,
  Parallel = 24,
  ThreeWays = 26,
};

struct SpawnContext {  // the spawning effect, now
  Vec2 launch, target, position;
  float phase = 0;
  bool ending = false;  // in the last 0.02 s of its life
  bool dropsFromAbove = false;
  int targetId = 0, casterId = 0;
};

struct SpawnShot {
  Vec2 from, to;
};

std::vector<SpawnShot> spawnShots(SpawnPattern, std::string_view params, const SpawnContext&);
