#pragma once
// The interpreter state, and the internal functions that the source files share.
#include <array>
#include <chrono>
#include <limits>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "lua4/Objects.h"
#include "lua4/Table.h"

namespace lua4 {

// Events of tag methods.
enum Event : int {
  kGetTable,
  kSetTable,
  kIndex,
  kGetGlobal,
  kSetGlobal,
  kAdd,
  kSub,
  kMul,
  kDiv,
  kPow,
  kUnm,
  kLt,
  kConcat,
  kGc,
  kCall,
  kEventCount
};

// A call frame.
struct Frame {
  Value* function;
  const Instruction* pc;  // next instruction of a script function; null in a C function
  int line;               // line hook: last line reported, -1: none; hooks off: -2
  int lastPc;
};

struct Reference {
  Value value;
  enum : uint8_t { kHeld, kWeak, kFree } state;
};

// Thrown to unwind to the innermost protected call, after the error message has been delivered.
struct Failure {
  int code;
};

using Events = std::array<Function*, kEventCount>;

// The remaining budget of the current run of a restricted state.
struct Allowance {
  int64_t steps;
  std::chrono::steady_clock::time_point deadline;
  bool stopped;  // the limit error has been raised
};

}  // namespace lua4

struct lua_State {
  lua4::Value* top = nullptr;   // first free slot
  lua4::Value* base = nullptr;  // first slot of the running C function
  lua4::Value* limit = nullptr;
  lua4::Frame* frame = nullptr;  // innermost; frames[0] is the host
  bool restricted = false;

  lua4::Table* globals = nullptr;
  std::vector<lua4::Events> tags;
  bool globalEvents = false;  // some tag has a `getglobal` or `setglobal` method
  bool plainTables = true;    // tag 4 has no `index` method

  lua4::Value* stack = nullptr;
  lua4::Frame* frames = nullptr;
  int nativeDepth = 0;     // nested calls on the C++ stack
  int protectedCalls = 0;  // 0: an error ends the program
  bool inHandler = false;
  bool inHook = false;
  bool overflowed = false;  // the reserve for error handlers is in use
  lua_Hook callHook = nullptr, lineHook = nullptr;

  // --- restricted states only
  lua_Limits limits{};
  lua4::Allowance allowance{};
  bool textOnly = false;

  // --- memory
  size_t used = 0, threshold = 0;
  size_t memoryLimit = std::numeric_limits<size_t>::max();
  int fileTag = 0;  // the tag of open files; fileTag + 1 marks closed files
  int collectorPaused = 0;
  lua4::Object* objects = nullptr;
  std::vector<lua4::String*> strings;  // hash buckets; the size is a power of two
  size_t stringCount = 0;
  std::unordered_multimap<void*, lua4::Userdata*> userdata;
  std::vector<lua4::Reference> references;
  std::vector<int> freeReferences;
  std::vector<lua4::Value> anchors;  // values that C code temporarily protects from collection
};

namespace lua4 {

constexpr int kNativeLimit = 180;  // nested calls between C and scripts
constexpr int kReserve = 300;      // stack slots left for an error handler after an overflow

// --- Memory.cpp
void countMemory(lua_State*, size_t);  // fails above the limit
void* allocate(lua_State*, size_t);
void release(lua_State*, void*, size_t);
void collect(lua_State*);
inline void collectIfDue(lua_State* L) {
  if (L->used >= L->threshold && !L->collectorPaused) collect(L);
}
String* newString(lua_State*, const char*, size_t);
inline String* newString(lua_State* L, std::string_view s) { return newString(L, s.data(), s.size()); }
// Builds a string in place: reserve, fill `text()`, then finish, which may return an existing equal string.
String* reserveString(lua_State*, size_t length);
String* finishString(lua_State*, String*);
Table* newTable(lua_State*, int expected);
Function* newFunction(lua_State*, int upvalues);
Prototype* newPrototype(lua_State*);
void countPrototype(lua_State*, Prototype*);
Userdata* newUserdata(lua_State*, void* pointer, size_t size, int tag);
void destroyAll(lua_State*);

struct CollectorPause {
  explicit CollectorPause(lua_State* state) : L(state) { ++L->collectorPaused; }
  ~CollectorPause() { --L->collectorPaused; }
  CollectorPause(const CollectorPause&) = delete;
  lua_State* L;
};

// --- Calls.cpp
// Calls the function at `function` with the values above it as arguments; its results replace them. Leaves
// `wanted` results, or with LUA_MULTRET all of them, up to L->top.
void call(lua_State*, Value* function, int wanted);
void callNative(lua_State*, Value* function, int wanted);
void enterFrame(lua_State*, Value* function);  // a script function; checks the stack, arranges the arguments
// For a non-function: inserts its `function` tag method below it.
bool makeCallable(lua_State*, Value* function);
void moveResults(lua_State*, Value* to, const Value* from, int count, int wanted);
[[noreturn]] void fail(lua_State*, const char* message);  // null: no message
[[noreturn]] void failf(lua_State*, const char* format, ...) __attribute__((format(printf, 2, 3)));
[[noreturn]] void failCode(lua_State*, int code);  // no message
void deliverMessage(lua_State*, const char* message);
void reserveStack(lua_State*, int slots);  // fails with "stack overflow"
void callHook(lua_State*, const char* event, int line);
template <class Work>
int protect(lua_State*, Work);

// --- Restricted.cpp
void startRun(lua_State*);
void spend(lua_State*, size_t steps);
// Raises an error when a restricted script has run too long. One step is a loop iteration, a call, or 64
// bytes or 8 items of a longer operation.
inline void work(lua_State* L, size_t steps = 1) {
  if (L->restricted) spend(L, steps);
}

// --- Machine.cpp
void run(lua_State*);  // runs the innermost frame to its end; results span from its function slot to L->top

// --- Operators.cpp: the general case, with tag methods
void getTable(lua_State*, const Value* table, const Value& key, Value* result);
void setTable(lua_State*, const Value* table, const Value& key, const Value& value);
void getGlobal(lua_State*, String* name, Value* result);
void setGlobal(lua_State*, String* name, const Value& value);
void arithmetic(lua_State*, Event, Value* a, const Value* b, Value* result);
void concat(lua_State*, int count);  // concatenates the top `count` values
bool lessThan(lua_State*, const Value& a, const Value& b, bool swapped = false);
bool textToNumber(lua_State*, const char*, size_t length, double*);
bool toNumber(lua_State*, Value*);  // converts a numeric text in place
bool toText(lua_State*, Value*);
size_t writeNumber(double, char (&text)[32]);
inline int tagOf(const Value& v) {
  return v.type == kTable ? v.table->tag : v.type == kUserdata ? v.userdata->tag : v.type;
}

// --- Debug.cpp
extern const char* const kTypeNames[];
extern const char* const kEventNames[];  // by Event
[[noreturn]] void failType(lua_State*, const Value* culprit, const char* action);
int lineOf(const lua_State*, const Frame*);
int pcOf(const Frame*);  // the index of the current instruction
std::string chunkName(const char* source, size_t width);

// --- Parser.cpp, ChunkReader.cpp, Verifier.cpp
Prototype* parse(lua_State*, const char* text, size_t size, String* source);
Prototype* readChunk(lua_State*, const char* bytes, size_t size, const char* name);
// The stack height before each instruction, or -1 for unreachable ones. No result if the code could access
// anything outside its stack, constants or instructions.
constexpr int16_t kUnreached = -1;
bool stackHeights(const Prototype&, std::vector<int16_t>* heights, int* most);

template <class Work>
int protect(lua_State* L, Work body) {
  struct Restore {
    lua_State* L;
    Value* base = L->base;
    ptrdiff_t frame = L->frame - L->frames;
    int nativeDepth = L->nativeDepth;
    int paused = L->collectorPaused;
    bool inHandler = L->inHandler, inHook = L->inHook, overflowed = L->overflowed;
    Value* limit = L->limit;
    ~Restore() {
      --L->protectedCalls;
      L->base = base;
      L->frame = L->frames + frame;
      L->nativeDepth = nativeDepth;
      L->collectorPaused = paused;
      L->inHandler = inHandler;
      L->inHook = inHook;
      L->overflowed = overflowed;
      L->limit = limit;
    }
  } restore{L};
  if (L->protectedCalls++ == 0 && L->restricted) startRun(L);
  L->inHandler = false;
  try {
    body();
    return 0;
  } catch (const Failure& failure) {
    return failure.code;
  } catch (const std::bad_alloc&) {
    return LUA_ERRMEM;
  }
}

}  // namespace lua4
