/*
 * Plays a tone through the real mixer and measures the loudest sample, to show that the volume
 * option reaches the output. SDL calls hear() on its audio thread, so the peak and the number of
 * buffers are atomics, which the test's thread polls. play() measures one sound at a time: it
 * resets the peak, starts the sound, waits for silence and reads the result.
 */
#include <SDL_mixer.h>

#include <atomic>
#include <filesystem>
#include <thread>

#include "core/UiSound.h"
#include "core/files/Paths.h"
#include "engine/backend/sound/SdlAudio.h"
#include "older/world/WorldTest.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/sound/SoundManager.h"

namespace {

std::atomic<int> loudest, buffers;

void hear(void*, uint8_t* bytes, int length) {
  ++buffers;
  const auto* const samples = reinterpret_cast<const int16_t*>(bytes);
  int peak = 0;
  // Widened to int first, because -32768 has no positive counterpart in 16 bits.
  for (int i = 0; i < length / 2; ++i) peak = std::max(peak, std::abs(int{samples[i]}));
  if (peak > loudest) loudest = peak;  // silence never writes over the reset
}

// The real mixer, with SDL's device that plays to nobody.
struct SoundOutputTest : WorldTest {
  SoundOutputTest() {
    __pSound = audio.get();
    m_SDcardDirPathNoLine = app().files.writableFolder();
    m_SDcardDirPathNoLine.pop_back();
    const std::filesystem::path folder = m_SDcardDirPathNoLine + "/sound";
    std::filesystem::create_directories(folder);
    std::filesystem::copy_file("engine/fuzz/sound/tone.ogg", folder / "hit.ogg");
    audio->play((folder / "hit.ogg").string(), false, 0);  // opens the device
    Mix_SetPostMix(hear, nullptr);
    waitForSilence();
  }
  ~SoundOutputTest() override {
    // The hook is removed before the audio member goes, which is destroyed only after this body.
    Mix_SetPostMix(nullptr, nullptr);
    __pSound = nullptr;
  }
  void waitForSilence() {
    // Gives up after some 20 seconds, so a sound that never ends cannot hang the test here.
    for (int i = 0; i < 2000 && Mix_Playing(-1) > 0; ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
      test.frame();
    }
    // A sound ends while its last samples are still on their way to `hear`.
    for (const int last = buffers + 2; buffers < last;)
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  int play(float volume) {
    options->_soundVolume = volume;
    // The mixer is silent at this point, so no tail of an earlier sound can count.
    loudest = 0;
    SoundManager::GetInstance().MyPlaySound("\\sound\\hit.ogg");
    waitForSilence();
    return loudest;
  }
  std::unique_ptr<engine::Audio> audio = engine::makeAudio();
};

TEST_F(SoundOutputTest, TheOptionsDecideHowLoudTheMixerPlays) {
  const int full = play(1), half = play(0.5f);
  // Shows that the tone was heard at all; for silence the ratio below would mean nothing.
  EXPECT_GT(full, 500);
  EXPECT_NEAR(static_cast<double>(half) / full, 0.5, 0.1);
  EXPECT_EQ(play(0), 0);
}

}  // namespace
