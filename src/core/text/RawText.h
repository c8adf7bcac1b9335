#pragma once
// Texts in fields that are compared byte by byte, such as accounts, passwords and names: they may end inside
// a letter.
#include <algorithm>
#include <cstddef>
#include <cstring>
#include <string_view>

template <size_t N>
std::string_view rawText(const char (&bytes)[N]) {
  return {bytes, strnlen(bytes, N)};
}

// Writes as much of the text as fits, with zero bytes up to the end.
template <size_t N>
void setRawText(char (&bytes)[N], std::string_view text) {
  std::memset(bytes, 0, N);
  std::memcpy(bytes, text.data(), std::min(text.size(), N - 1));
}
