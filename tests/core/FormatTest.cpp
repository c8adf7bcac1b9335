/*
 * Compares two formatters with expected texts and lengths. t_sprintf follows the C library but
 * takes the types of its arguments into account, cuts to the buffer and accepts that buffer as an
 * argument; t_snprintf and t_printf know fewer formats. Both return the length written, not the
 * length the full text would have had.
 */
#include "core/text/Format.h"

#include <gtest/gtest.h>

namespace {

TEST(Format, PrintsAsTheCLibraryDoes) {
  char text[kTextBufferSize];
  const auto is = [&](const char* expected, const char* format, const auto&... values) {
    EXPECT_EQ(t_sprintf(text, format, values...), static_cast<int>(std::strlen(expected))) << format;
    EXPECT_STREQ(text, expected);
  };
  is("Cấp 7: 3/10 (50%)", "Cấp %d: %u/%i (%.0f%%)", 7, 3u, int64_t{10}, 50.0);
  // The same -1 is read as 32 bits by %u, and is widened with its sign to 64 bits by %llx.
  is("-1 4294967295 ffffffffffffffff 00FF", "%d %u %llx %04X", -1, -1, -1, 255);
  is("|ab   |   ab|a|", "|%-5s|%5s|%.1s|", "ab", std::string("ab"), "ab");
  // Each star takes its width or precision from the arguments before the value.
  is("   7|7   |1.50", "%*d|%-*d|%.*f", 4, 7, 4, 7, 2, 1.5f);
  is("b a", "%2$s %1$s", "a", "b");
  is("x9", "%c%c", 'x', 57);
}

TEST(Format, TruncatesToTheBufferSize) {
  char large[2 * kTextBufferSize], small[8];
  EXPECT_EQ(t_sprintf(large, "%s", std::string(2000, 'x')), 1023);
  EXPECT_EQ(std::strlen(large), 1023u);
  EXPECT_EQ(t_sprintf(small, "%s-%d", "abcdef", 12345), 7);
  EXPECT_STREQ(small, "abcdef-");
  // The buffer is also an argument here, so its old text must be read before it is overwritten.
  t_sprintf(small, "%s%s", small, "x");
  EXPECT_STREQ(small, "abcdef-");
  t_sprintf(small, "x%.3s", small);
  EXPECT_STREQ(small, "xabc");
  EXPECT_EQ(t_sprintf(nullptr, "x"), -1);
  EXPECT_EQ(t_sprintf(large, "%999999999d|", 1), 1023);
}

TEST(Format, ReadsNothingButItsArguments) {
  char text[kTextBufferSize];
  // A value of the wrong type counts as missing: null for %s, 0 for a number.
  t_sprintf(text, "%s %d %s %f", 7, "seven");
  EXPECT_STREQ(text, "(null) 0 (null) 0.000000");
  int untouched = 5;
  // %n writes nothing through its pointer.
  t_sprintf(text, "ab%n%s", &untouched, static_cast<const char*>(nullptr));
  EXPECT_EQ(untouched, 5);
  EXPECT_EQ(t_sprintf(text, "50%"), -1);
  EXPECT_STREQ(text, "");
}

TEST(Format, ThePlainFormatterKeepsItsRules) {
  char text[64];
  const auto is = [&](const char* expected, const char* format, const auto&... values) {
    const int length = static_cast<int>(std::strlen(expected));
    EXPECT_EQ(t_snprintf(text, sizeof text, format, values...), length) << format;
    EXPECT_STREQ(text, expected);
    EXPECT_EQ(t_printf(format, values...), length);
  };
  // %ld isn't known here: the d is printed as a letter and no argument is used.
  is("-0042|7   |d", "%05d|%-4u|%ld", -42, 7);
  is("  -42|-42  |-2147483648", "%5d|%-5d|%d", -42, -42, INT32_MIN);
  is("0ff|FF|0|0", "%03x|%X|%X|%u", 255, 255, 0, 0);
  is("   ab|(null)|100%", "%5s|%s|100%%", "ab", nullptr);
  // A zero character adds nothing, and an unfinished format at the end is dropped.
  is("ab", "a%cb%", '\0');
  is("x|12", "x|%d%12", 12);
  EXPECT_EQ(t_snprintf(text, 4, "%s", "abcdef"), 3);
  EXPECT_STREQ(text, "abc");
}

TEST(Format, ClockTimes) {
  std::tm time{};
  time.tm_hour = 7, time.tm_min = 5, time.tm_sec = 9;
  // Eight characters and the closing zero.
  char text[9];
  GetFormatedTimeString(&time, text);
  EXPECT_STREQ(text, "07:05:09");
}

}  // namespace
