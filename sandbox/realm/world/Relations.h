#pragma once
#include "sandbox/realm/World.h"

namespace realm {

// Whether the player has put the other on his black list: private lines, requests and invitations from there
// don't reach him.
bool hasBlocked(const Player&, const Player& other);
void updateInRelations(Player&);  // others see his guild and country in their lists

}  // namespace realm
