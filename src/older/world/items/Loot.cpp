/*
 * Works out what more the local player can take: how many potions, which cells, which stack.
 * Potions have their own account in `expectedMedicine`: `expectMedicine` adds what was asked of
 * the server, and `roomForMedicine` strikes off what has arrived since its last call, so even
 * asking for the room changes that state. Objects on the ground are recognized as medicine by
 * their translated name. The remaining functions look at the player's items afresh at each call.
 */
#include "older/world/items/Loot.h"

#include <algorithm>
#include <unordered_map>
#include <utility>

#include "core/text/Format.h"
#include "core/text/Translate.h"
#include "older/world/autoplay/OwnItems.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/generator/KItemGenerator.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/objects/KObj.h"
#include "older/world/shell/Deadline.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr int kMostPieces = 200;  // in a stack

struct Expected {  // pieces that the server was asked for and hasn't given yet
  int pieces = 0;
  int carried = 0;  // when that was last looked at
  Deadline end;
};
Global<Expected> expectedMedicine;

// By name. Automatic play asks about all that lies around, in each frame.
using Medicine = std::unordered_map<std::string, const KBASICPROP_MEDICINE*>;
Global<Medicine> medicine{[](Medicine& byName) {
  KBPT_Medicine& kinds = ItemGen->library.medicine;
  for (int i = 0; i < kinds.count(); ++i) {
    const KBASICPROP_MEDICINE* const kind = kinds.GetRecord(i);
    // Two kinds whose names translate alike share one entry, since `emplace` keeps the first.
    byName.emplace(translate3(kind->name.c_str()), kind);
  }
}};

const KBASICPROP_MEDICINE* medicineOf(const KObj& object) {  // null: it is something else
  const auto found = medicine->find(translate3(object.m_Name.c_str()));
  return found == medicine->end() ? nullptr : found->second;
}

}  // namespace

int roomForMedicine() {
  const int carried = Player[1].m_ItemList.GetLimitItemCountID(ItemGenre::kMedicine);
  Expected& expected = *expectedMedicine;
  // Growth since the last look counts as delivery, whatever its source; a drop, as after drinking,
  // counts as 0 and doesn't raise what is still expected. With 10 carried before, 15 now and 8
  // expected, 5 have arrived and 3 remain on their way, so the room is 50 - 15 - 3 = 32.
  const int arrived = std::max(carried - std::exchange(expected.carried, carried), 0);
  expected.pieces = expected.end.isOver() ? 0 : std::max(expected.pieces - arrived, 0);
  return std::max(kMostMedicine - carried - expected.pieces, 0);
}

void warnOfMedicine(int pieces) {
  if (pieces > roomForMedicine())
    tellPlayer(textf("Mang quá %d bình dược phẩm thì không uống được bình nào, hãy bớt lại!", kMostMedicine));
}

void expectMedicine(int pieces) {
  constexpr int64_t kAnswered = 3000;  // a refusal isn't recognized
  // Must come before the addition: it runs `roomForMedicine`, which settles arrivals and drops
  // expired requests. Added earlier, the new pieces would be counted twice in the warning, or be
  // wiped along with an expired request.
  warnOfMedicine(pieces);
  expectedMedicine->pieces += pieces;
  // A new request restarts the wait for all pieces still pending, not just for its own.
  expectedMedicine->end.start(kAnswered);
}

std::string enoughMedicine() { return textf("Đã có đủ %d bình dược phẩm!", kMostMedicine); }

std::string refusalOfMedicine() {
  const int carried = Player[1].m_ItemList.GetLimitItemCountID(ItemGenre::kMedicine);
  if (carried < kMostMedicine) return "";
  return textf("Hanh trang co qua nhieu binh duoc pham: %d/%d khong the mua them!", carried, kMostMedicine);
}

bool worksHere(const KItem& medicine) {
  return medicine.RestrictionIsLevel || medicine.Restriction < 1 ||
         medicine.Restriction == SubWorld->m_SubWorldID;
}

bool isUsable(const KItem& medicine) {
  // The limit itself is already too high: with a restriction of 40, level 39 can still use it and
  // level 40 can't.
  const bool isOutgrown = medicine.RestrictionIsLevel && medicine.Restriction > 0 &&
                          Player[1].npc().m_Level >= medicine.Restriction;
  return worksHere(medicine) && medicine.CheckItemTime() && !isOutgrown;
}

bool isMedicine(const KObj& object) { return medicineOf(object) != nullptr; }

int freeCells(const KItem& forWhat) {
  int cells = Player[1].m_ItemList.GetFreePositionCount(1, 1, 0);
  // Can fall below 0 when the bag is full. With 3 free cells and two other sorts missing, 1 is
  // left.
  for (const auto isOfSort : kPotionSorts)
    cells -= !isOfSort(forWhat) && !findOwnItem([&](const KItem& item, const ItemListEntry& at) {
      return isInBag(at) && isOfSort(item);
    });
  return cells;
}

bool takesPlaceOfOthers(const KObj& object) {
  KItem found;
  const KBASICPROP_MEDICINE* const kind = medicineOf(object);
  if (kind) {
    found.Genre = kind->genre;
    found.DetailType = kind->detail;
    int same = 0;
    findOwnItem([&](const KItem& item, const ItemListEntry& at) {
      if (isAtHand(at) && item.Genre == found.Genre && item.DetailType == found.DetailType && isUsable(item))
        same += item.StackCount;
      // Never accepts an item, so that the search goes through all of them and `same` becomes a
      // sum.
      return false;
    });
    // With 30 usable pieces of this kind and nothing else, the room is 20, so more of it is
    // refused; with 20 pieces the room is 30 and it may still come.
    if (same >= roomForMedicine()) return true;
  }
  // Compares numbers of cells, not shapes; whether the object really fits is for `roomFor` to find
  // out. An object without a size counts as one cell.
  return freeCells(found) < std::max(object.m_ItemWidth * object.m_ItemHeight, 1);
}

std::optional<ItemPos> roomFor(const KObj& object) {
  KItemList& items = Player[1].m_ItemList;
  ItemPos pos;
  if (items.SearchPosition(object.m_ItemWidth, object.m_ItemHeight, &pos)) return pos;
  const bool fits =
      gameLayer().opensCompanionBag() && Player[1].npc().m_ExItemId &&
      items.SearchItemPosition(object.m_ItemWidth, object.m_ItemHeight, &pos, infoOf(Place::Companion)->room);
  return fits ? std::optional(pos) : std::nullopt;
}

const ItemListEntry* stackFor(const KItem& goods, int count) {
  return findOwnItem([&](const KItem& item, const ItemListEntry& at) {
    // The whole `count` must fit onto one stack, as nothing is split: 150 pieces take 50 more, but
    // not 51.
    return isInBag(at) && goods.CanStack(at.nIdx) && item.Level == goods.Level &&
           item.StackCount + count <= kMostPieces && !item.Bound && !item.LockState && !item.StallPrice;
  });
}
