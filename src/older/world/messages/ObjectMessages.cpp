/*
 * Keeps the objects on the map in step with the server. SyncObjectAdd creates a record, and the
 * later messages for state, direction and trap find it again by the server's id. If one of them
 * names an unknown object, the message is dropped and the server is asked for that object instead.
 * A removal asks for nothing.
 */
#include "protocol/older/Objects.h"

#include "older/world/figures/KNpc.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/objects/KObj.h"
#include "older/world/objects/KObjSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/SendOlder.h"

namespace {

namespace ObjectFlag {
constexpr uint8_t kSound = 1, kDropped = 2, kReserved = 4;
}

void SyncObjectAdd(const ObjectShown& shown, const Message& message) {
  const int id = static_cast<int>(shown.object);
  // A repeated message for a known object changes nothing, so it can't appear twice.
  if (ObjSet->FindID(id)) return;
  KCObjItemInfo info{.values = {shown.value1, shown.value2, shown.width, shown.height},
                     .colorClass = shown.value33,
                     .dropped = (shown.flags & ObjectFlag::kDropped) != 0,
                     .playSound = (shown.flags & ObjectFlag::kSound) != 0,
                     .reserved = (shown.flags & ObjectFlag::kReserved) != 0,
                     .name = std::string(engine::cutText(message.text(sizeof shown), 159))};
  // For a reserved object the player's own character id is passed along, otherwise 0.
  const int slot = ObjSet->ClientAdd(id, shown.kind, shown.state, shown.direction, shown.frame, shown.x,
                                     shown.y, info, info.reserved ? Player[1].npc().m_ID : 0);
  if (Object_->isSlot(slot)) Player[1].m_itemNotes.appears(Object_[slot]);
}

// The record of an object; for an unknown one null, and the server is asked for it.
KObj* knownObject(uint32_t id) {
  const int slot = ObjSet->FindID(static_cast<int>(id));
  if (Object_->isSlot(slot)) return &Object_[slot];
  sendOlder(AskObject{.object = id});
  return nullptr;
}

void SyncObjectState(const ObjectState& state) {
  KObj* const object = knownObject(state.object);
  if (!object) return;
  // The object may have come before its region was loaded. Each state message tries again, and
  // once the region is found the object is entered there; the check for a negative slot keeps it
  // from being entered twice.
  if (object->m_RegionIdx < 0) {
    object->m_RegionIdx = SubWorld->FindRegion(object->m_RegionID);
    if (object->m_RegionIdx >= 0) SubWorld->region(object->m_RegionIdx).AddObj(object->m_Index);
  }
  object->SetState(state.state, 0);
}

void SyncObjectDir(const ObjectDirection& message) {
  if (KObj* const object = knownObject(message.object)) object->SetDir(message.direction);
}

void SyncObjectRemove(const ObjectGone& gone) {
  const int slot = ObjSet->FindID(static_cast<int>(gone.object));
  // Removing an object that is already gone does nothing.
  if (Object_->isSlot(slot)) Object_[slot].Remove(gone.sound, 0);
}

void SyncObjectTrap(const ObjectTrap& trap) {
  KObj* const object = knownObject(trap.object);
  if (!object) return;
  // The state is set directly and not through SetState, and the picture starts again from the
  // beginning of its direction.
  object->m_State = 2;
  object->m_Image.SetDirStart();
  object->m_TrapTarget = {trap.value1, trap.value2};
}

void s2cobjadd_vn(const ObjectAppeared& object) {
  if (Player[1].hasNpc()) SubWorld->IsHave(object.x, object.y);
}

constexpr OlderHandler kRows[] = {
    onOlder<ObjectShown, SyncObjectAdd>(),     onOlder<ObjectState, SyncObjectState>(),
    onOlder<ObjectDirection, SyncObjectDir>(), onOlder<ObjectGone, SyncObjectRemove>(),
    onOlder<ObjectTrap, SyncObjectTrap>(),     onOlder<ObjectAppeared, s2cobjadd_vn>(),
};

}  // namespace

extern const std::span<const OlderHandler> kObjectMessages = kRows;
