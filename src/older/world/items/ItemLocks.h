#pragma once

// Why an entry of the item list is locked; 0: it isn't. The server may send other reasons.
namespace ItemLock {
inline constexpr int kThrownAway = -1;  // by automatic play, until the server answers
inline constexpr int kGiven = 12;       // lies in the window for gifts
inline constexpr int kTaken = 13;       // lies in a window for crafting
}  // namespace ItemLock
