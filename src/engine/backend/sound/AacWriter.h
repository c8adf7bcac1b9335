#pragma once
#include <cstdint>
#include <span>
#include <vector>

namespace engine {

inline constexpr int kVoiceRate = 16000;  // samples per second, one channel

// An ".m4a" file with these samples as AAC. Empty if there are none or the encoder fails.
std::vector<uint8_t> encodeVoice(std::span<const int16_t> samples);

}  // namespace engine
