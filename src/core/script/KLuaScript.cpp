/*
 * Wraps one Lua state: opening it, registering C functions, running chunks and exchanging values
 * over its stack. LoadBuffer leaves a compiled chunk that ExecuteCode runs; after that,
 * CallFunction pushes a global function with its arguments, and GetValuesFromStack reads the
 * results without popping them. The calls share that stack, so callers clear it with SafeCallEnd.
 * Running code needs both an open state and m_running, which Stop and Resume switch. The functions
 * at the end do similar work on a plain lua_State.
 */
#include "core/script/KLuaScript.h"

#include <algorithm>
#include <cstdio>
#include <cstring>

#include "core/files/DataFile.h"
#include "core/text/Strings.h"

namespace {

// A dialogue needs only a tiny part of this; an endless loop blocks the game only briefly.
constexpr lua_Limits kServerLimits{.steps = 2'000'000, .milliseconds = 3'000, .kilobytes = 16 << 10};
constexpr lua_Limits kDataLimits{.steps = kServerLimits.steps,
                                 .milliseconds = kServerLimits.milliseconds,
                                 .kilobytes = kServerLimits.kilobytes,
                                 .precompiled = true};

// NaN is the one value that differs from itself and becomes 0. Clamping comes first because
// converting an out-of-range double to int is undefined: 3e9 gives 2147483647, and -2.7 gives -2.
int toInt(double n) { return n == n ? static_cast<int>(std::clamp(n, -2147483648.0, 2147483647.0)) : 0; }

// Reads one value for a format letter of GetValuesFromStack; returns false on failure.
bool readValue(lua_State* L, int index, char letter, void* to) {
  if (!to) return false;
  if (letter == 's') {
    if (!lua_isstring(L, index)) return false;
    *static_cast<const char**>(to) = lua_tostring(L, index);
    return true;
  }
  if (!lua_isnumber(L, index)) return false;
  const double n = lua_tonumber(L, index);
  if (letter == 'd') {
    *static_cast<int*>(to) = toInt(n);
  } else {
    *static_cast<double*>(to) = n;
  }
  return true;
}

// Characters outside `letters` use up neither a stack value nor a pointer. On a failure, the
// targets before it have already been written.
bool readValues(lua_State* L, int index, const char* format, const char* letters, va_list to) {
  for (; *format; ++format)
    if (std::strchr(letters, *format) && !readValue(L, index++, *format, va_arg(to, void*))) return false;
  return true;
}

void push(lua_State* L, int n) { lua_pushnumber(L, n); }
void push(lua_State* L, double n) { lua_pushnumber(L, n); }
void push(lua_State* L, const char* text) { lua_pushstring(L, text); }
void push(lua_State* L, lua_CFunction f) { lua_pushcfunction(L, f); }

// `index` must count from the bottom: the two pushes would shift a negative one. lua_settable pops
// key and value again, so the stack height stays the same.
template <class Key, class Value>
bool setField(lua_State* L, int index, Key key, Value value) {
  if (lua_type(L, index) != LUA_TTABLE) return false;
  push(L, key);
  push(L, value);
  lua_settable(L, index);
  return true;
}

}  // namespace

KLuaScript::KLuaScript(int stackSize) { opened(lua_open(stackSize)); }

KLuaScript::~KLuaScript() { KLuaScript::Exit(); }

// Every new state starts here with tag 0 and without restriction, so callers set m_userTag and
// m_restricted afterwards. If opening failed, the state counts as not running and the old script
// name stays.
void KLuaScript::opened(lua_State* state) {
  m_LuaState = state;
  m_running = state;
  m_userTag = 0;
  m_restricted = false;
  if (state) m_scriptName[0] = '\0';
}

// A state that is already open, such as the constructor's, is kept together with its tag; a new
// tag is made only if Init opens the state itself. On a restricted state no library is added, but
// the result is still true.
bool KLuaScript::Init() {
  if (!m_LuaState) {
    opened(lua_open(0));
    if (!m_LuaState) return false;
    m_userTag = lua_newtag(m_LuaState);
  }
  RegisterStandardFunctions();
  return true;
}

bool KLuaScript::InitRestricted() { return openRestricted(kServerLimits); }
bool KLuaScript::InitForData() { return openRestricted(kDataLimits); }

bool KLuaScript::openRestricted(const lua_Limits& limits) {
  // Closing the old state drops its globals and registered functions, so owners register theirs
  // after this call.
  Exit();
  opened(lua_open(0));
  if (!m_LuaState) return false;
  m_userTag = lua_newtag(m_LuaState);
  lua_openrestricted(m_LuaState, limits);
  m_restricted = true;
  return true;
}

// Replaces the state and opens all libraries, which also ends a restricted mode set earlier.
bool KLuaScript::SetInIt(int stackSize, const TLua_Funcs* table, int count) {
  Exit();
  opened(lua_open(stackSize));
  std::printf("KLuaScript::SetInIt %u\n", static_cast<unsigned>(stackSize));
  if (!m_LuaState) return false;
  RegisterStandardFunctions();
  return RegisterFunctions(table, count);
}

// Can be called repeatedly. Stack indexes and strings obtained from the state are invalid
// afterwards.
void KLuaScript::Exit() {
  if (m_LuaState) lua_close(m_LuaState);
  m_LuaState = nullptr;
  m_running = false;
}

void KLuaScript::RegisterStandardFunctions() {
  if (!m_LuaState) {
    std::printf("m_LuaState is closed: no standard functions\n");
  } else if (!m_restricted) {
    luaL_openlibs(m_LuaState);
  }
}

bool KLuaScript::RegisterFunctions(const TLua_Funcs* table, int count) {
  if (!m_LuaState) return false;
  // `table` must hold at least `count` entries. A later entry with the same name replaces the
  // earlier one.
  for (int i = 0; i < count; ++i) RegisterFunction(table[i].name, table[i].function);
  return true;
}

bool KLuaScript::RegisterFunction(const char* name, lua_CFunction function) {
  if (!m_LuaState) return false;
  lua_pushcclosure(m_LuaState, function, 0);
  lua_setglobal(m_LuaState, name);
  return true;
}

// --- loading and running

bool KLuaScript::Load(const char* fileName, int kind) {
  const auto bytes = readDataFile(fileName, kind);
  return bytes && LoadBuffer(bytes->data(), bytes->size()) && ExecuteCode();
}

// Doesn't look at m_running: a chunk can be compiled while stopped and run after Resume.
bool KLuaScript::LoadBuffer(const void* bytes, size_t length) {
  return m_LuaState && lua_compilebuffer(m_LuaState, static_cast<const char*>(bytes), length, "") == 0;
}

bool KLuaScript::ExecuteCode() {
  if (!m_running || !m_LuaState) {
    std::printf("-------------m_LuaState is closed or stopped: %s\n", m_scriptName);
    return false;
  }
  // Without the height test, lua_execute would be called with no chunk on the stack.
  if (lua_gettop(m_LuaState) > 0 && lua_execute(m_LuaState) == 0) return true;
  std::printf("-------------Lua_Execute failed: %s\n", m_scriptName);
  return false;
}

bool KLuaScript::Execute() { return m_running && m_LuaState && CallFunction("main", 0, ""); }

bool KLuaScript::CallFunction(const char* name, int results, const char* format, ...) {
  va_list arguments;
  va_start(arguments, format);
  const bool good = CallFunctionS(name, results, format, arguments);
  va_end(arguments);
  return good;
}

// Bypasses any tag methods for globals: nothing would catch their errors here, and the program would end.
void KLuaScript::pushGlobal(const char* name) {
  lua_getglobals(m_LuaState);
  lua_pushstring(m_LuaState, name);
  lua_rawget(m_LuaState, -2);
  lua_remove(m_LuaState, -2);
}

bool KLuaScript::CallFunctionS(const char* name, int results, const char* format, va_list arguments) {
  if (!m_running || !m_LuaState) return false;
  lua_State* const L = m_LuaState;
  // Room for the function, its arguments and some reserve is checked once, before anything is
  // pushed. Skipped characters count too, so the estimate is never too low.
  if (lua_stackspace(L) < static_cast<int>(g_StrLen(format)) + LUA_MINSTACK) return false;
  // An undefined name pushes nil, and the failure then shows up in lua_call.
  pushGlobal(name);
  int count = 0;
  for (; format && *format; ++format) {
    ++count;
    // The letters must match the C types passed: an int given for n is undefined behavior. An
    // index for v should count from the bottom, because the function and earlier arguments already
    // lie above the caller's values.
    switch (*format) {
      case 'N': lua_pushnil(L); break;
      case 'd': lua_pushnumber(L, va_arg(arguments, int)); break;
      case 'n': lua_pushnumber(L, va_arg(arguments, double)); break;
      case 's': lua_pushstring(L, va_arg(arguments, const char*)); break;
      case 'f': lua_pushcfunction(L, va_arg(arguments, lua_CFunction)); break;
      case 'p': lua_pushusertag(L, va_arg(arguments, void*), m_userTag); break;
      case 'v': lua_pushvalue(L, va_arg(arguments, int)); break;
      default: --count;
    }
  }
  if (lua_call(L, count, results) == 0) return true;
  // A negative index pops one value fewer than its amount: with 4 values, -4 removes 3. Values the
  // caller had above the lowest are lost as well, so its stack indexes no longer hold.
  if (const int top = lua_gettop(L); top >= 2) lua_settop(L, -top);  // the lowest value stays
  return false;
}

bool KLuaScript::GetValuesFromStack(const char* format, ...) {
  const int wanted = static_cast<int>(g_StrLen(format)), top = SafeCallBegin();
  if (wanted == 0 || top == 0 || top < wanted) return false;
  va_list to;
  va_start(to, format);
  // With 5 values and the format "ds", reading starts at index 4: d comes from 4 and s from 5.
  const bool good = readValues(m_LuaState, top - wanted + 1, format, "dns", to);
  va_end(to);
  return good;
}

// --- the stack

int KLuaScript::SafeCallBegin() const { return m_LuaState ? lua_gettop(m_LuaState) : 0; }

// `top` is not a height to return to: with 6 values, 3 pops 2 and leaves 4. A negative `top`, or
// one that would pop more than there is, empties the stack.
void KLuaScript::SafeCallEnd(int top) {
  if (m_LuaState) lua_settop(m_LuaState, top >= 0 && top - 1 <= lua_gettop(m_LuaState) ? -top : 0);
}

int KLuaScript::CreateTable() {
  // The space is 0 for a closed state, so this covers that case too.
  if (GetStackSpace() < 1) return -1;
  lua_newtable(m_LuaState);
  return lua_gettop(m_LuaState);
}

int KLuaScript::ModifyTable(const char* name) {
  if (!name || !*name || GetStackSpace() < 3) return -1;
  // A missing global leaves nil on the stack and still returns its index; the Lua_SetTable
  // functions then return false for it.
  pushGlobal(name);
  return lua_gettop(m_LuaState);
}

void KLuaScript::SetGlobalName(const char* name) {
  if (!name || SafeCallBegin() == 0 || GetStackSpace() < 3) return;
  lua_getglobals(m_LuaState);
  lua_pushstring(m_LuaState, name);
  // After the globals table and the name are pushed, the caller's value is at -3. The raw store
  // uses up the name and the copy, and the final pop removes the globals table and the original
  // value.
  lua_pushvalue(m_LuaState, -3);
  lua_rawset(m_LuaState, -3);
  lua_pop(m_LuaState, 2);
}

int KLuaScript::GetStackSpace() const { return m_LuaState ? lua_stackspace(m_LuaState) : 0; }

bool KLuaScript::Stop() {
  if (m_running && !m_LuaState) return false;
  // The flag is tested only when a run starts, so a call already in progress continues.
  m_running = false;
  return true;
}

bool KLuaScript::Resume() {
  if (m_running || !m_LuaState) return false;
  return m_running = true;
}

// Opening a state clears the name, so set it after InitRestricted, InitForData or SetInIt.
void KLuaScript::SetScriptName(const char* name) { TextBuffer(m_scriptName).set(name ? name : ""); }

// --- functions on a plain lua_State

bool Lua_SetTable_IntFromName(lua_State* L, int index, const char* name, int value) {
  // The key's type selects the push overload, so a name makes a string key and an id a number key:
  // "1" and 1 are different entries.
  return setField(L, index, name, value);
}
bool Lua_SetTable_DoubleFromName(lua_State* L, int index, const char* name, double value) {
  return setField(L, index, name, value);
}
bool Lua_SetTable_StringFromName(lua_State* L, int index, const char* name, const char* value) {
  return setField(L, index, name, value);
}
bool Lua_SetTable_CFunFromName(lua_State* L, int index, const char* name, lua_CFunction value) {
  return setField(L, index, name, value);
}
bool Lua_SetTable_IntFromId(lua_State* L, int index, int id, int value) {
  return setField(L, index, id, value);
}
bool Lua_SetTable_DoubleFromId(lua_State* L, int index, int id, double value) {
  return setField(L, index, id, value);
}
bool Lua_SetTable_StringFromId(lua_State* L, int index, int id, const char* value) {
  return setField(L, index, id, value);
}
bool Lua_SetTable_CFunFromId(lua_State* L, int index, int id, lua_CFunction value) {
  return setField(L, index, id, value);
}

bool Lua_GetValuesFromStack(lua_State* L, const char* format, ...) {
  const int wanted = static_cast<int>(g_StrLen(format)), top = L ? lua_gettop(L) : 0;
  if (wanted == 0 || top == 0) return false;
  va_list to;
  va_start(to, format);
  // With 2 values and the format "nnn", the start is raised from 0 to 1; two numbers are stored
  // before the third read fails. The letter d is skipped here, though it counts toward `wanted`.
  const bool good = readValues(L, std::max(top - wanted + 1, 1), format, "ns", to);
  va_end(to);
  return good;
}

// The io library brings the access to files and commands, so KLuaScript calls this only for
// unrestricted states.
void luaL_openlibs(lua_State* L) {
  lua_baselibopen(L);
  lua_iolibopen(L);
  lua_strlibopen(L);
  lua_mathlibopen(L);
  lua_dblibopen(L);
}
