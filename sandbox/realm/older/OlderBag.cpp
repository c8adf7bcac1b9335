/*
 * Keeps the things that characters of the older game own, and sends their clients the records
 * about them. Each thing is an entry in its owner's saved list, with a place and a cell; the
 * catalog adds what all of its kind share, such as size and price. make() builds a thing with a
 * number from newId(), and add() joins it to a stack or finds it a free cell. take(), remove() and
 * move() work on the same list. After a change of worn gear, updateLook() has to run, as it alone
 * carries the bonuses over to the player.
 */
#include "sandbox/realm/older/OlderBag.h"

#include <climits>
#include <ctime>
#include <numeric>
#include <set>

#include "older/world/items/KItem.h"
#include "older/world/items/Loot.h"
#include "older/world/items/MagicDesc.h"
#include "protocol/older/Scripts.h"
#include "protocol/older/SendOlder.h"
#include "sandbox/data/OlderItems.h"
#include "sandbox/data/OlderLevels.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderLoot.h"
#include "sandbox/realm/older/OlderSkills.h"
#include "sandbox/realm/older/OlderTalk.h"

namespace realm::olderBag {
namespace {

constexpr uint32_t kLastId = 65'000;  // some requests only carry 16 bits
constexpr int kPurple = 6;

constexpr Saved<std::vector<OwnedItem>> kOwned{"older-items"};
constexpr Saved<uint32_t> kIds{"older-item-ids"};
constexpr Saved<std::map<uint32_t, Limits>> kLimits{"older-item-limits"};
constexpr Unsaved<std::vector<int>> kSpeed;
// What the player's maxima already contain. If it were lost while they are kept, updateLook()
// would add the whole bonus a second time.
constexpr Saved<GearBonus> kBonus{"older-gear-bonus"};

const OlderItems& catalog(const OlderWorld& world) {
  // Read at the first call and kept for the whole process, whichever world asks later.
  static const OlderItems items(world.base.data / "realm");
  return items;
}

// For names that must exist: it throws, while the overload for owned things falls back to a blank
// entry.
const OlderItem& infoOf(const OlderWorld& world, const std::string& name) {
  const OlderItem* item = catalog(world).find(name);
  if (!item) throw std::runtime_error("there is no older item " + name);
  return *item;
}

const OlderItems* s_catalog = nullptr;  // the same, where there is no world to ask

// A blank one if the tables no longer have it.
const OlderItem& infoOf(const OwnedItem& item) {
  const OlderItem* info = s_catalog ? s_catalog->find(item.name.text()) : nullptr;
  static const OlderItem unknown;
  return info ? *info : unknown;
}

auto attributesOf(const OwnedItem& item) {  // how many
  return std::ranges::count_if(item.magic, [](int row) { return row != 0; });
}

// With min 20 and more 5, level 3 gives 30. -1 means that the tables don't list the attribute.
int valueAt(const std::vector<OlderItem::Value>& values, int type, int level) {
  for (const OlderItem::Value& value : values)
    if (value.type == type) return value.min + value.more * (level - 1);
  return -1;
}

// A price by itself doesn't block a thing; the player must also have a stall.
bool isOffered(const OlderPlayer& player, const OwnedItem& item) {
  return item.price > 0 && !player.stall.empty();
}

// countOf() and take() share this test, so take() finds exactly what was counted.
bool isUsable(const OlderPlayer& player, const OwnedItem& item, const std::string& name) {
  return item.place == static_cast<int>(Place::Bag) && item.name.view() == name && !isOffered(player, item);
}

// Only the client draws the attributes of blue pieces. Here those of weapons add damage, and all others
// defense: less, as he wears nine such pieces. Every second one is hidden and doesn't count.
void addBlueBonuses(const OwnedItem& item, int type, std::vector<int>& bonuses) {
  constexpr int kDamagePerLevel = 3, kDefensePerLevel = 1;
  const bool isWeapon = item.x == static_cast<int>(Gear::Weapon);
  if (type != g_String2MagicID(isWeapon ? "addphysicsdamage_v" : "adddefense_v")) return;
  // make() fills these entries with the level: a weapon of level 5 with four of them counts
  // entries 0 and 2, 15 each.
  for (size_t i = 0; i < std::size(item.magic); i += 2)
    bonuses.push_back(item.magic[i] * (isWeapon ? kDamagePerLevel : kDefensePerLevel));
}

// The sample's equipment gives fixed values of these attributes, see OlderAttribute::isFixed.
std::vector<int> bonusesOf(const OlderPlayer& player, const char* attribute) {
  const OlderItems& items = catalog(player.world);
  const int type = g_String2MagicID(attribute);
  // The attribute must be in the catalog's list, as the result of the search is used unchecked.
  const int step = std::ranges::find(items.attributes, type, &OlderAttribute::type)->step;
  std::vector<int> bonuses;
  for (const OwnedItem& item : of(player)) {
    // A horse in its slot counts only while the player rides, which look.horse tells.
    const bool waits = item.x == static_cast<int>(Gear::Horse) && player.look.horse < 0;
    if (item.place != static_cast<int>(Place::Worn) || waits) continue;
    const OlderItem& info = infoOf(item);
    // The part that every piece of the kind has. Gold gear stays at min, whatever its level.
    for (const OlderItem::Value& value : info.basic)
      if (value.type == type)
        bonuses.push_back(value.min + value.more * (info.isGold() ? 0 : item.level - 1));
    for (const OlderItem::Row& row : info.magic)
      if (row.type == type) bonuses.push_back(step * row.level);
    // With a grade, magic holds row numbers of the tables. Each level's row is looked for: two
    // entries with the row of level 3 add 3 * step twice.
    for (int level = 1; item.grade && level <= OlderAttribute::kLevels; ++level)
      bonuses.insert(bonuses.end(),
                     static_cast<size_t>(std::ranges::count(item.magic, items.line(type, level))),
                     step * level);
    if (!item.grade && !info.isGold()) addBlueBonuses(item, type, bonuses);
  }
  return bonuses;
}

struct Box {
  int x, y, width, height;
};

// The real size matters only in a grid. Elsewhere x is the number of a slot, and a large piece
// must not reach into the next one.
Box boxOf(const OwnedItem& item, Place place, int x, int y) {
  const PlaceInfo* const info = infoOf(place);
  const bool isGrid = info && info->room >= 0;  // elsewhere each has a place of its own
  const Size size = isGrid ? sizeOf(item) : Size{};
  return {x, y, size.width, size.height};
}
Box boxOf(const OwnedItem& item) { return boxOf(item, Place{item.place}, item.x, item.y); }

// Boxes that only touch don't overlap: one at x 0 with width 2 leaves x 2 free.
bool overlap(const Box& a, const Box& b) {
  return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}

size_t cellsOf(const OwnedItem& item) {
  const Size size = sizeOf(item);
  return static_cast<size_t>(size.width * size.height);
}

// A thing without an entry has no limits, so limit() needn't store empty ones.
Limits limitsOf(const OlderPlayer& player, uint32_t id) {
  const auto& limits = kLimits.of(player.world);
  const auto found = limits.find(id);
  return found == limits.end() ? Limits{} : found->second;
}

void erase(OlderPlayer& player, uint32_t id) {
  player.send(ItemGone{.item = id, .value9 = -1});
  std::erase_if(of(player), [id](const OwnedItem& item) { return item.id == id; });
}

}  // namespace

std::vector<OwnedItem>& of(const OlderPlayer& player) { return kOwned.of(player); }

int bonusOf(const OlderPlayer& player, const char* attribute) {
  const std::vector<int> bonuses = bonusesOf(player, attribute);
  return std::accumulate(bonuses.begin(), bonuses.end(), 0);
}

// The pointer goes into the list's vector, so it's good only until something is added or erased.
OwnedItem* find(const OlderPlayer& player, uint32_t id) {
  auto& items = of(player);
  const auto found = std::ranges::find(items, id, &OwnedItem::id);
  return found == items.end() ? nullptr : &*found;
}

// Null for two reasons: the player has no such thing, or it's on sale. Only in the second case is
// he told, namely to clear the stall first.
OwnedItem* findFree(OlderPlayer& player, uint32_t id) {
  OwnedItem* const item = find(player, id);
  if (!item || !isOffered(player, *item)) return item;
  tellOlder(player, "Vật phẩm đang bày bán, hãy dọn sạp trước.");
  return nullptr;
}

// In a grid any covered cell will do: a piece of 2 by 3 at 0, 0 is also found at 1, 2.
OwnedItem* at(const OlderPlayer& player, Place place, int x, int y) {
  for (OwnedItem& item : of(player))
    if (Place{item.place} == place && overlap(boxOf(item), {x, y, 1, 1})) return &item;
  return nullptr;
}

Size sizeOf(const OwnedItem& item) { return {infoOf(item).width, infoOf(item).height}; }

// The piece itself is no obstacle, so it may move to cells that it partly covers now. A place
// without a PlaceInfo fits nothing.
bool fits(const std::vector<OwnedItem>& items, const OwnedItem& item, Place place, int x, int y) {
  const PlaceInfo* const info = infoOf(place);
  const Box box = boxOf(item, place, x, y);
  return info && x >= 0 && y >= 0 && x + box.width <= info->width && y + box.height <= info->height &&
         std::ranges::none_of(items, [&](const OwnedItem& other) {
           return other.id != item.id && Place{other.place} == place && overlap(boxOf(other), box);
         });
}

// Goes down each column, from the left. x and y keep their values if nothing is free.
bool freeCell(const std::vector<OwnedItem>& items, const OwnedItem& item, Place place, int& x, int& y) {
  const PlaceInfo* info = infoOf(place);
  for (int column = 0; info && column < info->width; ++column)
    for (int row = 0; row < info->height; ++row)
      if (fits(items, item, place, column, row)) {
        x = column;
        y = row;
        return true;
      }
  return false;
}

// Things in these places still take up cells in freeCells(), so that there is room to put them
// back.
bool isAstray(const OwnedItem& item) {
  const Place place{item.place};
  return place == Place::Hand || place == Place::Give || place == Place::OwnOffer;
}

// Counts cells and not their arrangement: four free ones may still have no room for a piece of 2
// by 2, so add() also asks freeCell().
size_t freeCells(const OlderPlayer& player) {
  const PlaceInfo& info = *infoOf(Place::Bag);
  const auto cells = static_cast<size_t>(info.width * info.height);
  size_t used = 0;
  for (const OwnedItem& item : of(player))
    if (Place{item.place} == Place::Bag || isAstray(item)) used += cellsOf(item);
  // Without the limit, the unsigned difference would wrap round to a huge number.
  return cells - std::min(used, cells);
}

// All medicines share one allowance, in the bag and the quick slots together. Other things have
// none, hence INT_MAX.
int usefulPieces(const OlderPlayer& player, const std::string& name) {
  if (infoOf(player.world, name).genre != ItemGenre::kMedicine) return INT_MAX;
  int room = kMostMedicine;
  for (const OwnedItem& item : of(player)) {
    const bool isCarried = Place{item.place} == Place::Bag || Place{item.place} == Place::QuickItems;
    if (isCarried && infoOf(item).genre == ItemGenre::kMedicine) room -= item.count;
  }
  return std::max(room, 0);
}

// Numbers are unique among all characters and the things on the ground. If whole isn't 0, the new
// thing gets the limits of the thing with that number, as when a stack is split.
uint32_t newId(OlderPlayer& player, uint32_t whole) {
  OlderWorld& world = player.world;
  std::set<uint32_t> owned;
  for (Character* const character : world.accounts.characters())
    for (const OwnedItem& item : kOwned.of(*character)) owned.insert(item.id);
  uint32_t& lastId = kIds.of(world);
  // Every search then starts at 1 and gives the lowest free number.
  if (world.base.habits.lowNumbers) lastId = 0;
  for (uint32_t tries = 0; tries < kLastId; ++tries) {
    // Runs from 1 to kLastId and round again: 65,000 is followed by 1, and 0 is never given out.
    lastId = lastId % kLastId + 1;
    if (owned.contains(lastId) || liesOnGround(world, lastId)) continue;
    // The number may have belonged to a thing that is gone, whose limits would otherwise pass to
    // the new one.
    kLimits.of(world).erase(lastId);
    if (whole) limit(player, lastId, limitsOf(player, whole));
    return lastId;
  }
  throw std::runtime_error("The older game has no number for another thing.");
}

void limit(OlderPlayer& player, uint32_t id, const Limits& limits) {
  if (limits != Limits{}) kLimits.of(player.world)[id] = limits;
}

// Null if the thing may be used, otherwise the text for the player. The end is in local time.
const char* refusalOf(const OlderPlayer& player, const OwnedItem& item) {
  const Limits limits = limitsOf(player, item.id);
  const auto seconds = static_cast<time_t>(Clock::wallSeconds());
  std::tm now{};
  localtime_r(&seconds, &now);
  const std::array current{now.tm_year + 1900, now.tm_mon + 1, now.tm_mday, now.tm_hour, now.tm_min};
  const std::array end{limits.year, limits.month, limits.day, limits.hour, limits.minute};
  // Arrays compare from the year down to the minute. The end itself is already too late: with
  // 12:30, use stops at 12:30. Year 0 means no end.
  if (limits.year && current >= end) return "Vật phẩm đã hết hạn.";
  if (limits.map && limits.map != player.place.map) return "Vật phẩm không dùng được ở đây.";
  // The limit is the first level that is refused: with 80, a player of level 79 may still use it.
  if (limits.level && player.level >= limits.level) return "Cấp của bạn quá cao để dùng vật phẩm này.";
  return nullptr;
}

// A stack has one set of values for all its pieces, so everything but the count must agree. Things
// with a price stay apart.
bool canJoin(const OlderPlayer& player, const OwnedItem& a, const OwnedItem& b) {
  return infoOf(a).stackable && a.name.view() == b.name.view() && a.level == b.level && a.bound == b.bound &&
         a.lockState == b.lockState && !a.price && !b.price && std::ranges::equal(a.magic, b.magic) &&
         limitsOf(player, a.id) == limitsOf(player, b.id);
}

// The result is in nobody's list yet and no client knows of it; add() or wear() sees to the list.
OwnedItem make(OlderPlayer& player, const std::string& name, const Quality& quality) {
  const OlderItem& info = infoOf(player.world, name);
  OwnedItem item{.id = newId(player),
                 .name = fixedText<24>(name),
                 .count = quality.count,
                 .level = quality.level,
                 .series = quality.series,
                 .enhancement = quality.enhancement,
                 .seed = player.world.random(1, 1'000'000)};
  for (int i = 0; i < std::min(quality.blue, 6); ++i) item.magic[i] = quality.level;
  for (size_t i = 0; i < std::min<size_t>(quality.purple.size(), 6); ++i) {
    // Purple attributes are stored as row numbers and blue ones as plain levels. The grade tells
    // bonusesOf() which of the two it reads.
    const auto& [attribute, level] = quality.purple[i];
    item.magic[i] = catalog(player.world).line(g_String2MagicID(attribute.c_str()), level);
    item.grade = kPurple;
  }
  if (name == "attribute_ore") item.magic[0] = g_String2MagicID("lifemax_v");
  if (info.isPlatinum()) item.magic[0] = item.magic[1] = 10;  // the best of its kind
  item.durability = maxDurability(item);
  return item;
}

// False means that there was no room; then the list is unchanged and nothing was sent.
bool add(OlderPlayer& player, OwnedItem item, bool quiet, Place place) {
  item.price = item.currency = 0;
  // With the newStacks habit, things for the bag join a stack only when no cell is left.
  const bool joins = !player.world.base.habits.newStacks || place != Place::Bag || freeCells(player) == 0;
  for (OwnedItem& other : of(player)) {
    if (!joins || other.place != static_cast<int>(place) || !canJoin(player, other, item)) continue;
    // A stack takes all the pieces or none: if the most were 100, 60 and 50 would stay apart.
    if (other.count + item.count > kMostPieces) continue;
    other.count += item.count;
    changed(player, other);
    if (!quiet)  // as the client says it of a new stack
      tellOlder(player, textf("Nhận được %s x %d", infoOf(item).nameAt(item.level).c_str(), item.count));
    return true;
  }
  item.place = static_cast<int>(place);
  // The grid may show a gap that belongs to a thing in hand, so the bag's free cells are checked
  // as well.
  const bool isFull = place == Place::Bag && freeCells(player) < cellsOf(item);
  if (isFull || !freeCell(of(player), item, place, item.x, item.y)) return false;
  of(player).push_back(item);
  ItemReceived record = recordOf(player, item);
  record.quiet = quiet;
  player.send(record);
  return true;
}

// If add() finds no room, the new thing is dropped, so callers must heed the result.
bool give(OlderPlayer& player, const std::string& name, const Quality& quality) {
  return add(player, make(player, name, quality), quality.quiet);
}

int countOf(const OlderPlayer& player, const std::string& name) {
  int count = 0;
  for (const OwnedItem& item : of(player))
    if (isUsable(player, item, name)) count += item.count;
  return count;
}

bool take(OlderPlayer& player, const std::string& name, int count) {
  // Checked first, so that either all the pieces are taken or none.
  if (countOf(player, name) < count) return false;
  while (count > 0) {
    // Searched anew each time, as remove() may erase the entry. To take 5 from stacks of 3 and 4,
    // the first goes whole and the second keeps 2.
    const auto found =
        std::ranges::find_if(of(player), [&](const OwnedItem& item) { return isUsable(player, item, name); });
    const int taken = std::min(count, found->count);
    remove(player, found->id, taken);
    count -= taken;
  }
  return true;
}

void remove(OlderPlayer& player, uint32_t id, int count) {
  OwnedItem* const item = find(player, id);
  if (!item) return;
  // 0 or less stands for the whole stack, as does any count that reaches its size.
  if (count <= 0 || count >= item->count) return erase(player, id);
  item->count -= count;
  changed(player, *item);
}

bool move(OlderPlayer& player, uint32_t id, Place place) {
  OwnedItem* const item = find(player, id);
  int x = 0, y = 0;
  if (!item || !freeCell(of(player), *item, place, x, y)) return false;
  // The old place has to be noted before it's overwritten, as the record carries both.
  const ItemPlace from{item->place, item->x, item->y}, to{static_cast<int32_t>(place), x, y};
  item->place = to.place;
  item->x = x;
  item->y = y;
  player.send(ItemMovedByItself{.item = id, .from = from, .to = to});
  return true;
}

void changed(OlderPlayer& player, const OwnedItem& item) {
  const ItemReceived record = recordOf(player, item);
  ItemChanged change;
  // The bytes are copied as they are, so both records must keep the same layout; this checks only
  // the size.
  static_assert(sizeof record == sizeof change);
  std::memcpy(&change, &record, sizeof change);
  player.send(change);
}

void refuse(OlderPlayer& player) { player.send(ItemExchangeFinished{}); }

void sendMoney(OlderPlayer& player) {
  player.send(MoneyChanged{.money = static_cast<uint32_t>(player.sheet.money),
                           .stored = static_cast<uint32_t>(player.sheet.storedMoney)});
  player.send(XuChanged{.xu = static_cast<uint32_t>(player.sheet.xu)});
}

bool pay(OlderPlayer& player, int money) {
  // A negative price would otherwise add money.
  if (money < 0 || player.sheet.money < money) return false;
  player.sheet.money -= money;
  sendMoney(player);
  return true;
}

void earn(OlderPlayer& player, int money, int xu) {
  const auto add = [](int& purse, int more) {
    // Added in 64 bits, so that a full purse stays at INT32_MAX instead of overflowing.
    purse = static_cast<int>(std::min<int64_t>(int64_t{purse} + more, INT32_MAX));
  };
  add(player.sheet.money, money);
  add(player.sheet.xu, xu);
  sendMoney(player);
}

// -1 for things that have no durability, which repairPriceOf() takes as nothing to repair.
int maxDurability(const OwnedItem& item) {
  return valueAt(infoOf(item).basic, Attribute::kDurability, infoOf(item).isGold() ? 1 : item.level);
}

const std::string& nameOf(const OlderWorld& world, const std::string& name, int level) {
  return infoOf(world, name).nameAt(level);
}

int objectRowOf(const OwnedItem& item) { return infoOf(item).objectRow(); }

int nameColorOf(const OwnedItem& item) {
  constexpr int kMagic = 1, kRareMagic = 2, kTask = 3, kPlain = 4;
  constexpr int kRareFrom = 4;  // attributes
  const int genre = infoOf(item).genre;
  if (genre == ItemGenre::kQuest) return kTask;
  // One to three attributes give kMagic, four or more kRareMagic.
  const auto attributes = attributesOf(item);
  if (genre != ItemGenre::kEquipment || attributes == 0) return kPlain;
  return attributes < kRareFrom ? kMagic : kRareMagic;
}

// Gold gear has one price for all its levels.
int priceOf(const OwnedItem& item) {
  const auto& info = infoOf(item);
  return info.price * (info.isGold() ? 1 : std::max(item.level, 1));
}

int soldFor(const OwnedItem& item) {
  constexpr int kShare = 4;  // they pay a quarter
  // Three pieces at 10 bring 30 / 4 = 7; even the cheapest thing brings 1.
  return std::max(priceOf(item) * item.count / kShare, 1);
}

int repairPriceOf(const OwnedItem& item) {
  constexpr int kAttributeScale = 10, kPriceOfLevel = 10;  // as in AbradeRate.ini
  const int most = maxDurability(item);
  if (most < 1) return 0;
  // In 64 bits, as the products may exceed an int. At price 1000 with 40 of 100 left, wear is 600;
  // five attributes make it 900, and level 3 adds 30, so 930.
  const int64_t price = priceOf(item);
  const int64_t wear = price * (most - item.durability) / most;
  return static_cast<int>(wear * (kAttributeScale + attributesOf(item)) / kAttributeScale +
                          int64_t{kPriceOfLevel} * item.level);
}

// Knows no player and so leaves the limits out; the overload below adds them.
ItemReceived recordOf(const OwnedItem& item) {
  const OlderItem& info = infoOf(item);
  const bool usable = info.genre == ItemGenre::kMedicine || info.genre == ItemGenre::kTownPortal;
  ItemReceived record{.item = item.id,
                      .genre = info.genre,
                      .detail = info.detail,
                      .particular = info.particular,
                      .series = item.series,
                      .level = item.level,
                      .place = static_cast<uint32_t>(item.place),
                      .x = static_cast<uint32_t>(item.x),
                      .y = static_cast<uint32_t>(item.y),
                      .durability = item.durability,
                      .randomSeed = item.seed,
                      .goldId = info.isGold() ? info.row : 0,
                      .stack = item.count,
                      .enhancement = item.enhancement,
                      .grade = item.grade,
                      .bound = item.bound,
                      .stallCurrency = item.currency == kXuCurrency ? kXuCurrency : 1,
                      .inForce = 1,
                      .value780 = info.isPlatinum(),
                      .lockState = item.lockState,
                      .stallPrice = item.price};
  record.values[0] = usable;
  if (info.genre == ItemGenre::kMine) record.luck = item.magic[0];
  if (info.genre == ItemGenre::kFusion && s_catalog && !info.magic.empty())
    record.values[2] = s_catalog->line(info.magic[0].type, info.magic[0].level);
  static_assert(sizeof record.magicLevels == sizeof item.magic);
  std::memcpy(record.magicLevels, item.magic, sizeof record.magicLevels);
  return record;
}

ItemReceived recordOf(const OlderPlayer& player, const OwnedItem& item) {
  const Limits limits = limitsOf(player, item.id);
  ItemReceived record = recordOf(item);
  record.year = limits.year;
  record.month = limits.month;
  record.day = limits.day;
  record.hour = limits.hour;
  record.minute = limits.minute;
  // One field serves both limits, and the flag tells which it is. If both are set, only the level
  // is sent, though refusalOf() checks both.
  record.restriction = limits.level ? limits.level : limits.map;
  record.restrictionIsLevel = limits.level > 0;
  return record;
}

// Puts a piece straight on, without a record to the client. What was in the slot is deleted and
// doesn't return to the bag.
void wear(OlderPlayer& player, const std::string& name, Gear gear, const Quality& quality) {
  OwnedItem item = make(player, name, quality);
  setPlace(item, Place::Worn, static_cast<int>(gear), 0);
  std::erase_if(of(player), [&](const OwnedItem& other) {
    return other.place == item.place && other.x == item.x && other.y == 0;
  });
  of(player).push_back(item);
}

void updateLook(OlderPlayer& player) {
  OlderLook look;
  const auto lookAt = [&](Gear gear, int nothing) {
    const OwnedItem* worn = at(player, Place::Worn, static_cast<int>(gear), 0);
    return worn ? infoOf(*worn).look : nothing;
  };
  look.helm = lookAt(Gear::Helm, 0);
  look.armor = lookAt(Gear::Armor, 0);
  look.weapon = lookAt(Gear::Weapon, 0);
  look.cloak = lookAt(Gear::Cape, 0);
  look.mask = kHidesMask.of(player) ? 0 : lookAt(Gear::Mask, 0);
  // Stays at -1 for a player on foot, even with a horse in the slot; a rider whose horse is gone
  // becomes -1.
  look.horse = player.look.horse >= 0 ? lookAt(Gear::Horse, -1) : -1;
  // Must come before the bonuses, as bonusesOf() reads look.horse.
  player.look = look;

  GearBonus& had = kBonus.of(player);
  const olderLevel::Growth& growth = olderLevel::kGrowth.at(player.sheet.series);
  const int vitality = bonusOf(player, "vitality_v"), energy = bonusOf(player, "energy_v");
  // Taken from the life without gear, or the percentage would grow with every call: at 250 with 50
  // from gear, 10 percent is 20.
  const int share = (player.maxLife - had.life) * olderBonusOf(player, "lifemax_p") / 100;
  const GearBonus has{.life = bonusOf(player, "lifemax_v") + vitality * growth.lifePerVitality + share,
                      .mana = bonusOf(player, "manamax_v") + energy * growth.manaPerEnergy,
                      .stamina = bonusOf(player, "staminamax_v") + vitality * growth.staminaPerVitality};
  kSpeed.of(player) = bonusesOf(player, "fastwalkrun_p");
  // Only the difference is applied: if gear gave 50 and now gives 80, a maximum of 250 becomes
  // 280. A second call without a change adds nothing.
  player.maxLife += has.life - had.life;
  player.sheet.maxMana += has.mana - had.mana;
  player.sheet.maxStamina += has.stamina - had.stamina;
  // Lower maxima cut the current values; higher ones don't fill them up.
  player.life = std::min(player.life, player.maxLife);
  player.sheet.mana = std::min(player.sheet.mana, player.sheet.maxMana);
  had = has;
}

const GearBonus& gearBonus(const OlderPlayer& player) { return kBonus.of(player); }
const std::vector<int>& gearSpeed(const OlderPlayer& player) { return kSpeed.of(player); }

namespace {
// Until this has run, infoOf() has no catalog for owned things and gives the blank entry, with
// neither price nor name from the tables.
const Service kCatalog{
    when(events::older::started, [](OlderWorld& world) { s_catalog = &catalog(world); }, start::Data)};
}  // namespace

}  // namespace realm::olderBag
