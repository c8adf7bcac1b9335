/*
 * Finds the entity that a combat message concerns and pushes the whole message to it as a command.
 * A first table only works out the addressee, `find` looks it up in the scene, and `deliver` hands
 * the message over. Experience goes to the main player directly, and the remaining messages run
 * through a second table. Attacks between others are turned into a hit report for the attacker.
 */
#include "scene/handlers/MagicMessages.h"

#include "protocol/Handlers.h"
#include "protocol/MessageBuilder.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

namespace {

// The defaults name nobody, so `find` returns null for an addressee that was never filled in.
struct Addressee {
  FighterKind kind = FighterKind::Character;  // of a character's id, any entity is found
  uint32_t id = kNoFighter;
};

ZELEntity* find(Addressee who) {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  if (!scene || who.id == kNoFighter) return nullptr;
  return who.kind == FighterKind::Npc ? scene->FindNpcByID(who.id) : scene->FindCharacterByID(who.id);
}

template <class Record, class Function>
HandlerOf<Addressee> addressedTo(Function addresseeOf) {
  // The handler delivers nothing; it only writes the addressee into the context of `dispatch`.
  // That keeps the lookup and the logging in one place, `deliver`.
  return on<Record, Addressee>(
      [addresseeOf](Addressee& who, const Record& record) { who = addresseeOf(record); });
}

const HandlerOf<Addressee> kAddressees[] = {
    addressedTo<SkillCast>([](const SkillCast& cast) {
      // A cast has no field for the caster's kind, so it is derived from the parties: an NPC casts
      // in two of the cases, a character in the others.
      const bool byNpc = cast.parties == CastParties::NpcAtPlayer || cast.parties == CastParties::NpcAtNpc;
      return Addressee{byNpc ? FighterKind::Npc : FighterKind::Character, cast.casterId};
    }),
    addressedTo<HitReport>([](const auto& hit) { return Addressee{hit.defenderKind, hit.defenderId}; }),
    addressedTo<MagicNotice>([](const auto& notice) { return Addressee{notice.kind, notice.tempId}; }),
    addressedTo<NpcDied>([](const auto& death) { return Addressee{FighterKind::Npc, death.tempId}; }),
    addressedTo<LevelUp>([](const auto& report) { return Addressee{FighterKind::Character, report.tempId}; }),
    addressedTo<ValuePop>([](const auto& pop) { return Addressee{pop.entityKind, pop.tempId}; }),
    addressedTo<PositionCorrection>([](const auto& place) { return Addressee{place.kind, place.tempId}; }),
    addressedTo<MagicTargetNotice>([](const auto& notice) { return Addressee{notice.kind, notice.tempId}; }),
    // No message tells the player's character the id of that companion.
    addressedTo<CompanionNotice>([](const auto&) { return Addressee{FighterKind::Character, 0}; }),
};

bool deliver(const Message& message, Addressee who) {
  if (ZELEntity* entity = find(who)) return entity->PushCommand(message);
  // An unknown id is logged, but a message that names no fighter is passed over silently. Either
  // way the result is false.
  if (who.id != kNoFighter) {
    logLine(LogLevel::Debug, "magic",
            textf("Không tìm thấy %s , ID: %u", who.kind == FighterKind::Npc ? "NPC" : "Character", who.id));
  }
  return false;
}

void setPkMode(const PkModeChange& change) {
  ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  // Modes beyond `Ally` are dropped before the cast.
  if (player && change.mode <= PkAttackMode::Ally) player->SetPKMode(static_cast<int>(change.mode));
}

const Handler kHandlers[] = {
    on<PkModeChange>(setPkMode),
    on<stRTOtherMagicUserCmd>(ConvertOtherMagicAttackCmd),
};

// Null gives false, so the result of `find` can be passed in untested.
bool isBystander(const ZELEntity* entity) { return entity && !entity->IsMainRole() && !entity->IsMyPet(); }

}  // namespace

bool ParseMagicMessage(const Message& message) {
  // An addressed message ends here even if its entity is missing; the tables below aren't tried.
  if (Addressee who; dispatch(kAddressees, message, who)) return deliver(message, who);
  if (idOf(message) == ExperienceGained::kId) {
    ZELMainPlayer* player = ZELGameScene::getMainPlayer();
    return player && player->PushCommand(message);
  }
  dispatch(kHandlers, message);
  return idOf(message) == MagicAcknowledged::kId;
}

bool ConvertOtherMagicAttackCmd(const stRTOtherMagicUserCmd& attack) {
  ZELEntity* attacker = find({attack.attackerKind, attack.attackerId});
  // Both sides must be in the scene and be neither the player nor his pet.
  if (!isBystander(attacker) || !isBystander(find({attack.targetKind, attack.targetId}))) return false;
  // The attacker is named as the defender: his movement comes with the report of his cast, and a strike would
  // replace it.
  const MessageBuilder hit(HitReport{.defenderId = attack.attackerId,
                                     .defenderKind = attack.attackerKind,
                                     .kind = HitKind::Hit,
                                     .attackerKind = attack.targetKind,
                                     .attackerId = attack.targetId});
  // If character 7 attacks NPC 9, character 7 receives a hit that names 7 as defender and 9 as
  // attacker. It is pushed directly, as the attacker is already found.
  return attacker->PushCommand(hit.message());
}
