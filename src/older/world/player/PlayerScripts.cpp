// Runs scripts for the player. Each finds him in the globals "PlayerIndex", "PlayerId" and "SubWorld".
#include <optional>

#include "core/files/NameHash.h"
#include "core/text/Strings.h"
#include "engine/base/Log.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/scripts/KScriptSet.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

// Runs in place of an item script that isn't found. The ExecuteScript methods and ExeNoBackScript
// do without it.
constexpr char kNoScript[] = "\\script\\item\\noscript.lua";

// Null becomes an empty name. Every path passes through here before it is looked up or hashed, so
// its case doesn't matter.
std::string lower(const char* text) {
  std::string name = text ? text : "";
  g_StrLower(name.data());
  return name;
}

uint32_t idOf(const std::string& file) { return nameHash(file); }

void logMissing(const char* file, const char* function) {
  engine::logLine(engine::LogLevel::Error, "script", std::string("no function ") + function + " in " + file);
}

void setGlobal(lua_State* state, const char* name, double value) {
  lua_pushnumber(state, value);
  lua_setglobal(state, name);
}

// The result of a function; nothing: an error ended it.
template <class... Arguments>
std::optional<int> call(KLuaScript& script, const char* function, int results, const char* format,
                        Arguments... arguments) {
  lua_State* const state = script.state();
  if (!state) return std::nullopt;
  const KPlayer& player = Player[1];
  // Set anew before each call, so a script sees the current values and not those of an earlier
  // run.
  setGlobal(state, "PlayerIndex", player.m_nPlayerIndex);
  setGlobal(state, "PlayerId", player.m_dwPlayerID);
  setGlobal(state, "SubWorld", player.npc().m_SubWorldIdx);
  std::optional<int> result;
  if (script.CallFunction(function, results, format, arguments...)) {
    // Stands for a function that ended well but gave neither a number nor a text.
    result = 1;
    if (results && lua_isnumber(state, -1)) {
      // Limited before the cast, since converting a double that doesn't fit an int is undefined.
      // Lua also counts a text like "12" as a number, so only other texts reach the next branch:
      // "12abc" gives 12 and "abc" gives 0.
      result = static_cast<int>(std::clamp(lua_tonumber(state, -1), -2147483648.0, 2147483647.0));
    } else if (results && lua_isstring(state, -1)) {
      result = std::atoi(lua_tostring(state, -1));
    }
  }
  script.SafeCallEnd(script.SafeCallBegin());
  return result;
}

}  // namespace

int KPlayer::ExecuteScriptA(const char* file, const char* function, int number, const char* text, int mark) {
  const std::string name = lower(file);
  // Without a file or function name it returns 0 and logs nothing.
  if (name.empty() || !function || !*function) return 0;
  return ExecuteScriptB(idOf(name), function, number, text, mark);
}

int KPlayer::ExecuteScriptB(uint32_t id, const char* function, int number, const char* text, int mark) {
  KLuaScript* const script = g_GetScript(id);
  if (!script) {
    logMissing("", function);
    return 0;
  }
  // Set before the call, so that it already holds while the script runs.
  if (mark) npc().m_ActionScriptId = id;
  // Without a text the function gets no arguments at all, not even the number.
  const bool done = text && *text ? call(*script, function, 0, "ds", number, text).has_value()
                                  : call(*script, function, 0, "").has_value();
  if (!done) npc().m_ActionScriptId = 0;
  return done;
}

int KPlayer::ExecuteScriptC(const char* file, const char* function, const char* s1, const char* s2, int a,
                            int b, int c, int d, int e, int mark) {
  const std::string name = lower(file);
  if (name.empty() || !function || !*function) return 0;
  return ExecuteScriptD(idOf(name), function, s1, s2, a, b, c, d, e, mark);
}

int KPlayer::ExecuteScriptD(uint32_t id, const char* function, const char* s1, const char* s2, int a, int b,
                            int c, int d, int e, int mark) {
  KLuaScript* const script = g_GetScript(id);
  if (!script) {
    logMissing("", function);
    return 0;
  }
  if (mark) npc().m_ActionScriptId = id;
  // Without s1 the function gets a single 0; s2 and the five numbers are dropped.
  const bool done = s1 && *s1
                        ? call(*script, function, 0, "ssddddd", s1, s2 ? s2 : "", a, b, c, d, e).has_value()
                        : call(*script, function, 0, "d", 0).has_value();
  if (!done) npc().m_ActionScriptId = 0;
  return done;
}

int KPlayer::ExeNoBackScript(const char* file, const char* function, int a, int b, int c, int d) {
  const std::string name = lower(file);
  KLuaScript* const script = name.empty() || !function || !*function ? nullptr : g_GetScript(name.c_str());
  if (!script) return 0;
  const std::optional<int> result = call(*script, function, 1, "dddd", a, b, c, d);
  if (!result) logMissing(name.c_str(), function);
  // 0 can mean that there is no script. 1 is also the answer after an error, which is logged, so a
  // caller can't tell it from a 1 the script returned.
  return result.value_or(1);
}

int KPlayer::ExeItemScriptA(const char* file, const char* function, const char* s1, const char* s2,
                            const std::array<int, 9>& numbers) {
  return ExeItemScript(idOf(lower(file)), function, s1, s2, numbers);
}

int KPlayer::ExeItemScript(uint32_t id, const char* function, const char* s1, const char* s2,
                           const std::array<int, 9>& n) {
  // Only the code that runs is replaced: m_ActionScriptId below still gets the id that was asked
  // for.
  KLuaScript* script = g_GetScript(id);
  if (!script) script = g_GetScript(kNoScript);
  if (!script) {
    logMissing("", function);
    return 1;
  }
  npc().m_ActionScriptId = id;
  // The format must match the arguments one by one: two texts, the nine numbers and a closing 0
  // make twelve letters. Without s1 nothing is passed.
  const std::optional<int> result = s1 && *s1 ? call(*script, function, 1, "ssdddddddddd", s1, s2 ? s2 : "",
                                                     n[0], n[1], n[2], n[3], n[4], n[5], n[6], n[7], n[8], 0)
                                              : call(*script, function, 1, "");
  if (!result) npc().m_ActionScriptId = 0;
  return result.value_or(1);
}

int KPlayer::ClientExeItemScript(const char* file, const char* function, int a, int b, const char* text) {
  // Null has to be caught here, because lower would turn it into an empty name.
  if (!file) return 0;
  const std::string name = lower(file);
  KLuaScript* script = g_GetScript(name.c_str());
  if (!script) script = g_GetScript(kNoScript);
  if (!script) {
    tellPlayer(textf("---%s.lua khong ton tai--", name.c_str()));
    npc().m_ActionScriptId = 0;
    // A missing script gives 0, while one that ends with an error gives 1 below. In both cases the
    // player is told and the script id is cleared.
    return 0;
  }
  npc().m_ActionScriptId = idOf(name);
  const std::optional<int> result = call(*script, function, 1, "dds", a, b, text ? text : "");
  if (result) return *result;
  tellPlayer("----------Script thuc thi loi!-------- ");
  npc().m_ActionScriptId = 0;
  return 1;
}
