/*
 * Writes a text's MD5 digest as hexadecimal digits; the output is set to an empty string first, so
 * that failures leave no old digits.
 */
#include "res/ciphers/DigestText.h"

#include <string>

#include "engine/base.h"
#include "res/ciphers/Digest.h"

int ZRT_StringToMD5String(TextBuffer out, const char* text) {
  constexpr size_t kBufferSize = 33;
  out.set("", kBufferSize);
  uint8_t digest[16];
  if (!out.text() || !text || !*text || !MD5String(text, digest)) return 0;
  std::string digits;
  for (const uint8_t byte : digest) digits += engine::textf("%02X", byte);
  out.set(digits, kBufferSize);
  return 1;
}
