#include <gtest/gtest.h>

#include "engine/picture/Picture.h"

namespace engine {
namespace {

// 7 × 3 pixels in two blocks. The first has two colors side by side, the second a color and a difference, one
// above the other.
const std::vector<uint8_t> kFile{'P',  'K',  'M',  ' ',  '1',  '0',  0,    0,    0,    8,    0,
                                 4,    0,    7,    0,    3,    0x1F, 0x28, 0x30, 0x1C, 0x00, 0x02,
                                 0x01, 0x00, 0x87, 0x81, 0x80, 0x27, 0x00, 0x00, 0x00, 0x00};

TEST(Etc1, DecodesBothKindsOfBlock) {
  const Pixels pixels = decodePicture(kFile).value_or(Pixels());
  ASSERT_EQ(pixels.width, 7);
  ASSERT_EQ(pixels.height, 3);
  const struct Case {
    int x, y;
    std::vector<uint8_t> rgba;
  } cases[] = {{0, 0, {19, 36, 53, 255}},
               {0, 1, {15, 32, 49, 255}},
               {2, 0, {255, 255, 183, 255}},
               {4, 0, {137, 137, 137, 255}},
               {6, 2, {128, 145, 137, 255}}};
  for (const auto& c : cases) {
    const auto pixel = pixels.rgba.begin() + ptrdiff_t{4} * (c.y * 7 + c.x);
    EXPECT_EQ(std::vector(pixel, pixel + 4), c.rgba) << c.x << ", " << c.y;
  }
}

TEST(Etc1, RefusesAFileThatLacksBlocks) { EXPECT_FALSE(decodePicture(Bytes(kFile).first(kFile.size() - 1))); }

}  // namespace
}  // namespace engine
