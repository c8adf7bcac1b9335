// Accepting quests, their progress, the hand-in, and the marks over the townspeople.
#include "protocol/Quests.h"

#include <ctime>

#include "engine/base/Text.h"
#include "model/States.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/Facts.h"
#include "sandbox/realm/services/quests/QuestTable.h"
#include "sandbox/realm/world/Combat.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Maps.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Tables.h"
#include "sandbox/realm/world/Talk.h"
#include "sandbox/realm/world/Teams.h"

namespace realm {
namespace {

using engine::textf;

constexpr int kBeforeOtherOptions = -10;
// Ids below the first limit belong to the chain. The level limit is inclusive: at level 10 hints
// still come to everyone, from 11 on only to those who have begun the chain.
constexpr uint32_t kFirstSideQuest = 10'000, kHighestHintedLevel = 10;
constexpr uint16_t kOfferMark = State::QuestMarkFirst, kRunningMark = State::QuestMarkSecond,
                   kReadyMark = State::QuestMarkLast;

// A quest can be in both maps at once: a daily one done yesterday and accepted again today.
// Entries in `done` are overwritten but not erased, so a finished predecessor keeps counting.
// fields() ties references to the members, so a new member has to be added there too.
struct QuestLog {
  std::map<uint32_t, uint32_t> running;  // with the kills so far
  std::map<uint32_t, int64_t> done;      // with the day
  auto fields() { return std::tie(running, done); }
};
constexpr Saved<QuestLog> kLog{"quests"};

// Equality covers both fields, which lets sendChanges skip quests for which the client would see
// no difference.
struct Status {
  uint32_t count = 0;
  bool isReady = false;
  bool operator==(const Status&) const = default;
};
// What the client was last told about each running quest. sendStatus writes an entry and remove()
// erases it; sendChanges looks only at quests that have one.
constexpr Unsaved<std::map<uint32_t, Status>> kSentStatus;
// The day of the last check by markNewDay; 0 means that there was none yet.
constexpr Unsaved<int64_t> kMarkedDay;

bool isRunning(const Player& player, const Quest& quest) {
  return kLog.of(player).running.contains(quest.id);
}

// A one-time quest stays done forever, a daily one only while its stored day is today. The
// contains() test must come first, because at() throws for a missing id.
bool isDone(const Player& player, const Quest& quest) {
  const auto& done = kLog.of(player).done;
  return done.contains(quest.id) && (!quest.isDaily || done.at(quest.id) == today());
}

// The predecessor may have been done on any day. Quest 3, for example, is offered as soon as quest
// 2 is in `done` and 3 itself is neither running nor done.
bool isOffered(const Player& player, const Quest& quest) {
  return !isRunning(player, quest) && !isDone(player, quest) &&
         (quest.after == 0 || kLog.of(player).done.contains(quest.after));
}

// Progress is worked out afresh from the player's state on each call; only kills are stored. A
// quest that isn't running yields 0 and not ready, so callers may ask about any quest.
Status statusOf(const Player& player, const Quest& quest) {
  if (!isRunning(player, quest)) return {};
  const Objective& objective = quest.objective;
  // This is the answer for Deliver and the start for Own. For Meet and Kill the id doesn't name an
  // item, and the result is replaced below.
  uint32_t count = countItem(player, objective.id);
  // The comparison gives 1 or 0, so with a count of 1 a meeting is ready once the player is on the
  // receiver's map. The talk itself is the hand-in.
  if (objective.kind == Objective::Meet) count = homeOf(player.world, quest.receiver).first == player.map;
  if (objective.kind == Objective::Kill) count = kLog.of(player).running.at(quest.id);
  // Worn pieces count as well, so putting on the belt for quest 7 doesn't undo its progress.
  if (objective.kind == Objective::Own)
    for (const auto& [id, item] : itemsOf(player))
      count += item.baseId == objective.id && item.location.isWorn();
  // The shown count is capped but the test uses the full one: five tusks for quest 4 give 4 and
  // ready. Further tusks leave the status equal, so nothing more is sent.
  return {std::min(count, objective.count), count >= objective.count};
}

// ---- Telling the client

void sendStatus(Player& player, const Quest& quest, bool announce) {
  // Remembering the status here keeps kSentStatus in step with what the client knows, whichever
  // caller sends it.
  const Status status = kSentStatus.of(player)[quest.id] = statusOf(player, quest);
  const std::string fraction = textf("%u/%u", status.count, quest.objective.count);
  const bool isMeeting = quest.objective.kind == Objective::Meet;  // which the talk ends
  const auto variable = [](const char* name, const std::string& value) {
    return QuestVariable{fixedText<32>(name), fixedText<128>(value)};
  };
  // A meeting shows 0 even when it is ready, since arriving on the map is not yet the talk. After
  // the second of three boars, the counter is "2", the news ends in "2/3" and the state is still
  // started.
  const QuestVariable variables[] = {
      variable(kCounterVariable, std::to_string(isMeeting ? 0 : status.count)),
      variable(kNewsVariable,
               announce ? objectiveLabel(player.world, quest) + " " + fraction : "0"),  // "0" shows nothing
      variable("state", std::to_string(status.isReady ? QuestState::kReady : QuestState::kStarted)),
  };
  player.send(
      MessageBuilder(stQuestVarsUserCmd{.id = quest.id, .count = std::size(variables)}).addAll(variables));
}

// The description goes first, then the values for the variables it refers to. Nothing is
// announced, because this is no progress.
void sendQuest(Player& player, const Quest& quest) {
  player.send(MessageBuilder(stQuestInfoUserCmd{.id = quest.id, .name = fixedText<68>(quest.name)})
                  .addText(questText(player.world, quest)));
  sendStatus(player, quest, false);
}

// Besides showing the quests after entering, this fills kSentStatus; without it sendChanges would
// pass over quests resumed from the saved log.
void sendRunningQuests(Player& player) {
  for (const Quest& quest : allQuests())
    if (isRunning(player, quest)) sendQuest(player, quest);
}

// An NPC gets one mark at most, and the order of the tests sets the priority: ready, then offered,
// then running. If quest 1 is ready, the Trainer shows that mark although the daily quest may be
// on offer too.
void addMark(Player& viewer, const Npc& npc, std::vector<uint16_t>& states) {
  const auto any = [&](auto holds) { return std::ranges::any_of(allQuests(), holds); };
  if (any([&](const Quest& quest) {
        return quest.receiver == npc.npcId && statusOf(viewer, quest).isReady;
      })) {
    states.push_back(kReadyMark);
  } else if (any([&](const Quest& quest) { return quest.giver == npc.npcId && isOffered(viewer, quest); })) {
    states.push_back(kOfferMark);
  } else if (any([&](const Quest& quest) {
               return quest.receiver == npc.npcId && isRunning(viewer, quest);
             })) {
    states.push_back(kRunningMark);
  }
}

// Marks are added while an NPC is described, so they change by sending the NPC again. NPCs that no
// quest names are skipped, as their marks can't differ.
void refreshMarks(Player& player) {
  for (const auto& [id, npc] : npcsOf(player.world))
    if (std::ranges::any_of(allQuests(), [npcId = npc.npcId](const Quest& quest) {
          return quest.giver == npcId || quest.receiver == npcId;
        }))
      sendNpc(player, npc);
}

// At midnight the daily quests are offered again.
void markNewDay(Player& player) {
  // The exchange stores today and returns the previous value in one step. On the first check that
  // value is 0, so the day is only recorded.
  const int64_t day = today(), before = std::exchange(kMarkedDay.of(player), day);
  if (before != 0 && before != day) refreshMarks(player);
}

// The loop stays valid while sendStatus writes to the same map, because it only assigns to an
// entry that already exists. Ids come from table quests, so findQuest succeeds.
void sendChanges(Player& player) {
  for (const auto& [id, sent] : kSentStatus.of(player)) {
    const Quest& quest = *findQuest(id);
    // `before` has to be a copy: sendStatus overwrites the entry that `sent` refers to, and the
    // readiness test below still needs the old value.
    const Status before = sent, now = statusOf(player, quest);
    if (now == before) continue;
    // Only growth is announced. If ore drops from 2 to 1, the counter is corrected without news.
    sendStatus(player, quest, now.count > before.count && quest.objective.kind != Objective::Meet);
    // Marks depend on readiness, not on the count, so the NPCs aren't sent again for each single
    // kill.
    if (now.isReady != before.isReady) refreshMarks(player);
  }
}

void hintAt(Player& player, const Quest& quest) {
  const std::string map = homeOf(player.world, quest.giver).first;
  // The map is named only if the giver is on another one than the player.
  const std::string place = map == player.map ? "" : " ở " + findMap(player.world, map)->displayName;
  notice(player, findNpcRow(player.world, quest.giver)->name.text() + place + " có nhiệm vụ cho bạn.");
}

// The tracker only lists running quests, so between two quests of the chain nothing else shows the way.
void hintAtNextQuest(Player& player) {
  const auto& done = kLog.of(player).done;
  // The map is sorted, so its first key is the smallest id, and one look tells whether any chain
  // quest is done. A player of level 12 who has done only 10001 gets no hints.
  const bool hasBegun = !done.empty() && done.begin()->first < kFirstSideQuest;
  if (player.character.level > kHighestHintedLevel && !hasBegun) return;
  for (const Quest& quest : allQuests())
    if (quest.id < kFirstSideQuest && isOffered(player, quest)) hintAt(player, quest);
}

// ---- The course of a quest

void accept(Player& player, const Quest& quest) {
  // Checked again because the dialog page may be older than the player's present state, and
  // because the quest command comes here without a check of its own.
  if (!isOffered(player, quest)) return;
  // The entry must exist before sendQuest, since statusOf reports an empty status for quests that
  // aren't running.
  kLog.of(player).running[quest.id] = 0;
  sendQuest(player, quest);
  refreshMarks(player);
}

// Shared by giving up, handing in and the quest command. It does nothing for a quest that isn't
// running, and it refreshes the marks at once, so changes to `done` must be made before the call.
void remove(Player& player, uint32_t id) {
  if (!kLog.of(player).running.erase(id)) return;
  kSentStatus.of(player).erase(id);
  player.send(QuestRemoved{.id = id});
  refreshMarks(player);
}

// The id comes from the client, so an unknown or idle quest is ignored. The hint afterwards tells
// the player where to get the quest again.
void abandon(Player& player, const AbandonQuestRequest& request) {
  const Quest* const quest = findQuest(request.id);
  if (!quest || !isRunning(player, *quest)) return;
  remove(player, quest->id);
  hintAt(player, *quest);
}

// If the receiver has the next quest, the talk goes on.
void handIn(Player& player, const Quest& quest) {
  // The goods may have gone since the page was shown, so readiness is tested again before anything
  // is taken or given.
  if (!statusOf(player, quest).isReady) return;
  const Reward& reward = quest.reward;
  const Objective& objective = quest.objective;
  // What is delivered may make the room that the reward needs.
  const bool delivers = objective.kind == Objective::Deliver;
  // While the entry is out of the map, sendChanges doesn't see this quest, so taking the goods
  // can't be reported as lost progress. On success the entry is simply dropped.
  auto sentStatus = kSentStatus.of(player).extract(quest.id);  // goods that come back are no news
  if (delivers) takeItem(player, objective.id, objective.count);
  // For quest 4, four tusks are taken before five potions are given. If the potions don't fit, the
  // tusks go back, the quest keeps running, and no silver or experience has been paid.
  if (reward.item != 0 && !giveItem(player, reward.item, reward.count)) {
    if (delivers) giveItem(player, objective.id, objective.count, false);
    kSentStatus.of(player).insert(std::move(sentStatus));
    return;
  }
  // Must precede remove(), whose refresh of the marks reads `done`. In the other order quest 4
  // would look offered again, and quest 5 not yet.
  kLog.of(player).done[quest.id] = today();
  remove(player, quest.id);
  earn(player, reward.silver);
  gainExperience(player, reward.experience);
  // The Guard receives quest 3 and gives quest 4, so the talk opens again at once. Quest 7 ends at
  // the Grocer but 8 starts at the Smith, so a hint follows instead.
  if (std::ranges::any_of(allQuests(), [&](const Quest& next) {
        return next.after == quest.id && next.giver == quest.receiver;
      }))
    startTalk(player, findNpcOfKind(player.world, quest.receiver)->id);
  else
    player.after(4s, hintAtNextQuest);  // once the lines about this one have been read
}

// Each player returned by companionsOnMap gets a full kill, not a share. The tally may pass the
// goal, as statusOf caps it. Ids in a saved log that the table doesn't know are skipped.
void countKill(Player& killer, Npc& monster) {
  for (Player* const player : companionsOnMap(killer)) {
    for (auto& [id, kills] : kLog.of(*player).running)
      if (const Quest* quest = findQuest(id);
          quest && quest->objective.kind == Objective::Kill && quest->objective.id == monster.npcId)
        ++kills;
    sendChanges(*player);
  }
}

// Quests that aren't running leave no fact at all, whether they are done or not yet begun.
void stateQuests(Player& player, Facts& facts) {
  for (const Quest& quest : allQuests())
    if (isRunning(player, quest))
      facts["quest " + std::to_string(quest.id)] = statusOf(player, quest).isReady ? "ready" : "running";
}

// ---- The talk

void showReward(Dialog& dialog, const Reward& reward) {
  std::string text = "Phần thưởng: " + rewardText(reward);
  if (reward.item != 0)
    text += textf("<object id=\"%u\">%s x%u</object>", reward.item,
                  findItemRow(dialog.player.world, reward.item)->name.text().c_str(), reward.count);
  dialog.say(text);
}

// A quest adds at most one page, chosen by its state and by the NPC's part in it. A ready quest
// has its reward page at the receiver; a different giver still shows it as running.
void addQuestPage(Dialog& dialog, const Quest& quest) {
  const std::string label = std::string("Nhiệm vụ: ") + quest.name;
  if (quest.giver == dialog.npcId && isOffered(dialog.player, quest)) {
    dialog.page(label, [&] {
      dialog.say(quest.offer);
      showReward(dialog, quest.reward);
      // The action captures just the quest, which lives in the static table, and gets the player
      // as an argument, so it doesn't depend on the dialog.
      dialog.action("Nhận nhiệm vụ", [&quest](Player& player) { accept(player, quest); });
    });
  } else if (quest.receiver == dialog.npcId && statusOf(dialog.player, quest).isReady) {
    dialog.page(label + " - đã xong", [&] {
      dialog.say(quest.thanks);
      showReward(dialog, quest.reward);
      dialog.action("Nhận thưởng", [&quest](Player& player) { handIn(player, quest); });
    });
  } else if ((quest.giver == dialog.npcId || quest.receiver == dialog.npcId) &&
             isRunning(dialog.player, quest)) {
    const std::string giver = findNpcRow(dialog.player.world, quest.giver)->name.text();
    dialog.page(label + " - đang làm", [&] {
      // The giver repeats the task, while a different receiver sends the player back: with quest 8
      // unfinished, the Elder refers to the Smith.
      dialog.say(quest.giver == dialog.npcId ? quest.offer
                                             : "Việc chưa xong. Muốn hỏi lại thì tới gặp " + giver + ".");
    });
  }
}

void addQuestPages(Dialog& dialog) {
  for (const Quest& quest : allQuests()) addQuestPage(dialog, quest);
}

// ---- The journal's daily tab

void sendDailyStates(Player& player, const QuestStatesRequest&) {
  // A daily quest that is neither running nor done today is left out of the answer, even if it was
  // done yesterday.
  std::vector<QuestStateEntry> entries;
  for (const Quest& quest : allQuests()) {
    if (quest.isDaily && isDone(player, quest)) entries.push_back({quest.id, QuestState::kDoneToday});
    if (quest.isDaily && isRunning(player, quest))
      entries.push_back(
          {quest.id, statusOf(player, quest).isReady ? QuestState::kReady : QuestState::kStarted});
  }
  player.send(MessageBuilder(QuestStates{.count = static_cast<uint32_t>(entries.size())}).addAll(entries));
}

// The client lists activities of many servers, and has guides of its own for them.
void sendGuide(Player& player, const QuestGuideRequest& request) {
  // An unknown id is answered too, under the id that was asked for, with a text saying that this
  // server doesn't have the activity.
  const Quest* const quest = findQuest(request.id);
  player.send(MessageBuilder(QuestGuide{.id = request.id})
                  .addText(quest ? questText(player.world, *quest, true)
                                 : "<p><n>Máy chủ này chưa có hoạt động này.</n></p>"));
}

// quest NAME ID: starts it, with the quests before it counted as done.
void startByCommand(Arguments& words) {
  Player& player = words.player();
  const Quest* const quest = findQuest(words.number());
  if (!quest) throw std::runtime_error("There is no such quest.");
  // Walks back along the chain: for quest 4 it marks 3, 2 and 1 as done and stops at 0. The quest
  // itself isn't reset, so accept() does nothing if it is already running or done.
  for (uint32_t id = quest->after; id != 0; id = findQuest(id)->after) {
    kLog.of(player).done[id] = today();
    remove(player, id);
  }
  accept(player, *quest);
}

// quest-clock NAME ID SECONDS: the client shows a countdown for that quest.
void startClockByCommand(Arguments& words) {
  Player& player = words.player();
  // Each number() call takes the next word, so the id has to be read before the seconds below. The
  // count of 1 matches the single variable added.
  const stQuestVarsUserCmd variables{.id = static_cast<uint32_t>(words.number()), .count = 1};
  const QuestVariable clock{fixedText<32>("clock"), fixedText<128>(std::to_string(words.number()))};
  player.send(MessageBuilder(variables).add(clock));
}

// sendChanges listens to mapLoaded as well as itemsChanged, because a meeting becomes ready
// through a change of map, which touches no item.
const Service kQuestService{
    on<AbandonQuestRequest>("abandon-quest", abandon),
    on<ValidQuestsRequest>("valid-quests",
                           [](Player& player, const ValidQuestsRequest&) { refreshMarks(player); }),
    on<QuestStatesRequest>("quest-states", sendDailyStates),
    on<QuestGuideRequest>("quest-guide", sendGuide),
    when(events::entered, sendRunningQuests),
    when(events::mapLoaded, hintAtNextQuest),
    when(events::talking, addQuestPages, kBeforeOtherOptions),
    when(events::describingNpc, addMark),
    when(events::killed, countKill),
    when(events::itemsChanged, sendChanges),
    when(events::statingFacts, stateQuests),
    when(events::mapLoaded, sendChanges),
    when(events::everySecond, markNewDay),
    command("quest", startByCommand),
    command("quest-clock", startClockByCommand),
};

}  // namespace
}  // namespace realm
