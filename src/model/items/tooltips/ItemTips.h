#pragma once
// The texts of tooltips. Each function clears `tips`, fills it and returns it.
#include "model/items/ItemStore.h"
#include "model/items/tooltips/CToolTips.h"
#include "res/tables/GameTables.h"

// What a caller wants besides the item's own text.
namespace TipFlag {
enum : unsigned { Price = 1, RepairCost = 2, UsageHints = 4 };
}

// Any item record. `playerItems` decides which links of a soul chain are lit; null leaves the chain out.
// A required level is green if `playerLevel` reaches it, otherwise red.
CToolTips* UpdateMyObjectToolTips(const _Object& obj, const _ObjectBase* base, CToolTips& tips,
                                  unsigned flags, const ItemStore* playerItems = nullptr,
                                  unsigned playerLevel = 0);

// An item type. The price is multiplied by `count` and by 5 for each level of `power`.
CToolTips* UpdateObjectToolTips(const _ObjectBase* base, CToolTips& tips, unsigned flags, unsigned count,
                                unsigned power, unsigned playerLevel = 0);

// An owned skill book.
CToolTips* UpdateSkillUpItemToolTips(const _Object& item, CToolTips& tips, unsigned flags);

// What a skill's tooltip needs to know of the player.
struct SkillProgress {
  uint32_t level = 0;         // learned so far
  uint32_t branchPoints = 0;  // spent in the skill's branch
};

// Nothing calls this.
// A null skill leaves `tips` as it is.
CToolTips* UpdateSkillToolTips(const _SkillBase* skill, CToolTips& tips, SkillProgress progress = {});
