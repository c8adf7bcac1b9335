// Function calls and error handling.
#include <cstdarg>
#include <cstdio>
#include <cstdlib>

#include "lua4/State.h"

namespace lua4 {
namespace {

// The error handler gets a reserve above the normal stack limit. If that overflows too, there is no message.
[[noreturn]] void failOverflow(lua_State* L) {
  // Already in the reserve: calling the handler again would only need more stack.
  if (L->overflowed) failCode(L, LUA_ERRERR);
  L->overflowed = true;
  L->limit += kReserve;
  fail(L, "stack overflow");
}

}  // namespace

// The stack never grows here; it either has room below the limit or the call fails.
void reserveStack(lua_State* L, int slots) {
  if (L->limit - L->top < slots) failOverflow(L);
}

// Copies upwards from the first value, so the ranges may overlap as long as the target isn't above
// the source. Three results with two wanted lose the last; one result gets a nil added.
void moveResults(lua_State* L, Value* to, const Value* from, int count, int wanted) {
  if (wanted == LUA_MULTRET) wanted = count;
  const int copied = count < wanted ? count : wanted;
  for (int i = 0; i < copied; ++i) to[i] = from[i];
  for (int i = copied; i < wanted; ++i) to[i] = Value::nil();
  L->top = to + wanted;
}

// Shifts the value and its arguments up one slot and puts the method below them, so the called
// object becomes its first argument.
bool makeCallable(lua_State* L, Value* function) {
  Function* method = L->tags[tagOf(*function)][kCall];
  if (!method) return false;
  reserveStack(L, 1);
  for (Value* v = L->top++; v > function; --v) *v = v[-1];
  *function = Value::of(method);
  return true;
}

void callHook(lua_State* L, const char* event, int line) {
  const lua_Hook hook = line < 0 ? L->callHook : L->lineHook;
  // Calls made by a hook don't trigger hooks themselves.
  if (!hook || L->inHook) return;
  lua_Debug record{};
  record.event = event;
  record.currentline = line;
  record._level = static_cast<int>(L->frame - L->frames);
  Value* const top = L->top;
  Value* const base = L->base;
  reserveStack(L, LUA_MINSTACK);
  // The hook sees an empty stack of its own; base and top are restored afterwards.
  L->base = top;
  L->inHook = true;
  hook(L, &record);
  L->inHook = false;
  L->base = base;
  L->top = top;
}

void callNative(lua_State* L, Value* function, int wanted) {
  Function* f = function->function;
  reserveStack(L, f->upvalueCount + LUA_MINSTACK);
  // Upvalues follow the arguments, so a native function finds them at negative indices.
  for (int i = 0; i < f->upvalueCount; ++i) *L->top++ = f->upvalues()[i];
  Frame* frame = ++L->frame;
  frame->function = function;
  frame->pc = nullptr;
  Value* const base = L->base;
  L->base = function + 1;
  const bool hooked = L->callHook;
  if (hooked) callHook(L, "call", -1);
  int count = f->native(L);
  if (hooked) callHook(L, "return", -1);
  // A function can't return more values than its part of the stack holds: 5 claimed with 3 present
  // gives 3.
  if (count > L->top - L->base) count = static_cast<int>(L->top - L->base);
  if (count < 0) count = 0;
  L->base = base;
  --L->frame;
  moveResults(L, function, L->top - count, count, wanted);
}

void call(lua_State* L, Value* function, int wanted) {
  if (function->type != kFunction && !makeCallable(L, function)) failType(L, function, "call");
  // After an overflow 20 more levels are allowed, which leaves the error handler room to work.
  if (L->nativeDepth >= kNativeLimit + (L->overflowed ? 20 : 0)) failOverflow(L);
  ++L->nativeDepth;
  if (function->function->native) {
    callNative(L, function, wanted);
  } else {
    enterFrame(L, function);
    if (L->callHook) callHook(L, "call", -1);
    run(L);
    moveResults(L, function, function, static_cast<int>(L->top - function), wanted);
  }
  --L->nativeDepth;
}

void deliverMessage(lua_State* L, const char* message) {
  if (!message) return;
  // An error inside the handler must not call the handler again, or it could recurse without end.
  if (L->inHandler) failCode(L, LUA_ERRERR);
  const Value text = Value::of(newString(L, message));
  const Value handler = *L->globals->find(newString(L, "_ERRORMESSAGE"));
  if (handler.type != kFunction) return;
  L->inHandler = true;
  Value* start = L->top;
  *L->top++ = handler;
  *L->top++ = text;
  call(L, start, 0);
  L->inHandler = false;
}

// Does not return: it throws to the nearest protected call, or ends the process if there is none.
void failCode(lua_State* L, int code) {
  if (L->protectedCalls == 0) {
    if (!L->inHandler) deliverMessage(L, "unable to recover; exiting\n");
    std::exit(EXIT_FAILURE);
  }
  throw Failure{code};
}

void fail(lua_State* L, const char* message) {
  // Delivered before the exception unwinds the calls, so the handler can still inspect the frames
  // of the failed code.
  deliverMessage(L, message);
  failCode(L, LUA_ERRRUN);
}

void failf(lua_State* L, const char* format, ...) {
  char message[500];
  va_list arguments;
  va_start(arguments, format);
  // Longer messages are cut to 499 characters.
  std::vsnprintf(message, sizeof(message), format, arguments);
  va_end(arguments);
  fail(L, message);
}

}  // namespace lua4
