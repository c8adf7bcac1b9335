#pragma once
// A small state for hostile scripts: no output, few steps, little memory.
#include "lua4/State.h"
#include "lua4/lua.h"

class Sandbox {
 public:
  Sandbox() {
    lua_openrestricted(L, {.steps = 20000, .milliseconds = 1000, .kilobytes = 2000});
    lua_dblibopen(L);
    for (const char* name : {"print", "_ALERT", "_ERRORMESSAGE"})
      lua_register(L, name, [](lua_State*) { return 0; });
  }
  ~Sandbox() { lua_close(L); }
  Sandbox(const Sandbox&) = delete;

  // Runs what was compiled, and then every function that it left in a global.
  void run() {
    lua_execute(L);
    lua_settop(L, 0);
    lua_getglobals(L);
    lua_pushnil(L);
    int functions = 0;
    while (functions < 50 && lua_next(L, 1)) {
      if (lua_isfunction(L, -1) && !lua_iscfunction(L, -1)) {
        lua_insert(L, 2);  // below the key
        ++functions;
      } else {
        lua_pop(L, 1);
      }
    }
    for (lua_settop(L, functions + 1); functions > 0; --functions) {
      lua_pushvalue(L, 1);
      lua_pushnumber(L, 1);
      lua_call(L, 2, 0);
    }
  }

  lua_State* const L = lua_open(200);
};
