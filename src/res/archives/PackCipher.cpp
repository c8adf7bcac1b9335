/*
 * Runs triple DES over a buffer, one block at a time. The four public functions share one loop and
 * differ only in the direction and in the table, which they fetch from the settings on each call,
 * so data can be decrypted only while the table it was encrypted with is set.
 */
#include "res/archives/PackCipher.h"

#include <algorithm>
#include <cstring>

#include "core/settings/Settings.h"
#include "res/ciphers/Des.h"
#include "res/ciphers/Digest.h"

namespace {
using Pass = void (*)(uint32_t*, const DES_ks*, const DES_ks*, const DES_ks*, const DesTable&);

// No block depends on the one before it, so a caller may process a long buffer in pieces, as long
// as each piece starts on a block boundary.
void cipher(Pass pass, const DesTable& table, uint8_t* buffer, uint32_t length, const uint8_t* key1,
            const uint8_t* key2, const uint8_t* key3) {
  DES_ks ks1, ks2, ks3;
  DES_set_key(key1, &ks1);
  DES_set_key(key2, &ks2);
  DES_set_key(key3, &ks3);
  while (length) {
    const uint32_t size = std::min(length, 8u);
    // A short last block is filled up with zeros, and only its own bytes are written back: 20
    // bytes give blocks of 8, 8 and 4.
    uint32_t block[2] = {};
    std::memcpy(block, buffer, size);
    pass(block, &ks1, &ks2, &ks3, table);
    std::memcpy(buffer, block, size);
    buffer += size, length -= size;
  }
}
}  // namespace

// The 16 digest bytes yield three keys by overlapping: bytes 0 to 7, 8 to 15 and 4 to 11.
void PasswordToDesKey(const char* password, uint8_t key1[8], uint8_t key2[8], uint8_t key3[8]) {
  uint8_t digest[16];
  MD5String(password, digest);
  std::copy_n(digest, 8, key1);
  std::copy_n(digest + 8, 8, key2);
  std::copy_n(digest + 4, 8, key3);
}

void EncryptData(uint8_t* buffer, uint32_t length, const uint8_t* key1, const uint8_t* key2,
                 const uint8_t* key3) {
  cipher(DES_encrypt3, settings().packDataTable, buffer, length, key1, key2, key3);
}

void DecryptData(uint8_t* buffer, uint32_t length, const uint8_t* key1, const uint8_t* key2,
                 const uint8_t* key3) {
  cipher(DES_decrypt3, settings().packDataTable, buffer, length, key1, key2, key3);
}

void EncryptHeaderData(uint8_t* buffer, uint32_t length, const uint8_t* key1, const uint8_t* key2,
                       const uint8_t* key3) {
  cipher(DES_encrypt3, settings().packHeaderTable, buffer, length, key1, key2, key3);
}

void DecryptHeaderData(uint8_t* buffer, uint32_t length, const uint8_t* key1, const uint8_t* key2,
                       const uint8_t* key3) {
  cipher(DES_decrypt3, settings().packHeaderTable, buffer, length, key1, key2, key3);
}
