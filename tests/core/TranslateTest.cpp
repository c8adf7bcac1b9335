/*
 * Converts text between UTF-8 and the code pages TCVN, gb2312 and cp1252, by explicit page name as
 * well as by the page that the global client language selects. Tests that depend on the language
 * set it through a scoped guard, because the global is shared by the whole process. The expected
 * results also fix the rule for failures: the input comes back unchanged.
 */
#include "core/text/Translate.h"

#include <gtest/gtest.h>

namespace {

// Sets the global for one scope and puts the earlier value back. It needs a named variable, since
// a temporary would restore the old value before the next statement.
struct Language {
  explicit Language(int32_t language) : before(_clientlanguage) { _clientlanguage = language; }
  ~Language() { _clientlanguage = before; }
  int32_t before;
};

TEST(Translate, SentencesOfEveryCodePageRoundTrip) {
  // The second Vietnamese literal is split after \xB9 because the letter c that follows is a hex
  // digit and would be taken into the escape.
  const struct Case {
    const char* page;
    std::string utf8, bytes;
  } cases[] = {
      {"TCVN", "Tiếng Việt", "Ti\xD5ng Vi\xD6t"},
      {"TCVN", "Bạn đã nhận 5 đĩnh bạc, về gặp Dã Tẩu ở Phượng Tường!",
       "B\xB9n \xAE\xB7 nh\xCBn 5 \xAE\xDCnh b\xB9"
       "c, v\xD2 g\xC6p D\xB7 T\xC8u \xEB Ph\xAD\xEEng T\xAD\xEAng!"},
      {"TCVN", "ma", "ma"},  // the last letter could still take a mark
      {"TCVN", "ĂÂÊÔƠƯĐ", "\xA1\xA2\xA3\xA4\xA5\xA6\xA7"},
      {"gb2312", "大侠，你好 ABC", "\xB4\xF3\xCF\xC0\xA3\xAC\xC4\xE3\xBA\xC3 ABC"},
      {"cp1252", "café – 5 €", "caf\xE9 \x96 5 \x80"},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(convertText(c.bytes, c.page, "utf-8"), c.utf8) << c.page;
    // Both directions are compared with written-out values; a plain round trip would also pass if
    // two errors cancelled each other.
    EXPECT_EQ(convertText(c.utf8, "utf-8", c.page), c.bytes) << c.utf8;
  }
}

TEST(Translate, AFailedConversionKeepsTheText) {
  EXPECT_EQ(convertText("abc", "no such page", "utf-8"), "abc");
  // The a converts well, yet nothing partly converted is returned: one bad byte makes the whole
  // text come back.
  EXPECT_EQ(convertText("a\xFF", "gb2312", "utf-8"), "a\xFF");
  EXPECT_EQ(convertText("ab\xB4", "gb2312", "utf-8"), "ab\xB4");  // half a letter at the end
  EXPECT_EQ(convertText("大", "utf-8", "TCVN"), "大");
  EXPECT_EQ(convertText("", "utf-8", "TCVN"), "");
  const std::string longer(10, '\xB9');  // 30 bytes in UTF-8, more than the limit of 22
  EXPECT_EQ(convertText(longer, "TCVN", "utf-8"), longer);
}

TEST(Translate, TheLanguageChoosesTheCodePage) {
  using Function = std::string (*)(const char*);
  const struct Case {
    const char* name;
    Function function;
    std::string text, vietnamese;
  } cases[] = {
      {"translateUTF8ToTCVN3", translateUTF8ToTCVN3, "Xã", "X\xB7 "},
      {"translateUTF8ToTCVN3", translateUTF8ToTCVN3, "ab", "ab "},
      {"translate_UTF8ToTCVN3", translate_UTF8ToTCVN3, "Xã", "X\xB7"},
      {"translate_UTF8ToTCVN3", translate_UTF8ToTCVN3, "侠", "侠"},
      {"translateChinaToUTF8", translateChinaToUTF8, "caf\xE9", "café"},
      {"translate", translate, "Xã", "Xã"},
  };
  for (const auto& c : cases) {
    const Language language(2);
    EXPECT_EQ(c.function(c.text.c_str()), c.vietnamese) << c.name;
  }
  // With language 1 all five functions read the bytes as gb2312, even those with TCVN3 in their
  // names; translate leaves them alone.
  const Language language(1);
  for (const Function function :
       {translateUTF8ToTCVN3, translate_UTF8ToTCVN3, translateChinaToUTF8, translate2, translate3})
    EXPECT_EQ(function("\xCF\xC0"), "侠");
  EXPECT_EQ(translate("\xCF\xC0"), "\xCF\xC0");
}

TEST(Translate, RepairsMixedText) {
  // Whole UTF-8 letters stay, and bytes that form none are read one by one as TCVN. In the second
  // text \xD5 is followed by n, so it becomes ế, while the ệ later on is kept.
  const Language language(2);
  const struct Case {
    std::string text, repaired;
  } cases[] = {
      {"Nguyễn 侠 😀", "Nguyễn 侠 😀"},
      {"Ti\xD5ng Việt", "Tiếng Việt"},
      {"X\xB7", "Xã"},
      {"a\xE0", "aỔ"},                 // an incomplete letter
      {"\xED\xA0\x80", "ớ\xC2\xA0À"},  // half a surrogate pair
      {"\xC0\xAF", "ẮẰ"},              // an overlong encoding
  };
  for (const auto& c : cases) EXPECT_EQ(translate3(c.text.c_str()), c.repaired) << c.text;
}

TEST(Translate, ShowsTextsOfEarlierClients) {
  const Language language(2);
  const struct Case {
    std::string text, shown;
  } cases[] = {
      {"Nguyễn Ái 侠 😀", "Nguyễn Ái 侠 😀"},
      {"MinhT\xF3", "MinhTú"},
      {"Nh\xAD\x16, \x01t C\xAD"
       "ng",
       "NhưÝ, Út Cưng"},
      {"ch\xA8\xA4o em, l\xA8\xA4 g\xA8\xAC", "chào em, là gì"},  // GB2312
      {"V\xA8n", "Văn"},
  };
  for (const auto& c : cases) EXPECT_EQ(readable(c.text), c.shown) << c.text;
  // Nested in the guard above: it is destroyed first and restores 2, then the outer one restores
  // the value from before the test.
  const Language chinese(kChinese);
  EXPECT_EQ(readable("Bình") + readable("\xCF\xC0"), "Bình侠");
}

TEST(Translate, Latin1AndWronglyShownLetters) {
  EXPECT_EQ(UTF8To8859_1("\xC3\xA9|\xC2\x80|中|a"), "\xE9|?|???|a");
  EXPECT_EQ(UTF8To8859_1("\xC3"), "?");  // nothing follows
  // TCVN bytes shown as Latin-1 letters: Õ is 0xD5, which is ế in TCVN.
  EXPECT_EQ(visualFallbackFix("TiÕng, chÝnh, ñ, ÊÊ, vÒ"), "Tiếng, chính, ủ, ấấ, về");
}

TEST(Translate, NullIsAnEmptyText) {
  for (const int32_t number : {1, 2}) {
    const Language language(number);
    for (auto* function : {translate, translateUTF8ToTCVN3, translate_UTF8ToTCVN3, translateChinaToUTF8,
                           translate2, translate3, UTF8To8859_1, visualFallbackFix})
      EXPECT_EQ(function(nullptr), "");
  }
}

}  // namespace
