#pragma once

inline constexpr int kHeightSine = 887;  // of the angle at which the map is seen, in 1/1024

// How many pixels above its place on the ground something at this height (map units) is drawn.
constexpr int shownHeight(int height) { return height * kHeightSine >> 10; }
constexpr int heightShownAs(int pixels) { return pixels * 1024 / kHeightSine; }
