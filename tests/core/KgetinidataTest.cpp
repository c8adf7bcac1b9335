/*
 * Checks how paths of sprites and pictures become textures. The fixture writes a sprite with two
 * frames into a temporary storage folder; the lookup loads it, fills in width, height and frame
 * count, and keeps textures in the app's picture cache under the path's id and the frame number.
 * Repeated calls must return the same texture. Pictures that aren't sprites are found in packs but
 * not as loose files.
 */
#include "core/packs/Kgetinidata.h"

#include <gtest/gtest.h>

#include "core/StorageFolder.h"
#include "core/files/Paths.h"
#include "core/packs/KImageStore2.h"
#include "core/packs/KPakList.h"
#include "engine/base/App.h"
#include "engine/test/TestApp.h"
#include "sandbox/data/OldPackWriter.h"

namespace {

using namespace std::string_literals;

class KgetinidataTest : public testing::Test {
 protected:
  KgetinidataTest() {
    // The sprite is 30 x 20 while its frames are 2 x 1 and 5 x 6, so a reported size shows where
    // it was taken from. The second frame is one run of 0x1E = 30 transparent pixels, which is 5 *
    // 6.
    SprHeader header = sprHeader(30, 20);
    header.interval = 80;
    m_file = sprFile(header, "abcdef", {{2, 1, 3, 4, "\2\xFF\0\1"s}, {5, 6, 0, 0, "\x1E\0"s}});
    m_folder.write("a.spr", m_file);
  }
  // The store is global and would carry its sprites into the next test. This body runs before the
  // members are destroyed, so the app and the folder still exist.
  ~KgetinidataTest() override { m_ImageStore.Free(); }

  static engine::Texture* cached(uint32_t id, int frame) {
    // The key is "<id>-<frame>", so each frame is cached as a texture of its own.
    return engine::app().pictures.texture(std::to_string(id) + "-" + std::to_string(frame));
  }

  const engine::TestApp m_app;
  const StorageFolder m_folder;
  std::string m_file;
  // Start at -1, which no lookup here reports, so an output left unset is noticed.
  int m_width = -1, m_height = -1, m_frames = -1;
};

TEST_F(KgetinidataTest, GivesOneFrame) {
  SPRFRAMSINFO info{};
  // Set beforehand so that the 0 expected below proves the field is overwritten.
  info.blend = 1;
  engine::Texture* texture = _getinidata.findinidata_one("\\a.spr", 1, m_width, m_height, m_frames, &info);
  ASSERT_TRUE(texture);
  EXPECT_EQ(texture->size().width, 5);
  EXPECT_EQ(m_width, 5);
  EXPECT_EQ(m_height, 6);
  EXPECT_EQ(m_frames, 2);
  EXPECT_EQ(info.frames, 2);
  // The info mixes two sources: width is the sprite's 30, frameHeight the frame's 6.
  EXPECT_EQ(info.width, 30);
  EXPECT_EQ(info.frameHeight, 6);
  EXPECT_EQ(info.interval, 80);
  EXPECT_EQ(info.blend, 0);
  EXPECT_EQ(info.id, KImageStore2::ImageNameToId("\\a.spr"));
  EXPECT_EQ(cached(info.id, 1), texture);
  EXPECT_EQ(_getinidata.findinidata_one("\\a.spr", 1, m_width, m_height, m_frames), texture);
  // A missing sprite, a missing picture, an empty path and null all give no texture instead of
  // failing.
  for (const char* path : {"\\none.spr", "\\a.png", "", static_cast<const char*>(nullptr)})
    EXPECT_FALSE(_getinidata.findinidata_one(path, 0, m_width, m_height, m_frames));
  // Frames count from 0, so 2 is one past the last.
  EXPECT_FALSE(_getinidata.findinidata_one("\\a.spr", 2, m_width, m_height, m_frames));
}

TEST_F(KgetinidataTest, GivesAllFrames) {
  const uint32_t id = g_FileName2Id("\\a.spr");
  // Asks for frame 0 but makes textures of both frames, as the cache shows below.
  engine::Texture* first = _getinidata.findinidata_new("\\a.spr", 0, m_width, m_height, m_frames);
  ASSERT_TRUE(first);
  EXPECT_EQ(first, cached(id, 0));
  EXPECT_EQ(cached(id, 1)->size().height, 6);
  EXPECT_EQ(m_width, 5);  // of the frame made last
  EXPECT_EQ(m_frames, 2);
  EXPECT_EQ(_getinidata.findinidata_new("\\a.spr", 0, m_width, m_height, m_frames), first);
  EXPECT_EQ(m_width, 30);  // already cached: the sprite's width
  EXPECT_FALSE(_getinidata.findinidata_new("\\a.txt", 0, m_width, m_height, m_frames));
}

TEST_F(KgetinidataTest, TakesPicturesFromPacksOnly) {
  // One red pixel, TGA.
  const std::string picture = "\0\0\x02\0\0\0\0\0\0\0\0\0\x01\0\x01\0\x18\x20\0\0\xFF"s;
  OldPackWriter writer;
  // The entry holds TGA data under a name ending in .png, and it is still decoded.
  writer.add("\\ui\\a.png", picture, OldPackWriter::Nrv2d);
  m_folder.write("data/a.pak", writer.bytes());
  // The pack lies in data/ while Path names another folder, yet it is opened.
  m_folder.write("package.ini", "[Package]\nPath=x\n0=a.pak\n");
  m_folder.write("ui/b.png", picture);
  KPakList packs;
  ASSERT_EQ(packs.Open("\\package.ini"), 1);
  // Upper and lower case don't matter: this path and the one below lead to the same texture.
  engine::Texture* texture = _getinidata.findinidata_new("\\UI\\a.png", 0, m_width, m_height, m_frames);
  ASSERT_TRUE(texture);
  EXPECT_EQ(m_width, 1);
  EXPECT_EQ(m_frames, 1);
  EXPECT_EQ(_getinidata.getpicPath("\\ui\\A.png"), texture);
  // b.png exists in the storage folder but in no pack, so it isn't found.
  EXPECT_FALSE(_getinidata.getpicPath("\\ui\\b.png"));
}

}  // namespace
