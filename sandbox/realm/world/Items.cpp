/*
 * Keeps each character's items in a saved map by `thisId` and reports changes to the client. Items
 * given go through a room check, then onto stacks and into free cells; items taken go from
 * `takeItem` through `consumeItem` to `removeItem` when a stack runs out. Money takes its own
 * path: one stack per currency at a fixed place, filled by `earn`. Changes to a player's items end
 * in `changed`, which raises `itemsChanged`. `strengthen` and `addStars` edit only the record, so
 * `itemChanged` has to follow them.
 */
#include "sandbox/realm/world/Items.h"

#include <cstring>

#include "model/text/Money.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Stats.h"

namespace realm {
namespace {

constexpr Saved<std::map<uint32_t, _Object>> kItems{"items"};
static_assert(sizeof(_Object) == 1508, "it is saved like this, see State.h");
constexpr Saved<uint32_t> kLastItemId{"last-item-id"};
constexpr char kFullPurse[] = "Bạn không mang thêm được tiền nữa.";
constexpr uint32_t kPercentPerStar = 5;  // of the values without stars: an amulet can have 200

constexpr Unsaved<std::vector<uint32_t>> kUsedUp;  // the numbers of such things, for `Habits::lowNumbers`

// With `lowNumbers`, the number used up last is handed out first; otherwise, or when none is free,
// the saved counter goes up.
uint32_t newItemId(World& world) {
  std::vector<uint32_t>& free = kUsedUp.of(world);
  if (!world.habits.lowNumbers || free.empty()) return ++kLastItemId.of(world);
  const uint32_t id = free.back();
  free.pop_back();
  return id;
}

template <class Predicate>
_Object* findIf(const Player& player, Predicate matches) {
  // The map is ordered by `thisId`, so among several matches the lowest number wins.
  for (auto& [id, item] : itemsOf(player))
    if (matches(item)) return &item;
  return nullptr;
}

uint32_t stackLimit(World& world, const _Object& item) {
  const _ObjectBase* const row = findItemRow(world, item.baseId);
  // An unknown item or a maximum of 0 counts as 1, so callers can rely on a limit of at least 1.
  return row ? std::max(+row->maxCount, 1u) : 1;
}

// The pointers stay usable while `giveItem` inserts further items, since a `std::map` doesn't move
// its entries.
std::vector<_Object*> stacksWithRoom(const Player& player, const _Object& given) {
  std::vector<_Object*> stacks;
  for (auto& [id, item] : itemsOf(player))
    if (item.location.isInBag() && item.count < stackLimit(player.world, given) &&
        canStack(player.world, item, given))
      stacks.push_back(&item);
  return stacks;
}

// Money lies in a row below the bag's grid, so that it takes no cell. When the client arranges the bag, it
// skips silver by its kind, but other money only by the second location type.
stObjectLocation placeOfMoney(uint32_t baseId) {
  const uint32_t type = baseId == item::Silver ? LocationType::Bag : LocationType::SubBag;
  // Gold, one id after silver, gets column 1 of row 6, while the grid ends at row 5.
  return {type, 0, static_cast<uint16_t>(baseId - item::Silver), kBagRows};
}

void changed(Player& player, bool wornItems) {
  // `wornItems` must be true if the item was worn before or after the change; otherwise
  // `characterChanged` isn't called.
  if (wornItems) characterChanged(player);
  events::itemsChanged(player);
}

void sendCount(Player& player, const _Object& item) {
  player.send(stRefCountObjectPropertyUserCmd{.thisId = item.thisId, .count = item.count});
}

void sendItem(Player& player, const _Object& item, bool announce) {
  if (announce) {
    player.send(MessageBuilder(ItemList{.count = 1}).add(ItemEntry{ItemAction::Obtained, item}));
  } else {
    player.send(stAddObjectPropertyUserCmd{.action = ItemAction::Refresh, .object = item});
  }
}

// Characters saved by earlier versions: their stars counted on top of the items' values.
constexpr Saved<bool> kStarsAreInValues{"stars-are-in-values"};

void includeStars(Player& player) {
  // The exchange sets the flag and returns its old value, so the stars are added once per
  // character. New characters get the flag at creation, because `addStars` already raises their
  // values.
  if (std::exchange(kStarsAreInValues.of(player), true)) return;
  for (auto& [id, item] : itemsOf(player))
    if (item.upgradeLevel > 0) strengthen(item, kPercentPerStar * item.upgradeLevel);
}

const Service kSavedItems{
    when(events::created, [](Player& player, Preset) { kStarsAreInValues.of(player) = true; }),
    when(events::entered, includeStars, entry::Prepare),
};

}  // namespace

std::map<uint32_t, _Object>& itemsOf(const Player& player) { return kItems.of(player); }

_Object* findItem(const Player& player, uint32_t thisId) {
  const auto found = itemsOf(player).find(thisId);
  return found == itemsOf(player).end() ? nullptr : &found->second;
}

_Object* findInBag(const Player& player, uint32_t baseId) {
  return findIf(player,
                [&](const _Object& item) { return item.baseId == baseId && item.location.isInBag(); });
}

_Object* itemAt(const Player& player, const stObjectLocation& place) {
  return findIf(player, [&](const _Object& item) {
    stObjectLocation its = item.location;
    // Two bag places count as equal even if one says Bag and the other SubBag, as long as the
    // table and cell agree. Gold is therefore found under either type.
    if (its.isInBag() && place.isInBag()) its.type = place.type;
    return its == place;
  });
}

_Object* wornItem(const Player& player, uint16_t equipCell, uint16_t subSlot) {
  return itemAt(player, {LocationType::Worn, 0, subSlot, equipCell});
}

uint32_t countItem(const Player& player, uint32_t baseId) {
  uint32_t count = 0;
  for (const auto& [id, item] : itemsOf(player))
    if (item.baseId == baseId && item.location.isInBag()) count += item.count;
  return count;
}

// Cells come row by row, first from the main bag, which is table 0, then from the bags worn in
// sub-slots 0 and 1. A worn bag's own `thisId` is the table of its cells. The row for money lies
// outside the grid and is never offered.
std::vector<stObjectLocation> freeBagCells(const Player& player) {
  std::vector<stObjectLocation> cells;
  const auto addGrid = [&](uint32_t table, uint16_t columns, uint16_t rows) {
    for (uint16_t y = 0; y < rows; ++y)
      for (uint16_t x = 0; x < columns; ++x)
        if (const stObjectLocation cell{table ? LocationType::SubBag : LocationType::Bag, table, x, y};
            !itemAt(player, cell))
          cells.push_back(cell);
  };
  addGrid(0, kBagColumns, kBagRows);
  for (const uint16_t subSlot : {0, 1})
    if (const _Object* const bag = wornItem(player, EquipCell::SubBag, subSlot))
      if (const _ObjectBase* const row = findItemRow(player.world, bag->baseId))
        addGrid(bag->thisId, static_cast<uint16_t>(row->physAttackMax),
                static_cast<uint16_t>(row->magicAttackMax));
  return cells;
}

bool hasRoomFor(const Player& player, const _Object& item) {
  const uint32_t limit = stackLimit(player.world, item);
  // Money has a single stack, so free cells don't help. The sum is made in 64 bits so that it
  // can't wrap around.
  if (isMoney(item.baseId)) return uint64_t{countItem(player, item.baseId)} + item.count <= limit;
  uint64_t room = uint64_t{limit} * freeBagCells(player).size();
  // With a limit of 20, two free cells and a matching stack of 15, the room is 40 + 5 = 45.
  for (const _Object* stack : stacksWithRoom(player, item)) room += limit - stack->count;
  return room >= item.count;
}

// Relies on the money ids being consecutive in Ids.h, as `placeOfMoney` does.
bool isMoney(uint32_t baseId) { return baseId >= item::Silver && baseId <= item::BonusPoints; }

// Joining adds only the count to the existing record, so stars, flags and lock must agree or the
// added units would lose theirs.
bool canStack(World& world, const _Object& a, const _Object& b) {
  return a.baseId == b.baseId && stackLimit(world, a) > 1 && a.upgradeLevel == b.upgradeLevel &&
         a.kindFlags == b.kindFlags && a.locked == b.locked;
}

bool isUnchanged(const _Object& item, const _Object& before) {
  // Copying the location first leaves it out of the comparison; a different count still makes the
  // items differ.
  _Object moved = before;
  moved.location = item.location;
  return std::memcmp(&moved, &item, sizeof item) == 0;
}

// The row is checked before an id is drawn, so a failed call uses up no number. The count may
// exceed the stack limit; `giveItem` splits it.
_Object makeItem(World& world, uint32_t baseId, uint32_t count) {
  const _ObjectBase* const row = findItemRow(world, baseId);
  if (!row) throw std::runtime_error("There is no item " + std::to_string(baseId));
  _Object item{.thisId = newItemId(world), .baseId = baseId, .name = row->name, .count = count};
  item.needLevel = static_cast<uint16_t>(row->reqLevel);
  item.soulElement = _Object::kNoElement;
  if (row->equipSlot != 0 || row->kind == ItemKind::LifeReserve || row->kind == ItemKind::ManaReserve)
    item.dur = item.maxDur = static_cast<uint16_t>(row->value);
  if (row->kind == ItemKind::SubBag) return item;  // its attack fields are the size of its grid
  item.hp = row->addLife;
  item.mp = row->addMana;
  item.pAtkMin = row->physAttackMin;
  item.pAtkMax = row->physAttackMax;
  item.mAtkMin = row->magicAttackMin;
  item.mAtkMax = row->magicAttackMax;
  item.pDef = row->physDefence;
  item.mDef = row->magicDefence;
  item.attackSpeed = static_cast<uint16_t>(row->attackSpeed);
  item.moveSpeed = static_cast<uint16_t>(row->moveSpeed);
  item.hitRate = static_cast<uint16_t>(row->hitRate);
  item.dodgeRate = static_cast<uint16_t>(row->dodgeRate);
  return item;
}

void strengthen(_Object& gear, uint32_t part, uint32_t whole) {
  const auto raised = [&](uint32_t value) {
    // A value of 0 stays 0, so gear gains no new kind of bonus. At 5 percent, 10 would rise by 0
    // after rounding, and the minimum makes it 11.
    return value == 0 ? 0 : value + std::max(value * part / whole, 1u);
  };
  gear.hp = raised(gear.hp);
  gear.mp = raised(gear.mp);
  gear.pAtkMin = raised(gear.pAtkMin);
  gear.pAtkMax = raised(gear.pAtkMax);
  gear.mAtkMin = raised(gear.mAtkMin);
  gear.mAtkMax = raised(gear.mAtkMax);
  gear.pDef = raised(gear.pDef);
  gear.mDef = raised(gear.mDef);
}

void addStars(_Object& gear, uint32_t count) {
  // The values already contain the earlier stars, so the share is taken of the raised total. A
  // base of 200 with 2 stars stands at 220; one more adds 220 * 5 / 110 = 10, giving 230. The
  // level must still be the old one here.
  strengthen(gear, kPercentPerStar * count, 100 + kPercentPerStar * gear.upgradeLevel);
  gear.upgradeLevel += static_cast<uint8_t>(count);
  gear.maxStarsEver = std::max<uint32_t>(+gear.maxStarsEver, gear.upgradeLevel);
}

std::string moneyText(const _Object& money) {
  if (money.baseId == item::Silver) return formatMoneyString(money.count);
  if (money.baseId == item::Gold) return formatMoneyString(money.count) + " vàng";
  return std::to_string(money.count) + " " + money.name.text();
}

bool giveItem(Player& player, const _Object& given, bool announce) {
  // Checking the whole amount first means that the steps below never have to undo a partial gift.
  if (!hasRoomFor(player, given))
    return refuse(player, isMoney(given.baseId) ? kFullPurse : "Hành trang đã đầy.");
  if (isMoney(given.baseId)) {
    earn(player, given.count, given.baseId);
    if (announce) gainLine(player, "Bạn nhận được " + moneyText(given) + ".");
    return true;
  }
  const uint32_t limit = stackLimit(player.world, given);
  uint32_t left = given.count;
  const auto fill = [&](_Object& stack) {
    const uint32_t moved = std::min(left, limit - stack.count);
    stack.count += moved;
    left -= moved;
    // Only the first stack touched is announced as obtained; later ones are sent as plain
    // refreshes.
    sendItem(player, stack, std::exchange(announce, false));
  };
  const auto join = [&] {
    for (_Object* stack : stacksWithRoom(player, given))
      if (left > 0) fill(*stack);
  };
  // With `newStacks`, free cells are filled first, and the `join` after the loop puts what is left
  // on existing stacks. Otherwise stacks come first and that later call finds nothing to do.
  if (!player.world.habits.newStacks) join();
  for (const stObjectLocation& cell : freeBagCells(player)) {
    if (left == 0) break;
    _Object stack = given;
    // The id is kept if the item arrives whole, so that a traded item remains the same item.
    if (given.count > limit || findItem(player, given.thisId)) stack.thisId = newItemId(player.world);
    stack.location = cell;
    // Stored empty, then filled in the map, so that `fill` counts and sends the stored record.
    // With a limit of 20, a gift of 50 and no stacks to join, three cells get 20, 20 and 10.
    stack.count = 0;
    fill(itemsOf(player)[+stack.thisId] = stack);
  }
  join();
  changed(player, false);
  return true;
}

bool giveItem(Player& player, uint32_t baseId, uint32_t count, bool announce) {
  return giveItem(player, makeItem(player.world, baseId, count), announce);
}

_Object& putItem(Player& player, _Object item, const stObjectLocation& place) {
  item.location = place;
  _Object& stored = itemsOf(player)[+item.thisId] = item;
  itemChanged(player, stored);
  return stored;
}

bool takeItem(Player& player, uint32_t baseId, uint32_t count) {
  // This check guarantees that `findInBag` finds a stack on every round below. Taking 5 from
  // stacks of 3 and 10 removes the first and leaves 8 on the second.
  if (countItem(player, baseId) < count) return false;
  while (count > 0) {
    _Object& stack = *findInBag(player, baseId);
    const uint32_t taken = std::min(count, +stack.count);
    count -= taken;
    consumeItem(player, stack, taken);
  }
  return true;
}

void consumeItem(Player& player, _Object& item, uint32_t count) {
  // Money stays as a stack of 0, ready for `earn`. For other items, a count above what is there
  // takes the whole stack, and `item` must not be used after the call.
  if (item.count <= count && !isMoney(item.baseId)) {
    // Numbers are freed here and not in `removeItem`, whose returned copy still carries its
    // `thisId` and may be put elsewhere.
    kUsedUp.of(player.world).push_back(removeItem(player, item).thisId);
    return;
  }
  item.count -= std::min(count, +item.count);
  sendCount(player, item);
  changed(player, false);
}

_Object removeItem(Player& player, _Object& item) {
  // Copied before the erase, which ends the life of the record that `item` refers to.
  const _Object removed = item;
  itemsOf(player).erase(+removed.thisId);
  player.send(stRemoveObjectPropertyUserCmd{.thisId = removed.thisId});
  changed(player, removed.location.isWorn());
  return removed;
}

void moveItem(Player& player, _Object& item, stObjectLocation to) {
  const stObjectLocation from = item.location;
  // The occupant must be looked up before `item` gets the new place, or the search could find
  // `item` itself. The client gets one swap message for both.
  if (_Object* const occupant = itemAt(player, to)) occupant->location = from;
  item.location = to;
  player.send(stSwapObjectPropertyUserCmd{.thisId = item.thisId, .to = to});
  changed(player, from.isWorn() || to.isWorn());
}

void itemChanged(Player& player, const _Object& item) {
  sendItem(player, item, false);
  changed(player, item.location.isWorn());
}

bool pay(Player& player, uint32_t amount, uint32_t currency) {
  // `takeItem` takes nothing when the amount falls short, so a refused payment leaves the purse as
  // it was.
  return takeItem(player, currency, amount) ||
         refuse(player, currency == item::Silver ? "Bạn không đủ bạc." : "Bạn không đủ tiền.");
}

void earn(Player& player, uint32_t amount, uint32_t currency) {
  _Object* money = itemAt(player, placeOfMoney(currency));
  // A currency held for the first time starts as a stack of 0, which `putItem` sends in full
  // before the count update refers to it.
  if (!money) money = &putItem(player, makeItem(player.world, currency, 0), placeOfMoney(currency));
  const uint32_t room = stackLimit(player.world, *money) - money->count;
  if (amount > room) refuse(player, kFullPurse);
  // Only what fits is added: with room for 10, earning 30 adds 10 and the player is told.
  // `giveItem` checks the room beforehand.
  money->count += std::min(amount, room);
  sendCount(player, *money);
  changed(player, false);
}

Registration onUse(uint32_t baseId, std::function<void(Player&, _Object&)> function) {
  return when(events::itemUsed, [baseId, function = std::move(function)](Player& player, _Object& item) {
    // Returning false marks the use as not handled here, which leaves it to the functions of other
    // items.
    if (item.baseId != baseId) return false;
    function(player, item);
    return true;
  });
}

}  // namespace realm
