// The C interface: loading and running code, tags.
#include <cstdio>
#include <iterator>
#include <memory>
#include <string>

#include "lua4/State.h"

using namespace lua4;

namespace {

// The first byte alone decides whether a chunk is read as precompiled code or parsed as source
// text.
constexpr char kPrecompiled = '\033';

// Predefined tags whose method can be set, as digits; in the order of Event.
constexpr const char* kAllowed[] = {"01235", "01235", "14",   "1",    "15",   "0145", "0145", "0145",
                                    "0145",  "01245", "0145", "0145", "0145", "1",    "01234"};
// The table is indexed by event, so a new event needs an entry here as well.
static_assert(std::size(kAllowed) == kEventCount);
constexpr int kPredefinedTags = 6;

// Tags made by lua_newtag() accept any event. For a predefined tag its digit is looked up: "14"
// allows tags 1 and 4 only. The tag must have been checked before, as a negative one gives no
// digit.
bool isAllowed(int event, int tag) {
  return tag >= kPredefinedTags || std::strchr(kAllowed[event], '0' + tag);
}

int eventNamed(lua_State* L, const char* name) {
  for (int e = 0; e < kEventCount; ++e)
    if (std::strcmp(kEventNames[e], name) == 0) return e;
  // These names get a message of their own, so that a script using them learns more than that the
  // name is unknown.
  for (const char* old : {"le", "gt", "ge"})
    if (std::strcmp(old, name) == 0) failf(L, "event `%s' is deprecated", name);
  failf(L, "`%s' is not a valid event name", name);
}

void checkTag(lua_State* L, int tag) {
  if (tag < 0 || tag >= static_cast<int>(L->tags.size())) failf(L, "%d is not a valid tag", tag);
}

// Updates the flags that the virtual machine's fast paths rely on.
void noteMethods(lua_State* L) {
  // The default tag of a table is its type number, so this looks at tables that have no tag of
  // their own.
  L->plainTables = !L->tags[kTable][kIndex];
  L->globalEvents = false;
  // Computed again over all tags, since removing one method doesn't tell whether another tag still
  // has one.
  for (const Events& events : L->tags) L->globalEvents |= events[kGetGlobal] || events[kSetGlobal];
}

void compile(lua_State* L, const char* bytes, size_t size, const char* name) {
  // While compiling, the new objects are held only by local variables, where a collection wouldn't
  // find them. The pause lasts until the function is on the stack.
  const CollectorPause pause(L);
  const bool precompiled = size > 0 && bytes[0] == kPrecompiled;
  // Refused before readChunk() sees any of the bytes.
  if (precompiled && L->textOnly) {
    deliverMessage(L, "precompiled code is not accepted here");
    failCode(L, LUA_ERRSYNTAX);
  }
  reserveStack(L, 1);
  Prototype* p = precompiled ? readChunk(L, bytes, size, name) : parse(L, bytes, size, newString(L, name));
  Function* f = newFunction(L, 0);
  f->prototype = p;
  *L->top++ = Value::of(f);
}

bool readAll(const char* name, std::string* bytes) {
  // Holds only a file opened here. For a null name it stays empty, so stdin is read but not
  // closed.
  const std::unique_ptr<FILE, int (*)(FILE*)> opened(name ? std::fopen(name, "rb") : nullptr,
                                                     [](FILE* f) { return f ? std::fclose(f) : 0; });
  FILE* file = name ? opened.get() : stdin;
  if (!file) return false;
  char part[BUFSIZ];
  while (const size_t count = std::fread(part, 1, sizeof(part), file)) bytes->append(part, count);
  // fread() returns 0 at the end of the file and on an error alike, so the two are told apart
  // here.
  return !std::ferror(file);
}

}  // namespace

extern "C" {

int lua_compilebuffer(lua_State* L, const char* bytes, size_t size, const char* name) {
  Value* const top = L->top;
  const int status = protect(L, [&] { compile(L, bytes, size, name ? name : "?"); });
  // After an error the stack is as the caller left it; on success there is one function more.
  if (status) L->top = top;
  // Makes up for a collection that fell due during the pause in compile(). The function is on the
  // stack by now.
  collectIfDue(L);
  return status;
}

int lua_execute(lua_State* L) { return lua_call(L, 0, LUA_MULTRET); }

int lua_call(lua_State* L, int arguments, int results) {
  // The function lies just below its arguments. On failure the top goes back to it, which removes
  // both and whatever the call had added.
  Value* const function = L->top - arguments - 1;
  const int status = protect(L, [&] { call(L, function, results); });
  if (status) L->top = function;
  if (status == LUA_ERRMEM) collect(L);  // or the next call would run out of memory too
  return status;
}

// Has no protect() of its own, so an error goes on to the protected call around it.
void lua_rawcall(lua_State* L, int arguments, int results) { call(L, L->top - arguments - 1, results); }

int lua_dobuffer(lua_State* L, const char* bytes, size_t size, const char* name) {
  const int status = lua_compilebuffer(L, bytes, size, name);
  return status ? status : lua_execute(L);
}

// The text serves as its own chunk name.
int lua_dostring(lua_State* L, const char* text) { return lua_dobuffer(L, text, std::strlen(text), text); }

int lua_dofile(lua_State* L, const char* name) {
  std::string bytes;
  if (!readAll(name, &bytes)) return LUA_ERRFILE;
  // The `@` marks the name as that of a file, where lua_dostring() passes source text.
  const std::string chunk = std::string("@") + (name ? name : "(stdin)");
  return lua_dobuffer(L, bytes.data(), bytes.size(), chunk.c_str());
}

void lua_error(lua_State* L, const char* message) { fail(L, message); }

int lua_newtag(lua_State* L) {
  // Counted before the list grows, so an error here leaves the tags unchanged.
  countMemory(L, sizeof(Events));
  L->tags.emplace_back();
  return static_cast<int>(L->tags.size()) - 1;
}

void lua_settag(lua_State* L, int tag) {
  // Predefined tags can't be given to a value, so a value can't pass for one of another type.
  if (tag < kPredefinedTags || tag >= static_cast<int>(L->tags.size()))
    failf(L, "tag %d was not created by `newtag'", tag);
  // The value stays on the stack; only its tag changes.
  const Value& v = L->top[-1];
  if (v.type == kTable) {
    v.table->tag = tag;
  } else if (v.type == kUserdata) {
    v.userdata->tag = tag;
  } else {
    failf(L, "cannot change the tag of a %s", kTypeNames[v.type]);
  }
}

int lua_copytagmethods(lua_State* L, int to, int from) {
  checkTag(L, to);
  checkTag(L, from);
  for (int e = 0; e < kEventCount; ++e)
    if (isAllowed(e, to)) L->tags[to][e] = L->tags[from][e];
  noteMethods(L);
  return to;
}

void lua_gettagmethod(lua_State* L, int tag, const char* name) {
  const int event = eventNamed(L, name);
  checkTag(L, tag);
  // A missing method is pushed as nil, so there is one result in either case.
  Function* f = L->tags[tag][event];
  *L->top++ = f ? Value::of(f) : Value::nil();
}

void lua_settagmethod(lua_State* L, int tag, const char* name) {
  const int event = eventNamed(L, name);
  checkTag(L, tag);
  if (event == kGc && tag == kTable) fail(L, "event `gc' for tables is deprecated");
  // This can fail only for a predefined tag, and those are also type numbers, so kTypeNames[tag]
  // is a valid name.
  if (!isAllowed(event, tag))
    failf(L, "cannot change `%s' tag method for type `%s'%s", name, kTypeNames[tag],
          tag == kTable || tag == kUserdata ? " with default tag" : "");
  // Popped only after the event and the tag have been accepted.
  const Value method = *--L->top;
  if (method.type != kFunction && method.type != kNil) fail(L, "tag method must be a function (or nil)");
  // Nil removes the method, stored as null. The flags must be updated afterwards, as the fast
  // paths would otherwise ignore a new method.
  L->tags[tag][event] = method.type == kFunction ? method.function : nullptr;
  noteMethods(L);
}

}  // extern "C"
