// ZELNpc: the queue of server messages and what each of them does.
#include "protocol/Handlers.h"
#include "protocol/MainData.h"
#include "protocol/Movement.h"
#include "render/map/ZELMapLayer.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/CastEffects.h"
#include "scene/entities/Cells.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/ZELNpc.h"

// One function for each kind of message that needs more than a single call. As a nested type it
// may use the private members of ZELNpc.
struct ZELNpc::Commands {
  static void setHpMp(ZELNpc& npc, const MainHpMp& values) {
    // A value whose maximum is not known yet is left alone.
    if (npc.m_maxHp > 0) npc.m_hp = values.hp;
    if (npc.m_maxMp > 0) npc.m_mp = values.mp;
    refreshTargetFrameOf(npc);
  }

  static void setHp(ZELNpc& npc, const NpcHp& values) {
    npc.updateHP(values.hp, values.maxHp);
    refreshTargetFrameOf(npc);
  }

  static void setGauges(ZELNpc& npc, const EntityHpMp& values) {
    npc.updateHP(values.hp, values.maxHp);
    npc.m_mp = values.mp;
    npc.m_maxMp = values.maxMp;
    refreshTargetFrameOf(npc);
  }

  static void leave(ZELNpc& npc, ZELGameScene::Kind kind) {
    if (ZELGameScene* scene = ZELGameScene::getInstance()) {
      // Characters and NPCs are removed by kind and id, so the caller must name the right kind.
      // Without a scene, the figure just detaches itself.
      scene->removeEntity(kind, npc.m_tempId);
    } else {
      npc.removeFromParent();
    }
  }

  static void turn(ZELNpc& npc, int direction) {
    // exchange gives the former direction, so the picture is refreshed only after a real change.
    if (std::exchange(npc.m_direction, direction) != direction) npc.refreshAnimation();
  }

  template <class Move>
  static void move(ZELNpc& npc, const Move& order) {
    // NpcMoves walk whatever their kind says, except for Placed, which only turns the figure.
    const bool walks = order.kind == MoveKind::Walk || std::is_same_v<Move, NpcMoves>;
    if (order.kind == MoveKind::Placed) {
      turn(npc, order.direction);
    } else if (!npc.m_walking) {
      npc.moveTo({static_cast<float>(order.x), static_cast<float>(order.y)},
                 walks ? ZELEntityAction::Walk : ZELEntityAction::Run);
    }
  }

  static void correctPosition(ZELNpc& npc, const PositionCorrection& correction) {
    const Vec2 point = pointOfCell(correction.x, correction.y);
    // During a step its goal counts as the position. A figure on its way from cell 4 to 5 is
    // therefore left alone by a correction to 5, but put back by one to 4.
    if (cellOfPoint(npc.m_walking ? npc.m_stepTarget : npc.position()) != cellOfPoint(point)) {
      npc.setWorldPosition(point);
      npc.m_placed = true;
      npc.setAction(ZELEntityAction::Stand);
    }
    // A figure in the middle of a step keeps the direction of that step.
    if (!npc.m_walking) turn(npc, correction.direction);
  }

  static void cast(ZELNpc& npc, const SkillCast& cast) {
    const ZELEntityAction action = actionOfAttack(cast.attackKind, npc.holdsBow());
    // Casts of others are ignored, and so are those whose action can't replace the present one.
    if (cast.casterId != npc.m_tempId || !npc.canChangeToAction(action)) return;
    const Vec2 target = castTargetPoint(cast, npc.position());
    npc.turnToPosition(target);
    npc.setAction(action, static_cast<int>(cast.attackKind));

    const ZELGameScene* scene = ZELGameScene::getInstance();
    if (!scene) return;
    // In smooth mode, the effects of other characters get no layer; those of NPCs keep theirs.
    // Turning and the action have already happened by then.
    const bool shown = !(npc.m_isCharacter && ZELMapLayer::s_smoothMode);
    launchCastEffect(cast, {magicOfSkill(cast.skillId), npc.position(), target},
                     shown ? scene->m_entityLayer : nullptr);
  }

  // The same report can reach the attacker and the defender, so each role is checked by id. The
  // event is queued in any case, while a dead attacker no longer takes the attack pose.
  static void hit(ZELNpc& npc, const HitReport& report) {
    npc.queueCombatEvent(report);
    if (report.defenderId == npc.m_tempId) npc.takeHit(report);
    if (report.attackerId == npc.m_tempId && !npc.m_dead)
      npc.holdPose(ZELEntityAction::Strike, kAttackPoseTag);
  }

  // Unlike a report of the state, this shows none of the state's effects.
  static void die(ZELNpc& npc, const NpcDied&) {
    npc.m_states.insert(State::Dead);
    npc.enterDeath();
  }

  static void levelUp(ZELNpc& npc, const LevelUp& report) {
    if (report.tempId == npc.m_tempId) npc.playLevelUpEffect();
  }
};

// Finds the handler by message type. The result is true even if no handler fits, so it doesn't
// tell whether anything was done.
bool ZELNpc::HandleCommand(const Message& message) {
  using Kind = ZELGameScene::Kind;
  static const HandlerOf<ZELNpc> kHandlers[] = {
      on<MainHpMp, ZELNpc>(Commands::setHpMp),
      on<NpcHp, ZELNpc>(Commands::setHp),
      on<EntityHpMp, ZELNpc>(Commands::setGauges),
      on<CharacterLeaves, ZELNpc>(
          [](ZELNpc& npc, const CharacterLeaves&) { Commands::leave(npc, Kind::Character); }),
      on<NpcLeaves, ZELNpc>([](ZELNpc& npc, const NpcLeaves&) { Commands::leave(npc, Kind::Npc); }),
      on<NpcData, ZELNpc>([](ZELNpc& npc, const NpcData& record) { npc.SetAttrib(record.data); }),
      on<NpcAppears, ZELNpc>([](ZELNpc& npc, const NpcAppears& record) { npc.SetAttrib(record.npc); }),
      on<StateStarts, ZELNpc>(
          [](ZELNpc& npc, const StateStarts& change) { npc.applyStateChange(change.state, true); }),
      on<StateEnds, ZELNpc>(
          [](ZELNpc& npc, const StateEnds& change) { npc.applyStateChange(change.state, false); }),
      on<CharacterMoves, ZELNpc>(Commands::move<CharacterMoves>),
      on<NpcMoves, ZELNpc>(Commands::move<NpcMoves>),
      on<SkillCast, ZELNpc>(Commands::cast),
      on<HitReport, ZELNpc>(Commands::hit),
      on<NpcDied, ZELNpc>(Commands::die),
      on<LevelUp, ZELNpc>(Commands::levelUp),
      on<ValuePop, ZELNpc>(&ZELNpc::queueCombatEvent),
      on<PositionCorrection, ZELNpc>(Commands::correctPosition),
  };
  dispatch(kHandlers, message, *this);
  return true;
}

// Copies the bytes, so the caller's buffer needn't outlive the call. Empty messages are refused
// and never enter the queue.
bool ZELNpc::PushCommand(const Message& message) {
  if (message.size() == 0) return false;
  m_commands.emplace_back(message.bytes().begin(), message.bytes().end());
  return true;
}

bool ZELNpc::HandleCommand() {
  if (m_commands.empty()) return false;
  // Taken out of the queue before it is handled, so a handler may add or drop messages without
  // touching these bytes.
  const std::vector<uint8_t> bytes = std::move(m_commands.front());
  m_commands.pop_front();
  return HandleCommand({bytes.data(), bytes.size()});
}

void ZELNpc::runLogic(long) {
  while (!m_commands.empty()) HandleCommand();
}
