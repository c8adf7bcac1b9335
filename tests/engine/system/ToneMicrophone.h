#pragma once
// A microphone that hears a tone: SDL's "disk" driver records from a file.
#include <SDL.h>

#include <cmath>
#include <cstdlib>
#include <fstream>
#include <numbers>
#include <string>
#include <vector>

#include "engine/backend/sound/AacWriter.h"
#include "engine/backend/sound/Mixer.h"
#include "engine/backend/sound/Samples.h"

namespace engine {

constexpr double kTonePitch = 440;

inline void recordFrom(const std::string& file) {
  setenv("SDL_AUDIODRIVER", "disk", 1);
  setenv("SDL_DISKAUDIOFILEIN", file.c_str(), 1);
}

// Where SDL 2 is a layer over SDL 3, the driver has a rate of its own, like a real microphone. Otherwise it
// takes the file for what the client asks for.
inline int diskRate() {
  SDL_AudioSpec driver{};
  SDL_InitSubSystem(SDL_INIT_AUDIO);
  if (SDL_GetNumAudioDevices(SDL_TRUE) > 0) SDL_GetAudioDeviceSpec(0, SDL_TRUE, &driver);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  return driver.freq ? driver.freq : kVoiceRate;
}

inline void recordTone(const std::string& file) {
  recordFrom(file);
  const int rate = diskRate();
  std::vector<int16_t> tone(size_t{60} * rate);
  for (size_t i = 0; i < tone.size(); ++i)
    tone[i] = static_cast<int16_t>(12000 * std::sin(2 * std::numbers::pi * kTonePitch * i / rate));
  std::ofstream(file, std::ios::binary).write(reinterpret_cast<const char*>(tone.data()), 2 * tone.size());
}

// Of the second quarter of a second, left channel. 0: it isn't a sound, or is shorter.
inline double pitchOf(Bytes clip) {
  const Mixer mixer(1);
  const auto sound = Samples::decode(clip);
  const size_t count = kSoundRate / 4;
  if (!sound || sound->bytes() / 4 <= 2 * count) return 0;
  const auto* const stereo = reinterpret_cast<const int16_t*>(sound->chunk()->abuf);
  int rises = 0;
  for (size_t i = count; i < 2 * count; ++i) rises += stereo[2 * i] < 0 && stereo[2 * i + 2] >= 0;
  return 4 * rises;
}

}  // namespace engine
