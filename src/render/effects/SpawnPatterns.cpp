/*
 * Translates a spawn pattern into a list of shots, each with a start and a target point.
 * `spawnShots` picks the helper for the pattern; the helpers work from the positions in the
 * `SpawnContext` and change nothing in the effect. Some patterns read numbers from `params`, some
 * add random offsets, and two ask the `EffectHost` for entities. Patterns without a case of their
 * own end in a drop from above or in a shot at the target with an offset.
 */
#include "render/effects/SpawnPatterns.h"

#include <numbers>
#include <optional>

#include "render/effects/Directions.h"
#include "render/effects/EffectHost.h"
#include "render/effects/MagicText.h"

namespace {

using Shots = std::vector<SpawnShot>;

constexpr float kPi = std::numbers::pi_v<float>;
// One step of the sixteen directions, in radians.
constexpr float kSixteenth = kPi / 8;
constexpr float kCellDiagonal = 90.88f;
constexpr int kMaxParallelShots = 256;
constexpr float kDropHeight = 400;

// Clockwise from straight up, with y upwards: 0 is up, 2 right, 4 down, 6 left. A cell is twice as
// wide as it is high.
constexpr Vec2 kCellSteps[] = {{0, 32},  {64, 32},   {64, 0},  {64, -32},
                               {0, -32}, {-64, -32}, {-64, 0}, {-64, 32}};
// These two have y downwards.
constexpr Vec2 kRing[] = {{-110, -20}, {-84, -47}, {-30, -57}, {25, -44},
                          {47, -10},   {26, 8},    {-20, 20},  {-84, 12}};
constexpr Vec2 kSquare[] = {{0, 0}, {64, 0}, {0, 32}, {64, 32}};

// Adding 8 first keeps the index valid for a direction just below 0: -1 becomes 7.
Vec2 cellStep(int direction) { return kCellSteps[(direction + 8) % 8]; }

// A random offset in a box of that width and half that height.
Vec2 jitter(int width) {
  // Width 8 gives x from -4 to 3 and y from -2 to 1. The width must be at least 2, because half of
  // it is a divisor.
  const int x = std::rand() % width - width / 2, y = std::rand() % (width / 2) - width / 4;
  return {static_cast<float>(x), static_cast<float>(-y)};
}

// Angle 0 points 32 down and a quarter turn points 64 to the right, the same sense as the path of
// an Orbit effect.
Vec2 onCellEllipse(float angle) { return {64 * std::sin(angle), -32 * std::cos(angle)}; }

SpawnShot inPlace(Vec2 at) { return {at, at}; }

std::optional<std::pair<int, int>> integerPair(std::string_view params) {
  const size_t comma = params.find(',');
  // Without a comma there is no pair, even if the text holds a number. "3,40" gives 3 and 40.
  if (comma == std::string_view::npos) return std::nullopt;
  return std::pair{leadingInteger(params), leadingInteger(params.substr(comma + 1))};
}

int aimOf16(const SpawnContext& at) {
  return directionOf16(at.target.x - at.launch.x, at.target.y - at.launch.y);
}

Shots aroundTarget(SpawnPattern pattern, const SpawnContext& at) {
  Shots shots;
  const auto add = [&](float right, float down, int spread) {
    // Offsets come in with y downwards and are flipped here. Each shot gets its own random shift,
    // so the pattern looks a little different each time.
    shots.push_back({at.launch, at.target + Vec2{right, -down} + jitter(spread)});
  };
  if (pattern == SpawnPattern::RingAtTarget) {
    for (const Vec2 offset : kRing) add(offset.x, offset.y, 8);
  } else if (pattern == SpawnPattern::Grid2x2) {
    for (const Vec2 offset : kSquare) add(offset.x, offset.y, 16);
  } else if (pattern == SpawnPattern::Grid3x3) {
    for (const float right : {-64, 0, 64})
      for (const float down : {-32, 0, 32}) add(right, down, 32);
  } else {
    // Five rows of five cells, centred on the target.
    for (const float down : {-64, -32, 0, 32, 64})
      for (const float right : {-128, -64, 0, 64, 128}) add(right, down, 32);
  }
  return shots;
}

Shots outwards(Vec2 from, float firstAngle, int count) {
  Shots shots;
  // Shares a full turn evenly: 3 shots are 120 degrees apart, and a single one goes along
  // `firstAngle`.
  for (int i = 0; i < count; ++i)
    shots.push_back({from, from + onCellEllipse(firstAngle + 2 * kPi * static_cast<float>(i) / count)});
  return shots;
}

Shots line(int count, const SpawnContext& at) {
  const Vec2 step = cellStep(directionOf8(at.target.x - at.launch.x, at.target.y - at.launch.y));
  Shots shots;
  // The direction comes from launch to target, but cells are counted from the current position.
  // Facing right from (100, 100), three shots aim at x 164, 228 and 292.
  for (int i = 1; i <= count; ++i) shots.push_back({at.launch, at.position + step * static_cast<float>(i)});
  return shots;
}

Shots toCells(std::vector<int> directions, const SpawnContext& at) {
  // Wrapped before sorting, so shots come in order of direction number: facing up, -1, 0, 1 become
  // 0, 1, 7.
  for (int& direction : directions) direction = (direction + 8) % 8;
  std::ranges::sort(directions);
  Shots shots;
  for (const int direction : directions) shots.push_back({at.launch, at.position + cellStep(direction)});
  return shots;
}

Shots toEntities(bool onlyAhead, const SpawnContext& at) {
  const EffectHost& host = EffectHost::get();
  if (!host.allEntities) return {};
  const Vec2 travel = at.position - at.launch;
  Shots shots;
  for (const auto& [tempId, position] : host.allEntities()) {
    const Vec2 way = position - at.position;
    // A negative dot product means the entity lies against the direction of travel; one exactly
    // sideways still counts as ahead. Until the effect has moved more than 1 pixel, nobody is
    // behind it.
    const bool behind = travel.length() > 1 && way.x * travel.x + way.y * travel.y < 0;
    if (tempId != at.casterId && !(onlyAhead && behind)) shots.push_back({at.position, position});
  }
  return shots;
}

Shots fan(std::string_view params, const SpawnContext& at) {
  // Centred on the aim: 5 shots run from aim - 2 to aim + 2. An even count leans to one side: 4
  // run from aim - 1 to aim + 2. A count of 0 or less gives no shots.
  const int count = std::min(leadingInteger(params), 16), first = aimOf16(at) - (count - 1) / 2;
  Shots shots;
  for (int i = 0; i < count; ++i) {
    const float angle = static_cast<float>(first + i) * kSixteenth;
    shots.push_back({at.launch, at.position + Vec2{std::sin(angle), std::cos(angle) / 2} * kCellDiagonal});
  }
  return shots;
}

Shots parallel(std::string_view params, const SpawnContext& at) {
  const auto [givenCount, givenSpacing] = integerPair(params).value_or(std::pair{0, 0});
  // A count of 0, or params without a comma, means 3 shots; a negative count gives none.
  const int count = givenCount == 0 ? 3 : std::min(givenCount, kMaxParallelShots);
  const float spacing = givenSpacing == 0 ? kCellDiagonal : static_cast<float>(givenSpacing);
  const float angle = static_cast<float>(aimOf16(at)) * kSixteenth;
  Shots shots;
  for (int i = 0; i < count; ++i) {
    // Spreads the shots evenly about the middle: 4 shots with spacing 40 lie at -60, -20, 20 and
    // 60.
    const float aside = spacing * static_cast<float>(2 * i - (count - 1)) / 2;
    const Vec2 offset = Vec2{std::cos(angle), -std::sin(angle)} * aside;
    // Launch and target get the same offset at right angles to the aim, which keeps the paths
    // parallel.
    shots.push_back({at.launch + offset, at.target + offset});
  }
  return shots;
}

SpawnShot dropOnTarget(std::string_view params, const SpawnContext& at) {
  const EffectHost& host = EffectHost::get();
  const Node* entity = at.targetId >= 1 && host.findCharacter ? host.findCharacter(at.targetId) : nullptr;
  // Prefers where the character stands now over the stored target, provided it still has a parent
  // node.
  const Vec2 ground = entity && entity->parent() ? entity->position() : at.target;
  const int height = leadingInteger(params);
  // Falls straight down: the start differs from the ground point only in height, which is 400
  // unless `params` begins with a positive number.
  return {ground + Vec2{0, height > 0 ? static_cast<float>(height) : kDropHeight}, ground};
}

}  // namespace

Shots spawnShots(SpawnPattern pattern, std::string_view params, const SpawnContext& at) {
  using enum SpawnPattern;
  // Measured along the way already covered, from launch to the current position, not towards the
  // target.
  const int ahead = directionOf8(at.position.x - at.launch.x, at.position.y - at.launch.y);
  switch (pattern) {
    case RingAtTarget:
    case Grid2x2:
    case Grid3x3:
    case Grid5x5: return aroundTarget(pattern, at);
    case OrbitSparks:
      // A quarter turn ahead of the phase is the direction in which an Orbit effect is moving, so
      // each spark flies on along its path. At the end 16 sparks go out in all directions.
      return at.ending ? outwards(at.position, 0, 16) : outwards(at.position, at.phase + kPi / 2, 1);
    case ThreeWays: return outwards(at.position, static_cast<float>(std::rand() % 360) * kPi / 180, 3);
    case LineOf2: return line(2, at);
    case LineOf3: return line(3, at);
    case LineOf4: return line(4, at);
    case LineOf5: return line(5, at);
    case NearbyWide: return {inPlace(at.position + jitter(64))};
    case NearbyClose: return {inPlace(at.position + jitter(32))};
    case BesideLaunch: return {inPlace(at.launch + cellStep(ahead - 1))};
    case CellAhead: return toCells({ahead}, at);
    case CellToTheRight: return toCells({ahead + 2}, at);
    case ThreeCellsAhead: return toCells({ahead - 1, ahead, ahead + 1}, at);
    case CellsAround: return toCells({0, 1, 2, 3, 4, 5, 6, 7}, at);
    case AllEntities: return toEntities(false, at);
    case EntitiesAhead: return toEntities(true, at);
    case Fan: return fan(params, at);
    case Parallel: return parallel(params, at);
    case Direct: return {{at.launch, at.target}};
  }
  // Reached by every pattern value without a case above.
  if (at.dropsFromAbove) return {dropOnTarget(params, at)};
  const auto [right, down] = integerPair(params).value_or(std::pair{0, 0});
  // Params "32,16" aim 32 to the right of the target and 16 below it; without a pair the shot goes
  // to the target itself.
  return {{at.launch, at.target + Vec2{static_cast<float>(right), static_cast<float>(-down)}}};
}
