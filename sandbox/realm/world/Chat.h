#pragma once
#include "sandbox/realm/Event.h"
#include "sandbox/realm/World.h"

namespace realm::events {

// (speaker, listener, ChatType): return true if the listener belongs to the speaker's team, guild, family or
// friends, whichever that channel is.
inline constinit Hook<Player&, Player&, uint32_t> hearsChat;

}  // namespace realm::events
