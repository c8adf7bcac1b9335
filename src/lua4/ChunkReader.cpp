// Reads precompiled chunks, with the sizes and byte order given in their header. The input is untrusted:
// counts are checked against the remaining bytes, and the code is verified before it may run.
#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdarg>
#include <cstdio>
#include <string>

#include "lua4/Instructions.h"
#include "lua4/State.h"

namespace lua4 {
namespace {

constexpr char kSignature[] = "\033Lua";
constexpr int kVersion = 0x40;
constexpr double kTestNumber = 3.14159265358979323846e8;
constexpr int kLastLine = 2147483645;
constexpr int kDeepest = 200;  // nested functions

// Moves a cursor, m_at, through the bytes. The fields have no markers, so the reads must follow
// the layout exactly.
class Reader {
 public:
  Reader(lua_State* state, const char* bytes, size_t size, const char* name)
      : L(state), m_at(reinterpret_cast<const uint8_t*>(bytes)), m_end(m_at + size), m_name(name) {
    // The mark in front of a chunk name is left out of messages.
    if (*m_name == '@' || *m_name == '=') ++m_name;
  }

  Prototype* read() {
    header();
    Prototype* main = function(0);
    if (m_at != m_end) fail("`%s' apparently contains more than one chunk", m_name);
    return main;
  }

 private:
  // Hides lua4::fail inside the class, so that errors in a chunk carry LUA_ERRSYNTAX instead of
  // LUA_ERRRUN.
  [[noreturn]] void fail(const char* format, ...) __attribute__((format(printf, 2, 3))) {
    char message[300];
    va_list values;
    va_start(values, format);
    std::vsnprintf(message, sizeof(message), format, values);
    va_end(values);
    deliverMessage(L, message);
    failCode(L, LUA_ERRSYNTAX);
  }

  const uint8_t* take(size_t count) {
    // Compares with the bytes that remain, since adding a huge count to the pointer first could
    // overflow.
    if (count > static_cast<size_t>(m_end - m_at)) fail("unexpected end of file in `%s'", m_name);
    m_at += count;
    return m_at - count;
  }
  int byte() { return *take(1); }

  // Puts the most significant byte first into n. In little-endian order the bytes 1 2 0 0 give
  // 513.
  uint64_t integer(int size) {
    const uint8_t* bytes = take(size);
    uint64_t n = 0;
    for (int i = 0; i < size; ++i) n = n << 8 | bytes[m_little ? size - 1 - i : i];
    return n;
  }
  int number() { return static_cast<int>(static_cast<uint32_t>(integer(4))); }
  double real() { return std::bit_cast<double>(integer(8)); }

  // Reads a count of items that take at least `least` bytes each.
  size_t count(size_t least) {
    const int n = number();
    // Bounds the count before anything is stored: with 40 bytes left and at least 12 per item, 3
    // items pass and 4 fail.
    if (n < 0 || static_cast<size_t>(n) > static_cast<size_t>(m_end - m_at) / least)
      fail("unexpected end of file in `%s'", m_name);
    return static_cast<size_t>(n);
  }

  void checkSize(int expected, const char* what) {
    const int size = byte();
    if (size != expected)
      fail("virtual machine mismatch in `%s':\n  %s is %d but read %d", m_name, what, expected, size);
  }

  void header();
  String* string();
  std::vector<std::pair<int, int>> lineStarts();
  Prototype* function(int depth);

  lua_State* L;
  const uint8_t *m_at, *m_end;
  const char* m_name;
  bool m_little = true;
  int m_sizeOfSize = 4, m_sizeOfInstruction = 4;
};

// Settles the byte order and the sizes that the later reads depend on, so it has to run before
// function.
void Reader::header() {
  for (const char* c = kSignature; *c; ++c)
    if (byte() != static_cast<uint8_t>(*c)) fail("bad signature in `%s'", m_name);
  const int version = byte();
  if (version > kVersion)
    fail("`%s' too new:\n  read version %d.%d; expected at most %d.%d", m_name, version / 16, version % 16,
         kVersion / 16, kVersion % 16);
  if (version < kVersion)
    fail("`%s' too old:\n  read version %d.%d; expected at least %d.%d", m_name, version / 16, version % 16,
         kVersion / 16, kVersion % 16);
  // Must be known before the test number below, the first value here that is longer than a byte.
  m_little = byte() != 0;
  checkSize(4, "sizeof(int)");
  m_sizeOfSize = byte();
  if (m_sizeOfSize != 4 && m_sizeOfSize != 8)
    fail("virtual machine mismatch in `%s':\n  %s is %d but read %d", m_name, "sizeof(size_t)", 4,
         m_sizeOfSize);
  m_sizeOfInstruction = byte();
  if (m_sizeOfInstruction != 4 && m_sizeOfInstruction != 8)
    fail("virtual machine mismatch in `%s':\n  %s is %d but read %d", m_name, "sizeof(Instruction)", 4,
         m_sizeOfInstruction);
  checkSize(32, "INSTRUCTION");
  checkSize(6, "OP");
  checkSize(9, "B");
  checkSize(8, "sizeof(Number)");
  const double test = real();
  // Written as a negation so that NaN fails too. Only the whole part, 314159265, has to agree.
  if (!(std::fabs(test) < 1e18) || std::floor(test) != std::floor(kTestNumber))
    fail("unknown number format in `%s':\n  read %.16g; expected %.16g", m_name, test, kTestNumber);
}

// Returns null if the string is absent.
String* Reader::string() {
  const uint64_t size = integer(m_sizeOfSize);
  if (size == 0) return nullptr;
  const uint8_t* bytes = take(size);
  // The stored size counts a closing byte: "abc" has size 4 and length 3.
  return newString(L, reinterpret_cast<const char*>(bytes), size - 1);
}

// Pairs of a line's first instruction and its line number.
std::vector<std::pair<int, int>> Reader::lineStarts() {
  std::vector<std::pair<int, int>> starts;
  int64_t line = 0;
  for (size_t entries = count(4); entries > 0; --entries) {
    const int entry = number();
    if (entry < 0) {
      line -= entry;
    } else if (entry != kLastLine) {
      // The sum is kept in 64 bits and capped, because many skips together could exceed int.
      starts.emplace_back(entry, static_cast<int>(std::min<int64_t>(++line, kLastLine)));
    }
  }
  return starts;
}

// Reads one function and, by recursion, those nested in it. Everything is loaded first, and then
// the code is checked as a whole.
Prototype* Reader::function(int depth) {
  // The nesting comes from the input, so without a bound it could exhaust the native stack.
  if (depth > kDeepest) fail("bad code in `%s'", m_name);
  Prototype* p = newPrototype(L);
  p->source = string();
  if (!p->source) p->source = newString(L, "=(none)");
  p->lineDefined = number();
  p->parameters = number();
  p->variadic = byte() != 0;
  number();  // stack size; computed from the code instead
  if (p->parameters < 0 || p->parameters > kMostSlots) fail("bad code in `%s'", m_name);
  for (size_t n = count(12); n > 0; --n) {
    String* name = string();
    // A separate statement, so that the start is read before the end.
    const int from = number();
    p->locals.push_back({name, from, number()});
  }
  const auto starts = lineStarts();
  for (size_t n = count(4); n > 0; --n) {
    String* s = string();
    // An absent constant becomes an empty string, so the list holds no null.
    p->strings.push_back(s ? s : newString(L, ""));
  }
  for (size_t n = count(8); n > 0; --n) p->numbers.push_back(real());
  for (size_t n = count(8); n > 0; --n) p->functions.push_back(function(depth + 1));
  for (size_t n = count(m_sizeOfInstruction); n > 0; --n)
    p->code.push_back(static_cast<Instruction>(integer(m_sizeOfInstruction)));
  for (size_t pc = 0, next = 0; pc < p->code.size() && !starts.empty(); ++pc) {
    while (next < starts.size() && starts[next].first <= static_cast<int>(pc)) ++next;
    // Gives each instruction the line of the last start at or before it. Instructions before the
    // first start get the line of the definition.
    p->lines.push_back(next ? starts[next - 1].second : p->lineDefined);
  }
  // The file gives no upvalue count, so it is derived: a highest operand of 2 means 3 upvalues.
  for (const Instruction i : p->code)
    if (codeOf(i) == PUSHUPVALUE) p->upvalues = std::max(p->upvalues, operandU(i) + 1);
  std::vector<int16_t> heights;
  // The closing END keeps execution from running off the code. The main function may not use
  // upvalues, as no enclosing function supplies them.
  if (p->code.empty() || codeOf(p->code.back()) != END || (depth == 0 && p->upvalues > 0) ||
      !stackHeights(*p, &heights, &p->stackSize))
    fail("bad code in `%s'", m_name);
  // Keeps a short chunk from asking for an enormous table through one operand.
  const size_t mostEntries = p->code.size() * kListGroup;  // the most that a constructor here can have
  for (size_t pc = 0; pc < p->code.size(); ++pc) {
    Instruction& i = p->code[pc];
    if (heights[pc] == kUnreached) i = END;  // unchecked, and never run
    if (codeOf(i) == CREATETABLE && static_cast<size_t>(operandU(i)) > mostEntries)
      fail("bad code in `%s'", m_name);
  }
  // Comes last, when the lists have their final sizes.
  countPrototype(L, p);
  return p;
}

}  // namespace

Prototype* readChunk(lua_State* L, const char* bytes, size_t size, const char* name) {
  return Reader(L, bytes, size, name).read();
}

}  // namespace lua4
