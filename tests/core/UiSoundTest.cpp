/*
 * Loads a list of numbered sound files and checks which paths reach the sound system. Playing
 * needs both a loaded list and __pSound; without the latter a call does nothing.
 */
#include "core/UiSound.h"

#include <gtest/gtest.h>

#include "core/StorageFolder.h"
#include "engine/base/App.h"
#include "engine/system/Audio.h"
#include "engine/test/TestApp.h"

namespace {

TEST(UiSound, PlaysTheFilesOfItsList) {
  const engine::TestApp app;
  const StorageFolder storage;
  EXPECT_EQ(UiSoundLoadSetting(), 0);
  storage.write("settings/SoundList.txt", "[Ui]\n2=sound\\ui\\click.wav\n[Game]\n9=data/sound/a\\b.wav\n");
  storage.write("Sound/ui/click.wav", "");
  ASSERT_EQ(UiSoundLoadSetting(), 1);
  UiSoundPlay_Ui(2);  // no sound system yet
  __pSound = &engine::app().audio;
  UiSoundPlay_Ui(2);
  UiSoundPlay_Game(9);
  // Numbers without an entry are ignored, so these calls and the 8 below leave no trace in the
  // list of played sounds.
  for (const int none : {-1, 16}) UiSoundPlay_Game(none);
  UiSoundPlay_Ui(8);
  UiSoundPlay("/x.wav");
  // The global would otherwise still point into the app after the test has destroyed it.
  __pSound = nullptr;
  std::string played;
  for (const auto& sound : app.sounds) played += sound.path + "|";
  EXPECT_EQ(played, storage.path() + "Sound/ui/click.wav|" + storage.path() + "Sound/a/b.wav|/x.wav|");
}

}  // namespace
