#pragma once
// Turns scrambled texts of 32 characters, such as server addresses in data files, back into plain ones. The
// places and bounds that were used for scrambling are settings.
#include <cstdint>
#include <string>

#include "core/text/TextBuffer.h"

class dataChecksum {
 public:
  static int SimplyDecrypt(TextBuffer out, const char* scrambled);  // up to 20 characters; 0: `out` stays
  static void extractIpAndPort(const std::string& address, std::string& host, int& port);  // "host:port"

  // The steps. Key length 0: the key is as long as the data; -1: its first character serves for all.
  // `out` gets `length` characters and a NUL.
  static void pgDecrypt(const char* key, int keyLength, char* out, const char* data, int length);
  static void pgSwapChars(char* text);  // 32 characters
  static int pgChar2Int(char c);        // 0..31
  static int pgStrLen(const char* text);
  static uint8_t __rol(uint8_t value, int bits);
};
