/*
 * Answers questions of hostility from a PlayerRelation and, for two of them, the number of the PK
 * mode; no state is kept. Permission to attack depends on the mode first, while being an enemy
 * builds on that permission and adds outlaws and foreigners.
 */
#include "scene/PkRules.h"

#include "protocol/Combat.h"

namespace {

constexpr uint32_t kKillerBit = 1u << 16;
constexpr int kOutlawAbove = 180;

// The low 16 bits are read as a signed number: 181 is an outlaw, 180 isn't, and 0xFFFF is -1 and
// isn't either. The bit above them decides by itself.
bool isOutlaw(const PlayerRelation& other) {
  return (other.goodness & kKillerBit) != 0 || static_cast<int16_t>(other.goodness) > kOutlawAbove;
}

// A country of 0 is unknown and makes nobody a foreigner here, unlike the plain comparison in
// mayAttackPlayer.
bool isKnownForeigner(const PlayerRelation& other) {
  return other.ownCountry != 0 && other.country != 0 && other.country != other.ownCountry;
}

bool isMode(int pkMode, PkAttackMode mode) { return pkMode == static_cast<int>(mode); }

}  // namespace

bool mayAttackPlayer(int pkMode, const PlayerRelation& other) {
  if (pkMode > static_cast<int>(PkAttackMode::Ally)) return true;
  const bool otherCountry = other.country != other.ownCountry;
  switch (static_cast<PkAttackMode>(pkMode)) {
    case PkAttackMode::Peace: return false;
    case PkAttackMode::All: return true;
    case PkAttackMode::Team: return !other.inOwnParty;
    case PkAttackMode::Union: return !other.inOwnUnion;
    case PkAttackMode::Sept: return !other.inOwnSept;
    case PkAttackMode::Country: return otherCountry && !other.allyAtWar;
    case PkAttackMode::Good: return isKnownForeigner(other) || isOutlaw(other);
    case PkAttackMode::Ally: return otherCountry && !other.ofAllyCountry;
  }
  return true;
}

bool countsAsEnemy(int pkMode, const PlayerRelation& other) {
  if (mayAttackPlayer(pkMode, other) || isOutlaw(other)) return true;
  if (isKnownForeigner(other) && !other.allyAtWar) return true;
  const bool byCountry = isMode(pkMode, PkAttackMode::Country) || isMode(pkMode, PkAttackMode::Ally);
  return byCountry && other.country != other.ownCountry;
}

bool isOpponentInAnyMode(const PlayerRelation& other) {
  if (other.inOwnParty || other.inOwnUnion || other.inOwnSept) return false;
  return isOutlaw(other) || (isKnownForeigner(other) && !other.ofAllyCountry);
}
