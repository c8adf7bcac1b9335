#pragma once
// The states of a figure: buffs, and those of model/States.h such as riding and sitting.
#include "model/States.h"
#include "protocol/MapScreen.h"
#include "sandbox/realm/World.h"

namespace realm {

// Both tell the player and the onlookers. Without a duration the state lasts until it is removed or the
// player leaves.
void addState(Figure&, uint16_t state, std::chrono::seconds duration = {});
void removeState(Figure&, uint16_t state);

// The figure's states and how long they last. Of a player's own, only those that end by themselves.
void sendStates(Player& viewer, const Figure&);

inline constexpr uint32_t kRidingLevel = 30;
void setRiding(Player&, bool riding);  // on `Character::mount`

inline MapEntityType entityTypeOf(const Figure& figure) {
  return figure.isPlayer() ? MapEntityType::Character : MapEntityType::Npc;
}

}  // namespace realm
