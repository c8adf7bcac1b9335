// The C interface, call by call: what a call returned, the stack afterwards, and the messages that the error
// handler received.
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "lua4/lua.h"

namespace {

using Messages = std::vector<std::string>;

// Drives the C interface of Lua through tables of rows. check gives each row a state of its own,
// lets it make its calls, then compares the stack, written out by stackOf, and the messages
// gathered by keepMessage. The small C functions below are called by the rows, directly or from
// scripts. messages and finalized are globals shared by callbacks and rows, so check resets them
// before each row and rows can't run side by side.
Messages messages;
int finalized;
// Two separate objects give two different addresses to use as userdata; their contents don't
// matter.
char spaceA, spaceB;
void *const A = &spaceA, *const B = &spaceB;

// Takes the message as argument 1, with its length, so that a zero byte inside it is kept.
int keepMessage(lua_State* L) {
  messages.emplace_back(lua_tostring(L, 1), lua_strlen(L, 1));
  return 0;
}

// Writes the stack from bottom to top: strings in quotes, numbers bare, other values by type name.
// So the number 1 and the string "1" stay distinct, and an empty stack gives an empty text.
std::string stackOf(lua_State* L) {
  std::string text;
  const int top = lua_gettop(L);
  for (int i = 1; i <= top; ++i) {
    if (i > 1) text += ' ';
    // Works on a copy because lua_tostring turns a number into a string in place; the row's own
    // value would change its type.
    lua_pushvalue(L, i);
    switch (lua_type(L, -1)) {
      case LUA_TSTRING: text += '"' + std::string(lua_tostring(L, -1), lua_strlen(L, -1)) + '"'; break;
      case LUA_TNUMBER: text += lua_tostring(L, -1); break;
      default: text += lua_typename(L, lua_type(L, -1));
    }
    lua_pop(L, 1);
  }
  return text;
}

// --- functions for scripts

int two(lua_State* L) {
  lua_pushnumber(L, 1);
  lua_pushnumber(L, 2);
  return 2;
}
// The height is read before the result is pushed, so it is the number of arguments plus the
// upvalues, which a C function finds on its stack too.
int count(lua_State* L) {
  lua_pushnumber(L, lua_gettop(L));
  return 1;
}
// Claims one result without pushing any, so the caller gets whatever is on top: the last upvalue,
// or the last argument if there are no upvalues.
int last(lua_State*) { return 1; }
// lua_error jumps back to the nearest protected call; the return is there for the compiler only.
int failing(lua_State* L) {
  lua_error(L, "failed");
  return 0;
}
// An error without a message: the call fails with status 1, but the handler receives nothing.
int quiet(lua_State* L) {
  lua_error(L, nullptr);
  return 0;
}
// Calls its argument unprotected and asks for three results. An error inside passes through to the
// lua_call that started this function.
int raw(lua_State* L) {
  lua_rawcall(L, 0, 3);
  return 3;
}
// 99 was never handed out by lua_newtag, so the push itself fails and nothing is returned.
int badTag(lua_State* L) {
  lua_pushusertag(L, A, 99);
  return 1;
}
int setTagOfNumber(lua_State* L) {
  lua_pushnumber(L, 1);
  lua_settag(L, lua_newtag(L));
  return 0;
}
// 4 is the tag that tables have by default, not one made by lua_newtag, so it can't be set.
int setTagBad(lua_State* L) {
  lua_newtable(L);
  lua_settag(L, 4);
  return 0;
}
int onCollected(lua_State*) {
  ++finalized;
  return 0;
}
// Expects the table as argument 1 and the starting key nil as argument 2, on top. lua_next
// replaces the key with the next key and its value, or pops it and returns 0 at the end.
int traverse(lua_State* L) {
  std::string text;
  while (lua_next(L, 1)) {
    // The key is copied before it becomes text: converting it in place would turn the number 1
    // into "1", which lua_next wouldn't find in the table. The copy is now at -1 and the value at
    // -2.
    lua_pushvalue(L, -2);
    text += std::string(lua_tostring(L, -1)) + "=" + lua_tostring(L, -2) + " ";
    // Drops the copy and the value and leaves the key on top for the next lua_next.
    lua_pop(L, 2);
  }
  lua_pushstring(L, text.c_str());
  return 1;
}
// Takes strings that look like numbers and cuts fractions: f('3', 4.9) is 3 + 4 = 7. Without a
// second argument it adds 10, so f(1) is 11.
int ints(lua_State* L) {
  lua_pushnumber(L, luaL_check_int(L, 1) + luaL_opt_int(L, 2, 10));
  return 1;
}
int strs(lua_State* L) {
  // Both are read before anything is pushed. With one argument, a push would fill index 2 and hide
  // that the second is absent.
  const char *a = luaL_check_string(L, 1), *b = luaL_opt_string(L, 2, "default");
  lua_pushstring(L, a);
  lua_pushstring(L, b);
  return 2;
}
int wantTable(lua_State* L) {
  luaL_checktype(L, 1, LUA_TTABLE);
  return 0;
}
int wantAny(lua_State* L) {
  luaL_checkany(L, 1);
  return 0;
}
int wantTwo(lua_State* L) {
  luaL_arg_check(L, lua_gettop(L) > 1, 1, "two, please");
  return 0;
}
// Asks for far more slots than the state has, so the check raises its error.
int wantSpace(lua_State* L) {
  luaL_checkstack(L, 100000, "too big");
  return 0;
}
int formatted(lua_State* L) {
  luaL_verror(L, "%d of %s", 3, "four");
  return 0;
}
// Collects pieces in a buffer and returns them as one string of six bytes: a, b, c, a zero byte, d
// and 5.
int buffered(lua_State* L) {
  luaL_Buffer b;
  luaL_buffinit(L, &b);
  luaL_addstring(&b, "a");
  luaL_putchar(&b, 'b');
  luaL_addlstring(&b, "c\0d", 3);
  // The buffer may keep pieces on the stack, so the value goes on top just before luaL_addvalue,
  // which takes it off again and adds it as text.
  lua_pushnumber(L, 5);
  luaL_addvalue(&b);
  luaL_pushresult(&b);
  return 1;
}

void pushNumbers(lua_State* L) {
  for (const double n : {1, 2, 3}) lua_pushnumber(L, n);
}
// Calls f without arguments or results. Whether it succeeds or fails, the function is gone
// afterwards and the stack is as before.
void pushCall(lua_State* L, lua_CFunction f, int status) {
  lua_pushcfunction(L, f);
  EXPECT_EQ(lua_call(L, 0, 0), status);
}

// Ignores the status of each line, so a failing line doesn't stop the next. Values that a line
// returns stay on the stack for the row to compare.
void runAll(lua_State* L, std::initializer_list<const char*> lines) {
  for (const char* line : lines) lua_dostring(L, line);
}

// calls is a plain function pointer, so the lambdas of the rows can't capture anything. A row that
// leaves out messages expects none.
struct Row {
  void (*calls)(lua_State*);
  std::string stack;
  Messages messages;
};

// Each row has a new state without libraries.
void check(const std::vector<Row>& rows) {
  for (size_t i = 0; i < rows.size(); ++i) {
    // Rows have no names; a failure is reported with the row's position, counted from 1.
    SCOPED_TRACE("row " + std::to_string(i + 1));
    messages.clear();
    finalized = 0;
    lua_State* L = lua_open(0);
    // The state has no libraries, so errors reach messages only through this handler.
    lua_register(L, "_ERRORMESSAGE", keepMessage);
    rows[i].calls(L);
    // The stack must be read before lua_close frees it. EXPECT rather than ASSERT lets the row go
    // on to that call after a mismatch.
    EXPECT_EQ(stackOf(L), rows[i].stack);
    EXPECT_EQ(messages, rows[i].messages);
    lua_close(L);
  }
}

using S = lua_State*;

TEST(LuaApi, OpensStacksOfTheWantedSize) {
  // Size 0 asks for the default size. Any other size gets some room on top: 128 leaves 147 free
  // slots and 1 leaves 20, both 19 more than asked.
  const struct {
    int size, free;
  } cases[] = {{0, 1023}, {128, 147}, {1, 20}};
  for (const auto& c : cases) {
    lua_State* L = lua_open(c.size);
    EXPECT_EQ(lua_stackspace(L), c.free);
    lua_pushnil(L);
    EXPECT_EQ(lua_stackspace(L), c.free - 1);
    lua_close(L);
  }
}

// Negative indexes count from the top. With 1 2 3 on the stack, lua_settop with -1 keeps all, -2
// drops one and -4 empties it. lua_insert moves the top value to the index and shifts the others
// up: at index 1 the result is 3 1 2.
TEST(LuaApi, MovesValuesOnTheStack) {
  check({
      {[](S L) {
         lua_pushnumber(L, 1);
         lua_pushnumber(L, 2);
         // Raising the height from 2 to 4 fills the new slots with nil.
         lua_settop(L, 4);
         EXPECT_EQ(lua_gettop(L), 4);
       },
       "1 2 nil nil"},
      {[](S L) { pushNumbers(L), lua_settop(L, 1); }, "1"},
      {[](S L) { pushNumbers(L), lua_settop(L, -1); }, "1 2 3"},
      {[](S L) { pushNumbers(L), lua_settop(L, -2); }, "1 2"},
      {[](S L) { pushNumbers(L), lua_settop(L, -4); }, ""},
      {[](S L) { pushNumbers(L), lua_pop(L, 2); }, "1"},
      {[](S L) { pushNumbers(L), lua_insert(L, 1); }, "3 1 2"},
      {[](S L) { pushNumbers(L), lua_insert(L, -2); }, "1 3 2"},
      {[](S L) { pushNumbers(L), lua_remove(L, 1); }, "2 3"},
      {[](S L) { pushNumbers(L), lua_remove(L, -2), lua_pushvalue(L, 1), lua_pushvalue(L, -2); }, "1 3 1 3"},
  });
}

TEST(LuaApi, ReportsAndConvertsTypes) {
  check({
      {[](S L) {
         lua_pushnil(L);
         lua_pushnumber(L, 5);
         lua_pushstring(L, "s");
         lua_newtable(L);
         lua_pushcfunction(L, two);
         lua_pushuserdata(L, A);
         // The type numbers in the order of the pushes: nil is 1, userdata 0. The seventh index
         // lies above the six values and gives -1 for no value.
         const int types[] = {1, 2, 3, 4, 5, 0, -1};
         for (int i = 0; i < 7; ++i) EXPECT_EQ(lua_type(L, i + 1), types[i]);
       },
       "nil 5 \"s\" table function userdata"},
      {[](S L) {
         EXPECT_STREQ(lua_typename(L, -1), "no value");
         EXPECT_STREQ(lua_typename(L, 0), "userdata");
         EXPECT_STREQ(lua_typename(L, 1), "nil");
         EXPECT_STREQ(lua_typename(L, 5), "function");
       },
       ""},
      {[](S L) {
         // Index 1 is above the empty stack. Such an index may be asked about: conversions give 0
         // or null, and the stack stays empty.
         EXPECT_EQ(lua_tag(L, 1), -2);
         EXPECT_EQ(lua_isnumber(L, 1), 0);
         EXPECT_EQ(lua_isstring(L, 1), 0);
         // No value differs from nil: lua_isnil rejects it, while lua_isnull accepts it.
         EXPECT_FALSE(lua_isnil(L, 1));
         EXPECT_TRUE(lua_isnull(L, 1));
         EXPECT_EQ(lua_tonumber(L, 1), 0);
         EXPECT_EQ(lua_tostring(L, 1), nullptr);
         EXPECT_EQ(lua_strlen(L, 1), 0u);
       },
       ""},
      {[](S L) {
         lua_pushstring(L, "10");
         EXPECT_EQ(lua_type(L, 1), 3);
         // The test itself converts: a string that reads as a number becomes one in place, so the
         // type goes from 3 to 2.
         EXPECT_EQ(lua_isnumber(L, 1), 1);
         EXPECT_EQ(lua_type(L, 1), 2);
       },
       "10"},
      {[](S L) {
         // Spaces around a number and an exponent are accepted. "1x" isn't a number as a whole, so
         // it gives 0 and remains a string.
         lua_pushstring(L, " 1e2 ");
         EXPECT_EQ(lua_tonumber(L, 1), 100);
         lua_pushstring(L, "1x");
         EXPECT_EQ(lua_isnumber(L, 2), 0);
         EXPECT_EQ(lua_tonumber(L, 2), 0);
       },
       "100 \"1x\""},
      {[](S L) {
         lua_pushnumber(L, 12.5);
         EXPECT_EQ(lua_isstring(L, 1), 1);
         // The conversion in place works in the other direction too: 12.5 becomes a string of
         // length 4.
         EXPECT_STREQ(lua_tostring(L, 1), "12.5");
         EXPECT_EQ(lua_type(L, 1), 3);
         EXPECT_EQ(lua_strlen(L, 1), 4u);
       },
       "\"12.5\""},
      {[](S L) {
         lua_pushnil(L);
         // Nil and tables have no text; the result is null and the values stay what they were.
         EXPECT_EQ(lua_tostring(L, 1), nullptr);
         EXPECT_EQ(lua_tonumber(L, 1), 0);
         lua_newtable(L);
         EXPECT_EQ(lua_tostring(L, 2), nullptr);
         EXPECT_EQ(lua_isstring(L, 2), 0);
       },
       "nil table"},
      {[](S L) {
         // A null pointer is pushed as nil. The expected text needs its length, 9, because of the
         // zero byte in the second string.
         lua_pushstring(L, nullptr);
         lua_pushlstring(L, "a\0b", 3);
         EXPECT_EQ(lua_strlen(L, 2), 3u);
       },
       std::string("nil \"a\0b\"", 9)},
      {[](S L) {
         lua_pushcfunction(L, two);
         EXPECT_EQ(lua_iscfunction(L, 1), 1);
         EXPECT_EQ(lua_tocfunction(L, 1), &two);
         EXPECT_NE(lua_topointer(L, 1), nullptr);
         EXPECT_EQ(lua_touserdata(L, 1), nullptr);
       },
       "function"},
      {[](S L) {
         lua_dostring(L, "function f () end");
         lua_getglobal(L, "f");
         EXPECT_TRUE(lua_isfunction(L, 1));
         // A function written in Lua passes lua_isfunction but not lua_iscfunction.
         EXPECT_EQ(lua_iscfunction(L, 1), 0);
         EXPECT_EQ(lua_tag(L, 1), 5);
       },
       "function"},
      {[](S L) {
         lua_pushnumber(L, 1);
         lua_pushstring(L, "1");
         lua_pushnumber(L, 2);
         // The number 1 and the string "1" aren't equal, as no conversion takes place here. A
         // comparison with the absent index 9 gives 0 instead of an error.
         EXPECT_EQ(lua_equal(L, 1, 2), 0);
         EXPECT_EQ(lua_equal(L, 1, 1), 1);
         EXPECT_EQ(lua_equal(L, 1, 9), 0);
         EXPECT_EQ(lua_lessthan(L, 1, 3), 1);
         EXPECT_EQ(lua_lessthan(L, 3, 1), 0);
         EXPECT_EQ(lua_lessthan(L, 1, 9), 0);
       },
       "1 \"1\" 2"},
  });
}

TEST(LuaApi, TagsUserdata) {
  check({
      {[](S L) {
         // Tags 0 to 5 belong to the basic types, so the first new one is 6.
         EXPECT_EQ(lua_newtag(L), 6);
         EXPECT_EQ(lua_newtag(L), 7);
       },
       ""},
      {[](S L) {
         lua_baselibopen(L), lua_iolibopen(L), lua_strlibopen(L), lua_mathlibopen(L), lua_dblibopen(L);
         // Opening the libraries uses up tags 6 and 7.
         EXPECT_EQ(lua_newtag(L), 8);
       },
       ""},
      {[](S L) {
         lua_pushuserdata(L, A), lua_pushuserdata(L, A), lua_pushuserdata(L, B);
         EXPECT_EQ(lua_tag(L, 1), 0);
         // Two pushes of the same address with the same tag give equal values; another address
         // doesn't.
         EXPECT_EQ(lua_equal(L, 1, 2), 1);
         EXPECT_EQ(lua_equal(L, 1, 3), 0);
         EXPECT_EQ(lua_touserdata(L, 1), A);
       },
       "userdata userdata userdata"},
      {[](S L) {
         const int t = lua_newtag(L);
         // LUA_ANYTAG accepts the userdata that already exists for A, whatever its tag, so it
         // equals the first. Tag 0 is a different tag and gives a different value.
         lua_pushusertag(L, A, t), lua_pushusertag(L, A, LUA_ANYTAG), lua_pushusertag(L, A, 0);
         // B has no userdata yet, so LUA_ANYTAG makes one, with tag 0.
         lua_pushusertag(L, B, LUA_ANYTAG);
         EXPECT_EQ(lua_equal(L, 1, 2), 1);
         EXPECT_EQ(lua_equal(L, 1, 3), 0);
         EXPECT_EQ(lua_tag(L, 4), 0);
       },
       "userdata userdata userdata userdata"},
      {[](S L) {
         lua_pushuserdata(L, nullptr);
         EXPECT_EQ(lua_touserdata(L, 1), nullptr);
         lua_newuserdata(L, 8);
         EXPECT_NE(lua_touserdata(L, 2), nullptr);
         EXPECT_EQ(lua_tag(L, 2), 0);
       },
       "userdata userdata"},
      {[](S L) {
         const int t = lua_newtag(L);
         lua_newtable(L);
         EXPECT_EQ(lua_tag(L, 1), 4);
         // Sets the tag of the value on top and leaves that value on the stack.
         lua_settag(L, t);
         EXPECT_EQ(lua_tag(L, 1), t);
       },
       "table"},
      {[](S L) { pushCall(L, badTag, 1), pushCall(L, setTagOfNumber, 1), pushCall(L, setTagBad, 1); },
       "",
       {"invalid tag for a userdata (99)", "cannot change the tag of a number",
        "tag 4 was not created by `newtag'"}},
      {[](S L) {
         const int t = lua_newtag(L);
         lua_pushcfunction(L, two);
         // Takes the function off the stack. Reading it back pushes it, and an event without a
         // method, such as add, pushes nil.
         lua_settagmethod(L, t, "index");
         EXPECT_EQ(lua_gettop(L), 0);
         lua_gettagmethod(L, t, "index");
         lua_gettagmethod(L, t, "add");
       },
       "function nil"},
      {[](S L) {
         const int t = lua_newtag(L);
         lua_pushusertag(L, A, t);
         lua_pushcfunction(L, count);
         // This method makes the userdata callable. It receives the userdata ahead of the
         // arguments, so count sees two values, A and 7.
         lua_settagmethod(L, t, "function");
         lua_pushnumber(L, 7);
         EXPECT_EQ(lua_call(L, 1, 1), 0);
       },
       "2"},
      {[](S L) {
         const int t = lua_newtag(L);
         lua_pushcfunction(L, onCollected);
         lua_settagmethod(L, t, "gc");
         lua_pushusertag(L, A, t);
         // A threshold of 0 starts a collection at once. The userdata is still on the stack, so it
         // survives this one.
         lua_setgcthreshold(L, 0);
         EXPECT_EQ(finalized, 0);
         // Once nothing refers to the userdata, the next collection calls the gc method once.
         lua_settop(L, 0);
         lua_setgcthreshold(L, 0);
         EXPECT_EQ(finalized, 1);
       },
       ""},
  });
}

TEST(LuaApi, ReadsAndWritesTables) {
  check({
      {[](S L) {
         lua_newtable(L);
         // Key first, then value; lua_settable takes both off, while lua_gettable replaces the key
         // with the value found.
         lua_pushstring(L, "k"), lua_pushnumber(L, 5), lua_settable(L, 1);
         lua_pushstring(L, "k"), lua_gettable(L, 1);
       },
       "table 5"},
      {[](S L) {
         lua_newtable(L);
         // With key and value above it, the table is at -3; for the read below, with only the key
         // above it, at -2.
         lua_pushstring(L, "k"), lua_pushnumber(L, 5), lua_settable(L, -3);
         EXPECT_EQ(lua_gettop(L), 1);
         lua_pushstring(L, "k"), lua_gettable(L, -2);
       },
       "table 5"},
      {[](S L) {
         lua_newtable(L);
         lua_pushnumber(L, 5), lua_rawseti(L, 1, 3);
         lua_rawgeti(L, 1, 3), lua_rawgeti(L, 1, 4);
         // Without a field n, the largest index with a value counts: 3, although 1 and 2 are
         // empty.
         EXPECT_EQ(lua_getn(L, 1), 3);
       },
       "table 5 nil"},
      {[](S L) {
         lua_dostring(L, "t = {10, 20, 30; n = 2}");
         lua_getglobal(L, "t");
         // A field n comes before counting: it says 2 for three elements. Once it is nil, the
         // count is 3 again.
         EXPECT_EQ(lua_getn(L, 1), 2);
         lua_dostring(L, "t.n = nil");
         EXPECT_EQ(lua_getn(L, 1), 3);
       },
       "table"},
      {[](S L) {
         lua_dostring(L, "return {10, nil, 30}");
         lua_pushnil(L);
         EXPECT_EQ(lua_next(L, 1), 1);
         EXPECT_EQ(lua_gettop(L), 3);
         // Removes the value only; the key must stay on top to continue the traversal.
         lua_pop(L, 1);
         EXPECT_EQ(lua_next(L, 1), 1);
         lua_pop(L, 1);
         // The nil at index 2 was skipped, so two steps have reached the end. The last call also
         // pops the key, leaving just the table.
         EXPECT_EQ(lua_next(L, 1), 0);
         EXPECT_EQ(lua_gettop(L), 1);
       },
       "table"},
      {[](S L) {
         lua_dostring(L, "return {10, 20, nil, 40}");
         // Pushes the function, the table and the nil that traverse needs as its starting key.
         lua_pushcfunction(L, traverse), lua_pushvalue(L, 1), lua_pushnil(L);
         EXPECT_EQ(lua_call(L, 2, 1), 0);
         EXPECT_STREQ(lua_tostring(L, -1), "1=10 2=20 4=40 ");
         lua_pop(L, 1);
       },
       "table"},
      {[](S L) {
         lua_newtable(L), lua_pushnil(L);
         // In an empty table the first step is already the end, and the nil is popped.
         EXPECT_EQ(lua_next(L, 1), 0);
       },
       "table"},
      {[](S L) {
         lua_pushnumber(L, 5), lua_setglobal(L, "x");
         lua_getglobal(L, "x"), lua_getglobal(L, "y");
         // The table of globals lands at index 3, above 5 and nil. lua_rawget then replaces the
         // key with 5.
         lua_getglobals(L), lua_pushstring(L, "x"), lua_rawget(L, 3);
       },
       "5 nil table 5"},
  });
}

TEST(LuaApi, CallsFunctions) {
  check({
      {[](S L) {
         pushCall(L, two, 0);
         EXPECT_EQ(lua_gettop(L), 0);
       },
       ""},
      {[](S L) {
         lua_pushcfunction(L, two);
         // The results are cut or padded to the number wanted: two returns 1 and 2, and just 1 is
         // kept here. Asking for 4 adds two nils.
         EXPECT_EQ(lua_call(L, 0, 1), 0);
       },
       "1"},
      {[](S L) {
         lua_pushcfunction(L, two);
         EXPECT_EQ(lua_call(L, 0, 4), 0);
       },
       "1 2 nil nil"},
      {[](S L) {
         lua_pushcfunction(L, two), lua_pushnil(L), lua_pushnil(L);
         // Function and arguments are removed even if the function ignores them; all its results
         // take their place.
         EXPECT_EQ(lua_call(L, 2, LUA_MULTRET), 0);
       },
       "1 2"},
      {[](S L) {
         lua_pushstring(L, "below"), lua_pushcfunction(L, failing), lua_pushnumber(L, 1);
         // After an error there are no results, not even nils for the three wanted. Function and
         // argument are gone, and what lay below them is untouched.
         EXPECT_EQ(lua_call(L, 1, 3), 1);
       },
       "\"below\"",
       {"failed"}},
      {[](S L) { lua_pushstring(L, "below"), pushCall(L, quiet, 1); }, "\"below\""},
      {[](S L) {
         lua_pushstring(L, "below"), lua_getglobal(L, "missing"), lua_pushnumber(L, 1);
         EXPECT_EQ(lua_call(L, 1, 1), 1);
       },
       "\"below\"",
       {"attempt to call a nil value"}},
      {[](S L) {
         // The two values move from the stack into the closure. Called with one argument, count
         // finds 1 + 2 = 3 values.
         lua_pushnumber(L, 8), lua_pushnumber(L, 9), lua_pushcclosure(L, count, 2);
         EXPECT_EQ(lua_gettop(L), 1);
         lua_pushnumber(L, 1);
         EXPECT_EQ(lua_call(L, 1, 1), 0);
       },
       "3"},
      {[](S L) {
         // Upvalues lie above the arguments, so last returns the upvalue 8 and not the argument 1.
         lua_pushnumber(L, 8), lua_pushcclosure(L, last, 1), lua_pushnumber(L, 1);
         EXPECT_EQ(lua_call(L, 1, 1), 0);
       },
       "8"},
      {[](S L) {
         lua_pushcfunction(L, last), lua_pushnumber(L, 1), lua_pushnumber(L, 2);
         EXPECT_EQ(lua_call(L, 2, 1), 0);
       },
       "2"},
      {[](S L) {
         lua_register(L, "f", count);
         // Nils that are passed count as arguments: two for the first call, none for the second.
         EXPECT_EQ(lua_dostring(L, "return f(nil, nil), f()"), 0);
       },
       "2 0"},
      {[](S L) {
         // raw asks for three results, so those of two are padded to 1 2 nil. Called with failing,
         // it is ended by the error too, and the outer call reports it.
         lua_pushcfunction(L, raw), lua_pushcfunction(L, two);
         EXPECT_EQ(lua_call(L, 1, LUA_MULTRET), 0);
         lua_pushcfunction(L, raw), lua_pushcfunction(L, failing);
         EXPECT_EQ(lua_call(L, 1, 0), 1);
       },
       "1 2 nil",
       {"failed"}},
  });
}

// Writes to stderr, the stream that the death test matches; the brackets show where each message
// begins and ends.
int printMessage(lua_State* L) {
  std::fprintf(stderr, "<%s>", lua_tostring(L, 1));
  return 0;
}

TEST(LuaApiDeathTest, EndsTheProgramWhenNothingCatchesAnError) {
  lua_State* L = lua_open(0);
  lua_register(L, "_ERRORMESSAGE", printMessage);
  lua_pushnumber(L, 5), lua_pushnil(L);
  // No lua_call surrounds this lua_gettable, so the error has nowhere to return to and the process
  // exits with 1. EXPECT_EXIT runs it in a child process; the state here lives on and must still
  // be closed.
  EXPECT_EXIT(lua_gettable(L, 1), testing::ExitedWithCode(1),
              "<attempt to index a number value><unable to recover; exiting\n>");
  lua_close(L);
}

// Status 0 is success, 1 an error while running, 2 a file that can't be read and 3 a syntax error.
// lua_dobuffer goes by the length given: 12 bytes end right after "return 1 + 1", so the garbage
// isn't read.
TEST(LuaApi, RunsText) {
  check({
      {[](S L) { EXPECT_EQ(lua_dostring(L, "return 1, 'two', nil"), 0); }, "1 \"two\" nil"},
      {[](S L) {
         lua_pushstring(L, "below");
         EXPECT_EQ(lua_dostring(L, "x = 1"), 0);
       },
       "\"below\""},
      {[](S L) {
         lua_pushstring(L, "below");
         EXPECT_EQ(lua_dostring(L, "x = = 1"), 3);
       },
       "\"below\"",
       {"<expression> expected;\n  last token read: `=' at line 1 in string \"x = = 1\""}},
      {[](S L) {
         lua_pushstring(L, "below");
         // The chunk compiles and fails while it runs, so the assignment before the failing call
         // stays in effect.
         EXPECT_EQ(lua_dostring(L, "x = 1; missing()"), 1);
         lua_getglobal(L, "x");
       },
       "\"below\" 1",
       {"attempt to call global `missing' (a nil value)"}},
      {[](S L) { EXPECT_EQ(lua_dofile(L, "no such file"), 2); }, ""},
      {[](S L) { EXPECT_EQ(lua_dobuffer(L, "return 1 + 1; garbage", 12, "name"), 0); }, "2"},
      {[](S L) {
         // The first character of a name decides how messages show it: @ marks a file, = stands
         // for the rest as it is, and other names are quoted as strings. The cast gives all
         // entries one type, without which the list wouldn't compile.
         for (const char* name : {"@a.lua", "=a", "", static_cast<const char*>(nullptr)})
           EXPECT_EQ(lua_dobuffer(L, "x x", 3, name), 3);
       },
       "",
       {"`=' expected;\n  last token read: `x' at line 1 in file `a.lua'",
        "`=' expected;\n  last token read: `x' at line 1 in a",
        "`=' expected;\n  last token read: `x' at line 1 in string \"\"",
        "`=' expected;\n  last token read: `x' at line 1 in string \"?\""}},
      {[](S L) { EXPECT_EQ(lua_dobuffer(L, "", 0, "empty"), 0); }, ""},
      {[](S L) { EXPECT_EQ(lua_dobuffer(L, "\033Lua", 4, "b"), 3); }, "", {"unexpected end of file in `b'"}},
      {[](S L) {
         // The endless recursion ends with an error and an empty stack, and the same state then
         // runs the next chunk normally.
         EXPECT_EQ(lua_dostring(L, "function r () return 1 + r() end r()"), 1);
         EXPECT_EQ(lua_gettop(L), 0);
         EXPECT_EQ(lua_dostring(L, "return 1"), 0);
       },
       "1",
       {"stack overflow"}},
  });
}

TEST(LuaApi, CompilesAndRunsSeparately) {
  check({
      {[](S L) {
         // Compiling only pushes the chunk as a function; lua_execute calls it without arguments
         // and leaves all its results.
         EXPECT_EQ(lua_compilebuffer(L, "return 1, 2", 11, ""), 0);
         EXPECT_EQ(lua_gettop(L), 1);
         EXPECT_TRUE(lua_isfunction(L, 1));
         EXPECT_EQ(lua_execute(L), 0);
       },
       "1 2"},
      {[](S L) {
         EXPECT_EQ(lua_compilebuffer(L, "x x", 3, ""), 3);
         EXPECT_EQ(lua_gettop(L), 0);
       },
       "",
       {"`=' expected;\n  last token read: `x' at line 1 in string \"\""}},
      {[](S L) {
         lua_pushstring(L, "below");
         // A missing global is no error for the compiler, as names are looked up when the chunk
         // runs.
         EXPECT_EQ(lua_compilebuffer(L, "missing()", 9, ""), 0);
         EXPECT_EQ(lua_execute(L), 1);
       },
       "\"below\"",
       {"attempt to call global `missing' (a nil value)"}},
      {[](S L) {
         lua_pushstring(L, "below");
         // Calls whatever is on top. Here that is the string, which is consumed by the failed
         // call.
         EXPECT_EQ(lua_execute(L), 1);
       },
       "",
       {"attempt to call a string value"}},
  });
}

TEST(LuaApi, KeepsReferences) {
  check({
      {[](S L) {
         lua_pushstring(L, "a");
         // Takes the value off the stack and returns its number, counted from 1 in a new state.
         EXPECT_EQ(lua_ref(L, 1), 1);
         lua_pushstring(L, "b");
         EXPECT_EQ(lua_ref(L, 1), 2);
         lua_pushnil(L);
         // Nil needs no slot; it has the fixed reference -1.
         EXPECT_EQ(lua_ref(L, 1), -1);
         EXPECT_EQ(lua_gettop(L), 0);
       },
       ""},
      {[](S L) {
         lua_pushstring(L, "a");
         const int r = lua_ref(L, 1);
         EXPECT_EQ(lua_getref(L, r), 1);
         lua_unref(L, r);
         // A freed reference pushes nothing. Its number is given out again by the next lua_ref, so
         // a number kept after lua_unref may come to mean another value.
         EXPECT_EQ(lua_getref(L, r), 0);
         lua_pushstring(L, "c");
         EXPECT_EQ(lua_ref(L, 1), r);
       },
       "\"a\""},
      {[](S L) {
         // The reference for nil is valid and pushes nil, whereas LUA_NOREF and the unused 99 give
         // 0 and push nothing.
         EXPECT_EQ(lua_getref(L, LUA_REFNIL), 1);
         EXPECT_EQ(lua_getref(L, LUA_NOREF), 0);
         EXPECT_EQ(lua_getref(L, 99), 0);
         EXPECT_EQ(lua_getref(L, LUA_REFREGISTRY), 1);
       },
       "nil table"},
      {[](S L) {
         lua_newtable(L);
         // With 0 the reference doesn't keep its value alive; with 1, as below, it does.
         const int weak = lua_ref(L, 0);
         lua_newtable(L);
         const int firm = lua_ref(L, 1);
         EXPECT_EQ(lua_getref(L, weak), 1);
         // Removes the copy that lua_getref pushed; it would keep the weak table alive through the
         // collection.
         lua_settop(L, 0);
         lua_setgcthreshold(L, 0);
         EXPECT_EQ(lua_getref(L, weak), 0);
         EXPECT_EQ(lua_getref(L, firm), 1);
       },
       "table"},
  });
}

TEST(LuaApi, JoinsCountsAndDescribes) {
  check({
      {[](S L) { lua_pushstring(L, "a"), lua_pushnumber(L, 1), lua_pushstring(L, "b"), lua_concat(L, 3); },
       "\"a1b\""},
      {[](S L) {
         lua_setgcthreshold(L, 200);
         EXPECT_EQ(lua_getgcthreshold(L), 200);
         EXPECT_LT(lua_getgccount(L), 200);
         // Collects now, after which Lua picks a new threshold itself; it isn't 0 but depends on
         // the memory in use.
         lua_setgcthreshold(L, 0);
         EXPECT_LT(lua_getgcthreshold(L), 200);
       },
       ""},
      {[](S L) {
         lua_Debug ar{};
         // No function is running, so there isn't even a level 0.
         EXPECT_EQ(lua_getstack(L, 0, &ar), 0);
         lua_pushcfunction(L, two);
         // The > takes the function from the top of the stack instead of from a call level, which
         // leaves the stack empty.
         EXPECT_EQ(lua_getinfo(L, ">S", &ar), 1);
         EXPECT_STREQ(ar.what, "C");
         EXPECT_STREQ(ar.short_src, "C");
         EXPECT_EQ(ar.linedefined, -1);
       },
       ""},
  });
}

TEST(LuaApi, HelpsWithArguments) {
  check({
      {[](S L) {
         lua_register(L, "f", ints);
         // The first line leaves its three sums; the others add one message each. The default
         // applies only to an absent argument: an explicit nil is refused.
         runAll(L, {"return f(1), f(1, 2), f('3', 4.9)", "f()", "f({})", "f(1, 'x')", "f(1, nil)"});
       },
       "11 3 7",
       {"bad argument #1 to `f' (number expected, got no value)",
        "bad argument #1 to `f' (number expected, got table)",
        "bad argument #2 to `f' (number expected, got string)",
        "bad argument #2 to `f' (number expected, got nil)"}},
      {[](S L) {
         lua_register(L, "f", strs);
         // A number passes as a string, so f(5) gives "5" and the default.
         runAll(L, {"return f(5)", "f(nil)", "f('a', {})"});
       },
       "\"5\" \"default\"",
       {"bad argument #1 to `f' (string expected, got nil)",
        "bad argument #2 to `f' (string expected, got table)"}},
      {[](S L) {
         lua_register(L, "f", wantTable);
         // The name in a message comes from the way the function was called: a global, a local or
         // a field. A call through t[1] has no name and shows as ?.
         runAll(L,
                {"f(5)", "f()", "local g = f; g(5)", "t = {m = f}; f = nil; t.m(5)", "t[1] = t.m; t[1](5)"});
       },
       "",
       {"bad argument #1 to `f' (table expected, got number)",
        "bad argument #1 to `f' (table expected, got no value)",
        "bad argument #1 to `g' (table expected, got number)",
        "bad argument #1 to `m' (table expected, got number)",
        "bad argument #1 to `?' (table expected, got number)"}},
      {[](S L) {
         lua_register(L, "f", wantAny);
         // Nil is a value here, so just the call without arguments fails.
         runAll(L, {"f(nil)", "f()"});
       },
       "",
       {"bad argument #1 to `f' (value expected)"}},
      {[](S L) {
         lua_register(L, "f", wantTwo);
         runAll(L, {"f(1, 2)", "f(1)"});
       },
       "",
       {"bad argument #1 to `f' (two, please)"}},
      {[](S L) {
         lua_register(L, "f", wantSpace);
         lua_dostring(L, "f()");
         // Registering again under the same name replaces the first function.
         lua_register(L, "f", formatted);
         lua_dostring(L, "f()");
       },
       "",
       {"stack overflow (too big)", "3 of four"}},
      {[](S L) {
         // A function called straight from C has no name either.
         lua_pushcfunction(L, wantTable), lua_pushnumber(L, 1);
         EXPECT_EQ(lua_call(L, 1, 0), 1);
       },
       "",
       {"bad argument #1 to `?' (table expected, got number)"}},
      {[](S) {
         // The null pointer ends the list; the search returns the position from 0, or -1.
         const char* const list[] = {"a", "b", nullptr};
         EXPECT_EQ(luaL_findstring("b", list), 1);
         EXPECT_EQ(luaL_findstring("c", list), -1);
       },
       ""},
      {[](S L) {
         lua_pushcfunction(L, buffered);
         EXPECT_EQ(lua_call(L, 0, 1), 0);
       },
       std::string("\"abc\0d5\"", 8)},
  });
}

}  // namespace
