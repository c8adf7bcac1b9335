#pragma once
#include <string_view>

// The text without spaces, tabs, carriage returns and line feeds at both ends.
inline std::string_view trimBlanks(std::string_view text) {
  constexpr char kBlanks[] = " \t\r\n";
  const size_t first = text.find_first_not_of(kBlanks);
  if (first == std::string_view::npos) return {};
  return text.substr(first, text.find_last_not_of(kBlanks) - first + 1);
}
