/*
 * Decodes a picture made of run-length packed DXT tiles into RGBA pixels. A table with one record
 * per 256-pixel cell comes first, and the tile data follows it. Each tile is unpacked into a local
 * buffer, decoded in blocks of 4 by 4 pixels and copied into the picture, clipped at its edges.
 * Pixels that no block covers are left untouched, so the caller must clear the picture beforehand.
 */
#include <algorithm>
#include <cstring>

#include "res/sprites/Grp.h"
#include "res/streams/LittleEndian.h"

namespace {

constexpr int kCell = 256;
constexpr size_t kTileRecord = 12, kLargestTile = kCell * kCell;  // bytes, at one per pixel

struct Color {
  uint32_t r, g, b;
  // Its bytes are red, green, blue, alpha.
  uint32_t pixel() const { return r | g << 8 | b << 16 | 0xff000000; }
};

// Repeating the top bits in the low ones makes the full range reachable: 31 becomes 248 + 7 = 255.
Color fromWord565(uint32_t c) {
  const uint32_t r = c >> 11, g = c >> 5 & 63, b = c & 31;
  return {r << 3 | r >> 2, g << 2 | g >> 4, b << 3 | b >> 2};
}

// Weighted average, rounded down: mix<2, 3> gives two parts of `a` to one of `b`.
template <uint32_t partsOfA, uint32_t parts>
uint32_t mix(const Color& a, const Color& b) {
  const auto one = [](uint32_t x, uint32_t y) { return (x * partsOfA + y * (parts - partsOfA)) / parts; };
  return Color{one(a.r, b.r), one(a.g, b.g), one(a.b, b.b)}.pixel();
}

// The 16 pixels of a block, row by row.
void decodeBlock(const uint8_t* block, DxtFormat format, uint32_t (&pixels)[16]) {
  const bool dxt3 = format == DxtFormat::Dxt3;
  const uint8_t* colors = dxt3 ? block + 8 : block;
  const uint16_t first = word16(colors), second = word16(colors + 2);
  const Color a = fromWord565(first), b = fromWord565(second);
  // In DXT1 the order of the two colours selects the palette: if the first is not larger, the
  // third entry is their average and the fourth is transparent. DXT3 uses four colours in either
  // order.
  const bool four = dxt3 || first > second;
  const uint32_t palette[4] = {a.pixel(), b.pixel(), four ? mix<2, 3>(a, b) : mix<1, 2>(a, b),
                               four ? mix<1, 3>(a, b) : 0};
  const uint32_t indices = word32(colors + 4);
  for (int i = 0; i < 16; ++i) pixels[i] = palette[indices >> 2 * i & 3];
  if (!dxt3) return;
  const auto alphas = numberAt<uint64_t>(block);
  // Four alpha bits per pixel, scaled so that 15 becomes 255.
  for (int i = 0; i < 16; ++i)
    pixels[i] = (pixels[i] & 0xffffff) | static_cast<uint32_t>(alphas >> 4 * i & 15) * 17 << 24;
}

// Decodes the run-length encoding and returns the number of bytes produced.
size_t expand(Bytes packed, uint8_t* out, size_t size) {
  size_t at = 0, done = 0;
  while (at < packed.size() && done < size) {
    // The low seven bits are the run length minus one. With the top bit set, the next byte is
    // repeated, so 0x83 0x07 gives four sevens; otherwise that many bytes are copied.
    const uint8_t control = packed[at++];
    const size_t run = std::min<size_t>((control & 127) + 1, size - done), left = packed.size() - at;
    if (control & 128) {
      if (!left) break;
      std::memset(out + done, packed[at++], run);
      done += run;
    } else {
      const size_t there = std::min(run, left);
      std::memcpy(out + done, packed.data() + at, there);
      at += there;
      done += there;
    }
  }
  return done;
}

}  // namespace

void decodeDxtTiles(Bytes data, int width, int height, DxtFormat format, uint8_t* rgba) {
  const int columns = (width + kCell - 1) / kCell, rows = (height + kCell - 1) / kCell;
  const size_t table = kTileRecord * static_cast<size_t>(columns) * static_cast<size_t>(rows);
  if (data.size() < table) return;
  const Bytes tiles = data.subspan(table);
  const size_t blockSize = format == DxtFormat::Dxt1 ? 8 : 16;
  uint8_t blocks[kLargestTile];

  for (int cell = 0; cell < columns * rows; ++cell) {
    const uint8_t* record = data.data() + kTileRecord * static_cast<size_t>(cell);
    const uint32_t offset = word32(record);
    const int tileWidth = word16(record + 8), tileHeight = word16(record + 10);
    // The size limit also protects `blocks`: 64 * 64 blocks of 16 bytes fill it exactly. A bad
    // record skips only its own tile.
    if (tileWidth < 1 || tileWidth > kCell || tileHeight < 1 || tileHeight > kCell) continue;
    if (offset >= tiles.size()) continue;

    // With three columns, cell 5 starts at x 512 and y 256, before the record's own shift is
    // added.
    const int left = cell % columns * kCell + word16(record + 4), across = (tileWidth + 3) / 4;
    const int top = cell / columns * kCell + word16(record + 6), down = (tileHeight + 3) / 4;
    const int right = std::min(left + tileWidth, width), bottom = std::min(top + tileHeight, height);
    const size_t size = static_cast<size_t>(across) * static_cast<size_t>(down) * blockSize;
    // A truncated block stays transparent.
    const size_t whole = expand(tiles.subspan(offset), blocks, size) / blockSize;

    for (size_t i = 0; i < whole; ++i) {
      const int x = left + static_cast<int>(i) % across * 4, y = top + static_cast<int>(i) / across * 4;
      // Blocks run row by row: one beyond the right edge may be followed by visible ones, but
      // below the bottom edge none are left.
      if (x >= right) continue;
      if (y >= bottom) break;
      uint32_t pixels[16];
      decodeBlock(blocks + i * blockSize, format, pixels);
      const size_t length = static_cast<size_t>(std::min(right - x, 4)) * 4;
      for (int line = 0; line < std::min(bottom - y, 4); ++line)
        std::memcpy(
            rgba + (static_cast<size_t>(y + line) * static_cast<size_t>(width) + static_cast<size_t>(x)) * 4,
            &pixels[line * 4], length);
    }
  }
}
