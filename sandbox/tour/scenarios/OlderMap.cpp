// Walking about in the older game: round obstacles, by the maps, and into the next map.
#include "legacy/game/KgameWorld.h"
#include "sandbox/tour/OlderSteps.h"
#include "world/map/FaceBook_link.h"
#include "world/map/KScenePlaceC.h"
#include "world/shell/Globals.h"

namespace tour {
namespace {

void enter(Player& player) {
  older::logIn(player, "veteran");
  player.tap(older::kConfirm);
  player.waitUntil("in the world", [] { return g_ScenePlace->isPaint(); });
}

struct Place {
  int map = 0, x = 0, y = 0;
};
Place where() {
  Place place;
  g_ScenePlace->GetSceneFocus(place.map, place.x, place.y);
  return place;
}
bool isNear(Place place, int x, int y) { return std::abs(place.x - x) < 100 && std::abs(place.y - y) < 100; }

void walk(Player& player) {
  enter(player);
  player.checkpoint("town", "Phượng Hoàng thành");
  const Place start = where();
  // Behind the inn, whose walls are in the way.
  const int x = start.x - 6 * 64, y = start.y - 9 * 64;
  player.check("finds a way", g_fp->goTo(x, y));
  player.checkSoon("behind a house", [x, y] { return isNear(where(), x, y); });
  player.picture("behind a house");
  g_GameWorld->openMaxMap();
  player.see("place");
  player.picture("map");
}

const Scenario kMap{610, "older-map", {{.play = walk, .game = Game::Older}}};

}  // namespace
}  // namespace tour
