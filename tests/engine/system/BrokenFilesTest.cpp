/*
 * Feeds truncated, empty and noise-filled files to the font, dictionary and sound loaders and
 * expects each load to fail quietly. A table pairs the bytes of a file with the function that
 * tries to load it. One loop writes the file, loads it twice and inspects what reached stderr in
 * between.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/backend/sound/SdlAudio.h"
#include "engine/engine.h"
#include "engine/test/TestApp.h"

namespace engine {
namespace {

std::string repeated(const std::string& text, int times) {
  std::string all;
  while (times-- > 0) all += text;
  return all;
}

TEST(BrokenFiles, CountAsMissingAndAreLoggedOnce) {
  TestApp test;
  const auto audio = makeAudio();
  using Found = std::function<bool(const std::string&)>;
  const Found font = [](const std::string& name) { return Label::create("1")->setStyle({.font = name}); };
  const Found list = [](const std::string& name) { return !app().files.readDictionary(name).empty(); };
  const Found sound = [&](const std::string& name) { return audio->play(name) >= 0; };
  std::string pages = "char id=49 width=5 height=5\n";
  // Declares 10'000 page images that the test doesn't write; the failure must still be logged as
  // one line, not one per page.
  for (int i = 0; i < 10'000; ++i) pages += textf("page id=%d file=\"%d.png\"\n", i, i);
  // The length 6 given for cut.ttf keeps its zero bytes, at the first of which a plain literal
  // would end.
  const struct {
    std::string name, bytes;
    const Found& found;
  } cases[] = {
      {"cut.fnt", "info size=10\ncommon lineHei", font},
      {"pages.fnt", pages, font},
      {"cut.ttf", std::string("\0\1\0\0\0\20", 6), font},
      {"empty.plist", "", list},
      {"cut.plist", "<plist><dict><key>A</key><string>b", list},
      {"deep.plist", "<plist>" + repeated("<dict><key>A</key>", 100'000), list},
      {"empty.wav", "", sound},
      {"cut.wav", "RIFF\xff\xff\xff\xffWAVEfmt \xff\xff\xff\x7f", sound},
      {"noise.ogg", "OggS" + repeated("noise", 999), sound},
      {"noise.mp3", "ID3" + repeated("noise", 999), sound},
  };
  for (const auto& c : cases) {
    ASSERT_TRUE(app().files.write(c.name, bytesOf(c.bytes)));
    testing::internal::CaptureStderr();
    EXPECT_FALSE(c.found(c.name)) << c.name;
    // Frames run between the two loads, so a message repeated by a later frame or by the second
    // load would raise the count below.
    test.frame(2);
    EXPECT_FALSE(c.found(c.name)) << c.name;
    const std::string log = testing::internal::GetCapturedStderr();
    EXPECT_EQ(std::count(log.begin(), log.end(), '\n'), 1) << log;
    EXPECT_NE(log.find(c.name), std::string::npos) << log;
  }
}

}  // namespace
}  // namespace engine
