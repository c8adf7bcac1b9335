/*
 * Checks which file name belongs to a sound's number and which voice a request to stop ends. The
 * fixture points the global __pSound at the app's audio and clears it again, so the pointer does
 * not outlive the app.
 */
#include "older/world/sound/SoundManager.h"

#include "core/UiSound.h"
#include "core/files/Paths.h"
#include "older/world/WorldTest.h"
#include "older/world/shell/ClientValues.h"

namespace {

struct SoundManagerTest : WorldTest {
  SoundManagerTest() {
    __pSound = &app().audio;
    m_SDcardDirPathNoLine = app().files.writableFolder();
    m_SDcardDirPathNoLine.pop_back();
  }
  ~SoundManagerTest() override { __pSound = nullptr; }
  SoundManager& sounds = SoundManager::GetInstance();
};

TEST_F(SoundManagerTest, ReadsAListAndAppendsTheBuiltInNames) {
  // A colon or a tab ends the number, and the second line for 3 is ignored. The built-in names
  // follow the highest number, from 4 to 40, hence the count of 41.
  app().files.write("sounds.txt", engine::bytesOf("0:a.ogg\r\n3\tb.ogg\n\n3:c.ogg\n"));
  sounds.LoadSoundList("sounds.txt");
  const struct {
    int index;
    std::string name;
  } cases[] = {{0, "a.ogg"}, {1, ""}, {3, "b.ogg"}, {4, "newysound1.ogg"}, {40, "cboDs4_target.ogg"},
               {41, ""},     {-1, ""}};
  for (const auto& c : cases) EXPECT_EQ(sounds.nameOf(c.index), c.name) << c.index;
  EXPECT_EQ(sounds.count(), 41);
}

TEST_F(SoundManagerTest, StopsTheVoiceThatItStartedLast) {
  app().files.write("sound/hit.ogg", engine::bytesOf("x"));
  sounds.MyPlaySound("\\sound\\hit.ogg");
  sounds.MyPlaySound("/sound/hit.ogg");
  sounds.MyPlaySound("/sound/missing.ogg");
  ASSERT_EQ(test.sounds.size(), 2u);
  // Both kinds of slash name the same file, so two voices of it are playing and only the later one
  // stops.
  sounds.MyStopSound("\\sound\\hit.ogg");
  EXPECT_TRUE(test.sounds[0].playing);
  EXPECT_FALSE(test.sounds[1].playing);
}

}  // namespace
