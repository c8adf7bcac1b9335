#include "protocol/NpcDialog.h"
#include "support/GameTest.h"

namespace {

class NpcDialogTest : public GameTest {
 protected:
  void talk(const std::string& script, uint8_t show = 1) {
    feed(MessageBuilder(NpcScript{.npcId = 7, .show = show}).addText(script));
  }
};

TEST_F(NpcDialogTest, AnOptionLeadsToAPageAndAQuestOptionSendsItsCommand) {
  talk(R"lua(function MainDialog() this:AddTalk("Chào (GetName)") dlg:AddDialogItem("Việc", "Work") end
             function Work() AddTaskCmdItem("Thiếu số", "x", 1) AddTaskCmdItem("Nhận việc", "accept", 258, 3) end)lua");
  EXPECT_TRUE(sees("Chào LạcHà")) << screenTexts();
  ASSERT_TRUE(tap("Việc"));
  EXPECT_FALSE(sees("Chào"));
  EXPECT_FALSE(sees("Thiếu số"));
  ASSERT_TRUE(tap("Nhận việc"));
  EXPECT_EQ(lastSentHex(), toHex(fromHex("1703 00000000 02010000 616363657074 00000000000000000000 03")));
  EXPECT_FALSE(sees("NpcDialog"));
}

TEST_F(NpcDialogTest, AFaultyScriptLeavesAWindowThatCanBeClosed) {
  talk(R"(function MainDialog() AddTalk("Ẩn") end)", 0);
  EXPECT_FALSE(sees("NpcDialog"));
  talk(R"(function MainDialog() AddTalk("Trước lỗi") missing() AddTalk("Sau lỗi") end)");
  EXPECT_TRUE(sees("Trước lỗi"));
  EXPECT_FALSE(sees("Sau lỗi"));
  talk("function MainDialog( end");
  EXPECT_FALSE(sees("Trước lỗi"));
  ASSERT_TRUE(tap("NpcDialogClose"));
  EXPECT_FALSE(sees("NpcDialog"));
}

}  // namespace
