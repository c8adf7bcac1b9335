/*
 * Checks that display options survive a save and a read, return to their defaults when forgotten,
 * and correct a frame limit that is too low.
 */
#include "older/world/shell/DisplayOptions.h"

#include "core/settings/KIniFile.h"
#include "older/world/WorldTest.h"

namespace {

struct DisplayOptionsTest : WorldTest {};

TEST_F(DisplayOptionsTest, AreKeptInTheFile) {
  options->set(&DisplayOptions::nIsHideMis, true);
  options->set(&DisplayOptions::nIsShowSamePlayer, true);
  options->set(&DisplayOptions::_soundVolume, 0.8f);
  DisplayOptions later;
  later.read();
  EXPECT_TRUE(later.nIsHideMis);
  EXPECT_FALSE(later.nIsHideNpc);
  EXPECT_FALSE(later.nIsShowShadow) << "characters that all look alike have none";
  EXPECT_FLOAT_EQ(later._soundVolume, 0.8f);
  // After this the same read() finds the defaults again, such as a volume of 0.5.
  DisplayOptions::forget();
  later.read();
  EXPECT_FALSE(later.nIsHideMis);
  EXPECT_FLOAT_EQ(later._soundVolume, 0.5f);
}

TEST_F(DisplayOptionsTest, NeverStopTheFrames) {
  KIniFile file;
  file.Load(kOptionsFile, 1);
  // The limit is written straight into the file, bypassing set(), so read() itself has to turn 1
  // into 60.
  file.WriteFloat("AAAA", "LimitFPS", 1);
  file.Save(kOptionsFile);
  options->read();
  EXPECT_FLOAT_EQ(options->_LimitFPS, 60);
}

}  // namespace
