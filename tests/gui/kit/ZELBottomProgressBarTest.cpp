/*
 * Builds the bottom progress bar on a screen 1400 wide for all four combinations of its two
 * pictures, and checks that each part found spans the full width while a missing one stays null.
 */
#include "gui/kit/ZELBottomProgressBar.h"

#include <gtest/gtest.h>

#include "engine/test/TestApp.h"

namespace {

void addPicture(const char* name, int width, int height) {
  const size_t bytes = size_t{4} * static_cast<size_t>(width * height);
  app().pictures.add(name, engine::Pixels{width, height, 32, true, std::vector<uint8_t>(bytes)});
}

TEST(BottomProgressBar, SpansTheScreenWithThePicturesItFinds) {
  // The top follows the background's height of 30 if there is one, else the fill's 24, and falls
  // back to 20 without either.
  const struct Case {
    bool background, fill;
    float top;
  } cases[] = {{true, true, 30}, {true, false, 30}, {false, true, 24}, {false, false, 20}};
  for (const Case& c : cases) {
    const TestApp player({1400, 603.2f});
    if (c.background) addPicture("loading_di.png", 108, 30);
    if (c.fill) addPicture("loading_dijindutiao.png", 111, 24);
    const ZELBottomProgressBar bar = ZELBottomProgressBar::build(make<Node>(), 2);
    EXPECT_EQ(bar.top, c.top);
    ASSERT_EQ(bar.background != nullptr, c.background);
    ASSERT_EQ(bar.progress != nullptr, c.fill);
    for (const Node* part : std::initializer_list<Node*>{bar.background, bar.progress}) {
      if (!part) continue;
      // Both pictures, 108 and 111 wide, are cut to 100 and then stretched to 1400.
      EXPECT_EQ(part->size().width, 100) << "without its round ends";
      EXPECT_NEAR(part->box().x, 0, 0.01f);
      EXPECT_NEAR(part->box().width, 1400, 0.01f);
      EXPECT_EQ(part->box().y, -5);
      // The fill lies one above the order passed to build(), so the background cannot cover it.
      EXPECT_EQ(part->z(), part == bar.progress ? 3 : 2);
    }
    EXPECT_TRUE(!bar.progress || bar.progress->percent() == 0);
  }
}

}  // namespace
