#pragma once
#include "sandbox/realm/Event.h"
#include "sandbox/realm/older/OlderWorld.h"

namespace realm {

// From the beginning of a blow until the client shows it.
constexpr auto kBlowLands = std::chrono::milliseconds(650);

// Takes life from the target and tells those who see it. It may die; a monster is then gone, and a new one
// comes some seconds later. `by` may be null.
void wound(OlderFigure& target, int damage, OlderFigure* by);
void landBlow(OlderFigure& target, int damage, OlderFigure& by);  // less what armor and resistances keep off
void heal(OlderPlayer&, int life, int mana);
bool areEnemies(const OlderPlayer&, const OlderPlayer&);  // by a declared enmity or by their modes and camps

namespace events::older {
inline constinit Event<OlderNpc&, OlderPlayer*> killed;  // the killer may be null
inline constinit Event<OlderPlayer&, OlderFigure*> died;
}  // namespace events::older

}  // namespace realm
