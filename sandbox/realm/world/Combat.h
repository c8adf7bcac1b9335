#pragma once
#include "protocol/Combat.h"
#include "sandbox/realm/world/Npcs.h"

namespace realm {

Figure* findFigure(World&, uint32_t tempId);  // a player or an NPC

// Shows the hit to all who see the defender, takes the HP, and handles death with its loot and experience.
void hurt(Figure& defender, Figure& attacker, int damage, HitKind = HitKind::Hit,
          StrikeLevel = StrikeLevel::Normal);
void wound(Player&, int damage);  // without an attacker, as poison does; only mana comes back meanwhile
void kill(Player&);
void setPkMode(Player&, PkAttackMode);
void heal(Player&, int hp, int mp);  // with floating numbers

namespace events {
inline constinit Event<Npc&, Player& /*attacker*/> attacked;
inline constinit Event<Player&, Npc&> killed;    // a monster
inline constinit Event<Player&, Npc&> gathered;  // for each player who has helped and is still near
inline constinit Event<Player&, Player& /*killer*/> defeated;
inline constinit Event<Player&> died;
}  // namespace events

}  // namespace realm
