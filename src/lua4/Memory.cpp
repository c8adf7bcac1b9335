// A state's memory: interned strings and a mark-and-sweep collector. It runs only in collectIfDue, where
// every live value is on the stack or in an anchor.
#include <algorithm>
#include <climits>
#include <cstdlib>
#include <new>

#include "lua4/State.h"

namespace lua4 {
namespace {

// Allocates and frees a state's objects and keeps the byte count that decides when to collect.
// Strings hang in the hash chains of L->strings, other objects in the single list L->objects. A
// collection marks from the roots, rescues userdata that need a finalizer, clears dead weak
// references, sweeps both structures and only then calls the finalizers. Plain allocation does not
// collect; the functions for large strings and userdata do so before they allocate. Each size
// added to L->used must be subtracted again when the object goes.
constexpr size_t kFirstStrings = 64;
constexpr size_t kLongText = 32;  // String::hash covers all bytes of shorter strings

uint32_t hashOf(const char* text, size_t length) {
  uint32_t hash = static_cast<uint32_t>(length);
  // Below 64 bytes the step is 1 and every byte counts. For 100 bytes it is 3, so the loop runs 33
  // times and, since text moves one byte each time, reads only the first 33 bytes.
  const size_t step = (length >> 5) | 1;
  for (size_t rest = length; rest >= step; rest -= step)
    hash ^= (hash << 5) + (hash >> 2) + static_cast<uint8_t>(*text++);
  return hash;
}

// Long strings often have a common prefix, so their ends are hashed too.
uint32_t chainHash(const char* text, size_t length, uint32_t hash) {
  if (length < kLongText) return hash;
  // The last 16 bytes are mixed in; the length test above keeps length - 16 from wrapping. The
  // result only selects a chain, and String::hash stays as it was.
  for (size_t i = length - 16; i < length; ++i) hash = (hash ^ static_cast<uint8_t>(text[i])) * 16777619u;
  return hash ^ (hash >> 15);
}

size_t sizeOf(const String* s) { return sizeof(String) + s->length + 1; }

String*& chainOf(lua_State* L, const char* text, size_t length, uint32_t hash) {
  // The mask works as a remainder only for a power of two, which doubling from kFirstStrings
  // preserves. The vector must not be empty, so callers run the growth check first.
  return L->strings[chainHash(text, length, hash) & (L->strings.size() - 1)];
}

void growStrings(lua_State* L) {
  std::vector<String*> old(std::max(kFirstStrings, L->strings.size() * 2));
  // After the swap, chainOf already sees the larger vector, while old holds the chains to be
  // moved.
  old.swap(L->strings);
  for (String* s : old) {
    while (s) {
      // The link is read first because the string is about to be relinked into its new chain.
      String* next = static_cast<String*>(s->next);
      String*& chain = chainOf(L, s->text(), s->length, s->hash);
      s->next = chain;
      chain = s;
      s = next;
    }
  }
}

void checkLength(lua_State* L, size_t length) {
  // The limit keeps a length within int and within the 32-bit length field, with room for the NUL.
  if (length > INT_MAX / 2) fail(L, "string size overflow");
}

// Call before a large allocation: collects if it would not fit otherwise.
void collectIfNeededFor(lua_State* L, size_t size) {
  // Anything the caller still needs must be reachable from the roots here, since this may free the
  // rest.
  if (L->used + size >= L->threshold && !L->collectorPaused) collect(L);
}

template <class T>
T* newObject(lua_State* L, size_t size, Type type) {
  // The size must equal what destroy() later releases for this type, or L->used drifts. The object
  // is linked at once, so the caller has to fill in its fields before a collection can see it.
  T* object = static_cast<T*>(allocate(L, size));
  object->type = static_cast<uint8_t>(type);
  object->marked = false;
  object->next = L->objects;
  L->objects = object;
  return object;
}

// --- marking

struct Marker {
  // Heads of three lists of objects that are marked but not yet followed. They are linked through
  // the objects' own gray fields, so marking needs neither recursion nor extra memory, however
  // deep the data.
  Table* tables = nullptr;
  Function* functions = nullptr;
  Prototype* prototypes = nullptr;

  template <class T>
  void push(T* object, T*& list) {
    // An object is marked when queued, not when followed, so cycles and shared objects enter a
    // list only once.
    if (object->marked) return;
    object->marked = true;
    object->gray = list;
    list = object;
  }
  void mark(String* s) {
    // Names can be null in stripped chunks. Strings refer to nothing else, so the mark is enough.
    if (s) s->marked = true;
  }
  void mark(const Value& v) {
    switch (v.type) {
      case kString: v.string->marked = true; break;
      case kUserdata: v.userdata->marked = true; break;
      case kTable: push(v.table, tables); break;
      case kFunction: push(v.function, functions); break;
      default: break;
    }
  }
  void mark(Prototype* p) { push(p, prototypes); }

  void follow() {
    while (tables || functions || prototypes) {
      if (Table* t = tables) {
        // The object leaves the list before its contents are marked, because marking them can put
        // new entries at the head.
        tables = t->gray;
        t->each([this](const Value& key, const Value& value) {
          mark(key);
          mark(value);
        });
      } else if (Function* f = functions) {
        functions = f->gray;
        if (f->prototype) mark(f->prototype);
        for (int i = 0; i < f->upvalueCount; ++i) mark(f->upvalues()[i]);
      } else {
        Prototype* p = prototypes;
        prototypes = p->gray;
        mark(p->source);
        for (String* s : p->strings) mark(s);
        for (const LocalVariable& local : p->locals) mark(local.name);
        for (Prototype* inner : p->functions) mark(inner);
      }
    }
  }
};

void markAll(lua_State* L) {
  Marker marker;
  // Slots from top upwards are not roots, so a value held only there does not survive.
  for (const Value* v = L->stack; v < L->top; ++v) marker.mark(*v);
  for (const Value& v : L->anchors) marker.mark(v);
  if (L->globals) marker.mark(Value::of(L->globals));
  for (const Events& events : L->tags)
    for (Function* f : events)
      if (f) marker.mark(Value::of(f));
  // Only held references keep their value alive; weak ones are handled by clearWeakReferences()
  // after marking.
  for (const Reference& r : L->references)
    if (r.state == Reference::kHeld) marker.mark(r.value);
  marker.follow();
}

// Meaningful only between marking and sweeping, because sweep() resets the marks of the survivors.
bool isDead(const Value& v) {
  switch (v.type) {
    case kString:
    case kUserdata:
    case kTable:
    case kFunction: return !v.object->marked;
    default: return false;
  }
}

void clearWeakReferences(lua_State* L) {
  for (size_t i = 0; i < L->references.size(); ++i) {
    Reference& r = L->references[i];
    if (r.state == Reference::kWeak && isDead(r.value)) {
      r = {Value::nil(), Reference::kFree};
      L->freeReferences.push_back(static_cast<int>(i));
    }
  }
}

void forget(lua_State* L, Userdata* u) {
  // Several userdata may share one pointer, for example with different tags, so the entry is
  // matched by the object itself.
  const auto range = L->userdata.equal_range(u->pointer);
  for (auto it = range.first; it != range.second; ++it) {
    if (it->second == u) {
      L->userdata.erase(it);
      return;
    }
  }
}

Function* finalizerOf(lua_State* L, const Userdata* u) {
  return static_cast<size_t>(u->tag) < L->tags.size() ? L->tags[u->tag][kGc] : nullptr;
}

// Unreachable userdata whose tag has a `gc` method stay alive until it has been called.
std::vector<Userdata*> takeFinalizable(lua_State* L, bool all) {
  std::vector<Userdata*> found;
  for (auto it = L->userdata.begin(); it != L->userdata.end();) {
    Userdata* u = it->second;
    // With all set, as at shutdown, even reachable userdata are taken, but still only those with a
    // finalizer.
    if ((u->marked && !all) || !finalizerOf(L, u)) {
      ++it;
      continue;
    }
    u->finalized = true;
    // The mark carries the object through the coming sweep. As it also leaves L->userdata, it is
    // not found again: its finalizer runs once, and a later collection can free it.
    u->marked = true;
    found.push_back(u);
    it = L->userdata.erase(it);
  }
  return found;
}

void destroy(lua_State* L, Object* o) {
  switch (o->type) {
    case kUserdata: {
      Userdata* u = static_cast<Userdata*>(o);
      // Finalized userdata have already been removed from the map.
      if (!u->finalized) forget(L, u);
      release(L, u, sizeof(Userdata) + (u->owned ? u->size : 0));
      break;
    }
    case kTable:
      static_cast<Table*>(o)->destroy(L);
      release(L, o, sizeof(Table));
      break;
    case kFunction:
      release(L, o, sizeof(Function) + sizeof(Value) * static_cast<Function*>(o)->upvalueCount);
      break;
    case kPrototype: {
      Prototype* p = static_cast<Prototype*>(o);
      // Prototypes come from new, not allocate(), so only their counted bytes are subtracted. That
      // is 0 if countPrototype() was never completed.
      L->used -= p->counted;
      delete p;
      break;
    }
    default: break;
  }
}

void sweep(lua_State* L) {
  for (String*& chain : L->strings) {
    // Points at the link that leads to the current object, so unlinking needs no separate
    // predecessor. After a removal it stays put, since the link already holds the next object.
    Object** at = reinterpret_cast<Object**>(&chain);
    while (Object* s = *at) {
      if (s->marked) {
        s->marked = false;
        at = &s->next;
      } else {
        *at = s->next;
        --L->stringCount;
        release(L, s, sizeOf(static_cast<String*>(s)));
      }
    }
  }
  Object** at = &L->objects;
  while (Object* o = *at) {
    if (o->marked) {
      o->marked = false;
      at = &o->next;
    } else {
      *at = o->next;
      destroy(L, o);
    }
  }
}

void callFinalizer(lua_State* L, Function* f, const Value& argument) {
  // Top is restored below, so a finalizer leaves nothing on the stack of the code that happened to
  // trigger the collection.
  Value* start = L->top;
  protect(L, [&] {
    reserveStack(L, 2);
    *L->top++ = Value::of(f);
    *L->top++ = argument;
    call(L, start, 0);
  });
  L->top = start;
}

void finalize(lua_State* L, const std::vector<Userdata*>& dead) {
  if (dead.empty() && !L->tags[kNil][kGc]) return;
  const CollectorPause pause(L);
  const size_t anchored = L->anchors.size();
  // All are anchored before the first call, because these objects may be reachable from nowhere
  // else while the finalizers run.
  for (Userdata* u : dead) L->anchors.push_back(Value::of(u, kUserdata));
  for (Userdata* u : dead)
    if (Function* f = finalizerOf(L, u)) callFinalizer(L, f, Value::of(u, kUserdata));
  L->anchors.resize(anchored);
  // The `gc` method of nil is called last, with nil, even when no userdata died.
  if (Function* f = L->tags[kNil][kGc]) callFinalizer(L, f, Value::nil());
}

}  // namespace

// The limit applies to scripts only: values that the host pushes must not end the program.
void countMemory(lua_State* L, size_t size) {
  // The test comes before the addition, so a refused request leaves the count unchanged.
  if (L->used + size > L->memoryLimit && L->protectedCalls > 0) failCode(L, LUA_ERRMEM);
  L->used += size;
}

void* allocate(lua_State* L, size_t size) {
  countMemory(L, size);
  if (void* memory = std::malloc(size)) return memory;
  // Takes back the bytes counted above, since no memory was obtained for them.
  L->used -= size;
  failCode(L, LUA_ERRMEM);
}

void release(lua_State* L, void* memory, size_t size) {
  if (!memory) return;
  L->used -= size;
  std::free(memory);
}

void collect(lua_State* L) {
  work(L, L->used >> 8);
  markAll(L);
  // Must follow marking and precede the weak references: userdata rescued here count as alive, so
  // weak references to them last through this collection.
  const std::vector<Userdata*> dead = takeFinalizable(L, false);
  clearWeakReferences(L);
  sweep(L);
  // Collect well before the limit, or a script would fail while its memory is mostly garbage.
  L->threshold = std::min(L->used * 2, L->used / 2 + L->memoryLimit / 2);
  // Finalizers run script code that may allocate, so they wait until the lists are swept and the
  // threshold is set.
  finalize(L, dead);
}

void destroyAll(lua_State* L) {
  // Finalizers come first, while every object they might use still exists.
  finalize(L, takeFinalizable(L, true));
  while (Object* o = L->objects) {
    L->objects = o->next;
    destroy(L, o);
  }
  for (String* s : L->strings) {
    while (s) {
      Object* next = s->next;
      release(L, s, sizeOf(s));
      s = static_cast<String*>(next);
    }
  }
}

String* newString(lua_State* L, const char* text, size_t length) {
  const uint32_t hash = hashOf(text, length);
  // Growth must come before chain is taken, as that is a reference into the vector being replaced.
  if (L->stringCount >= L->strings.size()) growStrings(L);
  String*& chain = chainOf(L, text, length, hash);
  for (Object* o = chain; o; o = o->next) {
    String* s = static_cast<String*>(o);
    // Returning the existing string is what lets equal() compare strings by address.
    if (s->hash == hash && s->length == length && std::memcmp(s->text(), text, length) == 0) return s;
  }
  checkLength(L, length);
  String* s = static_cast<String*>(allocate(L, sizeof(String) + length + 1));
  s->type = kString;
  s->marked = false;
  s->hash = hash;
  s->length = static_cast<uint32_t>(length);
  std::memcpy(s->text(), text, length);
  s->text()[length] = '\0';
  s->next = chain;
  chain = s;
  ++L->stringCount;
  return s;
}

// Returns a string with unset text that is in no chain yet, so the collector cannot free it. The
// caller fills exactly length bytes and hands it to finishString(), with nothing in between that
// can fail.
String* reserveString(lua_State* L, size_t length) {
  checkLength(L, length);
  collectIfNeededFor(L, length);
  if (length <= L->memoryLimit) work(L, length >> 6);  // otherwise the memory limit fails first
  String* s = static_cast<String*>(allocate(L, sizeof(String) + length + 1));
  s->type = kString;
  s->marked = false;
  s->length = static_cast<uint32_t>(length);
  s->text()[length] = '\0';
  return s;
}

String* finishString(lua_State* L, String* s) {
  s->hash = hashOf(s->text(), s->length);
  if (L->stringCount >= L->strings.size()) growStrings(L);
  String*& chain = chainOf(L, s->text(), s->length, s->hash);
  for (Object* o = chain; o; o = o->next) {
    String* old = static_cast<String*>(o);
    if (old->hash == s->hash && old->length == s->length &&
        std::memcmp(old->text(), s->text(), s->length) == 0) {
      // An equal string already exists, so the new one is freed. Callers must go on with the
      // returned pointer, not with s.
      release(L, s, sizeOf(s));
      return old;
    }
  }
  s->next = chain;
  chain = s;
  ++L->stringCount;
  return s;
}

Table* newTable(lua_State* L, int expected) {
  Table* t = newObject<Table>(L, sizeof(Table), kTable);
  t->init(expected);
  return t;
}

Function* newFunction(lua_State* L, int upvalues) {
  Function* f = newObject<Function>(L, sizeof(Function) + sizeof(Value) * upvalues, kFunction);
  f->native = nullptr;
  f->prototype = nullptr;
  f->upvalueCount = upvalues;
  // The collector reads every upvalue, so none may be left unset.
  for (int i = 0; i < upvalues; ++i) f->upvalues()[i] = Value::nil();
  return f;
}

Prototype* newPrototype(lua_State* L) {
  // Its vectors need a constructor and destructor, hence new. The bytes are not counted until
  // countPrototype() is called on the filled prototype.
  Prototype* p = new Prototype{};
  p->type = kPrototype;
  p->next = L->objects;
  L->objects = p;
  return p;
}

void countPrototype(lua_State* L, Prototype* p) {
  const size_t size = sizeof(Prototype) + p->code.size() * sizeof(Instruction) +
                      p->strings.size() * sizeof(String*) + p->numbers.size() * sizeof(double) +
                      p->functions.size() * sizeof(Prototype*) + p->lines.size() * sizeof(int) +
                      p->locals.size() * sizeof(LocalVariable);
  countMemory(L, size);
  // Stored only after countMemory() succeeds, so destroy() never subtracts bytes that were not
  // added.
  p->counted = size;
}

Userdata* newUserdata(lua_State* L, void* pointer, size_t size, int tag) {
  collectIfNeededFor(L, size);
  // Only a null pointer with a nonzero size gets a block of its own, placed right after the
  // record. A given pointer is stored as it is, and its size is recorded but not counted.
  const bool owned = !pointer && size;
  Userdata* u = newObject<Userdata>(L, sizeof(Userdata) + (owned ? size : 0), kUserdata);
  u->owned = owned;
  u->finalized = false;
  u->tag = tag;
  u->size = size;
  u->pointer = owned ? u + 1 : pointer;
  L->userdata.emplace(u->pointer, u);
  return u;
}

}  // namespace lua4
