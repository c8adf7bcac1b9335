#pragma once
// The values of a character's horse, and the animals that walk behind a player.
#include <optional>

#include "protocol/Mounts.h"
#include "sandbox/realm/World.h"

namespace realm {

std::optional<t_HorseData> horseOf(const Player&);  // none: `Character::mount` is 0

// Puts an NPC beside the player that follows from now on, also to other maps. A player has one follower of
// each CompanionKind; the NPC id 0 removes it.
void setFollower(Player&, int kind, uint32_t npcId);

}  // namespace realm
