#pragma once
// Tells each client which players, NPCs and ground items come into view and leave it.
#include "sandbox/realm/World.h"

namespace realm {

// The ranges of temporary ids. Players have those below the NPCs'.
inline constexpr uint32_t kFirstNpcId = 1'000'000, kFirstGroundItemId = 50'000'000;

// Runs on every tick. Call it to have a change shown before the next message is sent.
void updateSight(World&);

}  // namespace realm
