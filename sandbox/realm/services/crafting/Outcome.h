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

}  // namespace realm
