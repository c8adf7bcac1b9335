/*
 * Frames messages for the game connection, and enciphers and deciphers them in blocks of 8 bytes.
 * A message can first go through deflated(), with kCompressed given to frame() as a flag. frame()
 * puts a length word in front and pads to the multiple of 8 that rc5() and des() need. Both
 * ciphers treat each block by itself, without chaining, and return as many bytes as they were
 * given.
 */
#pragma once
// The server's side of the frames and ciphers of the game connection. It shares no code with the client's
// side, so that a mistake in either one shows.
#include <zlib.h>

#include <array>
#include <bit>
#include <cstdint>
#include <string>
#include <utility>

#define OPENSSL_SUPPRESS_DEPRECATED
#include <openssl/des.h>

namespace wire {

// Lowest byte first on any machine: 01 02 00 00 gives 513. Without the cast to uint8_t, bytes from
// 0x80 on could be sign-extended.
inline uint32_t word(const std::string& bytes, size_t at) {
  uint32_t value = 0;
  for (size_t i = 0; i < 4; ++i) value |= uint32_t{static_cast<uint8_t>(bytes[at + i])} << (8 * i);
  return value;
}

inline void put(std::string& bytes, size_t at, uint32_t value) {
  for (size_t i = 0; i < 4; ++i) bytes[at + i] = static_cast<char>(value >> (8 * i));
}

// RC5-32/12/16.
inline std::string rc5(const std::array<uint8_t, 16>& key, std::string bytes, bool encipher) {
  constexpr int kRounds = 12, kTable = 2 * (kRounds + 1), kWords = 4;
  std::array<uint32_t, kWords> l{};
  // Going down from byte 15 leaves key[0] in the lowest byte of l[0].
  for (int i = 15; i >= 0; --i) l[i / 4] = (l[i / 4] << 8) + key[i];
  std::array<uint32_t, kTable> s{0xB7E15163};
  for (int i = 1; i < kTable; ++i) s[i] = s[i - 1] + 0x9E3779B9;
  uint32_t a = 0, b = 0;
  // 78 steps: three passes over the 26 entries of s, while l goes round more often.
  for (int i = 0, j = 0, k = 0; k < 3 * kTable; ++k, i = (i + 1) % kTable, j = (j + 1) % kWords) {
    a = s[i] = std::rotl(s[i] + a + b, 3);
    b = l[j] = std::rotl(l[j] + a + b, static_cast<int>((a + b) % 32));
  }
  for (size_t at = 0; at < bytes.size(); at += 8) {
    a = word(bytes, at);
    b = word(bytes, at + 4);
    if (encipher) {
      a += s[0];
      b += s[1];
      for (int i = 1; i <= kRounds; ++i) {
        a = std::rotl(a ^ b, static_cast<int>(b % 32)) + s[2 * i];
        b = std::rotl(b ^ a, static_cast<int>(a % 32)) + s[2 * i + 1];
      }
    } else {
      // Undoes the rounds backwards, and b before a, since b was enciphered with the new a.
      for (int i = kRounds; i > 0; --i) {
        b = std::rotr(b - s[2 * i + 1], static_cast<int>(a % 32)) ^ a;
        a = std::rotr(a - s[2 * i], static_cast<int>(b % 32)) ^ b;
      }
      b -= s[1];
      a -= s[0];
    }
    put(bytes, at, a);
    put(bytes, at + 4, b);
  }
  return bytes;
}

// As in rc5(), the size must be a multiple of 8. The key's parity isn't checked.
inline std::string des(std::array<uint8_t, 8> key, std::string bytes, bool encipher) {
  DES_key_schedule schedule;
  DES_set_key_unchecked(reinterpret_cast<const_DES_cblock*>(key.data()), &schedule);
  for (size_t at = 0; at < bytes.size(); at += 8) {
    auto* block = reinterpret_cast<DES_cblock*>(&bytes[at]);
    DES_ecb_encrypt(block, block, &schedule, encipher ? DES_ENCRYPT : DES_DECRYPT);
  }
  return bytes;
}

constexpr uint32_t kCompressed = 0x40000000;  // the body is deflated

inline std::string frame(const std::string& message, uint32_t flags = 0) {
  std::string bytes = std::string(4, '\0') + message;
  while (bytes.size() % 8 != 0) bytes += '\0';
  // Counts the padding but not itself: 5 bytes of message make a frame of 16 with the length 12.
  put(bytes, 0, static_cast<uint32_t>(bytes.size() - 4) | flags);
  return bytes;
}

inline std::string deflated(const std::string& message) {
  std::string bytes(compressBound(message.size()), '\0');
  // Goes in as the room there is and comes back as the length used.
  uLongf length = bytes.size();
  compress(reinterpret_cast<Bytef*>(bytes.data()), &length, reinterpret_cast<const Bytef*>(message.data()),
           message.size());
  bytes.resize(length);
  return bytes;
}

}  // namespace wire
