/*
 * Computes MD5 digests of memory, text and files, and CRC-32 values of memory and streams. Both
 * MD5 interfaces hand their state fields to the same md5Feed and md5Close, so they give equal
 * digests. Input waits in a 64-byte buffer until a block is full, and each full block updates four
 * chaining words. A state must be initialised before data is added, and again before it is reused
 * after finishing. The CRC is a running value that the caller passes in and gets back.
 */
#include "res/ciphers/Digest.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstdio>
#include <cstring>

#include "engine/system/SafeFiles.h"
#include "res/streams/Stream.h"

namespace {
constexpr uint32_t kChainStart[4] = {0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476};

// floor(2^32 * |sin(i + 1)|)
constexpr uint32_t kSines[64] = {
    0xD76AA478, 0xE8C7B756, 0x242070DB, 0xC1BDCEEE, 0xF57C0FAF, 0x4787C62A, 0xA8304613, 0xFD469501,
    0x698098D8, 0x8B44F7AF, 0xFFFF5BB1, 0x895CD7BE, 0x6B901122, 0xFD987193, 0xA679438E, 0x49B40821,
    0xF61E2562, 0xC040B340, 0x265E5A51, 0xE9B6C7AA, 0xD62F105D, 0x02441453, 0xD8A1E681, 0xE7D3FBC8,
    0x21E1CDE6, 0xC33707D6, 0xF4D50D87, 0x455A14ED, 0xA9E3E905, 0xFCEFA3F8, 0x676F02D9, 0x8D2A4C8A,
    0xFFFA3942, 0x8771F681, 0x6D9D6122, 0xFDE5380C, 0xA4BEEA44, 0x4BDECFA9, 0xF6BB4B60, 0xBEBFBC70,
    0x289B7EC6, 0xEAA127FA, 0xD4EF3085, 0x04881D05, 0xD9D4D039, 0xE6DB99E5, 0x1FA27CF8, 0xC4AC5665,
    0xF4292244, 0x432AFF97, 0xAB9423A7, 0xFC93A039, 0x655B59C3, 0x8F0CCC92, 0xFFEFF47D, 0x85845DD1,
    0x6FA87E4F, 0xFE2CE6E0, 0xA3014314, 0x4E0811A1, 0xF7537E82, 0xBD3AF235, 0x2AD7D2BB, 0xEB86D391};

// Sixteen steps: `mix` joins three chaining words, step i takes input word (first + i * stride) mod 16.
template <class Mix>
inline void md5Round(uint32_t (&word)[4], const uint32_t* in, const uint32_t* sines, int first, int stride,
                     const int (&turns)[4], Mix mix) {
  auto [a, b, c, d] = word;
  for (int i = 0; i < 16; i += 4) {
    // In the second round, with first 1 and stride 5, the steps read input words 1, 6, 11, 0 and
    // so on. The four lines below rotate the roles of the variables, which saves moving their
    // values after each step.
    const auto at = [&](int k) { return in[(first + (i + k) * stride) & 15] + sines[i + k]; };
    a = b + std::rotl(a + mix(b, c, d) + at(0), turns[0]);
    d = a + std::rotl(d + mix(a, b, c) + at(1), turns[1]);
    c = d + std::rotl(c + mix(d, a, b) + at(2), turns[2]);
    b = c + std::rotl(b + mix(c, d, a) + at(3), turns[3]);
  }
  word[0] = a, word[1] = b, word[2] = c, word[3] = d;
}

void md5Block(uint32_t* chain, const uint8_t* block) {
  uint32_t in[16];
  // Copying allows unaligned data, and on a little-endian machine it gives the words in the byte
  // order of MD5.
  std::memcpy(in, block, sizeof in);
  uint32_t word[4] = {chain[0], chain[1], chain[2], chain[3]};
  md5Round(word, in, kSines, 0, 1, {7, 12, 17, 22},
           [](uint32_t x, uint32_t y, uint32_t z) { return z ^ (x & (y ^ z)); });
  md5Round(word, in, kSines + 16, 1, 5, {5, 9, 14, 20},
           [](uint32_t x, uint32_t y, uint32_t z) { return y ^ (z & (x ^ y)); });
  md5Round(word, in, kSines + 32, 5, 3, {4, 11, 16, 23},
           [](uint32_t x, uint32_t y, uint32_t z) { return x ^ y ^ z; });
  md5Round(word, in, kSines + 48, 0, 7, {6, 10, 15, 21},
           [](uint32_t x, uint32_t y, uint32_t z) { return y ^ (x | ~z); });
  for (int i = 0; i < 4; ++i) chain[i] += word[i];
}

// The bit count also tells how many bytes wait in `rest`, so it must be right on entry. With 60
// bytes waiting, ten new ones complete a block with the first four and leave six at the start of
// `rest`.
void md5Feed(uint32_t* chain, uint32_t* bits, uint8_t* rest, const uint8_t* data, size_t length) {
  const uint64_t before = uint64_t{bits[1]} << 32 | bits[0];
  const uint64_t after = before + uint64_t{length} * 8;
  bits[0] = static_cast<uint32_t>(after);
  bits[1] = static_cast<uint32_t>(after >> 32);

  size_t kept = before / 8 % 64;
  if (kept) {
    const size_t taken = std::min(length, 64 - kept);
    std::memcpy(rest + kept, data, taken);
    if (kept + taken < 64) return;
    md5Block(chain, rest);
    data += taken, length -= taken;
  }
  // Full blocks are hashed straight from the caller's memory, without a copy through `rest`.
  for (; length >= 64; data += 64, length -= 64) md5Block(chain, data);
  if (length) std::memcpy(rest, data, length);
}

void md5Close(uint32_t* chain, uint32_t* bits, uint8_t* rest, uint8_t* digest) {
  static constexpr uint8_t kPadding[64] = {0x80};
  uint8_t length[8];
  // The length is saved first because feeding the padding changes the count.
  std::memcpy(length, bits, 8);
  const size_t kept = bits[0] / 8 % 64;
  // The padding ends 8 bytes short of a block, to leave room for the length. Ten waiting bytes get
  // 46 more; 60 get another 60 and run into a second block. With 56 waiting, the whole 64-byte
  // array is needed.
  md5Feed(chain, bits, rest, kPadding, (kept < 56 ? 56 : 120) - kept);
  md5Feed(chain, bits, rest, length, 8);
  std::memcpy(digest, chain, 16);
}

// An entry is the effect of its index after eight shifts through the reflected CRC-32 polynomial,
// so data can be processed by the byte.
constexpr auto kCrcTable = [] {
  std::array<uint32_t, 256> table{};
  for (uint32_t i = 0; i < 256; ++i) {
    uint32_t rest = i;
    for (int bit = 0; bit < 8; ++bit) rest = rest >> 1 ^ (rest & 1 ? 0xEDB88320 : 0);
    table[i] = rest;
  }
  return table;
}();
}  // namespace

void md5_init(md5_state_s* s) {
  s->count[0] = s->count[1] = 0;
  std::copy_n(kChainStart, 4, s->abcd);
}

// A zero or negative length adds nothing.
void md5_append(md5_state_s* s, const void* data, int length) {
  if (length > 0) md5Feed(s->abcd, s->count, s->buf, static_cast<const uint8_t*>(data), length);
}

void md5_finish(md5_state_s* s, uint8_t digest[16]) { md5Close(s->abcd, s->count, s->buf, digest); }

void MD5Init(Md5Context* c) {
  c->count[0] = c->count[1] = 0;
  std::copy_n(kChainStart, 4, c->state);
}

void MD5Update(Md5Context* c, const void* data, uint32_t length) {
  if (length) md5Feed(c->state, c->count, c->buffer, static_cast<const uint8_t*>(data), length);
}

void MD5Final(uint8_t digest[16], Md5Context* c) { md5Close(c->state, c->count, c->buffer, digest); }

// The result is 1 whatever the input.
int MD5Data(const void* data, uint32_t length, uint8_t digest[16]) {
  Md5Context context;
  MD5Init(&context);
  MD5Update(&context, data, length);
  MD5Final(digest, &context);
  return 1;
}

int MD5String(const char* text, uint8_t digest[16]) {
  return MD5Data(text, static_cast<uint32_t>(std::strlen(text)), digest);
}

// An empty file succeeds with the digest of no data. If ftell fails or a read falls short, the
// digest is still written, but the result is false.
bool MD5File(const char* path, uint8_t digest[16]) {
  const engine::FileHandle file = engine::openOrdinaryFile(path, "rb");
  if (!file || std::fseek(file.get(), 0, SEEK_END) != 0) return false;
  long left = std::ftell(file.get());
  std::rewind(file.get());

  Md5Context context;
  MD5Init(&context);
  uint8_t piece[8192];
  while (left > 0) {
    const size_t wanted = std::min<size_t>(left, sizeof piece);
    const size_t got = std::fread(piece, 1, wanted, file.get());
    MD5Update(&context, piece, static_cast<uint32_t>(got));
    if (got < wanted) break;
    left -= static_cast<long>(got);
  }
  MD5Final(digest, &context);
  return left == 0;
}

// The result can be passed in again as `crc`, so data may be split at any point. A length of zero
// or less returns `crc` unchanged.
uint32_t calculateCRC(const void* data, long length, uint32_t crc) {
  const auto* at = static_cast<const uint8_t*>(data);
  for (; length > 0; --length) crc = kCrcTable[(crc ^ *at++) & 0xFF] ^ crc >> 8;
  return crc;
}

uint32_t calculateCRCStream(Stream* stream, uint32_t crc) {
  stream->setPosition(0);
  uint8_t piece[4096];
  for (uint32_t left = stream->getSize(); left;) {
    const uint32_t count = std::min<uint32_t>(left, sizeof piece);
    // A failed read ends the loop, and the result then covers only the pieces before it.
    if (!stream->_read(piece, count)) break;
    crc = calculateCRC(piece, count, crc);
    left -= count;
  }
  stream->setPosition(0);
  return crc;
}
