#pragma once
#include <array>

struct KMagicAttrib {  // an attribute of an item, a skill or a state
  int Type = 0;        // 0: none
  std::array<int, 3> Value{};
};

namespace Attribute {  // types that mean something to the item itself; all: MAGIC_ATTRIB_STRING
inline constexpr int kWeaponMin = 28, kWeaponMax = 29, kDurability = 31, kNeedsStrength = 32,
                     kNeedsDexterity = 33, kNeedsVitality = 34, kNeedsEnergy = 35, kNeedsLevel = 36,
                     kNeedsSeries = 37, kNeedsSex = 38, kNeedsFaction = 39, kWeaponPercent = 40,
                     kIndestructible = 43, kNotFaction = 44, kNeedsSkill = 45, kNeedsRebirth = 46,
                     kNeedsCompanion = 47, kNeedsGuildMaster = 48, kNeedsCity = 49, kNotSeries = 50,
                     kAddedDamage = 121;
}
