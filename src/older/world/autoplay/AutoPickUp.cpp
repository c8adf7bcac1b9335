// Loot: what is worth picking up, and what of it is kept.
#include <algorithm>

#include "core/text/Translate.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/autoplay/KScenePlaceCVN.h"
#include "older/world/autoplay/OwnItems.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/Loot.h"
#include "older/world/objects/KObj.h"
#include "older/world/objects/KObjSet.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Ticks.h"
#include "res/Names.h"

namespace {

// Searches the ground for loot, fetches it and throws away what the player's filters reject.
// MHCollect works out m_filters, then runs SearchObj and FilterItems, both of which depend on it.
// SearchObj asks CheckObj about the objects, takes those within reach and walks to the nearest
// other one. FilterItems later judges new loot in the bag through KeepTheItem. m_bad links the two
// halves: it remembers what was picked up, so that a thing thrown away isn't fetched again.
constexpr int kReach = 48;  // map units
constexpr int kMostAttempts = 600;
constexpr int kBadForMs = 180'000;
constexpr int kNecklaces = 36, kRings = 37;  // rows of the table of objects, as the items' ObjectKind

POINT placeOf(const KObj& object) {
  int x = 0, y = 0;
  object.GetMpsPos(&x, &y);
  return {x, y};
}

bool fitsIntoBag(const KObj& object) {
  ItemPos place;
  // A size of 0 counts as one cell, so the search for a place gets at least 1 by 1.
  const int width = std::max(object.m_ItemWidth, 1), height = std::max(object.m_ItemHeight, 1);
  return Player[1].m_ItemList.SearchItemPosition(width, height, &place, 0);
}

}  // namespace

void KBadObj::Push(int itemId, int worldId) {
  // A known id keeps its first world id. CheckObj relies on that to tell a thing thrown down again
  // from the object first picked up.
  if (!itemId || std::ranges::find(ids, itemId) != ids.end()) return;
  // Both arrays turn together, since an id and its world share an index. The oldest pair moves to
  // the end and is overwritten: a, b, c becomes b, c, d.
  std::rotate(ids.begin(), ids.begin() + 1, ids.end());
  std::rotate(worlds.begin(), worlds.begin() + 1, worlds.end());
  ids.back() = itemId;
  worlds.back() = worldId;
}

void AutoPlay::MHCollect() {
  const AutoOptions& options = *autoOptions;
  const KNpc& own = Player[1].npc();
  if (!options.on(Auto::AutoPickUpCK) || own.m_IsStall ||
      (!own.m_FightMode && !options.on(Auto::TrongThanhCK)))
    return endFetching();
  // A filter without a value doesn't count: no chosen attributes, or a price of 0. If m_filters is
  // false, ThrowItem throws nothing away.
  m_filters = (options.on(Auto::LocTrangBiCK) && options.filtersAttributes()) ||
              (options.on(Auto::GiuTBGiaCaoCK) && options.number(Auto::GiuTBGiaCaoEdit) > 0) ||
              options.on(Auto::GiuDayChuyenNgocBoiCK);
  SearchObj(options.number(Auto::PickUpRange));
  FilterItems();
}

void AutoPlay::endFetching() {  // else the fight would wait for it
  AutoStatus& status = autoState->m_nStatus;
  if (status == AutoStatus::Staying || status == AutoStatus::Fetching) status = AutoStatus::Free;
}

void AutoPlay::SearchObj(int radius) {
  constexpr uint32_t kLongestRun = 150;  // calls
  AutoState& state = *autoState;
  KNpc& own = Player[1].npc();
  int x = 0, y = 0;
  own.GetMpsPos(&x, &y);
  ++m_searchCalls;
  // Staying lasts until the next search. Fetching is broken off at every 150th call, so that a
  // long run doesn't hold the status forever.
  if (state.m_nStatus == AutoStatus::Staying ||
      (state.m_nStatus == AutoStatus::Fetching && m_searchCalls % kLongestRun == 0))
    state.m_nStatus = AutoStatus::Free;

  const bool leavesNothing = autoOptions->on(Auto::KhongBoSotCK);
  int chosen = 0, nearest = radius;
  for (int slot = 1; slot < decltype(Object_)::Object::kSize; ++slot) {
    if (!Object_->isUsed(slot) || Object_[slot].m_Name.empty()) continue;
    const KObj& object = Object_[slot];
    const int distance = CheckObj(object, x, y);
    if (distance < 1) continue;
    // Comes before the comparison with the radius, so things within 48 units are taken even if the
    // chosen range is smaller. One pass may take several.
    if (distance < kReach) {
      m_attempts = 0;
      m_bad.Push(object.m_ItemValue, object.m_WorldID);
      take(slot);
      state.m_nStatus = AutoStatus::Free;
      // After taking one thing he stays for more, except in 11 of 80 calls: call 95 leaves 15 and
      // stays, call 85 leaves 5 and goes on with the status Free.
      if (leavesNothing && m_searchCalls % 80 > 10) {
        state.m_nStatus = AutoStatus::Staying;
        return;
      }
    }
    if (distance < nearest) {
      chosen = slot;
      nearest = distance;
    }
  }
  if (!chosen) return endFetching();
  // Unless nothing is to be left behind, a new walk begins only from standing; while he runs, the
  // status remains as it is.
  if (nearest < kReach || gameLayer().isSteering() || (!leavesNothing && own.m_Doing != Doing::kStand))
    return;
  KObj& object = Object_[chosen];
  if (m_attempts++ >= kMostAttempts) {  // it lies where nobody can go
    object.giveUp(own.m_ID);
    m_bad.Push(object.m_ItemValue, object.m_WorldID);
    m_attempts = 0;
    state.m_nStatus = AutoStatus::Free;
    return;
  }
  const POINT place = placeOf(object);
  KScenePlaceCVN::MoveTo(static_cast<int>(place.x), static_cast<int>(place.y));
  state.m_nStatus = AutoStatus::Fetching;
  own.m_TargetNpc = 0;
}

// The server needs a moment to take it away. It may also refuse.
void AutoPlay::take(int slot) {
  constexpr int kAsksAgain = 5 * kTicksPerSecond;
  // giveUp makes CheckObj refuse the object in the searches that follow, so it isn't asked for
  // again on each call. The note is made before the request goes out.
  KObj& object = Object_[slot];
  Player[1].m_nAutoMoveCount = 0;
  Player[1].m_itemNotes.asksFor(object);
  Player[1].PickUpObj(slot);
  object.giveUp(Player[1].npc().m_ID);
  object.m_PickLockTime = kAsksAgain;
}

// Returns the distance if the object is wanted and 0 if not, so SearchObj skips whatever is below
// 1.
int AutoPlay::CheckObj(const KObj& object, int x, int y) {
  const AutoOptions& options = *autoOptions;
  if (object.m_WorldID == -1 || object.isGivenUpBy(Player[1].npc().m_ID)) return 0;
  const int distance = KScenePlaceCVN::__distance({x, y}, placeOf(object));
  if (object.m_Kind == ObjKind::kMoney) return options.on(Auto::TienDacPhamCK) ? distance : 0;
  if (object.m_Kind != ObjKind::kItem) return 0;

  const int row = object.m_DataID;  // tells equipment from other things
  if (row == 18 || row == 20) return 0;
  // Rows up to 37 are equipment, except 19, which is treated like other things. Equipment is
  // refused outside fight mode, so in town only money and other things are left.
  const bool isEquipment = row <= kRings && row != 19;
  if (isEquipment ? !Player[1].npc().m_FightMode || options.on(Auto::KhongNhatTBCK)
                  : !options.on(Auto::TienDacPhamCK))
    return 0;
  if (object.m_Name.find("Cẩm nang hoàng kim") != std::string::npos || IsInBlackList(object.m_Name.c_str()))
    return 0;
  if (m_filters && object.m_ItemValue) {
    const auto known = std::ranges::find(m_bad.ids, object.m_ItemValue);
    // The same item under another world id has been dropped again: taken as world 7, it now lies
    // there as world 12. It is refused until kBadForMs has passed; the list is then emptied, and a
    // later search may take it.
    const bool wasThrownAway =
        known != m_bad.ids.end() &&
        m_bad.worlds[static_cast<size_t>(known - m_bad.ids.begin())] != object.m_WorldID;
    if (wasThrownAway) {
      if (Deadline::now() - m_badSince >= kBadForMs) {
        m_bad.Reset();
        m_badSince = Deadline::now();
      }
      return 0;
    }
  }
  return fitsIntoBag(object) && !takesPlaceOfOthers(object) ? distance : 0;
}

// Judges each thing once, when it comes into the bag.
int AutoPlay::FilterItems() {
  constexpr int kLastWorn = 9;
  KPlayer& player = Player[1];
  // Must come before the marking below. Otherwise things would be noted as judged without being
  // thrown away, and not looked at again.
  if (player.m_ItemList.m_bLockOperation) return 0;  // nothing could be thrown away now
  const bool sells = autoOptions->on(Auto::AIBanRacCK);
  const ItemListEntry* const unwanted = findOwnItem([&](const KItem& item, const ItemListEntry& at) {
    if (!isInBag(at) || player.m_itemNotes.of(item.ServerId) != ItemNote::NewLoot) return false;
    player.m_itemNotes.set(item.ServerId, ItemNote::Loot);
    // With selling switched on, unwanted equipment up to kLastWorn stays in the bag instead of
    // being thrown away.
    const bool isSafe = item.Bound || item.LockState || sells || item.IsGold() || item.IsPlatina();
    return !(item.DetailType <= kLastWorn && isSafe) && !KeepTheItem(at.nIdx, 0);
  });
  return unwanted ? ThrowItem(unwanted->nIdx) : 0;
}

int AutoPlay::ThrowItem(int item) {
  if (!item || !m_filters) return 0;
  Player[1].m_itemNotes.throwsAway(Item[item]);
  Player[1].AutoAwayItem(Item[item].ServerId, false, 0);
  return 1;
}

// Any result but 0 means keep; the number tells which rule applied. With sellMode, purple things
// lose their exemption, and the attributes are checked even if that filter is off.
int AutoPlay::KeepTheItem(int index, int sellMode) const {
  constexpr int kFirstHighAttribute = 28;
  const AutoOptions& options = *autoOptions;
  const KItem& item = Item[index];
  if (item.Genre != ItemGenre::kEquipment) return 1;
  if (item.LockState || item.IsGold() || item.IsPlatina()) return 2;
  if (item.IsPurple() && !sellMode) return 4;
  if (const int lines = options.number(Auto::NumAttribute);
      options.on(Auto::GiuDayChuyenNgocBoiCK) && lines) {
    int count = 0;
    // Counts only the unbroken run at the start. Types 30, 29, 5, 31 give 2, so a ring passes with
    // NumAttribute 2 but not with 3.
    while (count < static_cast<int>(item.MagicAttrib.size()) &&
           item.MagicAttrib[static_cast<size_t>(count)].Type >= kFirstHighAttribute)
      ++count;
    if (item.ObjectKind == kNecklaces && count >= lines) return 8;
    if (item.ObjectKind == kRings && count >= lines) return 7;
  }
  if (item.DetailType == EquipKind::kMask) return 9;
  if (item.DetailType == EquipKind::kHorse && item.ParticularType > 4) return 10;
  if (IsInRedList(item.Name.c_str(), item.Series)) return 11;
  const int price = options.number(Auto::GiuTBGiaCaoEdit);
  // The price must be above the limit: with 5000 in the field, 5000 isn't enough and 5001 is.
  if (options.on(Auto::GiuTBGiaCaoCK) && price && item.Price > price) return 12;
  return sellMode || options.on(Auto::LocTrangBiCK) ? CheckItemAttrib(&item) : 0;
}

int AutoPlay::CheckItemAttrib(const KItem* item) {
  constexpr int kKept = 14;
  if (!item || item->Genre != ItemGenre::kEquipment) return 0;
  // One matching line is enough. The minimum itself counts, and a filter whose minimum is 0 is
  // ignored.
  for (const KMagicAttrib& line : item->MagicAttrib)
    for (const AttributeFilter& wanted : autoOptions->m_attributeFilter)
      if (wanted.least && line.Type == wanted.attribute && line.Value[0] >= wanted.least) return kKept;
  return 0;
}

bool AutoPlay::IsInRedList(const char* name, int series) {
  // The whole name must match, apart from case; a series of 5 in the list fits every item.
  return std::ranges::any_of(autoOptions->m_keepNames, [&](const KeptName& kept) {
    return lowered(kept.name) == lowered(name) && (kept.series == 5 || kept.series == series);
  });
}

bool AutoPlay::IsInBlackList(const char* name) { return isNamed(autoOptions->m_dontNeedNames, name); }
