// The slow paths of operators: conversions and tag methods.
#include <cctype>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <initializer_list>

#include "lua4/State.h"

namespace lua4 {
namespace {

// Carries out operators whose operands need conversion or a tag method. Operands are first
// converted where the operator allows it; if that is not enough, a method is looked up by the
// operands' tags and the event. Methods are called through one helper, which pushes the function
// and its arguments, runs it and puts the stack top back. Its result then lies above the top,
// where the collector does not look, so callers must store the returned copy before anything can
// collect. When no method exists, most operators raise a script error.
Value callMethod(lua_State* L, Function* method, std::initializer_list<Value> arguments, int results) {
  work(L);
  Value* start = L->top;
  reserveStack(L, static_cast<int>(arguments.size()) + 1);
  *L->top++ = Value::of(method);
  for (const Value& v : arguments) *L->top++ = v;
  // The host reads a global: a script error must not end the program.
  if (L->restricted && L->protectedCalls == 0) {
    if (lua_call(L, static_cast<int>(arguments.size()), results) != 0) return Value::nil();
  } else {
    call(L, start, results);
  }
  L->top = start;
  return results ? *start : Value::nil();
}

Function* methodFor(lua_State* L, Event event, const Value& a, const Value& b) {
  // The left operand's tag wins over the right one's. The last resort is the row of tag 0, the
  // value of kUserdata; null means that no method is set.
  if (Function* f = L->tags[tagOf(a)][event]) return f;
  if (Function* f = L->tags[tagOf(b)][event]) return f;
  return L->tags[kUserdata][event];
}

Value callOperator(lua_State* L, Function* method, Event event, const Value& a, const Value& b) {
  // The event name goes along as third argument, so one method can serve several operators.
  return callMethod(L, method, {a, b, Value::of(newString(L, kEventNames[event]))}, 1);
}

double compute(Event event, double a, double b) {
  switch (event) {
    case kAdd: return a + b;
    case kSub: return a - b;
    case kMul: return a * b;
    case kDiv: return a / b;
    // Reached for the unary minus, which ignores b.
    default: return -a;
  }
}

bool isText(const Value& v) { return v.type == kString || v.type == kNumber; }

}  // namespace

// Accepts a number with white space around it and nothing else: " 12 " gives 12, while "12x", ""
// and "  " are refused. The text must end in a NUL for strtod, and *number may be written even
// when the result is false.
bool textToNumber(lua_State* L, const char* text, size_t length, double* number) {
  if (length > 64) work(L, length >> 6);
  const char* end = text + length;
  while (text < end && std::isspace(static_cast<unsigned char>(*text))) ++text;
  if (text == end) return false;
  char* stop;
  *number = std::strtod(text, &stop);
  if (stop == text) return false;
  while (stop < end && std::isspace(static_cast<unsigned char>(*stop))) ++stop;
  // Comparing with end also refuses text with a NUL inside, where strtod stops early.
  return stop == end;
}

bool toNumber(lua_State* L, Value* v) {
  if (v->type == kNumber) return true;
  double n;
  // *v is replaced only on success, so a failed conversion leaves the operand intact for a tag
  // method or an error message.
  if (v->type != kString || !textToNumber(L, v->string->text(), v->string->length, &n)) return false;
  *v = Value::of(n);
  return true;
}

size_t writeNumber(double n, char (&text)[32]) {
  // Whole numbers below 1e15 take the quick path below. The negated comparison also sends NaN to
  // snprintf, and the sign test sends negative zero there.
  if (!(std::fabs(n) < 1e15) || n != std::floor(n) || (n == 0 && std::signbit(n)))
    return static_cast<size_t>(std::snprintf(text, sizeof(text), "%.16g", n));
  uint64_t rest = static_cast<uint64_t>(std::fabs(n));
  char* at = text + sizeof(text);
  // Digits are written backwards from the end of the buffer: -120 stores 0, 2, 1 and then the
  // sign, giving length 4. The loop runs at least once, so 0 gives "0". No NUL is added, so
  // callers must use the returned length.
  do {
    *--at = static_cast<char>('0' + rest % 10);
    rest /= 10;
  } while (rest);
  if (n < 0) *--at = '-';
  const size_t length = static_cast<size_t>(text + sizeof(text) - at);
  std::memmove(text, at, length);
  return length;
}

bool toText(lua_State* L, Value* v) {
  if (v->type == kString) return true;
  if (v->type != kNumber) return false;
  char text[32];
  const size_t length = writeNumber(v->number, text);
  *v = Value::of(newString(L, text, length));
  return true;
}

void getTable(lua_State* L, const Value* table, const Value& key, Value* result) {
  const int tag = tagOf(*table);
  const Events& events = L->tags[tag];
  // A `gettable` method is ignored for tables with the default tag; tables with a tag of their own
  // use it in place of the lookup.
  if (table->type == kTable && (tag == kTable || !events[kGetTable])) {
    if (key.isNil()) fail(L, "table index is nil");
    const Value v = *table->table->find(key);
    // The `index` method is only asked when the lookup gives nil; without one, the result is that
    // nil.
    if (!v.isNil() || !events[kIndex]) {
      *result = v;
      return;
    }
    *result = callMethod(L, events[kIndex], {*table, key}, 1);
    return;
  }
  if (!events[kGetTable]) failType(L, table, "index");
  *result = callMethod(L, events[kGetTable], {*table, key}, 1);
}

void setTable(lua_State* L, const Value* table, const Value& key, const Value& value) {
  const int tag = tagOf(*table);
  // Null for tables with the default tag, which are therefore always written directly.
  Function* method = tag == kTable ? nullptr : L->tags[tag][kSetTable];
  if (table->type == kTable && !method) {
    if (key.isNil()) fail(L, "table index is nil");
    table->table->set(L, key, value);
    return;
  }
  if (!method) failType(L, table, "index");
  callMethod(L, method, {*table, key, value}, 0);
}

void getGlobal(lua_State* L, String* name, Value* result) {
  const Value v = *L->globals->find(name);
  // The method is chosen by the tag of the global's current value, so one set for nil sees reads
  // of undefined globals.
  Function* method = L->tags[tagOf(v)][kGetGlobal];
  *result = method ? callMethod(L, method, {Value::of(name), v}, 1) : v;
}

void setGlobal(lua_State* L, String* name, const Value& value) {
  const Value old = *L->globals->find(name);
  // The old value's tag decides, not the new one's. If there is a method, nothing is stored here;
  // the assignment is left to it.
  if (Function* method = L->tags[tagOf(old)][kSetGlobal]) {
    callMethod(L, method, {Value::of(name), old, value}, 0);
  } else {
    L->globals->set(L, Value::of(name), value);
  }
}

void arithmetic(lua_State* L, Event event, Value* a, const Value* b, Value* result) {
  // Conversion works on copies, so "10" + 1 gives 11 while the operand keeps its string, and the
  // error below can still point at the original.
  Value left = *a, right = *b;
  // Powers skip the built-in arithmetic and go straight to a tag method, even for two numbers.
  if (event != kPow && toNumber(L, &left) && (event == kUnm || toNumber(L, &right))) {
    *result = Value::of(compute(event, left.number, right.number));
    return;
  }
  Function* method = methodFor(L, event, left, right);
  if (!method) {
    if (event == kPow) fail(L, "undefined operation");
    // If the left side is a number, perhaps after conversion, the right one must be at fault.
    failType(L, left.type == kNumber ? b : a, "perform arithmetic on");
  }
  *result = callOperator(L, method, event, left, right);
}

void concat(lua_State* L, int count) {
  while (count > 1) {
    // Joins from the top of the stack downwards, so the operator groups to the right. Each round
    // replaces the values it used with one result, until a single value is left.
    Value* a = L->top - 2;
    if (!isText(a[0]) || !isText(a[1])) {
      // A number on the left becomes a string before the method sees it. The result also tells
      // which operand to blame if there is no method.
      const bool leftFits = toText(L, a);
      Function* method = methodFor(L, kConcat, a[0], a[1]);
      if (!method) failType(L, leftFits ? a + 1 : a, "concat");
      const Value result = callOperator(L, method, kConcat, a[0], a[1]);
      *a = result;
      --L->top;
      --count;
      continue;
    }
    constexpr int kMostDigits = 8;
    char digits[kMostDigits][32];
    int numbers = 0, joined = 0;
    size_t length = 0, lengths[kMostDigits];
    while (joined < count && isText(L->top[-joined - 1])) {
      Value& v = L->top[-joined - 1];
      if (v.type == kNumber) {
        // A ninth number ends the round and waits for the next one. With ten numbers the first
        // round joins 8 and leaves 3 values, which the second joins. The top two values always
        // fit, so every round makes progress.
        if (numbers == kMostDigits) break;
        lengths[numbers] = writeNumber(v.number, digits[numbers]);
        length += lengths[numbers++];
      } else {
        length += v.string->length;
      }
      ++joined;
    }
    // This may collect, so the operands stay below the top until their text has been copied.
    String* s = reserveString(L, length);
    // Filled from the end, because the sizes and digits were gathered from the top of the stack
    // down and must be used in that order.
    char* at = s->text() + length;
    numbers = 0;
    for (const Value* v = L->top - 1; v >= L->top - joined; --v) {
      const size_t size = v->type == kNumber ? lengths[numbers] : v->string->length;
      at -= size;
      std::memcpy(at, v->type == kNumber ? digits[numbers++] : v->string->text(), size);
    }
    // Joining three values drops two slots, and the result takes the place of the lowest operand.
    L->top -= joined - 1;
    L->top[-1] = Value::of(finishString(L, s));
    count -= joined - 1;
  }
}

bool lessThan(lua_State* L, const Value& a, const Value& b, bool swapped) {
  if (a.type == kNumber && b.type == kNumber) return a.number < b.number;
  if (a.type == kString && b.type == kString) {
    const String *x = a.string, *y = b.string;
    const uint32_t shorter = x->length < y->length ? x->length : y->length;
    work(L, shorter >> 6);
    const int order = std::memcmp(x->text(), y->text(), shorter);
    // If the common part is equal, the shorter string is less: "ab" comes before "abc". Bytes are
    // compared without regard to locale.
    return order ? order < 0 : x->length < y->length;
  }
  // Any result other than nil counts as true.
  if (Function* method = methodFor(L, kLt, a, b)) return !callOperator(L, method, kLt, a, b).isNil();
  // With swapped set, the names in the message trade places, for callers that passed the operands
  // in reverse.
  const char* first = kTypeNames[swapped ? b.type : a.type];
  const char* second = kTypeNames[swapped ? a.type : b.type];
  if (a.type == b.type) failf(L, "attempt to compare two %s values", first);
  failf(L, "attempt to compare %s with %s", first, second);
}

}  // namespace lua4
