/*
 * Checks how a daily row sums up the states of its quests, whether the links of the built-in
 * guides name a map, and which level a row or quest falls back to. The progress under test has two
 * sources, the player's own quest list and the states reported by id, and the cases fill neither,
 * one or both.
 */
#include "model/quests/DailyQuests.h"

#include <gtest/gtest.h>

#include "model/quests/QuestMarkup.h"
#include "model/quests/ZELTask.h"

namespace {

TEST(DailyQuests, ARowHasTheFurthestStateOfItsQuestsAndOpensTheOneThatCounts) {
  constexpr int kFamilyRow = 8;  // 50003, 50006, 50022
  const struct {
    std::map<uint32_t, int32_t> reported;
    uint32_t taken;  // the quest in the player's list; 0: none
    int32_t takenState;
    DailyStatus status;
    uint32_t opens;
  } cases[] = {
      {{}, 0, 0, kDailyNotTaken, 50003},
      {{{50022, QuestState::kDoneToday}}, 0, 0, kDailyDone, 50022},
      {{{50006, QuestState::kDone}, {50022, QuestState::kStarted}}, 0, 0, kDailyDone, 50022},
      {{{50003, QuestState::kDone}, {50022, QuestState::kReady}}, 0, 0, kDailyDone, 50022},
      {{{50003, QuestState::kStarted}}, 50006, QuestState::kReady, kDailyReady, 50006},
      {{{1, QuestState::kDone}}, 50006, QuestState::kStarted, kDailyInProgress, 50006},
  };
  for (const auto& c : cases) {
    ZELTask quests;
    // With an empty list the reported states alone decide; with no report either, the row opens
    // its first quest, 50003.
    if (c.taken) quests.tasks.push_back({.id = c.taken, .state = c.takenState});
    const DailyProgress progress{&quests, c.reported};
    EXPECT_EQ(progress.statusOf(kFamilyRow), c.status) << &c - cases;
    EXPECT_EQ(progress.questIdFor(kFamilyRow), c.opens) << &c - cases;
    // A done quest outside the rows, as id 1 in the last case, must not raise the count.
    EXPECT_EQ(progress.doneCount(), c.status == kDailyDone) << &c - cases;
  }
}

TEST(DailyQuests, EveryLinkOfTheBuiltInGuidesNamesItsMap) {
  std::vector<const char*> texts(g_dailyGuides.begin(), g_dailyGuides.end());
  for (const DailyNpcLine& line : g_dailyNpcLines) texts.push_back(line.paragraph);
  for (const char* text : texts) {
    int links = 0;
    for (const QuestParagraph& paragraph : markup::paragraphs(text, nullptr)) {
      for (const BodyRun& run : paragraph) {
        if (!run.isLink) continue;
        ++links;
        const std::string map = markup::mapNameOf(run, paragraph);
        EXPECT_TRUE(!map.empty() && run.text.starts_with(map + " - ")) << run.text << ": " << map;
      }
    }
    // A text in which no link is found would otherwise pass without a single check.
    EXPECT_GT(links, 0) << text;
  }
}

TEST(DailyQuests, ATextWithoutALevelHasThatOfItsRowOrQuest) {
  const struct {
    int row;
    uint32_t quest;
    int level;
  } cases[] = {{3, 0, 30}, {20, 0, 60}, {4, 20613, 50}, {7, 20612, 20}, {13, 20614, 40}, {9, 21005, 0}};
  for (const auto& c : cases) EXPECT_EQ(defaultDailyLevel(c.row, c.quest), c.level) << c.row;
}

}  // namespace
