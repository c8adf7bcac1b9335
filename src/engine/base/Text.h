#pragma once
// UTF-8. Any bytes are legal: a letter cut at the end counts as none, a bad byte as one, and a zero
// byte ends the text. Any thread.
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace engine {

using Bytes = std::span<const uint8_t>;

inline Bytes bytesOf(std::string_view text) {
  return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}
inline std::string_view textOf(Bytes bytes) {
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

// Takes the first letter off `rest`. A bad byte gives '?'; what is cut off at the end gives 0, as does an
// empty text.
char32_t nextLetter(std::string_view& rest);
void appendLetter(std::string& text, char32_t letter);

std::string_view cutText(std::string_view text, size_t maxBytes);  // never inside a letter
size_t countLetters(std::string_view text);

// Any length.
[[gnu::format(printf, 1, 2)]] std::string textf(const char* format, ...);

}  // namespace engine
