/*
 * Checks how texts are cleaned, compared and written for display: entities and markup in server
 * texts, keys for names, amounts of money, and Vietnamese letters made of separate marks.
 */
#include <gtest/gtest.h>

#include "model/text/Money.h"
#include "model/text/SearchKey.h"
#include "model/text/ServerText.h"
#include "model/text/Vietnamese.h"

namespace {

struct Case {
  std::string text, expected;
};

TEST(ServerText, DecodesEntitiesAndDropsMarkup) {
  const Case cases[] = {
      {"Nhận &#91;Kiếm&#x5D;<n>x&amp;amp;y &lt;c=1&gt;đỏ&lt;/c&gt;&#0;&#x1F600;!",
       "Nhận (Kiếm)\nx&y đỏ&#0;!"},
      {"&amp;lt;b&amp;gt;", "&lt;b&gt;"},
      {"5 > 3 &#65;&#x42;&#12a;", "5 > 3 AB&#12a;"},
      {"&#00000065; &#000000065; &#x; &#-65; &#",
       "A &#000000065; &#x; &#-65; &#"},  // at most 10 bytes to ";"
      {"a<p>b</p>c<</n>p>d", "a\nbc\nd"},
      {"a\x02wxyzb\x02xy", "ab"},
      {"a<never closed", "a"},
      {"cấp < 60 <b>vào</b>", "cấp < 60 vào"},
  };
  for (const Case& c : cases) EXPECT_EQ(noticeText(c.text), c.expected) << c.text;
  // The brackets became round in the first case of noticeText; this function leaves them square.
  EXPECT_EQ(sanitizeServerText("[a]"), "[a]");
}

// The key ignores which vowel carries the tone, but a different tone, a missing one, another vowel
// or a space at the end makes another name.
TEST(NameKey, ToneAndCapitalsMayStandElsewhere) {
  EXPECT_EQ(nameKey("ThúyKiều"), nameKey("thuýkiều"));
  EXPECT_EQ(nameKey("ĐàoHoa\u0300"), nameKey("đàohòa"));
  for (const char* const other : {"ThùyKiều", "ThuyKiều", "ThúyKiêu", "ThúyKiều "})
    EXPECT_NE(nameKey("ThúyKiều"), nameKey(other)) << other;
}

TEST(MoneyText, LeavesOutEmptyUnits) {
  const std::pair<uint32_t, std::string> cases[] = {{0, "0"},
                                                    {9900, "99 lượng"},
                                                    {1000005, "100 đĩnh 5 đồng"},
                                                    {4294967295, "429496 đĩnh 72 lượng 95 đồng"}};
  // One đĩnh is 10000 and one lượng 100, so 4294967295 leaves 7295 after 429496 đĩnh, which is 72
  // lượng and 95.
  for (const auto& [amount, text] : cases) EXPECT_EQ(formatMoneyString(amount), text);
}

TEST(VietnameseText, ComposesLettersAndDropsBrokenBytes) {
  const Case cases[] = {
      {"Tru\u031Bo\u031B\u0300ng", "\x54\x72\xc6\xb0\xe1\xbb\x9d\x6e\x67"},
      {"a\u0323\u0302", "\u1EA1\u0302"},  // in the other order, the second mark stays
      {"Y\u0323 A\u0306\u0309", "\u1EF4 \u1EB2"},
      {"\u0301n\u0303", "\u0301n\u0303"},
      {"Trường 😀", "Trường 😀"},
      {"a\x80z\xE1xyz\xE1\xBB", "azxyz"},
  };
  for (const Case& c : cases) EXPECT_EQ(zeltext::composeNFC(c.text), c.expected) << c.text;
  // The last letter takes three bytes and would be split at 4, so it is left out whole.
  EXPECT_EQ(zeltext::displayName("abờ", 4), "ab");
  EXPECT_EQ(zeltext::displayName(nullptr, 32), "");
}

}  // namespace
