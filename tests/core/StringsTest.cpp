/*
 * Checks the text helpers: bounded copying and joining, comparison, replacement, splitting,
 * numbers, hashes, and conversion between UTF-8 and wide text. Destination arrays pass their size
 * along, so results are cut to fit. Expected values also pin unusual behaviour that callers may
 * depend on.
 */
#include "core/text/Strings.h"

#include <gtest/gtest.h>

#include "core/unused/WideText.h"

namespace {

TEST(Strings, CopiesDoNotOverflow) {
  const std::string longText(1500, 'x');
  char large[2000] = "", small[6];
  g_StrCpy(large, longText.c_str());
  // The copy stops at 1023 characters although the array has room for more.
  EXPECT_EQ(g_StrLen(large), 1023u);
  g_StrCpy(small, "abc");
  g_StrCat(small, "defgh");
  // Six bytes hold five characters and the terminator; joining to a full text changes nothing.
  EXPECT_STREQ(small, "abcde");
  g_StrCat(small, "x");
  EXPECT_STREQ(small, "abcde");
  EXPECT_EQ(g_StrEnd(small), small + 5);

  char bytes[8] = "-------";
  g_StrCpyLen(bytes, "abcd", 2);
  // No terminator is added when the length cuts the text: the third byte is still "-".
  EXPECT_STREQ(bytes, "ab-----");
  g_StrCpyLen(bytes, "abc", 5);
  // A text shorter than the length is padded with zeros up to it, and the bytes after that stay.
  EXPECT_EQ(std::memcmp(bytes, "abc\0\0--", 8), 0);
  g_StrCatLen(bytes, "defghijk", 100);
  EXPECT_STREQ(bytes, "abcdefg");  // an array is always terminated
}

TEST(Strings, Compare) {
  EXPECT_TRUE(g_StrCmp("ab", "ab"));
  EXPECT_FALSE(g_StrCmp("ab", "abc"));
  // The comparison ends with the first text, so "ab" equals "abc" even for a length of 5.
  EXPECT_TRUE(g_StrCmpLen("ab", "abc", 5));
  EXPECT_FALSE(g_StrCmpLen("ab", "ac", 2));
  // Only ASCII letters change. "{" comes right after "z" and would reveal a range that is one too
  // long.
  char text[] = "Bạn zZ{";
  EXPECT_STREQ(g_StrUpper(text), "BạN ZZ{");
  EXPECT_STREQ(g_StrLower(text), "bạn zz{");
}

TEST(Strings, ReplaceTheFirstOccurrence) {
  const struct Case {
    const char *text, *find, *replacement, *result;
  } cases[] = {{"one two two", "two", "three", "one three two"},
               {"ends here", "here", "in a longer text", "ends in a longer text"},
               {"abc", "abcd", "x", "abc"},
               {"abc", "b", "", "ac"}};
  for (const auto& c : cases) {
    char text[64];
    g_StrCpy(text, c.text);
    g_StrRep(text, c.find, c.replacement);
    EXPECT_STREQ(text, c.result);
  }
}

TEST(Strings, SplitAtASeparator) {
  // Mode 0 collects the text outside the marks in a and the text inside in b, even if the last
  // mark isn't closed. Mode 1 stops at the first mark and leaves b alone. Mode 2 splits at the
  // first mark and empties b if there is none. Mode 3 copies everything.
  const struct Case {
    int mode;
    const char *text, *a, *b;
  } cases[] = {{0, "ab<cd>ef<gh", "abef", "cdgh"}, {1, "ab<cd>", "ab", "-"},
               {2, "ab<cd>ef<", "ab", "cd>ef<"},   {2, "ab", "ab", ""},
               {3, "ab<cd>", "ab<cd>", "-"},       {0, "", "", "-"}};
  for (const auto& c : cases) {
    char a[16], b[16] = "-";
    EXPECT_EQ(g_ExtractChar(c.text, '<', '>', a, b, c.mode), std::strlen(c.a)) << c.text << c.mode;
    EXPECT_STREQ(a, c.a);
    EXPECT_STREQ(b, c.b);
  }
}

TEST(Strings, Numbers) {
  EXPECT_EQ(g_Atoui("  42"), 42u);
  // Characters aren't checked to be digits: 1 * 10 + ('a' - '0') = 10 + 49 = 59.
  EXPECT_EQ(g_Atoui("1a"), 59u);
  const struct Case {
    // Halves are rounded away from zero, and values outside the int range are clamped to its ends.
    double x;
    int rounded;
  } cases[] = {{2.5, 3}, {-2.5, -3}, {0, 0}, {-0.4, 0}, {1e20, INT32_MAX}, {-1e20, INT32_MIN}};
  for (const auto& c : cases) EXPECT_EQ(g_Round2Int(c.x), c.rounded);
}

TEST(Strings, Analysis) {
  EXPECT_EQ(_ccHash("abc"), 0x64A0AC80u);
  // Case doesn't matter to this hash, unlike the ids of file names.
  EXPECT_EQ(_ccHash("ABC"), 0x64A0AC80u);
  EXPECT_EQ(_ccHash(""), 0u);
  // Pairs may overlap: A4 A4 40 counts twice, as A4 A4 and as A4 40. A lone first byte counts as
  // nothing.
  const struct Case {
    const char* text;
    int count;
  } cases[] = {{"\xA4\x40", 1}, {"\xA4\xA4", 1},     {"\xB0\xA1", 0},
               {"\x81\xA1", 1}, {"\xA4\xA4\x40", 2}, {"\xA4", 0}};
  for (const auto& c : cases) EXPECT_EQ(GetBig5Count(c.text), c.count);
}

TEST(Strings, WideTextsRoundTrip) {
  const char* text = "Bạn 中";
  wchar_t wide[16];
  const size_t units = Utf8ToUtf16(text, wide, 16);
  // The conversions return a length, and the texts are built from it without relying on a
  // terminator.
  EXPECT_EQ(std::wstring(wide, units), L"Bạn 中");
  char back[16];
  EXPECT_EQ(std::string(back, Utf16ToUtf8(wide, back, sizeof back, units)), text);

  // The character needs three bytes, so nothing is written into two.
  EXPECT_EQ(Utf16ToUtf8(L"中", back, 2), 0u);
  // A character above U+FFFF becomes four question marks, one for each byte it has in UTF-8. In
  // the other direction it becomes a single one, as does a sequence cut short.
  EXPECT_EQ(std::string(back, Utf16ToUtf8(L"a😀", back, sizeof back)), "a????");
  EXPECT_EQ(std::wstring(wide, Utf8ToUtf16("😀a\xE4\xB8", wide, 16)), L"?a?");
  EXPECT_EQ(Utf8ToUtf16("abc", wide, 2), 2u);
  EXPECT_EQ(Utf8ToUtf16("", wide, 16), 0u);
  // 2 + 3 + 4 bytes: the last code point of the two-byte and three-byte ranges and the first that
  // needs four.
  EXPECT_EQ(_encoded_size(0x7FF) + _encoded_size(0xFFFF) + _encoded_size(0x10000), 9);
}

}  // namespace
