/*
 * Copies numbers out of raw bytes, so they needn't be aligned; the byte order is the host's.
 */
#pragma once
// Numbers inside file records.
#include <cstdint>
#include <cstring>

template <class T>
T numberAt(const uint8_t* bytes) {
  T value;
  std::memcpy(&value, bytes, sizeof value);
  return value;
}
inline uint16_t word16(const uint8_t* bytes) { return numberAt<uint16_t>(bytes); }
inline uint32_t word32(const uint8_t* bytes) { return numberAt<uint32_t>(bytes); }
