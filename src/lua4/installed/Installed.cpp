// What the client needs beyond an installed Lua 4.0. Empty when our own interpreter is used.
#ifdef ZEL_INSTALLED_LUA4

#include <chrono>
#include <string>

#include "lua4/lua.h"

namespace {

constexpr char kPrecompiled = '\033';
constexpr char kLimits[] = "limits";  // field of the registry

using Clock = std::chrono::steady_clock;

struct Limits : lua_Limits {
  long left;
  Clock::time_point deadline;
};

// Null in a state that isn't restricted.
Limits* limitsOf(lua_State* L) {
  lua_getref(L, LUA_REFREGISTRY);
  lua_pushstring(L, kLimits);
  lua_rawget(L, -2);
  auto* const limits = static_cast<Limits*>(lua_touserdata(L, -1));
  // The registry still refers to the userdata, so the pointer stays valid after this pop.
  lua_pop(L, 2);
  return limits;
}

// A loop triggers the line hook on each iteration.
void countLine(lua_State* L, lua_Debug*) {
  Limits* const limits = limitsOf(L);
  // With a limit of 3 steps, the fourth line event ends the run.
  if (--limits->left < 0 || Clock::now() >= limits->deadline)
    lua_error(L, const_cast<char*>("script runs too long"));
  if (lua_getgccount(L) <= limits->kilobytes) return;
  // A threshold of 0 forces a collection, so garbage alone doesn't fail a script. The count is
  // then taken again.
  lua_setgcthreshold(L, 0);
  if (lua_getgccount(L) > limits->kilobytes) lua_error(L, const_cast<char*>("script needs too much memory"));
}

// The hook runs for nested calls too. Level 1 exists only if the current function has a caller, so
// just the outermost call renews the limits.
void startRun(lua_State* L, lua_Debug*) {
  lua_Debug outer;
  if (lua_getstack(L, 1, &outer)) return;
  Limits* const limits = limitsOf(L);
  limits->left = limits->steps;
  limits->deadline = Clock::now() + std::chrono::milliseconds(limits->milliseconds);
}

// Upvalues: a precompiled chunk and its name.
int runPrecompiled(lua_State* L) {
  // The upvalues arrive on top of the arguments. Whatever the chunk leaves above them is the
  // result: growing from 2 to 5 slots returns 3.
  const int before = lua_gettop(L);
  if (lua_dobuffer(L, lua_tostring(L, before - 1), lua_strlen(L, before - 1), lua_tostring(L, before)))
    lua_error(L, nullptr);
  return lua_gettop(L) - before;
}

}  // namespace

extern "C" int lua_compilebuffer(lua_State* L, const char* bytes, size_t size, const char* name) {
  if (!name) name = "?";
  if (size > 0 && bytes[0] == kPrecompiled) {
    if (limitsOf(L)) return LUA_ERRSYNTAX;
    lua_pushlstring(L, bytes, size);
    lua_pushstring(L, name);
    lua_pushcclosure(L, runPrecompiled, 2);
    return 0;
  }
  // lua_dobuffer compiles and runs in one go, so the text is wrapped in a function that the run
  // merely returns. The prefix adds no line, which keeps the line numbers in errors, and the line
  // break stops a final `--` comment from swallowing `end`.
  const std::string text = "return function () " + std::string(bytes, size) + "\nend";
  return lua_dobuffer(L, text.data(), text.size(), name);
}

extern "C" int lua_execute(lua_State* L) { return lua_call(L, 0, LUA_MULTRET); }

void lua_openrestricted(lua_State* L, const lua_Limits& limits) {
  lua_iolibopen(L);  // for `date` and `clock`
  lua_baselibopen(L);
  lua_strlibopen(L);
  lua_mathlibopen(L);
  for (const char* name : {"_INPUT", "_OUTPUT", "_STDIN", "_STDOUT", "_STDERR"}) {
    lua_pushnil(L);
    lua_setglobal(L, name);
  }
  // Has to follow the library calls, which define the real functions under these names.
  for (const char* name :
       {"appendto", "closefile", "debug", "dofile", "execute", "exit", "flush", "getenv", "openfile", "read",
        "readfrom", "remove", "rename", "seek", "setlocale", "tmpname", "write", "writeto"})
    lua_register(L, name, [](lua_State*) { return 0; });
  lua_getref(L, LUA_REFREGISTRY);
  lua_pushstring(L, kLimits);
  *static_cast<Limits*>(lua_newuserdata(L, sizeof(Limits))) = {limits, 0, {}};
  lua_rawset(L, -3);
  lua_pop(L, 1);
  // The hooks dereference what limitsOf finds, so the registry field must be set before them.
  lua_setlinehook(L, countLine);
  lua_setcallhook(L, startRun);
}

#endif
