// Input that is too deep, too long or too numerous ends in an error message, not in a stack overflow.
#include <gtest/gtest.h>

#include <string>

#include "lua4/lua.h"

namespace {

// Feeds generated scripts to a single Lua state and compares the error message of each, if there
// is one, with the expected text. times and numbered build the long inputs, and the handler stores
// the message in a static string.
std::string times(int n, const std::string& text) {
  std::string all;
  for (int i = 0; i < n; ++i) all += text;
  return all;
}

// Puts the separator between entries only: three entries with "a" and "," give a0,a1,a2.
std::string numbered(int n, const std::string& before, const std::string& separator) {
  std::string all;
  for (int i = 0; i < n; ++i) all += (i ? separator : "") + before + std::to_string(i);
  return all;
}

TEST(LuaLimits, EndInMessages) {
  // Static, because a handler without captures can't reach a local variable.
  static std::string message;
  lua_State* L = lua_open(0);
  lua_baselibopen(L);
  lua_strlibopen(L);
  lua_register(L, "_ERRORMESSAGE", [](lua_State* state) {
    message = lua_tostring(state, 1);
    return 0;
  });
  const std::string complex = "function or expression too complex";
  // Several cases sit on both sides of a limit: 200 locals run, 201 don't. In the format case the
  // parts have 9200 - i characters, so 450 * 901, the sum of 1 to 900, is subtracted from 900 *
  // 9200.
  const struct {
    std::string text, message;  // no message: it runs
  } cases[] = {
      {"x = " + times(250, "(") + "1" + times(250, ")"), ""},
      {"x = " + times(100000, "("), complex},
      {"x = " + times(100000, "-") + "1", "<expression> expected"},  // two begin a comment
      {"x = " + times(100000, "not ") + "1", complex},
      {"x = " + times(100000, "{"), complex},
      {times(100000, "do "), complex},
      {times(100000, "function f () "), complex},
      {"x = 1" + times(100000, " + 1"), ""},
      {"x = ''" + times(200, " .. 'a'"), ""},
      {"x = ''" + times(260, " .. 'a'"), complex},
      {"local " + numbered(200, "a", ","), ""},
      {"local " + numbered(201, "a", ","), "too many local variables (limit=200)"},
      {"function f (" + numbered(101, "a", ",") + ") end", "too many parameters (limit=100)"},
      {numbered(101, "a", ",") + " = 1", "too many variables in a multiple assignment (limit=100)"},
      {"function f () return function () " + numbered(33, "x = %a", " ") + " end end",
       "too many upvalues (limit=32)"},
      {"x = {" + times(100000, "1,") + "} assert(getn(x) == 100000)", ""},
      {"strfind(strrep('a', 5000), strrep('a?', 5000))", "pattern too complex"},
      {"call(error, {n = -1e8}, 'x')", ""},
      {"t = {strrep('%s', 900)} for i = 1, 900 do t[i + 1] = strrep('x', 9200 - i) end"  // ever shorter parts
       " assert(strlen(call(format, t)) == 900 * 9200 - 450 * 901)",
       ""},
      {"function f () foreach({1}, f) end f()", "stack overflow"},
      {"t = {} settagmethod(tag(t), 'index', function (t) return t.x end) x = t.x", "stack overflow"},
  };
  for (const auto& c : cases) {
    // Otherwise a case that runs would show the message of the one before.
    message.clear();
    lua_dobuffer(L, c.text.data(), c.text.size(), "=limits");
    // Compares up to the first semicolon, leaving out the token and line after it. A failure shows
    // 60 characters of a script that may have over a hundred thousand.
    EXPECT_EQ(message.substr(0, message.find(';')), c.message) << c.text.substr(0, 60);
  }
  lua_close(L);
}

}  // namespace
