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
#include "engine/backend/sound/SdlAudio.h"
#include "engine/system/Folder.h"
#include "gui/sound/ZELSoundManager.h"
#include "res/ResFile.h"

namespace {

using namespace engine;

struct MixerOutput : testing::Test {
  MixerOutput() {
    // SDL reads both variables when it opens the audio, so they have to be set before the assembly
    // is made.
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
    std::filesystem::create_directory_symlink(ZEL_SAMPLE_DATA "/update/data",
                                              app().files.writableFolder() + "data");
    setSettings(Settings(app().files.readText("client.ini")));
    setUpDataFiles();
    ForgetAllPacks();
  }
  ~MixerOutput() override {
    // The app goes before the singletons it works with. The dummy driver is set last, so a later
    // fixture in this process doesn't write to a file in the deleted folder.
    assembly.reset();
    resetSingletons();
    setenv("SDL_AUDIODRIVER", "dummy", 1);
  }

  // Runs frames until the output holds a clearly audible sample.
  bool becomesAudible() {
    constexpr int kAudible = 1000;  // of 32767
    // Each round sleeps 10 ms, which gives the mixer at least 30 seconds of real time before the
    // test gives up. A file that isn't there yet counts as empty.
    for (int frame = 0; frame < 3000; ++frame) {
      app().loop.frame(0.01f);
      ZELSoundManager::getInstance()->update(0.01f);
      const auto bytes = app().files.read(outputFile).value_or(std::vector<uint8_t>());
      // Samples are 16 bits, low byte first: e9 03 is 1001 and passes, e8 03 is 1000 and doesn't.
      // The bound skips a sample of which one byte is written.
      for (size_t at = 0; at + 1 < bytes.size(); at += 2)
        if (static_cast<int16_t>(bytes[at] | bytes[at + 1] << 8) > kAudible) return true;
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return false;
  }

  // The folder has to stay above outputFile, whose initializer uses its path.
  const Folder folder;
  const std::string outputFile = folder.path() + "/output.raw";
  std::optional<Assembly> assembly;
};

TEST_F(MixerOutput, HasTheMusic) {
  ZELSoundManager::getInstance()->playBackMusic("login");
  EXPECT_TRUE(becomesAudible());
}

TEST_F(MixerOutput, HasAnEffectFromThePacks) {
  ZELSoundManager& sounds = *ZELSoundManager::getInstance();
  sounds.playUISound(sounds.getButtonClickSound());
  EXPECT_TRUE(becomesAudible());
}

}  // namespace
