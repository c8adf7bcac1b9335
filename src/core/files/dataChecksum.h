#pragma once
// Decodes scrambled 32-character strings, such as server addresses in data files. The swap positions and
// bounds used for scrambling come from the settings.
#include <cstdint>
#include <string>

#include "core/text/TextBuffer.h"

class dataChecksum {
 public:
  // Up to 20 characters; 0: `out` is unchanged.
  static int SimplyDecrypt(TextBuffer out, const char* scrambled);
  static void extractIpAndPort(const std::string& address, std::string& host, int& port);  // "host:port"

  // The individual steps. Key length 0: the key is as long as the data; -1: its first character is used
  // throughout. `out` receives `length` characters and a NUL.
  static void pgDecrypt(const char* key, int keyLength, char* out, const char* data, int length);
  static void pgSwapChars(char* text);  // 32 characters
  static int pgChar2Int(char c);        // 0..31
  static int pgStrLen(const char* text);
  static uint8_t __rol(uint8_t value, int bits);
};
