/*
 * Runs short Lua texts through KLuaScript and checks what arrives on the other side. Most tests
 * use a fixture that opens a script and registers "keep", which records its arguments in the
 * global kept, so a test calls or runs something and then compares that text. Others look at the
 * Lua stack itself: SafeCallBegin gives its height, SafeCallEnd cuts it, and results of
 * CallFunction stay on it until then. The last two tests open their own scripts, to check the
 * stack size and the restricted mode for texts from the server.
 */
#include "core/script/KLuaScript.h"

#include <gtest/gtest.h>

#include <cstring>
#include <string>

#include "core/StorageFolder.h"

namespace {

// What a script passed to "keep", and how often it was called.
std::string kept;
int calls;

// Writes each argument followed by ";", and the type name for values that have no text, so nil
// becomes "nil;". The old text is cleared first, so kept shows the latest call alone.
int keep(lua_State* L) {
  ++calls;
  kept.clear();
  for (int i = 1; i <= lua_gettop(L); ++i) {
    const char* text = lua_tostring(L, i);
    kept += std::string(text ? text : lua_typename(L, lua_type(L, i))) + ";";
  }
  return 0;
}

// The returned 1 tells Lua that the topmost stack value is the result.
int seven(lua_State* L) {
  lua_pushnumber(L, 7);
  return 1;
}

// "seven" is listed twice on purpose: the later entry must win, which shows when a script gets 7
// from it.
constexpr TLua_Funcs kFunctions[] = {{"keep", keep}, {"seven", keep}, {"seven", seven}};

// LoadBuffer just compiles the text; its functions and globals exist after ExecuteCode has run it.
bool run(KLuaScript& script, const char* text) {
  return script.LoadBuffer(text, std::strlen(text)) && script.ExecuteCode();
}

class KLuaScriptTest : public testing::Test {
 protected:
  // "none" differs from the empty text that a call without arguments leaves, so tests can tell the
  // two apart.
  KLuaScriptTest() {
    script.Init();
    script.RegisterFunctions(kFunctions, 3);
    calls = 0;
    kept = "none";
  }
  KLuaScript script;
};

// One letter describes one argument: d an int, n a double, s a text, f a C function, p a pointer.
// N passes nil and takes no argument. Other characters, such as "%" or "xyz", pass nothing.
TEST_F(KLuaScriptTest, PassesArgumentsByLetter) {
  int thing;
  ASSERT_TRUE(script.CallFunction("keep", 0, "dnsN", -3, 1.5, "Lê"));
  EXPECT_EQ(kept, "-3;1.5;Lê;nil;");
  ASSERT_TRUE(script.CallFunction("keep", 0, "%d%d", 1, 2));
  EXPECT_EQ(kept, "1;2;");
  ASSERT_TRUE(script.CallFunction("keep", 0, "xyz"));
  EXPECT_EQ(kept, "");
  ASSERT_TRUE(script.CallFunction("keep", 0, "fp", keep, static_cast<void*>(&thing)));
  EXPECT_EQ(kept, "function;userdata;");
  // The letter v passes a value that is already on the stack, given by its index: 1 is "below"
  // here.
  lua_pushstring(script.state(), "below");
  ASSERT_TRUE(script.CallFunction("keep", 0, "vd", 1, 5));
  EXPECT_EQ(kept, "below;5;");
}

TEST_F(KLuaScriptTest, GivesResultsAndReadsThem) {
  ASSERT_TRUE(run(script, "function two (a) return a .. '!', seven(), 2.9 end"));
  ASSERT_TRUE(script.CallFunction("two", 3, "s", "Hà"));
  int whole = 0, other = 0;
  double number = 0;
  const char* text = nullptr;
  // The letters match the last values on the stack, in order, and reading doesn't remove them, so
  // the same results can be read again below. Reading 2.9 as an int gives 2.
  EXPECT_TRUE(script.GetValuesFromStack("sdn", &text, &whole, &number));
  EXPECT_STREQ(text, "Hà!");
  EXPECT_EQ(whole, 7);
  EXPECT_EQ(number, 2.9);
  EXPECT_TRUE(script.GetValuesFromStack("dd", &other, &whole));  // the last two of three
  EXPECT_EQ(other, 7);
  EXPECT_EQ(whole, 2);

  EXPECT_FALSE(script.GetValuesFromStack(""));
  EXPECT_FALSE(script.GetValuesFromStack("dd", &whole, static_cast<int*>(nullptr)));
  script.SafeCallEnd(0);
  lua_pushnumber(script.state(), 1);
  whole = 99;
  // Two values are wanted but one is there, so the call fails before it writes anything and whole
  // keeps its 99.
  EXPECT_FALSE(script.GetValuesFromStack("dd", &whole, &whole));
  EXPECT_EQ(whole, 99);
  lua_pushnil(script.state());
  EXPECT_FALSE(script.GetValuesFromStack("d", &whole));
  // The stack holds 1 and nil. The free function reads upwards from the bottom and stores 1 before
  // it fails at the nil, so after false its targets may be partly written.
  EXPECT_TRUE(Lua_GetValuesFromStack(script.state(), "nnn", &number, &number, &number) == false);
  EXPECT_EQ(number, 1);  // it began at the first value
}

TEST_F(KLuaScriptTest, KeepsTheLowestValueWhenACallFails) {
  EXPECT_FALSE(script.CallFunction("missing", 0, ""));
  EXPECT_EQ(script.SafeCallBegin(), 0);
  for (const int n : {1, 2, 3}) lua_pushnumber(script.state(), n);
  // A failed call leaves just the lowest stack value. Of 1, 2 and 3 the caller loses 2 and 3 as
  // well, so nothing above index 1 may be relied on after false.
  EXPECT_FALSE(script.CallFunction("missing", 1, "d", 5));
  EXPECT_EQ(script.SafeCallBegin(), 1);
  EXPECT_EQ(lua_tonumber(script.state(), 1), 1);
}

// Zero empties the stack, and n above zero drops n - 1 values, as lua_settop with -n does: with
// three values, 2 leaves two and 3 leaves one. Numbers beyond the height, such as 9, stop at an
// empty stack.
TEST_F(KLuaScriptTest, CutsTheStackToASavedHeight) {
  const struct {
    int end, left;
  } cases[] = {{0, 0}, {1, 3}, {2, 2}, {3, 1}, {4, 0}, {9, 0}};
  for (const auto& c : cases) {
    lua_settop(script.state(), 3);
    script.SafeCallEnd(c.end);
    EXPECT_EQ(script.SafeCallBegin(), c.left) << c.end;
  }
}

TEST_F(KLuaScriptTest, LoadsFiles) {
  const StorageFolder storage;
  storage.write("script/good.lua", "function main () keep('main') end keep('top')\r\n");
  storage.write("script/half.lua", "function early () keep('early') end missing() function late () end");
  storage.write("script/bad.lua", "function (");
  // Load runs the top level of the file at once, hence "top;" before Execute, which then calls
  // main.
  ASSERT_TRUE(script.Load("\\script\\good.lua", 0));
  EXPECT_EQ(kept, "top;");
  EXPECT_TRUE(script.Execute());
  EXPECT_EQ(kept, "main;");
  EXPECT_FALSE(script.Load("\\script\\half.lua", 0));
  EXPECT_TRUE(script.CallFunction("early", 0, ""));  // what was defined before the error stays
  EXPECT_FALSE(script.CallFunction("late", 0, ""));
  EXPECT_FALSE(script.Load("\\script\\bad.lua", 0));
  EXPECT_FALSE(script.Load("\\script\\none.lua", 0));
}

TEST_F(KLuaScriptTest, RunsOnlyWhileOpenAndNotStopped) {
  const char text[] = "function main () keep('main') end keep('top')";
  // The size leaves out the terminating zero of the array.
  ASSERT_TRUE(script.LoadBuffer(text, sizeof text - 1));
  EXPECT_FALSE(script.Execute());  // calls "main", which isn't there before the chunk has run
  EXPECT_EQ(calls, 0);
  ASSERT_TRUE(run(script, text));
  // Stop blocks loading and calling but keeps the state, so main can be called again after Resume
  // without a new load. A second Resume fails because nothing is stopped any more.
  EXPECT_TRUE(script.Stop());
  EXPECT_FALSE(script.Execute());
  EXPECT_FALSE(run(script, text));
  EXPECT_FALSE(script.CallFunction("main", 0, ""));
  EXPECT_TRUE(script.Resume());
  EXPECT_FALSE(script.Resume());
  EXPECT_TRUE(script.Execute());

  // After Exit there is no state: calls report failure, CreateTable gives -1, and SafeCallEnd must
  // simply return.
  script.Exit();
  EXPECT_FALSE(script.Execute());
  EXPECT_FALSE(script.LoadBuffer(text, 1));
  EXPECT_FALSE(script.ExecuteCode());
  EXPECT_FALSE(script.RegisterFunctions(kFunctions, 0));
  EXPECT_FALSE(script.Resume());
  EXPECT_EQ(script.CreateTable(), -1);
  script.SafeCallEnd(0);
  EXPECT_TRUE(script.Init());  // opens a new state
  EXPECT_TRUE(run(script, "x = strlen('a')"));
}

TEST_F(KLuaScriptTest, BuildsTables) {
  // The result is the table's stack index, 1 on an empty stack, and the setters need it. Index 9
  // holds no table and is refused. SetGlobalName takes the table off the stack again, and
  // ModifyTable puts it back for further changes.
  const int table = script.CreateTable();
  ASSERT_EQ(table, 1);
  EXPECT_TRUE(Lua_SetTable_IntFromName(script.state(), table, "level", 5));
  EXPECT_TRUE(Lua_SetTable_StringFromId(script.state(), table, 1, "Đao"));
  EXPECT_TRUE(Lua_SetTable_DoubleFromId(script.state(), table, 2, 0.5));
  EXPECT_TRUE(Lua_SetTable_CFunFromName(script.state(), table, "f", seven));
  EXPECT_FALSE(Lua_SetTable_IntFromId(script.state(), 9, 1, 1));
  script.SetGlobalName("skill");
  EXPECT_EQ(script.SafeCallBegin(), 0);
  ASSERT_TRUE(run(script, "keep(skill.level, skill[1], skill[2], skill.f())"));
  EXPECT_EQ(kept, "5;Đao;0.5;7;");
  EXPECT_EQ(script.ModifyTable("skill"), 1);
  EXPECT_EQ(script.ModifyTable(""), -1);
}

TEST(KLuaScript, OpensAStateOfTheWantedSizeWithFunctions) {
  KLuaScript script;
  // This is read before a state is open. SetInIt then opens one with room for more than 500 values
  // and registers the functions in the same call.
  EXPECT_EQ(script.GetStackSpace(), 147);
  EXPECT_TRUE(script.SetInIt(500, kFunctions, 1));
  EXPECT_GT(script.GetStackSpace(), 500);
  EXPECT_TRUE(run(script, "keep(strlen('abc'))"));
  EXPECT_EQ(kept, "3;");
}

// Texts from the server.
TEST(KLuaScript, RestrictsWhatAServerSends) {
  KLuaScript script;
  ASSERT_TRUE(script.InitRestricted());
  ASSERT_TRUE(script.Init());  // opens nothing more
  ASSERT_TRUE(script.RegisterFunctions(kFunctions, 3));
  // Opening files and running commands give nil here and getinfo doesn't exist, while harmless
  // functions such as format still work.
  ASSERT_TRUE(run(script, "keep(openfile('/dev/null', 'r'), execute('exit 3'), getinfo, format('%d', 3))"));
  EXPECT_EQ(kept, "nil;nil;nil;3;");
  // An endless loop must be broken off and reported as a failure, or the host would hang.
  EXPECT_FALSE(run(script, "while 1 do end"));
  // Precompiled Lua code starts with the escape character and "Lua"; a restricted script takes
  // source text alone.
  const char precompiled[] = "\033Lua\x40";
  EXPECT_FALSE(script.LoadBuffer(precompiled, 5));

  // Neither tag methods for globals nor exhausted memory may end the program at the host's next call.
  ASSERT_TRUE(run(script, "settagmethod(tag(nil), 'getglobal', function () error('no') end)"));
  EXPECT_FALSE(script.CallFunction("missing", 0, "s", "x"));
  // The number at the end makes each string different and the table keeps them all, so the
  // collector can free nothing and the memory limit is reached. The script must still be usable
  // afterwards.
  EXPECT_FALSE(run(script, "all = {} local i = 1 while 1 do all[i] = strrep('x', 1000) .. i i = i + 1 end"));
  EXPECT_TRUE(script.CallFunction("keep", 0, "s", "still here"));
  EXPECT_EQ(kept, "still here;");
}

}  // namespace
