#pragma once
#include <cstddef>

#include "lua4/lua.h"

namespace lua4 {

// Finds a pattern in a text. Errors in the pattern are script errors.
class Pattern {
 public:
  Pattern(lua_State*, const char* text, size_t length, const char* pattern);

  bool isAnchored() const { return m_anchored; }
  // Matches exactly at `from`. Returns the end of the match, or null.
  const char* match(const char* from);

  int captures() const { return m_count; }
  void pushCapture(int n) const;
  int pushCaptures() const;
  void addCapture(luaL_Buffer*, int n) const;

 private:
  static constexpr int kMostCaptures = 32;
  struct Capture {
    const char* start;
    ptrdiff_t length;  // or kOpen
  };

  const char* follow(const char* s, const char* p);
  const char* repeat(const char* s, const char* p, const char* after, bool greedy);
  const char* balance(const char* s, const char* p) const;
  const char* open(const char* s, const char* p);
  const char* closeCapture(const char* s, const char* p);
  const char* backReference(const char* s, int digit) const;
  const char* endOfItem(const char* p) const;
  bool fits(const char* s, const char* p, const char* after) const;
  const Capture& capture(int n) const;

  lua_State* L;
  const char* m_end;
  const char* m_pattern;
  bool m_anchored;
  int m_count = 0;
  int m_depth = 0;
  Capture m_captures[kMostCaptures];
};

}  // namespace lua4
