/*
 * Opens SDL_mixer's stereo output with the requested number of channels, and closes it on request
 * or at destruction.
 */
#include "engine/backend/sound/Mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <string>
#include <utility>

#include "engine/backend/sound/Conversion.h"
#include "engine/base/Log.h"

namespace engine {
namespace {
constexpr int kSamplesAhead = 1024;  // 23 ms
}

Mixer::Mixer(int voices) {
  m_open = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
           Mix_OpenAudioDevice(kSoundRate, AUDIO_S16SYS, 2, kSamplesAhead, nullptr, 0) == 0;
  if (m_open) {
    Mix_AllocateChannels(voices);
    return;
  }
  static std::string logged;  // the device is tried again and again
  const std::string problem = SDL_GetError();
  // Only a message that differs from the previous one is logged.
  if (std::exchange(logged, problem) != problem) logLine(LogLevel::Error, "Audio", "no sound: " + problem);
}

Mixer::~Mixer() {
  close();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Mixer::close() {
  // Clearing the flag in the same step lets the destructor call this again after an earlier
  // `close`.
  if (std::exchange(m_open, false)) Mix_CloseAudio();
}

}  // namespace engine
