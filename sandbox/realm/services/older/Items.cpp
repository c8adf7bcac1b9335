// What players of the older game do with their own things: wear, use, move, split, lock and repair them.
#include "older/world/items/ItemLocks.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "protocol/older/Figures.h"
#include "protocol/older/Scripts.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderCombat.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderLoot.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderStorage.h"
#include "sandbox/realm/older/OlderTalk.h"

namespace realm {
namespace {

namespace bag = olderBag;

// 0 stands for an empty hand. The item stays in the player's list meanwhile, with Place::Hand as
// its place.
constexpr Unsaved<uint32_t> kHeld;  // the item in the hand
// A key stands for all items of a name, so it outlasts the stack that the player has put there.
constexpr Saved<std::array<FixedText<24>, 3>> kQuick{"older-quick-names"};
// sendItems turns each of these into a name once and leaves 0 behind.
constexpr Saved<std::array<uint32_t, 3>> kFormerQuick{"older-quick-items"};  // older files have these stacks
// Indexed by the key's column; an id of 0 means that the key isn't waiting for a new stack.
constexpr Saved<std::array<OwnedItem, 3>> kUsedUp{"older-used-up"};  // the last piece of each emptied key

// ---- At the start

void equip(OlderPlayer& player, Preset preset) {
  const bool experienced = isExperienced(preset);
  // One level of gear for ten of the player's, from 1 to 10: a player of level 35 gets 4, one of
  // level 90 or more gets 10.
  const int level = std::clamp(player.level / 10 + 1, 1, 10);
  const auto wear = [&](const char* name, Gear gear, const bag::Quality& quality) {
    bag::wear(player, name, gear, quality);
  };
  const auto carry = [&](const char* name, const bag::Quality& quality) { bag::give(player, name, quality); };
  wear("coat", Gear::Armor, {.level = 1, .series = player.series});
  wear("cloth_shoes", Gear::Boots, {.level = 1});
  carry("sword", {.level = 1, .series = player.series});
  carry("potion_life", {.count = 10});
  carry("potion_mana", {.count = 10});
  carry("portal", {});
  if (experienced) {
    wear("ring", Gear::Ring1, {.level = level, .series = 1, .blue = 2});
    wear("bay_horse", Gear::Horse, {.level = 3});
    carry("saber", {.level = level, .series = player.series, .blue = 3, .enhancement = 3});
    carry("leather", {.level = level,
                      .series = player.series,
                      .purple = {{"lifemax_v", level}, {"physicsres_p", level}, {"adddefense_v", level}}});
    carry("gold_sword", {.level = 10, .series = player.series});
    carry("platinum_ring", {.level = 10});
    carry("ring", {.level = 2, .series = 2, .blue = 2});
    carry("necklace", {.level = 2, .series = 2, .blue = 2});
    carry("pendant", {.level = 2, .series = 2, .blue = 2});
    carry("bluestone", {.count = 10});
    carry("crystal", {.count = 10});
    carry("attribute_ore", {.count = 10});
    carry("blessing", {.count = 5});
    carry("broken_gear", {.count = 20});
  }
  if (preset == Preset::King) {  // these take several cells
    carry("long_sword", {});
    carry("plate_armor", {});
    bag::add(player, bag::make(player, "great_bow"), true, Place::Storage);
  }
  bag::updateLook(player);
}

void sendItems(OlderPlayer& player) {
  // The client starts with an empty hand, so whatever was in it at the last exit must find another
  // place below.
  kHeld.of(player) = 0;
  bag::updateLook(player);
  player.send(MaskLock{.value = bag::kHidesMask.of(player)});
  for (OwnedItem& item : bag::of(player)) {
    int x = 0, y = 0;
    // Placed before its record is made, so the client learns the new cell at once. If the bag is
    // full, the item stays astray and dropWhatFindsNoRoom takes care of it later.
    if (bag::isAstray(item) && bag::freeCell(bag::of(player), item, Place::Bag, x, y))
      bag::setPlace(item, Place::Bag, x, y);
    ItemReceived record = bag::recordOf(player, item);
    record.quiet = 1;
    player.send(record);
  }
  auto& quick = kQuick.of(player);
  for (uint32_t slot = 0; slot < quick.size(); ++slot) {
    // The old id is read and zeroed in one step, so a former key is translated once and can't
    // overwrite a name chosen later.
    if (const OwnedItem* const former = bag::find(player, std::exchange(kFormerQuick.of(player)[slot], 0)))
      quick[slot] = former->name;
    // Any stack of that name will do, the first one found. If there is none, the client isn't told
    // of the key, but the name stays saved for a later entry.
    const auto item = std::ranges::find(bag::of(player), quick[slot].view(),
                                        [](const OwnedItem& one) { return one.name.view(); });
    if (item != bag::of(player).end()) player.send(QuickItemChanged{.slot = slot, .item = item->id});
  }
}

// Others could take what is dropped while the client loads the map, which shows no lines meanwhile.
void dropWhatFindsNoRoom(OlderPlayer& player) {
  constexpr auto kLoading = std::chrono::seconds(10);
  std::vector<uint32_t> astray;
  for (const OwnedItem& item : bag::of(player))
    if (bag::isAstray(item)) astray.push_back(item.id);
  if (astray.empty()) return;
  // Ids are kept instead of pointers, because the list may change within the ten seconds. Each
  // item is looked up again and left alone if it is gone or has found a place by then.
  player.after(kLoading, [astray](OlderPlayer& owner) {
    for (const uint32_t id : astray)
      if (const OwnedItem* const item = bag::find(owner, id); item && bag::isAstray(*item))
        returnToBag(owner, id);
  });
}

// ---- Moving

bool isChestLocked(const OlderPlayer& player) {
  // Asks whoever listens to this event whether something keeps an item from going from the chest
  // to the bag; the answer is used for money in the chest as well.
  return events::older::keepsItem(player, Place::Storage, Place::Bag);
}

// Puts the item onto a stack that lies before it; false: some of it is left.
bool joinFormer(OlderPlayer& player, uint32_t id) {
  // A copy, since removing the pieces may delete the original while its count is still needed for
  // the result. The id must exist.
  const OwnedItem item = *bag::find(player, id);
  const auto isBefore = [&](const OwnedItem& other) {
    // Columns come first, then rows: (0, 3) lies before (1, 0).
    return other.place == item.place && std::pair(other.x, other.y) < std::pair(item.x, item.y);
  };
  for (OwnedItem& other : bag::of(player)) {
    if (!isBefore(other) || !bag::canJoin(player, other, item)) continue;
    // Limited by the room on the other stack: with 5 pieces and room for 3, 3 move and 2 stay, so
    // the result is false. Full stacks give 0 and the search goes on.
    const int moved = std::min(item.count, bag::kMostPieces - other.count);
    if (moved <= 0) continue;
    other.count += moved;
    // Reported before the removal, which may shift the list and leave this reference pointing
    // elsewhere.
    bag::changed(player, other);
    bag::remove(player, id, moved);
    return moved == item.count;
  }
  return false;
}

// Asked for every item of a grid, this leaves no gap between them.
bool moveUp(OlderPlayer& player, const OwnedItem& item) {
  // If everything was joined, the item no longer exists and must not be touched again, here or in
  // the caller.
  if (joinFormer(player, item.id)) return true;
  int x = 0, y = 0;
  // Moves if the first free cell lies before its own one; otherwise it is as far forward as it can
  // get, and false lets the caller go on.
  return bag::freeCell(bag::of(player), item, Place{item.place}, x, y) &&
         std::pair(x, y) < std::pair(item.x, item.y) && bag::move(player, item.id, Place{item.place});
}

void moveByItself(OlderPlayer& player, const MoveItemByItself& request) {
  const OwnedItem* const item = bag::findFree(player, request.item);
  if (item && item->place != request.place)
    return bag::refuse(player);  // it has been worn or stored meanwhile
  // Kept as a copy, because the move changes the item's place while the event at the end needs the
  // old one.
  const Place from{item ? item->place : 0};
  const PlaceInfo* const own = item ? infoOf(Place{item->place}) : nullptr;
  // A request for the room in which the item already lies means tidying up. Nothing may use the
  // item after a success, since it can have merged into another stack.
  if (own && own->room == request.room && moveUp(player, *item)) return;
  // Relies on the rooms from Box1 to Companion being numbered without a foreign one in between.
  const bool isBox =
      request.room >= infoOf(Place::Box1)->room && request.room <= infoOf(Place::Companion)->room;
  if (isBox && !hasBoxes(player)) {
    tellOlder(player, "Hộp này mở ở cấp 80.");
    return bag::refuse(player);
  }
  // The first value of the item's record decides whether it can go on a quick key.
  const bool isUsable = item && bag::recordOf(*item).values[0];
  if (item && !isUsable && request.room == infoOf(Place::QuickItems)->room) {
    // The client doesn't do this, but tells the player why.
    return player.send(ItemMovedByItself{.item = item->id,
                                         .from = {item->place, item->x, item->y},
                                         .to = {static_cast<int32_t>(Place::QuickItems), 0, 0}});
  }
  if (item && item->lockState && request.room == infoOf(Place::OwnOffer)->room) {
    tellOlder(player, "Vật phẩm đang khóa, không giao dịch được.");
    return bag::refuse(player);
  }
  // Several places can belong to one room; they are tried in the order of the table until one
  // takes the item. The move stands last in the condition because it is the step that changes
  // something: all objections must have been asked for before.
  for (const PlaceInfo& info : kPlaces)
    if (item && info.room == request.room && info.place != Place::PartnerOffer && info.place != from &&
        !events::older::keepsItem(player, from, info.place) && bag::move(player, request.item, info.place))
      return events::older::itemMoved(player, *item, from);
  // A locked chest is a likely reason for ending here, so the player is told. The range relies on
  // Storage to Box3 being neighbours in the enumeration.
  if (from >= Place::Storage && from <= Place::Box3 && isChestLocked(player))
    tellOlder(player, "Rương đang khóa, chưa lấy đồ ra được.");
  bag::refuse(player);
}

// A copy of the list without one item, to test whether something fits as if that item had already
// left its cells. With null it is the full list.
std::vector<OwnedItem> othersThan(const OlderPlayer& player, const OwnedItem* one) {
  std::vector<OwnedItem> items = bag::of(player);
  if (one) std::erase_if(items, [one](const OwnedItem& item) { return item.id == one->id; });
  return items;
}

// Picks up what lies at `from` and lays down what was in the hand, as the client does.
void moveByHand(OlderPlayer& player, const MoveItem& request) {
  const ItemMoved answer{.from = request.from, .to = request.to};
  // A reference, so the assignment further down changes the stored hand. What was held is looked
  // up before that.
  uint32_t& held = kHeld.of(player);
  const Place place{request.from.place};
  const PlaceInfo* info = infoOf(place);
  // An unknown place has no info, and one with a negative room is no grid for this; both count as
  // outside. Columns run from 0 to width - 1, rows likewise.
  const auto isInside = [info](const ItemPlace& cell) {
    return info && info->room >= 0 && cell.x >= 0 && cell.x < info->width && cell.y >= 0 &&
           cell.y < info->height;
  };
  OwnedItem* const there = bag::at(player, place, request.from.x, request.from.y);
  OwnedItem* const mine = held ? bag::find(player, held) : nullptr;
  if (there && !bag::findFree(player, there->id)) return bag::refuse(player);
  // An item can cover several squares, and the request has to name the one at which it is stored,
  // not just any that it covers.
  const bool isCorner = !there || (there->x == request.from.x && there->y == request.from.y);
  // From a square to itself: the client lays down what should be in the hand.
  const bool isPickUp = request.from.x != request.to.x || request.from.y != request.to.y;
  // All objections are gathered before anything changes. With an empty hand there must be
  // something to pick up and the two squares must differ. With a full one, the held item must fit,
  // where the squares of the item being picked up count as free, so the two can change places.
  if (request.from.place != request.to.place || events::older::keepsItem(player, place, place) ||
      !isInside(request.from) || !isInside(request.to) || !isCorner || (!mine && !(there && isPickUp)) ||
      (mine && !bag::fits(othersThan(player, there), *mine, place, request.to.x, request.to.y)))
    return bag::refuse(player);
  player.send(answer);
  // Both pointers were fetched before, so the hand can already name the new item while the old one
  // is being laid down.
  held = there ? there->id : 0;
  if (there) there->place = static_cast<int>(Place::Hand);
  if (mine) {
    mine->place = request.to.place;
    mine->x = request.to.x;
    mine->y = request.to.y;
  }
}

void throwAway(OlderPlayer& player, const ThrowItem& request) {
  // Without a name, the request means what is in the hand.
  const uint32_t id = request.named ? request.item : kHeld.of(player);
  const OwnedItem* const item = bag::findFree(player, id);
  if (!item) return bag::refuse(player);
  // Place::None as the target asks whether the item may leave the player altogether.
  if (item->lockState || events::older::keepsItem(player, Place{item->place}, Place::None)) {
    tellOlder(player, "Vật phẩm đang khóa, không vứt được.");
    return bag::refuse(player);
  }
  dropOwnItem(player, id);
  // Compares the id, not the item, which may no longer exist. Otherwise the hand would go on
  // naming something that lies on the ground.
  if (id == kHeld.of(player)) kHeld.of(player) = 0;
}

// ---- Wearing

int placeFor(const OlderPlayer& player, const OwnedItem& item) {
  const int detail = bag::recordOf(item).detail, place = KItemList::GetEquipPlace(detail);
  const int second = static_cast<int>(Gear::Ring2);
  // The second finger is used when the first is taken and the second is free. With both taken, the
  // ring on the first is replaced.
  const bool secondRing = detail == EquipKind::kRing && bag::at(player, Place::Worn, place, 0) &&
                          !bag::at(player, Place::Worn, second, 0);
  return secondRing ? second : place;
}

void wear(OlderPlayer& player, const WearItem& request) {
  OwnedItem* const item = bag::findFree(player, request.item);
  const int worn = static_cast<int>(Place::Worn), inBag = static_cast<int>(Place::Bag);
  // The item must lie where the request implies: worn to be taken off, in the bag to be put on. A
  // repeated or late request therefore changes nothing.
  if (!item || item->place != (request.takesOff ? worn : inBag) ||
      events::older::keepsItem(player, Place{item->place}, Place::Worn))
    return bag::refuse(player);
  const int fromX = item->x, fromY = item->y;
  int x = fromX, y = fromY;
  if (request.takesOff) {
    // Fills x and y with the free cell, which the answer to the client needs as well.
    if (!bag::freeCell(bag::of(player), *item, Place::Bag, x, y)) return bag::refuse(player);
    item->place = inBag;
    item->x = x;
    item->y = y;
  } else {
    const int place = placeFor(player, *item);
    // A negative place marks something that can't be worn.
    if (place < 0) return bag::refuse(player);
    if (OwnedItem* const old = bag::at(player, Place::Worn, place, 0)) {
      if (!bag::findFree(player, old->id)) return bag::refuse(player);  // in the bag, his stall would sell it
      // If it fits there, the old one comes where the new one was.
      const std::vector<OwnedItem> others = othersThan(player, item);
      // The new item is left out, so its cells count as free. If the old one fits at the same
      // corner, x and y stay as they are; if not, freeCell overwrites them with another cell.
      // Nothing has moved yet when both fail.
      if (!bag::fits(others, *old, Place::Bag, x, y) && !bag::freeCell(others, *old, Place::Bag, x, y)) {
        tellOlder(player, "Hành trang không đủ chỗ cho trang bị đang mặc!");
        return bag::refuse(player);
      }
      old->place = inBag;
      old->x = x;
      old->y = y;
    }
    item->place = worn;
    item->x = place;
    item->y = 0;
    if (Gear{place} == Gear::Mask) {  // the plain edition has no box that shows a hidden one again
      bag::kHidesMask.of(player) = false;
      player.send(MaskLock{});
    }
  }
  // fromX and fromY are the item's former cell, toX and toY the bag cell for whatever was taken
  // off. If a ring from (3, 2) replaces another, that one goes to (3, 2) as well.
  player.send(ItemWorn{.item = request.item,
                       .fromX = fromX,
                       .fromY = fromY,
                       .toX = x,
                       .toY = y,
                       .toPlace = inBag,
                       .fromPlace = request.takesOff ? worn : inBag,
                       .selector = request.takesOff != 0});
  bag::updateLook(player);
  sendFigureState(player);  // the mask first: behind it, clothes aren't kept
  sendState(player);
  sendVitals(player);
}

// ---- Using

constexpr Unsaved<int32_t> kPills;  // that he has taken

// The refusal shared by the remedies: false reaches use, which then keeps the piece.
bool isNeeded(OlderPlayer& player, bool helps) {
  if (!helps) tellOlder(player, "Chưa cần dùng thuốc này.");
  return helps;
}

// These return whether a piece was used up.
bool drink(OlderPlayer& player, int life, int mana) {
  // One of the two is enough: with full life, a potion for both is still drunk if mana is missing.
  // What the potion doesn't give doesn't count, however low it is.
  const bool helps =
      (life > 0 && player.life < player.maxLife) || (mana > 0 && player.sheet.mana < player.sheet.maxMana);
  if (!isNeeded(player, helps)) return false;
  heal(player, life, mana);
  return true;
}

bool openBox(OlderPlayer& player, int) {
  constexpr size_t kGifts = 2;
  constexpr int kPotions = 5;
  // All five potions must still be of use to him, or the box stays shut.
  const bool hasTooMany = bag::usefulPieces(player, "potion_both") < kPotions;
  // Each gift may need a cell of its own. The cell of the box can't be counted on, as use removes
  // the box after this has returned.
  if (hasTooMany || bag::freeCells(player) < kGifts) {
    tellOlder(player,
              hasTooMany ? "Đã có quá nhiều dược phẩm, hãy dùng bớt rồi mở!" : "Hành trang không đủ chỗ!");
    return false;
  }
  bag::give(player, "potion_both", {.count = kPotions});
  bag::give(player, "bluestone");
  return true;
}

// The scroll may be pressed again before the client knows that it is in town.
bool returnToTown(OlderPlayer& player, int) {
  if (player.place.map == kOlderTown) {
    tellOlder(player, "Bạn đang ở trong thành rồi.");
    return false;
  }
  bringTo(player, kOlderStart);
  return true;
}

// Another one each time. It only has a picture.
void showPillEffect(OlderPlayer& player) {
  constexpr int kFirst = 441, kCount = 8, kTicks = 10'800;  // rows of older_skills.txt
  // The count goes up with each pill and wraps after eight: the first shows row 441, the eighth
  // 448, the ninth 441 again.
  player.send(OwnPlainEffect{.skill = kFirst + kPills.of(player)++ % kCount, .level = 1, .time = kTicks});
}

// A life potion of level 3 gives 360 life; one for both of level 2 gives 240 life and 160 mana.
constexpr int kLife = 120, kMana = 80;  // for each level

// Looked up by item name in use. An entry returns false if it changed nothing, and the piece is
// then kept.
constexpr struct {
  std::string_view item;
  bool (*use)(OlderPlayer&, int level);
} kUses[] = {{"potion_life", [](OlderPlayer& player, int level) { return drink(player, kLife * level, 0); }},
             {"potion_mana", [](OlderPlayer& player, int level) { return drink(player, 0, kMana * level); }},
             {"potion_both",
              [](OlderPlayer& player, int level) { return drink(player, kLife * level, kMana * level); }},
             {"pill",
              [](OlderPlayer& player, int) {
                if (!isNeeded(player, player.sheet.stamina < player.sheet.maxStamina)) return false;
                player.sheet.stamina = player.sheet.maxStamina;
                sendVitals(player);
                showPillEffect(player);
                return true;
              }},
             {"antidote",
              [](OlderPlayer& player, int) {
                if (!isNeeded(player, player.states != 0)) return false;
                player.states = 0;
                sendFigureState(player);
                return true;
              }},
             {"portal", returnToTown},
             {"box", openBox}};

// The key for quick use counts what the bag holds, too, of all levels: the next stack takes the place of the
// one used up, if possible one of the same level. False: there is none.
bool refillKey(OlderPlayer& player, const OwnedItem& used) {
  OwnedItem* next = nullptr;
  for (OwnedItem& item : bag::of(player)) {
    // What his open stall offers stays in the bag, or buyers would see it vanish.
    const bool isOffered = item.price && !player.stall.empty();
    if (Place{item.place} != Place::Bag || item.name.view() != used.name.view() || isOffered) continue;
    // The first stack of the name is the fallback; each one that could be joined with the used one
    // replaces it, so the last of those wins.
    if (!next || bag::canJoin(player, item, used)) next = &item;
  }
  if (!next) return false;
  // Noted before setPlace, as the message needs both the old cell and the new one.
  const ItemPlace from{next->place, next->x, next->y};
  bag::setPlace(*next, Place::QuickItems, used.x, used.y);
  player.send(ItemMovedByItself{.item = next->id, .from = from, .to = {next->place, next->x, next->y}});
  return true;
}

// He may buy or find the next stack later.
void refillKeys(OlderPlayer& player) {
  if (events::older::keepsItem(player, Place::Bag, Place::QuickItems)) return;
  // An entry is cleared once its key holds something again, whether the player put it there or
  // refillKey did. Otherwise it stays and is tried again every second.
  for (OwnedItem& used : kUsedUp.of(player))
    if (used.id && (bag::at(player, Place::QuickItems, used.x, used.y) || refillKey(player, used))) used = {};
}

void use(OlderPlayer& player, const UseItem& request) {
  const OwnedItem* const there = bag::at(player, Place{request.place}, request.x, request.y);
  const OwnedItem* const item = there ? bag::findFree(player, there->id) : nullptr;
  if (!item || !player.isAlive()) return bag::refuse(player);
  if (const char* const refusal = bag::refusalOf(player, *item)) {
    tellOlder(player, refusal);
    return bag::refuse(player);
  }
  // A copy, because the effect and the removal can change or delete the item, and the key needs
  // its name, level and cell afterwards.
  const OwnedItem used = *item;
  const auto* const found =
      std::ranges::find(kUses, item->name.view(), [](const auto& one) { return one.item; });
  if (found == std::end(kUses)) tellOlder(player, "Vật phẩm này không dùng trực tiếp được.");
  // The order matters: the first test keeps the end of the table from being called, and the effect
  // runs before the piece is removed, so a refused one isn't lost.
  if (found == std::end(kUses) || !found->use(player, used.level)) return bag::refuse(player);
  bag::remove(player, used.id, 1);
  // The copied count is the one before removal, so 1 means that the key has just been emptied.
  if (Place{used.place} != Place::QuickItems || used.count > 1) return;
  kUsedUp.of(player)[static_cast<size_t>(used.x)] = used;
  refillKeys(player);
}

void split(OlderPlayer& player, const SplitItem& request) {
  OwnedItem* const item = bag::findFree(player, request.item);
  // Both parts must keep at least one piece: from a stack of 10, 1 to 9 can be split off.
  if (!item || Place{item->place} != Place::Bag || request.count < 1 || request.count >= item->count)
    return bag::refuse(player);
  OwnedItem part = *item;
  part.id = bag::newId(player, item->id);
  part.count = request.count;
  // The new stack isn't for sale, even if the old one has a price.
  part.price = 0;
  // Finds the cell before the old stack is reduced, so a full bag loses no pieces.
  if (bag::freeCells(player) == 0 || !bag::freeCell(bag::of(player), part, Place::Bag, part.x, part.y))
    return bag::refuse(player);
  item->count -= request.count;
  // Must come before push_back, which may reallocate the list and leave the pointer to the old
  // stack dangling.
  bag::changed(player, *item);
  bag::of(player).push_back(part);
  ItemReceived record = bag::recordOf(player, part);
  record.quiet = 1;  // he had it already
  player.send(record);
}

void merge(OlderPlayer& player, const MergeStacks& request) {
  std::vector<uint32_t> others;
  const OwnedItem* const wanted = bag::findFree(player, request.item);
  if (!wanted) return bag::refuse(player);
  // Ids are collected first, as the removals below change the list that is being walked here.
  for (const OwnedItem& item : bag::of(player))
    if (item.id != wanted->id && item.place == wanted->place && bag::canJoin(player, item, *wanted))
      others.push_back(item.id);
  if (others.empty()) {
    tellOlder(player, "Không có chồng nào cùng cấp và chưa định giá để gộp.");
    return bag::refuse(player);
  }
  for (const uint32_t id : others) {
    // Looked up anew in each round, since the removal at the end of the previous one may have
    // shifted the list.
    OwnedItem* const item = bag::find(player, request.item);
    // With room for 6 and other stacks of 5 and 8, 5 come from the first and 1 from the second,
    // which keeps 7. The next round finds no room and stops.
    const int moved = std::min(bag::find(player, id)->count, bag::kMostPieces - item->count);
    if (moved <= 0) break;
    item->count += moved;
    bag::remove(player, id, moved);
  }
  bag::changed(player, *bag::find(player, request.item));
}

void protect(OlderPlayer& player, const ProtectItem& request) {
  constexpr int kProtected = -1;
  OwnedItem* const item = bag::findFree(player, request.item);
  if (!item) return bag::refuse(player);
  item->lockState = request.on ? kProtected : 0;
  if (request.on) item->price = 0;  // the stall doesn't offer it any more
  bag::changed(player, *item);
}

void lockForWindow(OlderPlayer& player, const LockItem& request) {
  // An answer to the client's window and no more: the item's own lock is set in protect.
  player.send(ItemLocked{.lock = request.lock, .item = request.item});
}

void repair(OlderPlayer& player, const RepairItem& request) {
  OwnedItem* const item = bag::find(player, request.item);
  // A missing item counts as undamaged, so the next line refuses before it would dereference the
  // null pointer for the price.
  const int missing = item ? bag::maxDurability(*item) - item->durability : 0;
  // Price and payment come before the change, because the price is asked for the item in its worn
  // state. With 45 of 60 left, 15 are restored.
  if (missing <= 0 || !bag::pay(player, bag::repairPriceOf(*item))) return bag::refuse(player);
  item->durability += missing;
  player.send(DurabilityChanged{.item = item->id, .change = missing, .inForce = 1});
}

void setQuick(OlderPlayer& player, const SetQuickItem& request) {
  const OwnedItem* const item = bag::find(player, request.item);
  // The range is tested before the value serves as an index: there are three keys, 0 to 2.
  if (request.value < 0 || request.value > 2 || !item) return bag::refuse(player);
  // The name is saved, not the id sent to the client, so that sendItems can find another stack of
  // the kind at the next entry.
  kQuick.of(player)[static_cast<size_t>(request.value)] = item->name;
  player.send(QuickItemChanged{.slot = static_cast<uint32_t>(request.value), .item = request.item});
}

void clearQuick(OlderPlayer& player, const ClearQuickItem& request) {
  if (request.slot < 0 || request.slot > 2) return bag::refuse(player);
  kQuick.of(player)[static_cast<size_t>(request.slot)] = {};
  player.send(QuickItemChanged{.slot = static_cast<uint32_t>(request.slot)});
}

void hideMask(OlderPlayer& player, const HideMask& request) {
  player.send(MaskLock{.value = request.on});
  // Set before updateLook and the messages after it, which are to show the figure with the new
  // choice.
  bag::kHidesMask.of(player) = request.on;
  bag::updateLook(player);
  sendFigureState(player);
  sendState(player);
}

void store(OlderPlayer& player, const StoreMoney& request) {
  if (request.takesOut && isChestLocked(player)) {
    tellOlder(player, "Rương đang khóa, chưa rút bạc được.");
    return bag::sendMoney(player);  // the client has moved it already
  }
  // The direction merely decides which of the two sums is the source, so the limits below serve
  // both.
  int& from = request.takesOut ? player.sheet.storedMoney : player.sheet.money;
  int& to = request.takesOut ? player.sheet.money : player.sheet.storedMoney;
  // Cut to what the source has and to what the target can still take: asked for 500 with 300
  // there, it moves 300. An amount that turns negative in the cast counts as 0.
  const int amount = std::clamp(static_cast<int>(request.amount), 0, std::min(from, INT32_MAX - to));
  from -= amount;
  to += amount;
  // Sent even if less or nothing was moved, since the client has already changed its own figures
  // and needs the true ones.
  bag::sendMoney(player);
}

// older-give NAME ITEM [COUNT] [LEVEL]; older-wear-out NAME ITEM: it needs a repair then
void giveByCommand(Arguments& words) {
  OlderPlayer& player = words.olderPlayer();
  const std::string name = words.word();
  const auto number = [&words](int usual) { return words.atEnd() ? usual : words.number(); };
  // Read from left to right, so the order of the words is count, level, number of blue attributes;
  // those left out become 1, 1 and 0.
  const int count = number(1), level = number(1), attributes = number(0);
  OwnedItem item = bag::make(player, name, {.count = count, .level = level, .blue = attributes});
  // Depending on the realm's settings, gear given this way is bound for good; other things stay
  // free.
  if (player.world.base.habits.olderGiftLocks && bag::recordOf(item).genre == ItemGenre::kEquipment)
    item.lockState = ItemBinding::kForever;
  if (!bag::add(player, item)) throw std::runtime_error("the bag is full");
}
void countByCommand(Arguments& words) {
  OlderPlayer& player = words.olderPlayer();
  words.answer = std::to_string(bag::countOf(player, words.word()));
}
void wearOutByCommand(Arguments& words) {
  OlderPlayer& player = words.olderPlayer();
  const std::string name = words.word();
  constexpr int kWornOut = 4;  // below the 5 at which automatic play goes home
  for (OwnedItem& item : bag::of(player)) {
    // Every piece of the name is worn out, wherever it lies. Negative durability is left as it is.
    if (item.name.view() != name || item.durability < 0) continue;
    // The client gets the difference: from 30 down to 4 is -26. It would be positive for a piece
    // that is already below 4.
    const int change = kWornOut - item.durability;
    item.durability = kWornOut;
    player.send(DurabilityChanged{.item = item.id, .change = change});
  }
}

const Service kItems{
    when(events::older::created, equip),
    when(events::older::entered, sendItems, olderEntry::Items),
    when(events::older::entered, dropWhatFindsNoRoom),
    when(events::older::everySecond, refillKeys),
    on<MoveItemByItself>(Stage::OlderPlaying, "older-move-item", moveByItself),
    on<MoveItem>(Stage::OlderPlaying, "older-drag-item", moveByHand),
    on<ThrowItem>(Stage::OlderPlaying, "older-throw-item", throwAway),
    on<WearItem>(Stage::OlderPlaying, "older-wear", wear),
    on<UseItem>(Stage::OlderPlaying, "older-use-item", use),
    on<SplitItem>(Stage::OlderPlaying, "older-split", split),
    on<MergeStacks>(Stage::OlderPlaying, "older-merge", merge),
    on<ProtectItem>(Stage::OlderPlaying, "older-protect", protect),
    on<LockItem>(Stage::OlderPlaying, "older-lock-item", lockForWindow),
    on<RepairItem>(Stage::OlderPlaying, "older-repair", repair),
    on<SetQuickItem>(Stage::OlderPlaying, "older-set-quick", setQuick),
    on<ClearQuickItem>(Stage::OlderPlaying, "older-clear-quick", clearQuick),
    on<HideMask>(Stage::OlderPlaying, "older-hide-mask", hideMask),
    on<StoreMoney>(Stage::OlderPlaying, "older-store-money", store),
    command("older-give", giveByCommand),
    command("older-owned", countByCommand),
    command("older-wear-out", wearOutByCommand),
};

}  // namespace
}  // namespace realm
