#pragma once
// Fixed-width text fields in file records and messages.
#include <algorithm>
#include <cstddef>
#include <cstring>
#include <string>
#include <string_view>

// Returns the text up to the first NUL, without a truncated letter at the end.
std::string_view textIn(std::string_view field);

// A text in a field of N bytes. The terminating NUL is optional.
template <size_t N>
struct FixedText {
  char bytes[N];

  std::string_view view() const { return textIn({bytes, N}); }
  std::string text() const { return std::string(view()); }
  // At most N - 1 bytes, cut at a whole letter; the rest of the field is NUL.
  void set(std::string_view text) {
    std::memset(bytes, 0, N);
    (text.size() < N ? text : textIn(text.substr(0, N - 1))).copy(bytes, N - 1);
  }
};

template <size_t N>
FixedText<N> fixedText(std::string_view text) {
  FixedText<N> field;
  field.set(text);
  return field;
}
