/*
 * Holds a state and a text for each player: showSign stores them and sends them at once to him and
 * his onlookers, and a pass every second repeats them to the onlookers.
 */
#include "sandbox/realm/older/OlderSigns.h"

#include "protocol/older/Trades.h"
#include "sandbox/realm/Service.h"

namespace realm {
namespace {

struct Sign {
  uint8_t state = olderSign::kNone;
  std::string text;
};
constexpr Unsaved<Sign> kSign;

// Whoever has just come into sight doesn't know it yet.
void repeatSign(OlderPlayer& player) {
  const Sign& sign = kSign.of(player);
  if (sign.state != olderSign::kNone)
    player.world.sendToOnlookers(player, MenuStateChanged{.npc = player.id, .state = sign.state}, sign.text);
}

const Service kSigns{when(events::older::everySecond, repeatSign)};

}  // namespace

// The pass skips kNone, so this one message is what tells onlookers that a sign is gone.
void showSign(OlderPlayer& player, uint8_t state, const std::string& text) {
  kSign.of(player) = {state, text};
  player.world.sendToSelfAndOnlookers(player, MenuStateChanged{.npc = player.id, .state = state}, text);
}

uint8_t signOf(const OlderPlayer& player) { return kSign.of(player).state; }

}  // namespace realm
