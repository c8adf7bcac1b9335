#pragma once
#include "sandbox/realm/older/OlderWorld.h"

namespace realm {

// Whether the player has put the other on his black list: private lines, requests and invitations from there
// don't reach him.
bool hasBlocked(const OlderPlayer&, const OlderPlayer& other);

}  // namespace realm
