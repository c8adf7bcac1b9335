// Entering a map, walking, exits, and the items that carry a player elsewhere.
#include "sandbox/realm/world/Travel.h"

#include "protocol/MainData.h"
#include "protocol/Movement.h"
#include "protocol/Travel.h"
#include "sandbox/realm/world/Countries.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Npcs.h"
#include "sandbox/realm/world/Sight.h"
#include "sandbox/realm/world/Stats.h"

namespace realm {
namespace {

constexpr int kLongestMove = 12;  // cells; a client skips the moves that it had queued before a correction
constexpr char kStartSpot[] = "start";

// Whoever arrives on the cell of a player or a townsperson would hide him, name and all. The free cell lies
// towards the middle of the map, because there may be an exit on the other side.
Cell besideOthers(const Player& player) {
  const int step = player.cell.x < mapOf(player).width / 2 ? 2 : -2;
  const auto isTaken = [&player](Cell cell) {
    const auto isThere = [&](const Figure& other) {
      return other.id != player.id && other.map == player.map && other.cell == cell;
    };
    return std::ranges::any_of(player.world.players,
                               [&](const Player& other) { return !other.isBot && isThere(other); }) ||
           std::ranges::any_of(npcsOf(player.world), [&](const auto& entry) {
             return !entry.second.isMonster() && isThere(entry.second);
           });
  };
  Cell cell = player.cell;
  while (isTaken(cell)) cell.x += step;
  return cell;
}

// A character that died, or whose map is gone, starts in town.
void prepare(Player& player) {
  const Map* const map = findMap(player.world, player.map);
  if (map && player.isAlive()) {
    player.cell = map->nearestWalkable(besideOthers(player));
    return;
  }
  player.map = kTown;
  player.cell = mapOf(player).spot(kStartSpot);
  player.hp = statsOf(player).maxHp;
  player.mp = statsOf(player).maxMp;
}

void finishLoading(Player& player) {
  player.hasLoadedMap = true;
  updateSight(player.world);
  events::mapLoaded(player);
}

// Every country has the same maps, so each player is told that they belong to its own.
void sendMap(Player& player) {
  const Map& map = mapOf(player);
  std::vector<MapEntryNpc> townspeople;
  for (const auto& [id, npc] : npcsOf(player.world))
    if (npc.map == map.name && !npc.isMonster() && !npc.isResource() && !npc.pet)
      townspeople.push_back(
          {npc.npcId, static_cast<uint32_t>(npc.cell.x), static_cast<uint32_t>(npc.cell.y)});
  const bool isForeign = player.world.habits.fullPeople && map.name == kSouthField;
  const Country* const country = findCountry(isForeign ? 2 : player.character.country);
  const MapEntry entry{.width = static_cast<uint32_t>(map.width),
                       .height = static_cast<uint32_t>(map.height),
                       .displayName = fixedText<128>(map.displayName),
                       .fileName = fixedText<32>(map.name),
                       .countryNames = fixedText<128>(country ? country->name : ""),
                       .x = static_cast<uint32_t>(player.cell.x),
                       .y = static_cast<uint32_t>(player.cell.y),
                       .npcCount = static_cast<int16_t>(townspeople.size())};
  player.send(MessageBuilder(entry).addAll(townspeople));
  if (player.isBot) player.after({}, finishLoading);
}

void move(Player& player, const MoveRequest& request) {
  if (!player.hasLoadedMap) return;  // it was meant for the previous map
  const Map& map = mapOf(player);
  const Cell to{request.x, request.y};
  const bool accepted = player.isAlive() && map.isWalkable(to) && distance(player.cell, to) <= kLongestMove;
  if (accepted) {
    player.cell = to;
    player.direction = request.direction % 8;
  }
  const CharacterMoves answer{{},
                              player.id,
                              player.direction,
                              accepted ? std::max(request.kind, MoveKind::Walk) : MoveKind::Placed,
                              static_cast<uint16_t>(player.cell.x),
                              static_cast<uint16_t>(player.cell.y)};
  player.send(answer);
  if (!accepted) return;
  player.world.sendToOnlookers(player, answer);
  events::moved(player);
  for (const SampleMap::Exit& exit : map.exits) {
    if (!exit.area.contains(to.x, to.y)) continue;
    const Map& next = *findMap(player.world, exit.toMap);
    return teleport(player, next, next.spot(exit.toSpot));
  }
}

// Quests link to a cell behind an exit. Who flies there arrives where that exit's travellers do.
Cell landingCell(World& world, const Map& map, Cell cell) {
  constexpr int kNear = 5;
  if (map.isWalkable(cell)) return cell;
  for (const SampleMap::Exit& exit : map.exits) {
    const SampleMap::Cell center = exit.area.center();
    if (distance(cell, {center.x, center.y}) > kNear) continue;
    for (const SampleMap::Exit& back : findMap(world, exit.toMap)->exits)
      if (back.toMap == map.name) return map.spot(back.toSpot);
  }
  return cell;
}

// Without a cell on the map, the player arrives at the map's start.
void travelWith(Player& player, _Object& item, std::string_view mapName, Cell cell = {}) {
  if (!player.hasLoadedMap) return;  // pressed again before the client knew that it is on its way
  const Map* const map = findMap(player.world, mapName);
  if (!map) {
    refuse(player, "Vùng này chưa mở.");
  } else if (player.isAlive()) {
    consumeItem(player, item);
    const bool isInside = cell.x > 0 && cell.y > 0 && cell.x < map->width && cell.y < map->height;
    teleport(player, *map, isInside ? landingCell(player.world, *map, cell) : map->spot(kStartSpot));
  }
}

void fly(Player& player, const FlyToRequest& request) {
  _Object* item = findItem(player, request.itemId);
  if (!item || (item->baseId != ItemId::FlyingCharm && item->baseId != ItemId::FlyingCharm2))
    item = findInBag(player, item::Dragonfly);
  if (item) return travelWith(player, *item, request.sceneName.view(), {request.x, request.y});
  refuse(player, "Bạn không có Chuồn chuồn tre.");
}

void offerMaps(Player& player, _Object& scroll) {
  MessageBuilder message(stScrollMapPropertyUserCmd{
      .scrollId = scroll.thisId, .count = static_cast<uint32_t>(mapsOf(player.world).size())});
  for (const auto& [key, map] : mapsOf(player.world)) message.add(fixedText<128>(map.displayName));
  player.send(message);
}

void goToChosenMap(Player& player, const stScrollMapPropertyUserCmd& request, const Message& message) {
  _Object* const scroll = findItem(player, request.scrollId);
  if (scroll && scroll->baseId == item::MapScroll)
    travelWith(player, *scroll, message.text(sizeof request, sizeof(ScrollMapName)));
}

// place NAME MAP [X Y | SPOT]
void placeByCommand(Arguments& words) {
  Player& player = words.player();
  const Map* const map = findMap(words.world, words.word());
  if (!map) throw std::runtime_error("There is no such map.");
  if (words.nextIsNumber()) return teleport(player, *map, Cell{words.number(), words.number()});
  teleport(player, *map, map->spot(words.atEnd() ? kStartSpot : words.word()));
}

// near NAME NPC
void placeNearNpc(Arguments& words) {
  Player& player = words.player();
  const Npc* const npc = findNpcOfKind(words.world, words.number());
  if (!npc) throw std::runtime_error("No such NPC is in the world.");
  teleport(player, mapOf(*npc), {npc->cell.x - 1, npc->cell.y + 2});
}

// where NAME
void tellPlace(Arguments& words) {
  const Player& player = words.player();
  words.answer = player.map + " " + std::to_string(player.cell.x) + " " + std::to_string(player.cell.y);
}

const Service kTravel{
    on<MapLoaded>("map-loaded", [](Player& player, const MapLoaded&) { finishLoading(player); }),
    on<MoveRequest>("move", move),
    on<FlyToRequest>("fly", fly),
    on<stScrollMapPropertyUserCmd>("map-scroll", goToChosenMap),
    onUse(item::MapScroll, offerMaps),
    onUse(item::TownScroll,
          [](Player& player, _Object& scroll) {
            if (player.map == kTown) return void(refuse(player, "Bạn đang ở trong thành rồi."));
            travelWith(player, scroll, kTown);
          }),
    onUse(item::Dragonfly,
          [](Player& player, _Object&) { systemLine(player, "Hãy mở bản đồ và chọn nơi muốn bay tới."); }),
    when(
        events::created, [](Player& player, Preset) { prepare(player); }, entry::Prepare),
    when(events::entered, prepare, entry::Prepare),
    when(events::entered, sendMap, entry::Map),
    when(
        events::entered, [](Player& player) { player.send(WorldInitialized{}); }, entry::Ready),
    command("place", placeByCommand),
    command("near", placeNearNpc),
    command("where", tellPlace),
};

}  // namespace

void teleport(Player& player, const Map& map, Cell cell) {
  player.map = map.name;
  player.cell = map.nearestWalkable(cell);
  player.cell = map.nearestWalkable(besideOthers(player));
  if (!player.isOnline()) return;
  player.hasLoadedMap = false;
  player.inSight.clear();
  updateSight(player.world);
  sendMap(player);
  events::mapChanged(player);
}

void teleportToTown(Player& player) {
  const Map& town = *findMap(player.world, kTown);
  teleport(player, town, town.spot("relive"));
}

}  // namespace realm
