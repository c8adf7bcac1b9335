// ZELMainPlayer: what it does by itself in every frame, and automatic training.
#include <cstdlib>

#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "model/social/OwnTeam.h"
#include "protocol/NpcDialog.h"
#include "protocol/Send.h"
#include "protocol/Skills.h"
#include "render/map/ZELMapLayer.h"
#include "res/sprites/ZELPakManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/MovePacer.h"
#include "scene/entities/PlayerNotices.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/paths/GridPoint.h"

namespace {

constexpr float kTalkDistance = 150;
constexpr int kLeaderDistanceCells = 29;
constexpr int kAttemptsToGiveUp = 10;
constexpr uint32_t kGiveUpMs = 30000;
constexpr uint32_t kRoamPauseMs = 700;
constexpr uint32_t kStruckMs = 10000;  // in which an attacker is struck back
constexpr int kExitCells = 8;          // an exit may be wide, and only its center is known
// Tries for one roaming goal, and the exclusive limits of its offset: at most 25 cells across and
// 37 down.
constexpr int kRoamTries = 8, kRoamCellsX = 26, kRoamCellsY = 38;
constexpr int kSignFrames = 7;
constexpr float kSignFrameDelay = 0.3f;

// Less than `limit` in either direction; short ways are likelier.
int randomOffset(int limit) {
  const double first = std::rand(), second = std::rand();
  // Adding 1 keeps the quotient below 1, and the cast cuts toward zero, so a limit of 26 gives -25
  // to 25.
  return static_cast<int>((first - second) / (RAND_MAX + 1.0) * limit);
}

// To be selected and helped, but never attacked by automatic training.
bool isFriendly(const ZELEntity& entity) {
  const ZELGameScene& scene = *ZELGameScene::getInstance();
  return scene.isSpared(entity) || scene.m_mainPlayer->isTeammate(entity);
}

// Pictures that can't be loaded are skipped. The result is null if none is left, and a still
// picture if there is just one.
Sprite* createTrainingSign() {
  std::vector<RefPtr<Frame>> frames;
  for (int i = 0; i < kSignFrames; ++i) {
    const Sprite* picture = ZELPakManager::getInstance()->createAnimationSprite(
        {"data\\Interfaces_5.gl", 15, i}, kSignFrameDelay, nullptr, 0, 0);
    if (picture && picture->frame()) frames.emplace_back(picture->frame());
  }
  if (frames.empty()) return nullptr;
  Sprite* sign = Sprite::create(frames.front().get());
  if (frames.size() > 1) sign->play(Animation::create(std::move(frames), kSignFrameDelay));
  return sign;
}

}  // namespace

// The order matters: movement first, then the choice of a target, the pending skill, the repeated
// attack and at last the moves that are due. A dead player leaves early, so nothing after that
// point runs.
void ZELMainPlayer::update(float dt) {
  if (m_awaitingFirstRefresh && !isBuildBudgetSpent()) refreshAnimation();
  ZELEntity::update(dt);
  positionAutoTrainEffect();
  watchMountRequest();
  if (isDeadOrDying()) {
    stopRepeatAttack();
    m_pendingSkill = {};
    return;
  }

  talkWhenNear();
  ZELGameScene* scene = ZELGameScene::getInstance();
  // Following ends as soon as training finds something to attack.
  if (m_autoTraining && scene && scene->m_followTargetId != 0 && IsRideFightHorse() && findTrainingTarget())
    scene->stopFollow();
  const bool isSteered = m_shopOpen || (scene && scene->isPlayerSteering());
  // The leader is followed only when the player isn't steering and no stall is open. Either case
  // keeps training from choosing a target in this frame.
  const bool isLed = isSteered || (m_autoTraining && followTeamLeaderIfFar());
  if (m_autoTraining && !isLed) chooseTrainingTarget();
  retryPendingSkill(entityClockMs32());
  // Steering holds back the repeated attack only during automatic training; an attack repeated by
  // hand goes on. The pending skill is checked after its retry, which may have changed it.
  bool busy =
      (m_autoTraining && isLed) || (m_pendingSkill.skill != 0 && wouldBlowDelay(m_pendingSkill.skill));
  ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
  // The operator |= evaluates its right side even if busy is already true, so this runs in each
  // frame that gets here.
  busy |= autoPlay.runBeforeAttack();
  if (!busy) repeatAttack();
  autoPlay.runAfterAttack(dt, !isLed);

  // Lost answers are forgotten first, so the pacer no longer counts them when it is asked for due
  // moves.
  m_pacer->forgetLostAnswers(entityClockMs32());
  sendPendingMoves();
}

void ZELMainPlayer::talkWhenNear() {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  if (m_talkTargetId == 0 || !scene || !isStandingStill()) return;
  const ZELEntity* partner = findNpcOrCharacter(m_talkTargetId);
  const bool isNear = partner && position().distance(partner->position()) <= kTalkDistance;
  // Keeps the talk for later only while the partner exists and the way still leads there. A
  // partner who is gone, or far away with no such way, falls through and is forgotten unasked.
  if (partner && !isNear && scene->isOnTheWayToTalk()) return;
  if (isNear) send(NpcTalkRequest{.npcId = m_talkTargetId});
  m_talkTargetId = 0;  // also if nothing leads there any more: the talk must not open in passing later
}

void ZELMainPlayer::repeatAttack() {
  if (!m_repeatAttack || m_repeatAttackSkill == 0) return;
  const ZELEntity* target = findNpcOrCharacter(m_attackTargetId);
  if (target && !target->m_dead) {
    const ZELGameScene& scene = *ZELGameScene::getInstance();
    if (scene.isSpared(*target) && !scene.isEnemyOutsideMode(target))
      return breakOffAttack();  // a friend by now
    const uint32_t skill = m_repeatAttackSkill;
    // The plain attack fills the wait while the chosen skill would be delayed, provided the target
    // is within the plain attack's reach.
    const bool idle = !wouldBlowDelay(skill) && isInReach(*target, kSkillPlainAttack);
    useSkill(idle ? kSkillPlainAttack : blowFor(*target, skill), {.isRepetition = true});
    // useSkill() may have changed the repeated skill, so the chosen one is put back. A 0 means
    // that the repetition was stopped during the call and must stay stopped.
    if (m_repeatAttackSkill != 0) m_repeatAttackSkill = skill;  // the plain attack only stands in
    return;
  }
  // The target is missing or dead. Training also forgets its id, so the next choice starts with a
  // new search.
  m_repeatAttack = false;
  if (m_autoTraining) m_attackTargetId = 0;
}

// ---- Automatic training

void ZELMainPlayer::setAutoTrainMode(bool on) {
  // Acts only on a real change, so setting the same mode twice leaves the sign alone.
  if (std::exchange(m_autoTraining, on) != on) refreshAutoTrainEffect();
}

void ZELMainPlayer::refreshAutoTrainEffect() {
  if (m_autoTraining && !m_autoTrainSign) {
    m_autoTrainSign = add(createTrainingSign(), {}, 35);
    positionAutoTrainEffect();
  } else if (!m_autoTraining && m_autoTrainSign) {
    std::exchange(m_autoTrainSign, nullptr)->removeFromParent();
  }
}

// Runs in each frame because the body's top and the picture's size and offset may change. With
// bodyTop() at 120 and a picture 40 high, the bottom is 124 and the height 144, less the frame's
// offset.
void ZELMainPlayer::positionAutoTrainEffect() {
  const Frame* frame = m_autoTrainSign ? m_autoTrainSign->frame() : nullptr;
  if (!frame) return;
  const float bottom = m_bodySprite ? bodyTop() + 4 : 100;
  m_autoTrainSign->setPosition(Vec2{0, bottom + frame->pixels().height / 2} - frame->offset());
}

void ZELMainPlayer::chooseTrainingTarget() {
  ZELGameScene* scene = ZELGameScene::getInstance();
  if (!scene) return;
  if (!IsRideFightHorse()) return warnNoWarHorse();
  const ZELEntity* target = findNpcOrCharacter(m_attackTargetId);
  // A target is kept as long as it exists, lives and may be trained on. Otherwise the search
  // decides, and with no result the character roams.
  if (!target || target->m_dead || !mayTrainOn(*target)) {
    if (target) m_attackTargetId = 0;
    ZELEntity* next = findTrainingTarget();
    if (!next) return roamToFindMonster();
    const ZELEntity* selected = scene->getSelectedTarget();
    if (selected && isFriendly(*selected)) {
      setAttackTarget(next->m_tempId);  // the player is busy with a friend, who stays in the target frame
    } else {
      scene->selectEntityAsTarget(next);
    }
  }
  // A repetition that is already running keeps its skill, even if the target has just changed.
  if (m_repeatAttack) return;
  m_repeatAttack = true;
  m_repeatAttackSkill = trainingSkill();
}

// The skill chosen in the options counts only if it may be used and the weapon fits; otherwise the
// hotkeys decide.
uint32_t ZELMainPlayer::trainingSkill() const {
  const uint32_t chosen = ZELGuiAutoAttack::getInstance()->m_autoTrainSkill;
  return chosen != 0 && mayUseSkill(chosen) && holdsWeaponFor(chosen) ? chosen : pickAutoAttackSkillID();
}

bool ZELMainPlayer::trainsInPlace() const {
  return m_autoTraining && ZELGuiAutoAttack::getInstance()->auto_begin_origin;
}

bool ZELMainPlayer::mayTrainOn(const ZELEntity& target) const {
  // An enemy whom the PK mode spares is attacked only if the player has begun it.
  const bool isChosen = m_repeatAttack && target.m_tempId == m_attackTargetId &&
                        ZELGameScene::getInstance()->isEnemyOutsideMode(&target);
  if ((isFriendly(target) && !isChosen) || !target.isAttackable()) return false;
  if (!trainsInPlace()) return true;
  // Training in place accepts only what can be hit from here, so reach is measured with the blow
  // that would really be used: that of the running repetition, or else of the skill about to
  // start.
  const uint32_t skill = m_repeatAttack ? m_repeatAttackSkill : trainingSkill();
  return isInReach(target, blowFor(target, skill));
}

// Monsters get their own pass only if the current mode yields nothing suitable. Within a pass the
// order of the collected list decides.
ZELEntity* ZELMainPlayer::findTrainingTarget() const {
  const ZELGameScene& scene = *ZELGameScene::getInstance();
  for (const AutoTargetMode mode : {AutoTargetMode::Current, AutoTargetMode::MonstersOnly})
    for (ZELEntity* target : scene.collectAutoTargets(mode))
      if (mayTrainOn(*target) && !hasGivenUp(*target)) return target;
  return nullptr;
}

// The limit is exclusive: a blow at 5000 ms counts up to 14999 and no longer at 15000.
bool ZELMainPlayer::wasStruckBy(const ZELEntity& attacker) const {
  const auto time = m_struckMs.find(attacker.m_tempId);
  return time != m_struckMs.end() && entityClockMs32() - time->second < kStruckMs;
}

bool ZELMainPlayer::hasGivenUp(const ZELEntity& target) const {
  const auto time = m_givenUpMs.find(target.m_tempId);
  return time != m_givenUpMs.end() && entityClockMs32() - time->second < kGiveUpMs;
}

// Automatic training turns to others after several attempts in a row that haven't hurt the target.
void ZELMainPlayer::noteVainAttempt(const ZELEntity& target) {
  if (!m_autoTraining || target.m_tempId != m_attackTargetId) return;
  // A new target or a loss of health starts the count again, and the present attempt is then its
  // first.
  if (m_vain.targetId != target.m_tempId || target.m_hp < m_vain.hp) m_vain = {target.m_tempId, target.m_hp};
  m_vain.hp = std::max(m_vain.hp, target.m_hp);  // that of other players is unknown before the first blow
  // Nine attempts in a row return here; the tenth gives the target up.
  if (++m_vain.attempts < kAttemptsToGiveUp) return;
  m_vain = {};
  // findTrainingTarget() passes over this target until kGiveUpMs have gone by, so it isn't picked
  // again at once.
  m_givenUpMs[target.m_tempId] = entityClockMs32();
  setAttackTarget(0);
}

// True means that the leader has priority and no training target is chosen in this frame.
bool ZELMainPlayer::followTeamLeaderIfFar() {
  ZELGameScene* scene = ZELGameScene::getInstance();
  const bool isLed = m_team->teamId != 0 && !m_team->members.empty() && m_team->leaderId != m_tempId;
  const ZELEntity* leader =
      scene && isLed ? scene->findEntity(ZELGameScene::Kind::Character, m_team->leaderId) : nullptr;
  // At 29 steps the leader still counts as near; following begins at 30. A leader who isn't in the
  // scene can't be followed.
  if (!leader || stepsBetween(getMapGrid(), leader->getMapGrid()) <= kLeaderDistanceCells) return false;
  const GridPoint cell = GridPoint::of(leader->getMapGrid());
  // A leader outside the area set for automatic play isn't followed, and training goes on here.
  if (!ZELGuiAutoAttack::getInstance()->isInArea(scene->m_mapFileName, cell.x, cell.y)) return false;
  // A route is appended to the present one, so it is planned only when that has run out.
  if (m_pathQueue.empty()) scene->gotoGrid(cell.x, cell.y, false);
  return true;
}

void ZELMainPlayer::roamToFindMonster() {
  ZELGameScene* scene = ZELGameScene::getInstance();
  const ZELGuiAutoAttack& options = *ZELGuiAutoAttack::getInstance();
  if (!scene || scene->m_goalActive || !isStandingStill() || trainsInPlace() || options.isCollecting())
    return;
  const uint32_t now = entityClockMs32();
  if (now - m_lastRoamMs < kRoamPauseMs) return;
  // Noted before a goal is found, so a search without result also waits for the pause and doesn't
  // run in each frame.
  m_lastRoamMs = now;

  // Goals keep off the map's border: a width of 100 cells allows 1 to 98. The check below ensures
  // that clamp() gets a valid range.
  const int lastX = scene->m_mapWidthCells - 2, lastY = scene->m_mapHeightCells - 2;
  if (lastX < 1 || lastY < 1) return;
  const GridPoint own = GridPoint::of(getMapGrid());
  const std::vector<GridPoint> exits = scene->exitCells();
  // Each try draws a new cell near the player and rejects it outside the area, on an obstacle, on
  // the player's own cell or within kExitCells of an exit. If all tries fail, the character stays
  // where it is.
  for (int attempt = 0; attempt < kRoamTries; ++attempt) {
    const GridPoint goal{std::clamp(own.x + randomOffset(kRoamCellsX), 1, lastX),
                         std::clamp(own.y + randomOffset(kRoamCellsY), 1, lastY)};
    const auto isNear = [goal](GridPoint exit) { return goal.stepsTo(exit) <= kExitCells; };
    if (!options.isInArea(scene->m_mapFileName, goal.x, goal.y) || goal == own ||
        scene->m_mapLayer->isMoveObstacle(goal.x, goal.y) || std::ranges::any_of(exits, isNear))
      continue;
    scene->gotoGrid(goal.x, goal.y, false);
    return;
  }
}
