/*
 * Checks how file names become full paths, are cleaned of dots, taken apart and turned into ids.
 * Root folder, current folder and client version are globals that these functions read, so the
 * tests set them before use and put back what would affect later tests. Buffers have fixed sizes
 * and results are cut to fit.
 */
#include "core/files/Paths.h"

#include <gtest/gtest.h>

#include "core/StorageFolder.h"
#include "engine/base/App.h"
#include "engine/system/Files.h"
#include "engine/test/TestApp.h"

namespace {

std::string full(const char* name) {
  char out[kPathBufferSize];
  g_GetFullPath(out, name);
  return out;
}

TEST(Paths, BeginAtTheRoot) {
  m_SDcardDirPath = "/data/x/";
  // A leading backslash takes the place of the root's final slash, and a name with a drive letter
  // is used as it is. In a folder that was set, backslashes become slashes and "." is dropped, but
  // ".." stays.
  const struct Case {
    const char *folder, *name, *path;
  } cases[] = {{nullptr, "settings\\maplist.ini", "/data/x/settings\\maplist.ini"},
               {nullptr, "\\settings\\maplist.ini", "/data/x\\settings\\maplist.ini"},
               {nullptr, "C:\\x.ini", "C:\\x.ini"},
               {nullptr, "./x.ini", "/data/x/x.ini"},
               {"\\script\\..\\maps", "x.lua", "/data/x/script/../maps/x.lua"},
               {"/script/./maps", "x.lua", "/data/x/script/maps/x.lua"},
               {"D:\\maps", "x.lua", "D:/maps/x.lua"}};
  for (const auto& c : cases) {
    // The current folder outlives a case, so it is reset for those that don't set one.
    g_CurrentFolder = "/";
    if (c.folder) g_SetFilePath(c.folder);
    EXPECT_EQ(full(c.name), c.path);
  }
  char root[kPathBufferSize];
  g_GetRootPath(root);
  // The root is returned without its final slash, although it is stored with one.
  EXPECT_STREQ(root, "/data/x");

  g_CurrentFolder = "/";
  m_SDcardDirPath.clear();
  // The final backslash is replaced by a slash.
  g_SetRootPath("/other\\");
  EXPECT_EQ(full("a"), "/other/a");
}

TEST(Paths, TheRootIsTheWritableFolderAtFirst) {
  const engine::TestApp app;
  m_SDcardDirPath.clear();
  g_SetRootPath();
  EXPECT_EQ(m_SDcardDirPath, engine::app().files.writableFolder());
  char root[kPathBufferSize];
  g_GetRootPath(root);
  EXPECT_EQ(root + std::string("/"), m_SDcardDirPath);
  // Leaves no root of this test's app behind for later tests.
  m_SDcardDirPath.clear();
}

TEST(Paths, LongPathsDoNotOverflowTheBuffer) {
  char small[16], name[8] = "a.b";
  // The result is far longer than the 16 bytes; this checks just that the call stays within them.
  g_GetFullPath(small, std::string(400, 'x').c_str());
  g_UnitePathAndName("folder", "\\a long name", small);
  // 15 characters and the terminator fill the 16 bytes. Below, "a.longe" fills 8 in the same way.
  EXPECT_STREQ(small, "folder\\a long n");
  g_ChangeFileExt(name, "longer than that");
  EXPECT_STREQ(name, "a.longe");
}

TEST(Paths, DotsAreRemoved) {
  // ".." removes the folder before it, and going above the top is ignored: "/../../c" becomes
  // "/c". A backslash can end the removed folder, but ".." between backslashes is left alone.
  const struct Case {
    std::string text, result;
  } cases[] = {{"a/b/../c", "a/c"},  {"b/../c", "/c"},   {"a/b/../../c", "/c"},   {"/../../c", "/c"},
               {"a\\b/../c", "a/c"}, {"a/././b", "a/b"}, {"a\\..\\b", "a\\..\\b"}};
  for (const auto& c : cases) {
    std::string text = c.text;
    // Both the length passed in and the one returned include the terminator.
    EXPECT_EQ(RemoveAllPointPath(text.data(), static_cast<int>(text.size()) + 1), c.result.size() + 1);
    EXPECT_STREQ(text.c_str(), c.result.c_str());
  }
  EXPECT_EQ(RemoveAllPointPath(nullptr, 5), 0);
}

TEST(Paths, Parts) {
  char out[kPathBufferSize] = "\\";
  // The result is in lower case and has no leading separator; the backslash in front of it was put
  // there by the test.
  g_GetPackPath(out + 1, "\\Settings\\Foo.INI");
  EXPECT_STREQ(out, "\\settings\\foo.ini");
  g_GetPackPath(out, "/../X");
  EXPECT_STREQ(out, "../x");

  char name[32] = "a.b.spr";
  // The extension starts at the first dot, so "a.b.spr" loses ".b" too.
  g_ChangeFileExt(name, "txt");
  EXPECT_STREQ(name, "a.txt");
  char bare[32] = "ab";
  g_ChangeFileExt(bare, "txt");
  EXPECT_STREQ(bare, "ab.txt");
  char path[32] = "a\\b\\c.spr";
  ChangeFileName(path, "d.spr");
  EXPECT_STREQ(path, "a\\b\\d.spr");
  ChangeFileName(name, "d.spr");
  EXPECT_STREQ(name, "d.spr");

  // "-" marks an output left untouched. "a/b" yields neither part, and "/abcd" yields no folder
  // but a file name that keeps its slash.
  const struct Case {
    const char *path, *folder, *file;
  } cases[] = {{"\\maps\\x.txt", "\\maps", "x.txt"}, {"a/b", "-", "-"}, {"/abcd", "-", "/abcd"}};
  for (const auto& c : cases) {
    char folder[32] = "-", file[32] = "-";
    g_ExtractFilePath(folder, c.path);
    g_ExtractFileName(file, c.path);
    EXPECT_STREQ(folder, c.folder);
    EXPECT_STREQ(file, c.file);
  }
}

TEST(Paths, IdsOfNames) {
  // Ids depend on case, as "[MAIN]" and "[main]" show. Null and the empty name have fixed ids of
  // their own.
  const struct Case {
    const char* name;
    uint32_t id;
  } cases[] = {{nullptr, 0xFFFFFFFF},    {"", 305'419'896},
               {"a", 0xEDCBAFF7},        {"abc", 0xEDCD2E32},
               {"[MAIN]", 0xE59D5FCB},   {"[main]", 0xE09BBF8B},
               {"\xC3\xA1", 0xEDCBEA69}, {"\\settings\\foo.ini", 0x0EAF1490}};
  for (const auto& c : cases) {
    EXPECT_EQ(g_FileName2Id(c.name), c.id);
    EXPECT_EQ(g_CheckFileExist(c.name), c.id);
  }
  // In this mode ids of ASCII names stay the same while others change.
  _clientRunVer = 1;
  EXPECT_EQ(g_CheckFileExist("abc"), 0xEDCD2E32);
  EXPECT_NE(g_CheckFileExist("\xC3\xA1"), 0xEDCBEA69);
  // Ends in the first byte of a two-byte character: the call must not read past the terminator.
  g_CheckFileExist("a\xC3");
  // The version is global; left at 1, it would change ids in later tests.
  _clientRunVer = 2;
}

TEST(Paths, CreatesParentFolders) {
  const StorageFolder storage;
  // Must be a writable array, because the backslashes are replaced in place.
  char relative[] = "\\music\\new\\song.mp3";
  // The last part counts as a file name: its parent folders are created, but it isn't.
  EXPECT_EQ(__CreateFolder(storage.path().c_str(), relative), 1);
  EXPECT_STREQ(relative, "/music/new/song.mp3");
  EXPECT_TRUE(std::filesystem::is_directory(storage.path() + "music/new"));
  EXPECT_FALSE(g_isFileExist((storage.path() + "music/new/song.mp3").c_str()));
  EXPECT_EQ(__CreateFolder("", relative), 0);
  EXPECT_EQ(__CreateFolder("/tmp", nullptr), 0);
}

}  // namespace
