/*
 * Checks the readers for zip and XPAK archives against fixtures, bytes assembled by hand and the
 * output of PackWriter. Several tests store an archive in the data folder and fetch entries by
 * resource name through contentsOf or OpenResFile; others drive the aggregates and sub-streams
 * directly. Loaded packs stay known between lookups, so a test that rewrites a pack within one
 * DataFolder calls ForgetAllPacks before it looks again.
 */
#include <gtest/gtest.h>

#include <iterator>

#include "res/DataFolder.h"
#include "res/archives/PackAggregate.h"
#include "res/archives/PackSubRStream.h"
#include "res/archives/ZipAggregate.h"
#include "res/archives/ZipRecords.h"
#include "res/archives/ZipSubRStream.h"
#include "res/streams/FileStream.h"
#include "res/unused/MemStream.h"
#include "res/unused/ZipSubWStream.h"
#include "sandbox/data/PackWriter.h"

namespace {
// The path is relative to the process's current folder. A missing file gives an empty string here,
// so it shows up only in later checks.
std::string fixture(const std::string& name) {
  std::ifstream file("res/archives/" + name, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

// Copies the numbers as they lie in memory: 5 becomes 05 00 00 00 on a little-endian host, the
// order the pack format uses.
std::string words(std::initializer_list<uint32_t> all) {
  return {reinterpret_cast<const char*>(all.begin()), all.size() * 4};
}

std::string repeated(const std::string& text, int times) {
  std::string all;
  while (times--) all += text;
  return all;
}

// A sequence that wraps at 32 bits: the same text on each run, but with few repetitions, so that
// it stays large when packed.
std::string numbers(int count) {
  std::string text;
  uint32_t value = 1;
  for (int i = 0; i < count; ++i) text += std::to_string(value = value * 1664525 + 1013904223) + " ";
  return text;
}
}  // namespace

TEST(Zip, ReadsArchivesOfOtherTools) {
  for (const char* name : {"by-zip.zip", "by-python.zip"}) {
    const DataFolder data;
    data.write("data/quests.pak", fixture(name));
    EXPECT_EQ(contentsOf("quests/stored.txt"), "stored") << name;
    EXPECT_EQ(contentsOf("Quests\\STORED.txt"), "stored") << name;
    EXPECT_EQ(contentsOf("quests\\sub/deflated.TXT"), repeated("deflated text, ", 40)) << name;
    EXPECT_EQ(contentsOf("quests/empty.txt"), "") << name;
    // The archive has this entry, but packed with a method that isn't supported, so it is left
    // out.
    EXPECT_EQ(contentsOf("quests/squeezed.txt"), "(null)") << name;
    EXPECT_EQ(contentsOf("quests/sub"), "(null)") << name;
  }
}

TEST(Zip, RejectsUnsupportedArchives) {
  const DataFolder data;
  const std::string good = fixture("by-zip.zip");
  ZipAggregate zip;
  ASSERT_TRUE(zip.openAggregate(data.write("a", good)));
  EXPECT_EQ(zip.entries().size(), 3u);
  EXPECT_TRUE(zip.refreshAggregate());

  std::string onDisks = good;
  // Without a comment, the end record is the last 22 bytes, and the number of the disk starts at
  // its byte 4.
  onDisks[good.size() - 22 + 4] = 1;
  // A comment or a missing byte moves the end record away from the last 22 bytes, and 21 bytes
  // can't hold one.
  for (const std::string& bad :
       {good + "a comment.", onDisks, good.substr(0, good.size() - 1), std::string(21, 'x')})
    EXPECT_FALSE(zip.openAggregate(data.write("a", bad)));
  EXPECT_FALSE(zip.openAggregate(data.path("none")));
}

TEST(Zip, DirectoryRecordsOneByOne) {
  std::string archive = fixture("by-python.zip");
  MemStream stream(static_cast<uint32_t>(archive.size()), reinterpret_cast<uint8_t*>(archive.data()), true,
                   false, false);
  ZipEOCDRecord end;
  ASSERT_TRUE(stream.setPosition(stream.getSize() - 22) && end.readFromStream(stream));
  stream.setPosition(end.directoryOffset);
  ZipAggregate zip;
  ZipDirFileHeader header;
  for (int i = 0; i < end.records; ++i) {
    ASSERT_TRUE(header.readFromStream(stream));
    zip.enterZipDirRecord(header);
  }
  // Holds only if reading a header also consumes the name and extra fields behind it.
  EXPECT_EQ(stream.getPosition(), end.directoryOffset + end.directorySize);
  ASSERT_EQ(zip.entries().size(), 3u) << "all but the one with another method";
  EXPECT_EQ(zip.entries()[1].uncompressedSize, 600u);
  // If the first read finds the end record behind the directory, the second starts at the end of
  // the data, so they can't both succeed.
  EXPECT_FALSE(end.readFromStream(stream) && end.readFromStream(stream));
}

TEST(Deflate, WritesAndReadsIncrementally) {
  const DataFolder data;
  const std::string text = numbers(700000);  // more than the writer's buffer, packed
  {
    FileStream file("packed", FileStream::ModeWrite, 8192);
    ZipSubWStream writer;
    ASSERT_TRUE(writer.attachStream(&file));
    EXPECT_FALSE(writer._read(nullptr, 1));
    for (size_t at = 0; at < text.size(); at += 1000000)
      ASSERT_TRUE(writer._write(text.data() + at,
                                static_cast<uint32_t>(std::min<size_t>(1000000, text.size() - at))));
    writer.detachStream();
    EXPECT_GT(file.getSize(), ZipSubWStream::csm_bufferSize);
  }
  FileStream file("packed", FileStream::ModeRead, 0);
  for (bool whole : {true, false}) {
    // Unpacking starts at the file's current position, which the previous round has moved.
    file.setPosition(0);
    // With true the reader offers the unpacked data as one buffer, with false it has none; both
    // must give the same text.
    ZipSubRStream reader(whole);
    reader.setUncompressedSize(static_cast<uint32_t>(text.size()));
    ASSERT_TRUE(reader.attachStream(&file));
    const auto piece = [&](uint32_t count) {
      std::string read(count, '\0');
      return reader._read(read.data(), count) ? read : "(failed)";
    };
    EXPECT_EQ(piece(10000), text.substr(0, 10000));
    EXPECT_TRUE(reader.setPosition(5000000));
    EXPECT_EQ(piece(100), text.substr(5000000, 100));
    // Deflate data unpacks only forwards, so going back from 5000100 is the hard direction for the
    // reader without a buffer.
    EXPECT_TRUE(reader.setPosition(3));
    EXPECT_EQ(piece(100), text.substr(3, 100));
    EXPECT_EQ(reader.getPosition(), 103u);
    EXPECT_FALSE(reader.setPosition(reader.getSize() + 1));
    EXPECT_TRUE(reader.setPosition(0));
    EXPECT_EQ(piece(reader.getSize()), text);
    EXPECT_EQ(reader.getBuffer() != nullptr, whole);
    char more;
    // At the end the buffered reader reports success and the other one failure, but both set the
    // same status.
    EXPECT_EQ(reader._read(&more, 1), whole);
    EXPECT_EQ(reader.status, Stream::StreamEOS);
  }
}

TEST(Pack, SmallestArchiveHasTheExpectedBytes) {
  const DataFolder data;
  // A header of 20 bytes (XPAK, version, entry count, index size, flags), an entry header of 16
  // whose third number is the unpacked size, 5 bytes of data, and an index record of 20 with the
  // name and its zero: 20 + 21 + 28 = 69.
  const std::string archive = "XPAK" + words({9, 1, 28, 0}) + words({0, 0, 5, 0}) + "hello" +
                              words({0, 0, 21, 0, 0}) + "a\\b.txt" + '\0';
  ASSERT_EQ(archive.size(), 69u);
  const std::vector<uint8_t> written = PackWriter().add("a\\b.txt", "hello").archive();
  EXPECT_EQ(std::string(written.begin(), written.end()), archive);
  const std::string path = data.write("data/a.pak", archive);
  EXPECT_EQ(contentsOf("a/b.txt"), "hello");
  PackAggregate pack;
  ASSERT_TRUE(pack.openAggregate(path));
  ASSERT_EQ(pack.files().size(), 1u);
  EXPECT_EQ(pack.files()[0].name, "a\\b.txt");
  // The record says 0, counted from the end of the pack's header, hence 20. The stored length
  // includes the entry's header: 16 + 5 = 21.
  EXPECT_EQ(pack.files()[0].offset, 20u);
  EXPECT_EQ(pack.files()[0].storedLength, 21u);

  for (uint32_t version : {8u, 12u})
    EXPECT_TRUE(pack.openAggregate(data.write("a.pak", PackWriter().add("a", "a").archive(false, version))));
  EXPECT_FALSE(pack.openAggregate(data.write("a.pak", PackWriter().add("a", "a").archive(false, 10))));
}

// Not made by our writer, so that a mistake shared by writer and reader is detected.
TEST(Pack, IndexAndEntriesUseDifferentCipherTables) {
  const DataFolder data;
  Settings own = settings();
  // With the same table for both, a reader that mixed them up would still pass.
  std::reverse(own.packHeaderTable.begin(), own.packHeaderTable.end());
  setSettings(own);
  PackKeys k;
  PasswordToDesKey(own.packPassword.c_str(), k.key1, k.key2, k.key3);
  const auto enciphered = [&](auto cipher, std::string bytes) {
    cipher(reinterpret_cast<uint8_t*>(bytes.data()), static_cast<uint32_t>(bytes.size()), k.key1, k.key2,
           k.key3);
    return bytes;
  };
  // Fills the fields that the reader has to ignore.
  constexpr uint32_t kReserved = 0xDEADBEEF;
  // The gap puts the entry at offset 3. Its stored length 24 is 16 for the header and 8 for the
  // data, which is filled up to a whole cipher block; the size 5 cuts the dots off again. The
  // index takes 20 + 12 = 32 bytes.
  const std::string body =
      "gap" + enciphered(EncryptData, words({kReserved, 2, 5, kReserved}) + "hello...") +
      enciphered(EncryptHeaderData, words({kReserved, 3, 24, kReserved, 77}) + "Texts/A.txt" + '\0');
  // Either flag marks the index as enciphered, as the body is the same both times.
  for (const uint32_t flags : {2u, 4u}) {
    const std::string path = data.write("data/texts.pak", "XPAK" + words({12, 1, 32, flags}) + body);
    ForgetAllPacks();
    EXPECT_EQ(contentsOf("texts/a.txt"), "hello") << flags;
    PackAggregate pack(&k);
    ASSERT_TRUE(pack.openAggregate(path));
    EXPECT_EQ(pack.files().at(0).extra, 77u);
  }
}

TEST(Pack, UsesTheCompleteRecordsOfATruncatedIndex) {
  const DataFolder data;
  // The header announces four records, but there are bytes for three, and the last lacks the zero
  // behind its name. The second points to 20 + 87 = 107 in a file of 110 bytes, which leaves 3 of
  // the 16 header bytes.
  const std::string index = words({0, 0, 17, 0, 0}) + "good" + '\0' + words({0, 87, 17, 0, 0}) + "late" +
                            '\0' +  // only a part of its header lies inside the file
                            words({0, 0, 17, 0, 0}) + "cut";
  const std::string path =
      data.write("data/texts.pak", "XPAK" + words({9, 4, static_cast<uint32_t>(index.size()), 0}) +
                                       words({0, 0, 1, 0}) + "x" + index);
  PackAggregate pack;
  ASSERT_TRUE(pack.openAggregate(path));
  EXPECT_EQ(pack.lostRecords(), 2);
  EXPECT_EQ(contentsOf("texts/late"), "(null)");
  EXPECT_EQ(contentsOf("texts/cut"), "(null)");
  EXPECT_EQ(contentsOf("texts/good"), "x");
}

TEST(Pack, EveryKindOfEntryRoundTrips) {
  const std::string texts[] = {"", "x", "thirteen char", numbers(3000)};
  for (bool enciphered : {false, true}) {
    const DataFolder data;
    PackWriter writer;
    // The value 1 packs an entry and 2 enciphers it, so 0 to 3 are the combinations.
    for (uint32_t flags = 0; flags < 4; ++flags)
      for (size_t i = 0; i < std::size(texts); ++i)
        writer.add("Quests/" + std::to_string(flags) + "/" + std::to_string(i), texts[i], flags);
    data.write("data/quests.pak", writer.archive(enciphered));
    for (uint32_t flags = 0; flags < 4; ++flags)
      for (size_t i = 0; i < std::size(texts); ++i) {
        const ResFile file(OpenResFile("quests\\" + std::to_string(flags) + "\\" + std::to_string(i)));
        EXPECT_EQ(contentsOf(file.get()), texts[i]) << enciphered << flags << i;
        EXPECT_EQ(file && file->getBuffer(), flags == 1)
            << "neither for range views nor for encrypted entries";
      }
  }
}

TEST(Pack, ReadsEncryptedEntriesIncrementally) {
  const DataFolder data;
  const std::string text = numbers(3000);
  for (uint32_t flags : {2u, 3u}) {
    data.write("a.pak", PackWriter().add("a", text, flags).archive());
    FileStream file("a.pak", FileStream::ModeRead, 0);
    PackKeys keys;
    PasswordToDesKey(PackAggregate::GetDefaultPassword(), keys.key1, keys.key2, keys.key3);
    PackSubRStream reader(flags, false, keys);
    reader.setUncompressedSize(static_cast<uint32_t>(text.size()));
    // Skips the pack's header (20) and the entry's (16), as the reader starts at the data.
    file.setPosition(36);
    ASSERT_TRUE(reader.attachStream(&file));
    std::string read(6000, '\0');
    EXPECT_TRUE(reader.setPosition(5000) && reader._read(read.data(), 6000));
    EXPECT_EQ(read, text.substr(5000, 6000));
    // In the unpacked entry, position 10 lies inside the second cipher block of 8 bytes.
    EXPECT_TRUE(reader.setPosition(10) && reader._read(read.data(), 10));
    EXPECT_EQ(read.substr(0, 10), text.substr(10, 10));
  }
}

TEST(Pack, HeadersStoredPlainInAnEncipheredArchive) {
  const DataFolder data;
  std::vector<uint8_t> archive = PackWriter().add("texts\\a", "hello").archive(true);
  // Flags 0 and size 5 in clear, written over the entry's header at byte 20. The index stays
  // enciphered, so the reader has to tell the two forms apart.
  const uint8_t plain[16] = {0, 0, 0, 0, 0, 0, 0, 0, 5};
  std::copy_n(plain, 16, archive.begin() + 20);
  data.write("data/texts.pak", archive);
  EXPECT_EQ(contentsOf("texts/a"), "hello");
}

TEST(Pack, DamagedDataReadsAsZerosAndSetsTheStatus) {
  const DataFolder data;
  const std::string text = numbers(3000);
  std::vector<uint8_t> archive = PackWriter().add("texts\\a", text, 1).add("texts\\b", "fine").archive();
  const auto longer = static_cast<uint32_t>(text.size() + 1000);
  // Byte 28 is the unpacked size in the first entry's header (20 + 8). It now promises 1000 bytes
  // more than the packed data yields.
  std::memcpy(archive.data() + 28, &longer, 4);
  data.write("data/texts.pak", archive);
  const ResFile file(OpenResFile("texts/a"));
  ASSERT_TRUE(file);
  // The error shows right after opening, before the first read here, and reading still succeeds
  // with zeros for the missing part.
  EXPECT_EQ(file->status, Stream::StreamIOError);
  const std::string read = contentsOf(file.get());
  EXPECT_EQ(read, text + std::string(1000, '\0'));
  EXPECT_EQ(file->status, Stream::StreamIOError);
  EXPECT_EQ(contentsOf("texts/b"), "fine");
}

TEST(Pack, HostileNumbersAreRefused) {
  const DataFolder data;
  const std::vector<uint8_t> good = PackWriter().add("texts\\a", std::string(100, 'a'), 1).archive();
  // The index is one record of 20 bytes, the name's 7 characters and a zero.
  const size_t index = good.size() - 28;
  const struct Case {
    size_t at;
    const char* what;
  } cases[] = {{8, "entry count"},    {12, "index size"},           {index + 4, "entry offset"},
               {28, "unpacked size"}, {index + 8, "stored length"}, {24, "entry flags"}};
  for (const auto& c : cases)
    for (uint8_t high : {0x7F, 0x80, 0xFF}) {
      std::vector<uint8_t> bad = good;
      // The highest byte comes last: 0x7FFFFFFF is the largest signed number, while 0x80FFFFFF and
      // 0xFFFFFFFF are negative when taken as signed.
      std::fill_n(bad.begin() + static_cast<long>(c.at), 3, 0xFF);
      bad[c.at + 3] = high;
      data.write("data/texts.pak", bad);
      ForgetAllPacks();
      const ResFile file(OpenResFile("texts/a"));
      // The entry may be refused or opened, but never with more than its real 100 bytes.
      EXPECT_LE(file ? file->getSize() : 0, 100u) << c.what;
    }
}
