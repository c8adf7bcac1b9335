// Walking, running, jumping, sitting and riding. The client names a goal, up to once a frame; the realm moves
// the figure there by itself.
#include <climits>
#include <cmath>

#include "protocol/older/Requests.h"
#include "protocol/older/Scripts.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderSkills.h"

namespace realm {
namespace {

constexpr int kJump = 20;              // map units a tick of the client
constexpr uint16_t kCannotRide = 33;   // a ServerText
constexpr double kTicksPerTick = 1.8;  // ticks of the client in one of the realm
constexpr int kFarthest = 1500;        // of one goal
constexpr int kStep = 16;              // between the places that are looked at for obstacles
constexpr Saved<bool> kRides{"rides"};
constexpr Unsaved<OlderPlace> kEarlierPlace;  // a second ago

// The client goes round a small obstacle, and stops at a large one, such as a river.
bool canGoRound(const OlderPlayer& player, const OlderPlace& goal) {
  constexpr int kDetour = 6;  // cells
  const Map& map = olderMap(player.world.base, goal.map);
  const Cell from = map.nearestWalkable(cellOf(player.place)), to = map.nearestWalkable(cellOf(goal));
  const int straight = std::max(std::abs(from.x - to.x), std::abs(from.y - to.y));
  const auto path = map.findPath(from, to);
  return !path.empty() && std::ssize(path) <= straight + kDetour;
}

// For the client, roads go on behind the exits. The realm has no map there: the goal is then the exit itself.
OlderPlace onMap(World& world, const OlderPlace& goal) {
  const Map& map = olderMap(world, goal.map);
  const Cell cell = cellOf(goal);
  if (!map.isRoadBesideDrawing(cell.x, cell.y)) return goal;
  OlderPlace nearest = goal;
  int least = INT_MAX;
  for (const SampleMap::Exit& exit : map.exits) {
    const SampleMap::Area& area = exit.area;
    const OlderPlace place = olderPlaceOf(goal.map, {std::clamp(cell.x, area.x, area.x + area.width - 1),
                                                     std::clamp(cell.y, area.y, area.y + area.height - 1)});
    if (distance(goal, place) >= least) continue;
    least = distance(goal, place);
    nearest = place;
  }
  return nearest;
}

// Where the client stops on the way to the goal.
OlderPlace reachable(const OlderPlayer& player, const OlderPlace& wanted) {
  World& world = player.world.base;
  const OlderPlace goal = onMap(world, wanted), &from = player.place;
  if (!isWalkable(world, from)) return goal;  // he must be able to leave an obstacle
  OlderPlace last = from;
  const int steps = distance(from, goal) / kStep + 1;
  for (int step = 1; step <= steps; ++step) {
    const OlderPlace place{from.map, from.x + (goal.x - from.x) * step / steps,
                           from.y + (goal.y - from.y) * step / steps};
    if (!isWalkable(world, place)) return isWalkable(world, goal) && canGoRound(player, goal) ? goal : last;
    last = place;
  }
  return goal;
}

// On a slow line the client sent it before the realm moved him to another place.
bool isLate(const OlderPlayer& player, const OlderPlace& wanted) {
  constexpr int kFar = 256;  // the client corrects less by itself
  const OlderPlace from{wanted.map, player.movedFrom.x, player.movedFrom.y};
  return Clock::now() < player.moved + 1s && distance(from, player.place) > kFar &&
         distance(from, wanted) < distance(player.place, wanted);
}

void standUp(OlderPlayer& player) {
  player.doing = OlderFigure::Stands;
  player.goal = player.place;
  player.world.sendToOnlookers(player,
                               FigureStands{.npc = player.id, .x = player.place.x, .y = player.place.y});
}

template <class Echo>
void go(OlderPlayer& player, int x, int y, int speed) {
  const OlderPlace wanted{player.place.map, x, y};
  if (!player.isAlive()) return;
  if (distance(player.place, wanted) > kFarthest || isLate(player, wanted)) {
    if (player.doing == OlderFigure::Sits) standUp(player);  // his client has stood up for the way
    return;
  }
  const OlderPlace goal = reachable(player, wanted);
  player.doing = OlderFigure::Stands;
  player.goal = goal;
  player.speed = speed;
  player.world.sendToSelfAndOnlookers(player, Echo{.npc = player.id, .x = goal.x, .y = goal.y});
}

void jump(OlderPlayer& player, const Jump& request) { go<FigureJumps>(player, request.x, request.y, kJump); }

void sit(OlderPlayer& player, const Sit& request) {
  if (!player.isAlive()) return;  // he has died on the way
  if (!request.sits) return standUp(player);
  player.doing = OlderFigure::Sits;
  player.goal = player.place;
  player.world.sendToSelfAndOnlookers(player, FigureSits{.npc = player.id});
}

// The client asks for it when automatic play doesn't arrive.
void jumpTo(OlderPlayer& player, const Teleport& request) {
  const OlderPlace place{player.place.map, request.x, request.y};
  if (request.mapId == place.map && player.isAlive() && distance(player.place, place) <= kFarthest &&
      isWalkable(player.world.base, place))
    player.world.teleport(player, place);
}

// Who wears no horse stays on foot.
void ride(OlderPlayer& player, const Ride&) {
  const bool wasOnFoot = player.look.horse < 0;
  player.look.horse = wasOnFoot ? 0 : -1;
  olderBag::updateLook(player);
  kRides.of(player) = player.look.horse >= 0;
  sendState(player);
  if (wasOnFoot && player.look.horse < 0) player.send(ServerText{.number = kCannotRide});
}

void mountAgain(OlderPlayer& player) {
  if (!kRides.of(player)) return;
  player.look.horse = 0;
  olderBag::updateLook(player);
}

// The client holds a stunned figure, and a frozen one in every other tick.
void step(OlderFigure& figure) {
  if (figure.states & StateFlag::kStunned) return;
  const double x = figure.goal.x - figure.place.x, y = figure.goal.y - figure.place.y;
  const double left = std::hypot(x, y);
  const double reach = figure.speed * kTicksPerTick / (figure.states & StateFlag::kFrozen ? 2 : 1);
  if (left <= reach) {
    figure.place = figure.goal;
  } else {
    figure.place.x += static_cast<int>(std::lround(x * reach / left));
    figure.place.y += static_cast<int>(std::lround(y * reach / left));
  }
}

// After a pause of the line the client may be far ahead or have gone round an obstacle. It then moves its
// character to this place; a small difference it ignores.
void confirmPlace(OlderPlayer& player) {
  if (std::exchange(kEarlierPlace.of(player), player.place) == player.place)
    player.send(FigureStands{.npc = player.id, .x = player.place.x, .y = player.place.y});
}

void moveAll(OlderWorld& world) {
  for (OlderPlayer& player : world.players)
    if (player.isMoving()) step(player);
  for (OlderNpc& npc : world.npcs)
    if (npc.isMoving()) step(npc);
}

const Service kWalking{
    on<Walk>(Stage::OlderPlaying, "older-walk",
             [](OlderPlayer& player, const Walk& way) {
               go<FigureWalks>(player, way.x, way.y, speedOf(player).walk);
             }),
    on<Run>(Stage::OlderPlaying, "older-run",
            [](OlderPlayer& player, const Run& way) {
              go<FigureRuns>(player, way.x, way.y, speedOf(player).run);
            }),
    on<Jump>(Stage::OlderPlaying, "older-jump", jump),
    on<Sit>(Stage::OlderPlaying, "older-sit", sit),
    on<Teleport>(Stage::OlderPlaying, "older-teleport", jumpTo),
    on<Ride>(Stage::OlderPlaying, "older-ride", ride),
    when(events::older::tick, moveAll, -1),
    when(events::older::everySecond, confirmPlace),
    when(events::older::entered, mountAgain, olderEntry::Map),
};

}  // namespace
}  // namespace realm
