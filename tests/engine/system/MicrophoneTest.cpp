/*
 * Records a clip through the device's named methods, with a file as the sound source, and judges
 * the clip by the pitch heard in it. The fixture adds the microphone to the app's device before
 * each test.
 */
#include "engine/backend/sound/Microphone.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/engine.h"
#include "engine/test/TestApp.h"
#include "tests/engine/system/ToneMicrophone.h"

namespace engine {
namespace {

class MicrophoneTest : public testing::Test {
 protected:
  MicrophoneTest() { provideMicrophone(app().device); }
  // The environment belongs to the whole process, so a changed driver would carry over into later
  // tests.
  ~MicrophoneTest() override { setenv("SDL_AUDIODRIVER", "dummy", 1); }

  // Comes first, because the two paths below already ask the app for its folder.
  TestApp test;
  const std::string input = app().files.writableFolder() + "input.raw";
  const std::string path = app().files.writableFolder() + "clip.m4a";
};

TEST_F(MicrophoneTest, ARecordedToneIsThatToneWhenPlayed) {
  recordTone(input);
  ASSERT_EQ(app().device.ask<bool>("startRecord", path), true);
  EXPECT_EQ(app().device.ask<bool>("startRecord", path), false) << "it records already";
  // Goes on until 20 readings, taken 5 ms apart, were loud, so the clip surely contains some of
  // the tone.
  for (int loudBlocks = 0; loudBlocks < 20; std::this_thread::sleep_for(std::chrono::milliseconds(5)))
    loudBlocks += app().device.ask<int>("getAmplitude") > 11000;
  ASSERT_EQ(app().device.ask<bool>("stopRecord"), true);

  setenv("SDL_AUDIODRIVER", "dummy", 1);
  EXPECT_NEAR(pitchOf(bytesOf(app().files.readText(path))), kTonePitch, 8);
}

TEST_F(MicrophoneTest, RecordsNothingWithoutAMicrophone) {
  // Nothing has been written to input, so there is no source to open.
  recordFrom(input);
  EXPECT_EQ(app().device.ask<bool>("startRecord", path), false);
  EXPECT_EQ(app().device.ask<bool>("stopRecord"), false);
  EXPECT_FALSE(app().files.exists(path));
}

}  // namespace
}  // namespace engine
