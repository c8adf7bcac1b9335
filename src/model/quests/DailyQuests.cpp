/*
 * Works out how far the player is with a daily row by merging two sources: the quest list, which
 * may be null, and the states reported by quest id. Both are looked up for the ids that questIdsOf
 * cuts from the fixed catalogue, and the furthest status wins. The remaining functions pick the
 * quest whose guide a row opens and fill gaps in guide texts.
 */
#include "model/quests/DailyQuests.h"

#include <algorithm>
#include <span>

#include "model/quests/ZELTask.h"

namespace {

std::span<const uint32_t> questIdsOf(int row) {
  if (row < 0 || row >= kDailyRowCount) return {};
  const auto& ids = g_dailyQuestRows[static_cast<size_t>(row)].questIds;
  return {ids.begin(), std::ranges::find(ids, 0u)};
}

DailyStatus statusOfReport(int32_t state) {
  if (state == QuestState::kDone || state == QuestState::kDoneToday) return kDailyDone;
  return state == QuestState::kReady ? kDailyReady : kDailyInProgress;
}

}  // namespace

DailyStatus DailyProgress::statusOf(int row) const {
  // std::max relies on the order of DailyStatus: a row with one quest in progress and another
  // reported done comes out as done.
  DailyStatus status = kDailyNotTaken;
  for (const uint32_t id : questIdsOf(row)) {
    if (const auto* quest = quests ? quests->GetTaskItByID(id) : nullptr)
      status = std::max(status, quest->isReady() ? kDailyReady : kDailyInProgress);
    if (const auto report = reportedStates.find(id); report != reportedStates.end())
      status = std::max(status, statusOfReport(report->second));
  }
  return status;
}

uint32_t DailyProgress::questIdFor(int row) const {
  const std::span<const uint32_t> ids = questIdsOf(row);
  for (const uint32_t id : ids)
    if (quests && quests->GetTaskItByID(id)) return id;
  // Without a listed quest, a report that is not negative, or is kReady, goes before other
  // reports. The last resort is the row's first id, or 0 for an empty row.
  for (const uint32_t id : ids) {
    const auto report = reportedStates.find(id);
    if (report != reportedStates.end() && (report->second >= 0 || report->second == QuestState::kReady))
      return id;
  }
  for (const uint32_t id : ids)
    if (reportedStates.contains(id)) return id;
  return ids.empty() ? 0 : ids.front();
}

int DailyProgress::doneCount() const {
  int count = 0;
  for (int row = 0; row < kDailyRowCount; ++row)
    if (statusOf(row) == kDailyDone) ++count;
  return count;
}

int defaultDailyLevel(int row, uint32_t questId) {
  constexpr std::pair<int, int> kByRow[] = {{3, 30}, {20, 60}};
  constexpr std::pair<uint32_t, int> kByQuest[] = {{20612, 20}, {20613, 50}, {20614, 40}};
  // The row goes first: row 3 gives 30 whatever the quest, while quest 20613 in row 5 gives 50.
  for (const auto& [key, level] : kByRow)
    if (key == row) return level;
  for (const auto& [key, level] : kByQuest)
    if (key == questId) return level;
  return 0;
}

std::string withDailyNpcLine(std::string guide, uint32_t questId) {
  const size_t end = guide.find("</body>");
  const auto line = std::ranges::find(g_dailyNpcLines, questId, &DailyNpcLine::questId);
  // A guide without a closing body tag has no place for the paragraph and comes back unchanged.
  if (end != std::string::npos && line != g_dailyNpcLines.end() && guide.find("goto ") == std::string::npos)
    guide.insert(end, line->paragraph);
  return guide;
}
