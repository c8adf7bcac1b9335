/*
 * Reads numbers and symbols from a text by moving a cursor. A missing number gives the caller's
 * default.
 */
#include "core/text/ZrtStrings.h"

#include <gtest/gtest.h>

namespace {

TEST(ZrtStrings, ReadNumbersAndSymbolsInTurn) {
  // Blanks and a minus sign are consumed even if no digit follows, but other letters stay. Large
  // numbers wrap: 4294967297 is 2^32 + 1 and gives 1.
  const struct Case {
    const char* text;
    int number;
    const char* rest;
  } cases[] = {{" - 42,", -42, ","}, {"\t7", 7, ""}, {"x1", 99, "x1"},      {"", 99, ""},
               {" -x", 99, "x"},     {"  ", 99, ""}, {"4294967297", 1, ""}, {"-2147483648", INT32_MIN, ""}};
  for (const auto& c : cases) {
    const char* cursor = c.text;
    EXPECT_EQ(ZRT_StringGetInt(&cursor, 99), c.number) << c.text;
    EXPECT_STREQ(cursor, c.rest) << c.text;
  }
  const char* cursor = "  ,5";
  EXPECT_EQ(ZRT_StringSkipSymbol(&cursor, ';'), 0);
  EXPECT_STREQ(cursor, ",5");
  EXPECT_EQ(ZRT_StringSkipSymbol(&cursor, ','), 1);
  EXPECT_STREQ(cursor, "5");
  cursor = nullptr;
  EXPECT_EQ(ZRT_StringGetInt(&cursor, 3), 3);
  EXPECT_EQ(ZRT_StringSkipSymbol(nullptr, ','), 0);
}

}  // namespace
