#pragma once
#include <array>
#include <cstdint>
#include <initializer_list>

// A constant set of item kinds or item ids: `constexpr IdSet kBanners{80, {141, 147}};`.
// Inner braces make an inclusive range, so a set of one range is `IdSet{{141, 147}}`.
class IdSet {
 public:
  struct Range {
    constexpr Range() = default;
    constexpr Range(uint32_t id) : first(id), last(id) {}
    constexpr Range(uint32_t from, uint32_t to) : first(from), last(to) {}
    uint32_t first = 1, last = 0;
  };

  constexpr IdSet(std::initializer_list<Range> ranges) {
    for (const Range& range : ranges) m_ranges[m_count++] = range;
  }

  constexpr bool contains(uint32_t id) const {
    for (size_t i = 0; i < m_count; ++i)
      if (id >= m_ranges[i].first && id <= m_ranges[i].last) return true;
    return false;
  }

  constexpr IdSet operator|(const IdSet& other) const {
    IdSet both = *this;
    for (size_t i = 0; i < other.m_count; ++i) both.m_ranges[both.m_count++] = other.m_ranges[i];
    return both;
  }

 private:
  std::array<Range, 28> m_ranges;
  size_t m_count = 0;
};
