// ETC1 in a PKM file: a 16-byte big-endian header, then 8 bytes for each block of 4 × 4 pixels, row by row.
#include <algorithm>
#include <array>

#include "engine/backend/image/Decode.h"

namespace engine::image {
namespace {

constexpr size_t kHeaderSize = 16, kBlockSize = 8;

// What a pixel adds to its base color, by the table of its half block and the pixel's low index bit. The high
// index bit negates it.
constexpr int kModifiers[8][2] = {{2, 8},   {5, 17},  {9, 29},   {13, 42},
                                  {18, 60}, {24, 80}, {33, 106}, {47, 183}};

int bigEndian16(Bytes bytes, size_t at) { return bytes[at] << 8 | bytes[at + 1]; }

// One channel of the base color of a half block.
int baseValue(uint8_t byte, bool differential, int half) {
  if (!differential) return (half == 0 ? byte >> 4 : byte & 15) * 17;
  const int difference = (byte & 3) - (byte & 4);
  const int value = ((byte >> 3) + (half == 0 ? 0 : difference)) & 31;
  return value << 3 | value >> 2;
}

std::array<uint8_t, 4> pixelOf(Bytes block, int x, int y) {
  const bool differential = block[3] & 2, stacked = block[3] & 1;
  const int half = (stacked ? y : x) / 2, bit = x * 4 + y;
  const int table = block[3] >> (half == 0 ? 5 : 2) & 7;
  const int amount = kModifiers[table][bigEndian16(block, 6) >> bit & 1];
  const int modifier = bigEndian16(block, 4) >> bit & 1 ? -amount : amount;
  std::array<uint8_t, 4> rgba{0, 0, 0, 255};
  for (size_t channel = 0; channel < 3; ++channel)
    rgba[channel] = std::clamp(baseValue(block[channel], differential, half) + modifier, 0, 255);
  return rgba;
}

}  // namespace

std::optional<Pixels> decodeEtc1(Bytes file) {
  if (file.size() < kHeaderSize || !textOf(file).starts_with("PKM 10") || bigEndian16(file, 6) != 0)
    return std::nullopt;
  const int width = bigEndian16(file, 12), height = bigEndian16(file, 14);
  const size_t columns = (width + 3) / 4, rows = (height + 3) / 4;
  if (!fits(width, height) || file.size() - kHeaderSize < columns * rows * kBlockSize) return std::nullopt;

  Pixels pixels{.width = width, .height = height, .bitsPerPixel = 24};
  pixels.rgba.reserve(size_t{4} * width * height);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      const Bytes block = file.subspan(kHeaderSize + (y / 4 * columns + x / 4) * kBlockSize, kBlockSize);
      for (const uint8_t value : pixelOf(block, x % 4, y % 4)) pixels.rgba.push_back(value);
    }
  return pixels;
}

}  // namespace engine::image
