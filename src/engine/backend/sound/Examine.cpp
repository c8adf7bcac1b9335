/*
 * Recognises a sound's format by its content and works out a duration from headers and packet
 * counts, without decoding. `examineSound` tries one function per format, and the first to return
 * a value names the kind. Where the exact length isn't at hand, the functions count too much
 * rather than too little.
 */
#include "engine/backend/sound/Examine.h"

#include <algorithm>

#include "engine/backend/sound/Mp4.h"
#include "engine/backend/sound/Numbers.h"

namespace engine {
namespace {

using Seconds = std::optional<double>;

// The whole file counts as samples, headers included: 176444 bytes of 16-bit stereo at 44100 Hz
// give 1.0002 s, not 1.
Seconds secondsOfWav(Bytes file) {
  if (!standsAt(file, 0, "RIFF") || !standsAt(file, 8, "WAVE")) return std::nullopt;
  for (size_t at = 12; at + 8 <= file.size();) {
    const size_t size = littleNumber(file, at + 4, 4);
    if (standsAt(file, at, "fmt ")) {
      const double channels = littleNumber(file, at + 10, 2), rate = littleNumber(file, at + 12, 4);
      const double bits = littleNumber(file, at + 22, 2);
      if (channels == 0 || rate == 0 || bits == 0) return std::nullopt;
      return static_cast<double>(file.size()) * 8 / (channels * bits * rate);
    }
    // Chunks are padded to even length: one of 5 bytes takes 8 + 5 + 1 = 14.
    at += 8 + size + size % 2;
  }
  return std::nullopt;
}

struct Mp3Frame {
  size_t bytes;
  double seconds;
};

std::optional<Mp3Frame> mp3FrameAt(Bytes file, size_t at) {
  constexpr int kKilobits[2][15] = {{0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160},
                                    {0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320}};
  constexpr int kRates[] = {44100, 48000, 32000};
  const auto head = static_cast<uint32_t>(bigNumber(file, at, 4));
  const uint32_t version = head >> 19 & 3, layer = head >> 17 & 3;
  const uint32_t kilobits = head >> 12 & 15, rate = head >> 10 & 3;
  // Version 3 is MPEG-1, 2 is MPEG-2, 0 is MPEG-2.5 and 1 is reserved; layer 1 means Layer III.
  // Past the end the header reads as 0 and fails here.
  if (head >> 21 != 0x7FF || version == 1 || layer != 1 || kilobits == 15 || rate == 3) return std::nullopt;
  const bool full = version == 3;
  const int perSecond = kRates[rate] / (full ? 1 : version == 2 ? 2 : 4);
  const int samples = full ? 1152 : 576;
  // For MPEG-1 at 128 kbit/s and 44100 Hz: 1152 * 125 * 128 / 44100 = 417 bytes, plus the padding
  // byte if its bit is set.
  const size_t size =
      static_cast<size_t>(samples) * 125 * kKilobits[full][kilobits] / perSecond + (head >> 9 & 1);
  // Bit rate index 0 gives a size of 0 or 1; the minimum of 4 keeps the caller's loop moving.
  return Mp3Frame{std::max<size_t>(size, 4), static_cast<double>(samples) / perSecond};
}

Seconds secondsOfMp3(Bytes file) {
  size_t at = 0;
  while (standsAt(file, at, "ID3")) {  // tags; the size has 7 bits a byte
    const uint64_t size = bigNumber(file, at + 6, 4);
    at += 10 + ((size >> 24 & 127) << 21 | (size >> 16 & 127) << 14 | (size >> 8 & 127) << 7 | (size & 127));
  }
  while (at < file.size() && file[at] == 0) ++at;
  const auto first = mp3FrameAt(file, at);
  // A lone header can occur by chance in other data, so a second must follow directly unless the
  // first frame reaches the end of the file.
  if (!first || (at + first->bytes < file.size() && !mp3FrameAt(file, at + first->bytes)))
    return std::nullopt;
  double seconds = 0;
  while (at + 4 <= file.size()) {
    const auto frame = mp3FrameAt(file, at);
    if (frame) seconds += frame->seconds;
    // Between frames it moves on byte by byte until a header fits again.
    at += frame ? frame->bytes : 1;
  }
  return seconds;
}

Seconds secondsOfOgg(Bytes file) {
  // The first page has a 27-byte header and one length byte, so its packet starts at 28.
  if (!standsAt(file, 0, "OggS") || !standsAt(file, 28, "\x01vorbis")) return std::nullopt;
  const std::string_view text = textOf(file);
  double packets = 0, perPacket = 0;
  for (size_t at = 0; at != std::string_view::npos; at = text.find("OggS", at + 4)) {
    const size_t pieces = littleNumber(file, at + 26, 1), body = at + 27 + pieces;
    // A length byte below 255 ends a packet; 255 continues it. So 255, 255, 90 is one packet of
    // 600 bytes.
    for (size_t i = 0; i < pieces; ++i) packets += littleNumber(file, at + 27 + i, 1) < 255;
    if (!standsAt(file, body, "\x01vorbis")) continue;
    const double rate = littleNumber(file, body + 12, 4);
    if (rate == 0) return std::nullopt;
    // A packet yields at most half a long block. An upper nibble of 11 means 2048 samples, so 1024
    // / 44100 = 0.023 s.
    perPacket = std::max(perPacket, (1u << (littleNumber(file, body + 28, 1) >> 4)) / 2 / rate);
  }
  return packets * perPacket;
}

Seconds secondsOfMp4(Bytes file) {
  const auto sound = readMp4(file);
  if (!sound) return std::nullopt;
  constexpr double kLongestPacket = 2048.0 / 8000;
  // AAC packets give 1024 samples, or 2048 with band replication; the larger is assumed. At an
  // unknown rate each packet counts as 0.256 s.
  const double longest = sound->rate ? 2048.0 / sound->rate : kLongestPacket;
  return static_cast<double>(sound->packets.size()) * longest;
}

}  // namespace

std::optional<SoundFacts> examineSound(Bytes file) {
  // MP3 comes last: it has no signature at a fixed place, only a bit pattern that other formats
  // may contain.
  constexpr struct {
    SoundKind kind;
    Seconds (*seconds)(Bytes);
  } kKinds[] = {{SoundKind::Wav, secondsOfWav},
                {SoundKind::Ogg, secondsOfOgg},
                {SoundKind::Mp4, secondsOfMp4},
                {SoundKind::Mp3, secondsOfMp3}};
  for (const auto& [kind, seconds] : kKinds)
    if (const Seconds found = seconds(file)) return SoundFacts{kind, *found};
  return std::nullopt;
}

}  // namespace engine
