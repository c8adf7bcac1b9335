#pragma once
// The main player's quests, as the server reports them. Main thread.
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "protocol/Quests.h"

// How quests reach the screen. The quest tracker sets these; an empty one is skipped.
struct QuestNotices {
  static QuestNotices& getInstance();
  std::function<void(const std::string& line)> announce;
  std::function<void(uint32_t id, const std::string& text, uint32_t seconds)> showClock;
};

class ZELTask {
 public:
  static constexpr uint32_t kFirstSideQuest = 10000;  // lower ids are main quests
  static constexpr uint32_t kLastListedQuest = 100000;

  using stTaskDataVar = QuestVariable;
  struct stTaskData {
    uint32_t id = 0;
    std::string name;  // empty while only variables have arrived
    std::string text;  // see QuestMarkup.h
    uint32_t level = 0;
    int32_t state = QuestState::kStarted;
    bool visible = false;
    bool abandoned = false;  // by the player, so its removal is no completion
    std::vector<stTaskDataVar> vars;

    // Returns 1 if the variable existed. "state" also sets the state, and "clock" starts a countdown.
    int UpdateTaskData(std::string_view variable, std::string_view value);
    std::string GetValue(std::string_view variable) const;  // "0" if there is none

    bool isMain() const { return id < kFirstSideQuest; }
    bool isListed() const { return visible && id <= kLastListedQuest; }
    bool isReady() const { return state == QuestState::kReady; }
    std::string title() const;  // the name, with a note when it is ready
  };

  ZELTask() = default;
  ZELTask(const ZELTask&) = delete;
  ZELTask& operator=(const ZELTask&) = delete;

  int AddQuestVars(const Message& questInfo);     // a stQuestInfoUserCmd; 1 if the quest was added
  int UpdateQuestVars(const Message& variables);  // a stQuestVarsUserCmd; 1 if the quest existed
  void RemoveTask(uint32_t id);

  // Null if there is no such quest. Valid until the list changes.
  stTaskData* GetTaskItByID(uint32_t id);
  const stTaskData* GetTaskItByID(uint32_t id) const;
  std::string GetTaskValue(uint32_t id, std::string_view name) const;  // "0" if there is none

  // What a quest's text says with the present variables.
  std::string GetMessageFromXML(const std::string& text) const;    // the announcement; empty: none
  std::string ExtractProgressText(const std::string& text) const;  // one line for each counter
  bool AreCountersComplete(const std::string& text) const;         // false if there are none
  static bool ParseGotoLink(const std::string& text, int& x, int& y, int index);
  static int GetLevelFromXML(const std::string& text);

  // For windows that outlive the player: expires with this list.
  std::weak_ptr<ZELTask> watch() const { return m_self; }

  std::vector<stTaskData> tasks;  // in order of arrival

  // Nothing calls this.
  int GetTaskLevel(uint32_t id) const;  // -1 if there is no such quest

 private:
  std::shared_ptr<ZELTask> m_self{this, [](ZELTask*) {}};
};

// Shows a countdown line on the HUD.
void ZELTaskShowClock(uint32_t id, const char* text, uint32_t seconds);
