// Command 23: quests.
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/quests/ZELGuiTaskDialog.h"
#include "gui/windows/quests/ZELGuiTaskList.h"
#include "model/quests/ZELTask.h"
#include "protocol/Quests.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/handlers/OpenWindow.h"
#include "scene/handlers/SceneHandlers.h"

namespace {

constexpr uint32_t kSystemChannel = 6, kPlainLine = 1;
constexpr unsigned kCompletionColor = 0xFFFFDC00;

// Looks the window up at each use, so no pointer outlives a closed window. Callers have to test
// the result.
ZELGuiTaskDialog* journal() { return openWindow<ZELGuiTaskDialog>(); }

// Uses m_mainPlayer without a test; parseTaskMessage guarantees it. Either window may be missing
// without affecting the other.
void refreshWindows(ZELGameScene& scene) {
  ZELTask* const quests = &scene.m_mainPlayer->quests();
  if (scene.m_taskList) scene.m_taskList->refresh(quests);
  if (journal()) journal()->refresh(quests);
}

// The quest log reads the variable part from the message itself, hence the unused record. The log
// has to change before the windows are refreshed from it.
void onQuestAdded(ZELGameScene& scene, const stQuestInfoUserCmd&, const Message& message) {
  scene.m_mainPlayer->quests().AddQuestVars(message);
  refreshWindows(scene);
}

void onQuestVariables(ZELGameScene& scene, const stQuestVarsUserCmd&, const Message& message) {
  scene.m_mainPlayer->quests().UpdateQuestVars(message);
  refreshWindows(scene);
}

void onQuestRemoved(ZELGameScene& scene, const QuestRemoved& removed) {
  ZELTask& quests = scene.m_mainPlayer->quests();
  const uint32_t id = removed.id;
  // Everything needed from this entry is taken before RemoveTask, after which the pointer must not
  // be used.
  const ZELTask::stTaskData* const quest = quests.GetTaskItByID(id);
  // A copy, so it survives the removal. An unknown or nameless quest with id 57 becomes "Nhiệm vụ
  // 57".
  const std::string name = quest && !quest->name.empty() ? quest->name : textf("Nhiệm vụ %u", id);
  // A quest missing from the log counts as completed; only one marked as abandoned goes without
  // the completion lines.
  const bool completed = !quest || !quest->abandoned;
  quests.RemoveTask(id);
  ZELGameGuiManager::getInstance()->RemoveTaskTimeMessage(id);
  if (completed) {
    const std::string line = "Hoàn thành nhiệm vụ: " + name;
    ZELGameGuiManager::getInstance()->addMiniChatMessageOnly(kSystemChannel, kPlainLine, line);
    ZELGameGuiManager::AddClientTaskMessage(line, kCompletionColor);
  }
  refreshWindows(scene);
}

// The states go to the journal only and are not kept in the quest log, so they are lost when it
// isn't open.
void onQuestStates(ZELGameScene&, const QuestStates& states, const Message& message) {
  if (journal()) journal()->UpdateQuestStates(message.list<QuestStateEntry>(sizeof states, states.count));
}

void onQuestGuide(ZELGameScene&, const QuestGuide& guide, const Message& message) {
  if (journal()) journal()->UpdateQuestGuide(guide.id, message.text(sizeof guide));
}

// QuestNotice has a row with an empty function, so the message is known but changes nothing.
const SceneHandler kHandlers[] = {
    onScene<stQuestInfoUserCmd>(onQuestAdded), onScene<stQuestVarsUserCmd>(onQuestVariables),
    onScene<QuestRemoved>(onQuestRemoved),     onScene<QuestNotice>([](ZELGameScene&, const QuestNotice&) {}),
    onScene<QuestStates>(onQuestStates),       onScene<QuestGuide>(onQuestGuide),
};

}  // namespace

bool ZELGameScene::parseTaskMessage(const Message& message) {
  // The player is tested first because the functions above dereference it. Without one the result
  // is false and no row is tried.
  return m_mainPlayer && dispatch(kHandlers, message, *this);
}
