#pragma once
// Whom the player may attack under the chosen PK mode, and who counts as an enemy.
#include <cstdint>

// What the rules need to know about another player, as seen by the own character.
struct PlayerRelation {
  uint32_t ownCountry = 0, country = 0;  // 0: not known
  uint32_t goodness = 0;
  bool inOwnParty = false, inOwnUnion = false, inOwnSept = false;
  bool ofAllyCountry = false;
  bool allyAtWar = false;  // of the ally country, while a war goes on
};

bool mayAttackPlayer(int pkMode, const PlayerRelation&);
bool countsAsEnemy(int pkMode, const PlayerRelation&);
// An outlaw or foreigner, but no friend. Servers may allow blows at them in any mode.
bool isOpponentInAnyMode(const PlayerRelation&);
