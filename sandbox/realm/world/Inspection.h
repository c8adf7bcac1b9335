#pragma once
// Looking at a character.
#include "sandbox/realm/World.h"

namespace realm {

void sendCharacter(Player& viewer, const Player& shown);  // its values, worn items and horse

}  // namespace realm
