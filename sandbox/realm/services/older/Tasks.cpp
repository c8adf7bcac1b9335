// The village elder's tasks. Their values go to the client, whose scripts show them in the journal and the
// tracker (sandbox/data/older/ui/fsnewtaskwindow.lua).
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Windows.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderCombat.h"
#include "sandbox/realm/older/OlderExperience.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderTalk.h"

namespace realm {
namespace {

enum State : int { Open, Taken, Done, Paid };

struct Task {
  const char *title, *request;
  int wanted;  // monsters or people
  int map;
  const char* goal;  // its spot or area
};
constexpr Task kTasks[] = {
    {"Diệt lợn rừng", "Lợn rừng phá hết hoa màu ngoài cổng đông. Diệt giúp ta năm con nhé?", 5, kOlderField,
     "monsters-1"},
    {"Thăm thợ rèn", "Lâu rồi ta chưa gặp thợ rèn. Thay ta đến chào ông ấy nhé?", 1, kOlderTown, "smith"},
};
constexpr size_t kBoars = 0, kVisit = 1;
constexpr int kFirstValue = 1010, kValuesOfTask = 10;

struct Progress {
  int state = Open, count = 0;
  auto fields() { return std::tie(state, count); }
};
struct Tasks {
  std::vector<Progress> all = std::vector<Progress>(std::size(kTasks));
  auto fields() { return std::tie(all); }
};
constexpr Saved<Tasks> kProgress{"older-tasks"};

Progress& progressOf(OlderPlayer& player, size_t task) { return kProgress.of(player).all.at(task); }

OlderPlace goalOf(OlderPlayer& player, const Task& task) {
  const Map& map = olderMap(player.world.base, task.map);
  const auto area = map.areas.find(task.goal);
  if (area == map.areas.end()) return olderSpot(player.world.base, task.map, task.goal);
  return olderPlaceOf(task.map,
                      {area->second.x + area->second.width / 2, area->second.y + area->second.height / 2});
}

// As the scripts read them: state, count, and the map and cell of the goal.
void sendValues(OlderPlayer& player, size_t task) {
  const Progress& progress = progressOf(player, task);
  const bool isDone = progress.state == Done, isUnderWay = isDone || progress.state == Taken;
  const OlderPlace goal =
      isDone ? olderSpot(player.world.base, kOlderTown, "elder") : goalOf(player, kTasks[task]);
  const int values[] = {progress.state, progress.count, isUnderWay ? goal.map : 0, goal.x / OlderPlace::kCell,
                        goal.y / OlderPlace::kCell};
  const auto first = kFirstValue + kValuesOfTask * static_cast<uint32_t>(task);
  for (size_t i = 0; i < std::size(values); ++i)
    player.send(TaskValueChanged{.task = static_cast<uint32_t>(first + i), .value = values[i]});
}
void sendAll(OlderPlayer& player) {
  for (size_t task = 0; task < std::size(kTasks); ++task) sendValues(player, task);
}

void advance(OlderPlayer& player, size_t task) {
  Progress& progress = progressOf(player, task);
  if (progress.state != Taken) return;
  if (++progress.count >= kTasks[task].wanted) progress.state = Done;
  sendValues(player, task);
  tellOlder(player, textf("%s: %d/%d", kTasks[task].title, progress.count, kTasks[task].wanted));
}

// ---- The elder

constexpr int kMoneyReward = 1, kExperienceReward = 2, kXuReward = 3;  // the pictures' numbers

void take(OlderPlayer& player, size_t task) {
  askOlder(player, kTasks[task].request,
           {{"Xin nhận việc",
             [task](OlderPlayer& taker) {
               progressOf(taker, task) = {.state = Taken};
               sendValues(taker, task);
               talkOlder(taker, {"Tốt lắm, trông cậy vào ngươi."});
             }},
            {"Để sau", {}}});
}

void report(OlderPlayer& player) {
  player.send(OpenReward{.values = {kMoneyReward, kExperienceReward, kXuReward},
                         .title = fixedText<256>("Ngươi đã giúp dân làng. Hãy chọn một phần thưởng.")});
}

void reward(OlderPlayer& player, const AnswerReward& answer) {
  for (size_t task = 0; task < std::size(kTasks); ++task) {
    Progress& progress = progressOf(player, task);
    if (progress.state != Done) continue;
    progress.state = Paid;
    sendValues(player, task);
    OlderSheet& sheet = player.sheet;
    if (answer.first == kMoneyReward) sheet.money += 5000;
    if (answer.first == kXuReward) sheet.xu += 10;
    if (answer.first == kExperienceReward) earnOlder(player, 500);
    return olderBag::sendMoney(player);
  }
}

bool hasState(OlderPlayer& player, size_t task, State state) {
  return progressOf(player, task).state == state;
}

const OlderOffer kTakeBoars{olderTemplate::kElder, kTasks[kBoars].title,
                            [](OlderPlayer& player) { take(player, kBoars); },
                            [](OlderPlayer& player) { return hasState(player, kBoars, Open); }};
const OlderOffer kTakeVisit{olderTemplate::kElder, kTasks[kVisit].title,
                            [](OlderPlayer& player) { take(player, kVisit); },
                            [](OlderPlayer& player) { return hasState(player, kVisit, Open); }};
const OlderOffer kReport{olderTemplate::kElder, "Báo đã xong việc", report, [](OlderPlayer& player) {
                           return hasState(player, kBoars, Done) || hasState(player, kVisit, Done);
                         }};
const OlderOffer kGreet{olderTemplate::kSmith, "Trưởng làng gửi lời chào",
                        [](OlderPlayer& player) { advance(player, kVisit); },
                        [](OlderPlayer& player) { return hasState(player, kVisit, Taken); }};

void countKill(OlderNpc& npc, OlderPlayer* killer) {
  if (killer && npc.info.row == olderTemplate::kBoar) advance(*killer, kBoars);
}

void answerValue(OlderPlayer& player, const AskTaskValue& asked) {
  const int task = (asked.task - kFirstValue) / kValuesOfTask;
  if (asked.task >= kFirstValue && task < static_cast<int>(std::size(kTasks)))
    return sendValues(player, static_cast<size_t>(task));
  player.send(TaskValueChanged{.task = static_cast<uint32_t>(asked.task)});
}

const Service kService{
    when(events::older::entered, sendAll, olderEntry::Services),
    when(events::older::killed, countKill),
    on<AnswerReward>(Stage::OlderPlaying, "older-reward", reward),
    on<AskTaskValue>(Stage::OlderPlaying, "older-task-value", answerValue),
    command("older-task",  // PLAYER TASK COUNT
            [](Arguments& words) {
              OlderPlayer& player = words.olderPlayer();
              const auto task = static_cast<size_t>(words.number());
              for (int count = words.number(); count > 0; --count) advance(player, task);
            }),
};

}  // namespace
}  // namespace realm
