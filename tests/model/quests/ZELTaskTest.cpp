/*
 * Checks the quest list as server messages fill it, and the texts and links that are read with its
 * help. Two helpers build the messages, one with a quest's name and text, the other with a single
 * variable, and both return what the list answers. Variables may arrive before the quest they
 * belong to, so the tests send them in either order.
 */
#include "model/quests/ZELTask.h"

#include <gtest/gtest.h>

#include "protocol/MessageBuilder.h"

namespace {

// The list answers 1 when the quest gets its first name, even if its variables had created it
// before, and 0 for a quest already named or for an empty name.
int add(ZELTask& quests, uint32_t id, const char* name, const char* text = "") {
  return quests.AddQuestVars(
      MessageBuilder(stQuestInfoUserCmd{.id = id, .name = fixedText<68>(name)}).addText(text).message());
}

// Exactly one variable follows the header, so a claimedCount above 1 announces more than the
// message holds.
int set(ZELTask& quests, uint32_t id, const char* name, const char* value, uint8_t claimedCount = 1) {
  return quests.UpdateQuestVars(MessageBuilder(stQuestVarsUserCmd{.id = id, .count = claimedCount})
                                    .add(QuestVariable{fixedText<32>(name), fixedText<128>(value)})
                                    .message());
}

TEST(Quests, AreAddedOnceAndChangedByTheirVariables) {
  ZELTask quests;
  EXPECT_EQ(add(quests, 5, "Sói"), 1);
  EXPECT_EQ(add(quests, 5, "Hổ", "<diffcult level='3'/>"), 0) << "its next stage";
  EXPECT_EQ(quests.GetTaskItByID(5)->name, "Hổ");
  EXPECT_EQ(add(quests, 6, ""), 0);
  EXPECT_EQ(quests.GetTaskLevel(5), 3);
  add(quests, 5, "Báo");
  EXPECT_EQ(quests.GetTaskItByID(5)->text, "<diffcult level='3'/>") << "a name alone leaves the text";

  EXPECT_EQ(set(quests, 5, "state", "-3", 200), 1);  // the count goes beyond the message
  EXPECT_TRUE(quests.GetTaskItByID(5)->isReady());
  set(quests, 5, "state", "5");
  // State 5 only hides the quest: it stays stored and can still be found by its id.
  EXPECT_FALSE(quests.GetTaskItByID(5)->isListed());
  for (const char* const state : {"-1", "-2", "0"}) {
    set(quests, 5, "state", state);
    EXPECT_FALSE(quests.GetTaskItByID(5)->isListed()) << state;
  }
  set(quests, 5, "state", "1");
  EXPECT_TRUE(quests.GetTaskItByID(5)->isListed()) << "it was taken again";

  EXPECT_EQ(set(quests, 7, "kill", "1"), 0);  // creates a hidden quest
  EXPECT_FALSE(quests.GetTaskItByID(7)->isListed());
  EXPECT_EQ(add(quests, 7, "Muộn"), 1);  // shows it, with the variable that came first
  EXPECT_TRUE(quests.GetTaskItByID(7)->isListed());
  EXPECT_EQ(quests.GetTaskValue(7, "kill"), "1");

  set(quests, 8, "state", "5");
  EXPECT_EQ(add(quests, 8, "Ẩn"), 1);
  EXPECT_FALSE(quests.GetTaskItByID(8)->isListed()) << "its state came first and hides it";
}

TEST(Quests, ARemovedQuestLeavesTheOthers) {
  ZELTask quests;
  for (const uint32_t id : {5, 6, 7}) add(quests, id, "Sói");
  quests.RemoveTask(6);
  // The removed quest stood between the two others, so a slip to either side would lose one of
  // them.
  EXPECT_TRUE(quests.GetTaskItByID(5) && quests.GetTaskItByID(7));
  EXPECT_FALSE(quests.GetTaskItByID(6));
}

TEST(Quests, AClockStartsWithItsVariable) {
  std::string shown;
  QuestNotices::getInstance().showClock = [&](uint32_t id, const std::string& name, uint32_t seconds) {
    shown += std::to_string(id) + name + std::to_string(seconds) + ' ';
  };
  ZELTask quests;
  add(quests, 5, "Sói");
  set(quests, 5, "clock", "90");
  set(quests, 5, "kill", "3");
  EXPECT_EQ(shown, "5Sói90 ");
  // The notices are shared, and the callback refers to a string that ends with this test. Left in
  // place, it would write to a dead object when a later clock starts.
  QuestNotices::getInstance().showClock = nullptr;
}

TEST(Quests, TextsShowTheirCounters) {
  ZELTask quests;
  add(quests, 5, "Sói");
  set(quests, 5, "kill", "3");
  set(quests, 5, "silver", "500.000");
  const struct {
    const char *text, *announcement, *progress;
    bool complete;
  } cases[] = {
      {"<n task=5 var=kill/>", "", "3", false},
      {"<n>Giết sói </n> <n task=5 var=kill/> <n>/10</n>", "", "Giết sói 3/10", false},
      {"<n task='5' var=\"kill\"/><n>/3</n>", "", "3/3", true},
      {"<a href='goto 1,2'>Sói</a> <n task=5 var=kill/> <n> / 1.000</n>", "", "Sói 3/ 1.000", false},
      {"<n task=5 var=silver/><n>/500.000</n>", "", "500.000/500.000", true},
      {"<n task=5 var=kill/><n>/3</n>,<n task=9 var=x/><n>/1</n>", "", "3/3\n0/1", false},
      {"<message><n task=5 var=kill>Đã giết: </n><n>/10</n></message>", "Đã giết: 3/10", "", false},
      {"<message><n task=5 var=none>Đã giết: </n></message>", "", "", false},
      {"<message><n task=5 var=kill/><n task=5 var=none>, </n></message>", "3, 0", "", false},
      {"<message><n>Chưa đóng", "Chưa đóng", "", false},
  };
  // Dots only group digits, so 3 is short of 1.000. A counter without a target, as in the first
  // case, is not complete, and one unfinished counter is enough to make the whole text incomplete.
  // Missing values read as 0, but an announcement whose only variable is missing stays empty.
  for (const auto& c : cases) {
    EXPECT_EQ(quests.GetMessageFromXML(c.text), c.announcement) << c.text;
    EXPECT_EQ(quests.ExtractProgressText(c.text), c.progress) << c.text;
    EXPECT_EQ(quests.AreCountersComplete(c.text), c.complete) << c.text;
  }
}

TEST(Quests, LinksAreFoundByTheirIndex) {
  const struct {
    const char* text;
    int index, x;  // -1: no link
  } cases[] = {{"goto 12,34", 0, 12}, {"goto 12, 34", 0, 12},        {"goto 12 ,34", 0, -1},
               {"goto12,34", 0, -1},  {"goto 1,2 goto 56,7", 1, 56}, {"goto 1,2", 1, -1}};
  // A space is needed after goto and allowed after the comma, but not before it. The index counts
  // from 0, so index 1 of "goto 1,2 goto 56,7" gives 56.
  for (const auto& c : cases) {
    int x = -1, y = -1;
    EXPECT_EQ(ZELTask::ParseGotoLink(c.text, x, y, c.index), c.x >= 0) << c.text;
    // Without a link, x must keep the -1 it had before the call.
    EXPECT_EQ(x, c.x) << c.text;
  }
}

}  // namespace
