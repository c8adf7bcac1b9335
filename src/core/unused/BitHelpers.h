#pragma once
// Bits and bytes of a 32-bit value, numbered from 1 (the lowest). A number out of range changes nothing.
#include <cstdint>

constexpr uint32_t EGetBit(uint32_t value, int bit) {
  return bit >= 1 && bit <= 31 ? value >> (bit - 1) & 1 : value;
}
constexpr uint32_t ESetBit(uint32_t value, int bit) {
  return bit >= 1 && bit <= 32 ? value | 1u << (bit - 1) : value;
}
constexpr uint32_t EGetByte(uint32_t value, int n) {
  return n >= 1 && n <= 4 ? value >> 8 * (n - 1) & 0xFF : 0;
}
constexpr uint32_t ESetByte(uint32_t value, int n, uint8_t byte) {
  if (n < 1 || n > 4) return value;
  const int shift = 8 * (n - 1);
  return (value & ~(0xFFu << shift)) | static_cast<uint32_t>(byte) << shift;
}
