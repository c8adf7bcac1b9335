/*
 * Matches patterns by backtracking directly over the pattern text, without compiling it first.
 * match() starts follow(), which walks through items one by one and calls itself, through
 * repeat(), open() and closeCapture(), wherever a choice may have to be undone. The captures are
 * shared state: a step that fails puts back what it changed, so the next attempt sees them as
 * before. They can be read after a successful match and last until the next call of match(). They
 * point into the text, which must outlive them. Long scans are charged with work().
 */
#include "lua4/Pattern.h"

#include <cctype>
#include <cstring>

#include "lua4/State.h"

namespace lua4 {
namespace {

constexpr ptrdiff_t kOpen = -1;
constexpr int kDeepest = 400;  // the recursion limit

bool isInClass(int c, int letter) {
  bool is;
  switch (std::tolower(letter)) {
    case 'a': is = std::isalpha(c); break;
    case 'c': is = std::iscntrl(c); break;
    case 'd': is = std::isdigit(c); break;
    case 'l': is = std::islower(c); break;
    case 'p': is = std::ispunct(c); break;
    case 's': is = std::isspace(c); break;
    case 'u': is = std::isupper(c); break;
    case 'w': is = std::isalnum(c); break;
    case 'x': is = std::isxdigit(c); break;
    case 'z': is = c == 0; break;
    // Any other character after `%` stands for itself, as in `%.`. This returns before the test
    // for upper case, so such a letter isn't negated.
    default: return letter == c;
  }
  // An upper-case letter means the complement: `%D` fits whatever `%d` doesn't.
  return std::isupper(letter) ? !is : is;
}

// Bytes above 127 would be negative where char is signed, which the <cctype> functions don't
// accept.
uint8_t code(const char* s) { return static_cast<uint8_t>(*s); }

// `p` points to the bracket that opens the set, `last` to the one that closes it.
bool isInSet(int c, const char* p, const char* last) {
  bool wanted = true;
  if (p[1] == '^') {
    wanted = false;
    ++p;
  }
  while (++p < last) {
    if (*p == '%') {
      if (isInClass(c, code(++p))) return wanted;
    } else if (p[1] == '-' && p + 2 < last) {
      if (code(p) <= c && c <= code(p + 2)) return wanted;
      p += 2;
    } else if (code(p) == c) {
      return wanted;
    }
  }
  return !wanted;
}

}  // namespace

Pattern::Pattern(lua_State* state, const char* text, size_t length, const char* pattern)
    : L(state), m_end(text + length), m_pattern(pattern), m_anchored(*pattern == '^') {
  if (m_anchored) ++m_pattern;
}

const char* Pattern::match(const char* from) {
  // A new start must not see captures or depth from the previous attempt; an error may have left
  // the depth above zero.
  m_count = 0;
  m_depth = 0;
  return follow(from, m_pattern);
}

// Returns the position after one item, where a repeat sign may stand. `a` gives 1 character, `%d`
// gives 2 and `[a-z]` gives 5.
const char* Pattern::endOfItem(const char* p) const {
  if (*p == '%') {
    if (p[1] == '\0') fail(L, "malformed pattern (ends with `%')");
    return p + 2;
  }
  if (*p != '[') return p + 1;
  ++p;
  if (*p == '^') ++p;
  do {  // a bracket in the first position is an ordinary member
    if (*p == '\0') fail(L, "malformed pattern (missing `]')");
    // Skips the character after `%`, so `%]` doesn't close the set.
    if (*p++ == '%' && *p != '\0') ++p;
  } while (*p != ']');
  return p + 1;
}

bool Pattern::fits(const char* s, const char* p, const char* after) const {
  // At the end of the text nothing fits, not even `.`, which also ends the scans in repeat().
  if (!s || s >= m_end) return false;
  switch (*p) {
    case '.': return true;
    case '%': return isInClass(code(s), code(p + 1));
    case '[':
      if (after - p > 64) work(L, static_cast<size_t>(after - p) >> 6);
      return isInSet(code(s), p, after - 1);
    default: return *p == *s;
  }
}

// Returns the end of the match for the pattern from `p` on, or null. Plain items move on within
// the loop, so a long pattern without choices doesn't recurse.
const char* Pattern::follow(const char* s, const char* p) {
  work(L);
  if (++m_depth > kDeepest) fail(L, "pattern too complex");
  const char* result = nullptr;
  for (;;) {
    switch (*p) {
      case '\0': result = s; break;
      case '(': result = open(s, p + 1); break;
      case ')': result = closeCapture(s, p + 1); break;
      case '$':
        // Only a `$` at the very end of the pattern is an anchor; elsewhere it falls through and
        // is matched as an ordinary character.
        if (p[1] == '\0') {
          result = s == m_end ? s : nullptr;
          break;
        }
        [[fallthrough]];
      default: {
        if (*p == '%' && std::isdigit(code(p + 1))) {
          s = backReference(s, p[1]);
          p += 2;
          if (s) continue;
          break;
        }
        if (*p == '%' && p[1] == 'b') {
          s = balance(s, p + 2);
          p += 4;
          if (s) continue;
          break;
        }
        const char* after = endOfItem(p);
        if (*after == '*' || *after == '-') {
          result = repeat(s, p, after, *after == '*');
        } else if (*after == '+') {
          if (fits(s, p, after)) result = repeat(s + 1, p, after, true);
        } else if (*after == '?') {
          if (fits(s, p, after)) result = follow(s + 1, after + 1);
          // Taking the item is tried first. If the rest then fails, the item is skipped and
          // matching goes on from the same `s`.
          if (!result) {
            p = after + 1;
            continue;
          }
        } else if (fits(s, p, after)) {
          ++s;
          p = after;
          continue;
        }
      }
    }
    break;
  }
  // An error skips this line, and match() resets the depth instead.
  --m_depth;
  return result;
}

// The greedy form first counts how many characters fit, then tries the rest of the pattern after
// the longest run and gives back one at a time. For `a*ab` on `aaab` the count is 3, which fails,
// and 2 succeeds. The other form starts with none and adds one only when the rest fails.
const char* Pattern::repeat(const char* s, const char* p, const char* after, bool greedy) {
  if (!greedy) {
    for (;; ++s) {
      if (const char* result = follow(s, after + 1)) return result;
      if (!fits(s, p, after)) return nullptr;
    }
  }
  ptrdiff_t count = 0;
  while (fits(s + count, p, after)) ++count;
  work(L, static_cast<size_t>(count) >> 4);
  for (; count >= 0; --count)
    if (const char* result = follow(s + count, after + 1)) return result;
  return nullptr;
}

const char* Pattern::balance(const char* s, const char* p) const {
  if (*p == '\0' || p[1] == '\0') fail(L, "unbalanced pattern");
  if (s >= m_end || *s != *p) return nullptr;
  int depth = 1;
  work(L, static_cast<size_t>(m_end - s) >> 4);
  while (++s < m_end) {
    // The closing character is tested first, so a pair of equal characters ends at the second one
    // instead of nesting.
    if (*s == p[1]) {
      if (--depth == 0) return s + 1;
    } else if (*s == *p) {
      ++depth;
    }
  }
  return nullptr;
}

const char* Pattern::open(const char* s, const char* p) {
  if (m_count >= kMostCaptures) fail(L, "too many captures");
  m_captures[m_count++] = {s, kOpen};
  const char* result = follow(s, p);
  // Undone on failure, so that another way through the pattern can use the same number.
  if (!result) --m_count;
  return result;
}

const char* Pattern::closeCapture(const char* s, const char* p) {
  // Closes the innermost capture that is still open, so nested parentheses pair up: in `((a)b)`
  // the first `)` ends capture 2.
  int n = m_count - 1;
  while (n >= 0 && m_captures[n].length != kOpen) --n;
  if (n < 0) fail(L, "invalid pattern capture");
  m_captures[n].length = s - m_captures[n].start;
  const char* result = follow(s, p);
  // Opened again on failure, because a shorter or longer attempt may close it elsewhere.
  if (!result) m_captures[n].length = kOpen;
  return result;
}

const char* Pattern::backReference(const char* s, int digit) const {
  const int n = digit - '1';
  // `%1` is index 0. `%0`, a capture not yet begun and one still open are all errors.
  if (n < 0 || n >= m_count || m_captures[n].length == kOpen) fail(L, "invalid capture index");
  const Capture& c = m_captures[n];
  work(L, static_cast<size_t>(c.length) >> 6);
  return m_end - s >= c.length && std::memcmp(c.start, s, c.length) == 0 ? s + c.length : nullptr;
}

const Pattern::Capture& Pattern::capture(int n) const {
  // A pattern may match without closing a parenthesis, so this is found only when the capture is
  // read.
  if (m_captures[n].length == kOpen) fail(L, "unfinished capture");
  return m_captures[n];
}

void Pattern::pushCapture(int n) const {
  const Capture& c = capture(n);
  lua_pushlstring(L, c.start, c.length);
}

int Pattern::pushCaptures() const {
  luaL_checkstack(L, m_count, "too many captures");
  for (int i = 0; i < m_count; ++i) pushCapture(i);
  return m_count;
}

void Pattern::addCapture(luaL_Buffer* b, int n) const {
  // Here the index can come from outside the match, so it is checked before capture() uses it.
  if (n < 0 || n >= m_count) fail(L, "invalid capture index");
  const Capture& c = capture(n);
  luaL_addlstring(b, c.start, c.length);
}

}  // namespace lua4
