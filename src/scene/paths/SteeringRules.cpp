/*
 * Turns a joystick position into one of eight grid steps and picks a cell to go to when the way is
 * blocked or a leader is followed. An angle becomes a sector, and the sector indexes the step
 * table or converts to an entity's direction. Nothing is kept between calls: the caller hands in
 * the sector in force and the test for obstacles. The stick's y grows upward while the grid's y
 * grows downward, so signs flip between the two.
 */
#include "scene/paths/SteeringRules.h"

#include <array>
#include <limits>
#include <numbers>

namespace {

constexpr int kSectorCount = 8;
constexpr float kSectorDegrees = 45;
constexpr float kHoldDegrees = 6, kHoldLostAtFullPower = 2.5f;
constexpr GridPoint kSteps[kSectorCount] = {{1, 0},  {1, -1}, {0, -1}, {-1, -1},
                                            {-1, 0}, {-1, 1}, {0, 1},  {1, 1}};

// Offsets to try, best first. A straight step tries its two diagonals, then the cells at its
// sides. A diagonal step tries its own two parts, the stronger stick axis first: step {1, -1} with
// stick (0.8, 0.6) gives {1, 0}, {0, -1}, {1, 1}, {-1, -1}.
std::array<GridPoint, 4> slideOffsets(GridPoint step, engine::Vec2 stick) {
  const auto [dx, dy] = step;
  const int sideways = stick.x >= 0 ? 1 : -1, upOrDown = stick.y >= 0 ? -1 : 1;
  if (dx == 0) return {{{sideways, dy}, {-sideways, dy}, {sideways, 0}, {-sideways, 0}}};
  if (dy == 0) return {{{dx, upOrDown}, {dx, -upOrDown}, {0, upOrDown}, {0, -upOrDown}}};
  if (std::abs(stick.x) >= std::abs(stick.y)) return {{{dx, 0}, {0, dy}, {dx, -dy}, {-dx, dy}}};
  return {{{0, dy}, {dx, 0}, {-dx, dy}, {dx, -dy}}};
}

}  // namespace

int stickSector(engine::Vec2 stick, float power, int sectorInForce) {
  float angle = std::atan2(stick.y, stick.x) * 180 / std::numbers::pi_v<float>;
  if (angle < 0) angle += 360;
  if (sectorInForce != kNoStickSector) {
    // The remainder lies within -180 to 180, so sector 0 sees 350° as -10° and not as 350°.
    const float deviation = std::remainder(angle - kSectorDegrees * static_cast<float>(sectorInForce), 360.f);
    // Half a sector plus the hold is 28.5° at no power and 26° at full power, so a firm push
    // changes direction sooner.
    const float hold = kHoldDegrees - kHoldLostAtFullPower * std::clamp(power, 0.f, 1.f);
    if (std::abs(deviation) < kSectorDegrees / 2 + hold) return sectorInForce;
  }
  // Sectors are centred on multiples of 45°. The modulo brings the last half sector back to 0:
  // 340° gives 8, then 0.
  return static_cast<int>(std::floor(angle / kSectorDegrees + 0.5f)) % kSectorCount;
}

// Adding the sector count keeps the left side of the modulo positive up to sector 7: right (0)
// gives 2, up (2) gives 0, and 7 gives 3.
int facingOfSector(int sector) { return (kSectorCount + 2 - sector) % kSectorCount; }

// Takes 0 to 7 only; kNoStickSector has to be sorted out by the caller.
GridPoint stepOfSector(int sector) { return kSteps[sector]; }

std::optional<GridPoint> slideAlongObstacle(GridPoint source, GridPoint step, engine::Vec2 stick,
                                            const CellTest& isObstacle) {
  for (const GridPoint offset : slideOffsets(step, stick))
    if (!isObstacle(source + offset)) return source + offset;
  return std::nullopt;
}

GridPoint followDestination(GridPoint follower, GridPoint leader, const CellTest& isObstacle) {
  constexpr int64_t kCostOfStep = 1000;  // the straight distance only decides between equal step counts
  GridPoint best = leader;
  int64_t bestCost = std::numeric_limits<int64_t>::max();
  for (int y = leader.y - 1; y <= leader.y + 1; ++y) {
    for (int x = leader.x - 1; x <= leader.x + 1; ++x) {
      const GridPoint cell{x, y};
      if (cell == leader || isObstacle(cell)) continue;
      const int64_t dx = x - follower.x, dy = y - follower.y;
      const int64_t cost = dx * dx + dy * dy + kCostOfStep * follower.stepsTo(cell);
      // On equal cost the cell found first stays, so the upper row wins, then the left column.
      if (cost >= bestCost) continue;
      best = cell;
      bestCost = cost;
    }
  }
  return best;
}
