/*
 * Loads sprites from loose files and packs into a store and checks what it returns, keeps and
 * evicts. GetImage loads a sprite if needed and marks it as used; GetSprFrameData only finds what
 * is already loaded, so the tests can look without changing the outcome. Both take a name or id
 * and a hint to the place in the store. The fixture's sprite has two frames of different size,
 * which shows which frame came back.
 */
#include "core/packs/KImageStore2.h"

#include <gtest/gtest.h>

#include "core/StorageFolder.h"
#include "core/packs/KPakList.h"
#include "sandbox/data/OldPackWriter.h"

namespace {

using namespace std::string_literals;

class KImageStore2Test : public testing::Test {
 protected:
  KImageStore2Test() {
    SprHeader header = sprHeader(30, 20);
    header.centerX = 15;
    header.centerY = 18;
    header.interval = 80;
    header.directions = 8;
    // Frame 0 is 2 by 1 pixels at offset 3, 4 with 4 data bytes; frame 1 is 1 by 1 at 0, 0 with 3.
    m_file = sprFile(header, "abcdef", {{2, 1, 3, 4, "\2\xFF\0\1"s}, {1, 1, 0, 0, "\1\xFF\1"s}});
    m_folder.write("a.spr", m_file);
  }

  const SprHeader* get(const std::string& name, int frame = 0, int kind = KImageStore2::kSprite) {
    // A new id and hint each time, so no call profits from the one before.
    uint32_t id = 0;
    int hint = -1;
    return m_store.GetImage(name.c_str(), id, hint, frame, kind, m_frame);
  }
  bool has(const std::string& name) {  // without marking it as used
    uint32_t id = 0, length = 0;
    int hint = -1;
    return m_store.GetSprFrameData(name.c_str(), id, hint, 0, length);
  }

  StorageFolder m_folder;
  std::string m_file;
  KImageStore2 m_store;
  ImageFrame m_frame;
};

TEST_F(KImageStore2Test, LoadsASpriteOnce) {
  const SprHeader* header = get("\\a.spr", 1);
  ASSERT_TRUE(header);
  EXPECT_EQ(m_frame.data->width, 1);
  // 8 bytes of frame header and 3 of data.
  EXPECT_EQ(m_frame.length, 11u);
  EXPECT_TRUE(m_frame.table);
  // The file is now empty, so the next call can succeed only from the store, and after FreeImage
  // it must fail.
  m_folder.write("a.spr", "");
  EXPECT_EQ(get("\\A.SPR"), header);  // case doesn't matter
  EXPECT_EQ(m_frame.data->offsetY, 4);
  EXPECT_EQ(m_store.count(), 1);
  EXPECT_FALSE(get("\\a.spr", 2));
  EXPECT_FALSE(get("\\a.spr", -1));
  EXPECT_FALSE(get("\\a.spr", 0, 2));
  m_store.FreeImage("\\none.spr");
  m_store.FreeImage("\\a.spr");
  EXPECT_EQ(m_store.count(), 0);
  EXPECT_FALSE(get("\\a.spr"));
}

TEST_F(KImageStore2Test, IsUnchangedWhenLoadingFails) {
  // The file itself is readable, but a frame it doesn't have must not leave the sprite in the
  // store.
  EXPECT_FALSE(get("\\a.spr", 2));
  EXPECT_FALSE(get("\\b.spr"));
  EXPECT_FALSE(get(""));
  EXPECT_EQ(m_store.count(), 0);
}

TEST_F(KImageStore2Test, ReturnsImageParameters) {
  for (int round = 0; round < 2; ++round) {  // loaded now, then found
    KImageParam param{};
    EXPECT_EQ(m_store.GetImageParam("\\a.spr", 1, &param), 1);
    EXPECT_EQ(param.frames, 2);
    EXPECT_EQ(param.interval, 80);
    EXPECT_EQ(param.width, 30);
    EXPECT_EQ(param.height, 20);
    EXPECT_EQ(param.centerX, 15);
    EXPECT_EQ(param.centerY, 18);
    EXPECT_EQ(param.directions, 8);
  }
  EXPECT_EQ(m_store.GetImageParam("\\a.spr", 1, nullptr), 1);
  EXPECT_EQ(m_store.GetImageParam("\\a.spr", 2, nullptr), 0);
  EXPECT_EQ(m_store.GetImageParam("\\none.spr", 1, nullptr), 0);
  // Behind the header of 32 bytes and two colors of 3 comes the frame table. Skipping the first
  // offset of 4 bytes leads to the length of frame 0, which is set to 0.
  m_folder.write("b.spr", m_file.replace(32 + 6 + 4, 4, 4, '\0'));
  EXPECT_EQ(m_store.GetImageParam("\\b.spr", 1, nullptr), 1) << "only its first frame is empty";
  int offset[2], size[2];
  EXPECT_TRUE(m_store.GetImageFrameParam("\\a.spr", 1, 0, offset, size));
  EXPECT_EQ(offset[0], 3);
  EXPECT_EQ(offset[1], 4);
  EXPECT_EQ(size[0], 2);
  EXPECT_EQ(size[1], 1);
}

TEST_F(KImageStore2Test, FindsManyFromAnyHint) {
  for (int i = 0; i < 300; ++i) {
    const std::string name = "s" + std::to_string(i) + ".spr";
    m_folder.write(name, m_file);
    ASSERT_TRUE(get("\\" + name));
  }
  for (int i = 0; i < 300; ++i) {
    uint32_t id = KImageStore2::ImageNameToId(("\\s" + std::to_string(i) + ".spr").c_str()), length = 0;
    // The hints run from -5 to 304 for 300 sprites, so they are mostly wrong and some lie outside
    // the store on both sides.
    int hint = i * 7 % 310 - 5;
    // The name is empty, so the id alone must find the sprite. The hint is corrected to its place,
    // and the second call leaves it there.
    ASSERT_TRUE(m_store.GetSprFrameData("", id, hint, 0, length)) << i;
    const int place = hint;
    ASSERT_TRUE(m_store.GetSprFrameData("", id, hint, 0, length));
    EXPECT_EQ(hint, place);
  }
}

TEST_F(KImageStore2Test, EvictsUnusedSpritesAboveItsLimit) {
  m_store.SetBalanceParam(10, 20);
  const auto name = [](int i) { return "\\s" + std::to_string(i) + ".spr"; };
  const auto fill = [&](int from, int to) {
    for (int i = from; i < to; ++i) {
      m_folder.write(name(i).substr(1), m_file);
      ASSERT_TRUE(get(name(i)));
    }
  };
  fill(0, 1023);
  // With 1023 sprites, even 60 lookups evict nothing; the sweeps begin with the 1024th.
  for (int i = 0; i < 60; ++i) get(name(5));
  EXPECT_EQ(m_store.count(), 1023);
  fill(1023, 1024);
  for (int i = 0; i < 21; ++i) get(name(5));  // the first sweep only clears the used flags
  EXPECT_EQ(m_store.count(), 1024);
  // These lookups mark two sprites as used again before the next sweep, which removes those not
  // used since the first one.
  for (int i = 0; i < 21; ++i) get(name(i % 2 ? 5 : 900));
  EXPECT_TRUE(has(name(5)));
  EXPECT_TRUE(has(name(900)));
  // The file still exists, so a lookup through get would load the sprite again and hide the
  // eviction.
  EXPECT_FALSE(has(name(6)));
  EXPECT_LT(m_store.count(), 30);
  m_store.Free();
  EXPECT_EQ(m_store.count(), 0);
}

TEST_F(KImageStore2Test, LoadsPackedSpritesWholeOrFrameByFrame) {
  // No loose file has these names, so the sprites can come only from the pack.
  OldPackWriter writer;
  writer.add("\\whole.spr", m_file, OldPackWriter::Nrv2b);
  writer.addByFrame("\\frames.spr", m_file, OldPackWriter::Nrv2e);
  m_folder.write("data/a.pak", writer.bytes());
  m_folder.write("package.ini", "[Package]\nPath=x\n0=a.pak\n");
  KPakList packs;
  ASSERT_EQ(packs.Open("\\package.ini"), 1);
  for (const char* name : {"\\whole.spr", "\\frames.spr"})
    for (const int frame : {1, 0, 1}) {
      const SprHeader* header = get(name, frame);
      ASSERT_TRUE(header) << name;
      EXPECT_EQ(header->pack, 0);
      // A sprite packed by frame has no table in memory, as its frames are fetched singly.
      EXPECT_EQ(m_frame.table == nullptr, name[1] == 'f');
      EXPECT_EQ(m_frame.data->width, frame == 0 ? 2 : 1);
      EXPECT_EQ(m_frame.length, frame == 0 ? 12u : 11u);
    }
}

TEST(KImageStore2, Ids) {
  // Case doesn't change the id, and neither an empty name nor null has one but 0.
  EXPECT_EQ(KImageStore2::ImageNameToId("\\SPR\\a.Spr"), 0xB778AE36);
  EXPECT_EQ(KImageStore2::ImageNameToId("\\spr\\a.spr"), 0xB778AE36);
  EXPECT_EQ(KImageStore2::ImageNameToId("ab\xE9"), 0xEDEEEF8C);
  EXPECT_EQ(KImageStore2::ImageNameToId(""), 0u);
  EXPECT_EQ(KImageStore2::ImageNameToId(nullptr), 0u);
}

}  // namespace
