#pragma once
// Letter case and slashes of resource names. Only A to Z are folded.
#include <algorithm>
#include <string>

constexpr char lowered(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; }

inline std::string lowered(std::string text) {
  std::transform(text.begin(), text.end(), text.begin(), [](char c) { return lowered(c); });
  return text;
}
