#pragma once
// Texts in magic property records.
#include <algorithm>
#include <cstdlib>
#include <string>
#include <string_view>

inline bool isMagicTextSet(std::string_view text) {
  return !text.empty() && !text.starts_with("null") && !text.starts_with("Null");
}

// The number that the text begins with, else 0.
inline int leadingInteger(std::string_view text) {
  constexpr long long kLimit = 1'000'000'000;
  return static_cast<int>(std::clamp(std::strtoll(std::string(text).c_str(), nullptr, 10), -kLimit, kLimit));
}

inline float leadingDecimal(std::string_view text) { return std::strtof(std::string(text).c_str(), nullptr); }
