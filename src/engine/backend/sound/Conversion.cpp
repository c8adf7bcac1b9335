/*
 * Gathers a decoder's output in one buffer in the mixer's format, by way of an SDL audio stream. A
 * decoder calls begin before its first put and again whenever the format may have changed; finish
 * hands over the result.
 */
#include "engine/backend/sound/Conversion.h"

#include <algorithm>

namespace engine {
namespace {
constexpr long kLowestRate = 4000, kHighestRate = 192000;
constexpr size_t kPiece = 1 << 16;  // converted piecewise: the output can be much larger than the input
}  // namespace

bool Conversion::begin(SDL_AudioFormat format, int channels, long rate) {
  // Decoders may call this for every packet. An unchanged format keeps the stream, and with it the
  // samples that the resampler still holds.
  if (m_stream && format == m_format && channels == m_channels && rate == m_rate) return true;
  // Comes first so that the rest of the old format lands before the new samples. If the new format
  // is refused, no stream is left and put returns false.
  end();
  if (channels < 1 || channels > 8 || rate < kLowestRate || rate > kHighestRate) return false;
  m_format = format;
  m_channels = channels;
  m_rate = rate;
  m_stream.reset(SDL_NewAudioStream(format, static_cast<uint8_t>(channels), static_cast<int>(rate),
                                    AUDIO_S16SYS, 2, kSoundRate));
  return m_stream != nullptr;
}

bool Conversion::put(const void* samples, size_t bytes) {
  const auto* from = static_cast<const uint8_t*>(samples);
  while (bytes > 0 && m_stream && !m_givenUp) {
    const size_t piece = std::min(bytes, kPiece);
    if (SDL_AudioStreamPut(m_stream.get(), from, static_cast<int>(piece)) != 0) return false;
    take();
    m_givenUp = m_giveUp && m_giveUp(m_samples.size());
    // Checked after the piece is converted, so the buffer can exceed the limit by one piece's
    // output.
    if (m_samples.size() >= kMostSamples) return false;
    from += piece;
    bytes -= piece;
  }
  return bytes == 0 && !m_givenUp;
}

void Conversion::take() {
  const int ready = SDL_AudioStreamAvailable(m_stream.get());
  if (ready <= 0) return;
  const size_t before = m_samples.size();
  m_samples.resize(before + static_cast<size_t>(ready));
  const int got = SDL_AudioStreamGet(m_stream.get(), m_samples.data() + before, ready);
  // Cuts off what SDL didn't fill. An error, -1, adds nothing.
  m_samples.resize(before + static_cast<size_t>(std::max(got, 0)));
}

void Conversion::end() {
  if (!m_stream) return;
  // The stream holds back its last samples until it is flushed.
  SDL_AudioStreamFlush(m_stream.get());
  take();
  m_stream = nullptr;
}

std::vector<uint8_t> Conversion::finish() {
  end();
  m_samples.shrink_to_fit();
  return std::move(m_samples);
}

}  // namespace engine
