#pragma once

// How many pixels above its place on the ground something at this height (map units) is drawn.
constexpr int shownHeight(int height) {
  constexpr int kSine = 887;  // of the angle at which the map is seen, in 1/1024
  return height * kSine >> 10;
}
