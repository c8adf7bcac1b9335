// What lies on the ground of the older game: loot of monsters, and chests.
#include "protocol/older/Objects.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/Scripts.h"
#include "sandbox/realm/Ledger.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderCombat.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderLoot.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderStorage.h"
#include "sandbox/realm/older/OlderTalk.h"
#include "sandbox/realm/older/OlderTeams.h"

namespace realm {
namespace {

// kLasts is the age at which a tick clears a thing away, chests excepted. During the first
// kReserved seconds only the owner and his teammates may take it.
constexpr std::chrono::seconds kLasts{60}, kReserved{15};
constexpr int kInView = 700;         // map units
constexpr int kAhead = 100;          // on a slow line the client is ahead of what the realm knows
// Comes to 163 map units. take() measures it from both the place and the goal of the character and
// accepts the nearer one.
constexpr int kReach = 63 + kAhead;  // the client asks from 63 away, while he still runs
constexpr int kMoneyChance = 60;     // per cent
constexpr uint16_t kTooFar = 8;      // a ServerText

struct Drop {
  const char* item;
  int chance;  // per cent
  bool isGear = false;
};
// Each row is rolled separately, so one monster may leave several of these or none. The chances
// need not add up to 100.
constexpr Drop kDrops[] = {{"potion_life", 25}, {"potion_mana", 15}, {"sword", 3, true},   {"coat", 3, true},
                           {"boots", 3, true},  {"ring", 2, true},   {"leather", 1, true}, {"antidote", 8},
                           {"potion_both", 2},  {"ore", 2},          {"bluestone", 2},     {"herb", 2},
                           {"crystal", 1},      {"key", 1}};

// A thing on the ground together with what the realm must remember about it. shownTo holds the
// players whose clients were sent the object: it prevents sending it twice and tells whom to
// inform when the thing opens or disappears.
struct Lying : OlderThing {
  Clock::time_point dropped = Clock::now();
  std::set<uint32_t> shownTo;
  bool isOpen = false;
};
// Keyed by the object number the clients use, which is not the number of the item inside.
constexpr Unsaved<std::map<uint32_t, Lying>> kThings;
constexpr Unsaved<uint32_t> kLastNumber;  // only with the habit of low numbers, which come round again

// With the habit of low numbers the result runs from 1000 to 1199 and skips those still in use:
// after 1199 comes 1000 again. Once 200 things lie there the loop might find no free number and
// never end, hence the early way out to newId().
uint32_t newNumber(OlderWorld& world) {
  constexpr uint32_t kFirst = 1000, kNumbers = 200;  // lower ones are those of the map's own things
  if (!world.base.habits.lowNumbers || kThings.of(world.base).size() >= kNumbers) return world.newId();
  uint32_t& last = kLastNumber.of(world.base);
  do {
    last = (last + 1) % kNumbers;
  } while (kThings.of(world.base).contains(kFirst + last));
  return kFirst + last;
}

void layAtFeet(OlderPlayer& player, const OwnedItem& item) {
  dropOlderThing(player.world, {.name = olderBag::nameOf(player.world, item.name.text(), item.level),
                                .place = player.place,
                                .item = item,
                                .owner = player.name});
}

// Only sends the message; the caller lays the item down. It reads the item, so call it while that
// still exists.
void tellDropped(OlderPlayer& player, const OwnedItem& item, const char* reason = "Hành trang đã đầy") {
  tellOlder(player, textf("%s, %s rơi xuống đất!", reason,
                          olderBag::nameOf(player.world, item.name.text(), item.level).c_str()));
}

// A thing without owner is free to all at once. Teammates of the owner share his reservation only
// while he can be found in the world; if he has left, they wait out the 15 seconds like strangers.
bool mayTake(const OlderPlayer& player, const Lying& thing) {
  if (thing.owner.empty() || thing.owner == player.name || Clock::now() >= thing.dropped + kReserved)
    return true;
  const OlderPlayer* const owner = player.world.findPlayer(thing.owner);
  return owner && areTeammates(player, owner->id);
}

// Automatic play of others would run there in vain.
bool mustSee(const OlderPlayer& player, const Lying& thing) {
  // Because of mayTake(), a stranger's client first hears of reserved loot on a tick after the
  // reservation has ended, not when it falls.
  return player.session && !thing.shownTo.contains(player.id) &&
         distance(player.place, thing.place) <= kInView && isBeside(player.place, thing.place) &&
         mayTake(player, thing);
}

// Sends the object without asking mustSee(), which is up to the caller, and records the player as
// a viewer.
void show(OlderPlayer& player, uint32_t id, Lying& thing, bool falls) {
  constexpr uint8_t kFalls = 2, kOnlyHis = 4;
  const bool isHis = thing.owner == player.name;
  const bool hasNumber = thing.item && !player.world.base.habits.olderLootNumbers;
  const olderBag::Size size = thing.item ? olderBag::sizeOf(*thing.item) : olderBag::Size{};
  // The state comes from isOpen, so whoever arrives after a chest was opened sees it open.
  ObjectShown shown{.state = thing.isOpen,
                    .object = id,
                    .kind = thing.row,
                    .x = thing.place.x,
                    .y = thing.place.y,
                    .value1 = hasNumber ? static_cast<int32_t>(thing.item->id) : 0,
                    .width = static_cast<uint8_t>(size.width),
                    .height = static_cast<uint8_t>(size.height),
                    .value33 = thing.item ? olderBag::nameColorOf(*thing.item) : 0,
                    .flags = static_cast<uint8_t>((falls ? kFalls : 0) | (isHis ? kOnlyHis : 0))};
  // The name travels with a closing zero byte, which is added here because a std::string sent by
  // its size would lack it.
  player.send(shown, thing.name + '\0');
  thing.shownTo.insert(player.id);
}

// The id must exist, since the result of find() is used unchecked. Viewers are told before the
// erase because their list goes with the thing; those who have left the world are skipped.
void remove(OlderWorld& world, uint32_t id) {
  const auto found = kThings.of(world.base).find(id);
  for (const uint32_t viewer : found->second.shownTo)
    if (OlderPlayer* const player = world.findPlayer(viewer))
      player->send(ObjectGone{.object = id, .sound = 1});
  kThings.of(world.base).erase(found);
}

void tick(OlderWorld& world) {
  const Clock::time_point now = Clock::now();
  // Expired ids are gathered first, as remove() would erase from the map while the loop still
  // walks through it.
  std::vector<uint32_t> over;
  for (auto& [id, thing] : kThings.of(world.base)) {
    if (thing.row != kOlderChest && now > thing.dropped + kLasts) over.push_back(id);
    for (OlderPlayer& player : world.players) {
      // Forgetting the viewer here lets mustSee() succeed again when he comes back, so the thing
      // is sent anew.
      if (!isBeside(player.place, thing.place)) thing.shownTo.erase(player.id);  // the client has dropped it
      if (mustSee(player, thing)) show(player, id, thing, false);
    }
  }
  for (const uint32_t id : over) {
    // Raised before remove(), while the listeners can still read the thing; false means that
    // nobody took it.
    events::older::lootGone(world, kThings.of(world.base).at(id), false);
    remove(world, id);
  }
}

void dropLoot(OlderNpc& monster, OlderPlayer* killer) {
  if (!killer) return;
  OlderWorld& world = monster.world;
  // Scatters each piece around the monster, up to 70 units sideways and 50 up or down. If the
  // random spot can't be walked on, the piece lies where the monster stood, so that it can be
  // reached.
  const auto near = [&] {
    OlderPlace place = monster.place;
    place.x += world.random(-70, 70);
    place.y += world.random(-50, 50);
    return isWalkable(world.base, place) ? place : monster.place;
  };
  // In a frozen world money falls every time and the goods below never do, which takes the chance
  // out of whether something drops.
  if (world.base.isFrozen || world.random(1, 100) <= kMoneyChance) {
    // A monster of level 10 leaves between 10 * 8 + 5 = 85 and 10 * 14 + 5 = 145.
    const int money = monster.level * world.random(8, 14) + 5;
    dropOlderThing(world, {.row = kOlderMoney,
                           .name = std::to_string(money) + " lượng",
                           .place = near(),
                           .money = money,
                           .owner = killer->name});
  }
  for (const Drop& drop : kDrops) {
    if (world.base.isFrozen || world.random(1, 100) > drop.chance) continue;
    constexpr int kLevelsOfMonster = 25, kMost = 5;
    // Level 60 gives 60 / 25 = 2, plus 0 or 1, so 2 or 3. Below level 25 the sum may be 0 and is
    // raised to 1; the upper bound is 5.
    olderBag::Quality quality{
        .level = std::clamp(monster.level / kLevelsOfMonster + world.random(0, 1), 1, kMost)};
    // Gear replaces the whole quality and follows the level more closely: 45 / 10 + 1 = 5, and
    // from level 90 on it stays at 10.
    if (drop.isGear)
      quality = {.level = std::clamp(monster.level / 10 + 1, 1, 10),
                 .series = world.random(0, 4),
                 .blue = world.random(0, 4)};
    dropOlderThing(world, {.name = olderBag::nameOf(world, drop.item, quality.level),
                           .place = near(),
                           .item = olderBag::make(*killer, drop.item, quality),
                           .owner = killer->name});
  }
}

// Checks that the thing exists, the reach and the right to it, then moves the item, the money or
// both. Any refusal returns before the thing on the ground is changed.
void take(OlderPlayer& player, const PickUpObject& request) {
  auto& things = kThings.of(player.world.base);
  const auto found = things.find(uint32_t{request.object});
  if (found == things.end() || !player.isAlive()) return;
  Lying& thing = found->second;
  // After a pause of the line, the way there, this request and the way back to the fight come together.
  if (std::min(distance(player.place, thing.place), distance(player.goal, thing.place)) > kReach)
    return player.send(ServerText{.number = kTooFar});
  if (!mayTake(player, thing)) return tellOlder(player, "Vật phẩm này còn là của người khác.");
  if (thing.item) {
    OwnedItem taken = *thing.item;
    // Takes only as many as the character can use: of 10 lying there with 4 useful, 4 are taken
    // and 6 stay.
    taken.count = std::min(taken.count, olderBag::usefulPieces(player, taken.name.text()));
    const int left = thing.item->count - taken.count;
    // When a part stays behind, the pieces on the ground keep the old number, so those taken need
    // another; two stacks must not share one.
    if (left > 0 || player.world.base.habits.olderLootNumbers) taken.id = olderBag::newId(player, taken.id);
    const bool mayUseCompanion = Place{request.place} == Place::Companion && hasBoxes(player);
    // The bag is tried first, the companion's place only if the request names it and the character
    // has boxes. With nothing useful to take, add() isn't called and the whole stack stays.
    if (taken.count > 0 && !olderBag::add(player, taken) &&
        !(mayUseCompanion && olderBag::add(player, taken, false, Place::Companion)))
      return tellOlder(player, "Hành trang hết chỗ trống.");
    thing.item->count = left;
    // The rest remains under the same object number, so neither lootGone nor remove() may run.
    if (left > 0) return tellOlder(player, textf("Đã có quá nhiều dược phẩm, còn %d bình dưới đất!", left));
  }
  if (thing.money > 0) olderBag::earn(player, thing.money);
  events::older::lootGone(player.world, thing, true);
  remove(player.world, request.object);
}

// Opens a chest once; later clicks find isOpen set and do nothing. The chest itself stays, as
// ticks don't clear chests away.
void open(OlderPlayer& player, const ClickObject& request) {
  auto& things = kThings.of(player.world.base);
  const auto found = things.find(uint32_t{request.object});
  if (found == things.end() || found->second.row != kOlderChest || found->second.isOpen) return;
  found->second.isOpen = true;
  for (const uint32_t viewer : found->second.shownTo)
    if (OlderPlayer* const other = player.world.findPlayer(viewer))
      other->send(ObjectState{.state = 1, .object = request.object});
  // The money lies 40 units from the chest and has no owner, so anybody may take it at once.
  OlderPlace place = found->second.place;
  place.y += 40;
  dropOlderThing(player.world, {.row = kOlderMoney, .name = "500 lượng", .place = place, .money = 500});
}

// An unknown number gets no answer. Otherwise show() also makes the asker a viewer, so he will
// hear when the thing goes.
void answer(OlderPlayer& player, const AskObject& request) {
  auto& things = kThings.of(player.world.base);
  if (const auto found = things.find(uint32_t{request.object}); found != things.end())
    show(player, request.object, found->second, false);
}

void forget(OlderPlayer& player) {
  // Runs on a change of map and on leaving. Afterwards a tick may show him the same things again.
  for (auto& [id, thing] : kThings.of(player.world.base)) thing.shownTo.erase(player.id);
}

// What lies on the ground is in nobody's bag, so it is added to the count here.
void countGoods(World& world, Goods& goods) {
  for (const auto& [id, thing] : kThings.of(world)) {
    goods["money"] += thing.money;
    if (thing.item) addGoods(goods, thing.item->name.text(), thing.item->enhancement, thing.item->count);
  }
}

// older-loot NAME MONEY [ITEM]: beside the character
void dropByCommand(Arguments& words) {
  OlderPlayer& player = words.olderPlayer();
  // MONEY must be given even with an ITEM, but is then ignored. Neither kind of drop gets an
  // owner.
  const int money = words.number();
  OlderPlace place = player.place;
  place.x += 40;
  if (!words.atEnd()) {
    const std::string item = words.word();
    words.answer = std::to_string(dropOlderThing(player.world, {.name = olderBag::nameOf(player.world, item),
                                                                .place = place,
                                                                .item = olderBag::make(player, item)}));
    return;
  }
  const uint32_t id = dropOlderThing(
      player.world,
      {.row = kOlderMoney, .name = std::to_string(money) + " lượng", .place = place, .money = money});
  words.answer = std::to_string(id);
}

const Service kLoot{
    when(events::older::killed, dropLoot),
    when(events::older::tick, tick),
    when(events::older::changedMap, forget),
    when(events::countingGoods, countGoods),
    when(events::older::leaving, forget),
    on<PickUpObject>(Stage::OlderPlaying, "older-pick-up", take),
    on<ClickObject>(Stage::OlderPlaying, "older-open", open),
    on<AskObject>(Stage::OlderPlaying, "older-ask-object", answer),
    command("older-loot", dropByCommand),
    command("older-chest",
            [](Arguments& words) {
              OlderPlayer& player = words.olderPlayer();
              OlderPlace place = player.place;
              place.x += 60;
              dropOlderThing(player.world, {.row = kOlderChest, .name = "Rương báu", .place = place});
            }),
};

}  // namespace

// Looks for the number of the item, not of the object on the ground, and so has to go through all
// things.
bool liesOnGround(const OlderWorld& world, uint32_t item) {
  return std::ranges::any_of(kThings.of(world.base), [item](const auto& entry) {
    return entry.second.item && entry.second.item->id == item;
  });
}

void dropOwnItem(OlderPlayer& player, uint32_t id) {
  const OwnedItem* const item = olderBag::find(player, id);
  if (!item) return;
  // Copied before the removal, because the pointer leads to the entry that is about to leave the
  // bag.
  const OwnedItem dropped = *item;
  olderBag::remove(player, id);
  layAtFeet(player, dropped);
}

// Of 10 pieces with 4 useful, 4 go to the bag and 6 to the ground. If the bag has no room for the
// 4, all 10 fall. With none useful, nothing is given and all fall, with the message about too many
// potions.
void giveOrDrop(OlderPlayer& player, const std::string& name, int count) {
  const int useful = std::min(count, olderBag::usefulPieces(player, name));
  const bool hasRoom = useful < 1 || olderBag::give(player, name, {.count = useful});
  const int left = hasRoom ? count - useful : count;
  if (left == 0) return;
  const OwnedItem dropped = olderBag::make(player, name, {.count = left});
  tellDropped(player, dropped, hasRoom ? "Đã có quá nhiều dược phẩm" : "Hành trang đã đầy");
  layAtFeet(player, dropped);
}

// Does nothing more if the move succeeds. Otherwise the message comes first, since dropOwnItem()
// takes away the item it describes.
void returnToBag(OlderPlayer& player, uint32_t id) {
  const OwnedItem* const item = olderBag::find(player, id);
  if (!item || olderBag::move(player, id, Place::Bag)) return;
  tellDropped(player, *item);
  dropOwnItem(player, id);
}

uint32_t dropOlderThing(OlderWorld& world, const OlderThing& thing) {
  const uint32_t id = newNumber(world);
  Lying& lying = kThings.of(world.base)[id];
  // Assigns only the OlderThing part, so the fresh time of dropping, the empty viewer list and the
  // closed state stay as created.
  static_cast<OlderThing&>(lying) = thing;
  if (thing.item) lying.row = olderBag::objectRowOf(*thing.item);
  // Only those who see it at this moment get the falling flag; later viewers get the thing from
  // tick() as already lying.
  for (OlderPlayer& player : world.players)
    if (mustSee(player, lying)) show(player, id, lying, true);
  return id;
}

}  // namespace realm
