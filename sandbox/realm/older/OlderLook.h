#pragma once
// What clients are told about figures and about their own character.
#include "protocol/older/Entry.h"
#include "protocol/older/Figures.h"
#include "sandbox/realm/older/OlderWorld.h"

namespace realm {

void showFigure(OlderPlayer& onlooker, const OlderFigure&);  // it appears, or its values are renewed
void hideFigure(OlderPlayer& onlooker, uint32_t id);
bool isInView(const OlderPlayer&, const OlderFigure&);
// In the three by three regions around it. The client keeps nothing beyond.
bool isBeside(const OlderPlace&, const OlderPlace&);

int withBonus(const OlderWorld&, int value);  // what players are told of their life and mana
void sendVitals(OlderPlayer&);             // life, stamina and mana; the client needs them every few seconds
void sendState(OlderPlayer&);              // speed, looks and fight mode, to the player and all who see it
void sendFigureState(const OlderFigure&);  // life, name and place, to the same

PlayerState stateOf(const OlderPlayer&);

// In town nobody can fight.
bool isPeaceful(const OlderPlace&);

}  // namespace realm
