/*
 * Feeds KIniFile small texts, either through LoadText or as files in a StorageFolder, and reads
 * them back through its getters. The first tests fix how lines become sections, keys and numbers,
 * and the later ones cover writing, saving and loading again, missing files and packed files. A
 * StorageFolder object stands at the top of the tests that touch files, before the first Load or
 * Save. The codec chosen with g_SetIniCodec outlives a KIniFile object, so the test that changes
 * it also sets it back.
 */
#include "core/settings/KIniFile.h"

#include <gtest/gtest.h>

#include "core/StorageFolder.h"
#include "core/packs/KCodec.h"
#include "core/settings/KTabFile.h"
#include "core/text/Translate.h"

namespace {

// The default "-" lets a test tell a missing key from a key with an empty value. Results are cut
// at 255 bytes, so longer values have to be checked through FindValue.
std::string value(const KIniFile& ini, const char* section, const char* key) {
  char text[256];
  ini.GetString(section, key, "-", text, sizeof text);
  return text;
}

// Keys before the first header go to [MAIN]. The second [S] continues the first one, so x=3
// replaces x=1 in its old place and z follows it, ahead of [T]. The comment line is not saved, and
// lines come out with CR LF and a blank line after each section.
TEST(KIniFile, KeepsOrderAndMergesSections) {
  const StorageFolder storage;
  storage.write("a.ini", "a=1\n[S]\nx=1\n[T]\ny=2\n[S]\nx=3\nz = 4\n;c\n");
  KIniFile ini;
  ASSERT_TRUE(ini.Load("\\a.ini"));
  ASSERT_TRUE(ini.Save("\\a.ini"));
  EXPECT_EQ(storage.read("a.ini"), "[MAIN]\r\na=1\r\n\r\n[S]\r\nx=3\r\nz = 4\r\n\r\n[T]\r\ny=2\r\n\r\n");
  // Blanks around "=" belong to the key and the value: "z = 4" is stored as key "z " with value "
  // 4".
  EXPECT_EQ(value(ini, "S", "z"), "-");
  EXPECT_EQ(value(ini, "S", "z "), " 4");
}

TEST(KIniFile, ReadsLinesVerbatim) {
  KIniFile ini;
  // A lone CR ends a line too, and a line is split at its first "=", so b gets "c=d". Lines that
  // start with a blank, "#" or a non-ASCII letter give no key, while a line without "=" gives a
  // key with an empty value.
  ini.LoadText(
      "a=1\r\rb=c=d\n empty=x\n#no=x\nĐ=x\nblank=\nlone\n[Sec] ; "
      "note\nk=1\r\n[main]\nk=2\n7=\"q\"\nlast=Nguyễn");
  // Sections can be asked for with or without brackets, but the name is the whole header line:
  // "[Sec] ; note" is found and "Sec" is not. MAIN and main are different sections, hence the
  // count of 3 below.
  const struct Case {
    const char *section, *key, *value;
  } cases[] = {{"MAIN", "a", "1"},         {"[MAIN]", "a", "1"}, {"MAIN", "b", "c=d"},
               {"MAIN", "blank", ""},      {"MAIN", "lone", ""}, {"MAIN", "#no", "-"},
               {"MAIN", " empty", "-"},    {"MAIN", "Đ", "-"},   {"Sec", "k", "-"},
               {"[Sec] ; note", "k", "1"}, {"main", "k", "2"},   {"main", "7", "\"q\""},
               {"main", "last", "Nguyễn"}, {"nowhere", "a", "-"}};
  for (const auto& c : cases) EXPECT_EQ(value(ini, c.section, c.key), c.value) << c.section << c.key;
  EXPECT_EQ(ini.GetSectionCount(), 3);

  // A value too long for the buffer is cut to 7 characters plus the terminating zero, and the call
  // still returns true.
  char cut[8];
  ini.LoadText("a=12345678901234567890");
  EXPECT_TRUE(ini.GetString("MAIN", "a", "", cut, sizeof cut));
  EXPECT_STREQ(cut, "1234567");
}

TEST(KIniFile, Numbers) {
  KIniFile ini;
  ini.LoadText(
      "i=-7x\nt=True\nT=true\nf=1.5,2.5\nn=1, 2,x,4\nempty=\nh=00FF10AB\nlow=00ff\nrect=1 , - 2,,4\n");
  int number = 0, list[8] = {}, other = 9;
  float real = 0, reals[8] = {};
  double exact;
  // Reading stops at the first character that doesn't fit, so "-7x" gives -7. A key that exists
  // but is empty gives 0; the default 5 is stored just when the key is missing, and then the
  // result is false.
  EXPECT_TRUE(ini.GetInteger("MAIN", "i", 5, &number));
  EXPECT_EQ(number, -7);
  EXPECT_TRUE(ini.GetInteger("MAIN", "empty", 5, &number));
  EXPECT_EQ(number, 0);
  EXPECT_FALSE(ini.GetInteger("MAIN", "none", 5, &number));
  EXPECT_EQ(number, 5);
  // Without the key the targets keep their old values; with one number in the text the second
  // target becomes 0.
  ini.GetInteger2("MAIN", "none", &number, &other);
  EXPECT_EQ(other, 9);
  ini.GetInteger2("MAIN", "i", &number, &other);
  EXPECT_EQ(other, 0);
  // Letter case counts in the key and in the value: t=True gives 1, T=true gives 0.
  EXPECT_TRUE(ini.GetBool("MAIN", "t", &number));
  EXPECT_EQ(number, 1);
  EXPECT_TRUE(ini.GetBool("MAIN", "T", &number));
  EXPECT_EQ(number, 0);
  EXPECT_TRUE(ini.GetFloat("MAIN", "f", 0, &real));
  EXPECT_EQ(real, 1.5f);
  EXPECT_FALSE(ini.GetDouble("MAIN", "none", 0.1, &exact));
  EXPECT_EQ(exact, 0.1);
  EXPECT_TRUE(ini.GetFloat2("MAIN", "f", &reals[0], &reals[1]));
  EXPECT_EQ(reals[1], 2.5f);
  // The result is the count of numbers read, not the count asked for. "1, 2,x,4" ends at the x and
  // gives 2, and the third place stays 0.
  EXPECT_EQ(ini.GetFloat3("MAIN", "f", reals), 2);
  EXPECT_EQ(ini.GetInt8("MAIN", "n", list), 2);
  EXPECT_EQ(list[1], 2);
  EXPECT_EQ(list[2], 0);
  EXPECT_EQ(ini.GetInt2("MAIN", "empty", list), 0);

  tagRECT rect{9, 9, 9, 9};
  ini.GetRect("MAIN", "none", &rect);
  EXPECT_EQ(rect.bottom, 9);
  // Blanks are skipped even between the sign and its digit, and an empty field counts as 0, so "1
  // , - 2,,4" becomes 1, -2, 0, 4. A missing key leaves the rectangle alone, as the 9 above shows.
  ini.GetRect("MAIN", "rect", &rect);
  EXPECT_EQ(rect, (tagRECT{1, -2, 0, 4}));

  uint8_t bytes[4] = {};
  // Both texts have FF as their second byte, yet bytes[1] is 0 after these two calls: the first
  // asks for 3 bytes of a 4-byte value, the second meets lower-case digits. The full size with
  // upper-case digits works.
  ini.GetStruct("MAIN", "h", bytes, 3);
  ini.GetStruct("MAIN", "low", bytes, 2);
  EXPECT_EQ(bytes[1], 0);
  ini.GetStruct("MAIN", "h", bytes, 4);
  EXPECT_EQ(std::memcmp(bytes, "\x00\xFF\x10\xAB", 4), 0);
}

TEST(KIniFile, WrittenValuesRoundTrip) {
  const StorageFolder storage;
  KIniFile ini;
  ini.WriteInteger2("S", "pair", 3, -4);
  ini.WriteFloat("[S]", "real", 1.5f);
  ini.WriteFloat2("S", "reals", 3e38f, -3e38f);
  ini.WriteStruct("S", "block", "\x0A\xFF", 2);
  // A refused block leaves no key behind; "large" is absent from the key list below.
  EXPECT_FALSE(ini.WriteStruct("S", "large", std::string(256, 'x').data(), 256));
  ini.WriteString("S", "name", "Máy chủ\r\n[T]\nx=1");  // must not inject keys
  ini.WriteString("S", "long", std::string(5000, 'x').c_str());
  ini.WriteInteger("S", "gone", 1);
  ini.WriteInteger("Empty", "gone", 1);
  ini.EraseKey("S", "gone");
  ini.EraseSection("Empty");
  ini.WriteInteger("S", "last", 1);
  ASSERT_TRUE(ini.Save("x.ini"));

  KIniFile again;
  ASSERT_TRUE(again.Load("x.ini"));
  EXPECT_EQ(value(again, "S", "pair"), "3,-4");
  EXPECT_EQ(value(again, "S", "real"), "1.500000");
  EXPECT_EQ(value(again, "S", "block"), "0AFF");
  // CR and LF each became one space, so the CR LF after the name gives two.
  EXPECT_EQ(value(again, "S", "name"), "Máy chủ  [T] x=1");
  EXPECT_EQ(std::string(again.FindValue("S", "long")).size(), 5000u);
  float a = 0, b = 0;
  EXPECT_TRUE(again.GetFloat2("S", "reals", &a, &b));
  EXPECT_EQ(a, 3e38f);

  std::string keys, name;
  // The same buffer is input and output: an empty name asks for the first key, and each call
  // replaces it with the next one until false ends the loop.
  for (char key[64] = ""; again.GetNextKey("S", key, key);) keys += key + std::string(" ");
  EXPECT_EQ(keys, "pair real reals block name long last ");
  for (char section[64] = ""; again.GetNextSection(section, section);) name += section;
  EXPECT_EQ(name, "[S]");  // an erased section's keys are not written, so they don't come back
}

// KIniFile and KTabFile hand out the bytes as they were stored; the conversion to UTF-8 happens
// afterwards, in convertText. Row 2 of the table is the first one below the header row.
TEST(KIniFile, ReadsTextsOfEveryCodePage) {
  const StorageFolder storage;
  const struct Case {
    const char* page;
    std::string bytes, text;
  } cases[] = {{"utf-8", "Dã Tẩu", "Dã Tẩu"},
               {"TCVN", "D\xB7 T\xC8u", "Dã Tẩu"},
               {"gb2312", "\xB4\xF3\xCF\xC0", "大侠"},
               {"cp1252", "caf\xE9", "café"}};
  for (const auto& c : cases) {
    KIniFile ini;
    KTabFile table;
    char cell[32];
    ini.WriteString("S", "name", c.bytes.c_str());
    ASSERT_TRUE(ini.Save("a.ini") && ini.Load("a.ini"));
    storage.write("a.txt", "Id\tName\r\n1\t" + c.bytes + "\r\n");
    ASSERT_TRUE(table.Load("a.txt") && table.GetString(2, "Name", "", cell, sizeof cell));
    EXPECT_EQ(convertText(value(ini, "S", "name"), c.page, "utf-8"), c.text);
    EXPECT_EQ(convertText(cell, c.page, "utf-8"), c.text);
  }
}

TEST(KIniFile, MissingFiles) {
  const StorageFolder storage;
  KIniFile ini;
  ini.WriteInteger("a", "b", 1);
  EXPECT_FALSE(ini.Load(""));
  EXPECT_FALSE(ini.Load("new.ini"));
  // A failed Load also drops what was in memory, here section "a".
  EXPECT_EQ(ini.GetSectionCount(), 0);
  // With 1 as second argument a missing file is created and Load succeeds. It returns true even
  // where the folder doesn't exist and nothing can be written, so true is no proof of a file on
  // disk.
  EXPECT_TRUE(ini.Load("new.ini", 1));
  EXPECT_TRUE(std::filesystem::exists(storage.path() + "new.ini"));
  EXPECT_TRUE(ini.Load("no folder\\new.ini", 1));
  EXPECT_FALSE(ini.Save("no folder\\new.ini"));
  EXPECT_TRUE(ini.Save("new.ini"));
  EXPECT_EQ(storage.read("new.ini"), "");
}

TEST(KIniFile, PackedFiles) {
  const StorageFolder storage;
  KIniFile ini;
  for (int i = 0; i < 500; ++i) ini.WriteInteger("S", ("key" + std::to_string(i)).c_str(), i);
  for (const int kind : {int{kCodecStored}, int{kCodecLzo}}) {
    g_SetIniCodec(kind);
    // A codec other than zero makes Save write a packed file by itself; for zero the test has to
    // ask for one with SavePack.
    ASSERT_TRUE(kind ? ini.Save("x.ini") : ini.SavePack("x.ini"));
    std::string bytes = storage.read("x.ini");
    EXPECT_EQ(bytes.substr(0, 4), "PACK");
    EXPECT_EQ(bytes[12], kind);
    KIniFile again;
    ASSERT_TRUE(again.Load("x.ini"));
    EXPECT_EQ(value(again, "S", "key499"), "499");

    // One flipped bit in the header must be enough for Load to refuse the file. Offset 12 holds
    // the codec number, as checked above.
    for (const size_t place : {4, 8, 12}) {
      std::string damaged = bytes;
      damaged[place] ^= 1;
      storage.write("bad.ini", damaged);
      EXPECT_FALSE(again.Load("bad.ini")) << kind << " " << place;
    }
    storage.write("bad.ini", bytes.substr(0, bytes.size() - 1));
    EXPECT_FALSE(again.Load("bad.ini"));
  }
  // An unknown codec number makes Save fail. The setting is global, so it is put back for the
  // tests that follow.
  g_SetIniCodec(5);
  EXPECT_FALSE(ini.Save("x.ini"));
  g_SetIniCodec(kCodecStored);
}

}  // namespace
