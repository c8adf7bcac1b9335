#pragma once
// The events of the realm itself. Those about items, combat and so on are declared in the headers of world/.
#include "sandbox/realm/Event.h"
#include "sandbox/realm/World.h"

namespace realm {

// The order in which an entering client is told things; pass one to `when(events::entered, ...)`. A function
// that names none runs at Services, when the client has the map, the character, items, skills and keys.
namespace entry {
enum Order {
  Time = -100,
  Prepare = -90,
  Map = -80,
  Character = -70,
  Items = -60,
  Skills = -50,
  Keys = -40,
  Ready = -30,
  Services = 0
};
}

// The order at the start; pass one to `when(events::started, ...)`. At Services all characters exist.
namespace start {
enum Order { Data = -30, Npcs = -20, Characters = -10, Services = 0 };
}

namespace events {

inline constinit Event<World&> started;
inline constinit Event<World&> tick;                // every World::kTick
inline constinit Event<Player&> everySecond;        // for each player in the game, bots included
inline constinit Event<World&, Session&> admitted;  // the gateway has accepted the ticket

// Around each request of a client and each command. `step` is its name; a command has no session.
struct Cause {
  std::string step;
  const Session* session = nullptr;
  std::string bytes = {};
};
inline constinit Event<World&> handling;
inline constinit Event<World&, const Cause&> handled;

// A character was created, by a client (as a Beginner) or by the realm. It is not in the game yet.
inline constinit Event<Player&, Preset> created;
// A character of that name was deleted: it leaves groups and lists.
inline constinit Event<World&, const std::string&> deleted;
// Whether the sample lists somebody of that name who is no character. No new character may have it.
inline constinit Hook<World&, const std::string&> listsName;
inline constinit Event<Player&> entered;    // also for bots
inline constinit Event<Player&> mapLoaded;  // after entering and after each map change
inline constinit Event<Player&> leaving;

}  // namespace events
}  // namespace realm
