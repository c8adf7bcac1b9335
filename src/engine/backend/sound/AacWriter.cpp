/*
 * Turns voice samples into a complete M4A file in memory. encodePackets gives the encoder 1024
 * samples at a time and collects a packet for each block. encodeVoice then joins a type box, the
 * packets' data and the index from movie, in this order, so that the data's position is known
 * before the index is built. Boxes are built from the inside out, because each begins with its
 * length. If the encoder fails, the result is empty rather than a shortened recording.
 */
#include "engine/backend/sound/AacWriter.h"

#include <vo-aacenc/cmnMemory.h>
#include <vo-aacenc/voAAC.h>

#include <algorithm>
#include <array>
#include <string>

namespace engine {
namespace {

constexpr int kBitRate = 24000;
constexpr size_t kPacketSamples = 1024;
constexpr size_t kEncoderDelay = 2 * kPacketSamples;  // at most; appended silence flushes the last samples
// In bits 00010 1000 0001 000: object type 2, rate index 8, one channel. It must change together
// with kVoiceRate.
constexpr uint32_t kDecoderConfig = 0x1408;           // AAC-LC, 16 kHz, one channel

std::vector<std::string> encodePackets(std::span<const int16_t> samples) {
  VO_AUDIO_CODECAPI api{};
  voGetAACEncAPI(&api);
  VO_MEM_OPERATOR memory{
      .Alloc = cmnMemAlloc, .Free = cmnMemFree, .Set = cmnMemSet, .Copy = cmnMemCopy, .Check = cmnMemCheck};
  VO_CODEC_INIT_USERDATA user{.memflag = VO_IMF_USERMEMOPERATOR, .memData = &memory};
  VO_HANDLE encoder = nullptr;
  if (api.Init(&encoder, VO_AUDIO_CodingAAC, &user) != VO_ERR_NONE) return {};
  // Without ADTS the packets carry no headers of their own. The MP4 index supplies their sizes and
  // the decoder's settings.
  AACENC_PARAM settings{.sampleRate = kVoiceRate, .bitRate = kBitRate, .nChannels = 1, .adtsUsed = 0};
  bool good = api.SetParam(encoder, VO_PID_AAC_ENCPARAM, &settings) == VO_ERR_NONE;

  std::vector<std::string> packets;
  // Goes on past the end by the encoder's delay: 16000 samples run to 18048 and so give 18
  // packets.
  for (size_t at = 0; good && at < samples.size() + kEncoderDelay; at += kPacketSamples) {
    // Zeroed anew for each block, so the last piece is filled up with silence and the blocks after
    // it are silent: of 16000 samples, the 16th block holds 640 and 384 zeros.
    std::array<int16_t, kPacketSamples> block{};
    if (at < samples.size())
      std::copy_n(&samples[at], std::min(kPacketSamples, samples.size() - at), block.begin());
    std::array<uint8_t, 8192> packet{};
    VO_CODECBUFFER input{.Buffer = reinterpret_cast<uint8_t*>(block.data()), .Length = sizeof block};
    VO_CODECBUFFER output{.Buffer = packet.data(), .Length = sizeof packet};
    VO_AUDIO_OUTPUTINFO info{};
    api.SetInputData(encoder, &input);
    good = api.GetOutputData(encoder, &output, &info) == VO_ERR_NONE;
    if (good) packets.emplace_back(packet.begin(), packet.begin() + output.Length);
  }
  // An error ends the loop instead of returning from it, so that the encoder is released here in
  // either case.
  api.Uninit(encoder);
  if (!good) packets.clear();
  return packets;
}

// ---- The MP4 container: nested boxes of big-endian numbers

template <class... Numbers>
std::string u32(Numbers... numbers) {
  // Highest byte first, whatever the machine's order: 0x1408 becomes 00 00 14 08. u16 drops the
  // first two bytes, so its number must be below 65536.
  std::string bytes;
  for (const uint32_t number : {static_cast<uint32_t>(numbers)...})
    for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(number >> shift);
  return bytes;
}
std::string u16(uint32_t number) { return u32(number).substr(2); }
std::string zeros(size_t count) { return std::string(count, '\0'); }
std::string box(const char* kind, const std::string& content) {
  // The length includes the 8 bytes of length and kind, so an empty box says 8. The kind must have
  // four characters.
  return u32(content.size() + 8) + kind + content;
}
std::string descriptor(char tag, const std::string& content) {
  // The length is a single byte whose high bit would announce another one, so the content must
  // stay below 128 bytes. The longest here has 25.
  return std::string{tag, static_cast<char>(content.size())} + content;
}

std::string sampleDescription() {
  constexpr uint32_t kAacAudioStream = 0x4015;
  const std::string decoder = descriptor(
      4, u16(kAacAudioStream) + zeros(3) + u32(kBitRate, kBitRate) + descriptor(5, u16(kDecoderConfig)));
  const std::string stream = descriptor(3, zeros(3) + decoder + descriptor(6, "\2"));
  // The rate is a fixed-point number with 16 bits after the point. 16000 << 16 is 1048576000,
  // which still fits an int.
  const std::string format = zeros(6) + u16(1) + zeros(8) + u16(1) + u16(16) + u32(0, kVoiceRate << 16);
  return box("stsd", u32(0, 1) + box("mp4a", format + box("esds", u32(0) + stream)));
}

// All packets form one chunk at `dataOffset`.
std::string movie(const std::vector<std::string>& packets, size_t dataOffset) {
  constexpr uint32_t kOne = 0x10000, kFullVolume = 0x1000000, kUnknownLanguage = 0x55C40000;
  // The duration is in samples because the boxes below give kVoiceRate as their time scale: 18
  // packets are 18432 units, or 1.152 seconds, including the appended silence.
  const size_t count = packets.size(), duration = count * kPacketSamples;
  // A 3x3 matrix that changes nothing. Its last number has 30 bits after the point, so there
  // 0x40000000 is 1.
  const std::string identity = u32(kOne, 0, 0, 0, kOne, 0, 0, 0, 0x40000000);
  // The second zero says that the packets have no common size, so a size for each must follow the
  // count.
  std::string sizes = u32(0, 0, count);
  for (const std::string& packet : packets) sizes += u32(packet.size());
  // One entry each is enough for times and chunks: every packet lasts 1024 samples, and the single
  // chunk holds them all.
  const std::string table = sampleDescription() + box("stts", u32(0, 1, count, kPacketSamples)) +
                            box("stsc", u32(0, 1, 1, count, 1)) + box("stsz", sizes) +
                            box("stco", u32(0, 1, dataOffset));
  const std::string information =
      box("smhd", zeros(8)) + box("dinf", box("dref", u32(0, 1) + box("url ", u32(1)))) + box("stbl", table);
  const std::string media = box("mdhd", u32(0, 0, 0, kVoiceRate, duration, kUnknownLanguage)) +
                            box("hdlr", zeros(8) + "soun" + zeros(13)) + box("minf", information);
  const std::string track =
      box("tkhd", u32(3, 0, 0, 1, 0, duration, 0, 0, 0, kFullVolume) + identity + zeros(8)) +
      box("mdia", media);
  const std::string header =
      u32(0, 0, 0, kVoiceRate, duration, kOne, kFullVolume, 0, 0) + identity + zeros(24) + u32(2);
  return box("moov", box("mvhd", header) + box("trak", track));
}

}  // namespace

std::vector<uint8_t> encodeVoice(std::span<const int16_t> samples) {
  const std::vector<std::string> packets =
      samples.empty() ? std::vector<std::string>() : encodePackets(samples);
  if (packets.empty()) return {};
  std::string data;
  for (const std::string& packet : packets) data += packet;
  const std::string type = box("ftyp", "M4A " + u32(0) + "M4A mp42isom");
  // The packets start after the type box and the 8-byte head of "mdat": 28 + 8 = 36. Anything put
  // in front of them must be added to this offset.
  const std::string file = type + box("mdat", data) + movie(packets, type.size() + 8);
  return {file.begin(), file.end()};
}

}  // namespace engine
