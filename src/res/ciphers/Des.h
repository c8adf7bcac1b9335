#pragma once
// DES with the caller's substitution table; with kPublishedDesTable it is the standard cipher. A block is 8
// bytes, read as two little-endian words. No padding or chaining.
#include <cstdint>

#include "core/settings/Settings.h"

struct DES_ks {
  uint32_t round[16][2];
};

void DES_set_key(const uint8_t key[8], DES_ks*);  // parity bits are ignored
void DES_encrypt1(uint32_t block[2], const DES_ks*, const DesTable&, int encrypt);
void DES_encrypt2(uint32_t block[2], const DES_ks*, const DesTable&, int encrypt);  // only the sixteen rounds

// Triple DES: encrypt, decrypt, encrypt.
void DES_encrypt3(uint32_t block[2], const DES_ks*, const DES_ks*, const DES_ks*, const DesTable&);
void DES_decrypt3(uint32_t block[2], const DES_ks*, const DES_ks*, const DES_ks*, const DesTable&);
