#pragma once

// Why an entry of the item list is locked; 0: it isn't. The server may send other reasons.
namespace ItemLock {
inline constexpr int kThrownAway = -1;  // until the server answers
inline constexpr int kGiven = 12;       // lies in the window for gifts
inline constexpr int kTaken = 13;       // lies in a window for crafting
}  // namespace ItemLock

// `KItem::LockState`: what keeps an item from being traded, thrown away and so on.
namespace ItemBinding {
inline constexpr int kNone = 0, kUntilLater = 1;  // until `KItem::LockTime`
inline constexpr int kByPlayer = -1;              // who can undo it
inline constexpr int kBySystem = -2, kForever = -3;
}  // namespace ItemBinding

int hourNow();  // YYYYMMDDHH, as `KItem::LockTime`
