/*
 * Keeps the things that lie on the ground, from the drop until they are picked up or their time
 * ends. dropItem() chooses a cell and stores the item with its owner and the time. A pickup
 * request notes the wanted cell and tries at once; after that each tick tries again until the
 * player is alive and within reach. What a client is sent is made for that one viewer, because the
 * owner it names depends on who looks.
 */
#include "sandbox/realm/world/GroundItems.h"

#include "protocol/Properties.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Maps.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Sight.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Teams.h"

namespace realm {
namespace {

// Counted from the drop: for 30 s only those whom mayTakeLootOf() accepts can pick the item up,
// and for the remaining 90 s anybody can.
constexpr auto kLifetime = 120s, kReservedTime = 30s, kFallTime = 1s;
constexpr int kReach = 2;

struct Ground {
  std::map<uint32_t, GroundItem> items;
  // Isn't turned back when items go, so an id that a client still remembers doesn't come to mean a
  // newer item.
  uint32_t nextId = kFirstGroundItemId;
};
constexpr Unsaved<Ground> kGround;

// A client asks once, from any distance, and then walks there.
constexpr Unsaved<std::optional<Cell>> kWantedCell;

auto itemOn(World& world, const std::string& map, Cell cell) {
  return std::ranges::find_if(groundItemsOf(world), [&](const auto& entry) {
    return entry.second.cell == cell && entry.second.map == map;
  });
}

// A free one, so that a tap gets what lies there. With the habit, there may be several things.
Cell cellForLoot(const Figure& near) {
  const int most = near.world.habits.fullPeople ? 4 : 1;
  const auto hasRoom = [&](Cell cell) {
    return std::ranges::count_if(groundItemsOf(near.world), [&](const auto& entry) {
             return entry.second.cell == cell && entry.second.map == near.map;
           }) < most;
  };
  constexpr int kDirections[] = {4, 2, 6, 3, 5, 1, 7, 0};  // in front first, where no figure hides it
  constexpr int kFarthest = 3;
  // Goes outward in eight straight lines, so it tries at most 24 cells, and all those one step
  // away before any that is two away. If none will do, the figure's own cell is taken without a
  // test.
  for (int steps = 1; steps <= kFarthest; ++steps)
    for (const int direction : kDirections) {
      Cell cell = near.cell;
      for (int i = 0; i < steps; ++i) cell = neighbor(cell, direction);
      if (mapOf(near).isWalkable(cell) && hasRoom(cell)) return cell;
    }
  return near.cell;
}

bool isReserved(const GroundItem& lying, const Player& player) {
  return !mayTakeLootOf(player, lying.ownerId) && Clock::now() < lying.droppedAt + kReservedTime;
}

// Of several on one cell, the first that he can have. If there is none, the first.
auto itemFor(const Player& player, Cell cell) {
  const auto found = std::ranges::find_if(groundItemsOf(player.world), [&](const auto& entry) {
    const GroundItem& lying = entry.second;
    return lying.cell == cell && lying.map == player.map && !isReserved(lying, player) &&
           hasRoomFor(player, lying.item);
  });
  // The fallback lets pickUpIfNear() find a reserved item and tell the player why he can't have
  // it.
  return found != groundItemsOf(player.world).end() ? found : itemOn(player.world, player.map, cell);
}

void pickUpIfNear(Player& player) {
  std::optional<Cell>& wanted = kWantedCell.of(player);
  if (!wanted || distance(*wanted, player.cell) > kReach || !player.isAlive()) return;
  // The wish is cleared before the attempt, so a refusal is told once and not at every tick. While
  // he is too far away or dead, the wish stays.
  const auto found = itemFor(player, *std::exchange(wanted, std::nullopt));
  if (found == groundItemsOf(player.world).end()) return;
  const GroundItem& lying = found->second;
  if (isReserved(lying, player)) {
    refuse(player, "Vật phẩm này thuộc về người khác.");
  } else if (giveItem(player, lying.item)) {
    // Only after giveItem() has succeeded; otherwise the item goes on lying there. `lying` refers
    // into the map and is invalid from here on.
    groundItemsOf(player.world).erase(found);
    updateSight(player.world);
  }
}

void pickUp(Player& player, const PickUpRequest& request) {
  std::optional<Cell>& wanted = kWantedCell.of(player);
  const std::optional<Cell> former =
      std::exchange(wanted, Cell{static_cast<uint16_t>(request.x), static_cast<uint16_t>(request.y)});
  pickUpIfNear(player);
  // On the way to A he taps B. If B is in reach, the attempt uses up that wish and A is wanted
  // again; if B is far, it replaces A.
  if (!wanted) wanted = former;  // he may have taken this one on his way there
}

void tick(World& world) {
  // Players come before the expiry, so an item at the end of its time can still be taken in this
  // tick.
  for (Player& player : world.players) pickUpIfNear(player);
  std::erase_if(groundItemsOf(world),
                [](const auto& entry) { return Clock::now() > entry.second.droppedAt + kLifetime; });
}

// loot NAME ITEM [COUNT]
void dropByCommand(Arguments& words) {
  const Player& player = words.player();
  const int baseId = words.number();
  dropItem(player, makeItem(words.world, baseId, words.atEnd() ? 1 : words.number()));
}

const Service kGroundItems{
    on<PickUpRequest>("pick-up", pickUp),
    when(events::tick, tick),
    when(events::mapLoaded, [](Player& player) { kWantedCell.of(player).reset(); }),
    command("loot", dropByCommand),
};

}  // namespace

std::map<uint32_t, GroundItem>& groundItemsOf(World& world) { return kGround.of(world).items; }

void dropItem(const Figure& near, const _Object& item, uint32_t ownerId) {
  Ground& ground = kGround.of(near.world);
  ground.items[ground.nextId++] = {item, near.map, cellForLoot(near), ownerId, Clock::now()};
}

t_MapObjectData recordOf(const Player& viewer, uint32_t tempId, const GroundItem& lying) {
  const bool mayTake = mayTakeLootOf(viewer, lying.ownerId);  // for the client's automatic pickup
  // Whoever may take the item is named as its owner: if it belongs to player 7, a teammate 9 who
  // may take it reads 9, and a stranger reads 7.
  return {.tempId = tempId,
          .baseId = lying.item.baseId,
          .name = lying.item.name,
          .x = static_cast<uint32_t>(lying.cell.x),
          .y = static_cast<uint32_t>(lying.cell.y),
          .refine = lying.item.upgradeLevel,
          .flags = lying.item.kindFlags,
          .ownerId = permanentId(mayTake ? viewer.id : lying.ownerId)};
}

void sendGroundItem(Player& viewer, uint32_t tempId, const GroundItem& lying) {
  viewer.send(GroundItemAppears{.wasLying = Clock::now() > lying.droppedAt + kFallTime,
                                .item = recordOf(viewer, tempId, lying)});
}

}  // namespace realm
