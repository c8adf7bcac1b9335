/*
 * Builds small packs in memory, writes them to a storage folder and reads them back through
 * XPackFile. An element is found by the id of its path, and the reference that this fills in then
 * carries the reading position from call to call. The cache of unpacked elements is static and
 * shared by all packs, so the fixture empties it and sets its budget anew for each test.
 */
#include "core/packs/XPackFile.h"

#include <gtest/gtest.h>

#include <climits>
#include <cstring>

#include "core/StorageFolder.h"
#include "core/files/Paths.h"
#include "sandbox/data/OldPackWriter.h"

namespace {

using namespace std::string_literals;

uint32_t idOf(const char* path) { return g_FileName2Id(path); }

// Line i ends in i squared, so lines(3) holds 0, 1 and 4. Different counts give different texts,
// which exposes an element that is read in place of another.
std::string lines(int count) {
  std::string text;
  for (int i = 0; i < count; ++i) text += "hàng " + std::to_string(i * i) + "\r\n";
  return text;
}

// The pack is declared after the folder and therefore destroyed before it.
class XPackFileTest : public testing::Test {
 protected:
  XPackFileTest() {
    XPackFile::ClearElemCache();
    XPackFile::SetElemCacheBudget(48u << 20);
  }

  // Reuses one file name and one pack object, so a second call in a test opens over whatever the
  // first one left.
  bool open(const std::string& bytes, int index = 0) {
    m_folder.write("a.pak", bytes);
    return m_pack.Open((m_folder.path() + "a.pak").c_str(), index);
  }
  // Starts at position 0 and joins pieces until a read returns 0. A damaged element also returns 0
  // at once, so it yields an empty text, whereas an unknown path yields "missing".
  std::string read(const char* path, uint32_t piece = 100000) {
    XPackElemFileRef ref;
    std::string all, part(piece, '\0');
    if (!m_pack.XFindElemFile(idOf(path), ref)) return "missing";
    while (const uint32_t size = m_pack.XElemFileRead(ref, part.data(), piece)) all += part.substr(0, size);
    return all;
  }

  StorageFolder m_folder;
  XPackFile m_pack;
};

TEST_F(XPackFileTest, ReadsElementsOfEveryCompressionMethod) {
  OldPackWriter writer;
  const int methods[] = {0, 0x01, 0x03, 0x30, 0x04, 0x40, 0x7F};
  // The names are decimal: method 0x30 is stored as \48 and holds 148 lines. The lengths differ
  // from element to element.
  for (const int method : methods) writer.add("\\" + std::to_string(method), lines(100 + method), method);
  ASSERT_TRUE(open(writer.bytes(), 3));
  for (const int method : methods)
    for (const uint32_t piece : {7u, 100000u})
      EXPECT_EQ(read(("\\" + std::to_string(method)).c_str(), piece), lines(100 + method)) << method;
  EXPECT_EQ(read("\\none"), "missing");
  XPackElemFileRef ref;
  EXPECT_FALSE(m_pack.XFindElemFile(0, ref));
  EXPECT_EQ(ref.element, -1);
  EXPECT_TRUE(m_pack.XFindElemFile(idOf("\\3"), ref));
  EXPECT_EQ(ref.pack, 3);
  EXPECT_EQ(m_pack.GetElemId(ref.element), idOf("\\3"));
  EXPECT_EQ(m_pack.GetElemId(-1), 0u);
}

TEST_F(XPackFileTest, ReadsUpToTheEnd) {
  OldPackWriter writer;
  writer.add("\\a", "0123456789");
  ASSERT_TRUE(open(writer.bytes()));
  XPackElemFileRef ref;
  ASSERT_TRUE(m_pack.XFindElemFile(idOf("\\a"), ref));
  char out[32];
  // Positions are clamped to the element's ten bytes before reading: from 4 there are 6 bytes
  // left, 99 is pulled back to 10, and -5 counts as 0 and gives all ten.
  const struct Case {
    int position;
    uint32_t read;
    int after;
  } cases[] = {{4, 6, 10}, {10, 0, 10}, {99, 0, 10}, {-5, 10, 10}};
  for (const auto& c : cases) {
    ref.position = c.position;
    EXPECT_EQ(m_pack.XElemFileRead(ref, out, 32), c.read) << c.position;
    EXPECT_EQ(ref.position, c.after);
  }
  ref.position = 0;
  EXPECT_EQ(m_pack.XElemFileRead(ref, nullptr, 5), 0u);
  // A reference whose id no longer matches its element reads nothing, even though its element
  // number is still valid.
  ref.id ^= 1;
  EXPECT_EQ(m_pack.XElemFileRead(ref, out, 5), 0u);
}

TEST_F(XPackFileTest, RefusesBadFiles) {
  OldPackWriter writer;
  writer.add("\\a", "abc");
  const std::string good = writer.bytes();
  const auto changed = [&](size_t at, uint32_t value) {
    std::string bytes = good;
    std::memcpy(&bytes[at], &value, 4);
    return bytes;
  };
  const uint32_t size = static_cast<uint32_t>(good.size());
  // The offsets at bytes 8 and 12 must lie behind the 32 bytes of the header and before the end of
  // the file, hence 31 and the file size as the nearest wrong values.
  const std::string cases[] = {"",
                               good.substr(0, 32),
                               changed(0, 0),
                               changed(4, 0),           // no elements
                               changed(4, 2),           // more than the file has
                               changed(4, 0x10000001),  // times 16 overflows to 16
                               changed(8, 31),
                               changed(8, size),
                               changed(12, 31),
                               changed(12, size)};
  for (const std::string& bytes : cases) {
    EXPECT_FALSE(open(bytes));
    EXPECT_EQ(m_pack.elements(), 0);
  }
  EXPECT_FALSE(m_pack.Open((m_folder.path() + "none").c_str(), 0));
  // On Linux fopen succeeds for a folder, so a failing open alone would not catch this case.
  EXPECT_FALSE(m_pack.Open(m_folder.path().c_str(), 0));

  // The entry of the only element fills the last 16 bytes. Its id is left intact, so the pack
  // opens and the element is found; the damage must show as an empty read. Offset size - 1, for
  // example, leaves one byte for an element of three.
  const size_t entry = good.size() - 16;
  for (const auto& [at, value] :
       std::initializer_list<std::pair<size_t, uint32_t>>{{entry + 4, size - 1},
                                                          {entry + 8, 4},
                                                          {entry + 8, 0x7FFFFFFF},
                                                          {entry + 8, 0x80000000},
                                                          {entry + 12, 3 | 1u << 24}}) {
    ASSERT_TRUE(open(changed(at, value)));
    EXPECT_EQ(read("\\a"), "") << at - entry << ' ' << value;
  }
}

TEST_F(XPackFileTest, CachesRecentlyUsedElements) {
  OldPackWriter writer;
  for (const char* path : {"\\a", "\\b", "\\c"}) writer.add(path, std::string(100, path[1]));
  ASSERT_TRUE(open(writer.bytes()));
  // Room for two elements of 100 bytes. Reading a again makes b the oldest, so c pushes out b and
  // 200 bytes remain.
  XPackFile::SetElemCacheBudget(250);
  for (const char* path : {"\\a", "\\b", "\\a", "\\c"}) read(path);
  EXPECT_EQ(XPackFile::GetElemCacheBytes(), 200u);

  // What is cached is no longer read from the file.
  m_folder.write("a.pak", std::string(writer.bytes().size(), 'x'));
  EXPECT_EQ(read("\\a")[0], 'a');
  // The x proves that b had been dropped and was read from the overwritten file. Loading it pushes
  // out c, because a was used more recently, so a is still cached below.
  EXPECT_EQ(read("\\b")[0], 'x');
  EXPECT_EQ(read("\\a")[0], 'a');

  // Lowering the budget evicts at once. An element larger than the whole budget can still be read
  // but is not kept.
  XPackFile::SetElemCacheBudget(99);
  EXPECT_EQ(XPackFile::GetElemCacheBytes(), 0u);
  EXPECT_EQ(read("\\c").size(), 100u);
  EXPECT_EQ(XPackFile::GetElemCacheBytes(), 0u);

  XPackFile::SetElemCacheBudget(1000);
  read("\\a");
  EXPECT_EQ(XPackFile::GetElemCacheBytes(), 100u);
  m_pack.Close();
  EXPECT_EQ(XPackFile::GetElemCacheBytes(), 0u);
}

TEST_F(XPackFileTest, GivesSpritesWholeOrFrameByFrame) {
  // The s suffix keeps the zero bytes, at which a plain literal would end. The runs describe six
  // pixels and so serve the 3 x 2 frame as well as the 6 x 1 frame.
  const std::string runs = sprRuns("\0\1\1\1\0\0"s, "\xFF\xFF\x80\0\0\xFF"s);
  const std::string file = sprFile(sprHeader(3, 2), "abcdef",
                                   {{3, 2, 0, 0, runs}, {1, 1, 2, 1, "\x01\xFF\x01"s}, {6, 1, 0, 0, runs}});
  OldPackWriter writer;
  writer.add("\\whole", file, OldPackWriter::Nrv2b);
  writer.add("\\whole30", file, 0x30);  // shares a bit with the frame-by-frame flag
  writer.add("\\text", "no sprite at all, but long enough for a header");
  const int methods[] = {OldPackWriter::Plain, OldPackWriter::Nrv2b, OldPackWriter::Nrv2d,
                         OldPackWriter::Nrv2e};
  for (const int method : methods) writer.addByFrame("\\frames" + std::to_string(method), file, method);
  ASSERT_TRUE(open(writer.bytes()));

  XPackElemFileRef ref;
  SprFrameEntry* table = nullptr;
  for (const char* name : {"\\whole", "\\whole30"}) {
    ASSERT_TRUE(m_pack.XFindElemFile(idOf(name), ref));
    // For a sprite stored whole the table is filled in and the frames are reached through it;
    // GetSprFrame then returns null. Frame 1 has length 11: 8 bytes of frame header and 3 bytes of
    // runs.
    const SprHeaderPtr header(m_pack.GetSprHeader(ref, table));
    ASSERT_TRUE(header && table) << name;
    EXPECT_EQ(header->frames, 3);
    EXPECT_EQ(header->element, static_cast<uint32_t>(ref.element));
    EXPECT_EQ(uint32_t{table[1].length}, 11u);
    // Starts at 1 so that the 0 expected below must have been written by the call.
    uint32_t size = 1;
    EXPECT_EQ(m_pack.GetSprFrame(header.get(), 0, size), nullptr);
    EXPECT_EQ(size, 0u);
  }
  for (const int method : methods) {
    ASSERT_TRUE(m_pack.XFindElemFile(idOf(("\\frames" + std::to_string(method)).c_str()), ref));
    const SprHeaderPtr header(m_pack.GetSprHeader(ref, table));
    ASSERT_TRUE(header);
    // The variable still holds the pointer from the sprites above, so null here shows that
    // GetSprHeader overwrites it.
    EXPECT_EQ(table, nullptr);
    uint32_t size = 0;
    const SprFramePtr frame(m_pack.GetSprFrame(header.get(), 2, size));
    ASSERT_TRUE(frame) << method;
    EXPECT_EQ(size, 8 + runs.size());
    EXPECT_EQ(frame->width, 6);
    EXPECT_EQ(std::memcmp(frame.get() + 1, runs.data(), runs.size()), 0);
    EXPECT_EQ(m_pack.GetSprFrame(header.get(), 3, size), nullptr);
    EXPECT_EQ(m_pack.GetSprFrame(header.get(), -1, size), nullptr);
    EXPECT_EQ(size, 0u);
  }
  ASSERT_TRUE(m_pack.XFindElemFile(idOf("\\text"), ref));
  EXPECT_EQ(m_pack.GetSprHeader(ref, table), nullptr);
}

}  // namespace
