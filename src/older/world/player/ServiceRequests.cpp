// Dialogs, tasks, rankings and awards.
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/DialogState.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/RoleRecords.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/Calls.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"
#include "older/world/shell/Ticks.h"
#include "protocol/older/Scripts.h"

namespace {

KPlayer& player() { return Player[1]; }

constexpr char kTaskScript[] = "\\Ui\\FsNewTaskWindow.lua";

// ---- Dialogs

int closeAnswers() {
  player().OnSelectFromUI({.option = 0}, UIInfo::Talk);
  return 1;
}
int chooseAnswer(int, int option) {
  if (g_bUISelLastSelCount) player().OnSelectFromUI({.option = option}, UIInfo::Options);
  return 1;
}
int answerText(KUiGetStringParam* answer, int value) {
  if (answer)
    SendClientString(answer->entered.c_str(), answer->firstText.c_str(), answer->secondText.c_str(), value);
  return 1;
}
int chooseReward(int reward) {
  SendClientDaTau(reward, -1);
  return 1;
}
int finishProgress(nJinDuClient* progress) {
  SendClientJdCallBack(progress);
  return 1;
}

// ---- Tasks, events, rankings

// `place`: a number that isn't read, the map, and a cell of 32 units. Null: the system's shop.
int goToTask(int* place, int value, int value2) {
  if (!place) {
    SendClientCmdSysShop(value2, value, 0, 0, 0);
    if (!value2) player().npc().m_TargetNpc = 0;  // it stays where the shop opens
    return 1;
  }
  const int mapId = place[1], x = place[2], y = place[3];
  if (mapId == SubWorld->m_SubWorldID) {
    walkTo(x * map::kCell, y * map::kCell, true);
  } else {
    player().ClientExeItemScript(kTaskScript, "Player_NewWorldTask", x, y, std::to_string(mapId).c_str());
  }
  return 1;
}

int joinEvent(int event, int how) {
  if (event && (how == 1 || how == 2)) SendClientCmdSysShop(how + 3, event, 0, 0, 0);
  if (how) return 1;
  const int companion = NpcSet->SearchGSName(player().npc().m_Name.c_str());
  const KScenePlaceC::SceneName place = g_ScenePlace->GetSceneNameAndFocus();
  if (companion)
    SendClientCmdSunyi(place.mapId, place.x * 32, place.y * 64, static_cast<int>(Npc[companion].m_ID), 0);
  return 1;
}

int askRanking(int ranking) {
  SendClientCmdQueryLadder(static_cast<uint32_t>(ranking));
  return 1;
}
int raiseMeridian(int meridian, int value) {
  SendClientCmdJinMai(meridian, value);
  return 1;
}
int linkItem(KItemLink* link) {
  if (link) SendClientLianJie(link->name.c_str(), link->id);
  return 1;
}
int playOffline() {
  SendClientCmdLiXian();
  return 1;
}
int updateValues() {
  SendClientUpData();
  return 1;
}

constexpr CallRow kRequests[] = {
    row<closeAnswers>(Request::CloseAnswers),     row<chooseAnswer>(Request::ChooseAnswer),
    row<answerText>(Request::AnswerText),         row<chooseReward>(Request::ChooseReward),
    row<finishProgress>(Request::FinishProgress), row<goToTask>(Request::GoToTask),
    row<joinEvent>(Request::JoinEvent),           row<askRanking>(Request::AskRanking),
    row<raiseMeridian>(Request::RaiseMeridian),   row<linkItem>(Request::LinkItem),
    row<playOffline>(Request::PlayOffline),       row<updateValues>(Request::UpdateValues),
};

// ---- Queries

int taskIcons(TaskIcons* out, int what, int number) {
  constexpr int kList = 1, kResetRoom = 4;
  if (!out) return 0;
  if (what == kResetRoom) player().ClientExeItemScript("\\Ui\\roomreset.lua", "RoomMain", number, 0, "");
  if (what != kList) return 0;
  TaskIcons& icons = player().m_cTask.m_Icons;
  icons = {};
  if (number) {
    player().ClientExeItemScript(kTaskScript, "newtaskrequestinfo", number, 0, "");
  } else if (player().ClientExeItemScript(kTaskScript, "newtaskmain", 0, 0, "")) {
    *out = icons;
  }
  return 0;
}

int onlineTime(KUiOnlineAwardInfo* out) {
  if (!out) return 0;
  const auto minutes = static_cast<int>(g_SubWorldSet->GetGameTime() / kTicksPerMinute);
  out->hours = minutes / 60;
  out->minutes = minutes % 60;
  out->time = textf("%s %02d:%02d", coreText("Label_TimeInfo").c_str(), out->hours, out->minutes);
  out->level = player().npc().m_Level;
  out->awards = player().m_nAwardValue;
  return 0;
}

int claimAward(KUiOnlineAwardInfo* wanted, int award) {
  constexpr size_t kSlots[] = {1, 0, 2, 3};
  if (!wanted || award < 0 || award > 3) return 0;
  const size_t slot = kSlots[award];
  const int change = wanted->awards[slot] - player().m_nAwardValue[slot];
  player().m_nAwardValue[slot] = wanted->awards[slot];
  const KUiPlyerDoscript script{{award, change}};
  SendClientDoScipt(&script);
  return 0;
}

int worldSeconds(int64_t* out) {
  const uint32_t seconds = g_SubWorldSet->GetGameTime() / kTicksPerSecond;
  if (out) *out = seconds;
  return static_cast<int>(seconds);
}
int lockStorage() {
  SendClientCPLockCmd();
  return 0;
}
int askTaskValue(int task) {
  if (task) SendClientSetTaskVal(task);
  return 0;
}
int rankingHeader(uint8_t* out) {
  if (out) std::copy(player().m_RankHeader.begin(), player().m_RankHeader.end(), out);
  return 0;
}
int rankingRow(uint8_t* out, int index) {
  if (!out || index < 0 || index >= static_cast<int>(player().m_RankEntry.size())) return 0;
  const auto& entry = player().m_RankEntry[static_cast<size_t>(index)];
  std::copy(entry.begin(), entry.end(), out);
  return 0;
}

constexpr CallRow kQueries[] = {
    row<taskIcons>(Query::TaskIcons),         row<onlineTime>(Query::OnlineTime),
    row<claimAward>(Query::ClaimAward),       row<worldSeconds>(Query::WorldSeconds),
    row<lockStorage>(Query::LockStorage),     row<askTaskValue>(Query::AskTaskValue),
    row<rankingHeader>(Query::RankingHeader), row<rankingRow>(Query::RankingRow),
};

}  // namespace

extern const std::span<const CallRow> kServiceRequests = kRequests;
extern const std::span<const CallRow> kServiceQueries = kQueries;
