#pragma once
#include "protocol/ItemRecord.h"
#include "protocol/MapScreen.h"
#include "sandbox/realm/World.h"

namespace realm {

struct GroundItem {
  _Object item;
  std::string map;
  Cell cell;
  uint32_t ownerId;  // the only player who may take it during the first seconds; 0: anybody
  Clock::time_point droppedAt;
};

std::map<uint32_t, GroundItem>& groundItemsOf(World&);  // by temporary id

// Lays the item on a free cell near the figure.
void dropItem(const Figure& near, const _Object&, uint32_t ownerId = 0);
t_MapObjectData recordOf(const Player& viewer, uint32_t tempId, const GroundItem&);
void sendGroundItem(Player& viewer, uint32_t tempId, const GroundItem&);

}  // namespace realm
