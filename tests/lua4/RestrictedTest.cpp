// Scripts that come from outside can't reach the machine, and always come to an end.
#include <gtest/gtest.h>

#include <string>

#include "lua4/lua.h"

namespace {

std::string lastMessage;

class RestrictedLua : public testing::Test {
 protected:
  RestrictedLua() {
    lua_openrestricted(L, 300000, 2000);
    lua_register(L, "_ERRORMESSAGE", [](lua_State* state) {
      lastMessage = lua_tostring(state, 1);
      return 0;
    });
    lastMessage.clear();
  }
  ~RestrictedLua() override { lua_close(L); }

  int run(const std::string& text) {
    const int status = lua_dobuffer(L, text.data(), text.size(), "=server");
    lua_settop(L, 0);
    return status;
  }

  lua_State* L = lua_open(0);
};

TEST_F(RestrictedLua, HasNoWayToFilesCommandsAndOtherFunctionsStacks) {
  for (const char* name : {"dofile", "openfile", "readfrom", "writeto", "appendto", "read", "write", "remove",
                           "rename", "tmpname", "getenv", "execute", "exit", "debug", "getinfo", "getlocal",
                           "setlocal", "setcallhook", "setlinehook"}) {
    lua_getglobal(L, name);
    EXPECT_TRUE(lua_isnil(L, -1)) << name;
  }
}

TEST_F(RestrictedLua, RunsOrdinaryScripts) {
  EXPECT_EQ(run("local t = {3, 1, 2} sort(t) result = format('%d%s', t[1], strrep('x', floor(2.5)))"), 0);
  lua_getglobal(L, "result");
  EXPECT_STREQ(lua_tostring(L, -1), "1xx");
}

TEST_F(RestrictedLua, RefusesPrecompiledCode) {
  EXPECT_EQ(run("\033Lua"), LUA_ERRSYNTAX);
  EXPECT_EQ(lastMessage, "precompiled code is not accepted here");
}

TEST_F(RestrictedLua, StopsWhatNeverEnds) {
  for (const char* text : {
           "while 1 do end",
           "repeat until nil",
           "for i = 2, 1, 0 do end",
           "while 1 do call(function () while 1 do end end, {}, 'x') end",  // caught, and tried again
           "while 1 do dostring('while 1 do end') end",
           "foreachi({n = 2e9}, assert)",
           "sort({n = 2e9}, function () return 1 end)",
           "tinsert({n = 2e9}, 1, 1)",
           "strfind(strrep('a', 30000), '.-.-.-.-b')",
           "local s = strrep('a', 1e6) while 1 do strfind(s, 'b', 1, 1) end",
       }) {
    EXPECT_EQ(run(text), LUA_ERRRUN) << text;
    EXPECT_EQ(lastMessage, "script runs too long") << text;
    EXPECT_EQ(run("for i = 1, 1000 do end"), 0) << "after " << text;  // each run has its own steps
  }
}

TEST_F(RestrictedLua, StopsWhatEatsMemory) {
  for (const char* text : {
           "local s = 'x' while 1 do s = s .. s end",
           "strrep('x', 1e9)",
           "local t = {} for i = 1, 1e9 do t[i] = i end",
           "local t = {} for i = 1, 1e9 do t[i] = {i} end",
           "local t = {} for i = 1, 1e9 do t['k' .. i] = i end",
       }) {
    EXPECT_EQ(run(text), LUA_ERRMEM) << text;
    EXPECT_EQ(run("local s = strrep('x', 1e6)"), 0) << "after " << text;  // the memory is free again
  }
}

}  // namespace
