/*
 * Unpacks one message that holds groups of map entities and adds them to the scene. Each group has
 * a header with kind and count, followed by its records. Characters and NPCs go through the
 * caller's functions, the rest straight to the scene.
 */
#include "scene/handlers/MapBatch.h"

#include "scene/ZELGameScene.h"
#include "scene/entities/ZELNpc.h"

namespace {

// Hands each record of a group to `take`. Returns the size that the group claims.
template <class Record, class Take>
size_t readGroup(const Message& message, size_t offset, size_t count, Take take) {
  for (const Record& record : message.list<Record>(offset, count)) take(record);
  return count * sizeof(Record);
}

}  // namespace

bool addMapBatch(ZELGameScene& scene, const Message& message,
                 void (*addCharacter)(ZELGameScene&, const t_MapUserDataPos&),
                 void (*addNpc)(ZELGameScene&, const t_MapNpcDataPos&)) {
  size_t offset = sizeof(MapBatch);
  while (const auto* const group = message.at<MapBatchGroup>(offset)) {
    const size_t count = group->count;
    // A count of 0 ends the batch successfully, even if more bytes follow.
    if (count == 0) break;
    // The offset must pass the header before the records are read, and then grows by count times
    // record size to reach the next header.
    offset += sizeof *group;
    switch (group->kind) {
      case MapBatchKind::Npcs:
        offset += readGroup<t_MapNpcDataPos>(message, offset, count, [&](auto& npc) { addNpc(scene, npc); });
        break;
      case MapBatchKind::Characters:
        offset += readGroup<t_MapUserDataPos>(message, offset, count,
                                              [&](auto& user) { addCharacter(scene, user); });
        break;
      case MapBatchKind::Buildings:
        offset += readGroup<MapBuildingData>(message, offset, count,
                                             [&](auto& building) { scene.AddBuild(building); });
        break;
      case MapBatchKind::Items:
        offset += readGroup<t_MapObjectData>(message, offset, count,
                                             [&](auto& item) { scene.AddItem(item, false); });
        break;
      case MapBatchKind::Pets:
        offset += readGroup<t_MapPetData>(message, offset, count, [&](auto& pet) {
          // Pet data only adds to an NPC that is already there, so the NPC has to be added
          // earlier; otherwise the record is skipped.
          if (ZELNpc* const npc = scene.FindNpcByID(pet.tempId)) npc->AddPetData(pet);
        });
        break;
      // The record size of an unknown kind isn't known, so the next group can't be found. Groups
      // read before stay in the scene.
      default: return false;
    }
  }
  return true;
}
