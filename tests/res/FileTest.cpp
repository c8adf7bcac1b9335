/*
 * Exercises File and its helper functions on real files in a fresh storage folder. Opening a name
 * searches storage, packaged files and packs, regardless of upper and lower case, but not the
 * process's current folder. Reads and writes report a status, which is followed from before
 * opening to the end of the file.
 */
#include "res/streams/File.h"

#include <gtest/gtest.h>

#include "res/DataFolder.h"
#include "res/streams/FileHelpers.h"
#include "res/streams/FileStream.h"
#include "sandbox/data/PackWriter.h"

namespace {
// Gives at most the first 100 bytes.
std::string readAll(const std::string& path) {
  File file;
  if (file.open(path, File::ModeRead) != File::Ok) return "(null)";
  std::string text(100, '\0');
  uint32_t done = 0;
  file.read(text.data(), 100, &done);
  return text.substr(0, done);
}
}  // namespace

TEST(File, IsFoundInEverySearchLocation) {
  const DataFolder data;
  data.write("data/Maps/Town.map", "in storage");
  std::filesystem::create_directories(data.app.packagedFolder() + "gui");
  std::ofstream(data.app.packagedFolder() + "gui/frame.xml") << "packaged";
  data.write("data/texts.pak", PackWriter().add("texts\\a.txt", "in a pack").archive());

  // In the fourth path, the part up to assets/ is dropped. A folder can't be opened as a file.
  const struct Case {
    const char *path, *contents;
  } cases[] = {{"data/Maps/Town.map", "in storage"},
               {"data\\maps\\TOWN.map", "in storage"},
               {"gui/frame.xml", "packaged"},
               {"anywhere/assets//gui/frame.xml", "packaged"},
               {"texts/a.txt", "in a pack"},
               {"data/maps", "(null)"},
               {"data/maps/village.map", "(null)"},
               {"res/archives/by-zip.zip", "(null)"}};  // is in the process's current folder
  for (const auto& c : cases) EXPECT_EQ(readAll(c.path), c.contents) << c.path;

  // The result has the spelling used on disk. A path that doesn't exist or leads out of the base
  // folder gives an empty text.
  EXPECT_EQ(getActualPathCaseInsensitive(data.path(""), "DATA\\.\\maps//town.MAP"),
            data.path("data/Maps/Town.map"));
  for (const char* const name : {"data/maps/none/town.map", "../", "data/../../"})
    EXPECT_EQ(getActualPathCaseInsensitive(data.path(""), name), "") << name;
  EXPECT_TRUE(IsFileExist("Data\\maps\\town.map"));
  EXPECT_FALSE(IsFileExist("data/maps"));
  // File can open this entry of a pack, but it isn't a file on disk.
  EXPECT_FALSE(IsFileExist("texts/a.txt"));
}

TEST(File, ReportsTheStatusOfReadsAndWrites) {
  const DataFolder data;
  File file;
  char buffer[20] = {};
  uint32_t done = 9;
  // A call at the wrong time returns IllegalCall but leaves the status alone.
  EXPECT_EQ(file.read(buffer, 1, &done), File::IllegalCall);
  EXPECT_EQ(file.getStatus(), File::Closed);

  ASSERT_EQ(file.open("new.txt", File::ModeReadWrite), File::Ok);
  EXPECT_EQ(file.write("0123456789", 10, &done), File::Ok);
  EXPECT_EQ(file.setPosition(6), File::Ok);
  // From 6 on, 4 of the 10 bytes are left. A short read is still Ok; EOS comes when nothing is
  // left.
  EXPECT_EQ(file.read(buffer, 10, &done), File::Ok);
  EXPECT_EQ(done, 4u);
  EXPECT_EQ(file.read(buffer, 10, &done), File::EOS);
  EXPECT_EQ(file.write("x", 1), File::Ok) << "writing right after reading";
  EXPECT_EQ(file.getSize(), 11u);
  file.close();
  EXPECT_EQ(readAll("new.txt"), "0123456789x");

  ASSERT_EQ(file.open("new.txt", File::ModeRead), File::Ok);
  EXPECT_EQ(file.write("x", 1), File::IllegalCall);
  EXPECT_EQ(file.open("no/such/folder.txt", File::ModeWrite), File::IOError);
  EXPECT_FALSE(file.hasCapability(File::CapWrite));
}

TEST(FileHelpers, ReplaceAndDelete) {
  const DataFolder data;
  data.write("new.txt", "new");
  EXPECT_TRUE(UpdateFile("new.txt", "old.txt")) << "a plain renaming";
  // Touching also succeeds for the name that was just moved away, and it keeps the contents of the
  // other file.
  EXPECT_TRUE(dFileTouch("new.txt"));
  EXPECT_TRUE(dFileTouch("old.txt"));
  EXPECT_EQ(readAll("old.txt"), "new");
  EXPECT_TRUE(UpdateFile("old.txt", "NEW.txt"));
  EXPECT_EQ(readAll("new.txt"), "new");
  EXPECT_FALSE(UpdateFile("missing.txt", "new.txt"));
  EXPECT_EQ(readAll("new.txt"), "new") << "stays when nothing can replace it";
  EXPECT_TRUE(MyDeleteFile("new.txt"));
  EXPECT_FALSE(dFileDelete("new.txt"));
  EXPECT_FALSE(IsFileExist("new.txt"));
}
