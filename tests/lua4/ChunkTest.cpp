// Precompiled chunks come from machines of other byte orders and sizes too.
#include <gtest/gtest.h>

#include <algorithm>
#include <bit>
#include <cstdint>
#include <string>

#include "lua4/lua.h"

namespace {

// Builds precompiled chunks byte by byte for a chosen byte order and chosen sizes, then lets Lua
// load them. Chunk writes the header and offers calls that can be chained; assignment uses them to
// put one given instruction ahead of a working x = 2.5. One test runs a harmless instruction in
// several layouts, the other expects bad ones to be refused.
struct Layout {
  bool little;
  int sizeOfSize, sizeOfInstruction;
};

class Chunk {
 public:
  explicit Chunk(Layout layout) : m_layout(layout) {
    m_bytes = "\033Lua\x40";
    for (const int b : {int{layout.little}, 4, layout.sizeOfSize, layout.sizeOfInstruction, 32, 6, 9, 8})
      m_bytes += static_cast<char>(b);
    number(314159265.35897932);
  }
  // Takes the low byte first and reverses for big-endian: 1 becomes 01 00 00 00 or 00 00 00 01.
  // Shifts make this independent of the machine running the test.
  Chunk& integer(uint64_t n, int size = 4) {
    std::string bytes;
    for (int i = 0; i < size; ++i) bytes += static_cast<char>(n >> (8 * i));
    if (!m_layout.little) std::reverse(bytes.begin(), bytes.end());
    m_bytes += bytes;
    return *this;
  }
  // Written as the integer with the same bits, so it follows the byte order too.
  Chunk& number(double n) { return integer(std::bit_cast<uint64_t>(n), 8); }
  Chunk& text(const std::string& s) {
    // The length includes the closing zero: "x" is written as 2, then x and 0.
    integer(s.size() + 1, m_layout.sizeOfSize);
    m_bytes += s + '\0';
    return *this;
  }
  Chunk& byte(char b) {
    m_bytes += b;
    return *this;
  }
  Chunk& instruction(uint32_t i) { return integer(i, m_layout.sizeOfInstruction); }
  const std::string& bytes() const { return m_bytes; }

 private:
  Layout m_layout;
  std::string m_bytes;
};

// x = 2.5, with one more instruction before it.
std::string assignment(Layout layout, uint32_t first) {
  return Chunk(layout)
      .text("@t")
      .integer(0)
      .integer(0)
      .byte(0)
      .integer(1)  // main: no parameters, one slot
      .integer(0)
      .integer(0)  // no locals, no lines
      .integer(1)
      .text("x")
      .integer(1)
      .number(2.5)
      .integer(0)
      .integer(4)
      .instruction(first)
      .instruction(8)
      .instruction(0x13)
      .instruction(0)
      .bytes();
}

TEST(LuaChunk, IsReadInEveryLayout) {
  // The low six bits choose the operation and the operand starts above them; here it is 0.
  constexpr uint32_t kPopNothing = 5;
  for (const Layout layout : {Layout{true, 4, 4}, {false, 4, 4}, {true, 8, 8}, {false, 8, 4}}) {
    lua_State* L = lua_open(0);
    const std::string bytes = assignment(layout, kPopNothing);
    EXPECT_EQ(lua_dobuffer(L, bytes.data(), bytes.size(), "=t"), 0);
    lua_getglobal(L, "x");
    EXPECT_EQ(lua_tonumber(L, -1), 2.5);
    lua_close(L);
  }
}

TEST(LuaChunk, IsRefusedWhenItsCodeLeavesItsBounds) {
  // In the first case 5 | 1 << 6 is 69: operation 5 with operand 1, on an empty stack.
  const struct {
    const char* what;
    uint32_t instruction;
  } cases[] = {
      {"drops more than there is", 5 | 1 << 6},
      {"reads a local that isn't there", 11 | 7 << 6},
      {"reads a constant that isn't there", 7 | 1 << 6},
      {"makes a function that isn't there", 48},
      {"jumps out", 42 | (33554431u + 99) << 6},
      {"is no instruction", 63},
      {"reads an upvalue of main", 10},
      {"adds nothing", 23},
      {"returns from above the stack", 1 | 3 << 6},
      {"joins one text", 29 | 1 << 6},
      {"wants a table of gigabytes", 17 | 60'000'000u << 6},
  };
  lua_State* L = lua_open(0);
  lua_register(L, "_ERRORMESSAGE", [](lua_State*) { return 0; });
  for (const auto& c : cases) {
    const std::string bytes = assignment({true, 4, 4}, c.instruction);
    // Only loads the chunk, so the refusal comes before anything runs.
    EXPECT_EQ(lua_compilebuffer(L, bytes.data(), bytes.size(), "=t"), LUA_ERRSYNTAX) << c.what;
  }
  lua_close(L);
}

}  // namespace
