// The luaL_ functions: argument checks and string buffers.
#include <algorithm>
#include <cmath>
#include <cstdarg>
#include <cstdio>

#include "lua4/State.h"

using namespace lua4;

namespace {

// Names the expected and the actual type. It must not return, because callers such as
// luaL_check_lstr go on to use the argument without another test.
[[noreturn]] void failArgumentType(lua_State* L, int argument, const char* expected) {
  char message[100];
  std::snprintf(message, sizeof(message), "%s expected, got %s", expected,
                lua_typename(L, lua_type(L, argument)));
  luaL_argerror(L, argument, message);
  __builtin_unreachable();
}

// Clamps numbers that are out of range.
long toLong(double n) {
  // std::clamp would hand NaN back unchanged, and casting NaN to an integer is undefined.
  if (std::isnan(n)) return 0;
  // 9.2e18 lies just below 2^63, about 9.223e18, so a clamped value fits a 64-bit long.
  return static_cast<long>(std::clamp(n, -9.2e18, 9.2e18));
}
// Goes through toLong first, so 3e9 becomes 2147483647 and NaN becomes 0.
int toInt(double n) { return static_cast<int>(std::clamp(toLong(n), -2147483647L - 1, 2147483647L)); }

// Joins parts of similar length, so that a long text is copied only a few times. Ever shorter parts are
// joined too, before they exceed the stack slots of a C function.
void addPart(luaL_Buffer* b) {
  // b->level counts the parts on the stack, the newest uppermost. With parts of 900 and 400 bytes
  // below a new one of 500, 400 <= 500 joins two of them to 900, then 900 <= 900 joins everything
  // to 1800.
  ++b->level;
  // The test for more than one part keeps slot -2 within the buffer's own parts; below a single
  // part lies something of the caller's.
  while (b->level > LUA_MINSTACK / 2 || (b->level > 1 && lua_strlen(b->L, -2) <= lua_strlen(b->L, -1))) {
    lua_concat(b->L, 2);
    --b->level;
  }
}

void emptyBuffer(luaL_Buffer* b) {
  if (b->p == b->buffer) return;
  lua_pushlstring(b->L, b->buffer, static_cast<size_t>(b->p - b->buffer));
  b->p = b->buffer;
  addPart(b);
}

}  // namespace

int luaL_check_int(lua_State* L, int n) { return toInt(luaL_check_number(L, n)); }
int luaL_opt_int(lua_State* L, int n, int otherwise) { return toInt(luaL_opt_number(L, n, otherwise)); }
long luaL_check_long(lua_State* L, int n) { return toLong(luaL_check_number(L, n)); }
long luaL_opt_long(lua_State* L, int n, long otherwise) {
  return toLong(luaL_opt_number(L, n, static_cast<double>(otherwise)));
}

extern "C" {

void luaL_openlib(lua_State* L, const luaL_reg* functions, int count) {
  for (int i = 0; i < count; ++i) lua_register(L, functions[i].name, functions[i].func);
}

void luaL_argerror(lua_State* L, int argument, const char* message) {
  // The record starts zeroed, so the name stays null and is shown as `?' when there is no active
  // function to ask about.
  lua_Debug record{};
  if (lua_getstack(L, 0, &record)) lua_getinfo(L, "n", &record);
  failf(L, "bad argument #%d to `%.50s' (%s)", argument, record.name ? record.name : "?", message);
}

void luaL_checkstack(lua_State* L, int space, const char* message) {
  if (space > lua_stackspace(L)) failf(L, "stack overflow (%s)", message);
}

void luaL_checktype(lua_State* L, int argument, int type) {
  if (lua_type(L, argument) != type) failArgumentType(L, argument, lua_typename(L, type));
}

void luaL_checkany(lua_State* L, int argument) {
  // Only a missing argument fails; an explicit nil has a type of its own and passes.
  if (lua_type(L, argument) == LUA_TNONE) luaL_argerror(L, argument, "value expected");
}

const char* luaL_check_lstr(lua_State* L, int argument, size_t* length) {
  const char* text = lua_tostring(L, argument);
  if (!text) failArgumentType(L, argument, "string");
  if (length) *length = lua_strlen(L, argument);
  return text;
}

const char* luaL_opt_lstr(lua_State* L, int argument, const char* otherwise, size_t* length) {
  if (!lua_isnull(L, argument)) return luaL_check_lstr(L, argument, length);
  if (length) *length = otherwise ? std::strlen(otherwise) : 0;
  return otherwise;
}

double luaL_check_number(lua_State* L, int argument) {
  const double n = lua_tonumber(L, argument);
  // lua_tonumber gives 0 for what it cannot convert, so only a 0 needs the second test to tell a
  // real zero from a failure.
  if (n == 0 && !lua_isnumber(L, argument)) failArgumentType(L, argument, "number");
  return n;
}

double luaL_opt_number(lua_State* L, int argument, double otherwise) {
  return lua_isnull(L, argument) ? otherwise : luaL_check_number(L, argument);
}

void luaL_verror(lua_State* L, const char* format, ...) {
  char message[500];
  va_list arguments;
  va_start(arguments, format);
  std::vsnprintf(message, sizeof(message), format, arguments);
  va_end(arguments);
  lua_error(L, message);
}

// The list has to end with a null pointer. The result is the index of the first match, or -1.
int luaL_findstring(const char* name, const char* const list[]) {
  for (int i = 0; list[i]; ++i)
    if (std::strcmp(list[i], name) == 0) return i;
  return -1;
}

// From here to luaL_pushresult the parts lie on top of the caller's stack. Whatever the caller
// pushes in between must be gone before the next call on the buffer, except the value that
// luaL_addvalue takes.
void luaL_buffinit(lua_State* L, luaL_Buffer* b) {
  b->L = L;
  b->p = b->buffer;
  b->level = 0;
}

// The caller may write up to LUAL_BUFFERSIZE bytes at the returned address and has to advance b->p
// itself.
char* luaL_prepbuffer(luaL_Buffer* b) {
  emptyBuffer(b);
  return b->buffer;
}

void luaL_addlstring(luaL_Buffer* b, const char* text, size_t length) {
  while (length > 0) {
    size_t space = LUAL_BUFFERSIZE - static_cast<size_t>(b->p - b->buffer);
    if (space == 0) {
      luaL_prepbuffer(b);
      space = LUAL_BUFFERSIZE;
    }
    const size_t part = std::min(space, length);
    std::memcpy(b->p, text, part);
    b->p += part;
    text += part;
    length -= part;
  }
}

void luaL_addstring(luaL_Buffer* b, const char* text) { luaL_addlstring(b, text, std::strlen(text)); }

void luaL_addvalue(luaL_Buffer* b) {
  const size_t length = lua_strlen(b->L, -1);
  if (length <= LUAL_BUFFERSIZE - static_cast<size_t>(b->p - b->buffer)) {
    // Copied before the pop, while the stack still holds the string.
    std::memcpy(b->p, lua_tostring(b->L, -1), length);
    b->p += length;
    lua_pop(b->L, 1);
    return;
  }
  // The buffered text precedes the value in the result, so it is pushed and then moved beneath it.
  // It is counted here, the value in addPart.
  if (b->p > b->buffer) {
    lua_pushlstring(b->L, b->buffer, static_cast<size_t>(b->p - b->buffer));
    b->p = b->buffer;
    lua_insert(b->L, -2);
    ++b->level;
  }
  addPart(b);
}

// Leaves exactly one string: an empty one for no parts, a single part as it is, or all parts
// joined.
void luaL_pushresult(luaL_Buffer* b) {
  emptyBuffer(b);
  if (b->level == 0) {
    lua_pushlstring(b->L, "", 0);
  } else if (b->level > 1) {
    lua_concat(b->L, b->level);
  }
  b->level = 1;
}

}  // extern "C"
