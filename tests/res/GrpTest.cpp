/*
 * Checks the decoder for sprite files with the signature QDMV, which hold either a list of frames
 * or a set of animations. Files built byte by byte pin down the runs, compressed blocks and
 * tables; files from GrpWriter are decoded and compared with their pictures. decodeGrpFrames takes
 * a selector, -1 for everything, and returns a group of frames with a delay, or nothing for a file
 * of another kind.
 */
#include "res/sprites/Grp.h"

#include <gtest/gtest.h>

#include "res/SamplePictures.h"
#include "sandbox/data/GrpWriter.h"

namespace {

using File = std::vector<uint8_t>;

// One frame record in front of its data, in a list.
File listOf(int encoding, int format, int width, int height, const File& data, int offset = 0) {
  // The 1 at byte 6 stands for a list. Byte 8 holds the offset of the frame table, 16, and byte 12
  // the number of its records.
  File file{'Q', 'D', 'M', 'V', 0, 0, 1, 0, 16, 0, 0, 0, 1, 0, 0, 0};
  // Ten numbers of 16 bits: format and encoding, a zero, canvas, position, size, and the data's
  // offset in two halves. The offset counts from the end of the records.
  for (const int word : {format << 8 | encoding, 0, 100, 80, 5, 10, width, height, offset, offset >> 16})
    file.insert(file.end(), {static_cast<uint8_t>(word), static_cast<uint8_t>(word >> 8)});
  file.insert(file.end(), data.begin(), data.end());
  return file;
}

File pixelsOf(const File& file) {
  const auto group = decodeGrpFrames(file, 0);
  if (!group || group->frames.size() != 1) return {};
  return group->frames[0].picture.value_or(engine::Pixels{}).rgba;
}

// The largest difference of two pictures in the untrimmed frame; clear pixels have no color.
int difference(const engine::Pixels& whole, const GrpFrame& frame) {
  // A missing picture or a wrong canvas gives 1000, more than a channel can differ (255), so no
  // tolerance lets it pass.
  if (!frame.picture ||
      frame.canvas != Size{static_cast<float>(whole.width), static_cast<float>(whole.height)})
    return 1000;
  int largest = 0;
  for (int y = 0; y < whole.height; ++y) {
    for (int x = 0; x < whole.width; ++x) {
      // The picture is trimmed to frame.rect; pixels outside of it count as clear.
      const int column = x - static_cast<int>(frame.rect.x), row = y - static_cast<int>(frame.rect.y);
      const bool inside =
          column >= 0 && row >= 0 && column < frame.picture->width && row < frame.picture->height;
      const uint8_t* expected = &whole.rgba[static_cast<size_t>(y * whole.width + x) * 4];
      const uint8_t none[4]{};
      const uint8_t* got =
          inside ? &frame.picture->rgba[static_cast<size_t>(row * frame.picture->width + column) * 4] : none;
      for (int i = 0; i < 4; ++i)
        if (i == 3 || expected[3]) largest = std::max(largest, std::abs(expected[i] - got[i]));
    }
  }
  return largest;
}

}  // namespace

TEST(Grp, DecodesColorsAndRuns) {
  // In the 16 bits before a colour, the highest marks a run and the others are its length less
  // one: 0x8002 with 0xffff is three white pixels. Format 0 has one bit of alpha and five per
  // colour, so 16 of 31 is 131.6, cut to 131. Format 5 has four bits each: 0x1234 gives alpha 17
  // and the colour 34, 51, 68.
  const struct Case {
    const char* what;
    int format, width, height;
    File data, rgba;
  } cases[] = {
      {"a run of three, one alone, the rest clear",
       0,
       3,
       2,
       {0x02, 0x80, 0xff, 0xff, 0x00, 0x00, 0x00, 0xfc},
       {255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 0, 0, 255, 0, 0, 0, 0, 0, 0, 0, 0}},
      {"colour without its highest bit", 0, 1, 1, {0, 0, 0x00, 0x7c}, {255, 0, 0, 0}},
      {"fractions are dropped", 0, 1, 1, {0, 0, 0x10, 0xc2}, {131, 131, 131, 255}},
      {"four bits each", 5, 1, 1, {0, 0, 0x0f, 0xf0}, {0, 0, 255, 255}},
      {"a run that is longer than the picture",
       5,
       2,
       1,
       {0xff, 0xff, 0x34, 0x12},
       {34, 51, 68, 17, 34, 51, 68, 17}},
      {"a run without its colour", 5, 1, 1, {0x00, 0x80, 0x34}, {0, 0, 0, 0}},
      {"no side counts as one", 5, 0, 0, {0, 0, 0x0f, 0xf0}, {0, 0, 255, 255}}};
  for (const auto& c : cases)
    EXPECT_EQ(pixelsOf(listOf(0, c.format, c.width, c.height, c.data)), c.rgba) << c.what;
  // A width of 0 counts as 1, which makes three clear pixels of four bytes.
  EXPECT_EQ(pixelsOf(listOf(0, 0, 0, 3, {})), File(12)) << "an empty frame at the end of the file";
  EXPECT_EQ(pixelsOf(listOf(12, 0, 1, 1, {0, 0, 0xff, 0xff})), File(4)) << "not in a list";
}

TEST(Grp, DecodesCompressedBlocks) {
  // One tile of 4 × 1; packed: 8 or 16 single bytes.
  const auto tile = [](File block) {
    // The tile's record has a 32-bit offset, the position 0, 0 and the size 4, 1. The control byte
    // behind it is the number of single bytes less one.
    File data{0, 0, 0, 0, 0, 0, 0, 0, 4, 0, 1, 0, static_cast<uint8_t>(block.size() - 1)};
    data.insert(data.end(), block.begin(), block.end());
    return data;
  };
  // From its lowest bits, 0xe4 selects the entries 0, 1, 2, 3. With the larger colour first, the
  // last two are mixtures by thirds (170 and 85); otherwise they are the average (127) and a clear
  // one. The alpha bytes 0x10 and 0xf7 hold 0, 1, 7 and 15, each taken times 17.
  const struct Case {
    const char* what;
    int format;
    File block, rgba;
  } cases[] = {{"four colors, red to blue",
                8,
                {0x00, 0xf8, 0x1f, 0x00, 0xe4, 0, 0, 0},
                {255, 0, 0, 255, 0, 0, 255, 255, 170, 0, 85, 255, 85, 0, 170, 255}},
               {"three colors and a hole",
                8,
                {0x1f, 0x00, 0x00, 0xf8, 0xe4, 0, 0, 0},
                {0, 0, 255, 255, 255, 0, 0, 255, 127, 0, 127, 255, 0, 0, 0, 0}},
               {"alpha of its own, always four colors",
                0,
                {0x10, 0xf7, 0, 0, 0, 0, 0, 0, 0x1f, 0x00, 0x00, 0xf8, 0xe4, 0, 0, 0},
                {0, 0, 255, 0, 255, 0, 0, 17, 85, 0, 170, 119, 170, 0, 85, 255}}};
  for (const auto& c : cases) EXPECT_EQ(pixelsOf(listOf(4, c.format, 4, 1, tile(c.block))), c.rgba) << c.what;

  // The control byte still promises eight bytes, but seven are left.
  File cut = tile(cases[0].block);
  cut.pop_back();
  EXPECT_EQ(pixelsOf(listOf(4, 8, 4, 1, cut)), File(16)) << "half a block shows nothing";
}

// Not made by our writer, so that a mistake shared by writer and reader is detected.
TEST(Grp, LocatesAnimationTilesByTheirTables) {
  File file{'Q', 'D', 'M', 'V'};
  const auto put = [&](std::initializer_list<int> words) {  // of 16 bits
    for (const int word : words)
      file.insert(file.end(), {static_cast<uint8_t>(word), static_cast<uint8_t>(word >> 8)});
  };
  // Filler other than zero, so that a field read from a wrong place gives a number that stands
  // out.
  const auto skip = [&](size_t count) { file.insert(file.end(), count, 0xee); };
  // Unlike in a list, the number at byte 6 is 0, and the count comes before the table's offset.
  put({0xeeee, 0, 2, 0, 20, 0});  // two animations, their table at 20
  skip(4);
  put({36, 0, 0, 0, 36, 0, 1, 0});  // the first is empty
  skip(20);
  // The frame count lies 20 bytes into the animation's record at 36, the number of entries to skip
  // at 22 and the delay at 24.
  put({2, 3, 70, 0});  // two frames, three entries to skip, the delay
  skip(8 + 3 * 4);
  // A cell is 256 pixels wide, so 300 need two tiles. Their records of 12 bytes and 10 bytes of
  // data make the second frame's offset, 34.
  put({8 << 8 | 4, 0xeeee, 400, 300, 5, 6, 300, 4, 0, 0});    // DXT1
  put({5 << 8 | 12, 0xeeee, 400, 300, 7, 8, 258, 2, 34, 0});  // tiled runs
  put({0, 0, 0, 0, 0, 0, 1, 0, 10, 2, 1,
       1});  // no first tile; the second is one pixel at (10, 2) of its cell
  // The second tile's offset 1 passes over the first byte. 3 announces four single bytes; 0x83,
  // with its highest bit set, repeats the next byte four times.
  file.insert(file.end(), {0xee, 3, 0x00, 0xf8, 0, 0, 0x83, 0, 0xee, 0xee});  // red, black, then four zeros
  skip(1024);
  // Two offsets from the start of the frame's data: -1 for no cell, and 1024 + 8 = 1032 for the
  // runs right behind them.
  put({0xffff, 0xffff, 1032, 0, 0x8002, 0xf00f});  // no first cell; three blue pixels in the second

  const auto group = decodeGrpFrames(file, 1);
  ASSERT_TRUE(group);
  ASSERT_EQ(group->frames.size(), 2u);
  EXPECT_EQ(group->delayMs, 70u);
  EXPECT_EQ(group->frames[1].rect, (Rect{7, 8, 258, 2}));
  EXPECT_EQ(group->frames[1].canvas, (Size{400, 300}));
  File red(300 * 4 * 4), blue(258 * 2 * 4);
  // Column 266 is 10 in the second cell. The other frame's second cell is only two pixels wide, so
  // its run of three goes on in the next row, at 258 + 256.
  red[(2 * 300 + 266) * 4] = red[(2 * 300 + 266) * 4 + 3] = 255;
  for (const size_t pixel : {256, 257, 258 + 256}) blue[pixel * 4 + 2] = blue[pixel * 4 + 3] = 255;
  EXPECT_TRUE(group->frames[0].picture.value_or(engine::Pixels{}).rgba == red);
  EXPECT_TRUE(group->frames[1].picture.value_or(engine::Pixels{}).rgba == blue);
}

TEST(Grp, ReadsWhatTheWriterWrote) {
  const engine::Pixels pictures[] = {sample::gem(120, 90, 7), sample::gem(600, 300, 40),
                                     sample::gem(3, 2, 0)};
  // Five bits have steps of about 8 (255 / 31), four bits steps of 17, half of which rounds up to
  // 9. Compressed blocks lose more.
  const struct Case {
    const char* what;
    GrpKind kind;
    bool animation;
    int tolerance;
  } cases[] = {{"runs, 5 bits", kRuns5551, false, 8},
               {"runs, 4 bits", kRuns4444, false, 9},
               {"tiled runs, 5 bits", kTiledRuns5551, true, 8},
               {"tiled runs, 4 bits", kTiledRuns4444, true, 9},
               {"DXT1 in a list", kDxt1, false, 24},
               {"DXT3 in a list", kDxt3, false, 24},
               {"DXT1 in an animation", kDxt1, true, 24},
               {"DXT3 in an animation", kDxt3, true, 24}};
  for (const auto& c : cases) {
    GrpWriter writer;
    if (c.animation) writer.animation(80, 5);
    for (const engine::Pixels& picture : pictures) writer.frame(picture, c.kind);
    const auto group = decodeGrpFrames(writer.file(), -1);
    ASSERT_TRUE(group) << c.what;
    ASSERT_EQ(group->frames.size(), 3u) << c.what;
    EXPECT_EQ(group->delayMs, c.animation ? 80u : 0u) << c.what;
    for (size_t i = 0; i < 3; ++i)
      EXPECT_LE(difference(pictures[i], group->frames[i]), c.tolerance) << c.what << i;
    // The first picture has a clear margin of 7, so 120 × 90 is trimmed to 106 × 76.
    EXPECT_EQ(group->frames[0].rect, (Rect{7, 7, 106, 76})) << c.what;
    EXPECT_EQ(group->frames[0].offset, (Vec2{7, 7})) << c.what;
  }
}

TEST(Grp, ChoosesFramesAndAnimations) {
  // The width identifies a frame in the checks below.
  const auto dot = [](int width) { return sample::plain(width, 1, {255, 255, 255}); };
  const File list = GrpWriter().frame(dot(1)).frame(dot(2)).frame(dot(3)).file();
  const File animations =
      GrpWriter().animation(40).frame(dot(1)).frame(dot(2)).animation(50).animation(60).frame(dot(3)).file();
  // The selector counts frames in a list, but animations in the other layout. One that doesn't
  // exist gives an empty group rather than none, and the empty animation has the delay 0 instead
  // of its 50.
  const struct Case {
    const char* what;
    const File& file;
    int selector;
    uint32_t delayMs;
    std::vector<int> widths;
  } cases[] = {{"all frames", list, -1, 0, {1, 2, 3}},
               {"one frame", list, 2, 0, {3}},
               {"no such frame", list, 3, 0, {}},
               {"all animations", animations, -1, 60, {1, 2, 3}},
               {"one animation", animations, 0, 40, {1, 2}},
               {"an empty one", animations, 1, 0, {}},
               {"the last one", animations, 2, 60, {3}},
               {"no such animation", animations, 3, 0, {}}};
  for (const auto& c : cases) {
    const auto group = decodeGrpFrames(c.file, c.selector);
    ASSERT_TRUE(group) << c.what;
    std::vector<int> widths;
    for (const auto& frame : group->frames) widths.push_back(frame.picture ? frame.picture->width : -1);
    EXPECT_EQ(widths, c.widths) << c.what;
    EXPECT_EQ(group->delayMs, c.delayMs) << c.what;
  }
  EXPECT_EQ(countGrpFrames(list), 3u);
  EXPECT_EQ(countGrpFrames(animations), 2u);
}

TEST(Grp, RejectsBadFilesAndKeepsTheIndexOfBadFrames) {
  EXPECT_FALSE(decodeGrpFrames(File(10, 'Q'), -1));
  EXPECT_FALSE(decodeGrpFrames(File(100, 'Q'), -1));
  EXPECT_FALSE(countGrpFrames(File(100, 'Q')));

  File list = listOf(0, 0, 1, 1, {0, 0, 0xff, 0xff});
  for (const size_t at : {8, 12}) {  // the table's offset, the frame count
    File bad = list;
    // Sets the highest byte of a 32-bit number, which puts it far beyond the file's size.
    bad[at + 3] = 0xff;
    const auto group = decodeGrpFrames(bad, -1);
    ASSERT_TRUE(group);
    EXPECT_TRUE(group->frames.empty());
  }
  // A side of 5000 is refused, and so is an offset of 4 with just 4 bytes of data. Such a frame
  // stays in the group without a picture, so that those behind it keep their index.
  for (const File& bad : {listOf(0, 0, 5000, 1, {0, 0, 1, 1}), listOf(0, 0, 1, 1, {0, 0, 1, 1}, 4)}) {
    const auto group = decodeGrpFrames(bad, -1);
    ASSERT_TRUE(group);
    ASSERT_EQ(group->frames.size(), 1u);
    EXPECT_FALSE(group->frames[0].picture);
    EXPECT_EQ(group->frames[0].canvas, Size{});
  }
}
