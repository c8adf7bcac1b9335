/*
 * Takes encoded text through its stages: tags become control bytes, filters take controls out
 * again, and the result is measured, wrapped and cut. Controls 2, 4 and 6 have data behind them,
 * three color bytes or a picture index of two, which must be skipped as a unit, and no cut may
 * split a letter in UTF-8 or GB2312. Widths are counted in cells, one for a Latin letter and two
 * for a Chinese one, while positions and capacities are bytes. The language and the picture sink
 * are globals, so the tests that set them also reset them.
 */
#include "core/text/EncodedText.h"

#include <gtest/gtest.h>

#include "core/text/TextColor.h"
#include "core/text/Translate.h"
#include "core/unused/BitHelpers.h"

namespace {

using namespace std::string_literals;

using InPlace = int (*)(char*, int);

// The change works in the buffer and returns the new length; what lies behind that length is cut
// off and not compared.
std::string with(InPlace change, std::string text) {
  text.resize(change(text.data(), static_cast<int>(text.size())));
  return text;
}

int count(const std::string& text, int lineWidth, int* widest = nullptr, int skip = 0, int most = 0,
          bool noPictureLines = false) {
  int width = -1;
  const int lines = TGetEncodedTextLineCount(text.data(), static_cast<int>(text.size()), lineWidth, width, 16,
                                             skip, most, noPictureLines);
  if (widest) *widest = width;
  return lines;
}

// The text as its display lines, with "|" between them.
std::string wrapped(const std::string& text, int lineWidth) {
  std::string result;
  const int size = static_cast<int>(text.size());
  for (int line = 1, before = 0; before < size; ++line) {
    const int end = TGetEncodeStringLineHeadPos(text.data(), size, line, lineWidth, 16);
    // Without progress the loop would never end.
    if (end <= before) return "stuck";
    if (before > 0) result += '|';
    result += text.substr(before, end - before);
    before = end;
  }
  return result;
}

TEST(EncodedText, EncodingRemovesTagsAndKeepsLetters) {
  // Literals are split after an escape such as \x03, which would otherwise take the following a as
  // a hex digit. The s suffix keeps the zero bytes.
  const struct Case {
    std::string text, encoded;
  } cases[] = {
      {"Bạn đã", "Bạn đã"},
      {"Xã", "Xã"},
      {"<color=Cyan>Dã Tẩu<color>: 大侠 😀", "Dã Tẩu: 大侠 😀"},
      {"<bclr=blue>a<bclr><enter>b<pic=3>", "ab"},
      {"<color=>a<bclr=>b<enter=>",
       "\x03"
       "a\x05"
       "b\n"},
      {"<pic=><link=>", "\x06\0\0\x07\0\0\0"s},
      {"<Color>a < b > c <color", "<Color>a < b > c <color"},
      {"<" + std::string(255, 'x') + ">", "<" + std::string(255, 'x') + ">"},
      {"a\r\nb\rc\nd\te", "a\nb\nc\nd\te"},
      {"a\x01\x02\x7F\x80z", "az"},
      {"ph\xE1\xBA", "ph"},  // a letter cut at the end
      {"", ""},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(with(TEncodeText, c.text), c.encoded) << c.text;
    EXPECT_EQ(with(_TEncodeText, c.text), c.encoded) << c.text;
  }
  EXPECT_EQ(TEncodeText(nullptr, 5), 0);
  char text[] = "<color>ab";
  // The old text is longer than the new one, so the comparison below holds only if the encoder
  // also writes the closing zero at place 2.
  EXPECT_EQ(TEncodeText(text, 9), 2);
  EXPECT_STREQ(text, "ab");
}

TEST(EncodedText, KeepsDoubleByteLetters) {
  // The second byte of \x81\x40 is an ASCII '@', so letters can't be told apart byte by byte.
  const std::string gbk = "\xB4\xF3\xCF\xC0\x81\x40 <color=Red>\xC4\xE3\xBA\xC3<color>!";
  const std::string plain = "\xB4\xF3\xCF\xC0\x81\x40 \xC4\xE3\xBA\xC3!";
  EXPECT_EQ(with(TEncodeText_, gbk), plain);
  EXPECT_EQ(with(TEncodeText, gbk), plain);  // private messages are converted to GB2312 first
  EXPECT_EQ(with(TEncodeText_, "a\xB4"), "a");
}

TEST(EncodedText, LettersOfOneByteEndBeforeATag) {
  const int32_t before = std::exchange(_clientlanguage, 2);  // Vietnamese data
  // If \xE4 were taken as the first half of a double byte, it would swallow the '<' and the tag
  // would stay in the text. Here a single high byte at the end is kept.
  EXPECT_EQ(with(TEncodeText, "<color=Red>Ch\xF1 Tr\xE4<color>: Ng\xF1"), "Ch\xF1 Tr\xE4: Ng\xF1");
  _clientlanguage = before;
}

TEST(EncodedText, EachFilterRemovesItsControls) {
  // The color bytes C3 A1 would read as a letter in UTF-8, so a filter that skips too few bytes
  // leaves it in the result.
  const std::string text = "\x02\xFF\xC3\xA1Đỏ\x03\n\x04\x01\x02\x03xanh\x05\x06\x09\x01!\x07"s;
  // The starts go with their data, and so does the line break; the end controls stay.
  EXPECT_EQ(with([](char* t, int n) -> int { return FilterTextColor(t, n); }, text), "Đỏ\x03xanh\x05!\x07");
  // The reverse: end controls go, starts and the line break stay.
  EXPECT_EQ(with(TFilterEncodedText, text), "\x02\xFF\xC3\xA1Đỏ\n\x04\x01\x02\x03xanh\x06\x09\x01!"s);
  EXPECT_EQ(with(TRemoveCtrlInEncodedText, text), "Đỏ\nxanh!");
  EXPECT_EQ(with([](char* t, int n) { return TClearSpecialCtrlInEncodedText(t, n, kPicture); }, text),
            "\x02\xFF\xC3\xA1Đỏ\x03\n\x04\x01\x02\x03xanh\x05!\x07"s);
  EXPECT_EQ(with([](char* t, int n) { return TClearSpecialCtrlInEncodedText(t, n, 129); }, text), "");
  EXPECT_EQ(with(TFilterEncodedText, "a\x02\x01\x01"s), "a");  // cut in a control

  const int size = static_cast<int>(text.size());
  // The color takes 4 bytes, the two letters 2 + 3, then come \x03 and the line break, which puts
  // the border start at 11.
  EXPECT_EQ(TFindSpecialCtrlInEncodedText(text.data(), size, 0, kBorderStart), 11);
  EXPECT_EQ(TFindSpecialCtrlInEncodedText(text.data(), size, 12, kBorderStart), -1);
  EXPECT_EQ(TFindSpecialCtrlInEncodedText(text.data(), size, 0, '\t'),
            -1);  // only inside the picture's index
  EXPECT_EQ(TFindSpecialCtrlInEncodedText(nullptr, 3, 0, 1), -1);
}

TEST(EncodedText, AnEndTagRestoresThePreviousColor) {
  const std::string text = "\x02\x01\x01\x01\x02\x02\x02\x02z\x03\x04\x09\x09\x09"s;
  EncodedColor color, border;
  // The first 9 bytes hold two nested colors and the z, so the inner color is in force and no
  // border has begun. The whole text also has the end control, which returns to color 1.
  TGetEncodedTextEffectCtrls(text.data(), 9, color, border);
  EXPECT_EQ(color.red, 2);
  EXPECT_EQ(border.control, 0);
  TGetEncodedTextEffectCtrls(text.data(), static_cast<int>(text.size()), color, border);
  EXPECT_EQ(color.red, 1);
  EXPECT_EQ(border.blue, 9);
}

TEST(EncodedText, WrapsBetweenLetters) {
  // Controls take no width, and a letter wider than the line still gets a line of its own. In the
  // case with the full-width comma, three letters would fill 6 cells and leave the comma at the
  // next line head, so the third letter moves down with it.
  const struct Case {
    std::string text;
    int lineWidth;
    std::string lines;
  } cases[] = {
      {"Bạn đã nhận được", 8, "Bạn đã n|hận được"},
      {"nha\u0302\u0323n", 3, "nha\u0302\u0323|n"},  // combining marks after their letter
      {"abcd", 4, "abcd"},
      {"ab\ncd", 10, "ab\n|cd"},
      {"a大侠你", 4, "a大|侠你"},  // the second one would exceed the width by one cell
      {"大侠你好", 4, "大侠|你好"},
      {"a\xB4\xF3\xCF\xC0", 4, "a\xB4\xF3|\xCF\xC0"},
      {"\x02\xFF\xFF\xFF"
       "abcd\x03"
       "ef",
       4,
       "\x02\xFF\xFF\xFF"
       "abcd|\x03"
       "ef"},
      {"abcd, e", 5, "abc|d, e"},  // a comma doesn't begin a line
      {"大侠你，好", 6, "大侠|你，好"},
      {"大", 1, "大"},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(wrapped(c.text, c.lineWidth), c.lines) << c.text;
    EXPECT_EQ(count(c.text, c.lineWidth), std::count(c.lines.begin(), c.lines.end(), '|') + 1) << c.text;
  }
}

TEST(EncodedText, CountsLines) {
  int widest = -1;
  // A line width of 0 means no wrapping, so just the line breaks count. The first line has 12
  // cells, the second 9.
  EXPECT_EQ(count("Nguyễn Văn A\nở Đà Nẵng", 0, &widest), 2);
  EXPECT_EQ(widest, 12);
  EXPECT_EQ(count("", 10), 0);
  EXPECT_EQ(count("a\nb\nc\nd", 0, nullptr, 1), 3);
  EXPECT_EQ(count("a\nb\nc\nd", 0, nullptr, 0, 2), 2);
  // The first line is skipped, and the break at the end doesn't open another one.
  EXPECT_EQ(count("aaaa\nb\n", 0, &widest, 1), 1);
  EXPECT_EQ(widest, 1);  // of the lines that were counted
  // Font sizes out of range give 0 lines and leave the width as it was.
  for (const int fontSize : {1, 64}) EXPECT_EQ(TGetEncodedTextLineCount("abc", 3, 0, widest, fontSize), 0);
  EXPECT_EQ(widest, 1);
  // A size of -1 reads up to the closing zero.
  EXPECT_EQ(TGetEncodedTextLineCount("ab\nc", -1, 0, widest, 16), 2);
}

TEST(EncodedText, PicturesOccupyWidthAndLines) {
  struct Pictures : IInlinePicSink {
    bool GetPicSize(uint16_t index, int& width, int& height) override {
      width = 32;
      height = 40;
      // The index has its low byte first: 01 02 is 0x0201, while 01 03 in the other text is
      // refused.
      return index == 0x0201;
    }
  } pictures, others;
  const std::string text = "a\x06\x01\x02z"s, unknown = "a\x06\x01\x03z"s;
  int widest = 0;
  EXPECT_EQ(count(text, 0, &widest), 1);
  EXPECT_EQ(widest, 2);
  EXPECT_EQ(AdviseEngine(&pictures), 1);
  // One sink is held at a time: a second is turned down, and removing one that isn't registered
  // leaves the first in place, as the counts below show.
  EXPECT_EQ(AdviseEngine(&others), 0);
  EXPECT_EQ(UnAdviseEngine(&others), 1);
  EXPECT_EQ(count(text, 0, &widest), 3);  // 40 pixels need two more lines of 16
  // At font size 16 a cell is 8 pixels, so the picture takes 32 / 8 = 4 cells between the two
  // letters.
  EXPECT_EQ(widest, 6);
  EXPECT_EQ(count(text, 0, nullptr, 0, 0, true), 1);
  EXPECT_EQ(count(unknown, 0, &widest), 1);
  int width = 5;
  EXPECT_EQ(TGetEncodedTextOutputLenPos(text.data(), 5, width, true, 16), 4);
  EXPECT_EQ(width, 5);
  // The global would otherwise point to a local object after the test.
  UnAdviseEngine(&pictures);
  EXPECT_EQ(g_pIInlinePicSink, nullptr);
}

TEST(EncodedText, IsCutBetweenLetters) {
  char out[64];
  // The capacity includes the closing zero. "Nguyễn" has 8 bytes and fits in 9; in 8, the zero and
  // two dots leave 5, where the 4 single bytes fit but not the 3 of the next letter.
  const struct Case {
    std::string text;
    int capacity;
    const char* cut;
  } cases[] = {
      {"abcdefgh", 5, "ab.."}, {"abcd", 5, "abcd"},
      {"Nguyễn", 8, "Nguy.."}, {"Nguyễn", 9, "Nguyễn"},
      {"abc", 3, ".."},        {"abc", 2, "."},
      {"abc", 1, nullptr},     {"\xB4\xF3\xCF\xC0\xC4\xE3", 6, "\xB4\xF3.."},
  };
  for (const auto& c : cases)
    EXPECT_STREQ(TGetLimitLenString(c.text.c_str(), -1, out, c.capacity), c.cut) << c.text << c.capacity;

  // Byte 5 is inside a letter that spans 4 to 7; the flag chooses the place before or after it.
  EXPECT_EQ(TSplitString("Nguyễn", 5, true), 4);
  EXPECT_EQ(TSplitString("Nguyễn", 5, false), 7);
  EXPECT_EQ(TSplitString("\xB4\xF3\xCF\xC0", 3, true), 2);
  EXPECT_EQ(TSplitString("\xB4\xF3\xCF\xC0", 3, false), 4);
  EXPECT_EQ(TSplitString("ab", 9, true), 2);

  EXPECT_EQ(TSplitEncodedString("abcdef", 6, 9, true), 6);
  EXPECT_EQ(TSplitEncodedString("abcdefghij", 10, 7, true), 7);
  EXPECT_EQ(TSplitEncodedString("abcdefghij", 10, 3, true), 4);
  EXPECT_EQ(TSplitEncodedString("Nguyễn Văn", 13, 6, true), 4);

  for (const bool before : {true, false}) {
    // The width goes in as the limit and comes back as the cells used: 1 + 2 = 3 before the letter
    // that crosses 4, or 5 with it.
    int width = 4;
    EXPECT_EQ(TGetEncodedTextOutputLenPos("a大侠", 7, width, before, 16), before ? 4 : 7);
    EXPECT_EQ(width, before ? 3 : 5);
  }
  int width = 4;
  EXPECT_EQ(TGetEncodedTextOutputLenPos("abc", 3, width, true, 3), 0);
}

TEST(EncodedText, IsCutToItsLines) {
  // The dots count towards both limits. One line of 8 cells leaves 6 for "Bạn đã", which is also
  // 10 bytes and with the dots exactly fills the capacity of 12; no closing zero is counted here.
  const struct Case {
    std::string text;
    int lineWidth, lines, capacity;
    std::string cut;
  } cases[] = {
      {"Bạn đã nhận được", 8, 2, 64, "Bạn đã nhận được"},
      {"Bạn đã nhận được", 8, 1, 64, "Bạn đã.."},
      {"Bạn đã nhận được", 8, 2, 12, "Bạn đã.."},
      {"ab\ncd", 8, 1, 64, "ab.."},
      {"abcd\x03", 4, 1, 64, "abcd\x03"},
      {"大侠你好", 4, 1, 64, "大.."},
      {"abc", 2, 1, 2, ".."},
  };
  for (const auto& c : cases) {
    char out[64];
    int size = c.capacity;
    ASSERT_EQ(TGetLimitLenEncodedString(c.text.data(), static_cast<int>(c.text.size()), 16, c.lineWidth, out,
                                        size, c.lines),
              out);
    EXPECT_EQ(std::string(out, size), c.cut) << c.text;
  }
  char out[4];
  int size = 1;
  // One byte can't hold the two dots, so there is no result and the size becomes 0.
  EXPECT_EQ(TGetLimitLenEncodedString("abc", 3, 16, 8, out, size, 1), nullptr);
  EXPECT_EQ(size, 0);
}

TEST(EncodedText, SomeCharactersMayNotBeginALine) {
  // The answer is 1 for a single-byte character and 2 for a wide one, not its length: the comma in
  // UTF-8 has three bytes and still gives 2.
  const struct Case {
    const char* text;
    int expected;
  } cases[] = {{"!", 1},        {"a", 0},    {"", 0},   {"\xA1\xA3", 2}, {"\xA1\xA4", 0},
               {"\xA3\xAC", 2}, {"\xA3", 0}, {"，", 2}, {"ạ", 0}};
  for (const auto& c : cases) EXPECT_EQ(TIsCharacterNotAlowAtLineHead(c.text), c.expected) << c.text;
  const char* text = "ạb\n";
  // The first letter takes 3 bytes, so the second is at 3. A line break or the end of the text
  // before a second letter gives null.
  EXPECT_EQ(TGetSecondVisibleCharacterThisLine(text, 0, 5), text + 3);
  EXPECT_EQ(TGetSecondVisibleCharacterThisLine(text, 3, 5), nullptr);
  EXPECT_EQ(TGetSecondVisibleCharacterThisLine(text, 0, 3), nullptr);
}

TEST(EncodedText, Replaces) {
  char text[32] = "aXbXX";
  // The new text contains the old one, so the search must go on behind each replacement or it
  // would never end.
  TReplaceText(text, "X", "XY");
  EXPECT_STREQ(text, "aXYbXYXY");
  TReplaceText(text, "XY", "");
  EXPECT_STREQ(text, "ab");
  TReplaceText(text, "", "z");
  EXPECT_STREQ(text, "ab");
}

TEST(TextColor, ReadsNamesAndNumbers) {
  EXPECT_EQ(getColorIndex("Green"), 3);
  EXPECT_EQ(getColorIndex("GREEN"), 3);
  EXPECT_EQ(getColorIndex("gyellow"), 21);
  EXPECT_EQ(getColorIndex("mauve"), -1);
  // A single number is taken as it is, without the opaque alpha that three parts get. Missing
  // parts are 0, and a part above 255 keeps its low byte: 257 becomes 1.
  const struct Case {
    const char* text;
    uint32_t color;
  } cases[] = {{"255,0,0", 0xFFFF0000},
               {"1,2,3", 0xFF010203},
               {"65280", 65280},
               {"1,2", 0xFF010000},
               {"1,2,0000000000000003", 0xFF010200},
               {"257,2,3", 0xFF010203},
               {"", 0},
               {nullptr, 0}};
  for (const auto& c : cases) EXPECT_EQ(TGetColor(c.text), c.color) << (c.text ? c.text : "null");
  EXPECT_EQ(GetColor("1,2,3"), 0xFF010203);
  // Unlike TGetColor, GetColor doesn't take a single number as the whole color.
  EXPECT_EQ(GetColor("65280"), 0xFF000000);
  EXPECT_STREQ(TGetColorStr(0xFFFFFFFF), "255,255,255");
  EXPECT_STREQ(TGetColorStr(0xFF010203), "1,2,3");
}

TEST(BitHelpers, CountFromOne) {
  EXPECT_EQ(EGetBit(4, 3), 1u);
  EXPECT_EQ(EGetBit(4, 32), 4u);
  EXPECT_EQ(ESetBit(0, 32), 0x80000000u);
  EXPECT_EQ(ESetBit(5, 0), 5u);
  // Byte 1 is the lowest, so byte 4 is 0x11; numbers outside 1 to 4 read as 0 and set nothing.
  EXPECT_EQ(EGetByte(0x11223344, 4), 0x11u);
  EXPECT_EQ(EGetByte(0x11223344, 0), 0u);
  EXPECT_EQ(EGetByte(0x11223344, 5), 0u);
  EXPECT_EQ(ESetByte(0x11223344, 2, 0xFF), 0x1122FF44u);
  EXPECT_EQ(ESetByte(0x11223344, 5, 0xFF), 0x11223344u);
}

}  // namespace
