/*
 * Counts ticks and moves the open map along with them, and on closing clears the characters, the
 * player's belongings and groups, and the music. It also turns map ids into script indexes and
 * back, and calls script functions by file name or by hash. All these calls end in `callScript`,
 * which gives 0 if the script is missing or the call fails.
 */
#include "older/world/map/KSubWorldSet.h"

#include "core/files/NameHash.h"
#include "core/files/Paths.h"
#include "core/script/KLuaScript.h"
#include "core/text/Strings.h"
#include "engine/base.h"
#include "older/world/figures/KNpcAI.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/FriendStore.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerTeam.h"
#include "older/world/scripts/KScriptSet.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/sound/KMapMusic.h"

// The count goes up even while no map is open, so `GetGameTime` doesn't stand still between maps.
void KSubWorldSet::MainLoop() {
  ++m_nLoopRate;
  if (!SubWorld->isOpen()) return;
  SubWorld->Activate();
  NpcSet->CheckBalance();
}

// Does nothing before the map object exists. The friend store is emptied except for its count of
// changes, which goes up by one, so the reset itself counts as a change.
void KSubWorldSet::Close() {
  if (!SubWorld.exists()) return;
  SubWorld->Close();
  NpcSet->RemoveAll();
  KPlayer& player = Player[1];
  player.removeItems();
  player.m_cTeam.Release();
  player.m_cTong.Clear();
  g_Team[0].Release();
  player.Release();
  __open_autoact = false;
  *NpcAI = {};
  KPlayerTeam::forgetGuests();
  *friendStore = {.changes = friendStore->changes + 1};
  g_MapMusic->Stop();
}

// While no map is open the stored id is -1, so a search for map -1 gives 0 then.
int KSubWorldSet::SearchWorld(int mapId) const { return SubWorld->m_SubWorldID == mapId ? 0 : -1; }
int KSubWorldSet::SearchWorldRows(int index) const { return index == 0 ? SubWorld->m_SubWorldID : -1; }
int64_t KSubWorldSet::getCilentRunTime() { return engine::app().clock.wallMs(); }

std::string g_GetStringRes(int id) {
  char text[256] = "";
  g_StringResourseTabFile->GetString(std::to_string(id).c_str(), "STRING", "", text, sizeof text);
  return text;
}

namespace {

// The function's result; 0 if it fails.
template <class... Arguments>
int callScript(KLuaScript* script, const char* name, const char* function, const char* format,
               Arguments... arguments) {
  if (!script) {
    engine::logLine(engine::LogLevel::Error, "script", std::string("no ") + name + " for " + function);
    return 0;
  }
  // `SafeCallEnd` gets this value back whether or not the call succeeds; `result` stays 0 if it
  // doesn't.
  const int top = script->SafeCallBegin();
  int result = 0;
  if (script->CallFunction(function, 1, format, arguments...)) script->GetValuesFromStack("d", &result);
  script->SafeCallEnd(top);
  return result;
}

}  // namespace

// `g_StrLower` writes in place, so it works on a copy. `SubExecuteScriptB` takes its name as it
// is.
int KSubWorldSet::SubExecuteScriptA(const char* file, const char* function, int number, const char* text) {
  std::string name = file ? file : "";
  g_StrLower(name.data());
  return SubExecuteScriptB(name.c_str(), function, number, text);
}

int KSubWorldSet::SubExecuteScriptB(const char* file, const char* function, int number, const char* text) {
  return callScript(g_GetScript(file), file, function, "ds", number, text ? text : "");
}

int KSubWorldSet::SubExecuteScript(uint32_t script, const char* function, const char* first,
                                   const char* second, int a, int b, int c) {
  KLuaScript* const found = g_GetScript(script);
  const std::string name = std::to_string(script);
  // Without a first text the function gets no arguments, and the other values are dropped.
  if (!first || !*first) return callScript(found, name.c_str(), function, "");
  return callScript(found, name.c_str(), function, "ssdddd", first, second ? second : "", a, b, c, 0);
}

int KSubWorldSet::SubExecuteScript(const char* file, const char* function, const char* first,
                                   const char* second, int a, int b, int c) {
  return SubExecuteScript(nameHash(file), function, first, second, a, b, c);
}
