/*
 * Times the program's own DES against libcrypto's on the same megabyte of pseudo-random bytes.
 * Each side enciphers its own copy in place, and the ratio counts only if both copies end up
 * equal.
 */
#include <cstring>
#include <vector>

#include "Bench.h"
#include "core/settings/DesTable.h"
#include "res/Yardsticks.h"
#include "res/ciphers/Des.h"

namespace {

constexpr uint8_t kKey[8] = {0x13, 0x34, 0x57, 0x79, 0x9B, 0xBC, 0xDF, 0xF1};

void encipher(std::vector<uint8_t>& bytes) {
  DES_ks schedule;
  DES_set_key(kKey, &schedule);
  // Each block of 8 bytes is enciphered by itself, so the size must be a multiple of 8; 1 << 20
  // bytes make 131,072 blocks.
  for (size_t at = 0; at < bytes.size(); at += 8) {
    uint32_t block[2];
    std::memcpy(block, bytes.data() + at, 8);
    DES_encrypt1(block, &schedule, kPublishedDesTable, 1);
    std::memcpy(bytes.data() + at, block, 8);
  }
}

double measure() {
  std::vector<uint8_t> ours(1 << 20);
  // Takes the top byte of each generator step, because the low bits of such a generator repeat
  // after short periods.
  for (uint32_t value = 1; uint8_t& byte : ours) byte = (value = value * 1664525 + 1013904223) >> 24;
  std::vector<uint8_t> theirs = ours;
  const double ratio = bench::ratio([&] { encipher(ours); }, [&] { encipherWithLibcrypto(kKey, theirs); });
  return ours == theirs ? ratio : 1e9;  // the results must match
}

const bench::Row row{"des over a megabyte, to libcrypto", 1.5, measure};

}  // namespace
