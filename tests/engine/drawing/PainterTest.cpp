// What reaches the drawing backend; needs no GL.
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/picture/Queue.h"
#include "engine/test/TestApp.h"

using namespace engine;

namespace {

class PainterTest : public testing::Test {
 protected:
  // Returns the vertices that the node queues. The span points into the painter's queue, so it
  // holds only until the next call.
  std::span<const Vertex> paint(Node& node) {
    painter.begin(app().screen.visibleSize());
    node.visit(painter, {});
    return {painter.queue().vertices.data(), painter.queue().vertices.size()};
  }
  TestApp test;
  Painter painter;
};

TEST_F(PainterTest, SkipsOffScreenNodes) {
  auto* shapes = make<Shapes>();
  shapes->disc({}, 10, kWhite);
  Gauge* gauge = Gauge::create(Sprite::plain({20, 20}));
  for (Node* node : std::initializer_list<Node*>{Sprite::plain({20, 20}), shapes, gauge}) {
    // Each node reaches 10 points to every side of its position: at x = -9 one point still shows,
    // at -12 none. Likewise 612 leaves the lower edge at 602, just on the screen, and 615 puts it
    // at 605, beyond the top.
    for (const auto& [at, shows] :
         {std::pair{Vec2{-9, 50}, true}, {{-12, 50}, false}, {{50, 612}, true}, {{50, 615}, false}}) {
      node->setPosition(at);
      EXPECT_EQ(!paint(*node).empty(), shows) << at.x << ", " << at.y;
    }
  }
}

TEST_F(PainterTest, AnOverhangingFrameIsDrawnWhileItsSpriteIsOffScreen) {
  // The offset draws the frame 50 points to the right of the sprite, near x = 10 for a sprite at
  // -40. Flipped, it lies as far to the left: near -90, or near 1050 once the sprite is at 1100.
  Sprite* sprite =
      Sprite::create(Frame::create(Sprite::plain({})->frame()->texture(), {0, 0, 1, 1}, {50, 0}));
  sprite->setPosition({-40, 50});
  EXPECT_FALSE(paint(*sprite).empty());
  sprite->setFlip(true, false);
  EXPECT_TRUE(paint(*sprite).empty());
  sprite->setPosition({1100, 50});
  EXPECT_FALSE(paint(*sprite).empty());
}

// A gap of a thousandth of a point shows as a dark line across the screen when a pixel's center falls into
// it.
TEST_F(PainterTest, TilesFarOutOnAZoomedMapLeaveNoGap) {
  constexpr float kFar = 40'000;
  auto* world = make<Node>();
  for (int i = 0; i < 16; ++i)
    world->add(Sprite::plain({32, 32}), {kFar + 32.f * i, kFar + 32.f * i})->setAnchor({});
  for (int step = 0; step < 200; ++step) {
    const float zoom = 0.6f + 0.00271f * static_cast<float>(step);
    world->setScale(zoom);
    // Cancels kFar, so that the tiles land on the screen as the small difference of large numbers,
    // where floats are least exact.
    world->setPosition(Vec2{-kFar, -kFar} * zoom + Vec2{1.7f * static_cast<float>(step), 0.3f});
    const auto corners = paint(*world);
    // Four corners for each of the 16 tiles, which stay on the screen at every zoom.
    ASSERT_EQ(corners.size(), 64u);
    for (size_t next = 4; next < corners.size(); next += 4) {
      // The tiles touch only at their corners, along a diagonal. A negative overlap would be a
      // gap.
      const Vec2 overlap = corners[next - 3].at - corners[next + 2].at;  // upper right, the next lower left
      ASSERT_GE(std::min(overlap.x, overlap.y), 0) << zoom;
      ASSERT_LT(std::max(overlap.x, overlap.y), 0.001f) << zoom;
    }
  }
}

TEST_F(PainterTest, AGaugeOfZeroOverZeroIsEmpty) {
  Gauge* gauge = Gauge::create(Sprite::plain({20, 20}));
  // Percentages are kept within 0 to 100. Zero over zero gives NaN, which passes through a plain
  // clamp, so it needs its own case.
  for (const auto& [given, kept] : {std::pair{150.f, 100.f}, {-5.f, 0.f}, {std::nanf(""), 0.f}}) {
    gauge->setPercent(given);
    EXPECT_EQ(gauge->percent(), kept);
    EXPECT_EQ(paint(*gauge).empty(), kept == 0);
  }
}

TEST_F(PainterTest, SparksShowAndThenRemoveThemselves) {
  // The weak pointer doesn't keep the sparks alive, so it turns null when they have removed
  // themselves.
  const WeakPtr<Sparks> sparks = app().scenes.overlay().add(Sparks::firework(), {300, 300});
  test.run(0.5f);
  ASSERT_TRUE(sparks);
  EXPECT_FALSE(paint(*sparks.get()).empty());
  test.run(2);
  EXPECT_FALSE(sparks);
}

}  // namespace
