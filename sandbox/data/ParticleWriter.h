#pragma once
// Writes a ".psf" file.
#include <bit>

#include "render/particles/ParticleFile.h"
#include "sandbox/data/Writing.h"

// `blocks`: the emitter block and then the movement block, value by value.
inline std::vector<uint8_t> particleFileBytes(const ParticleHeader& header, const std::vector<float>& blocks,
                                              std::optional<ParticleTrailer> trailer = {}) {
  std::vector<uint8_t> file;
  const auto put = [&](const auto& value) {
    writing::append(file, std::span(reinterpret_cast<const uint8_t*>(&value), sizeof value));
  };
  put(header);
  for (const float value : blocks) put(value);
  if (trailer) trailer->eachField([&](const auto&... fields) { (put(fields), ...); });
  return file;
}

inline float integerField(int32_t value) { return std::bit_cast<float>(value); }
