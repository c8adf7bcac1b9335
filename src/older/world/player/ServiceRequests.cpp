/*
 * Carries out what the windows ask about dialogs, tasks, events, awards and the session, and
 * answers their queries. Most requests pass their fields on to one sending function or to the
 * player, and return without waiting for an answer. The task requests run functions of a client
 * script instead, whose icons are kept in the player's task data. The queries on time and battles
 * send nothing: they are worked out from the world's clock and from what the player object holds.
 */
#include "older/world/player/ServiceRequests.h"

#include <bit>

#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/OwnMoves.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/DialogState.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"
#include "older/world/shell/Ticks.h"
#include "protocol/older/Scripts.h"

namespace {

constexpr char kTaskScript[] = "\\Ui\\FsNewTaskWindow.lua";

std::optional<TaskIcons> readIcons(const char* function, int task) {
  TaskIcons& icons = player().m_cTask.m_Icons;
  // Cleared first, so that icons of an earlier run can't show up beside those of this one. A
  // script call that fails gives no icons at all.
  icons = {};
  if (!player().ClientExeItemScript(kTaskScript, function, task, 0, "")) return {};
  return icons;
}

}  // namespace

// ---- Dialogs

void request::carryOut(const CloseAnswers&) { player().OnSelectFromUI({.option = 0}, UIInfo::Talk); }
void request::carryOut(const ChooseAnswer& wanted) {
  // Without a count of offered options there is nothing to choose from, and a late click is
  // dropped.
  if (g_bUISelLastSelCount) player().OnSelectFromUI({.option = wanted.option}, UIInfo::Options);
}
void request::carryOut(const AnswerText& wanted) {
  const KUiGetStringParam& answer = wanted.answer;
  SendClientString(answer.entered.c_str(), answer.firstText.c_str(), answer.secondText.c_str(), wanted.kind);
}
void request::carryOut(const ChooseReward& wanted) { SendClientDaTau(wanted.reward, -1); }
void request::carryOut(const FinishProgress& wanted) { SendClientJdCallBack(&wanted.progress); }

// ---- Tasks, events, rankings

void request::carryOut(const GoToTask& wanted) {
  if (own::sitsWithGoods()) return;
  const auto [mapId, x, y] = wanted;
  // On the same map the cells are turned into map units for walking; with cells of 32 units, cell
  // 100 becomes 3200. For another map the script gets the cells as they are, with the map's id as
  // text.
  if (mapId == SubWorld->m_SubWorldID) {
    walkTo(x * map::kCell, y * map::kCell, ChosenBy::Ground);
  } else {
    player().ClientExeItemScript(kTaskScript, "Player_NewWorldTask", x, y, std::to_string(mapId).c_str());
  }
}

std::optional<TaskIcons> query::answer(const TaskIcons&) { return readIcons("newtaskmain", 0); }
// The icons are of no interest here; the script is run for what else it does.
void request::carryOut(const ShowTask& wanted) { readIcons("newtaskrequestinfo", wanted.task); }
void request::carryOut(const AskTaskValue& wanted) {
  if (wanted.task) SendClientSetTaskVal(wanted.task);
}

void request::carryOut(const UseSystemShop& wanted) {
  SendClientCmdSysShop(wanted.service, wanted.value, 0, 0, 0);
  if (!wanted.service) player().npc().m_TargetNpc = 0;  // it stays where the shop opens
}

void request::carryOut(const JoinEvent& wanted) {
  using How = request::JoinEvent;
  // The sum gives the service number: ByTask sends 4, ByEvent sends 5. An event of 0 sends
  // nothing.
  if (wanted.event && (wanted.how == How::ByTask || wanted.how == How::ByEvent))
    SendClientCmdSysShop(wanted.how + 3, wanted.event, 0, 0, 0);
  if (wanted.how != How::WithCompanion) return;
  // The companion is looked up by the player's own name. If none is found, nothing is sent.
  const int companion = NpcSet->SearchGSName(player().npc().m_Name.c_str());
  const KScenePlaceC::SceneName place = g_ScenePlace->GetSceneNameAndFocus();
  // The place is scaled differently in each direction: x 10 and y 10 are sent as 320 and 640.
  if (companion)
    SendClientCmdSunyi(place.mapId, place.x * 32, place.y * 64, static_cast<int>(Npc[companion].m_ID), 0);
}

void request::carryOut(const AskRanking& wanted) {
  SendClientCmdQueryLadder(static_cast<uint32_t>(wanted.ranking));
}

KUiOnlineAwardInfo query::answer(const OnlineTime&) {
  // Whole minutes since the player entered, rounded down. For example 125 minutes give 2 hours and
  // 5 minutes, shown as 02:05 after the label.
  const auto minutes =
      static_cast<int>((g_SubWorldSet->GetGameTime() - player().m_enteredAt) / kTicksPerMinute);
  KUiOnlineAwardInfo info{.hours = minutes / 60,
                          .minutes = minutes % 60,
                          .level = player().npc().m_Level,
                          .awards = player().m_nAwardValue};
  info.time = textf("%s %02d:%02d", coreText("Label_TimeInfo").c_str(), info.hours, info.minutes);
  return info;
}

void request::carryOut(const ClaimAward& wanted) {
  if (wanted.award < 0 || wanted.award >= static_cast<int>(std::size(kAwardSlots))) return;
  // The award's number isn't its place in the array: award 0 uses slot 1 and award 1 uses slot 0.
  int& last = player().m_nAwardValue[kAwardSlots[wanted.award]];
  // Only the minutes since the last claim are sent, so the difference must be taken before `last`
  // is overwritten. With 30 stored and 60 asked, 30 is sent and 60 stored.
  const KUiPlyerDoscript script{{wanted.award, wanted.minutes - last}};
  last = wanted.minutes;
  SendClientDoScipt(&script);
}

KUiBattleReport query::answer(const BattleReport&) {
  // The cast compiles only while both types have the same size. Fields swapped within that size
  // would go unnoticed, so change both layouts together.
  return std::bit_cast<KUiBattleReport>(player().m_RankHeader);
}
KUiBattleTopEntry query::answer(const BattleTopEntry& wanted) {
  const auto& entries = player().m_RankEntry;
  // A negative row turns into a huge number, so the one comparison below catches both ends and
  // gives an empty entry.
  const auto row = static_cast<size_t>(wanted.row);
  return row < entries.size() ? std::bit_cast<KUiBattleTopEntry>(entries[row]) : KUiBattleTopEntry{};
}

// ---- The session

void request::carryOut(const LinkItem& wanted) {
  SendClientLianJie(wanted.link.name.c_str(), wanted.link.id);
}
void request::carryOut(const PlayOffline&) {
  constexpr int64_t kMostUntilClosedMs = 10'000;
  // The timer starts before the request goes out and limits the wait to ten seconds.
  player().m_leaves.start(kMostUntilClosedMs);
  SendClientCmdLiXian();
}
void request::carryOut(const UpdateValues&) { SendClientUpData(); }
void request::carryOut(const LockStorage&) { SendClientCPLockCmd(); }

int query::answer(const WorldSeconds&) {
  return static_cast<int>(g_SubWorldSet->GetGameTime() / kTicksPerSecond);
}
