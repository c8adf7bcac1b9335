/*
 * Implements C-style string functions on top of string views. Reads go through viewOf and firstOf,
 * which turn a null pointer into an empty view, while the case functions check the pointer
 * themselves. Writes go through TextBuffer::set or fillBuffer, which stop at the capacity of the
 * buffer.
 */
#include "core/text/Strings.h"

#include <cmath>
#include <limits>
#include <string>

namespace {

std::string_view viewOf(const char* text) { return text ? std::string_view{text} : std::string_view{}; }

// Looks at no more than n bytes, so the text needs no NUL within them.
std::string_view firstOf(const char* text, size_t n) {
  return text ? std::string_view{text, strnlen(text, n)} : std::string_view{};
}

// Writes n bytes at `used`, padded with NUL. A buffer of known size is always terminated.
void fillBuffer(TextBuffer out, size_t used, const char* text, size_t n) {
  // A plain pointer is taken to have room for all n bytes and a NUL. An array keeps its real size:
  // with n = 8 and a long text, char[8] gets 7 bytes and a NUL.
  const size_t capacity = out.capacity(used + n + 1);
  if (!out.text() || used >= capacity) return;
  const std::string_view copied = firstOf(text, std::min(n, capacity - used - 1));
  copied.copy(out.text() + used, copied.size());
  const size_t end = std::min(n, capacity - used);
  if (end > copied.size()) std::memset(out.text() + used + copied.size(), 0, end - copied.size());
}

char upper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; }
char lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; }

bool within(uint8_t byte, int low, int high) { return byte >= low && byte <= high; }

}  // namespace

size_t g_StrLen(const char* text) { return viewOf(text).size(); }
const char* g_StrEnd(const char* text) { return text + g_StrLen(text); }
char* g_StrEnd(char* text) { return text + g_StrLen(text); }

void g_StrCpy(TextBuffer out, const char* text) { out.set(firstOf(text, kTextBufferSize - 1)); }

void g_StrCat(TextBuffer out, const char* text) {
  // Without a NUL in the buffer, `used` equals the capacity and nothing is appended.
  const size_t used = out.view().size();
  if (used < out.capacity())
    TextBuffer(out.text() + used, out.capacity() - used).set(firstOf(text, kTextBufferSize - 1));
}

void g_StrCpyLen(TextBuffer out, const char* text, size_t n) { fillBuffer(out, 0, text, n); }

void g_StrCatLen(TextBuffer out, const char* text, size_t n) {
  // The huge assumed size lets a plain pointer be searched up to its NUL, even beyond 1,024 bytes.
  fillBuffer(out, out.view(std::numeric_limits<ptrdiff_t>::max()).size(), text, n);
}

bool g_StrCmp(const char* a, const char* b) { return viewOf(a) == viewOf(b); }

// Only the shorter length counts: "abc" equals "abcdef", and an empty text equals any other.
bool g_StrCmpLen(const char* a, const char* b, size_t n) {
  const std::string_view first = firstOf(a, n), second = firstOf(b, n);
  const size_t both = std::min(first.size(), second.size());
  return first.substr(0, both) == second.substr(0, both);
}

char* g_StrUpper(char* text) {
  for (char* c = text; c && *c; ++c) *c = upper(*c);
  return text;
}

char* g_StrLower(char* text) {
  for (char* c = text; c && *c; ++c) *c = lower(*c);
  return text;
}

// Works on a copy, so the result may grow before it is cut to the buffer. An empty `find` matches
// at 0 and puts the replacement in front.
void g_StrRep(TextBuffer text, const char* find, const char* replacement) {
  std::string result(text.view());
  const std::string_view sought = viewOf(find);
  const size_t at = result.find(sought);
  if (at == std::string::npos) return;
  result.replace(at, sought.size(), viewOf(replacement));
  g_StrCpy(text, result.c_str());
}

size_t g_ExtractChar(const char* text, char separator, char endMark, TextBuffer a, TextBuffer b, int mode) {
  const std::string_view whole = viewOf(text);
  std::string kept, taken;
  // The marks themselves are dropped: "a<b>c" with '<' and '>' gives "ac" and "b".
  if (mode == 0) {
    bool taking = false;
    for (const char c : whole) {
      if (!taking && c == separator)
        taking = true;
      else if (taking && c == endMark)
        taking = false;
      else
        (taking ? taken : kept) += c;
    }
  } else {
    const size_t at = mode == 1 || mode == 2 ? whole.find(separator) : std::string_view::npos;
    kept = whole.substr(0, at);
    if (at != std::string_view::npos) taken = whole.substr(at + 1);
  }
  a.set(kept);
  // `b` keeps its old content in the other modes and for an empty text.
  if (!whole.empty() && (mode == 0 || mode == 2)) b.set(taken);
  return a.view().size();
}

uint32_t g_Atoui(const char* text) {
  std::string_view digits = viewOf(text);
  digits.remove_prefix(std::min(digits.find_first_not_of(" \t\n\v\f\r"), digits.size()));
  uint32_t value = 0;
  // There is no check for digits, and overflow wraps: "12a" gives 12 * 10 + (97 - 48) = 169.
  for (const char c : digits) value = value * 10 + static_cast<uint8_t>(c) - '0';
  return value;
}

int g_Round2Int(double x) {
  if (std::isnan(x)) return 0;
  x += x > 0 ? 0.5 : -0.5;
  // Clamps before the cast, which would be undefined outside the range of int.
  if (x >= std::numeric_limits<int>::max()) return std::numeric_limits<int>::max();
  if (x <= std::numeric_limits<int>::min()) return std::numeric_limits<int>::min();
  return static_cast<int>(x);
}

int GetBig5Count(const char* text) {
  const std::string_view bytes = viewOf(text);
  int count = 0;
  // Moves on by one byte, not by a pair, so pairs overlap: the four bytes A4 A4 A4 A4 count as 3.
  for (size_t i = 0; i + 1 < bytes.size(); ++i) {
    const auto lead = static_cast<uint8_t>(bytes[i]), next = static_cast<uint8_t>(bytes[i + 1]);
    if (!within(lead, 0x81, 0xFE)) continue;
    if (within(next, 0x40, 0x7E)) ++count;
    if ((lead < 0xA1 || within(lead, 0xA4, 0xA9)) && within(next, 0xA1, 0xFE)) ++count;
  }
  return count;
}

uint32_t _ccHash(const char* text) {
  uint32_t hash = 0;
  // Multiplies first, then mixes in the upper-case byte, so "aB" and "Ab" hash alike. An empty
  // text gives 0.
  for (const char c : viewOf(text)) hash = hash * 16'777'619 ^ static_cast<uint8_t>(upper(c));
  return hash;
}
