#pragma once
#include "engine/backend/sound/Conversion.h"
#include "engine/base/Text.h"

namespace engine {

// Each decodes as much of a file as it can, and nothing if the file has another format. Any thread.
void decodeWav(Bytes file, Conversion&);
void decodeMp3(Bytes file, Conversion&);
void decodeOgg(Bytes file, Conversion&);
void decodeAac(Bytes file, Conversion&);  // in an MP4 file

}  // namespace engine
