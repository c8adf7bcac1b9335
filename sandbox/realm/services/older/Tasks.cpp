// The village elder's tasks. Their values go to the client, whose scripts show them in the journal and the
// tracker. Both are made of sandbox/data/tables/older_tasks.txt.
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Windows.h"
#include "sandbox/data/OlderTasks.h"
#include "sandbox/realm/Facts.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderCombat.h"
#include "sandbox/realm/older/OlderExperience.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderTalk.h"
#include "sandbox/realm/older/OlderTeams.h"

namespace realm {
namespace {

// Keeps each player's progress on the tasks of a table and moves it through the states below: take
// makes a task Taken, advance counts it up to Done, and reward makes it Paid. After each of these
// changes sendValues brings the client's numbers up to date. The elder's offers lead into these
// steps through menus, whereas kills and the smith's greeting only call advance. The states are
// stored and sent as plain numbers, so changing their order would change the meaning of saved
// progress.
enum State : int { Open, Taken, Done, Paid };

const std::vector<OlderTask>& tasksOf(const OlderWorld& world) {
  // The table is read on the first call and kept while the program runs, so an edit to it shows
  // only after a restart. All worlds share the list read for the first one.
  static const std::vector<OlderTask> all = readOlderTasks(world.base.data / "realm");
  return all;
}

struct Progress {
  // These defaults describe a task nobody has touched, which is what resize in progressOf relies
  // on.
  int state = Open, count = 0;
  auto fields() { return std::tie(state, count); }
};
struct Tasks {
  std::vector<Progress> all;
  auto fields() { return std::tie(all); }
};
constexpr Saved<Tasks> kProgress{"older-tasks"};

std::vector<Progress>& progressOf(OlderPlayer& player) {
  std::vector<Progress>& all = kProgress.of(player).all;
  // Gives a newcomer one Open entry per task and adds entries when the table has grown; a shorter
  // table cuts off the tail. Progress belongs to a task by its position alone, so new tasks must
  // go at the end of the table, or players would find their progress on the wrong ones.
  all.resize(tasksOf(player.world).size());
  return all;
}
// The call to at throws for a number past the end of the table.
Progress& progressOf(OlderPlayer& player, size_t task) { return progressOf(player).at(task); }

size_t firstIn(State state, OlderPlayer& player) {  // the number of tasks: none
  const std::vector<Progress>& all = progressOf(player);
  return static_cast<size_t>(std::ranges::find(all, state, &Progress::state) - all.begin());
}
// With 5 tasks and none in this state, firstIn gives 5, and 5 < 5 is false.
bool has(OlderPlayer& player, State state) { return firstIn(state, player) < tasksOf(player.world).size(); }

OlderPlace goalOf(OlderPlayer& player, const OlderTask& task) {
  const Map& map = olderMap(player.world.base, task.map);
  const auto area = map.areas.find(task.goal);
  // A goal names either an area of the map or a person on it; what isn't found as an area is
  // looked up as a person.
  if (area == map.areas.end()) return besidePerson(player.world.base, task.map, task.goal);
  // The middle of the area: x 10 and width 4 give 12.
  return olderPlaceOf(task.map,
                      {area->second.x + area->second.width / 2, area->second.y + area->second.height / 2});
}

// As the scripts read them: state, count, and the map and cell of the goal.
void sendValues(OlderPlayer& player, size_t task) {
  const Progress& progress = progressOf(player, task);
  // Only a Taken task points to its goal. Before and after that the place is beside the elder, who
  // hands out the work and pays for it.
  const OlderPlace goal = progress.state == Taken ? goalOf(player, tasksOf(player.world)[task])
                                                  : besidePerson(player.world.base, kOlderTown, "elder");
  // The order of these five values is what the client's scripts expect. A Paid task gets map 0 but
  // still carries the elder's cell.
  const int values[] = {progress.state, progress.count, progress.state == Paid ? 0 : goal.map,
                        goal.x / OlderPlace::kCell, goal.y / OlderPlace::kCell};
  // Each task owns a block of consecutive numbers: task 2 starts at kFirstTaskValue + 2 *
  // kValuesOfTask. More values than kValuesOfTask would run into the next task's block, and
  // answerValue divides by the same constant.
  const auto first = kFirstTaskValue + kValuesOfTask * static_cast<uint32_t>(task);
  for (size_t i = 0; i < std::size(values); ++i)
    player.send(TaskValueChanged{.task = static_cast<uint32_t>(first + i), .value = values[i]});
}
void sendAll(OlderPlayer& player) {
  for (size_t task = 0; task < tasksOf(player.world).size(); ++task) sendValues(player, task);
}

void advance(OlderPlayer& player, size_t task) {
  Progress& progress = progressOf(player, task);
  // Kills made before taking the task or after finishing it don't count, so the count stops at the
  // wanted number.
  if (progress.state != Taken) return;
  const OlderTask& info = tasksOf(player.world)[task];
  // With 5 wanted, the step from 4 to 5 makes it Done. The state must change before sendValues,
  // which chooses the place to show by it.
  if (++progress.count >= info.wanted) progress.state = Done;
  sendValues(player, task);
  tellOlder(player, textf("%s: %d/%d%s", info.title.c_str(), progress.count, info.wanted,
                          progress.state == Done ? ". Hãy về báo trưởng làng." : ""));
}

// Without it, a newcomer wouldn't know where the game begins. The client shows no lines while it loads the
// map.
void guideNewcomer(OlderPlayer& player) {
  constexpr auto kLoading = std::chrono::seconds(10);
  if (player.level > 1) return;
  player.after(kLoading, [](OlderPlayer& newcomer) {
    const std::vector<Progress>& all = progressOf(newcomer);
    // This is checked when the delay is over, so a player who has taken a task meanwhile isn't
    // told where to find one.
    if (std::ranges::count(all, Open, &Progress::state) == std::ssize(all))
      tellOlder(newcomer,
                "Trưởng làng ở giữa quảng trường đang tìm người giúp. Hãy bấm vào ông ấy. "
                "Trước khi ra khỏi thành, hãy mở hành trang để đeo kiếm và đặt thuốc lên phím.");
  });
}

// ---- The elder

constexpr int kMoneyReward = 1, kExperienceReward = 2, kXuReward = 3;  // the pictures' numbers
constexpr int kMoney = 5000, kExperience = 500, kXu = 100;

void take(OlderPlayer& player, size_t task) {
  askOlder(player, tasksOf(player.world)[task].request,
           {{"Xin nhận việc",
             [task](OlderPlayer& taker) {
               // The count isn't named and so falls back to its default of 0.
               progressOf(taker, task) = {.state = Taken};
               // Sent after the state is set, so that the client gets the task's goal instead of
               // the elder's place.
               sendValues(taker, task);
               talkOlder(taker, {"Tốt lắm, trông cậy vào ngươi. " + tasksOf(taker.world)[task].where});
             }},
            {"Để sau", {}}});
}

void offerTasks(OlderPlayer& player) {
  std::vector<OlderChoice> choices;
  // Choosing a title opens a second question through take. The number is captured by value,
  // because the loop is long over when the player answers.
  for (size_t task = 0; task < tasksOf(player.world).size(); ++task)
    if (progressOf(player, task).state == Open)
      choices.push_back({tasksOf(player.world)[task].title, [task](OlderPlayer& one) { take(one, task); }});
  choices.push_back({"Để sau", {}});
  askOlder(player, "Dân trong thành đang cần người giúp. Ngươi nhận việc nào?", std::move(choices));
}

void remind(OlderPlayer& player) {
  std::vector<std::string> pages;
  // The offer that leads here requires a Taken or Done task, so there is at least one page to
  // show.
  for (size_t task = 0; task < tasksOf(player.world).size(); ++task) {
    const OlderTask& info = tasksOf(player.world)[task];
    const Progress& progress = progressOf(player, task);
    if (progress.state == Taken)
      pages.push_back(
          textf("%s: %d/%d. %s", info.title.c_str(), progress.count, info.wanted, info.where.c_str()));
    if (progress.state == Done) pages.push_back(info.title + ": đã xong, hãy báo ta để nhận thưởng.");
  }
  talkOlder(player, pages);
}

// Each finished task brings a reward of its own, one after the other.
void report(OlderPlayer& player) {
  if (!has(player, Done)) return;
  // The client isn't told the task's number, and reward looks up the first Done task again. If a
  // lower-numbered one is finished in between, that one is paid instead, at the same amounts.
  const OlderTask& task = tasksOf(player.world)[firstIn(Done, player)];
  player.send(
      OpenReward{.values = {kMoneyReward, kExperienceReward, kXuReward},
                 .title = fixedText<256>(
                     textf("%s: đã xong. Hãy chọn một phần thưởng: %d lượng, %d điểm kinh nghiệm hay %d Xu.",
                           task.title.c_str(), kMoney, kExperience, kXu))});
}

void reward(OlderPlayer& player, const AnswerReward& answer) {
  // The answer comes from the client, which may send it without a finished task; nothing is paid
  // then.
  if (!has(player, Done)) return;
  const size_t task = firstIn(Done, player);
  // The task is marked before anything is given, so a repeated answer can't be paid for it twice.
  progressOf(player, task).state = Paid;
  sendValues(player, task);
  if (answer.first == kMoneyReward) olderBag::earn(player, kMoney);
  if (answer.first == kXuReward) olderBag::earn(player, 0, kXu);
  if (answer.first == kExperienceReward) earnOlder(player, kExperience);
  // Opens the next reward if another task is Done. With two finished tasks the window comes twice,
  // and the third call finds none and stops.
  report(player);
}

// The task of greeting the smith, the only person who can be greeted.
size_t visit(const OlderPlayer& player) {
  const auto& all = tasksOf(player.world);
  // The number of tasks if no task has this goal, as in firstIn.
  return static_cast<size_t>(std::ranges::find(all, "smith", &OlderTask::goal) - all.begin());
}

const OlderOffer kTake{olderTemplate::kElder, "Nhận việc giúp dân", offerTasks,
                       [](OlderPlayer& player) { return has(player, Open); }},
    kRemind{olderTemplate::kElder, "Hỏi lại việc đã nhận", remind,
            [](OlderPlayer& player) { return has(player, Taken) || has(player, Done); }},
    kReport{olderTemplate::kElder, "Báo đã xong việc", report,
            [](OlderPlayer& player) { return has(player, Done); }},
    kGreet{olderTemplate::kSmith, "Trưởng làng gửi lời chào",
           [](OlderPlayer& player) { advance(player, visit(player)); },
           [](OlderPlayer& player) { return progressOf(player, visit(player)).state == Taken; }};

void countKill(OlderNpc& npc, OlderPlayer* killer) {
  // An NPC can die without a player having killed it.
  if (!killer) return;
  // One kill can count for several tasks. It goes to the killer and to his team-mates on the same
  // map, and advance passes over those who haven't taken the task.
  for (size_t task = 0; task < tasksOf(npc.world).size(); ++task)
    if (tasksOf(npc.world)[task].kills == npc.info.row)
      for (OlderPlayer* const player : companionsOnMap(*killer)) advance(*player, task);
}

void stateTasks(OlderPlayer& player, Facts& facts) {
  const std::vector<Progress>& all = progressOf(player);
  for (size_t task = 0; task < all.size(); ++task)
    if (all[task].state != Open)
      facts["task " + std::to_string(task)] = textf("state %d, count %d", all[task].state, all[task].count);
}

void answerValue(OlderPlayer& player, const AskTaskValue& asked) {
  // Undoes the numbering of sendValues. The division drops the remainder, so asking for any one
  // value of a task brings its whole block. Numbers below the first are sorted out beforehand,
  // since a small negative difference would divide to 0 and look like task 0.
  const int task = asked.task < kFirstTaskValue ? -1 : (asked.task - kFirstTaskValue) / kValuesOfTask;
  if (task >= 0 && task < std::ssize(tasksOf(player.world)))
    return sendValues(player, static_cast<size_t>(task));
  // A number that belongs to no task is still answered, with the value left at its default.
  player.send(TaskValueChanged{.task = static_cast<uint32_t>(asked.task)});
}

const Service kService{
    when(events::older::entered, sendAll, olderEntry::Services),
    when(events::older::entered, guideNewcomer),
    when(events::older::killed, countKill),
    when(events::older::statingFacts, stateTasks),
    on<AnswerReward>(Stage::OlderPlaying, "older-reward", reward),
    on<AskTaskValue>(Stage::OlderPlaying, "older-task-value", answerValue),
    command("older-task",  // PLAYER TASK COUNT
            [](Arguments& words) {
              OlderPlayer& player = words.olderPlayer();
              const auto task = static_cast<size_t>(words.number());
              // Further rounds do nothing once the task is Done, and none has an effect if the
              // player hasn't taken it.
              for (int count = words.number(); count > 0; --count) advance(player, task);
            }),
};

}  // namespace
}  // namespace realm
