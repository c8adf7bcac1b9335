/*
 * Shows what another character wears, by building real items from the server's answer.
 * ApplyViewEquip() asks for the equipment, GetData() replaces the previous items with the new
 * ones, and a notice passes the owner on to the windows. The slots in ItemIndex and OldItem belong
 * to this view and are given back to ItemSet by DeleteNewAll().
 */
#include "older/world/items/KViewItem.h"

#include <algorithm>

#include "older/world/figures/KNpc.h"
#include "older/world/items/ItemSources.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KSellItem.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/Records.h"
#include "protocol/older/SendOlder.h"

namespace {
constexpr int kWaitForRefresh = 15;
}

void KViewItem::Init() { *this = {}; }

void KViewItem::ApplyViewEquip(int npc) {
  if (!Npc->isSlot(npc)) return;
  sendOlder(AskEquipment{.npc = Npc[npc].m_ID});
  RefreshCounter = 0;
}

void KViewItem::GetData(const Message& message, int) {
  DeleteAll();
  const bool isUpdate = message.command() == static_cast<uint8_t>(EquipmentUpdated::kId);
  // The command decides which of the two readings counts. The old items are gone by now, so an
  // unreadable message leaves the view empty.
  const auto shown = readRecord<EquipmentShown>(message);
  const auto updated = readRecord<EquipmentUpdated>(message);
  if (isUpdate ? !updated : !shown) return;
  OwnerId = isUpdate ? updated->owner : shown->owner;
  KUiPlayerItem owner = playerItem(OwnerId);
  OwnerName = owner.name;

  // The list follows the header, whose size differs between the two messages. A record's position
  // in it is its place of Gear.
  const auto worn = message.list<WornItem>(isUpdate ? sizeof *updated : sizeof *shown, ItemIndex.size());
  for (size_t place = 0; place < worn.size(); ++place) {
    const int slot = worn[place].item ? ItemSet->Create(sourceOf(worn[place])) : 0;
    if (!slot) continue;
    Item[slot].InForce = worn[place].inForce;
    Item[slot].ServerId = worn[place].item;
    Item[slot].KnowsDurability = false;
    ItemIndex[place] = slot;
  }
  notify(notice::EquipmentView{owner});
}

void KViewItem::DeleteAll() { DeleteNewAll(0); }

void KViewItem::DeleteNewAll(int keep) {
  OwnerId = 0;
  OwnerName.clear();
  RefreshCounter = Count = 0;
  EntryId = {};
  for (size_t i = 0; i < ItemIndex.size(); ++i) {
    // Kept slots live for one more call: this one releases those kept last time and stores the
    // present ones, or 0 if they go at once.
    ItemSet->Remove(std::exchange(OldItem[i], keep ? ItemIndex[i] : 0));
    if (!keep) ItemSet->Remove(ItemIndex[i]);
  }
  ItemIndex = {};
}

int KViewItem::FindIdx(int item) const {
  const auto found = std::ranges::find(ItemIndex, item);
  return item > 0 && found != ItemIndex.end() ? EntryId[static_cast<size_t>(found - ItemIndex.begin())] : 0;
}

void KViewItem::UpdateItem(uint32_t owner) {
  // At 15 the request is still held back; from 16 it is sent, and the count starts over.
  if (RefreshCounter <= kWaitForRefresh) return;
  sendOlder(AskEquipmentUpdate{.npc = owner});
  RefreshCounter = 0;
}
void KViewItem::Check(int count, uint32_t owner) {
  if (count != Count) UpdateItem(owner);
}
