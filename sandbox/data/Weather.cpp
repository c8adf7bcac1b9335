// The particle systems of rain and snow, which only the gallery shows. Their textures are in
// sandbox/pictures/tables/loose.txt.
#include <numbers>

#include "sandbox/data/Makers.h"
#include "sandbox/data/ParticleWriter.h"

void addWeather(DataBundle& bundle) {
  // Twice the screen's width: wrapped around, the particles spread evenly.
  constexpr float kWidth = 2144, kHeight = 1206;
  // The values of a line emitter, in the order the file needs: its width, the direction in
  // radians, and a whole number packed into a float field. Rain and snow share them.
  const std::vector<float> downwards{kWidth, std::numbers::pi_v<float>,
                                     integerField(ZELEmiterLine::BothSides)};
  // Takes header and trailer by value, so that it can fill in what all three systems have in
  // common: colours at full strength, a duration of -1 and the blend mode. Whatever a caller sets
  // in these fields is overwritten.
  const auto add = [&](const std::string& name, ParticleHeader header, const std::vector<float>& emitter,
                       ParticleTrailer trailer) {
    std::ranges::fill(header.startColor, 1);
    std::ranges::fill(header.endColor, 1);
    header.duration = -1;
    trailer.blendMode = 5;
    bundle.add("datas/particle/SampleEffect/" + name + ".psf", particleFileBytes(header, emitter, trailer));
  };
  add("rain",
      {.startAlpha = 0.6f,
       .alphaVariance = 0.3f,
       .endAlpha = 0.4f,
       .startSize = 3,
       .endSize = 3,
       .speed = 760,
       .speedVariance = 160,
       .life = 0.9f,
       .firstTexture = 27,
       .emitterKind = EmitterKind::Line},
      downwards, {.heightFactor = 10});
  add("RainGround",
      {.startAlpha = 0.7f,
       .startSize = 2,
       .endSize = 20,
       .life = 0.3f,
       .firstTexture = 14,
       .emitterKind = EmitterKind::Plane},
      {kWidth / 2, kHeight / 2}, {.heightFactor = 0.5f});
  // By speed and life alone a flake covers 110 × 5.5 = 605 and a raindrop 760 × 0.9 = 684, both
  // just over half of kHeight, 603.
  add("snow",
      {.startAlpha = 1,
       .endAlpha = 0.5f,
       .startSize = 8,
       .sizeVariance = 5,
       .endSize = 5,
       .speed = 110,
       .speedVariance = 50,
       .life = 5.5f,
       .firstTexture = 28,
       .emitterKind = EmitterKind::Line},
      downwards, {.otherForceStrength = 8, .otherForceMode = OtherForce::Right});
}
