#pragma once
#include <SDL_mixer.h>

#include <memory>
#include <vector>

#include "engine/base/Text.h"

namespace engine {

// How everything is decoded and mixed: two channels of 16 bits.
inline constexpr int kSoundRate = 44100;

class Samples {  // a decoded sound
 public:
  // Null: no sound, or far too long. Any thread, while the mixer is open.
  static std::shared_ptr<const Samples> decode(Bytes file);
  explicit Samples(Mix_Chunk* chunk) : m_chunk(chunk) {}
  explicit Samples(std::vector<uint8_t> samples);
  ~Samples() { Mix_FreeChunk(m_chunk); }
  Samples(const Samples&) = delete;
  Mix_Chunk* chunk() const { return m_chunk; }
  size_t bytes() const { return m_chunk->alen; }

 private:
  std::vector<uint8_t> m_samples;
  Mix_Chunk* m_chunk;
};

}  // namespace engine
