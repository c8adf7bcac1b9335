// A particle file, and a few steps of its system.
#include <cstdlib>

#include "render/particles/ZELParticleSystem.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  auto file = ParticleFile::parse({data, size});
  if (!file) return 0;
  ZELParticleSystem system(std::move(file->emitter), std::move(file->movement));
  system.header = file->header;
  system.trailer = file->trailer;
  // Steps of 0.09 give six updates, from 1 to 1.45. The flag is set after the one at 1.36, so the
  // loop turns it on for the last update alone.
  for (float time = 1; time < 1.5f; time += 0.09f) {
    system.Update(time, {});
    system.burstActive = time > 1.3f;
    if (system.particleCount() > ZELParticleSystem::kMaxParticles) std::abort();
  }
  return 0;
}
