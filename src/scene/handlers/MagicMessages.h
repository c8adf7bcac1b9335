#pragma once
// Command 18: hands casts, hits and their results to the entities that they concern.
#include "protocol/Combat.h"
#include "scene/handlers/Handlers.h"

// Lets the attacker show its attack. Attacks by or on the player and the player's pet are reported otherwise.
bool ConvertOtherMagicAttackCmd(const stRTOtherMagicUserCmd&);
