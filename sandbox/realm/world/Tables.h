#pragma once
// The item, NPC, skill, hair and face tables, with the same rows that the client has.
#include "res/tables/GameTables.h"
#include "sandbox/realm/World.h"

namespace realm {

struct Tables {
  std::map<uint32_t, _ObjectBase> items;
  std::map<uint32_t, _NpcBase> npcs;
  std::map<std::pair<uint32_t, uint32_t>, _SkillBase> skills;  // by id and level
  std::vector<_HairStyle> hairStyles;
  std::vector<_HairColor> hairColors;
  std::vector<_HeadList> heads;
};

const Tables& tablesOf(World&);

// Each returns null if there is no such row.
const _ObjectBase* findItemRow(World&, uint32_t baseId);
const _NpcBase* findNpcRow(World&, uint32_t npcId);
const _SkillBase* findSkillRow(World&, uint32_t skillId, uint32_t level = 1);

}  // namespace realm
