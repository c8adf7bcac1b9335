/*
 * Compares what lies around each player with the ids that the client has been told of, and sends
 * the difference as arrivals and departures. The set inSight is the memory between two runs, and
 * updateSightOf keeps it in step with the messages. Clients with the habit fullRecords get several
 * things in one message, the others one message for each. Players who haven't loaded their map get
 * no updates and are hidden from the other players.
 */
#include "sandbox/realm/world/Sight.h"

#include "sandbox/realm/Service.h"
#include "sandbox/realm/world/GroundItems.h"
#include "sandbox/realm/world/Npcs.h"
#include "sandbox/realm/world/Stats.h"

namespace realm {
namespace {

constexpr int kRange = 22;  // cells; what is in sight stays so a little further
// Keeps a figure that walks along the edge from flickering: it appears at distance 22 and vanishes
// beyond 25.
constexpr int kMargin = 3;
constexpr int kFarRange = 60;  // with the habit "far-players"

MapPlace placeOf(const Player& player) {
  return {static_cast<uint16_t>(player.cell.x), static_cast<uint16_t>(player.cell.y), player.direction};
}

void sendPlayer(Player& viewer, const Player& other) {
  const t_MapUserData data = mapDataOf(other);
  if (viewer.world.habits.fullRecords)
    return viewer.send(CharacterAppears{.character = {data, placeOf(other)}});
  // The compact form carries the states behind its fixed part, so the count given here must equal
  // the number added in the loop.
  MessageBuilder message(CharacterAppearsCompact{
      .info = data, .place = placeOf(other), .stateCount = static_cast<uint8_t>(other.states.size())});
  for (const auto& [state, end] : other.states) message.add(state);
  viewer.send(message);
}

// What has come into a player's sight.
struct Arrivals {
  // The pointers refer to entries of the world's own lists. They are used up before updateSightOf
  // returns and mustn't be kept.
  std::vector<const Player*> players;
  std::vector<const Npc*> npcs;
  std::vector<std::pair<uint32_t, const GroundItem*>> items;
};

void sendOneByOne(Player& viewer, const Arrivals& arrivals) {
  for (const Player* player : arrivals.players) sendPlayer(viewer, *player);
  for (const Npc* npc : arrivals.npcs) sendNpc(viewer, *npc);
  for (const auto& [id, lying] : arrivals.items) sendGroundItem(viewer, id, *lying);
}

// Packs everything into one message as groups, each with a header that holds its size and kind,
// followed by the records. Empty groups are left out.
void sendTogether(Player& viewer, const Arrivals& arrivals) {
  MessageBuilder message(MapBatch{});
  const auto add = [&message](MapBatchKind kind, const auto& things, auto recordOfThing) {
    if (things.empty()) return;
    message.add(MapBatchGroup{static_cast<uint16_t>(things.size()), kind});
    for (const auto& thing : things) message.add(recordOfThing(thing));
  };
  // Pets are sent twice: among the NPCs with their place and states, and in a group of their own
  // with their pet data.
  std::vector<const Npc*> pets;
  std::ranges::copy_if(arrivals.npcs, std::back_inserter(pets),
                       [](const Npc* npc) { return npc->pet.has_value(); });
  add(MapBatchKind::Npcs, arrivals.npcs, [&](const Npc* npc) { return fullRecordOf(viewer, *npc); });
  add(MapBatchKind::Characters, arrivals.players,
      [](const Player* player) { return t_MapUserDataPos{mapDataOf(*player), placeOf(*player)}; });
  add(MapBatchKind::Items, arrivals.items,
      [&](const auto& entry) { return recordOf(viewer, entry.first, *entry.second); });
  add(MapBatchKind::Pets, pets, [](const Npc* npc) { return *npc->pet; });
  viewer.send(message);
}

template <class Single, class Several>
void sendLeaving(Player& viewer, const std::vector<uint32_t>& ids) {
  // An empty list sends nothing, since it falls through to a loop without turns.
  if (viewer.world.habits.fullRecords && ids.size() > 1)
    return viewer.send(MessageBuilder(Several{.count = static_cast<uint16_t>(ids.size())}).addAll(ids));
  for (const uint32_t id : ids) viewer.send(Single{.tempId = id});
}

void sendLeaving(Player& viewer, const std::set<uint32_t>& ids) {
  // The set is sorted and each kind has its own range of ids, so two bounds split it: players
  // below 1,000,000, NPCs below 50,000,000, and ground items from there on.
  const auto firstNpc = ids.lower_bound(kFirstNpcId), firstItem = ids.lower_bound(kFirstGroundItemId);
  sendLeaving<CharacterLeaves, CharactersLeave>(viewer, {ids.begin(), firstNpc});
  sendLeaving<NpcLeaves, NpcsLeave>(viewer, {firstNpc, firstItem});
  std::for_each(firstItem, ids.end(), [&](uint32_t id) { viewer.send(GroundItemLeaves{.tempId = id}); });
}

void updateSightOf(Player& viewer) {
  // Starts with all that was in sight. Whatever is found in range again is struck out, and the
  // remainder has left.
  std::set<uint32_t> gone = viewer.inSight;
  // True only for newcomers. At distance 24 something already known stays, as 22 + 3 = 25, while
  // something new isn't added yet.
  const auto appears = [&](uint32_t id, const auto& thing, int usual = kRange) {
    const int range = gone.contains(id) ? usual + kMargin : usual;
    if (distance(viewer.cell, thing.cell) > range || thing.map != viewer.map) return false;
    gone.erase(id);
    return viewer.inSight.insert(id).second;
  };
  Arrivals arrivals;
  // The wider range applies to players alone. NPCs and ground items keep the usual one.
  const int playerRange = viewer.world.habits.farPlayers ? kFarRange : kRange;
  for (const Player& other : viewer.world.players)
    if (&other != &viewer && other.hasLoadedMap && appears(other.id, other, playerRange))
      arrivals.players.push_back(&other);
  for (const auto& [id, npc] : npcsOf(viewer.world))
    if (appears(id, npc)) arrivals.npcs.push_back(&npc);
  for (const auto& [id, lying] : groundItemsOf(viewer.world))
    if (appears(id, lying)) arrivals.items.emplace_back(id, &lying);
  const size_t count = arrivals.players.size() + arrivals.npcs.size() + arrivals.items.size();
  if (viewer.world.habits.fullRecords && count > 1)
    sendTogether(viewer, arrivals);
  else
    sendOneByOne(viewer, arrivals);
  // What is forgotten here can count as an arrival again when it comes back.
  for (const uint32_t id : gone) viewer.inSight.erase(id);
  sendLeaving(viewer, gone);
}

// Without a loaded map the player fails the test in updateSightOf, so the others see him vanish
// now and not at the next tick.
void hide(Player& player) {
  player.hasLoadedMap = false;
  updateSight(player.world);
}

const Service kSight{when(events::tick, updateSight), when(events::leaving, hide)};

}  // namespace

void updateSight(World& world) {
  for (Player& player : world.players)
    if (player.hasLoadedMap) updateSightOf(player);
}

}  // namespace realm
