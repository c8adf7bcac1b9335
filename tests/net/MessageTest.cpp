/*
 * Reads hand-built bytes through Message and FixedText: a typed read is null or empty when it
 * would pass the given length, and a text stops before a letter that the field's width has cut.
 */
#include "net/Message.h"

#include <gtest/gtest.h>

namespace {

#pragma pack(push, 1)
// Packed to match the wire: count lies at offset 6 and the list begins at 8.
struct Members {
  stNullUserCmd head;
  uint16_t count;
};
struct Member {
  uint32_t id;
  FixedText<8> name;
};
#pragma pack(pop)

TEST(Message, NeverReadsPastItsEnd) {
  // 35 bytes: 8 of Members, two entries of 12 and 3 of a third. The count claims 65535, but only
  // the two whole entries may be listed. The second name fills its 8 bytes without a terminator.
  std::string bytes("\x15\x04....\xFF\xFF", 8);
  bytes += std::string("\1\0\0\0An\0xxxxx", 12) + std::string("\2\0\0\0Th\xE1\xBB\xA7yyy", 12) + "cut";
  const Message message(bytes.data(), bytes.size());
  EXPECT_EQ(message.command(), 21);
  EXPECT_EQ(message.parameter(), 4);
  const auto* members = message.as<Members>();
  ASSERT_TRUE(members);
  const auto list = message.list<Member>(sizeof(Members), members->count);
  ASSERT_EQ(list.size(), 2u);
  EXPECT_EQ(list[0].name.text(), "An");
  EXPECT_EQ(list[1].id, 2u);
  EXPECT_EQ(list[1].name.text(), "Thủyyy");

  EXPECT_TRUE(message.at<Member>(20));
  EXPECT_FALSE(message.at<Member>(24));
  // SIZE_MAX plus the size of Member wraps around to 11, which a check by addition would accept.
  EXPECT_FALSE(message.at<Member>(SIZE_MAX));
  EXPECT_TRUE(message.list<Member>(SIZE_MAX - 3, SIZE_MAX).empty());
  EXPECT_EQ(message.text(12), "An");
  EXPECT_EQ(message.text(12, 1), "A");
  EXPECT_EQ(message.text(35), "");
  EXPECT_EQ(Message("T\xF3", 2).text(0), "T\xF3");  // "Tú" in an older code page

  const Message none(nullptr, 100);
  EXPECT_FALSE(none.as<stNullUserCmd>());
  EXPECT_EQ(none.command(), 0);
  EXPECT_EQ(Message("\5", 1).parameter(), 0);
}

TEST(FixedText, EndsAtItsWidthButNeverInsideALetter) {
  const struct Case {
    std::string field, text;
  } cases[] = {{"12345678", "12345678"},
               {"12345Ạ", "12345Ạ"},
               {std::string("123456\xE1\xBA", 8), "123456"},
               {"1234567\xC4", "1234567"},
               {std::string("ab\0defgh", 8), "ab"},
               {std::string("ab\xE1\xBA\0...", 8), "ab"},       // cut by the sender
               {std::string("MinhT\xF3\0\0", 8), "MinhT\xF3"},  // "ú" in an older code page
               {"1234\x80\x80\x80\x80", "1234\x80\x80\x80\x80"},
               {std::string(8, '\0'), ""}};
  for (const auto& c : cases) {
    FixedText<8> field;
    ASSERT_EQ(c.field.size(), 8u);
    // Copied directly, because set() leaves room for a terminator and could not fill all 8 bytes.
    std::memcpy(field.bytes, c.field.data(), 8);
    EXPECT_EQ(field.text(), c.text);
  }
}

TEST(FixedText, IsAlwaysTerminatedWhenItIsSent) {
  FixedText<8> field;
  std::memset(field.bytes, 'x', 8);
  field.set("a longer name");
  EXPECT_EQ(std::string(field.bytes, 8), std::string("a longe\0", 8));
  field.set({});
  EXPECT_EQ(field.view(), "");
  field.set("b");
  EXPECT_EQ(std::string(field.bytes, 8), std::string("b\0\0\0\0\0\0\0", 8));
}

}  // namespace
