/*
 * Encrypts and decrypts 8-byte blocks in place with single or triple DES. DES_set_key first turns
 * a key into sixteen round keys, which can then serve for many blocks. A block is split into two
 * halves, permuted and rotated, put through one or three passes of sixteen rounds, and brought
 * back to its normal bit order. The round keys, the rotated halves and the substitution table
 * share one bit layout, so none of them can be changed alone.
 */
#include "res/ciphers/Des.h"

#include <array>
#include <bit>
#include <utility>

namespace {
// The key bit (numbered from 1, parity included) for each position of the two 28-bit registers.
constexpr uint8_t kRegisterFromKey[56] = {57, 49, 41, 33, 25, 17, 9,  1,  58, 50, 42, 34, 26, 18,
                                          10, 2,  59, 51, 43, 35, 27, 19, 11, 3,  60, 52, 44, 36,
                                          63, 55, 47, 39, 31, 23, 15, 7,  62, 54, 46, 38, 30, 22,
                                          14, 6,  61, 53, 45, 37, 29, 21, 13, 5,  28, 20, 12, 4};
// The register bit for each position of a round key: six per S-box.
constexpr uint8_t kRoundFromRegister[48] = {14, 17, 11, 24, 1,  5,  3,  28, 15, 6,  21, 10, 23, 19, 12, 4,
                                            26, 8,  16, 7,  27, 20, 13, 2,  41, 52, 31, 37, 47, 55, 30, 40,
                                            51, 45, 33, 48, 44, 49, 39, 56, 34, 53, 46, 42, 50, 36, 29, 32};

// Round key bits, looked up seven register bits at a time: the first word in the low half, the second in the
// high half. S-boxes 1, 3, 5, 7 use the first word; the others use the second, which is rotated by four
// before use.
constexpr auto kRoundKeyParts = [] {
  // The registers are cut into eight groups of seven bits, four per half, and a group's value
  // selects a word with all the round key bits it supplies. The first round key bit comes from
  // register bit 14, so it is set at place 2 in parts[1], for the values that have bit 6 set.
  std::array<std::array<uint64_t, 128>, 8> parts{};
  for (int i = 0; i < 48; ++i) {
    const int box = i / 6, from = kRoundFromRegister[i] - 1;
    const int place = box / 2 * 8 + 2 + i % 6;
    const uint64_t bit = box % 2 ? uint64_t{std::rotl(1u, place + 4)} << 32 : uint64_t{1} << place;
    for (int value = 0; value < 128; ++value)
      if (value >> from % 7 & 1) parts[from / 7][value] |= bit;
  }
  return parts;
}();

// Exchanges the masked bits of `b` with the bits of `a` that are `shift` positions higher.
inline void exchange(uint32_t& a, uint32_t& b, int shift, uint32_t mask) {
  const uint32_t different = (a >> shift ^ b) & mask;
  b ^= different;
  a ^= different << shift;
}

// The initial permutation of DES, done as five exchanges of bit groups instead of 64 single moves.
inline void permute(uint32_t& low, uint32_t& high) {
  exchange(high, low, 4, 0x0F0F0F0F);
  exchange(low, high, 16, 0x0000FFFF);
  exchange(high, low, 2, 0x33333333);
  exchange(low, high, 8, 0x00FF00FF);
  exchange(high, low, 1, 0x55555555);
}

// An exchange undoes itself, so the same five in reverse order give the final permutation.
inline void permuteBack(uint32_t& low, uint32_t& high) {
  exchange(high, low, 1, 0x55555555);
  exchange(low, high, 8, 0x00FF00FF);
  exchange(high, low, 2, 0x33333333);
  exchange(low, high, 16, 0x0000FFFF);
  exchange(high, low, 4, 0x0F0F0F0F);
}

// The round function. As the halves are kept rotated left by three, the six input bits of an S-box
// lie side by side in u or v, and no expansion step is needed. Table entries go straight into the
// other half, so they must already be permuted and rotated to match.
inline uint32_t mixed(uint32_t half, const uint32_t (&key)[2], const DesTable& t) {
  const uint32_t u = half ^ key[0], v = std::rotr(half ^ key[1], 4);
  return t[0][u >> 2 & 63] ^ t[2][u >> 10 & 63] ^ t[4][u >> 18 & 63] ^ t[6][u >> 26] ^ t[1][v >> 2 & 63] ^
         t[3][v >> 10 & 63] ^ t[5][v >> 18 & 63] ^ t[7][v >> 26];
}

// Handles two rounds per pair, so the halves trade roles without being swapped. Decryption differs
// only in taking the round keys from 15 down to 0.
template <size_t... Pair>
inline void sixteenRounds(uint32_t& right, uint32_t& left, const DES_ks& ks, const DesTable& t, bool encrypt,
                          std::index_sequence<Pair...>) {
  if (encrypt)
    ((left ^= mixed(right, ks.round[2 * Pair], t), right ^= mixed(left, ks.round[2 * Pair + 1], t)), ...);
  else
    ((left ^= mixed(right, ks.round[15 - 2 * Pair], t), right ^= mixed(left, ks.round[14 - 2 * Pair], t)),
     ...);
}

// The halves end up swapped, as the next pass or the final permutation needs them.
inline void rounds(uint32_t& right, uint32_t& left, const DES_ks& ks, const DesTable& t, bool encrypt) {
  sixteenRounds(right, left, ks, t, encrypt, std::make_index_sequence<8>());
  std::swap(right, left);
}

// Holds a block in the rotated layout that mixed() needs. store() must undo the rotation before
// the permutation, the reverse of the constructor's order.
struct Halves {
  uint32_t right, left;
  explicit Halves(const uint32_t* block) : right(block[0]), left(block[1]) {
    permute(right, left);
    right = std::rotl(right, 3), left = std::rotl(left, 3);
  }
  void store(uint32_t* block) {
    right = std::rotr(right, 3), left = std::rotr(left, 3);
    permuteBack(right, left);
    block[0] = right, block[1] = left;
  }
};
}  // namespace

void DES_set_key(const uint8_t key[8], DES_ks* schedule) {
  uint32_t half[2] = {};
  for (int i = 0; i < 56; ++i) {
    const int from = kRegisterFromKey[i] - 1;
    // Key bits count from the top bit of byte 0, register positions from the lowest bit: position
    // 0 takes key bit 57, the top bit of key[7].
    half[i / 28] |= uint32_t{static_cast<uint32_t>(key[from / 8]) >> (7 - from % 8) & 1} << i % 28;
  }
  for (int round = 0; round < 16; ++round) {
    const int turn = round == 0 || round == 1 || round == 8 || round == 15 ? 1 : 2;
    uint64_t words = 0;
    for (int i = 0; i < 2; ++i) {
      // With the first position in the lowest bit, the left rotation of DES becomes a right one.
      half[i] = (half[i] >> turn | half[i] << (28 - turn)) & 0x0FFFFFFF;
      for (int part = 0; part < 4; ++part) words |= kRoundKeyParts[i * 4 + part][half[i] >> part * 7 & 127];
    }
    schedule->round[round][0] = static_cast<uint32_t>(words);
    schedule->round[round][1] = static_cast<uint32_t>(words >> 32);
  }
}

void DES_encrypt1(uint32_t block[2], const DES_ks* ks, const DesTable& table, int encrypt) {
  Halves h(block);
  rounds(h.right, h.left, *ks, table, encrypt != 0);
  h.store(block);
}

// The block must already be permuted, and the result still needs the final permutation.
void DES_encrypt2(uint32_t block[2], const DES_ks* ks, const DesTable& table, int encrypt) {
  uint32_t right = std::rotl(block[0], 3), left = std::rotl(block[1], 3);
  rounds(right, left, *ks, table, encrypt != 0);
  block[0] = std::rotr(right, 3), block[1] = std::rotr(left, 3);
}

// Between passes, a final and an initial permutation would cancel out, so they are done only at
// the two ends.
void DES_encrypt3(uint32_t block[2], const DES_ks* ks1, const DES_ks* ks2, const DES_ks* ks3,
                  const DesTable& table) {
  Halves h(block);
  rounds(h.right, h.left, *ks1, table, true);
  rounds(h.right, h.left, *ks2, table, false);
  rounds(h.right, h.left, *ks3, table, true);
  h.store(block);
}

// Takes the schedules in the same order as DES_encrypt3 and undoes the last pass first.
void DES_decrypt3(uint32_t block[2], const DES_ks* ks1, const DES_ks* ks2, const DES_ks* ks3,
                  const DesTable& table) {
  Halves h(block);
  rounds(h.right, h.left, *ks3, table, false);
  rounds(h.right, h.left, *ks2, table, true);
  rounds(h.right, h.left, *ks1, table, false);
  h.store(block);
}
