/*
 * Moves the NPCs that walk behind players and derives a horse's values from its NPC row.
 * `setFollower` spawns an NPC and records its id by kind in unsaved player data. On each tick
 * `follow` looks it up there to step it or place it anew, and the leaving event removes it.
 * `horseOf` reads the same record to tell a following horse from one put away.
 */
#include "sandbox/realm/world/Horses.h"

#include "model/States.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/world/Npcs.h"
#include "sandbox/realm/world/Tables.h"

namespace realm {
namespace {

// A gap of up to 2 cells leaves the follower standing, 3 to 8 makes it step, and 9 or more has it
// spawned again beside its owner.
constexpr int kFollowDistance = 2, kLostDistance = 8;  // cells

struct Followers {
  std::map<int, uint32_t> tempIds;  // by kind
  Clock::time_point nextStep;
};
constexpr Unsaved<Followers> kFollowers;

void follow(Player& owner) {
  Followers& followers = kFollowers.of(owner);
  if (followers.tempIds.empty() || Clock::now() < followers.nextStep) return;
  // Counting from the previous due time keeps the pace even when ticks come late; after a long
  // pause `now` wins, so no backlog of steps builds up.
  followers.nextStep = std::max(followers.nextStep + kFollowerStepTime, Clock::now());
  // The loop runs over a copy because `setFollower` takes entries out of the map and inserts new
  // ones.
  for (const auto& [kind, tempId] : std::map(followers.tempIds)) {
    Npc* const follower = findNpc(owner.world, tempId);
    if (!follower) continue;
    const int gap = distance(follower->cell, owner.cell);
    if (follower->map != owner.map || gap > kLostDistance)
      setFollower(owner, kind, follower->npcId);
    else if (gap > kFollowDistance)
      stepTowards(*follower, owner.cell);
  }
}

const Service kFollowing{
    when(events::tick,
         [](World& world) {
           for (Player& player : world.players) follow(player);
         }),
    when(events::leaving,
         [](Player& player) {
           for (const auto& [kind, tempId] : kFollowers.of(player).tempIds) removeNpc(player.world, tempId);
         }),
};

}  // namespace

std::optional<t_HorseData> horseOf(const Player& player) {
  const _NpcBase* row = findNpcRow(player.world, player.character.mount);
  if (!row) return std::nullopt;
  // Whole-number division rounds down: level 25 at 50 percent gives 12.
  const auto scaled = [row](uint32_t percent) { return static_cast<uint16_t>(row->level * percent / 100); };
  const bool following = kFollowers.of(player).tempIds.contains(CompanionKind::Horse);
  return t_HorseData{.npcId = row->id,
                     .name = row->name,
                     .level = row->level,
                     .strength = scaled(60),
                     .agility = scaled(80),
                     .constitution = scaled(50),
                     .speed = scaled(100),
                     .attackPercent = 6,
                     .defencePercent = 8,
                     .magicAttackPercent = 5,
                     .magicDefencePercent = 7,
                     .life = scaled(1200),
                     .state = player.hasState(State::Riding) ? HorseState::Ridden
                              : following                    ? HorseState::Following
                                                             : HorseState::PutAway,
                     .stun = scaled(20),
                     .tier = static_cast<uint16_t>(std::clamp(row->level / 10, 1u, 4u)),
                     .secondsLeft = (29 * 24 + 6) * 3600 + 30 * 60};
}

void setFollower(Player& owner, int kind, uint32_t npcId) {
  auto& tempIds = kFollowers.of(owner).tempIds;
  // The former NPC goes before the check for id 0, which is how 0 removes a follower.
  if (const auto former = tempIds.extract(kind)) removeNpc(owner.world, former.mapped());
  if (npcId == 0) return;
  const int side = kind == CompanionKind::Horse ? -1 : 1;
  Npc& follower = spawnNpc(owner.world, npcId, owner.map, {owner.cell.x + side, owner.cell.y + 1});
  follower.pet = t_MapPetData{.tempId = follower.id, .ownerId = owner.id, .kind = static_cast<uint8_t>(kind)};
  tempIds[kind] = follower.id;
}

}  // namespace realm
