/*
 * Records 16-bit mono sound into memory and writes it as an encoded file when stopped. SDL's audio
 * thread appends to `m_samples` through `take`, while the device methods start, measure and end
 * the recording. They share one `Microphone`, whose `close` ends the callback before the samples
 * are taken out.
 */
#include "engine/backend/sound/Microphone.h"

#include <SDL.h>

#include <algorithm>
#include <memory>
#include <utility>

#include "engine/backend/sound/AacWriter.h"
#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/system/Files.h"

namespace engine {
namespace {

// One minute. Later blocks are dropped while the device stays open, and `amplitude` then returns
// 0.
constexpr size_t kMaxSamples = size_t{60} * kVoiceRate;

// The microphone is open only while it records.
class Microphone {
 public:
  ~Microphone() { close(); }

  bool start(const std::string& path) {
    if (m_device != 0 || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    const SDL_AudioSpec format{.freq = kVoiceRate,
                               .format = AUDIO_S16SYS,
                               .channels = 1,
                               .samples = 512,
                               .callback = take,
                               .userdata = this};
    // No callback runs yet, so this needs no lock.
    m_samples.clear();
    m_measured = 0;
    m_device = SDL_OpenAudioDevice(nullptr, SDL_TRUE, &format, nullptr, 0);
    if (m_device == 0) {
      logLine(LogLevel::Error, "Audio", std::string("no microphone: ") + SDL_GetError());
      SDL_QuitSubSystem(SDL_INIT_AUDIO);
      return false;
    }
    m_path = path;
    // SDL opens devices paused; recording begins only here.
    SDL_PauseAudioDevice(m_device, 0);
    return true;
  }

  bool stop() {
    // Closing comes first: once it returns, the audio thread no longer touches `m_samples`.
    if (!close()) return false;
    const std::vector<uint8_t> file = encodeVoice(std::exchange(m_samples, {}));
    return !file.empty() && app().files.write(m_path, file);
  }

  // Returns whether it was recording.
  bool close() {
    if (m_device == 0) return false;
    SDL_CloseAudioDevice(std::exchange(m_device, 0));
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return true;
  }

  // The loudest sample since the last call.
  int amplitude() {
    if (m_device == 0) return 0;
    // Without the lock, `take` could reallocate the vector during the loop.
    SDL_LockAudioDevice(m_device);
    int loudest = 0;
    for (; m_measured < m_samples.size(); ++m_measured)
      loudest = std::max(loudest, std::abs(m_samples[m_measured]));
    SDL_UnlockAudioDevice(m_device);
    // The absolute value of -32768 is 32768, one above the promised range.
    return std::min(loudest, int{INT16_MAX});
  }

 private:
  // On SDL's audio thread, under the device's lock.
  static void take(void* microphone, Uint8* bytes, int length) {
    std::vector<int16_t>& samples = static_cast<Microphone*>(microphone)->m_samples;
    const auto* const first = reinterpret_cast<const int16_t*>(bytes);
    // `length` is in bytes: 1024 bytes are 512 samples. The limit is checked before a whole block
    // is added, so the last one may pass it slightly.
    if (samples.size() < kMaxSamples) samples.insert(samples.end(), first, first + length / sizeof *first);
  }

  SDL_AudioDeviceID m_device = 0;
  std::string m_path;
  std::vector<int16_t> m_samples;
  size_t m_measured = 0;
};

}  // namespace

void provideMicrophone(Device& device) {
  // The lambdas own it jointly; when the last is destroyed, an open recording is closed and not
  // written.
  const auto microphone = std::make_shared<Microphone>();
  // The desktop needs no permission.
  device.provide("hasRecordPermission", [](const std::string&) { return true; });
  device.provide("requestRecordPermission", [](const std::string&) { return std::monostate(); });
  device.provide("startRecord", [microphone](const std::string& path) { return microphone->start(path); });
  device.provide("stopRecord", [microphone](const std::string&) { return microphone->stop(); });
  // Nothing is written; the samples remain until the next `start` clears them.
  device.provide("cancelRecord", [microphone](const std::string&) { return microphone->close(); });
  device.provide("getAmplitude", [microphone](const std::string&) { return microphone->amplitude(); });
}

}  // namespace engine
