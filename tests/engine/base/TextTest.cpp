/*
 * Cuts, counts, appends and reads letters of UTF-8 text, including bytes that form no valid
 * letter.
 */
#include "engine/base/Text.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Text, IsNeverCutInsideALetter) {
  // B takes one byte and ạ three, so a limit of 2 keeps only B and a limit of 4 keeps both. Stray
  // continuation bytes are cut at the limit itself, not dropped back to the start.
  const struct Case {
    std::string text;
    size_t maxBytes;
    std::string kept;
  } cases[] = {{"Bạn", 2, "B"},
               {"Bạn", 4, "Bạ"},
               {"Bạn", 9, "Bạn"},
               {"đã", 3, "đ"},
               {"abc", 2, "ab"},
               {"ạ", 1, ""},
               {"\x80\x80\x80\x80\x80", 4, "\x80\x80\x80\x80"},
               {"", 0, ""}};
  for (const auto& c : cases) EXPECT_EQ(cutText(c.text, c.maxBytes), c.kept) << c.text << c.maxBytes;
}

TEST(Text, CountsLettersOfAnyBytes) {
  // A byte that cannot belong to a letter counts as one, but an incomplete letter at the very end
  // is not counted.
  const struct Case {
    std::string text;
    size_t letters;
  } cases[] = {{"Nguyễn", 6},
               {"", 0},
               {"a\xFF"
                "b",
                3},
               {"a\xE1\xBA", 1},
               {"\xE1"
                "a",
                2},
               {"\xC0\x80", 2},
               {"😀", 1}};
  for (const auto& c : cases) EXPECT_EQ(countLetters(c.text), c.letters) << c.text;
}

TEST(Text, LettersRoundTrip) {
  for (const char32_t letter : {U'a', U'đ', U'ễ', U'中', U'😀'}) {
    std::string text;
    appendLetter(text, letter);
    // nextLetter removes what it has read from the front of the view, so an empty rest shows that
    // all bytes were used.
    std::string_view rest = text;
    EXPECT_EQ(nextLetter(rest), letter);
    EXPECT_TRUE(rest.empty());
  }
}

TEST(Text, FormatsAnyLength) {
  EXPECT_EQ(textf("%s|%d", std::string(5000, 'x').c_str(), 7), std::string(5000, 'x') + "|7");
}

}  // namespace
}  // namespace engine
