/*
 * Saves settings with one Store and reads them with another on the same folder, also when two
 * stores compete or the file can't be written. Changes count as saved only after flush(), so each
 * result is checked with a newly constructed Store.
 */
#include "engine/system/Store.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/system/Files.h"
#include "engine/system/Folder.h"

namespace engine {
namespace {

TEST(Store, KeepsSettingsOverRestarts) {
  Folder folder;
  // The length is given because the text contains a zero byte, where the constructor would
  // otherwise stop: 8 bytes precede it and 10 follow.
  const std::string odd("a=b\\n\n\r\\\0 Nguyễn\xFF", 19);
  {
    Files files(folder.path(), folder.path());
    Store store(files);
    store.setFlag("sound", true);
    store.setNumber("volume", -70);
    store.setReal("zoom", 0.1f);
    store.setText(odd, odd);
    store.setText("empty", "");
    store.flush();
    store.setNumber("volume", 3);  // not kept
  }
  Files files(folder.path(), folder.path());
  const Store store(files);
  // The first five fallbacks differ from the saved values, so a lost setting can't pass as a kept
  // one.
  EXPECT_TRUE(store.flag("sound", false));
  EXPECT_EQ(store.number("volume", 0), -70);
  EXPECT_EQ(store.real("zoom", 0), 0.1f);
  EXPECT_EQ(store.text(odd, ""), odd);
  EXPECT_EQ(store.text("empty", "absent"), "");
  EXPECT_EQ(store.number("zoom", 5), 5);  // not an integer
  EXPECT_TRUE(store.flag("unknown", true));
}

TEST(Store, TwoClientsInOneFolderKeepEachOthersSettings) {
  Folder folder;
  Files files(folder.path(), folder.path());
  Store before(files);
  before.setText("muted", "");
  before.flush();
  Store first(files), second(files);
  first.setText("muted", "Lan");
  first.flush();
  for (const int volume : {60, 70}) {
    // The second store has read "" itself, so this is no change and mustn't replace the newer
    // "Lan".
    second.setText("muted", "");  // as a window does that saves all its settings
    second.setNumber("volume", volume);
    second.flush();
  }
  EXPECT_EQ(Store(files).text("muted", ""), "Lan");
  EXPECT_EQ(Store(files).number("volume", 0), 70);
}

TEST(Store, SaysThatAFileCantBeWrittenAndTriesAgain) {
  Folder folder;
  Files files(folder.path(), folder.path());
  const std::filesystem::path file = files.writableFolder() + "settings.txt";
  // A folder that isn't empty takes the file's place, so writing fails.
  std::filesystem::create_directories(file / "in the way");
  Store store(files);
  store.setNumber("volume", 70);
  EXPECT_FALSE(store.flush());
  std::filesystem::remove_all(file);
  EXPECT_TRUE(store.flush());
  EXPECT_EQ(Store(files).number("volume", 0), 70);
}

}  // namespace
}  // namespace engine
