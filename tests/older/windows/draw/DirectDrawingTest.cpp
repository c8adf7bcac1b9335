/*
 * Checks the arithmetic that puts sprite frames and map points on the screen. Made-up frames go
 * through placeFrame, and screenPoint gets one point after the view is set in SubWorld.
 */
#include "older/windows/draw/DirectDrawing.h"

#include "older/windows/OlderWindowTest.h"
#include "older/windows/draw/SpriteFrames.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Globals.h"

namespace {

struct DirectDrawingTest : OlderWindowTest {
  static SpriteFrame frame(uint16_t width, uint16_t centerX, uint16_t centerY) {
    SpriteFrame made;
    made.texture =
        Texture::create({.width = 10, .height = 20, .bitsPerPixel = 32, .rgba = std::vector<uint8_t>(800)});
    made.info = {
        .width = width, .height = 300, .centerX = centerX, .centerY = centerY, .offsetX = 3, .offsetY = 4};
    return made;
  }
};

// With no flags the frame's offset is added: 500 + 3 and 500 + 4. Centering also subtracts the
// center: 500 - 20 + 3 = 483 and 500 - 30 + 4 = 474. The wide frame without a center moves by 160
// and 192 instead, but only if hasDefaultCenter is true.
TEST_F(DirectDrawingTest, PlacesFramesByTheirSprite) {
  constexpr int kCentered = KRUImage::kCentered, kBare = KRUImage::kWithoutOffset;
  const struct {
    uint16_t width, centerX, centerY;
    int flags;
    bool hasDefaultCenter;
    int left, top;
  } cases[] = {
      {100, 0, 0, 0, true, 503, 504},
      {100, 0, 0, kBare, true, 500, 500},
      {100, 20, 30, kCentered, true, 483, 474},
      {200, 0, 0, kCentered | kBare, true, 340, 308},  // a wide sprite without a center
      {200, 0, 0, kCentered | kBare, false, 500, 500},
  };
  for (const auto& c : cases) {
    const PlacedFrame placed =
        placeFrame(frame(c.width, c.centerX, c.centerY), {500, 500, 0}, c.flags, true, c.hasDefaultCenter);
    EXPECT_EQ(placed.left, c.left);
    EXPECT_EQ(placed.top, c.top);
  }
}

TEST_F(DirectDrawingTest, TurnsMapPointsIntoScreenPoints) {
  // The view must be set first, since x counts from it: 1000 - 600 = 400.
  SubWorld->m_nLookX = 600;
  SubWorld->m_nLookY = 700;
  EXPECT_EQ(screenPoint({1000, 2001, 100}), (Vec2{400, visibleSize.height - 214}));
}

}  // namespace
