/*
 * Decodes TGA files with palette, color or gray pixels, plain or run-length encoded, to RGBA. The
 * header is checked against the file's size before the pixels are allocated. Then one loop goes
 * through the pixels in file order, taking each from the file or repeating the last one, and puts
 * it where the header's row and column order says. Damage anywhere rejects the whole picture.
 */
#include <cstring>

#include "engine/backend/image/Decode.h"

namespace engine::image {
namespace {

constexpr size_t kHeaderSize = 18;
enum Kind { Palette = 1, Color = 2, Gray = 3 };
constexpr int kPacked = 8;  // added to the image type if it is run-length encoded

// The members stand in the byte order of the result, because the loop copies the struct as it is.
struct Color32 {
  uint8_t r = 0, g = 0, b = 0, a = 255;
};

// Colors are stored blue first. With 15 or 16 bits each channel has five, stretched to 0..255:
// 0x7C00 is 31 in red, thus 255. The top bit counts as alpha only if the header announces alpha
// bits.
Color32 colorOf(const uint8_t* bytes, int bits, bool alpha) {
  const auto five = [](int value) { return static_cast<uint8_t>((value & 31) * 255 / 31); };
  switch (bits) {
    case 8: return {bytes[0], bytes[0], bytes[0], 255};
    case 15:
    case 16: {
      const int v = bytes[0] | bytes[1] << 8;
      return {five(v >> 10), five(v >> 5), five(v), static_cast<uint8_t>(!alpha || v & 0x8000 ? 255 : 0)};
    }
    case 24: return {bytes[2], bytes[1], bytes[0], 255};
    default: return {bytes[2], bytes[1], bytes[0], bytes[3]};
  }
}

}  // namespace

// Ignores the header's screen origin, but respects its row and column order.
std::optional<Pixels> decodeTga(Bytes file) {
  if (file.size() < kHeaderSize) return std::nullopt;
  const auto word = [&](size_t at) { return file[at] | file[at + 1] << 8; };
  // Type 10 is Color (2) plus kPacked (8).
  const int kind = file[2] & ~kPacked, bits = file[16], paletteBits = file[7];
  const bool packed = file[2] & kPacked, fromTop = file[17] & 0x20, fromRight = file[17] & 0x10;
  const int width = word(12), height = word(14), colors = file[1] ? word(5) : 0, firstColor = word(3);
  const auto known = [](int depth) { return depth == 15 || depth == 16 || depth == 24 || depth == 32; };
  const bool sound = kind == Palette ? file[1] == 1 && (bits == 8 || bits == 16) && known(paletteBits)
                     : kind == Color ? known(bits)
                                     : kind == Gray && bits == 8;
  if (file[1] > 1 || file[2] > 11 || !sound || !fits(width, height)) return std::nullopt;

  size_t at = kHeaderSize + file[0];
  const size_t colorSize = (paletteBits + 7) / 8, paletteSize = colors * colorSize;
  // From here on `at` never exceeds the file's size, so the subtractions below can't wrap around.
  if (at + paletteSize > file.size()) return std::nullopt;
  const uint8_t* palette = file.data() + at;
  // Also skips a palette that a color picture carries but doesn't use.
  at += paletteSize;

  Pixels pixels{.width = width, .height = height, .bitsPerPixel = bits};
  const bool alpha = file[17] & 15;
  pixels.alpha = (kind == Palette ? paletteBits : bits) == 32 || (bits == 16 && alpha);
  const size_t count = static_cast<size_t>(width) * height, size = (bits + 7) / 8;
  // A run takes at least two bytes and holds at most 128 pixels.
  if (packed ? (file.size() - at) * 128 < count : file.size() - at < count * size) return std::nullopt;
  pixels.rgba.resize(count * 4);

  // Reads one stored pixel and moves on; false when the file ends or the index is outside the
  // palette.
  const auto next = [&](Color32& color) {
    if (file.size() - at < size) return false;
    const uint8_t* bytes = file.data() + at;
    at += size;
    if (kind != Palette) {
      color = colorOf(bytes, bits, alpha);
      return true;
    }
    // The stored palette begins at index firstColor: if that is 16, index 18 means its third
    // entry.
    const int index = (bits == 16 ? bytes[0] | bytes[1] << 8 : bytes[0]) - firstColor;
    if (index < 0 || index >= colors) return false;
    color = colorOf(palette + index * colorSize, paletteBits, alpha);
    return true;
  };

  int run = 0;
  bool same = false;
  Color32 color;
  for (size_t i = 0; i < count; ++i) {
    if (packed && run == 0) {
      if (at >= file.size()) return std::nullopt;
      same = file[at] & 128;
      // The low seven bits hold the length minus one: 0x83 is one color for 4 pixels, 0x02
      // announces 3 separate ones.
      run = (file[at++] & 127) + 1;
      if (same && !next(color)) return std::nullopt;
    }
    // A repeated color was already read with its packet's head; other pixels are read one by one.
    if (!(packed && same) && !next(color)) return std::nullopt;
    // Goes below 0 in a file that isn't packed, where nothing looks at it.
    --run;
    // Derived from the running index, so a run may continue into the next row.
    const size_t column = i % width, row = i / width;
    // Rows go from the bottom up unless the flag is set: in a picture of 4 × 3, the first pixel
    // goes to row 2, byte (2 * 4 + 0) * 4 = 32.
    const size_t x = fromRight ? width - 1 - column : column, y = fromTop ? row : height - 1 - row;
    std::memcpy(&pixels.rgba[(y * width + x) * 4], &color, 4);
  }
  return pixels;
}

}  // namespace engine::image
