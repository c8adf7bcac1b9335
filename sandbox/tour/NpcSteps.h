#pragma once
// Quick ways to an NPC's options, for scenarios that are about something else than walking there.
#include <initializer_list>

#include "sandbox/tour/Steps.h"

namespace tour {

void goToNpc(Player&, uint32_t npcId, const std::string& name);  // the realm puts the character there
// Opens the dialogue of an NPC in sight anew and follows the options.
void askNpc(Player&, uint32_t npcId, std::initializer_list<const char*> options);

}  // namespace tour
