#pragma once
#include <SDL_mixer.h>

#include <memory>
#include <vector>

#include "engine/backend/sound/Conversion.h"
#include "engine/base/Text.h"

namespace engine {

class Samples {  // a decoded sound
 public:
  // WAV, MP3, Ogg Vorbis or AAC, detected by content. Null: empty, too long, or cancelled. Any thread, while
  // the mixer is open.
  static std::shared_ptr<const Samples> decode(Bytes file, const GiveUp& = {});
  explicit Samples(std::vector<uint8_t> bytes);
  ~Samples() { Mix_FreeChunk(m_chunk); }
  Samples(const Samples&) = delete;
  Mix_Chunk* chunk() const { return m_chunk; }
  size_t bytes() const { return m_bytes.size(); }

 private:
  std::vector<uint8_t> m_bytes;
  Mix_Chunk* m_chunk;
};

}  // namespace engine
