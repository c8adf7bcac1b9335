#pragma once
// Texts in records of files and messages.
#include <algorithm>
#include <cstddef>
#include <cstring>
#include <string>
#include <string_view>

// Up to the first NUL, and without the piece of a letter that was cut through at the end.
std::string_view textIn(std::string_view field);

// A text in a field of N bytes that needn't be terminated.
template <size_t N>
struct FixedText {
  char bytes[N];

  std::string_view view() const { return textIn({bytes, N}); }
  std::string text() const { return std::string(view()); }
  // At most N - 1 bytes, wherever that cuts; the rest of the field is NUL.
  void set(std::string_view text) {
    std::memset(bytes, 0, N);
    text.copy(bytes, N - 1);
  }
};
