#pragma once
#include <SDL_audio.h>

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace engine {

inline constexpr int kSoundRate = 44100;  // how everything is mixed: 16 bits, two channels
inline constexpr size_t kMostSamples = 600 * kSoundRate * 4;  // bytes: ten minutes; the rest is left out

using GiveUp = std::function<bool(size_t decodedBytes)>;  // polled during decoding

// Converts a decoder's output to the mixer's format.
class Conversion {
 public:
  explicit Conversion(GiveUp giveUp = {}) : m_giveUp(std::move(giveUp)) {}
  bool begin(SDL_AudioFormat, int channels, long rate);  // also where these change within a sound
  bool put(const void* samples, size_t bytes);           // false: stop decoding
  bool givenUp() const { return m_givenUp; }             // cancelled by the caller
  std::vector<uint8_t> finish();

 private:
  struct Closer {
    void operator()(SDL_AudioStream* stream) const { SDL_FreeAudioStream(stream); }
  };
  void take();
  void end();
  GiveUp m_giveUp;
  bool m_givenUp = false;
  std::unique_ptr<SDL_AudioStream, Closer> m_stream;
  std::vector<uint8_t> m_samples;
  SDL_AudioFormat m_format = 0;
  int m_channels = 0;
  long m_rate = 0;
};

}  // namespace engine
