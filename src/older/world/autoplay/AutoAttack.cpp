// Fighting: which monster comes next, how to reach it, and hostile players.
#include <algorithm>
#include <cstdlib>
#include <utility>

#include "older/world/autoplay/AutoPlay.h"
#include "older/world/autoplay/KScenePlaceCVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/figures/OwnMoves.h"
#include "older/world/items/KFaction.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/ISkill.h"

namespace {

constexpr int kBossRadius = 800;  // map units in which it is left alone
constexpr int kNearest = 75;      // map units; with less reach he would run into his target
constexpr int kLagCalls = 180;    // of MHAttack that a target is left alone
constexpr int kMostVain = 100;    // blows or runs without damage

struct LagPlace {  // monsters that stand there can't be reached
  int map, x, y;
};
constexpr LagPlace MapLagNpc{124, 51'808, 104'064};

int between(const KNpc& a, const KNpc& b) { return KScenePlaceCVN::__distance(placeOf(a), placeOf(b)); }

// With bare hands it has to come closer.
int shortfall(const KNpc& own) { return own.GetCurActiveWeaponSkill() == 1 ? 50 : 0; }

POINT anchor(const KNpc& own) { return {own.m_OriginX, own.m_OriginY}; }

// 0 means that the skill sets no limit, and also that there is no active skill.
int horseLimit(const KNpc& own) {
  const ISkill* const skill = own.GetActiveSkill();
  return skill ? skill->GetHorseLimited() : 0;
}

}  // namespace

// One round of fighting, meant to be called over and over, since waiting times are counted in
// calls. It looks for hostile players, lets ProcessAttack deal with the current target, and
// searches for another monster only when IsLagTarget gives that target up.
void AutoPlay::MHAttack() {
  constexpr int kTooShort = 74, kFarSighted = 1000;
  const AutoOptions& options = *autoOptions;
  AutoState& state = *autoState;
  KNpc& own = Player[1].npc();
  if (own.m_Index < 1 || gameLayer().isSteering() || state.m_bDoingBuff || state.m_bDoingBuffNM) return;
  // kNearest is one more than kTooShort, so a radius that limitRadius has set is never replaced
  // here.
  if (own.m_AttackRadius <= kTooShort) own.m_AttackRadius = kFarSighted;
  // Each record runs out after kLagCalls rounds. Clearing it sets its id to 0, which marks it as
  // free.
  for (Lag& lag : m_lags) {
    if (lag.countdown) --lag.countdown;
    if (!lag.countdown) lag = {};
  }
  // Has to run before the checks below, because it may set or clear m_nEnemyIdx, the target and
  // the status.
  AutoDefence();
  const bool huntsMonsters = options.on(Auto::FightNpcCK);
  if (!huntsMonsters && !state.m_nEnemyIdx) {  // he goes on with his patrol
    const bool hasStruckBack = state.m_nStatus == AutoStatus::Fighting;
    if (hasStruckBack) own.m_TargetNpc = 0;
    if (hasStruckBack || state.m_nStatus == AutoStatus::Reached) state.m_nStatus = AutoStatus::Free;
  }
  // An enemy is fought even if he hunts no monsters. On the way to a chosen point he fights only
  // with the option for it; while Going or Fetching, not at all.
  if (!own.m_FightMode || (!huntsMonsters && !state.m_nEnemyIdx) || state.m_nStatus == AutoStatus::Going ||
      state.m_nStatus == AutoStatus::Fetching ||
      (state.m_nStatus == AutoStatus::Chosen && !options.on(Auto::DanhQuaiTrenDuongCK)))
    return;
  if (!own.m_TargetNpc) m_lastTargetId = 0;  // after a failed blow, or loot, he goes on with his monster
  ProcessAttack();
  // IsLagTarget is asked first even if he hunts no monsters, because it also drops targets and
  // keeps the counts.
  if (!IsLagTarget(own.m_TargetNpc) || !huntsMonsters) return;

  RefreshNpcs();
  // Too far from his point he takes no new monster, so that he isn't drawn further and further
  // away.
  POINT center = placeOf(own);
  if (staysAroundPoint() && KScenePlaceCVN::__distance(center, anchor(own)) >
                                std::max(options.number(Auto::PhamViMapEdit), kArrived))
    return;
  int range = options.number(Auto::RadiusEdit);
  // Beside a captain, the search is centred on the captain and uses the follow distance instead of
  // the search radius.
  if (options.on(Auto::TheoSauDTCK) && state.m_captainNpc && Npc[state.m_captainNpc].m_Index > 0) {
    center = placeOf(Npc[state.m_captainNpc]);
    range = options.number(Auto::KhoangCachTheoSauEdit) + kAroundCaptain;
  }
  if (state.m_nStatus == AutoStatus::Staying) range = std::min(range, 48);
  const int target = SearchNearestNpc(static_cast<int>(center.x), static_cast<int>(center.y), range);
  if (!target && state.m_nStatus == AutoStatus::Staying) return;  // it has only searched a small radius
  if (target > 0) {
    // The skill comes first, because mountForFight goes by the horse limit of the active skill.
    SetActiveSkill();
    mountForFight();
    state.m_nStatus = AutoStatus::Fighting;
    own.m_TargetNpc = target;
  } else if (!options.fightsAnywhere()) {
    state.m_nStatus = AutoStatus::Free;
  } else if (!own.m_RideHorse && own.m_Doing == Doing::kStand) {
    own::sit(own);
  }
}

// Near its captain, his place counts.
bool AutoPlay::staysAroundPoint() const {
  return !autoState->m_captainNpc && autoOptions->fightsAroundPoint();
}

// With a reach of 400, an option of 200 gives 200 and one of 50 gives 75. If the result would be 0
// or less, the radius stays as it is.
void AutoPlay::limitRadius(KNpc& own) {
  const int reach = own.m_AttackRadius;
  const int wanted =
      autoOptions->on(Auto::FightNearCK) ? std::min(autoOptions->number(Auto::FightNearEdit), reach) : reach;
  if (wanted > 0) own.m_AttackRadius = std::max(wanted, kNearest);
}

void AutoPlay::SetActiveSkill() {
  KNpc& own = Player[1].npc();
  own.SetActiveSkill(own.m_SkillList.FindSame(Player[1].m_nLeftSkill));
  limitRadius(own);
}

// A limit of 1 means on foot and 2 mounted, and it outranks the player's choice. In row 1 without
// a limit, 0 equals neither value, so he stays as he is. changeHorse is called only when his state
// has to change.
void AutoPlay::mountForFight() {
  const KNpc& npc = Player[1].npc();
  const bool rides = npc.m_RideHorse != 0;
  const int limit = horseLimit(npc);
  bool changes = !rides;                                  // fights mounted
  if (limit || autoOptions->isRow(Auto::HorseAuto, 1)) {  // as the skill needs it
    changes = limit == (rides ? 1 : 2);
  } else if (autoOptions->isRow(Auto::HorseAuto, 2)) {
    changes = rides;
  }
  if (changes) own::changeHorse();
}

// Handles the current target for one round: drops it if it is gone or no longer an enemy, changes
// it after too many vain tries, and otherwise runs up to it or strikes.
void AutoPlay::ProcessAttack() {
  AutoState& state = *autoState;
  KNpc& own = Player[1].npc();
  const int slot = own.m_TargetNpc;
  if (!slot) {
    // Changing the status to Chosen lets the text appear once after a fight instead of in each
    // round. It shows whole cells: x = 51808 and y = 104064 give 202/203.
    if (state.m_nStatus == AutoStatus::Fighting && staysAroundPoint()) {
      const AutoPoint& point = autoOptions->m_aroundPoint;
      const std::string text =
          textf("Auto Quanh điểm %d/%d - %s ", point.x / 256, point.y / 512, point.name.c_str());
      own.SetChatInfo("", text.c_str(), static_cast<int>(text.size()));
      state.m_nStatus = AutoStatus::Chosen;
    }
    return;
  }
  KNpc& target = Npc[slot];
  if (target.m_Index < 1 || isGone(target) || NpcSet->GetRelation(own.m_Index, slot) != Relation::kEnemy) {
    own.m_TargetNpc = 0;
    return;
  }
  // Searches around the monster itself, in the list that RefreshNpcs last made. If this monster
  // was the last one found, the search passes over it.
  if ((m_hits >= kMostVain || m_moves >= kMostVain) && target.m_Kind == NpcKind::kMonster) {
    const POINT at = placeOf(target);
    own.m_TargetNpc = SearchNearestNpc(static_cast<int>(at.x), static_cast<int>(at.y),
                                       autoOptions->number(Auto::RadiusEdit));
    m_hits = m_moves = 0;
    return;
  }
  const int distance = between(own, target);
  // With bare hands, a radius of 100 lets him strike only from 50 on.
  if (distance + shortfall(own) > own.m_AttackRadius) {
    approach(own, target, distance);
  } else {
    strike(own, target, slot);
  }
}

// Up to 80 % of what its attack reaches. If it doesn't arrive, that place may lie in an obstacle. Then it
// runs to the monster itself, since that way leads around the obstacle.
void AutoPlay::approach(KNpc& own, KNpc& target, int distance) {
  constexpr int kVainRuns = 20;
  // With a radius of 400 and a weapon, stop is 320 - 10 = 310. From x = 1000 to a target at 1500,
  // the goal is 1500 - 500 * 310 / 500 = 1190. After 20 vain runs stop is 0 and the goal is the
  // target's place.
  const int stop = m_moves < kVainRuns ? own.m_AttackRadius * 80 / 100 - shortfall(own) - 10 : 0;
  const POINT to = placeOf(target), from = placeOf(own);
  const auto toward = [&](int64_t goal, int64_t start) {
    return static_cast<int>(distance ? goal - (goal - start) * stop / distance : goal);
  };
  KScenePlaceCVN::MoveTo(toward(to.x, from.x), toward(to.y, from.y));
  if (target.m_Kind == NpcKind::kMonster) ++m_moves;
}

void AutoPlay::strike(KNpc& own, const KNpc& target, int slot) {
  const int skill = Player[1].m_nLeftSkill;
  // The player may have picked another skill meanwhile; index 0 means it isn't in his list. This
  // call doesn't pass through limitRadius, so the option's limit is applied again below.
  if (const int index = own.m_SkillList.FindSame(skill); index && skill != own.m_ActiveSkillId)
    own.SetActiveSkill(index);
  const int distance = NpcSet->GetDistance(own.m_Index, slot);
  int reach = own.m_AttackRadius;
  if (autoOptions->on(Auto::FightNearCK))
    reach = std::min(reach, std::max(autoOptions->number(Auto::FightNearEdit), kNearest));
  if (distance > autoOptions->number(Auto::RadiusEdit)) return;
  if (distance > reach)
    return KScenePlaceCVN::MoveTo(static_cast<int>(placeOf(target).x), static_cast<int>(placeOf(target).y));
  // The figure's command names the target by its slot, the message by its id; the two must not be
  // mixed up.
  own.SendSerCommand(NPCCMD::Skill, own.m_ActiveSkillId, -1, slot);
  SendClientCmdSkill(own.m_ActiveSkillId, -1, static_cast<int>(target.m_ID));
  Player[1].m_nAutoMoveCount = 0;  // the next way begins here
  // A life other than that at the last blow clears both counts. Otherwise a monster gets one more
  // vain blow, and ProcessAttack gives it up at kMostVain.
  if (target.m_CurrentLife != m_seenLife) {
    m_hits = m_moves = 0;
  } else if (target.m_Kind == NpcKind::kMonster) {
    ++m_hits;
  }
  m_seenLife = target.m_CurrentLife;
}

// True: it needs another target.
bool AutoPlay::IsLagTarget(int slot) {
  if (!slot) return true;
  KNpc& own = Player[1].npc();
  const KNpc& target = Npc[slot];
  const int enemy = autoState->m_nEnemyIdx;
  // While he follows a captain, a player who isn't the chosen enemy stays the target for eight
  // rounds and is dropped in the ninth.
  if (autoOptions->on(Auto::TheoSauDTCK) && target.m_Kind == NpcKind::kPlayer && slot != enemy) {
    constexpr int kKeeps = 8;
    if (m_playerTargetCalls++ < kKeeps) return false;
    own.m_TargetNpc = m_playerTargetCalls = 0;
    return true;
  }
  if (target.m_Index < 1 || (target.m_Kind != NpcKind::kMonster && slot != enemy)) {
    own.m_TargetNpc = 0;
    return true;
  }
  const Lag lag{target.m_ID, target.m_CurrentLife, kLagCalls};
  if (autoOptions->on(Auto::OverTargetCK) && target.m_Gold.GetGoldType() >= 1) {
    for (Lag& free : m_lags)  // all free records: SearchNearestNpc then looks further away at once
      if (!free.id) free = lag;
    own.m_TargetNpc = 0;
    return true;
  }

  // A new monster starts with fresh counts, so that it doesn't inherit the vain tries of the one
  // before.
  if (target.m_ID != m_watchedId) {
    m_watchedId = target.m_ID;
    m_watchedCalls = m_hits = m_moves = 0;
  }
  if (target.m_CurrentLife < 0) return true;
  // Only a loss of at least 2 since the last round counts as progress: from 100 to 98 does, to 99
  // doesn't.
  const int before = std::exchange(m_lastTargetLife, target.m_CurrentLife);
  if (target.m_CurrentLife < before - 1) {
    m_watchedCalls = 0;
    autoState->m_nStatus = AutoStatus::Fighting;
    return false;
  }
  // The time to get near plus the time to do damage, both in calls. A radius of 100 gives 5, level
  // 100 gives 60 - 20 = 40, so he gives up at 45. From level 150 on the second part stays at 30,
  // where the formula arrives too.
  const int quick = own.m_CurrentActiveRadius ? 500 / own.m_CurrentActiveRadius : 50;
  const int patience = own.m_Level >= 150 ? 30 : 60 - own.m_Level / 5;
  const int calls = m_watchedCalls++;
  // Once he is striking, the time to get near is over, so the count jumps ahead and only the
  // patience remains.
  if (own.m_Doing == Doing::kAttack && calls >= 2 && m_watchedCalls < quick) m_watchedCalls = quick;
  if (m_watchedCalls < quick + patience) return false;
  // Without a free record the monster isn't noted, yet the caller still searches for another.
  if (const auto free = std::ranges::find(m_lags, 0u, &Lag::id); free != m_lags.end()) *free = lag;
  m_watchedCalls = 0;  // without another one, he goes on with it for as long again
  return true;
}

// The life must match as well, so a monster that has since been hurt or healed may be chosen
// again.
bool AutoPlay::isLeftAlone(const KNpc& npc) const {
  return std::ranges::any_of(
      m_lags, [&](const Lag& lag) { return lag.id == npc.m_ID && lag.life == npc.m_CurrentLife; });
}

// Rebuilds the list that SearchNearestNpc reads. Entries keep the index of their slot, and an id
// of 0 marks those that are no target.
void AutoPlay::RefreshNpcs() {
  m_seen = {};
  for (int slot = NpcSet->GetNextIdx(0); slot; slot = NpcSet->GetNextIdx(slot)) {
    const KNpc& npc = Npc[slot];
    if (npc.m_Index < 1 || npc.m_Name.empty() || npc.m_CurrentLife < 1 || npc.m_Kind != NpcKind::kMonster ||
        NpcSet->GetRelation(Player[1].m_nNpcIndex, slot) != Relation::kEnemy)
      continue;
    const POINT at = placeOf(npc);
    const int x = static_cast<int>(at.x), y = static_cast<int>(at.y);
    if (isLeftAlone(npc) || (g_ScenePlaceVN->mapId() == MapLagNpc.map &&
                             KScenePlaceCVN::__distance(x, y, MapLagNpc.x, MapLagNpc.y) < 64))
      continue;
    m_seen[static_cast<size_t>(slot)] = {npc.m_ID, npc.m_Gold.GetGoldType(), npc.m_CurrentLife, x, y};
  }
}

// The nearest one; while all of `m_lags` is taken, one that stands further away.
int AutoPlay::SearchNearestNpc(int x, int y, int range) {
  constexpr int kFarEnough = 128;
  const bool sparesBosses = autoOptions->on(Auto::OverTargetCK);
  const bool seeksFar = std::ranges::all_of(m_lags, [](const Lag& lag) { return lag.id != 0; });
  // Either start lets the first candidate win: every distance is above -1, and those from `range`
  // on have been skipped.
  int found = 0, best = seeksFar ? -1 : range;
  for (int slot = 1; slot < static_cast<int>(m_seen.size()); ++slot) {
    const Seen& seen = m_seen[static_cast<size_t>(slot)];
    if (!seen.id) continue;
    // Passed over just once; as the id is cleared, the next search may choose it again.
    if (seen.id == m_lastTargetId) {
      m_lastTargetId = 0;
      continue;
    }
    const int distance = KScenePlaceCVN::__distance(x, y, seen.x, seen.y);
    if (distance >= range) continue;
    // A boss in range and within kBossRadius ends the search without a target, even if other
    // monsters are nearer. One further away can still be found, and is turned down after the loop.
    if (sparesBosses && seen.gold == GoldType::kBoss && distance <= kBossRadius) return 0;
    if (seeksFar ? distance <= best : distance >= best) continue;
    found = slot;
    best = distance;
    // Anything beyond 128 is far enough, so the search needn't find the very furthest.
    if (seeksFar && distance > kFarEnough) break;
  }
  if (!found) return 0;
  const Seen& seen = m_seen[static_cast<size_t>(found)];
  if (sparesBosses && seen.gold == GoldType::kBoss) return 0;
  // These two are what the next search and IsLagTarget compare with, so they must be set together
  // with the choice. He also starts running at once.
  m_lastTargetId = seen.id;
  m_lastTargetLife = seen.life;
  KScenePlaceCVN::MoveTo(seen.x, seen.y);
  return found;
}

bool AutoPlay::IsNpcInRange(int x, int y) {
  const AutoOptions& options = *autoOptions;
  const KScenePlaceCVN& map = *g_ScenePlaceVN;
  const int current = autoState->m_nCurNode, before = autoState->m_nPreNode;
  const int range = options.number(Auto::PhamViMapEdit);
  const POINT at{x, y};
  if (options.on(Auto::DanhBanDoCK)) {
    if (!map.hasGraph()) return true;
    if (current < 0) return false;
    // Near a node, a quarter of its longest edge is allowed: 100 for an edge of 400. Without a
    // node before it there is no way to measure against, so the place counts as in range.
    if (KScenePlaceCVN::__distance(at, map.node(current)) <= map.longestEdgeOf(current) / 4 || before < 0)
      return true;
    return KScenePlaceCVN::__getheight(map.node(before), map.node(current), at) <=
           map.distance(before, current) / 4;
  }
  if (options.fightsAroundPoint()) return KScenePlaceCVN::__distance(at, anchor(Player[1].npc())) <= range;
  // Near the current point of the route the range always applies; the way between two points
  // counts only if he may fight on it.
  if (options.on(Auto::DanhTheoToaDoCK)) {
    if (current < 0) return false;
    if (KScenePlaceCVN::__distance(at, map.routePoint(current)) <= range) return true;
    if (!options.on(Auto::DanhQuaiTrenDuongCK)) return false;
    return before < 0 ||
           KScenePlaceCVN::__getheight(map.routePoint(before), map.routePoint(current), at) <= range;
  }
  return true;
}

// 2 makes AutoDefence warn of an enemy nearby, 1 makes it fight him, 0 turns it off.
int AutoPlay::DefenceMode() {
  if (autoOptions->isRow(Auto::SelfPK, 3)) return 2;
  return autoOptions->on(Auto::FightPlayerCK) && autoOptions->isRow(Auto::SelfPK, 2) ? 1 : 0;
}

// A series outside the table gives 0, so it can be passed unchecked.
int AutoPlay::GetConquerVal(int series, int other) {
  return series >= 0 && series < static_cast<int>(g_nConquerSeries.size()) &&
         g_nConquerSeries[static_cast<size_t>(series)] == other;
}

void AutoPlay::AutoDefence() {
  constexpr int kMostCandidates = 3;
  // Only one call in three does the work; in between, the enemy chosen last stays.
  if (++m_defenceCalls % 3 != 1) return;
  const int mode = DefenceMode();
  KNpc& own = Player[1].npc();
  if (!mode || !own.m_FightMode || !own.m_CurrentCamp) {
    autoState->m_nEnemyIdx = 0;  // else the patrol would wait for ever
    return;
  }
  int chosen = 0, chosenRelation = 0, weight = -1, candidates = 0;
  for (int slot = 1; slot < decltype(Npc)::Object::kSize && candidates < kMostCandidates; ++slot) {
    if (!Npc->isUsed(slot) || slot == own.m_Index) continue;
    const KNpc& npc = Npc[slot];
    if (npc.m_Index < 1 || npc.m_Kind != NpcKind::kPlayer || npc.m_CurrentLife < 1 || !npc.m_CurrentCamp ||
        npc.m_Name.empty())
      continue;
    const int relation = NpcSet->GetRelation(own.m_Index, slot);
    if (relation == Relation::kAlly) continue;
    // A neutral player counts only if his mode is kKill and he isn't of the same camp, where that
    // rule covers camps up to 3.
    if (relation == Relation::kNone &&
        ((own.m_CurrentCamp <= 3 && own.m_CurrentCamp == npc.m_CurrentCamp) || npc.m_PKFlag != PkMode::kKill))
      continue;
    if (between(own, npc) >= autoState->m_nDefenceRange) continue;
    if (mode == 2) {
      if (!m_pause) warn("Auto: Có kẻ địch ở gần, về thành!");
      return;
    }
    if (isLeftAlone(npc)) continue;
    ++candidates;
    const int conquers = GetConquerVal(own.m_Series, npc.m_Series);
    // An enemy whose series his own conquers outweighs the others. Among equals the later slot
    // wins, and of all of them only the first three candidates are compared.
    if (conquers < weight) continue;
    weight = conquers;
    chosen = slot;
    chosenRelation = relation;
  }
  // Also stores 0 when nobody was found, which ends the fight with an earlier enemy.
  autoState->m_nEnemyIdx = chosen;
  if (!chosen) return;
  own.m_TargetNpc = chosen;
  autoState->m_nStatus = AutoStatus::Fighting;
  SetActiveSkill();
  // Unlike with monsters, he changes his mount here only for the skill's sake or in row 1.
  if (horseLimit(own) || autoOptions->isRow(Auto::HorseAuto, 1)) mountForFight();
  // A neutral player needs the fight mode, so it is asked for if his own flag is still 0.
  if (!own.m_PKFlag && chosenRelation == Relation::kNone) ask(request::SetPkMode{PkMode::kFight});
}
