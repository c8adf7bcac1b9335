/*
 * Fills the quick slots by item name instead of from stacks put into them. TempUpdataImmediacy()
 * looks up the name that m_nItemRef holds for a slot and shows one matching item with the count
 * for that name; ImmediaCallback() uses the best match at hand and refreshes the slots. When the
 * bag gets room, items still lying in the slots are sent back to it.
 */
#include "older/windows/vn/items/KuiItemImmediaBoxVN.h"

#include "core/files/Paths.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/autoplay/OwnItems.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"

namespace {

using namespace panelSize;
constexpr float kSlot = 52;
constexpr PanelPlace kPicture{W - 44, H / 2 + 13.5f};  // the middle of its right edge
constexpr std::array<PanelPlace, 3> kSlotPlaces{{{26, H - 26}, {26, H - 94}, {26, H - 157}}};

// Compares ids made from the names, not the texts.
bool isNamed(const KItem& item, uint64_t name) { return g_FileName2Id(item.Name.c_str()) == name; }

}  // namespace

bool KuiItemImmediaBoxVN::init() {
  return KuiItemImmediaBox::init(
      {.picture = "KgameWorld/immediacybox.png", .at = kPicture, .slots = kSlotPlaces, .size = kSlot});
}

void KuiItemImmediaBoxVN::UpdateImmediaItem(int, int present, int item) {
  // Nothing moves if the slot is reported empty or the list has no entry for the item.
  if (const ItemListEntry* const entry = present ? Player[1].m_ItemList.entryOf(item) : nullptr)
    Player[1].ApplyAutoMoveItem(item, entry->position(), infoOf(Place::Bag)->room);
}

void KuiItemImmediaBoxVN::TempUpdataImmediacy() {
  KItemList& list = Player[1].m_ItemList;
  const bool hadRoom = m_bagHasRoom;
  // An item in the hand counts as no room, even with cells free.
  m_bagHasRoom = !list.m_Hand && list.m_Room[0].GetFreeRoomCount(1, 1) > 0;
  for (int i = 0; i < kSlots; ++i) {
    // Runs only in the call where room appears, not in each update. m_bagHasRoom starts false, so
    // the first call that finds room does it, too.
    if (m_bagHasRoom && !hadRoom) UpdateImmediaItem(i, 1, list.GetImmediacyItemIndex(i));
    const uint64_t name = Player[1].m_nItemRef[static_cast<size_t>(i)];
    if (name == 0) {
      HoldObject_(i, {});
      continue;
    }
    // Those in the hand, in a trade or in the storage count, too. The key keeps its name for the next ones.
    const ItemListEntry* const entry =
        findOwnItem([name](const KItem& item, const ItemListEntry&) { return isNamed(item, name); });
    HoldObject_(i, entry ? Slot{entry->nIdx, list.GetCountWithNameID(static_cast<uint32_t>(name))} : Slot{});
  }
}

void KuiItemImmediaBoxVN::ImmediaCallback(int i) {
  if (NpcSet->GetNPCBaiTan(Player[1].m_nNpcIndex)) return;
  const uint64_t name = Player[1].m_nItemRef[static_cast<size_t>(i)];
  // Potions of all levels have the same name.
  if (const ItemListEntry* const entry =
          bestAtHand([name](const KItem& item) { return isNamed(item, name); }))
    ask(request::UseItem{itemObject(entry->nIdx, entry->position())});
  // Reached also when no item was found to use.
  TempUpdataImmediacy();
}
