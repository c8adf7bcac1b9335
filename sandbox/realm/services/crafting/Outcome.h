#pragma once
// What the crafting services share.
#include "protocol/Crafting.h"
#include "sandbox/realm/world/Items.h"

namespace realm {

// Every request needs a result, also a refused one: the client's window waits for it.
inline void sendMakeResult(Player& player, MakeKind kind, MakeResult result, std::string_view text = "") {
  player.send(stResponsePropertyUserCmd{.kind = kind, .result = result, .text = fixedText<256>(text)});
}

// In a frozen world everything succeeds.
inline bool isLucky(World& world, int percent) { return world.isFrozen || world.random(1, 100) <= percent; }

// Raises attack and defense, each by at least 1.
inline void strengthen(_Object& gear, uint32_t percent) {
  const auto raised = [&](uint32_t value) {
    return value == 0 ? 0 : value + std::max(value * percent / 100, 1u);
  };
  gear.pAtkMin = raised(gear.pAtkMin);
  gear.pAtkMax = raised(gear.pAtkMax);
  gear.mAtkMin = raised(gear.mAtkMin);
  gear.mAtkMax = raised(gear.mAtkMax);
  gear.pDef = raised(gear.pDef);
  gear.mDef = raised(gear.mDef);
}

}  // namespace realm
