/*
 * Applies map messages to the current scene: entities appear, change and leave. Single messages go
 * through a handler table, batches through addMapBatch, and both use the same add functions, so an
 * entity's cell is corrected either way. Compact records are expanded to the full form first,
 * which leaves one path for adding. Many changes to an existing entity travel as commands that are
 * pushed to the entity found by its temp id. Without a scene both parse functions return false.
 */
#include "app/unused/MessagePump.h"
#include "protocol/Combat.h"
#include "protocol/MessageBuilder.h"
#include "protocol/PumpMessages.h"
#include "scene/entities/ZELNpc.h"
#include "scene/handlers/MapBatch.h"
#include "scene/handlers/SceneHandlers.h"

namespace {

constexpr uint32_t kNobody = UINT32_MAX;

// Reads the state list that follows the fixed part of a compact record, hence `offset` is the size
// of that part. A state that is listed twice has the same effect as one listed once.
StateBitmap statesAfter(const Message& message, size_t offset, size_t count) {
  StateBitmap states{};
  for (const StateEntry entry : message.list<StateEntry>(offset, count)) states.set(entry.state);
  return states;
}

// Compares the entity's cell with the one in the record. An entity at (10, 12) whose record says
// (10, 13) gets a correction; a null entity or an equal cell gets none.
void correctCell(ZELEntity* entity, FighterKind kind, MapPlace place) {
  if (!entity || entity->getMapGrid() == Vec2{static_cast<float>(place.x), static_cast<float>(place.y)})
    return;
  const auto correction =
      withId(PositionCorrection{.kind = kind, .x = place.x, .y = place.y, .direction = place.direction});
  // Wrapped as a message, so that the correction takes the same path into the entity as commands
  // from the server.
  entity->PushCommand(Message(&correction, sizeof correction));
}

void addCharacter(ZELGameScene& scene, const t_MapUserDataPos& character) {
  correctCell(scene.AddCharacter(character.data), FighterKind::Character, character.place);
}

void addNpc(ZELGameScene& scene, const t_MapNpcDataPos& record, const t_MapPetData* pet = nullptr) {
  ZELNpc* const npc = scene.AddNpc(record);
  if (npc && pet) npc->AddPetData(*pet);
  // The field named `unused` is passed on as part of the place, so it can't be given another
  // meaning.
  correctCell(npc, FighterKind::Npc, {record.x, record.y, record.unused});
}

// `statesAt` is a parameter because the state list starts later in a record that also contains pet
// data.
t_MapNpcDataPos expand(const CompactNpc& npc, const Message& message, size_t statesAt) {
  return {{npc.info, statesAfter(message, statesAt, npc.stateCount)}, npc.x, npc.y, npc.unused};
}

// Types other than Character are looked up among the NPCs. The result may be null, which callers
// have to check.
ZELEntity* ownerOfState(const ZELGameScene& scene, MapEntityType type, uint32_t tempId) {
  if (tempId == kNobody) return nullptr;
  return type == MapEntityType::Character ? scene.FindCharacterByID(tempId) : scene.FindNpcByID(tempId);
}

template <class Record>
SceneHandler passToEntity() {
  // Forwards the whole message rather than the record, so data after the fixed part also reach the
  // entity. An unknown id is ignored.
  return onScene<Record>([](ZELGameScene& scene, const Record& record, const Message& message) {
    if (ZELEntity* const entity = scene.FindCharacterByID(record.tempId)) entity->PushCommand(message);
  });
}

// The member pointer selects the kind of entity to remove, so one template serves characters,
// items, buildings and NPCs.
template <class Record>
SceneHandler onLeaving(bool (ZELGameScene::*remove)(uint32_t)) {
  return onScene<Record>(
      [remove](ZELGameScene& scene, const Record& record) { (scene.*remove)(record.tempId); });
}

template <class Record>
SceneHandler onSeveralLeaving(bool (ZELGameScene::*remove)(uint32_t)) {
  return onScene<Record>([remove](ZELGameScene& scene, const Record& record, const Message& message) {
    // The ids follow the fixed part directly, and `count` says how many there are.
    for (const TempIdEntry entry : message.list<TempIdEntry>(sizeof record, record.count))
      (scene.*remove)(entry.tempId);
  });
}

const SceneHandler kHandlers[] = {
    onScene<CharacterData>([](ZELGameScene& scene, const CharacterData& record, const Message& message) {
      // A message with extra bytes after the record is dropped.
      if (message.size() == sizeof record) scene.AddCharacter(record.data);
    }),
    onScene<CharacterDataCompact>(
        [](ZELGameScene& scene, const CharacterDataCompact& record, const Message& message) {
          // Adds straight to the scene, without the cell correction that addCharacter makes.
          scene.AddCharacter({record.info, statesAfter(message, sizeof record, record.stateCount)});
        }),
    onScene<CharacterAppears>(
        [](ZELGameScene& scene, const CharacterAppears& record) { addCharacter(scene, record.character); }),
    onScene<CharacterAppearsCompact>(
        [](ZELGameScene& scene, const CharacterAppearsCompact& record, const Message& message) {
          addCharacter(scene,
                       {{record.info, statesAfter(message, sizeof record, record.stateCount)}, record.place});
        }),

    onScene<NpcAppears>([](ZELGameScene& scene, const NpcAppears& record) { addNpc(scene, record.npc); }),
    onScene<PetAppears>(
        [](ZELGameScene& scene, const PetAppears& record) { addNpc(scene, record.npc, &record.pet); }),
    onScene<NpcAppearsCompact>(
        [](ZELGameScene& scene, const NpcAppearsCompact& record, const Message& message) {
          addNpc(scene, expand(record.npc, message, sizeof record));
        }),
    onScene<PetAppearsCompact>(
        [](ZELGameScene& scene, const PetAppearsCompact& record, const Message& message) {
          addNpc(scene, expand(record.npc, message, sizeof record), &record.pet);
        }),
    onScene<NpcPetData>([](ZELGameScene& scene, const NpcPetData& record) {
      if (ZELNpc* const npc = scene.FindNpcByID(record.pet.tempId)) npc->AddPetData(record.pet);
    }),
    onScene<NpcHp>([](ZELGameScene& scene, const NpcHp& record, const Message& message) {
      if (ZELNpc* const npc = scene.FindNpcByID(record.tempId)) npc->PushCommand(message);
    }),

    onScene<GroundItemAppears>([](ZELGameScene& scene, const GroundItemAppears& record) {
      // The flag is inverted on the way: a zero `wasLying` passes true.
      scene.AddItem(record.item, record.wasLying == 0);
    }),
    onScene<BuildingData>(
        [](ZELGameScene& scene, const BuildingData& record) { scene.AddBuild(record.building); }),

    onLeaving<CharacterLeaves>(&ZELGameScene::RemoveCharacter),
    onLeaving<GroundItemLeaves>(&ZELGameScene::RemoveItem),
    onLeaving<MapObjectLeaves>(&ZELGameScene::RemoveBuild),
    onLeaving<NpcLeaves>(&ZELGameScene::RemoveNpc),
    onSeveralLeaving<NpcsLeave>(&ZELGameScene::RemoveNpc),
    onSeveralLeaving<CharactersLeave>(&ZELGameScene::RemoveCharacter),

    passToEntity<CharacterStates>(),
    passToEntity<EntityHpMp>(),
    onScene<StateStarts>([](ZELGameScene& scene, const StateStarts& record) {
      // Only the record is wrapped here, so bytes that follow it don't reach the entity.
      if (ZELEntity* const entity = ownerOfState(scene, record.type, record.tempId))
        entity->PushCommand(Message(&record, sizeof record));
    }),
    onScene<StateEnds>([](ZELGameScene& scene, const StateEnds& record) {
      // The cast gives null for a character as well as for a missing entity, and then nothing
      // happens.
      if (auto* const npc = dynamic_cast<ZELNpc*>(ownerOfState(scene, record.type, record.tempId)))
        npc->ResetState();
    }),
};

}  // namespace

bool ParseMapScreenMessage(const Message& message) {
  ZELGameScene* const scene = ZELGameScene::getInstance();
  return scene && (dispatch(kHandlers, message, *scene) || hasParameterIn(message, NoEffect::kMapScreen));
}

bool ParseMapDataMessage(const Message& message) {
  ZELGameScene* const scene = ZELGameScene::getInstance();
  // addNpc needs the lambda, because a function pointer would lose the default for its third
  // parameter.
  return scene && addMapBatch(*scene, message, addCharacter,
                              [](ZELGameScene& game, const t_MapNpcDataPos& npc) { addNpc(game, npc); });
}
