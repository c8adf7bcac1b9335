/*
 * Hands out the slots of `Item` and takes them back. Two linked lists split the slots into free
 * and used ones, and 0 stands for no slot. The methods that generate an item go through take(),
 * which fills a free slot by way of ItemGen and moves it to the used list only if that succeeds.
 * Remove() clears the item and returns its slot. The wear table read at the start is separate from
 * all this.
 */
#include "older/world/items/KItemSet.h"

#include "core/settings/KIniFile.h"
#include "older/world/items/KItem.h"
#include "older/world/items/generator/KItemGenerator.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr int kFirstId = 100;
constexpr int kSlots = decltype(Item)::Object::kSize;

constexpr std::array kPlaceKeys{"Head",  "Body",    "Belt",  "Weapon", "Foot",   "Cuff",    "Amulet", "Ring1",
                                "Ring2", "Pendant", "Horse", "Mask",   "Pifeng", "Yinjian", "Shipin"};
struct WearKind {
  const char* section;
  std::array<int, 15> defaults;  // by Gear
};
// The rows follow the enum Wear and the columns kPlaceKeys, as GetAbradeRange() indexes by both.
// Places left out of a row are 0: without the settings, Attack wears only the weapon, at index 3,
// with 256.
constexpr std::array<WearKind, 4> kWear{{
    {"Attack", {0, 0, 0, 256}},
    {"Defend", {64, 64, 64, 0, 64, 64}},
    {"Move", {0, 0, 0, 0, 64, 0, 0, 0, 0, 0, 64, 64, 64, 64, 64}},
    {"Equip", {0, 0, 0, 0, 64, 0, 0, 0, 0, 0, 64, 64, 64, 64, 64}},
}};

}  // namespace

KItemSet::KItemSet() {
  m_FreeIdx.Init(kSlots);
  m_UseIdx.Init(kSlots);
  // Lists give the newest entry first, so inserting downwards makes slot 1 the first to be handed
  // out. Slot 0 is left out because it ends a walk and means failure.
  for (int slot = kSlots - 1; slot > 0; --slot) m_FreeIdx.Insert(slot);
  loadWear();
}

void KItemSet::loadWear() {
  KIniFile file;
  file.Load("\\settings\\item\\AbradeRate.ini");
  // The present value is also passed as the default, so a missing key leaves the scale as the
  // header sets it.
  file.GetInteger("Repair", "ItemPriceScale", m_nItemPriceScale, &m_nItemPriceScale);
  file.GetInteger("Repair", "MagicPriceScale", m_nMagicPriceScale, &m_nMagicPriceScale);
  file.GetInteger("Repair", "LevelPriceScale", m_nLevelPriceScale, &m_nLevelPriceScale);
  for (size_t kind = 0; kind < kWear.size(); ++kind)
    for (size_t place = 0; place < kPlaceKeys.size(); ++place)
      file.GetInteger(kWear[kind].section, kPlaceKeys[place], kWear[kind].defaults[place],
                      &m_nAbradeRange[kind][place]);
}

int KItemSet::GetAbradeRange(int wear, int place) const {
  return wear >= 0 && wear < 4 && place >= 0 && place < 15
             ? m_nAbradeRange[static_cast<size_t>(wear)][static_cast<size_t>(place)]
             : 0;
}

// Walks only the used slots, so an id left behind in a free slot can't match.
int KItemSet::SearchID(uint32_t serverId) const {
  for (int slot = m_UseIdx.GetNext(0); slot; slot = m_UseIdx.GetNext(slot))
    if (Item[slot].ServerId == serverId) return slot;
  return 0;
}

// The slot must still be in the free list. The index is set last because Add() has just copied
// another item over the slot.
void KItemSet::use(int slot) {
  m_FreeIdx.Remove(slot);
  m_UseIdx.Insert(slot);
  Item[slot].SetIndex(slot);
}

void KItemSet::Remove(int slot) {
  // Without this test, releasing a slot twice would put it into the free list twice.
  if (!m_UseIdx.IsLinked(slot)) return;
  Item[slot].Remove();
  m_UseIdx.Remove(slot);
  m_FreeIdx.Insert(slot);
}

// Starts from the head each time, as Remove() unlinks the slot that a walk would have to continue
// from.
int KItemSet::ReSetItem() {
  while (const int slot = m_UseIdx.GetNext(0)) Remove(slot);
  m_nIDCounter = kFirstId;
  return 1;
}

void KItemSet::SetID(int slot) { Item[slot].ServerId = static_cast<uint32_t>(m_nIDCounter++); }

int KItemSet::Add(const KItem* item) {
  const int slot = FindFreeItemSet();
  if (!item || !slot) return 0;
  Item[slot] = *item;
  use(slot);
  return slot;
}

// Shared by the methods that generate items. `source` is a copy, so its level can be raised to 1
// before `fill` sees it.
template <class Fill>
int KItemSet::take(ItemSource source, Fill fill) {
  const int slot = FindFreeItemSet();
  if (!slot) return 0;
  if (source.level < 1) source.level = 1;
  KItem& item = Item[slot];
  item = KItem();  // so that nothing of the slot's last item shows
  item.GeneratorTag = source.tag;
  item.RandomSeed = source.seed;
  // The slot is still in the free list here, so a failed fill needs no undoing: the next take()
  // resets whatever was left in it.
  if (!fill(source, &item)) return 0;
  item.SetTime(source.year, source.month, source.day, source.hour, source.minute);
  use(slot);
  return slot;
}

// The gold row is tested first: with goldId 0 a mode of 8 doesn't matter, while goldId 5 goes to
// AddRondomGold() in mode 8 and to AddGold() in others.
int KItemSet::Create(const ItemSource& source) {
  if (source.goldId <= 0) return AddCilentItem(source);
  return source.mode == 8 ? AddRondomGold(source) : AddGold(source);
}

int KItemSet::AddCilentItem(const ItemSource& source) {
  return take(source, [](const ItemSource& s, KItem* item) {
    switch (s.genre) {
      case ItemGenre::kEquipment: return ItemGen->Gen_EquipmentCilent(s, item);
      case ItemGenre::kMedicine: return ItemGen->Gen_Medicine(s, item);
      case ItemGenre::kMine: return ItemGen->Gen_Mine(s, item);
      case ItemGenre::kQuest: return ItemGen->Gen_Quest(s, item);
      case ItemGenre::kTownPortal: return ItemGen->Gen_TownPortal(item);
      case ItemGenre::kFusion: return ItemGen->Gen_Fusion(s, item);
      // An unknown genre counts as a failed fill, so no slot is used up.
      default: return 0;
    }
  });
}

int KItemSet::AddOther(const ItemSource& source) {
  if (source.genre != ItemGenre::kEquipment) return AddCilentItem(source);
  return take(source, [](const ItemSource& s, KItem* item) { return ItemGen->Gen_EquipmentRong(s, item); });
}

int KItemSet::AddRong(const ItemSource& source) {
  if (source.goldId <= 0) return AddOther(source);
  return take(source, [](const ItemSource& s, KItem* item) { return ItemGen->GetGoldItemByRong(s, item); });
}

int KItemSet::AddGold(const ItemSource& source) {
  return take(source, [](const ItemSource& s, KItem* item) {
    if (s.hasRows)
      return s.platina ? ItemGen->GetPlatinaItemByRong(s, item) : ItemGen->GetGoldItemByRong(s, item);
    return s.platina ? ItemGen->GetPlatinaByIndex(s, item) : ItemGen->GetGoldItemByIndex(s, item);
  });
}

int KItemSet::AddRondomGold(const ItemSource& source) {
  return take(source, [](const ItemSource& s, KItem* item) { return ItemGen->GetGoldItemByRandom(s, item); });
}
