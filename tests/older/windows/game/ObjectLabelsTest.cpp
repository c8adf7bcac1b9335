/*
 * Checks where the names of things on the ground are put and which thing a press on a name finds.
 * Both tests draw things numbered from 1, take each name from its node in the object layer, and
 * hand the middle of that name back to the world as a point on the screen. The first has names
 * with room to be stacked, the second a heap without it.
 */
#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"

namespace {

TEST(ObjectLabelsTest, NamesOfThingsCloseTogetherAreStacked) {
  OlderGame game;
  KgameWorld& world = OlderLayer::world();
  constexpr int kLabel = 2;
  std::vector<float> heights;
  // The first two are 10 apart and would overlap; the third is far enough away to keep its height.
  for (const int x : {1000, 1010, 1300}) {
    KRUImage image;
    image.oPosition = {x, 2000, 0};
    // Numbers the things 1, 2, 3 by the heights noted so far.
    const int object = static_cast<int>(heights.size()) + 1;
    world.DrawPrimitives_obj(object, image, {255, 255, 255}, "Kim Sang dược");
    heights.push_back(world.m_pObjectLayer->child(object)->child(kLabel)->position().y);
  }
  // The second name is moved up by 15, from 30 to 45.
  EXPECT_EQ(heights, (std::vector<float>{30, 45, 30}));
  for (const int object : {1, 2, 3}) {
    const Node* const name = world.m_pObjectLayer->child(object)->child(kLabel);
    const Vec2 middle{name->size().width / 2, name->size().height / 2};
    EXPECT_EQ(world.objectNamedAt(name->toWorld(middle)), object) << "each takes a press";
  }
}

// More than fit one above the other.
TEST(ObjectLabelsTest, APressInAHeapOfNamesTakesTheOneThatCanBeRead) {
  OlderGame game;
  KgameWorld& world = OlderLayer::world();
  constexpr int kThings = 9, kLabel = 2;
  // All nine are drawn at the same place, so only the order of drawing tells them apart.
  for (int object = 1; object <= kThings; ++object) {
    KRUImage image;
    image.oPosition = {1000, 2000, 0};
    world.DrawPrimitives_obj(object, image, {255, 255, 255}, "Kim Sang dược");
  }
  const Node* const last = world.m_pObjectLayer->child(kThings)->child(kLabel);
  const Vec2 middle{last->size().width / 2, last->size().height / 2};
  EXPECT_EQ(world.objectNamedAt(last->toWorld(middle)), kThings) << "it is drawn last";
}

}  // namespace
