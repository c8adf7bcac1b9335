/*
 * Expands a key into a table of round words and uses it to encrypt or decrypt one two-word block
 * in place. The table depends on the number of rounds, so both are stored together in the key.
 */
#include "res/ciphers/Rc5.h"

#include <algorithm>
#include <bit>

void RC5_32_set_key(rc5_key_st* key, int length, const uint8_t* bytes, int rounds) {
  if (rounds != 8 && rounds != 12 && rounds != 16) rounds = 16;
  key->rounds = rounds;

  length = std::clamp(length, 0, 255);
  uint32_t words[64] = {};
  for (int i = 0; i < length; ++i) words[i / 4] |= uint32_t{bytes[i]} << i % 4 * 8;
  // At least one word, so that an empty key still works as a single zero word.
  const int wordCount = std::max(1, (length + 3) / 4);

  uint32_t* s = key->data;
  const int size = 2 * (rounds + 1);
  s[0] = 0xB7E15163;
  for (int i = 1; i < size; ++i) s[i] = s[i - 1] + 0x9E3779B9;

  uint32_t a = 0, b = 0;
  // Three passes over the longer array: a 16-byte key with 12 rounds takes 3 * 26 = 78 steps.
  for (int step = 0, i = 0, j = 0; step < 3 * std::max(size, wordCount); ++step) {
    a = s[i] = std::rotl(s[i] + a + b, 3);
    b = words[j] = std::rotl(words[j] + a + b, static_cast<int>((a + b) & 31));
    if (++i == size) i = 0;
    if (++j == wordCount) j = 0;
  }
}

void RC5_32_encrypt(uint32_t block[2], const rc5_key_st* key) {
  const uint32_t* s = key->data;
  uint32_t a = block[0] + s[0], b = block[1] + s[1];
  for (int i = 1; i <= key->rounds; ++i) {
    a = std::rotl(a ^ b, static_cast<int>(b & 31)) + s[2 * i];
    b = std::rotl(b ^ a, static_cast<int>(a & 31)) + s[2 * i + 1];
  }
  block[0] = a, block[1] = b;
}

// Undoes the rounds from last to first, and b before a, because b was computed from the new a.
void RC5_32_decrypt(uint32_t block[2], const rc5_key_st* key) {
  const uint32_t* s = key->data;
  uint32_t a = block[0], b = block[1];
  for (int i = key->rounds; i > 0; --i) {
    b = std::rotr(b - s[2 * i + 1], static_cast<int>(a & 31)) ^ a;
    a = std::rotr(a - s[2 * i], static_cast<int>(b & 31)) ^ b;
  }
  block[0] = a - s[0], block[1] = b - s[1];
}
