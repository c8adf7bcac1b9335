// Nothing runs story scripts; all scripts use `number` and `text`. They run line by line: they wait, jump and
// send each other messages.
#include <algorithm>
#include <cstring>
#include <limits>

#include "core/files/Paths.h"
#include "core/script/KScriptList.h"
#include "older/world/scripts/GameScriptFuns.h"
#include "older/world/scripts/KScriptValueSet.h"
#include "older/world/scripts/StoryScripts.h"

// Owns the story scripts: LuaNewScript moves each one in, and the functions below find it again by
// its Lua state or its number.
Global<KScriptList> g_StoryScriptList;

// A missing or non-numeric argument counts as 0. Others are cut to the range of int, since
// converting a double outside it is undefined: 1e10 becomes 2147483647, and 3.9 becomes 3.
int script::number(lua_State* state, int index) {
  if (index > lua_gettop(state) || !lua_isnumber(state, index)) return 0;
  const double value = lua_tonumber(state, index);
  // Written as a negation so that NaN, for which every comparison is false, also ends here and
  // never reaches the cast.
  if (!(value >= std::numeric_limits<int>::min())) return std::numeric_limits<int>::min();
  return static_cast<int>(std::min(value, double{std::numeric_limits<int>::max()}));
}

// Never returns null, so callers can test `*text` or build a string at once. The pointer belongs
// to Lua and is good only while the value stays on the stack.
const char* script::text(lua_State* state, int index) {
  const char* const text = index <= lua_gettop(state) ? lua_tostring(state, index) : nullptr;
  return text ? text : "";
}

namespace {

using script::number;
using script::result;
using script::text;

// The script that is making the call. The callers check for null, so the functions do nothing in a
// Lua state that isn't in the list.
KStepLuaScript* own(lua_State* state) { return g_StoryScriptList->GetScript(state); }
KStepLuaScript* LuaGetScript(lua_State* state) { return g_StoryScriptList->GetScript(number(state, 1)); }

template <KStepLuaScript::Status status>
int setStatus(lua_State* state) {
  if (KStepLuaScript* const script = own(state)) script->SetStatus(status);
  return 0;
}
constexpr auto LuaEndWait = setStatus<KStepLuaScript::Running>;
constexpr auto LuaReturn = setStatus<KStepLuaScript::Ended>;
constexpr auto LuaResume = setStatus<KStepLuaScript::Pausing>;

// Doesn't block: it moves the calling script's position, sets its status and returns to Lua at
// once.
int LuaWait(lua_State* state) {
  if (KStepLuaScript* const script = own(state)) {
    script->PosUp();
    script->SetStatus(KStepLuaScript::Repeating);
  }
  return 0;
}
// -1 means that no script has this number.
int LuaGetScriptState(lua_State* state) {
  const KStepLuaScript* const script = LuaGetScript(state);
  return result(state, script ? script->status() : -1);
}

// On an empty name or a failed load, the script gets nil and the unfinished object is destroyed
// with `script`. On success it gets the number that GetScriptState and SendScriptMessage take.
int LuaNewScript(lua_State* state) {
  const std::string name = text(state, 1);
  auto script = std::make_unique<KStepLuaScript>();
  if (name.empty() || !script->InitForData() || !script->Load(("\\script\\" + name).c_str())) {
    lua_pushnil(state);
    return 1;
  }
  // Functions and status are set before Add, so the list never holds a script that isn't ready to
  // run. LuaFuns contains NewScript too, so a story script can start others.
  script->RegisterFunctions(LuaFuns.data(), static_cast<int>(LuaFuns.size()));
  script->SetStatus(KStepLuaScript::Running);
  return result(state, ScriptNumber(g_StoryScriptList->Add(std::move(script))->state()));
}

int LuaGotoLabel(lua_State* state) {
  if (KStepLuaScript* const script = own(state)) script->GotoLabel(text(state, 1));
  return 0;
}
// Needs both ends: the caller has to be a story script and the number has to belong to one, or the
// message is dropped. LuaSendMessage goes through the list and needs neither.
int LuaSendScriptMessage(lua_State* state) {
  KStepLuaScript* const script = own(state);
  KStepLuaScript* const target = LuaGetScript(state);
  if (script && target) script->SendMessage(target, text(state, 2), text(state, 3));
  return 0;
}
int LuaWaitForEvent(lua_State* state) {
  if (KStepLuaScript* const script = own(state)) script->WaitForEvent(text(state, 1));
  return 0;
}
int LuaSendMessage(lua_State* state) {
  g_StoryScriptList->SendMessage(text(state, 1), text(state, 2));
  return 0;
}

int LuaSetValue(lua_State* state) {
  const char* const name = text(state, 1);
  if (!*name) return 0;
  // Tested before the text, because lua_isnumber also accepts a string that reads as a number:
  // "12" is stored as the integer 12. Values that are neither, such as nil, are ignored.
  if (lua_isnumber(state, 2)) {
    g_ScriptValueSet->SetValue(name, number(state, 2));
  } else if (script::isText(state, 2)) {
    g_ScriptValueSet->SetValue(name, text(state, 2));
  }
  return 0;
}
// Integers come first, so they hide a text of the same name. Texts are searched only if the name
// is the sole argument; a second argument limits the search to integers. A name that isn't found
// gives 0.
int LuaGetValue(lua_State* state) {
  const int arguments = script::count(state);
  if (arguments < 1) return 0;
  int value = 0;
  std::string words;
  if (!g_ScriptValueSet->GetValue(text(state, 1), &value) && arguments == 1 &&
      g_ScriptValueSet->GetValue(text(state, 1), &words))
    return result(state, words.c_str());
  return result(state, value);
}

constexpr TLua_Funcs kRows[] = {
    {"Wait", LuaWait},
    {"EndWait", LuaEndWait},
    {"GetScriptState", LuaGetScriptState},
    {"NewScript", LuaNewScript},
    {"Goto", LuaGotoLabel},
    {"Label", script::nothing},
    {"SendScriptMessage", LuaSendScriptMessage},
    {"WaitForEvent", LuaWaitForEvent},
    {"SendMessage", LuaSendMessage},
    {"SetValue", LuaSetValue},
    {"GetValue", LuaGetValue},
    {"Exit", LuaReturn},
    {"Resume", LuaResume},
};

}  // namespace

extern const std::span<const TLua_Funcs> LuaFuns = kRows;
