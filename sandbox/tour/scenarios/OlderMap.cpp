// Walking about in the older game: behind a house, by the map's window, and into the next map and back.
#include "older/windows/game/KgameWorld.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/shell/Globals.h"
#include "sandbox/data/OlderMapPlace.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Sends the character to chosen cells of the map and then polls the scene's focus until he has
// arrived. One play stays in town, first through the pathfinder and then through the map window's
// own fields; the other leaves the town and returns. goTo reports just whether a way was found, so
// arrival is a separate check through isAt or the map number.
constexpr SampleMap::Cell kBehindInn{38, 43}, kMarket{45, 70}, kRoadBeyondGate{45, 104}, kNorthExit{44, 23};

struct Place {
  int map = 0, x = 0, y = 0;
};
Place where() {
  Place place;
  g_ScenePlace->GetSceneFocus(place.map, place.x, place.y);
  return place;
}
constexpr int kCoordinate = 512;  // a step of those that the player reads
// Compares each axis by itself, so the accepted area is a square with its border left out. The map
// number isn't compared.
bool isAt(SampleMap::Cell cell, int near = 3 * OlderMapPlace::kCell) {
  const OlderMapPlace goal = OlderMapPlace::of(cell);
  return std::abs(where().x - goal.x) < near && std::abs(where().y - goal.y) < near;
}
bool goTo(SampleMap::Cell cell) {
  const OlderMapPlace goal = OlderMapPlace::of(cell);
  return g_fp->goTo(goal.x, goal.y);
}

void walk(Player& player) {
  player.see("Phượng Hoàng thành");
  player.check("finds a way round the inn", goTo(kBehindInn));
  player.checkSoon("stands behind the inn", [] { return isAt(kBehindInn); });
  player.picture("behind the inn");

  player.waitUntil("the way has ended", [] { return !g_fp->isFollowing(); });  // else the map refuses
  g_GameWorld->openMaxMap();
  // The window takes whole coordinates, so the division drops up to 255 in x and up to 511 in y.
  // Both are below kCoordinate, which is why the arrival below is checked with that wider
  // distance.
  const OlderMapPlace market = OlderMapPlace::of(kMarket);
  player.fill("place", textf("%d/%d", market.x / 256, market.y / 512));
  player.tap("go");
  player.checkpoint("map", "Quảng trường");
  player.tap("close");
  player.checkSoon("ran to the place on the map", [] { return isAt(kMarket, kCoordinate); });
  g_GameWorld->caveCallback(nullptr);
  player.see("close");
  player.picture("the whole world");
  player.tap("close");
}

void changeMap(Player& player) {
  // Read before setting out: both later checks compare with this number, first for a difference
  // and then for equality.
  const int town = where().map;
  player.check("finds a way beyond the gate", goTo(kRoadBeyondGate));
  player.checkSoon("left the town", [town] { return where().map != town; });
  player.checkpoint("the fields in the south", "Nam Giao");
  goTo(kNorthExit);
  player.checkSoon("came back", [town] { return where().map == town; });
  player.checkpoint("in town again", "Phượng Hoàng thành");
}

const Scenario kMap{610, "older-map", {older::inTown(walk), older::inTown(changeMap)}};

}  // namespace
}  // namespace tour
