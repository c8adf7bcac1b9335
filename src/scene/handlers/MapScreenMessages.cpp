// Command 5: entities appear, change and leave.
#include <algorithm>

#include "gui/hud/ZELGuiTarget.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"
#include "scene/handlers/MapBatch.h"
#include "scene/handlers/SceneHandlers.h"

namespace {

using Kind = ZELGameScene::Kind;

// State 9998 is still taken from a compact NPC record. An entry of 9999 or above is skipped in
// addCompactNpc.
constexpr uint32_t kLastCompactNpcState = 9998;

// ---- Characters

void applyRiding(ZELGameScene& scene, ZELEntity& character, bool riding) {
  // The player's own character goes through the scene. For others a repeated value does nothing,
  // so their animation isn't restarted by each state message.
  if (&character == scene.m_mainPlayer) {
    scene.applyServerRideStateToMainPlayer(riding);
  } else if (character.m_riding != riding) {
    character.setRiding(riding);
    character.refreshAnimation();
  }
}

// The player's own character stays where it is.
ZELEntity* addCharacterAt(ZELGameScene& scene, const t_MapUserData& data, MapPlace place, bool withStates) {
  // AddCharacter sets this through the pointer. It separates a figure made by this very call,
  // which must be put down at once, from a known one, which can move there.
  bool isNew = false;
  ZELEntity* const character = scene.AddCharacter(data, &isNew, withStates);
  // The own character is still returned, so that onCompactCharacter can go on to apply its states
  // and riding.
  if (!character || character == scene.m_mainPlayer) return character;
  const Vec2 cell{static_cast<float>(place.x), static_cast<float>(place.y)};
  // Data alone may have made the figure, which then has no place yet. The dead revive where the server says.
  if (isNew || character->position() == Vec2{} || character->isDeadOrDying()) {
    character->setWorldPosition(pointOfCell(cell));
  } else if (character->getMapGrid() != cell) {
    // A living figure that already has a place runs to the new cell instead of jumping. If it
    // stands in that cell already, only its direction is set.
    character->moveTo(cell, ZELEntityAction::Run);
  }
  character->setDirection(place.direction);
  return character;
}

void onCharacterAppears(ZELGameScene& scene, const CharacterAppears& message) {
  addCharacterAt(scene, message.character.data, message.character.place, true);
}

void onCompactCharacter(ZELGameScene& scene, const CharacterAppearsCompact& record, const Message& message) {
  // The data is built with an empty state set, because a compact record carries its states as a
  // list behind it. So withStates is false here, and the list is applied below.
  ZELEntity* const character = addCharacterAt(scene, t_MapUserData{record.info, {}}, record.place, false);
  if (!character) return;
  // The entries start right behind the fixed part of the message, so the size of the record is
  // their offset.
  const auto states = message.list<StateEntry>(sizeof record, record.stateCount);
  character->syncServerStateList(states);
  // Riding follows from the list alone: if no entry names it, a character that was riding gets
  // off.
  applyRiding(scene, *character,
              std::ranges::any_of(states, [](StateEntry entry) { return entry.state == State::Riding; }));
}

void onCharacterData(ZELGameScene& scene, const CharacterData& message) {
  const t_MapUserData& data = message.data;
  // This message has no place. A figure made here stays at the zero position until addCharacterAt
  // or a move message puts it on the map.
  ZELEntity* const character = scene.AddCharacter(data, nullptr, false);
  if (!character) return;
  character->setRiding(data.states.has(State::Riding));
  // Spa is applied both ways, so a set without it ends it. Dead is applied below only when
  // present, so data without it doesn't revive anyone.
  character->applyStateChange(State::Spa, data.states.has(State::Spa));
  // The death of a character that enters the world dead is reported nowhere else.
  if (data.states.has(State::Dead)) character->applyStateChange(State::Dead, true);
  character->refreshAnimation();
}

void onCharacterStates(ZELGameScene& scene, const CharacterStates& message) {
  ZELEntity* const character = scene.findEntity(Kind::Character, message.tempId);
  if (!character) return;
  // The message holds a whole set rather than one change. Riding is then handled apart, since the
  // own character needs the scene for it.
  character->syncServerStates(message.states);
  applyRiding(scene, *character, message.states.has(State::Riding));
}

void onGoodness(ZELGameScene& scene, const CharacterGoodness& message) {
  if (ZELEntity* const character = scene.findEntity(Kind::Character, message.tempId))
    character->setGoodness(message.goodness);
}

// ---- NPCs

ZELNpc* addCompactNpc(ZELGameScene& scene, const CompactNpc& npc, const Message& message, size_t statesAt) {
  // The compact form is widened to the full record with an empty state set, so that both forms
  // enter the scene through the same AddNpc call.
  t_MapNpcDataPos record{{npc.info, {}}, npc.x, npc.y, npc.unused};
  // The caller passes statesAt because the list follows the whole message. In the pet form the
  // pet's data belongs to the fixed part too, so the offset is larger than in the plain NPC form.
  for (const StateEntry entry : message.list<StateEntry>(statesAt, npc.stateCount))
    if (entry.state <= kLastCompactNpcState) record.states.set(entry.state);
  return scene.AddNpc(record);
}

void onCompactNpc(ZELGameScene& scene, const NpcAppearsCompact& record, const Message& message) {
  addCompactNpc(scene, record.npc, message, sizeof record);
}

void onCompactPet(ZELGameScene& scene, const PetAppearsCompact& record, const Message& message) {
  // Pet data is attached to the NPC that AddNpc returns, so the NPC has to be added first. If it
  // returns null, the pet data is dropped.
  if (ZELNpc* const npc = addCompactNpc(scene, record.npc, message, sizeof record))
    npc->AddPetData(record.pet);
}

void onPetAppears(ZELGameScene& scene, const PetAppears& message) {
  if (ZELNpc* const npc = scene.AddNpc(message.npc)) npc->AddPetData(message.pet);
}

void addPetData(ZELGameScene& scene, const t_MapPetData& pet) {
  // Pet data for an NPC that the scene doesn't know is dropped. Unlike onNpcData, this creates
  // nothing.
  if (ZELNpc* const npc = scene.FindNpcByID(pet.tempId)) npc->AddPetData(pet);
}

void onNpcData(ZELGameScene& scene, const NpcData& record, const Message& message) {
  // Data may come before the NPC itself, so an unknown id creates one. The NPC gets the whole
  // message as a command instead of having its fields set here.
  if (ZELNpc* const npc = scene.findOrCreateNpc(record.data.tempId)) npc->PushCommand(message);
}

void onNpcHp(ZELGameScene& scene, const NpcHp& record, const Message& message) {
  // Hit points alone don't create an NPC. For an unknown id the message has no effect.
  if (ZELEntity* const npc = scene.findEntity(Kind::Npc, record.tempId)) npc->PushCommand(message);
}

// ---- Any entity

template <class Record>
SceneHandler onLeaving(Kind kind) {
  // The kind comes from the table entry and the id from the record, so one template serves
  // characters, NPCs, items and map objects.
  return onScene<Record>(
      [kind](ZELGameScene& scene, const Record& record) { scene.removeEntity(kind, record.tempId); });
}

template <class Record>
SceneHandler onSeveralLeaving(Kind kind) {
  return onScene<Record>([kind](ZELGameScene& scene, const Record& record, const Message& message) {
    // The ids follow the counted record, and each is removed as if it had come in a message of its
    // own.
    for (const TempIdEntry entry : message.list<TempIdEntry>(sizeof record, record.count))
      scene.removeEntity(kind, entry.tempId);
  });
}

template <class Record>
SceneHandler onStateChange(bool started) {
  return onScene<Record>([started](ZELGameScene& scene, const Record& change) {
    // One message serves all kinds of entities, so the kind has to be worked out from the type in
    // the record before the id can be looked up.
    ZELEntity* const entity = scene.findEntity(kindOf(change.type), change.tempId);
    // The player's own riding follows only from full records, which also carry the mount.
    if (!entity || (entity == scene.m_mainPlayer && change.state == State::Riding)) return;
    entity->applyStateChange(change.state, started);
  });
}

void onBatch(ZELGameScene& scene, const MapBatch&, const Message& message) {
  // Both lambdas capture nothing, as addMapBatch takes plain function pointers. That is why the
  // scene is handed to them as an argument. Characters take the same path as in
  // onCharacterAppears, so the rules for placing them are the same.
  addMapBatch(
      scene, message,
      [](ZELGameScene& game, const t_MapUserDataPos& user) {
        addCharacterAt(game, user.data, user.place, true);
      },
      [](ZELGameScene& game, const t_MapNpcDataPos& npc) { game.AddNpc(npc); });
}

// Each entry ties a record type to its handler. A building that appears has an entry with an empty
// body, so it changes nothing in the scene. Map objects leave as items, the same kind that kindOf
// gives for MapEntityType::Item.
const SceneHandler kHandlers[] = {
    onScene<CharacterAppears>(onCharacterAppears),
    onScene<CharacterAppearsCompact>(onCompactCharacter),
    onScene<CharacterData>(onCharacterData),
    onScene<CharacterStates>(onCharacterStates),
    onScene<CharacterGoodness>(onGoodness),
    onLeaving<CharacterLeaves>(Kind::Character),
    onSeveralLeaving<CharactersLeave>(Kind::Character),

    onScene<NpcAppears>([](ZELGameScene& scene, const NpcAppears& message) { scene.AddNpc(message.npc); }),
    onScene<NpcAppearsCompact>(onCompactNpc),
    onScene<PetAppears>(onPetAppears),
    onScene<PetAppearsCompact>(onCompactPet),
    onScene<NpcPetData>(
        [](ZELGameScene& scene, const NpcPetData& message) { addPetData(scene, message.pet); }),
    onScene<NpcData>(onNpcData),
    onScene<NpcHp>(onNpcHp),
    onLeaving<NpcLeaves>(Kind::Npc),
    onSeveralLeaving<NpcsLeave>(Kind::Npc),

    onScene<GroundItemAppears>([](ZELGameScene& scene, const GroundItemAppears& message) {
      // The flag is turned round: a wasLying of 0 passes true, and any other value passes false.
      scene.AddItem(message.item, message.wasLying == 0);
    }),
    onLeaving<GroundItemLeaves>(Kind::Item),
    onLeaving<MapObjectLeaves>(Kind::Item),
    onScene<BuildingAppears>([](ZELGameScene&, const BuildingAppears&) {}),

    onScene<EntityHpMp>(
        [](ZELGameScene& scene, const EntityHpMp& message) { applyHpMp(scene, message, true); }),
    onStateChange<StateStarts>(true),
    onStateChange<StateEnds>(false),
    onScene<MapBatch>(onBatch),
};

}  // namespace

// Any type without a case of its own counts as an NPC, so a new entity type needs its own case
// here.
ZELGameScene::Kind kindOf(MapEntityType type) {
  switch (type) {
    case MapEntityType::Character: return Kind::Character;
    case MapEntityType::Building: return Kind::Building;
    case MapEntityType::Item: return Kind::Item;
    default: return Kind::Npc;
  }
}

// Two commands use this. The map message passes true and sets the mana of any entity. The property
// message passes false, so for others it changes only hp and maxHp and leaves m_mp and m_maxMp as
// they were.
void applyHpMp(ZELGameScene& scene, const EntityHpMp& values, bool withOthersMp) {
  // The own id is tested first, so for the player's character the type in the record doesn't
  // matter.
  const bool own = scene.isMainPlayer(values.tempId);
  if (ZELEntity* const entity =
          own ? scene.m_mainPlayer : scene.findEntity(kindOf(values.type), values.tempId)) {
    entity->m_hp = values.hp;
    entity->m_maxHp = values.maxHp;
    if (own || withOthersMp) {
      entity->m_mp = values.mp;
      entity->m_maxMp = values.maxMp;
    }
  }
  // The target frame is refreshed whichever entity changed, and even if none was found.
  if (scene.m_targetFrame) scene.m_targetFrame->updateTargetHP();
}

bool ZELGameScene::parseMapScreenMessage(const Message& message) {
  return dispatch(kHandlers, message, *this);
}
