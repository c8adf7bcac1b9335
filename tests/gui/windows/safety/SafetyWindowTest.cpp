/*
 * Operates the window that protects the player's belongings with a code, tapping its keypad and
 * reading the requests that result. Setting, saving and changing each pass through one or more
 * entries of a code before anything is sent.
 */
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/safety/ZELGuiSafeGameDlg.h"
#include "protocol/Safety.h"
#include "support/GameTest.h"

namespace {

struct SafetyWindowTest : GameTest {
  SafetyWindowTest() { ZELGameGuiManager::getInstance()->replaceWindow<ZELGuiSafeGameDlg>(); }
  void enter(std::string_view code) {
    // A failed ASSERT leaves only this helper, not the test that called it.
    for (const char digit : code) ASSERT_TRUE(tap({digit}));
    ASSERT_TRUE(tap("Xác nhận"));
  }
  // Two hex digits stand for each byte of the common header that is cut off.
  std::string lastPayload() const { return lastSentHex().substr(2 * sizeof(stNullUserCmd)); }
};

TEST_F(SafetyWindowTest, ANewCodeIsSentOnlyIfBothEntriesAgree) {
  // The first round ends in two different codes, and the check at the start of the second shows
  // that nothing was sent.
  for (const char* repeated : {"0043", "0042"}) {
    EXPECT_TRUE(sent.empty());
    ASSERT_TRUE(tap("Bật bảo vệ"));
    ASSERT_TRUE(tap("Đồng ý"));
    enter("0042");
    enter(repeated);
  }
  ASSERT_EQ(allSent<SetSafety>().size(), 1u);
  // The code travels as a number: 0042 becomes 42, which is 2a.
  EXPECT_EQ(lastPayload(), "2a00000001");
}

TEST_F(SafetyWindowTest, FollowsTheReportAndSavesTheTickedActions) {
  tap("Đổi mã");
  EXPECT_FALSE(sees("Bước 1/3")) << "there is no code yet";
  feed(SafetyReport{.state = 0, .flags = 5});
  EXPECT_TRUE(sees("Tài sản của bạn đang được bảo vệ!"));
  // The two taps turn flags 5 into 6, binary 101 into 110: one box is cleared and the other is
  // ticked.
  ASSERT_TRUE(tap("box:Lấy đồ từ túi thứ 3"));
  ASSERT_TRUE(tap("box:Tháo / phân rã trang bị"));
  ASSERT_TRUE(tap("Lưu mục bảo vệ"));
  enter("7");
  EXPECT_EQ(lastPayload(), "0700000006");

  ASSERT_TRUE(tap("Đổi mã"));
  // The old code is followed by the new one twice. Here the new code is sent as text and keeps its
  // leading zero.
  for (const char* code : {"7", "0123", "0123"}) enter(code);
  ASSERT_EQ(allSent<ChangeSafetyCode>().size(), 1u);
  EXPECT_EQ(allSent<ChangeSafetyCode>()[0].newCode.text(), "0123");
}

}  // namespace
