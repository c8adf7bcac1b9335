/*
 * Gives a test a player with an empty item list and short ways to fill it. A test describes an
 * item with potion() or gear(), and put() registers it through make() and adds it to a place.
 * Player, character and item list all use index 1.
 */
#pragma once
#include "older/world/Entry.h"
#include "older/world/WorldTest.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/items/KItemSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Records.h"

// The player's items, which each test makes. His character stands in no map.
class OwnItemsTest : public WorldTest {
 public:
  static constexpr int kBag = static_cast<int>(Place::Bag), kWorn = static_cast<int>(Place::Worn);

  OwnItemsTest() {
    Player[1].m_nNpcIndex = Npc[1].m_Index = 1;
    npc().m_ID = OlderEntry::kOwnId;
    items().Init(1);
    // Comes last, so that a test doesn't find what the setup itself has told the client.
    client.told.clear();
  }
  static KItemList& items() { return Player[1].m_ItemList; }
  static KNpc& npc() { return Npc[1]; }

  // Works on a copy, so one model serves many items. Ids run from 1001 upwards, and a size or
  // stack count left at zero becomes 1.
  int make(const KItem& model = {}) {
    KItem item = model;
    item.ServerId = static_cast<uint32_t>(++m_lastId);
    if (!item.Width) item.Width = item.Height = 1;
    if (!item.StackCount) item.StackCount = 1;
    item.InForce = 1;
    return ItemSet->Add(&item);
  }
  // Its slot; 0: there is no room.
  int put(const KItem& model, int x, int y, int place = kBag) {
    const int slot = make(model);
    return items().Add(slot, place, x, y, 0, 0, 0, 1) ? slot : 0;
  }
  static KItem potion(int count) {
    KItem item;
    item.Genre = ItemGenre::kMedicine;
    item.Stackable = item.ItemValue[0] = 1;
    item.StackCount = count;
    return item;
  }
  static KItem gear(int kind, int series = 0) {
    KItem item;
    item.DetailType = kind;
    item.Series = series;
    item.Durability = 50;
    return item;
  }

 private:
  int m_lastId = 1000;
};
