/*
 * Tries the decoders in turn and wraps the first usable result in a mixer chunk.
 */
#include "engine/backend/sound/Samples.h"

#include "engine/backend/sound/Decoders.h"

namespace engine {

// The chunk points into `m_bytes` without copying, so the vector must stay unchanged while it
// exists.
Samples::Samples(std::vector<uint8_t> bytes)
    : m_bytes(std::move(bytes)),
      m_chunk(Mix_QuickLoad_RAW(m_bytes.data(), static_cast<uint32_t>(m_bytes.size()))) {}

std::shared_ptr<const Samples> Samples::decode(Bytes file, const GiveUp& giveUp) {
  for (const auto decoder : {decodeWav, decodeOgg, decodeAac, decodeMp3}) {
    Conversion conversion(giveUp);
    decoder(file, conversion);
    // Giving up ends the search; no other decoder is tried.
    if (conversion.givenUp()) break;
    auto bytes = conversion.finish();
    if (bytes.empty()) continue;
    auto samples = std::make_shared<const Samples>(std::move(bytes));
    if (samples->chunk()) return samples;
  }
  return nullptr;
}

}  // namespace engine
