#pragma once
#include <memory>

#include "engine/system/Audio.h"

namespace engine {

std::unique_ptr<Audio> makeAudio();  // one at a time; opens the sound device at the first sound

}  // namespace engine
