// The sample music and effects through the real mixer, whose output SDL writes to a file.
#include <gtest/gtest.h>

#include <thread>

#include "app/GameApplication.h"
#include "core/Singleton.h"
#include "core/settings/Settings.h"
#include "engine/backend/Assembly.h"
#include "engine/backend/curl/CurlHttp.h"
#include "engine/backend/device/DesktopDevice.h"
#include "engine/backend/none/None.h"
#include "engine/backend/sound/Samples.h"
#include "engine/backend/sound/SdlAudio.h"
#include "engine/system/Folder.h"
#include "render/sound/ZELSoundManager.h"
#include "res/ResFile.h"

namespace {

using namespace engine;

// The largest of these 16-bit samples.
int peakOf(Bytes samples) {
  // The search starts at 0, so negative samples don't count, and silence or an empty file gives 0.
  int peak = 0;
  // Low byte first: 0x10 0x27 is 0x2710, thus 10000. The condition leaves out an odd last byte,
  // which a file that is still being written can have.
  for (size_t at = 0; at + 1 < samples.size(); at += 2)
    peak = std::max<int>(peak, static_cast<int16_t>(samples[at] | samples[at + 1] << 8));
  return peak;
}

struct MixerOutput : testing::Test {
  MixerOutput() {
    // SDL reads both variables when it opens the audio, so they must be set before makeAudio() is
    // called below. Its disk driver writes the raw samples to the file instead of playing them.
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", outputFile.c_str(), 1);
    assembly.emplace(Platform{.packagedFolder = ZEL_SAMPLE_DATA "/packaged/",
                              .writableFolder = folder.path(),
                              .clock = std::make_unique<Clock>(),
                              .graphics = std::make_unique<Graphics>(),
                              .screen = std::make_unique<NoneScreen>(Size{100, 100}),
                              .keyboard = std::make_unique<Keyboard>(),
                              .http = makeHttp(),
                              .audio = makeAudio(),
                              .device = makeDevice([] { return false; })});
    // The link makes the sample data appear in the writable folder without a copy. It has to exist
    // before setUpDataFiles().
    std::filesystem::create_directory_symlink(ZEL_SAMPLE_DATA "/update/data",
                                              app().files.writableFolder() + "data");
    setSettings(Settings(app().files.readText("client.ini")));
    setUpDataFiles();
    ForgetAllPacks();
  }
  // The driver is set back for later tests in the same process, which shall neither play nor write
  // anything.
  ~MixerOutput() override {
    assembly.reset();
    resetSingletons();
    setenv("SDL_AUDIODRIVER", "dummy", 1);
  }

  // Runs frames until the output holds a sample of that level, and returns its loudest one.
  int playUntilLevel(int level) {
    int loudest = 0;
    // 3000 frames of at least 10 ms each: without sound the loop gives up after 30 s or a little
    // more.
    for (int frame = 0; frame < 3000 && loudest < level; ++frame) {
      app().loop.frame(0.01f);
      ZELSoundManager::getInstance()->update(0.01f);
      // The mixer works in real time on a thread of its own, so the frames must take about as long
      // as they claim.
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
      // The whole file is read anew each time; one that doesn't exist yet counts as silence.
      loudest = peakOf(app().files.read(outputFile).value_or(std::vector<uint8_t>()));
    }
    return loudest;
  }

  // Declared first, because outputFile is built from its path and the assembly works in it until
  // it is destroyed.
  const Folder folder;
  const std::string outputFile = folder.path() + "/output.raw";
  std::optional<Assembly> assembly;
};

TEST_F(MixerOutput, HasTheMusic) {
  ZELSoundManager::getInstance()->playBackMusic("login");
  constexpr int kAudible = 1000;  // of 32767
  EXPECT_GE(playUntilLevel(kAudible), kAudible);
}

TEST_F(MixerOutput, HasAnEffectFromThePacksAtItsVolume) {
  ZELSoundManager& sounds = *ZELSoundManager::getInstance();
  sounds.playUISound(sounds.getButtonClickSound());
  const std::string file =
      sounds.resolveSoundFile(textf("sound\\ui\\%05d.wav", sounds.getButtonClickSound()));
  const auto click = Samples::decode(bytesOf(app().files.readText(file)));
  ASSERT_TRUE(click);
  // The effect volume before the first game is 0.5, and the sample data's factor for the interface 0.8.
  const int expected = peakOf({click->chunk()->abuf, click->bytes()}) * 4 / 10;
  ASSERT_GT(expected, 1000);
  const int tolerance = expected / 20;
  // Waits only for the lower limit: for 8000 with a tolerance of 400 the loop ends at 7600, and a
  // peak above 8400 fails.
  EXPECT_NEAR(playUntilLevel(expected - tolerance), expected, tolerance);
}

}  // namespace
