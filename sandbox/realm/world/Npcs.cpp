/*
 * Holds the NPCs of each world by temporary id and handles their spawning, walking and description
 * to clients. Spawning and removing change just the table and send nothing themselves, whereas a
 * step is sent to the onlookers at once. The full and the compact record are built from the same
 * basic data and list of states, so both forms of client learn the same about an NPC.
 */
#include "sandbox/realm/world/Npcs.h"

#include "model/States.h"
#include "protocol/Movement.h"
#include "sandbox/realm/State.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/realm/world/Maps.h"
#include "sandbox/realm/world/Sight.h"
#include "sandbox/realm/world/Tables.h"

namespace realm {

using namespace std::chrono_literals;

namespace {

// Types up to 5 are monsters, so a boss, being type 5, counts as one too.
constexpr uint32_t kLastMonsterType = 5, kBossType = 5, kPlantType = 21, kOreType = 32;
constexpr int kResourceHp = 4;  // strokes until it is gathered

// Ids are counted upwards and not given out again after a removal, so an id that a client still
// has in sight can't come to mean another NPC.
struct Population {
  std::map<uint32_t, Npc> npcs;
  uint32_t nextId = kFirstNpcId;
};
constexpr Unsaved<Population> kPopulation;

// A monster of level 10 gets 20 + 100 + 100 = 220 points and a boss twice that, or 2000 times as
// many with the habit fullPeople. Resources are handled first because their hit points count
// strokes, whatever their level.
int maxHpOf(const Npc& npc) {
  if (npc.isResource()) return kResourceHp;
  const int level = static_cast<int>(npc.row.level);
  if (!npc.isMonster()) return 1000;
  const int strength = npc.row.type != kBossType ? 1 : npc.world.habits.fullPeople ? 2000 : 2;
  return (20 + 10 * level + level * level) * strength;
}

// Looks through all players and NPCs of the world. The dead don't block a cell, and neither does a
// figure at the same coordinates of another map.
bool isOccupied(const Npc& mover, Cell cell) {
  const auto standsThere = [&](const Figure& figure) {
    return figure.cell == cell && figure.map == mover.map && figure.isAlive();
  };
  return std::ranges::any_of(mover.world.players, standsThere) ||
         std::ranges::any_of(npcsOf(mover.world),
                             [&](const auto& entry) { return standsThere(entry.second); });
}

// Death isn't kept among the states but derived from isAlive here. Listeners come last and may add
// marks for this viewer, so the list can differ between viewers and mustn't be shared.
std::vector<uint16_t> statesFor(Player& viewer, const Npc& npc) {
  std::vector<uint16_t> states;
  states.reserve(npc.states.size());
  for (const auto& [state, end] : npc.states) states.push_back(state);
  if (!npc.isAlive()) states.push_back(State::Dead);
  events::describingNpc(viewer, npc, states);
  return states;
}

MapNpcInfo infoOf(const Npc& npc) {
  return {npc.id, npc.npcId, static_cast<uint16_t>(stepTimeOf(npc).count()), npc.direction,
          static_cast<uint8_t>(npc.row.level)};
}

}  // namespace

// A pet is no monster, even if its table row has a monster's type.
bool Npc::isMonster() const { return row.type <= kLastMonsterType && !pet; }
bool Npc::isResource() const { return row.type == kPlantType || row.type == kOreType; }

// Entries of a std::map stay in place, so a reference to one NPC survives the spawning and removal
// of others, but not its own removal.
std::map<uint32_t, Npc>& npcsOf(World& world) { return kPopulation.of(world).npcs; }

Npc* findNpc(World& world, uint32_t tempId) {
  const auto found = npcsOf(world).find(tempId);
  return found == npcsOf(world).end() ? nullptr : &found->second;
}

// The lowest temporary id wins, which is the NPC of that kind spawned earliest among those still
// present.
Npc* findNpcOfKind(World& world, uint32_t npcId) {
  for (auto& [id, npc] : npcsOf(world))
    if (npc.npcId == npcId) return &npc;
  return nullptr;
}

Npc& spawnNpc(World& world, uint32_t npcId, const std::string& map, Cell cell) {
  const _NpcBase* const row = findNpcRow(world, npcId);
  if (!row) throw std::runtime_error("There is no NPC " + std::to_string(npcId));
  const uint32_t id = kPopulation.of(world).nextId++;
  // The id is new, so this always inserts. The NPC keeps a reference to its table row, which must
  // outlive it.
  Npc& npc = npcsOf(world).try_emplace(id, world, id, *row).first->second;
  npc.map = map;
  // The wanted cell may be blocked, so the NPC can end up beside it. Its home is the corrected
  // cell.
  npc.cell = npc.home = mapOf(npc).nearestWalkable(cell);
  npc.hp = npc.maxHp = maxHpOf(npc);
  if (npc.isMonster()) npc.direction = 5;  // south-west: from the front, an animal is hard to recognize
  return npc;
}

void removeNpc(World& world, uint32_t tempId) { npcsOf(world).erase(tempId); }

// Tries the direct way, then 45 degrees to either side, then 90, and never backwards. With the
// goal in direction 7, a turn of 2 gives 9 % 8 = 1. Standing on the goal has to be ruled out
// first, since directionTo would answer north.
bool stepTowards(Npc& npc, Cell goal) {
  if (npc.cell == goal) return false;
  for (const int turn : {0, 1, 7, 2, 6}) {
    const auto direction = static_cast<uint8_t>((directionTo(npc.cell, goal) + turn) % 8);
    const Cell next = neighbor(npc.cell, direction);
    if (!mapOf(npc).isWalkable(next) || isOccupied(npc, next)) continue;
    npc.cell = next;
    npc.direction = direction;
    npc.world.sendToOnlookers(npc, NpcMoves{.tempId = npc.id,
                                            .direction = direction,
                                            .kind = MoveKind::Walk,
                                            .x = static_cast<uint16_t>(next.x),
                                            .y = static_cast<uint16_t>(next.y)});
    return true;
  }
  return false;
}

// The pet comes first, so a companion keeps the followers' pace even if it is a wolf or a buffalo.
std::chrono::milliseconds stepTimeOf(const Npc& npc) {
  if (npc.pet) return kFollowerStepTime;
  if (npc.world.habits.fullPeople && npc.npcId == npc::Wolf) return 400ms;
  if (npc.world.habits.fullPeople && npc.npcId == npc::Buffalo) return 900ms;
  return kStepTime;
}

t_MapNpcDataPos fullRecordOf(Player& viewer, const Npc& npc) {
  t_MapNpcDataPos record{
      {infoOf(npc), {}}, static_cast<uint16_t>(npc.cell.x), static_cast<uint16_t>(npc.cell.y)};
  for (const uint16_t state : statesFor(viewer, npc)) record.states.set(state);
  return record;
}

// Does nothing for an NPC that the client doesn't have in sight. For arrivals this works because
// updateSightOf enters the id into inSight before it sends them.
void sendNpc(Player& viewer, const Npc& npc) {
  if (!viewer.inSight.contains(npc.id)) return;
  if (viewer.world.habits.fullRecords) {
    const t_MapNpcDataPos record = fullRecordOf(viewer, npc);
    return npc.pet ? viewer.send(PetAppears{.npc = record, .pet = *npc.pet})
                   : viewer.send(NpcAppears{.npc = record});
  }
  // The states follow the fixed part as a plain list, so stateCount must match the number added
  // below.
  const std::vector<uint16_t> states = statesFor(viewer, npc);
  const CompactNpc compact{.info = infoOf(npc),
                           .x = static_cast<uint16_t>(npc.cell.x),
                           .y = static_cast<uint16_t>(npc.cell.y),
                           .stateCount = static_cast<uint8_t>(states.size())};
  MessageBuilder message = npc.pet ? MessageBuilder(PetAppearsCompact{.pet = *npc.pet, .npc = compact})
                                   : MessageBuilder(NpcAppearsCompact{.npc = compact});
  viewer.send(message.addAll(states));
}

}  // namespace realm
