// Untrusted scripts can't access the system, and always terminate.
#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <string>
#include <thread>

#include "lua4/lua.h"

namespace {

// A global because the handlers that fill it are captureless lambdas, which can't carry a pointer
// to the test.
std::string lastMessage;

class RestrictedLua : public testing::Test {
 protected:
  RestrictedLua() {
    // The time limit is very long, so the outcome depends on counted steps and kilobytes and not
    // on the speed of the machine.
    lua_openrestricted(L, {.steps = 300000, .milliseconds = 100000, .kilobytes = 2000});
    lua_register(L, "_ERRORMESSAGE", [](lua_State* state) {
      lastMessage = lua_tostring(state, 1);
      return 0;
    });
    lastMessage.clear();
  }
  ~RestrictedLua() override { lua_close(L); }

  int run(const std::string& text) {
    const int status = lua_dobuffer(L, text.data(), text.size(), "=server");
    // Drops whatever the script returned, so that the tests find the stack empty.
    lua_settop(L, 0);
    return status;
  }

  lua_State* L = lua_open(0);
};

TEST_F(RestrictedLua, CannotAccessFilesCommandsOrOtherFunctionsStacks) {
  for (const char* name : {"getinfo", "getlocal", "setlocal", "setcallhook", "setlinehook"}) {
    lua_getglobal(L, name);
    EXPECT_TRUE(lua_isnil(L, -1)) << name;
  }

  // Scripts call the functions for files and commands. These do nothing, and the script goes on.
  const std::string file = testing::TempDir() + "restricted.lua", content = "result = 'read'";
  std::ofstream(file) << content;
  lua_pushstring(L, file.c_str());
  lua_setglobal(L, "file");
  for (const char* call : {"dofile(file)", "openfile(file, 'r')", "readfrom(file)", "read('*l')",
                           "seek(file)", "writeto(file)", "appendto(file)", "write('x')", "flush()",
                           "closefile(file)", "rename(file, file .. '2')", "remove(file)", "tmpname()",
                           "getenv('PATH')", "setlocale('C')", "execute('exit 3')", "debug()", "exit()"}) {
    // If execute did its work, result would be 3; if exit did, the test program would be gone.
    // Starting from 'none' shows that the second assignment was reached, since nil can come only
    // from the call.
    EXPECT_EQ(run("result = 'none' result = " + std::string(call)), 0) << call;
    lua_getglobal(L, "result");
    EXPECT_TRUE(lua_isnil(L, -1)) << call;
  }
  std::string left;
  std::getline(std::ifstream(file), left);
  EXPECT_EQ(left, content);
  std::filesystem::remove(file);
}

TEST_F(RestrictedLua, RunsOrdinaryScripts) {
  // sort puts 1 first, the chunk run by dostring sets the global count to 2.5, and floor makes 2
  // of it: '1' and 'xx' give 1xx.
  EXPECT_EQ(run("local t = {3, 1, 2} sort(t) dostring('count = 2.5') "
                "result = format('%d%s', t[1], strrep('x', floor(count)))"),
            0);
  lua_getglobal(L, "result");
  EXPECT_STREQ(lua_tostring(L, -1), "1xx");
}

TEST_F(RestrictedLua, CannotWriteControlCodesOrLinesOfItsOwnIntoTheLog) {
  testing::internal::CaptureStderr();
  // Lua reads \027 as a decimal number, the escape character. It comes out as a space, and the
  // text after the inner newline is indented by two spaces, so the script's "[Error]" doesn't
  // stand at the start of a line.
  EXPECT_EQ(run("_ALERT('a\\027[2Jb\\n[Error] c\\n')"), 0);
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "a [2Jb\n  [Error] c\n");
}

TEST_F(RestrictedLua, KnowsTheTime) {
  EXPECT_EQ(run("year, seconds = date('%Y'), clock()"), 0);
  lua_getglobal(L, "year");
  EXPECT_GE(lua_tonumber(L, -1), 2000);
  lua_getglobal(L, "seconds");
  EXPECT_TRUE(lua_isnumber(L, -1));
}

TEST_F(RestrictedLua, RefusesPrecompiledCode) {
  // The octal \033 is 27, the byte that starts precompiled code, as is the decimal \027 below.
  // Inside dostring the refusal ends the calling script, hence the other status.
  EXPECT_EQ(run("\033Lua"), LUA_ERRSYNTAX);
  EXPECT_EQ(lastMessage, "precompiled code is not accepted here");
  EXPECT_EQ(run("dostring('\\027Lua')"), LUA_ERRRUN);
}

TEST_F(RestrictedLua, StopsEndlessScripts) {
  // Beside plain loops, the scripts spend their time in library functions: a table with n = 2e9
  // and no elements makes foreachi, sort and tinsert count that far, and 4e5 characters are more
  // than the 300000 steps of a run.
  for (const char* text : {
           "while 1 do end",
           "repeat until nil",
           "for i = 2, 1, 0 do end",
           "while 1 do call(function () while 1 do end end, {}, 'x') end",  // caught, and tried again
           "foreachi({n = 2e9}, assert)",
           "sort({n = 2e9}, function () return 1 end)",
           "tinsert({n = 2e9}, 1, 1)",
           "strfind(strrep('a', 30000), '.-.-.-.-b')",
           "local s = strrep('a', 1e6) while 1 do strfind(s, 'b', 1, 1) end",
           "strfind(strrep('a', 4e5), '[' .. strrep('b', 4e5) .. 'a]*c')",  // all within one try
           "local t = {} for i = 1, 1e4 do t[i / 1e5] = i end",             // colliding keys
           "print(strrep('x', 4e5))",
           "dostring(strrep(' ', 4e5))",
           "while 1 do dostring('while 1 do end') end",
       }) {
    EXPECT_EQ(run(text), LUA_ERRRUN) << text;
    EXPECT_EQ(lastMessage, "script runs too long") << text;
    EXPECT_EQ(run("for i = 1, 1000 do end"), 0) << "after " << text;  // each run has its own steps
  }
}

TEST(RestrictedLuaClock, StopsAScriptThatKeepsTheHostBusy) {
  static int calls;
  lua_State* L = lua_open(0);
  // Sleeping in slow costs the script hardly any steps, so the 20 milliseconds must stop it: ten
  // calls of at least 2 milliseconds use them up.
  lua_openrestricted(L, {.steps = 2000, .milliseconds = 20, .kilobytes = 2000});
  lua_register(L, "_ALERT", [](lua_State*) { return 0; });
  lua_register(L, "slow", [](lua_State*) {
    ++calls;
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    return 0;
  });
  calls = 0;
  EXPECT_EQ(lua_dostring(L, "while 1 do slow() end"), LUA_ERRRUN);
  EXPECT_LE(calls, 10);
  lua_close(L);
}

// Keeps the built-in _ERRORMESSAGE, whose text reaches _ALERT with "error: " in front. With 4000
// kilobytes, the steps must run out before the growing table meets the memory limit.
TEST(RestrictedLuaMessage, ComesAlsoWhenACollectionIsDue) {
  lua_State* L = lua_open(0);
  lua_openrestricted(L, {.steps = 50000, .milliseconds = 100000, .kilobytes = 4000});
  lua_register(L, "_ALERT", [](lua_State* state) {
    lastMessage = lua_tostring(state, 1);
    return 0;
  });
  lastMessage.clear();
  EXPECT_EQ(lua_dostring(L, "local t = {} for i = 1, 1e9 do t[i] = i end"), LUA_ERRRUN);
  EXPECT_TRUE(lastMessage.starts_with("error: script runs too long")) << lastMessage;
  lua_close(L);
}

// The scripts replace _ERRORMESSAGE, so lastMessage says nothing here; what counts is that each
// run returns and reports a failure.
TEST_F(RestrictedLua, StopsErrorHandlersToo) {
  for (const char* text : {
           "_ERRORMESSAGE = function () while 1 do end end x()",
           "_ERRORMESSAGE = strrep function f () while 1 do end end f()",  // asks who called it
           "_ERRORMESSAGE = function () while 1 do call(error, {''}, 'x', nil) end end while 1 do end",
       })
    EXPECT_NE(run(text), 0) << text;
}

TEST_F(RestrictedLua, KeepsTagMethodsFromCrashingOrBlockingTheHost) {
  ASSERT_EQ(run("settagmethod(tag(nil), 'setglobal', error)"
                "settagmethod(tag(nil), 'getglobal', function () while 1 do end end)"),
            0);
  // The global's old value is nil, so the host's own calls meet both tag methods, one raising an
  // error and one looping. The stack must still balance: one value taken, one nil put back.
  lua_pushnumber(L, 1);
  lua_setglobal(L, "unknown");
  lua_getglobal(L, "unknown");
  EXPECT_EQ(lua_gettop(L), 1);
  EXPECT_TRUE(lua_isnil(L, 1));
}

// last is set after the element, so it counts what was surely stored before the table failed to
// grow. The ten further insertions must then lose none of these.
TEST_F(RestrictedLua, KeepsATableIntactWhenItCannotGrow) {
  EXPECT_EQ(run(R"(
    t, last = {}, 0
    call(function () for i = 1, 1e9 do t[i + 5] = i last = i end end, {}, 'x')
    for i = 1, 10 do call(rawset, {t, i + 0.5, 1}, 'x') end
    for i = 1, last do assert(t[i + 5] == i) end
    assert(last > 1000))"),
            0);
}

// 1.2e6 of about 2e6 bytes stay in use, so some 16 bytes are left for each of the 50000 tables,
// too few without collecting.
TEST_F(RestrictedLua, CollectsGarbageBeforeMemoryRunsOut) {
  EXPECT_EQ(run("kept = strrep('x', 1.2e6) for i = 1, 50000 do local garbage = {} end"), 0);
}

TEST_F(RestrictedLua, CountsTagsAsMemory) { EXPECT_EQ(run("for i = 1, 1e5 do newtag() end"), LUA_ERRMEM); }

TEST_F(RestrictedLua, StopsScriptsThatUseTooMuchMemory) {
  for (const char* text : {
           "local s = 'x' while 1 do s = s .. s end",
           "strrep('x', 1e9)",
           "local t = {} for i = 1, 1e9 do t[i] = i end",
           "local t = {} for i = 1, 1e9 do t[i] = {i} end",
           "local t = {} for i = 1, 1e9 do t['k' .. i] = i end",
       }) {
    EXPECT_EQ(run(text), LUA_ERRMEM) << text;
    // Takes half of the 2000 kilobytes, so it fails if much of the last script's data is still
    // held.
    EXPECT_EQ(run("local s = strrep('x', 1e6)"), 0) << "after " << text;  // the memory is free again
  }
}

}  // namespace
