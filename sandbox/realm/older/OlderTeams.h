#pragma once
#include <vector>

#include "sandbox/realm/older/OlderWorld.h"

namespace realm {

// The members of his team on the same map, himself included. They share experience, tasks and loot.
std::vector<OlderPlayer*> companionsOnMap(OlderPlayer&);
bool areTeammates(const OlderPlayer&, uint32_t other);
int teamNumber(const OlderPlayer&);  // -1: none

}  // namespace realm
