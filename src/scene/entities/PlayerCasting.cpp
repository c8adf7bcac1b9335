// ZELMainPlayer: using a skill. The cast is shown at once, without waiting for the server.
#include "gui/hud/ZELGatherProgress.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/items/ZELOneKeyEquip.h"
#include "model/items/ItemRequests.h"
#include "model/items/ItemUtil.h"
#include "protocol/ItemKinds.h"
#include "protocol/Send.h"
#include "protocol/Skills.h"
#include "render/effects/SpawnPatterns.h"
#include "render/map/ZELMapLayer.h"
#include "res/tables/ZELPropertyManager.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/CastEffects.h"
#include "scene/entities/Cells.h"
#include "scene/entities/PlayerNotices.h"
#include "scene/entities/SkillRules.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

namespace {

// How long a blocked skill is retried, counted from when it was first remembered.
constexpr uint32_t kPendingSkillMs = 2000;
// Values of petKind(), matched with the skill's flags for whom it may help.
constexpr int kBodyguard = 2, kPet = 3;
constexpr uint32_t kShortRange = 3;  // cells; a skill that reaches no farther is used from close by

const _SkillBase* skillRow(uint32_t skill) { return ZELTableManager::getInstance()->getSkillBase(skill); }

const MagicDataPropertyLayout* effectRecord(int magicId) {
  // Must be checked before the conversion, which would turn -1 into a huge id.
  if (magicId < 0) return nullptr;
  return ZELPropertyManager::getInstance()->getMagicProperty(static_cast<uint32_t>(magicId));
}

// Gathering comes first, then the kind in the effect's record if it names one; only then does the
// weapon decide.
AttackKind attackKindOf(uint32_t skill, int magicId, bool holdsBow) {
  if (skill == kSkillGather) return AttackKind::Gather;
  const MagicDataPropertyLayout* magic = effectRecord(magicId);
  if (magic && magic->attackKind >= 1) return static_cast<AttackKind>(magic->attackKind);
  return holdsBow ? AttackKind::Shot : AttackKind::Strike;
}

// Other characters pass once they are alive and not spared. NPCs must also be attackable and not
// act as quest givers.
bool isValidEnemy(const ZELGameScene& scene, const ZELEntity* target) {
  if (!target || target->IsMainRole() || target->m_dead || scene.isSpared(*target)) return false;
  if (target->m_isCharacter) return true;
  const auto* npc = dynamic_cast<const ZELNpc*>(target);
  return npc && npc->isAttackable() && !npc->IsQuestGiverLike();
}

// A teammate is selected to be helped, unless a tap on him has made him the attack target.
bool isMeantAsEnemy(const ZELGameScene& scene, const ZELEntity* selected, uint32_t attackTargetId) {
  return isValidEnemy(scene, selected) &&
         (selected->m_tempId == attackTargetId || !scene.m_mainPlayer->isTeammate(*selected));
}

bool isOtherPlayer(const ZELEntity* target) {
  return target && target->m_isCharacter && !target->IsMainRole();
}

// A player whom the PK mode protects. Teammates are selected to be helped, so an attack looks for another.
bool isForbiddenTarget(const ZELGameScene& scene, const ZELEntity* target) {
  return isOtherPlayer(target) && !target->m_dead && !scene.isCanAttackPlayer(target) &&
         !scene.isEnemyOutsideMode(target) && !scene.m_mainPlayer->isTeammate(*target);
}

bool fliesOutwards(const MagicDataPropertyLayout::Spawner& child) {
  using enum SpawnPattern;
  constexpr int kAtImpact = 4;
  constexpr SpawnPattern kOutwards[] = {OrbitSparks, CellsAround, ThreeWays};
  return child.kind == kAtImpact &&
         std::ranges::count(kOutwards, static_cast<SpawnPattern>(child.pattern)) > 0;
}

// Such a skill strikes all around the caster and reaches nobody from afar. With a delay until the impact,
// what follows the effect flies to the target, or off in all directions.
bool hasEffectAroundCaster(uint32_t skill) {
  constexpr float kAnyDistance = 640;
  const int magicId = magicOfSkill(skill);
  const MagicDataPropertyLayout* magic = effectRecord(magicId);
  // Effects that start at the target or travel to it are ruled out first. Of the rest, either a
  // spawner that flies outwards or an impact without delay is enough.
  return magic && !magic->startsAtTarget() && !magic->travelsToTarget() &&
         (std::ranges::any_of(magic->spawners, fliesOutwards) ||
          ZELPropertyManager::getInstance()->computeEffectImpactDelayMs(static_cast<uint32_t>(magicId),
                                                                        kAnyDistance) == 0);
}

// True while a recent item move leads to one of the hands. useSkill then remembers the skill
// instead of refusing it for the wrong weapon.
bool isChangingWeapon() {
  return std::ranges::any_of(recentMoves(), [](const auto& move) {
    const stObjectLocation& to = move.second;
    return to.isWorn() && (to.y == EquipCell::RightHand || to.y == EquipCell::LeftHand);
  });
}

}  // namespace

void ZELMainPlayer::stopRepeatAttack() {
  m_repeatAttack = false;
  m_repeatAttackSkill = 0;
}

void ZELMainPlayer::setAttackTarget(uint32_t tempId) {
  if (m_repeatAttack && tempId != m_attackTargetId) clearQueuedPath();  // it led to the former one
  m_attackTargetId = tempId;
  // Without a target nothing is repeated, but the repeated skill itself stays noted.
  if (tempId == 0) m_repeatAttack = false;
}

void ZELMainPlayer::breakOffAttack() {
  m_repeatAttack = false;
  ZELOneKeyEquip::getInstance()->forgetAttack();
  // Only a waiting attack is dropped; a waiting heal or buff survives.
  if (m_pendingSkill.skill != 0 && isRepeatedSkill(skillRow(m_pendingSkill.skill))) m_pendingSkill = {};
}

// ---- Checks

// Some servers don't use mana at all: they send a maximum of 0, or none, for which the client has 1.
bool ZELMainPlayer::canPay(uint32_t skill) const {
  const CRoleSkill* entry = FindSkillByID(skill);
  const int64_t cost = entry ? entry->manaCost() : 0;
  // A skill without an entry of its own, for which no cost is known, can always be paid.
  return !entry || m_mp >= cost || m_maxMp <= 1;
}

uint32_t ZELMainPlayer::serverPaceGapMs(uint32_t skill) const {
  return skillPaceMs(skill, skillRow(skill), m_attackSpeed);
}

uint32_t ZELMainPlayer::skillCooldownLeftMs(uint32_t skill) const {
  const auto lastUse = m_castTimesMs.find(skill);
  if (lastUse == m_castTimesMs.end()) return 0;
  // The unsigned difference stays right when the 32-bit clock wraps. With a cooldown of 1000 ms
  // and 400 passed, 600 are left.
  const uint32_t passed = entityClockMs32() - lastUse->second, whole = skillCooldownMs(skillRow(skill));
  return passed < whole ? whole - passed : 0;
}

// Two limits must both have run out: the skill's own cooldown, and the gap since the last cast of
// any skill.
bool ZELMainPlayer::isSkillReady(uint32_t skill) const {
  return skillCooldownLeftMs(skill) == 0 &&
         (!m_lastCastMs || entityClockMs32() - *m_lastCastMs >= serverPaceGapMs(skill));
}

// Compares the rest of the cooldown with the gap between casts: 300 ms left with a gap of 800
// gives true, 900 left gives false.
bool ZELMainPlayer::wouldBlowDelay(uint32_t skill) const {
  return isBuiltInSkill(skill) || skillCooldownLeftMs(skill) < serverPaceGapMs(skill);
}

bool ZELMainPlayer::holdsWeaponFor(uint32_t skill) const {
  // The generic attack is first turned into the one for the weapon held, whose row is then
  // checked. A skill without a row fits every weapon.
  const _SkillBase* row = skillRow(plainAttackFor(skill, holdsBow()));
  return !row || fitsWeapons(*row, kindOfItem(m_sculpt.leftHand), kindOfItem(m_sculpt.rightHand));
}

bool ZELMainPlayer::canUseSkillWeapon(const _SkillBase* row) {
  if (!row || holdsWeaponFor(row->id)) return true;
  // No warning if the quick equipment change is about to bring the attack itself.
  if (!ZELOneKeyEquip::getInstance()->bringsAttack()) warnWrongWeapon();
  return false;
}

// ---- Targets

uint32_t ZELMainPlayer::resolveFriendlySkillTargetID(const _SkillBase* row) const {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  const ZELEntity* target = row && scene ? scene->getSelectedTarget() : nullptr;
  // Whenever the selected target can't be helped, the player himself receives the skill. A dead
  // target qualifies only as a fallen friend.
  if (!target || (target->m_dead && !scene->isFallenFriend(*target))) return m_tempId;
  if ((row->flags & SkillFlag::PartyMembers) && isTeammate(*target)) return target->m_tempId;
  const auto* npc = dynamic_cast<const ZELNpc*>(target);
  const int petKind = npc ? npc->petKind() : 0;
  // Bodyguards and pets each need their own flag in the skill.
  const bool helped = (petKind == kBodyguard && (row->flags & SkillFlag::Bodyguards)) ||
                      (petKind == kPet && (row->flags & SkillFlag::Pets));
  return helped ? target->m_tempId : m_tempId;
}

// A forced target beats everything. A friendly skill then goes to the noted receiver or, failing
// that, to whoever is selected; others go to the attack target. 0 means that there is none.
uint32_t ZELMainPlayer::skillTargetId(const _SkillBase* row, const SkillRequest& request) const {
  if (request.forcedTargetId != 0) return request.forcedTargetId;
  if (row && (row->flags & SkillFlag::Friendly)) {
    // The receiver was noted when the skill was first blocked, so a retry still helps him if the
    // selection has changed since.
    const ZELEntity* receiver = findNpcOrCharacter(request.receiverId, true);
    const bool canReceive =
        receiver && (!receiver->m_dead || ZELGameScene::getInstance()->isFallenFriend(*receiver));
    return canReceive ? request.receiverId : resolveFriendlySkillTargetID(row);
  }
  if (row && (row->flags & SkillFlag::NeverSelf) && m_attackTargetId == m_tempId) return 0;
  return m_attackTargetId;
}

// Keeps the selected target if it can be attacked, else selects another. False: there is none.
bool ZELMainPlayer::selectEnemyTarget(bool preferEnemyPlayers) {
  ZELGameScene* scene = ZELGameScene::getInstance();
  ZELEntity* selected = scene->getSelectedTarget();
  const bool valid = isMeantAsEnemy(*scene, selected, m_attackTargetId);
  // A selected monster is good enough, unless enemy players are preferred.
  if (valid && (selected->m_isCharacter || !preferEnemyPlayers)) return true;

  // Enemy players are searched first. If none is found, a valid monster stays selected, and other
  // monsters are searched only when there was no valid target.
  ZELEntity* found = scene->findBestEnemyPlayer();
  if (!found && !valid) found = scene->findBestAutoTarget(AutoTargetMode::MonstersOnly);
  if (!found && !valid && scene->m_autoTargetMode != AutoTargetMode::MonstersOnly)
    found = scene->findBestAutoTarget(AutoTargetMode::Monsters);
  if (found) scene->selectEntityAsTarget(found);
  return valid || found;
}

bool ZELMainPlayer::isInReach(const ZELEntity& target, uint32_t skill) const {
  // Without a row nothing is in reach, while range 0 reaches everything.
  const _SkillBase* row = skillRow(plainAttackFor(skill, holdsBow()));
  return row && (row->range == 0 ||
                 static_cast<uint32_t>(stepsBetween(getMapGrid(), target.getMapGrid())) <= row->range);
}

// Range 0 means no limit, so only the plain attack walks to a target that the skill's effect doesn't reach.
// Nobody leaves other enemy players beside him for that.
uint32_t ZELMainPlayer::blowFor(const ZELEntity& target, uint32_t skill) const {
  const _SkillBase* row = skillRow(skill);
  const ZELGameScene& scene = *ZELGameScene::getInstance();
  // An entity counts as beside the player if the plain attack would reach it.
  const auto isEnemyBeside = [&](const auto& entry) {
    const ZELEntity* const entity = entry.second;
    return entity->m_isCharacter && isMeantAsEnemy(scene, entity, m_attackTargetId) &&
           isInReach(*entity, kSkillPlainAttack);
  };
  const bool isAroundPlayer = row && row->range == 0 && hasEffectAroundCaster(skill);
  const bool isTooFar = isAroundPlayer && !isInReach(target, kSkillPlainAttack) &&
                        !(target.m_isCharacter && std::ranges::any_of(scene.m_entities, isEnemyBeside));
  // Nobody who fights from afar runs up to his enemy by himself when his mana runs out.
  const bool strikesFromAfar = row && !isAroundPlayer && (row->range == 0 || row->range > kShortRange);
  const bool staysAway = strikesFromAfar && !m_autoTraining && !isInReach(target, kSkillPlainAttack);
  // Out of mana, a ranged skill is still kept while the target is beyond the plain attack's reach,
  // except in training. An area skill that can't reach the target gives way to the plain attack
  // even if it can be paid.
  return (canPay(skill) || staysAway) && !isTooFar ? skill : kSkillPlainAttack;
}

void ZELMainPlayer::approachTarget(const ZELEntity& target, const _SkillBase& row, uint32_t nowMs) {
  // Nobody sets off who is still moving, holds an attack or trains on the spot.
  if (!isStandingStill() || isAttackHoldActive() || trainsInPlace()) return;
  const Vec2 own = getMapGrid(), goal = target.getMapGrid();
  const bool nothingMoved = goal == m_approach.targetCell && own == m_approach.ownCell;
  // As long as neither side has changed its cell, a new path is sought only after the skill's
  // cooldown has passed, not on every call.
  if (nothingMoved && nowMs - m_approach.startedMs < skillCooldownMs(&row)) return;
  m_approach = {goal, own, nowMs};

  // Without a map to check for obstacles, the way leads to the target's own cell.
  Vec2 cell = goal;
  if (const ZELMapLayer* map = currentMapLayer())
    cell = approachCell(own, goal, static_cast<int>(row.range),
                        [map](int x, int y) { return map->isMoveObstacle(x, y); });
  ZELGameScene::getInstance()->gotoGrid(static_cast<int>(cell.x), static_cast<int>(cell.y), false);
  noteVainAttempt(target);
}

// ---- Requests

bool ZELMainPlayer::OnSelectSkill(uint32_t skill, bool preferEnemyPlayers) {
  // Settles the target for a skill that the player picks himself, then passes it to useSkill with
  // a request that is remembered if it is blocked. The result is true only if the skill was sent
  // at once.
  ZELGameScene* scene = ZELGameScene::getInstance();
  if (skill == 0 || !scene) return false;
  if (isDeadOrDying()) {
    stopRepeatAttack();
    return false;
  }
  if (!mayUseSkill(skill)) {
    noticeSkillRefusal("Chưa học kỹ năng này!");
    return false;
  }
  // The attack button has no row of its own; it needs a target like the attack that it stands for.
  const _SkillBase* row = skillRow(plainAttackFor(skill, holdsBow()));
  if (needsEnemyTarget(row) && !scene->isEnemyOutsideMode(scene->getSelectedTarget())) {
    const bool isForbidden = isForbiddenTarget(*scene, scene->getSelectedTarget());
    // The search for another target goes on after this warning. If it fails too, the second notice
    // is left out, so that only one appears.
    if (isForbidden) warnForbiddenTarget(getPkAttackModeName(pkMode()));
    if (!selectEnemyTarget(preferEnemyPlayers)) {
      if (!isForbidden) noticeSkillRefusal("Không có mục tiêu công kích hợp lệ!");
      return false;
    }
  }
  if (isRepeatedSkill(row)) {
    // Following or walking to a former goal would pull the player away from the fight.
    scene->stopFollow();
    scene->leaveMoveGoal();
  }
  const ZELEntity* target = scene->getSelectedTarget();
  const bool isOutsideMode = scene->isEnemyOutsideMode(target);
  const bool isHelp = row && (row->flags & SkillFlag::Friendly);
  const bool isEnemy = isMeantAsEnemy(*scene, target, m_attackTargetId);
  SkillRequest request{.rememberIfBlocked = true, .preferEnemyPlayers = preferEnemyPlayers};
  if (row && mayHelpAnyPlayer(*row) && isOtherPlayer(target) && !isEnemy) {
    // Aims the help at this player whatever the attack target is. If he was the attack target, he
    // stops being it, so that the blows don't go on at him.
    request.forcedTargetId = target->m_tempId;
    request.helpsOther = true;
    if (m_attackTargetId == target->m_tempId) m_attackTargetId = 0;
  } else if (target && !isHelp && (isOutsideMode || isEnemy)) {
    m_attackTargetId = target->m_tempId;
    if (isOutsideMode) request.forcedTargetId = target->m_tempId;  // training turns to its own target
  } else if (target && !isHelp && m_attackTargetId == target->m_tempId) {
    m_attackTargetId = 0;  // a townsperson or friend, who is selected for something else
  }
  return useSkill(skill, request);
}

// Gathers if the target can be gathered, otherwise uses the skill in the first hotkey slot. The
// attack target is set even if that slot is empty.
void ZELMainPlayer::UseSkillOnCharacter(ZELEntity* target) {
  if (!target) return;
  const auto* npc = dynamic_cast<const ZELNpc*>(target);
  const uint32_t skill = npc && npc->isGatherable() ? kSkillGather : m_hotkeySkillIds[0];
  m_attackTargetId = target->m_tempId;
  if (skill != 0) useSkill(skill);
}

bool ZELMainPlayer::castSkillOnce(uint32_t skill) { return castSkillOnTarget(skill, 0); }

bool ZELMainPlayer::castSkillOnTarget(uint32_t skill, uint32_t targetId) {
  // useSkill makes an attack the repeated one, so the former state is saved and put back. A single
  // cast thus doesn't replace what is being repeated. A targetId of 0 leaves the choice to
  // skillTargetId.
  const bool repeating = m_repeatAttack;
  const uint32_t repeated = m_repeatAttackSkill;
  const bool sent = useSkill(skill, {.forcedTargetId = targetId});
  m_repeatAttack = repeating;
  m_repeatAttackSkill = repeated;
  return sent;
}

void ZELMainPlayer::rememberPendingSkill(uint32_t skill, uint32_t nowMs, const SkillRequest& request) {
  // Remembering the same skill again only renews the request, not the deadline, so retries can't
  // extend the wait. A different skill takes the place: a waiting heal or buff moves to next,
  // while a waiting attack is dropped.
  if (m_pendingSkill.skill != skill) {
    const PendingSkill former = std::exchange(m_pendingSkill, {skill, nowMs + kPendingSkillMs});
    if (former.skill != 0 && !isRepeatedSkill(skillRow(former.skill))) {
      m_pendingSkill.next = former.skill;
      m_pendingSkill.nextRequest = former.request;
    }
  }
  m_pendingSkill.request = request;
}

void ZELMainPlayer::retryPendingSkill(uint32_t nowMs) {
  if (m_pendingSkill.skill == 0) return;
  const uint32_t forcedId = m_pendingSkill.request.forcedTargetId;
  const ZELEntity* target = findNpcOrCharacter(forcedId != 0 ? forcedId : m_attackTargetId);
  const bool targetIsGone = needsEnemyTarget(skillRow(m_pendingSkill.skill)) && (!target || target->m_dead);
  // The signed difference works across a wrap of the clock: with a deadline of 1000, 900 gives
  // -100 and waits, 1500 gives 500 and gives up. An attack also ends when its target is gone or
  // dead.
  if (targetIsGone || static_cast<int32_t>(nowMs - m_pendingSkill.deadlineMs) >= 0) {
    m_pendingSkill = {};
    return;
  }
  // The request is passed by value, so useSkill may replace m_pendingSkill while it runs.
  useSkill(m_pendingSkill.skill, m_pendingSkill.request);
}

bool ZELMainPlayer::useSkill(uint32_t skill) { return useSkill(skill, {}); }

// The common path of all requests: checks the player, then weapon, target, range and cooldown, and
// sends only if all of them pass. A blocked request is remembered only if it asks for it. True
// means sent.
bool ZELMainPlayer::useSkill(uint32_t skill, SkillRequest request) {
  if (!ZELGameScene::getInstance() || !isConnected()) return false;
  if (!isDeadOrDying() && !IsRideFightHorse()) {
    warnNoWarHorse();
    stopRepeatAttack();
    m_pendingSkill = {};
    return false;
  }
  if (isDeadOrDying() || !mayUseSkill(skill)) {
    stopRepeatAttack();
    return false;
  }

  // From here on the skill is the attack that fits the weapon, so cooldown, repetition and pending
  // entry are all kept under that id.
  skill = plainAttackFor(skill, holdsBow());
  const _SkillBase* row = skillRow(skill);
  // An attack skill used to help another player must not be repeated on him.
  const bool isRepeated = isRepeatedSkill(row) && !request.helpsOther;
  if (m_shopOpen && isRepeated) {
    warnOpenStall();
    stopRepeatAttack();
    m_pendingSkill = {};
    return false;
  }
  if (isRepeated) {
    // Set before range and cooldown are checked, so that an attack blocked by either is still
    // repeated. The weapon checks below take it back.
    m_repeatAttack = true;
    m_repeatAttackSkill = skill;
    if (request.preferEnemyPlayers && m_autoTraining)
      ZELGuiAutoAttack::getInstance()->m_autoTrainSkill = skill;
  }
  // Waits for the weapon that is on its way to the hand. Repetition stops meanwhile, and the
  // remembered skill starts it again.
  if (request.rememberIfBlocked && !holdsWeaponFor(skill) && isChangingWeapon()) {
    m_repeatAttack = false;
    rememberPendingSkill(skill, entityClockMs32(), request);
    return false;
  }
  if (skill != kSkillGather && !canUseSkillWeapon(row)) {
    m_repeatAttack = false;
    return false;
  }

  const uint32_t now = entityClockMs32();
  const uint32_t targetId = skillTargetId(row, request);
  const bool isHelp = request.helpsOther || (row && (row->flags & SkillFlag::Friendly));
  const ZELEntity* target = findNpcOrCharacter(targetId, isHelp);
  const auto* const npc = dynamic_cast<const ZELNpc*>(target);
  if (skill == kSkillGather && target && !(npc && npc->isGatherable())) {  // the next target is an enemy
    breakOffAttack();
    return false;
  }
  const bool hasRange =
      row && row->range > 0 && (request.forcedTargetId != 0 || !(row->flags & SkillFlag::Friendly));
  if (hasRange && target &&
      static_cast<uint32_t>(stepsBetween(getMapGrid(), target->getMapGrid())) > row->range) {
    approachTarget(*target, *row, now);
    // Nothing else repeats it when the player gets there.
    if (request.helpsOther && request.rememberIfBlocked) rememberPendingSkill(skill, now, request);
    return false;
  }
  // A heal or buff that waits comes first. The attack follows by itself, since it is repeated.
  const bool isHealWaiting = m_pendingSkill.skill != 0 && !isRepeatedSkill(skillRow(m_pendingSkill.skill));
  if (request.rememberIfBlocked && isRepeated && isHealWaiting && target && !target->m_dead) return false;
  if (!isSkillReady(skill)) {
    // Fixes the receiver before the wait; the retry then doesn't choose again.
    request.receiverId = targetId;
    if (request.rememberIfBlocked) rememberPendingSkill(skill, now, request);
    return false;
  }

  if (!request.isRepetition && !canPay(skill)) warnNoMana();  // the server decides
  m_lastCastMs = m_castTimesMs[skill] = now;
  // Any cast empties the pending entry. If it was the pending skill itself, the one queued behind
  // it moves up and gets a full wait of its own.
  const PendingSkill pending = std::exchange(m_pendingSkill, {});
  if (pending.skill == skill && pending.next != 0)
    rememberPendingSkill(pending.next, now, pending.nextRequest);
  sendSkill(skill, targetId, target);
  // The server may refuse blows at whom the PK mode spares, without a word.
  if (isRepeated && target && ZELGameScene::getInstance()->isSpared(*target)) noteVainAttempt(*target);
  return true;
}

// ---- The cast

void ZELMainPlayer::sendSkill(uint32_t skill, uint32_t targetId, const ZELEntity* target) {
  // Builds the message from the target's present cell, sends it and shows the cast without waiting
  // for an answer.
  const int magicId = magicOfSkill(skill);
  const AttackKind kind = attackKindOf(skill, magicId, holdsBow());
  const bool atNpc = target && !target->m_isCharacter;
  SkillCast cast{.casterId = m_tempId,
                 .targetId = targetId,
                 .skillId = static_cast<uint16_t>(skill == kSkillGather ? kSkillPlainAttack : skill),
                 .direction = static_cast<uint8_t>(m_direction),
                 .parties = atNpc || targetId == 0 ? CastParties::PlayerAtNpc : CastParties::PlayerAtPlayer,
                 .attackKind = m_riding ? ridingAttackKind(kind) : kind};
  if (target) {
    const Vec2 cell = target->getMapGrid();
    cast.targetX = static_cast<uint16_t>(static_cast<int>(cell.x));
    cast.targetY = static_cast<uint16_t>(static_cast<int>(cell.y));
    // Two figures on the same cell have no direction between them, so 0 is sent.
    cast.direction = static_cast<uint8_t>(cell == getMapGrid() ? 0 : computeDir8To(target->position()));
  }
  MessageBuilder request(cast);
  // The id follows the cast as the list of targets, and is left out when there is none.
  if (targetId != 0) request.add(targetId);
  send(request);

  if (skill == kSkillGather && atNpc) ZELGatherProgress::onGatherHit(targetId);
  // Uses the skill's own id, not the one sent, which differs for gathering.
  if (ZELGuiMain* hud = currentHud()) hud->startSkillCooldownByID(skill);
  showOwnCast(cast, magicId);
}

void ZELMainPlayer::showOwnCast(const SkillCast& cast, int magicId) {
  const bool bow = holdsBow();
  // A cast without an attack kind has no pose and doesn't interrupt walking, but its effect is
  // still launched.
  if (cast.attackKind != AttackKind::None) {
    clearQueuedPath();
    // Only attacks end the following; after a heal or buff it goes on.
    if (isRepeatedSkill(skillRow(cast.skillId))) ZELGameScene::getInstance()->stopFollow();
    requestAttackAnimation(actionOfAttack(cast.attackKind, bow), static_cast<int>(cast.attackKind),
                           castTargetPoint(cast, position()));
  }
  if (ZELMapLayer* map = currentMapLayer()) {
    const Vec2 launch = getEffectLaunchPos(bow);
    // The effect starts at the launch point for the weapon held rather than at the player's
    // position.
    launchCastEffect(cast, {magicId, launch, castTargetPoint(cast, launch), bow, bow}, map);
  }
}
