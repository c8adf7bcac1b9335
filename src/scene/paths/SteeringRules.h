#pragma once
// Which cell comes next when the player steers with the joystick or follows somebody.
#include <functional>
#include <optional>

#include "scene/paths/GridPoint.h"

using CellTest = std::function<bool(GridPoint)>;

// Sectors are 45° wide and run counter-clockwise from 0 (right) to 7.
inline constexpr int kNoStickSector = -1;

// The sector in force holds a few degrees beyond its border, so that a shaky thumb doesn't zigzag.
int stickSector(engine::Vec2 stick, float power, int sectorInForce);
int facingOfSector(int sector);  // an entity's direction: clockwise from 0 (up)
GridPoint stepOfSector(int sector);

// A free cell beside a blocked step, on the side that the stick leans to.
std::optional<GridPoint> slideAlongObstacle(GridPoint source, GridPoint step, engine::Vec2 stick,
                                            const CellTest& isObstacle);

// The free neighbor of the leader that is nearest to the follower; the leader's cell if all are blocked.
GridPoint followDestination(GridPoint follower, GridPoint leader, const CellTest& isObstacle);
