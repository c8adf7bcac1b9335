/*
 * Provides the basic global functions of scripts: output, conversion, errors, running code,
 * tables, sorting, tags and memory. The functions listed in kFunctions read their arguments from
 * the stack, push their results and return how many there are. openBaseLibrary registers that
 * list, then the names that only report their deprecation, and the version; lua_baselibopen adds
 * dofile. Error text takes a path through two globals: errorMessage, stored as _ERRORMESSAGE, adds
 * the place of the error, and callAlert hands the text to whatever function _ALERT holds. Loops
 * over table items charge their steps with work.
 */
#include <algorithm>
#include <cctype>
#include <cstdio>
#include <cstdlib>
#include <iterator>
#include <string>
#include <string_view>

#include "lua4/Libraries.h"

using namespace lua4;

namespace {

// Into the log, without control codes, which could change the terminal.
void putText(std::FILE* out, std::string_view text, const char* afterBreak = "") {
  for (size_t at = 0; at < text.size(); ++at) {
    // Without the cast, bytes from 128 up could be negative, count as less than a space and be
    // blanked.
    const auto byte = static_cast<unsigned char>(text[at]);
    std::fputc(byte < ' ' && byte != '\n' && byte != '\t' ? ' ' : byte, out);
    // Not after a final break: with two spaces, "a\nb\n" comes out as "a\n  b\n".
    if (byte == '\n' && at + 1 < text.size()) std::fputs(afterBreak, out);
  }
}

int print(lua_State* L) {
  const int count = lua_gettop(L);
  // Fetched by name, so a script's own `tostring' is used. It stays on top between rounds, where
  // index -1 finds it.
  lua_getglobal(L, "tostring");
  for (int i = 1; i <= count; ++i) {
    lua_pushvalue(L, -1);
    lua_pushvalue(L, i);
    lua_rawcall(L, 1, 1);
    const char* text = lua_tostring(L, -1);
    if (!text) lua_error(L, "`tostring' must return a string to `print'");
    work(L, lua_strlen(L, -1));  // one step per byte, so that a script can't flood the log
    if (i > 1) std::fputc('\t', stdout);
    // The length is passed along, so a zero byte doesn't end the text early.
    putText(stdout, {text, lua_strlen(L, -1)});
    lua_pop(L, 1);
  }
  std::fputc('\n', stdout);
  return 0;
}

int typeOf(lua_State* L) {
  luaL_checkany(L, 1);
  lua_pushstring(L, lua_typename(L, lua_type(L, 1)));
  return 1;
}

int toString(lua_State* L) {
  char text[64];
  luaL_checkany(L, 1);
  switch (lua_type(L, 1)) {
    case LUA_TNUMBER:
    case LUA_TSTRING:
      // lua_tostring converts a number in its slot, so it works on a copy, which is also the
      // result.
      lua_pushvalue(L, 1);
      lua_tostring(L, -1);
      return 1;
    case LUA_TNIL: lua_pushstring(L, "nil"); return 1;
    case LUA_TUSERDATA:
      std::snprintf(text, sizeof(text), "userdata(%d): %p", lua_tag(L, 1), lua_touserdata(L, 1));
      break;
    default:
      std::snprintf(text, sizeof(text), "%s: %p", lua_typename(L, lua_type(L, 1)), lua_topointer(L, 1));
  }
  lua_pushstring(L, text);
  return 1;
}

// Base 10 follows the language's own conversion and also accepts numbers. Other bases go through
// strtoul, which must use up the whole text but for trailing spaces: "ff" in base 16 gives 255,
// while "12z" gives nil.
int toNumberFunction(lua_State* L) {
  const int base = luaL_opt_int(L, 2, 10);
  if (base == 10) {
    luaL_checkany(L, 1);
    if (lua_isnumber(L, 1)) {
      lua_pushnumber(L, lua_tonumber(L, 1));
      return 1;
    }
  } else {
    const char* text = luaL_check_string(L, 1);
    luaL_arg_check(L, base >= 2 && base <= 36, 2, "base out of range");
    char* end;
    const unsigned long n = std::strtoul(text, &end, base);
    // Equal pointers mean that strtoul found no digits at all.
    if (end != text) {
      while (std::isspace(static_cast<unsigned char>(*end))) ++end;
      if (*end == '\0') {
        lua_pushnumber(L, static_cast<double>(n));
        return 1;
      }
    }
  }
  lua_pushnil(L);
  return 1;
}

// --- errors and code

int error(lua_State* L) {
  lua_error(L, luaL_opt_string(L, 1, nullptr));
  return 0;
}

int assertTrue(lua_State* L) {
  luaL_checkany(L, 1);
  if (lua_isnil(L, 1)) luaL_verror(L, "assertion failed!  %.90s", luaL_opt_string(L, 2, ""));
  return 0;
}

void setHandler(lua_State* L, int index) {
  lua_pushvalue(L, index);
  lua_setglobal(L, "_ERRORMESSAGE");
}

// Takes a function, a table of arguments, a mode and an error handler. With `x' in the mode, a
// failed call returns nil; otherwise the error is passed on to the caller.
int callFunction(lua_State* L) {
  const char* mode = luaL_opt_string(L, 3, "");
  const bool hasHandler = !lua_isnull(L, 4);
  luaL_checktype(L, 2, LUA_TTABLE);
  const int count = std::max(lua_getn(L, 2), 0);
  if (std::strchr(mode, 'p')) lua_error(L, "deprecated option `p' in `call'");
  // The three more slots are for values pushed besides the arguments. Huge counts go in unchanged,
  // since adding to them could overflow int.
  luaL_checkstack(L, count < 1 << 30 ? count + 3 : count, "too many arguments");
  // Gives the stack a known height, so that the old handler lands in slot 5, right above the new
  // one.
  lua_settop(L, hasHandler ? 4 : 3);
  if (hasHandler) {
    lua_getglobal(L, "_ERRORMESSAGE");
    setHandler(L, 4);
  }
  // With a handler, this is also the index of the old one, which is put back after the call
  // whether it failed or not.
  const int before = lua_gettop(L);
  lua_pushvalue(L, 1);
  for (int i = 1; i <= count; ++i) lua_rawgeti(L, 2, i);
  const int status = lua_call(L, count, LUA_MULTRET);
  if (hasHandler) setHandler(L, before);
  if (status == 0) return lua_gettop(L) - before;
  // The message has already been delivered, so the error goes on without one.
  if (!std::strchr(mode, 'x')) lua_error(L, nullptr);
  lua_pushnil(L);
  return 1;
}

// The results of a chunk that was called with `before` values on the stack.
int chunkResults(lua_State* L, int status, int before) {
  // Indexed by the status, so the order must match the LUA_ERR codes.
  constexpr const char* kTexts[] = {
      "", "run-time error", "file error", "syntax error", "memory error", "error in error handling"};
  if (status) {
    lua_pushnil(L);
    lua_pushstring(L, kTexts[status]);
    return 2;
  }
  if (const int results = lua_gettop(L) - before) return results;
  // A chunk without results still has to return something other than nil, which would look like a
  // failure.
  lua_pushuserdata(L, nullptr);
  return 1;
}

int doString(lua_State* L) {
  size_t length;
  const char* text = luaL_check_lstr(L, 1, &length);
  // Precompiled chunks begin with this byte, as in the signature that ChunkReader.cpp checks.
  if (length > 0 && text[0] == '\033') lua_error(L, "`dostring' cannot run pre-compiled code");
  work(L, length);
  // Without a name, the text itself serves as the name of the chunk.
  const char* name = luaL_opt_string(L, 2, text);
  const int before = lua_gettop(L);
  return chunkResults(L, lua_dobuffer(L, text, length, name), before);
}

int doFile(lua_State* L) {
  const char* name = luaL_opt_string(L, 1, nullptr);
  const int before = lua_gettop(L);
  return chunkResults(L, lua_dofile(L, name), before);
}

int alert(lua_State* L) {
  const char* text = luaL_check_string(L, 1);
  work(L, lua_strlen(L, 1));
  putText(stderr, {text, lua_strlen(L, 1)}, "  ");  // else it could look like a line of the client's own
  return 0;
}

int errorMessage(lua_State* L) {
  luaL_checktype(L, 1, LUA_TSTRING);
  std::string text = std::string("error: ") + lua_tostring(L, 1);
  lua_Debug record{};
  // Level 0 is this handler, level 1 the function that was running when the error arose.
  if (lua_getstack(L, 1, &record)) {
    lua_getinfo(L, "Sl", &record);
    // Native functions have no current line, so for them the message names no place.
    if (record.currentline > 0)
      text += std::string("\n  <") + record.short_src + ": line " + std::to_string(record.currentline) + ">";
  }
  callAlert(L, text + "\n");
  return 0;
}

// The name is the closure's upvalue. callNative pushes upvalues after the arguments, so it is on
// top however many arguments were given.
int deprecated(lua_State* L) {
  luaL_verror(L, "function `%s' is deprecated", lua_tostring(L, -1));
  return 0;
}

// --- globals and tables

int getGlobalFunction(lua_State* L) {
  lua_getglobal(L, luaL_check_string(L, 1));
  return 1;
}

int setGlobalFunction(lua_State* L) {
  luaL_checkany(L, 2);
  const char* name = luaL_check_string(L, 1);
  // Drops further arguments, since lua_setglobal takes the value from the top.
  lua_settop(L, 2);
  lua_setglobal(L, name);
  return 0;
}

// The old table is pushed before the new one is set, so it is what remains as the result.
int globalsFunction(lua_State* L) {
  lua_getglobals(L);
  if (lua_gettop(L) > 1) {
    luaL_checktype(L, 1, LUA_TTABLE);
    lua_pushvalue(L, 1);
    lua_setglobals(L);
  }
  return 1;
}

int rawGet(lua_State* L) {
  luaL_checktype(L, 1, LUA_TTABLE);
  luaL_checkany(L, 2);
  lua_settop(L, 2);
  lua_rawget(L, 1);
  return 1;
}

int rawSet(lua_State* L) {
  luaL_checktype(L, 1, LUA_TTABLE);
  luaL_checkany(L, 2);
  luaL_checkany(L, 3);
  lua_settop(L, 3);
  lua_rawset(L, 1);
  return 1;
}

int next(lua_State* L) {
  luaL_checktype(L, 1, LUA_TTABLE);
  // A missing key becomes nil, which starts the traversal.
  lua_settop(L, 2);
  if (lua_next(L, 1)) return 2;
  lua_pushnil(L);
  return 1;
}

int getN(lua_State* L) {
  luaL_checktype(L, 1, LUA_TTABLE);
  lua_pushnumber(L, lua_getn(L, 1));
  return 1;
}

int forEach(lua_State* L) {
  luaL_checktype(L, 1, LUA_TTABLE);
  luaL_checktype(L, 2, LUA_TFUNCTION);
  lua_settop(L, 2);
  lua_pushnil(L);
  while (lua_next(L, 1)) {
    work(L);
    lua_pushvalue(L, 2);
    // Both lines say -3, but the first push moves the top: the first copies the key, the second
    // the value.
    lua_pushvalue(L, -3);
    lua_pushvalue(L, -3);
    lua_rawcall(L, 2, 1);
    if (!lua_isnil(L, -1)) return 1;
    // Removes the result and the value, and leaves the key for lua_next.
    lua_pop(L, 2);
  }
  return 0;
}

int forEachItem(lua_State* L) {
  luaL_checktype(L, 1, LUA_TTABLE);
  luaL_checktype(L, 2, LUA_TFUNCTION);
  const int count = lua_getn(L, 1);
  for (int i = 1; i <= count; ++i) {
    work(L);
    lua_pushvalue(L, 2);
    lua_pushnumber(L, i);
    lua_rawgeti(L, 1, i);
    lua_rawcall(L, 2, 1);
    if (!lua_isnil(L, -1)) return 1;
    lua_pop(L, 1);
    // Ends here because ++i would overflow.
    if (i == 2147483647) break;
  }
  return 0;
}

void setLength(lua_State* L, int count) {
  lua_pushstring(L, "n");
  lua_pushnumber(L, count);
  lua_rawset(L, 1);
}

// The value is the last argument: with two it is appended, with three the second is the position.
int insertItem(lua_State* L) {
  const int value = lua_gettop(L);
  luaL_checktype(L, 1, LUA_TTABLE);
  const int length = lua_getn(L, 1);
  if (length == 2147483647) lua_error(L, "table overflow");
  const int at = value == 2 ? length + 1 : luaL_check_int(L, 2);
  setLength(L, length + 1);
  // Runs downwards so that no item is overwritten before it has moved. With length 3 and position
  // 2, item 3 goes to 4, then 2 to 3.
  for (int i = length; i >= at; --i) {
    work(L);
    lua_rawgeti(L, 1, i);
    lua_rawseti(L, 1, i + 1);
    if (i == -2147483647) break;
  }
  lua_pushvalue(L, value);
  lua_rawseti(L, 1, at);
  return 0;
}

int removeItem(lua_State* L) {
  luaL_checktype(L, 1, LUA_TTABLE);
  const int length = lua_getn(L, 1);
  int at = luaL_opt_int(L, 2, length);
  if (length <= 0) return 0;
  // Stays at the bottom of the stack while the others move, and is the result at the end.
  lua_rawgeti(L, 1, at);
  // Moves the later items down: with length 4 and position 2, item 3 goes to 2 and 4 to 3. The old
  // last place is then set to nil.
  for (; at < length; ++at) {
    work(L);
    lua_rawgeti(L, 1, at + 1);
    lua_rawseti(L, 1, at);
  }
  setLength(L, length - 1);
  lua_pushnil(L);
  lua_rawseti(L, 1, length);
  return 1;
}

// Sorts the items of a table. The order of equal items is deterministic too, and scripts may rely on it.
class Sorting {
 public:
  Sorting(lua_State* state, Table* table, const Value* less) : L(state), m_table(table), m_less(less) {}

  // Quicksort with the median of the first, middle and last items as pivot. Changing the order of
  // comparisons or swaps would change where equal items end up.
  void sort(int low, int high) {
    while (low < high) {
      order(low, high);
      if (high - low == 1) return;
      const int middle = low + (high - low) / 2;
      if (isLess(get(middle), get(low))) {
        swap(middle, low);
      } else {
        order(middle, high);
      }
      // Three items are already in order after the steps above.
      if (high - low == 2) return;
      const int border = partition(low, high, middle);
      // Recurses into the smaller part and loops on the larger, which keeps the recursion shallow.
      // For 1 to 10 with border 3, it recurses into 1 to 2 and goes on with 4 to 10.
      if (border - low < high - border) {
        sort(low, border - 1);
        low = border + 1;
      } else {
        sort(border + 1, high);
        high = border - 1;
      }
    }
  }

 private:
  Value get(int i) const { return *m_table->find(static_cast<double>(i)); }
  void set(int i, const Value& v) { m_table->set(L, static_cast<double>(i), v); }
  void swap(int i, int j) {
    const Value a = get(i), b = get(j);
    set(i, b);
    set(j, a);
  }
  void order(int low, int high) {
    if (isLess(get(high), get(low), true)) swap(low, high);
  }

  int partition(int low, int high, int middle) {
    const Value pivot = get(middle);
    *L->top++ = pivot;  // keeps it alive, whatever the comparison function does to the table
    // Parks the pivot next to the end. The items at low and high are already on their proper
    // sides, so the scans start at low + 1 and high - 2.
    swap(middle, high - 1);
    int i = low, j = high - 1;
    for (;;) {
      // A consistent order stops at the pivot or at an outer item. A script's function may not be
      // consistent, hence the bounds here and below.
      while (isLess(get(++i), pivot))
        if (i > high) fail(L, "invalid order function for sorting");
      while (isLess(pivot, get(--j)))
        if (j < low) fail(L, "invalid order function for sorting");
      if (j < i) break;
      swap(i, j);
    }
    // Puts the pivot in its final place, which neither part includes.
    swap(high - 1, i);
    --L->top;
    return i;
  }

  // `swapped`: an error message names b first.
  bool isLess(const Value& a, const Value& b, bool swapped = false) {
    work(L);
    if (!m_less) return lessThan(L, a, b, swapped);
    // The function and its arguments go here, and call leaves its one result in the same slot. It
    // can still be read after the top is reset.
    Value* start = L->top;
    reserveStack(L, 3);
    *L->top++ = *m_less;
    *L->top++ = a;
    *L->top++ = b;
    call(L, start, 1);
    L->top = start;
    return !start->isNil();
  }

  lua_State* L;
  Table* m_table;
  const Value* m_less;
};

int sortItems(lua_State* L) {
  luaL_checktype(L, 1, LUA_TTABLE);
  const int length = lua_getn(L, 1);
  if (!lua_isnull(L, 2) && !lua_isnil(L, 2)) luaL_checktype(L, 2, LUA_TFUNCTION);
  // Makes sure that slot 2 exists, as m_less points into the stack and has to stay valid during
  // the sort.
  lua_settop(L, 2);
  Sorting(L, L->base->table, lua_isnil(L, 2) ? nullptr : L->base + 1).sort(1, length);
  return 0;
}

// --- tags and memory

int tagFunction(lua_State* L) {
  luaL_checkany(L, 1);
  lua_pushnumber(L, lua_tag(L, 1));
  return 1;
}

int newTag(lua_State* L) {
  lua_pushnumber(L, lua_newtag(L));
  return 1;
}

int setTag(lua_State* L) {
  luaL_checktype(L, 1, LUA_TTABLE);
  lua_pushvalue(L, 1);
  lua_settag(L, luaL_check_int(L, 2));
  return 1;
}

// Refuses the `gc' event for scripts. The action is only a word for the message.
const char* checkEvent(lua_State* L, const char* action) {
  const char* event = luaL_check_string(L, 2);
  if (std::strcmp(event, "gc") == 0)
    luaL_verror(L, "deprecated use: cannot %s the `gc' tag method from Lua", action);
  return event;
}

int setTagMethod(lua_State* L) {
  const int tag = luaL_check_int(L, 1);
  const char* event = checkEvent(L, "set");
  luaL_arg_check(L, lua_isfunction(L, 3) || lua_isnil(L, 3), 3, "function or nil expected");
  // The old method is pushed first and stays as the result. The copy of the new one above it is
  // consumed by lua_settagmethod.
  lua_gettagmethod(L, tag, event);
  lua_pushvalue(L, 3);
  lua_settagmethod(L, tag, event);
  return 1;
}

int getTagMethod(lua_State* L) {
  const int tag = luaL_check_int(L, 1);
  lua_gettagmethod(L, tag, checkEvent(L, "get"));
  return 1;
}

int copyTagMethods(lua_State* L) {
  const int to = luaL_check_int(L, 1), from = luaL_check_int(L, 2);
  lua_pushnumber(L, lua_copytagmethods(L, to, from));
  return 1;
}

// Without an argument the threshold becomes 0, which forces a collection.
int collectGarbage(lua_State* L) {
  lua_setgcthreshold(L, luaL_opt_int(L, 1, 0));
  return 0;
}

int memoryInfo(lua_State* L) {
  lua_pushnumber(L, lua_getgccount(L));
  lua_pushnumber(L, lua_getgcthreshold(L));
  return 2;
}

constexpr luaL_reg kFunctions[] = {
    {"_ALERT", alert},
    {"_ERRORMESSAGE", errorMessage},
    {"assert", assertTrue},
    {"call", callFunction},
    {"collectgarbage", collectGarbage},
    {"copytagmethods", copyTagMethods},
    {"dostring", doString},
    {"error", error},
    {"foreach", forEach},
    {"foreachi", forEachItem},
    {"gcinfo", memoryInfo},
    {"getglobal", getGlobalFunction},
    {"getn", getN},
    {"gettagmethod", getTagMethod},
    {"globals", globalsFunction},
    {"newtag", newTag},
    {"next", next},
    {"print", print},
    {"rawget", rawGet},
    {"rawgettable", rawGet},
    {"rawset", rawSet},
    {"rawsettable", rawSet},
    {"setglobal", setGlobalFunction},
    {"settag", setTag},
    {"settagmethod", setTagMethod},
    {"sort", sortItems},
    {"tag", tagFunction},
    {"tinsert", insertItem},
    {"tonumber", toNumberFunction},
    {"tostring", toString},
    {"tremove", removeItem},
    {"type", typeOf},
};

}  // namespace

namespace lua4 {

void callAlert(lua_State* L, const std::string& text) {
  lua_getglobal(L, "_ALERT");
  // Without a function in _ALERT the text is dropped silently.
  if (!lua_isfunction(L, -1)) return;
  lua_pushlstring(L, text.data(), text.size());
  lua_rawcall(L, 1, 0);
}

void openBaseLibrary(lua_State* L) {
  luaL_openlib(L, kFunctions, static_cast<int>(std::size(kFunctions)));
  for (const char* name : {"foreachvar", "nextvar", "rawgetglobal", "rawsetglobal"}) {
    lua_pushstring(L, name);
    // The name travels as an upvalue, so one native function serves all four names.
    lua_pushcclosure(L, deprecated, 1);
    lua_setglobal(L, name);
  }
  lua_pushstring(L, LUA_VERSION);
  lua_setglobal(L, "_VERSION");
}

}  // namespace lua4

// The only place that registers `dofile'. A state set up with openBaseLibrary alone gives scripts
// no such function.
extern "C" void lua_baselibopen(lua_State* L) {
  openBaseLibrary(L);
  lua_register(L, "dofile", doFile);
}
