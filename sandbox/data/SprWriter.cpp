#include "sandbox/data/SprWriter.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <map>

#include "core/packs/SprFile.h"
#include "sandbox/data/Writing.h"

namespace {

using Colour = std::array<uint8_t, 3>;

struct Use {
  int64_t pixels = 0;
  int distance = 3 * 256 * 256;  // squared, from the nearest colour of the palette
  uint8_t index = 0;             // of that palette color
};

Colour colourAt(const engine::Pixels& picture, size_t at) {
  return {picture.rgba[at], picture.rgba[at + 1], picture.rgba[at + 2]};
}

// Repeatedly adds the color that the palette represents worst.
std::vector<uint8_t> choosePalette(std::map<Colour, Use>& colours) {
  std::vector<uint8_t> palette;
  for (size_t index = 0; index < kSprMostColors; ++index) {
    const Colour chosen = std::max_element(colours.begin(), colours.end(), [](const auto& a, const auto& b) {
                            return a.second.pixels * a.second.distance < b.second.pixels * b.second.distance;
                          })->first;
    writing::append(palette, chosen);
    for (auto& [colour, use] : colours) {
      int distance = 0;
      for (size_t i = 0; i < 3; ++i) distance += (colour[i] - chosen[i]) * (colour[i] - chosen[i]);
      if (distance < use.distance) use = {use.pixels, distance, static_cast<uint8_t>(index)};
    }
  }
  return palette;
}

// Each run has a pixel count, an alpha, and the pixels' colors unless they are transparent.
std::vector<uint8_t> runsOf(const engine::Pixels& picture, const std::map<Colour, Use>& colours) {
  std::vector<uint8_t> runs;
  const size_t row = 4 * static_cast<size_t>(picture.width);
  for (size_t at = 0; at < picture.rgba.size();) {
    const uint8_t alpha = picture.rgba[at + 3];
    const size_t count = runs.size();
    writing::putEach(runs, 1, 0, alpha);
    do {
      if (alpha) runs.push_back(colours.at(colourAt(picture, at)).index);
      at += 4;
    } while (++runs[count] < 255 && at % row != 0 && picture.rgba[at + 3] == alpha);
  }
  return runs;
}

}  // namespace

std::vector<uint8_t> sprOf(const engine::Pixels& picture) {
  std::map<Colour, Use> colours;
  for (size_t at = 0; at < picture.rgba.size(); at += 4)
    colours[colourAt(picture, at)].pixels += picture.rgba[at + 3] != 0;
  const std::vector<uint8_t> palette = choosePalette(colours), runs = runsOf(picture, colours);

  const SprHeader header{.signature = {'S', 'P', 'R'},
                         .width = static_cast<uint16_t>(picture.width),
                         .height = static_cast<uint16_t>(picture.height),
                         .frames = 1,
                         .colors = kSprMostColors,
                         .directions = 1};
  std::vector<uint8_t> file(sizeof header);
  std::memcpy(file.data(), &header, sizeof header);
  writing::append(file, palette);
  writing::putEach(file, 4, 0, sizeof(SprFrame) + runs.size());
  writing::putEach(file, 2, picture.width, picture.height, 0, 0);
  writing::append(file, runs);
  return file;
}
