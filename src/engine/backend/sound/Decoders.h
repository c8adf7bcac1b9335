#pragma once
#include "engine/backend/sound/Conversion.h"
#include "engine/base/Text.h"

namespace engine {

// Each reads a whole file as far as it can, and gives nothing when it is of another kind. Any thread.
void decodeWav(Bytes file, Conversion&);
void decodeMp3(Bytes file, Conversion&);
void decodeOgg(Bytes file, Conversion&);
void decodeAac(Bytes file, Conversion&);  // in an MP4 file

}  // namespace engine
