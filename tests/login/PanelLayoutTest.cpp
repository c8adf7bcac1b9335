#include "login/PanelLayout.h"

#include <gtest/gtest.h>

namespace {

constexpr Size kScreen{1000, 600};

TEST(PanelLayout, PlacesFromEdgesAndMiddle) {
  const struct {
    const char *root, *keys;
    Vec2 at;
  } cases[] = {
      {"", R"("x": 100, "y": 20.5)", {100, 20.5f}},
      {R"("designHeight": 300,)", R"("x": 100, "y": 20)", {200, 40}},
      {R"("designHeight": 300,)", R"("x": 100, "y": 20, "alignX": "right", "alignY": "top")", {800, 560}},
      {R"("designHeight": 0,)", R"("x": -100, "y": 20, "alignX": "center", "alignY": "center")", {400, 320}},
      {"", R"("x": 100, "y": "20", "alignX": "top", "alignY": 1)", {100, 0}},
  };
  for (const auto& c : cases) {
    const auto read =
        readPanelLayout(textf(R"({%s "elements": [{"image": "a", %s}]})", c.root, c.keys), kScreen);
    ASSERT_EQ(read.size(), 1u) << c.keys;
    EXPECT_EQ(read[0].position, c.at) << c.keys;
    EXPECT_EQ(read[0].scale, 1);
    EXPECT_EQ(read[0].anchor, (Vec2{0.5f, 0.5f}));
  }
}

TEST(PanelLayout, ReadsEveryKeyAndSkipsWhatHasNoPicture) {
  const auto read = readPanelLayout(
      "\xEF\xBB\xBF"
      R"({"elements": [7, {"id": "none"}, {"id": "b", "image": "b.png", "anchorX": 0,
                                        "anchorY": 1, "scale": 0.5, "rotation": -90, "zorder": 3}]})",
      kScreen);
  ASSERT_EQ(read.size(), 1u);
  const PanelElement& one = read[0];
  EXPECT_EQ(std::tie(one.id, one.image, one.anchor, one.scale, one.rotation, one.z),
            std::make_tuple("b", "b.png", Vec2{0, 1}, 0.5f, -90.f, 3));
}

TEST(PanelLayout, ReturnsNothingForAnInvalidLayout) {
  for (const char* text :
       {"", "[]", "{}", R"({"elements": {"image": "a"}})", R"({"elements": [{"image": "a"}])"})
    EXPECT_TRUE(readPanelLayout(text, kScreen).empty()) << text;
  EXPECT_TRUE(readPanelLayout(std::string(200'000, '[') + std::string(200'000, ']'), kScreen).empty());
}

}  // namespace
