#pragma once

// The task values of the player's meridians: the lowest byte is the state, the next one the level.
inline constexpr int kMeridians = 8, kFirstMeridianTask = 3501;
