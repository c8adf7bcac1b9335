/*
 * Decodes and encodes UTF-8 one letter at a time and builds formatted strings. nextLetter does the
 * checking: lengthOf judges the first byte, follows the later ones, and the caller's view shrinks
 * by what was read. countLetters repeats it until it gives 0, while cutText looks for continuation
 * bytes without decoding.
 */
#include "engine/base/Text.h"

#include <cstdarg>
#include <cstdio>

namespace engine {
namespace {

// The length of the letter that starts with this byte; 0 for an invalid first byte.
size_t lengthOf(uint8_t first) {
  if (first < 0x80) return 1;
  if (first >= 0xC2 && first < 0xE0) return 2;
  if (first >= 0xE0 && first < 0xF0) return 3;
  if (first >= 0xF0 && first < 0xF5) return 4;
  return 0;
}

bool follows(char c) { return (static_cast<uint8_t>(c) & 0xC0) == 0x80; }

}  // namespace

char32_t nextLetter(std::string_view& rest) {
  if (rest.empty()) return 0;
  const auto first = static_cast<uint8_t>(rest[0]);
  const size_t length = lengthOf(first);
  if (length == 1) {
    rest.remove_prefix(1);
    return first;
  }
  // Keeps the payload bits of the first byte: masks 0x1F, 0x0F and 0x07 for lengths 2, 3 and 4.
  // Length 0 skips the loop and ends below as a bad byte.
  char32_t letter = first & (0x7F >> length);
  for (size_t i = 1; i < length; ++i) {
    if (i == rest.size()) {  // truncated
      rest = {};
      return 0;
    }
    if (!follows(rest[i])) {
      rest.remove_prefix(1);
      return '?';
    }
    letter = letter << 6 | (static_cast<uint8_t>(rest[i]) & 0x3F);
  }
  // Two-byte letters need no test, as lengthOf starts at 0xC2. Overlong forms, surrogates and
  // values past 0x10FFFF lose just one byte, so E0 80 80 gives three '?'.
  const bool good = length == 2 || (length == 3 && letter >= 0x800 && (letter < 0xD800 || letter > 0xDFFF)) ||
                    (length == 4 && letter >= 0x10000 && letter <= 0x10FFFF);
  rest.remove_prefix(good ? length : 1);
  return good ? letter : '?';
}

void appendLetter(std::string& text, char32_t letter) {
  const auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
  if (letter < 0x80) {
    add(letter);
  } else if (letter < 0x800) {
    add(0xC0 | letter >> 6);
    add(0x80 | (letter & 0x3F));
  } else if (letter < 0x10000) {
    add(0xE0 | letter >> 12);
    add(0x80 | (letter >> 6 & 0x3F));
    add(0x80 | (letter & 0x3F));
  } else {
    add(0xF0 | letter >> 18);
    add(0x80 | (letter >> 12 & 0x3F));
    add(0x80 | (letter >> 6 & 0x3F));
    add(0x80 | (letter & 0x3F));
  }
}

std::string_view cutText(std::string_view text, size_t maxBytes) {
  if (text.size() <= maxBytes) return text;
  size_t end = maxBytes;
  // A letter that spans the cut starts at most three bytes before it.
  for (int back = 0; back < 4 && end > 0; ++back) {
    if (!follows(text[end])) return text.substr(0, end);
    --end;
  }
  // A longer run of continuation bytes isn't UTF-8, so the cut then stays at maxBytes.
  return text.substr(0, follows(text[end]) ? maxBytes : end);
}

size_t countLetters(std::string_view text) {
  size_t count = 0;
  while (nextLetter(text)) ++count;
  return count;
}

std::string textf(const char* format, ...) {
  va_list values, again;
  va_start(values, format);
  va_copy(again, values);
  // Measuring uses up `values`, hence the copy for the second pass. A negative length, which means
  // an error, gives "".
  const int length = std::vsnprintf(nullptr, 0, format, values);
  va_end(values);
  std::string text(length > 0 ? length : 0, '\0');
  if (length > 0) std::vsnprintf(text.data(), text.size() + 1, format, again);
  va_end(again);
  return text;
}

}  // namespace engine
