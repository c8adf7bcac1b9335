// Sounds from players and servers: whatever they contain, decoding must take little time and memory.
#include <cstdlib>

#include "engine/backend/sound/Mixer.h"
#include "engine/backend/sound/Samples.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  setenv("SDL_AUDIODRIVER", "dummy", 0);
  static const engine::Mixer mixer(1);
  engine::Samples::decode({data, size});
  return 0;
}
