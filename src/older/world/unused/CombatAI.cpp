// Monsters that fight, carts and companions in a world without a server. In the game, the server moves them.
#include <algorithm>
#include <cstdlib>

#include "core/Random.h"
#include "core/files/Paths.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcAI.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/map/CellSearch.h"
#include "older/world/map/Directions.h"
#include "older/world/map/KRegion.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/messages/Senders.h"
#include "older/world/objects/KObj.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerSet.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr int kCountdown = 120;  // seconds that a cart or a companion waits for its owner

// A range of 0 or less gives 0, so callers may halve a small radius without a check.
int random(int n) { return n > 0 ? static_cast<int>(g_Random(static_cast<uint32_t>(n))) : 0; }
// The roll goes from 0 to 99, so 0 never succeeds and 100 always does.
bool chance(int percent) { return percent >= 0 && random(100) < percent; }
// Odd values turn negative: 7 becomes -7 while 8 stays. One roll thus gives both distance and
// side.
int aside(int range) {
  const int value = random(range);
  return value % 2 ? -value : value;
}
bool isActive(const KNpc& npc, int state) { return npc.m_NormalState[static_cast<size_t>(state)].Time > 0; }
// Parameters are numbered from 1 here: number 10 is m_AIParam[9].
int param(const KNpc& npc, size_t number) { return npc.m_AIParam[number - 1]; }

int setting(const char* key) {
  int value = 0;
  g_GameSetTing->GetInteger("SYSTEM", key, 0, &value);
  return value;
}

CellPlace cellOf(const KNpc& npc) { return {npc.m_RegionIdx, npc.m_MapX, npc.m_MapY}; }

// By which share `roll` falls into; the first one belongs to slot `first`. 0: behind all of them.
int slotByShare(const KNpc& npc, int roll, int first, size_t firstParam, size_t count) {
  // With shares of 30, 20 and 40 and the first slot 2, a roll of 45 leaves 15 after the first
  // share and falls below 0 at the second, which gives slot 3. A roll of 95 passes all three and
  // gives 0.
  for (size_t i = 0; i < count; ++i) {
    roll -= param(npc, firstParam + i);
    if (roll < 0) return first + static_cast<int>(i);
  }
  return 0;
}

}  // namespace

int KNpcAI::GetNearestNpc(int relationMask) const {
  const KNpc& npc = own();
  return searchCells(
      cellOf(npc), npc.m_VisionRadius,
      [&](const CellPlace& cell) { return targetInCell(cell, m_NpcIndex, relationMask); },
      [&](int found) { return NpcSet->GetDistance(m_NpcIndex, found); });
}

// Counts the cells in a circle that hold a fitting figure, not the figures: several in one cell
// count once. Cells that carryCell() can't place are left out.
int KNpcAI::GetNpcNumber(int relationMask) const {
  const KNpc& npc = own();
  const int radius = npc.m_VisionRadius / map::kCell;
  int count = 0;
  for (int i = -radius; i < radius; ++i) {
    for (int j = -radius; j < radius; ++j) {
      CellPlace cell{npc.m_RegionIdx, npc.m_MapX + i, npc.m_MapY + j};
      if (i * i + j * j <= radius * radius && carryCell(cell) && targetInCell(cell, m_NpcIndex, relationMask))
        ++count;
    }
  }
  return count;
}

bool KNpcAI::InEyeshot(int slot) const {
  return NpcSet->GetDistance(slot, m_NpcIndex) < own().m_VisionRadius;
}

void KNpcAI::Flee(int from) {
  int x = 0, y = 0, otherX = 0, otherY = 0;
  own().GetMpsPos(&x, &y);
  Npc[from].GetMpsPos(&otherX, &otherY);
  // The other figure's position mirrored at one's own: at 100 with the other at 70 it walks to
  // 130, away from it and just as far again.
  own().SendSerCommand(NPCCMD::Walk, 2 * x - otherX, 2 * y - otherY);
}

void KNpcAI::KeepAttackRange(int target, int distance) {
  int x = 0, y = 0, tx = 0, ty = 0;
  own().GetMpsPos(&x, &y);
  Npc[target].GetMpsPos(&tx, &ty);
  const auto dir = static_cast<size_t>(normalDirection(g_GetNewDirIndex(tx - x, ty - y)));
  // `dir` points from the figure to the target, so subtracting leads to the near side of the
  // target. The tables are scaled by 1024, which the shift by 10 takes out: a distance of 200 with
  // a cosine of 1024 gives 200.
  own().SendSerCommand(NPCCMD::Walk, tx - (distance * g_nCos[dir] >> 10),
                       ty - (distance * g_nSin[dir] >> 10));
}

void KNpcAI::CommonAction() {
  KNpc& npc = own();
  if (npc.m_Kind == NpcKind::kDialog) return npc.SendSerCommand(NPCCMD::Stand);
  int dx = 0, dy = 0;
  // Four times in five the offsets stay 0 and the figure walks to its origin itself; otherwise to
  // a point around it. A radius of 200 gives offsets of up to 99 on either side.
  if (random(100) >= 80) {
    dx = aside(npc.m_CurrentActiveRadius / 2);
    dy = aside(npc.m_CurrentActiveRadius / 2);
  }
  npc.SendSerCommand(NPCCMD::Walk, npc.m_OriginX + dx, npc.m_OriginY + dy);
}

void KNpcAI::CommonActionCompanion(int owner) {
  KNpc& npc = own();
  if (npc.m_Kind == NpcKind::kDialog) return npc.SendSerCommand(NPCCMD::Stand);
  // The range comes from the owner's radius, but the point lies around the companion's own origin.
  const int range = Npc[owner].m_CurrentActiveRadius / 2;
  const int dx = aside(range), dy = aside(range);
  npc.SendSerCommand(NPCCMD::Run, npc.m_OriginX + dx, npc.m_OriginY + dy);
}

void KNpcAI::ReMoveCommonAction(int slot) {
  KNpc& npc = Npc[slot];
  if (npc.m_Kind == NpcKind::kDialog) return npc.SendSerCommand(NPCCMD::Stand);
  const int dx = aside(200), dy = aside(200);
  npc.SendSerCommand(NPCCMD::Run, npc.m_OriginX + dx, npc.m_OriginY + dy);
  SendClientCmdRun(npc.m_OriginX + dx, npc.m_OriginY + dy);
}

// Casts the active skill if the target is in range and in sight, and walks towards it otherwise.
// The caller has to choose the skill with SetActiveSkill() first.
void KNpcAI::FollowAttack(int target) {
  KNpc& npc = own();
  const KNpc& enemy = Npc[target];
  if (enemy.m_RegionIdx < 0) return;
  const int distance = std::max(NpcSet->GetDistance(m_NpcIndex, target), 1);
  if (distance <= npc.m_AttackRadius - 20 && InEyeshot(target)) {
    npc.SendSerCommand(NPCCMD::Skill, npc.m_ActiveSkillId, -1, target);
    SendClientCmdSkill(npc.m_ActiveSkillId, -1, static_cast<int>(enemy.m_ID));
    return;
  }
  int x = 0, y = 0;
  enemy.GetMpsPos(&x, &y);
  npc.SendSerCommand(NPCCMD::Walk, x, y);
}

void KNpcAI::FollowAttackCompanion(int target, int maxDistance) {
  KNpc& npc = own();
  const KNpc& enemy = Npc[target];
  const int distance = std::max(NpcSet->GetDistance(m_NpcIndex, target), 1);
  // Unlike FollowAttack() this never approaches: too far away, the companion just does nothing in
  // this tick.
  if (enemy.m_RegionIdx < 0 || distance > maxDistance || distance > npc.m_AttackRadius - 20) return;
  npc.SendSerCommand(NPCCMD::Skill, npc.m_ActiveSkillId, -1, target);
  SendClientCmdSkill(npc.m_ActiveSkillId, -1, static_cast<int>(enemy.m_ID));
}

void KNpcAI::FollowChargedart(int owner) {
  KNpc& npc = own();
  if (Npc[owner].m_RegionIdx < 0) return;
  // Stops at 100 so that it doesn't push into its owner.
  if (NpcSet->GetDistance(m_NpcIndex, owner) <= 100) return npc.SendSerCommand(NPCCMD::Stand);
  int x = 0, y = 0;
  Npc[owner].GetMpsPos(&x, &y);
  npc.SendSerCommand(NPCCMD::Walk, x, y);
}

void KNpcAI::FollowCompanion(int owner) {
  KNpc& npc = own();
  if (Npc[owner].m_RegionIdx < 0) return;
  if (NpcSet->GetDistance(m_NpcIndex, owner) <= 100) return npc.SendSerCommand(NPCCMD::Stand);
  int x = 0, y = 0;
  Npc[owner].GetMpsPos(&x, &y);
  npc.SendSerCommand(NPCCMD::Run, x, y);
  SendClientCmdRun(x, y);
}

// A monster that a player has worn down becomes his companion. True: the tick is over.
bool KNpcAI::capture() {
  KNpc& npc = own();
  // Without a catch value or a known player the monster goes on fighting; from there on every path
  // ends the tick.
  if (npc.m_CatchValue <= 0) return false;
  const std::string* const name = npc.GetstrInfo(NpcText::kOwner);
  const int player = name ? PlayerSet->FindNameID(name->c_str()) : 0;
  if (player < 1) return false;
  KNpc& owner = Player[player].npc();
  // An owner has room for one companion, and gold monsters can't be taken. The value is cleared,
  // so the monster fights again in the next tick.
  if (owner.m_CompanionId || npc.m_Gold.GetGoldType() >= 1) {
    npc.m_CatchValue = 0;
    return true;
  }
  // The value must exceed the rank times the level: with 10 and level 20, 200 isn't enough but 201
  // is. Until then the monster stands by instead of fighting.
  if (setting("ZhuaBuRank") * npc.m_Level >= npc.m_CatchValue) return true;
  constexpr const char* kDeathScript = "\\script\\deadth\\同伴死亡\\tongyong.lua";
  owner.m_CompanionId = npc.m_ID;
  npc.m_RankFF = HonorMark::kCompanion;
  npc.m_Camp = owner.m_Camp;
  npc.m_OwnerId = owner.m_ID;
  // Holds the id of the owner's name. ProcessCompanion() finds the owner by it, even if he comes
  // back in another slot.
  npc.m_IsRevive = static_cast<int>(g_FileName2Id(owner.m_Name.c_str()));
  npc.m_Kind = NpcKind::kCompanion;
  npc.m_ActionScriptId = g_FileName2Id(kDeathScript);
  npc.SetstrInfo(NpcText::kScript, kDeathScript);
  npc.SetstrInfo(NpcText::kOwner, owner.m_Name);
  npc.m_Name = "Thú nuôi";
  npc.m_CatchValue = npc.m_ClientOnly = 0;
  npc.m_TimerSeconds = setting("LifeTime");
  return true;
}

namespace {

// Heals itself (types 2 and 5), strikes with its first skill or flees. True: the tick is over.
bool saveAtLowLife(KNpcAI& ai, int type, int target) {
  KNpc& npc = Npc[ai.m_NpcIndex];
  // Keeps the division below from failing on a maximum of 0.
  if (npc.m_CurrentLifeMax < 1) npc.m_CurrentLifeMax = 100;
  // Parameter 2 is the limit in percent and 3 the chance to react: with a limit of 25, 45 of 200
  // gives 22 and lets the roll decide.
  if (npc.m_CurrentLife * 100 / npc.m_CurrentLifeMax >= param(npc, 2) || !chance(param(npc, 3))) return false;
  const bool heals = type == 2 || type == 5;
  // Parameter 10 limits how often it heals. Once that is used up, or if the roll fails, a healing
  // type flees.
  if (heals && npc.m_AISelfCastCount < param(npc, 10) && chance(param(npc, 4))) {
    npc.SetActiveSkill(1);
    npc.SendSerCommand(NPCCMD::Skill, npc.m_ActiveSkillId, -1, ai.m_NpcIndex);
    ++npc.m_AISelfCastCount;
  } else if (!heals && chance(param(npc, 4))) {
    npc.SetActiveSkill(1);
    ai.FollowAttack(target);
  } else {
    ai.Flee(target);
  }
  return true;
}

}  // namespace

// Types 1 to 3 look for enemies; 4 to 6 only answer. 2, 3, 5 and 6 save themselves at low life.
void KNpcAI::fight(int type, bool onRoute) {
  // Comes before any choice of a target, because a monster that is being captured must not attack.
  if (capture()) return;
  KNpc& npc = own();
  const bool seeks = type <= 3, savesItself = type % 3 != 1;
  const auto wanderWithoutTarget = [&] {
    if (param(npc, 1) >= 1 && random(100) < param(npc, 1)) CommonAction();
  };
  if (seeks) {
    // Types that seek check their range before they look for anyone. The others do it further
    // down, once they have a target to answer.
    if (KeepActiveRange()) return;
    // A target is kept while it exists and is in sight, so the monster doesn't switch to whoever
    // happens to be nearer.
    const int current = npc.m_TargetNpc;
    if (current < 1 || !Npc[current].m_ID || !InEyeshot(current))
      npc.m_TargetNpc = GetNearestNpc(Relation::kEnemy);
  }
  const int target = npc.m_TargetNpc;
  if (target < 1) return wanderWithoutTarget();
  const KNpc& enemy = Npc[target];
  const int gold = npc.m_Gold.GetGoldType();
  // Some gold monsters leave a player alone who plays automatically and has chosen to spare them;
  // on a route this doesn't apply.
  const bool isSpared = gold >= GoldType::kGreen && gold <= GoldType::kLastBlue && enemy.IsPlayer() &&
                        enemy.m_AutoFight == 1 && __open_autoact && Player[1].m_AutoSpareGold == 1 &&
                        !onRoute;
  if (isGone(enemy) || isActive(enemy, NormalState::kHidden) || isSpared) {
    npc.m_TargetNpc = 0;
    return wanderWithoutTarget();
  }
  // Players outside fight mode can't be attacked, so the target is dropped and the monster at most
  // wanders.
  if (enemy.m_Kind == NpcKind::kPlayer && !enemy.m_FightMode) {
    npc.m_TargetNpc = 0;
    if (onRoute) return wanderWithoutTarget();
    if (!isActive(npc, NormalState::kFear) && chance(param(npc, 1))) CommonAction();
    return;
  }
  if (isActive(npc, NormalState::kFear) && !onRoute) {
    npc.m_TargetNpc = 0;
    return CommonAction();
  }
  if (!seeks && KeepActiveRange()) return;

  if (savesItself && saveAtLowLife(*this, type, target)) return;

  // One roll serves all the shares below, which therefore add up instead of being independent
  // chances.
  const int roll = random(100);
  const size_t idle = savesItself ? 8 : 6;  // the shares of doing nothing and of wandering
  int slot = 0;
  // The distance is compared as a square, so a parameter of 40000 stands for 200.
  if (NpcSet->GetDistanceSquare(m_NpcIndex, target) > param(npc, 10)) {
    // Out of range, shares of 20 and 30 mean: 0 to 19 does nothing, 20 to 49 wanders, and the rest
    // approaches with one of the skills 1 to 4.
    if (roll < param(npc, idle)) return;
    if (roll < param(npc, idle) + param(npc, idle + 1)) return CommonAction();
    slot = random(4) + 1;
  } else {
    // Types that save themselves keep slot 1 for low life and choose among 2 to 4 by parameters 5
    // to 7. The others choose among 1 to 4 by parameters 2 to 5.
    slot = savesItself ? slotByShare(npc, roll, 2, 5, 3) : slotByShare(npc, roll, 1, 2, 4);
    if (!slot) return;
  }
  if (npc.SetActiveSkill(slot)) {
    FollowAttack(target);
  } else {
    CommonAction();
  }
}

void KNpcAI::ProcessLuXianAi() {
  KNpc& npc = own();
  const std::string* const name = npc.GetstrInfo(NpcText::kOwner);
  // Has to come before fight(), which starts with capture().
  if (name && PlayerSet->FindNameID(name->c_str()) > 0) npc.m_CatchValue = 0;  // can't be captured
  fight(1, true);
}

void KNpcAI::ProcessChargedart() {
  KNpc& npc = own();
  if (npc.m_RankFF != HonorMark::kCart) return;
  const int owner = NpcSet->SearchNameID(static_cast<uint32_t>(npc.m_IsRevive));
  if (owner) {
    // -1 means that no countdown runs. It starts only from -1, so an absent owner doesn't restart
    // it in each tick, and his return cancels it.
    npc.m_TimerSeconds = -1;
    FollowChargedart(owner);
  } else if (npc.m_TimerSeconds == -1) {
    npc.m_TimerSeconds = kCountdown;
  }
}

// One tick of a companion, by priority: waiting for an absent owner, fetching money, staying close
// to him, fighting beside him, and last wandering around him.
void KNpcAI::ProcessCompanion() {
  KNpc& npc = own();
  if (npc.m_RankFF != HonorMark::kCompanion) return;
  constexpr int kLost = 800, kNear = 400;
  int target = GetNearestCharacter(Relation::kEnemy, m_NpcIndex, 0, 0);
  const AutoPickUp moneyOnly{.money = 1};
  int pickKind = 0;
  const int money = GetNearestObject(m_NpcIndex, &moneyOnly, &pickKind);
  const int ownerSlot = NpcSet->SearchNameID(static_cast<uint32_t>(npc.m_IsRevive));
  if (!ownerSlot) {
    // The rest of its life is put aside while the owner is away: 3600 is saved and 120 runs
    // instead. At 120 the condition no longer holds, so the saved value isn't overwritten. With
    // less than that left, the time simply runs on.
    if (npc.m_TimerSeconds > kCountdown)
      npc.m_TimerSecondsSaved = std::exchange(npc.m_TimerSeconds, kCountdown);
    return;
  }
  KNpc& owner = Npc[ownerSlot];
  // Renewed in each tick, since the owner's figure may be a new one that doesn't know its
  // companion.
  owner.m_CompanionId = npc.m_ID;
  if (npc.m_TimerSecondsSaved > 0) npc.m_TimerSeconds = std::exchange(npc.m_TimerSecondsSaved, 0);
  const int distance = NpcSet->GetDistance(m_NpcIndex, ownerSlot);
  if (owner.m_SubWorldIdx != npc.m_SubWorldIdx || distance > kLost) return;

  // Money comes before any fight, so the target is dropped on the way to it.
  if (money && Object_[money].m_Kind == ObjKind::kMoney) {
    int x = 0, y = 0;
    Object_[money].GetMpsPos(&x, &y);
    npc.m_TargetNpc = 0;
    npc.SendSerCommand(NPCCMD::Run, x, y);
    Player[PlayerSet->FindNameID(owner.m_Name.c_str())].PickUpMoney(money, m_NpcIndex);
    return;
  }
  npc.m_TargetObj = 0;
  if (!owner.m_FightMode || distance > kNear) {
    npc.m_TargetNpc = 0;
    return FollowCompanion(ownerSlot);
  }
  if (target && isGone(Npc[target])) target = 0;
  if (target) {
    const KNpc& enemy = Npc[target];
    const int enemyOwner = NpcSet->SearchNameID(static_cast<uint32_t>(enemy.m_IsRevive));
    // Monsters are always foes. A player must be in fight mode with his flag set and belong to
    // another camp; for a companion, its owner's flag decides.
    const bool isFoe =
        enemy.m_Kind == NpcKind::kMonster ||
        (enemy.m_Kind == NpcKind::kPlayer && enemy.m_FightMode && enemy.m_PKFlag &&
         enemy.m_CurrentCamp != owner.m_CurrentCamp) ||
        (enemy.m_Kind == NpcKind::kCompanion && enemy.m_FightMode && enemyOwner && Npc[enemyOwner].m_PKFlag);
    // Even a foe doesn't draw it further than 400; beyond that it stays with its owner.
    if (isFoe && NpcSet->GetDistance(m_NpcIndex, target) > kNear) {
      npc.m_TargetNpc = 0;
      return FollowCompanion(ownerSlot);
    }
    if (isFoe) {
      npc.m_TargetNpc = target;
      if (npc.SetActiveSkill(random(4) + 1)) FollowAttackCompanion(target, kNear);
      return;
    }
  }
  npc.m_TargetNpc = 0;
  int x = 0, y = 0;
  owner.GetMpsPos(&x, &y);
  // The position is moved to the owner before the companion wanders.
  SetCurpos(m_NpcIndex, x, y);
  CommonActionCompanion(ownerSlot);
}
