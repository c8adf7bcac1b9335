#pragma once
#include <memory>

#include "engine/system/Audio.h"

namespace engine {

// One at a time; it opens the sound device at the first sound. A short sound that is asked for several times
// at one moment plays once, under one id.
std::unique_ptr<Audio> makeAudio();

}  // namespace engine
