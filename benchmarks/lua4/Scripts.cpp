// The interpreter against the distribution's lua5.1 doing the same work.
#include <cstdio>
#include <cstdlib>
#include <string>

#include "Bench.h"
#include "lua4/lua.h"

namespace {

constexpr char kCalls[] = R"lua(
function fib (n) if n < 2 then return n end return fib(n - 1) + fib(n - 2) end
print(fib(32))
)lua";

// The seed sequence is the same in both interpreters: the products stay below 2^53, so doubles
// hold them exactly.
constexpr char kTables[] = R"lua(
local seed, t = 42, {}
for round = 1, 4 do
  t = {}
  for i = 1, 100000 do
    seed = mod(seed * 16807, 2147483647)
    t[i] = seed
  end
  sort(t)
end
local wrong, fields = 0, {}
for i = 2, getn(t) do if t[i] < t[i - 1] then wrong = wrong + 1 end end
for i = 1, 200000 do
  local k = "field" .. mod(i, 100)
  fields[k] = (fields[k] or 0) + i
end
print(getn(t), wrong, fields.field7)
)lua";

// The counter `words` is global because a Lua 4 function can't use a local of the enclosing scope
// directly. The first gsub swaps pairs of digits, so 1000 becomes 0001 while 999 stays, and "999
// 0" is found only after that replacement.
constexpr char kTexts[] = R"lua(
local size, found = 0, 0
words = 0
for round = 1, 300 do
  local s = ""
  for i = 1, 1000 do s = s .. i .. " " end
  size = size + strlen(s)
  s = gsub(s, "(%d)(%d)", "%2%1")
  gsub(strupper(s), "(%d+)", function (w) words = words + 1 end)
  if strfind(s, "999 0") then found = found + 1 end
end
print(size, words, found)
)lua";

// Defines the Lua 4 names that the scripts use.
constexpr char kPrelude[] = R"lua(
mod, getn, sort = math.fmod, table.getn, table.sort
gsub, strupper, strfind, strlen = string.gsub, string.upper, string.find, string.len
)lua";

// The script goes in through standard input, after the prelude. pclose waits for the process to
// end, so a measurement covers its start and exit too. A missing interpreter or a failing script
// gives a nonzero status, hence false.
bool runOther(const char* script) {
  FILE* other = popen("lua5.1 - >/dev/null 2>&1", "w");
  if (!other) return false;
  std::fputs(kPrelude, other);
  std::fputs(script, other);
  return pclose(other) == 0;
}

// Uses a fresh state for each run, so opening and closing count as well. The silent print must be
// registered after the base library, which would otherwise put its own in place.
void runOurs(const char* script) {
  lua_State* L = lua_open(0);
  lua_baselibopen(L);
  lua_strlibopen(L);
  lua_mathlibopen(L);
  lua_register(L, "print", [](lua_State*) { return 0; });
  if (lua_dostring(L, script) != 0) std::abort();
  lua_close(L);
}

// The empty script shows whether lua5.1 can run at all; if not, there is nothing to compare with,
// and the result is -1.
double measure(const char* script) {
  if (!runOther("")) return -1;
  return bench::ratio([=] { runOurs(script); }, [=] { runOther(script); }, 5);
}

const bench::Row calls{"lua4: calls and arithmetic, against lua5.1", 2, [] { return measure(kCalls); }};
const bench::Row tables{"lua4: filling, reading and sorting tables, against lua5.1", 2,
                        [] { return measure(kTables); }};
const bench::Row texts{"lua4: building, searching and replacing text, against lua5.1", 2,
                       [] { return measure(kTexts); }};

}  // namespace
