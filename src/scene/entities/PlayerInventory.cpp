// ZELMainPlayer: the item messages, with the money amounts and the event that follow from them.
#include <atomic>

#include "core/Singleton.h"
#include "gui/ZELGameGuiManager.h"
#include "model/EventNames.h"
#include "model/items/ItemRequests.h"
#include "render/sound/ZELSoundManager.h"
#include "res/tables/GameTables.h"
#include "scene/entities/ItemMirror.h"
#include "scene/entities/PlayerNotices.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// One shared flag for the whole game: it is set from the first announcement until the event goes
// out, so a burst of item messages raises a single event.
struct ItemEvent {
  std::atomic<bool> pending{false};
};

// While events are disabled it queues itself again and leaves the flag set, so announcements made
// meanwhile add no second call.
void raiseItemEvent() {
  if (!app().events.enabled()) {
    app().later(raiseItemEvent);
    return;
  }
  // Cleared before the emit, so a listener that changes items during the event can have another
  // one queued.
  singleton<ItemEvent>().pending = false;
  app().events.emit(events::kItemUpdated);
}

}  // namespace

void ZELMainPlayer::announceItems() {
  if (!singleton<ItemEvent>().pending.exchange(true)) app().later(raiseItemEvent);
}

// The amount is the new total, not a difference. Items that are no currency match none of the
// tests and change nothing.
void ZELMainPlayer::storeCurrency(uint32_t baseId, uint32_t amount) {
  if (isItemOfKind(baseId, ItemKind::Silver)) m_mainUserData.silver = amount;
  if (isItemOfKind(baseId, ItemKind::Gold)) m_mainUserData.money20 = amount;
  if (isItemOfKind(baseId, ItemKind::ThirdCurrency)) m_mainUserData.money30 = amount;
}

const std::map<uint32_t, _Object>& ZELMainPlayer::items() const { return m_items->all(); }

const _Object* ZELMainPlayer::findItem(uint32_t id) const { return m_items->find(id); }

const _Object* ZELMainPlayer::getItemByLocation(uint32_t type, uint16_t x, uint16_t y) const {
  return m_items->at(type, x, y);
}

// The record is stored as a Refresh even when it was obtained, so this path gives no pickup sound
// or notice. Stacking runs later and captures only the base id, not a reference to the message.
void ZELMainPlayer::AddItem(const stAddObjectPropertyUserCmd& added) {
  if (added.action == ItemAction::Obtained)
    app().later([baseId = uint32_t{added.object.baseId}] { ZELGameGuiManager::stackSameItems(baseId); });
  AddItem(added.object, ItemAction::Refresh);
}

void ZELMainPlayer::AddItem(const _Object& item, int action) {
  // Some servers answer a move with the item's new record.
  if (const _Object* const known = findItem(item.thisId); known && known->location != item.location)
    moveAnswered(item.thisId);
  // Must follow the location check above, which compares with the record stored so far.
  m_items->put(item);
  storeCurrency(item.baseId, item.count);
  if (const _ObjectBase* row = action == ItemAction::Obtained ? itemRow(item.baseId) : nullptr) {
    ZELSoundManager::getInstance()->playItemSound(row->pickupSound);
    if (!row->name.view().empty()) noticeItemReceived(row->name.text());
  }
  announceItems();
}

void ZELMainPlayer::RemoveItem(uint32_t id) {
  moveAnswered(id);
  // The base id has to be read before remove() drops the record; a removed currency item leaves a
  // balance of 0.
  if (const _Object* item = findItem(id)) storeCurrency(item->baseId, 0);
  if (m_items->remove(id)) announceItems();
}

void ZELMainPlayer::SwapItem(const stSwapObjectPropertyUserCmd& swap) {
  moveAnswered(swap.thisId);
  if (m_items->move(swap.thisId, swap.to)) announceItems();
}

void ZELMainPlayer::SplitItem(const stSplitObjectPropertyUserCmd& split) {
  if (m_items->split(split)) announceItems();
}

void ZELMainPlayer::RefItemCount(const stRefCountObjectPropertyUserCmd& change) {
  // This return also protects the unchecked findItem() below, which relies on the id being present
  // once setCount() has succeeded.
  if (!m_items->setCount(change.thisId, change.count)) return;
  storeCurrency(findItem(change.thisId)->baseId, change.count);
  announceItems();
}

void ZELMainPlayer::UpdateItemDurability(uint32_t id, uint32_t durability, uint32_t maximum) {
  if (m_items->setDurability(id, durability, maximum)) announceItems();
}
