/*
 * Decodes WAV, MP3, Ogg Vorbis and AAC files that are already in memory. The four functions share
 * a pattern: recognize the file, open the library's decoder under an Owned pointer, tell the
 * Conversion the format with begin, then put samples until the data ends or the Conversion refuses
 * more. Nothing reports an error: a file of another kind adds no samples, and after a failure
 * midway the samples converted so far stay in `out`.
 */
#include "engine/backend/sound/Decoders.h"

#include <SDL_rwops.h>
#include <mpg123.h>
#include <neaacdec.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <array>
#include <cstring>

#include "engine/backend/sound/Mp4.h"
#include "engine/backend/sound/Numbers.h"

namespace engine {
namespace {

constexpr int kMostBroken = 8;  // packets

// The pointer's type chooses the overload. void* stands for AAC, whose handle has no type of its
// own, so a new type without an overload here would be closed as AAC.
struct Closer {
  void operator()(SDL_RWops* source) const { SDL_RWclose(source); }
  void operator()(uint8_t* wav) const { SDL_FreeWAV(wav); }
  void operator()(mpg123_handle* decoder) const { mpg123_delete(decoder); }
  // Frees what the decoder holds, not the struct itself, which is a local of decodeOgg.
  void operator()(OggVorbis_File* decoder) const { ov_clear(decoder); }
  void operator()(void* aac) const { NeAACDecClose(aac); }
};
template <class T>
using Owned = std::unique_ptr<T, Closer>;

// SDL allocates as much memory as the WAV header claims, so first correct the size of a truncated file.
std::vector<uint8_t> withTrueSize(Bytes wav) {
  std::vector<uint8_t> file(wav.begin(), wav.end());
  // The chunks begin after "RIFF", a length and "WAVE", 12 bytes in all. Each has a head of 8
  // bytes.
  for (size_t at = 12; at + 8 <= file.size();) {
    const size_t size = littleNumber(file, at + 4, 4), left = file.size() - at - 8;
    // In a file of 1000 bytes with "data" at 36, 956 bytes are left. If the head claims 5000, it
    // gets 956, lowest byte first: BC 03 00 00.
    if (matchesAt(file, at, "data") && size > left)
      for (size_t i = 0; i < 4; ++i) file[at + 4 + i] = static_cast<uint8_t>(left >> 8 * i);
    // Chunks of odd size are followed by a filler byte. `size` is still the claimed one, so a
    // chunk that was cut off ends the loop.
    at += 8 + size + size % 2;
  }
  return file;
}

size_t readOgg(void* to, size_t one, size_t count, void* source) {
  // The source is the caller's span, which shrinks with each read and so remembers the position.
  // At the end 0 is returned, which vorbisfile takes as the end of the file.
  auto& rest = *static_cast<Bytes*>(source);
  const size_t size = std::min(one * count, rest.size());
  std::memcpy(to, rest.data(), size);
  rest = rest.subspan(size);
  return size / one;
}

}  // namespace

void decodeWav(Bytes file, Conversion& out) {
  if (!matchesAt(file, 0, "RIFF") || !matchesAt(file, 8, "WAVE")) return;
  const auto corrected = withTrueSize(file);
  // SDL reads these bytes in place, so `corrected` must outlive the source.
  const Owned<SDL_RWops> source(SDL_RWFromConstMem(corrected.data(), static_cast<int>(corrected.size())));
  SDL_AudioSpec kind;
  uint8_t* samples = nullptr;
  uint32_t size = 0;
  // The 0 tells SDL not to close the source, which Owned does.
  if (!SDL_LoadWAV_RW(source.get(), 0, &kind, &samples, &size)) return;
  const Owned<uint8_t> owned(samples);
  if (out.begin(kind.format, kind.channels, kind.freq)) out.put(samples, size);
}

void decodeMp3(Bytes file, Conversion& out) {
  // A file starts with a tag or directly with a frame, whose first 11 bits are set: 0xFFFB >> 5 is
  // 0x7FF.
  const bool looksRight = matchesAt(file, 0, "ID3") || bigNumber(file, 0, 2) >> 5 == 0x7FF;
  const Owned<mpg123_handle> decoder(looksRight ? mpg123_new(nullptr, nullptr) : nullptr);
  if (!decoder) return;
  mpg123_param(decoder.get(), MPG123_ADD_FLAGS, MPG123_QUIET, 0);
  const long* rates = nullptr;
  size_t count = 0;
  mpg123_rates(&rates, &count);
  // Clears the list of output formats, then allows only 16-bit stereo at each rate the library
  // knows. That is why begin below can name AUDIO_S16SYS without looking at the encoding.
  mpg123_format_none(decoder.get());
  for (size_t i = 0; i < count; ++i)
    mpg123_format(decoder.get(), rates[i], MPG123_STEREO, MPG123_ENC_SIGNED_16);
  if (mpg123_open_feed(decoder.get()) != MPG123_OK) return;
  if (mpg123_feed(decoder.get(), file.data(), file.size()) != MPG123_OK) return;
  std::array<uint8_t, 1 << 16> samples;
  while (true) {
    size_t got = 0;
    const int state = mpg123_read(decoder.get(), samples.data(), samples.size(), &got);
    // Samples can arrive together with a state that ends the loop, so they are put before the
    // state is examined.
    if (got > 0 && !out.put(samples.data(), got)) return;
    // Also reported before the first samples, so begin comes before put.
    if (state == MPG123_NEW_FORMAT) {
      long rate = 0;
      int channels = 0, encoding = 0;
      mpg123_getformat(decoder.get(), &rate, &channels, &encoding);
      if (!out.begin(AUDIO_S16SYS, channels, rate)) return;
    } else if (state != MPG123_OK) {
      return;
    }
  }
}

void decodeOgg(Bytes file, Conversion& out) {
  if (!matchesAt(file, 0, "OggS")) return;
  OggVorbis_File decoder;
  // With only a read function, vorbisfile treats the source as a stream that it can't seek in, and
  // it closes nothing.
  if (ov_open_callbacks(&file, &decoder, nullptr, 0, {readOgg, nullptr, nullptr, nullptr}) != 0) return;
  const Owned<OggVorbis_File> owned(&decoder);
  std::array<char, 1 << 14> samples;
  while (true) {
    int section = 0;
    // Asks for little-endian (0), 2 bytes per sample, signed (1), which must agree with
    // AUDIO_S16LSB below.
    const long got = ov_read(&decoder, samples.data(), samples.size(), 0, 2, 1, &section);
    if (got == OV_HOLE) continue;  // a gap in the data
    if (got <= 0) return;
    const vorbis_info* kind = ov_info(&decoder, -1);
    // An Ogg file can chain streams of different formats, so the format is passed on after every
    // read.
    if (!kind || !out.begin(AUDIO_S16LSB, kind->channels, kind->rate)) return;
    if (!out.put(samples.data(), static_cast<size_t>(got))) return;
  }
}

void decodeAac(Bytes file, Conversion& out) {
  const auto sound = readMp4(file);
  if (!sound) return;
  const Owned<void> decoder(NeAACDecOpen());
  if (!decoder) return;
  NeAACDecConfiguration* config = NeAACDecGetCurrentConfiguration(decoder.get());
  config->outputFormat = FAAD_FMT_16BIT;
  config->downMatrix = 1;  // downmix to stereo
  NeAACDecSetConfiguration(decoder.get(), config);
  std::vector<uint8_t> bytes(sound->config.begin(),
                             sound->config.end());  // the decoder needs non-const bytes
  unsigned long rate = 0;
  unsigned char channels = 0;
  if (NeAACDecInit2(decoder.get(), bytes.data(), bytes.size(), &rate, &channels) != 0) return;
  int broken = 0;
  for (const Bytes packet : sound->packets) {
    NeAACDecFrameInfo info{};
    bytes.assign(packet.begin(), packet.end());
    const void* samples = NeAACDecDecode(decoder.get(), &info, bytes.data(), bytes.size());
    // Up to eight broken packets are skipped, and the ninth ends the decoding. They are counted
    // over the whole sound, not in a row.
    if (info.error && ++broken > kMostBroken) return;  // broken packets are slow to decode
    // No samples without an error is normal too: the first packet often only prepares the decoder.
    if (info.error || !samples || info.samples == 0) continue;
    // Uses the packet's own rate and channels, as the decoded output can differ from what the
    // initialization reported.
    if (!out.begin(AUDIO_S16SYS, info.channels, static_cast<long>(info.samplerate))) return;
    // `samples` counts all channels together, at 2 bytes each: 1024 per channel in stereo are 2048
    // samples, or 4096 bytes.
    if (!out.put(samples, info.samples * 2)) return;
  }
}

}  // namespace engine
