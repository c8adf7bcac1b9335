#pragma once
// The script interpreter: Lua 4.0.1 with its usual C interface. README.md describes the source files.
//
// An index above 0 counts from the bottom of the running C function's part of the stack, below 0 from the
// top. "Raises" means: may end in a script error. Call such a function only from a C function that a script
// called, or within lua_call; an error that nothing catches ends the program.
#include <cstddef>
#include <cstdio>

#define LUA_VERSION "Lua 4.0.1"

struct lua_State;
typedef int (*lua_CFunction)(
    lua_State*);  // takes its arguments from the stack, returns its number of results

constexpr int LUA_ANYTAG = -1, LUA_NOTAG = -2;
constexpr int LUA_MULTRET = -1;
constexpr int LUA_MINSTACK = 20;  // free slots guaranteed to every C function
constexpr int LUA_NOREF = -2, LUA_REFNIL = -1, LUA_REFREGISTRY = 0;

constexpr int LUA_TNONE = -1, LUA_TUSERDATA = 0, LUA_TNIL = 1, LUA_TNUMBER = 2, LUA_TSTRING = 3,
              LUA_TTABLE = 4, LUA_TFUNCTION = 5;

constexpr int LUA_ERRRUN = 1, LUA_ERRFILE = 2, LUA_ERRSYNTAX = 3, LUA_ERRMEM = 4, LUA_ERRERR = 5;

extern "C" {

// --- states and the stack
lua_State* lua_open(int stacksize);  // size 0: 1023 slots; null if out of memory
void lua_close(lua_State*);
int lua_gettop(lua_State*);
void lua_settop(lua_State*, int index);
void lua_pushvalue(lua_State*, int index);
void lua_remove(lua_State*, int index);
void lua_insert(lua_State*, int index);
int lua_stackspace(lua_State*);

// --- reading values; these also accept an index above the top
int lua_type(lua_State*, int index);
const char* lua_typename(lua_State*, int type);
int lua_isnumber(lua_State*, int index);  // a numeric text in the slot becomes a number
int lua_isstring(lua_State*, int index);
int lua_iscfunction(lua_State*, int index);
int lua_tag(lua_State*, int index);
int lua_equal(lua_State*, int index1, int index2);
int lua_lessthan(lua_State*, int index1, int index2);  // raises
double lua_tonumber(lua_State*, int index);
const char* lua_tostring(lua_State*, int index);  // a number in the slot becomes a text; null for other types
size_t lua_strlen(lua_State*, int index);
lua_CFunction lua_tocfunction(lua_State*, int index);
void* lua_touserdata(lua_State*, int index);
const void* lua_topointer(lua_State*, int index);

// --- pushing values
void lua_pushnil(lua_State*);
void lua_pushnumber(lua_State*, double);
void lua_pushlstring(lua_State*, const char*, size_t);
void lua_pushstring(lua_State*, const char*);  // null pushes nil
void lua_pushcclosure(lua_State*, lua_CFunction, int upvalues);
void lua_pushusertag(lua_State*, void*, int tag);

// --- globals and tables
void lua_getglobal(lua_State*, const char* name);
void lua_setglobal(lua_State*, const char* name);
void lua_gettable(lua_State*, int index);  // raises
void lua_settable(lua_State*, int index);  // raises
void lua_rawget(lua_State*, int index);
void lua_rawset(lua_State*, int index);
void lua_rawgeti(lua_State*, int index, int n);
void lua_rawseti(lua_State*, int index, int n);
void lua_getglobals(lua_State*);
void lua_setglobals(lua_State*);
void lua_newtable(lua_State*);
int lua_next(lua_State*, int index);
int lua_getn(lua_State*, int index);

// --- references from C to values
int lua_ref(lua_State*, int lock);
int lua_getref(lua_State*, int ref);
void lua_unref(lua_State*, int ref);

// --- running; results are 0 or LUA_ERR...
int lua_call(lua_State*, int arguments, int results);
void lua_rawcall(lua_State*, int arguments, int results);  // raises
int lua_dofile(lua_State*, const char* name);              // null: standard input
int lua_dostring(lua_State*, const char* text);
int lua_dobuffer(lua_State*, const char* bytes, size_t size, const char* name);
[[noreturn]] void lua_error(lua_State*, const char* message);

// --- tags
int lua_newtag(lua_State*);
int lua_copytagmethods(lua_State*, int to, int from);
void lua_settag(lua_State*, int tag);
void lua_gettagmethod(lua_State*, int tag, const char* event);
void lua_settagmethod(lua_State*, int tag, const char* event);

// --- memory, in kilobytes
int lua_getgcthreshold(lua_State*);
int lua_getgccount(lua_State*);
void lua_setgcthreshold(lua_State*, int kilobytes);

void lua_concat(lua_State*, int count);
void* lua_newuserdata(lua_State*, size_t);

// --- libraries
void lua_baselibopen(lua_State*);
void lua_iolibopen(lua_State*);
void lua_strlibopen(lua_State*);
void lua_mathlibopen(lua_State*);
void lua_dblibopen(lua_State*);

// --- debugging
struct lua_Debug {
  const char* event;     // "call" or "return"
  int currentline;       // (l) -1 when unknown
  const char* name;      // (n)
  const char* namewhat;  // (n) "global", "local", "field", "tag-method" or ""
  int nups;              // (u)
  int linedefined;       // (S)
  const char* what;      // (S) "Lua", "C" or "main"
  const char* source;    // (S)
  char short_src[60];    // (S)
  int _level;            // private
};
typedef void (*lua_Hook)(lua_State*, lua_Debug*);
int lua_getstack(lua_State*, int level, lua_Debug*);
int lua_getinfo(lua_State*, const char* what, lua_Debug*);
const char* lua_getlocal(lua_State*, const lua_Debug*, int n);
const char* lua_setlocal(lua_State*, const lua_Debug*, int n);
lua_Hook lua_setcallhook(lua_State*, lua_Hook);
lua_Hook lua_setlinehook(lua_State*, lua_Hook);

// --- helpers for C functions; the checks raise
struct luaL_reg {
  const char* name;
  lua_CFunction func;
};
void luaL_openlib(lua_State*, const luaL_reg*, int count);
void luaL_argerror(lua_State*, int argument, const char* message);
const char* luaL_check_lstr(lua_State*, int argument, size_t* length);
const char* luaL_opt_lstr(lua_State*, int argument, const char* otherwise, size_t* length);
double luaL_check_number(lua_State*, int argument);
double luaL_opt_number(lua_State*, int argument, double otherwise);
void luaL_checkstack(lua_State*, int space, const char* message);
void luaL_checktype(lua_State*, int argument, int type);
void luaL_checkany(lua_State*, int argument);
void luaL_verror(lua_State*, const char* format, ...) __attribute__((format(printf, 2, 3)));
int luaL_findstring(const char* name, const char* const list[]);

constexpr size_t LUAL_BUFFERSIZE = BUFSIZ;
struct luaL_Buffer {
  char* p;    // next free byte
  int level;  // the number of parts on the stack
  lua_State* L;
  char buffer[LUAL_BUFFERSIZE];
};
void luaL_buffinit(lua_State*, luaL_Buffer*);
char* luaL_prepbuffer(luaL_Buffer*);
void luaL_addlstring(luaL_Buffer*, const char*, size_t);
void luaL_addstring(luaL_Buffer*, const char*);
void luaL_addvalue(luaL_Buffer*);
void luaL_pushresult(luaL_Buffer*);

}  // extern "C"

inline void lua_pop(lua_State* L, int n) { lua_settop(L, -n - 1); }
inline void lua_pushcfunction(lua_State* L, lua_CFunction f) { lua_pushcclosure(L, f, 0); }
inline void lua_pushuserdata(lua_State* L, void* p) { lua_pushusertag(L, p, 0); }
inline void lua_register(lua_State* L, const char* name, lua_CFunction f) {
  lua_pushcfunction(L, f);
  lua_setglobal(L, name);
}
inline int lua_clonetag(lua_State* L, int tag) { return lua_copytagmethods(L, lua_newtag(L), tag); }
inline int lua_getregistry(lua_State* L) { return lua_getref(L, LUA_REFREGISTRY); }
inline bool lua_isfunction(lua_State* L, int i) { return lua_type(L, i) == LUA_TFUNCTION; }
inline bool lua_istable(lua_State* L, int i) { return lua_type(L, i) == LUA_TTABLE; }
inline bool lua_isuserdata(lua_State* L, int i) { return lua_type(L, i) == LUA_TUSERDATA; }
inline bool lua_isnil(lua_State* L, int i) { return lua_type(L, i) == LUA_TNIL; }
inline bool lua_isnull(lua_State* L, int i) { return lua_type(L, i) == LUA_TNONE; }

inline void luaL_arg_check(lua_State* L, bool condition, int argument, const char* message) {
  if (!condition) luaL_argerror(L, argument, message);
}
inline const char* luaL_check_string(lua_State* L, int n) { return luaL_check_lstr(L, n, nullptr); }
inline const char* luaL_opt_string(lua_State* L, int n, const char* otherwise) {
  return luaL_opt_lstr(L, n, otherwise, nullptr);
}
int luaL_check_int(lua_State*, int argument);
int luaL_opt_int(lua_State*, int argument, int otherwise);
long luaL_check_long(lua_State*, int argument);
long luaL_opt_long(lua_State*, int argument, long otherwise);
inline void luaL_putchar(luaL_Buffer* b, char c) {
  if (b->p >= b->buffer + LUAL_BUFFERSIZE) luaL_prepbuffer(b);
  *b->p++ = c;
}
inline void luaL_addsize(luaL_Buffer* b, size_t n) { b->p += n; }

// The two halves of lua_dobuffer. Compiling pushes the main function, or nothing when it fails.
extern "C" int lua_compilebuffer(lua_State*, const char* bytes, size_t size, const char* name);
extern "C" int lua_execute(lua_State*);

// A script that exceeds one of these limits ends with an error. A run is one call from the host.
struct lua_Limits {
  long steps;        // loop iterations and calls per run
  int milliseconds;  // per run, including host functions
  int kilobytes;     // in use at once
  // Whether precompiled chunks are accepted. They are checked before they run.
  bool precompiled = false;
};

// Sets up a new state for untrusted scripts: the base, string and math libraries, `date` and `clock`. The
// functions for files and commands exist, but do nothing. There is no debugging.
void lua_openrestricted(lua_State*, const lua_Limits&);
