#pragma once
// Quests. The server owns their logic and sends texts (see model/quests/QuestMarkup.h) and variables.
#include "protocol/ValueMessage.h"

// Values of the quest variable "state" and of the states in QuestStates. Any other means "in progress".
namespace QuestState {
constexpr int32_t kStarted = 1;
constexpr int32_t kHidden = 5;
constexpr int32_t kDone = -1;
constexpr int32_t kDoneToday = -2;
constexpr int32_t kReady = -3;  // the objectives are met; it waits for the hand-in
}  // namespace QuestState

#pragma pack(push, 1)

struct stQuestInfoUserCmd {  // server → client: a new quest; its text follows
  static constexpr MessageId kId{Command::Task, 1};
  stNullUserCmd head;
  uint32_t id;
  FixedText<68> name;
};

struct QuestVariable {
  FixedText<32> name;
  FixedText<128> value;
};
struct stQuestVarsUserCmd {  // server → client; `count` QuestVariable follow
  static constexpr MessageId kId{Command::Task, 2};
  stNullUserCmd head;
  uint32_t id;
  uint8_t count;
};

struct QuestCommand {  // client → server: the player chose a quest option of an NPC
  static constexpr MessageId kId{Command::Task, 3};
  stNullUserCmd head;
  uint32_t id;
  FixedText<16> word;  // what the NPC's script put into the option, as are `id` and `step`
  uint8_t step;
};

struct QuestRemoved {  // server → client: completed or abandoned
  static constexpr MessageId kId{Command::Task, 4};
  stNullUserCmd head;
  uint32_t id;
};
using AbandonQuestRequest = QuestRemoved;  // client → server

using ValidQuestsRequest = NumberMessage<Command::Task, 6>;  // client → server; the value is 0
using QuestNotice = EmptyMessage<Command::Task, 8>;          // server → client; has no effect

struct QuestStatesRequest {  // client → server
  static constexpr MessageId kId{Command::Task, 9};
  stNullUserCmd head;
  uint32_t unused;
};
struct QuestStateEntry {
  uint32_t id;
  int32_t state;
  uint32_t unused;
};
struct QuestStates {  // server → client; `count` QuestStateEntry follow
  static constexpr MessageId kId{Command::Task, 10};
  stNullUserCmd head;
  uint32_t unused;
  uint32_t count;
};

struct QuestGuideRequest {  // client → server
  static constexpr MessageId kId{Command::Task, 11};
  stNullUserCmd head;
  uint32_t unused;
  uint32_t id;
};
struct QuestGuide {  // server → client; the guide's text follows
  static constexpr MessageId kId{Command::Task, 12};
  stNullUserCmd head;
  uint32_t unused;
  uint32_t id;
  FixedText<68> name;  // not shown
};

#pragma pack(pop)
static_assert(sizeof(stQuestInfoUserCmd) == 78 && sizeof(stQuestVarsUserCmd) == 11 &&
              sizeof(QuestVariable) == 160);
static_assert(sizeof(QuestCommand) == 27 && sizeof(QuestRemoved) == 10 && sizeof(QuestStatesRequest) == 10);
static_assert(sizeof(QuestStates) == 14 && sizeof(QuestStateEntry) == 12);
static_assert(sizeof(QuestGuideRequest) == 14 && sizeof(QuestGuide) == 82);
