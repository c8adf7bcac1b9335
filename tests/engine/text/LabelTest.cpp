/*
 * Checks how labels measure, wrap, shrink and draw text, also with broken UTF-8, missing fonts or
 * a full glyph cache. Most sizes are compared with those of other labels, so few numbers depend on
 * the font. widthOf() measures through a whole Label, while rowsOf() calls lettersOf() and
 * breakRows() itself to see where rows end. Both serve tests that have created a TestApp first.
 */
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/picture/Letters.h"
#include "engine/test/TestApp.h"

namespace engine {
namespace {

float widthOf(const std::string& text, const TextStyle& style = {}) {
  return Label::create(text, style)->size().width;
}

// The rows of a text, without the spaces at which it wraps.
std::vector<std::string> rowsOf(const std::string& text, float width) {
  const auto letters = lettersOf(text, *app().fonts.find(""), 16);
  std::vector<std::string> all;
  for (const Row& row : breakRows(letters, width).rows) {
    // Added before the letters, so that an empty row still appears as an empty string.
    all.emplace_back();
    for (size_t i = row.begin; i < row.end; ++i) appendLetter(all.back(), letters[i].code);
  }
  return all;
}

TEST(Label, IsAsWideAsItsLettersAndAsHighAsItsRows) {
  const TestApp test;
  EXPECT_FLOAT_EQ(widthOf("Bạn ơi"), widthOf("Bạn") + widthOf(" ") + widthOf("ơi"));
  EXPECT_FLOAT_EQ(widthOf(" a "), widthOf("a") + 2 * widthOf(" "));
  // Exactly twice the default width, so the outline must add nothing.
  EXPECT_FLOAT_EQ(widthOf("Nguyễn", {.size = 32, .outline = 2}), 2 * widthOf("Nguyễn"));
  const Size empty = Label::create("")->size();
  EXPECT_EQ(empty.width, 0);
  EXPECT_GT(empty.height, 16);
  // Accents, Chinese characters and emoji mustn't make a row higher, or lines would jump as the
  // text changes.
  for (const char* text : {"a", "Ậ", "中文", "😀"})
    EXPECT_EQ(Label::create(text)->size().height, empty.height) << text;
  // The last line break opens a third row, although nothing follows it.
  EXPECT_FLOAT_EQ(Label::create("a\nb\n")->size().height, 3 * empty.height);
}

TEST(Label, TakesAccentsInAnyForm) {
  const TestApp test;
  // Accents may come in either order: a dot below and a circumflex make the same letter as a
  // circumflex and a dot below. A mark without a letter before it, or without a combined form,
  // stays separate. The soft hyphen, the zero-width space and the carriage return vanish.
  const struct {
    const char *text, *shown;
  } cases[] = {{"Vie\u0323\u0302t", "Việt"}, {"Vie\u0302\u0323t", "Việt"}, {"o\u031B\u0300", "ờ"},
               {"o\u0300\u031B", "ờ"},       {"U\u031B\u0303", "Ữ"},       {"A\u0306\u0301", "Ắ"},
               {"\u0301a", "\u0301a"},       {"x\u0309", "x\u0309"},       {"đ\u00ADi\u200B\r", "đi"}};
  for (const auto& c : cases) {
    std::string shown;
    for (const Letter& letter : lettersOf(c.text, *app().fonts.find(""), 16))
      appendLetter(shown, letter.code);
    EXPECT_EQ(shown, c.shown) << c.text;
  }
}

TEST(Label, WrapsAtBlanksElseBetweenLetters) {
  const TestApp test;
  using Rows = std::vector<std::string>;
  // Exactly the width of the first two words, so the blanks at which a row wraps mustn't count,
  // whether there is one or three.
  const float two = widthOf("Xin chào");
  EXPECT_EQ(rowsOf("Xin chào bạn", two), (Rows{"Xin chào", "bạn"}));
  EXPECT_EQ(rowsOf("Xin chào   bạn", two), (Rows{"Xin chào", "bạn"}));
  EXPECT_EQ(rowsOf("Xin chào\n\nbạn", two), (Rows{"Xin chào", "", "bạn"}));
  // A word wider than a row first moves to a row of its own and is split there: three W fit, the
  // fourth goes on below.
  EXPECT_EQ(rowsOf("i WWWW", widthOf("WWW")), (Rows{"i", "WWW", "W"}));
  EXPECT_EQ(rowsOf("i WWW", widthOf("WWW") - 1), (Rows{"i", "WW", "W"}));
  // Each row takes at least one letter, even if that is too wide; otherwise wrapping would make no
  // progress.
  EXPECT_EQ(rowsOf("abc", 0.1f), (Rows{"a", "b", "c"}));
  EXPECT_EQ(rowsOf("", 10), (Rows{""}));

  Label* label = Label::create("Xin chào bạn");
  label->setArea({two, 0});
  EXPECT_EQ(label->rows(), 2);
  EXPECT_FLOAT_EQ(label->size().width, two);
  EXPECT_FLOAT_EQ(label->textSize().width, two);
}

TEST(Label, ShrinksUntilItFitsAndNeverGrows) {
  const TestApp test;
  Label* label = Label::create("Thuộc tính nhân vật", {.size = 20});
  const Size natural = label->size();
  label->setShrink(true);
  label->setArea({natural.width * 2, 100});
  EXPECT_EQ(label->textSize(), natural);
  label->setArea({natural.width / 2, natural.height});
  // The upper bound leaves room for rounding, the lower one catches a text that shrinks more than
  // it needs to.
  EXPECT_LE(label->textSize().width, natural.width / 2 + 0.02f);
  EXPECT_GT(label->textSize().width, natural.width / 2 - 2);
  EXPECT_EQ(label->rows(), 1);
  label->setArea({natural.width * 0.7f, natural.height * 2});  // two rows fit without shrinking
  EXPECT_FLOAT_EQ(label->textSize().height, natural.height * 2);
  label->setText("Thuộctínhnhânvật");  // a long word shrinks instead of being split
  EXPECT_EQ(label->rows(), 1);
}

TEST(Label, NeverFailsWithoutItsFont) {
  const TestApp test;
  Label* label = Label::create("Núi Mây", {.font = "fonts/none.ttf"});
  // The text is shown in the default font instead, and setStyle() returns false to tell that the
  // wanted one is missing.
  EXPECT_FLOAT_EQ(label->size().width, widthOf("Núi Mây"));
  EXPECT_FALSE(label->setStyle({.font = "fonts/none.ttf"}));
  EXPECT_TRUE(label->setStyle({.font = "fonts/Roboto.ttf"}));
  EXPECT_TRUE(label->setStyle({}));
  // Bytes that never occur in UTF-8, a letter cut short, control characters and the highest code
  // point, U+10FFFF.
  for (const char* text : {"\xFF\xFE", "a\xE1\xBA", "\x01\x02", "\xF4\x8F\xBF\xBF"})
    EXPECT_EQ(Label::create(text)->rows(), 1);
  EXPECT_FLOAT_EQ(widthOf("a\xFF"), widthOf("a?"));
  EXPECT_FLOAT_EQ(widthOf("a\xE1\xBA"), widthOf("a"));  // cut at the end
}

TEST(Label, DecodesOldTextsInOnePlace) {
  const TestApp test;
  // Gives the same answer for any text, so the widths show when it is asked: for the invalid byte
  // in the first text, but not for the second, which is valid UTF-8.
  app().repairText = [](std::string_view) { return std::string("chào"); };
  EXPECT_FLOAT_EQ(widthOf("ch\xB5o"), widthOf("chào"));
  EXPECT_FLOAT_EQ(widthOf("là gì?"), widthOf("là") + widthOf(" gì?"));
}

// The glyph cache is bounded: when it is full, the glyphs on screen are rendered again.
TEST(Label, SurvivesAFullGlyphCache) {
  TestApp test;
  auto* scene = make<Scene>();
  app().scenes.replace(scene);
  scene->add(Label::create("Việt", {.outline = 1, .underline = true}), {100, 100});
  Label* large = scene->add(Label::create("", {.size = 190}), {500, 300});
  test.frame();
  const int generation = app().fonts.generation();
  // Shows ten new characters per frame until the generation changes, that is, until the cache was
  // full. The assertion ends the loop after at most 410 frames if that never happens.
  for (char32_t letter = 0x4E00; app().fonts.generation() == generation; letter += 10) {
    ASSERT_LT(letter, 0x5E00u);
    std::string text;
    for (char32_t i = 0; i < 10; ++i) appendLetter(text, letter + i);
    large->setText(text);
    test.frame();
  }
  test.frame();
  // One more would mean that the last frame filled the cache again, although its text hadn't
  // changed.
  EXPECT_EQ(app().fonts.generation(), generation + 1);
}

// A bitmap font, 10 pixels high, is scaled to the requested size. Missing glyphs come from fallback fonts.
TEST(Label, ScalesBitmapFonts) {
  TestApp test;
  app().files.write(app().files.writableFolder() + "fonts/number.fnt",
                    bytesOf("info face=\"Number One\" size=10 bold=0\n"
                            "common lineHeight=12 base=9 scaleW=32 scaleH=16 pages=1\n"
                            "page id=0 file=\"number.tga\"\n"
                            "char id=49 x=0 y=0 width=6 height=9 xoffset=0 yoffset=0 xadvance=7 page=0\n"
                            "char id=50 x=8 y=0 width=6 height=9 xoffset=0 yoffset=0 xadvance=8 page=0\n"
                            "kerning first=49 second=50 amount=-1\n"));
  // 18 bytes of header, then 32 x 16 white pixels of four bytes.
  std::vector<uint8_t> picture(18 + 32 * 16 * 4, 255);
  const uint8_t head[18] = {0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 32, 0, 16, 0, 32, 8};
  std::copy(std::begin(head), std::end(head), picture.begin());
  const TextStyle style{.size = 20, .font = "fonts/number.fnt"};
  EXPECT_FALSE(Label::create("")->setStyle(style));  // without its picture the font counts as missing
  app().files.write(app().files.writableFolder() + "fonts/number.tga", picture);
  test.run(1.1f);  // the lookup is retried after a while
  Label* label = Label::create("1212");
  EXPECT_TRUE(label->setStyle(style));
  // The font's size of 10 is doubled. The advances 7, 8, 7 and 8 make 30, less 1 for each of the
  // two pairs "12", so 28, shown as 56. The pair "21" has no kerning. The height is twice the
  // lineHeight of 12.
  EXPECT_EQ(label->size(), (Size{2 * (7 + 8 + 7 + 8 - 2), 24}));
  label->setText("1ệ");
  // Twice the advance of 7 for the digit, then a fallback letter at the same size of 20.
  EXPECT_FLOAT_EQ(label->size().width, 14 + widthOf("ệ", {.size = 20}));
}

}  // namespace
}  // namespace engine
