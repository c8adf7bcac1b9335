/*
 * Chooses a picture reader by the file's first bytes. TGA has no mark at its start, so it comes
 * last and its reader has to judge the header itself. The size checks that readers make before
 * they allocate are here too.
 */
#include "engine/backend/image/Decode.h"

#include <cstring>

#include "engine/picture/CoveringPicture.h"

namespace engine {

constexpr std::string_view kJpeg = "\xff\xd8";

std::optional<Pixels> decodePicture(Bytes file) {
  const auto begins = [&](std::string_view mark) { return textOf(file).starts_with(mark); };
  if (begins("\x89PNG")) return image::decodePng(file);
  if (begins(kJpeg)) return image::decodeJpeg(file);
  if (begins("PKM ")) return image::decodeEtc1(file);
  return image::decodeTga(file);
}

// Only the JPEG reader can use the place to decode at a smaller size; other kinds come out whole.
std::optional<Pixels> decodeCovering(Bytes file, Size place) {
  return textOf(file).starts_with(kJpeg) ? image::decodeJpeg(file, place) : decodePicture(file);
}

std::optional<Size> readPngSize(Bytes file) {
  // The signature, the length 13 of the first chunk and its name. The explicit 16 is needed
  // because the text contains zero bytes.
  constexpr std::string_view kStart("\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16);
  constexpr size_t kDepth = 24, kColorType = 25;
  if (file.size() <= kColorType || !textOf(file).starts_with(kStart)) return std::nullopt;
  const auto number = [&](size_t at) {
    // A value of 2^31 or more turns negative, which `fits` rejects.
    return static_cast<int>(uint32_t{file[at]} << 24 | file[at + 1] << 16 | file[at + 2] << 8 | file[at + 3]);
  };
  const int width = number(16), height = number(20);
  constexpr int kChannels[] = {1, 1, 3, 1, 2, 1, 4, 1};  // by color type
  // The mask keeps an unknown color type inside the table. Type 6 at depth 8 gives 4 * 8 = 32
  // bits.
  const int64_t bits = int64_t{file[kDepth]} * kChannels[file[kColorType] & 7];
  if (!image::fits(width, height) || !image::canHold(file.size(), int64_t{width} * height * bits / 8))
    return std::nullopt;
  return Size{static_cast<float>(width), static_cast<float>(height)};
}

namespace image {

bool fits(int64_t width, int64_t height) {
  return width > 0 && height > 0 && width <= kMaxPictureSide && height <= kMaxPictureSide;
}

// 1000 bytes can hold up to 1,032,000: enough for 500 × 500 pixels of 4 bytes, but not for 600 ×
// 600.
bool canHold(size_t packed, int64_t bytes) {
  constexpr int64_t kMostPacked = 1032;  // deflate's maximum compression ratio
  return static_cast<int64_t>(packed) * kMostPacked >= bytes;
}

}  // namespace image
}  // namespace engine
