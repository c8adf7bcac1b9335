// Text as rendered on the screen. Pictures are compared with each other, so the font's version doesn't
// matter.
#include <gtest/gtest.h>

#include <map>

#include "engine/engine.h"
#include "engine/test/TestApp.h"

namespace engine {
namespace {

class DrawnText : public testing::Test {
 protected:
  void SetUp() override { app().scenes.replace(scene); }

  // The brightness of each pixel in a square starting at (20, 20), the label's lower-left corner.
  std::vector<int> look(const std::string& text, const TextStyle& style, Vec2 at = {10, 20}) {
    scene->removeChildren();
    scene->addChild(LayerColor::create({100, 100, 100}));
    scene->add(Label::create(text, style), at)->setAnchor({});
    test.frame();
    const Pixels picture = test.picture();
    std::vector<int> seen;
    for (size_t i = 1; i < picture.rgba.size(); i += 4) seen.push_back(picture.rgba[i]);
    return seen;
  }
  static int difference(const std::vector<int>& a, const std::vector<int>& b) {
    int most = 0;
    for (size_t i = 0; i < a.size(); ++i) most = std::max(most, std::abs(a[i] - b[i]));
    return most;
  }

  TestApp test{{64, 64}, true};
  RefPtr<Scene> scene = make<Scene>();
};

// Some fonts claim to have these letters but draw the wrong ones.
TEST_F(DrawnText, DrawsEveryVietnameseLetterDistinctly) {
  const std::string_view letters =
      "aàáảãạăằắẳẵặâầấẩẫậeèéẻẽẹêềếểễệiìíỉĩịoòóỏõọôồốổỗộơờớởỡợuùúủũụưừứửữựyỳýỷỹỵdđ"
      "AÀÁẢÃẠĂẰẮẲẴẶÂẦẤẨẪẬEÈÉẺẼẸÊỀẾỂỄỆIÌÍỈĨỊOÒÓỎÕỌÔỒỐỔỖỘƠỜỚỞỠỢUÙÚỦŨỤƯỪỨỬỮỰYỲÝỶỸỴDĐ";
  for (const char* font : {"", "wqy-microhei.ttc"}) {
    std::map<std::vector<int>, std::string> known;
    for (std::string_view rest = letters; !rest.empty();) {
      std::string text;
      appendLetter(text, nextLetter(rest));
      const auto [same, isNew] = known.emplace(look(text, {.size = 12, .font = font}), text);
      EXPECT_TRUE(isNew) << text << " looks like " << same->second << " " << font;
    }
  }
}

TEST_F(DrawnText, IsEquallySharpAtAnyPosition) {
  const TextStyle style{.size = 15};
  const auto whole = look("Việt", style);
  EXPECT_EQ(look("Việt", style, {10.3f, 20.2f}), whole);
  EXPECT_GT(difference(whole, look("", style)), 130);
}

// A black outline is one glyph with its letter; other colors are drawn separately. Both must look the same.
TEST_F(DrawnText, HasTheSameBorderInEveryColor) {
  for (const uint8_t alpha : {uint8_t{255}, uint8_t{120}}) {
    const auto black = look("Hiệp", {.size = 18, .outline = 1, .outlineColor = {0, 0, 0, alpha}});
    const auto almost = look("Hiệp", {.size = 18, .outline = 1, .outlineColor = {0, 1, 0, alpha}});
    EXPECT_LE(difference(black, almost), 6);
    const int darkest = *std::min_element(black.begin(), black.end());
    EXPECT_NEAR(darkest, 100 - alpha / 2.55f, 6);
    EXPECT_GT(*std::max_element(black.begin(), black.end()), 235);
  }
}

// A letter of 4 x 6 pixels, one to the right of the pen and standing on the baseline, shown twice as large.
TEST_F(DrawnText, PutsBitmapGlyphsOnTheBaseline) {
  std::vector<uint8_t> picture(18 + 8 * 8 * 4, 255);
  const uint8_t head[18] = {0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 8, 0, 8, 0, 32, 8};
  std::copy(std::begin(head), std::end(head), picture.begin());
  app().files.write(app().files.writableFolder() + "one.tga", picture);
  app().files.write(app().files.writableFolder() + "one.fnt",
                    bytesOf("info size=10\ncommon lineHeight=10 base=8\npage id=0 file=\"one.tga\"\n"
                            "char id=49 x=2 y=1 width=4 height=6 xoffset=1 yoffset=2 xadvance=6 page=0\n"));
  const auto seen = look("1", {.size = 20, .color = {255, 0, 255}, .font = "one.fnt"});
  int left = 64, right = 0, top = 64, bottom = 0;
  for (int i = 0; i < 64 * 64; ++i) {
    if (seen[static_cast<size_t>(i)] > 50) continue;  // the tint removes all green
    left = std::min(left, i % 64), right = std::max(right, i % 64 + 1);
    top = std::min(top, i / 64), bottom = std::max(bottom, i / 64 + 1);
  }
  EXPECT_EQ((std::vector{left, right, 64 - bottom, 64 - top}), (std::vector{12, 20, 24, 36}));
}

}  // namespace
}  // namespace engine
