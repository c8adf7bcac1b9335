#pragma once
// Pictures for tests, pages and benchmarks.
#include <algorithm>
#include <cmath>

#include "engine/engine.h"

namespace sample {

inline engine::Pixels plain(int width, int height, Color3B color) {
  engine::Pixels pixels{width, height, 32, true, {}};
  for (int i = 0; i < width * height; ++i)
    pixels.rgba.insert(pixels.rgba.end(), {color.r, color.g, color.b, 255});
  return pixels;
}

// Shaded from red to gold, with a clear border of that width.
inline engine::Pixels gem(int width, int height, int border) {
  engine::Pixels pixels = plain(width, height, {});
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      uint8_t* rgba = &pixels.rgba[static_cast<size_t>(y * width + x) * 4];
      const bool inside = std::min({x, y, width - 1 - x, height - 1 - y}) >= border;
      const int shade = 255 * (x + y) / (width + height);
      rgba[0] = static_cast<uint8_t>(200 + shade / 5);
      rgba[1] = static_cast<uint8_t>(40 + shade * 3 / 4);
      rgba[2] = 40;
      rgba[3] = inside ? 255 : 0;
    }
  }
  return pixels;
}

}  // namespace sample
