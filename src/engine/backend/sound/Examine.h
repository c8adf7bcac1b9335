#pragma once
#include <optional>

#include "engine/base/Text.h"

namespace engine {

enum class SoundKind { Wav, Mp3, Ogg, Mp4 };
struct SoundFacts {
  SoundKind kind;
  double seconds;  // it lasts no longer; known before a decoder asks for memory
};

std::optional<SoundFacts> examineSound(Bytes file);  // by its content; null: no sound that we play

}  // namespace engine
