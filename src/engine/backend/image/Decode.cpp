#include "engine/backend/image/Decode.h"

#include <cstring>

namespace engine {

std::optional<Pixels> decodePicture(Bytes file) {
  const auto begins = [&](std::string_view mark) { return textOf(file).starts_with(mark); };
  if (begins("\x89PNG")) return image::decodePng(file);
  if (begins("\xff\xd8")) return image::decodeJpeg(file);
  if (begins("PKM ")) return image::decodeEtc1(file);
  return image::decodeTga(file);
}

namespace image {

bool fits(int64_t width, int64_t height) {
  return width > 0 && height > 0 && width <= kMaxPictureSide && height <= kMaxPictureSide;
}

}  // namespace image
}  // namespace engine
