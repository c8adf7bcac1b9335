// Another automatic play, which seeks enemies and loot around an anchor or along a recorded route, and
// gives up what it can't reach or hurt. What plays automatically is in autoplay/.
#include <algorithm>

#include "core/text/Translate.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcAI.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/figures/OwnMoves.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/messages/Senders.h"
#include "older/world/objects/KObj.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Ticks.h"
#include "older/world/skills/ISkill.h"

namespace {

// The mark carries the id of the figure that gave up, because later checks respect it only if that
// id is their own. The target itself may still be a valid enemy for others.
void abandon(KNpc& target, const KNpc& by) {
  target.m_GiveUpByAuto = 1;
  target.m_GiveUpById = by.m_ID;
  target.m_AutoTargetMark = 0;
}

void leave(KNpc& target, const KNpc& by, const char* reason) {
  abandon(target, by);
  own::resetAttack();
  tellPlayer(reason);
}

// Every few seconds of an attack: leaves a target whose life doesn't go down.
void leaveUnhurt(KNpc& target, const KNpc& npc, int seconds) {
  KPlayer& player = Player[1];
  // Starts the count again long before an int could overflow.
  if (player.m_AutoAttackTicks >= 100'000'000) player.m_AutoAttackTicks = 0;
  if (player.m_AutoAttackTicks < kTicksPerSecond * seconds || target.m_GiveUpByAuto) return;
  const int checks = player.m_AutoCheckCount++;
  const int life = target.m_CurrentLife, before = player.m_AutoTargetLife;
  // The first two checks and every odd one only restart the clock. With 5 seconds and a count from
  // 0, checks 0 and 1 fall at 5 and 10 seconds, the first comparison at 15 and the next at 25.
  if (checks < 2 || checks % 2) {
    player.m_AutoAttackTicks = 0;
  } else if (before == life) {
    leave(target, npc, "Auto: Tấn công quá thời gian, thực hiện huỷ tấn công A!");
  } else if (before >= 1 && before < life) {
    leave(target, npc, "Auto: Quái vật đang hồi máu, tấn công quá thời gian, huỷ tấn công!");
  } else if (life == target.m_CurrentLifeMax) {
    leave(target, npc, "Auto: Tấn công quá thời gian, thực hiện huỷ tấn công!");
  } else {
    player.m_AutoAttackTicks = 0;
  }
}

int distanceTo(const KNpc& npc, int x, int y) {
  int ownX = 0, ownY = 0;
  npc.GetMpsPos(&ownX, &ownY);
  return KSubWorld::GetDistance(ownX, ownY, x, y);
}

// Columns 2 and 3 of a row hold the position. What can't be read becomes 0, which the callers take
// as an unusable point.
POINT routePoint(KTabFile& route, int row) {
  int x = 0, y = 0;
  route.GetInteger(row, 2, 0, &x);
  route.GetInteger(row, 3, 0, &y);
  return {x, y};
}

struct Texts {
  const char *monsterTooFar, *objectTooFar;
};

// Beyond the radius it goes back until it is within a tenth of it.
int keepWithin(KNpc& npc, KNpcAI& ai, int radius, int x, int y, const Texts& texts) {
  const int distance = distanceTo(npc, x, y);
  // Two limits keep the figure from turning round at the border. With a radius of 600, a distance
  // of 650 lowers the limit to 60; the way back goes on at 500 or 100, and only at 60 or less is
  // 600 restored.
  if (distance > radius) npc.m_CurrentActiveRadius = radius / 10;
  if (npc.m_CurrentActiveRadius >= distance) {
    npc.m_CurrentActiveRadius = radius;
    return 0;
  }
  // The targets are marked as given up while their slots are still known; both slots are cleared
  // below.
  if (npc.m_TargetNpc > 0) {
    abandon(Npc[npc.m_TargetNpc], npc);
    own::resetAttack();
    tellPlayer(texts.monsterTooFar);
  }
  if (npc.m_TargetObj > 0) {
    Object_[npc.m_TargetObj].giveUp(npc.m_ID);
    ai.m_PickKind = 0;
    tellPlayer(texts.objectTooFar);
  }
  npc.m_TargetNpc = npc.m_TargetObj = 0;
  own::move(x, y);
  // 1 means that the figure is on its way back, so the caller ends its tick.
  return 1;
}

// Sets the index of the route's point that is nearest to the character, once.
void chooseNearest(const KNpc& npc, KTabFile& route) {
  KPlayer& player = Player[1];
  if (!player.m_AutoRouteChosen) {
    for (int row = 1; row < route.GetHeight(); ++row) {
      // Index 0 stands for no choice yet. The search then starts from row 1 in forward direction;
      // a row replaces the present choice only if it is truly nearer, so the earlier of two equal
      // ones stays.
      if (!player.m_AutoRouteIndex) {
        player.m_AutoRouteIndex = 1;
        player.m_AutoRouteBack = false;
      }
      const POINT point = routePoint(route, row), current = routePoint(route, player.m_AutoRouteIndex);
      if (distanceTo(npc, static_cast<int>(point.x), static_cast<int>(point.y)) <
          distanceTo(npc, static_cast<int>(current.x), static_cast<int>(current.y)))
        player.m_AutoRouteIndex = row;
    }
  }
  // The flag keeps later ticks from jumping to another point while the route is followed. Clearing
  // it makes the next call choose again.
  player.m_AutoRouteChosen = true;
}

}  // namespace

// Binds the figure to its origin. 1 means that it is going back and that this tick is used up.
int KNpcAI::KeepActiveCharacter(int radius, int slot) {
  KNpc& npc = Npc[slot];
  return keepWithin(npc, *this, radius, npc.m_OriginX, npc.m_OriginY,
                    {"Auto: Quái vật ở quá xa, huỷ tấn công!", "Auto:Vật phẩm quá xa, huỷ nhặt!"});
}

int KNpcAI::KeepActiveJiaoBen(int radius, int slot, int x, int y) {
  KNpc& npc = Npc[slot];
  // Being within one run step counts as having arrived. The full radius is restored here because a
  // tenth of a small one may be less than a step: a radius of 100 gives 10, which a figure with a
  // speed of 15 could keep missing.
  if (distanceTo(npc, x, y) <= npc.m_CurrentRunSpeed) {
    npc.m_CurrentActiveRadius = radius;
    return 0;
  }
  return keepWithin(npc, *this, radius, x, y,
                    {"Auto: Quái vật vượt quá phạm vi hoạt động, thực hiện huỷ tấn công!",
                     "Auto: Vật phẩm quá xa, huỷ nhặt!"});
}

// Leads the figure along the recorded route to its end and back, one point at a time. It also
// stores the point in m_AutoRouteX and m_AutoRouteY, around which FollowCharacter() then keeps the
// fight.
void KNpcAI::MoveJiaoBen(int slot) {
  KNpc& npc = Npc[slot];
  KPlayer& player = Player[1];
  // A figure that is gone ends the automatic play altogether, not just this tick.
  if (isGone(npc)) {
    npc.m_TargetNpc = npc.m_AutoFight = 0;
    __open_autoact = false;
    return own::resetAttack();
  }
  KTabFile& route = player.m_Route;
  chooseNearest(npc, route);
  const POINT point = routePoint(route, player.m_AutoRouteIndex);
  // An unusable point clears the choice, so the next call searches for the nearest one again.
  if (point.x < 1 || point.y < 1) {
    player.m_AutoRouteChosen = false;
    return own::resetAttack();
  }
  player.m_AutoRouteX = static_cast<int>(point.x);
  player.m_AutoRouteY = static_cast<int>(point.y);
  if (distanceTo(npc, player.m_AutoRouteX, player.m_AutoRouteY) > npc.m_CurrentRunSpeed) {
    own::move(player.m_AutoRouteX, player.m_AutoRouteY);
    own::resetAttack();
    player.m_nTickCount = 0;
    return;
  }
  // Reaching a point is progress, so the count for circling on the spot starts anew.
  player.m_AutoRoundCount = 0;
  // With four rows the index runs 1, 2, 3, 4, then 3, 2, 1. The next step back gives 0, which is
  // set to 1 again with the direction forward.
  if (player.m_AutoRouteIndex < route.GetHeight() && !player.m_AutoRouteBack) {
    ++player.m_AutoRouteIndex;
    return;
  }
  player.m_AutoRouteBack = true;
  if (--player.m_AutoRouteIndex == 0) {  // the start again
    player.m_AutoRouteIndex = 1;
    player.m_AutoRouteBack = false;
  }
}

// Follows the cart's route one way and stays at the last row. It shares the index and the chosen
// flag with MoveJiaoBen(), although the two read different tables.
void KNpcAI::MoveYaBiao(int slot) {
  KNpc& npc = Npc[slot];
  KPlayer& player = Player[1];
  if (isGone(npc)) {
    npc.m_TargetNpc = npc.m_AutoFight = 0;
    __open_autoact = false;
    return;
  }
  KTabFile& route = player.m_CartRoute;
  chooseNearest(npc, route);
  const POINT point = routePoint(route, player.m_AutoRouteIndex);
  if (point.x < 1 || point.y < 1) {
    player.m_AutoRouteChosen = false;
    return;
  }
  const int x = static_cast<int>(point.x), y = static_cast<int>(point.y);
  if (distanceTo(npc, x, y) > npc.m_CurrentRunSpeed) {
    GotoWhere(x, y, 0);
  } else if (player.m_AutoRouteIndex < route.GetHeight()) {
    ++player.m_AutoRouteIndex;
  }
}

// One tick of the automatic play. The order is one of priority: being gone or paused, a target in
// another world, resting outside fight mode, staying in the permitted area, dropping targets that
// were given up, loot, and last an enemy. Most of these steps end the tick when they apply, so a
// later one can rely on the earlier ones.
void KNpcAI::FollowCharacter(int slot, int radius, int, int seconds) {
  // own() and the search for objects go by this index, so it is set first.
  m_NpcIndex = slot;
  KNpc& npc = own();
  KPlayer& player = Player[1];
  if (isGone(npc) || player.unoffered().m_AutoPause || npc.m_SubWorldIdx < 0 || npc.m_RegionIdx < 0) {
    npc.m_TargetNpc = npc.m_TargetObj = player.m_AutoTargetLife = 0;
    return;
  }
  if (Npc->isSlot(npc.m_TargetNpc)) {
    KNpc& target = Npc[npc.m_TargetNpc];
    // Slots stay valid across worlds, but a target in another one can't be reached.
    if (target.m_SubWorldIdx != npc.m_SubWorldIdx) {
      target.m_AutoTargetMark = 0;
      npc.m_TargetNpc = npc.m_TargetObj = player.m_AutoTargetLife = 0;
      return;
    }
    FollowPeople(npc.m_TargetNpc);
  }
  own::mountFor(npc);
  if (!npc.m_FightMode) {
    if (npc.m_RideHorse) SendClientCmdRide();
    npc.m_TargetNpc = npc.m_TargetObj = 0;
    own::resetAttack();
    return own::sit(npc);
  }

  if (player.unoffered().m_AutoRouteOn) {
    // The map's number is in the first column of the first row. A route of another map has
    // positions that mean nothing here.
    int map = 0;
    player.m_Route.GetInteger(1, 1, 0, &map);
    if (map != SubWorld->m_SubWorldID) {
      npc.m_TargetNpc = npc.m_TargetObj = 0;
      own::resetAttack();
      return tellPlayer("Auto: Đường đi hiện tại không phải của bản đồ này, hãy ghi lại đường đi!");
    }
    // Before the first choice there is no stored point to stay near, so MoveJiaoBen() has to
    // provide it.
    if (!player.m_AutoRouteIndex) return MoveJiaoBen(slot);
    if (KeepActiveJiaoBen(radius, slot, player.m_AutoRouteX, player.m_AutoRouteY)) return;
  } else if (KeepActiveCharacter(radius, slot)) {
    return;
  }

  if (npc.m_NormalState[NormalState::kFear].Time > 0) npc.m_TargetNpc = player.m_AutoTargetLife = 0;
  if (npc.m_TargetNpc > 0) {
    KNpc& target = Npc[npc.m_TargetNpc];
    // Only this figure's own mark counts. A jumping target is dropped too, but without a mark, so
    // it can be chosen again after it has landed.
    const bool isAbandoned = target.m_GiveUpByAuto && target.m_GiveUpById == npc.m_ID;
    if (isAbandoned || target.m_Doing == Doing::kJump) {
      if (isAbandoned) target.m_AutoTargetMark = 0;
      npc.m_TargetNpc = 0;
      own::resetAttack();
    }
  }
  if (npc.m_TargetObj > 0 && Object_[npc.m_TargetObj].isGivenUpBy(npc.m_ID))
    npc.m_TargetObj = player.m_AutoTargetLife = 0;
  // Loot goes first: an enemy is sought only if there is nothing to fetch.
  if (!pickUp(npc, radius)) attackTarget(npc, slot, radius, seconds);
}

// True: it is on its way to something.
bool KNpcAI::pickUp(KNpc& npc, int radius) {
  KPlayer& player = Player[1];
  // While m_PickKind is set, no new object is sought, so the figure finishes with one before it
  // turns to another.
  if (player.unoffered().m_AutoPick.any() && !m_PickKind) {
    int kind = 0;
    if (const int object = GetNearestObject(m_NpcIndex, &player.unoffered().m_AutoPick, &kind)) {
      npc.m_TargetNpc = 0;
      npc.m_TargetObj = object;
      m_PickKind = kind;
    }
  }
  if (npc.m_TargetObj < 1) {
    m_PickKind = 0;
    return false;
  }
  if (!m_PickKind) return false;
  // The mark has to go before the index is cleared, since nothing else here leads back to that
  // enemy.
  if (npc.m_TargetNpc > 0) Npc[npc.m_TargetNpc].m_AutoTargetMark = 0;
  npc.m_TargetNpc = player.m_AutoTargetLife = 0;
  int x = 0, y = 0;
  npc.GetMpsPos(&x, &y);
  AutoMovePickUp(m_NpcIndex, npc.m_TargetObj, x, y, m_PickKind, radius);
  return true;
}

void KNpcAI::attackTarget(KNpc& npc, int slot, int radius, int seconds) {
  KPlayer& player = Player[1];
  // Searches anew in each tick, so a nearer enemy can replace the present one. The second search
  // runs only if the first finds nothing.
  int found = GetNearestCharacter(Relation::kEnemy, slot, 0, player.unoffered().m_AutoSearchRadius);
  if (!found) found = GetNearestCharacter(Relation::kEnemy, slot, 0, 0);
  npc.m_TargetNpc = found;
  npc.SetActiveSkill(npc.m_SkillList.FindSame(player.m_nLeftSkill));
  if (!found) {
    if (player.unoffered().m_AutoRouteOn) return MoveJiaoBen(slot);
    GotoWhere(npc.m_OriginX, npc.m_OriginY, 0);
    const ISkill* const skill = npc.GetActiveSkill();
    // For such a skill the figure gets off its horse and sits down, but not until it is within one
    // run step of its origin.
    if (skill && skill->GetHorseLimited() == 1 &&
        distanceTo(npc, npc.m_OriginX, npc.m_OriginY) <= npc.m_CurrentRunSpeed) {
      if (npc.m_RideHorse) SendClientCmdRide();
      own::sit(npc);
    }
    return;
  }
  KNpc& target = Npc[found];
  // When the target changes, the former one loses its mark, so that just the present one carries
  // it.
  if (player.m_AutoLastTarget >= 1 && player.m_AutoLastTarget != found)
    Npc[player.m_AutoLastTarget].m_AutoTargetMark = 0;
  target.m_AutoTargetMark = 1;
  player.m_AutoLastTarget = found;
  ++player.m_AutoRoundCount;
  if (isGone(target)) {
    target.m_AutoTargetMark = npc.m_TargetNpc = 0;
    return own::resetAttack();
  }
  const int distance = NpcSet->GetDistance(found, slot);
  if (distance >= radius) {
    abandon(target, npc);
    own::resetAttack();
    npc.m_TargetNpc = player.m_AutoRoundCount = 0;
    return;
  }
  if (player.m_AutoRoundCount >= 10000) player.m_AutoRoundCount = 0;
  const int circling = player.unoffered().m_AutoRoundSeconds * kTicksPerSecond;
  // `circling` is tested first, which keeps a setting of 0 from dividing by zero. Only a target at
  // full life is left, since any loss shows that the attacks arrive.
  if (circling > 0 && player.m_AutoRoundCount >= circling && player.m_AutoRoundCount % circling == 0 &&
      target.m_CurrentLife == target.m_CurrentLifeMax) {
    leave(target, npc, "Auto: Quay vòng tại chỗ, huỷ tấn công!");
    player.m_AutoRoundCount = 0;
  }
  // Leaves a margin of 20 inside the attack radius: with 100 the figure must come within 80. Up to
  // there the round count grows; from there on leaveUnhurt() judges the target by its life.
  if (distance > npc.m_AttackRadius - 20) return;  // the next ticks approach it
  player.m_AutoRoundCount = 0;
  leaveUnhurt(target, npc, seconds);
}

// Goes to the object and takes it once it is in reach. The result is 1 on every path, so it
// doesn't tell whether something was picked up.
int KNpcAI::AutoMovePickUp(int slot, int object, int, int, int pickKind, int radius) {
  KNpc& npc = Npc[slot];
  KObj& thing = Object_[object];
  KPlayer& player = Player[1];
  int x = 0, y = 0;
  thing.GetMpsPos(&x, &y);
  // With a text the object is also marked as given up; without one the attempt just ends. Either
  // way the counters, the target and the kind are cleared together, which lets pickUp() look for
  // the next object.
  const auto stop = [&](const char* text) {
    if (text) {
      thing.giveUp(npc.m_ID);
      tellPlayer(text);
    }
    player.m_AutoPickTicks = {};
    npc.m_TargetObj = m_PickKind = 0;
    return 1;
  };
  // Measured from the figure's origin, not from where it stands, so a chain of objects can't lure
  // it away step by step.
  if (KSubWorld::GetDistance(npc.m_OriginX, npc.m_OriginY, x, y) > radius)
    return stop("Auto: Vượt quá phạm vi hoạt động, thực hiện huỷ kiểm tra!");
  GotoWhere(x, y, 0);
  const int seconds = player.unoffered().m_AutoRoundSeconds;
  if (seconds > 0) {
    // Kinds 0 and 1 share a counter, as do 2 and 3; 4 and 5 have their own. The clamp keeps other
    // values inside the table.
    constexpr size_t kCounters[] = {0, 0, 1, 1, 2, 3};  // by kind
    const int ticks = player.m_AutoPickTicks[kCounters[std::clamp(pickKind, 0, 5)]]++;
    // 0 is a multiple of everything, so the first comparison keeps the very first tick from ending
    // the attempt.
    if (ticks > seconds && ticks % (kTicksPerSecond * seconds) == 0)
      return stop("Auto: Quay vòng tại chỗ, thực hiện huỷ kiểm tra!");
  }
  if (!own::reaches(npc, thing)) return 1;
  if (pickKind == PickKind::kMoney) {
    player.CheckObject(object);
  } else {
    player.PickUpItem(object, slot);
  }
  return stop(nullptr);
}

// Both arguments are slots of Npc, also `player`. Runs towards the enemy until it is in range,
// then casts the active skill, which must be set already.
void KNpcAI::FollowAttackCharacter(int enemy, int player, int, int seconds) {
  KNpc& target = Npc[enemy];
  KNpc& npc = Npc[player];
  if (target.m_RegionIdx < 0 || (target.m_GiveUpByAuto && target.m_GiveUpById == npc.m_ID)) return;
  int& ticks = Player[1].m_AutoAttackTicks;
  // Without a number of seconds there is nothing to divide by, so the case gets its own test.
  const bool isDue = seconds ? ticks % seconds == 0 : ticks == 0;
  // `ticks` grows here by one for each cast, not while running. An enemy still at full life after
  // that many attempts is given up.
  if (kTicksPerSecond * seconds < ticks && !target.m_GiveUpByAuto && isDue &&
      target.m_CurrentLife >= target.m_CurrentLifeMax) {
    target.m_GiveUpByAuto = 1;
    target.m_GiveUpById = npc.m_ID;
    ticks = 0;
    return;
  }
  if (std::max(NpcSet->GetDistance(enemy, player), 1) > npc.m_AttackRadius - 20) {
    int x = 0, y = 0;
    target.GetMpsPos(&x, &y);
    // The figure moves at once by its own command, and the server is told the same position.
    npc.SendSerCommand(NPCCMD::Run, x, y);
    SendClientCmdRun(x, y);
    return;
  }
  npc.SendSerCommand(NPCCMD::Skill, npc.m_ActiveSkillId, -1, enemy);
  SendClientCmdSkill(npc.m_ActiveSkillId, -1, static_cast<int>(target.m_ID));
  ++ticks;
}
