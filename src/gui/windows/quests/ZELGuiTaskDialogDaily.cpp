// The journal's daily tab: the activities' status, and their guides from the server.
#include "gui/windows/quests/QuestText.h"
#include "gui/windows/quests/ZELGuiTaskDialog.h"
#include "model/quests/DailyQuests.h"
#include "protocol/Send.h"

namespace {

// Both times count from the start of one wait, not from each other: without an answer, update()
// repeats the request at 3 s and gives up at 6 s. Giving up only changes the placeholder text, and
// a late answer is still accepted by UpdateQuestGuide().
constexpr float kGuideRetrySeconds = 3, kGuideGiveUpSeconds = 6;
constexpr float kStatusWidth = 96;  // at scale 1

// For an activity without a built-in guide.
std::string placeholderGuide(uint32_t questId, bool gaveUp) {
  if (!gaveUp)
    return "<body><p><n color=\"255,220,220,220\">Đang tải thông tin chi tiết nhiệm vụ...</n></p></body>";
  return "<body><p><n color=\"255,255,180,180\">Chưa có thông tin hướng dẫn nhiệm vụ #" +
         std::to_string(questId) +
         " .</n></p><p><n color=\"255,170,170,170\">Vui lòng thử lại sau.</n></p></body>";
}

}  // namespace

// Daily selections sit at the top of the uint32_t range, so one unsigned comparison is enough. Row
// 3 is stored as 4294901763 and minus 4294901760 gives 3, while quest id 5 wraps round to 65541
// and counts as no daily row.
std::optional<int> ZELGuiTaskDialog::selectedDailyRow() const {
  const uint32_t row = selectedId - dailySelection(0);
  return row < kDailyRowCount ? std::optional(static_cast<int>(row)) : std::nullopt;
}

// The temporary shared_ptr from lock() lives until the end of the full expression, which keeps the
// raw pointer valid during the call. Keeping the DailyProgress in a variable would lose that. An
// expired task is passed on as null.
int ZELGuiTaskDialog::dailyQuestIdFor(int row) const {
  return static_cast<int>(DailyProgress{task.lock().get(), questStates}.questIdFor(row));
}

int ZELGuiTaskDialog::dailyStatusOf(int row) const {
  return DailyProgress{task.lock().get(), questStates}.statusOf(row);
}

int ZELGuiTaskDialog::dailyDoneCount() const {
  return DailyProgress{task.lock().get(), questStates}.doneCount();
}

// ---- Asking the server

void ZELGuiTaskDialog::requestAllQuestStates() { send(QuestStatesRequest{}); }

// The records replace the whole map, so an activity missing from them loses its earlier state, and
// of two records with one id the last wins. They are stored even while the tab is hidden.
void ZELGuiTaskDialog::UpdateQuestStates(std::span<const QuestStateEntry> records) {
  questStates.clear();
  for (const QuestStateEntry& record : records) questStates[uint32_t{record.id}] = record.state;
  if (!showsDailyTab()) return;
  // Comes before the redraw because the new states can change which quest id the selected row
  // stands for.
  requestSelectedGuide();
  redrawUnlessHeld();
}

void ZELGuiTaskDialog::requestSelectedGuide() {
  if (const std::optional<int> row = selectedDailyRow())
    requestQuestGuide(static_cast<uint32_t>(dailyQuestIdFor(*row)));
}

void ZELGuiTaskDialog::requestQuestGuide(uint32_t questId) {
  if (questId == 0) return;
  // An empty answer is cached too, so it is not requested again; dailyText() then falls through to
  // the built-in guide or the placeholder.
  if (const auto cached = guideCache.find(questId); cached != guideCache.end()) {
    guideQuestId = questId;
    guideText = cached->second;
    guideReceived = true;
    guideGaveUp = false;
    return;
  }
  // Only another quest restarts the clock. Asking again for the same one keeps the elapsed time,
  // so frequent state updates can't put off giving up.
  if (questId != guideQuestId) {
    guideElapsed = 0;
    guideRetries = 0;
    guideGaveUp = false;
  }
  guideQuestId = questId;
  guideReceived = false;
  guideText.clear();
  send(QuestGuideRequest{.id = questId});
}

void ZELGuiTaskDialog::UpdateQuestGuide(uint32_t questId, std::string_view text) {
  guideCache[questId] = text;
  // The selection may have moved on while the request was under way; such an answer is cached but
  // leaves the wanted guide alone.
  if (questId != guideQuestId) return;
  guideText = text;
  guideReceived = true;
  if (showsDailyTab()) redrawUnlessHeld();
}

void ZELGuiTaskDialog::update(float dt) {
  // The wait advances only while the daily tab is showing, so closing the journal pauses it.
  if (!showsDailyTab() || guideQuestId == 0 || guideReceived || guideGaveUp) return;
  guideElapsed += dt;
  if (guideElapsed >= kGuideRetrySeconds && guideRetries == 0) {
    guideRetries = 1;
    send(QuestGuideRequest{.id = guideQuestId});
  }
  if (guideElapsed >= kGuideGiveUpSeconds) {
    guideGaveUp = true;
    redrawUnlessHeld();
  }
}

// ---- Rows and detail

void ZELGuiTaskDialog::addDailyRow(int row) {
  const DailyQuestRow& activity = g_dailyQuestRows[static_cast<size_t>(row)];
  const auto status = static_cast<size_t>(activity.isTracked() ? dailyStatusOf(row) : kDailyUntracked);
  Panel* panel = appendRow(dailySelection(row), activity.name, kRowTextColor, kStatusWidth);

  const float s = uiScale;
  const Size size = panel->size();
  const TextStyle style{.size = 13 * s, .color = g_dailyStatusColors[status]};
  panel->add(
      shrinkingLabel(g_dailyStatusTexts[status], style, {kStatusWidth * s, size.height - 4 * s}, {1, 0.5f}),
      {size.width - 8 * s, size.height / 2});
}

// Sources in falling priority: the player's own quest text, the server's guide, the built-in
// guide, the placeholder.
std::string ZELGuiTaskDialog::dailyText(int row, uint32_t questId) const {
  if (const ZELTask::stTaskData* quest = findQuest(questId); quest && !quest->text.empty())
    return quest->text;
  if (guideQuestId == questId && guideReceived && !guideText.empty())
    return withDailyNpcLine(guideText, questId);
  const char* builtIn = g_dailyGuides[static_cast<size_t>(row)];
  return builtIn ? builtIn : placeholderGuide(questId, guideGaveUp);
}

void ZELGuiTaskDialog::showDailyDetail(int row) {
  const auto questId = static_cast<uint32_t>(dailyQuestIdFor(row));
  const std::string text = dailyText(row, questId);
  const ZELTask::stTaskData* quest = findQuest(questId);
  // Each later source is tried only while the level is still 0 or less. If none gives one, the
  // subtitle shows today's count instead.
  int level = quest ? static_cast<int>(quest->level) : 0;
  if (level <= 0) level = ZELTask::GetLevelFromXML(text);
  if (level <= 0) level = defaultDailyLevel(row, questId);

  const std::string status = g_dailyStatusTexts[static_cast<size_t>(dailyStatusOf(row))];
  showDetailParts(true, false);
  detailTitle->setText(g_dailyQuestRows[static_cast<size_t>(row)].name);
  detailSubtitle->setText(level > 0 ? "Cấp độ: " + std::to_string(level) + "   -   " + status
                                    : status + "   -   hôm nay " + std::to_string(dailyDoneCount()) + '/' +
                                          std::to_string(kDailyRowCount));
  buildBodyContent(text);
}
