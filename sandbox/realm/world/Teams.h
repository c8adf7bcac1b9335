#pragma once
// What the members of a team share while they are on the same map. The team itself is in services/Teams.cpp.
#include "sandbox/realm/World.h"

namespace realm {

std::vector<Player*> companionsOnMap(Player&);  // with himself
void shareExperience(Player& killer, uint32_t amount);
uint32_t lootOwnerId(Player& killer);  // whose turn it is, if the team takes turns
bool mayTakeLootOf(const Player&, uint32_t ownerId);

}  // namespace realm
