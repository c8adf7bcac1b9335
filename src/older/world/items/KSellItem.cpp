/*
 * Turns the server's records of a stall's goods and of an item linked in the chat into real items,
 * and tells the windows by notices. Stall goods come in pages, which GetData() collects in
 * m_pending and builds into m_sale once the last has arrived; a link is a single record and goes
 * to m_link at once. Both lists own their slots of `Item` and must release them through clear(),
 * which can put this off until the next clear for windows that still show the items.
 */
#include "older/world/items/KSellItem.h"

#include <algorithm>

#include "core/text/FixedText.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/ItemSources.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"
#include "protocol/older/SendOlder.h"

namespace {

constexpr int kMostOnPage = 30;
constexpr int kFullPage = 7;  // another one follows

}  // namespace

// An `index` of 0 tells the caller that the character isn't in sight; then the id stays unset too.
KUiPlayerItem playerItem(uint32_t id) {
  KUiPlayerItem result;
  result.index = NpcSet->SearchID(id);
  if (!result.index) return result;
  const KNpc& npc = Npc[result.index];
  TextBuffer(result.name).set(npc.m_Name);
  result.id = id;
  result.data = npc.GetMenuState();
  return result;
}

void KSellItem::Init() {
  OwnerId = 0;
  OwnerName.clear();
  m_sale = m_link = {};
  m_pending.clear();
}

// The old goods and half-collected pages go before the request, so that the answer isn't added to
// them.
void KSellItem::ApplyViewItem(uint32_t owner) {
  DeleteAll(0);
  m_pending.clear();
  sendOlder(AskStall{.npc = owner});
}

void KSellItem::UpdateItem(uint32_t owner) { sendOlder(AskStallUpdate{.npc = owner}); }

// Compares the server's number of goods with the number built here. With 5 there and 4 here the
// stall is fetched anew; equal numbers do nothing, even if the goods differ.
void KSellItem::Check(int serverCount, uint32_t owner) {
  if (serverCount <= 0) {
    notify(notice::StallCloses{});
  } else if (serverCount != m_sale.count) {
    DeleteAll(0);
    m_pending.clear();
    UpdateItem(owner);
  }
}

void KSellItem::GetData(const Message& message, int update) {
  const auto page = readRecord<StallShown>(message);
  if (!page) return;
  if (page->owner != OwnerId) {
    m_pending.clear();  // its last page never came
    m_sale.clear(true);
  }
  OwnerId = page->owner;
  KUiPlayerItem owner = playerItem(OwnerId);
  if (owner.index) OwnerName = owner.name;
  // Tested before the cast below, which would turn a negative count into a huge one.
  if (page->count < 0 || page->count > kMostOnPage) {
    showBox("Cua Hang Nay Bi Loi vui long lien He GM!");
    return;
  }
  const auto goods = message.list<OfferedItem>(sizeof *page, static_cast<size_t>(page->count));
  m_pending.insert(m_pending.end(), goods.begin(), goods.end());
  // A page of 7 or more means that another follows: pages of 7, 7 and 3 are built together as 17
  // goods when the third arrives. Waiting also ends once 60 are collected, as the list holds no
  // more.
  if (page->count >= kFullPage && m_pending.size() < kMost) return;

  // Further pages are added, unless the stall is empty or shown again: the server may answer two requests.
  const auto isHere = [this](const OfferedItem& offered) {
    return std::ranges::any_of(m_sale.entries, [&](const Entry& entry) {
      return entry.ItemIndex && Item[entry.ItemIndex].ServerId == static_cast<uint32_t>(offered.m_ID);
    });
  };
  if (m_pending.empty() || std::ranges::any_of(m_pending, isHere)) m_sale.clear(true);
  for (const OfferedItem& offered : m_pending) {
    // List::add() doesn't check its bounds, so a full list has to be caught here.
    if (offered.m_ID == 0 || m_sale.count == static_cast<int>(kMost)) continue;
    const int slot = ItemSet->Create(sourceOf(offered));
    if (!slot) continue;
    KItem& item = Item[slot];
    item.StackCount = offered.StackNum;
    item.InForce = offered.IsCanUse;
    item.PriceCurrency = offered.Model;
    item.KnowsDurability = false;
    // isHere() compares this id, which is how a repeated answer is recognized later.
    item.ServerId = static_cast<uint32_t>(offered.m_ID);
    item.StallPrice = offered.uPrice;
    // The number kept beside the entry is nIdx, not the item's server id; FindIdx() returns it.
    m_sale.add({.ItemIndex = slot,
                .Extra = {offered.btnX, offered.btnY},
                .Price = offered.uPrice,
                .PriceCurrency = offered.Model},
               offered.nIdx);
  }
  m_pending.clear();
  // Only a first view opens the window. An update refreshes it, or closes it when no goods are
  // left.
  if (!update) {
    notify(notice::StallOpens{owner});
  } else if (m_sale.count) {
    notify(notice::StallChanged{});
  } else {
    notify(notice::StallCloses{});
  }
}

// The previous link is dropped first, so after a failure the list is empty.
int KSellItem::GetDataL(const Message& message, int keep) {
  DeleteLAll(keep);
  const auto linked = readRecord<LinkedItem>(message);
  if (!linked) return 0;
  ItemReceived record{};
  // The bytes before `introduction` are read as an ItemReceived, so that sourceOf() can take them.
  // Both records must keep the same layout up to there.
  std::memcpy(&record, &*linked, offsetof(LinkedItem, introduction));
  const int slot = record.item ? ItemSet->Create(sourceOf(record)) : 0;
  if (!slot) return 0;
  KItem& item = Item[slot];
  item.StackCount = record.stack;
  item.Restriction = linked->restriction;
  item.RestrictionIsLevel = linked->restrictionIsLevel;
  item.Bound = record.bound;
  item.InForce = linked->inForce;
  if (linked->introduction[0]) item.Intro = textIn({linked->introduction, sizeof linked->introduction});
  item.OwnerName = textIn({linked->owner, sizeof linked->owner});
  item.ServerId = record.item;
  item.Durability = static_cast<int16_t>(record.durability);
  m_link.add({.ItemIndex = slot, .PriceCurrency = linked->currency}, static_cast<int>(record.item));
  // Here `index` is a slot of `Item`, whereas playerItem() puts a slot of `Npc` there.
  KUiPlayerItem shown{.id = item.ServerId, .index = slot};
  TextBuffer(shown.name).set(item.Name);
  notify(notice::LinkedItem{shown});
  return 1;
}

void KSellItem::CheckLian(int ok, uint32_t, const char*) {
  if (!ok) tellPlayer("Lien ket: Lien ket nay da het hieu luc.");
}

// The caller makes sure that count is below kMost.
void KSellItem::List::add(const Entry& entry, int id) {
  entries[static_cast<size_t>(count)] = entry;
  ids[static_cast<size_t>(count)] = id;
  ++count;
}

void KSellItem::List::clear(bool keep) {
  for (size_t i = 0; i < kMost; ++i) {
    // Releases what the previous clear kept, then keeps the present slot if asked to. With `keep`,
    // slot 12 moves to oldItems and lives until the next clear; without it, both go now.
    ItemSet->Remove(std::exchange(oldItems[i], keep ? entries[i].ItemIndex : 0));
    if (!keep) ItemSet->Remove(entries[i].ItemIndex);
  }
  entries = {};
  ids = {};
  count = 0;
}

int KSellItem::List::idOf(int item) const {
  const auto found = std::ranges::find(entries, item, &Entry::ItemIndex);
  // Empty entries hold 0, so a search for item 0 would find one of them; hence the test for a
  // positive slot.
  return item > 0 && found != entries.end() ? ids[static_cast<size_t>(found - entries.begin())] : 0;
}

// Leaves m_pending alone, so callers that start a new request clear it themselves.
void KSellItem::DeleteAll(int keep) {
  OwnerId = 0;
  OwnerName.clear();
  m_sale.clear(keep != 0);
}
void KSellItem::DeleteLAll(int keep) { m_link.clear(keep != 0); }
int KSellItem::FindIdx(int item) const { return m_sale.idOf(item); }
int KSellItem::FindIdx_lian(int item) const { return m_link.idOf(item); }
