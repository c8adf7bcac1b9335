// Where the townspeople stand, and where monsters and resources appear. The maps name the spots and areas.
#include "sandbox/realm/Service.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/realm/world/Maps.h"
#include "sandbox/realm/world/Npcs.h"

namespace realm {
namespace {

// The map defaults to the town, so only residents of other maps have to name theirs.
struct Resident {
  uint32_t npcId;
  const char* spot;
  const char* map = kTown;
};
// Each spot must exist under that name on its map, as spot throws otherwise and the start would
// fail.
constexpr Resident kResidents[] = {
    {npc::Elder, "elder"},
    {npc::Smith, "smith"},
    {npc::Apothecary, "apothecary"},
    {npc::Grocer, "grocer"},
    {npc::Storekeeper, "banker"},
    {npc::Postman, "postman"},
    {npc::Cook, "innkeeper"},
    {npc::Jeweler, "jeweler"},
    {npc::Barber, "tailor"},
    {npc::Groom, "stable-keeper"},
    {npc::GuildSteward, "guild-master"},
    {npc::FamilyElder, "auctioneer"},
    {npc::Official, "magistrate"},
    {npc::General, "general"},
    {npc::TempleKeeper, "monk"},
    {npc::Trainer, "trainer"},
    {npc::Guard, "hunter", kEastField},
    {npc::Hunter, "hermit", kEastField},
    {npc::Scout, "scout", kSouthField},
    // After a walk along a quest link the client talks to the nearest townsperson, so each goal needs one.
    {npc::Farmer, "farmer", kEastField},
    {npc::Shepherd, "shepherd", kEastField},
    {npc::Herbalist, "herbalist", kEastField},
    {npc::Miner, "miner", kEastField},
};

// A number of NPCs of one kind, spread over a named area of a map.
struct Group {
  uint32_t npcId;
  int count;
  const char *map, *area;
};
// The order matters where a kind occurs more than once: homeOf takes the first entry, so buffaloes
// and bandits count as being at home in the eastern field, although both also live in the southern
// one.
constexpr Group kGroups[] = {
    {npc::Boar, 6, kEastField, "monsters-1"},        {npc::Wolf, 5, kEastField, "monsters-2"},
    {npc::Buffalo, 5, kEastField, "monsters-3"},     {npc::Bandit, 4, kEastField, "monsters-4"},
    {npc::GinsengPlant, 5, kEastField, "herbs"},     {npc::IronVein, 4, kEastField, "ore"},
    {npc::Buffalo, 5, kSouthField, "monsters-1"},    {npc::Bandit, 5, kSouthField, "monsters-2"},
    {npc::Tiger, 5, kSouthField, "monsters-3"},      {npc::BullKing, 2, kSouthField, "monsters-4"},
    {npc::GinsengPlant, 4, kSouthField, "herbs"},    {npc::IronVein, 4, kSouthField, "ore"},
    {npc::WolfLeader, 1, kSouthField, "monsters-1"}, {npc::BanditLeader, 1, kSouthField, "monsters-2"},
    {npc::WhiteTiger, 1, kSouthField, "monsters-3"},
};

// The members stand one below the other, alternately left and right, so that no two share a cell.
void spawnGroup(World& world, const Group& group) {
  // The area's name must be known to the map, or at throws.
  const SampleMap::Area& area = findMap(world, group.map)->areas.at(group.area);
  for (int i = 0; i < group.count; ++i) {
    // Columns follow the pattern 1, 3, 2 quarters of the width, and rows are the middles of equal
    // bands. Five members in an area 12 wide and 20 high stand at x offsets 3, 9, 6, 3, 9 and y
    // offsets 2, 6, 10, 14, 18. Rows stay distinct as long as the area has at least as many rows
    // as members.
    const Cell cell{area.x + area.width * (1 + i * 2 % 3) / 4,
                    area.y + area.height * (2 * i + 1) / (2 * group.count)};
    Npc& npc = spawnNpc(world, group.npcId, group.map, cell);
    // Set for members of groups alone. Residents keep the default, false.
    npc.respawns = true;
    // Replaces the fixed direction that spawnNpc gives to monsters, so a group doesn't look lined
    // up.
    npc.direction = static_cast<uint8_t>(world.random(0, 7));
  }
}

// Needs the maps, which are loaded at start::Data, so start::Npcs must come later. Residents are
// spawned first and therefore have lower ids than the groups.
void populate(World& world) {
  for (const Resident& resident : kResidents)
    spawnNpc(world, resident.npcId, resident.map, findMap(world, resident.map)->spot(resident.spot));
  for (const Group& group : kGroups) spawnGroup(world, group);
}

const Service kPopulation{when(events::started, populate, start::Npcs)};

}  // namespace

// Answers from the tables above and not from the living NPCs, so the place is known even while an
// NPC is dead or removed. It is the named spot or the middle of the area, which can differ from
// the cell where an NPC really stands if spawnNpc had to move it.
std::pair<std::string, Cell> homeOf(World& world, uint32_t npcId) {
  for (const Resident& resident : kResidents)
    if (resident.npcId == npcId) return {resident.map, findMap(world, resident.map)->spot(resident.spot)};
  for (const Group& group : kGroups) {
    if (group.npcId != npcId) continue;
    const SampleMap::Cell center = findMap(world, group.map)->areas.at(group.area).center();
    return {group.map, {center.x, center.y}};
  }
  throw std::runtime_error("NPC " + std::to_string(npcId) + " has no place in the world.");
}

}  // namespace realm
