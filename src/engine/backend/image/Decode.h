#pragma once
// The readers behind decodePicture. None allocates more pixels than a texture can have.
#include "engine/picture/Picture.h"

namespace engine::image {

std::optional<Pixels> decodePng(Bytes);
// See decodeCovering.
std::optional<Pixels> decodeJpeg(Bytes, Size place = {kMaxPictureSide, kMaxPictureSide});
std::optional<Pixels> decodeTga(Bytes);
std::optional<Pixels> decodeEtc1(Bytes);  // in a PKM file

bool fits(int64_t width, int64_t height);    // in a texture
bool canHold(size_t packed, int64_t bytes);  // whether a PNG of that size can have so many bytes of pixels

std::vector<uint8_t> encodePng(const Pixels&);

}  // namespace engine::image
