#pragma once
#include "sandbox/realm/World.h"

namespace realm {

// A line from the system in the player's chat.
void systemLine(Player&, std::string_view text);
// The same, also shown in the middle of the screen, above open windows.
void notice(Player&, std::string_view text);
// A notice in red. Returns false, for `return refuse(player, "...")`.
bool refuse(Player&, std::string_view text);

}  // namespace realm
