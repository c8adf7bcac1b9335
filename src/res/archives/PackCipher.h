#pragma once
// The cipher of our own pack archives: three DES keys derived from one password, with substitution tables
// from the settings. Works in place on 8-byte blocks. A shorter last block can't be decrypted, so writers
// must pad it.
#include <cstdint>

struct PackKeys {
  uint8_t key1[8], key2[8], key3[8];
};

void PasswordToDesKey(const char* password, uint8_t key1[8], uint8_t key2[8], uint8_t key3[8]);

void EncryptData(uint8_t* buffer, uint32_t length, const uint8_t* key1, const uint8_t* key2,
                 const uint8_t* key3);
void DecryptData(uint8_t* buffer, uint32_t length, const uint8_t* key1, const uint8_t* key2,
                 const uint8_t* key3);
void EncryptHeaderData(uint8_t* buffer, uint32_t length, const uint8_t* key1, const uint8_t* key2,
                       const uint8_t* key3);
void DecryptHeaderData(uint8_t* buffer, uint32_t length, const uint8_t* key1, const uint8_t* key2,
                       const uint8_t* key3);
