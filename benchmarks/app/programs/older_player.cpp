// The older game with a player in front of it, every frame rendered. It logs in to the realm of REALM_HOME,
// and then plays a round for each line of its input.
#include <cstdio>
#include <iostream>

#include "engine/backend/sdl/Program.h"
#include "engine/backend/sdl/Tour.h"
#include "older/app/OlderApplication.h"
#include "older/windows/EveryDialog.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/shell/Globals.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderTemplates.h"
#include "sandbox/tour/OlderSteps.h"

namespace {

using namespace tour;
using tour::Player;  // not the world's

constexpr char kName[] = "PhongVân";

// "waiting" also tells the other side that the previous round is done. It must be flushed: output
// to a socket is buffered, and both sides would wait for each other. The content of the line read
// doesn't matter; the end of input ends the rounds.
bool isAskedForRound() {
  std::puts("waiting");
  std::fflush(stdout);
  std::string line;
  return !std::getline(std::cin, line).fail();
}

void travel(Player& player, int map, int column, int row) {
  const realm::OlderPlace place = realm::olderPlaceOf(map, {column, row});
  player.tell(textf("older-place %s %d %d %d", kName, map, place.x, place.y));
  // True at once if the player is on that map already, so playRound changes between two maps.
  player.waitUntil("the map changes", [map] { return SubWorld->m_SubWorldID == map; });
  player.input.wait(0.5f);
}

void fight(Player& player) {
  // The answer is the boar's id as text. If it is no number, stoul throws, and main's handler ends
  // the evening.
  const auto id = static_cast<uint32_t>(
      std::stoul(player.tell(textf("older-spawn %s %d 90 20", kName, realm::olderTemplate::kBoar))));
  player.waitUntil("the boar appears", [id] { return NpcSet->SearchID(id) > 0; });
  // The condition acts as well: each check attacks and waits 0.2 s. The slot is looked up afresh
  // and tested before it is used as an index, because the boar may be gone by then.
  player.waitUntil("the boar dies", [&] {
    player.tap("attack");
    player.input.wait(0.2f);
    const int slot = NpcSet->SearchID(id);
    return slot <= 0 || Npc[slot].m_Doing == Doing::kDeath;
  });
}

void playRound(Player& player) {
  travel(player, realm::kOlderField, 29, 62);
  fight(player);
  travel(player, realm::kOlderTown, 45, 54);
  for (const DialogCase& dialog : everyDialog()) {
    dialog.open(*g_GameWorld);
    // Leaves the dialog open long enough to be drawn before it is closed.
    player.input.wait(0.05f);
    g_GameWorld->close(dialog.slot);
  }
  player.input.wait(0.5f);
}

}  // namespace

int main() {
  const char* const realmHome = std::getenv("REALM_HOME");
  if (!realmHome) return 2;
  OlderApplication game(OlderApplication::Edition::Vietnamese);
  return runTour(game, "", [&](engine::Tour& input) {
    engine::sdl::Program::running()->setRendering(true);
    tour::Player player(input, {}, realmHome);
    try {
      older::enterWorld(player);
      // Lets the town settle before the first "waiting", after which the benchmark reads the
      // memory.
      player.input.wait(3);
      while (isAskedForRound()) playRound(player);
    } catch (const std::exception& problem) {
      std::fprintf(stderr, "%s\n", problem.what());
    }
  });
}
