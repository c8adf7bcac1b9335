// Who is whose friend or foe.
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

// Answers how one character regards another. GenRelationTable works out each pair of kinds and
// camps in advance through GenOneRelation, and GetRelation reads the result, so the table must be
// filled before the first question. When the local player is one of the two, ofPlayer is asked
// first, and the table serves only if that leaves the matter open. An enemy from the table still
// has to pass enemies, which looks at the fight modes and PK flags of the moment.
constexpr int kKinds = 6, kCamps = 9;
constexpr int kFriendly = 0, kWar = 4, kOutlaws = 5, kNeutral = 6;  // camps

// Two that are enemies by their camps fight only as far as their fight modes allow.
int enemies(const KNpc& a, const KNpc& b) {
  const bool playerA = a.m_Kind == NpcKind::kPlayer, playerB = b.m_Kind == NpcKind::kPlayer;
  bool fight = true;
  if (playerA && b.m_Kind == NpcKind::kMonster) {
    fight = a.m_FightMode;
  } else if (playerB && a.m_Kind == NpcKind::kMonster) {
    fight = b.m_FightMode;
  } else if (playerA && playerB) {
    const bool oneKills = a.m_PKFlag == PkMode::kKill || b.m_PKFlag == PkMode::kKill;
    const bool bothWant = a.m_PKFlag != PkMode::kPeace && b.m_PKFlag != PkMode::kPeace;
    // A killer needs the value 1 in both fight modes, while two who are both not peaceful need
    // only nonzero ones. With modes 1 and 2, a killer and a peaceful player do not fight, but a
    // killer and a player in group mode do.
    fight = (oneKills && a.m_FightMode == 1 && b.m_FightMode == 1) ||
            (bothWant && a.m_FightMode && b.m_FightMode);
  }
  return fight ? Relation::kEnemy : Relation::kNone;
}

// What the local player's duels, groups and PK state decide about `other`. `looking`: the player
// looks at the other, else the other at the player.
constexpr int kUndecided = 0;
int ofPlayer(const KNpc& own, const KNpc& other, bool looking) {
  const KPlayerPK& pk = Player[1].m_cPK;
  if (isGone(other)) return Relation::kNone;
  if (pk.isOpponent(other.m_ID)) return Relation::kEnemy;

  const int ownMode = pk.GetNormalPKState();
  const bool player = other.m_Kind == NpcKind::kPlayer;
  const bool bothFight = own.m_FightMode && other.m_FightMode;
  // Camp 0 counts as no camp here: 1 and 2 differ, 0 and 5 do not.
  const bool otherCamp = own.m_CurrentCamp && other.m_CurrentCamp && own.m_CurrentCamp != other.m_CurrentCamp;
  // A killer sees an enemy even in a peaceful player, who sees none in him.
  const bool oneKills =
      ownMode == PkMode::kKill || (other.m_PKFlag == PkMode::kKill && (ownMode != PkMode::kPeace) == looking);
  if (player && oneKills && bothFight && otherCamp) return Relation::kEnemy;
  // A negative group means none; without that test two characters with the same negative value
  // would become allies.
  if (own.m_AllyGroupId >= 0 && own.m_AllyGroupId == other.m_AllyGroupId) return Relation::kAlly;
  if (player && ownMode == PkMode::kGroups && other.m_PKFlag == PkMode::kGroups) {
    const bool sameGroup = own.m_PKGroupId == other.m_PKGroupId;
    if (!bothFight) return sameGroup ? Relation::kAlly : Relation::kNone;
    if (!sameGroup) return Relation::kEnemy;
    return own.m_CurrentCamp == other.m_CurrentCamp ? Relation::kAlly : Relation::kNone;
  }
  return kUndecided;
}

}  // namespace

// The first rule that applies holds.
int KNpcSet::GenOneRelation(int kind1, int kind2, int camp1, int camp2) {
  using namespace NpcKind;
  const auto isPlayers = [](int kind) { return kind == kPlayer || kind == kCompanion; };
  const bool differ = camp1 != camp2;
  const auto eitherCamp = [&](int camp) { return camp1 == camp || camp2 == camp; };
  if (kind1 == kDialog || kind2 == kDialog) return Relation::kDialog;
  // Comes before the rule for the neutral camp, so the table makes a player of camp 6 and a
  // monster of camp 1 enemies.
  if (differ && ((isPlayers(kind1) && kind2 == kMonster) || (kind1 == kMonster && isPlayers(kind2))))
    return Relation::kEnemy;
  if ((kind1 == kMonster && kind2 == kCompanion) || (kind1 == kCompanion && kind2 == kMonster))
    return Relation::kEnemy;
  if (differ && kind1 == kCompanion && kind2 == kCompanion) return Relation::kEnemy;
  if (kind1 > kDialog || kind2 > kDialog || eitherCamp(kNeutral)) return Relation::kNone;
  // Two players of camps 0 and 3 are allies, of camps 0 and 5 enemies.
  if (eitherCamp(kFriendly)) return eitherCamp(kOutlaws) ? Relation::kEnemy : Relation::kAlly;
  // Makes even two players of the same camp 4 enemies, whom the last line would turn into allies.
  if (kind1 == kPlayer && kind2 == kPlayer && eitherCamp(kWar)) return Relation::kEnemy;
  return differ ? Relation::kEnemy : Relation::kAlly;
}

int KNpcSet::GenRelationTable() {
  for (size_t kind1 = 0; kind1 < kKinds; ++kind1)
    for (size_t kind2 = 0; kind2 < kKinds; ++kind2)
      for (size_t camp1 = 0; camp1 < kCamps; ++camp1)
        for (size_t camp2 = 0; camp2 < kCamps; ++camp2)
          m_RelationTable[kind1][kind2][camp1][camp2] =
              static_cast<uint8_t>(GenOneRelation(static_cast<int>(kind1), static_cast<int>(kind2),
                                                  static_cast<int>(camp1), static_cast<int>(camp2)));
  return 1;
}

int KNpcSet::GetRelation(int a, int b) const {
  if (!Npc->isSlot(a) || !Npc->isSlot(b)) return Relation::kNone;
  if (a == b) return Relation::kSelf;
  const KNpc &first = Npc[a], &second = Npc[b];
  // Kind and camp become array indices below, so values out of range must stop here. A neutral
  // monster stops here too, since the table would make it an enemy of a player of another camp.
  for (const KNpc* npc : {&first, &second})
    if (npc->m_ClientOnly || npc->m_Kind < 0 || npc->m_Kind >= kKinds || npc->m_CurrentCamp < 0 ||
        npc->m_CurrentCamp >= kCamps || (npc->m_Kind == NpcKind::kMonster && npc->m_CurrentCamp == kNeutral))
      return Relation::kNone;

  const int player = Player[1].m_nNpcIndex;
  if (a == player || b == player) {
    const int decided = a == player ? ofPlayer(first, second, true) : ofPlayer(second, first, false);
    if (decided != kUndecided) return decided;
  } else if (isGone(first) || isGone(second)) {
    return Relation::kNone;
  }
  const int relation =
      m_RelationTable[static_cast<size_t>(first.m_Kind)][static_cast<size_t>(second.m_Kind)]
                     [static_cast<size_t>(first.m_CurrentCamp)][static_cast<size_t>(second.m_CurrentCamp)];
  return relation == Relation::kEnemy ? enemies(first, second) : relation;
}
