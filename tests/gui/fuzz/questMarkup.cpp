// A quest's text, read by the quest list and laid out as the tracker and the journal do.
#include <cstddef>
#include <cstdint>

#include "engine/test/TestApp.h"
#include "gui/windows/quests/QuestText.h"
#include "model/quests/ZELTask.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t length) {
  engine::TestApp test;
  const std::string text(textOf({bytes, length}));
  ZELTask quests;
  quests.tasks.emplace_back(ZELTask::stTaskData{.id = 5}).UpdateTaskData("kill", "3");
  quests.GetMessageFromXML(text);
  quests.ExtractProgressText(text);
  quests.AreCountersComplete(text);
  int x = 0, y = 0;
  ZELTask::ParseGotoLink(text, x, y, 1);
  ZELTask::GetLevelFromXML(text);

  ScrollView* view = ScrollView::create({300, 150});
  showFlowingQuestText(*view, markup::paragraphs(text, &quests), 1, {});
  showStackedQuestText(*view, markup::paragraphs(text, &quests), 1, {});
  test.frame();
  return 0;
}
