#pragma once
// What windows ask about dialogs, tasks, the activity guide and the session; see shell/CoreShell.h.
#include <cstdint>
#include <optional>
#include <string>

#include "older/world/player/KPlayerTask.h"
#include "older/world/player/RoleRecords.h"
#include "older/world/shell/NoticeRecords.h"
#include "protocol/older/Battle.h"

namespace request {

// ---- Dialogs

struct CloseAnswers {};
struct ChooseAnswer {
  int option = 0;
};
struct AnswerText {
  KUiGetStringParam answer;
  int kind = 0;
};
struct ChooseReward {
  int reward = 0;
};
struct FinishProgress {
  KUiJinDuTiaoInfo progress;
};

// ---- Tasks and the guide

struct GoToTask {
  int map = 0, x = 0, y = 0;  // in cells of 32 units
};
struct ShowTask {  // its script writes the journal's lines
  int task = 0;
};
struct OpenRoom {
  int room = 0;
};
struct AskTaskValue {  // of the server
  int task = 0;
};
struct UseSystemShop {
  int service = 0;
  int value = 0;  // such as the map to go to
};
struct JoinEvent {
  enum How { WithCompanion = 0, ByTask = 1, ByEvent = 2 };
  int event = 0;
  int how = ByEvent;
};
struct AskRanking {
  int ranking = 0;
};
struct ClaimAward {
  int award = 0;  // 0 to 3
  int minutes = 0;
};

// ---- The session

struct LinkItem {  // shows an item that somebody linked in the chat
  KItemLink link;
};
struct PlayOffline {};
struct UpdateValues {};
struct LockStorage {};

}  // namespace request

namespace query {

struct TaskIcons {  // nothing: the script has none
  using Answer = std::optional<::TaskIcons>;
};
struct OnlineTime {
  using Answer = KUiOnlineAwardInfo;
};
struct BattleReport {
  using Answer = KUiBattleReport;
};
struct BattleTopEntry {
  using Answer = KUiBattleTopEntry;
  int row = 0;  // 0 to 9
};
struct WorldSeconds {  // how long the world has run
  using Answer = int;
};

}  // namespace query
