/*
 * Assembles integers byte by byte in either byte order, so header parsers need no length checks of
 * their own.
 */
#pragma once
// Reads numbers in sound files. Bytes past the end read as 0.
#include <cstddef>

#include "engine/base/Text.h"

namespace engine {

inline uint32_t littleNumber(Bytes bytes, size_t at, size_t width) {
  uint32_t value = 0;
  // Starts at the last byte: 44 AC 00 00 becomes 0xAC44, 44100.
  for (size_t i = width; i-- > 0;) value = value << 8 | (at + i < bytes.size() ? bytes[at + i] : 0u);
  return value;
}

inline uint64_t bigNumber(Bytes bytes, size_t at, size_t width) {
  uint64_t value = 0;
  for (size_t i = 0; i < width; ++i) value = value << 8 | (at + i < bytes.size() ? bytes[at + i] : 0u);
  return value;
}

inline bool matchesAt(Bytes bytes, size_t at, std::string_view mark) {
  // Comparing `at` first keeps the subtraction from wrapping.
  return at <= bytes.size() && mark.size() <= bytes.size() - at &&
         textOf(bytes.subspan(at, mark.size())) == mark;
}

}  // namespace engine
