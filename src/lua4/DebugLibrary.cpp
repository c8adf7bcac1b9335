/*
 * Gives scripts access to the state's debug interface: function details as a table, local
 * variables by level and number, and the two hooks. A hook set by a script is kept as a function
 * in the registry, while a C function is installed in the state. When that C function runs, it
 * pushes the event or line and passes it to the kept function through callKept.
 */
#include <iterator>

#include "lua4/lua.h"

namespace {

constexpr char kCallHook[] = "call hook", kLineHook[] = "line hook";  // fields of the registry

void setText(lua_State* L, const char* field, const char* text) {
  lua_pushstring(L, field);
  lua_pushstring(L, text);
  // The table has to be on top at entry. The key and text just pushed put it at -3, and both are
  // popped again.
  lua_settable(L, -3);
}

void setNumber(lua_State* L, const char* field, int n) {
  lua_pushstring(L, field);
  lua_pushnumber(L, n);
  lua_settable(L, -3);
}

int getInfo(lua_State* L) {
  lua_Debug record{};
  const char* options = luaL_opt_string(L, 2, "flnSu");
  char fromStack[20] = ">";
  if (lua_isnumber(L, 1)) {
    // A level beyond the stack gives nil rather than an error, so a script can walk upward until
    // it gets nil.
    if (!lua_getstack(L, luaL_check_int(L, 1), &record)) {
      lua_pushnil(L);
      return 1;
    }
  } else if (lua_isfunction(L, 1)) {
    std::snprintf(fromStack + 1, sizeof(fromStack) - 1, "%s", options);
    // The '>' form pops the function it reads, so it gets a copy and argument 1 remains.
    lua_pushvalue(L, 1);
  } else {
    luaL_argerror(L, 1, "function or level expected");
  }
  luaL_arg_check(L, lua_getinfo(L, lua_isfunction(L, 1) ? fromStack : options, &record), 2, "invalid option");
  // With 'f' this is the index of the function left by lua_getinfo, taken before the table goes on
  // top. Without 'f' the index is not used.
  const int function = lua_gettop(L);
  lua_newtable(L);
  for (const char* option = options; *option; ++option) {
    switch (*option) {
      case 'S':
        setText(L, "source", record.source);
        setText(L, "short_src", record.short_src);
        setNumber(L, "linedefined", record.linedefined);
        setText(L, "what", record.what);
        break;
      case 'l': setNumber(L, "currentline", record.currentline); break;
      case 'u': setNumber(L, "nups", record.nups); break;
      case 'n':
        setText(L, "name", record.name);
        setText(L, "namewhat", record.namewhat);
        break;
      case 'f':
        lua_pushstring(L, "func");
        lua_pushvalue(L, function);
        lua_settable(L, -3);
        break;
      default: break;
    }
  }
  return 1;
}

lua_Debug levelAt(lua_State* L) {
  lua_Debug record{};
  if (!lua_getstack(L, luaL_check_int(L, 1), &record)) luaL_argerror(L, 1, "level out of range");
  return record;
}

int getLocal(lua_State* L) {
  const lua_Debug record = levelAt(L);
  const char* name = lua_getlocal(L, &record, luaL_check_int(L, 2));
  if (!name) {
    lua_pushnil(L);
    return 1;
  }
  lua_pushstring(L, name);
  // lua_getlocal already pushed the value, so the name moves under it to return name, value.
  lua_insert(L, -2);
  return 2;
}

int setLocal(lua_State* L) {
  const lua_Debug record = levelAt(L);
  const int n = luaL_check_int(L, 2);
  luaL_checkany(L, 3);
  // Dropping extra arguments puts the new value on top, where lua_setlocal takes it.
  lua_settop(L, 3);
  lua_pushstring(L, lua_setlocal(L, &record, n));
  return 1;
}

// Calls the function stored under `field` with the top value.
void callKept(lua_State* L, const char* field) {
  lua_getref(L, LUA_REFREGISTRY);
  lua_pushstring(L, field);
  lua_rawget(L, -2);
  // The stack is now value, registry, kept function, so the value is at -3.
  lua_pushvalue(L, -3);
  if (lua_isfunction(L, -2)) lua_rawcall(L, 1, 0);
}

void onCall(lua_State* L, lua_Debug* record) {
  lua_pushstring(L, record->event);
  callKept(L, kCallHook);
}

void onLine(lua_State* L, lua_Debug* record) {
  lua_pushnumber(L, record->currentline);
  callKept(L, kLineHook);
}

// Stores the argument and returns the previously stored function.
int keep(lua_State* L, const char* field) {
  // Exactly one argument puts the registry at index 2 and turns a missing argument into nil.
  lua_settop(L, 1);
  lua_getref(L, LUA_REFREGISTRY);
  lua_pushstring(L, field);
  // The old function is read before the field is overwritten. rawset pops its key and value,
  // leaving the old one on top as the result.
  lua_rawget(L, 2);
  lua_pushstring(L, field);
  lua_pushvalue(L, 1);
  lua_rawset(L, 2);
  return 1;
}

int setCallHook(lua_State* L) {
  if (!lua_isnull(L, 1) && !lua_isnil(L, 1)) luaL_checktype(L, 1, LUA_TFUNCTION);
  const int results = keep(L, kCallHook);
  // Nil removes the C hook too, so events no longer reach callKept. A missing argument is already
  // nil here because of keep.
  lua_setcallhook(L, lua_isnil(L, 1) ? nullptr : onCall);
  return results;
}

int setLineHook(lua_State* L) {
  if (!lua_isnull(L, 1) && !lua_isnil(L, 1)) luaL_checktype(L, 1, LUA_TFUNCTION);
  const int results = keep(L, kLineHook);
  lua_setlinehook(L, lua_isnil(L, 1) ? nullptr : onLine);
  return results;
}

constexpr luaL_reg kFunctions[] = {
    {"getinfo", getInfo},         {"getlocal", getLocal},       {"setlocal", setLocal},
    {"setcallhook", setCallHook}, {"setlinehook", setLineHook},
};

}  // namespace

extern "C" void lua_dblibopen(lua_State* L) {
  luaL_openlib(L, kFunctions, static_cast<int>(std::size(kFunctions)));
}
