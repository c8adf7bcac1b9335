/*
 * Combines data in place with the four bytes of a 32-bit key, lowest byte first.
 */
#include "res/unused/Scrambler.h"

namespace {
constexpr uint32_t kMultiplier = 1664525, kAddend = 1013904223;

uint8_t keyByte(uint32_t key, uint32_t i) { return static_cast<uint8_t>(key >> i * 8); }

// Handles the bytes after the last whole word, then advances the key once, whatever the size. For
// size 7, bytes 4 to 6 take key bytes 0 to 2.
void finish(uint32_t size, uint8_t* data, uint32_t* key) {
  for (uint32_t i = size & ~3u; i < size; ++i) data[i] ^= keyByte(*key, i & 3);
  *key = *key * kMultiplier + kAddend;
}
}  // namespace

bool ZRT_DecodeEncode(uint32_t size, uint8_t* data, uint32_t* key) {
  for (uint32_t i = 0; i < (size & ~3u); ++i) data[i] ^= keyByte(*key, i & 3);
  finish(size, data, key);
  return true;
}

bool ZRT_DecodeEncode_New(uint32_t size, uint8_t* data, uint32_t* key) {
  for (uint32_t i = 0; i < (size & ~3u); i += 4) data[i + 3] = data[i] ^ keyByte(*key, 0);
  finish(size, data, key);
  return true;
}

bool ZRT_DecodeEncode_ASM(uint32_t, uint8_t*, uint32_t*) { return true; }
