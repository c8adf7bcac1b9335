/*
 * Checks how Files turns names into places on the disk and how it reads, writes and lists there.
 * Each test has a temporary folder with a "packaged" and a "written" part. Tests mostly put files
 * there directly through Folder and compare them with what Files finds, or write through Files and
 * look at the disk. Lookup ignores the case of A to Z, while writes must not climb out of the
 * writable folder or damage what was there.
 */
#include "engine/system/Files.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>

#include "engine/system/Folder.h"

namespace engine {
namespace {

struct FilesTest : testing::Test {
  // Comes before files, which is built from its path, and is therefore deleted after it.
  Folder folder;
  Files files{folder.path() + "packaged", folder.path() + "written"};
};

TEST_F(FilesTest, FindsNamesInAnyLetterCaseAndWithEitherSlash) {
  folder.write("packaged/UI/Comm/Close.png", "close");
  folder.write("packaged/ui/comm/Open.png", "open");
  folder.write("packaged/Same.txt", "big");
  folder.write("packaged/same.txt", "small");
  folder.write("packaged/Ảnh.txt", "picture");
  // An empty text means that nothing is found. An exact match wins where two names differ only in
  // case, as with Same.txt and same.txt. The folder x doesn't exist, so ".." is resolved in the
  // name and not on the disk. The length 10 keeps the zero byte and the x after it, so that name
  // must not be cut down to Same.txt.
  const struct Case {
    std::string name, text;
  } cases[] = {{"UI/Comm/Close.png", "close"},
               {"ui\\comm\\CLOSE.PNG", "close"},  // the folder with this exact case lacks the file
               {"\\UI\\comm\\.\\close.png", "close"},
               {"UI/./x/../Comm//open.png", "open"},
               {"Same.txt", "big"},
               {"same.txt", "small"},
               {"ảnh.txt", ""},  // only A to Z are folded
               {"Ảnh.TXT", "picture"},
               {"UI/Comm", ""},
               {"../packaged/Same.txt", ""},
               {std::string("Same.txt\0x", 10), ""},
               {"", ""}};
  for (const auto& c : cases) EXPECT_EQ(files.readText(c.name), c.text) << c.name;
  EXPECT_EQ(files.readText(folder.path() + "packaged/ui/COMM/close.PNG"), "close");
  // The result has the spelling on the disk, not the one asked for.
  EXPECT_EQ(files.fullPath("ui/COMM/close.png"), folder.path() + "packaged/UI/Comm/Close.png");
  EXPECT_TRUE(files.exists("UI/Comm/"));
  // A slash at the end matches folders only.
  EXPECT_FALSE(files.exists("Same.txt/"));
  EXPECT_TRUE(files.exists(files.writableFolder()));
}

TEST_F(FilesTest, OtherUsersCannotReadWhatThePlayerWrites) {
  const auto modeOf = [this](const char* name) {
    return static_cast<int>(std::filesystem::status(folder.path() + name).permissions());
  };
  files.write("settings.txt", bytesOf("x"));
  EXPECT_EQ(modeOf("written"), 0700);
  EXPECT_EQ(modeOf("written/settings.txt"), 0600);
  std::filesystem::permissions(folder.path() + "written", std::filesystem::perms(0755));
  // Creating the object is enough to take the rights of others away again.
  const Files nextStart{folder.path() + "packaged", folder.path() + "written"};
  EXPECT_EQ(modeOf("written"), 0700) << "also a folder from before";
}

TEST_F(FilesTest, NoticesAddedAndRemovedFiles) {
  EXPECT_FALSE(files.exists("LIST.TXT"));
  // Added without the help of Files, so a remembered "missing" would be wrong here, just as a
  // remembered "found" would be after the rename.
  folder.write("written/list.txt", "1");
  EXPECT_TRUE(files.exists("LIST.TXT"));
  std::filesystem::rename(folder.path() + "written/list.txt", folder.path() + "written/other.txt");
  EXPECT_FALSE(files.exists("LIST.TXT"));
}

TEST_F(FilesTest, LooksInSearchPathsThenPackagedFilesThenPacks) {
  folder.write("packaged/a", "packaged");
  folder.write("packaged/b", "packaged");
  folder.write("written/a", "written");
  folder.write("more/a", "more");
  // The reader calls back into Files, so a lookup has to allow that. exists() must leave packs
  // out, or the two would call each other without end.
  files.setPackReader([this](const std::string& name) -> std::optional<std::vector<uint8_t>> {
    if (files.exists(name) || name != "gui/c") return std::nullopt;  // it may ask for loose files
    return std::vector<uint8_t>{'p'};
  });
  EXPECT_EQ(files.readText("a") + files.readText("b") + files.readText("gui/c"), "writtenpackagedp");
  EXPECT_FALSE(files.exists("gui/c"));
  // The writable folder is given twice but listed once, and "more" gets its final slash.
  files.setSearchPaths({folder.path() + "more", files.writableFolder(), files.writableFolder()});
  EXPECT_EQ(files.readText("a"), "more");
  EXPECT_EQ(files.searchPaths(), (std::vector{folder.path() + "more/", files.writableFolder()}));
}

TEST_F(FilesTest, WritesOnlyInsideItsFolder) {
  // The second name differs from the first only in case and slashes, so it has to overwrite
  // new/Sub/a.txt and not create a second tree. A ".." is accepted as long as the result stays
  // inside, as in x/../a.txt.
  const struct Case {
    std::string name;
    std::string place;  // "": refused
  } cases[] = {{"new/Sub/a.txt", "written/new/Sub/a.txt"},
               {"NEW\\sub\\A.txt", "written/new/Sub/a.txt"},  // the same file
               {"../a.txt", ""},
               {"x/../../a.txt", ""},
               {"x\\..\\..\\a.txt", ""},
               {files.writableFolder() + "../a.txt", ""},
               {files.writableFolder() + "x/../a.txt", "written/a.txt"},
               {folder.path() + "elsewhere/a.txt", "elsewhere/a.txt"},
               {"new", ""},  // a folder
               {"", ""}};
  for (const auto& c : cases) {
    const std::string text = "text of " + c.name;
    EXPECT_EQ(files.write(c.name, bytesOf(text)), !c.place.empty()) << c.name;
    if (!c.place.empty()) EXPECT_EQ(folder.read(c.place), text);
  }
  EXPECT_EQ(files.list("new/sub/"), std::vector<std::string>{"a.txt"});  // nothing temporary is left
  EXPECT_TRUE(files.rename("new/sub/a.txt", "b.txt"));
  EXPECT_FALSE(files.rename("b.txt", "../b.txt"));
  EXPECT_FALSE(files.remove("../written/b.txt"));
  // Finds b.txt in spite of the capital letter, which is why the next removal has nothing left to
  // remove.
  EXPECT_TRUE(files.remove("B.txt"));
  EXPECT_FALSE(files.remove("b.txt"));
  EXPECT_TRUE(files.makeFolder("one/two/"));
  // A folder that exists already counts as made, but a file in the middle of the path is a
  // failure.
  EXPECT_TRUE(files.makeFolder("one/two"));
  EXPECT_FALSE(files.makeFolder("a.txt/b"));
}

TEST_F(FilesTest, AFailedWriteLeavesTheFormerFile) {
  folder.write("written/a.txt", "former");
  rlimit former;
  getrlimit(RLIMIT_FSIZE, &former);
  // Lets files grow to 4 bytes, so the 8 bytes of "too long" fail partway. The hard limit stays as
  // it was, since an unprivileged process couldn't raise it again.
  const rlimit small{4, former.rlim_max};
  // Passing the limit raises this signal, which would end the process by default. Ignored, it
  // leaves the write to fail with an error.
  signal(SIGXFSZ, SIG_IGN);
  setrlimit(RLIMIT_FSIZE, &small);
  const bool written = files.write("a.txt", bytesOf("too long"));
  // The limit holds for the whole process, so it is lifted before the checks, whose output may
  // also go to a file.
  setrlimit(RLIMIT_FSIZE, &former);
  EXPECT_FALSE(written);
  EXPECT_EQ(folder.read("written/a.txt"), "former");
  EXPECT_EQ(files.list(files.writableFolder()), std::vector<std::string>{"a.txt"});
}

TEST_F(FilesTest, TheNextSaveRemovesWhatAKilledOneLeft) {
  // The leftover is longer than the new text, so its tail would show if it were reused without
  // being emptied.
  folder.write("written/settings.txt.saving", "the first half of a longer text");
  ASSERT_TRUE(files.write("settings.txt", bytesOf("new")));
  EXPECT_EQ(files.readText(files.writableFolder() + "settings.txt"), "new");
  EXPECT_EQ(files.list(files.writableFolder()).size(), 1u);
}

TEST_F(FilesTest, ReadsPropertyListsAsDictionaries) {
  // Covers the special cases: entities are decoded, a comment inside a string is dropped, the last
  // of two equal keys wins, and a key without a value or with an array is left out.
  folder.write("written/texts.xml", R"(<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//X//DTD PLIST 1.0//EN" "http://x/PropertyList-1.0.dtd">
<plist version="1.0"><dict>
  <key>HELLO</key><string>Xin &lt;chào&gt; <!-- not shown -->bạn</string>
  <key>TWICE</key><string>first</string><key>TWICE</key><string>second</string>
  <key>EMPTY</key><string></string>
  <key>WITHOUT</key>
  <key>NUMBER</key><integer>12</integer><key>YES</key><true/>
  <key>LIST</key><array><string>a</string></array>
</dict></plist>)");
  folder.write("written/cut.xml", "<plist><dict><key>A</key><string>b");
  EXPECT_EQ(files.readDictionary("texts.xml"),
            (std::map<std::string, std::string>{{"HELLO", "Xin <chào> bạn"},
                                                {"TWICE", "second"},
                                                {"EMPTY", ""},
                                                {"NUMBER", "12"},
                                                {"YES", "true"}}));
  // The value "b" was already readable before the cut, but a broken list gives nothing rather than
  // a part.
  EXPECT_TRUE(files.readDictionary("cut.xml").empty());
  EXPECT_TRUE(files.readDictionary("missing.xml").empty());
}

}  // namespace
}  // namespace engine
