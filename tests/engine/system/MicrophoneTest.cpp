#include "engine/backend/sound/Microphone.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>
#include <thread>

#include "engine/backend/sound/AacWriter.h"
#include "engine/backend/sound/Conversion.h"
#include "engine/backend/sound/Mixer.h"
#include "engine/backend/sound/Samples.h"
#include "engine/engine.h"
#include "engine/test/TestApp.h"

namespace engine {
namespace {

// SDL's "disk" driver records from a file.
class MicrophoneTest : public testing::Test {
 protected:
  MicrophoneTest() {
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILEIN", (app().files.writableFolder() + "input.raw").c_str(), 1);
    provideMicrophone(app().device);
  }
  ~MicrophoneTest() override { setenv("SDL_AUDIODRIVER", "dummy", 1); }

  TestApp test;
  const std::string path = app().files.writableFolder() + "clip.m4a";
};

TEST_F(MicrophoneTest, ARecordedToneIsThatToneWhenPlayed) {
  constexpr double kPitch = 440;
  std::vector<int16_t> tone(size_t{30} * kVoiceRate);
  for (size_t i = 0; i < tone.size(); ++i)
    tone[i] = static_cast<int16_t>(12000 * std::sin(2 * std::numbers::pi * kPitch * i / kVoiceRate));
  app().files.write("input.raw", {reinterpret_cast<const uint8_t*>(tone.data()), 2 * tone.size()});

  ASSERT_EQ(app().device.ask<bool>("startRecord", path), true);
  EXPECT_EQ(app().device.ask<bool>("startRecord", path), false) << "it records already";
  for (int loudBlocks = 0; loudBlocks < 20; std::this_thread::sleep_for(std::chrono::milliseconds(5)))
    loudBlocks += app().device.ask<int>("getAmplitude") > 11000;
  ASSERT_EQ(app().device.ask<bool>("stopRecord"), true);

  setenv("SDL_AUDIODRIVER", "dummy", 1);
  const Mixer mixer(1);
  const auto sound = Samples::decode(bytesOf(app().files.readText(path)));
  ASSERT_TRUE(sound);
  const std::span samples(reinterpret_cast<const int16_t*>(sound->chunk()->abuf), sound->bytes() / 2);
  // A quarter of a second from the middle, left channel.
  const size_t first = kSoundRate / 4, count = kSoundRate / 4;
  ASSERT_GT(samples.size(), 2 * (first + count));
  int rises = 0;
  for (size_t i = first; i < first + count; ++i) rises += samples[2 * i] < 0 && samples[2 * i + 2] >= 0;
  EXPECT_NEAR(rises, kPitch / 4, 2);
}

TEST_F(MicrophoneTest, RecordsNothingWithoutAMicrophone) {
  EXPECT_EQ(app().device.ask<bool>("startRecord", path), false);
  EXPECT_EQ(app().device.ask<bool>("stopRecord"), false);
  EXPECT_FALSE(app().files.exists(path));
}

}  // namespace
}  // namespace engine
