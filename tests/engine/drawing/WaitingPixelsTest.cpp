/*
 * Checks that WaitingPixels gives back what it was given, with and without runs of equal pixels,
 * and that the pixels can be changed while they wait.
 */
#include "engine/backend/gl/WaitingPixels.h"

#include <gtest/gtest.h>

namespace engine::gl {
namespace {

Pixels columnOf(const std::string& colors) {  // a pixel for each letter
  Pixels pixels{1, static_cast<int>(colors.size()), 32, true, {}};
  for (const char color : colors)
    pixels.rgba.insert(pixels.rgba.end(), {static_cast<uint8_t>(color), 2, 3, 4});
  return pixels;
}

TEST(WaitingPixels, GivesEveryPixelBack) {
  for (const std::string colors : {"a", "aaaaaaaaa", "abcd", "aaaaabccddddde", "abbbbbbbbba", "aabbbcccc"}) {
    WaitingPixels waiting(columnOf(colors));
    const Pixels back = waiting.take();
    EXPECT_EQ(back.height, static_cast<int>(colors.size()));
    EXPECT_EQ(back.rgba, columnOf(colors).rgba) << colors;
    // take() hands the pixels over, so a second call finds none.
    EXPECT_TRUE(waiting.take().rgba.empty());
  }
}

TEST(WaitingPixels, CanBeChanged) {
  WaitingPixels waiting(columnOf("aaaaaaaa"));
  // Bytes 4 and 8 begin the second and third pixels. The second change must keep the first.
  waiting.change().rgba[4] = 'b';
  waiting.change().rgba[8] = 'c';
  EXPECT_EQ(waiting.take().rgba, columnOf("abcaaaaa").rgba);
}

}  // namespace
}  // namespace engine::gl
