/*
 * Reads a value token by token: the caller hands the same cursor to the number and symbol readers
 * in turn, and each moves it past what it took. For "3, -4" the calls are number, symbol, number.
 */
#include "core/text/ZrtStrings.h"

#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <string>

namespace {

const char* skipBlanks(const char* text) {
  while (*text == ' ' || (*text >= 9 && *text <= 13)) ++text;
  return text;
}

bool isDigit(char c) { return c >= '0' && c <= '9'; }

}  // namespace

int ZRT_StringGetInt(const char** cursor, int absent) {
  if (!cursor || !*cursor) return absent;
  const char* at = skipBlanks(*cursor);
  const bool negative = *at == '-';
  if (negative) at = skipBlanks(at + 1);
  *cursor = at;
  if (!isDigit(*at)) return absent;
  // Unsigned, so a number with too many digits wraps around instead of overflowing a signed int.
  uint32_t value = 0;
  for (; isDigit(*at); ++at) value = value * 10 + static_cast<uint32_t>(*at - '0');
  *cursor = at;
  return static_cast<int>(negative ? 0 - value : value);
}

int ZRT_StringSkipSymbol(const char** cursor, int symbol) {
  if (!cursor || !*cursor) return 0;
  *cursor = skipBlanks(*cursor);
  // The test for the end keeps a symbol of 0 from matching the NUL and moving the cursor beyond
  // the text.
  if (!**cursor || **cursor != static_cast<char>(symbol)) return 0;
  ++*cursor;
  return 1;
}

int ZRT_StringGetValue(int width, int value, int index) {
  constexpr int kDigits = 9;
  if (width < 1 || width > kDigits || index < 1 || index > kDigits / width) return value;
  char digits[16];
  // Width 3 and value 1234567 give "001234567", so index 2 is 234 and index 1 is 1.
  std::snprintf(digits, sizeof digits, "%0*d", kDigits, value);
  return std::atoi(std::string(digits + (index - 1) * width, static_cast<size_t>(width)).c_str());
}
