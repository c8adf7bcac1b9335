#pragma once
// The events of the older game, for `when`.
#include "sandbox/realm/Event.h"
#include "sandbox/realm/older/OlderWorld.h"

namespace realm {

// The order in which an entering client is told things; pass one to `when(events::older::entered, ...)`. The
// client needs the map before its figure, and its figure before all else.
namespace olderEntry {
enum Order {
  Map = -90,
  Figure = -80,
  Character = -70,
  State = -60,
  Skills = -50,
  Values = -40,
  Items = -30,
  Position = -20,
  End = -10,
  Services = 0
};
}

namespace events::older {

inline constinit Event<OlderWorld&> started;           // the order is that of `start`
inline constinit Event<OlderWorld&> tick;              // every World::kTick
inline constinit Event<OlderPlayer&> everySecond;      // for each player in the game, bots included
inline constinit Event<OlderPlayer&, Preset> created;  // the character is not in the game yet
inline constinit Event<OlderWorld&, const std::string&> deleted;  // a character of that name
inline constinit Event<OlderPlayer&> entered;                     // also for bots
inline constinit Event<OlderPlayer&> changedMap;  // the client has forgotten all other figures
inline constinit Event<OlderPlayer&> leaving;

}  // namespace events::older
}  // namespace realm
