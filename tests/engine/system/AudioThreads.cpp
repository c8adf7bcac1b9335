/*
 * Checks that sound files are decoded correctly and that playing them keeps its promises about
 * ids, limits and callbacks. The first tests use the decoder and the converter directly; decoding
 * is done with a Mixer open. The others share a fixture with an app and an Audio, whose play()
 * returns an id, or -1 if it refuses. Callbacks come while frames run, so those tests sleep in
 * real time and run frames in turn. The tones are looked up from the current directory, so the
 * tests depend on where they are started.
 */
#include <SDL.h>
#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <cmath>
#include <thread>

#include "engine/backend/sound/Conversion.h"
#include "engine/backend/sound/Mixer.h"
#include "engine/backend/sound/Samples.h"
#include "engine/backend/sound/SdlAudio.h"
#include "engine/engine.h"
#include "engine/system/Folder.h"
#include "engine/test/TestApp.h"

namespace engine {
namespace {

// A tone of 440 Hz that lasts a quarter of a second, in every format.
const std::string kTones = std::filesystem::current_path().string() + "/engine/fuzz/sound/";
// The kind is whatever follows "tone" in the file name, so "-adpcm.wav" gives tone-adpcm.wav.
std::string tone(const std::string& kind) { return kTones + "tone" + kind; }

// Reads the raw bytes without skipping white space. A file that can't be opened gives an empty
// vector.
std::vector<uint8_t> bytesOfFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

TEST(AudioThreads, DecodesEveryFormatToTheSameTone) {
  const Mixer mixer(1);
  ASSERT_TRUE(mixer.isOpen());
  for (const std::string kind : {".wav", "-adpcm.wav", ".mp3", ".ogg", ".m4a"}) {
    const auto file = bytesOfFile(tone(kind));
    const auto clip = Samples::decode(file);
    ASSERT_TRUE(clip) << kind;
    const auto* samples = reinterpret_cast<const int16_t*>(clip->chunk()->abuf);
    // Two channels of 16 bits make 4 bytes per moment, with left and right alternating.
    const size_t count = clip->bytes() / 4;
    EXPECT_NEAR(static_cast<double>(count) / kSoundRate, 0.25, 0.16) << kind;  // encoders add silence
    // Only the second quarter is measured, away from the silence that encoders add at the ends.
    const size_t from = count / 4, to = count / 2;
    int crossings = 0;
    // Counts how often the left channel rises through zero, which is once per period. For a clip
    // of 0.25 s the part measured lasts 1/16 s, so about 27.5 crossings are expected.
    for (size_t i = from; i < to; ++i) crossings += samples[2 * i] < 0 && samples[2 * i + 2] >= 0;
    EXPECT_NEAR(crossings, 440.0 * static_cast<double>(to - from) / kSoundRate, 3) << kind;
  }
}

TEST(AudioThreads, RejectsInvalidAndOversizedSounds) {
  const Mixer mixer(1);
  auto slow = bytesOfFile(tone(".wav"));
  // The sample rate of a WAV file starts at byte 24, lowest byte first. Setting the two low bytes
  // is enough for a rate below 65536, whose high bytes are 0.
  slow[24] = 1;  // one sample per second
  slow[25] = 0;
  auto overlapping = bytesOfFile(tone(".m4a"));
  // Behind the name come 4 bytes of version and flags, the packet size and the packet count,
  // highest byte first. So +11 is the lowest byte of the size and +12 the highest of the count.
  const auto sizes = std::string_view(textOf(overlapping)).find("stsz");
  overlapping[sizes + 11] = 1;    // every packet has one byte, ...
  overlapping[sizes + 12] = 255;  // ... and there are billions of them
  std::string text = "no sound at all, however long the text may be";
  for (const auto& file : {slow, std::vector<uint8_t>(text.begin(), text.end()), std::vector<uint8_t>{}})
    EXPECT_FALSE(Samples::decode(file));
  const auto clip = Samples::decode(overlapping);
  // Refusing the file is fine, and so is a short clip. What matters is that the claimed count
  // doesn't decide how much memory is used.
  EXPECT_TRUE(!clip || clip->bytes() < 1'000'000);
}

TEST(AudioThreads, OfALongPieceTheFirstTenMinutesAreKept) {
  Conversion conversion;
  ASSERT_TRUE(conversion.begin(AUDIO_S16SYS, 2, kSoundRate));
  // A tenth of the limit, so about ten portions fit before put() refuses one. The bound of 20 ends
  // the loop even if it never does.
  const std::vector<uint8_t> minute(kMostSamples / 10);
  int minutes = 1;
  while (minutes < 20 && conversion.put(minute.data(), minute.size())) ++minutes;
  // Reaching the limit is not a failure: what came before it is kept and can be fetched.
  EXPECT_FALSE(conversion.givenUp());
  EXPECT_NEAR(minutes, 10, 1);
  EXPECT_GE(conversion.finish().size(), kMostSamples);
}

// Sound goes on in real time, so waiting means sleeping 10 ms and then running a frame, 100 times
// per second asked for. The audio is declared last and so is destroyed before the app.
struct Playing : testing::Test {
  void wait(float seconds) {
    for (int i = 0; i < seconds * 100; ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
      test.frame();
    }
  }
  TestApp test;
  std::unique_ptr<Audio> audio = makeAudio();
};
using AudioPlayingThreads = Playing;

TEST_F(AudioPlayingThreads, ReportsTheNaturalEndOnTheMainThread) {
  const auto main = std::this_thread::get_id();
  std::string ended;
  const auto hear = [&](int id, const std::string& name) {
    EXPECT_GE(id, 0) << name;
    // The name and the thread id are copied because the callback runs after this helper has
    // returned.
    audio->whenFinished(id, [&ended, name, main] {
      EXPECT_EQ(std::this_thread::get_id(), main);
      ended += name;
    });
    return id;
  };
  hear(audio->play(tone(".wav"), false, 0), "a");
  const int stopped = hear(audio->play(tone(".ogg")), "b");
  const int looping = hear(audio->play(tone(".mp3"), true), "c");
  // Stopping twice, stopping -1 and changing the volume of a stopped sound must all do no harm. A
  // stopped sound doesn't report an end, and a looping one has none, so only "a" is heard.
  audio->stop(stopped);
  audio->stop(stopped);
  audio->stop(-1);
  audio->setVolume(stopped, 1);
  audio->setVolume(looping, 0.5f);
  EXPECT_EQ(audio->play(kTones + "missing.wav"), -1);
  // This source file exists but holds no sound, so it is refused just like a path that leads
  // nowhere.
  EXPECT_EQ(audio->play(__FILE__), -1);
  EXPECT_EQ(ended, "");
  for (int i = 0; i < 200 && ended.empty(); ++i) wait(0.1f);
  EXPECT_EQ(ended, "a");
}

TEST_F(AudioPlayingThreads, GoesOnWithTheNextDevice) {
  const int music = audio->play(tone(".wav"), true);
  const int effect = audio->play(tone(".wav"));
  bool ended = false;
  audio->whenFinished(effect, [&] { ended = true; });
  SDL_Event lost{};
  lost.type = SDL_AUDIODEVICEREMOVED;
  lost.adevice.which = 2;
  // Pretends that the device was unplugged. The looping sound goes on, while the other is given up
  // and its callback still runs.
  SDL_PushEvent(&lost);
  test.frame();
  EXPECT_TRUE(ended) << "who waits for it isn't left waiting";
  EXPECT_TRUE(Mix_Playing(0)) << music;
  EXPECT_GE(audio->play(tone(".wav")), 0);
}

TEST_F(AudioPlayingThreads, PlaysTwentyFourSoundsAtOnceIncludingMusic) {
  // Each flag starts with the opposite of what is expected, so the loop below ends only when both
  // callbacks have run.
  bool known = false, missing = true;
  audio->preload(tone(".mp3"), [&](bool ok) { known = ok; });
  audio->preload(kTones + "missing.mp3", [&](bool ok) { missing = ok; });
  for (int i = 0; i < 200 && (!known || missing); ++i) wait(0.1f);
  EXPECT_TRUE(known);
  EXPECT_FALSE(missing);
  // Looping sounds fill every place, so one more is refused. After one is stopped, a sound that
  // ends by itself gets the place but loses it to the next looping one. Then only loops are left
  // and nothing gives way.
  std::vector<int> ids(24);
  for (size_t i = 0; i < ids.size(); ++i) ids[i] = audio->play(tone(i % 2 ? ".mp3" : ".m4a"), true);
  EXPECT_EQ(std::count(ids.begin(), ids.end(), -1), 0);
  EXPECT_EQ(audio->play(tone(".wav")), -1);
  audio->stop(ids[7]);
  bool cutShort = false;
  audio->whenFinished(audio->play(tone(".wav")), [&] { cutShort = true; });
  const int music = audio->play(tone(".mp3"), true);
  EXPECT_GE(music, 0) << "it takes the place of what ends by itself";
  test.frame();
  EXPECT_TRUE(cutShort);
  EXPECT_EQ(audio->play(tone(".mp3"), true), -1);
}

TEST_F(AudioPlayingThreads, OneSoundManyTimesAtOneMomentIsHeardOnce) {
  const int first = audio->play(tone(".wav"), false, 0.25f);
  ASSERT_GE(first, 0);
  // One of the thirty requests is louder than the rest. All of them return the first id, and the
  // volume rises to 0.5 and doesn't fall back to 0.1.
  for (int i = 0; i < 30; ++i) EXPECT_EQ(audio->play(tone(".wav"), false, i == 7 ? 0.5f : 0.1f), first);
  EXPECT_EQ(Mix_Playing(-1), 1);
  EXPECT_EQ(Mix_Volume(0, -1), MIX_MAX_VOLUME / 2) << "as loud as the loudest";
  // Another file, a looping request or the same file a tenth of a second later each get a sound of
  // their own.
  EXPECT_NE(audio->play(tone(".ogg")), first);
  EXPECT_NE(audio->play(tone(".wav"), true), first);
  wait(0.1f);
  EXPECT_NE(audio->play(tone(".wav")), first);
}

TEST_F(AudioPlayingThreads, ALongSoundIsLoadedInTheBackground) {
  const uint32_t rate = 8000, length = rate * 10;  // a small file, but not a short sound
  std::vector<uint8_t> file = bytesOfFile(tone(".wav"));
  file.resize(44 + length, 128);
  // Writes a number into the header, lowest byte first. Only the two sizes are adapted: the data
  // is 80000 bytes long, and the size at byte 4 counts 36 bytes of header more.
  const auto put = [&](size_t at, uint32_t value) {
    for (size_t i = 0; i < 4; ++i) file[at + i] = static_cast<uint8_t>(value >> 8 * i);
  };
  put(4, length + 36);
  put(40, length);
  ASSERT_TRUE(app().files.write("long.wav", file));
  bool ended = false;
  const int id = audio->play("long.wav");
  ASSERT_GE(id, 0);
  EXPECT_EQ(Mix_Playing(-1), 0) << "no frame waits for it";
  audio->whenFinished(id, [&] { ended = true; });
  const int other = audio->play("long.wav");
  // The id is valid while the file is still loading. Stopping it now means that only the first of
  // the two begins later.
  audio->stop(other);  // before it has begun
  for (int i = 0; i < 200 && !Mix_Playing(-1); ++i) wait(0.1f);
  EXPECT_EQ(Mix_Playing(-1), 1);
  EXPECT_FALSE(ended);
  audio->play("long.wav");
  // Destroying the audio must not run the callbacks of sounds that were cut off, neither now nor
  // in the next frame.
  audio = nullptr;  // destroyed while sounds are playing
  test.frame();
  EXPECT_FALSE(ended);
}

TEST_F(AudioPlayingThreads, WithoutASoundDeviceEverythingIsRefused) {
  const char* const driver = getenv("SDL_AUDIODRIVER");
  // Copied into a string, because setenv() may make the pointer from getenv() invalid. It is put
  // back at the end for the tests that follow.
  const std::string former = driver ? driver : "dummy";
  // The audio object exists already, so the refusal shows that the driver matters when a sound is
  // wanted and not when the object is made.
  setenv("SDL_AUDIODRIVER", "none there", 1);
  EXPECT_EQ(audio->play(tone(".wav")), -1);
  bool loaded = true;
  audio->preload(tone(".wav"), [&](bool ok) { loaded = ok; });
  test.frame();
  EXPECT_FALSE(loaded);
  setenv("SDL_AUDIODRIVER", former.c_str(), 1);
}

}  // namespace
}  // namespace engine
