/*
 * Builds small packs with OldPackWriter, lists them in a package.ini and checks which file a name
 * leads to. Once KPakList::Open has read that list, KPakFile, KIniFile and the free file functions
 * find packed files by name without being given the list. A name may exist in several packs and as
 * a loose file; the order of the packs and the mode set with g_SetPakFileMode decide which one is
 * read. Changes to a pack are therefore made before Open.
 */
#include "core/packs/KPakList.h"

#include <gtest/gtest.h>

#include "core/Singleton.h"
#include "core/StorageFolder.h"
#include "core/packs/KPakFile.h"
#include "core/settings/KIniFile.h"
#include "engine/test/TestApp.h"
#include "sandbox/data/OldPackWriter.h"

namespace {

// The text is cut to the bytes really read, so a short read shows up as a shorter text.
std::string whole(KPakFile& file) {
  std::string text(file.Size(), '\0');
  text.resize(file.Read(text.data(), text.size()));
  return text;
}

// "none" stands for a file that can't be opened, as opposed to an empty one.
std::string whole(const char* name, int kind = 0) {
  KPakFile file;
  return file.Open(name, kind) ? whole(file) : "none";
}

class KPakListTest : public testing::Test {
 protected:
  // a.ini is in both packs, compressed in the first; b.txt is in the second pack and loose on disk
  // with other contents; c.txt is loose only. The last two packed names differ in encoding, one
  // GB2312 and one UTF-8.
  KPakListTest() {
    OldPackWriter first, second;
    first.add("\\settings\\a.ini", "[A]\r\nname=first\r\n", OldPackWriter::Nrv2e);
    second.add("\\settings\\a.ini", "second");
    second.add("\\settings\\b.txt", "from the pack");
    second.add("\\\xB4\xF3.txt", "chinese");  // GB2312
    second.add("\\侠.txt", "utf-8");
    m_folder.write("data/first.pak", first.bytes());
    m_folder.write("data/second.pak", second.bytes());
    m_folder.write("data/broken.pak", "PACK");
    // The numbers may have gaps. broken.pak is no valid pack and entry 4 is empty, so Open counts
    // 2, and "Second.PAK" must find second.pak despite the letter case.
    m_folder.write("package.ini",
                   "[Package]\r\nPath=\\data\r\n0=first.pak\r\n3=broken.pak\r\n4=\r\n127=Second.PAK\r\n");
    m_folder.write("settings/b.txt", "loose");
    m_folder.write("settings/c.txt", "loose c");
  }
  // The mode is global; 1, packs first, is put back for the next test.
  ~KPakListTest() override { g_SetPakFileMode(1); }

  StorageFolder m_folder;
  KPakList m_list;
};

// Otherwise an update could send the player's password to another server.
TEST_F(KPakListTest, APackCannotReplaceThePlayersOwnFiles) {
  OldPackWriter pack;
  pack.add("\\accinfo.ini", "[info]\r\nreginfoip=another server\r\n");
  m_folder.write("data/first.pak", pack.bytes());
  ASSERT_EQ(m_list.Open("\\package.ini"), 2);
  KIniFile account;
  // The open pack has a file of this very name, yet Load fails as if there were none. Once a loose
  // file exists it is read, whatever the letter case of the name.
  EXPECT_FALSE(account.Load("accinfo.ini"));
  m_folder.write("accinfo.ini", "[info]\r\nreginfoip=mine\r\n");
  ASSERT_TRUE(account.Load("\\AccInfo.ini"));
  EXPECT_STREQ(account.FindValue("info", "reginfoip"), "mine");
}

TEST_F(KPakListTest, TheFirstPackThatHasAFileWins) {
  // No pack is open yet, so the loose file is found.
  EXPECT_EQ(whole("\\settings\\b.txt"), "loose");
  EXPECT_EQ(m_list.Open("\\package.ini"), 2);
  KIniFile settings;
  char name[32];
  ASSERT_TRUE(settings.Load("\\Settings\\A.ini"));
  EXPECT_TRUE(settings.GetString("A", "name", "", name, sizeof name));
  EXPECT_STREQ(name, "first");
  XPackElemFileRef ref;
  EXPECT_TRUE(m_list.pFindElemFile("settings\\b.txt", ref));
  // The number is the position among the opened packs, not the 127 from package.ini.
  EXPECT_EQ(ref.pack, 1);
  m_list.Close();
  EXPECT_FALSE(m_list.pFindElemFile("settings\\b.txt", ref));
  EXPECT_EQ(m_list.Open("\\none.ini"), 0);
}

TEST_F(KPakListTest, ADamagedElementIsNoEmptyFile) {
  OldPackWriter pack;
  pack.add("\\settings\\b.txt", "[A]\r\nname=first\r\n", OldPackWriter::Nrv2e);
  // The zeroed bytes leave the pack itself readable, since Open still counts 2, but its b.txt can
  // no longer be unpacked.
  m_folder.write("data/first.pak", pack.bytes().replace(32, 8, 8, '\0'));
  ASSERT_EQ(m_list.Open("\\package.ini"), 2);
  EXPECT_FALSE(KIniFile().Load("\\settings\\b.txt"));
  // The 1 asks Load to create a missing file. A damaged element must not count as missing, or the
  // loose b.txt would be replaced by an empty file.
  EXPECT_FALSE(KIniFile().Load("\\settings\\b.txt", 1));
  EXPECT_EQ(m_folder.read("settings/b.txt"), "loose");  // not overwritten
}

TEST_F(KPakListTest, PacksOrLooseFilesComeFirst) {
  m_list.Open("\\package.ini");
  EXPECT_EQ(whole("\\settings\\b.txt"), "from the pack");
  EXPECT_EQ(whole("\\settings\\c.txt"), "loose c");
  // Mode 0 puts loose files first, but packs still serve names with no loose file, such as a.ini.
  g_SetPakFileMode(0);
  EXPECT_EQ(whole("\\settings\\b.txt"), "loose");
  EXPECT_EQ(whole("\\settings\\a.ini"), "[A]\r\nname=first\r\n");
  EXPECT_EQ(whole("\\settings\\d.txt"), "none");
  EXPECT_EQ(whole(nullptr), "none");
  EXPECT_EQ(whole(""), "none");
}

TEST_F(KPakListTest, TriesTheRequestedNameEncodings) {
  m_list.Open("\\package.ini");
  // Kind 1 finds a UTF-8 name that is stored in GB2312, kind 2 the reverse, and kind 0 tries both
  // ways. Kind 3 doesn't find the name stored in the other encoding.
  const struct Case {
    const char* name;
    int kind;
    bool found;
  } cases[] = {{"\\\xB4\xF3.txt", 0, true},  {"\\大.txt", 0, true},
               {"\\大.txt", 1, true},        {"\\大.txt", 2, false},
               {"\\大.txt", 3, false},       {"\\侠.txt", 0, true},
               {"\\\xCF\xC0.txt", 0, true},  {"\\\xCF\xC0.txt", 2, true},
               {"\\\xCF\xC0.txt", 1, false}, {"", 0, false},
               {nullptr, 0, false}};
  for (const auto& c : cases) {
    XPackElemFileRef ref;
    EXPECT_EQ(m_list.pGetFilePath(c.name, ref, c.kind), c.found) << (c.name ? c.name : "null") << c.kind;
  }
}

TEST_F(KPakListTest, ElementsAreReadLikeFiles) {
  m_list.Open("\\package.ini");
  for (const char* name : {"\\settings\\b.txt", "\\settings\\c.txt"}) {
    KPakFile file;
    ASSERT_TRUE(file.Open(name));
    const int size = static_cast<int>(file.Size());
    // "from the pack" has 13 bytes and "loose c" has 7, so the size tells which file was opened.
    EXPECT_EQ(file.IsFileInPak(), size == 13);
    EXPECT_EQ(file.Seek(-2, SEEK_END), size - 2u);
    char text[8] = "";
    // Eight bytes are wanted but two are left, so 2 is returned and the position stops at the end.
    EXPECT_EQ(file.Read(text, 8), 2u);
    EXPECT_EQ(file.Tell(), size);
    EXPECT_EQ(file.Seek(-3, SEEK_CUR), size - 3u);
    EXPECT_EQ(file.Seek(4, SEEK_SET), 4u);
    file.Close();
    EXPECT_EQ(file.Read(text, 1), 0u);
    EXPECT_EQ(file.Size(), 0u);
  }
  KPakFile file;
  file.Open("\\settings\\b.txt");
  // Positions are held within the file: before the start becomes 0, beyond the end becomes 13.
  EXPECT_EQ(file.Seek(-5, SEEK_SET), 0u);
  EXPECT_EQ(file.Seek(99, SEEK_SET), 13u);
  EXPECT_FALSE(file.Save("x"));
}

TEST_F(KPakListTest, CopiesElementsToDiskOnce) {
  const engine::TestApp app;
  m_list.Open("\\package.ini");
  const std::string folder = m_folder.path() + "copies";
  m_folder.write("copies/x", "");
  EXPECT_TRUE(g_FileExists("\\settings\\b.txt"));
  EXPECT_FALSE(g_FileExists("\\settings\\none.txt"));
  EXPECT_TRUE(g_FileExists((folder + "/x").c_str()));
  g_StrCopy(folder.c_str(), "\\settings\\b.txt");
  EXPECT_EQ(m_folder.read("copies/settings/b.txt"), "from the pack");
  m_folder.write("copies/settings/b.txt", "kept");
  // The first copy replaces what is on disk, but the name is then remembered, so a later call in
  // the same run leaves the file alone. The memory goes with the singletons, which is why
  // resetting them brings the packed text back.
  g_StrCopy(folder.c_str(), "\\settings\\b.txt");
  EXPECT_EQ(m_folder.read("copies/settings/b.txt"), "kept") << "once is enough in a run";
  resetSingletons();  // the next run
  g_StrCopy(folder.c_str(), "\\settings\\b.txt");
  EXPECT_EQ(m_folder.read("copies/settings/b.txt"), "from the pack");
  g_StrCopy(folder.c_str(), "\\\xB4\xF3.txt");
  // The GB2312 name from the pack becomes a UTF-8 name on disk.
  EXPECT_EQ(m_folder.read("copies/大.txt"), "chinese");
}

TEST(KPakList, HasItsOwnNameHash) {
  EXPECT_EQ(KPakList::FileNameToId(""), 305419896u);
  EXPECT_EQ(KPakList::FileNameToId("\\Settings\\A.ini"), KPakList::FileNameToId("\\settings\\a.INI"));
  // The last byte is above 0x7F, where signed and unsigned char give different numbers, so the
  // expected value fixes how such bytes are counted.
  EXPECT_EQ(KPakList::FileNameToId("ab\xE9"), 0xEDEFECA8);
}

}  // namespace
