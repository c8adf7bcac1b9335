// ZELMainPlayer: the server's reports about the player's own character.
#include "protocol/Handlers.h"
#include "protocol/Movement.h"
#include "protocol/Properties.h"
#include "protocol/Skills.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/CastEffects.h"
#include "scene/entities/PlayerNotices.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

namespace {
constexpr uint32_t kReportMs = 2000;  // in which the server may report a cast that was requested
}

bool ZELMainPlayer::PushCommand(const Message& message) {
  using Player = ZELMainPlayer;
  static const HandlerOf<Player> kHandlers[] = {
      on<ReturnedStateList, Player>([](Player& player, const ReturnedStateList&, const Message& whole) {
        player.applyReturnedStateList(whole);
      }),
      on<CharacterMoves, Player>(&Player::handleMoveAnswer),
      on<SkillCast, Player>(&Player::handleOwnCast),
      on<HitReport, Player>(&Player::handleHit),
      on<LevelUp, Player>(&Player::handleLevelUp),
      on<ValuePop, Player>(&Player::queueCombatEvent),
  };
  return dispatch(kHandlers, message, *this);
}

// The player's own press has been shown at once; the server may also cast a skill by itself.
void ZELMainPlayer::handleOwnCast(const SkillCast& cast) {
  if (cast.casterId != m_tempId) return;
  const ZELGameScene* scene = ZELGameScene::getInstance();
  const ZELNpc* npc = scene && cast.targetId != 0 ? scene->FindNpcByID(cast.targetId) : nullptr;
  const bool gathers = npc && npc->isGatherable();
  const auto shown = m_castTimesMs.find(gathers ? kSkillGather : cast.skillId);
  if (shown != m_castTimesMs.end() && entityClockMs32() - shown->second < kReportMs) return;
  const ZELEntityAction action =
      gathers ? ZELEntityAction::Gather : actionOfAttack(cast.attackKind, holdsBow());
  requestAttackAnimation(action, static_cast<int>(cast.attackKind), castTargetPoint(cast, position()));
  magicOfSkill(cast.skillId);  // loads the effect's record ahead of its use
}

void ZELMainPlayer::handleHit(const HitReport& hit) {
  queueCombatEvent(hit);
  if (hit.defenderId != m_tempId) return;
  m_struckMs[+hit.attackerId] = entityClockMs32();
  takeHit(hit);
}

void ZELMainPlayer::handleLevelUp(const LevelUp& report) {
  if (report.tempId == m_tempId) playLevelUpEffect();
}
