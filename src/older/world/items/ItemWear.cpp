// Wearing: what the player may put on, what that changes, and how worn pieces activate each other.
#include "older/world/items/ItemWear.h"

#include <algorithm>

#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/KFaction.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemChangeRes.h"
#include "older/world/items/KItemList.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/SendOlder.h"

bool isBroken(const KItem& item) { return item.Durability == 0 || item.Durability == 1; }

namespace {

// Indexed by an item's DetailType, so the order must follow the numbering of EquipKind. Kinds 0
// and 1 share the weapon's place. A ring is listed under Ring1, and Fit adds Ring2.
constexpr std::array kPlaceOfKind{Gear::Weapon, Gear::Weapon, Gear::Armor, Gear::Ring1, Gear::Amulet,
                                  Gear::Boots,  Gear::Belt,   Gear::Helm,  Gear::Cuff,  Gear::Pendant,
                                  Gear::Horse,  Gear::Mask,   Gear::Cape,  Gear::Seal,  Gear::Ornament};

// Which places a place activates, and which ones activate it. Every third entry is 0, the helm; the server
// counts it too.
using Neighbors = std::array<std::array<int, 3>, KItemList::kWorn>;
// Row n lists the places that the piece in place n activates. Apart from the third column,
// ms_ActivedEquip is the same relation read backwards: row 0 here has 4 and 7, and rows 4 and 7
// there have 0. Change both together.
constexpr Neighbors ms_ActiveEquip{{{4, 7, 0},
                                    {3, 0, 0},
                                    {1, 6, 0},
                                    {7, 4, 0},
                                    {5, 9, 0},
                                    {2, 8, 0},
                                    {0, 3, 0},
                                    {9, 5, 0},
                                    {6, 1, 0},
                                    {8, 2, 0},
                                    {12, 14, 0},
                                    {10, 12, 0},
                                    {14, 13, 0},
                                    {11, 10, 0},
                                    {13, 11, 0}}};
constexpr Neighbors ms_ActivedEquip{{{1, 6, 0},
                                     {8, 2, 0},
                                     {9, 5, 0},
                                     {6, 1, 0},
                                     {3, 0, 0},
                                     {4, 7, 0},
                                     {2, 8, 0},
                                     {3, 0, 0},
                                     {5, 9, 0},
                                     {4, 7, 0},
                                     {11, 13, 0},
                                     {13, 14, 0},
                                     {10, 11, 0},
                                     {12, 14, 0},
                                     {10, 12, 0}}};

constexpr int kNothingWorn = -1;

// On a companion, a mask works even when it isn't in force.
bool helpsCompanion(const KItem& item) {
  return item.InForce == 1 || (item.InForce == 0 && item.DetailType == EquipKind::kMask);
}

bool isIn(Gear gear, int place) { return static_cast<int>(gear) == place; }

}  // namespace

KNpc* KItemList::owner() const {
  return m_PlayerIdx >= 1 && Player[m_PlayerIdx].hasNpc() ? &Player[m_PlayerIdx].npc() : nullptr;
}

// The owner keeps the companion's id, not its slot, so the slot is looked up at each call. Slot 0
// means not found and gives null.
KNpc* KItemList::companion() const {
  const KNpc* npc = owner();
  const int slot = npc && npc->m_CompanionId ? NpcSet->SearchID(npc->m_CompanionId) : 0;
  return slot ? &Npc[slot] : nullptr;
}

int KItemList::GetEquipPlace(int detail) {
  return detail >= 0 && detail < EquipKind::kCount
             ? static_cast<int>(kPlaceOfKind[static_cast<size_t>(detail)])
             : -1;
}

bool KItemList::Fit(int item, int place) const { return Fit(&Item[item], place); }
// Negative places must be refused first: GetEquipPlace answers -1 for an unknown kind, and that
// would match a place of -1.
bool KItemList::Fit(const KItem* item, int place) const {
  if (item->Genre != ItemGenre::kEquipment || place < 0) return false;
  return GetEquipPlace(item->DetailType) == place ||
         (item->DetailType == EquipKind::kRing && isIn(Gear::Ring2, place));
}

bool KItemList::CanEquip(int item, int place) const {
  return item >= 1 && m_PlayerIdx >= 1 && Item[item].Genre == ItemGenre::kEquipment &&
         CanEquip(&Item[item], place);
}

bool KItemList::CanEquip(const KItem* item, int place) const {
  if (place != -1 && !Fit(item, place)) return false;
  return std::ranges::all_of(item->RequireAttrib, [&](const KMagicAttrib& requirement) {
    return EnoughAttrib(&requirement, place, item->ServerId);
  });
}

// The argument matters to kNeedsCompanion alone, where it is compared as the companion's slot. The
// server id serves to find the item again and read its restriction.
bool KItemList::EnoughAttrib(const KMagicAttrib* requirement, int argument, uint32_t serverId) const {
  if (!requirement) return false;
  const KItem& item = Item[serverId ? SearchID(serverId) : 0];
  if (item.RestrictionIsLevel == 1 && item.Restriction > 0) return true;

  const KPlayer& player = Player[m_PlayerIdx];
  const KNpc& npc = player.npc();
  const int value = requirement->Value[0];
  switch (requirement->Type) {
    case Attribute::kNeedsStrength: return player.m_nCurStrength >= value;
    case Attribute::kNeedsDexterity: return player.m_nCurDexterity >= value;
    case Attribute::kNeedsVitality: return player.m_nCurVitality >= value;
    case Attribute::kNeedsEnergy: return player.m_nCurEnergy >= value;
    case Attribute::kNeedsLevel: return npc.m_Level >= value;
    case Attribute::kNeedsSeries: return npc.m_Series == value;
    case Attribute::kNeedsSex: return npc.m_Sex == value;
    // The saved task value holds the faction's number plus 1: a requirement of 3 is met by current
    // faction 3 or by a saved 4.
    case Attribute::kNeedsFaction:
      return player.m_cFaction.GetCurFactionNo() == value ||
             player.m_cTask.GetSaveVal(TaskValue::kFaction) == value + 1;
    case Attribute::kNotFaction: return player.m_cFaction.m_nFirstFaction != value;
    case Attribute::kNeedsSkill: return npc.m_SkillList.FindSame(value) != 0;
    case Attribute::kNeedsRebirth: return player.m_cReBorn.m_nLast >= value;
    case Attribute::kNeedsCompanion: return companion() && value == argument;
    case Attribute::kNeedsGuildMaster:
    case Attribute::kNeedsCity: return true;  // the server knows
    case Attribute::kNotSeries: return npc.m_Series != value;
    default: return true;
  }
}

// Looks

int KItemList::lookOf(const KItem& item, int place) const {
  // The item's own HorseRes wins in any place. Next comes the gold or platina table, and if that
  // gives 0, the table for the place by type and level.
  if (item.HorseRes > 0) return item.HorseRes;
  const int gold = !item.GoldId       ? 0
                   : item.PlatinaFlag ? g_ItemChangeRes->GetPlatinaRes(item.GoldId)
                                      : g_ItemChangeRes->GetGoldItemRes(item.GoldId);
  if (gold) return gold;
  const int type = item.ParticularType, level = item.Level;
  switch (Gear{place}) {
    case Gear::Helm: return g_ItemChangeRes->GetHelmRes(type, level);
    case Gear::Armor: return g_ItemChangeRes->GetArmorRes(type, level);
    case Gear::Weapon: return g_ItemChangeRes->GetWeaponRes(item.DetailType, type, level);
    case Gear::Horse: return g_ItemChangeRes->GetHorseRes(type, level);
    default: return 0;
  }
}

// The wearer's look after something was put on or taken off there.
void KItemList::changeLook(int place) {
  KNpc* npc = owner();
  if (!npc) return;
  // m_EquipItem must be up to date before this runs: Equip fills the place first and UnEquip
  // clears it first. For an empty place slot is 0, and the item is then not consulted.
  const int slot = worn(place);
  const KItem& item = Item[slot];
  const int other = slot ? item.HorseRes : 0;
  switch (Gear{place}) {
    case Gear::Helm: npc->m_HelmType = slot ? lookOf(item, place) : g_ItemChangeRes->GetHelmRes(0, 0); break;
    case Gear::Seal:  // may cover the armor
      if (other > 0) {
        npc->m_ArmorType = other;
        break;
      }
      // A seal without a look of its own leaves the armor's look alone. When the seal comes off,
      // place is switched so that the next case shows the armor again. The ornament does the same
      // with the weapon.
      if (slot) break;
      place = static_cast<int>(Gear::Armor);
      [[fallthrough]];
    case Gear::Armor:
      npc->m_ArmorType = worn(place) ? lookOf(Item[worn(place)], place) : g_ItemChangeRes->GetArmorRes(0, 0);
      break;
    case Gear::Ornament:  // may cover the weapon
      if (other > 0) {
        npc->m_WeaponType = other;
        break;
      }
      if (slot) break;
      place = static_cast<int>(Gear::Weapon);
      [[fallthrough]];
    case Gear::Weapon:
      npc->m_WeaponType =
          worn(place) ? lookOf(Item[worn(place)], place) : g_ItemChangeRes->GetWeaponRes(0, 0, 0);
      break;
    case Gear::Horse:
      npc->m_HorseType = slot ? lookOf(item, place) : -1;
      npc->m_RideHorse = npc->m_HorseType >= 0;
      break;
    case Gear::Mask:
      if (m_bMaskLock) break;
      npc->m_BianShen = !slot ? 0 : other > 0 ? other : item.BaseAttrib[0].Value[0];
      break;
    case Gear::Cape:
      if (!slot || other > 0) {
        npc->m_PiFeng = other;
      } else if (!item.GoldId && item.Level <= 10) {
        npc->m_PiFeng = g_ItemChangeRes->GetPifengRes(item.ParticularType, item.Level);
      } else {
        // Gold capes and those above level 10 bypass the table. Above 10 the last digit is used:
        // level 13 gives 3 and level 20 gives 0.
        npc->m_PiFeng = item.Level > 10 ? item.Level % 10 : item.Level;
      }
      break;
    default: break;
  }
}

// Putting on and taking off

bool KItemList::Equip(int item, int place, int updateFlag) {
  // Doesn't check the requirements; that is CanEquip's part. Until Fit has passed nothing is
  // changed. A place of -1 picks the kind's usual place, Ring1 for a ring. The place has to be
  // empty beforehand, because a piece still in it is overwritten without its effects being
  // removed.
  KNpc* npc = owner();
  ItemListEntry* entry = find(item);
  if (!npc || !entry || Item[item].Genre != ItemGenre::kEquipment) return false;
  if (place == -1) place = GetEquipPlace(Item[item].DetailType);
  if (!Fit(item, place)) return false;

  // The place must be filled before the rest: changeLook, GetEquipEnhance and InfectionNextEquip
  // all read the worn piece from it.
  m_EquipItem[static_cast<size_t>(place)] = item;
  entry->nPlace = static_cast<int>(Place::Worn);
  entry->nX = place;
  entry->nY = 0;
  changeLook(place);
  if (Item[item].InForce == 1) {  // a mask that isn't in force only changes the look
    Item[item].ApplyMagicAttribToNPC(npc, GetEquipEnhance(place), Item[item].gradePair().data());
    InfectionNextEquip(place, 1);
  }
  if (isIn(Gear::Weapon, place)) {
    Player[1].UpdateWeaponSkill();
    Player[m_PlayerIdx].SetNpcDamageAttrib();
  }
  if (Item[item].InForce == 1) GetIfActive();
  Player[m_PlayerIdx].UpdataCurData(updateFlag, 0);
  return true;
}

// Must run while the piece is still in m_EquipItem and before GetIfActive renews m_bAllActive.
// With the place already empty, InfectionNextEquip would return at once and leave the neighbors'
// hidden attributes on. While all are active, the full 3 are removed instead of the counted
// number.
void KItemList::takeOffEffects(int item, int place) {
  Item[item].RemoveMagicAttribFromNPC(owner(), m_bAllActive ? 3 : GetEquipEnhance(place),
                                      Item[item].gradePair().data());
  InfectionNextEquip(place, 0);
}

// A place below 1 means that the piece is looked up; for a worn helm that gives 0 again.
bool KItemList::UnEquip(int item, int place) {
  if (place < 1) place = _getEquipPlaceByItemIdx(item);
  if (m_PlayerIdx < 1 || item < 1 || worn(place) != item) return false;
  takeOffEffects(item, place);
  m_EquipItem[static_cast<size_t>(place)] = 0;
  changeLook(place);
  if (isIn(Gear::Weapon, place)) {
    Player[1].UpdateWeaponSkill();
    Player[m_PlayerIdx].SetNpcDamageAttrib();
  }
  GetIfActive();
  Player[m_PlayerIdx].UpdataCurData(0, 1);
  return true;
}

// Removes the effects but leaves the piece in m_EquipItem with its look unchanged, so GetIfActive
// still counts it. The place must be exact; TimeUnEquip looks it up.
bool KItemList::tempUnEquip(int item, int place) {
  if (m_PlayerIdx < 1 || item < 1 || worn(place) != item) return false;
  takeOffEffects(item, place);
  if (isIn(Gear::Weapon, place)) {
    Player[1].UpdateWeaponSkill();
    Player[m_PlayerIdx].SetNpcDamageAttrib();
  }
  GetIfActive();
  Player[m_PlayerIdx].UpdataCurData(0, 0);
  return true;
}

bool KItemList::TimeUnEquip(int item, int place) {
  return tempUnEquip(item, place < 1 ? _getEquipPlaceByItemIdx(item) : place);
}

// A kNeedsCompanion requirement passes just for the slot it names. The other requirements, such as
// level or strength, are measured on the player and not on the companion.
bool KItemList::CanTonEquip(int item, int slot) const {
  return item >= 1 && companion() && Item[item].Genre == ItemGenre::kEquipment &&
         Item[item].CheckRequirement(Attribute::kNeedsCompanion) &&
         std::ranges::all_of(Item[item].RequireAttrib, [&](const KMagicAttrib& requirement) {
           return EnoughAttrib(&requirement, slot, Item[item].ServerId);
         });
}

bool KItemList::TonEquip(int item, int slot, int updateFlag) {
  KNpc* npc = companion();
  ItemListEntry* entry = find(item);
  if (!npc || !entry || Item[item].Genre != ItemGenre::kEquipment || !isCompanionSlot(slot)) return false;
  m_ItemBox[static_cast<size_t>(slot)] = item;
  entry->nPlace = static_cast<int>(Place::ItemBox);
  entry->nX = slot;
  entry->nY = 0;
  // Companion gear takes no part in GetEquipEnhance, so it gets the full 3 at once, and UnTonEquip
  // removes the same 3.
  if (helpsCompanion(Item[item])) Item[item].ApplyMagicAttribToNPC(npc, 3, Item[item].gradePair().data());
  if (Item[item].InForce == 1) GetIfActive();
  npc->UpdataNpcCurData(m_PlayerIdx, slot);
  Player[m_PlayerIdx].UpdataCurData(updateFlag, 0);
  return true;
}

bool KItemList::UnTonEquip(int item, int slot) {
  KNpc* npc = companion();
  if (!npc || item < 1) return false;
  const auto first = m_ItemBox.begin() + kFirstCompanionSlot,
             end = m_ItemBox.begin() + kLastCompanionSlot + 1;
  const auto found = std::find(first, end, item);
  if (found == end || (slot >= 1 && found - m_ItemBox.begin() != slot)) return false;
  Item[item].RemoveMagicAttribFromNPC(npc, 3, Item[item].gradePair().data());
  *found = 0;
  npc->UpdataNpcCurData(m_PlayerIdx, static_cast<int>(found - m_ItemBox.begin()));
  GetIfActive();
  Player[m_PlayerIdx].UpdataCurData(0, 0);
  return true;
}

// Clears just the cell; effects are not removed here. An item below 1 is refused because 0 marks
// an empty cell and would be found.
bool KItemList::RemoveItemBox(int item, int slot) {
  if (item < 1 || m_PlayerIdx < 1 || slot >= kBoxSlots) return false;
  const auto found = slot < 1 ? std::ranges::find(m_ItemBox, item) : m_ItemBox.begin() + slot;
  if (found == m_ItemBox.end() || *found != item) return false;
  *found = 0;
  return true;
}

// Activation

int KItemList::GetEquipEnhance(int place) const {
  // One point for the wearer and one for each listed neighbor whose series generates this piece's.
  // Say the piece in place 4 has series 0, which series 4 generates. If the wearer, the piece in
  // place 3 and the helm are all of series 4, the sum is 1 + 1 + 2 = 4, since the helm is listed
  // twice, and it is capped at 3.
  if (place < 0 || place >= kWorn || m_PlayerIdx < 1) return 0;
  const int series = Item[worn(place)].Series;
  int count = owner() && accrues(owner()->m_Series, series);
  for (const int other : ms_ActivedEquip[static_cast<size_t>(place)])
    count += worn(other) && accrues(Item[worn(other)].Series, series);
  return std::min(count, 3);
}

// The place must be filled while this runs, for adding as well as removing: the piece's series is
// read from it, and GetEquipEnhance counts the piece for the neighbors it activates. A nonzero
// apply adds, 0 removes.
void KItemList::InfectionNextEquip(int place, int apply) {
  KNpc* npc = owner();
  if (!npc || !worn(place)) return;
  const int series = Item[worn(place)].Series;
  for (const int other : ms_ActiveEquip[static_cast<size_t>(place)]) {
    if (!worn(other) || !accrues(series, Item[worn(other)].Series)) continue;
    const int enhance = GetEquipEnhance(other);
    // The count can be 0 for the helm reached through the third column. Place 10 has it there, but
    // row 0 of ms_ActivedEquip lists 1, 6 and 0, not 10. As that entry is the last, the return
    // skips no other neighbor.
    if (enhance < 1) return;
    if (apply) {
      Item[worn(other)].ApplyHiddenMagicAttribToNPC(npc, enhance);
    } else {
      Item[worn(other)].RemoveHiddenMagicAttribFromNPC(npc, enhance);
    }
  }
}

// If the owner's m_AllJiHuo is above 0, one blue or gold piece in a place that the settings allow
// is enough, and suits aren't looked at. Otherwise it takes a complete suit: with a SuitCount of
// 5, the fifth worn piece of the same SuitId sets m_bAllActive and ends the loop.
int KItemList::GetIfActive() {
  constexpr size_t kMostSuits = 10;
  struct Suit {
    int id, count;
  };
  std::vector<Suit> suits;
  const bool allActive = owner() && owner()->m_AllJiHuo > 0;
  const auto isActivePlace = [](int setting, int place) { return setting == -1 || setting == place; };
  m_bAllActive = 0;
  for (int place = 0; place < kWorn && !m_bAllActive; ++place) {
    if (!worn(place)) continue;
    const KItem& item = Item[worn(place)];
    if (allActive) {
      m_bAllActive = (item.IsBlue() && isActivePlace(_gameGlobalSet->GoldAllActive, place)) ||
                     (item.GoldId && isActivePlace(_gameGlobalSet->EquipAllActive, place));
    } else if (item.GoldId) {
      auto suit = std::ranges::find(suits, item.SuitId, &Suit::id);
      if (suit == suits.end()) {
        if (suits.size() == kMostSuits) continue;
        suits.push_back({item.SuitId, 0});
        // push_back may move the elements, so the old iterator can't be used.
        suit = suits.end() - 1;
      }
      m_bAllActive = ++suit->count >= item.SuitCount;
    }
  }
  return m_bAllActive;
}

// Questions

int KItemList::_getEquipPlaceByItemIdx(int item) const {
  if (m_PlayerIdx < 1) return 0;
  const auto found = std::ranges::find(m_EquipItem, item);
  return item > 0 && found != m_EquipItem.end() ? static_cast<int>(found - m_EquipItem.begin())
                                                : kNothingWorn;
}

int KItemList::GetActiveAttribNum(int item) const {
  const int place = _getEquipPlaceByItemIdx(item);
  return place < 0 ? 0 : GetEquipEnhance(place);
}

int KItemList::GetWeaponType() const {
  const int weapon = worn(static_cast<int>(Gear::Weapon));
  return weapon && Item[weapon].Durability != 0 ? Item[weapon].DetailType : kNothingWorn;
}

int KItemList::GetWeaponParticular() const {
  const int slot = worn(static_cast<int>(Gear::Weapon));
  const KItem& weapon = Item[slot];
  if (!slot || (weapon.DetailType != EquipKind::kMelee && weapon.DetailType != EquipKind::kRange))
    return kNothingWorn;
  const int known = weapon.DetailType == EquipKind::kMelee ? 7 : 3;  // types with a look of their own
  // Melee types 0 to 6 and ranged types 0 to 2 are returned as they are; from 7 or 3 on,
  // ShowParticular gives the answer.
  return weapon.ParticularType < known ? weapon.ParticularType : weapon.ShowParticular;
}

void KItemList::GetWeaponDamage(int* min, int* max) const {
  const int slot = worn(static_cast<int>(Gear::Weapon));
  // Bare hands: strength 37 gives 37 / 5 + 1 = 8 for both ends.
  if (!slot) {
    *min = *max = Player[m_PlayerIdx].m_nCurStrength / 5 + 1;
    return;
  }
  const KItem& weapon = Item[slot];
  // Flat bonuses are added before the percentage: a base of 20 with +5 and +30 percent gives 25 *
  // 130 / 100 = 32. The products are formed in 64 bits, as they can exceed an int before the
  // division.
  int64_t least = weapon.BaseAttrib[0].Value[0], most = weapon.BaseAttrib[1].Value[0], percent = 100;
  for (const KMagicAttrib& attribute : weapon.MagicAttrib) {
    if (attribute.Type == Attribute::kWeaponMin) least += attribute.Value[0];
    if (attribute.Type == Attribute::kWeaponMax) most += attribute.Value[0];
    if (attribute.Type == Attribute::kWeaponPercent) percent += attribute.Value[0];
  }
  *min = static_cast<int>(least * percent / 100);
  *max = static_cast<int>(most * percent / 100);
}

int KItemList::GetWeaponPhysicDamagePoint() const {
  const int weapon = worn(static_cast<int>(Gear::Weapon));
  int sum = 0;
  if (weapon)
    for (const KMagicAttrib& attribute : Item[weapon].MagicAttrib)
      if (attribute.Type == Attribute::kAddedDamage) sum += attribute.Value[0];
  return sum;
}

// 2 if a piece of the suit is worn, 1 if one is just somewhere in the list, 0 if there is none.
// Both ids must match.
int KItemList::GetGoldColor(int suit, int firstId) const {
  const auto isMember = [&](int slot) {
    return slot && Item[slot].SuitId == suit && Item[slot].SuitFirstId == firstId;
  };
  if (std::ranges::any_of(m_EquipItem, isMember)) return 2;
  return findEntry([&](const ItemListEntry& entry) { return isMember(entry.nIdx); }) != 0;
}

// Just sends the request; m_bMaskLock isn't changed here.
void KItemList::ApplySetMaskLock(int flag) { sendOlder(HideMask{.on = flag != 0}); }

void KItemList::ReSkillEnhance(int, int slot) {
  KNpc& npc = Npc[slot];
  const int skill = npc.m_SkillList.FindSame(static_cast<int>(Player[1].m_dwPlayerID));
  if (npc.m_SkillEnhance == 0 || skill == 0) return;
  KSkillList::Entry& entry = npc.m_SkillList.m_Skills[static_cast<size_t>(skill)];
  entry.nEnChance += npc.m_SkillEnhance;
  // A negative m_SkillEnhance can push the chance below 0; 5 with -8 would give -3, so both values
  // go back to 0.
  if (entry.nEnChance < 0) entry.nEnChance = entry.nEnChanceApplied = 0;
}
