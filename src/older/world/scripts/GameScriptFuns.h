#pragma once
// What scripts can call. Each function takes its arguments from the script's stack.
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "core/script/KLuaScript.h"

extern const std::span<const TLua_Funcs> kDialogFunctions;  // questions, talk, news
extern const std::span<const TLua_Funcs> kValueFunctions;   // numbers, files, task values
extern const std::span<const TLua_Funcs> kPlayerFunctions;  // the player, his items, tasks and ways
extern const std::span<const TLua_Funcs> LuaFuns;           // of story scripts, which run line by line

int GetPlayerIndex(lua_State*);  // what the script's global "PlayerIndex" names; -1: nothing that is there

// Nothing calls these: no script of the client gets them.
extern const std::span<const TLua_Funcs> WorldScriptFuns;
int LuaAddNote(lua_State*);
int LuaSubWorldIDToIndex(lua_State*);
int LuaIndexToSubWorldID(lua_State*);
int LuaSubWorldName(lua_State*);
int LuaSetOrAddTrap(lua_State*);
int GetObjIndex(lua_State*);  // what the script's global "ObjIndex" names; -1: nothing that is there
int GetSubWorldIndex(lua_State*);
void myPrintLuaStackA(lua_State*);  // prints all values on a script's stack, to debug it

namespace script {

inline int count(lua_State* state) { return lua_gettop(state); }
inline bool isText(lua_State* state, int index) { return lua_type(state, index) == LUA_TSTRING; }
int number(lua_State*, int index);        // 0 for what isn't one
const char* text(lua_State*, int index);  // "" for what isn't one
template <class Number>
  requires std::is_arithmetic_v<Number>
int result(lua_State* state, Number value) {
  lua_pushnumber(state, static_cast<double>(value));
  return 1;
}
inline int result(lua_State* state, const char* value) {
  lua_pushstring(state, value);
  return 1;
}
inline int nothing(lua_State*) { return 0; }

// Mode 0: `out` gets the text without its parts from `open` to `close`, and `inner` what stands in the last
// of them. Mode 1: `out` gets what stands before `open`; other modes: all. Returns the length of `out`.
int ExtractChars(std::string_view text, char open, char close, std::string* out, std::string* inner,
                 int mode);

}  // namespace script
