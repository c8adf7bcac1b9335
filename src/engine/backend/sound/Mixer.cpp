#include "engine/backend/sound/Mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>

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
  if (m_open)
    Mix_AllocateChannels(voices);
  else
    logLine(LogLevel::Error, "Audio", std::string("no sound: ") + SDL_GetError());
}

Mixer::~Mixer() {
  close();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Mixer::close() {
  if (std::exchange(m_open, false)) Mix_CloseAudio();
}

}  // namespace engine
