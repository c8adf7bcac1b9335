#pragma once
#include "sandbox/realm/Event.h"
#include "sandbox/realm/world/Maps.h"

namespace realm {

// Moves the player to the walkable cell nearest to `cell`, on the same map or another.
void teleport(Player&, const Map&, Cell cell);
void teleportToTown(Player&);

namespace events {
inline constinit Event<Player&> moved;       // after each accepted step
inline constinit Event<Player&> mapChanged;  // after each teleport; events::mapLoaded follows
}  // namespace events

}  // namespace realm
