#pragma once
#include "sandbox/realm/World.h"

namespace realm {

// A line from the system in the player's chat.
void systemLine(Player&, std::string_view text);
// The same about what the player has gained. It only passes in the small chat.
void gainLine(Player&, std::string_view text);
// A line of the system, also shown in the middle of the screen, above open windows.
void notice(Player&, std::string_view text);
// The same for a character of that name, who gets it at the next entry if it isn't in the game.
void notice(World&, const std::string& name, const std::string& text);
// A notice in red. Returns false, for `return refuse(player, "...")`.
bool refuse(Player&, std::string_view text);

}  // namespace realm
