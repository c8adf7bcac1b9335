// The sound tables.
#include "render/sound/SoundTables.h"

// Every parser gets the same whole text, so one saved input exercises all five, whichever format
// it resembles.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t length) {
  const std::string_view text(reinterpret_cast<const char*>(bytes), length);
  parseSoundIni(text);
  parseSceneSounds(text);
  parseGroundSounds(text);
  parseAnimationSounds(text);
  parseMapMusic(text, "town");
  return 0;
}
