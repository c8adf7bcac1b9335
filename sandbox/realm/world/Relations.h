#pragma once
#include "sandbox/realm/World.h"

namespace realm {

// Whether the character has put the other on his black list: private lines, requests and invitations from
// there don't reach him.
bool hasBlocked(Character&, const Player& other);
inline bool hasBlocked(const Player& player, const Player& other) {
  return hasBlocked(player.character, other);
}
void updateInRelations(Player&);  // others see his guild and country in their lists

}  // namespace realm
