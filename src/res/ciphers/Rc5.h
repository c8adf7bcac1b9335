#pragma once
// RC5-32: blocks of two little-endian words.
#include <cstdint>

struct rc5_key_st {
  int rounds;
  uint32_t data[34];  // 2 * (rounds + 1) words are used
};

// 8, 12 or 16; other values mean 16.
void RC5_32_set_key(rc5_key_st*, int length, const uint8_t* key, int rounds);
void RC5_32_encrypt(uint32_t block[2], const rc5_key_st*);
void RC5_32_decrypt(uint32_t block[2], const rc5_key_st*);
