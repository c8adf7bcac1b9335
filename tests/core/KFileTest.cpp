/*
 * Writes, reads and replaces files in a temporary storage folder under the names the game uses,
 * with backslashes and any case. Names are resolved against the global m_SDcardDirPath and may not
 * leave that folder. saveWhole replaces a file completely or leaves the old one, which is tried in
 * a child process that runs out of space.
 */
#include "core/files/KFile.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "core/StorageFolder.h"

namespace {

TEST(KFile, WhatIsWrittenIsReadUnderTheSameName) {
  const StorageFolder storage;
  // Create makes the file but not the folders above it.
  std::filesystem::create_directory(storage.path() + "a");
  KFile file;
  ASSERT_TRUE(file.Create("\\a\\b.txt"));
  EXPECT_EQ(file.Write("hello", 5), 5u);
  EXPECT_EQ(file.Size(), 5u);
  EXPECT_EQ(file.Tell(), 5);
  ASSERT_TRUE(file.Append("\\a\\b.txt"));
  // The position starts at 0 although writes go to the end, as the text read back below shows.
  EXPECT_EQ(file.Tell(), 0);
  EXPECT_EQ(file.Write("!", 1), 1u);
  ASSERT_TRUE(file.Open("a\\b.txt"));
  char text[16] = "";
  // Seek returns the new position: 6 bytes less 3.
  EXPECT_EQ(file.Seek(-3, SEEK_END), 3u);
  EXPECT_EQ(file.Size(), 6u);
  EXPECT_EQ(file.Read(text, sizeof text), 3u);
  EXPECT_STREQ(text, "lo!");
  EXPECT_EQ(file.Tell(), 6);
}

TEST(KFile, NamesAreCaseInsensitive) {
  const StorageFolder storage;
  storage.write("settings/list.txt", "old");
  // The file on disk has a lower-case name and must be the one replaced, with no second file
  // beside it.
  ASSERT_TRUE(saveWhole("\\Settings\\List.txt", "new"));
  EXPECT_EQ(storage.read("settings/list.txt"), "new");
  KFile file;
  EXPECT_TRUE(file.Open("\\SETTINGS\\LIST.TXT"));
  EXPECT_TRUE(file.Create("\\Settings\\New.txt"));
  // A new file keeps the case it was given, inside the folder that already exists in another case.
  EXPECT_TRUE(std::filesystem::exists(storage.path() + "settings/New.txt"));
  EXPECT_TRUE(g_isFileExist((storage.path() + "Settings/new.txt").c_str()));
  char relative[] = "Settings\\maps\\x.txt";
  // The last part is a file name, so just the folders before it are made.
  __CreateFolder(storage.path().c_str(), relative);
  EXPECT_TRUE(std::filesystem::exists(storage.path() + "settings/maps"));
}

TEST(KFile, StaysInTheStorageFolder) {
  // The storage is a subfolder here, so that a name that climbs out would find a real file.
  const engine::Folder outer;
  outer.write("outside.ini", "mine");
  outer.write("storage/a/b.ini", "data");
  m_SDcardDirPath = outer.path() + "storage/";
  const struct Case {
    std::string name;
    // Going up is allowed as long as the path stays inside. The last name ends inside again but
    // leaves the storage on its way, so it is refused.
    bool opens;
  } cases[] = {{"\\a\\b.ini", true},
               {"a/../A\\.\\b.ini", true},
               {"\\..\\outside.ini", false},
               {"a/../../outside.ini", false},
               {"/../outside.ini", false},
               {"C:\\..\\outside.ini", false},
               {"\\..\\storage\\a\\b.ini", false}};
  for (const auto& c : cases) {
    KFile file;
    EXPECT_EQ(file.Open(c.name.c_str()), c.opens) << c.name;
    if (!c.opens) EXPECT_FALSE(file.Create(c.name.c_str()) || saveWhole(c.name, "x")) << c.name;
  }
  EXPECT_EQ(outer.read("outside.ini"), "mine");

  ASSERT_EQ(mkfifo((outer.path() + "storage/pipe").c_str(), 0600), 0);
  EXPECT_FALSE(KFile().Open("\\pipe"));  // would wait for ever
  EXPECT_FALSE(g_isFileExist((outer.path() + "storage/pipe").c_str()));

  EXPECT_TRUE(saveWhole("accinfo.ini", "x") && KFile().Create("new.ini"));
  for (const char* const name : {"storage/accinfo.ini", "storage/new.ini"})
    EXPECT_EQ(std::filesystem::status(outer.path() + name).permissions(), std::filesystem::perms(0600))
        << name;
  // The path is global and its folder is removed with this test.
  m_SDcardDirPath.clear();
}

TEST(KFile, OperationsOnAClosedFileDoNothing) {
  const StorageFolder storage;
  KFile file;
  char byte;
  EXPECT_FALSE(file.Open("missing"));
  EXPECT_FALSE(file.Open(""));  // the folder itself
  EXPECT_FALSE(file.Create("missing\\x"));
  EXPECT_EQ(file.Read(&byte, 1), 0u);
  EXPECT_EQ(file.Write("x", 1), 0u);
  EXPECT_EQ(file.Seek(0, SEEK_SET), 0xFFFFFFFF);
  EXPECT_EQ(file.Tell(), -1);
  EXPECT_EQ(file.Size(), 0u);
}

// Saves in a process that may write only 1,000 bytes, as on a full disk. Beyond that it is killed or gets an
// error.
int saveOnAFullDisk(bool dies) {
  // The limit can't be raised again without privileges, so it is set in a child and the test
  // process keeps its own.
  const pid_t child = fork();
  if (child == 0) {
    const rlimit full{1000, 1000};
    setrlimit(RLIMIT_FSIZE, &full);
    // By default the signal ends the process in the middle of the write; when ignored, the write
    // returns an error instead.
    std::signal(SIGXFSZ, dies ? SIG_DFL : SIG_IGN);
    // _exit stops the child here, so it doesn't run exit handlers inherited from the test process.
    _exit(saveWhole("x.ini", std::string(5000, 'n')) ? 1 : 2);
  }
  int status = 0;
  waitpid(child, &status, 0);
  // A signal comes back as a negative number, so it can't be confused with the exit codes 1 for
  // saved and 2 for refused.
  return WIFSIGNALED(status) ? -WTERMSIG(status) : WEXITSTATUS(status);
}

TEST(KFile, AFullDiskOrACrashLeavesTheOldFileWhole) {
  for (const bool dies : {true, false}) {
    const StorageFolder storage;
    ASSERT_TRUE(saveWhole("\\x.ini", "old"));
    EXPECT_EQ(saveOnAFullDisk(dies), dies ? -SIGXFSZ : 2);
    EXPECT_EQ(storage.read("x.ini"), "old");
    EXPECT_TRUE(saveWhole("x.ini", "new"));
    EXPECT_EQ(storage.read("x.ini"), "new");
    // Nothing may remain beside x.ini, not even what the interrupted save had begun.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(storage.path()), {}), 1);
    EXPECT_FALSE(saveWhole("missing\\x.ini", "new"));
  }
}

}  // namespace
