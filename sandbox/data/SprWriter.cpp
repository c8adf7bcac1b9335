/*
 * Encodes the steps of a sprite with one palette shared by all of them. A first pass counts how
 * often each visible color occurs; choosePalette() then picks the palette and leaves in every
 * Color the index of its nearest entry. The second pass can thus turn pixels into indices by a
 * mere lookup, rounds their alpha and hands both to sprRuns().
 */
#include "sandbox/data/SprWriter.h"

#include <algorithm>
#include <array>
#include <climits>
#include <unordered_map>

#include "sandbox/data/OldPackWriter.h"

namespace {

constexpr int kRefinements = 3;

struct Color {
  std::array<int, 3> rgb;
  int64_t pixels = 0;
  int distance = INT_MAX;  // squared, from the nearest color of the palette
  uint8_t index = 0;       // of that palette color
};

using Palette = std::vector<std::array<int, 3>>;

uint32_t keyAt(const engine::Pixels& picture, size_t at) {
  return picture.rgba[at] << 16 | picture.rgba[at + 1] << 8 | picture.rgba[at + 2];
}

// On a tie the earlier palette color stays.
void compare(Color& color, const std::array<int, 3>& chosen, size_t index) {
  int distance = 0;
  for (size_t i = 0; i < 3; ++i) distance += (color.rgb[i] - chosen[i]) * (color.rgb[i] - chosen[i]);
  if (distance < color.distance) color.distance = distance, color.index = static_cast<uint8_t>(index);
}

// Moves each palette color to the mean of the pixels that it stands for.
void refine(std::vector<Color>& colors, Palette& palette) {
  // Red, green and blue sums, weighted by pixels, and then the number of pixels.
  std::vector<std::array<int64_t, 4>> sums(palette.size());
  for (const Color& color : colors) {
    for (size_t i = 0; i < 3; ++i) sums[color.index][i] += color.pixels * color.rgb[i];
    sums[color.index][3] += color.pixels;
  }
  // A palette color that stands for no pixels keeps its value. Adding half the divisor rounds to
  // the nearest: a sum of 7 over 2 pixels gives (7 + 1) / 2 = 4.
  for (size_t index = 0; index < palette.size(); ++index)
    for (size_t i = 0; i < 3 && sums[index][3]; ++i)
      palette[index][i] = static_cast<int>((sums[index][i] + sums[index][3] / 2) / sums[index][3]);
  // The palette has moved, so distances to its old colors must not compete with the new ones.
  for (Color& color : colors) {
    color.distance = INT_MAX;
    for (size_t index = 0; index < palette.size(); ++index) compare(color, palette[index], index);
  }
}

// Repeatedly adds the color that the palette represents worst, then refines the result.
Palette choosePalette(std::vector<Color>& colors) {
  Palette palette;
  const auto error = [](const Color& color) { return static_cast<double>(color.pixels) * color.distance; };
  while (palette.size() < std::min(kSprMostColors, colors.size())) {
    // In the first round every distance is INT_MAX, so the most frequent color is taken.
    const auto worst = std::ranges::max_element(colors, {}, error);
    if (worst->distance == 0) break;
    palette.push_back(worst->rgb);
    const auto chosen = worst->rgb;
    for (Color& color : colors) compare(color, chosen, palette.size() - 1);
  }
  // If every color got its own place, the match is exact and there is nothing to refine.
  if (colors.size() > palette.size())
    for (int i = 0; i < kRefinements; ++i) refine(colors, palette);
  return palette;
}

}  // namespace

std::string sprOf(const SprDrawing& drawing) {
  std::unordered_map<uint32_t, size_t> places;
  std::vector<Color> colors;
  for (const SprStep& step : drawing.steps) {
    for (size_t at = 0; at < step.picture.rgba.size(); at += 4) {
      if (step.picture.rgba[at + 3] == 0) continue;
      const uint32_t key = keyAt(step.picture, at);
      const auto [place, isNew] = places.try_emplace(key, colors.size());
      if (isNew)
        colors.push_back(
            {{static_cast<int>(key >> 16), static_cast<int>(key >> 8 & 255), static_cast<int>(key & 255)}});
      ++colors[place->second].pixels;
    }
  }
  std::string palette;
  // Must run before the loop below, which reads the indices that it sets in `colors`.
  for (const auto& color : choosePalette(colors))
    for (const int part : color) palette += static_cast<char>(part);

  std::vector<SprPicture> pictures;
  for (const SprStep& step : drawing.steps) {
    std::string indices, alphas;
    for (size_t at = 0; at < step.picture.rgba.size(); at += 4) {
      // Rounds to the nearest multiple of 17: 200 becomes 204, and 1 to 8 become 0. Such faint
      // pixels then take index 0, like the empty ones, which got no place in `colors` and must not
      // be looked up.
      const int alpha = (step.picture.rgba[at + 3] + 8) / 17 * 17;  // 16 levels make longer runs
      alphas += static_cast<char>(alpha);
      indices += static_cast<char>(alpha ? colors[places.at(keyAt(step.picture, at))].index : 0);
    }
    pictures.push_back({static_cast<uint16_t>(step.picture.width), static_cast<uint16_t>(step.picture.height),
                        static_cast<uint16_t>(step.left), static_cast<uint16_t>(step.top),
                        sprRuns(indices, alphas)});
  }
  SprHeader header = sprHeader(static_cast<uint16_t>(drawing.width), static_cast<uint16_t>(drawing.height));
  header.centerX = static_cast<uint16_t>(drawing.centerX);
  header.centerY = static_cast<uint16_t>(drawing.centerY);
  header.directions = static_cast<uint16_t>(drawing.directions);
  header.interval = static_cast<uint16_t>(drawing.interval);
  return sprFile(header, palette, pictures);
}
