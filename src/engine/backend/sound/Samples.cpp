#include "engine/backend/sound/Samples.h"

#include <neaacdec.h>

#include "engine/backend/sound/Examine.h"
#include "engine/backend/sound/Mp4.h"

namespace engine {
namespace {

constexpr double kMostSeconds = 600;  // 106 MB

struct Closer {
  void operator()(void* decoder) const { NeAACDecClose(decoder); }
  void operator()(SDL_AudioStream* stream) const { SDL_FreeAudioStream(stream); }
  void operator()(SDL_RWops* source) const { SDL_RWclose(source); }
};

std::vector<uint8_t> decodeAac(const Mp4Sound& sound) {
  const std::unique_ptr<void, Closer> decoder(NeAACDecOpen());
  if (!decoder) return {};
  NeAACDecConfiguration* config = NeAACDecGetCurrentConfiguration(decoder.get());
  config->outputFormat = FAAD_FMT_16BIT;
  config->downMatrix = 1;  // more than two channels become two
  NeAACDecSetConfiguration(decoder.get(), config);
  std::vector<uint8_t> head(sound.config.begin(), sound.config.end());
  unsigned long rate = 0;
  unsigned char channels = 0;
  if (NeAACDecInit2(decoder.get(), head.data(), head.size(), &rate, &channels) != 0) return {};

  std::unique_ptr<SDL_AudioStream, Closer> stream;
  for (const Bytes packet : sound.packets) {
    NeAACDecFrameInfo info{};
    std::vector<uint8_t> bytes(packet.begin(), packet.end());  // the decoder wants to own them
    const void* samples = NeAACDecDecode(decoder.get(), &info, bytes.data(), bytes.size());
    if (info.error || !samples || info.samples == 0) continue;
    if (!stream) {
      channels = info.channels;
      rate = info.samplerate;
      if (channels < 1 || channels > 2 || rate < 7000 || rate > 96000) return {};
      stream.reset(
          SDL_NewAudioStream(AUDIO_S16SYS, channels, static_cast<int>(rate), AUDIO_S16SYS, 2, kSoundRate));
      if (!stream) return {};
    }
    if (info.channels != channels || info.samplerate != rate) break;
    SDL_AudioStreamPut(stream.get(), samples, static_cast<int>(info.samples * 2));
  }
  if (!stream) return {};
  SDL_AudioStreamFlush(stream.get());
  std::vector<uint8_t> all(static_cast<size_t>(SDL_AudioStreamAvailable(stream.get())));
  const int got = SDL_AudioStreamGet(stream.get(), all.data(), static_cast<int>(all.size()));
  all.resize(static_cast<size_t>(std::max(got, 0)));
  return all;
}

}  // namespace

Samples::Samples(std::vector<uint8_t> samples)
    : m_samples(std::move(samples)),
      m_chunk(Mix_QuickLoad_RAW(m_samples.data(), static_cast<uint32_t>(m_samples.size()))) {}

std::shared_ptr<const Samples> Samples::decode(Bytes file) {
  const auto facts = examineSound(file);
  if (!facts || facts->seconds > kMostSeconds) return nullptr;
  std::shared_ptr<const Samples> samples;
  if (facts->kind == SoundKind::Mp4) {
    samples = std::make_shared<Samples>(decodeAac(*readMp4(file)));
  } else {
    // The mixer doesn't close the source on each of its errors.
    const std::unique_ptr<SDL_RWops, Closer> source(
        SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())));
    samples = std::make_shared<Samples>(Mix_LoadWAV_RW(source.get(), 0));
  }
  return samples->chunk() && samples->bytes() > 0 ? samples : nullptr;
}

}  // namespace engine
