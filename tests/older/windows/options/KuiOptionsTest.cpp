/*
 * Opens the options window in a running sample game, works its boxes and sliders, and compares the
 * settings in memory with the sound objects and the options file. The fixture enters the game and
 * opens the window, so its tests begin with the window on screen. Settings changed through set()
 * reach the file, whereas assigning to *options changes memory alone; two tests use that
 * difference to play another client or another launch.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "core/UiSound.h"
#include "core/files/KFile.h"
#include "core/settings/KIniFile.h"
#include "older/windows/OlderGame.h"
#include "older/windows/options/KuiOptions.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/sound/KMapMusic.h"

namespace {

struct KuiOptionsTest : testing::Test {
  KuiOptionsTest() {
    game.enter();
    OlderLayer::world().mOptionsCallback(nullptr);
  }
  // Loads the file at each call, so the result is what stands on disk, not what the window
  // remembers. A file that can't be loaded and a key that isn't there both give an empty string.
  static std::string saved(const char* section, const char* key) {
    KIniFile file;
    const char* const value = file.Load(kOptionsFile) ? file.FindValue(section, key) : nullptr;
    return value ? value : "";
  }
  OlderSampleGame game;
};

TEST_F(KuiOptionsTest, EachBoxIsKeptUnderItsOwnKey) {
  const struct {
    const char *box, *key;
  } cases[] = {{"ẩn npc", "IsHideNPC"},
               {"ẩn người chơi", "IsHidePlayer"},
               {"ẩn tên nhân vật", "IsHideName"},
               {"ẩn kỹ năng", "IsHideMis"},
               {"ẩn nhà và cây", "IsHideHouseAndTree"},
               {"Người chơi giống nhau", "IsShowSamePlayer"},
               {"Tự khởi động Auto Play", "IsOpenAutoPlay"}};
  // The first tap must write "1" and the second "0", so each box has to start unticked.
  for (const auto& c : cases) {
    ASSERT_TRUE(game.tap(c.box)) << game.screenTexts();
    EXPECT_EQ(saved("BBBB", c.key), "1") << c.box;
    game.tap(c.box);
    EXPECT_EQ(saved("BBBB", c.key), "0") << c.box;
  }
}

TEST_F(KuiOptionsTest, ThePlayerIsToldOnceWhatCannotBeSaved) {
  std::filesystem::create_directories(diskPath(kOptionsFile));  // no file can take its place
  ASSERT_TRUE(game.tap("ẩn npc") && game.tap("Đóng lại"));
  game.test.run(1.1f);
  EXPECT_TRUE(game.sees("Không lưu được thiết lập")) << game.screenTexts();
  // No failure may be left to take once the message has been shown, or the player would be told
  // again.
  EXPECT_FALSE(takeSaveFailure());
}

TEST_F(KuiOptionsTest, EachVolumeHasItsSlider) {
  // Taps the slider at a share of its width and at half its height: 0.25 on a width of 200 is x =
  // 50. A failed ASSERT leaves only this lambda, not the test.
  const auto slide = [this](const char* name, float share) {
    const Node* const slider = game.find(name);
    ASSERT_TRUE(slider) << name;
    game.test.tap(slider->toWorld({slider->size().width * share, slider->size().height / 2}));
  };
  slide("sound", 0.25f);
  EXPECT_NEAR(options->_soundVolume, 0.25f, 0.02f);
  EXPECT_EQ(g_MapMusic->GameVolume, options->_soundVolume);
  EXPECT_EQ(saved("AAAA", "SoundEffect"), textf("%f", static_cast<double>(options->_soundVolume)));
  slide("music", 0.75f);
  EXPECT_EQ(options->_musicVolume, 0.5f) << "only the login has music";
}

TEST_F(KuiOptionsTest, WhatAnotherClientHasSavedDoesNotHoldHere) {
  ASSERT_TRUE(game.tap("Đóng lại"));
  // The two calls of set() write to the file, then memory gets its old values back, so opening the
  // window again would show the foreign ones if it loaded the file.
  const DisplayOptions before = *options;
  options->set(&DisplayOptions::_soundVolume, 0);
  options->set(&DisplayOptions::nIsHidePlayer, true);
  *options = before;  // the other one has written the file
  OlderLayer::world().mOptionsCallback(nullptr);
  EXPECT_EQ(options->_soundVolume, before._soundVolume);
  EXPECT_FALSE(options->nIsHidePlayer);
}

TEST_F(KuiOptionsTest, TheZoomAndTheMemoryBoxAreHidden) {
  EXPECT_TRUE(game.sees("FPS GAME(60)")) << game.screenTexts();
  EXPECT_FALSE(game.sees("Thu phóng"));
  EXPECT_FALSE(game.sees("Test GM"));
}

TEST_F(KuiOptionsTest, TheResetRestoresDefaultsAndEndsTheGame) {
  game.tap("ẩn npc");
  options->set(&DisplayOptions::_soundVolume, 0.9f);
  g_MapMusic->SetGameVolume(0.9f);
  for (const char* const answer : {"refuse", "agree"}) {
    // In the second round this proves that refusing left the volume alone.
    EXPECT_EQ(options->_soundVolume, 0.9f);
    ASSERT_TRUE(game.tap("Xóa các thiết đặt"));
    game.run(0.1f);
    ASSERT_TRUE(game.tap(answer)) << game.screenTexts();
    game.run(0.6f);
  }
  EXPECT_EQ(options->_soundVolume, 0.5f);
  EXPECT_EQ(uiSoundVolume, 0.5f) << "for the next click";
  EXPECT_EQ(g_MapMusic->GameVolume, 0.5f);
  EXPECT_EQ(saved("BBBB", "IsHideNPC"), "0");
  EXPECT_EQ(saved("AAAA", "ScaleZoom"), "0.750000");
  game.run(0.1f);
  EXPECT_EQ(g_GameWorld, nullptr) << "the login follows";
}

TEST(OlderOptions, HoldFromTheStartOfThePlainGame) {
  // The lambda runs while the game is being built: it saves 30, then puts the defaults back in
  // memory, so the 30 checked below can only have come from the file.
  const OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] {
    options->set(&DisplayOptions::_LimitFPS, 30);
    *options = {};  // another launch
    return make<KgameWorld>();
  });
  EXPECT_EQ(options->_LimitFPS, 30);
  EXPECT_EQ(app().screen.frameRate(), 30);
}

}  // namespace
