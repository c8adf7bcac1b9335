// The client's requests about its items: move, wear, discard, split, merge, arrange and use.
#include "model/crafting/UpgradeRules.h"
#include "sandbox/realm/world/Combat.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Stats.h"

namespace realm {
namespace {

// Carries out what a client asks to do with its items and answers with the changed state. Moves,
// arranging and putting on gear pass through tryMove, which asks mayPlace about the item and about
// anything it would displace; split asks mayPlace too but changes the counts itself. Using an item
// raises events::itemUsed, and useByKind is this service's own answer to that event. An item's
// location says which container holds it, so a container's contents are found by searching the
// player's items. The commands at the end give, take and count items by player name.
constexpr uint16_t kBoxSlots = 5;
constexpr size_t kItemsPerMessage = 20;
// The order with which useByKind is registered for events::itemUsed. It goes by the broad kind of
// an item, so a handler that knows the particular item should get its turn first.
constexpr int kAfterOtherServices = 100;

// For worn places y is the equip cell and x picks one of its slots: 0 or 1 for the cells named
// here, 0 for the rest. The range test relies on the numeric order of the EquipCell values from
// SubBag to Jewelry.
bool hasTwoSlots(uint32_t equipCell) {
  return equipCell == EquipCell::Wrist || equipCell == EquipCell::Finger ||
         (equipCell >= EquipCell::SubBag && equipCell <= EquipCell::Jewelry);
}

// Containers keep no list of their contents; an item is inside when its location.table is the
// container's thisId and its type is a bag or the box.
bool holdsItems(const Player& player, const _Object& container) {
  return std::ranges::any_of(itemsOf(player), [&](const auto& entry) {
    const stObjectLocation& place = entry.second.location;
    return place.table == container.thisId && (place.isInBag() || place.type == LocationType::MakeToBox);
  });
}

bool isBagCell(const Player& player, const stObjectLocation& place) {
  // Table 0 is the main bag, with a fixed grid. Any other table is the thisId of a bag item.
  if (place.table == 0) return place.x < kBagColumns && place.y < kBagRows;
  const _Object* const bag = findItem(player, place.table);
  // A bag that isn't worn gives no row, so none of its cells are valid.
  const _ObjectBase* const row =
      bag && bag->location.isWorn() ? findItemRow(player.world, bag->baseId) : nullptr;
  // For sub-bags the row's attack fields hold the size of the grid: physAttackMax columns and
  // magicAttackMax rows.
  return row && row->kind == ItemKind::SubBag && place.x < row->physAttackMax &&
         place.y < row->magicAttackMax;
}

bool mayWear(Player& player, const _Object& item, const stObjectLocation& place) {
  const _ObjectBase* const row = findItemRow(player.world, item.baseId);
  // An equipSlot of 0 means that the item can't be worn. Otherwise it must equal the cell in
  // place.y.
  if (!row || row->equipSlot == 0 || row->equipSlot != place.y || place.table != 0 ||
      place.x > (hasTwoSlots(place.y) ? 1 : 0))
    return refuse(player, "Không thể trang bị vào ô này.");
  return item.needLevel <= player.character.level || refuse(player, "Bạn chưa đủ cấp để dùng vật phẩm này.");
}

bool mayPlace(Player& player, const _Object& item, const stObjectLocation& place) {
  if (isMoney(item.baseId)) return false;
  // Comes before the discard case below, so a container with contents can be neither moved nor
  // thrown away; its contents would otherwise point to a table that has gone. The first half stops
  // a bag from being put into itself.
  if (place.table == item.thisId || holdsItems(player, item))
    return refuse(player, "Hãy lấy hết vật phẩm bên trong ra trước.");
  if (place.type == LocationType::None) return true;
  if (place.isInBag()) return isBagCell(player, place);
  if (place.isWorn()) return mayWear(player, item, place);
  if (place.type != LocationType::MakeToBox) return events::allowsItemPlace(player, item, place);
  // Here table is the thisId of the box, which must be worn, and y is the slot, 0 to 4. The x
  // isn't checked, which is why hasFreeCell tries a single column for the box.
  const _Object* const box = findItem(player, place.table);
  return box && box->baseId == ItemId::MakeToBox && box->location.isWorn() && place.y < kBoxSlots;
}

// What lies at the target takes the item's old place.
void tryMove(Player& player, _Object& item, const stObjectLocation& to) {
  if (!mayPlace(player, item, to)) return;
  if (to.type == LocationType::None) {
    removeItem(player, item);
    return;
  }
  // A swap needs both directions to be allowed. When a worn ring is dragged onto a bag item, that
  // item must itself be fit for the ring's cell, or nothing moves.
  const _Object* const occupant = itemAt(player, to);
  if (!occupant || occupant == &item || mayPlace(player, *occupant, item.location))
    moveItem(player, item, to);
}

void move(Player& player, const stSwapObjectPropertyUserCmd& request) {
  _Object* const item = findItem(player, request.thisId);
  stObjectLocation to = request.to;
  if (to.isWorn() && to.y == EquipCell::Fashion)
    to.x = 0;  // the client names another cell for a second costume
  if (item) tryMove(player, *item, to);
}

// Tries the cells of the container that place names. The limits are only upper bounds, as mayPlace
// turns down cells beyond the real grid. The place is a copy, so the caller's request keeps its
// target.
bool hasFreeCell(Player& player, const _Object& item, stObjectLocation place) {
  constexpr uint16_t kMostRows = 100;
  const uint16_t columns = place.type == LocationType::MakeToBox ? 1 : kBagColumns;
  for (place.y = 0; place.y < kMostRows; ++place.y)
    for (place.x = 0; place.x < columns; ++place.x)
      if (!itemAt(player, place) && mayPlace(player, item, place)) return true;
  return false;
}

// Moves units to a free cell or onto another stack.
void split(Player& player, stSplitObjectPropertyUserCmd request) {
  // The request is taken by value because it also becomes the reply: count is cut to what really
  // moved and newId is filled in before it is sent back.
  _Object* const source = findItem(player, request.thisId);
  if (!source || request.to.isWorn() || request.to.type == LocationType::None ||
      !mayPlace(player, *source, request.to))
    return;
  // With this habit on, only splits from bag to bag are carried out. Others end here, and are
  // noted as unhandled just when a free cell existed.
  if (player.world.habits.bagSplits && !(source->location.isInBag() && request.to.isInBag())) {
    // Where no cell is free, joining a stack is all that a client can try.
    if (hasFreeCell(player, *source, request.to)) player.world.unhandled.push_back(request.kId);
    return;
  }
  _Object* target = itemAt(player, request.to);
  // Without a target the source is compared with itself, which asks whether such an item can be
  // stacked at all.
  if (target == source || !canStack(player.world, *source, target ? *target : *source)) return;
  // A new stack has room for maxCount. With a maxCount of 20, moving 10 units onto a stack of 15
  // leaves room for 5, so 5 move and the rest stay in the source.
  const uint32_t room = findItemRow(player.world, source->baseId)->maxCount - (target ? target->count : 0);
  request.count = std::min({+request.count, +source->count, room});
  if (request.count == 0) return;
  if (!target) {
    // The copy keeps the source's other properties, such as its upgrade level; only the id, place
    // and count are its own. It starts at 0 so that the addition below serves new and old stacks
    // alike.
    _Object stack = *source;
    stack.thisId = makeItem(player.world, source->baseId).thisId;
    stack.location = request.to;
    stack.count = 0;
    target = &(itemsOf(player)[+stack.thisId] = stack);
  }
  target->count += request.count;
  source->count -= request.count;
  // A source that was moved whole must go, or an empty stack would stay in its cell.
  if (source->count == 0) itemsOf(player).erase(+request.thisId);
  request.newId = target->thisId;
  player.send(request);
  events::itemsChanged(player);
}

void arrange(Player& player, const BagArrangeRequest& request) {
  // The count comes from the client, so it is capped before it indexes the arrays. Moves are
  // applied one after another, each to the result of the last: if A and B are to change places,
  // A's move swaps them and B's entry is then skipped because B is already there.
  for (uint32_t i = 0; i < std::min(+request.count, BagArrangeRequest::kMaxItems); ++i) {
    _Object* const item = findItem(player, request.thisIds[i]);
    const stObjectLocation to = request.places[i];
    if (item && item->location.isInMainBag() && to.isInMainBag() && itemAt(player, to) != item)
      tryMove(player, *item, to);
  }
}

void use(Player& player, const UseItemRequest& request) {
  _Object* const item = findItem(player, request.thisId);
  if (!item || !player.isAlive()) return;
  if (item->needLevel > player.character.level) {
    refuse(player, "Bạn chưa đủ cấp để dùng vật phẩm này.");
  } else if (!events::itemUsed(player, *item)) {
    refuse(player, isUpgradeStone(item->baseId)
                       ? "Hãy mở Nguyệt Quang Bảo Hạp ở góc trên bên phải rồi đưa viên đá này vào."
                       : "Không thể dùng vật phẩm này ở đây.");
  }
}

// One sip takes 10 units, so a LifeReserve flask gives 10 * 100 = 1000 points and a ManaReserve
// flask 10 * 50 = 500.
constexpr uint16_t kUnitsPerSip = 10;
struct Flask {
  uint32_t kind;
  int pointsPerUnit;
};
constexpr Flask kFlasks[] = {{ItemKind::LifeReserve, 100}, {ItemKind::ManaReserve, 50}};

// Gear is put on; medicine and food heal.
bool useByKind(Player& player, _Object& item) {
  const _ObjectBase* const row = findItemRow(player.world, item.baseId);
  // Gear that is already worn skips this branch and, unless its kind is one of those below, ends
  // as not usable.
  if (row && row->equipSlot != 0 && !item.location.isWorn()) {
    const auto cell = static_cast<uint16_t>(row->equipSlot);
    // The second slot is chosen only when the first is taken and the second is free. With both
    // taken, the item goes to slot 0 and changes places with what is there.
    const bool second = hasTwoSlots(cell) && wornItem(player, cell, 0) && !wornItem(player, cell, 1);
    tryMove(player, item, {LocationType::Worn, 0, second, cell});
    // True means that the use was dealt with, even if tryMove refused; use would otherwise add a
    // second refusal.
    return true;
  }
  const auto flask = row ? std::ranges::find(kFlasks, +row->kind, &Flask::kind) : std::end(kFlasks);
  const bool isFlask = flask != std::end(kFlasks);
  if (!row || (!isFlask && row->kind != ItemKind::Potion && row->kind != ItemKind::Food)) return false;
  // Potions for both pools share one kind, so the ranges of item ids tell them apart.
  const bool restoresMp = row->kind == ItemKind::ManaReserve ||
                          (item.baseId >= item::LargeMpPotion && item.baseId <= item::LastMpPotion) ||
                          (item.baseId >= item::FirstMpDew && item.baseId <= item::LastMpDew);
  const Stats stats = statsOf(player);
  // Checked before anything is used up, and only for the pool that the item restores.
  if (restoresMp ? player.mp >= stats.maxMp : player.hp >= stats.maxHp) {
    refuse(player, restoresMp ? "Nội lực đang đầy." : "Sinh lực đang đầy.");
    return true;
  }
  const int amount = isFlask ? kUnitsPerSip * flask->pointsPerUnit : static_cast<int>(row->value);
  // A flask with 25 units goes to 15, then 5; the third sip consumes it and still restores the
  // full amount.
  if (isFlask && item.dur > kUnitsPerSip) {
    item.dur -= kUnitsPerSip;
    itemChanged(player, item);
  } else {
    consumeItem(player, item);
  }
  heal(player, restoresMp ? 0 : amount, restoresMp ? amount : 0);
  return true;
}

void lightFireworks(Player& player, const FireworksRequest& request) {
  _Object* const item = findItem(player, request.thisId);
  if (!item || item->baseId != item::Fireworks) return;
  consumeItem(player, *item);
  systemLine(player, "Pháo hoa rực sáng cả bầu trời.");
  // Goes by what the others see, not by what the player sees.
  for (Player& other : player.world.players)
    if (other.inSight.contains(player.id)) systemLine(other, player.name() + " đã đốt pháo hoa.");
}

void sendAllItems(Player& player) {
  std::vector<ItemEntry> entries;
  for (const auto& [id, item] : itemsOf(player)) entries.push_back({ItemAction::Refresh, item});
  // 45 items go out as messages of 20, 20 and 5. A player without items gets no message.
  for (size_t first = 0; first < entries.size(); first += kItemsPerMessage) {
    const auto part = std::span(entries).subspan(first, std::min(kItemsPerMessage, entries.size() - first));
    player.send(MessageBuilder(ItemList{.count = static_cast<uint16_t>(part.size())}).addAll(part));
  }
}

// give NAME ITEM [COUNT]
void giveByCommand(Arguments& words) {
  Player& player = words.player();
  // Read in a statement of its own, because C++ doesn't fix the order in which the arguments of
  // one call are evaluated.
  const int baseId = words.number();
  if (!giveItem(player, baseId, words.atEnd() ? 1 : words.number()))
    throw std::runtime_error("The bag is full.");
}

// stack NAME ITEM COUNT [LEVEL]: a new stack in a free cell, which is left to the client to merge.
void stackByCommand(Arguments& words) {
  Player& player = words.player();
  const int baseId = words.number();
  _Object item = makeItem(player.world, baseId, words.number());
  // LEVEL counts from 1 while the field counts from 0, so LEVEL 1 is stored as 0.
  if (!words.atEnd()) item.upgradeLevel = static_cast<uint8_t>(words.number() - 1);
  item.location = freeBagCells(player).at(0);
  itemsOf(player)[+item.thisId] = item;
  player.send(stAddObjectPropertyUserCmd{.action = ItemAction::Obtained, .object = item});
}

// take NAME ITEM [COUNT]
void takeByCommand(Arguments& words) {
  Player& player = words.player();
  const int baseId = words.number();
  // Without COUNT, all that the player has of the item is taken.
  if (!takeItem(player, baseId, words.atEnd() ? countItem(player, baseId) : words.number()))
    throw std::runtime_error("There aren't that many.");
}

// owned NAME ITEM
void countByCommand(Arguments& words) {
  const Player& player = words.player();
  words.answer = std::to_string(countItem(player, words.number()));
}

const Service kBag{
    on<stSwapObjectPropertyUserCmd>("move-item", move),
    on<stSplitObjectPropertyUserCmd>("split-item", split),
    on<BagArrangeRequest>("arrange", arrange),
    on<UseItemRequest>("use-item", use),
    on<FireworksRequest>("fireworks", lightFireworks),
    when(events::itemUsed, useByKind, kAfterOtherServices),
    when(events::entered, sendAllItems, entry::Items),
    command("give", giveByCommand),
    command("stack", stackByCommand),
    command("take", takeByCommand),
    command("owned", countByCommand),
};

}  // namespace
}  // namespace realm
