/*
 * Unpacks 32-character strings that carry their own key, and splits addresses into host and port.
 * SimplyDecrypt undoes the swaps first, then reads the key length from the first character, the
 * key, the text length and the text, in that order; what follows is ignored. The settings supply
 * the swaps, the key bounds and the length mask, so they must match those the string was scrambled
 * with.
 */
#include "core/files/dataChecksum.h"

#include <algorithm>
#include <cstring>

#include "core/settings/Settings.h"
#include "core/text/NumberList.h"

namespace {
constexpr int kScrambledLength = 32, kLongestPlain = 20;
constexpr int kUsualPort = 56722;
}  // namespace

int dataChecksum::SimplyDecrypt(TextBuffer out, const char* scrambled) {
  if (!out.text() || !scrambled || strnlen(scrambled, kScrambledLength + 1) != kScrambledLength) return 0;
  char text[kScrambledLength + 1];
  std::memcpy(text, scrambled, sizeof text);
  pgSwapChars(text);
  const int keyLength = pgChar2Int(text[0]);
  // At most 30, so that the length character at keyLength + 1 stays inside the string: 30 + 1 = 31
  // is the last place.
  if (keyLength < std::max<int>(settings().shortestKey, 1) ||
      keyLength > std::min<int>(settings().longestKey, 30))
    return 0;
  const int length = pgChar2Int(text[keyLength + 1]);
  if (length > kLongestPlain || keyLength + 2 + length > kScrambledLength) return 0;
  char plain[kLongestPlain + 1];
  pgDecrypt(text + 1, keyLength, plain, text + keyLength + 2, length);
  out.set({plain, static_cast<size_t>(length)}, sizeof plain);
  return 1;
}

// Subtracts the key modulo 95, the number of characters from 32 to 126: '!' (33) under 'A' (65)
// gives -32 + 95 = 63, and 63 + 32 = 95 is '_'.
void dataChecksum::pgDecrypt(const char* key, int keyLength, char* out, const char* data, int length) {
  for (int i = 0; i < length; ++i) {
    const int place = keyLength < 0 ? 0 : keyLength == 0 ? i : i % keyLength;
    out[i] =
        static_cast<char>((static_cast<int8_t>(data[i]) - static_cast<int8_t>(key[place]) + 95) % 95 + 32);
  }
  out[length] = 0;
}

void dataChecksum::pgSwapChars(char* text) {
  for (const auto& pair : settings().swappedPlaces)
    if (pair[0] < kScrambledLength && pair[1] < kScrambledLength) std::swap(text[pair[0]], text[pair[1]]);
}

int dataChecksum::pgChar2Int(char c) { return (c >> 1 & 31) ^ (settings().lengthMask & 31); }

int dataChecksum::pgStrLen(const char* text) { return text ? static_cast<int>(std::strlen(text)) : 0; }

// 0x81 by 1 is 0x102 | 0x01, cut to 0x03.
uint8_t dataChecksum::__rol(uint8_t value, int bits) {
  const int by = bits & 7;
  return static_cast<uint8_t>(value << by | value >> (8 - by));
}

void dataChecksum::extractIpAndPort(const std::string& address, std::string& host, int& port) {
  const size_t colon = address.find(':');
  host = address.substr(0, colon);
  port = kUsualPort;
  if (colon != std::string::npos) readNumbers(address.c_str() + colon + 1, ',', &port, 1);
}
