// The local player: follows what he has chosen and acts on it. He moves by requests to the server.
#include <algorithm>

#include "core/Random.h"
#include "core/text/Translate.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcAI.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/NpcFields.h"
#include "older/world/figures/OwnMoves.h"
#include "older/world/items/Loot.h"
#include "older/world/map/CellSearch.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KRegion.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/messages/Senders.h"
#include "older/world/objects/KObj.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/AskedSwitch.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Deadline.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Ticks.h"
#include "older/world/skills/KSkillManager.h"

namespace {

// Carries out what the player has chosen, as requests to the server. The buttons, mainSkillattack
// and mainPickItem, search the cells around him and leave their choice in m_TargetNpc or
// m_TargetObj; ProcessPlayer then takes it up and lets FollowPeople or FollowObject act on it
// until the target is cleared. m_friend, m_seller and m_pursuit remember what the present target
// has been to him, so ProcessPlayer drops them as soon as the target changes. Slot 0 stands for
// nobody or nothing in all the searches.
constexpr int kBesideFriend = 30, kRunsFrom = 100;  // map units
constexpr int64_t kAnswered = 1000;  // ms in which one press too many on the pick-up key needs no answer

Global<AskedSwitch> horseRequest;

// Odd draws turn negative and even ones stay, so 7 becomes -7 and 8 stays 8. A range of 0 or less
// gives no step.
int aside(int range) {
  const int value = range > 0 ? static_cast<int>(g_Random(static_cast<uint32_t>(range))) : 0;
  return value % 2 ? -value : value;
}

bool canBeStruck(const KNpc& npc) {
  return npc.m_RegionIdx >= 0 && !isGone(npc) && !npc.m_IsStall &&
         (npc.m_Kind != NpcKind::kPlayer || npc.m_FightMode);
}

// How near he goes to whom he strikes.
int strikingDistance(const KNpc& npc) { return npc.m_AttackRadius - 20; }

bool inFear(const KNpc& npc) { return npc.m_NormalState[NormalState::kFear].Time > 0; }
CellPlace cellOf(const KNpc& npc) { return {npc.m_RegionIdx, npc.m_MapX, npc.m_MapY}; }

// People notice far more than monsters.
int searchRadius(const KNpc& npc, bool alsoCompanions) {
  // A vision radius of 100 becomes 600 for a player. Companions get that only in the search for
  // characters, not for objects.
  const bool far = npc.m_Kind == NpcKind::kPlayer || (alsoCompanions && npc.m_Kind == NpcKind::kCompanion);
  return npc.m_VisionRadius * (far ? 6 : 1);
}

}  // namespace

bool own::fightsAutomatically(const KNpc& npc) { return npc.m_AutoFight && __open_autoact; }

void own::move(int x, int y) {
  if (Player[1].npc().m_IsStall) return;  // he stays with his goods
  if (Player[1].m_bRunMode) {
    SendClientCmdRun(x, y);
  } else {
    SendClientCmdWalk(x, y);
  }
}

void own::sit(KNpc& npc) {
  npc.SendSerCommand(NPCCMD::Sit);
  SendClientCmdSit(1);
}

bool own::sitsWithGoods() {
  KNpc& npc = Player[1].npc();
  if (!npc.m_IsStall) return false;
  tellPlayer("Đang bày bán, không thể rời sạp!");
  if (npc.m_Doing != Doing::kSit) sit(npc);
  return true;
}

bool own::isChangingHorse() { return horseRequest->isWaiting(Player[1].npc().m_RideHorse != 0); }
bool own::rides() { return horseRequest->wanted(Player[1].npc().m_RideHorse != 0); }

bool own::hasHorse() {
  return Player[1].npc().m_RideHorse || Player[1].m_ItemList.m_EquipItem[static_cast<size_t>(Gear::Horse)];
}

void own::changeHorse(int64_t patience) {
  if (!hasHorse() || isChangingHorse()) return;
  const bool isOn = Player[1].npc().m_RideHorse != 0;
  horseRequest->ask(isOn, !isOn, patience);
  SendClientCmdRide();
}

void own::mountFor(const KNpc& npc) {
  const ISkill* const skill = npc.GetActiveSkill();
  const int limit = skill ? skill->GetHorseLimited() : 0;
  // 2 demands a horse and 1 forbids it; with other limits he stays as he is.
  if ((limit == 2 && !npc.m_RideHorse) || (limit == 1 && npc.m_RideHorse)) changeHorse();
}

void own::resetAttack() {
  KPlayer& player = Player[1];
  // A noted life of 0 makes attackInTime take the target's present life as its new measure.
  player.m_AutoTargetLife = player.m_AutoAttackTicks = player.m_AutoCheckCount = 0;
}

// Gives the first character in the cell that fits, or 0. What value means depends on kind: 0 takes
// a mask of relations, 1 a setting number, 2 the id of somebody still alive.
int KNpcAI::FindNpcAuto(const CellPlace& cell, int slot, unsigned value, int kind, int maxDistance) {
  const KRegion& region = SubWorld->region(cell.region);
  // Spares the walk through the list, which holds the whole region's characters, not just this
  // cell's.
  if (!region.GetRef(cell.x, cell.y, MOVE_OBJ_KIND::Npc)) return 0;
  const KNpc& searcher = Npc[slot];
  for (const KNode* node = region.m_NpcList.GetHead(); node; node = node->GetNext()) {
    const int other = static_cast<const KIndexNode*>(node)->m_index;
    const KNpc& npc = Npc[other];
    if (npc.m_MapX != cell.x || npc.m_MapY != cell.y || isGone(npc)) continue;
    const bool matches = kind == 0   ? (static_cast<unsigned>(NpcSet->GetRelation(slot, other)) & value) != 0
                         : kind == 1 ? npc.m_NpcSettingIdx == static_cast<int>(value)
                                     : kind == 2 && npc.m_CurrentLife > 0 && npc.m_ID == value;
    if (!matches || (npc.m_GiveUpById && npc.m_GiveUpById == searcher.m_ID)) continue;
    if (maxDistance <= 0 ||
        (npc.m_SubWorldIdx == searcher.m_SubWorldIdx && NpcSet->GetDistance(slot, other) <= maxDistance))
      return other;
  }
  return 0;
}

// Gives the first object in the cell that wanted allows, or 0. pickKind is written only on
// success, so the caller has to clear it before.
int KNpcAI::FindObjectAuto(const CellPlace& cell, int slot, const AutoPickUp* wanted, int* pickKind) {
  const KRegion& region = SubWorld->region(cell.region);
  if (!wanted || !region.GetRef(cell.x, cell.y, MOVE_OBJ_KIND::Object)) return 0;
  const KNpc& searcher = Npc[slot];
  const bool byHand = wanted->other || !own::fightsAutomatically(searcher);
  const auto isNamed = [&](const KObj& object) {
    // By hand, colour class 8 stands in for the list of names, which only automatic play uses.
    if (byHand) return object.m_ColorClass == 8;
    const std::string name = translate3(object.m_Name.c_str());
    for (int row = 1; row <= std::min(nToolItem->GetHeight(), 16); ++row) {
      char part[64];
      nToolItem->GetString(row, 1, "", part, sizeof part);
      // An empty entry would be found in every name, so it is skipped.
      if (*part && name.find(part) != std::string::npos) return true;
    }
    return false;
  };
  for (const KNode* node = region.m_ObjList.GetHead(); node; node = node->GetNext()) {
    const int index = static_cast<const KIndexNode*>(node)->m_index;
    const KObj& object = Object_[index];
    if (object.m_MapX != cell.x || object.m_MapY != cell.y) continue;
    // With other set, even things he has given up count again.
    if ((object.isGivenUpBy(searcher.m_ID) && !wanted->other) ||
        (wanted->withoutMedicine && isMedicine(object)) ||
        (wanted->onlyWithRoom && object.m_Kind == ObjKind::kItem && !roomFor(object)))
      continue;
    const bool isMoney = object.m_Kind == ObjKind::kMoney, isItem = object.m_Kind == ObjKind::kItem;
    const int color = object.m_ColorClass;
    const bool isColored = isItem && (wanted->other || color == 1 || color == 3 || color == 4);
    int kind = 0;
    if (isMoney && (wanted->money || wanted->coloredAndMoney)) kind = PickKind::kMoney;
    if (isColored && (wanted->coloredItems || wanted->coloredAndMoney)) kind = PickKind::kColored;
    // The last match wins: an item that is both coloured and named is reported as named.
    if (isItem && wanted->namedItems && isNamed(object)) kind = PickKind::kNamed;
    if (!kind) continue;
    if (pickKind) *pickKind = kind;
    return index;
  }
  return 0;
}

int KNpcAI::GetNearestCharacter(int relationMask, int slot, int kind, int maxDistance, int except) const {
  const KNpc& npc = Npc[slot];
  return searchCells(
      cellOf(npc), searchRadius(npc, true),
      [&](const CellPlace& cell) {
        const int found = FindNpcAuto(cell, slot, static_cast<unsigned>(relationMask), kind, maxDistance);
        // Who is excepted counts as an empty cell. An except of 0 changes nothing, since 0 means
        // nobody anyway.
        return found == except ? 0 : found;
      },
      [slot](int found) { return NpcSet->GetDistance(slot, found); });
}

int KNpcAI::GetNearestObject(int slot, const AutoPickUp* wanted, int* pickKind) const {
  if (pickKind) *pickKind = 0;
  const KNpc& npc = Npc[slot];
  int x = 0, y = 0;
  npc.GetMpsPos(&x, &y);
  const int nearest = searchCells(
      cellOf(npc), searchRadius(npc, false),
      [&](const CellPlace& cell) { return FindObjectAuto(cell, slot, wanted, nullptr); },
      [x, y](int found) {
        int foundX = 0, foundY = 0;
        Object_[found].GetMpsPos(&foundX, &foundY);
        return KSubWorld::GetDistance(x, y, foundX, foundY);
      });
  const KObj& object = Object_[nearest];
  // The search ran without pickKind, because the cell looked at last needn't hold the nearest
  // object. Asking the winner's own cell again gives the kind that belongs to it.
  return nearest ? FindObjectAuto({object.m_RegionIdx, object.m_MapX, object.m_MapY}, slot, wanted, pickKind)
                 : 0;
}

void KNpcAI::ProcessPlayer() {
  KNpc& npc = own();
  if (inFear(npc)) {
    npc.m_TargetNpc = npc.m_TargetObj = 0;
    return CommonActionWithPlayer();
  }
  // These three must be brought up to date before FollowPeople, which takes a match with the
  // target as proof that he was already following, buying or chasing.
  if (npc.m_TargetNpc != m_friend) m_friend = 0;
  if (npc.m_TargetNpc != m_seller) m_seller = 0;
  if (npc.m_TargetNpc != m_pursuit.target) m_pursuit = {.target = npc.m_TargetNpc};
  // Automatic play moves him by itself, except up to townspeople and stalls.
  const KNpc& target = Npc[npc.m_TargetNpc];
  const bool isServed = target.m_Kind == NpcKind::kDialog || target.m_IsStall;
  if (npc.m_TargetNpc > 0 && (isServed || !own::fightsAutomatically(npc))) FollowPeople(npc.m_TargetNpc);
  // Read afresh, since FollowPeople may have cleared it.
  if (npc.m_TargetObj > 0) FollowObject(npc.m_TargetObj);
}

// Acts only on what is in reach. Farther objects stay chosen, and it is mainPickItem that walks to
// them.
void KNpcAI::FollowObject(int object) {
  KNpc& npc = own();
  if (isGone(npc)) {
    npc.m_TargetObj = 0;
  } else if (own::reaches(npc, Object_[object])) {
    Player[1].CheckObject(object);
    m_hasPickedUp.start(kAnswered);
  }
}

void KNpcAI::loseFriend(int slot) {
  if (!slot || slot != m_friend) return;
  m_friend = 0;
  const KNpc& own = Player[1].npc();
  if (isGone(own) || own.m_TargetNpc != slot) return;
  tellPlayer(isGone(Npc[slot]) ? "Người bạn theo đã gục ngã, dừng theo sau." : "Đã mất dấu, dừng theo sau.");
  halt();
}

bool own::reaches(const KNpc& npc, const KObj& object) {
  int x = 0, y = 0, ox = 0, oy = 0;
  npc.GetMpsPos(&x, &y);
  object.GetMpsPos(&ox, &oy);
  constexpr int kReach = 3968;  // square of nearly 63 map units
  // Squares are compared: 62 units give 3844 and are in reach, 63 give 3969 and aren't.
  return (ox - x) * (ox - x) + (oy - y) * (oy - y) <= kReach;
}

// Long attacks pause now and then, and the character steps aside while it does no damage. False: no blow now.
bool KNpcAI::attackInTime(KNpc& npc, const KNpc& target) {
  constexpr int kPause = 36;  // ticks
  KPlayer& player = Player[1];
  const int life = target.m_CurrentLife;
  const int ticks = player.m_AutoAttackTicks++;
  if (ticks >= kPause && m_AttackCount == 0) {
    // A pause ends when this counter passes 36. After blows in vain it rises once a call and lasts
    // 36 calls of stepping aside; otherwise the second check raises it once more in the same call,
    // and the pause lasts 18.
    const int pause = m_AttackPause++;
    // With a noted life of 500, a target at 500 or 520 was struck in vain; one at 480 wasn't,
    // unless that is its full life.
    const bool inVain = life == target.m_CurrentLifeMax || life == player.m_AutoTargetLife ||
                        (player.m_AutoTargetLife >= 1 && player.m_AutoTargetLife < life);
    if (inVain && pause < kPause && m_AttackPause) {
      CommonActionWithPlayer(npc.m_Index, 64, 128);
      return false;
    }
  }
  // Carries on a pause already begun, even if FollowPeople has set the ticks back to 0 meanwhile.
  if (m_AttackPause >= 1 && m_AttackPause <= kPause) {
    ++m_AttackPause;
    return false;
  }
  const int blows = m_AttackCount++;
  if (m_AttackPause > kPause) {
    player.m_AutoTargetLife = life;
    m_AttackPause = 0;
  }
  // After 36 blows the count returns to 0, and only then can the next pause begin.
  if (blows >= kPause - 1) m_AttackCount = 0;
  if (player.m_AutoTargetLife <= 0) player.m_AutoTargetLife = life;
  return true;
}

// Goes through the cases in order and ends at the first that fits. Stalls and townspeople come
// before enemies, so a hostile seller is traded with and not struck; whoever is left and is a
// player is followed as a friend.
void KNpcAI::FollowPeople(int target) {
  KNpc& npc = own();
  KNpc& other = Npc[target];
  KPlayer& player = Player[1];
  // Written for the automatic play in unused/AutoFight.cpp. The one in autoplay/ comes here only for
  // townspeople and stalls.
  const bool automatic = own::fightsAutomatically(npc);
  if (isGone(other) || isGone(npc) || other.m_RegionIdx < 0) {
    // Must come before the target is cleared, since loseFriend speaks and halts only while he is
    // still the target.
    loseFriend(target);
    player.m_AutoTargetLife = npc.m_TargetNpc = 0;
    return;
  }
  if (npc.m_IsStall) return forgetTarget();  // he stays with his goods
  if (automatic && gameLayer().isAimingByHand() && npc.m_FightMode) return;
  if (automatic && player.unoffered().m_AutoPause) {
    player.m_AutoTargetLife = npc.m_TargetNpc = npc.m_TargetObj = 0;
    return;
  }
  const int distance = NpcSet->GetDistance(target, m_NpcIndex);
  int x = 0, y = 0;
  other.GetMpsPos(&x, &y);
  const auto moveBeside = [&] {
    int ownX = 0, ownY = 0;
    npc.GetMpsPos(&ownX, &ownY);
    // Puts the place 30 units from the other, on the line to him: from 300 units to the right, x
    // grows by 300 * 30 / 300 = 30. distance mustn't be 0; both uses come after a test that it
    // exceeds a radius.
    x += (ownX - x) * kBesideFriend / distance;
    y += (ownY - y) * kBesideFriend / distance;
  };

  const bool isStall = other.m_Kind == NpcKind::kPlayer && other.m_IsStall;
  if (isStall || other.m_Kind == NpcKind::kDialog) {
    if (isStall && std::exchange(m_friend, 0) == target) return forgetTarget();  // he has just set it up
    if (isStall) m_seller = target;
    if (distance > other.m_DialogRadius) {
      if (isStall) moveBeside();
      return own::move(x, y);
    }
    if (isStall) {
      KPlayer::OpenBaiTan(other.m_ID);
    } else {
      KPlayer::DialogNpc(target, 1);
    }
    npc.m_TargetNpc = 0;
    return other.TurnTo(m_NpcIndex);
  }
  // The target was a stall until now. Without this he would go on to strike or follow its owner.
  if (m_seller == target) {
    tellPlayer("Sạp hàng này đã đóng.");
    return forgetTarget();
  }
  if (NpcSet->GetRelation(m_NpcIndex, target) == Relation::kEnemy) {
    if (std::exchange(m_friend, 0) == target) {
      // If only the PK modes have made an enemy of a team mate, the player must choose him anew.
      if (player.m_cTeam.has(other.m_ID) && !player.m_cPK.isOpponent(other.m_ID)) return forgetTarget();
      // The attack button, which otherwise picks the skill, wasn't pressed for this enemy.
      npc.SetActiveSkill(npc.m_SkillList.FindSame(player.m_nLeftSkill));
    }
    // An enemy player outside fight mode stays the target, but he is neither approached nor
    // struck.
    if (other.m_Kind == NpcKind::kPlayer && !other.m_FightMode) {
      player.m_AutoTargetLife = 0;
      return;
    }
    if (inFear(npc) || other.m_Doing == Doing::kJump) {
      player.m_AutoTargetLife = npc.m_TargetNpc = 0;
      return;
    }
    const ISkill* const skill = npc.GetActiveSkill();
    const bool canPay =
        !skill || npc.Cost(static_cast<NPCATTRIB>(skill->GetSkillCostType()), skill->GetSkillCost(&npc), 1);
    if (distance > strikingDistance(npc)) {
      // He doesn't run among the other side's people. On a slow line, repeated stops would keep him moving.
      if (!canPay && other.m_Kind == NpcKind::kPlayer) {
        if (m_pursuit.hasBegun()) stopHere();
        m_pursuit = {.target = target};
        return;
      }
      m_pursuit.goOn(distance);
      own::move(x, y);
      player.m_AutoTargetLife = 0;
      if (automatic) player.m_AutoAttackTicks = player.m_AutoCheckCount = 0;
      return;
    }
    // In reach the chase is over, so chooseEnemy must not take him for stuck.
    m_pursuit = {};
    const bool waitsForHorse = skill && skill->GetHorseLimited() && own::isChangingHorse();
    // attackInTime moves its counters on, so it isn't asked while he waits for the horse.
    if (waitsForHorse || (automatic && !attackInTime(npc, other))) return;
    if (!canPay) return;  // he waits for mana beside his monster
    npc.SendSerCommand(NPCCMD::Skill, npc.m_ActiveSkillId, -1, target);
    SendClientCmdSkill(npc.m_ActiveSkillId, -1, static_cast<int>(other.m_ID));
    return;
  }
  if (other.m_Kind != NpcKind::kPlayer) return;
  m_friend = target;
  if (distance <= kNearFriend) return;
  // He asks for a place beside the friend, where he stops by himself. A request to stop here would be
  // answered when he is already past this place, and lead him back.
  moveBeside();
  if (distance >= kRunsFrom && player.m_bRunMode) {
    SendClientCmdRun(x, y);
  } else {
    SendClientCmdWalk(x, y);
  }
}

void KNpcAI::CommonActionWithPlayer() {
  const KNpc& npc = own();
  if (npc.m_Kind != NpcKind::kPlayer || !npc.IsPlayer()) return;
  // A draw of up to 9 sends him to the origin itself. The steps are measured from there, so
  // repeated calls don't carry him farther off, unlike the other overload, which starts from where
  // he stands.
  const bool stays = g_Random(100) <= 9;
  const int dx = stays ? 0 : aside(400), dy = stays ? 0 : aside(200);
  SendClientCmdRun(npc.m_OriginX + dx, npc.m_OriginY + dy);
}

void KNpcAI::CommonActionWithPlayer(int slot, int rangeX, int rangeY) {
  const KNpc& npc = Npc[slot];
  if (npc.m_Kind != NpcKind::kPlayer || !npc.IsPlayer()) return;
  int x = 0, y = 0;
  npc.GetMpsPos(&x, &y);
  const int dx = aside(rangeX), dy = aside(rangeY);
  SendClientCmdRun(x + dx, y + dy);
}

void KNpcAI::GotoWhere(int x, int y, int mode) {
  KPlayer& player = Player[1];
  // Mode 0 goes as the player has chosen, 1 walks, 2 runs. A request that comes too soon after the
  // last is dropped, not kept for later.
  if (mode < 0 || mode > 2 || player.m_nTickCount <= own::kMovePause) return;
  const int left = x - static_cast<int>(origin.x), top = y - static_cast<int>(origin.y);
  if (mode == 2 || (mode == 0 && player.m_bRunMode)) {
    SendClientCmdRun(left, top);
  } else {
    SendClientCmdWalk(left, top);
  }
  player.m_nTickCount = 0;
}

void KNpcAI::Setscpos(int slot, int, int) {
  KNpc& npc = Npc[slot];
  // This place becomes the centre for the random runs in CommonActionWithPlayer.
  npc.GetMpsPos(&npc.m_OriginX, &npc.m_OriginY);
  npc.m_OriginSubWorldIdx = npc.m_SubWorldIdx;
}

bool KNpcAI::AiCheckDistance(int x1, int y1, int x2, int y2, int limit) {
  return KSubWorld::GetDistance(x1, y1, x2, y2) <= limit;
}

// Who runs away can still be caught, so that time doesn't count.
void KNpcAI::Pursuit::goOn(int distance) {
  if (Npc[target].m_Doing == Doing::kRun) *this = {.target = target};
  ++ticks;
  // ticks counts the calls since he last came nearer. With nearest at 280, distances of 285, 285
  // and 270 give 1, 2 and 0.
  if (distance < nearest) ticks = 0;
  nearest = std::min(nearest, distance);
}

// Whom he fights already, unless he can't get to him, or the nearest one matters more: players before
// monsters, those in reach first. 0: nobody is there.
int KNpcAI::chooseEnemy() const {
  constexpr int kPatience = 2 * kTicksPerSecond;
  const int current = own().m_TargetNpc;
  const auto isInReach = [this](int slot) {
    return NpcSet->GetDistance(slot, m_NpcIndex) <= strikingDistance(own());
  };
  const auto rank = [&](int slot) {
    const bool isPlayer = Npc[slot].m_Kind == NpcKind::kPlayer && canBeStruck(Npc[slot]);
    // A monster ranks 0, a player 1, and one in reach 2.
    return isPlayer ? 1 + isInReach(slot) : 0;
  };
  // Two seconds without coming nearer, while still out of reach.
  const bool isStuck = m_pursuit.target == current && m_pursuit.ticks >= kPatience && !isInReach(current);
  const int nearest = GetNearestCharacter(Relation::kEnemy, m_NpcIndex, 0, 0, isStuck ? current : 0);
  const bool canGoOn = current > 0 && canBeStruck(Npc[current]) &&
                       NpcSet->GetRelation(m_NpcIndex, current) == Relation::kEnemy;
  // Equal ranks don't make him turn, so he doesn't waver between two monsters.
  const bool turns = isStuck || rank(nearest) > rank(current);
  // Even one he can't get to is kept if there is nobody else.
  return canGoOn && (!turns || !nearest) ? current : nearest;
}

// The attack button. The next ticks approach the enemy and attack him.
void KNpcAI::mainSkillattack(int slot, int which) {
  // Set before anything else, because chooseEnemy measures distances from it.
  m_NpcIndex = slot;
  KNpc& npc = own();
  KPlayer& player = Player[1];
  if (g_fp->isFollowing() || isGone(npc) || own::fightsAutomatically(npc) || npc.m_SubWorldIdx < 0 ||
      npc.m_RegionIdx < 0) {
    npc.m_TargetNpc = npc.m_TargetObj = 0;
    return;
  }
  if (npc.m_TargetNpc > 0 && Npc[npc.m_TargetNpc].m_SubWorldIdx != npc.m_SubWorldIdx) {
    Npc[npc.m_TargetNpc].m_AutoTargetMark = 0;
    npc.m_TargetNpc = npc.m_TargetObj = 0;
    return;
  }
  // Outside fight mode the button only gets him off the horse and seats him.
  if (!npc.m_FightMode) {
    if (npc.m_RideHorse) own::changeHorse();
    npc.m_TargetNpc = npc.m_TargetObj = 0;
    if (!npc.m_AutoFight) player.m_AutoAttackTicks = player.m_AutoCheckCount = 0;
    return own::sit(npc);
  }
  const bool isJumping = npc.m_TargetNpc > 0 && Npc[npc.m_TargetNpc].m_Doing == Doing::kJump;
  if (inFear(npc) || isJumping) {
    npc.m_TargetNpc = 0;
    if (isJumping && !npc.m_AutoFight) own::resetAttack();
    return;
  }
  npc.SetActiveSkill(npc.m_SkillList.FindSame(which ? player.m_nRightSkill : player.m_nLeftSkill));
  own::mountFor(npc);
  const int target = chooseEnemy();  // that depends on how far the skill reaches
  npc.m_TargetNpc = target;
  if (!target) {
    halt();
    npc.SendSerCommand(NPCCMD::Stand);
  } else if (isGone(Npc[target])) {
    Npc[target].m_AutoTargetMark = 0;
    npc.m_TargetNpc = 0;
    if (!npc.m_AutoFight) player.m_AutoTargetLife = 0;
  }
}

void KNpcAI::mainPickItem(int slot) {
  m_NpcIndex = slot;
  KNpc& npc = own();
  if (g_fp->isFollowing() || Player[1].CheckTrading() || isGone(npc) || npc.m_SubWorldIdx < 0 ||
      npc.m_RegionIdx < 0 || inFear(npc)) {
    npc.m_TargetNpc = npc.m_TargetObj = 0;
    return;
  }
  if (npc.m_TargetObj < 1) {
    // The first search wants only what is valuable and fits into the bag, and leaves medicine out
    // once there is no room for more.
    AutoPickUp wanted{
        .namedItems = 1, .coloredItems = 1, .withoutMedicine = roomForMedicine() < 1, .onlyWithRoom = true};
    npc.m_TargetObj = GetNearestObject(slot, &wanted, nullptr);
    if (npc.m_TargetObj < 1) {  // nothing valuable
      wanted.money = wanted.other = 1;
      npc.m_TargetObj = GetNearestObject(slot, &wanted, nullptr);
    }
    if (npc.m_TargetObj < 1) {  // if anything is left, it says that the bag is full
      wanted.onlyWithRoom = false;
      npc.m_TargetObj = GetNearestObject(slot, &wanted, nullptr);
    }
    if (npc.m_TargetObj < 1) {
      // Searches once more only if medicine had been left out. If some lies there, the player
      // hears that he has enough, rather than that nothing is near.
      const bool isMedicine =
          std::exchange(wanted.withoutMedicine, false) && GetNearestObject(slot, &wanted, nullptr);
      if (isMedicine) return tellPlayer(enoughMedicine());
      if (m_hasPickedUp.isOver()) tellPlayer("Gần đây không có gì để nhặt nhanh.");
      return;
    }
    // Otherwise FollowPeople would lead him back to the character.
    npc.m_TargetNpc = 0;
  }
  const int object = npc.m_TargetObj;
  int x = 0, y = 0;
  Object_[object].GetMpsPos(&x, &y);
  // The object stays chosen, so a later press, or FollowObject once he is near, takes it.
  if (!own::reaches(npc, Object_[object])) return GotoWhere(x, y, 0);
  if (Object_[object].GetKind() == ObjKind::kMoney) {
    Player[1].PickUpMoney(object, slot);
  } else {
    Player[1].PickUpItem(object, slot);
  }
  m_hasPickedUp.start(kAnswered);
  npc.m_TargetObj = 0;
}
