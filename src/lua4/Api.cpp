// The C interface: stack access.
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <new>

#include "lua4/State.h"

using namespace lua4;

namespace {

constexpr int kUsualStack = 1023;
constexpr int kPredefinedTags = 6;

// Returns null for an index above the top, whose value is "none".
Value* maybe(lua_State* L, int index) {
  // A negative index counts back from the top, so -1 is the topmost value and needs no check
  // against the top. Index 1 is the slot at base.
  if (index < 0) return L->top + index;
  Value* v = L->base + index - 1;
  return v < L->top ? v : nullptr;
}
// Checks nothing, so the index must name an existing slot. Callers that accept a missing argument
// use maybe instead.
Value* at(lua_State* L, int index) { return index < 0 ? L->top + index : L->base + index - 1; }

void push(lua_State* L, const Value& v) { *L->top++ = v; }

// The result is never null: on another type fail leaves by an exception or ends the process.
Table* tableAt(lua_State* L, int index) {
  const Value* v = at(L, index);
  if (v->type != kTable) fail(L, "table expected");
  return v->table;
}

// The first _ERRORMESSAGE of a new state, which needs no library. Registering another function
// under that name replaces it.
int bareMessage(lua_State* L) {
  const char* message = lua_tostring(L, 1);
  std::fprintf(stderr, "error: %s\n", message ? message : "");
  return 0;
}

// The cap of 1 << 30 keeps the cast within the range of int, however large the byte count is.
int kilobytes(size_t bytes) { return static_cast<int>(std::min<size_t>(bytes >> 10, 1 << 30)); }

}  // namespace

extern "C" {

lua_State* lua_open(int stackSize) {
  lua_State* L = new (std::nothrow) lua_State;
  if (!L) return nullptr;
  // A positive size is what the caller wants for itself, so LUA_MINSTACK - 1 slots are added to
  // it.
  const int slots = stackSize > 0 ? stackSize + LUA_MINSTACK - 1 : kUsualStack;
  // More is allocated than the limit admits: failOverflow later raises the limit by kReserve, and
  // those slots must already exist.
  const size_t all = static_cast<size_t>(slots) + kReserve + 2 * LUA_MINSTACK;
  L->stack = static_cast<Value*>(std::malloc(sizeof(Value) * all));
  // The additional frame is the base frame, filled in below, which belongs to no call.
  L->frames = static_cast<Frame*>(std::malloc(sizeof(Frame) * (all + 1)));
  if (!L->stack || !L->frames) {
    // std::free accepts null, so this one path serves whichever of the two allocations failed.
    std::free(L->stack);
    std::free(L->frames);
    delete L;
    return nullptr;
  }
  L->top = L->base = L->stack;
  L->limit = L->stack + slots;
  L->frame = L->frames;
  *L->frame = {L->stack, nullptr, -2, -1};
  // No collection may run while the globals and the registry are still being set up.
  L->collectorPaused = 1;
  // A failure in here comes back as a status instead of leaving lua_open as an exception.
  // lua_close then takes down the half-built state.
  const int status = protect(L, [L] {
    L->tags.resize(kPredefinedTags);
    L->globals = newTable(L, 0);
    // It must be the first entry, since reference 0 stands for the registry. lua_unref ignores 0,
    // so it can't be released.
    L->references.push_back({Value::of(newTable(L, 0)), Reference::kHeld});  // the registry
    lua_register(L, "_ERRORMESSAGE", bareMessage);
  });
  L->collectorPaused = 0;
  // Twice the use after setup, but at least 64 KB: 20 KB in use gives 64 KB, 50 KB gives 100 KB.
  L->threshold = std::max<size_t>(L->used * 2, 64 << 10);
  if (status == 0) return L;
  lua_close(L);
  return nullptr;
}

// The order matters: the stack is emptied, then the objects go while the stack and frames still
// exist, and the state itself goes last.
void lua_close(lua_State* L) {
  L->top = L->stack;
  destroyAll(L);
  std::free(L->stack);
  std::free(L->frames);
  delete L;
}

int lua_gettop(lua_State* L) { return static_cast<int>(L->top - L->base); }

void lua_settop(lua_State* L, int index) {
  if (index < 0) {
    // Relative to the top: -1 changes nothing, -2 drops one value.
    L->top += index + 1;
    return;
  }
  Value* end = L->base + index;
  while (L->top < end) push(L, Value::nil());
  // Has an effect only when shrinking. When growing, the loop has already filled up to here with
  // nil.
  L->top = end;
}

void lua_pushvalue(lua_State* L, int index) { push(L, *at(L, index)); }

// Closes the gap by moving each value above it down one slot, so their positive indices drop by
// one.
void lua_remove(lua_State* L, int index) {
  for (Value* v = at(L, index) + 1; v < L->top; ++v) v[-1] = *v;
  --L->top;
}

// Moves the topmost value down to the index and the others up: 1 2 3 with index 1 becomes 3 1 2.
void lua_insert(lua_State* L, int index) { std::rotate(at(L, index), L->top - 1, L->top); }

int lua_stackspace(lua_State* L) { return static_cast<int>(L->limit - L->top); }

int lua_type(lua_State* L, int index) {
  const Value* v = maybe(L, index);
  return v ? v->type : LUA_TNONE;
}

const char* lua_typename(lua_State*, int type) { return type == LUA_TNONE ? "no value" : kTypeNames[type]; }

// toNumber works on the slot itself, as lua_tonumber reads v->number right after it. A string that
// passes this test can thus be a number afterwards.
int lua_isnumber(lua_State* L, int index) {
  Value* v = maybe(L, index);
  return v && toNumber(L, v);
}

int lua_isstring(lua_State* L, int index) {
  const int type = lua_type(L, index);
  return type == LUA_TSTRING || type == LUA_TNUMBER;
}

int lua_iscfunction(lua_State* L, int index) { return lua_tocfunction(L, index) != nullptr; }

int lua_tag(lua_State* L, int index) {
  const Value* v = maybe(L, index);
  return v ? tagOf(*v) : LUA_NOTAG;
}

// A missing value equals nothing, not even another missing one.
int lua_equal(lua_State* L, int index1, int index2) {
  const Value *a = maybe(L, index1), *b = maybe(L, index2);
  return a && b && equal(*a, *b);
}

int lua_lessthan(lua_State* L, int index1, int index2) {
  const Value *a = maybe(L, index1), *b = maybe(L, index2);
  return a && b && lessThan(L, *a, *b);
}

double lua_tonumber(lua_State* L, int index) {
  Value* v = maybe(L, index);
  return v && toNumber(L, v) ? v->number : 0;
}

// A number is turned into a string in its slot. The returned pointer belongs to that string, so it
// must not be used once the string can be collected.
const char* lua_tostring(lua_State* L, int index) {
  Value* v = maybe(L, index);
  return v && toText(L, v) ? v->string->text() : nullptr;
}

size_t lua_strlen(lua_State* L, int index) {
  Value* v = maybe(L, index);
  return v && toText(L, v) ? v->string->length : 0;
}

lua_CFunction lua_tocfunction(lua_State* L, int index) {
  const Value* v = maybe(L, index);
  return v && v->type == kFunction ? v->function->native : nullptr;
}

void* lua_touserdata(lua_State* L, int index) {
  const Value* v = maybe(L, index);
  return v && v->type == kUserdata ? v->userdata->pointer : nullptr;
}

const void* lua_topointer(lua_State* L, int index) {
  const Value* v = maybe(L, index);
  return v && (v->type == kTable || v->type == kFunction) ? v->object : nullptr;
}

void lua_pushnil(lua_State* L) { push(L, Value::nil()); }
void lua_pushnumber(lua_State* L, double n) { push(L, Value::of(n)); }

void lua_pushlstring(lua_State* L, const char* text, size_t length) {
  if (L->used + length >= L->threshold) {  // the text may belong to a value that is no longer on the stack
    const std::string copy(text, length);
    collectIfDue(L);
    push(L, Value::of(newString(L, copy)));
    return;
  }
  // One step per 64 bytes: 200 bytes cost 3 steps, and up to 64 cost none.
  if (length > 64) work(L, length >> 6);
  push(L, Value::of(newString(L, text, length)));
}

void lua_pushstring(lua_State* L, const char* text) {
  if (text) {
    lua_pushlstring(L, text, std::strlen(text));
  } else {
    lua_pushnil(L);
  }
}

// The collection and the allocation both come before the upvalues are popped, because the stack
// still has to keep them alive.
void lua_pushcclosure(lua_State* L, lua_CFunction native, int upvalues) {
  collectIfDue(L);
  Function* f = newFunction(L, upvalues);
  f->native = native;
  L->top -= upvalues;
  std::copy(L->top, L->top + upvalues, f->upvalues());
  push(L, Value::of(f));
}

// Looks for a userdata with this pointer and a fitting tag before it makes one, so pushing a
// pointer twice gives the same object. LUA_ANYTAG fits whatever tag the object has.
void lua_pushusertag(lua_State* L, void* pointer, int tag) {
  if (tag != LUA_ANYTAG && tag != 0 && (tag < kPredefinedTags || tag >= static_cast<int>(L->tags.size())))
    failf(L, "invalid tag for a userdata (%d)", tag);
  const auto range = L->userdata.equal_range(pointer);
  for (auto it = range.first; it != range.second; ++it) {
    if (tag != LUA_ANYTAG && it->second->tag != tag) continue;
    push(L, Value::of(it->second, kUserdata));
    return;
  }
  collectIfDue(L);
  // LUA_ANYTAG is negative, so a new object gets tag 0 for it.
  push(L, Value::of(newUserdata(L, pointer, 0, std::max(tag, 0)), kUserdata));
}

void* lua_newuserdata(lua_State* L, size_t size) {
  collectIfDue(L);
  // Size 0 still asks for one byte.
  Userdata* u = newUserdata(L, nullptr, std::max<size_t>(size, 1), 0);
  push(L, Value::of(u, kUserdata));
  return u->pointer;
}

// The name goes on the stack first, which keeps it alive during the lookup. The result then
// overwrites it in the same slot.
void lua_getglobal(lua_State* L, const char* name) {
  Value* result = L->top;
  push(L, Value::of(newString(L, name)));
  getGlobal(L, result->string, result);
}

void lua_setglobal(lua_State* L, const char* name) {
  push(L, Value::of(newString(L, name)));
  // The name now lies above the value that the caller pushed, and both are popped after the
  // assignment.
  setGlobal(L, L->top[-1].string, L->top[-2]);
  L->top -= 2;
}

void lua_gettable(lua_State* L, int index) { getTable(L, at(L, index), L->top[-1], L->top - 1); }

void lua_settable(lua_State* L, int index) {
  setTable(L, at(L, index), L->top[-2], L->top[-1]);
  L->top -= 2;
}

void lua_rawget(lua_State* L, int index) { L->top[-1] = *tableAt(L, index)->find(L->top[-1]); }

void lua_rawset(lua_State* L, int index) {
  if (L->top[-2].isNil()) fail(L, "table index is nil");
  tableAt(L, index)->set(L, L->top[-2], L->top[-1]);
  L->top -= 2;
}

void lua_rawgeti(lua_State* L, int index, int n) {
  // Looked up before the push, because a negative index counts from the top, which the push moves.
  const Value v = *tableAt(L, index)->find(static_cast<double>(n));
  push(L, v);
}

void lua_rawseti(lua_State* L, int index, int n) {
  tableAt(L, index)->set(L, static_cast<double>(n), L->top[-1]);
  --L->top;
}

void lua_getglobals(lua_State* L) { push(L, Value::of(L->globals)); }

void lua_setglobals(lua_State* L) {
  if (L->top[-1].type != kTable) fail(L, "table expected");
  L->globals = (--L->top)->table;
}

void lua_newtable(lua_State* L) {
  collectIfDue(L);
  push(L, Value::of(newTable(L, 0)));
}

// Replaces the key on top by the next key and its value. At the end the key is popped, nothing is
// pushed and the result is 0.
int lua_next(lua_State* L, int index) {
  const Table* t = tableAt(L, index);
  Value pair[2];
  const int found = t->pairAfter(L->top[-1], pair);
  if (found < 0) fail(L, "invalid key for `next'");
  --L->top;
  if (!found) {
    // Charged once, at the end of a traversal: one step per 8 slots.
    work(L, t->slots() >> 3);
    return 0;
  }
  push(L, pair[0]);
  push(L, pair[1]);
  return 1;
}

int lua_getn(lua_State* L, int index) {
  const Table* t = tableAt(L, index);
  // A number in field "n" takes precedence over the length that the table works out itself.
  const Value n = *t->find(newString(L, "n"));
  if (n.type != kNumber) work(L, t->slots() >> 3);
  const double length = n.type == kNumber ? n.number : t->length();
  // Fractions are cut off and large values clamped: 2.9 gives 2, 3e9 gives 2147483647, -3e9 gives
  // 0. NaN fails both comparisons and gives 0 too.
  return std::fabs(length) < 2147483647.0 ? static_cast<int>(length) : length > 0 ? 2147483647 : 0;
}

// Pops the value even if it is nil, which takes up no entry. The number released last is handed
// out first.
int lua_ref(lua_State* L, int lock) {
  const Value v = *--L->top;
  if (v.isNil()) return LUA_REFNIL;
  const Reference reference{v, lock ? Reference::kHeld : Reference::kWeak};
  if (L->freeReferences.empty()) {
    L->references.push_back(reference);
    return static_cast<int>(L->references.size()) - 1;
  }
  const int ref = L->freeReferences.back();
  L->freeReferences.pop_back();
  L->references[ref] = reference;
  return ref;
}

int lua_getref(lua_State* L, int ref) {
  if (ref == LUA_REFNIL) {
    lua_pushnil(L);
    return 1;
  }
  if (ref < 0 || static_cast<size_t>(ref) >= L->references.size()) return 0;
  const Reference& r = L->references[ref];
  if (r.state == Reference::kFree) return 0;
  push(L, r.value);
  return 1;
}

void lua_unref(lua_State* L, int ref) {
  if (ref <= 0 || static_cast<size_t>(ref) >= L->references.size()) return;
  // A second release must not put the number on the free list again, or two later values would
  // share one entry.
  if (L->references[ref].state == Reference::kFree) return;
  L->references[ref] = {Value::nil(), Reference::kFree};
  L->freeReferences.push_back(ref);
}

void lua_concat(lua_State* L, int count) { concat(L, count); }

int lua_getgcthreshold(lua_State* L) { return kilobytes(L->threshold); }
int lua_getgccount(lua_State* L) { return kilobytes(L->used); }

// The size is in kilobytes. Negative sizes count as 0, which makes a collection due at once, and
// the memory limit caps large ones.
void lua_setgcthreshold(lua_State* L, int size) {
  L->threshold = std::min(static_cast<size_t>(std::max(size, 0)) << 10, L->memoryLimit);
  collectIfDue(L);
}

}  // extern "C"
