#pragma once
// Townspeople, monsters, things to gather, and companions.
#include <optional>

#include "protocol/MapScreen.h"
#include "res/tables/GameTables.h"
#include "sandbox/realm/Event.h"
#include "sandbox/realm/World.h"

namespace realm {

class Npc : public Figure {
 public:
  Npc(World& owner, uint32_t tempId, const _NpcBase& tableRow)
      : Figure(owner, tempId, false), row(tableRow), npcId(row.id) {}

  bool isMonster() const;
  bool isResource() const;  // can be gathered

  const _NpcBase& row;
  const uint32_t npcId;  // in the NPC table; see Ids.h
  Cell home;
  int maxHp = 0;
  bool respawns = false;
  std::optional<t_MapPetData> pet;  // makes it somebody's horse or companion
};

std::map<uint32_t, Npc>& npcsOf(World&);  // by temporary id
Npc* findNpc(World&, uint32_t tempId);
Npc* findNpcOfKind(World&, uint32_t npcId);  // the first one with that table id

// The map and cell where NPCs of that table id first appear. Throws if they appear nowhere.
std::pair<std::string, Cell> homeOf(World&, uint32_t npcId);

// Clients see the change at the next tick.
Npc& spawnNpc(World&, uint32_t npcId, const std::string& map, Cell);
void removeNpc(World&, uint32_t tempId);

// Walks one cell, if a free one lies in about that direction.
bool stepTowards(Npc&, Cell goal);
inline constexpr std::chrono::milliseconds kStepTime{640};
inline constexpr std::chrono::milliseconds kFollowerStepTime = kStepTime / 2;  // of horses and companions
std::chrono::milliseconds stepTimeOf(const Npc&);

// Sends the NPC to one client, again if its states for that player have changed.
void sendNpc(Player& viewer, const Npc&);
t_MapNpcDataPos fullRecordOf(Player& viewer, const Npc&);

namespace events {
// Adds the states that only this viewer sees, such as quest marks.
inline constinit Event<Player& /*viewer*/, const Npc&, std::vector<uint16_t>& /*states*/> describingNpc;
}  // namespace events

}  // namespace realm
