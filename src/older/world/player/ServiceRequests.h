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
void carryOut(const CloseAnswers&);
struct ChooseAnswer {
  int option = 0;
};
void carryOut(const ChooseAnswer&);
struct AnswerText {
  KUiGetStringParam answer;
  int kind = 0;
};
void carryOut(const AnswerText&);
struct ChooseReward {
  int reward = 0;
};
void carryOut(const ChooseReward&);
struct FinishProgress {
  KUiJinDuTiaoInfo progress;
};
void carryOut(const FinishProgress&);

// ---- Tasks and the guide

struct GoToTask {
  int map = 0, x = 0, y = 0;  // in cells of 32 units
};
void carryOut(const GoToTask&);
struct ShowTask {  // its script writes the journal's lines
  int task = 0;
};
void carryOut(const ShowTask&);
struct AskTaskValue {  // of the server
  int task = 0;
};
void carryOut(const AskTaskValue&);
struct UseSystemShop {
  int service = 0;
  int value = 0;  // such as the map to go to
};
void carryOut(const UseSystemShop&);
struct JoinEvent {
  enum How { WithCompanion = 0, ByTask = 1, ByEvent = 2 };
  int event = 0;
  int how = ByEvent;
};
void carryOut(const JoinEvent&);
struct AskRanking {
  int ranking = 0;
};
void carryOut(const AskRanking&);
struct ClaimAward {
  int award = 0;  // 0 to 3
  int minutes = 0;
};
void carryOut(const ClaimAward&);

// ---- The session

struct LinkItem {  // shows an item that somebody linked in the chat
  KItemLink link;
};
void carryOut(const LinkItem&);
struct PlayOffline {};
void carryOut(const PlayOffline&);
struct UpdateValues {};
void carryOut(const UpdateValues&);
struct LockStorage {};
void carryOut(const LockStorage&);

}  // namespace request

namespace query {

struct TaskIcons {};
std::optional<::TaskIcons> answer(const TaskIcons&);  // nothing: the script has none
struct OnlineTime {};
KUiOnlineAwardInfo answer(const OnlineTime&);
struct BattleReport {};
KUiBattleReport answer(const BattleReport&);
struct BattleTopEntry {
  int row = 0;  // 0 to 9
};
KUiBattleTopEntry answer(const BattleTopEntry&);
struct WorldSeconds {};  // how long the world has run
int answer(const WorldSeconds&);

}  // namespace query
