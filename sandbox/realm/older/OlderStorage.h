#pragma once
#include "sandbox/realm/older/OlderWorld.h"

namespace realm {

// From this level on, a player has every box that extends the storage, and a companion's bag.
inline constexpr int kBoxLevel = 80;
inline bool hasBoxes(const OlderPlayer& player) { return player.level >= kBoxLevel; }

}  // namespace realm
