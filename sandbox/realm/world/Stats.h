#pragma once
// A character's values, and the records that describe it to its own client and to others.
#include <array>

#include "protocol/Properties.h"
#include "sandbox/realm/Event.h"
#include "sandbox/realm/State.h"

namespace realm {

inline constexpr uint32_t kMaxLevel = 160, kAttributePointsPerLevel = 5;

enum Attribute { Constitution, Strength, Agility, Intelligence, Spirit, kAttributeCount };
inline constexpr Saved<std::array<uint16_t, kAttributeCount>> kSpentPoints{"spent-points"};

// Computed from level, attributes, worn items, skills and buffs.
struct Stats {
  std::array<int, kAttributeCount> attributes{};
  int maxHp = 0, maxMp = 0;
  int attackMin = 0, attackMax = 0, magicMin = 0, magicMax = 0, defense = 0, magicDefense = 0;
};
Stats statsOf(const Player&);

// The one in rankings and on loot. Like on most servers, it differs from the temporary one of the map.
constexpr uint32_t permanentId(uint32_t characterId) { return characterId + 1'000'000; }

t_MainUserData mainDataOf(const Player&);
t_MapUserData mapDataOf(const Player&);
CharacterFullData fullDataOf(const Player&);  // without items

// Call it after changing anything that these records show. Tells the player and the onlookers.
void characterChanged(Player&);

void setHpAndMp(Player&, int hp, int mp);  // limited to the maximum; use `hurt` of Combat.h for damage
uint32_t experienceForNextLevel(uint32_t level);
void gainExperience(Player&, uint32_t amount);
void setLevel(Player&, uint32_t level);  // grants the points of the levels gained, and heals

namespace events {
// Services fill in their own fields here, such as the guild id or the VIP points.
inline constinit Event<const Player&, Stats&> computingStats;
inline constinit Event<const Player&, t_MainUserData&> describingMainData;
inline constinit Event<const Player&, t_MapUserData&> describingMapData;
inline constinit Event<Player&> leveledUp;
}  // namespace events

}  // namespace realm
