/*
 * Tests the reading of particle files, the life of particle systems in their manager, and the
 * weather built on top of them. The fixtures write sample files from a header that a test may
 * change beforehand, then advance time by hand: run() steps the particle manager, wait() steps
 * only the weather. Particle tests count what a system holds after a known number of steps.
 * Weather tests read the emission rate of the systems by name, and record sounds instead of
 * playing them.
 */
#include "render/RenderTest.h"
#include "render/particles/CWeatherMgr.h"
#include "render/particles/ZELParticleSysManager.h"
#include "sandbox/data/ParticleWriter.h"

namespace {

// A power of two is exact in a float, so the added steps don't drift, and a rate of 16 gives one
// particle a step.
constexpr float kStep = 1 / 16.f;

class ParticlesTest : public RenderTest {
 protected:
  void write(const std::string& name, std::optional<ParticleTrailer> trailer = {}) {
    data.write("data/datas/particle/sampleeffect/" + name + ".psf",
               particleFileBytes(header, {0, 0}, trailer));
  }
  ZELParticleSystem& load(std::optional<ParticleTrailer> trailer = {}) {
    write("test", trailer);
    EXPECT_TRUE(manager.LoadOneParticleSystem("test", {10, 20}));
    // This first update sets the starting time and emits nothing: 16 steps later there are exactly
    // 16 particles. The returned reference is of use only while the manager keeps the system.
    manager.Update(time);
    return *manager.lastLoaded();
  }
  void run(float seconds) {
    for (int i = 0; i < std::lround(seconds / kStep); ++i) manager.Update(time += kStep);
  }

  ParticleHeader header{.speed = 100, .life = 10, .emissionRate = 16, .duration = -1};
  ZELParticleSysManager& manager = *ZELParticleSysManager::getInstance();
  float time = 1;
};

class WeatherTest : public ParticlesTest {
 protected:
  WeatherTest() {
    for (const char* name : {"rain", "rainground", "snow"}) write(name);
    weather.playWeatherSound = [this](const std::string& name) { sounds.push_back(name); };
  }
  void wait(float seconds) {
    for (int i = 0; i < std::lround(seconds * 60); ++i) weather.Update(1 / 60.f);
  }
  int emission(const std::string& name) const {  // -1: not loaded
    const ZELParticleSystem* system = manager.FindParticleSys(name);
    return system ? static_cast<int>(system->header.emissionRate) : -1;
  }

  CWeatherMgr weather;
  std::vector<std::string> sounds;
};

}  // namespace

TEST(ParticleFile, ReadsTheFieldsAtTheirOffsets) {
  // Header, circle emitter, movement and trailer follow each other, so the movement starts at 136
  // + 8 = 144 and the trailer at 144 + 16 = 160. The type of each value passed to put() decides
  // how many bytes it writes.
  std::vector<uint8_t> bytes(136 + 8 + 16 + 45);
  const auto put = [&](size_t offset, auto value) { std::memcpy(&bytes[offset], &value, sizeof value); };
  put(68, 2.5f);   // life
  put(84, 30);     // emission rate
  put(112, 3);     // a circle emitter
  put(116, 1);     // has a movement,
  put(120, 2);     // to and fro
  put(136, 50.f);  // radius
  put(144, 100.f);
  put(156, 400.f);
  put(160 + 8, uint8_t{8});
  put(160 + 21, 1'000'000);  // texture count
  put(160 + 41, 700);
  const auto file = ParticleFile::parse(bytes);
  ASSERT_TRUE(file);
  EXPECT_EQ(file->header.life, 2.5f);
  EXPECT_EQ(file->header.emissionRate, 30u);
  EXPECT_EQ(dynamic_cast<ZELEmiterCircle&>(*file->emitter).radius, 50);
  EXPECT_TRUE(isNear(file->movement->offsetAt(2), {200, 0}));
  EXPECT_EQ(file->trailer.blendMode, 8);
  EXPECT_EQ(file->trailer.textureCount, 49);
  EXPECT_EQ(file->trailer.burstDurationMs, 700);

  EXPECT_EQ(ParticleFile::parse(std::span(bytes).first(160))->trailer.blendMode, 3);
  // The kind of movement at 120 is the last field a file must have, and it ends at 124. What
  // follows may be missing.
  EXPECT_TRUE(ParticleFile::parse(std::span(bytes).first(124)));
  EXPECT_FALSE(ParticleFile::parse(std::span(bytes).first(123)));
}

TEST(ParticleFile, APointListIsNoLongerThanItsFile) {
  // The list claims INT32_MAX points, but only one, (3, 4), follows the eight leading fields. The
  // count has to give way to the data that is there.
  const auto file = ParticleFile::parse(particleFileBytes(
      {.emitterKind = EmitterKind::PointList}, {integerField(INT32_MAX), 0, 0, 0, 0, 0, 0, 0, 3, 4}));
  EXPECT_EQ(dynamic_cast<ZELEmiterPointList&>(*file->emitter).points, (std::vector<Vec2>{{3, 4}}));
}

TEST_F(ParticlesTest, EmitsAtItsRateAndSkipsLongSteps) {
  const ZELParticleSystem& system = load();
  run(1);
  EXPECT_EQ(system.particleCount(), 16u);
  // Emitted in the first of 16 steps, the particle has moved for 15: 100 x 15 / 16 = 93.75.
  EXPECT_TRUE(isNear(system.particles()[0].position, {10 + 100 * 15 * kStep, 0}));
  // A step of half a second would add 8 particles at this rate; it is skipped instead.
  manager.Update(time += 0.5f);
  EXPECT_EQ(manager.GetTotalParticleNum(), 16u);
}

TEST_F(ParticlesTest, KeepsItsLimits) {
  header.emissionRate = 0xFFFFFFFF;
  const ZELParticleSystem& system = load();
  run(0.25f);
  EXPECT_EQ(system.particleCount(), 1024u);
  // load() made the first system, so these 99 fill the manager up to 100.
  for (int i = 1; i < 100; ++i) ASSERT_TRUE(manager.LoadOneParticleSystem("test", {}));
  EXPECT_FALSE(manager.LoadOneParticleSystem("test", {}));
}

TEST_F(ParticlesTest, ThePausesParticlesComeOutTogether) {
  const ZELParticleSystem& system = load(ParticleTrailer{.pauseStart = 1, .pauseEnd = 2});
  // After 31 steps only the 16 particles from before the pause exist. The 32nd step ends the pause
  // and brings the 16 held back, all at once.
  run(2 - kStep);
  EXPECT_EQ(system.particleCount(), 16u);
  run(kStep);
  EXPECT_EQ(system.particleCount(), 32u);
}

TEST_F(ParticlesTest, AParticleBurstsOnceIntoFourFragments) {
  header.burstOnDeath = {1};
  header.life = 1;
  ZELParticleSystem& system = load();
  run(kStep);
  // With the rate at 0 the single particle emitted so far is the only one to die. Its four
  // fragments are in particles(), but particleCount() leaves them out.
  system.header.emissionRate = 0;
  run(1);
  EXPECT_EQ(system.particles().size(), 4u);
  EXPECT_EQ(system.particleCount(), 0u);
  run(0.4f);
  EXPECT_TRUE(system.particles().empty());
}

TEST_F(ParticlesTest, ASystemLoopsUnlessItHasAFollowUp) {
  header.duration = 1;
  write("next");
  ZELParticleSystem& system = load();
  run(3);
  ASSERT_TRUE(manager.FindParticleSys("test"));
  // Three rounds of one second have passed without a follow-up. Now the next end replaces the
  // system, so the reference isn't used again.
  system.followUpName = "next";
  run(1);
  EXPECT_FALSE(manager.FindParticleSys("test"));
  ASSERT_TRUE(manager.FindParticleSys("next"));
  EXPECT_EQ(manager.FindParticleSys("next")->screenPosition, (Vec2{10, 20}));
}

TEST_F(ParticlesTest, PauseFreezesItAndStopEndsItWithItsLastParticle) {
  header.life = 1;
  const ZELParticleSystem& system = load();
  run(0.5f);
  manager.PauseParticleSystem("test");
  // Two seconds are twice a particle's life, so all 8 surviving shows that a pause stops ageing
  // too. After the stop they age again, while nothing new is emitted.
  run(2);
  EXPECT_EQ(system.particleCount(), 8u);
  manager.StopParticleSystem("test");
  run(0.25f);
  EXPECT_EQ(system.particleCount(), 8u);
  run(1);
  EXPECT_FALSE(manager.FindParticleSys("test"));
}

TEST_F(WeatherTest, RainFadesOutBeforeSnowRampsUp) {
  weather.ChangeWeather(WeatherKind::Rain, 1, "rain.wav");
  wait(2);
  EXPECT_EQ(emission("rain"), 201);
  EXPECT_EQ(emission("RainGround"), 300);
  weather.ChangeWeather(WeatherKind::Snow, 2, "wind.wav");
  // The old kind stays current until its fade is over; only then does the new one begin to ramp
  // up.
  wait(1);
  EXPECT_EQ(weather.kind(), WeatherKind::Rain);
  wait(11);
  EXPECT_EQ(emission("rain"), -1);
  EXPECT_EQ(emission("RainGround"), -1);
  EXPECT_EQ(emission("snow"), 80);
  EXPECT_EQ(sounds, (std::vector<std::string>{"rain.wav", "wind.wav"}));
}

TEST_F(WeatherTest, LevelsOutsideTheTableAreClampedOnlyWhileSomethingIsShown) {
  weather.ChangeWeather(WeatherKind::Cloud, 3, "x");
  weather.ChangeWeather(WeatherKind::Rain, 9, "x");
  EXPECT_EQ(weather.kind(), WeatherKind::None);
  EXPECT_TRUE(sounds.empty());
  // From here on snow is shown, so level 9 becomes the highest one and -4 the lowest. An emission
  // of 0 rather than -1 means that the system stays loaded.
  weather.ChangeWeather(WeatherKind::Snow, 1, "");
  for (const auto& [level, expected] : {std::pair{9, 170}, {-4, 0}}) {
    weather.ChangeWeather(WeatherKind::Snow, level, "");
    wait(11);
    EXPECT_EQ(emission("snow"), expected);
  }
}

TEST_F(WeatherTest, ReturningDuringAFadeKeepsTheWeather) {
  weather.ChangeWeather(WeatherKind::Snow, 2, "");
  wait(2);
  weather.ChangeWeather(WeatherKind::None, -1, "");
  wait(0.5f);
  weather.ChangeWeather(WeatherKind::Snow, 2, "");
  wait(11);
  EXPECT_EQ(emission("snow"), 80);
}

TEST_F(WeatherTest, AZonesOwnDatesComeBeforeTheMaps) {
  data.write("data/datas/mapsinfo.xml", R"(<maps><map name="other"/><map name="m">
    <zones><zone id="1"><weather><date start="3" end="4"><snow level="2" backmusic=""/></date></weather></zone>
           <zone id="2"/></zones>
    <weather><date start="1" end="5"><rain level="1" backmusic="r"/></date><date start="6"><rain level="1"/></date></weather>
    </map></maps>)");
  weather.LoadMapWetherInfo("m");
  EXPECT_EQ(weather.GetMapZoneWetherInfo(1, 4)->backMusic, "nomusic");
  // Day 5 is outside the dates of zone 1, zone 2 has none and zone 77 isn't listed, so all three
  // get the map's rain.
  for (const int zone : {1, 2, 77}) EXPECT_EQ(weather.GetMapZoneWetherInfo(zone, 5)->backMusic, "r") << zone;
  EXPECT_FALSE(weather.GetMapZoneWetherInfo(1, 6));
  weather.OnZoneOrDayChange(1, 3);
  EXPECT_EQ(weather.kind(), WeatherKind::Snow);
}
