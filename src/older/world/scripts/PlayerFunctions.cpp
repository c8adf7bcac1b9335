// The player, his items, his tasks and the ways to them, for scripts.
#include "core/text/FixedText.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/DialogState.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/WalkTo.h"
#include "older/world/scripts/GameScriptFuns.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/NoticeRecords.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using script::number;
using script::result;
using script::text;

// Room 0 of the item list, which LuaCalcFreeItemCellCount scans as 6 columns of 10 cells.
KInventory& bag() { return player().m_ItemList.m_Room[0]; }

// ---- The character

int LuaGetNewWorldPos(lua_State* state) {
  // A script gets its results in the order in which they are pushed: the map's ID, then x and y in
  // cells. The ID is 0 unless the character stands in sub-world 0, and the returned 3 has to match
  // the number of pushes.
  int x = 0, y = 0;
  player().npc().GetMpsPos(&x, &y);
  result(state, player().npc().m_SubWorldIdx == 0 ? SubWorld->m_SubWorldID : 0);
  result(state, x / map::kCell);
  result(state, y / map::kCell);
  return 3;
}
// Without an argument this is the player's own level. With one, the argument is a slot in `Npc`,
// and a number that isn't a slot gives 0 instead of reading outside the figures.
int LuaGetLevel(lua_State* state) {
  const int slot = script::count(state) ? number(state, 1) : player().m_nNpcIndex;
  return result(state, Npc->isSlot(slot) ? Npc[slot].m_Level : 0);
}
int LuaGetLastFactionNumber(lua_State* state) { return result(state, player().m_cFaction.GetCurFactionNo()); }
int LuaGetPlayerFaction(lua_State* state) { return result(state, player().GetFactionName().c_str()); }
// Scripts count the figures by their row in the table, so kFirstNpcRow is taken off first. If
// there is no sprite, nothing is returned and the script sees nil, not an empty string.
int LuaGetMaskActionSpr(lua_State* state) {
  const std::string path = npcActionSprite(number(state, 1) - kFirstNpcRow, number(state, 2));
  return path.empty() ? 0 : result(state, path.c_str());
}
// GetPlayerIndex gives 1 or -1, so this does nothing unless the script's global PlayerIndex is 1
// and the player has a figure. A first argument of 1 takes the slot from the second argument, 0
// means the player's own figure, and other values lead to slot 0.
int LuaCastSkill(lua_State* state) {
  if (script::count(state) < 1 || GetPlayerIndex(state) < 1) return 0;
  const int who = number(state, 1);
  const int target = who == 1 ? number(state, 2) : who == 0 ? player().m_nNpcIndex : 0;
  if (Npc->isSlot(target)) Npc[target].SetInstantSpr(number(state, 3));
  return 0;
}
// The skill may be given by number or by name. The check is on the Lua type, so even a string of
// digits such as "12" is looked up as a row name. FindSame gives 0 for a skill that he doesn't
// have, which becomes -1 and so stays distinct from a level of 0.
int LuaHaveMagic(lua_State* state) {
  if (script::count(state) < 1) return 0;
  int skill = number(state, 1);
  if (lua_type(state, 1) != LUA_TNUMBER)
    g_OrdinSkillsSetting->GetInteger(text(state, 1), "SkillId", 0, &skill);
  const KSkillList& skills = player().npc().m_SkillList;
  const int index = skills.FindSame(skill);
  return result(state, index ? skills.GetLevelByListidx(index) : -1);
}
// The result 1 only says that the request was sent: the position held here isn't changed. With
// other than two arguments, nothing is sent or returned.
int LuaSetPos(lua_State* state) {
  if (script::count(state) != 2) return 0;
  SendClientSetPos(number(state, 1), number(state, 2));
  return result(state, 1);
}

// ---- Items

int LuaCalcFreeItemCellCount(lua_State* state) {
  // Each cell without an item adds 1, so an empty bag gives 60. The count says nothing about
  // shape: free cells may be too scattered for a large item, which LuaGetPositionCount tests.
  int free = 0;
  for (int x = 0; x < 6; ++x)
    for (int y = 0; y < 10; ++y) free += !bag().FindItem(x, y);
  return result(state, free);
}
// Tells whether one item of this size fits, not how many do: for 2 by 3 the result is 6 if there
// is a place and 0 if there is none. The place found in `pos` is dropped.
int LuaGetPositionCount(lua_State* state) {
  const int width = number(state, 1), height = number(state, 2);
  ItemPos pos;
  return result(state, player().m_ItemList.SearchPosition(width, height, &pos) ? width * height : 0);
}
// The range has to be checked before the cast, since a negative room would become a huge index.
int LuaSetRoomNull(lua_State* state) {
  const int room = number(state, 1);
  if (room < 0 || room >= KItemList::kRooms) return result(state, 0);
  return result(state, player().m_ItemList.m_Room[static_cast<size_t>(room)].SetRoomNull());
}
int LuaCalcEquiproomItemCount(lua_State* state) {
  return result(state, player().m_ItemList.GetItemNum(number(state, 1), number(state, 2), number(state, 3),
                                                      number(state, 4), static_cast<int>(Place::Bag)));
}

// ---- The task journal and the tracker

int LuaNewTask_AddIcon(lua_State* state) {
  // The third argument chooses the entry to overwrite. It is checked against the journal's size
  // first, and a wrong one leaves the icons as they are and returns nothing.
  const int entry = number(state, 3);
  TaskIcons& icons = player().m_cTask.m_Icons;
  if (entry < 0 || entry >= static_cast<int>(icons.size())) return 0;
  // The entry holds its own copies, as the pointers from `text` are good only while Lua keeps the
  // strings. The limits of 127 and 31 apply to the two texts separately.
  icons[static_cast<size_t>(entry)] = {.text = std::string(engine::cutText(text(state, 2), 127)),
                                       .entry = entry,
                                       .icon = number(state, 1),
                                       .text2 = std::string(engine::cutText(text(state, 4), 31))};
  return result(state, 1);
}

// The journal and the tracker take the same three arguments, a type, a text and a number. Only the
// record type differs, and it decides who gets the notice.
template <class Line>
int textOut(lua_State* state) {
  notify(Line{{.type = number(state, 1), .text = encodedText(text(state, 2))}, number(state, 3)});
  return 0;
}
// Five numbers are required, and with fewer no notice goes out. The sixth is optional and becomes
// -1 when it is left out. Lua counts arguments from 1 and the array from 0, hence the `i + 1`.
template <class Place>
int addPath(lua_State* state) {
  if (script::count(state) < 5) return 0;
  KTaskPathInfo path;
  for (int i = 0; i < 5; ++i) path.values[static_cast<size_t>(i)] = number(state, i + 1);
  path.values[5] = script::count(state) >= 6 ? number(state, 6) : -1;
  notify(Place{path});
  return 0;
}
constexpr auto LuaNewTask_TaskTextOut = textOut<notice::TaskLine>;
constexpr auto LuaNewTask_AddNpcFindPath = addPath<notice::TaskPlace>;
constexpr auto LuaTraceTask_TextOut = textOut<notice::TrackerLine>;
constexpr auto LuaTraceTask_AddFindPath = addPath<notice::TrackerPlace>;

int LuaTraceTask(lua_State* state) {
  notify(notice::TaskTraced{number(state, 1), number(state, 2), number(state, 3)});
  return 0;
}
// Sends only with exactly three arguments, so that a missing one doesn't go to the server as 0.
int LuaPlayer_NewWorldTask(lua_State* state) {
  if (script::count(state) == 3)
    SendClientCmdSysShop(1, number(state, 1), number(state, 2), number(state, 3), 0);
  return 0;
}

// ---- Ways

void goTo(int x, int y) {
  // A way that he is already on is kept, and the player is told so. If the map isn't open, the
  // call ends without a message, so callers that want one have to check that first, as
  // LuaST_SyncMiniMapObj does.
  if (g_fp->isFollowing()) return showBox("Đang trên đường đến nơi khác.", "Thông báo");
  if (g_ScenePlace->isOpen()) walkTo(x, y, ChosenBy::Map);
}

// At most one box appears: automatic fighting is tested first, then a map that is still loading,
// and goTo reports a way already begun.
int LuaST_SyncMiniMapObj(lua_State* state) {
  if (player().npc().m_AutoFight && __open_autoact) {
    showBox("Đang tự đánh, không thể tìm đường.", "Thông báo");
  } else if (!g_ScenePlace->isOpen()) {
    showBox("Bản đồ đang tải.", "Thông báo");
  } else {
    goTo(number(state, 1), number(state, 2));
  }
  return 0;
}
// Works only within the map where the character is now. It tests isFollowing itself, so a second
// call while he walks is ignored silently instead of showing goTo's box.
int LuaNpcFindPath(lua_State* state) {
  if (g_SubWorldSet->SearchWorld(number(state, 1)) == player().npc().m_SubWorldIdx && !g_fp->isFollowing())
    goTo(number(state, 2), number(state, 3));
  return 0;
}

// Some names share a function, such as GetFaction and GetLastAddFaction. The rows with
// `script::nothing` keep their names defined, because calling an undefined global would stop a
// script with an error.
constexpr TLua_Funcs kRows[] = {
    {"CalcFreeItemCellCount", LuaCalcFreeItemCellCount},
    {"GetPositionCount", LuaGetPositionCount},
    {"OpenJinDuTiao", script::nothing},
    {"SetRoomNull", LuaSetRoomNull},
    {"GetWorldPos", LuaGetNewWorldPos},
    {"GetLevel", LuaGetLevel},
    {"GetLastFactionNumber", LuaGetLastFactionNumber},
    {"GetFaction", LuaGetPlayerFaction},
    {"GetLastAddFaction", LuaGetPlayerFaction},
    {"GetMaskActionSpr", LuaGetMaskActionSpr},
    {"CalcEquiproomItemCount", LuaCalcEquiproomItemCount},
    {"SetPos", LuaSetPos},
    {"PlaySound", script::nothing},
    {"PlaySprMovie", script::nothing},
    {"AutoForbitGua", script::nothing},
    {"CastSkill", LuaCastSkill},
    {"NewTask_AddIcon", LuaNewTask_AddIcon},
    {"NewTask_TaskTextOut", LuaNewTask_TaskTextOut},
    {"NewTask_DetailTextOut", LuaNewTask_TaskTextOut},
    {"TraceTask", LuaTraceTask},
    {"TraceTask_TextOut", LuaTraceTask_TextOut},
    {"TraceTask_AddFindPath", LuaTraceTask_AddFindPath},
    {"NewWorldTask", LuaPlayer_NewWorldTask},
    {"NpcFindPath", LuaNpcFindPath},
    {"NewTask_SetFinishedTask", script::nothing},
    {"NewTask_AddNpcFindPath", LuaNewTask_AddNpcFindPath},
    {"FadeInMusic", script::nothing},
    {"FadeOutMusic", script::nothing},
    {"ST_SyncMiniMapObj", LuaST_SyncMiniMapObj},
    {"HaveMagic", LuaHaveMagic},
};

}  // namespace

// A const at namespace scope is visible only in its own unit by default; `extern` lets the code
// that registers the table reach it.
extern const std::span<const TLua_Funcs> kPlayerFunctions = kRows;
